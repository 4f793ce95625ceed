// A page moves the sheet on which the picture lies, never the camera: that is the user's, and so is what he does to the
// scene meanwhile.
#include "annotation/Slide.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/camera/Sheet.h"
#include "interaction/selection/Selector.h"
#include "interaction/touch/TouchInterface.h"
#include "support/Menus.h"

using namespace atlas;
using engine::Vector2;
using engine::Vector3;

namespace {

// Opens and shuts pages beside a scene and watches two things apart: the camera's pose, which must
// stay the user's, and the SheetPlace, which shifts and scales the picture to make room. Most
// tests bring a structure to where the page will come, measure, open the page, let frames pass and
// measure again. Read and StopReading hide that a phone needs more presses than a tablet. Camera,
// sheet and labels are global, so Open comes before they are touched, and the values to compare
// with are copied before the page opens.
struct SheetTest : OnBothLayouts {
    static engine::Camera& Camera() { return *GlobalState::MainCamera(); }
    static void Search(std::string_view id) {
        BodyModelManager::Instance().GetSelector()->ClickedOn(Structure(id), {.forceToSelect = true});
    }
    static Bookmark TakeDown() {
        return BookmarkFactory::CreateBookmarkOfWhatLasts(BodyModelManager::Instance().GetBodyModel());
    }
    static void ExpectAt(const SceneSetup& pose, std::string_view when) {
        EXPECT_LT(glm::distance(PresentPose().cameraPosition, pose.cameraPosition), 0.02f) << when;
        EXPECT_TRUE(IsPresent(pose)) << when;
    }
    static Vector2 PlaceOnScreen(std::string_view id) {
        // The result changes with the sheet as well as with the camera, so it can show the picture
        // moving while the camera's pose stays equal.
        return Camera().WorldToScreen(Structure(id)->WorldBoundsCenter());
    }
    // The part of the screen that the page of a phone leaves free.
    static bool IsAbove(std::string_view id, const char* page) {
        const engine::Bounds bounds = Structure(id)->GetRenderer()->WorldBounds();
        // The page's upper edge is the lower limit, because screen y grows upwards. All corners of
        // the box must lie strictly between it and the top of the screen; a page up to 600 fails a
        // structure whose lowest corner is at 590.
        const float top = NodeAt(page).Rect()->WorldRect().Max().y;
        const auto corners = bounds.Corners();
        return std::ranges::all_of(corners, [&](Vector3 corner) {
            const Vector3 place = Camera().WorldToScreen(corner);
            return place.y > top && place.y < engine::Device::ScreenSize().y;
        });
    }
    static void Read() {
        // On a tablet the tap that selects has already opened the panel. On a phone the page takes
        // two more presses, and something must be selected first.
        if (!IsPhone()) return;
        Press("Selected/Info");
        Press("Chooser/Brief");
    }
    static void StopReading() {
        // The reverse of opening: on a phone the page goes first, then the selection under it.
        if (IsPhone()) Press("InfoPage/Card/Header/Close");
        Press("Selected/Close");
    }
    // So that the panels of both layouts come over it.
    static void BringUnderPage(std::string_view id) {
        // On a phone the camera stands 8 higher, which puts the structure low in the picture,
        // where the page rises; on a tablet it stands 20 to the side, which puts it where the
        // panel opens.
        Camera().GetNode()->SetPosition(Structure(id)->WorldPivot() +
                                        Camera().ForLens(IsPhone() ? Vector3(0, 8, 40) : Vector3(20, 10, 40)));
    }
};
ON_BOTH_LAYOUTS(SheetTest);

struct PhonePages : SheetTest {};
INSTANTIATE_TEST_SUITE_P(, PhonePages, testing::Values(true));

}  // namespace

TEST_P(SheetTest, TheNextStartFindsWhereTheCameraWasGoing) {
    Open();
    const SceneSetup home = PresentPose();
    TapStructure("tibia");
    Press("Actions/Isolate");
    // Makes sure that the isolation moved the camera; otherwise finding home after the restart
    // would say nothing.
    ASSERT_FALSE(IsPresent(home));
    Click(MiddleOf("Isolation/Exit"));
    Step(0.1f);
    Restart();
    Open();
    ExpectAt(home, "after an isolation");

    Search("patella");
    Settle();
    const SceneSetup flownTo = PresentPose();
    Menus::GoHome();
    // The same flight as before, from home again, but broken off on its way: the next start must
    // show its goal.
    Search("patella");
    Step(0.1f);
    ASSERT_FALSE(IsPresent(flownTo));
    Restart();
    Open();
    ExpectAt(flownTo, "after a search");
}

TEST_P(SheetTest, ASceneThatIsOpenedStaysWhereItWasStored) {
    Open();
    Camera().GetNode()->SetPosition({0, 150, 60});
    const SceneSetup skull = PresentPose();
    const Bookmark poster = TakeDown();
    Menus::GoHome();
    Menus::Choose("Learning");
    Click(MiddleOf(IsPhone() ? "Learning/Exit" : "Learning/Card/Header/Exit"));
    // Too short a time to be sure that leaving the chapter is over, so loading the poster has to
    // win over whatever is still moving.
    Step(0.1f);
    SceneCommands::LoadFromBookmark(poster);
    Settle();
    ExpectAt(skull, "after a chapter");
}

TEST_P(SheetTest, APageMovesThePictureAndGivesItBackWhateverWasDoneMeanwhile) {
    Open();
    BringUnderPage("patella");
    const SceneSetup own = PresentPose();
    const Vector2 before = PlaceOnScreen("patella");
    TapStructure("patella");
    Read();
    Step(6, 0.1f);
    Picture("sheet-beside-page");
    // The picture has moved by more than 50 pixels though the camera, checked below, has not: the
    // sheet alone made the room.
    EXPECT_GT(glm::distance(PlaceOnScreen("patella"), before), 50);
    if (IsPhone())
        EXPECT_TRUE(IsAbove("patella", "InfoPage/Card"));
    else
        EXPECT_LT(PlaceOnScreen("patella").x, NodeAt("Selected/Info").Rect()->WorldRect().x);
    ExpectAt(own, "the camera is the user's");

    Camera().GetNode()->Translate({1, 2, -5});
    const SceneSetup zoomed = PresentPose();
    // A camera move during reading counts as lasting at once, not just when the page is shut.
    EXPECT_EQ(LastingPose().cameraPosition, zoomed.cameraPosition);
    StopReading();
    Step(6, 0.1f);
    // Shutting the page must not bring back own, the pose from before reading; only the sheet
    // returns to its place.
    ExpectAt(zoomed, "it stays where he has it");
    EXPECT_EQ(Sheet::Place(), SheetPlace());
}

TEST_P(SheetTest, HandsAreFreeWhileThePictureMakesWay) {
    Open();
    BringUnderPage("patella");
    if (IsPhone()) {
        TapStructure("patella");
        Press("Selected/Info");
    }
    // The click that brings the page is kept out of the preparation above, so that the loop sees
    // the sheet move from its start.
    Click(IsPhone() ? MiddleOf("Chooser/Brief") : *PlaceOf("patella"));
    bool hasMoved = false;
    const SceneSetup before = PresentPose();
    for (int step = 0; step < 12; ++step) {
        const engine::Quaternion rotation = PresentPose().bodyModelRotation;
        const SheetPlace place = Sheet::Place();
        TouchInterface::Instance()->RotateModel({5, 0});
        Step(0.05f);
        hasMoved |= Sheet::Place() != place;
        // For unit quaternions the dot product is the cosine of half the angle between them, and
        // its sign has no meaning. Below 0.999999 means a turn of more than about 0.16 degrees, so
        // a step in which the hand was ignored fails.
        EXPECT_LT(std::abs(glm::dot(PresentPose().bodyModelRotation, rotation)), 0.999999f) << step;
    }
    // Without this the loop might have turned the body beside a sheet at rest, which is not the
    // case in question.
    EXPECT_TRUE(hasMoved);
    EXPECT_EQ(PresentPose().cameraPosition, before.cameraPosition);
}

TEST_P(SheetTest, LabelsGoWithThePictureAndKeepTheirSize) {
    Open();
    BringUnderPage("patella");
    const LabelView& label =
        *LabelManager::Instance().Create({.text = "P",
                                          .anchorObjectId = "patella",
                                          .place = {.position = IsPhone() ? Vector2(-150, -100) : Vector2(0)}});
    Step();
    const Vector2 own = LabelManager::Instance().Snapshot().front().position->GetVector2(),
                  place = label.GetNode()->Rect()->WorldRect().Center(), point = label.PointerPosition();
    TapStructure("patella");
    Read();
    for (int frame = 0; frame < 12; ++frame) {
        Step(0.05f);
        const SheetPlace sheet = Sheet::Place();
        const Vector2 middle = engine::Device::ScreenSize() / 2.0f,
                      moved = middle + sheet.scale * (place - middle) + sheet.way * middle.y;
        EXPECT_LT(glm::distance(label.GetNode()->Rect()->WorldRect().Center(), moved), 1) << frame;
    }
    Picture("sheet-label");
    EXPECT_GT(glm::distance(label.PointerPosition(), point), 50);
    // The label's place follows the sheet's scale, but its own scale does not, and the stored
    // position knows nothing of the sheet.
    EXPECT_EQ(label.GetNode()->LocalScale().x, 1);
    EXPECT_EQ(LabelManager::Instance().Snapshot().front().position->GetVector2(), own);
    Camera().GetNode()->Translate({0, 0, -2});
    StopReading();
    Step(6, 0.1f);
    EXPECT_LT(glm::distance(label.GetNode()->Rect()->WorldRect().Center(), place), 0.1f);
}

TEST_P(SheetTest, LabelsComeOutFromUnderAPageOrWaitForItToGo) {
    if (IsPhone()) return;
    Open();
    BringUnderPage("patella");
    const float half = SlideWindow::Present().canvas.x / 2;
    const auto create = [](float place) {
        return LabelManager::Instance().Create({.text = "P", .place = {.position = Vector2(place, 0)}});
    };
    // Places count from the middle of the canvas, so these stand 150 units from its right edge and
    // 40 from its left. On a canvas 1280 wide that is 490 and -600.
    const LabelView *right = create(half - 150), *left = create(40 - half);
    const auto alpha = [](const LabelView* label) { return label->Get<engine::CanvasGroup>()->Alpha(); };
    TapStructure("patella");
    Settle();
    EXPECT_EQ(alpha(right), 1) << "the picture has made room for it";
    // The way that frees the right label takes the left one out of sight, so it is faded until the
    // page goes.
    ASSERT_LT(alpha(left), 0.01f);
    BodyModelManager::Instance().GetSelector()->DeselectAllObjects();
    Step(2, 0.01f);
    ASSERT_LT(alpha(left), 1);
    // Works through its lifetime, so it needs a name: a temporary would be gone before the next
    // Step. While it lives the left label, still fading in a moment ago, is fully there after one
    // frame.
    const Sheet::Flat pictureOfTheScene;
    Step(0.01f);
    EXPECT_EQ(alpha(left), 1);
}

TEST_F(AtlasProgram, ASecondClickFliesThoughAPageHasOpened) {
    Open();
    const ModelObjectPtr patella = Structure("patella");
    GlobalState::MainCamera()->GetNode()->SetPosition(patella->WorldPivot() + Vector3(20, 10, 80));
    const Vector2 place = *PlaceOf("patella");
    for (int click = 0; click < 2; ++click) {
        Click(place);
        Step(0.2f);
    }
    Settle();
    // The camera began about 83 away, the length of (20, 10, 80), so the panel opened by the first
    // click did not keep the second from flying.
    EXPECT_LT(glm::distance(PresentPose().cameraPosition, patella->WorldPivot()), 50);
    EXPECT_LT(GlobalState::MainCamera()->WorldToScreen(patella->WorldPivot()).x,
              NodeAt("Selected/Info").Rect()->WorldRect().x);
}

TEST_P(PhonePages, AChaptersPageKeepsItsOwnWay) {
    Open();
    Search("m. deltoideus");
    Settle();
    Menus::Choose("Learning");
    for (int press = 0; press < 2; ++press) Press("LearningPage/Card/Header/Lower");
    TapStructure("m. subscapularis");
    Step(6, 0.1f);
    Picture("sheet-subscapularis");
    EXPECT_TRUE(IsAbove("m. subscapularis", "LearningPage/Card"));
    Press("Learning/Chapters");
    Press("Chapters/Card/Header/Close");
    Step(6, 0.1f);
    Picture("sheet-chapters");
    EXPECT_TRUE(IsAbove("m. subscapularis", "LearningPage/Card"));
}

TEST_P(PhonePages, ALoweredPageLeavesItsRoomToThePicture) {
    Open();
    Search("m. popliteus");
    Settle();
    Press("Selected/Info");
    Press("Chooser/MuscleIO");
    Step(6, 0.1f);
    const SceneSetup pose = PresentPose();
    const SheetPlace beside = Sheet::Place();
    Picture("sheet-popliteus");
    EXPECT_LT(beside.scale, 1);
    Press("InfoPage/Card/Header/Lower");
    Step(6, 0.1f);
    Picture("sheet-popliteus-lowered");
    // With the page lowered the picture has its full size again; raising the page must lead to
    // exactly the place it had beside it.
    EXPECT_EQ(Sheet::Place().scale, 1);
    Press("InfoPage/Card/Header/Lower");
    Step(6, 0.1f);
    EXPECT_EQ(Sheet::Place(), beside);
    ExpectAt(pose, "raised again");
}

TEST_P(PhonePages, LabelsLeaveFreeWhatThePageSpeaksOf) {
    engine::Device::SetResolution(540, 960, false);
    Open();
    const BookmarkList posters = BookmarkDatabase::Instance().GetAllBookmarks();
    const auto foot = std::ranges::find(posters, "The tarsal bones", [](const auto& poster) { return poster->name; });
    ASSERT_NE(foot, posters.end());
    SceneCommands::LoadFromBookmark(**foot);
    Settle();
    Search("talus");
    Settle();
    Read();
    Settle();
    Picture("sheet-labels-of-foot");
    // Starting from the infinities, the first corner sets both limits and the others widen them to
    // the structure's box on the screen.
    Vector2 low(engine::Infinity), high(-engine::Infinity);
    for (const Vector3 corner : Structure("talus")->GetRenderer()->WorldBounds().Corners()) {
        const Vector2 place = Camera().WorldToScreen(corner);
        low = glm::min(low, place), high = glm::max(high, place);
    }
    // A sixth is cut off at each side: of a box 120 wide, 20 go left and right and the middle 80
    // remain.
    const Vector2 rim = (high - low) / 6.0f;  // it does not fill its box
    const engine::Rect talus = engine::Rect::FromCorners(low + rim, high - rim);
    for (const LabelView* label : LabelManager::Instance().ShownLabels()) {
        // A label less than opaque is waiting and may lie over the bone. The bone's own label must
        // not wait, and those that are fully shown must keep clear of it.
        const bool waits = label->GetNode()->Get<engine::CanvasGroup>()->Alpha() < 1;
        EXPECT_FALSE(waits && label->ModelAnchor() == Structure("talus"));
        if (!waits)
            EXPECT_FALSE(label->GetNode()->Rect()->WorldRect().Overlaps(talus)) << label->ModelAnchor()->ObjectId();
    }
}

TEST_P(PhonePages, AWindowAndAPageBothLeaveTheSlideAsItIs) {
    engine::Device::SetResolution(720, 1280, false);
    Open();
    for (const auto& [id, place] : {std::pair("femur", Vector2(-170, 200)), {"patella", Vector2(60, 0)}})
        LabelManager::Instance().Create({.text = id, .anchorObjectId = id, .place = {.position = place}});
    const ModelObjectPtr hand = Structure("os metacarpi iii");  // a narrower window would cut it off
    // Ends when the hand is within a twentieth of the width from a side edge, or beyond it, so
    // that the narrower window has to fit the slide anew.
    while (std::abs(Camera().WorldToViewport(hand->WorldPivot()).x - 0.5f) < 0.45f)
        Camera().GetNode()->Translate({0, 0, 1});
    const SceneSetup own = PresentPose();
    TapStructure("patella");
    Press("Selected/Info");
    Press("Chooser/Brief");
    engine::Device::SetResolution(540, 1560, false);
    Step(5, 0.1f);  // the slide is fitted first
    Settle();
    Picture("sheet-narrow");
    EXPECT_TRUE(IsAbove("patella", "InfoPage/Card"));
    Press("InfoPage/Card/Header/Close");
    // The page is gone, but the narrow window still shows the slide from another pose; own returns
    // with the old window size.
    EXPECT_FALSE(IsPresent(own)) << "the whole slide is seen";
    engine::Device::SetResolution(720, 1280, false);
    Settle();
    ExpectAt(own, "in its own window");
}

TEST_P(SheetTest, ALabelStaysWhereACardHasLeftForThePage) {
    if (IsPhone()) return;  // its cards give way in any case
    Open();
    BringUnderPage("patella");
    // Read before the page opens, while the card is in its place. The label is put 40 pixels to
    // the right of it, where the moving picture can carry it towards the card's room.
    const engine::Rect systems = NodeAt("Systems/Head").Rect()->WorldRect();
    LabelView* label = LabelManager::Instance().Create({.text = "mine"});
    label->SetPosition(systems.Max().x + 40, systems.Max().y);
    Settle();
    TapStructure("patella");
    Step(8, 0.1f);
    Picture("sheet-with-label");
    EXPECT_EQ(label->Get<engine::CanvasGroup>()->Alpha(), 1) << "there is room";
}
