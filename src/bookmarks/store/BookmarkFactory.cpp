#include "bookmarks/store/BookmarkFactory.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/pictures/InsertImageManager.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/EnvironmentStyle.h"
#include "body/looks/SelectionTypes.h"
#include "body/model/BodyModel.h"
#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "interaction/isolation/SceneBehind.h"

namespace atlas {

namespace {

std::vector<Bookmark::ModelObjectState> ObjectStates(const BodyModel& bodyModel) {
    std::vector<Bookmark::ModelObjectState> states;
    for (const auto& [id, object] : bodyModel.ModelObjects) {
        if (!object->IsFinalBodyObject() || object->GetParentSystemType() == BodySystemsType::Regions) continue;
        const ObjectLook& look = object->LastingLook();
        states.push_back(
            {.objectId = id, .selectionType = WithoutMark(look.type), .color = SomaColor(look.color), .hue = look.hue});
    }
    return states;
}

// One for every system, also for those that this body lacks.
std::vector<Bookmark::BodySystemLayerState> LayerStates() {
    const auto entries = SceneBehind::Layers()->Values();
    std::vector<Bookmark::BodySystemLayerState> states;
    for (const BodySystemsType system : engine::EnumValues<BodySystemsType>()) {
        const auto entry = std::ranges::find(entries, system, &BodySystemVisibility::BodySystemType);
        if (entry == entries.end())
            states.push_back({system});
        else
            states.push_back({system, (*entry)->VisibleLevels, (*entry)->NeedsRefreshing()});
    }
    return states;
}

engine::OptionalText StyleName() {
    const SelectionTypes* types = SelectionTypes::Instance();
    if (!types || !types->EnvironmentStyle) return std::nullopt;
    return types->EnvironmentStyle->Name();
}

}  // namespace

Bookmark BookmarkFactory::CreateBookmark(const BodyModel& bodyModel, std::string name, std::string description,
                                         std::string customID) {
    Bookmark bookmark;
    bookmark.version = GlobalState::AppVersion;
    bookmark.name = std::move(name);
    bookmark.description = std::move(description);
    bookmark.customID = std::move(customID);
    bookmark.date = engine::Culture::Current().DateAndTime(engine::Clock::Now());

    const SceneSetup pose = SceneBehind::Pose();
    bookmark.bodyPosition = pose.bodyModelPosition;
    bookmark.bodyRotation = pose.bodyModelRotation;
    bookmark.cameraPosition = pose.cameraPosition;
    bookmark.cameraRotation = pose.cameraRotation;

    for (const RegionPtr& region : RegionObjectDataManager::Instance().GetLockedRegions())
        bookmark.lockedRegionIDs.push_back(region->ID);
    bookmark.objectStates = ObjectStates(bodyModel);
    bookmark.labelStates = LabelManager::Instance().Snapshot();
    if (InsertImageManager* pictures = InsertImageManager::Instance())
        bookmark.insertImageStates = pictures->Snapshot();
    if (!bookmark.insertImageStates.empty()) bookmark.screen = engine::Device::ScreenSize();
    bookmark.style = StyleName();
    bookmark.bodySystemLayerStates = LayerStates();
    bookmark.sex = SexObjectDataManager::Instance().CurrentSex();
    return bookmark;
}

std::optional<Bookmark> BookmarkFactory::Load(const engine::Path& file) {
    if (!engine::Files::Exists(file)) {
        engine::LogError("bookmark file with exist. path: " + file.string());
        return std::nullopt;
    }
    try {
        return FromBookmarkObjectFile(engine::Files::ReadBytes(file));
    } catch (const std::exception& error) {
        engine::LogError(std::string("couldn't deseriliaze saved data:") + error.what());
        return std::nullopt;
    }
}

}  // namespace atlas
