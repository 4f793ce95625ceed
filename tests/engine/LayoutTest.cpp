/*
 * Checks how columns, rows and grids place their children and how sizes that follow contents carry
 * through nested nodes. Many checks read a place right after a change, without a Step, so asking
 * for a rect has to bring the layout up to date first. PlaceOf measures from the group's upper
 * left corner with y downwards, which lets the expected numbers be added up from padding, sizes
 * and spacing.
 */
#include "engine/ui/Layout.h"

#include "engine/ui/ContentSizer.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/LayoutItem.h"
#include "support/TestCanvas.h"

using namespace engine;

namespace {

// Words of 10 x 10 that wrap.
struct Words : Graphic {
    int count = 0;
    void Set(int words) {
        count = words;
        MarkContentChanged();
    }
    void Draw(const Paint&) override {}
    Vector2 PreferredSize() const override {
        // At least one word a line, which also avoids dividing by zero in a rect narrower than 10.
        // 45 words at width 200 give 20 in a line and (45 + 19) / 20 = 3 lines, 30 high.
        const int inLine = std::max(1, static_cast<int>(Rect()->Width() / 10));
        return {count * 10, (count + inLine - 1) / inLine * 10};
    }
};

struct LayoutTest : TestCanvas {
    Node* group = Add("Group", {200, 400});

    std::vector<Node*> AddChildren(int count, Vector2 size) {
        std::vector<Node*> children;
        for (int i = 0; i < count; ++i) children.push_back(Add("Child", size, {0, 0}, group));
        return children;
    }
    // From the upper left corner of the group.
    Rect PlaceOf(Node* child) {
        const Rect outer = group->Rect()->WorldRect(), rect = child->Rect()->WorldRect();
        return {rect.x - outer.x, outer.Max().y - rect.Max().y, rect.width, rect.height};
    }
};

}  // namespace

TEST_F(LayoutTest, AColumnClosesItsGapsAtOnce) {
    auto* column = group->Add<VerticalGroup>();
    column->SetSpacing(5);
    column->SetPadding({.left = 10, .top = 20});
    const auto children = AddChildren(3, {50, 30});
    // 20 of padding and two times 30 + 5. Each child before it that drops out takes 35 away: 90,
    // 55, 20.
    EXPECT_EQ(PlaceOf(children[2]), (Rect{10, 90, 50, 30}));
    children[0]->SetActive(false);
    EXPECT_EQ(PlaceOf(children[2]), (Rect{10, 55, 50, 30}));
    children[1]->Destroy();
    EXPECT_EQ(PlaceOf(children[2]), (Rect{10, 20, 50, 30}));
    children[0]->SetActive(true);
    children[2]->SetAsFirstSibling();
    EXPECT_EQ(PlaceOf(children[0]), (Rect{10, 55, 50, 30}));
    children[0]->Add<LayoutItem>()->SetIgnored(true);
    children[0]->Rect()->SetAnchoredPosition({0, 0});
    Step();
    // An ignored child goes by its own anchored position, here just above the group's upper edge.
    EXPECT_EQ(PlaceOf(children[0]).y, -30);

    column->SetAlignment(TextAnchor::LowerRight);
    EXPECT_EQ(PlaceOf(children[2]), (Rect{150, 370, 50, 30}));
}

TEST_F(LayoutTest, ARowSharesOutWhatIsLeft) {
    auto* row = group->Add<HorizontalGroup>();
    row->SetSpacing(10);
    row->SetStretchesHeight(true);
    const auto children = AddChildren(3, {40, 40});
    children[1]->Add<LayoutItem>()->SetGrowth(1);
    // Three times 40 and two gaps of 10 leave 60 of the 200, and the one child that grows gets it:
    // 40 + 60.
    EXPECT_EQ(PlaceOf(children[1]), (Rect{50, 0, 100, 400}));
    EXPECT_EQ(PlaceOf(children[2]), (Rect{160, 0, 40, 400}));
    group->Rect()->SetWidth(150);
    EXPECT_EQ(PlaceOf(children[1]), (Rect{50, 0, 50, 400}));
    row->SetStretchesWidth(true);
    children[1]->Get<LayoutItem>()->SetGrowth(2);
    // Now the widths of 40 no longer count: 150 less two gaps is 130, shared 1 : 2 : 1.
    EXPECT_NEAR(PlaceOf(children[1]).width, 65, 0.01f);
}

TEST_F(LayoutTest, AGridFillsRowByRow) {
    auto* grid = group->Add<GridGroup>();
    grid->SetCellSize({60, 40});
    grid->SetSpacing({10, 10});
    group->Add<ContentSizer>();
    const auto children = AddChildren(5, {1, 1});
    // Three cells and two gaps fill exactly 200, so the fifth child is the second in the second
    // row.
    EXPECT_EQ(PlaceOf(children[4]), (Rect{70, 50, 60, 40}));
    EXPECT_EQ(group->Rect()->Height(), 90);
    grid->SetColumns(2);
    EXPECT_EQ(PlaceOf(children[4]), (Rect{0, 100, 60, 40}));
    grid->SetStretchesWidth(true);
    EXPECT_EQ(PlaceOf(children[3]), (Rect{105, 50, 95, 40}));
}

// The text wraps at the width that the group gives it, and everything around grows with it.
TEST_F(LayoutTest, ContentsGrowWithTheirTexts) {
    auto* column = group->Add<VerticalGroup>();
    column->SetStretchesWidth(true);
    group->Add<ContentSizer>();
    Node* text = Node::CreateRect("Text", group);
    auto* words = text->Add<Words>();
    text->Add<ContentSizer>();
    const auto children = AddChildren(1, {50, 30});
    words->Set(45);
    EXPECT_EQ(group->Rect()->Size(), Vector2(200, 60));
    EXPECT_EQ(PlaceOf(children[0]).y, 30);
    words->Set(5);
    EXPECT_EQ(children[0]->Position().y, group->Position().y);
    group->Rect()->SetWidth(30);
    // Three words fit in 30, so five take two lines.
    EXPECT_EQ(text->Rect()->Height(), 20);

    // Also while nobody sees it.
    group->SetActive(false);
    words->Set(9);
    EXPECT_EQ(group->Rect()->Height(), 60);
    // The inactive group hides its children as well, but it takes a child's own switch to remove
    // it from the layout.
    children[0]->SetActive(false);
    EXPECT_EQ(group->Rect()->Height(), 30);
}

TEST_F(LayoutTest, ASwitchedOffGroupLeavesChildrenWhereTheyAre) {
    auto* column = group->Add<VerticalGroup>();
    const auto children = AddChildren(2, {50, 30});
    Step();
    column->SetEnabled(false);
    children[1]->Rect()->SetAnchoredPosition({5, -200});
    Step();
    EXPECT_EQ(PlaceOf(children[1]).y, 170);
    column->SetEnabled(true);
    Step();
    EXPECT_EQ(PlaceOf(children[1]).y, 30);
    children[1]->Rect()->SetAnchoredPosition({5, -200});
    // Off and on without a Step in between still has to undo the move.
    column->SetEnabled(false);
    column->SetEnabled(true);
    EXPECT_EQ(PlaceOf(children[1]).y, 30);
}

// Half of a scene does not yet say which of its nodes take no place.
TEST_F(LayoutTest, ASceneIsLaidOutWhenItIsWhole) {
    std::string rows;
    for (int i = 0; i < 500; ++i)
        rows +=
            "<node size='100 20'><HorizontalGroup/><node name='Back' anchor='fill'><LayoutItem ignored='true'/></node>"
            "<node size='50 20'/></node>";
    WriteAsset("scenes/rows.xml", "<scene><node name='Rows'><Canvas/>" + rows + "</node></scene>");
    SceneManager::SetLoadingPriority(0);
    Clock::HoldStopwatch(false);  // or it would load in one piece
    const auto load = SceneManager::LoadAsync("rows", SceneMode::Add);
    int frames = 0;
    for (; !load->IsDone(); ++frames) Step();
    // Fewer frames would mean that the scene came in nearly one piece and the test showed little.
    ASSERT_GT(frames, 2);
    Step();
    // Laid out too early, Back would pass for an ordinary child, and the row would overwrite the
    // anchors that make it fill its parent.
    for (const Node* row : FindNode("Rows")->Children())
        ASSERT_EQ(row->Find("Back")->Rect()->AnchorMax(), Vector2(1, 1));
}

TEST_F(LayoutTest, AGroupWithoutARectLaysOutNothing) {
    Node::Create("Plain")->Add<VerticalGroup>()->SetSpacing(5);
    Step();
    EXPECT_TRUE(Logged().empty());
}
