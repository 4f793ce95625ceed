/*
 * Exercises the learning rows from their texts up to the drawn cells. Descriptions are split into
 * paragraphs, contents are classed as groups or subgroups, lists are built for a structure, and
 * cells are rendered and measured. Contents come from the fixture's database rows or are filled by
 * hand; most are then wrapped in a tree node and a row model before a cell sees them. Some tests
 * change shared contents or the current language, so their later expectations rest on the earlier
 * steps.
 */
#include "RowsWorld.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/io/Resources.h"
#include "engine/scene/NodeTemplate.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "pages/rows/LearningRows.h"
#include "pages/rows/SystemCells.h"

using namespace atlas;
using namespace atlas::LearningRows;
using engine::Node;
using LearningHelper::CreateLearningCellModel;
using testing::ElementsAre;
using enum AbstractObjectContent::CellTypeEnum;

namespace {

struct RowsTest : RowsWorld {
    // The template is made without a parent, and the cell has to sit on its root node, because Get
    // is asked there and not on a child.
    template <class Cell = LearningCell>
    static Cell& CellOf(const std::string& name) {
        Node* node = engine::Resources::Load<engine::NodeTemplate>("templates/" + name)->Make(nullptr);
        return *node->Get<Cell>();
    }
    static LearningCellModelPtr RowOf(const ContentPtr& content, RowFlags flags = {}) {
        return CreateLearningCellModel(CreateTreeNode(content), std::move(flags));
    }
    static std::string TextAt(const LearningCell& cell, std::string_view path) {
        return cell.GetNode()->Find(path)->Get<engine::Label>()->Text();
    }
    // Finds the row system through the structure's texts, builds the learning tree and flattens it
    // to names. A leading "o " marks an overview row and a trailing "!" a highlighted one, so "o
    // Rectus!" is both.
    static std::vector<std::string> LearningList(const std::string& id) {
        const ModelObjectPtr structure = Find(id);
        const RowSystem& system = *RowSystemOf(structure->Texts().get());
        std::vector<std::string> names;
        for (const auto& row :
             GetCellModels(system, GetLearningTree(system, *structure->Texts(), *structure).get(), {id}))
            names.push_back((row->IsOverview ? "o " : "") + row->Content()->GetName() +
                            (row->IsHighlighted ? "!" : ""));
        return names;
    }
};

// --- texts ---

TEST_F(RowsTest, DashLinesBecomeParagraphs) {
    // A lone "-only" stays as it is; a later line has to begin with a dash before the text is
    // split. Then even an undashed first line becomes a paragraph, and an undashed later one, such
    // as "more", stays inside the paragraph above it. Spaces around a dash are dropped.
    for (const auto& [text, decorated] : {std::pair("", ""),
                                          {" one \n two ", " one \n two "},
                                          {"-only", "-only"},
                                          {"-a\n - b\n-c", "-[a]\n-[b]\n-[c]\n"},
                                          {"first\n-a\nmore", "-[first]\n-[a\nmore]\n"}})
        EXPECT_EQ(DecorateDescription(text, "[{0}]", true), decorated);
}

TEST_F(RowsTest, EachSystemLaysOutItsOwnDescriptions) {
    const LearningCell &veins = *Node::CreateRect("Veins")->Add<LearningVenousCell>(),
                       &organs = CellOf("pages/urogenital-cell");
    const LearningCell& muscles = CellOf("pages/muscle-cell");
    // The origin is set by hand so that one case has both dashed lines and an attachment.
    const auto muscle = Made<MuscularObjectContent>("", "a\n-b");
    muscle->SetText(ContentText::Origin, "Hip");
    const struct {
        const LearningCell& cell;
        ContentPtr content;
        bool useFulltext;
        const char* expected;
    } cases[] = {
        {veins, Made<VenousObjectContent>("", "- a\n\n-b\nlast"), true,
         "<indent=20px>a</indent>\n<indent=20px>b</indent>\n<indent=20px>last</indent>"},
        {veins, Made<VenousObjectContent>("", "a\n-b\n"), true, "a\n-b"},
        {veins, Made<ArterialObjectContent>("", "a"), true, ""},
        {organs, Made<UrogenitalObjectContent>("", "a"), true, "a\n<color=#00000000>a</color>"},
        {organs, Made<UrogenitalObjectContent>(""), true, ""},
        {muscles, Find("m. rectus")->Texts(), true, "Straight.\n\nOrigin |Hip|0.1"},
        {muscles, Find("m. sartorius")->Texts(), false, "O |Spine|0.1"},
        {muscles, Made<MuscularObjectContent>("", "a\n-b"), true, "-[a] \n-[b] \n"},
        {muscles, muscle, false, "[a]\n[b\n\nO |Hip|0.1]\n"},
        {muscles, nullptr, true, ""},
    };
    // The first format takes an attachment's heading, text and a third value; the second wraps a
    // paragraph. Full text uses the long heading "Origin", the other the short "O". The attachment
    // is appended before the split, so in the short text of the handmade muscle it lands inside
    // the last bracket, after "b". Contents of another system, like the arterial one in the venous
    // cell, give an empty text, as null does.
    for (const auto& [cell, content, useFulltext, expected] : cases)
        EXPECT_EQ(cell.GetDescription(content.get(), "{0}|{1}|{2}", "[{0}] ", useFulltext), expected);
}

// --- rows ---

TEST_F(RowsTest, KindsOfRows) {
    const struct {
        const char *key, *id, *general;
        bool isGroup, isSubGroup, isSubGroupWhateverItsId;
    } joints[] = {
        {"", "", "", true, false, false},       {"12", "", "text", true, true, true},
        {"1.2", "", "text", false, true, true}, {"2", "x", "", false, false, true},
        {"1.2", "x", "", false, false, false},
    };
    // The kinds overlap: key "12" without an id is a group and a subgroup at once, while an empty
    // key makes only a group. The flag changes the answer in one case, key "2" with id "x", which
    // is a subgroup only when the id is disregarded.
    for (const auto& joint : joints) {
        SCOPED_TRACE(std::string(joint.key) + joint.id);
        const auto content = Made<ConnectiveObjectContent>("", "", joint.key);
        content->SetModelObjectId(joint.id);
        content->SetGeneralDescription(joint.general);
        EXPECT_EQ(RowKinds::IsGroup(content.get()), joint.isGroup);
        EXPECT_EQ(RowKinds::IsSubGroup(content.get(), false), joint.isSubGroup);
        EXPECT_EQ(RowKinds::IsSubGroup(content.get(), true), joint.isSubGroupWhateverItsId);
    }
}

TEST_F(RowsTest, ARowStandsForTheFirstStructureThatItNames) {
    for (const auto& [ids, structure] :
         {std::pair(" femur , dens", Find("femur")), {",dens", nullptr}, {"", nullptr}}) {
        // Ids are separated by commas and trimmed. Only the first counts: ",dens" begins with an
        // empty one and gives null instead of moving on to dens.
        const auto content = Made<VenousObjectContent>("");
        content->SetModelObjectId(ids);
        EXPECT_EQ(RowOf(content)->ModelObject, structure) << ids;
    }
}

TEST_F(RowsTest, LearningListsOfMusclesHaveAnOverviewAndThoseOfJointsHeadings) {
    // "Muscles", "Description" and "Notes" are headings from the localization rows, not contents.
    // In the joint's list Band stands twice although the database holds it once.
    EXPECT_THAT(LearningList("m. rectus"), ElementsAre("Limb", "o Muscles", "o Front", "o Rectus!", "o Tailor",
                                                       "o Description", "Front", "Rectus!", "Tailor", "Notes"));
    EXPECT_THAT(LearningList("capsula"), ElementsAre("Hip", "Capsule!", "Band", "Band"));
}

TEST_F(RowsTest, NotesBeginWithThoseOfTheGroupsThatAreAskedFor) {
    IContent& muscles = ContentWrapper::Instance().GetMuscularContent();
    muscles.Get(1)->SetClinicalNotes("Main.");
    muscles.Get(2)->SetClinicalNotes("Sub.");
    // The tags ask for the notes of the groups: row 3 brings "Sub." and row 4 brings "Main.". The
    // main group still comes first, whichever row asks for it, and the rows' own notes follow.
    muscles.Get(3)->Tags = {"subgroup_desc"};
    muscles.Get(4)->Tags = {"maingroup_desc"};
    const Nodes nodes{CreateTreeNode(muscles.Get(3)), CreateTreeNode(muscles.Get(4))};
    EXPECT_EQ(CreateClinicalNotesContent(nodes, true)->EnglishDescription(), "Main.\n\nSub.\n\nTears.\n\nLong.\n\n");
    EXPECT_EQ(CreateClinicalNotesContent(nodes, false)->EnglishDescription(), "Tears.\n\nLong.\n\n");
    EXPECT_EQ(CreateGeneralDescriptionCellModel(nodes, true), nullptr);
    // Changing row 3 alone loses both group notes, even "Main.", which row 4 asks for with its
    // main group unchanged. The rows' own notes remain.
    muscles.Get(3)->MainGroup = "Nowhere";
    EXPECT_EQ(CreateClinicalNotesContent(nodes, true)->EnglishDescription(), "Tears.\n\nLong.\n\n");
}

// --- cells ---

TEST_F(RowsTest, TheRowChoosesItsDesignBeforeItsNodeAndThatBeforeItsContent) {
    LearningCell& cell = CellOf("pages/joint-cell");
    // A type that settles nothing is passed over: Type7 on the row leaves the choice to the node's
    // SubGroup, and Type8 on the content ends at the plain "Object".
    const struct {
        CellTypeEnum row, node, content;
        const char* design;
    } cases[] = {{Type5, SubGroup, Group, "Type5"},
                 {Type7, SubGroup, Group, "SubGroup"},
                 {Unknown, Unknown, Group, "Group"},
                 {Unknown, Unknown, Type8, "Object"}};
    for (const auto& [ofRow, ofNode, ofContent, design] : cases) {
        const LearningCellModelPtr row = RowOf(Made<ConnectiveObjectContent>("Hip"), {.CellType = ofRow});
        row->TreeNode->OverrideCellType = ofNode;
        row->Content()->CellType = ofContent;
        cell.Render(row, 0);
        // One cell serves all cases, so each render must also switch off the design of the case
        // before.
        for (const Node* child : cell.GetNode()->Children()) EXPECT_EQ(child->ActiveSelf(), child->Name() == design);
    }
}

TEST_F(RowsTest, HeightsAreMeasuredAnewForAnotherWidthOrLanguage) {
    LearningCell& cell = CellOf("pages/muscle-cell");
    const LearningCellModelPtr row = RowOf(Find("m. rectus")->Texts());
    const float wide = cell.GetDescriptionHeight(row, true);
    EXPECT_EQ(cell.GetHeadingCurrentHeight(row, true), 56);
    // Another row model of the same content finds the heights already cached, highlighted or not.
    // An overview row does not share them.
    EXPECT_TRUE(cell.HasHeightValuesCached(RowOf(Find("m. rectus")->Texts(), {.IsHighlighted = true})));
    EXPECT_FALSE(cell.HasHeightValuesCached(RowOf(Find("m. rectus")->Texts(), {.IsOverview = true})));
    LocalizationManager::Instance().SetCurrentLanguage(2);
    EXPECT_FALSE(cell.HasHeightValuesCached(row));
    // Measuring in the new language fills the cache again, so that the next call can differ only
    // through the width. At 70 the text wraps into more lines and grows taller.
    cell.GetDescriptionHeight(row, true);
    cell.GetNode()->Rect()->SetWidth(70);
    EXPECT_GT(cell.GetDescriptionHeight(row, true), wide);
}

TEST_F(RowsTest, ABonesRowDoesNotInheritTheHeightOrTheColourOfTheRowBefore) {
    LearningCell& cell = CellOf("pages/bone-cell");
    // The bar shows the colour by its width: 4 with one, 0 without. Nothing is rendered here, so
    // asking for the heading's height must itself fill the cell.
    const auto bar = [&] { return cell.GetNode()->Find("Object/Heading/Bar")->Rect()->Width(); };
    const auto tall = Made<SkeletalPartHierarchy>("a\nb\nc\nd\ne", "", "1.1");
    tall->SetColorHex("FF0000");
    EXPECT_GT(cell.GetHeadingCurrentHeight(RowOf(tall), true), 90);
    EXPECT_EQ(bar(), 4);

    const auto plain = Made<SkeletalPartHierarchy>("Neck", "", "1.2");
    // The "@2" after the Latin name must not reach the headline.
    plain->SetLatin("Collum @2");
    EXPECT_EQ(cell.GetHeadingCurrentHeight(RowOf(plain, {.IsToggle = true}), true), 52);
    EXPECT_EQ(TextAt(cell, "Object/Heading/Headline"), "Neck<style=row_latin>Collum</style>");
    EXPECT_EQ(bar(), 0);
    EXPECT_TRUE(cell.GetNode()->Find("Object/Heading/Down")->ActiveSelf());
}

TEST_F(RowsTest, TheToggleOfARelatedGroupShowsWhatItsOwnerHasDecided) {
    auto& cell = CellOf<RelatedCell>("parts/related-cell");
    const auto row = RowOf(Made<VenousObjectContent>("Veins"), {.IsHighlighted = true, .CellType = Group});
    // The click hands the cell's index, 3, to the owner's callback, which alone writes Toggled.
    // The cell then reads the row again, so the arrow turns without another render.
    cell.Render(row, 3, [&](int index) { row->Toggled = index == 3; }, {}, {});
    EXPECT_EQ(TextAt(cell, "Heading/Toggle/Arrow"), "<");
    EXPECT_TRUE(cell.GetNode()->Find("Heading/All")->ActiveSelf());
    cell.GetNode()->Find("Heading/Toggle")->Get<engine::Button>()->OnClick.Raise();
    EXPECT_EQ(TextAt(cell, "Heading/Toggle/Arrow"), ";");
}

}  // namespace
