// Values and nodes that move by themselves.
#include <gmock/gmock.h>

#include "support/TestCanvas.h"
#include "ui/motion/Tweener.h"
#include "ui/panels/Panel.h"

using namespace atlas;
using namespace engine;

namespace {

// Checks the easing curves as plain functions, then the components that use them: a control that
// counts its loops, tweeners that move, turn and scale a node, and a panel that slides between
// named positions. Time passes only through Step, so frames times their length say how far a
// movement must be. AddControl hooks both events of a control to the counters `loops` and `ends`.
struct TweenerTest : TestCanvas {
    EasingControl* AddControl() {
        auto* control = Node::Create("Control")->Add<EasingControl>();
        control->loopedEvent.Add(control, [this](EasingControl&) { ++loops; });
        control->completedEvent.Add(control, [this](EasingControl&) { ++ends; });
        return control;
    }
    int loops = 0, ends = 0;
};

}  // namespace

TEST(EasingTest, EveryEquationLeadsFromTheStartToTheEnd) {
    // Relies on the equations being numbered from 0 without gaps and on EaseInOutElastic being the
    // last.
    for (int i = 0; i <= static_cast<int>(EasingEquations::EaseInOutElastic); ++i) {
        const auto equation = static_cast<EasingEquations>(i);
        // Some curves miss their ends slightly. An exponential one that begins at 2^-10 is off by
        // 20 / 1024, about 0.0195, over this span of 20.
        EXPECT_NEAR(Ease(equation, 10, 30, 0), 10, 0.021f) << i;
        EXPECT_NEAR(Ease(equation, 10, 30, 1), 30, 0.021f) << i;
    }
    using enum EasingEquations;
    // Values from the formulas, for instance 2 * 0.25 * 0.25 = 0.125 and 1 - 0.5^3 = 0.875.
    // EaseInBack and Spring leave the range from 0 to 1 on purpose, so results must not be
    // clamped.
    const struct {
        EasingEquations equation;
        float time, value;
    } cases[] = {{EaseInOutQuad, 0.25f, 0.125f},       {EaseInOutQuad, 0.75f, 0.875f},   {EaseOutCubic, 0.5f, 0.875f},
                 {EaseInBack, 0.5f, -0.0876975f},      {EaseOutBounce, 0.5f, 0.765625f}, {EaseInOutSine, 0.5f, 0.5f},
                 {EaseInOutBounce, 0.75f, 0.8828125f}, {EaseOutElastic, 0.3f, 0.875f},   {EaseInCirc, 0.6f, 0.2f},
                 {EaseInOutExpo, 0.25f, 0.015625f},    {Spring, 0.5f, 1.05102f}};
    for (const auto& c : cases)
        EXPECT_NEAR(Ease(c.equation, 0, 1, c.time), c.value, 0.0001f) << static_cast<int>(c.equation);
}

TEST_F(TweenerTest, AControlLoopsBackAndForth) {
    EasingControl* control = AddControl();
    // Two loops after the first pass make three passes of a second each: up to 1, back to 0, up to
    // 1. The looped event comes twice, at the turns, and the completed event once at the end.
    control->loopCount = 2;
    control->loopType = EasingControl::LoopType::PingPong;
    control->Play();
    Step(10, 0.1f);
    EXPECT_EQ(control->currentValue(), 1);
    Step(5, 0.1f);
    EXPECT_NEAR(control->currentValue(), 0.5f, 0.001f);
    Step(15, 0.1f);
    EXPECT_EQ(control->currentValue(), 1);
    EXPECT_EQ(control->playState(), EasingControl::PlayState::Stopped);
    EXPECT_EQ(loops, 2);
    EXPECT_EQ(ends, 1);
}

TEST_F(TweenerTest, AMoveWaitsForItsNode) {
    Node* node = Node::Create("Node");
    node->SetActive(false);
    Ref<Tweener> move = MoveToLocal(*node, {10, 0, 0}, 1, EasingEquations::Linear);
    Step(5, 0.1f);
    EXPECT_EQ(node->LocalPosition().x, 0);
    node->SetActive(true);
    Step(5, 0.1f);
    EXPECT_NEAR(node->LocalPosition().x, 5, 0.001f);
    node->SetActive(false);
    // Time spent switched off does not count: of the 20 frames 10 are active, which make up the
    // one second.
    Step(5, 0.1f);
    node->SetActive(true);
    Step(5, 0.1f);
    EXPECT_EQ(node->LocalPosition().x, 10);
    EXPECT_FALSE(move) << "it takes itself away";
}

TEST_F(TweenerTest, NodesAreTurnedScaledAndMoved) {
    Node* node = Node::Create("Node");
    node->SetLocalEuler({0, 350, 0});
    RotateToLocal(*node, {0, 10, 0}, 1, EasingEquations::Linear);
    ScaleTo(*node, {3, 3, 3}, 1, EasingEquations::Linear);
    MoveTo(*node, {0, 4, 0}, 0);
    Step(5, 0.1f);
    // Angles run as plain numbers, from 350 down to 10, so half way is 180 and not 0, where the
    // shorter turn would pass.
    EXPECT_NEAR(node->LocalEuler().y, 180, 0.01f);
    EXPECT_NEAR(node->LocalScale().x, 2, 0.001f);
    EXPECT_EQ(node->Position().y, 4);
}

TEST_F(TweenerTest, APointOfTheNodeComesOntoAPointOfTheParent) {
    using enum TextAnchor;
    Node* parent = Add("Parent", {400, 300});
    Node* node = Add("Node", {0, 50}, {0, 0}, parent);
    node->Rect()->SetAnchors({0, 1}, {1, 1});
    node->Rect()->SetPivot({0, 1});
    auto* anchor = node->Add<LayoutAnchor>();
    EXPECT_EQ(anchor->AnchorPosition(UpperLeft, UpperLeft, {0, -120}), Vector2(0, -120));
    // The lower left corner lies 50 below the pivot, so the pivot has to stand at -120 + 50 = -70.
    EXPECT_EQ(anchor->AnchorPosition(LowerLeft, UpperLeft, {0, -120}), Vector2(0, -70));
    // Rounded to whole units, and halves go to the even neighbour: 10.5 to 10 and 11.5 to 12.
    EXPECT_EQ(anchor->AnchorPosition(UpperLeft, UpperLeft, {10.5f, 11.5f}), Vector2(10, 12));

    auto* panel = node->Add<Panel>();
    panel->AddPosition(std::make_shared<Panel::Position>(Panel::Position{"In", UpperLeft, UpperLeft, {0, -100}}));
    panel->SetPosition("In", true);
    Step(30, 1.0f / 60);
    EXPECT_NEAR(node->Rect()->AnchoredPosition().y, -50, 0.5f);
    // Starts again from about -50. The returned tweener can still be changed before its first
    // frame, and seven frames of 1/60 are just over 0.1 seconds.
    panel->SetPosition("In", true)->duration = 0.1f;
    Step(7, 1.0f / 60);
    EXPECT_EQ(node->Rect()->AnchoredPosition().y, -100);
    EXPECT_FALSE(panel->InTransition());
    // An unknown name starts nothing and returns null, so callers that set a duration need a name
    // that was added.
    EXPECT_EQ(panel->SetPosition("Out", true), nullptr);
}
