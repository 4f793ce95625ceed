// Trees of content rows: how they are built and ordered, and how a table goes from one version to the next.
#include "ContentWorld.h"
#include "content/trees/GroupTrees.h"
#include "content/trees/SkeletalPartsTree.h"
#include "content/trees/TreeHelper.h"

using namespace atlas;
using testing::ElementsAre;
using testing::IsEmpty;
using VisibleState = TreeNode::VisibleState;
using ListedIn = AbstractObjectContent::VisibilityEnum;

namespace {

using Rows = VenousGroupTree::Rows;
using Helper = TreeHelper<VenousGroupTree, VenousTreeNode>;
using TreePointer = std::shared_ptr<VenousGroupTree>;

// Fixture that turns short texts into venous rows and trees, and turns trees back into texts, so a
// test can state a whole hierarchy as one string. The helpers chain: RowsOf uses Row, Tree uses
// RowsOf, and Expand ends in Around.
struct TreeTest : ContentWorld {
    // "v. cava<trunk 1.2": the name, its parent and its number.
    static TreePtr<VenousTreeNode> Row(std::string text) {
        auto content = std::make_shared<VenousObjectContent>();
        // The number is cut off first, because the parent would otherwise run on to the end of the
        // text: "b1<b 1" has to leave "b1<b" here before it is split into "b1" and "b".
        if (const auto number = text.find(' '); number != std::string::npos) {
            content->CustomHierarchy = text.substr(number + 1);
            text.resize(number);
        }
        if (const auto parent = text.find('<'); parent != std::string::npos) {
            content->Parent = text.substr(parent + 1);
            text.resize(parent);
        }
        content->SetLatin(text);
        // Rows with the same name still get different database ids.
        content->DbId = ++_lastId;
        // Name and structure id are the same text, which lets Find look a row up by its name.
        // Tests that need a heading without a structure blank the id afterwards.
        content->SetModelObjectId(text);
        return VenousTreeNode::Create(content);
    }
    static Rows RowsOf(const std::vector<std::string>& texts) {
        Rows rows;
        for (const std::string& text : texts) rows.push_back(Row(text));
        return rows;
    }
    static TreePointer Tree(const std::vector<std::string>& texts, bool isFullExpanded = true) {
        return std::make_shared<VenousGroupTree>(RowsOf(texts), isFullExpanded);
    }
    // "a(b(c))"
    static std::string Shape(const TreeNode& node) {
        // The root has no content and so adds an empty name, which is why the shape of a whole
        // tree starts with a bracket: "(a b)". A tree without rows gives "".
        std::string children;
        for (const TreeNode* child : node.Children()) children += (children.empty() ? "" : " ") + Shape(*child);
        const std::string name = node.Content() ? node.Content()->Latin() : "";
        return children.empty() ? name : name + "(" + children + ")";
    }
    // Lists the visible rows in table order, with "+" behind an open row and "?" behind a
    // description. On the way it checks that each listed row leads up to the root of this very
    // tree, not to that of another version.
    static std::vector<std::string> Names(const VenousGroupTree& tree) {
        std::vector<std::string> names;
        for (const auto& row : tree.FlattenedList()) {
            EXPECT_EQ(row->TopRoot(), tree.Root());
            names.push_back(row->Content()->Latin() + (row->State == VisibleState::Expanded      ? "+"
                                                       : row->State == VisibleState::Description ? "?"
                                                                                                 : ""));
        }
        return names;
    }
    // Compares by structure id only, so a plain AbstractObjectContent is enough to search with.
    // Where several rows share a name, the id does not tell them apart.
    static TreePtr<VenousTreeNode> Find(const VenousGroupTree& tree, const std::string& name) {
        AbstractObjectContent sought;
        sought.SetModelObjectId(name);
        return tree.Find(sought, ContentUnitCompareType::EqualsModelObjectId);
    }
    // Builds the table for the version that the given row belongs to, starting from its top root.
    // The last argument, false here, would list the rows by name.
    static TreePointer Around(VenousTreeNode& row, bool isFullExpanded = false) {
        return VenousGroupTree::CreateWithTopRootFrom<VenousGroupTree>(row, isFullExpanded, false);
    }
    // Opens a row as a table does: its description comes first.
    static TreePointer Expand(VenousTreeNode& row) {
        // ChangeState returns the row of a new version; the children have to be read from that
        // one, not from the row passed in.
        const auto open = row.ChangeState(VisibleState::Expanded, false);
        TreeNodeList children = open->Children();
        const TreePtr<TreeNode> description =
            open->CreateInstance({open->Content(), VisibleState::Description, 40, open->GlobalId, {}, open.get()});
        // The list gets a plain pointer, so the local description has to stay alive until
        // ChangeChildren is done. It goes to the front because the list shows children in this
        // order: "b+", "b?", "b1".
        children.insert(children.begin(), description.get());
        return Around(*open->ChangeChildren(children, false));
    }

    // Counts on through all tests of the run, so no test should expect a certain id from Row.
    static inline int _lastId = 0;
};

}  // namespace

TEST_F(TreeTest, RowsHangBelowTheOneTheyName) {
    struct Case {
        std::vector<std::string> rows;
        std::string shape;
    };
    // Parents are found whether they come before or after their children, and regardless of case
    // ("A" for "b<a"). A row that names itself or an unknown parent goes below the root. With
    // repeated names there can be more nodes than rows: p, x<p, x<q, q are four rows but five
    // nodes, and q stays without children. Rows that name each other in a circle still end up in a
    // finite tree.
    for (const Case& c :
         {Case{{}, ""}, Case{{"c<b", "b<a", "a"}, "(a(b(c)))"}, Case{{"a", "b<a", "c<b"}, "(a(b(c)))"},
          Case{{"A", "b<a"}, "(A(b))"}, Case{{"a<a", "b<nobody"}, "(a b)"},
          // The first row of a name hangs once for each row that has it; the others hang below the root.
          Case{{"p", "x<p", "x<q", "q"}, "(p(x x) q x)"}, Case{{"p", "x<p", "x", "y<x"}, "(p(x(y) x) x)"},
          Case{{"a<b", "b<a", "a<b", "b<a", "c<a"}, "(b(a(c) a) a b)"}}) {
        const TreePointer tree = Tree(c.rows);
        EXPECT_EQ(Shape(*tree->Root()), c.shape);
        // Called for the check inside it, that each row looks up to this root; the names are not
        // needed.
        Names(*tree);
    }
}

TEST_F(TreeTest, AStructureMayBeCalledLikeItsGroups) {
    Rows rows = RowsOf({"Venae", "Cor<Venae", "Cor<Cor", "Cor<Cor", "Atrium<Cor", "V.cava<Venae"});
    // The first three rows become mere headings, while the fourth, also "Cor<Cor", keeps its
    // structure. This happens before the loop because the indices no longer fit once the rows are
    // reversed.
    for (const std::size_t group : {0, 1, 2}) rows[group]->Content()->SetModelObjectId("");
    for (int order = 0; order < 2; ++order, std::ranges::reverse(rows)) {
        const VenousGroupTree tree(rows, true);
        // The structure Cor and Atrium both hang below the inner heading Cor, which itself hangs
        // below the outer one. Reversing the rows only swaps siblings; the nesting stays the same.
        const std::string inner = order == 0 ? "Cor(Cor Atrium)" : "Cor(Atrium Cor)";
        EXPECT_EQ(Shape(*tree.Root()),
                  order == 0 ? "(Venae(Cor(" + inner + ") V.cava))" : "(Venae(V.cava Cor(" + inner + ")))");
    }
}

TEST_F(TreeTest, NamesWithoutLatinAndRowsWithoutNames) {
    const auto named = std::make_shared<VenousObjectContent>();
    named->SetEnglish(" Deep Vein ");
    const auto nameless = std::make_shared<VenousObjectContent>();
    nameless->DbId = 42;
    // Matches " Deep Vein " although case and outer blanks differ, and although that row has only
    // an English name.
    nameless->Parent = "deep VEIN ";
    const auto blank = std::make_shared<VenousObjectContent>();
    blank->SetLatin("  ");
    const VenousGroupTree tree(
        {VenousTreeNode::Create(named), VenousTreeNode::Create(nameless), VenousTreeNode::Create(blank)}, true);
    ASSERT_EQ(tree.FlattenedList().size(), 3u);
    // Without any name the database id serves as the row's id. The root, which has no content at
    // all, falls back on its GlobalId below.
    EXPECT_EQ(tree.FlattenedList()[1]->GetId(), "42");
    EXPECT_EQ(tree.FlattenedList()[1]->Parent()->Content(), named);
    EXPECT_EQ(tree.FlattenedList()[2]->Content(), blank);
    EXPECT_EQ(tree.Root()->GetId(), tree.Root()->GlobalId);
    // A row takes only content of its own kind; anything else is refused when it is created, not
    // later on use.
    EXPECT_THROW(VenousTreeNode::Create(std::make_shared<ArterialObjectContent>()), std::bad_cast);
    const TreePtr<TreeNode> vein = VenousTreeNode::Create(named);
    const TreePtr<TreeNode> artery = ArterialTreeNode::Create(std::make_shared<ArterialObjectContent>());
    const auto heading = RelatedTreeNode::Create(named, VisibleState::Default, 100, {vein, artery});
    // A related row may hold children of different kinds. The flat subtree starts with the row
    // itself, so index 2 is the second child, and it is the same object as before: changing the
    // heading does not copy what is below it.
    EXPECT_EQ(heading->ChangeState(VisibleState::Expanded, true)->GetFlatSubtree()[2], artery);
}

TEST_F(TreeTest, SiblingsFollowTheirNumbers) {
    // Numbers are compared part by part as numbers, so 1.9 comes before 1.10, and both come before
    // the plain 1. "1..2" stays between the two rows numbered 1, just as they were given. Then
    // follow the texts that are no numbers, x and y, and last the rows without any, i and j, again
    // in the given order.
    EXPECT_THAT(Names(*Tree({"z 2", "i", "j", "b 1.10", "a 1.9", "c 1", "x x", "y y", "e 1..2", "d 1"})),
                ElementsAre("a", "b", "c", "e", "d", "z", "x", "y", "i", "j"));
    // The third argument lists the rows by name, ignoring case and numbers: by number B would be
    // first. C is sorted in with the others although it hangs below a.
    EXPECT_THAT(Names(VenousGroupTree(RowsOf({"B 1", "a 2", "C<a 1"}), true, true)), ElementsAre("a", "B", "C"));
    auto origin = std::make_shared<HierarchyIO>();
    origin->CustomHierarchy = "2";
    auto insertion = std::make_shared<HierarchyIO>();
    insertion->MuscleId = "m";
    insertion->CustomHierarchy = "1";
    const SkeletalPartsTree attachments({SkeletalPartsNode::Create(origin), SkeletalPartsNode::Create(insertion)}, true,
                                        false);
    // By number alone the insertion, 1, would stand before the origin, 2. With a MuscleId on the
    // insertion the origin stays first.
    EXPECT_EQ(attachments.FlattenedList()[0]->Content(), origin);
}

TEST_F(TreeTest, JointsHaveMarkedNumbers) {
    auto joint = std::make_shared<ConnectiveObjectContent>();
    joint->CustomHierarchy = "@ 1.2 @";
    const auto row = ConnectiveJointNode::Create(joint);
    // The marks and the blanks around the number are stripped for ordering; the raw text keeps
    // them, and the marked row counts as info.
    EXPECT_EQ(row->CustomHierarchy(), "1.2");
    EXPECT_EQ(row->RawCustomHierarchy(), "@ 1.2 @");
    EXPECT_TRUE(row->IsInfo());
}

TEST_F(TreeTest, WhatNobodyWouldReadHangsBelowTheRoot) {
    // One chain in which each row names the one before it, far longer than the depth a tree
    // allows.
    constexpr int Count = 20'000;
    std::vector<std::string> rows{"0"};
    for (int i = 1; i < Count; ++i) rows.push_back(engine::Format("{0}<{1}", i, i - 1));
    // The second round gives the rows from the deepest up, so that each child comes before its
    // parent.
    for (int order = 0; order < 2; ++order, std::ranges::reverse(rows)) {
        const TreePointer tree = Tree(rows);
        // No row is lost at the limit: what would hang deeper than 100 is moved up below the root.
        EXPECT_EQ(tree->FlattenedList().size(), std::size_t{Count});
        int deepest = 0;
        for (const auto& row : tree->FlattenedList()) deepest = std::max(deepest, row->Depth());
        EXPECT_EQ(deepest, 100);
    }
}

TEST_F(TreeTest, OnlyOpenGroupsAndDeepOnesAreListed) {
    const std::vector<std::string> rows{"a", "b<a", "c<b", "d<c", "e<d"};
    TreePointer tree = Tree(rows, false);
    EXPECT_THAT(Names(*tree), ElementsAre("a"));
    // Each step has to search the tree of the step before. Opening b from the first tree would
    // start from a version in which a is still closed.
    tree = Around(*Find(*tree, "a")->ChangeState(VisibleState::Expanded, false));
    tree = Around(*Find(*tree, "b")->ChangeState(VisibleState::Expanded, false));
    // c and d were not opened, yet d and e are listed: from the third level on a group counts as a
    // deeper one and shows its children anyway. Top rows have depth 1, so b has depth 2 and c has
    // 3.
    EXPECT_THAT(Names(*tree), ElementsAre("a+", "b+", "c", "d", "e"));
    EXPECT_EQ(Find(*tree, "a")->Depth(), 1);
    EXPECT_FALSE(Find(*tree, "b")->IsDeeperGroup());
    EXPECT_TRUE(Find(*tree, "c")->IsDeeperGroup());
}

TEST_F(TreeTest, AChangeMakesANewVersionAndLeavesTheOldOne) {
    const TreePointer old = Tree({"a", "b<a", "c<a"}, false);
    const TreePtr<VenousTreeNode> a = Find(*old, "a"), b = Find(*old, "b");
    // Replaces b and copies the rows above it up to a new root. The changed row gets a new
    // GlobalId, whereas the copied parent keeps its own, so it can be recognised across versions
    // although it is another object.
    const auto changed = b->ChangeState(VisibleState::Headline, false);
    EXPECT_NE(changed->GlobalId, b->GlobalId);
    EXPECT_EQ(changed->Parent()->GlobalId, a->GlobalId);
    EXPECT_NE(changed->Parent(), a.get());
    EXPECT_EQ(changed->TopRoot()->Children()[0], changed->Parent());
    // Looking down, the old version is untouched: its root still leads to the old a, and that to
    // the old b.
    EXPECT_EQ(old->Root()->Children()[0], a.get());
    EXPECT_EQ(a->Children()[0], b.get());
    // The row that both versions share looks up into the newest.
    EXPECT_EQ(Find(*old, "c")->Parent(), changed->Parent());
    EXPECT_EQ(changed->FindInTree(*changed), changed.get());

    // Two versions of one row must differ in equality and hash, or a table would take the changed
    // row for the old one.
    EXPECT_FALSE(changed->Equals(b.get()));
    EXPECT_NE(changed->GetHashCode(), b->GetHashCode());
}

TEST_F(TreeTest, AHeldRowKeepsItsTree) {
    TreePtr<VenousTreeNode> row;
    // Watches the content of the parent, which the test does not otherwise hold, to see when the
    // tree is released.
    std::weak_ptr<AbstractObjectContent> content;
    {
        const TreePointer tree = Tree({"a", "b<a"});
        content = Find(*tree, "a")->Content();
        row = Find(*tree, "b")->ChangeState(VisibleState::Expanded, false);
    }
    // The tree pointer is gone, but the row alone keeps everything above it alive.
    EXPECT_EQ(Shape(*row->TopRoot()), "(a(b))");
    row = nullptr;
    // Rows know both their parents and their children; this holds only if those links do not keep
    // each other alive in a circle.
    EXPECT_TRUE(content.expired());
}

TEST_F(TreeTest, RowsMoveToAnotherParent) {
    const TreePointer tree = Tree({"a", "b<a", "x<b", "c"});
    // ChangeParent takes the row out of its old place and returns it as it stands in the new
    // version. The next move has to start from that returned row.
    const auto moved = Find(*tree, "x")->ChangeParent(Find(*tree, "c").get(), true);
    EXPECT_EQ(Shape(*moved->TopRoot()), "(a(b) c(x))");
    // Also further up in its own branch.
    TreeNode& up = *moved->TopRoot()->Children()[0];
    const auto again = moved->ChangeParent(&up, true);
    EXPECT_EQ(Shape(*again->TopRoot()), "(a(b x) c)");
    // With the top root as the parent, x becomes a top row behind a and c.
    const auto top = again->ChangeParent(again->TopRoot(), true);
    EXPECT_EQ(Shape(*top->TopRoot()), "(a(b) c x)");
}

TEST_F(TreeTest, RowsOfPanelsOnlyLookUpToTheTree) {
    const TreePointer tree = Tree({"a", "b<a", "c<b"});
    const auto b = Find(*tree, "b");
    const auto copy = Row("copy");
    // The copy knows a as its parent, but a does not list the copy among its children.
    copy->SetParent(b->Parent());
    const auto changed = copy->ChangeChildren(b->Children(), true);
    // Depth and top root are found by going up, so they work for such a row. Its change does not
    // put it into the tree: the tree still shows b with c, while the copy shows c as its own
    // child.
    EXPECT_EQ(changed->Depth(), 2);
    EXPECT_EQ(Shape(*changed->TopRoot()), "(a(b(c)))");
    EXPECT_EQ(Shape(*changed), "copy(c)");
}

TEST_F(TreeTest, ATableExpandsAndCollapsesRowByRow) {
    const TreePointer closed = Tree({"a 1", "b 2", "b1<b 1", "b2<b 2", "c 3"}, false);
    const TreePointer open = Expand(*Find(*closed, "b"));
    EXPECT_THAT(Names(*open), ElementsAre("a", "b+", "b?", "b1", "b2", "c"));
    // Added rows are indices into the new list, removed ones into the old list. The opened row b
    // is in both, because its changed version is a different row; a and c are in neither.
    RowDelta delta = Helper::DeltaIndices(*closed, *open);
    EXPECT_THAT(delta.added, ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(delta.removed, ElementsAre(1));
    // Rows passed in the last two lists are left out of the result. Here the new b drops out of
    // the added ones, while the old b is still reported as removed.
    delta = Helper::DeltaIndices(*closed, *open, {}, {open->FlattenedList()[1]});
    EXPECT_THAT(delta.added, ElementsAre(2, 3, 4));
    EXPECT_THAT(delta.removed, ElementsAre(1));
    delta = Helper::DeltaIndices(*closed, *open, {open->FlattenedList()[2]}, {open->FlattenedList()[1]});
    EXPECT_THAT(delta.added, ElementsAre(3, 4));

    // The result names the rows a table has to touch: the description taken out, the open row in
    // its old version and the same row in its new one.
    const Helper::Collapsed collapsed = Helper::RemoveAllDescriptionsAndChangeStateToDefaultOut(open);
    EXPECT_THAT(Names(*collapsed.tree), ElementsAre("a", "b", "c"));
    EXPECT_EQ(collapsed.removedDescriptions, Rows{open->FlattenedList()[2]});
    EXPECT_EQ(collapsed.changedOld, Rows{open->FlattenedList()[1]});
    EXPECT_EQ(collapsed.changedNew, Rows{collapsed.tree->FlattenedList()[1]});
    // The old b+ at index 1 is among the changed rows and is left out; its description, b1 and b2
    // remain.
    EXPECT_THAT(Helper::DeltaIndices(*open, *collapsed.tree, {}, collapsed.changedOld).removed, ElementsAre(2, 3, 4));
    // With nothing open the same tree comes back, not an equal copy.
    EXPECT_EQ(Helper::RemoveAllDescriptionsAndChangeStateToDefaultOut(closed).tree, closed);
}

// Every row of the list is changed on top of the changes before it, though all rows are those of the first version.
TEST_F(TreeTest, NestedOpenRowsCollapseTogether) {
    TreePointer tree = Tree({"a", "b<a", "c<b", "d<c", "e", "f<e"}, false);
    // Each row is looked up in the newest tree, so the rows opened before it stay open.
    for (const char* name : {"a", "b", "c", "e"}) tree = Expand(*Find(*tree, name));
    EXPECT_THAT(Names(*tree), ElementsAre("a+", "a?", "b+", "b?", "c+", "c?", "d", "e+", "e?", "f"));
    const Helper::Collapsed collapsed = Helper::RemoveAllDescriptionsAndChangeStateToDefaultOut(tree);
    EXPECT_THAT(Names(*collapsed.tree), ElementsAre("a", "e"));
    // Collapsing hides rows but keeps them in the tree; only the four descriptions are gone.
    EXPECT_EQ(Shape(*collapsed.tree->Root()), "(a(b(c(d))) e(f))");
    EXPECT_EQ(collapsed.removedDescriptions.size(), 4u);
    // Only the rows that are still listed stay in their places.
    EXPECT_THAT(Helper::DeltaIndices(*tree, *collapsed.tree, {}, collapsed.changedOld).removed,
                ElementsAre(1, 2, 3, 4, 5, 6, 8, 9));
    // Also checks the rows that are no longer listed, such as b and c, which could have stayed
    // open unnoticed. Only the root, the one row without a parent, remains expanded.
    for (const auto& row : collapsed.tree->Root()->GetFlatSubtree())
        EXPECT_EQ(row->State, row->Parent() ? VisibleState::Default : VisibleState::Expanded);
}

// In a list sorted by name a row may stand before the one above it.
TEST_F(TreeTest, OpenRowsCollapseInAnyOrder) {
    TreePointer tree = Tree({"z", "b<z", "a<b", "x<a"}, false);
    for (const char* name : {"z", "b", "a"}) tree = Expand(*Find(*tree, name));
    const auto sorted = VenousGroupTree::CreateWithTopRootFrom<VenousGroupTree>(*tree->Root(), false, true);
    // Descriptions are not sorted on their own but stay behind their rows. Here a stands before b,
    // which is its parent.
    EXPECT_THAT(Names(*sorted), ElementsAre("a+", "a?", "b+", "b?", "x", "z+", "z?"));
    const Helper::Collapsed collapsed = Helper::RemoveAllDescriptionsAndChangeStateToDefaultOut(sorted);
    EXPECT_THAT(Names(*collapsed.tree), ElementsAre("z"));
    EXPECT_EQ(Shape(*collapsed.tree->Root()), "(z(b(a(x))))");
    EXPECT_EQ(collapsed.removedDescriptions.size(), 3u);
}

TEST_F(TreeTest, BranchesArePruned) {
    // Both b and a get a description, so the removal below has to reach further than the direct
    // children of a.
    TreePointer tree = Tree({"a", "b<a", "c<b", "d<a"}, false);
    tree = Expand(*Find(*tree, "b"));
    tree = Expand(*Find(*tree, "a"));
    auto pruned = Find(*tree, "a")->RemoveAllDescriptionChildren();
    EXPECT_EQ(Shape(*pruned->TopRoot()), "(a(b(c) d))");
    EXPECT_EQ(pruned->Children()[0]->State, VisibleState::Default);
    // The copied children have to look up to the copied b, not to the one that still had its
    // description.
    EXPECT_EQ(pruned->Children()[0]->Children()[0]->Parent(), pruned->Children()[0]);
    // One level of rows without a structure goes at a time.
    for (TreeNode* row : {pruned->Children()[0], pruned->Children()[0]->Children()[0]})
        row->Content()->SetModelObjectId("");
    // Only rows that are leaves at the start of the call go. First c goes, while b still has a
    // child; that leaves b as a leaf for the next call. d keeps its structure and stays.
    pruned = pruned->RemoveAllNotClickableLeaves();
    EXPECT_EQ(Shape(*pruned->TopRoot()), "(a(b d))");
    EXPECT_EQ(Shape(*pruned->RemoveAllNotClickableLeaves()->TopRoot()), "(a(d))");
}

TEST_F(TreeTest, ColouredPartsAreFoundByTheirColour) {
    const TreePointer tree = Tree({"femur 1", "x 2"});
    // A reference to the content inside the tree, so the colour set here is seen by the searches
    // below.
    auto& red = *Find(*tree, "femur")->ContentObject();
    red.SetColorHex("FF0000");
    VenousObjectContent sought;
    sought.SetModelObjectId("femur");
    // Once a row has a colour, the structure id alone no longer matches; the sought content needs
    // the same colour.
    EXPECT_EQ(tree->Find(sought, ContentUnitCompareType::EqualsModelObjectId), nullptr);
    sought.SetColorHex("FF0000");
    EXPECT_NE(tree->Find(sought, ContentUnitCompareType::EqualsModelObjectId), nullptr);
    // Comparing by content is stricter: a different object with the same id and colour is not
    // found, only the row's own content.
    EXPECT_EQ(tree->Find(sought, ContentUnitCompareType::EqualsContent), nullptr);
    EXPECT_NE(tree->Find(red, ContentUnitCompareType::EqualsContent), nullptr);
    // A row without a colour is still found by its id alone, even through an object that is no
    // content.
    EXPECT_EQ(tree->Find(FakeObject("x"), ContentUnitCompareType::EqualsModelObjectId)->Content()->Latin(), "x");
}

TEST_F(TreeTest, TheTreeOfAGroup) {
    Run("INSERT INTO content_venous (id, object_id, latin, main_group, sub_group, parent, visibility) VALUES "
        "(1, NULL, 'Veins', 'V', NULL, NULL, 7), (2, NULL, 'Deep', 'V', 'd', 'veins', 7), (3, 'x', 'X', 'V', 'd', "
        "'deep', 3), "
        "(4, 'y', 'Y', 'V', 'd', 'deep', 1), (5, 'z', 'Z', 'V', 's', 'veins', 7), (6, 'w', 'W', 'A', NULL, NULL, 7)");
    // Row 3 sets the groups for all the trees below: main group V and sub group d.
    const ContentPtr content = ContentWrapper::Instance().GetVenousContent().Get(3);
    const auto shape = [&](bool ignoreSubGroup, ListedIn visibility, bool checkIfSubgroup, bool addMainGroup) {
        const auto tree =
            VenousGroupTree::Empty().GetTree(content.get(), ignoreSubGroup, visibility, checkIfSubgroup, addMainGroup);
        return Shape(*tree->GetRoot());
    };
    // The whole main group; W belongs to another one and is left out.
    EXPECT_EQ(shape(true, ListedIn::None, false, false), "(Veins(Deep(X Y) Z))");
    // Only sub group d. Veins has no sub group, so Deep loses its parent and moves up to the top.
    EXPECT_EQ(shape(false, ListedIn::None, false, false), "(Deep(X Y))");
    // Learning drops Y, whose visibility is 1, and the sub group check drops Veins, so Deep and Z
    // both become top rows. With the main group added, as in the next line, Veins is back above
    // Deep.
    EXPECT_EQ(shape(true, ListedIn::Learning, true, false), "(Deep(X) Z)");
    EXPECT_EQ(shape(false, ListedIn::Learning, true, true), "(Veins(Deep(X)))");
    // The filter applies even to the row the tree is asked for.
    SexVisibility::SetFilter([](const AbstractObjectContent& row) { return row.DbId != 3; });
    EXPECT_EQ(shape(false, ListedIn::None, false, false), "(Deep(Y))");
    // The filter is shared by the whole program and would otherwise carry over into the tests that
    // follow.
    SexVisibility::SetFilter(nullptr);
    EXPECT_EQ(VenousGroupTree::Empty().GetTree(nullptr, true, ListedIn::None, false, false), nullptr);
    EXPECT_THAT(VenousGroupTree::Empty().GetFlattenList(), IsEmpty());
}

TEST_F(TreeTest, TreesOfBones) {
    Run("INSERT INTO skeletal_hierarchy_parts (id, object_id, parent, la, en_tabrelo, type, main_group, sub_group, "
        "visibility, "
        "external_objects) VALUES "
        "(1, '', NULL, 'Limbs', 'Limbs', 'parent', 'limbs', '', 0, NULL), "
        "(2, '', 'limbs', 'Leg', 'Leg', 'parent', 'limbs', 'leg', 0, NULL), "
        "(3, '', 'limbs', 'Arm', 'Arm', 'parent', 'limbs', 'arm', 0, NULL), "
        "(4, 'femur', 'leg', 'Femur', 'Thigh bone', 'bone', 'limbs', 'leg', 0, NULL), "
        "(5, 'humerus', 'arm', 'Humerus', 'Upper arm', 'bone', 'limbs', 'arm', 0, NULL), "
        "(6, 'femur', 'femur', 'Collum', 'Neck', 'surface', 'limbs', 'leg', 3, NULL), "
        "(7, 'femur', 'femur', 'Caput', 'Head', 'surface', 'limbs', 'leg', 1, NULL), "
        "(8, 'femur', 'femur', 'Foramen', 'Opening', 'foramen', 'limbs', 'leg', 2, 'foramen_1,foramen_2'), "
        "(9, 'humerus', 'humerus', 'Hiatus', 'Gap', 'foramen', 'limbs', 'arm', 0, 'hiatus')");
    // The suffix of a cloned object does not matter: it is found as femur.
    const FakeObject femur("femur_CLONED");
    const auto shape = [](const auto& tree) { return Shape(*tree->Root()); };
    // Trees of bones stop at the bones; the surfaces and openings that name femur as their parent
    // are left out. The flag widens the tree from the sub group to the whole main group.
    EXPECT_EQ(shape(SkeletalPartsTree::GetTreeForModelObject(femur, true)), "(Limbs(Leg(Femur) Arm(Humerus)))");
    EXPECT_EQ(shape(SkeletalPartsTree::GetTreeForModelObject(femur, false)), "(Leg(Femur))");
    EXPECT_EQ(shape(SkeletalPartsTree::GetPartsTree(femur, SkeletalPartsTree::CoverType::Surface)), "(Caput Collum)");

    const auto parts = [&](SkeletalPartsTree::CoverType type, Visibility visibility) {
        std::vector<int> ids;
        for (const SkeletalPartPtr& part : SkeletalPartsTree::GetSkeletalParts(femur, type, visibility))
            ids.push_back(part->PartId());
        return ids;
    };
    using CoverType = SkeletalPartsTree::CoverType;
    // The order depends on what is asked for: surfaces come as 7, 6, but the list of all parts as
    // 6, 7. Learning leaves out the opening, 8, and the landmarks combine it with surface 7. The
    // bone itself, 4, is in none of them.
    EXPECT_THAT(parts(CoverType::Surface, Visibility::None), ElementsAre(7, 6));
    EXPECT_THAT(parts(CoverType::All, Visibility::Learning), ElementsAre(6, 7));
    EXPECT_THAT(parts(CoverType::Landmark, Visibility::Landmark), ElementsAre(7, 8));

    const SkeletalHierarchy& skeleton = HierarchyWrapper::Instance().GetSkeletalHierarchy();
    EXPECT_EQ(skeleton.GetMainGroups().size() + skeleton.GetSubGroups().size(), 3u);
    const SkeletalPartPtr leg = skeleton.GetSubGroups()[0];
    // Walks down all levels and keeps duplicates: row 4 and its parts 6, 7 and 8 share the id
    // femur. The heading has no object id and gives its name instead.
    EXPECT_THAT(SkeletalPartsTree::GetAllModelsInHierarchy(*leg),
                ElementsAre("leg", "femur", "femur", "femur", "femur"));
    FakeBody body;
    body.objects = {"femur"};
    // The body has a single femur, but it counts once for each of the four rows that refer to it.
    EXPECT_EQ(leg->GetChildrenModelObjects(body).size(), 4u);

    const std::vector<std::shared_ptr<IModelObject>> bones{std::make_shared<FakeObject>("humerus"),
                                                           std::make_shared<FakeObject>("femur")};
    // "Foramen 2" matches "foramen_2" among the external objects of row 8, whatever the case or
    // separator. That row names femur, so the second bone is the owner, not simply the first of
    // the list.
    const auto owner = SkeletalPartHierarchy::GetParentAndRelatedSkeletalPart(FakeObject("Foramen 2"), bones);
    EXPECT_EQ(owner.foundParent, bones[1]);
    EXPECT_EQ(owner.relatedPart->PartId(), 8);
    const std::vector<std::shared_ptr<IModelObject>> pair{bones[1], std::make_shared<FakeObject>("femur_CLONED")};
    // When both bones fit the row, the number at the end of the name chooses between them: 1 takes
    // the first, 2 the second.
    for (const std::size_t side : {0, 1}) {
        const FakeObject foramen("foramen " + engine::ToText(side + 1));
        EXPECT_EQ(SkeletalPartHierarchy::GetParentAndRelatedSkeletalPart(foramen, pair).foundParent, pair[side]);
    }
    // The rows of hidden areas are not searched.
    EXPECT_EQ(SkeletalPartHierarchy::GetParentAndRelatedSkeletalPart(FakeObject("hiatus"), bones).relatedPart, nullptr);
    EXPECT_THAT(SkeletalPartsTree::GetSkeletalPartsForTree(FakeObject("ulna"), true), IsEmpty());
    // The name fits, but an object of another body system gets no bones.
    EXPECT_THAT(SkeletalPartsTree::GetSkeletalPartsForTree(FakeObject("femur", BodySystemsType::Venous), true),
                IsEmpty());
}

TEST_F(TreeTest, HeadlinesOfBonesReactAgainOnceChanged) {
    const auto headline = SkeletalPartsNode::Create(std::make_shared<HierarchyIO>());
    headline->SetClickable(false);
    const SkeletalPartsTree tree({headline}, true, false);
    EXPECT_FALSE(tree.FlattenedList()[0]->Clickable());
    // The flag belongs to one version of the row: the row in the tree stays unclickable, while the
    // changed one starts out clickable again.
    EXPECT_TRUE(tree.FlattenedList()[0]->ChangeState(VisibleState::Expanded, true)->Clickable());
}
