/*
 * Checks that anchors, pivot, size, offsets and node position are views of one state: setting one
 * shows in the others at once, without a frame in between. Further tests follow a size change down
 * to children, aspect ratios and the canvas scaler, and count how often components are told.
 * Expected numbers start from a parent of 400 by 300 and a node of 100 by 100.
 */
#include "engine/ui/RectTransform.h"

#include "engine/ui/AspectRatio.h"
#include "engine/ui/CanvasScaler.h"
#include "support/TestCanvas.h"

using namespace engine;

namespace {

struct SizeWitness : Component {
    int changes = 0;
    void OnRectSizeChanged() override { ++changes; }
};

// The order of the members matters: node needs parent, and rect refers to the transform of node.
struct RectTest : TestCanvas {
    Node* parent = Add("Parent", {400, 300});
    Node* node = Node::CreateRect("Node", parent);
    RectTransform& rect = *node->Rect();
};

}  // namespace

TEST_F(RectTest, AnchorsSizeAndOffsetsShowOneState) {
    rect.SetAnchors({0, 1}, {1, 1});
    rect.SetPivot({0, 1});
    rect.SetSizeDelta({-20, 50});
    rect.SetAnchoredPosition({10, -120});
    // The anchors span the parent's top edge, so the width is 400 - 20 = 380. The pivot is the
    // upper left corner, so the lower edge lies at -120 - 50 = -170.
    EXPECT_EQ(rect.Size(), Vector2(380, 50));
    EXPECT_EQ(rect.OffsetMin(), Vector2(10, -170));
    EXPECT_EQ(rect.OffsetMax(), Vector2(-10, -120));
    EXPECT_EQ(node->Position(), Vector3(10, 180, 0));

    // Moves one corner and holds the opposite one: the width becomes 400 - 30 - 10 = 360, the
    // height 200 - 120 = 80.
    rect.SetOffsetMin({30, -200});
    EXPECT_EQ(rect.OffsetMax(), Vector2(-10, -120));
    EXPECT_EQ(rect.Size(), Vector2(360, 80));
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(30, -120));

    rect.SetAnchoredPosition3D({0, 0, 5});
    rect.SetAnchoredPosition({1, 2});
    EXPECT_EQ(rect.AnchoredPosition3D(), Vector3(1, 2, 5));

    rect.SetWidth(100);
    EXPECT_EQ(rect.SizeDelta(), Vector2(-300, 80));
}

TEST_F(RectTest, MovingTheNodeMovesTheRect) {
    rect.SetAnchors({1, 1}, {1, 1});
    rect.SetPivot({0.5f, 0});
    node->SetPosition({50, 60, 0});
    // Measured from the anchor at the parent's upper right corner: 50 - 400 and 60 - 300.
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(-350, -240));
    EXPECT_EQ(rect.WorldCorners()[2], Vector3(100, 160, 0));
}

// The parent is switched off; its grandchild fills the child, which fills the parent.
TEST_F(RectTest, InactiveRectsFollowTheirParentsAtOnce) {
    Node* grandchild = Node::CreateRect("Grandchild", node);
    rect.Stretch();
    grandchild->Rect()->Stretch();
    grandchild->Rect()->SetOffsetMin({10, 10});
    grandchild->SetActive(false);
    auto* witness = grandchild->Add<SizeWitness>();
    parent->Rect()->SetSizeDelta({200, 100});
    // The resize passes through the child to the inactive grandchild and is told once. Moving the
    // parent below changes no size and tells nothing.
    EXPECT_EQ(witness->changes, 1);
    EXPECT_EQ(grandchild->Rect()->Size(), Vector2(190, 90));
    EXPECT_EQ(grandchild->Rect()->WorldRect(), (Rect{10, 10, 190, 90}));
    parent->Rect()->SetAnchoredPosition({5, 5});
    EXPECT_EQ(witness->changes, 1);
}

TEST_F(RectTest, TheFirstSizeCountsAsAChange) {
    node->SetActive(false);
    Node* child = Node::CreateRect("Child", node);
    auto* witness = child->Add<SizeWitness>();
    node->SetActive(true);
    node->SetActive(false);
    node->SetActive(true);
    EXPECT_EQ(witness->changes, 1);
}

TEST_F(RectTest, ScreenPointsLandInMirroredAndTurnedRects) {
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetAnchoredPosition({100, 100});
    node->SetLocalScale({-2, 1, 1});
    // The point is 20 left of the pivot, and the scale of -2 turns that into 10.
    EXPECT_EQ(rect.ScreenToLocal({80, 90}), Vector2(10, -10));
    EXPECT_TRUE(rect.ContainsScreenPoint({190, 100}));
    node->SetLocalEuler({0, 90, 0});
    // Turned by 90 degrees the rect is seen edge-on, so a screen point has no place in it.
    EXPECT_FALSE(rect.ScreenToLocal({80, 90}));
}

TEST_F(RectTest, HeightControlsWidthAtOnce) {
    auto* aspect = node->Add<AspectRatio>();
    aspect->SetRatio(1.5f);
    EXPECT_EQ(rect.Size(), Vector2(150, 100));
    rect.SetHeight(200);
    EXPECT_EQ(rect.Size(), Vector2(300, 200));

    // The ratio is NaN, and the last good size has to stay.
    aspect->SetRatio(0.0f / 0.0f);  // of a picture without pixels
    EXPECT_EQ(rect.Size(), Vector2(300, 200));

    aspect->SetMode(AspectMode::FitInParent);
    aspect->SetRatio(2);
    EXPECT_EQ(rect.WorldRect(), (Rect{0, 50, 400, 200}));
    parent->Rect()->SetSizeDelta({200, 300});
    EXPECT_EQ(rect.WorldRect(), (Rect{0, 100, 200, 100}));
}

TEST_F(RectTest, TheScalerFitsTheCanvasToTheScreen) {
    Device::SetResolution(1000, 1000, false);
    auto* scaler = canvas->Add<CanvasScaler>();
    scaler->SetReferenceResolution({2000, 1000});
    scaler->SetMatch(0.75f);
    scaler->SetMode(ScaleMode::ScaleWithScreenSize);
    // The screen is 0.5 of the reference in width and 1 in height. Blending the logarithms gives
    // 0.5^0.25 = 0.841, where a linear blend would give 0.875.
    EXPECT_NEAR(canvas->LocalScale().x, 0.841f, 0.001f);
    EXPECT_NEAR(canvas->Rect()->Width(), 1189, 1);
    EXPECT_EQ(canvas->Position(), Vector3(500, 500, 0));
    EXPECT_NEAR(parent->WorldScale().x, 0.841f, 0.001f);

    scaler->SetMode(ScaleMode::ConstantPixelSize);
    EXPECT_EQ(canvas->LocalScale(), Vector3(1));
    scaler->SetLeastHeight(2000);
    EXPECT_EQ(canvas->Rect()->Size(), Vector2(2000));
    scaler->SetLeastHeight(400);
    EXPECT_EQ(canvas->Rect()->Size(), Vector2(1000));

    // A new window size is there before the frame's callbacks.
    struct Reader : Component {
        float width = 0;
        void OnUpdate() override { width = GetNode()->Rect()->Width(); }
    };
    auto* reader = canvas->Add<Reader>();
    Device::SetResolution(640, 480, false);
    Step();
    EXPECT_EQ(reader->width, 640);
}
