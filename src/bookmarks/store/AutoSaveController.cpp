#include "bookmarks/store/AutoSaveController.h"

#include "annotation/pins/PinManager.h"
#include "body/model/BodyModelManager.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "bookmarks/store/KeptScenes.h"
#include "bookmarks/store/OlderScreen.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "interaction/SceneCommands.h"

namespace atlas {

REGISTER_CLASS(AutoSaveController);

namespace {

struct ThisRun {
    bool keepsStoredScene = false;
};

const BodyModel& Body() { return BodyModelManager::Instance().GetBodyModel(); }

Bookmark SceneToKeep() {
    Bookmark scene = BookmarkFactory::CreateBookmarkOfWhatLasts(Body(), std::string(KeptScenes::Name));
    scene.contentFolder = KeptScenes::ContentFolder().string();
    scene.systemOfCard = SceneCommands::SystemOfCard();
    return scene;
}

// It takes the place of all pins, also of those that come at every start.
void Apply(Bookmark scene) {
    AddOlderScreen(scene, KeptScenes::Name);
    PinManager* pins = PinManager::Instance();
    const auto ofEveryStart = pins ? pins->Snapshot() : std::vector<Bookmark::PinState>();
    SceneCommands::LoadFromBookmark(scene);
    SceneCommands::TurnCardTo(scene.systemOfCard);
    if (pins) pins->Add(ofEveryStart);
}

// The same but for the window and the time. Pictures are too large to compare.
bool AreAlike(const Bookmark& one, const Bookmark& other) {
    const auto deeds = [](Bookmark scene) {
        scene.date.reset();
        if (scene.arrangement) scene.arrangement->screen = scene.arrangement->canvas = {};
        return ToBookmarkJson(scene);
    };
    return one.systemOfCard == other.systemOfCard && one.insertImageStates.empty() && other.insertImageStates.empty() &&
           deeds(one) == deeds(other);
}

bool HasBody() { return BodyModelManager::InstanceExists() && BodyModelManager::Instance().BodyModelNode(); }

}  // namespace

engine::Path AutoSaveController::File() { return engine::Files::DataFolder() / KeptScenes::Name; }

void AutoSaveController::KeepStoredScene() { engine::Single<ThisRun>::Instance().keepsStoredScene = true; }

void AutoSaveController::OnStart() { StartRoutine(Restore()); }

engine::Routine AutoSaveController::Restore() {
    co_await engine::NextFrame();  // everything else has started by then
    if (!HasBody()) co_return;
    auto [file, scene] = KeptScenes::Find(Body());
    _file = std::move(file);
    _isFileOurs = scene.has_value();
    _hasRestored = true;  // also when applying it fails, or it would fail again at every start
    if (scene)
        Apply(*std::move(scene));
    else
        SceneCommands::BeginAnew();
    // A file that nobody can read is replaced.
    if (_isFileOurs || !engine::Files::Exists(_file)) Remember(SceneToKeep());
}

void AutoSaveController::Remember(Bookmark scene) {
    _kept = std::move(scene);
    for (Bookmark::InsertImageState& picture : _kept.insertImageStates) picture.source = nullptr;  // which holds it
}

// Another atlas on the same data folder may have kept its scene there, which one that was only open does not replace.
void AutoSaveController::Save() {
    if (!_hasRestored || !HasBody() || engine::Single<ThisRun>::Instance().keepsStoredScene) return;
    Bookmark scene = SceneToKeep();
    if (AreAlike(scene, _kept) && engine::Files::Exists(_file)) return;
    if (!_isFileOurs) _file = KeptScenes::Find(Body()).file;  // another body may have taken that place meanwhile
    try {
        engine::Files::Write(_file, ToBookmarkObjectFile(scene));
        _isFileOurs = true;
        Remember(std::move(scene));
    } catch (const engine::FileError& error) {
        engine::LogError(std::string("The scene cannot be kept for the next start: ") + error.what());
    }
}

}  // namespace atlas
