// Every ready-made ePoster of the sample, as the user sees it.
#include <gmock/gmock.h>

#include "annotation/labels/LabelArrangement.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "bookmarks/Posters.h"
#include "bookmarks/store/FolderStructure.h"
#include "engine/input/PointerRouter.h"
#include "engine/io/Resources.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "interaction/SceneCommands.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"

using namespace atlas;
using namespace engine;

struct CollectionSweep : OnBothLayouts {
    static void ExpectReadable(const LabelView& label) {
        SCOPED_TRACE(label.ModelAnchor()->ObjectId());
        const Rect box = label.GetNode()->Rect()->WorldRect();
        for (const Vector2 corner : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, -1), Vector2(1, 1)}) {
            const Node* hit = PointerRouter::Hit(box.Center() + corner * box.Size() * 0.42f);
            EXPECT_TRUE(hit && hit->IsBelow(label.GetNode())) << "under " << (hit ? hit->Path() : "the screen's edge");
        }
        EXPECT_FALSE(label.GetNode()->Find("Text")->Get<Label>()->IsOverflowing());
        const auto hit = Rays::CastModel(GlobalState::MainCamera()->ScreenRay(label.PointerPosition()));
        EXPECT_TRUE(hit && hit->hitObject->Name() == label.ModelAnchor()->ObjectId()) << "it points at something else";
    }
    // Their patches cover the body.
    static void ShowRegions() {
        UIStateManager& states = UIStateManager::Instance();
        const BodySystemPanelState panel = states.CurrentState().GetBodySystemPanelState();
        states.ChangeBodySystemPanelState(panel.ChangeCurrentBodySystem(BodySystemsType::Regions));
    }
    // None meets another label's point or box, or another line.
    static int MeetingsOfLines() {
        LabelArrangement::Places places;
        for (const LabelView* label : LabelManager::Instance().GetAllLabels())
            places.push_back({label->GetNode()->Rect()->WorldRect(), label->PointerPosition(), places.size()});
        return LabelArrangement::Measure(places).meetings;
    }
};
ON_BOTH_LAYOUTS(CollectionSweep);

TEST_P(CollectionSweep, EachIsFiledPicturedAndLabelled) {
    Open();
    const BookmarkList posters = Store().GetPredefinedBookmarks();
    EXPECT_GE(posters.size(), 24u);
    for (const BookmarkPtr& poster : posters) {
        SCOPED_TRACE(*poster->name);
        EXPECT_THAT(SearchFoldersRecursive(CodeUtils::FolderStructure().front()), testing::Contains(*poster->folderID));
        EXPECT_FALSE(Resources::FindFile(poster->TexturePreviewFullPath(), {".png"}).empty());
        EXPECT_EQ(poster->style, "Studio");
        ShowRegions();
        SceneCommands::LoadFromBookmark(*poster);
        Settle();
        Picture("collection-" + *poster->customID);
        EXPECT_GE(LabelManager::Instance().LabelCount(), 3);
        for (const LabelView* label : LabelManager::Instance().GetAllLabels()) ExpectReadable(*label);
        EXPECT_EQ(MeetingsOfLines(), 0);
    }
}

TEST_F(CollectionSweep, LabelsStayClearOfThePanelsOnANarrowTablet) {
    Device::SetResolution(1024, 768, false);
    AtlasProgram::Open();
    for (const BookmarkPtr& poster : BookmarkList(Store().GetPredefinedBookmarks())) {
        SCOPED_TRACE(*poster->name);
        SceneCommands::LoadFromBookmark(*poster);
        Settle();
        for (const LabelView* label : LabelManager::Instance().GetAllLabels()) ExpectReadable(*label);
    }
}
