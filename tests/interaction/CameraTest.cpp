// How the camera moves: transitions, the distance at which structures fit, and the flights to them.
#include "SmallBody.h"
#include "body/looks/PassingView.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/ScreenFit.h"

using namespace atlas;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

TEST(ScreenFitTest, KeepsItsNumbers) {
    const ScreenFit tablet{.screen = {2000, 1000}, .fieldOfView = 60, .margin = 10};
    ScreenFit withPanel = tablet;
    withPanel.panels = {500, 0};
    const ScreenFit phone{.screen = {1000, 2000}, .panels = {0, 300}, .fieldOfView = 60, .margin = 5, .isPhone = true};
    // The same 20 by 10 needs 18.70 on the whole tablet but 21.60 beside a panel that takes 500 of
    // its 2000 pixels in width. Standing upright it needs 27.41, since the height of the screen is
    // then what limits it.
    EXPECT_NEAR(tablet.Distance({20, 10}), 18.70f, 0.01f);
    EXPECT_NEAR(withPanel.Distance({20, 10}), 21.60f, 0.01f);
    EXPECT_NEAR(tablet.Distance({10, 20}), 27.41f, 0.01f);
    EXPECT_NEAR(phone.Distance({10, 20}), 30.43f, 0.01f);
    // The panel leaves 2000 - 500 = 1500 pixels, whose middle is 750. The height is untouched, so
    // its middle stays at 500.
    EXPECT_LT(glm::distance(withPanel.FreePart().Center(), Vector2(750, 500)), 0.1f);
    EXPECT_LT(glm::distance(tablet.FreePart().Center(), Vector2(1000, 500)), 0.1f);
}

TEST(ScreenFitTest, WhatIsSmallAndAloneFillsThePictureToo) {
    for (const bool isPhone : {false, true}) {
        ScreenFit fit{.screen = {1280, 800}, .panels = {400, 0}, .fieldOfView = 50, .margin = 20, .isPhone = isPhone};
        if (isPhone) fit.screen = {360, 780}, fit.panels = {0, 350};
        // As long as no surroundings are given, even a size of 1 by 1 is kept more than 10 away.
        // Setting them to zero below is what lets the camera come close.
        EXPECT_GT(fit.Distance({1, 1}), 10);
        fit.surroundings = Vector2(0);
        for (const Vector2 size :
             {Vector2(1, 0.8f), Vector2(0.8f, 1), Vector2(0.3f, 0.3f), Vector2(4, 1), Vector2(6, 4), Vector2(9, 5)}) {
            // Projects the size to pixels: half the screen height divided by the tangent of half
            // the field of view, here 25 of 50 degrees, is the focal length. On the tablet that is
            // about 858, so a width of 1 seen from 1.95 takes about 440 pixels.
            const Vector2 seen = size * fit.screen.y / 2.0f / fit.Distance(size) / std::tan(glm::radians(25.0f));
            const Vector2 shares = seen / (fit.screen - fit.panels);
            // The larger share decides, as that side would touch the edge first. It may lie
            // between 0.3 and 0.7 of the free part; 440 of the 880 free pixels would be exactly
            // one half.
            EXPECT_NEAR(std::max(shares.x, shares.y), 0.5f, 0.2f) << size.x << " x " << size.y;
        }
    }
}

TEST(ScreenFitTest, NearlyEqualSurroundingsGiveNearlyEqualPictures) {
    ScreenFit fit{.screen = {1280, 800}, .panels = {400, 0}, .fieldOfView = 50, .margin = 700};
    fit.surroundings = Vector2(1);
    // The surroundings grow by one each round while the structure stays 2 by 2. The distance may
    // never shrink and must stay below 1.2 times the one before, so that no small difference makes
    // the picture jump.
    for (float before = fit.Distance({2, 2}), size = 2; size < 200; ++size) {
        fit.surroundings = Vector2(size);
        const float now = fit.Distance({2, 2});
        EXPECT_GE(now, before) << size;
        EXPECT_LT(now, 1.2f * before) << size;
        before = now;
    }
}

// No corner may leave the free part of the picture, however panels and rims leave it.
TEST(ScreenFitTest, AllOfABoxStaysWithinTheRims) {
    for (const Vector3 size : {Vector3(60, 58, 1), Vector3(58, 60, 90), Vector3(5, 170, 20), Vector3(170, 5, 5)})
        for (const Vector2 panels : {Vector2(0, 0), Vector2(700, 0), Vector2(0, 500)}) {
            // No field of view is given here. The projection below reckons with 30 degrees for its
            // half, so it relies on a default of 60.
            const ScreenFit fit{.screen = {1280, 800}, .panels = panels, .lowRim = {200, 100}, .highRim = {20, 70}};
            const float distance = fit.Distance(size), focalLength = 400 / std::tan(glm::radians(30.0f));
            const Vector3 place = fit.WithinRims({0, 0, distance}, size);
            // A panel covers the rim on its side and is not added to it: the larger of the two
            // counts. With a panel 700 wide the right limit is 1280 - 700 = 580, without one it is
            // 1280 - 20 = 1260. The upper limit of 730 is 800 less the rim of 70.
            const Vector2 from(200, std::max(100.0f, panels.y)), to(1280 - std::max(20.0f, panels.x), 730);
            for (const Vector3 corner : engine::Bounds{{-place.x, place.y, place.z}, size / 2.0f}.Corners()) {
                // Each corner is divided by its own depth, so the near face of a deep box spreads
                // wider than the far one. That is why the eight corners are checked and not just
                // the outline of the middle.
                const Vector2 pixel = fit.screen / 2.0f + Vector2(corner) / corner.z * focalLength;
                // Clamping leaves a pixel inside the limits unchanged, so the distance is how far
                // it lies outside, with a tenth of a pixel allowed for rounding.
                EXPECT_LT(glm::distance(pixel, glm::clamp(pixel, from, to)), 0.1f) << size.x << " x " << size.y;
            }
        }
    // The panel is wider than the screen, so nothing is left free. The distance must still come
    // out as a usable number and not grow without bound.
    const ScreenFit covered{.screen = {1000, 1000}, .panels = {1200, 0}};
    EXPECT_LT(covered.WithinRims({0, 0, covered.Distance({10, 10})}, Vector3(10)).z, 200);
    // Without panels and rims there is nothing to avoid, so the place comes back exactly, even
    // though it is off the middle.
    EXPECT_EQ(ScreenFit{.screen = Vector2(1000)}.WithinRims({3, -4, 50}, Vector3(10)), Vector3(3, -4, 50));
}

class CameraTest : public SmallBody {
protected:
    static CameraController& Controller() { return *CameraController::Instance(); }
    // The curve is linear, so the share of the time that has passed is also the share of the way.
    // The checks part way rely on that.
    TransitionPtr Move(Vector3 target, float time) const {
        return Transition::MoveToPosition(camera->GetNode(), target, time, engine::Curve::Linear(0, 0, 1, 1));
    }
    // Has no objects to show and so is over within the call that starts it.
    static TransitionPtr AtOnce() { return Transition::ShowObjects({}); }
    Vector3 Position() const { return camera->GetNode()->Position(); }
};

TEST_F(CameraTest, TransitionsRunAndFinish) {
    int finished = 0;
    const auto count = [&] { ++finished; };
    Controller().RunTransitionsAsync({Move({10, 0, 100}, 1)}, count);
    // 29 frames of a sixtieth are 0.483 seconds, which puts x at about 4.8 of 10.
    Step(29, 1.0f / 60);
    EXPECT_NEAR(Position().x, 5, 0.2f);
    Controller().RunTransitionsAsync({Move({0, 50, 0}, 1)}, count);  // refused
    Controller().TransformObjects(AtOnce());                         // not refused
    // Together with the first 29 frames this is 1.15 seconds, enough for the move of one second.
    // The refused one leaves no trace: neither the position nor the count shows it.
    Step(40, 1.0f / 60);
    EXPECT_EQ(Position(), Vector3(10, 0, 100));
    EXPECT_EQ(finished, 1);

    // An empty list does not call back, neither now nor later.
    Controller().RunTransitionsAsync({}, count);
    EXPECT_EQ(finished, 1);
    Controller().RunTransitionsAsync({AtOnce(), Move({0, 0, 100}, 1)}, count);  // the first one leaves nothing running
    // The callback runs when nothing is left running. That is so after the first transition,
    // within the call, and again after the second, which makes 2 now and 3 in the end.
    EXPECT_EQ(finished, 2);
    Settle();
    EXPECT_EQ(finished, 3);
}

TEST_F(CameraTest, StoppedMovesStayPartWay) {
    int finished = 0, finalized = 0;
    const TransitionPtr move = Move({10, 0, 100}, 1);
    move->OnTransitionFinalized = [&] { ++finalized; };
    Controller().RunTransitionsAsync({move}, [&] { ++finished; });
    Step(30, 1.0f / 60);
    Controller().StopAllTransitions();
    EXPECT_FALSE(CameraController::IsAnythingMoving());
    // A stopped move counts as finalized but not as finished: its own hook runs, the callback of
    // the whole run does not. What must be tidied up in either case belongs in the hook.
    EXPECT_EQ(std::pair(finished, finalized), std::pair(0, 1));
    EXPECT_NEAR(Position().x, 5, 0.3f);

    Controller().RunTransitionsAsync({Move({0, 0, 100}, 1)});
    Controller().GetNode()->SetActive(false);  // its routines end: nothing may stay locked
    EXPECT_FALSE(Controller().IsMoving());
}

TEST_F(CameraTest, TurnsEndWhereTheyShouldWhateverTheFrameRate) {
    // The last frame takes 2 seconds, longer than the whole move of 0.5, so the move must land on
    // its goal in one step without overshooting.
    for (const float frame : {1.0f / 144, 1.0f / 20, 2.0f}) {
        const engine::Quaternion goal = engine::FromEuler({20, 130, 0});
        Controller().RunTransitionsAsync({Transition::RotateAndMoveToPosition(body, goal, {5, 0, 0}, {1, 2, 3}, 0.5f,
                                                                              engine::Curve::EaseInOut(0, 0, 1, 1))});
        // The limit keeps a move that never ends from hanging the test. At the finest rate 200
        // frames are about 1.4 seconds, still well over the 0.5 needed.
        for (int i = 0; i < 200 && Controller().IsMoving(); ++i) Step(frame);
        EXPECT_TRUE(engine::Same(body->Position(), {1, 2, 3}));
        EXPECT_TRUE(engine::Same(body->Rotation(), goal));
        // Back to the start, or the next frame rate would begin at the goal and prove nothing.
        body->SetPosition(Vector3(0));
        body->SetRotation({1, 0, 0, 0});
    }
}

TEST_F(CameraTest, FocusBringsTheBodyUprightForTheWholeScreenOrBesideThePanelOfAnIsolation) {
    InteractionServices::Current().panelSizes = [](PagesOnScreen pages) {
        return pages == PagesOnScreen::Count ? PanelSizes{.selectPanel = {480, 300}} : PanelSizes();
    };
    body->RotateAround({3, 4, 5}, engine::Up, 70);
    Tap("tibia");  // opens the panel
    // Taken after the turn and before the flight: the body is set upright about the structure,
    // which therefore keeps its place in the world while the rest swings round it.
    const Vector3 stood = Find("tibia")->WorldBoundsCenter();
    EXPECT_FLOAT_EQ(ObjectZoomer().Zoom(Find("tibia")), 0.5f);
    Settle();
    EXPECT_TRUE(engine::Same(body->Rotation(), {1, 0, 0, 0}));
    EXPECT_LT(glm::distance(Find("tibia")->WorldBoundsCenter(), stood), 0.01f);
    EXPECT_LT(glm::distance(PlaceOf("tibia"), Vector2(960, 540)), 1);
    EXPECT_LT(glm::distance(Vector2(Position()), Vector2(stood)), 0.01f) << "it is seen from its front";

    // Lives until the end of the test, so both rounds below run with it in place.
    const PassingScene isolation(PassingScene::Colors::Lasting);
    for (const bool isPhone : {false, true}) {
        GlobalState::SetIsPhone(isPhone);
        ObjectZoomer().Zoom(Find("tibia"));
        Settle();
        // Beside the panel 1920 - 480 = 1440 pixels are left, with their middle at 720. On the
        // phone the structure stays at 960.
        EXPECT_LT(glm::distance(PlaceOf("tibia"), Vector2(isPhone ? 960 : (1920 - 480) / 2, 540)), 1);
        EXPECT_LT(glm::distance(Vector2(Position()), Vector2(stood)), 0.01f);
    }
}

TEST_F(CameraTest, AMoveThatIsAskedForReplacesTheOneUnderWay) {
    const auto goalOf = [&](const char* id) {
        ObjectZoomer().Zoom(Find(id));
        Settle();
        return Position();
    };
    // The two are flown to in this order, so the camera stands at the femur when the interrupted
    // flight to the tibia begins.
    const Vector3 tibia = goalOf("tibia"), femur = goalOf("femur");
    ObjectZoomer().Zoom(Find("tibia"));
    Step(10, 1.0f / 60);
    EXPECT_TRUE(engine::Same(goalOf("femur"), femur));

    ObjectZoomer().Zoom(Find("tibia"));
    Step(10, 1.0f / 60);
    // Takes the place of the turn under way but has no new goal for the camera, whose flight to
    // the tibia must not be dropped with it.
    ObjectZoomer().IsolationFocus({Find("tibia")}, {.direction = DirectionTerm::Posterior});  // turns only the body
    Settle();
    EXPECT_TRUE(engine::Same(Position(), tibia)) << "the camera still arrives";
    EXPECT_NEAR(body->Euler().y, 180, 0.1f);
}

TEST_F(CameraTest, SeveralStructuresAreAllInThePicture) {
    Find("aorta 1")->SceneNode()->SetLocalScale({8, 90, 8});
    for (const DirectionTerm side : {DirectionTerm::Anterior, DirectionTerm::LateralLeft, DirectionTerm::Superior}) {
        const ModelObjectList objects{Find("aorta 1"), Find("tibia"), Find("femur")};
        ObjectZoomer().IsolationFocus(objects, {.direction = side, .resetModelToDefaultPosition = true});
        Settle();
        for (const Vector3 corner : ObjectZoomer::GetBounds(objects).Corners()) {
            // In viewport coordinates the picture runs from 0 to 1 on both axes, so a corner that
            // clamping does not move is inside it.
            const Vector2 place = camera->WorldToViewport(corner);
            EXPECT_LT(glm::distance(place, glm::clamp(place, 0.0f, 1.0f)), 1e-4f) << place.x << " " << place.y;
        }
    }
}

TEST_F(CameraTest, NothingIsNoPlaceToFlyTo) {
    const Vector3 stood = Position();
    EXPECT_EQ(ObjectZoomer().Zoom(ModelObjectList{}), 0);
    EXPECT_EQ(ObjectZoomer().IsolationFocus({}, {.resetModelToDefaultPosition = true}), 0);
    // A scale of zero leaves the structure without any extent, and that is treated like an empty
    // list: zero is returned and no flight starts.
    Find("femur")->SceneNode()->SetLocalScale(Vector3(0));
    EXPECT_EQ(ObjectZoomer().Zoom(Find("femur")), 0);
    Settle();
    EXPECT_EQ(Position(), stood);
}

TEST_F(CameraTest, TheBodyTurnsAboutWhatIsWorkedOnElseAboutWhatIsSeen) {
    const auto pivot = [] {
        // A new zoomer for each question, so that no pivot is carried over from the one before.
        ObjectZoomer zoomer;
        zoomer.CalculatePivot();
        return zoomer.Pivot();
    };
    EXPECT_EQ(pivot(), Vector3(0));
    Tap("tibia");
    EXPECT_EQ(pivot(), Vector3(-20, 10, 0));
    // The tap beside the body takes the selection away. With the tibia still selected, what the
    // picture shows would not count.
    Tap(Vector2(5, 5));
    camera->GetNode()->SetPosition({20, 10, 8});  // only the humerus is left in the picture
    EXPECT_EQ(pivot(), Vector3(20, 10, 0));
}

TEST_F(CameraTest, TurnsOfTheWholeBodyKeepWhatIsLookedAt) {
    const auto pivot = [] {
        ObjectZoomer zoomer;
        zoomer.CalculatePivotFromVisible();
        return zoomer.Pivot();
    };
    Tap("tibia");
    // The tibia is selected, yet the pivot is the middle of the whole body: this way of reckoning
    // goes by the picture and not by the selection.
    EXPECT_EQ(pivot(), Vector3(0)) << "all of it is in the picture";
    camera->GetNode()->SetPosition({-20, 10, 20});
    EXPECT_EQ(pivot(), Vector3(-20, 10, 0));
}

TEST_F(CameraTest, WhatIsLookedAtStaysInThePictureBesideSomethingLarge) {
    Find("tibia")->SceneNode()->SetPosition({-20, 10, -10});
    Find("tibia")->SceneNode()->SetLocalScale({70, 8, 8});  // it reaches behind the humerus
    camera->GetNode()->SetPosition({20, 10, 20});
    for (const auto calculate : {&ObjectZoomer::CalculatePivot, &ObjectZoomer::CalculatePivotFromVisible})
        for (int turn = 0; turn < 4; ++turn) {
            // The pivot is worked out anew before each quarter turn, from what the last one
            // brought into view. A small error would add up over the four turns and carry the
            // humerus out of the middle.
            ObjectZoomer zoomer;
            (zoomer.*calculate)();
            zoomer.Rotate(90, 0, -180, 180);
            const Vector2 place = camera->WorldToViewport(Find("humerus")->WorldBoundsCenter());
            EXPECT_LT(glm::distance(place, Vector2(0.5f)), 0.1f) << turn;
        }
}

TEST_F(CameraTest, TheMiddleIsTheSamePlaceInTheBodyHoweverThatStands) {
    const auto middleInBody = [this] {
        ObjectZoomer zoomer;
        zoomer.CalculatePivotFromVisible();
        // In the body's own coordinates the results can be compared, whichever way the body has
        // been turned.
        return body->PointToLocal(zoomer.Pivot());
    };
    Find("aorta 2")->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Hide);
    Find("femur")->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Hide);
    const Vector3 middle = middleInBody();
    // The body is not turned back in between, so it stands at 45, then 135, then 335 degrees.
    for (const float degrees : {45, 90, 200}) {
        body->RotateAround(Vector3(0), engine::Normalize(Vector3(1, 2, 3)), degrees);
        EXPECT_LT(glm::distance(middleInBody(), middle), 1e-3f) << degrees;
    }
}

TEST_F(CameraTest, MovesCanBeBroughtToTheirEnd) {
    Controller().RunTransitionsAsync({Move({10, 0, 100}, 1)});
    Step(3, 0.1f);
    // Only 0.3 of the second has passed, and the move must still end exactly at its goal. The next
    // one shows that nothing stays locked by the shortcut.
    CameraController::FinishMoves();
    EXPECT_FALSE(Controller().IsMoving());
    EXPECT_EQ(Position(), Vector3(10, 0, 100));
    Controller().RunTransitionsAsync({Move({0, 0, 100}, 1)});
    Step(30, 0.1f);
    EXPECT_EQ(Position(), Vector3(0, 0, 100));
}

}  // namespace
