// What the buttons do to the selected structures, and how they look afterwards.
#include "common/GlobalState.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Toggle.h"
#include "interaction/SceneCommands.h"
#include "interaction/SmallBody.h"
#include "interaction/cube/RotationalTool.h"
#include "interaction/selection/BodySceneActionController.h"
#include "selection/SelectPanelController.h"
#include "shell/Bindings.h"
#include "shell/ControllerReferenceHolder.h"
#include "state/UIStateManager.h"
#include "support/Layout.h"
#include "ui/theme/ButtonDecorator.h"

using namespace atlas;
using namespace engine;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

// Runs the real interface on a body of a few structures. Tests act through the selector or the
// buttons, let time pass, and then compare the state of the body with what the panels show.
struct SelectionPanelsTest : SmallBody {
    void SetUp() override {
        // Comes first, because the camera that is handed to the interface below is taken from the
        // base.
        SmallBody::SetUp();
        BindEverything();
        GlobalState::SetIsFirstTimeRun(false);  // else the languages are offered, and block the input
        GlobalState::SetIsFirstTimeVersionRun(false);
        for (const char* needed : {"templates/cube/model", "templates/body-styles"})
            Resources::Load<NodeTemplate>(needed)->Make(nullptr);
        Node* interface = Resources::Load<NodeTemplate>("templates/shell/interface")->Make(nullptr);
        // The interface gets its camera before the first step is taken. The 60 steps of 0.05 then
        // give it 3 seconds to start up.
        interface->Get<ControllerReferenceHolder>()->MainCamera = camera;
        Step(60, 0.05f);
        // The program begins with the bones alone.
        Manager().GetSelector()->ChangeDisplay(SceneAction::Show, {Find("aorta 1"), Find("aorta 2")});
        Step(20, 0.05f);
    }
    // Selects in one go and lets one second pass, 20 steps of 0.05, so that the panels have
    // followed before a test looks at them.
    void Choose(const std::vector<std::string>& ids) {
        ModelObjectList objects;
        for (const std::string& id : ids) objects.push_back(Find(id));
        Manager().GetSelector()->DoSelect(objects);
        Step(20, 0.05f);
    }
    static SelectPanelController& Panel() { return *SelectPanelController::Instance(); }
    static Node* On(std::string_view path) { return FindInLayout(path); }
    // Triggers the button itself and feeds no pointer, then waits like Choose. The path has to
    // exist, as a missing node is not caught here.
    static void Click(std::string_view path) {
        On(path)->Get<Button>()->Click();
        Step(20, 0.05f);
    }
    static bool IsMarked(std::string_view path) { return On(path)->Get<ButtonDecorator>()->IsSelected(); }
    static std::vector<std::string> Hidden() {
        std::vector<std::string> ids;
        // Only final body objects count, so a group that is hidden along with its members does not
        // appear beside them.
        for (const auto& [id, object] : Manager().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && object->IsHidden()) ids.push_back(id);
        return ids;
    }
};

}  // namespace

TEST_F(SelectionPanelsTest, HidingOthersSparesMasterObjectsAndIsTakenBackBySecondClick) {
    Choose({"femur", "aorta 1"});
    Click("Actions/HideOthers");
    // The second aorta is not selected either, but it must not be among the hidden. Order does not
    // matter here, as the ids come in that of the model's container.
    EXPECT_THAT(Hidden(), UnorderedElementsAre("humerus", "tibia"));
    EXPECT_TRUE(IsMarked("Actions/HideOthers"));
    // The mark decides what a click does: with it, the same button brings the others back instead
    // of hiding them again.
    Click("Actions/HideOthers");
    EXPECT_THAT(Hidden(), ElementsAre());
    EXPECT_FALSE(IsMarked("Actions/HideOthers"));
}

TEST_F(SelectionPanelsTest, OthersComeBackInAReplacedBodyWhateverInitializedThePanel) {
    // A second panel on a bare node, beside the one of the interface. Its handler has to work
    // without what an initialisation would have set up.
    auto* panel = Node::Create("Never initialised")->Add<SelectPanelController>();
    Choose({"femur"});
    panel->OnHideAllOthersClick();
    Step(20, 0.05f);
    // The body is built anew, so objects remembered from the first click are no longer those in
    // the scene. The second click has to find the hidden ones in the new body, and Find looks them
    // up by id again.
    BodyModelManager::RecreateInstance();
    // An ASSERT, because a tibia that came back by itself would let the last check pass without
    // the click having done a thing.
    ASSERT_TRUE(Find("tibia")->IsHidden());
    panel->OnHideAllOthersClick();
    Step(20, 0.05f);
    EXPECT_FALSE(Find("tibia")->IsHidden());
}

TEST_F(SelectionPanelsTest, ButtonsFollowTheSelection) {
    const auto offered = [](std::string_view path) { return On(path)->ActiveInHierarchy(); };
    Choose({"femur"});
    // Isolating is offered for one structure and hiding the others for several; further down, with
    // two selected, both answers turn round.
    EXPECT_TRUE(offered("Selected") && offered("Actions/Isolate"));
    EXPECT_FALSE(offered("Actions/HideOthers"));
    Click("Actions/Fade");
    EXPECT_EQ(TypeOf("femur"), SelectionType::SelectedFade);
    EXPECT_TRUE(IsMarked("Actions/Fade"));
    Click("Actions/Hide");
    // Undoing the hiding must bring back the faded state from before it, and the mark on the
    // button with it.
    BodySceneActionController::Instance().DoUndo();
    Step(20, 0.05f);
    EXPECT_TRUE(IsMarked("Actions/Fade"));
    // A second click on the marked button ends the fading but keeps the selection.
    Click("Actions/Fade");
    EXPECT_EQ(TypeOf("femur"), SelectionType::Selected);
    Choose({"femur", "tibia"});
    EXPECT_FALSE(offered("Actions/Isolate") || offered("Selected"));
    EXPECT_TRUE(offered("Actions/HideOthers"));
    Manager().GetSelector()->DeselectAllObjects();
    Step(20, 0.05f);
    EXPECT_FALSE(offered("Actions") || offered("Selected"));
}

TEST_F(SelectionPanelsTest, AStructureThatIsSelectedForAMomentLeavesNoPanel) {
    // No step lies between the two calls, so both fall into the same frame. A panel that opened
    // late for the first would stay open with nothing selected.
    Manager().GetSelector()->DoSelect({Find("femur")});
    Manager().GetSelector()->DeselectAllObjects();
    Step(20, 0.05f);
    EXPECT_FALSE(On("Selected")->ActiveInHierarchy());
}

TEST_F(SelectionPanelsTest, HomeAndTheCubeEndTheMovesUnderWay) {
    const Vector3 home = camera->GetNode()->Position();
    // Choosing waits until the panels are quiet, but after the zoom only two steps pass. The
    // camera is then still under way, and the check makes sure of it.
    const auto fly = [&] {
        Choose({"tibia"});
        ObjectZoomer().Zoom(Find("tibia"));
        Step(2);
        EXPECT_TRUE(CameraController::IsAnythingMoving());
    };
    fly();
    SceneCommands::ResetAllEnvironment();
    Step(40, 0.05f);
    // Compared exactly, after 2 seconds: a flight that went on would have pulled the camera away
    // from home again.
    EXPECT_EQ(camera->GetNode()->Position(), home);
    fly();
    RotationalTool::Instance()->RotateHorizontal(-1);
    Step(40, 0.05f);
    // Two quaternions with opposite signs mean the same rotation, so the absolute value of their
    // product is compared with 1. The expected turn is -90 degrees about the upright axis.
    EXPECT_NEAR(std::abs(glm::dot(body->Rotation(), FromEuler({0, -90, 0}))), 1, 1e-5f);
}

TEST_F(SelectionPanelsTest, AnIsolationHasAHeaderThatMarksAndEndsIt) {
    Choose({"femur"});
    Click("Actions/Isolate");
    EXPECT_TRUE(On("Isolation")->ActiveInHierarchy());
    EXPECT_FALSE(On("Actions")->ActiveInHierarchy());
    // The switch acts at once, as no step is taken before the type is read. Off means the default
    // look, although the structure is still the isolated one.
    On("Isolation/Highlight")->Get<Toggle>()->SetIsOn(true);
    EXPECT_EQ(TypeOf("femur"), SelectionType::Selected);
    On("Isolation/Highlight")->Get<Toggle>()->SetIsOn(false);
    EXPECT_EQ(TypeOf("femur"), SelectionType::Default);
    Click("Isolation/Exit");
    EXPECT_FALSE(On("Isolation")->ActiveInHierarchy());
    EXPECT_THAT(Hidden(), ElementsAre());
}

TEST_F(SelectionPanelsTest, ColoursBeginWithTheStructuresOwnAndCanBeUndone) {
    Choose({"femur"});
    // Kept for the end: two undos have to lead back to exactly this colour.
    const Color before = Find("femur")->ColorizedColor();
    Click("Actions/Colour");
    // Opening the colours already colours the structure, and that counts as an action of its own.
    EXPECT_TRUE(Find("femur")->IsColorized());
    Click("Colour/Clear/One");
    EXPECT_FALSE(Find("femur")->IsColorized());
    Click("Colour/Head/Done");
    EXPECT_FALSE(On("Colour")->ActiveInHierarchy());
    // The first undo takes back the clearing, the second the colouring. Closing the panel in
    // between has added no step.
    SceneCommands::DoUndo();
    EXPECT_TRUE(Find("femur")->IsColorized());
    SceneCommands::DoUndo();
    EXPECT_EQ(Find("femur")->ColorizedColor(), before);
}

TEST_F(SelectionPanelsTest, RandomHuesDifferAndAllColoursAreCleared) {
    // This structure is coloured and then left, so that clearing all can be told from clearing the
    // selected ones.
    Choose({"aorta 1"});
    Click("Actions/Colour");
    Click("Colour/Head/Done");
    Choose({"femur", "tibia"});
    Click("Actions/Colour");
    Click("Colour/Hues/Large");
    EXPECT_FALSE(Same(Find("femur")->FinalColor(), Find("tibia")->FinalColor()));
    Click("Colour/Clear/All");
    for (const char* id : {"femur", "tibia", "aorta 1"}) EXPECT_FALSE(Find(id)->IsColorized()) << id;
    // With no colour left on the selection there is nothing to clear, and the button is disabled.
    EXPECT_FALSE(On("Colour/Clear/One")->Get<Button>()->IsInteractable());
}

TEST_F(SelectionPanelsTest, ClosingThePanelGoesOneStepBack) {
    Choose({"femur"});
    Click("Actions/Isolate");
    // The first click only ends the isolation and keeps the femur selected. The second one ends
    // the selection, which an undo brings back.
    Click("Selected/Close");
    EXPECT_FALSE(Manager().IsIsolationMode());
    EXPECT_EQ(Manager().SelectedObjects(), ModelObjectList{Find("femur")});
    Click("Selected/Close");
    EXPECT_TRUE(Manager().SelectedObjects().empty());
    EXPECT_FALSE(On("Selected")->ActiveInHierarchy());
    SceneCommands::DoUndo();
    EXPECT_EQ(Manager().SelectedObjects(), ModelObjectList{Find("femur")});
}

TEST_F(SelectionPanelsTest, WhatToolsDrawGivesWayToIsolationsAndToAKey) {
    // Presses Alt and H together and lets both go again, so that no key is still held when the
    // next call begins.
    const auto press = [] {
        for (const InputEvent& event : {InputEvent::KeyDown(Key::LeftAlt), InputEvent::KeyDown(Key::H),
                                        InputEvent::KeyUp(Key::H), InputEvent::KeyUp(Key::LeftAlt)})
            Input::Feed(event);
        Step(2, 0.05f);
    };
    // Answers for the labels and checks on the way that the help lines and the images agree with
    // them, so the three cannot drift apart unnoticed.
    const auto areShown = [] {
        const bool shown = On("Tools/Labels")->ActiveInHierarchy();
        for (const char* other : {"Tools/HelpLines", "Tools/Images"}) EXPECT_EQ(On(other)->ActiveInHierarchy(), shown);
        return shown;
    };
    EXPECT_TRUE(areShown());
    press();
    EXPECT_FALSE(areShown());
    // Opening the label tools shows the drawings although the key has hidden them. The second call
    // closes the tools and they are hidden again, so what the key set is remembered meanwhile.
    UIStateManager::Instance().ClickedOnLabelToolsPanelClicked();
    EXPECT_TRUE(areShown()) << "who works on labels sees them";
    UIStateManager::Instance().ClickedOnLabelToolsPanelClicked();
    EXPECT_FALSE(areShown());
    press();
    EXPECT_TRUE(areShown());

    Choose({"femur"});
    Click("Actions/Isolate");
    // An isolation hides the drawings without using the key. They return when it ends, because
    // they were shown before.
    EXPECT_FALSE(areShown());
    Click("Isolation/Exit");
    EXPECT_TRUE(areShown());
}

TEST_F(SelectionPanelsTest, TurnsOfTheCubeBlockInputUntilTheyAreDone) {
    RotationalTool& cube = *RotationalTool::Instance();
    cube.RotateHorizontal(1);
    cube.RotateVertical(1);
    // The blocks are counted: each turn holds one of its own, so the turn that ends first does not
    // free the input while the other still runs.
    EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 2);
    Step(10, 0.05f);
    EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);

    cube.ClickSide(1);
    Step(0.05f);
    EXPECT_FALSE(GlobalState::IsInteractionEnabled());
    Step(20, 0.05f);
    EXPECT_NEAR(std::abs(glm::dot(body->Rotation(), FromEuler({0, 180, 0}))), 1, 1e-5f);
    // The point (0, 0) is the middle of the picture. Near its corner, at 0.95 in both directions,
    // the cube is missed and the answer is -1.
    EXPECT_EQ(cube.Raycast({0, 0}), 1) << "the picture shows the side that was chosen";
    EXPECT_EQ(cube.Raycast({0.95f, 0.95f}), -1);

    cube.ClickSide(0);
    // The rotation is put back before each of the 60 steps, so the turn to side 0 never gets
    // there. After 3 seconds its block must be gone nevertheless, or the input would stay dead.
    for (int frame = 0; frame < 60; ++frame) {
        body->SetRotation(FromEuler({0, 180, 0}));  // as the benchmark does
        Step(0.05f);
    }
    EXPECT_TRUE(GlobalState::IsInteractionEnabled()) << "a turn that cannot arrive";
}
