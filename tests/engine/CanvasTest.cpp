/*
 * Checks what the canvas renderer puts into its draw lists, in which order, with which clipping,
 * and how little it draws again after a change. Asking for the lists brings them up to date, so
 * most tests change a node and read the colours or count the draws without a frame. The picture
 * tests at the end open an off-screen window instead, run whole frames and read pixels back.
 */
#include "engine/ui/CanvasRenderer.h"

#include <gmock/gmock.h>

#include "engine/render/Screen.h"
#include "engine/render/ScreenCover.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/ScrollView.h"
#include "support/TestCanvas.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// The right image is opaque and the left one half transparent, so their colours tell them apart
// and also show how transparency is passed on.
struct CanvasTest : TestCanvas {
    Node* panel = Add("Panel", {400, 400});
    Node* left = Add("Left", {100, 100}, {0, 0}, panel);
    Node* right = Add("Right", {100, 100}, {200, 0}, panel);

    CanvasTest() {
        left->Get<ImageView>()->SetColor({1, 0, 0, 0.5f});
        right->Get<ImageView>()->SetColor({0, 1, 0});
    }

    // The colours of the rectangles from back to front, canvas by canvas.
    static std::vector<std::string> Colors() {
        // A plain rectangle has four vertices of one colour, so the first of each four is enough.
        // This would not hold for graphics of another shape.
        std::vector<std::string> colors;
        for (const CanvasDrawList* list : CanvasRenderer::Instance().Lists())
            for (std::size_t i = 0; i < list->vertices.size(); i += 4)
                colors.push_back(Color(list->vertices[i].color).ToHex(true));
        return colors;
    }
    static int DrawnBy(const std::function<void()>& change) {
        // The first request finishes work that was still open, so that the difference counts the
        // change alone. The second one is needed because the change itself may leave the drawing
        // until the lists are asked for.
        CanvasRenderer::Instance().Lists();
        const int before = CanvasRenderer::Instance().DrawCount();
        change();
        CanvasRenderer::Instance().Lists();
        return CanvasRenderer::Instance().DrawCount() - before;
    }
};

}  // namespace

TEST_F(CanvasTest, WhatIsHiddenIsNotInTheNextPicture) {
    EXPECT_THAT(Colors(), ElementsAre("FFFFFFFF", "FF000080", "00FF00FF"));
    right->SetAsFirstSibling();
    EXPECT_THAT(Colors(), ElementsAre("FFFFFFFF", "00FF00FF", "FF000080"));
    right->Get<ImageView>()->SetEnabled(false);
    EXPECT_THAT(Colors(), ElementsAre("FFFFFFFF", "FF000080"));
    panel->Add<CanvasGroup>()->SetAlpha(0.5f);
    left->Get<ImageView>()->SetTint({0.5f, 1, 1});
    // The group's 0.5 applies to the panel itself and to what is below it: the left image gets 0.5
    // * 0.5 = 0.25, which is 40 in hexadecimal. The tint halves its red to 80.
    EXPECT_THAT(Colors(), ElementsAre("FFFFFF80", "80000040"));
    left->SetActive(false);
    EXPECT_THAT(Colors(), ElementsAre("FFFFFF80"));

    // A canvas below another one draws in its place, or among the roots when it has an order.
    right->Get<ImageView>()->SetEnabled(true);
    left->SetActive(true);
    auto* nested = right->Add<Canvas>();
    EXPECT_THAT(Colors(), ElementsAre("FFFFFF80", "00FF0080", "80000040"));
    // With an order of its own the nested canvas moves to the end, but it still takes the group's
    // transparency and still vanishes with its disabled parent canvas.
    nested->SetOrder(1);
    EXPECT_THAT(Colors(), ElementsAre("FFFFFF80", "80000040", "00FF0080"));
    canvas->Get<Canvas>()->SetEnabled(false);
    EXPECT_THAT(Colors(), ElementsAre());
}

TEST_F(CanvasTest, OnlyWhatChangedDrawsAnew) {
    EXPECT_EQ(DrawnBy([] { Step(); }), 0);
    EXPECT_EQ(DrawnBy([&] { left->Get<ImageView>()->SetColor(Black); }), 1);
    EXPECT_EQ(DrawnBy([&] { right->SetLocalScale({2, 1, 1}); }), 1);
    // Moving the panel moves its two children as well, hence three draws. Scaling the childless
    // right image took one, and destroying it takes none.
    EXPECT_EQ(DrawnBy([&] { panel->Rect()->SetAnchoredPosition({1, 0}); }), 3);
    EXPECT_EQ(DrawnBy([&] { right->Destroy(); }), 0);
    EXPECT_EQ(DrawnBy([&] { Node::Create("Bone")->SetPosition({1, 2, 3}); }), 0);
}

TEST_F(CanvasTest, UnderAPageOverTheWholeScreenNothingIsDrawn) {
    Node* page = Add("Page", canvas->Rect()->Size());
    Add("Button", {50, 50}, {0, 0}, page);
    EXPECT_TRUE(ScreenCover::IsClosed());
    EXPECT_THAT(Colors(), ElementsAre("FFFFFFFF", "FFFFFFFF"));
    // A shift by a single unit uncovers a strip of the screen, so all five rectangles must be
    // listed again: panel, left, right, page and button.
    page->Rect()->SetAnchoredPosition({1, 0});
    EXPECT_FALSE(ScreenCover::IsClosed()) << "it slides away";
    EXPECT_EQ(Colors().size(), 5u);
    // The page goes back first, so that its slight transparency is the one reason why the screen
    // does not count as closed.
    page->Rect()->SetAnchoredPosition({0, 0});
    page->Get<ImageView>()->SetColor({1, 1, 1, 0.9f});
    EXPECT_FALSE(ScreenCover::IsClosed());
}

TEST_F(CanvasTest, MasksClipWhatIsBelowThem) {
    panel->Add<Mask>();
    left->Add<Mask>();
    Add("Inner", {500, 50}, {50, -10}, left);
    std::vector<std::optional<Rect>> clips;
    for (const CanvasDrawList* list : CanvasRenderer::Instance().Lists())
        for (const CanvasBatch& batch : list->batches) clips.push_back(batch.clip);
    const Rect all{0, 0, 400, 400};
    // A mask does not clip its own image: the panel has no clip, and the left image has just the
    // panel's. The inner image is cut to the overlap of both masks. The right image needs a fourth
    // batch, since joining the one with an equal clip would change the order.
    EXPECT_THAT(clips, ElementsAre(std::nullopt, all, Rect{0, 0, 100, 100}, all));
}

TEST_F(CanvasTest, AGraphicThatFailsLeavesTheOthers) {
    struct Broken : Graphic {
        void Draw(const Paint&) override { throw std::runtime_error("no ink"); }
    };
    const auto before = Colors();
    Node::CreateRect("Broken", panel)->Add<Broken>();
    EXPECT_EQ(Colors(), before);
    // The exception must end the drawing of this one graphic, be logged once and not reach the
    // caller.
    EXPECT_EQ(Logged().size(), 1u);
}

// --- with pictures ---

namespace {

struct CanvasPictureTest : TestCanvas {
    CanvasPictureTest() : TestCanvas(OffScreen(200, 200)) {}
};

}  // namespace

// Rows are bound when the list reports its change; the picture of that very frame has them.
TEST_F(CanvasPictureTest, RowsBoundWhileScrollingAreInTheSameFrame) {
    Node* list = Add("List", {100, 100});
    Node* content = Add("Content", {100, 1000}, {0, -900}, list);
    content->Get<ImageView>()->SetEnabled(false);
    Node* row = Add("Row", {100, 100}, {0, 0}, content);
    auto* view = list->Add<ScrollView>();
    view->SetContent(content->Rect());
    int changes = 0;
    view->OnValueChanged.Add(view, [&](Vector2) {
        ++changes;
        // The row moves against the content and so stays in the list's view: with the content at
        // -400 it lies at 400, which together gives 0.
        row->Rect()->SetAnchoredPosition({0, -content->Rect()->AnchoredPosition().y});
        row->Get<ImageView>()->SetColor({0, 0, changes == 1 ? 1.0f : 0.5f});
    });
    Step();
    EXPECT_EQ(Screen::Read().At(50, 50), (Color32{0, 0, 255, 255}));
    content->Rect()->SetAnchoredPosition({0, -300});
    // Two moves before one frame must lead to a single report with the final position. A report
    // for each would make changes 3.
    content->Rect()->SetAnchoredPosition({0, -400});
    Step();
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(Screen::Read().At(50, 50), (Color32{0, 0, 128, 255}));
}

TEST_F(CanvasPictureTest, RoundCornersAreSmoothAtEveryScale) {
    Add("Background", {200, 200})->Get<ImageView>()->SetColor(Black);
    Node* node = Add("Disc", {40, 40}, {20, 20});
    node->Get<ImageView>()->SetColor({1, 0, 0});
    node->Get<ImageView>()->SetCornerRadius(20);
    for (const float scale : {1.0f, 2.5f}) {
        node->SetLocalScale(Vector3(scale));
        Step();
        const Image picture = Screen::Read();
        double area = 0;
        // On black, a pixel's red is the share of it that the disc covers, so the sum is the
        // disc's area. A radius of 20 turns the square of 40 into a full circle of 400 * pi, about
        // 1257 pixels at scale 1. The tolerance grows with the scale, as the rim does.
        for (const Color32 pixel : picture.Pixels()) area += pixel.r / 255.0;
        EXPECT_NEAR(area, 3.14159 * 400 * scale * scale, 8 * scale);
    }
}
