// The rows of tree tables: what is listed after each change, and which places the table is told to move.
#include <gmock/gmock.h>

#include "common/LocalizationManager.h"
#include "content/trees/GroupTrees.h"
#include "content/trees/SkeletalPartsTree.h"
#include "pages/trees/TableModelHelper.h"
#include "pages/trees/TableNodeCellView.h"
#include "support/TestWorld.h"

using namespace atlas;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Replaces real layout by ten units for each character, whatever the width, so that expected sizes
// can be worked out by hand.
struct MeasuringCell : TableNodeCellView {
    float GetDescriptionHeight(std::string_view text, float) override {
        return 10.0f * static_cast<float>(text.size());
    }
};

struct TableModelTest : TestWorld {
    // a { a1 { a11 { a111 } } a2 }  b { b1 }  c
    TableModelTest() {
        // These contents come from no database, so the texts must not be sought in one. The
        // provider is static and outlives the test.
        LocalizationManager::SetContentProvider({});
        // The parent is the name without its last character: "a11" hangs below "a1", and "a" gets
        // an empty parent, which makes it a root.
        for (const std::string name : {"a", "a1", "a11", "a111", "a2", "b", "b1", "c"})
            veins.push_back(Make<VenousObjectContent>(name, name.substr(0, name.size() - 1)));
    }

    template <class Content>
    static std::shared_ptr<Content> Make(const std::string& name, const std::string& parent = "") {
        auto content = std::make_shared<Content>();
        content->SetLatin(name);
        content->SetEnglish(name);
        content->SetModelObjectId(name);
        content->Parent = parent;
        return content;
    }
    ContentPtr Vein(const std::string& name) const {
        for (const ContentPtr& vein : veins)
            if (vein->Latin() == name) return vein;
        // A name outside the list gives a content that no tree holds, as the "unknown" selection
        // needs.
        return Make<VenousObjectContent>(name);
    }
    // Open rows end in "+", descriptions in "?".
    static std::string Listed(const TableModel& model) {
        std::string text;
        for (int index = 0; index < model.Count(); ++index) {
            const TreeNode& row = model.RowAt(index);
            // The state serves as the index, so its values must remain 0 for a closed row, 1 for
            // an open one and 2 for a description.
            text += (index ? " " : "") + row.Content()->Latin() + std::array{"", "+", "?"}[static_cast<int>(row.State)];
        }
        return text;
    }

    ContentList veins;
    TableModelHelper<VenousGroupTree, VenousTreeNode> model;
};

TEST_F(TableModelTest, OpensTheBranchDownToTheSelectedRow) {
    const std::pair<std::string, std::string> cases[] = {
        {"c", "a b c"},       {"a", "a b c"},
        {"b1", "a b+ b1 c"},  {"a11", "a+ a1+ a11 a111 a2 b c"},  // a group of the third level is always open
        {"unknown", "a b c"},
    };
    for (const auto& [selected, listed] : cases) {
        // The same model is set up again for each case, so rows opened for the last selection must
        // not stay open. Only the rows above the selected one open: "b1" opens b, but selecting
        // "a" leaves a closed.
        model.Setup(40, veins, false, Vein(selected).get(), false);
        EXPECT_EQ(Listed(model), listed) << selected;
        EXPECT_EQ(model.RowAt(0).CellSize, 40);
    }
}

TEST_F(TableModelTest, KeepsItsRowsWithoutContentsAndListsAllReadyOnes) {
    model.Setup(model.SetupModel(40, veins), false, nullptr, false);
    EXPECT_EQ(model.Count(), 8);
    // No list keeps the rows as they are, whereas the empty list below clears them.
    model.Setup(40, std::nullopt, false, nullptr, false);
    EXPECT_EQ(model.Count(), 8);
    model.Setup(40, ContentList(), false, nullptr, false);
    EXPECT_EQ(model.Count(), 0);
}

TEST_F(TableModelTest, TellsThePlacesOfTheRowsThatComeAndGo) {
    const struct {
        bool opens;
        std::string row;
        std::set<int> places;
        std::string listed;
    } steps[] = {
        {true, "b", {2}, "a b+ b1 c"},
        {true, "a", {1, 2}, "a+ a1 a2 b+ b1 c"},
        {true, "a1", {2, 3}, "a+ a1+ a11 a111 a2 b+ b1 c"},
        {false, "a", {1, 2, 3, 4}, "a b+ b1 c"},
        {true, "a", {1, 2, 3, 4}, "a+ a1+ a11 a111 a2 b+ b1 c"},
        {false, "b", {6}, "a+ a1+ a11 a111 a2 b c"},
        {true, "c", {}, "a+ a1+ a11 a111 a2 b c+"},
    };
    model.Setup(40, veins, false, nullptr, false);
    // The steps build on each other. Places of opened rows count in the new list, those of closed
    // rows in the old one. Closing "a" takes away places 1 to 4, and since a1 remembers that it
    // was open, opening "a" again brings back all four. A row without children, like c, changes
    // its state but moves nothing.
    for (const auto& step : steps) {
        TreeNode& row = *model.FindRow(*Vein(step.row));
        EXPECT_EQ(step.opens ? model.ExpandDescription(nullptr, row, false, false) : model.Compress(row, false),
                  step.places)
            << step.listed;
        EXPECT_EQ(Listed(model), step.listed);
    }
}

TEST_F(TableModelTest, ADescriptionFollowsItsRowUntilAllAreClosed) {
    ContentList parts;
    for (const std::string name : {"neck", "head", "shaft"}) {
        const auto part = Make<SkeletalPartHierarchy>(name);
        part->DbId = static_cast<int>(parts.size()) + 1;
        if (name != "shaft") part->SetText(ContentText::PartDescription, "text");
        parts.push_back(part);
    }
    TableModelHelper<SkeletalPartsTree, SkeletalPartsNode> bone;
    MeasuringCell cell;
    bone.Setup(56, parts, true, nullptr, true);
    EXPECT_THAT(bone.RemoveAllDescriptionsAndChangeStateToDefault(), IsEmpty());

    // The rows are listed as head, neck, shaft and not as they were added, so neck is at 1 and its
    // description at 2. The shaft has no text: it opens, but no place is reported.
    EXPECT_THAT(bone.ExpandDescription(&cell, *bone.FindByContent(*parts[0]), true, true), ElementsAre(2));
    EXPECT_THAT(bone.ExpandDescription(&cell, *bone.FindByContent(*parts[2]), true, true), IsEmpty());
    EXPECT_EQ(Listed(bone), "head neck+ neck? shaft+");
    // Four letters of "text" at ten units each.
    EXPECT_EQ(bone.RowAt(2).CellSize, 40);

    // Only the description's place is reported, though the shaft was open too and is closed with
    // it.
    EXPECT_THAT(bone.RemoveAllDescriptionsAndChangeStateToDefault(), ElementsAre(2));
    EXPECT_EQ(Listed(bone), "head neck shaft");
}

}  // namespace
