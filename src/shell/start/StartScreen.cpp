#include "shell/start/StartScreen.h"

#include "bookmarks/store/AutoSaveController.h"
#include "common/LocalizationManager.h"
#include "content/database/DataControl.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace atlas {

bool StartScreen::HasFailed() {
    const auto* screen = engine::FindFirst<StartScreen>();
    return screen && screen->_dbErrorMessage && screen->_dbErrorMessage->ActiveSelf();
}

bool StartScreen::OpenDatabase() {
    try {
        engine::LogInfo("Initialize database");
        DataControl::Instance().InitDatabase();
        LocalizationManager::Instance().ReadContent();
        return true;
    } catch (const std::exception& error) {
        NoteError(error.what());
        return false;
    }
}

void StartScreen::NoteError(std::string_view reason) {
    engine::LogError(reason, GetNode());
    if (_dbErrorReason) _dbErrorReason->SetText(reason);
}

void StartScreen::ShowError() {
    AutoSaveController::KeepStoredScene();
    if (_dbErrorMessage) _dbErrorMessage->SetActive(true);
    if (_dbErrorExitButton) _dbErrorExitButton->OnClick.Add(this, [] { engine::Application::Quit(1); });
}

}  // namespace atlas
