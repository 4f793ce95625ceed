// A structure alone, and the scene as it was after that.
#include "SmallBody.h"
#include "engine/rays/Rays.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/selection/BodySceneActionController.h"

using namespace atlas;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using enum SelectionType;

namespace {

class IsolationTest : public SmallBody {
protected:
    static std::vector<std::string> Shown() {
        std::vector<std::string> shown;
        // Objects that merely group others are passed over. A faded structure counts as shown, as
        // one that is not hidden.
        for (const auto& [id, object] : Manager().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && !object->IsHidden()) shown.push_back(id);
        return shown;
    }
    static void Isolate(std::string_view id) {
        Manager().DoIsolate(Find(id));
        Settle();
    }
    static void Deisolate() {
        Manager().DoDeisolate();
        Settle();
    }
    // Where the body and the camera stand.
    std::string Pose() const {
        const engine::Node* eye = camera->GetNode();
        std::string pose;
        for (const Vector3 values : {body->Position(), body->Euler(), eye->Position(), eye->Euler()})
            for (int i = 0; i < 3; ++i) pose += engine::ToFixed(std::fmod(values[i] + 360.0005f, 360.0f), 2) + " ";
        return pose;
    }
};

TEST_F(IsolationTest, ShowsOneStructureAloneAndBringsTheSceneBack) {
    Find("humerus")->SetSelectionType(ModelObjectMaterialSetter::Instance(), Fade);
    Find("femur")->SetColorizedColor(ModelObjectMaterialSetter::Instance(), engine::White);
    Drag({500, 500}, {650, 560});
    Tap("tibia");
    // Read after the fade, the colour, the drag and the tap, so that the isolation has something
    // of each kind to bring back.
    const std::string pose = Pose();

    Isolate("femur");
    EXPECT_THAT(Shown(), ElementsAre("femur"));
    // The colour is put aside while the structure stands alone, and it must be there again
    // afterwards.
    EXPECT_FALSE(Find("femur")->IsColorized());
    EXPECT_TRUE(Manager().IsIsolationMode());
    EXPECT_TRUE(GlobalState::IsInteractionEnabled());
    EXPECT_LT(glm::distance(PlaceOf("femur"), camera->PixelSize() / 2.0f), 1);
    Tap("femur");
    Tap(engine::Vector2(5, 5));
    // Neither the tap on the structure nor the one beside it changes the selection, which was made
    // before the isolation and need not be what is isolated.
    EXPECT_THAT(Selected(), ElementsAre("tibia"));
    // Turns the body during the isolation. This must not show in the pose compared at the end.
    Drag({500, 500}, {700, 400});

    Deisolate();
    EXPECT_FALSE(Manager().IsIsolationMode());
    EXPECT_THAT(Shown(), UnorderedElementsAre("humerus", "femur", "tibia", "aorta 1", "aorta 2"));
    EXPECT_EQ(TypeOf("humerus"), Fade);
    EXPECT_EQ(TypeOf("tibia"), SelectionType::Selected);
    EXPECT_TRUE(Find("femur")->IsColorized());
    EXPECT_EQ(Pose(), pose);
}

// Somebody in a hurry leaves while the camera still comes closer, and isolates while it flies to another structure.
TEST_F(IsolationTest, ComesBackToWhereTheMovesUnderWayLead) {
    const std::string home = Pose();
    // Called directly, since the helper would wait for the camera to arrive and there would be no
    // move left to interrupt.
    Manager().DoIsolate(Find("femur"));
    Step(5);
    ASSERT_TRUE(CameraController::IsAnythingMoving());
    Deisolate();
    EXPECT_EQ(Pose(), home);

    // The second tap starts a flight to the tibia, and the isolation begins after five frames of
    // it. The pose to come back to is then the end of that flight and not the point where it was
    // broken off.
    Tap("tibia");
    Tap("tibia");
    Step(5);
    ASSERT_TRUE(CameraController::IsAnythingMoving());
    Isolate("femur");
    Deisolate();
    const std::string pose = Pose();
    // If the pose is the goal of the flight, tapping the tibia again has nothing left to move.
    Tap("tibia");
    Settle();
    EXPECT_EQ(Pose(), pose) << "it is there already";
}

TEST_F(IsolationTest, RelatedStructuresComeAlong) {
    Isolate("aorta 1");  // shares a master object with the other one, and names a bone
    EXPECT_THAT(IdsOf(Manager().IsolatedObjects()), ElementsAre("aorta 1", "femur", "aorta 2"));
}

TEST_F(IsolationTest, WhatComesAlongLeavesItInView) {
    Find("femur")->SceneNode()->SetPosition({18, -10, 12});  // it hides the aorta from the front
    Find("femur")->SceneNode()->SetLocalScale(Vector3(14));
    Isolate("aorta 1");
    // A ray through the middle of the aorta as it appears on the screen must meet the aorta first.
    // With the large femur still in front, it would meet that instead.
    const auto hit = engine::Rays::CastModel(camera->ScreenRay(PlaceOf("aorta 1")));
    EXPECT_EQ(hit->hitObject->Name(), "aorta 1");
}

TEST_F(IsolationTest, ASecondOneTakesOverWhatTheFirstWouldBringBack) {
    Find("femur")->SetColorizedColor(ModelObjectMaterialSetter::Instance(), engine::White);
    const std::string pose = Pose();
    Isolate("femur");
    // Started without leaving the first one. What is kept for the return must stay that of the
    // whole scene, and not be replaced by a scene in which the femur stands alone without its
    // colour.
    Isolate("tibia");
    EXPECT_THAT(Shown(), ElementsAre("tibia"));
    Deisolate();
    EXPECT_EQ(Shown().size(), 5);
    EXPECT_TRUE(Find("femur")->IsColorized());
    EXPECT_EQ(Pose(), pose);
}

TEST_F(IsolationTest, DeselectingEverythingBringsTheBodyBack) {
    Tap("femur");
    BodySceneActionController::Instance().MakeAction(SceneAction::Isolate, Manager().SelectedObjects(), false);
    Settle();
    // Ends the isolation as well, without a call to leave it.
    Manager().GetSelector()->DeselectAllObjects();
    EXPECT_FALSE(Manager().IsIsolationMode());
    EXPECT_THAT(Selected(), IsEmpty());
    EXPECT_EQ(Shown().size(), 5);
    EXPECT_EQ(TypeOf("femur"), Default);
    // Brings back the selection but not the isolation, so the other structures must not be hidden
    // again.
    BodySceneActionController::Instance().DoUndo();
    EXPECT_THAT(Selected(), ElementsAre("femur"));
    EXPECT_EQ(Shown().size(), 5) << "what only the isolation had hidden";
}

TEST_F(IsolationTest, IsAPlaceOfItsOwnForUndoAndRedo) {
    BodySceneActionController& actions = BodySceneActionController::Instance();
    const auto isolate = [&] {
        actions.MakeAction(SceneAction::Isolate, {Find("femur")}, false);
        Settle();
    };
    const auto state = [] {
        return std::string(Manager().IsIsolationMode() ? "alone" : "among all") +
               (Find("femur")->LastingLook().HasColor() ? ", red" : "");
    };
    const auto walk = [&](std::string_view steps) {  // u: undo, r: redo
        std::vector<std::string> states;
        for (const char step : steps) {
            // Asks first whether the step is offered at all, so that a state which is right by
            // chance does not cover a step that did nothing.
            EXPECT_TRUE(step == 'u' ? actions.CanUndo() : actions.CanRedo()) << step << " after " << states.size();
            step == 'u' ? actions.DoUndo() : actions.DoRedo();
            Settle();
            states.push_back(state());
        }
        return states;
    };
    // The first set is what undo restores, the second what redo applies. The clear colour stands
    // for none, which is why the state loses its red after undoing.
    const auto red = std::make_shared<const SceneActionData>(
        ColorizeActionParameters{{true}, {engine::Clear}}, ColorizeActionParameters{{true}, {engine::Color(1, 0, 0)}});
    const auto colour = [&] { actions.MakeAction(SceneAction::Colorize, {Find("femur")}, true, nullptr, red); };

    Tap("femur");
    isolate();
    colour();
    // Back over the colour, then out of the isolation, and the same way forward again. The walk
    // after it stops one step short, so the isolation is there again without its colour.
    EXPECT_THAT(walk("uurr"), ElementsAre("alone", "among all", "alone", "alone, red"));
    EXPECT_THAT(walk("uur"), ElementsAre("alone", "among all", "alone"));
    Deisolate();
    // What was done so far must not be reached by the walks of the next part.
    actions.ForgetHistory();

    Tap("tibia");
    Tap("femur");
    // This time the colour is given before the isolation and undone before it too, so there is
    // something to redo when the isolation begins.
    colour();
    EXPECT_THAT(walk("u"), ElementsAre("among all"));
    isolate();
    EXPECT_THAT(walk("rr"), ElementsAre("alone", "alone, red")) << "the selection, then its colour";
    EXPECT_THAT(walk("uu"), ElementsAre("alone", "among all"));

    Tap("tibia");
    actions.MakeAction(SceneAction::Hide, {Find("femur")}, true);
    actions.DoUndo();
    isolate();
    // The hiding that was undone belongs to the whole scene and is not offered in here. It is set
    // aside and not lost, since it can be redone as soon as the isolation is over.
    EXPECT_FALSE(actions.CanRedo()) << "what was hidden among all";
    Deisolate();
    EXPECT_TRUE(actions.CanRedo());
    actions.ForgetHistory();

    Tap("femur");
    isolate();
    // Leaving is itself a step here, unlike with the helper, so undoing it leads back into the
    // isolation.
    actions.MakeAction(SceneAction::Deisolate, {Find("femur")}, true);
    Settle();
    // Starts among all: undo returns into the isolation, the next undo leaves it by its beginning,
    // and the two redos at the end pass through it to the other side.
    EXPECT_THAT(walk("uururr"), ElementsAre("alone", "among all", "alone", "among all", "alone", "among all"));
    EXPECT_THAT(walk("uu"), ElementsAre("alone", "among all"));
    isolate();
    // The two undos left the old isolation's steps to be redone. Its end must not be offered as
    // the end of the new one.
    EXPECT_FALSE(actions.CanRedo()) << "the end of another isolation";
}

TEST_F(IsolationTest, CanBeUndoneAndRedone) {
    BodySceneActionController& actions = BodySceneActionController::Instance();
    Tap("femur");
    actions.MakeAction(SceneAction::Isolate, Manager().SelectedObjects(), true);
    Settle();
    actions.DoUndo();
    Settle();
    EXPECT_EQ(Shown().size(), 5);
    EXPECT_EQ(TypeOf("femur"), SelectionType::Selected);
    actions.DoRedo();
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("femur"));
    actions.MakeAction(SceneAction::Deisolate, Manager().SelectedObjects(), true);
    Settle();
    actions.DoUndo();
    Settle();
    EXPECT_TRUE(Manager().IsIsolationMode());
    EXPECT_THAT(Shown(), ElementsAre("femur"));
    // The first of these two undoes the isolation, the second the tap that selected the femur, so
    // nothing is selected in the end.
    actions.DoUndo();
    actions.DoUndo();
    EXPECT_EQ(Shown().size(), 5);
    EXPECT_THAT(Selected(), IsEmpty());
}

// Left by a step that can be undone, then something else is selected.
TEST_F(IsolationTest, IsOnlyUndoneAfterWhatCameLater) {
    BodySceneActionController& actions = BodySceneActionController::Instance();
    Tap("femur");
    Isolate("femur");
    actions.MakeAction(SceneAction::Deisolate, Manager().SelectedObjects(), true);
    Settle();
    Tap("tibia");
    // Takes back the tap on the tibia alone. The isolation, which lies one step further back,
    // needs the second undo.
    actions.DoUndo();
    EXPECT_FALSE(Manager().IsIsolationMode());
    EXPECT_THAT(Selected(), ElementsAre("femur"));
    actions.DoUndo();
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("femur"));
    Deisolate();
    EXPECT_EQ(TypeOf("femur"), SelectionType::Selected);
    EXPECT_EQ(TypeOf("tibia"), Default);
}

// Without a selection it would have no panel to be left by.
TEST_F(IsolationTest, NeverStandsWithoutItsSelection) {
    BodySceneActionController& actions = BodySceneActionController::Instance();
    Tap("tibia");
    Tap("femur");
    Isolate("femur");
    // Two steps back from the isolation: the femur is still selected after the first, and the
    // second undoes the tap on it, which gives the tibia its turn.
    for (const char* selected : {"femur", "tibia"}) {  // the first one only leaves the isolation
        actions.DoUndo();
        Settle();
        EXPECT_FALSE(Manager().IsIsolationMode());
        EXPECT_THAT(Selected(), ElementsAre(selected));
    }

    Isolate("tibia");
    actions.MakeAction(SceneAction::Deisolate, Manager().SelectedObjects(), true);
    Settle();
    actions.MakeAction(SceneAction::Deselect, Manager().SelectedObjects(), false);  // as Home does
    // One undo has to bring back both, the isolation and its selection. Restoring the isolation
    // alone would break the rule of this test.
    actions.DoUndo();
    Settle();
    EXPECT_TRUE(Manager().IsIsolationMode());
    EXPECT_THAT(Selected(), ElementsAre("tibia"));
}

// What is done in an isolation may be undone when it is over.
TEST_F(IsolationTest, WhatIsSelectedLooksSoAfterwards) {
    BodySceneActionController& actions = BodySceneActionController::Instance();
    Tap("femur");
    Isolate("femur");
    const auto colors = std::make_shared<SceneActionData>();
    colors->previous.color = {NullColor};
    colors->current.color = {engine::White};
    actions.MakeAction(SceneAction::Colorize, Manager().SelectedObjects(), true, nullptr, colors);
    // The isolation is left before the colour is undone, so the undo reaches a femur that again
    // wears the look of a selected structure and must not take that from it.
    Deisolate();
    actions.DoUndo();
    EXPECT_EQ(TypeOf("femur"), SelectionType::Selected);
}

TEST_F(IsolationTest, MayLeaveTheCameraWhereItIs) {
    Manager().DoIsolate(Find("femur"), nullptr, nullptr, true);
    Settle();
    const std::string pose = Pose();
    // Not followed by a wait, so that a flight back would still be under way when the next line
    // looks for it.
    Manager().DoDeisolate();
    EXPECT_FALSE(CameraController::IsAnythingMoving());
    EXPECT_EQ(Pose(), pose);
}

TEST_F(IsolationTest, TheTrackerFollowsWhatIsHiddenAndANewBody) {
    const ModelsVisibilityTracker& tracker = ModelsVisibilityTracker::GetInstance();
    const auto hide = [](std::string_view id, SelectionType type) {
        Find(id)->SetSelectionType(ModelObjectMaterialSetter::Instance(), type);
    };
    hide("femur", Hide);
    hide("humerus", Hide);
    // Fading a hidden structure makes it visible again. It joins the others at the end, which is
    // why the femur comes last in the second list.
    hide("femur", Fade);
    EXPECT_THAT(IdsOf(tracker.Hidden()), ElementsAre("humerus"));
    EXPECT_THAT(IdsOf(tracker.NotHidden()), ElementsAre("tibia", "aorta 1", "aorta 2", "femur"));
    // The tracker is held by reference across the change. It must carry the hidden humerus over
    // and then hear of changes to the new body's structures, as the last step shows.
    BodyModelManager::RecreateInstance();
    EXPECT_THAT(IdsOf(tracker.Hidden()), ElementsAre("humerus"));
    hide("humerus", Default);
    EXPECT_THAT(tracker.Hidden(), IsEmpty());
}

}  // namespace
