// Lists: which rows have a cell, where it stands, and how rows come and go.
#include <random>

#include <gmock/gmock.h>

#include "engine/ui/Label.h"
#include "engine/ui/ScrollTweener.h"
#include "engine/ui/ScrollView.h"
#include "support/TestCanvas.h"
#include "support/TestInterface.h"
#include "ui/lists/MultiTemplateTableView.h"
#include "ui/lists/Poolers.h"

using namespace atlas;
using namespace engine;
using testing::ElementsAre;

namespace {

// Builds a scrolling list in code and checks which cells exist, where they stand and what the
// callbacks were told after scrolls, inserts, removals, reloads and changes of size. MakeTable
// wires content, scroll view, pooler and table, and the table's callbacks read `data` live. A test
// therefore changes `data` first, then tells the table which rows came or went, and steps frames
// of a chosen length to let the movement run. Rows() turns the pooler's cells into text for
// comparison, while `fills` and `hides` count the callbacks. The last test loads its list from a
// scene instead.
struct TableViewTest : TestCanvas {
    enum Direction { Down, Up, ToTheRight, ToTheLeft };

    ~TableViewTest() override { canvas->Destroy(); }  // the callbacks below end before the fixture

    // 350 long; rows of 100 unless `sizes` says otherwise.
    void MakeTable(int rows, Direction direction = Down) {
        // Appends, so a test that builds a second table must clear `data` first.
        for (int i = 0; i < rows; ++i) data.push_back("row " + std::to_string(i));
        node = Add("Table", {350, 350});
        Node* content = Add("Content", {0, 0}, {0, 0}, node);
        // Indexed by Direction. The anchors pin the content to the edge where row 0 stands, and
        // the pivot below lies on that same edge, so a change of length moves the far end and
        // leaves row 0 in place. For Down that is the top edge with pivot (0, 1), for ToTheLeft
        // the right edge with pivot (1, 0).
        const Vector2 corners[][2] = {{{0, 1}, {1, 1}}, {{0, 0}, {1, 0}}, {{0, 0}, {0, 1}}, {{1, 0}, {1, 1}}};
        content->Rect()->SetAnchors(corners[direction][0], corners[direction][1]);
        content->Rect()->SetPivot({direction == ToTheLeft, direction == Down});
        view = node->Add<ScrollView>();
        view->SetContent(content->Rect());
        // Leans on the order of the enum: Down and Up come before ToTheRight.
        view->SetHorizontal(direction >= ToTheRight);
        view->SetVertical(direction < ToTheRight);
        cellTemplate = Add("Cell", {0, 0}, {0, 0}, content);
        // The template stays a child of the content and is switched off. Tests that count the
        // content's children must allow one for it.
        cellTemplate->SetActive(false);
        cellTemplate->Add<TableViewCell>()->speed = 0.25f;
        pooler = node->Add<IntKeyedPooler>();
        pooler->SetTemplate(cellTemplate);
        pooler->Register();
        table = node->Add<TableView>();
        table->cellCountForTableView = [this](TableView&) { return static_cast<int>(data.size()); };
        table->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int row) {
            cell.GetNode()->SetName(data[static_cast<std::size_t>(row)]);
            ++fills;
        };
        // Counts cells given up, whether by scrolling or by removal.
        table->willHideCell = [this](TableView&, TableViewCell&) { ++hides; };
        table->Reload(true, true);
        Step();
    }
    void ScrollTo(float place) {
        view->Content()->SetAnchoredPosition({0, place});
        Step();
    }
    // The rows in view from top to bottom, each with its distance from the top of the content.
    std::vector<std::string> Rows() const {
        // The set sorts by the number, not by its text, so 900 comes before 1000. Rows at the same
        // place are sorted by name, which puts "new a at 0" before "row 0 at 0" while an insertion
        // begins.
        std::set<std::pair<float, std::string>> rows;
        for (const auto& [row, item] : pooler->Collection) {
            const Node& cell = *item->GetNode();
            EXPECT_TRUE(cell.ActiveInHierarchy());
            // The name was written when the cell was filled. Comparing it with the present data
            // under the cell's key catches a cell that kept its old key or old content after rows
            // moved.
            EXPECT_EQ(cell.Name(), data[static_cast<std::size_t>(row)]);
            // The y axis points up and the content's pivot is at its top, so rows further down
            // have a negative y. This holds for lists that run down.
            rows.emplace(-cell.Rect()->AnchoredPosition().y, cell.Name());
        }
        std::vector<std::string> texts;
        for (const auto& [place, name] : rows) texts.push_back(name + " at " + std::to_string(std::lround(place)));
        return texts;
    }

    std::vector<std::string> data;
    Node* node = nullptr;
    Node* cellTemplate = nullptr;
    ScrollView* view = nullptr;
    IntKeyedPooler* pooler = nullptr;
    TableView* table = nullptr;
    int fills = 0, hides = 0;
};

}  // namespace

TEST_F(TableViewTest, OnlyRowsInViewHaveCellsWhichAreUsedAgain) {
    MakeTable(1000);
    EXPECT_THAT(Rows(), ElementsAre("row 0 at 0", "row 1 at 100", "row 2 at 200", "row 3 at 300"));
    ScrollTo(60);
    // The view now spans 60 to 410, so row 4 at 400 is the one that comes in.
    EXPECT_EQ(fills, 5);  // the first four are not filled again
    ScrollTo(150);
    // The view spans 150 to 500. Row 0 ended at 100 and is given up, and row 5, which begins just
    // at 500, already has a cell.
    EXPECT_EQ(hides, 1);
    EXPECT_THAT(Rows(), ElementsAre("row 1 at 100", "row 2 at 200", "row 3 at 300", "row 4 at 400", "row 5 at 500"));
    EXPECT_EQ(fills, 6);
    // The furthest place: 1000 rows of 100 less the view of 350. Row 996 covers 99600 to 99700 and
    // is cut by the upper edge.
    ScrollTo(99'650);
    EXPECT_EQ(table->visibleRange(), Point(996, 999));
    table->Refresh(true);
    // Six fills from before, four for the rows at the end, and four more because Refresh fills the
    // rows in view again.
    EXPECT_EQ(fills, 6 + 4 + 4);
    data.clear();
    table->Reload(true, true);
    EXPECT_THAT(Rows(), ElementsAre());
    EXPECT_EQ(view->Content()->Height(), 0);
}

TEST_F(TableViewTest, RowsRunInFourDirections) {
    // Lower left corners, as WorldRect().Min() gives them. A row of 100 at the top of a view of
    // 350 begins at 350 - 100 = 250, and a list that runs to the left has the same number in x.
    const Vector2 places[] = {{0, 250}, {0, 0}, {0, 0}, {250, 0}};  // of the first row in the view
    for (const Direction direction : {Down, Up, ToTheRight, ToTheLeft}) {
        data.clear();
        MakeTable(20, direction);
        const engine::Rect first = pooler->GetItem(0)->GetNode()->Rect()->WorldRect();
        EXPECT_EQ(first.Min(), places[direction]) << direction;
        EXPECT_EQ(first.Size(), direction < ToTheRight ? Vector2(350, 100) : Vector2(100, 350)) << direction;
        const engine::Rect second = pooler->GetItem(1)->GetNode()->Rect()->WorldRect();
        EXPECT_EQ(glm::length(second.Min() - first.Min()), 100);
        // Row 10 begins at 1000 and the content can move by 2000 - 350 = 1650, so it can reach the
        // very place where row 0 stood. A row nearer the end could not.
        table->ScrollToItem(10);
        Step();
        EXPECT_EQ(pooler->GetItem(10)->GetNode()->Rect()->WorldRect().Min(), places[direction]) << direction;
        // `node` and `pooler` are set anew on the next round, so the old table has to go here,
        // while it can still be reached.
        node->Destroy();
    }
}

TEST_F(TableViewTest, RowsOfUnequalSizeFollowOneAnother) {
    MakeTable(3);
    // Each row begins where the sizes before it add up: 0, 50, then 50 + 120 = 170. The total of
    // 570 is the content's height.
    const int sizes[] = {50, 120, 400};
    table->sizeForCellInTableView = [&](TableView&, int row) { return sizes[row]; };
    table->Reload(true, true);
    EXPECT_THAT(Rows(), ElementsAre("row 0 at 0", "row 1 at 50", "row 2 at 170"));
    EXPECT_EQ(view->Content()->Height(), 570);
}

TEST_F(TableViewTest, NewRowsComeOutFromUnderTheRowAbove) {
    MakeTable(20);
    // The data is changed before the call, as the table asks for the count and fills the new cells
    // from it at once.
    data.insert(data.begin() + 2, {"new a", "new b"});
    bool isDone = false;
    table->InsertCells({2, 3}, [&] { isDone = true; });
    // Both new rows start by the whole inserted length, 200, above their goals: 200 - 200 = 0 and
    // 300 - 200 = 100. The old rows 2 and 3 are still at their old places although their indexes
    // are now 4 and 5.
    EXPECT_THAT(Rows(),
                ElementsAre("new a at 0", "row 0 at 0", "new b at 100", "row 1 at 100", "row 2 at 200", "row 3 at 300"))
        << "the new rows begin behind the old ones";
    // The template's speed of 0.25 lies between the two checks: 0.2 seconds have passed here and
    // 0.3 after the next two steps.
    Step(4, 0.05f);
    EXPECT_FALSE(isDone);
    Step(2, 0.05f);
    EXPECT_TRUE(isDone);
    EXPECT_THAT(Rows(), ElementsAre("row 0 at 0", "row 1 at 100", "new a at 200", "new b at 300"));
    EXPECT_EQ(view->Content()->Height(), 2200);
}

TEST_F(TableViewTest, RowsInsertedAboveTheViewLeaveNoHole) {
    MakeTable(20);
    ScrollTo(1000);
    data.insert(data.begin(), {"new a", "new b"});
    table->InsertCells({0, 1});
    Step(7, 0.05f);
    // The place stays at 1000 and the rows slide through it. Old row 8 is now the eleventh row,
    // index 10, and so stands at 1000.
    EXPECT_THAT(Rows(), ElementsAre("row 8 at 1000", "row 9 at 1100", "row 10 at 1200", "row 11 at 1300"));
}

TEST_F(TableViewTest, AChangeInAListThatWasJustScrolledLeavesNoCellBehind) {
    MakeTable(50);
    // No frame passes between the scroll and the insertion, so the table has to cope with cells
    // that still belong to the old place. Row 30 is below the view and does not move rows 20 to
    // 23.
    table->ScrollToItem(20);
    data.insert(data.begin() + 30, "new");
    table->InsertCell(30);
    Step(10, 0.05f);
    EXPECT_THAT(Rows(), ElementsAre("row 20 at 2000", "row 21 at 2100", "row 22 at 2200", "row 23 at 2300"));
}

// The owner may wait for it before it shows the list.
TEST_F(TableViewTest, AHiddenListChangesAtOnce) {
    MakeTable(20);
    canvas->SetActive(false);
    data.erase(data.begin() + 1);
    bool isDone = false;
    // With the canvas switched off no movement can be seen, so the callback has to come within the
    // call itself; there is no Step before the check. The 20 is the number of rows before the
    // removal.
    table->RemoveCells({1}, 20, [&] { isDone = true; });
    EXPECT_TRUE(isDone);
    canvas->SetActive(true);
    EXPECT_THAT(Rows(), ElementsAre("row 0 at 0", "row 2 at 100", "row 3 at 200", "row 4 at 300"));
}

TEST_F(TableViewTest, RemovedRowsMakeRoomForThoseBelow) {
    MakeTable(20);
    data.erase(data.begin() + 1, data.begin() + 3);
    bool isDone = false;
    table->RemoveCells({1, 2}, 20, [&] { isDone = true; });
    Step(7, 0.05f);
    EXPECT_TRUE(isDone);
    EXPECT_THAT(Rows(), ElementsAre("row 0 at 0", "row 3 at 100", "row 4 at 200", "row 5 at 300"));
    // Just the two removed cells are given up. Row 3 keeps its cell and moves from 300 to 100, and
    // rows 4 and 5 come in below.
    EXPECT_EQ(hides, 2);
    // 3, 4 and 9 are not one unbroken run. The refusal is a logged error, so `data` is left as it
    // was.
    table->RemoveCells({3, 4, 9}, 18);
    EXPECT_THAT(Logged(LogLevel::Error),
                ElementsAre("tableview: trying to remove multiple sequences - should be only one!"));
}

// The owner opens the next group when the last one has closed, so the call must come whatever the user does meanwhile.
TEST_F(TableViewTest, AChangeEndsAlsoWhenItsRowsAreScrolledAway) {
    MakeTable(50);
    int calls = 0;
    data.erase(data.begin() + 1);
    table->RemoveCells(1, 1, 50, [&] { ++calls; });
    // One frame lets the movement begin, and the jump to 2000 then takes its rows out of view
    // before it can end.
    Step();
    ScrollTo(2000);
    Step(7, 0.05f);
    // Counted rather than flagged, so that a second call would show as well.
    EXPECT_EQ(calls, 1);
    EXPECT_THAT(Rows(), testing::SizeIs(4));
}

TEST_F(TableViewTest, AReloadForgetsTheChangeThatWasUnderWay) {
    MakeTable(50);
    bool isDone = false;
    data.erase(data.begin() + 1);
    table->RemoveCells(1, 1, 50, [&] { isDone = true; });
    Step();
    data = {"another"};
    table->Reload(true, true);
    Step(10, 0.05f);
    EXPECT_FALSE(isDone);
    EXPECT_THAT(Rows(), ElementsAre("another at 0"));
    // The template and the one cell. A cell left over from the broken-off removal would make it
    // three.
    EXPECT_EQ(view->Content()->GetNode()->ChildCount(), 2);
}

TEST_F(TableViewTest, ASecondChangeTakesOverFromTheFirst) {
    MakeTable(20);
    bool isFirstDone = false, isSecondDone = false;
    data.insert(data.begin() + 1, "new a");
    table->InsertCell(1, [&] { isFirstDone = true; });
    Step(2, 0.05f);
    // Old row 1 has index 2 after the first insertion and is on its way, 0.1 of 0.25 seconds in.
    // The second insertion gives it index 3, and it has to go on from the same place.
    const float place = pooler->GetItem(2)->GetNode()->Rect()->AnchoredPosition().y;
    data.insert(data.begin(), "new b");
    table->InsertCell(0, [&] { isSecondDone = true; });
    EXPECT_EQ(pooler->GetItem(3)->GetNode()->Rect()->AnchoredPosition().y, place) << "moving rows do not jump";
    Step(8, 0.05f);
    // The first change is replaced, so its callback is dropped and does not come late.
    EXPECT_FALSE(isFirstDone);
    EXPECT_TRUE(isSecondDone);
    EXPECT_THAT(Rows(), ElementsAre("new b at 0", "row 0 at 100", "new a at 200", "row 1 at 300"));
}

// Random insertions, removals, scrolls and resizes end in the same picture as a fresh list.
TEST_F(TableViewTest, NoChangeLeavesAnythingBehind) {
    MakeTable(30);
    // A fixed seed gives the same run each time. The remainder is used because the standard fixes
    // the numbers of mt19937 but not those of its distributions. Any added or reordered call to
    // `below` changes all rounds after it.
    std::mt19937 random(7);
    // The lower limit of 1 avoids a remainder by zero and makes an empty range give 0.
    const auto below = [&](std::size_t end) { return static_cast<int>(random() % std::max<std::size_t>(end, 1)); };
    for (int round = 0; round < 200; ++round) {
        const int count = 1 + below(4);
        if (below(2) == 0) {
            // One more than the size, so that rows can also be added after the last.
            const int row = below(data.size() + 1);
            for (int i = 0; i < count; ++i)
                data.insert(data.begin() + row, "r" + std::to_string(round) + "." + std::to_string(i));
            std::set<int> rows;
            for (int i = 0; i < count; ++i) rows.insert(row + i);
            table->InsertCells(rows);
        } else if (static_cast<int>(data.size()) > count) {
            // The list is longer than `count` here, so the range is at least 1 and at least one
            // row is left. With 10 rows and a count of 3 the row is 0 to 6, and the last row
            // stays.
            const int row = below(data.size() - static_cast<std::size_t>(count));
            data.erase(data.begin() + row, data.begin() + row + count);
            // The last argument is 0 here, where other tests give the old number of rows; the
            // picture has to come out right all the same.
            table->RemoveCells(row, count, 0);
        }
        // May lie beyond the last full view, so places past the end are tried too.
        if (below(3) == 0) ScrollTo(static_cast<float>(below(static_cast<std::size_t>(view->Content()->Height()))));
        if (below(10) == 0) node->Rect()->SetHeight(static_cast<float>(200 + below(300)));
        if (below(6) == 0) node->SetActive(!node->ActiveSelf());
        // From 0 to 7 frames, at most 0.35 seconds. Some movements end and others are still
        // running when the next change comes.
        Step(below(8), 0.05f);
        // Compares after each fifth round, so up to five changes pile up on each other, some of
        // them made while the list was hidden.
        if (round % 5 != 4) continue;
        node->SetActive(true);
        Step(20, 0.1f);
        const std::vector<std::string> rows = Rows();
        // With false as its second argument the reload keeps the place, so the rows before and
        // after can be compared.
        table->Reload(true, false);
        EXPECT_EQ(Rows(), rows) << "round " << round;
        // The template and the cells in view; nothing else may stay under the content.
        EXPECT_EQ(view->Content()->GetNode()->ChildCount(), 1 + static_cast<int>(rows.size()));
    }
}

TEST_F(TableViewTest, ATallerViewShowsMoreRowsAndALowerOneFewer) {
    MakeTable(20);
    ScrollTo(500);
    node->Rect()->SetHeight(600);
    Step();
    EXPECT_EQ(table->visibleRange(), Point(0, 6)) << "a new size begins at the top";
    node->Rect()->SetHeight(150);
    Step();
    EXPECT_THAT(Rows(), ElementsAre("row 0 at 0", "row 1 at 100"));
}

// The panel has grown, or its heading takes another line.
TEST_F(TableViewTest, AListThatFillsItsPanelKeepsItsPlace) {
    MakeTable(30);
    Node* panel = Add("Panel", {350, 400});
    node->SetParent(panel, false);
    // Stretched over the panel with no size of its own, so the list gets its size from its parent.
    // Unlike the list above, whose own height is set, it has to keep its place when that size
    // changes.
    node->Rect()->SetAnchors({0, 0}, {1, 1});
    node->Rect()->SetSizeDelta({0, 0});
    node->Rect()->SetAnchoredPosition({0, 0});
    Step(2, 0.1f);
    ScrollTo(1000);
    panel->Rect()->SetHeight(250);
    Step(2, 0.1f);
    EXPECT_THAT(Rows(), ElementsAre("row 10 at 1000", "row 11 at 1100", "row 12 at 1200"));
    // The end of 3000 for a view of 250. When the view grows to 350 the place has to go back to
    // 2650, or there would be a gap of 100 below the last row.
    ScrollTo(2750);
    panel->Rect()->SetHeight(350);
    Step();
    EXPECT_EQ(view->Content()->AnchoredPosition().y, 2650);
    EXPECT_EQ(table->visibleRange(), Point(26, 29));

    // Narrow rows need more lines.
    table->sizeForCellInTableView = [&](TableView&, int) { return node->Rect()->Width() < 300 ? 200 : 100; };
    table->Reload(true, true);
    ScrollTo(1000);
    panel->Rect()->SetWidth(250);
    Step(2, 0.1f);
    EXPECT_EQ(table->visibleRange().x, 9) << "row 10 stands at the top, and 9 touches it";
    // Row 10 now begins at 10 * 200 = 2000. The place goes by the row at the top and not by the
    // old distance of 1000.
    EXPECT_EQ(view->Content()->AnchoredPosition().y, 2000);
}

TEST_F(TableViewTest, AListThatHasBecomeShorterShowsItsEndAtOnce) {
    MakeTable(30);
    ScrollTo(2650);
    data.resize(5);
    table->Reload(true, false);
    // Five rows are 500 long, so the place falls from 2650 to 500 - 350 = 150, which cuts row 1.
    // Two rows are shorter than the view, and the place becomes 0. There is no Step, as the rows
    // must be right when Reload returns.
    EXPECT_THAT(Rows(), ElementsAre("row 1 at 100", "row 2 at 200", "row 3 at 300", "row 4 at 400"));
    data.resize(2);
    table->Reload(true, false);
    EXPECT_THAT(Rows(), ElementsAre("row 0 at 0", "row 1 at 100"));
}

// As the search does when it opens again.
TEST_F(TableViewTest, AListThatIsFilledAnewAndBroughtBackShowsWhereItIs) {
    MakeTable(60);
    ScrollTo(2000);
    const std::vector<std::string> before = Rows();
    const float place = view->VerticalPosition();
    table->Reload(true, true);
    view->SetVerticalPosition(place);
    Step();
    EXPECT_EQ(Rows(), before);
}

TEST_F(TableViewTest, ANewListBeginsAtItsTopHoweverTheOldOneMoved) {
    MakeTable(100);
    node->Add<ScrollTweener>();
    for (const bool isFlung : {true, false}) {
        ScrollTo(2000);
        // Two kinds of movement go on after the frame in which they begin: a fling by velocity and
        // a scroll by the tweener. Reload is tried on the first and ResetScroll on the second, and
        // the ten steps afterwards would show a movement that was not stopped.
        if (isFlung)
            view->SetVelocity({0, 3000});
        else
            table->ScrollToItem(80);
        Step();
        isFlung ? table->Reload(true, true) : table->ResetScroll();
        Step(10, 0.05f);
        EXPECT_EQ(view->Content()->AnchoredPosition().y, 0) << isFlung;
    }
}

TEST_F(TableViewTest, RowsThatDoNotExistHaveNoCell) {
    MakeTable(5);
    // 5 is one past the last row and -1 is before the first. Neither may bring a cell into being,
    // so the four in view remain.
    table->Refresh(5);
    EXPECT_FALSE(table->GetTableViewCell(-1));
    EXPECT_THAT(Rows(), testing::SizeIs(4));
}

// The owner finds out that its data is old just when a row is to be filled.
TEST_F(TableViewTest, AListMayBeReloadedWhileItFillsItsRows) {
    MakeTable(50);
    ScrollTo(2000);
    // A copy, taken before the callback is replaced, so that the new one can still call the old.
    const auto fill = table->willShowCellAtIndex;
    table->willShowCellAtIndex = [&](TableView& list, TableViewCell& cell, int row) {
        // Filled before the data shrinks: the row is near 30 here and would lie outside a list of
        // five.
        fill(list, cell, row);
        // The inner Reload fills rows through this same callback. With five rows left it returns
        // here, which ends the recursion.
        if (data.size() < 10) return;
        data.resize(5);
        list.Reload(true, true);
    };
    ScrollTo(3000);
    EXPECT_THAT(Rows(), ElementsAre("row 0 at 0", "row 1 at 100", "row 2 at 200", "row 3 at 300"));
}

TEST_F(TableViewTest, PoolsOfOneNameAreSharedUntilTheLastTableGoes) {
    MakeTable(20);
    Node* other = Add("Other", {100, 100});
    auto* second = other->Add<IntKeyedPooler>();
    // The same template gives the same pool name, "Cell", so both poolers draw from one pool.
    second->SetTemplate(cellTemplate);
    second->Register();
    EXPECT_TRUE(second->DequeueByKey(1));
    // Takes the template along, as it stands under the first table's content.
    node->Destroy();
    Step();
    EXPECT_TRUE(second->DequeueByKey(2)) << "from the cells that the first table has given back";
    other->Destroy();
    Step();
    // With the last pooler gone the name has no pool any more, and nothing comes out.
    EXPECT_FALSE(UIObjectPoolController::Dequeue("Cell"));
}

TEST_F(TableViewTest, AListMayHaveSeveralTemplates) {
    node = Add("Table", {350, 350});
    Node* content = Add("Content", {0, 0}, {0, 0}, node);
    content->Rect()->SetAnchors({0, 1}, {1, 1});
    content->Rect()->SetPivot({0, 1});
    node->Add<ScrollView>()->SetContent(content->Rect());
    // Switched off before the component is added and on again once the templates are in, so that
    // they are there when it wakes.
    node->SetActive(false);
    auto* mixed = node->Add<MultiTemplateTableView>();
    // Reaches the field through its type information. The address is worked out from the start of
    // the whole object, which is what dynamic_cast to void* gives, and the cast has to name the
    // field's exact type.
    auto& templates = *static_cast<std::vector<Ref<TableViewCell>>*>(
        mixed->Type().Field("_cellTemplates")->address(dynamic_cast<void*>(mixed)));
    for (const auto& [type, size] : {std::pair{TableViewCellType::Item, 50}, {TableViewCellType::Group, 80}}) {
        // Different names, as pools are shared by name and each type needs its own.
        Node* cell = Add(size == 50 ? "Item" : "Group", {0, 0}, {0, 0}, content);
        cell->SetActive(false);
        auto* cellType = cell->Add<TableViewCell>();
        cellType->cellType = type;
        cellType->size = size;
        templates.emplace_back(cellType);
    }
    node->SetActive(true);
    std::vector<TableViewCellType> types{TableViewCellType::Group, TableViewCellType::Item, TableViewCellType::Item,
                                         TableViewCellType::Group};
    mixed->cellCountForTableView = [&](TableView&) { return static_cast<int>(types.size()); };
    mixed->typeOfCellsIndexesForTableView = [&](TableView&) { return types; };
    mixed->sizeForCellInTableView = [&](TableView&, int row) {
        return mixed->SizeOfCellType(types[static_cast<std::size_t>(row)]);
    };
    mixed->Reload(true, true);
    Step();
    // 80 + 50 + 50 + 80. All of it fits into 350, so each of the four rows has a cell to check
    // below.
    EXPECT_EQ(content->Rect()->Height(), 260);
    for (int row = 0; row < 4; ++row)
        EXPECT_EQ(mixed->GetTableViewCell(row)->cellType, types[static_cast<std::size_t>(row)]);
}

struct ListSceneTest : TestInterface {};

TEST_F(ListSceneTest, AListMayBeFilledBeforeItsPanelIsShown) {
    // The second round builds the same scene after the first has been used, so nothing kept from
    // the first may disturb it.
    for (int round = 0; round < 2; ++round) {
        Load(
            R"(<node name="Panel" size="300 300" active="false"><node name="List" use="list/table" cellSize="100"/></node>)");
        At<TableView>("List")->cellCountForTableView = [](TableView&) { return 20; };
        At<TableView>("List")->Reload(true, true);
        FindNode("Panel")->SetActive(true);
        Step();
        EXPECT_EQ(FindAll<TableViewCell>().size(), 4u);
        FindNode("Panel")->SetActive(false);
        // 200 more makes room for two further rows of 100, from 4 cells to 6. The panel is off
        // while the size changes, so the list has to notice it when it is shown again.
        FindNode("List")->Rect()->SetSizeDelta({0, 200});
        FindNode("Panel")->SetActive(true);
        Step();
        EXPECT_EQ(FindAll<TableViewCell>().size(), 6u) << "it has grown while nobody saw it";
    }
}
