// A scene with something of everything that an ePoster holds.
#pragma once

#include "annotation/labels/LabelManager.h"
#include "annotation/pictures/InsertImageManager.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "bookmarks/Gallery.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/render/Camera.h"

// Arranges a scene with layers, a locked region, changed structures, a turned body, a moved
// camera, a label and a picture, so that bookmarks have something of each to carry. Arrange works
// through the shared managers and lets the world settle after the layers and again at the end.
// Snapshot and Seen then turn the present scene into a bookmark, each through its own factory
// call.
struct ArrangedScene : Gallery {
    using Gallery::Gallery;

    static atlas::Bookmark Snapshot() {
        using namespace atlas;
        return BookmarkFactory::CreateBookmarkOfWhatLasts(BodyModelManager::Instance().GetBodyModel());
    }
    static atlas::Bookmark Seen() {
        using namespace atlas;
        return BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel());
    }
    static void Arrange() {
        using namespace atlas;
        using namespace engine;
        using testing::SizeIs;
        BodySystemLayersHelper::ShowLayers(BodySystemsType::Muscular, {1, 2});
        Settle();
        auto& regions = RegionObjectDataManager::Instance();
        // The femur has to lie in at least one region, as front() on an empty list is undefined.
        regions.LockRegion(*regions.GetRegionsForObjectId("femur").front());
        // Applies the lock to what is shown, so it has to come after LockRegion.
        BodySystemLayersHelper::RefreshRegionVisibility();
        auto& setter = ModelObjectMaterialSetter::Instance();
        Structure("femur")->SetColorizedColorAndHueModifier(setter, {0.2f, 0.5f, 0.9f}, 0.05f);
        Structure("patella")->SetSelectionType(setter, SelectionType::Fade);
        Structure("tibia")->SetSelectionType(setter, SelectionType::Hide);
        BodyModelManager::Instance().BodyModelNode()->Rotate({0, 25, 0});
        GlobalState::MainCamera()->GetNode()->SetPosition(GlobalState::MainCamera()->ForLens({0, 65, 51}));
        LabelManager::Instance().Create(
            {.text = "Thigh bone", .anchorObjectId = "femur", .place = {.position = Vector2(-160, 90)}});
        // The picture enters the way a saved one would: a bookmark that holds nothing but one
        // image state, filled with a plain 3 by 2 image before the manager reads it.
        Bookmark withPicture;
        withPicture.insertImageStates = {{.size = Vector2(120, 80), .position = Vector2(100, 150)}};
        withPicture.insertImageStates.front().SetImage(Image(3, 2, Color32{200, 80, 60, 255}));
        InsertImageManager::Instance()->SetupFromBookmark(withPicture);
        Settle();
        // Makes sure that label and picture have arrived, else a later comparison could pass on
        // empty lists. ASSERT_THAT works only in a function that returns void, so Arrange cannot
        // return a value.
        ASSERT_THAT(Snapshot().labelStates, SizeIs(1));
        ASSERT_THAT(Snapshot().insertImageStates, SizeIs(1));
    }
};
