#include "bookmarks/store/AutoSaveController.h"

#include "annotation/pins/PinManager.h"
#include "body/model/BodyModelManager.h"
#include "body/model/StructureNames.h"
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

// Without how the window shows it, in whatever language.
std::string DeedsIn(Bookmark scene) {
    scene.date.reset();
    scene.cameraPosition.reset();
    Bookmark::Arrangement& arrangement = *scene.arrangement;
    arrangement.screen = arrangement.canvas = arrangement.lensShift = {};
    arrangement.labelScale = 1;
    arrangement.wordsOfBoxes.clear();
    for (auto* labels : {&scene.labelStates, &arrangement.hiddenLabelStates})
        for (Bookmark::LabelState& label : *labels) {
            label.size.reset();
            label.position.reset();
            if (label.GetFreeEnd()) label.SetFreeEnd({0, 0});
            if (SaysName(label)) label.text.reset();
        }
    for (Bookmark::InsertImageState& picture : scene.insertImageStates) {
        picture.source = nullptr;
        picture.size.reset();
        picture.position.reset();
    }
    return ToBookmarkJson(scene);
}

bool AreAlike(const KeptScene& one, const KeptScene& other) {
    if (!one.scene.arrangement || !other.scene.arrangement) return false;  // before the first one
    return one.systemOfCard == other.systemOfCard && HaveSamePictures(one.scene, other.scene) &&
           DeedsIn(one.scene) == DeedsIn(other.scene);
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
