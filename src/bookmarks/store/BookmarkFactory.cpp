/*
 * Takes the present scene down into a bookmark, and reads a kept scene back from a file. The two
 * public ways of taking it down each fill a Scene with what they differ in, namely pose, layers,
 * looks and hidden notes, and hand it to Create, which does the rest alike for both. Create sets
 * up the arrangement first, because the later steps write into it. The way for what is seen then
 * corrects the finished bookmark for structures that show outside the locked regions.
 */
#include "bookmarks/store/BookmarkFactory.h"

#include "annotation/Annotations.h"
#include "annotation/SlideFit.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pins/PinManager.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/EnvironmentStyle.h"
#include "body/looks/PassingView.h"
#include "body/looks/SelectionTypes.h"
#include "body/looks/Sight.h"
#include "body/model/BodyModel.h"
#include "body/model/BodyModelManager.h"
#include "engine/app/Clock.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/isolation/HideToolsIsolation.h"
#include "interaction/isolation/SceneBehind.h"

namespace atlas {

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

// What the two ways differ in.
struct Scene {
    SceneSetup pose;
    bool isOwn;  // and no isolation
    SelectionState::Visibility layers;
    // A plain function pointer, so a lambda given here must not capture anything.
    ObjectLook (*lookOf)(const ModelObject& object);
    bool areNotesHidden;
};

// An isolation shows no colours.
ObjectLook SeenLookOf(const ModelObject& object) {
    // A colour that is not shown is dropped, so that the bookmark does not bring back one that the
    // user could not see.
    ObjectLook look = Sight::LookOf(object);
    if (!look.showsColor) look.color = NullColor;
    return look;
}

Scene WhatIsSeen() {
    // Without an instance of the tools the notes count as shown.
    const HideToolsIsolation* tools = HideToolsIsolation::Instance();
    return {.pose = LastingPose(),
            .isOwn = PassingScene::Current() == 0,
            .layers = Body().GetBodySystemVisibilityState(),
            .lookOf = &SeenLookOf,
            .areNotesHidden = tools && !tools->AreSeen()};
}

// Pose and layers come from behind whatever stands before the scene, and each object gives its
// lasting look, so a passing isolation leaves no trace in them. The scene therefore counts as the
// body's own in every case.
Scene WhatLasts() {
    const HideToolsIsolation* tools = HideToolsIsolation::Instance();
    return {.pose = SceneBehind::Pose(),
            .isOwn = true,
            .layers = SceneBehind::Layers(),
            .lookOf = [](const ModelObject& object) { return object.LastingLook(); },
            .areNotesHidden = tools && tools->AreHidden()};
}

void AddObjects(Bookmark& bookmark, const BodyModel& bodyModel, const Scene& scene) {
    for (const auto& [id, object] : bodyModel.ModelObjects) {
        if (!BookmarkFactory::TakesDown(*object)) continue;
        const ObjectLook look = scene.lookOf(*object);
        // The mark of a selection is taken off the type here, while colour and hue are kept as the
        // look gives them.
        bookmark.objectStates.push_back(
            {.objectId = id, .selectionType = WithoutMark(look.type), .color = SomaColor(look.color), .hue = look.hue});
        // Default is left out of the list, so a structure without an entry here has nothing else
        // beneath its look.
        if (look.beneath != SelectionType::Default)
            bookmark.arrangement->statesBeneath.push_back({.objectId = id, .selectionType = look.beneath});
    }
}

// One for every system, also for those that this body lacks.
void AddLayers(Bookmark& bookmark, const Scene& scene) {
    const auto entries = scene.layers->Values();
    for (const BodySystemsType system : engine::EnumValues<BodySystemsType>()) {
        const auto entry = std::ranges::find(entries, system, &BodySystemVisibility::BodySystemType);
        // A system without an entry is stored with its type alone and keeps the default values for
        // the rest. The list thus has one entry for each value of the enum, in the order of the
        // enum.
        if (entry == entries.end())
            bookmark.bodySystemLayerStates.push_back({system});
        else
            bookmark.bodySystemLayerStates.push_back({system, (*entry)->VisibleLevels, (*entry)->NeedsRefreshing()});
    }
}

void AddNotes(Bookmark& bookmark, const Scene& scene) {
    const SlideWindow& window = SlideFit::Instance().Window();
    Bookmark::Arrangement& arrangement = *bookmark.arrangement;
    arrangement.screen = window.screen;
    arrangement.canvas = window.canvas;
    arrangement.labelScale = window.labelScale;
    // Notes count as hidden just when there are some to hide. The flag also picks the list for the
    // labels: hiddenLabelStates when it is set, labelStates otherwise.
    arrangement.areNotesHidden = scene.areNotesHidden && Annotations::AreThereAny();
    (arrangement.areNotesHidden ? arrangement.hiddenLabelStates : bookmark.labelStates) =
        LabelManager::Instance().Snapshot();
    // Either manager may be absent, and then its part of the bookmark stays empty.
    if (const PinManager* pins = PinManager::Instance()) arrangement.pins = pins->Snapshot();
    if (const InsertImageManager* pictures = InsertImageManager::Instance())
        bookmark.insertImageStates = pictures->Snapshot();
    // By now the labels, pins and pictures are in the bookmark, but style, layers and sex are not.
    // Whoever moves this call changes what Store gets to see.
    SlideFit::Instance().Store(bookmark, scene.pose, scene.isOwn);
}

// No style is a valid answer, and the bookmark is then stored without one.
engine::OptionalText StyleName() {
    const SelectionTypes* types = SelectionTypes::Instance();
    if (!types || !types->EnvironmentStyle) return std::nullopt;
    return types->EnvironmentStyle->Name();
}

Bookmark Create(const BodyModel& bodyModel, const Scene& scene, std::string name) {
    Bookmark bookmark;
    bookmark.version = GlobalState::AppVersion;
    bookmark.name = std::move(name);
    bookmark.description = bookmark.customID = "";
    bookmark.date = engine::Culture::Current().DateAndTime(engine::Clock::Now());
    // This must come before the lens shift, AddObjects and AddNotes, which all use the arrangement
    // without asking whether it is there.
    bookmark.arrangement.emplace();

    const SceneSetup& pose = scene.pose;
    bookmark.bodyPosition = pose.bodyModelPosition;
    bookmark.bodyRotation = pose.bodyModelRotation;
    bookmark.cameraRotation = pose.cameraRotation;
    bookmark.cameraPosition = pose.cameraPosition;
    bookmark.arrangement->lensShift = pose.lensShift;
    // The field of view is that of the camera at this moment, even when the pose comes from behind
    // an isolation. Without a camera it stays unset.
    if (const engine::Camera* camera = GlobalState::MainCamera())
        bookmark.arrangement->fieldOfView = camera->FieldOfView();
    // A single note is enough for the scene not to count as at home, even when the pose is the
    // home one.
    bookmark.arrangement->isAtHome = IsAtHome(pose) && !Annotations::AreThereAny();

    for (const RegionPtr& region : RegionObjectDataManager::Instance().GetLockedRegions())
        bookmark.lockedRegionIDs.push_back(region->ID);
    AddObjects(bookmark, bodyModel, scene);
    AddNotes(bookmark, scene);
    bookmark.style = StyleName();
    AddLayers(bookmark, scene);
    bookmark.sex = SexObjectDataManager::Instance().CurrentSex();
    return bookmark;
}

// The search leads to structures outside the locked regions, and these are seen as long as they are chosen. A scene
// with such a one is kept without the lock: everything else is hidden by itself.
void KeepWhatIsSeenOutsideRegions(Bookmark& bookmark, const BodyModel& bodyModel) {
    // Finds a structure that is seen although the locked regions do not include it.
    const auto isOutside = [](const auto& entry) {
        return entry.second->IsFinalBodyObject() && Sight::Shows(*entry.second) && !entry.second->IsVisibleInRegion();
    };
    if (std::ranges::none_of(bodyModel.ModelObjects, isOutside)) return;
    // The lock used to hide everything outside, so without it each such structure needs its own
    // Hide. Say the regions cover an arm and the search shows a rib: the ids are emptied, the arm
    // and the rib keep their types, and all other structures outside are hidden.
    bookmark.lockedRegionIDs.clear();
    for (Bookmark::ModelObjectState& state : bookmark.objectStates) {
        // The ids were taken from this same model in AddObjects, so each is found. Passing another
        // model than Create had would break this.
        const ModelObject& object = *bodyModel.Find(*state.objectId);
        if (!object.IsVisibleInRegion() && !Sight::Shows(object)) state.selectionType = SelectionType::Hide;
    }
}

}  // namespace

// Regions are left out because they are stored apart, by the ids of the locked ones.
bool BookmarkFactory::TakesDown(const ModelObject& object) {
    return object.IsFinalBodyObject() && object.GetParentSystemType() != BodySystemsType::Regions;
}

Bookmark BookmarkFactory::CreateBookmarkOfWhatIsSeen(const BodyModel& bodyModel, std::string name,
                                                     std::string description, std::string customID) {
    Bookmark bookmark = Create(bodyModel, WhatIsSeen(), std::move(name));
    bookmark.description = std::move(description);
    bookmark.customID = std::move(customID);
    // This comes last because it rewrites the object states and the locked regions that Create has
    // filled in. What lasts is stored without this step and keeps its lock.
    KeepWhatIsSeenOutsideRegions(bookmark, bodyModel);
    return bookmark;
}

Bookmark BookmarkFactory::CreateBookmarkOfWhatLasts(const BodyModel& bodyModel, std::string name) {
    return Create(bodyModel, WhatLasts(), std::move(name));
}

std::optional<KeptScene> BookmarkFactory::Load(const engine::Path& file) {
    if (!engine::Files::Exists(file)) {
        engine::LogError("bookmark file with exist. path: " + file.string());
        return std::nullopt;
    }
    // A file that vanishes after the check, one that cannot be read and one that cannot be decoded
    // all end here, so the caller has just the empty result to test.
    try {
        return FromKeptSceneFile(engine::Files::ReadBytes(file));
    } catch (const std::exception& error) {
        engine::LogError(std::string("couldn't deseriliaze saved data:") + error.what());
        return std::nullopt;
    }
}

}  // namespace atlas
