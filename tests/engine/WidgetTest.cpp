/*
 * Builds widgets in code on a test canvas, drives them with simulated pointer input and stepped
 * time, and checks state, looks and events. Handlers append words to the shared list calls, and
 * TakeCalls hands the list over and empties it, so an expectation covers what happened since the
 * last one. Fields that scene files would fill are set through reflection. Fixtures add nodes,
 * components and clips in a fixed order, because later pieces rely on the earlier ones.
 */
#include <gmock/gmock.h>

#include "engine/ui/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "support/Calls.h"
#include "support/TestCanvas.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Writes a described field by its name. The dynamic_cast to void* gives the start of the complete
// object, from which field addresses count, whatever base the pointer has. T must be exactly the
// field's type, as the cast back from void* checks nothing.
template <class T>
void SetField(Component* component, std::string_view name, const T& value) {
    *static_cast<T*>(component->Type().Field(name)->address(dynamic_cast<void*>(component))) = value;
}

// The list outlives a test, so it is emptied before the next one starts.
struct WidgetTest : TestCanvas {
    WidgetTest() { calls.clear(); }
};

// Three toggles side by side, 100 wide, so x 50, 150 and 250 hit a, b and c. Members are
// initialised in the order they are declared: the group has to stand above the toggles, which join
// it in AddToggle.
struct ToggleTest : WidgetTest {
    ToggleGroup* group = canvas->Add<ToggleGroup>();
    Toggle* a = AddToggle("a", 0);
    Toggle* b = AddToggle("b", 100);
    Toggle* c = AddToggle("c", 200);

    Toggle* AddToggle(const std::string& name, float x) {
        auto* toggle = Add(name, {100, 100}, {x, 0})->Add<Toggle>();
        toggle->SetGroup(group);
        toggle->OnValueChanged.Add(toggle, [name](bool isOn) { calls.push_back(name + (isOn ? " on" : " off")); });
        return toggle;
    }
};

}  // namespace

// The panel listens twice; the row's own handler takes everything away that it can.
TEST_F(WidgetTest, AClickHandlerMayDestroyTheRowThatCallsIt) {
    Node* row = Add("Row", {100, 100});
    auto* button = row->Add<Button>();
    // Lies away from the click and owns the listeners, so they do not belong to the row that gets
    // destroyed.
    Node* panel = Add("Panel", {1, 1}, {500, 500});
    const auto note = [](const char* text) { return [text] { calls.push_back(text); }; };
    // While the event is being raised, this handler empties its list, adds a new listener and
    // destroys the button's row.
    button->OnClick.Add(panel, [&] {
        calls.push_back("first");
        button->OnClick.RemoveAllListeners();
        button->OnClick.Add(panel, note("added"));
        row->Destroy();
    });
    button->OnClick.Add(panel, note("second"));
    Click({50, 50});
    // The click goes to the listeners present when it began: "second" is still called although it
    // was removed, and "added" is not.
    EXPECT_THAT(TakeCalls(), ElementsAre("first", "second"));
}

TEST_F(WidgetTest, TheStateDrivesTheTint) {
    Node* node = Add("Button", {100, 100});
    auto* button = node->Add<Button>();
    auto* image = node->Get<ImageView>();
    button->SetColors(
        {.highlighted = {1, 0, 0}, .pressed = {0, 1, 0}, .disabled = {0, 0, 1}, .multiplier = 0.5f, .fadeTime = 0.1f});
    Mouse(Kind::Move, {50, 50});
    // Three steps of 0.1 s outlast the fade of 0.1 s, so the tint has arrived.
    Step(3, 0.1f);
    // The multiplier applies to the alpha as well: 1 * 0.5 gives 0.5 for red and for alpha.
    EXPECT_EQ(image->Tint(), Color(0.5f, 0, 0, 0.5f));
    Mouse(Kind::Press, {50, 50});
    Step(3, 0.1f);
    EXPECT_EQ(image->Tint(), Color(0, 0.5f, 0, 0.5f));
    // The state works on the tint and leaves the image's own colour alone.
    EXPECT_EQ(image->GetColor(), White);
    // Released before the counting listener is added, so this click is not counted.
    Mouse(Kind::Release, {50, 50});

    // Switched off by a group above, it looks disabled and hears nothing; code can still click it.
    int clicks = 0;
    button->OnClick.Add(button, [&] { ++clicks; });
    auto* group = canvas->Add<CanvasGroup>();
    group->SetInteractable(false);
    EXPECT_EQ(button->State(), WidgetState::Disabled);
    Step(3, 0.1f);
    EXPECT_EQ(image->Tint(), Color(0, 0, 0.5f, 0.5f));
    Click({50, 50});
    EXPECT_EQ(clicks, 0);
    // Even on an inactive node below a disabled group, Click called from code raises the event.
    node->SetActive(false);
    button->Click();
    EXPECT_EQ(clicks, 1);
    node->SetActive(true);
    group->SetInteractable(true);
    // The right button does not click, so the count stays at 1.
    Click({50, 50}, PointerButton::Right);
    EXPECT_EQ(clicks, 1);
    Click({50, 50});
    EXPECT_EQ(clicks, 2);
}

TEST_F(WidgetTest, ColoursMultiplyAndAlphasFade) {
    Node* node = Add("Image", {100, 100});
    auto* image = node->Get<ImageView>();
    image->SetColor({0.5f, 1, 1, 0.5f});
    image->SetTint({1, 0.5f, 1, 1});
    image->SetRendererAlpha(0.5f);
    // An alpha above 1 counts as 1; taken as 2 it would double the alpha expected below.
    canvas->Add<CanvasGroup>()->SetAlpha(2);
    node->Add<CanvasGroup>()->SetAlpha(0.5f);
    // Red is 0.5 * 1 and green 1 * 0.5. The alpha is 0.5 of the colour, 0.5 of the renderer and
    // 0.5 of the node's group: 0.125.
    EXPECT_EQ(image->ShownColor(), Color(0.5f, 0.5f, 1, 0.125f));
    // Fades go on while the game time stands still.
    Clock::SetTimeScale(0);
    image->CrossFadeAlpha(1, 0.4f);
    Step(2, 0.1f);
    // Halfway through 0.4 s, the way from 0.5 to 1 has reached 0.75.
    EXPECT_NEAR(image->RendererAlpha(), 0.75f, 0.01f);
    // A fade without duration takes the place of the running one; the further steps would show if
    // the old fade still pulled towards 1.
    image->CrossFadeAlpha(0, 0);
    Step(5, 0.1f);
    EXPECT_EQ(image->RendererAlpha(), 0);
}

TEST_F(ToggleTest, SwitchingOneOnFirstSwitchesTheOthersOff) {
    a->SetIsOnSilently(true);
    // An inactive toggle still belongs to the group and must be switched off by its neighbour.
    a->GetNode()->SetActive(false);
    b->SetIsOn(true);
    // Setting the value it already has raises nothing.
    b->SetIsOn(true);
    EXPECT_THAT(TakeCalls(), ElementsAre("a off", "b on"));
    // Silence covers the whole group: b goes off too, and neither of the two raises an event.
    c->SetIsOnSilently(true);
    EXPECT_EQ(group->ActiveToggle(), c);
    EXPECT_FALSE(b->IsOn());
    EXPECT_THAT(TakeCalls(), IsEmpty());

    // A click on the toggle that is on changes nothing as long as the group does not allow none.
    Click({250, 50});
    EXPECT_THAT(TakeCalls(), IsEmpty());
    group->SetAllowsNone(true);
    Click({250, 50});
    Click({150, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("c off", "b on"));
    b->SetIsOn(false);
    EXPECT_EQ(group->ActiveToggle(), nullptr);
}

// A handler that changes its mind leaves everybody with what holds in the end.
TEST_F(ToggleTest, AHandlerMaySetTheValueBack) {
    a->SetIsOnSilently(true);
    // Added after the handler that records, so "a off" is noted before a is switched on again.
    a->OnValueChanged.Add(a, [&](bool isOn) {
        if (!isOn) a->SetIsOn(true);
    });
    b->SetIsOn(true);
    // Switching b on sends a off, whose handler sets a back on, and that sends b off. By then b is
    // no longer on, so its own "on" is not announced.
    EXPECT_THAT(TakeCalls(), ElementsAre("a off", "b off", "a on"));
    EXPECT_EQ(group->ActiveToggle(), a);
}

TEST_F(WidgetTest, ASliderStaysInItsRange) {
    auto* slider = Add("Slider", {100, 10})->Add<Slider>();
    std::vector<float> values;
    slider->OnValueChanged.Add(slider, [&](float value) { values.push_back(value); });
    slider->SetRange(0, 359);
    slider->SetWholeNumbers(true);
    // Whole numbers round 119.6 to 120, so setting 120 next is no change; 1000 is cut to 359.
    slider->SetValue(119.6f);
    slider->SetValue(120);
    slider->SetValue(1000);
    slider->SetValueSilently(5);
    EXPECT_THAT(values, ElementsAre(120, 359));
    EXPECT_EQ(slider->Value(), 5);
}

// --- drop-downs ---

namespace {

// Builds by hand what a scene would hold: a caption, and a hidden template with a scroll view and
// one item to be copied per option.
struct DropdownTest : WidgetTest {
    Node* node = Add("Dropdown", {200, 40}, {100, 500});
    Dropdown* dropdown = node->Add<Dropdown>();
    Label* caption = Node::CreateRect("Caption", node)->Add<Label>();

    DropdownTest() {
        Node* list = Add("Template", {200, 100}, {0, -100}, node);
        list->SetActive(false);
        Node* content = Node::CreateRect("Content", list);
        // Hung from the top edge and stretched across the width, so the content grows downwards as
        // items are added.
        content->Rect()->SetAnchors({0, 1}, {1, 1});
        content->Rect()->SetPivot({0, 1});
        content->Rect()->SetSizeDelta({0, 0});
        auto* view = list->Add<ScrollView>();
        view->SetContent(content->Rect());
        Node* item = Add("Item", {200, 30}, {0, 0}, content);
        item->Add<Toggle>();
        Node* text = Node::CreateRect("Text", item);
        text->Rect()->Stretch();
        text->Add<Label>();
        // The caption is assigned before the options are set, because setting them writes the
        // chosen text into it.
        SetField(dropdown, "_template", Ref<Node>(list));
        SetField(dropdown, "_caption", Ref<Label>(caption));
        dropdown->OnValueChanged.Add(dropdown, [](int value) { calls.push_back(std::to_string(value)); });
        dropdown->SetOptions({"one", "two", "three", "four"});
    }
};

}  // namespace

TEST_F(DropdownTest, AChoiceClosesTheListAndRaisesTheEventOnce) {
    EXPECT_EQ(caption->Text(), "one");
    Click({150, 510});
    Node* list = node->Find("Dropdown List");
    ASSERT_TRUE(list);
    // Four items of 30 are taller than the list's 100, and the content takes the full height.
    EXPECT_EQ(list->GetBelow<ScrollView>()->Content()->Height(), 120);
    Step();
    Click({150, 455});  // the second of the items, which hang from 500 down
    // The index counts from 0, and one choice raises one event.
    EXPECT_THAT(TakeCalls(), ElementsAre("1"));
    EXPECT_EQ(caption->Text(), "two");
    EXPECT_FALSE(node->Find("Dropdown List"));
}

TEST_F(DropdownTest, APressElsewhereOnlyClosesTheList) {
    auto* button = Add("Button", {100, 100}, {600, 100})->Add<Button>();
    button->OnClick.Add(button, [] { calls.push_back("click"); });
    dropdown->Open();
    // The point lies on the button, yet the click is used up by closing the list.
    Click({650, 150});
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_THAT(TakeCalls(), IsEmpty());
    dropdown->Open();
    // Switching off the drop-down takes its open list away as well.
    node->SetActive(false);
    EXPECT_FALSE(dropdown->IsOpen());
    Step(1, 1);  // or it would be a double click
    Click({650, 150});
    EXPECT_THAT(TakeCalls(), ElementsAre("click"));
}

TEST_F(DropdownTest, NewOptionsKeepTheIndexClampedAndSilent) {
    dropdown->SetValueSilently(3);
    dropdown->SetOptions({"a", "   b"});
    // Index 3 does not exist among two options and moves to the last one, 1, without an event.
    EXPECT_EQ(dropdown->Value(), 1);
    EXPECT_EQ(caption->Text(), "b") << "below a, in the list alone";
    // -1 stands for no choice: the caption is emptied and the event is raised.
    dropdown->SetValue(-1);
    EXPECT_EQ(caption->Text(), "");
    EXPECT_THAT(TakeCalls(), ElementsAre("-1"));
}

// --- animators ---

namespace {

// Its two methods are described so that a clip can call them by name when it ends.
struct PanelWitness : Component {
    void OnShown() { calls.push_back("shown"); }
    void OnHidden() { calls.push_back("hidden"); }
    BOOST_DESCRIBE_CLASS(PanelWitness, (Component), (OnShown, OnHidden), (), ())
};

struct AnimatorTest : WidgetTest {
    Node* panel = Add("Panel", {100, 100}, {50, 50});
    Animator* animator = nullptr;

    AnimatorTest() {
        // Inactive while it is put together, so the animator has its clips before the panel is
        // switched on.
        panel->SetActive(false);
        panel->Add<PanelWitness>();
        animator = panel->Add<Animator>();
        const Curve line = Curve::Linear(0, 0, 1, 1);
        // The clip for true names no end pose and so leads to the panel's own place. The one for
        // false moves it down by its own height, 100, and fades it out. The end call is given once
        // as a bare method name and once with its component.
        SetField(animator, "_clips",
                 std::vector<AnimatorClip>{{.value = true, .duration = 1, .curve = line, .onEnd = "OnShown"},
                                           {.value = false,
                                            .end = {.moveBySize = {0, -1}, .alpha = 0},
                                            .duration = 1,
                                            .curve = line,
                                            .onEnd = "PanelWitness.OnHidden"}});
        panel->SetActive(true);
    }
    float Height() const { return panel->Rect()->AnchoredPosition().y; }
};

}  // namespace

TEST_F(AnimatorTest, AnInterruptedShowNeverCallsAndDoesNotJump) {
    // The first activation takes the hidden pose at once: 50 - 100 is -50.
    EXPECT_EQ(Height(), -50);
    animator->SetBool("isDisplayed", true);
    // Repeating the value does not restart the clip.
    animator->SetBool("isDisplayed", true);
    Step(30, 1.0f / 60);
    // Half of the second has passed, and the line from -50 to 50 is at 0.
    EXPECT_NEAR(Height(), 0, 0.1f);
    animator->SetBool("isDisplayed", false);
    EXPECT_NEAR(Height(), 0, 0.1f);
    Step(30, 1.0f / 60);
    // The way back starts where the panel stood, so after half a second it is midway between 0 and
    // -50.
    EXPECT_NEAR(Height(), -25, 0.1f);
    // One frame more than the remaining half second needs.
    Step(31, 1.0f / 60);
    EXPECT_EQ(Height(), -50);
    EXPECT_THAT(TakeCalls(), ElementsAre("hidden"));
}

TEST_F(AnimatorTest, AnInactivePanelTakesTheEndPoseAtItsNextActivation) {
    animator->SetBool("isDisplayed", true);
    Step(3, 0.1f);
    panel->SetActive(false);
    // Two seconds would be enough for the clip, but the panel is inactive; the end pose comes with
    // the activation.
    Step(20, 0.1f);
    panel->SetActive(true);
    EXPECT_EQ(Height(), 50);
    EXPECT_EQ(panel->Get<CanvasGroup>()->Alpha(), 1);
    panel->SetActive(false);
    animator->SetBool("isDisplayed", false);
    panel->SetActive(true);
    EXPECT_EQ(Height(), -50);
    Step(20, 0.1f);
    // Poses taken at an activation count as no played clip, so the end methods are not called.
    EXPECT_THAT(TakeCalls(), IsEmpty());
    EXPECT_FALSE(panel->Add<Animator>()->HasClips());
}
