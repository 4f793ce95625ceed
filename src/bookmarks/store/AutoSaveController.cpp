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

KeptScene SceneToKeep() {
    return {BookmarkFactory::CreateBookmarkOfWhatLasts(Body(), std::string(KeptScenes::Name)),
            KeptScenes::ContentFolder().string(), SceneCommands::SystemOfCard()};
}

// It takes the place of all pins, also of those that come at every start.
void Apply(KeptScene kept) {
    AddOlderScreen(kept.scene, KeptScenes::Name);
    PinManager* pins = PinManager::Instance();
    const auto ofEveryStart = pins ? pins->Snapshot() : std::vector<Bookmark::PinState>();
    SceneCommands::LoadFromBookmark(kept.scene);
    SceneCommands::TurnCardTo(kept.systemOfCard);
    if (pins) pins->Add(ofEveryStart);
}

// Their pixels are too many to compare.
bool HaveSamePictures(const Bookmark& one, const Bookmark& other) {
    const auto isSame = [](const Bookmark::InsertImageState& a, const Bookmark::InsertImageState& b) {
        return !a.shown.owner_before(b.shown) && !b.shown.owner_before(a.shown);
    };
    return std::ranges::equal(one.insertImageStates, other.insertImageStates, isSame);
}

// What the user has done is the same, whatever the time is and how a window shows it.
bool AreAlike(const KeptScene& one, const KeptScene& other) {
    const auto deeds = [](Bookmark scene) {
        scene.date.reset();
        for (Bookmark::InsertImageState& picture : scene.insertImageStates) picture.source = nullptr;
        if (scene.arrangement) {
            scene.arrangement->screen = scene.arrangement->canvas = {};
            scene.arrangement->lastView.reset();
        }
        return ToBookmarkJson(scene);
    };
    return one.systemOfCard == other.systemOfCard && HaveSamePictures(one.scene, other.scene) &&
           deeds(one.scene) == deeds(other.scene);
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

void AutoSaveController::Remember(KeptScene kept) {
    _kept = std::move(kept);
    for (Bookmark::InsertImageState& picture : _kept.scene.insertImageStates)
        picture.source = nullptr;  // which holds it
}

// Another atlas on the same data folder may have kept its scene there, which one that was only open does not replace.
void AutoSaveController::Save() {
    if (!_hasRestored || !HasBody() || engine::Single<ThisRun>::Instance().keepsStoredScene) return;
    KeptScene scene = SceneToKeep();
    if (AreAlike(scene, _kept) && engine::Files::Exists(_file)) return;
    if (!_isFileOurs) _file = KeptScenes::Find(Body()).file;  // another body may have taken that place meanwhile
    try {
        engine::Files::Write(_file, ToObjectFile(scene));
        _isFileOurs = true;
        Remember(std::move(scene));
    } catch (const engine::FileError& error) {
        engine::LogError(std::string("The scene cannot be kept for the next start: ") + error.what());
    }
}

}  // namespace atlas
