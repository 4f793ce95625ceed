// What moves the camera for a while, and where it stands after that.
#include "annotation/Slide.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/render/Camera.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/PassingMoves.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/selection/Selector.h"
#include "support/Menus.h"

using namespace atlas;
using engine::Vector2;
using engine::Vector3;

namespace {

// Drives the running program by taps, searches and page buttons, and compares camera poses taken
// before, during and after a move. A single Step cuts a move short, Settle lets it run out.
// PresentPose tells what is shown now, LastingPose the pose behind it, which an open page must
// leave as the user had it. Scene, camera and labels are global, so Open comes before their use,
// and a reference pose is copied before the action that changes it.
struct PassingMovesTest : OnBothLayouts {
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
    // The part of the screen that the page of a phone leaves free.
    static bool IsAbove(std::string_view id, const char* page) {
        // Screen y grows upwards, so the free strip runs from the page's Max().y to the height of
        // the screen. If the corners of the box lie in it, so does the structure: with a page up
        // to 700 on a screen 1560 high, corners at 800 and 1200 pass, one at 650 fails. Places
        // sideways do not count.
        const engine::Bounds bounds = Structure(id)->GetRenderer()->WorldBounds();
        const float top = NodeAt(page).Rect()->WorldRect().Max().y;
        const auto corners = bounds.Corners();
        return std::ranges::all_of(corners, [&](Vector3 corner) {
            const Vector3 place = GlobalState::MainCamera()->WorldToScreen(corner);
            return place.y > top && place.y < engine::Device::ScreenSize().y;
        });
    }
};
ON_BOTH_LAYOUTS(PassingMovesTest);

struct PhonePages : PassingMovesTest {};
// True stands for the phone. A derived fixture needs an instantiation of its own for its TEST_P
// cases.
INSTANTIATE_TEST_SUITE_P(, PhonePages, testing::Values(true));

}  // namespace

TEST_P(PassingMovesTest, TheNextStartFindsWhereTheCameraWasGoing) {
    Open();
    const SceneSetup home = PresentPose();
    TapStructure("tibia");
    Press("Actions/Isolate");
    // Had the isolation left the camera alone, home would be found after the restart in any case
    // and the test would prove nothing.
    ASSERT_FALSE(IsPresent(home));
    Click(MiddleOf("Isolation/Exit"));
    // There is no Settle before the restart, so the way back may still be going on; the next start
    // must show its end, not a place between.
    Step(0.1f);
    Restart();
    Open();
    ExpectAt(home, "after an isolation");

    Search("patella");
    Settle();
    // The first flight runs out to learn where it ends. The second is broken off after 0.1 s, and
    // the assertion makes sure that it had not arrived.
    const SceneSetup flownTo = PresentPose();
    Menus::GoHome();
    Search("patella");
    Step(0.1f);
    ASSERT_FALSE(IsPresent(flownTo));
    Restart();
    Open();
    ExpectAt(flownTo, "after a search");
}

TEST_P(PassingMovesTest, ASceneThatIsOpenedStaysWhereItWasStored) {
    Open();
    GlobalState::MainCamera()->GetNode()->SetPosition({0, 150, 60});
    const SceneSetup skull = PresentPose();
    const Bookmark poster = TakeDown();
    Menus::GoHome();
    Menus::Choose("Learning");
    Click(MiddleOf(IsPhone() ? "Learning/Exit" : "Learning/Card/Header/Exit"));
    // The bookmark is loaded so soon that a move from leaving the chapter may still be pending.
    // Settle then gives such a leftover time to pull the camera away, which ExpectAt would show.
    Step(0.1f);
    SceneCommands::LoadFromBookmark(poster);
    Settle();
    ExpectAt(skull, "after a chapter");
}

TEST_P(PassingMovesTest, AMoveThatWaitsForAFlightIsDoneThoughAllStandAsideMeanwhile) {
    Open();
    // The inner lambda copies place, because the outer one's parameter is gone by the time the
    // goal is asked for.
    const auto to = [](Vector3 place) { return [=] { return std::optional(CameraGoal{.place = place}); }; };
    PassingMove move;
    move.Begin(to({0, 100, 150}));
    Settle();
    Search("patella");
    Step(0.1f);
    const Vector3 next(0, 120, 140);
    // Begun during the flight to the patella and followed at once by StandAside, this move must
    // still bring the camera to next, not leave it where the flight leads.
    move.Begin(to(next));
    PassingMoves::StandAside();
    Settle();
    EXPECT_LT(glm::distance(PresentPose().cameraPosition, next), 0.02f);
}

TEST_F(AtlasProgram, ATabletsPanelLeavesInSightWhatWasTapped) {
    Open();
    const auto left = [](const ModelObjectPtr& structure) {
        return GlobalState::MainCamera()->WorldToScreen(structure->WorldPivot()).x;
    };
    const ModelObjectPtr patella = Structure("patella");
    GlobalState::MainCamera()->GetNode()->SetPosition(patella->WorldPivot() + Vector3(20, 10, 50));
    const SceneSetup own = PresentPose();
    const float before = left(patella);
    TapStructure("patella");
    Step(5, 0.1f);
    Settle();
    Picture("passing-beside-panel");
    // The edge can be read once the panel is open, while before was measured without it: the
    // patella would have been covered, and now stands left of the panel.
    const float edge = NodeAt("Selected/Info").Rect()->WorldRect().x;
    EXPECT_GT(before, edge);
    EXPECT_LT(left(patella), edge);
    EXPECT_EQ(PresentPose().cameraPosition, own.cameraPosition) << "nothing seems turned";
    EXPECT_EQ(LastingPose().lensShift, own.lensShift);
    Press("Selected/Close");
    EXPECT_TRUE(IsPresent(own));

    // Taken once, before the first click moves the picture; the second click goes to the old spot
    // and must still fly to the patella.
    const Vector2 place = *PlaceOf("patella");
    for (int click = 0; click < 2; ++click) {
        Click(place);
        Step(0.2f);
    }
    Settle();
    // The camera started about 54.8 away, the length of (20, 10, 50), so less than 50 means that
    // it came nearer.
    EXPECT_LT(glm::distance(PresentPose().cameraPosition, patella->WorldPivot()), 50) << "the second click flies there";
    EXPECT_LT(left(patella), edge);
}

TEST_F(AtlasProgram, LabelsGoWithThePictureThatMakesWayForAPage) {
    Open();
    const ModelObjectPtr patella = Structure("patella");
    GlobalState::MainCamera()->GetNode()->SetPosition(patella->WorldPivot() + Vector3(20, 10, 50));
    const LabelView& label =
        *LabelManager::Instance().Create({.text = "P", .anchorObjectId = "patella", .place = {.position = Vector2(0)}});
    // place and point are copied here, while label is read afresh on each call. The pair tells how
    // far the label and the point it names have gone sideways since, both in canvas units.
    const auto way = [&, place = label.ShownPlace().position, point = label.PointerPosition()] {
        const Vector2 onCanvas = SlideWindow::Present().ToCanvas(label.PointerPosition());
        return std::pair((label.ShownPlace().position - place).x,
                         (onCanvas - SlideWindow::Present().ToCanvas(point)).x);
    };
    const Vector2 own = LabelManager::Instance().Snapshot().front().position->GetVector2();
    TapStructure("patella");
    for (int frame = 0; frame < 20; ++frame) {
        Step(0.1f);
        EXPECT_NEAR(way().first, way().second, 1);
    }
    EXPECT_LT(way().first, -50);
    Picture("passing-label");
    EXPECT_EQ(LabelManager::Instance().Snapshot().front().position->GetVector2(), own);
    Press("Selected/Close");
    EXPECT_NEAR(way().first, 0, 0.01f);

    TapStructure("patella");
    Step(5, 0.1f);
    Settle();
    // With the panel open the user moves the camera, so closing it must leave the label aside
    // instead of bringing it back to 0 as before.
    const float aside = way().first;
    GlobalState::MainCamera()->GetNode()->Translate({0, 0, -2});
    Press("Selected/Close");
    EXPECT_NEAR(way().first, aside, 0.01f) << "the user has moved the camera on from there";
}

TEST_P(PhonePages, AChaptersPageKeepsItsOwnWay) {
    Open();
    Search("m. deltoideus");
    Settle();
    Menus::Choose("Learning");
    for (int press = 0; press < 2; ++press) Press("LearningPage/Card/Header/Lower");
    TapStructure("m. subscapularis");
    Picture("passing-subscapularis");
    EXPECT_TRUE(IsAbove("m. subscapularis", "LearningPage/Card"));
    Press("Learning/Chapters");
    Press("Chapters/Card/Header/Close");
    Picture("passing-chapters");
    EXPECT_TRUE(IsAbove("m. subscapularis", "LearningPage/Card"));
}

TEST_P(PhonePages, LabelsGoWithThePicture) {
    Open();
    const LabelView& label = *LabelManager::Instance().Create(
        {.text = "P", .anchorObjectId = "patella", .place = {.position = Vector2(-180, 100)}});
    Step();
    const auto fromPoint = [&] { return Vector2(label.GetNode()->Position()) - label.PointerPosition(); };
    const Vector2 own = fromPoint(), point = label.PointerPosition();
    TapStructure("patella");
    Press("Selected/Info");
    Press("Chooser/Brief");
    Settle();
    Picture("passing-label");
    EXPECT_GT(glm::distance(label.PointerPosition(), point), 50);
    // The offset shrinks with the label: at a scale of 0.5, (-100, 40) must become (-50, 20).
    EXPECT_LT(glm::distance(fromPoint(), own * label.GetNode()->LocalScale().x), 1);
    Press("InfoPage/Card/Header/Close");
    EXPECT_LT(glm::distance(fromPoint(), own), 1);
}

TEST_P(PhonePages, ARaisedPageShowsWhatItHasOpenedWith) {
    Open();
    Search("m. popliteus");
    Settle();
    Press("Selected/Info");
    Press("Chooser/MuscleIO");
    const SceneSetup opened = PresentPose();
    Picture("passing-popliteus");
    Press("InfoPage/Card/Header/Lower");
    Picture("passing-popliteus-lowered");
    EXPECT_LT(PresentPose().cameraPosition.z, opened.cameraPosition.z + 0.01f);
    Press("InfoPage/Card/Header/Lower");
    Picture("passing-popliteus-raised");
    ExpectAt(opened, "raised again");
}

TEST_P(PhonePages, AWindowAndAPageBothGiveTheCameraBack) {
    engine::Device::SetResolution(720, 1280, false);
    Open();
    for (const auto& [id, place] : {std::pair("femur", Vector2(-170, 200)), {"patella", Vector2(60, 0)}})
        LabelManager::Instance().Create({.text = id, .anchorObjectId = id, .place = {.position = place}});
    const engine::Camera& camera = *GlobalState::MainCamera();
    const ModelObjectPtr hand = Structure("os metacarpi iii");  // a narrower window would cut it off
    // Moves the camera until the hand is at least 0.45 of the width from the middle: at a viewport
    // x of 0.9 it goes on, at 0.95 it stops.
    while (std::abs(camera.WorldToViewport(hand->WorldPivot()).x - 0.5f) < 0.45f)
        camera.GetNode()->Translate({0, 0, 1});
    const SceneSetup own = PresentPose();
    TapStructure("patella");
    Press("Selected/Info");
    Press("Chooser/Brief");
    ASSERT_FALSE(IsPresent(own));
    engine::Device::SetResolution(540, 1560, false);
    Step(5, 0.1f);  // the slide is fitted first
    Settle();
    Picture("passing-narrow");
    EXPECT_TRUE(IsAbove("patella", "InfoPage/Card"));
    // The new window and the page have both changed what is shown, yet the lasting camera is still
    // the one from before either.
    EXPECT_EQ(LastingPose().cameraPosition, own.cameraPosition);
    Press("InfoPage/Card/Header/Close");
    EXPECT_FALSE(IsPresent(own)) << "the whole slide is seen";
    EXPECT_EQ(LastingPose().cameraPosition, own.cameraPosition);
    engine::Device::SetResolution(720, 1280, false);
    Settle();
    ExpectAt(own, "in its window");
}
