/*
 * Opens the content database for the first scenes and carries a failed start to its end.
 * OpenDatabase turns exceptions into a noted reason and a false result; the scene then decides
 * whether to try again or to call ShowError. ShowError prints the reason that NoteError has
 * stored, so the noting has to come first. From then on _hasFailed is set, and OnQuitting answers
 * it with the exit code 1.
 */
#include "shell/start/StartScreen.h"

#include <cstdio>

#include "bookmarks/store/AutoSaveController.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "common/SettingsStore.h"
#include "content/database/DataControl.h"
#include "content/database/DatabaseFile.h"
#include "content/database/SkeletalHierarchyPartTable.h"
#include "content/registry/ContentWrapper.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace atlas {

namespace {

constexpr std::string_view DataFolderAdvice =
    "It cannot keep its files. Make room in its data folder, permit it to write there, or choose another one.";

// The registry notes a run before the model is known to be usable. The greeting is owed to a start that works.
void ForgetThisRun() {
    if (GlobalState::IsFirstTimeRun()) SettingsStore::ClearFirstTime();
    if (GlobalState::IsFirstTimeVersionRun()) SettingsStore::ClearCurrentVersion();
}

}  // namespace

bool StartScreen::HasFailed() {
    const auto* screen = engine::FindFirst<StartScreen>();
    // No screen in the scene counts as no failure.
    return screen && screen->_hasFailed;
}

// However it comes to the end: by the button, the window or a signal.
void StartScreen::OnQuitting() {
    if (_hasFailed) engine::Application::Quit(1);
}

bool StartScreen::OpenDatabase() {
    try {
        engine::LogInfo("Initialize database");
        engine::Files::MakeFolder(engine::Files::DataFolder());
        DataControl::Instance().InitDatabase();
        ContentWrapper::Instance();
        SkeletalHierarchyPartTable::RequireReadable(DataControl::Instance().Connection());  // it would read as empty
        LocalizationManager::Instance().ReadContent();
        return true;
    } catch (const engine::FileError& error) {
        // This handler has to stay ahead of the general one, which would otherwise take the error
        // and leave the advice that blames the content.
        if (_dbErrorAdvice) _dbErrorAdvice->SetText(DataFolderAdvice);
        NoteError(std::string("Its data folder cannot be written: ") + error.what());
        return false;
    } catch (const std::exception& error) {
        NoteError(error.what());
        return false;
    }
}

void StartScreen::NoteError(std::string_view reason) {
    engine::LogError(reason, GetNode());
    _reason = reason;
    if (_dbErrorReason) _dbErrorReason->SetText(reason);
}

void StartScreen::ShowError() {
    // The exchange gives the old value: the first call gets false and goes on, later ones return
    // here. So the button gets one handler and the clearing below is done once.
    if (std::exchange(_hasFailed, true)) return;
    std::fprintf(stderr, "The atlas cannot start. %s\n", _reason.c_str());
    AutoSaveController::KeepStoredScene();
    ForgetThisRun();
    DatabaseFile::PutBackEdits();
    if (_dbErrorMessage) _dbErrorMessage->SetActive(true);
    // Quits without a code of its own; OnQuitting supplies it.
    if (_dbErrorExitButton) _dbErrorExitButton->OnClick.Add(this, [] { engine::Application::Quit(); });
}

}  // namespace atlas
