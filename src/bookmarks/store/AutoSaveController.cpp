#include "bookmarks/store/AutoSaveController.h"

#include "body/model/BodyModelManager.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "bookmarks/store/OlderScreen.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "interaction/SceneCommands.h"

namespace atlas {

REGISTER_CLASS(AutoSaveController);

namespace {

constexpr std::string_view Name = "autosave";

struct ThisRun {
    bool keepsStoredScene = false;
};

bool HasBody() { return BodyModelManager::InstanceExists() && BodyModelManager::Instance().BodyModelNode(); }

}  // namespace

engine::Path AutoSaveController::File() { return engine::Files::DataFolder() / Name; }

void AutoSaveController::KeepStoredScene() { engine::Single<ThisRun>::Instance().keepsStoredScene = true; }

void AutoSaveController::OnStart() { StartRoutine(Restore()); }

engine::Routine AutoSaveController::Restore() {
    std::optional<Bookmark> stored = engine::Files::Exists(File()) ? BookmarkFactory::Load(File()) : std::nullopt;
    if (stored) AddOlderScreen(*stored, Name);
    co_await engine::NextFrame();  // everything else has started by then
    if (!HasBody()) co_return;
    _hasRestored = true;  // also when applying it fails, or it would fail again at every start
    if (stored) SceneCommands::LoadFromBookmark(*stored);
}

void AutoSaveController::Save() const {
    if (!_hasRestored || !HasBody() || engine::Single<ThisRun>::Instance().keepsStoredScene) return;
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    const Bookmark scene = BookmarkFactory::CreateBookmarkOfWhatLasts(body, std::string(Name));
    try {
        engine::Files::Write(File(), ToBookmarkObjectFile(scene));
    } catch (const engine::FileError& error) {
        engine::LogError(std::string("The scene cannot be kept for the next start: ") + error.what());
    }
}

}  // namespace atlas
