// Hands on the body: taps, drags, pinches and the wheel, through the program's one entry for input.
#include "SmallBody.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/touch/TouchInterface.h"
#include "interaction/touch/TouchManager.h"

using namespace atlas;
using engine::PointerButton;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Feeds mouse, finger and wheel events and checks what they do to the selection, the rotation of
// the body and the camera. Single pointers use the hands of SmallBody; Pinch adds two fingers that
// move together, and TurnWheel adds notches at a place. Several tests project a point before and
// after a gesture to see where it has gone on the screen.
class TouchTest : public SmallBody {
protected:
    void Pinch(Vector2 middle, float from, float to) const {
        const auto spread = [&](Kind kind, float distance) {
            // Both fingers are fed before the one Step, so they change in the same frame and the
            // middle between them stays put. From 100 to 200 the distance grows by 10 a frame.
            engine::Input::Feed(engine::InputEvent::Finger(kind, 1, middle - Vector2(distance / 2, 0)));
            engine::Input::Feed(engine::InputEvent::Finger(kind, 2, middle + Vector2(distance / 2, 0)));
            Step();
        };
        spread(Kind::Press, from);
        for (int i = 1; i <= 10; ++i) spread(Kind::Move, glm::mix(from, to, static_cast<float>(i) / 10));
        spread(Kind::Release, to);
    }
    static void TurnWheel(Vector2 place, int notches) {
        // The pointer has to be at the place first, as the wheel event carries only its notches.
        Mouse(Kind::Move, place);
        for (int i = 0; i < std::abs(notches); ++i) {
            engine::Input::Feed(engine::InputEvent::Turned({0, notches > 0 ? 1 : -1}));
            Step();
        }
        Step(60, 1.0f / 60);
    }
    float Distance() const { return camera->GetNode()->Position().z; }
    const Vector2 nowhere{5, 5};
};

TEST_F(TouchTest, TapsSelect) {
    Tap("femur");
    EXPECT_THAT(Selected(), ElementsAre("femur"));
    EXPECT_EQ(TypeOf("femur"), SelectionType::Selected);
    Tap("tibia");
    EXPECT_THAT(Selected(), ElementsAre("tibia"));
    EXPECT_EQ(TypeOf("femur"), SelectionType::Default);

    // From here a tap adds a structure or, if it is already selected, takes it out; the added one
    // comes first in the list. A tap beside the cubes still clears everything.
    Manager().GetSelector()->SetMultiSelectionAllowed(true);
    Tap("humerus");
    EXPECT_THAT(Selected(), ElementsAre("humerus", "tibia"));
    Tap("tibia");
    EXPECT_THAT(Selected(), ElementsAre("humerus"));
    Tap(nowhere);
    EXPECT_THAT(Selected(), IsEmpty());
    BodySceneActionController::Instance().DoUndo();
    EXPECT_THAT(Selected(), ElementsAre("humerus"));
}

TEST_F(TouchTest, AnotherTapFliesToTheStructure) {
    Tap("tibia");
    // Taken after the first tap, so that equal sizes at the end show that flying to the structure
    // leaves no history entry.
    const std::size_t entries = BodySceneActionController::Instance().HistoryActions().size();
    Tap("tibia");
    EXPECT_TRUE(CameraController::IsAnythingMoving());
    Settle();
    EXPECT_LT(glm::distance(PlaceOf("tibia"), camera->PixelSize() / 2.0f), 1);
    EXPECT_LT(Distance(), 30);
    EXPECT_THAT(Selected(), ElementsAre("tibia"));
    EXPECT_EQ(BodySceneActionController::Instance().HistoryActions().size(), entries);
}

TEST_F(TouchTest, ToolsTakeTapsForThemselves) {
    engine::Object tool;
    std::vector<std::string> hits;
    int misses = 0;
    // With these two listeners in place a tap goes to one of them and selects nothing: a hit
    // brings the mesh, a miss the place.
    TouchManager::Instance().OnObjectClickedListener.Add(
        &tool, [&](const engine::MeshHit& hit) { hits.push_back(hit.hitObject->Name()); });
    TouchManager::Instance().OnOutsideObjectClickedListener.Add(&tool, [&](Vector2) { ++misses; });
    Tap("femur");
    Tap(nowhere);
    EXPECT_THAT(hits, ElementsAre("femur"));
    EXPECT_EQ(misses, 1);
    EXPECT_THAT(Selected(), IsEmpty());
}

TEST_F(TouchTest, SomeMeshesAreThereForTapsOnly) {
    engine::Node* colliders = engine::Node::Create("MeshColliders", body);
    AddStructure("shield", colliders, {0, 30, 0});
    colliders->SetActive(false);
    engine::Object tool;
    int hits = 0;
    TouchManager::Instance().OnObjectClickedListener.Add(&tool, [&](const engine::MeshHit&) {
        ++hits;
        EXPECT_TRUE(colliders->ActiveSelf());
        // The node, inactive before the tap, is active while the listener runs. Throwing shows
        // that it is switched off again even then, and that the exception does not come out of
        // Tap.
        throw std::runtime_error("a tool that fails");
    });
    Tap(PlaceOf(Vector3(0, 30, 0)));
    EXPECT_EQ(hits, 1);
    EXPECT_FALSE(colliders->ActiveSelf());
}

TEST_F(TouchTest, TwoFingersTapNothing) {
    Finger(Kind::Press, 1, PlaceOf("femur"));
    Finger(Kind::Press, 2, PlaceOf("tibia"));
    Finger(Kind::Release, 2, PlaceOf("tibia"));
    Finger(Kind::Release, 1, PlaceOf("femur"));
    EXPECT_THAT(Selected(), IsEmpty());
    // One finger must work again right after, so nothing of the gesture with two may stay behind.
    Finger(Kind::Press, 1, PlaceOf("femur"));
    Finger(Kind::Release, 1, PlaceOf("femur"));
    EXPECT_THAT(Selected(), ElementsAre("femur"));
}

TEST_F(TouchTest, ADragTurnsTheBodyWithTheFinger) {
    const Vector2 middle = camera->PixelSize() / 2.0f;
    const Vector2 nose = PlaceOf(Find("femur")->SceneNode()->PointToWorld({0, 0, 0.5f}));
    // Asks the node anew each time, because here the body turns and its front face moves through
    // the world with it.
    const auto noseNow = [&] { return PlaceOf(Find("femur")->SceneNode()->PointToWorld({0, 0, 0.5f})); };
    Drag(middle, middle + Vector2(100, 0));
    // 100 pixels turn the body by 40 degrees, measured against the unit quaternion, whose w comes
    // first.
    EXPECT_NEAR(engine::Angle(body->Rotation(), engine::Quaternion(1, 0, 0, 0)), 40, 0.1f);
    EXPECT_GT(noseNow().x, nose.x);
    Drag(middle, middle + Vector2(-100, 0));
    EXPECT_LT(glm::distance(noseNow(), nose), 0.5f);
    Drag(middle, middle + Vector2(0, 40));
    EXPECT_GT(noseNow().y, nose.y);
}

TEST_F(TouchTest, FinePixelsTurnTheBodyNoFaster) {
    engine::DeviceFacts facts = engine::Device::Facts();
    facts.dotsPerInch = 384;
    engine::Device::SetFacts(facts);
    // At 384 dots per inch it takes 400 pixels to reach the 40 degrees that 100 gave above.
    Drag({500, 500}, {900, 500});
    EXPECT_NEAR(engine::Angle(body->Rotation(), engine::Quaternion(1, 0, 0, 0)), 40, 0.1f);
}

TEST_F(TouchTest, TurningCanBeForbidden) {
    engine::Object cube;
    int turns = 0;
    TouchInterface::Instance()->OnRotate.Add(&cube, [&] { ++turns; });
    GlobalState::Instance()->RestrictRotation(true);
    // The listener hears of the turn even though the body stays put.
    Drag({500, 500}, {600, 500});
    EXPECT_GT(turns, 0);
    EXPECT_EQ(body->Rotation(), engine::Quaternion(1, 0, 0, 0));

    TouchInterface::Instance()->Disable();
    // Lifted again, so that Disable alone must keep the body still.
    GlobalState::Instance()->RestrictRotation(false);
    Drag({500, 500}, {600, 500});
    Tap("femur");
    EXPECT_EQ(body->Rotation(), engine::Quaternion(1, 0, 0, 0));
    EXPECT_THAT(Selected(), IsEmpty());
}

// Whatever depth it lies at, and however the camera is turned.
TEST_F(TouchTest, WhatLiesUnderThePointerFollowsIt) {
    for (const Vector3 turn : {Vector3(0, 180, 0), Vector3(10, 170, 20)}) {
        camera->GetNode()->SetEuler(turn);
        const Vector3 nose = Find("femur")->SceneNode()->PointToWorld({0, 0, 0.5f});
        const Vector2 from = PlaceOf(nose);
        const Vector2 slack(12, 0);  // until the press counts as a drag
        Mouse(Kind::Press, from, PointerButton::Right);
        Mouse(Kind::Move, from + slack, PointerButton::Right);
        // Taken after the slack, so only the 150 by 80 pixels that follow are compared. The nose
        // is a fixed point in the world here, so its place can change only through the camera.
        const Vector2 before = PlaceOf(nose);
        Mouse(Kind::Move, from + slack + Vector2(150, 80), PointerButton::Right);
        EXPECT_LT(glm::distance(PlaceOf(nose) - before, Vector2(150, 80)), 0.1f);
        Mouse(Kind::Release, from, PointerButton::Right);
    }
}

TEST_F(TouchTest, PinchAndWheelZoomAtTheirPlace) {
    const Vector2 place = PlaceOf("femur");
    Pinch(place, 100, 200);
    const float pinched = Distance();
    EXPECT_LT(pinched, 90);
    EXPECT_LT(glm::distance(PlaceOf("femur"), place), 1);
    TurnWheel(place, 3);
    EXPECT_LT(Distance(), pinched * 0.8f);
    EXPECT_LT(glm::distance(PlaceOf("femur"), place), 1);
    TurnWheel(place, -40);
    EXPECT_NEAR(Distance(), 280, 2);  // 291 aslant from the place that is zoomed to, 9 behind the middle
}

TEST_F(TouchTest, TheWheelComesCloserAlsoWhereTheMiddleOfTheBodyIsBehindTheCamera) {
    camera->GetNode()->SetPosition({-20, 10, -60});
    // Tibia now lies 15 units in front of the camera, which looks towards negative z, while the
    // other cubes stay about 60 units behind it.
    Find("tibia")->SceneNode()->SetPosition({-20, 10, -75});
    const float before = camera->GetNode()->Position().z;
    TurnWheel(PlaceOf("tibia"), 3);
    EXPECT_LT(camera->GetNode()->Position().z, before - 1);
}

TEST_F(TouchTest, TheWheelComesCloserToWhatIsLeftOfTheBody) {
    Find("tibia")->SceneNode()->Translate({0, 0, 500});
    // Guards the premise: unless the centre with tibia lies behind the camera, the zoom below
    // would prove nothing about a hidden structure far off.
    ASSERT_GT(Manager().GetBodyModel().GetBounds(true).center.z, Distance()) << "behind the camera";
    Find("tibia")->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Hide);
    const float before = Distance();
    TurnWheel(PlaceOf("femur"), 3);
    EXPECT_LT(Distance(), before * 0.9f);
}

TEST_F(TouchTest, TheCameraStaysInFrontOfWhatIsSelectedOrUnderThePointer) {
    TurnWheel(PlaceOf("femur"), 40);
    // The camera halts about 0.9 before the front face. Nothing is selected yet, so here the
    // structure under the pointer sets the limit.
    EXPECT_NEAR(Distance(), 4.9f, 0.1f);
    TurnWheel(PlaceOf("femur"), -10);
    Tap("femur");
    TurnWheel(PlaceOf("femur"), 40);
    EXPECT_NEAR(Distance(), 4.9f, 0.1f);  // the cube's front is at 4
    TurnWheel(PlaceOf("femur"), -3);
    EXPECT_GT(Distance(), 8);
}

}  // namespace
