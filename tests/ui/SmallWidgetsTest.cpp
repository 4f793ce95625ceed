// The small components that panels place on their controls, as scenes author them.
#include <gmock/gmock.h>

#include "common/GlobalState.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "support/TestInterface.h"
#include "ui/layout/UIResolutionController.h"
#include "ui/motion/AnimateArrowOnSelect.h"
#include "ui/panels/UICanvas.h"
#include "ui/widgets/ScrollRectHorizontalPager.h"
#include "ui/widgets/ThreeStateToggle.h"

using namespace atlas;
using namespace engine;
using testing::ElementsAre;

namespace {

// Loads small scenes from markup, feeds them clicks, drags and frames, and checks what the widgets
// show afterwards. At finds a component and FindNode a node by the name in the markup, and Step
// lets time pass where a widget moves. The last test builds its nodes in code and answers through
// a service of GlobalState instead. Expected numbers follow from the sizes in the markup and a
// canvas of 800 by 600, unless a test sets another screen.
struct SmallWidgetsTest : TestInterface {};

}  // namespace

TEST_F(SmallWidgetsTest, AThreeStateToggleNeverGoesBackToNoneByPressing) {
    Load(R"(
      <node name="A" anchor="top-left" size="50 50"><ImageView/><Button/><ToggleGroup allowsNone="true"/>
        <ThreeStateToggle button="." toggles="0;1;2" other="../B"/>
        <node name="0"><Toggle group=".."/></node><node name="1"><Toggle group=".."/></node><node name="2"><Toggle group=".."/></node>
      </node>
      <node name="B" anchor="top-right" size="50 50"><ImageView/><Button/><ToggleGroup/>
        <ThreeStateToggle button="." toggles="0;1;2"/>
        <node name="0"><Toggle group=".."/></node><node name="1"><Toggle group=".."/></node><node name="2"><Toggle group=".." isOn="true"/></node>
      </node>)");
    std::vector<int> values;
    At<ThreeStateToggle>("A")->OnValueChanged.Add(FindNode("A"), [&](int value) { values.push_back(value); });
    // The value is the index of the toggle that is on: B starts with its toggle "2" set, while A
    // starts with none.
    EXPECT_EQ(At<ThreeStateToggle>("B")->CurrentValue(), 2);
    for (int i = 0; i < 4; ++i) Click("A");
    // Four presses go 1, 2, 1, 2: after the last toggle the cycle returns to 1 and skips 0.
    EXPECT_THAT(values, ElementsAre(1, 2, 1, 2));
    // A names B as its other toggle, so choosing a value in A puts B back from 2 to 0.
    EXPECT_EQ(At<ThreeStateToggle>("B")->CurrentValue(), 0);
}

TEST_F(SmallWidgetsTest, TextsOfARowHaveOneSizeAndTheLongestOneTheMostRoom) {
    // The hidden label has the longest text of all. If it counted, it would take room or press the
    // common size down for the two that are seen.
    Load(R"(
      <node name="Row" anchor="top-left" size="100 40"><HorizontalGroup stretchWidth="true"/><EvenTexts sharesWidth="true"/>
        <node name="Short" size="0 20"><Label text="Go" size="20" smallestSize="5"/></node>
        <node name="Long" size="0 20"><Label text="Attachments" size="20" smallestSize="5"/></node>
        <node name="Hidden" size="0 20" active="false"><Label text="Sternocleidomastoideus" size="20" smallestSize="5"/></node>
      </node>)");
    Step(2, 0.1f);
    const auto *shorter = At<Label>("Short"), *longer = At<Label>("Long");
    // Taken alone, the labels would still fit at different sizes; the equal line heights below
    // show that both are drawn at one common size.
    EXPECT_LT(longer->FittingSize(), shorter->FittingSize());
    EXPECT_FALSE(longer->IsOverflowing());
    EXPECT_FLOAT_EQ(shorter->Lines()[0].height, longer->Lines()[0].height);
    EXPECT_GT(longer->Rect()->Width(), 2 * shorter->Rect()->Width());
}

TEST_F(SmallWidgetsTest, ASwipeOverAFieldPullsItsList) {
    Load(R"(
      <node name="View" anchor="bottom-left" size="200 100"><ImageView/><ScrollView content="List"/>
        <node name="List" anchor="top" size="0 400">
          <node name="Field" anchor="top" size="0 100"><ImageView/><InputField label="Text"/><node name="Text" anchor="fill"><Label text="femur"/></node></node>
        </node>
      </node>)");
    // Five moves lead from the press to the release, so the direction of the drag is known before
    // it ends.
    const auto drag = [](Vector2 from, Vector2 to) {
        Mouse(Kind::Press, from);
        for (int i = 1; i <= 5; ++i) Mouse(Kind::Move, glm::mix(from, to, i / 5.0f));
        Mouse(Kind::Release, to);
    };
    const auto* view = At<ScrollView>("View");
    // This drag goes 100 sideways and only 2 up, so it belongs to the field, and the list stays at
    // its top, which is position 1.
    drag({20, 20}, {120, 22});
    EXPECT_FLOAT_EQ(view->VerticalPosition(), 1);
    // This one goes 60 up. The list is 400 high in a view of 100, so 60 of 300 would bring it to
    // about 0.8; the bound of 0.95 leaves room for the part of the drag that passes before
    // scrolling starts.
    drag({20, 20}, {22, 80});
    EXPECT_LT(view->VerticalPosition(), 0.95f);
}

TEST_F(SmallWidgetsTest, APagerTurnsOnePageAtATime) {
    Load(R"(
      <node name="View" anchor="center" size="200 100"><ImageView/><ScrollView content="Content" horizontal="true" vertical="false"/>
        <ScrollRectHorizontalPager pageCount="3" pageButtons="../Dot0;../Dot1;../Dot2"/>
        <node name="Content" anchor="left" size="600 0"/>
      </node>
      <node name="Dot0" size="8 8"/><node name="Dot1" size="8 8"/><node name="Dot2" size="8 8"/>)");
    const Vector2 place = FindNode("View")->Rect()->WorldRect().Center();
    // The frames after the release, one and a half seconds, let the pager glide to its page before
    // the position is read.
    const auto swipe = [&](float way) {
        Mouse(Kind::Press, place);
        for (int i = 1; i <= 10; ++i) Mouse(Kind::Move, place + Vector2(way * static_cast<float>(i) / 10, 0));
        Mouse(Kind::Release, place + Vector2(way, 0));
        Step(90, 1.0f / 60);
        return At<ScrollView>("View")->HorizontalPosition();
    };
    // Content of 600 in a view of 200 can scroll by 400, so the three pages lie at 0, 0.5 and 1.
    // The swipe covers 390, almost two pages, and still turns only one.
    EXPECT_NEAR(swipe(-390), 0.5f, 0.01f);
    EXPECT_TRUE(FindNode("Dot1")->ActiveSelf());
    EXPECT_FALSE(FindNode("Dot0")->ActiveSelf());
    // From the middle page 150 is less than a whole page of 200, but enough to go on to the last
    // one.
    EXPECT_NEAR(swipe(-150), 1, 0.01f);
}

TEST_F(SmallWidgetsTest, ADraggedPanelStaysInTheHandAndOnTheCanvas) {
    Load(R"(
      <node name="Panel" anchor="center" size="200 100"><ImageView/>
        <node name="Bar" anchor="top" size="0 40"><ImageView/><DragPanel/></node>
      </node>
      <node name="Other" size="10 10"/>)");
    const Node* panel = FindNode("Panel");
    // The panel spans x from 300 to 500 and y from 250 to 350, and its bar takes the top 40, so
    // the press at y = 330 lands on the bar.
    Mouse(Kind::Press, {350, 330});
    Mouse(Kind::Move, {400, 400});
    // The panel moves exactly as far as the pointer: 400 - 350 = 50 and 400 - 330 = 70.
    EXPECT_EQ(panel->Rect()->AnchoredPosition(), Vector2(50, 70));
    // Pressing the bar brings the panel in front of its sibling, from index 0 to 1.
    EXPECT_EQ(panel->SiblingIndex(), 1);
    Mouse(Kind::Move, {-300, 400});
    // The pointer is held at the edge of the canvas, not the panel: x = -300 counts as 0, and 0 -
    // 350 = -350. The panel itself may stand partly outside.
    EXPECT_EQ(panel->Rect()->AnchoredPosition(), Vector2(-350, 70));
    Mouse(Kind::Release, {-300, 400});
}

TEST_F(SmallWidgetsTest, ASecondFingerDoesNotMoveADraggedPanel) {
    Load(R"(<node name="Panel" anchor="center" size="200 100"><ImageView/>
              <node name="Bar" anchor="top" size="0 40"><ImageView/><DragPanel/></node></node>)");
    const auto finger = [](Kind kind, int number, Vector2 place) {
        Input::Feed(InputEvent::Finger(kind, number, place));
        Step();
    };
    finger(Kind::Press, 0, {350, 330});
    finger(Kind::Move, 0, {400, 400});
    // The second finger lands on the bar as well, since the bar has moved up to y from 380 to 420.
    finger(Kind::Press, 1, {480, 400});
    finger(Kind::Move, 1, {430, 380});
    finger(Kind::Move, 0, {401, 401});
    // Only the first finger counts, measured from its own press: 401 - 350 = 51 and 401 - 330 =
    // 71.
    EXPECT_EQ(FindNode("Panel")->Rect()->AnchoredPosition(), Vector2(51, 71));
}

TEST_F(SmallWidgetsTest, ASwitchThatWasHiddenWhileItMovedStandsRight) {
    Load(R"(<node name="Switch" use="toggle/switch" anchor="center"/>)");
    const RectTransform* knob = FindNode("Switch")->Find("Track/Knob")->Rect();
    Click("Switch");
    // One frame sets the knob moving without letting it arrive, so the switch is hidden on the
    // way.
    Step();
    FindNode("Switch")->SetActive(false);
    At<Toggle>("Switch")->SetIsOn(false);
    FindNode("Switch")->SetActive(true);
    Step(10, 0.1f);
    // The value changed while the switch was hidden, so the knob must stand at its place for off,
    // x = 3, and not where its movement was cut short.
    EXPECT_EQ(knob->AnchoredPosition().x, 3);
}

TEST_F(SmallWidgetsTest, ARightClickOffersToPaste) {
    Load(R"(
      <node name="Field" anchor="center" size="200 40"><ImageView/><InputField/>
        <UIMouseContextMenu blockButton="../Menu" contextMenu="../Menu" contextMenuContent="../Menu/Content" pasteButton="../Menu/Content/Paste" targetInput="."/>
      </node>
      <node name="Menu" anchor="fill"><ImageView/><EventTrigger/>
        <node name="Content" size="100 40"><node name="Paste" anchor="fill"><ImageView/><Button/></node></node>
      </node>)");
    // The markup leaves the menu active; the component is what hides it at the start.
    EXPECT_FALSE(FindNode("Menu")->ActiveSelf());
    Clipboard::SetText("");
    Click("Field", PointerButton::Right);
    EXPECT_TRUE(FindNode("Menu")->ActiveSelf());
    // The menu opens even with an empty clipboard, but there is nothing to paste, so the button
    // does not respond.
    EXPECT_FALSE(At<Button>("Paste")->Interactable());
    // The menu fills the screen, so a click beside its content lands on it and closes it.
    Click({10, 10});
    EXPECT_FALSE(FindNode("Menu")->ActiveSelf());
    // The spaces around the word are dropped on pasting, as the expected text shows.
    Clipboard::SetText("  femur ");
    Click("Field", PointerButton::Right);
    Click("Paste");
    EXPECT_EQ(At<InputField>("Field")->Text(), "femur");
    EXPECT_FALSE(FindNode("Menu")->ActiveSelf());
    At<InputField>("Field")->SetText("caput  longum");
    At<InputField>("Field")->Focus();
    // The caret stands between the two spaces, after "caput" and one space. The right click must
    // keep it there, or the word would land in another place.
    At<InputField>("Field")->Select(6, 6);
    Click("Field", PointerButton::Right);
    Click("Paste");
    EXPECT_EQ(At<InputField>("Field")->Text(), "caput femur longum") << "nothing that was written is lost";
}

TEST_F(SmallWidgetsTest, AnOpenDropdownShowsItsChoice) {
    Load(R"(<node name="Dropdown" use="input/dropdown" anchor="top-left">
              <Dropdown options="0;1;2;3;4;5;6;7;8;9;10;11;12;13;14;15;16;17;18;19" value="10"/></node>)");
    Click("Dropdown");
    Step(3, 0.1f);
    const auto* view = FindNode("Dropdown List")->Get<ScrollView>();
    // Item 10 of 20 has to open the list about halfway down.
    EXPECT_NEAR(view->VerticalPosition(), 0.5f, 0.01f);

    At<Dropdown>("Dropdown")->Close();
    At<Dropdown>("Dropdown")->SetValue(17);
    Step(1, 0.1f);
    Click("Dropdown");
    Step(3, 0.1f);
    // The view is looked up again after reopening and not kept from the first time.
    view = FindNode("Dropdown List")->Get<ScrollView>();
    const Rect list = view->Viewport()->WorldRect(), chosen = FindNode("Item 17")->Rect()->WorldRect();
    // The chosen item must lie wholly inside the viewport, with half a unit of tolerance at either
    // end.
    EXPECT_GE(chosen.y, list.y - 0.5f);
    EXPECT_LE(chosen.Max().y, list.Max().y + 0.5f);
}

TEST_F(SmallWidgetsTest, TheScreenDecidesOnCanvasAndScale) {
    Load(R"(<CanvasScaler/><node name="Tablet"><Canvas/></node><node name="Phone"><Canvas/></node>)");
    auto* controller = FindNode("State")->Add<UIResolutionController>();
    const auto* scaler = At<CanvasScaler>("Canvas");
    controller->Initialize(At<Canvas>("Tablet"), At<Canvas>("Phone"), At<Canvas>("Canvas"));
    EXPECT_TRUE(FindNode("Tablet")->ActiveSelf());
    EXPECT_FALSE(FindNode("Phone")->ActiveSelf());
    const struct {
        int width, height;
        float dotsPerInch;
        ScaleMode mode;
        float factor;
    } screens[] = {{1280, 800, 96, ScaleMode::ScaleWithScreenSize, 1},
                   {800, 1280, 96, ScaleMode::ScaleWithScreenSize, 1},
                   {2047, 1536, 96, ScaleMode::ScaleWithScreenSize, 1.8342f},
                   {2560, 1440, 109, ScaleMode::ConstantPixelSize, 1.5f},
                   {2732, 2048, 264, ScaleMode::ConstantPixelSize, 2}};
    for (const auto& screen : screens) {
        // The other facts of the device are kept and only the density is replaced. It is set
        // before the resolution, so the next step sees both new values.
        DeviceFacts facts = Device::Facts();
        facts.dotsPerInch = screen.dotsPerInch;
        Device::SetFacts(facts);
        Device::SetResolution(screen.width, screen.height, false);
        Step();
        EXPECT_EQ(scaler->Mode(), screen.mode) << screen.width;
        EXPECT_NEAR(At<Canvas>("Canvas")->ScaleFactor(), screen.factor, 0.001f) << screen.width;
    }
    GlobalState::SetIsPhone(true);
    // The canvases are chosen anew only through this call after the phone flag has changed.
    controller->SetupCanvas();
    EXPECT_TRUE(FindNode("Phone")->ActiveSelf());
    Device::SetResolution(1080, 2400, false);
    Step();
    // A phone 1080 pixels wide at factor 3 leaves 360 units across.
    EXPECT_EQ(At<Canvas>("Canvas")->ScaleFactor(), 3);
}

TEST_F(SmallWidgetsTest, WidgetsMoveByThemselves) {
    Load(R"(
      <UICanvas/>
      <node name="Hint" size="10 10"><AnimateMovementOnAxis MovementCurve="0 0 0 0; 0.5 8 0 0; 1 0 0 0" LoopsInARun="1" RunDuration="1"/></node>
      <node name="Button" size="44 44"><ImageView/><ImageBackgroundColor/><CanvasGroup/>
        <PhoneVisibilityButtonAnimation waitBeforeAnimation="1" textCanvasGroup="." backgroundColor="."/></node>)");
    Step(30, 1.0f / 60);
    // The curve peaks at 8 after half of its one-second run, which is where 30 frames lead.
    EXPECT_NEAR(FindNode("Hint")->Rect()->AnchoredPosition().y, 8, 0.1f);
    Step(60, 1.0f / 60);
    EXPECT_EQ(FindNode("Hint")->Rect()->AnchoredPosition().y, 0);
    // One and a half seconds have passed: the button waited for the first and is now fading. Half
    // a second later it must be gone, with its background left at half opacity.
    EXPECT_LT(At<CanvasGroup>("Button")->Alpha(), 1);
    Step(30, 1.0f / 60);
    EXPECT_EQ(At<CanvasGroup>("Button")->Alpha(), 0);
    EXPECT_EQ(At<Graphic>("Button")->GetColor().a, 0.5f);

    UICanvas::Instance()->Fade(1);
    Step(30, 1.0f / 60);
    EXPECT_NEAR(At<CanvasGroup>("Canvas")->Alpha(), 0.5f, 0.05f);
    // Showing starts while the fade is only half done, so it has to take over from there and still
    // end at exactly 1.
    UICanvas::Instance()->Show(1);
    Step(60, 1.0f / 60);
    EXPECT_EQ(At<CanvasGroup>("Canvas")->Alpha(), 1);
}

TEST_F(SmallWidgetsTest, AnArrowGrowsWhileItsStructureIsSelected) {
    // Empty means that there is no answer yet, which differs from false. The service reads this
    // variable on each call, so assigning to it below changes the answer.
    std::optional<bool> isSelected;
    GlobalState::GetServices().isStructureSelected = [&](const std::string& name) {
        return name == "femur" ? isSelected : false;
    };
    // The service is asked by the name of the node; under another name it would answer false and
    // the arrow would never grow.
    Node* node = Node::Create("femur");
    Node* arrow = Node::Create("Arrow", node);
    node->Add<AnimateArrowOnSelect>();
    Step(60, 1.0f / 60);
    // Without an answer the arrow keeps its normal scale; it doubles while selected and shrinks
    // back afterwards.
    EXPECT_EQ(arrow->LocalScale().x, 1);
    isSelected = true;
    Step(60, 1.0f / 60);
    EXPECT_EQ(arrow->LocalScale().x, 2);
    isSelected = false;
    Step(60, 1.0f / 60);
    EXPECT_EQ(arrow->LocalScale().x, 1);
}
