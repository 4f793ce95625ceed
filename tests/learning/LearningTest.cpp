// The learning panel on the sample: text and body follow each other, and the scene comes back.
#include "body/looks/HighlightRenderer.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "content/trees/SkeletalPartsTree.h"
#include "engine/io/Resources.h"
#include "engine/render/Camera.h"
#include "engine/scene/NodeTemplate.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"
#include "pages/rows/RowKinds.h"
#include "parts/pins/SkeletalPartsLineLabelsController.h"
#include "support/Learning.h"
#include "support/Menus.h"

using namespace atlas;
using RowType = AbstractObjectContent::TypeEnum;

namespace {

// Drives the learning panel by opening chapters for structures of the sample, tapping rows, pins
// and the body, and checking that the marked row, the selection, the looks and the camera agree.
// The helpers find rows by content, so tests need no fixed row numbers. Open comes first. Learn
// then opens a chapter and returns the scene as it was just before, which ExpectBack compares
// after the exit. Expectations ask IsPhone where the layouts differ: the phone's page lies below
// the scene and can be lowered, the tablet's panel stands beside it. Flights and list changes need
// Rest or Settle before they are checked.
struct LearningTest : Learning {
    // The last one that fits.
    template <class Fits>
    static int RowWhere(Fits fits) {
        // Counts down with an int, since an unsigned index would never fall below zero. For an
        // empty list it starts at -1 and goes straight to the throw.
        for (int index = static_cast<int>(Rows().size()) - 1; index >= 0; --index)
            if (fits(*Rows()[index])) return index;
        // Throws rather than returning -1, because callers use the result as an index into Rows()
        // at once.
        throw std::runtime_error("there is no such row");
    }
    // Finds the row that stands for the structure as a whole. Several rows can share one
    // ModelObject, such as the parts of an organ or of a bone, so the type must be Default and
    // skeletal content must have the cover type Bone. Content that is no skeletal part passes the
    // last condition through the null cast.
    static int RowOf(std::string_view id) {
        return RowWhere([&](const LearningCellModel& row) {
            const auto* part = dynamic_cast<const SkeletalPartHierarchy*>(row.Content());
            return row.ModelObject == Structure(id) && row.Content()->Type == RowType::Default &&
                   (!part || part->EnumCoverType() == SkeletalPartHierarchy::CoverType::Bone);
        });
    }
    // Takes the last coloured row that belongs to a structure and is no overview. The static_cast
    // is unchecked, so this may be called only while a chapter of bones is open, where the rows
    // hold SkeletalPartHierarchy.
    static int RowOfBonePart() {
        return RowWhere([](const LearningCellModel& row) {
            return !static_cast<const SkeletalPartHierarchy*>(row.Content())->ColorHex().empty() && row.ModelObject &&
                   !row.IsOverview;
        });
    }
    // On the tablet this is false without looking for the node, so expectations can compare it
    // directly with IsPhone().
    static bool IsLowered() { return IsPhone() && IsSeen("LearningPage/Card/Header/Lower/Raise"); }
    // Taps as a finger would, through the screen, unlike List().TapRow, which goes to the list
    // directly. A lowered page is raised first so that the row can be reached. The tap itself may
    // lower the page again, and the closing Rest lets that and any flight finish.
    static void TapRow(int index) {
        if (IsLowered()) Press("LearningPage/Card/Header/Lower");
        TableView& table = *List().Get<TableView>();
        // The cell's place is read only after the list has come to rest, as a rectangle taken
        // while it scrolls would send the tap to another row.
        table.ScrollToItem(index);
        Rest();
        const engine::Rect place = table.GetTableViewCell(index)->GetNode()->Rect()->WorldRect();
        // Aims 20 below the upper edge, not at the middle: of a tall row, the middle may lie
        // outside the visible part of the list.
        Tap({place.Min().x + place.Size().x / 2, place.Max().y - 20});
        Rest();
    }
    // Runs 40 frames before settling, for what goes on over several frames, such as flights of the
    // camera and scrolling.
    static void Rest() {
        for (int frame = 0; frame < 40; ++frame) Step();
        Settle();
    }
    static std::string Title() { return TextOf(IsPhone() ? "Learning/Title" : "Learning/Card/Header/Title"); }
    static bool IsLit(std::string_view id) {
        return HighlightRenderer::Instance().IsHightlightRendering(Structure(id)->SceneNode());
    }
    // The index counts the chapters in the chooser's list, not rows of the panel. The cell is
    // pressed without scrolling, so it must be among those the list has set up.
    static void ChooseChapter(int index) {
        PressButton("Chapters");
        Picture("learning-chapters");
        Press(NodeAt("Chapters/Card/Content/List").Get<TableView>()->GetTableViewCell(index)->GetNode());
    }
    // In the list, and on the bone.
    static std::string ChosenPartOf(const ModelObject& bone) {
        // Reads the choice from the list and compares it with the part the bone itself holds, by
        // identity and not by name. If no row is marked, RowWhere throws.
        const auto& row = Rows()[RowWhere([](const LearningCellModel& other) { return other.IsHighlighted; })];
        EXPECT_EQ(bone.SpecialTypeSkeletalHierarchyPart().get(), row->Content());
        return row->Content()->GetLatin();
    }
    // Looks only at the Latin name, so where several rows share it, the last one is returned.
    static int RowCalled(std::string_view latin) {
        return RowWhere([&](const LearningCellModel& row) { return row.Content()->GetLatin() == latin; });
    }
    static bool HasPins() { return SkeletalPartsLineLabelsController::Instance()->IsActive(); }
};
ON_BOTH_LAYOUTS(LearningTest);

// For what the layout makes no difference to. Phones set their lists up anew more often.
struct PhoneLearningTest : LearningTest {};
// The parameter true stands for the phone, so these tests run once instead of once for each
// layout.
INSTANTIATE_TEST_SUITE_P(, PhoneLearningTest, testing::Values(true));

TEST_P(LearningTest, ThePlainerListOfMusclesCanTakeThePlaceOfTheUsualOne) {
    Open();
    WriteAsset("templates/plainer.xml", R"(<template><node name="Plainer" use="pages/list" cell="pages/muscle-cell">
        <LearningMuscularPanelController systems="Muscular" tableView="." cellTemplate="View/Measure"/>
    </node></template>)");
    // The written template lies in the data folder, so its assets are added to the search folders
    // before the load. The usual folders stay in front.
    std::vector<engine::Path> folders = engine::Resources::Folders();
    folders.push_back(engine::Files::DataFolder() / "assets");
    engine::Resources::SetFolders(folders);
    engine::Node& usual = *NodeAt(IsPhone() ? "LearningPage" : "Learning").Find("Card/Content/Lists/Muscles");
    // The new list is made before the usual one is destroyed, because the parent is asked of the
    // usual node.
    engine::Resources::Load<engine::NodeTemplate>("templates/plainer")->Make(usual.Parent());
    usual.Destroy();

    const Scene before = Learn(Structure("m. deltoideus_CLONED"));
    Picture("learning-plainer");
    const ModelObjectPtr other = Structure("m. supraspinatus_CLONED");
    EXPECT_TRUE(IsShown(other->ObjectId()) && !IsShown("m. supraspinatus") && !IsShown("femur"));
    // This list marks its muscle with colour and not with the highlight, so IsLit must stay false.
    EXPECT_TRUE(Structure("m. deltoideus_CLONED")->IsColorized() && !IsLit("m. deltoideus_CLONED"));

    const auto framed = View();
    // The row is found by the plain name, yet the muscle with the suffix is selected: a row stands
    // for both sides, and the chapter was opened for the side of the clone.
    TapRow(RowOf("m. supraspinatus"));
    EXPECT_EQ(Body().SelectedObjects(), ModelObjectList{other});
    EXPECT_TRUE(other->IsColorized() && !Structure("m. deltoideus_CLONED")->IsColorized());
    EXPECT_EQ(View() != framed, IsPhone());

    PressButton("Isolate");
    TapRow(RowOf("m. deltoideus"));
    // Choosing another muscle keeps the isolation here, whereas the rows of organs end it. A
    // single Exit must then undo isolation and chapter together.
    EXPECT_TRUE(Body().IsIsolationMode());
    PressButton("Exit");
    ExpectBack(before);
}

TEST_P(LearningTest, AChapterOfMusclesFollowsRowsAndTheBody) {
    Open();
    // Gives a neighbour a colour of the user's own before the chapter opens. The chapter has to
    // take it off, as checked below, and ExpectBack needs it again at the end.
    Structure("m. supraspinatus")
        ->SetColorizedColorAndHueModifier(ModelObjectMaterialSetter::Instance(), {0, 0, 1}, 0.2f);
    const Scene before = Learn(Structure("m. deltoideus"));
    Picture("learning-muscles");
    EXPECT_EQ(Title(), Structure("m. deltoideus")->DecoratedName());
    EXPECT_TRUE(IsShown("m. supraspinatus") && IsLit("m. deltoideus"));
    EXPECT_FALSE(IsShown("femur") || IsShown("m. supraspinatus_CLONED") ||
                 Structure("m. supraspinatus")->IsColorized());
    // The part of the screen that the panel leaves free. On the phone the page takes the lower 2 *
    // 440 = 880 of 1560, leaving 680 above it. On the tablet the panel takes 496 of 1280 at the
    // right, leaving 784.
    const engine::Rect free =
        IsPhone() ? engine::Rect{0, 2 * 440, 720, 1560 - 2 * 440} : engine::Rect{0, 0, 1280 - 496, 800};
    for (const char* id : {"m. deltoideus", "clavicula"}) {
        const engine::Bounds bounds = Structure(id)->GetRenderer()->WorldBounds();
        // Two opposite corners of the bounds stand for the structure. Both must fall into the free
        // part, for the chosen muscle and for a bone at the edge of its group.
        for (const engine::Vector3 corner : {bounds.center - bounds.extents, bounds.center + bounds.extents})
            EXPECT_TRUE(free.Contains(GlobalState::MainCamera()->WorldToScreen(corner))) << id;
    }

    const auto framed = View();
    TapRow(RowOf("m. supraspinatus"));
    EXPECT_EQ(Body().SelectedObjects(), ModelObjectList{Structure("m. supraspinatus")});
    EXPECT_TRUE(IsLit("m. supraspinatus") && !IsLit("m. deltoideus"));
    EXPECT_EQ(View() != framed, IsPhone()) << "the lowered page leaves more room";
    EXPECT_EQ(IsLowered(), IsPhone());
    // The second tap on the same row flies to the muscle. The first one only selects it, and moves
    // the view on the phone merely because the page goes down.
    TapRow(RowOf("m. supraspinatus"));
    EXPECT_NE(View().first, framed.first);

    // Selecting something outside the chapter must take the mark off the old row instead of
    // leaving it behind. Selecting the muscle again brings it back.
    Select(Structure("femur"));  // not of this chapter
    EXPECT_FALSE(Rows()[RowOf("m. deltoideus")]->IsHighlighted);
    Select(Structure("m. deltoideus"));
    EXPECT_TRUE(Rows()[RowOf("m. deltoideus")]->IsHighlighted);

    PressButton("Isolate");
    Picture("learning-isolated");
    EXPECT_FALSE(IsShown("m. supraspinatus"));
    PressButton("ShowAll");
    EXPECT_TRUE(IsShown("m. supraspinatus") && IsLit("m. deltoideus"));

    // From muscles to bones, and on to those of another group.
    ChooseChapter(0);
    // Kept so that the later check can tell that the structure of the first chapter has gone from
    // the scene when the other group opens.
    const ModelObjectPtr first = Body().SelectedObjects().at(0);
    const engine::Vector3 atFirst = PresentPose().cameraPosition;
    ChooseChapter(3);
    EXPECT_FALSE(IsShown(first->ObjectId()));
    EXPECT_TRUE(Rows()[RowOf(Body().SelectedObjects().at(0)->ObjectId())]->IsHighlighted);
    EXPECT_NE(PresentPose().cameraPosition, atFirst);
    EXPECT_EQ(List().Get<TableView>()->visibleRange().x, 0) << "it begins at its head";
    PressButton("Exit");
    ExpectBack(before);
}

// The selections go from deltoideus over supraspinatus to infraspinatus. Two undos therefore lead
// to supraspinatus and then to deltoideus, with the highlight following and the panel still open.
// An undo that closed the chapter would fail the last check.
TEST_P(LearningTest, UndoGoesBackFromRowToRowWithinTheChapter) {
    Open();
    Learn(Structure("m. deltoideus"));
    for (const char* id : {"m. supraspinatus", "m. infraspinatus"}) TapRow(RowOf(id));
    for (const char* id : {"m. supraspinatus", "m. deltoideus"}) {
        BodySceneActionController::Instance().DoUndo();
        Settle();
        EXPECT_EQ(Body().SelectedObjects(), ModelObjectList{Structure(id)});
        EXPECT_TRUE(IsLit(id));
        EXPECT_TRUE(UIStateManager::Instance().CurrentState().GetLearningPanelState().IsOpened);
    }
}

TEST_P(LearningTest, AChapterOfTheMidlineShowsBothSides) {
    Open();
    // The first of each pair lies in the middle and opens the chapter, the second exists on both
    // sides. The other side has the same name with _CLONED behind it.
    const std::pair<const char*, const char*> chapters[] = {{"mandibula", "maxilla"},
                                                            {"hypophysis", "lobus glandulae thyroideae"},
                                                            {"arcus aortae", "a. carotis communis"}};
    for (const auto& [middle, pair] : chapters) {
        const Scene before = Learn(Structure(middle));
        const std::string right = std::string(pair) + "_CLONED";
        EXPECT_TRUE(IsShown(pair) && IsShown(right)) << middle;
        if (!IsPhone()) {  // where the chapter stays
            // The sides are chosen in turn, to see that the mark moves over and that the side left
            // behind keeps neither highlight nor colour.
            Select(Structure(right));
            EXPECT_TRUE(IsLit(right) && !IsLit(pair)) << middle;
            Select(Structure(pair));
            EXPECT_TRUE(IsLit(pair)) << middle;
            EXPECT_FALSE(IsLit(right) || Structure(right)->IsColorized()) << middle;
            Select(Structure(middle));
        }
        PressButton("Exit");
        ExpectBack(before);
    }
}

// The views of the foot and of the ear turn the body differently.
TEST_P(LearningTest, AChapterIsSeenFromAsNearAfterAnotherOne) {
    Open();
    // Rests before measuring, so that the distance is taken at the end of the flight and not on
    // the way.
    const auto distance = [] {
        Rest();
        return glm::distance(PresentPose().cameraPosition, Structure("malleus")->WorldBoundsCenter());
    };
    Learn(Structure("malleus"));
    const float atFirst = distance();
    for (const char* id : {"talus", "malleus"}) {
        // Changes the chapter within the open panel. Going to the foot and back to the ear leads
        // over another turn of the body, which must not add up in the distance: it may differ by
        // one percent.
        LearningCore::Instance()->OpenChapterOf(Structure(id));
        Rest();
    }
    Picture("learning-ossicles");
    EXPECT_NEAR(distance(), atFirst, 0.01f * atFirst);
}

TEST_P(LearningTest, ABoneShowsItsPartsAndLetsGoHoweverItEnds) {
    Open();
    Scene before = Learn(Structure("humerus"));
    Picture("learning-bone");
    // The index is used again after the part is left, which works as long as the rows of this
    // chapter stay in their order.
    const int part = RowOfBonePart();
    TapRow(part);
    Picture("learning-bone-part");
    // Choosing a part isolates the bone, puts up its pins and marks the row. The next check makes
    // sure that bone and row hold the very same part.
    EXPECT_TRUE(Body().IsIsolationMode() && HasPins() && Rows()[part]->IsHighlighted);
    EXPECT_EQ(Structure("humerus")->SpecialTypeSkeletalHierarchyPart().get(), Rows()[part]->Content());
    EXPECT_EQ(IsLowered(), IsPhone());
    if (IsPhone()) {
        const SceneSetup pose = PresentPose();
        // The page is down after the tap, so this press raises it and the next one lowers it.
        // Raised, the bone's lower corner must lie above 2 * 440 = 880. Lowered again, the camera
        // must be back at the pose kept before.
        Press("LearningPage/Card/Header/Lower");
        const engine::Bounds bone = Structure("humerus")->GetRenderer()->WorldBounds();
        EXPECT_GT(GlobalState::MainCamera()->WorldToScreen(bone.center - bone.extents).y, 2 * 440)
            << "the page lies over what it speaks of";
        Press("LearningPage/Card/Header/Lower");
        EXPECT_TRUE(IsPresent(pose));
    }
    // A pin is the third way to choose, beside rows and the bone. The mark has to leave the tapped
    // row and go to the one that holds the pin's part.
    SkeletalPartsLineLabelsController::Instance()->Pins().front()->OnClick();
    Settle();
    const SkeletalPartPtr pinned = Structure("humerus")->SpecialTypeSkeletalHierarchyPart();
    EXPECT_FALSE(Rows()[part]->IsHighlighted);
    EXPECT_TRUE(
        Rows()[RowWhere([&](const LearningCellModel& row) { return row.Content() == pinned.get(); })]->IsHighlighted);
    PressButton("ShowAll");
    EXPECT_TRUE(Rows()[RowOf("humerus")]->IsHighlighted && !Rows()[part]->IsHighlighted && !HasPins());

    // List().TapRow does not rest, so the search opens and closes the panel while the flight still
    // runs. Pins that appear only on arrival would be left in the scene, which the check after
    // Settle rules out.
    List().TapRow(part);  // and away while the camera is still on its way
    UIStateManager::Instance().ChangeGlobalSearchOpened(true);
    Settle();
    EXPECT_FALSE(HasPins());
    ExpectBack(before);
}

TEST_P(LearningTest, OpenedFromThePageOfPartsItKeepsTheirPins) {
    Open();
    Select(Structure("patella"));
    if (IsPhone()) Press("Selected/Info");
    Press(IsPhone() ? "Chooser/Kinds/Parts" : "Selected/Info/Tabs/Pages/Landmarks");
    Rest();
    ASSERT_TRUE(HasPins());
    // No structure is named here: the panel has to take up the patella from the selection and
    // leave the pins of the page before it standing.
    UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
    Rest();
    ASSERT_TRUE(HasPins());
    SkeletalPartsLineLabelsController::Instance()->Pins().front()->OnClick();
    Settle();
    EXPECT_THAT(ChosenPartOf(*Structure("patella")), testing::EndsWith("patellae"));
}

// From as near as to the lone bone, the others would lie behind the panel.
TEST_P(LearningTest, OpenedFromAPageOfABoneItIsSeenAsAWholeWhenTheOthersComeBack) {
    Open();
    Select(Structure("os lunatum"));
    if (IsPhone()) Press("Selected/Info");
    Press(IsPhone() ? "Chooser/Kinds/Surfaces" : "Selected/Info/Tabs/Pages/Landmarks");
    Rest();
    UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
    Rest();
    // Both ways end the view of the lone bone. The phone takes ShowAll, since tapping another row
    // there would fly to that bone and not show the chapter as a whole.
    if (IsPhone())  // where a row brings its own bone near
        PressButton("ShowAll");
    else
        TapRow(RowOf("os scaphoideum"));
    Rest();
    Picture("learning-from-landmarks");
    // The camera reached by this detour is compared with that of a chapter opened afresh for the
    // same bone. They may lie no more than 0.01 apart.
    const engine::Vector3 camera = PresentPose().cameraPosition;
    PressButton("Exit");
    Learn(Structure("os lunatum"));
    EXPECT_LT(glm::distance(PresentPose().cameraPosition, camera), 0.01f);
}

TEST_P(LearningTest, OpenedInAnIsolationTheListStaysWhereItIsReadWhenThatEnds) {
    Open();
    Select(Structure("m. flexor pollicis longus"));
    Body().DoIsolate(Structure("m. flexor pollicis longus"));
    Settle();
    UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
    Rest();
    // The row lies far below the head, and tapping it ends the isolation, which brings the other
    // structures back. The list must not jump to its head then, so its position has to stay in the
    // lower half, under 0.5.
    TapRow(RowOf("m. pronator quadratus"));  // its description, far below
    EXPECT_FALSE(Body().IsIsolationMode());
    EXPECT_LT(List().Get<TableView>()->Get<engine::ScrollView>()->VerticalPosition(), 0.5f);
}

TEST_P(PhoneLearningTest, ATapOnTheBoneOrOnAnOpeningChoosesItsPart) {
    Open();
    const ModelObjectPtr bone = Structure("os occipitale");
    const Scene before = Learn(bone);
    // Its row turns it into view. Then the bone shows another one, without pins that could take the tap.
    const auto prepare = [&](std::string_view latin, std::string_view other) {
        // The row is tapped for its flight, which turns the part towards the camera. The part is
        // kept before the bone is given the other one, as its HitPosition is needed for the
        // result.
        TapRow(RowCalled(latin));
        const SkeletalPartPtr part = bone->SpecialTypeSkeletalHierarchyPart();
        ChapterDisplay::SetSpecial(
            *bone, bone->SpecialType(),
            std::static_pointer_cast<SkeletalPartHierarchy>(Rows()[RowCalled(other)]->TreeNode->Content()));
        // The part was set past the selection, so the list has to be told to mark the other row.
        // Otherwise the row of the tapped part would be marked already and the tap would prove
        // nothing.
        List().RenderModelSelectionChanged({bone});
        SkeletalPartsLineLabelsController::Instance()->Close();
        return GlobalState::MainCamera()->WorldToScreen(bone->SceneNode()->PointToWorld(part->HitPosition));
    };
    // The returned place is where the part's hit position, given in the space of the bone, appears
    // on the screen.
    Tap(prepare("Squama occipitalis", "Pars basilaris ossis occipitalis"));
    EXPECT_EQ(ChosenPartOf(*bone), "Squama occipitalis");
    EXPECT_TRUE(HasPins());

    prepare("Foramen magnum", "Foramen jugulare");
    // An opening is a structure of its own, so it is tapped itself and the place returned by
    // prepare is not needed. The choice must still end up as a part of the bone.
    TapStructure("foramen magnum");
    EXPECT_EQ(ChosenPartOf(*bone), "Foramen magnum");
    PressButton("Exit");
    ExpectBack(before);

    // Of two openings with one row, the one that is seen.
    Learn(Structure("mandibula"));
    TapRow(RowCalled("Foramen mentale"));
    const std::string first = "foramen mentale 1", second = "foramen mentale 2";
    // Which number belongs to which side is asked, not assumed. If the first is PairedRight, right
    // is "foramen mentale 1" and left is number 2, otherwise they change places.
    const bool isFirst = GetPairedType(first) == PairedType::PairedRight;
    const ModelObjectPtr right = Structure(isFirst ? first : second), left = Structure(isFirst ? second : first);
    Body().GetSelector()->ClickedOn(right);
    Settle();
    EXPECT_TRUE(right->IsSelected() && !left->IsSelected());
    // Both openings share this row. With the right one already selected, the tap has to keep it
    // instead of going over to the other side.
    TapRow(RowCalled("Foramen mentale"));
    EXPECT_TRUE(right->IsSelected() && !left->IsSelected());
}

TEST_P(PhoneLearningTest, WithoutASelectionTheRaisedPageLeavesInSightWhatThereIsToSelect) {
    Open();
    const auto deselect = [] {
        Body().GetSelector()->DeselectAllObjects();
        Settle();
    };
    // Looks at the lower corner of the common bounds: on the screen it must lie higher than 2 *
    // 440 = 880, the upper edge of the raised page.
    const auto expectAbovePage = [](const ModelObjectList& structures) {
        Rest();
        const engine::Bounds bounds = ObjectZoomer::GetBounds(structures);
        EXPECT_GT(GlobalState::MainCamera()->WorldToScreen(bounds.center - bounds.extents).y, 2 * 440);
    };
    Learn(Structure("m. abductor hallucis"));
    Press("LearningPage/Card/Header/Lower");
    deselect();
    const SceneSetup pose = PresentPose();
    Press("LearningPage/Card/Header/Lower");
    // With nothing selected, whatever the chapter shows has to lie above the raised page. Lowering
    // the page again must bring back the pose from before, not a new one.
    expectAbovePage(ModelsVisibilityTracker::Shown());
    Picture("learning-nothing-selected");
    Press("LearningPage/Card/Header/Lower");
    Rest();
    EXPECT_TRUE(IsPresent(pose));

    PressButton("Exit");
    // Exit brings the earlier selection back, so it is cleared again before the panel is opened
    // with nothing selected.
    deselect();
    UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
    expectAbovePage({Structure("calcaneus")});
    PressButton("Exit");

    Learn(Structure("femur"));
    // Lower works both ways, so it is pressed only when the page is down. Here and after Isolate
    // this makes sure that ShowAll happens beside a raised page.
    if (IsLowered()) Press("LearningPage/Card/Header/Lower");
    PressButton("Isolate");
    if (IsLowered()) Press("LearningPage/Card/Header/Lower");
    PressButton("ShowAll");
    expectAbovePage({Structure("femur")});
}

TEST_P(PhoneLearningTest, TheLoweredPageLeavesItsRoomToWhatWasFlownToBesideIt) {
    Open();
    Learn(Structure("m. deltoideus"));
    for (int tap = 0; tap < 2; ++tap) TapRow(RowOf("m. supraspinatus"));
    EXPECT_TRUE(IsLowered());
    const SceneSetup atMuscle = PresentPose();
    // Zooming to the muscle once more must change nothing. If the second tap had left room for the
    // page that is now down, this flight would end at another pose.
    ObjectZoomer().Zoom(Structure("m. supraspinatus"));
    Rest();
    EXPECT_TRUE(IsPresent(atMuscle)) << "the second tap has flown there";
    PressButton("Exit");

    Learn(Structure("m. deltoideus"));
    const float besidePage = View().second.scale;
    PressButton("Isolate");
    // The page goes down during the isolation, so ShowAll has to frame the chapter for the whole
    // screen. Its scale must exceed the one measured beside the page, and raising and lowering the
    // page must lead back to the same pose.
    Press("LearningPage/Card/Header/Lower");
    PressButton("ShowAll");
    Rest();
    const SceneSetup atChapter = PresentPose();
    EXPECT_LT(besidePage, View().second.scale) << "the chapter fills the screen";
    for (int press = 0; press < 2; ++press) Press("LearningPage/Card/Header/Lower");
    Rest();
    EXPECT_TRUE(IsPresent(atChapter));
}

TEST_P(LearningTest, OrgansShowTheirParts) {
    Open();
    const Scene before = Learn(Structure("gaster"));
    Picture("learning-organs");
    // This row shares its ModelObject with the row of the stomach itself and differs by its type,
    // which is why RowOf accepts Default only.
    const int part = RowWhere([](const LearningCellModel& row) {
        return row.Content()->Type == RowType::Part1 && row.ModelObject == Structure("gaster");
    });
    TapRow(part);
    Picture("learning-organ-part");
    EXPECT_EQ(Structure("gaster")->SpecialType(), SpecialSelection::Parts);
    EXPECT_TRUE(Rows()[part]->IsHighlighted && !Rows()[RowOf("gaster")]->IsHighlighted);
    // A part cannot be isolated, so the button is shut while one is chosen. Tapping the organ's
    // own row returns it to the default below.
    if (!IsPhone()) EXPECT_FALSE(NodeAt("Learning/Card/Header/Isolate").Get<engine::Button>()->IsInteractable());
    TapRow(RowOf("gaster"));
    EXPECT_EQ(Structure("gaster")->SpecialType(), SpecialSelection::Default);

    PressButton("Isolate");
    TapRow(RowOf("duodenum"));
    EXPECT_FALSE(Body().IsIsolationMode());
    // The tap ends the isolation in both layouts, but only on the tablet is the duodenum selected
    // by then. On the phone the stomach is still the selected one.
    EXPECT_EQ(Body().SelectedObjects().at(0), Structure(IsPhone() ? "gaster" : "duodenum"));
    PressButton("Exit");
    ExpectBack(before);

    // A bone that is shown for the sake of an organ has a chapter of its own all the same.
    const Scene atAorta = Learn(Structure("arcus aortae"));
    ASSERT_TRUE(IsShown("os sacrum"));
    // The sacrum is on screen in a chapter of vessels. Asking for its chapter must change to the
    // skeletal system and not stay with the list in which it happens to be shown.
    LearningCore::Instance()->OpenChapterOf(Structure("os sacrum"));
    EXPECT_EQ(List().System()->type, BodySystemsType::Skeletal);
    EXPECT_FALSE(IsShown("arcus aortae"));

    BodyModelManager::RecreateInstance();  // as after an update of the content
    Settle();
    EXPECT_TRUE(Rows()[RowOf("os sacrum")]->IsHighlighted);
    PressButton("Exit");
    // Structure is asked anew, as the models have been recreated since the chapter was opened. The
    // exit leads past the sacrum to the aorta, and the looks must match those from before the
    // first chapter.
    EXPECT_EQ(Body().SelectedObjects(), ModelObjectList{Structure("arcus aortae")});
    EXPECT_EQ(Scene().looks, atAorta.looks);
}

TEST_P(LearningTest, ASecondTapLooksAtThePartOfTheChosenSide) {
    Open();
    Learn(Structure("vesica urinaria"));
    const int border =
        RowWhere([](const LearningCellModel& row) { return row.Content()->GetLatin() == "Margo lateralis renis"; });
    // The first tap chooses the border, the second flies to it. The camera has to take the side
    // from which the chosen kidney hides nothing, so both kidneys must remain shown.
    for (int taps = 0; taps < 2; ++taps) TapRow(border);
    Picture("learning-kidney");
    EXPECT_TRUE(IsShown("ren") && IsShown("ren_CLONED")) << "neither lies before the other";
    const int back =
        RowWhere([](const LearningCellModel& row) { return row.Content()->GetLatin() == "Facies posterior renis"; });
    for (int taps = 0; taps < 2; ++taps) TapRow(back);
    Picture("learning-kidney-back");
}

TEST_P(PhoneLearningTest, GroupsOfBonesOpenAndCloseButForThatOfTheBone) {
    Open();
    const auto tree = SkeletalPartsTree::GetTreeForModelObject(*Structure("os scaphoideum"), false);
    // Folds the deeper groups before the chapter is opened, so that the list is built with closed
    // groups. Those at depth 1 or above stay as they are.
    for (const TreePtr<TreeNode>& node : tree->GetFlattenList())
        if (node->IsGroup() && node->Depth() > 1) node->Content()->SetModelObjectId("[hide_children]");
    Learn(Structure("os scaphoideum"));
    Picture("learning-folded");
    const auto group = [](bool isOpen) {
        return RowWhere([=](const LearningCellModel& row) { return row.IsToggle && row.Toggled == isOpen; });
    };
    const std::size_t folded = Rows().size();
    // Taken while the list is folded. The index stays right after opening, because the rows that
    // are added come behind their heading.
    const int other = group(false);
    // The open group is the one that holds the chosen bone, and a tap must not close it: the
    // number of rows stays. The closed one adds its four rows and takes them away again.
    List().TapRow(group(true));
    EXPECT_EQ(Rows().size(), folded);
    List().TapRow(other);
    EXPECT_EQ(Rows().size(), folded + 4);
    List().TapRow(other);
    EXPECT_EQ(Rows().size(), folded);
    // The list is tapped directly and without Rest, so a flight started by a heading would still
    // be seen here.
    EXPECT_FALSE(CameraController::IsAnythingMoving() || IsLowered());
}

TEST_P(PhoneLearningTest, ADuplicateRowKeepsItsChapterUntilThePanelIsClosed) {
    Open();
    const auto chapter = [] { return Rows().front()->Content()->MainGroup; };
    const auto& objects = Body().GetBodyModel().ModelObjects;
    // Takes a structure whose own texts put it in the group of the pancreas, instead of relying on
    // a name. The result is used at once, so the sample must contain one.
    Learn(std::find_if(objects.begin(), objects.end(), [](const auto& entry) {
              return entry.second->IsFinalBodyObject() && entry.second->Texts()->SubGroup == "Pancreas";
          })->second);
    const std::string ofPancreas = chapter();
    List().TapRow(RowWhere([](const LearningCellModel& row) { return row.Content()->Type == RowType::Duplicate; }));
    EXPECT_EQ(Body().SelectedObjects(), ModelObjectList{Structure("duodenum")});
    // The row selects the duodenum, which belongs to another chapter, but the list may not change
    // under the reader. After an exit, learning the same structure opens its own chapter.
    EXPECT_EQ(chapter(), ofPancreas);
    LearningCore::Instance()->Exit();
    Learn(Structure("duodenum"));
    EXPECT_NE(chapter(), ofPancreas);
}

TEST_P(LearningTest, AMultipleSelectionComesBack) {
    Open();
    UIStateManager& states = UIStateManager::Instance();
    states.ChangeMultiSelectionPanelState(true);
    Select(Structure("femur"));
    const Scene before = Learn(Structure("humerus"));
    // With the panel for several open, Learn adds the humerus to the femur, so two are selected
    // when the scene is kept. Inside the chapter a selection replaces the one before it, and the
    // exit has to return both structures and the mode.
    ASSERT_EQ(before.selected.size(), 2u);
    Select(Structure("radius"));
    EXPECT_EQ(Body().SelectedObjects(), ModelObjectList{Structure("radius")});
    PressButton("Exit");
    ExpectBack(before);
    EXPECT_TRUE(states.CurrentState().IsMultiSelectPanelOpened() && Body().GetSelector()->IsMultiSelectionAllowed());
}

TEST_P(LearningTest, WhatIsSeenStaysUntilSomethingIsChosen) {
    Open();
    for (const char* id : {"m. biceps brachii", "hippocampus"}) {
        SCOPED_TRACE(id);
        Learn(Structure(id));
        Rest();
        // Takes the looks after the flight, as hiding what is in the way may take until then. Both
        // later comparisons rest on it.
        const Scene chapter;
        Body().BodyModelNode()->RotateAround(Structure(id)->WorldBoundsCenter(), engine::Up, 180);
        Rest();
        EXPECT_EQ(Scene().looks, chapter.looks) << "who turns the body wants to see its back";
        // Headings are rows too, but have no structure to choose. Tapping one must change neither
        // the looks nor the mark.
        TapRow(RowWhere([](const LearningCellModel& row) { return RowKinds::IsGroup(row.TreeNode.get()); }));
        EXPECT_EQ(Scene().looks, chapter.looks) << "a heading chooses nothing";
        EXPECT_TRUE(Rows()[RowOf(id)]->IsHighlighted) << "and leaves the mark";
        PressButton("Exit");
    }
    Learn(Structure("hippocampus"));
    EXPECT_FALSE(IsShown("lobus temporalis")) << "its row names it as in the way";
    TapRow(RowOf("lobus frontalis"));
    EXPECT_TRUE(IsShown("lobus temporalis"));
}

TEST_P(LearningTest, TapsGoThroughWhatTheChapterHasFaded) {
    if (IsPhone()) return;  // its page lies there
    Open();
    // The sample must show the male body before the chapter is opened, as the prostate belongs to
    // it.
    SceneCommands::ChangeSex(Sex::Male);
    Settle();
    Learn(Structure("prostata"));
    // Both calls belong to the loop through the comma. Twice five steps of 0.1 give the fading
    // time to begin and to finish.
    for (int time = 0; time < 2; ++time) Step(5, 0.1f), Settle();  // what lies before it steps aside
    Picture("learning-prostate");
    ASSERT_TRUE(Structure("vesica urinaria")->IsFaded());
    // The gland lies behind the faded bladder. The tap has to pass through it and select the
    // gland, or the bladder would be chosen.
    Tap(GlobalState::MainCamera()->WorldToScreen(Structure("gl. vesiculosa")->WorldBoundsCenter()));
    EXPECT_EQ(Body().SelectedObjects(), ModelObjectList{Structure("gl. vesiculosa")});
}

TEST_P(PhoneLearningTest, AUrogenitalRowIsLitFromTheStart) {
    Open();
    Learn(Structure("vesica urinaria"));
    const int row = RowOf("vesica urinaria");
    EXPECT_TRUE(Rows()[row]->IsHighlighted && IsLit("vesica urinaria"));
    TapRow(row);
    Picture("learning-urogenital");
    EXPECT_TRUE(Rows()[row]->IsHighlighted && IsLit("vesica urinaria"));
}

TEST_P(PhoneLearningTest, TheNextRunBeginsWithTheWholeBody) {
    Open();
    Learn(Structure("humerus"));
    // Restarts from within the chapter, without an exit that could bring the scene back. What the
    // chapter had hidden must not be carried into the next run.
    Restart();
    Open();
    EXPECT_TRUE(IsShown("femur"));
}

TEST_P(LearningTest, OpensWithoutASelectionAndInAnIsolation) {
    Open();
    Menus::Choose("Learning");
    Picture("learning-empty");
    EXPECT_EQ(Title(), "Learning");
    EXPECT_EQ(LearningCore::Instance()->ActiveController(), nullptr);
    // Without a chapter there is no active controller, and this call has to do nothing instead of
    // isolating.
    LearningCore::Instance()->ToggleIsolateSelectedObject();
    EXPECT_FALSE(Body().IsIsolationMode());
    NoTextIsCut(Find(IsPhone() ? "LearningIsolation" : "Learning/Card/Header"));
    // A tap on the body opens the chapter for the panel that was empty: the femur, being no part
    // of it, disappears until the exit.
    TapStructure("scapula");
    EXPECT_FALSE(IsShown("femur"));
    PressButton("Exit");
    EXPECT_TRUE(IsShown("femur"));

    // Taken before the isolation. ShowAll inside the panel ends it but shows the chapter only, and
    // the exit then has to lead to this scene and not back into the isolation.
    const Scene before;
    Body().DoIsolate(Structure("scapula"));
    Settle();
    UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
    Settle();
    PressButton("ShowAll");
    EXPECT_TRUE(IsShown("clavicula") && !IsShown("femur"));
    PressButton("Exit");
    ExpectBack(before);
}

}  // namespace
