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

Bookmark SceneToKeep() {
    return BookmarkFactory::CreateBookmarkOfWhatLasts(BodyModelManager::Instance().GetBodyModel(), std::string(Name));
}

// The same but for the window and the time. Pictures are too large to compare.
bool AreAlike(const Bookmark& one, const Bookmark& other) {
    const auto deeds = [](Bookmark scene) {
        scene.date.reset();
        if (scene.arrangement) scene.arrangement->screen = scene.arrangement->canvas = {};
        return ToBookmarkJson(scene);
    };
    return one.insertImageStates.empty() && other.insertImageStates.empty() && deeds(one) == deeds(other);
}

bool HasBody() { return BodyModelManager::InstanceExists() && BodyModelManager::Instance().BodyModelNode(); }

}  // namespace

engine::Path AutoSaveController::File() { return engine::Files::DataFolder() / Name; }

void AutoSaveController::KeepStoredScene() { engine::Single<ThisRun>::Instance().keepsStoredScene = true; }

void AutoSaveController::OnStart() { StartRoutine(Restore()); }

engine::Routine AutoSaveController::Restore() {
    const bool isThere = engine::Files::Exists(File());
    std::optional<Bookmark> stored = isThere ? BookmarkFactory::Load(File()) : std::nullopt;
    if (stored) AddOlderScreen(*stored, Name);
    co_await engine::NextFrame();  // everything else has started by then
    if (!HasBody()) co_return;
    _hasRestored = true;  // also when applying it fails, or it would fail again at every start
    if (stored && SceneCommands::ShowsThisBody(*stored))
        SceneCommands::LoadFromBookmark(*stored);
    else if (stored || !isThere)
        SceneCommands::BeginAnew();
    if (stored || !isThere) Remember(SceneToKeep());  // a file that nobody can read is replaced
}

void AutoSaveController::Remember(Bookmark scene) {
    _kept = std::move(scene);
    for (Bookmark::InsertImageState& picture : _kept.insertImageStates) picture.source = nullptr;  // which holds it
}

// Another atlas on the same data folder may have kept its scene there, which one that was only open does not replace.
void AutoSaveController::Save() {
    if (!_hasRestored || !HasBody() || engine::Single<ThisRun>::Instance().keepsStoredScene) return;
    Bookmark scene = SceneToKeep();
    if (AreAlike(scene, _kept) && engine::Files::Exists(File())) return;
    try {
        engine::Files::Write(File(), ToBookmarkObjectFile(scene));
        Remember(std::move(scene));
    } catch (const engine::FileError& error) {
        engine::LogError(std::string("The scene cannot be kept for the next start: ") + error.what());
    }
}

}  // namespace atlas
