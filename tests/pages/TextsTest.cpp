/*
 * Checks the rich texts that are composed for structures. Brief texts list the group around a
 * structure; learning texts go through a tree and put an anchor before each entry. A label then
 * lays the learning text out, and the places of the entries are read back from those anchors.
 * Contents come from the fixture's rows or are made by hand where the exact depth matters.
 */
#include "RowsWorld.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "pages/rows/RowSystems.h"
#include "pages/texts/BriefContentBuilder.h"
#include "pages/texts/LearningTexts.h"

using namespace atlas;
using enum BodySystemsType;
using testing::Contains;
using testing::HasSubstr;

namespace {

using TextsTest = RowsWorld;

TEST_F(TextsTest, AGroupTreeIsNarrowedToItsSubGroup) {
    const struct {
        const char* mainGroup;
        engine::OptionalText subGroup;
        std::size_t rows;
    } cases[] = {{"Limb", {}, 4}, {"Limb", "Front", 3}, {"Limb", "front", 0},
                 {"Limb", "", 0}, {"", {}, 0},          {"Arm", {}, 0}};
    // A missing subgroup means the whole main group, four rows, but an empty one is a name that
    // matches nothing. Names are compared with their case, so "front" fails too. Where nothing
    // matches, the result is null and not an empty tree.
    for (const auto& [mainGroup, subGroup, rows] : cases) {
        const auto tree = BriefMuscularContentBuilder::GetGroupTree(mainGroup, subGroup, true);
        ASSERT_EQ(tree != nullptr, rows > 0) << mainGroup << "/" << subGroup.value_or("none");
        if (tree) EXPECT_EQ(tree->FlattenedList().size(), rows);
    }
    EXPECT_EQ(BriefMuscularContentBuilder::GetGroupTree(*Find("femur"), true), nullptr);
}

TEST_F(TextsTest, ListsTheGroupOfAStructure) {
    // The muscle's text stops at its subgroup and goes on with the muscle's own description and
    // origin, so Tailor does not appear. The joint's text below lists all rows of the joint.
    EXPECT_EQ(BriefContentBuilder::GetContentText(Muscular, *Find("m. rectus")),
              "<b>LIMB</b>\n2     <b>1.1 Front</b>\n        <i>Anterior</i>\n        Before.\n"
              "<br><br>Straight.<b>Origin</b>\nHip\n\n");
    EXPECT_EQ(BriefContentBuilder::GetContentText(Connective, *Find("capsula")),
              "<b>HIP</b>\n    <b>1.1 Capsule</b>\n        <i>Capsula</i>\n        Tight.\n"
              "  <b>2 Band</b>\n    <i>Ligamentum</i>\n");
    for (const auto& [system, error] : {std::pair(Venous, "there is no venous object content for: femur"),
                                        std::pair(Arterial, "there is no object content for: femur")}) {
        // The message takes the place of the text and is logged as an error as well. The two
        // systems word it differently.
        EXPECT_EQ(BriefContentBuilder::GetContentText(system, *Find("femur")), error);
        EXPECT_THAT(Logged(engine::LogLevel::Error), Contains(HasSubstr(error)));
    }
}

TEST_F(TextsTest, NotesOfABoneComeFirstInItsBriefAndLastInItsLearningText) {
    const auto part = Made<SkeletalPartHierarchy>("Neck", "Thin.");
    EXPECT_EQ(BriefSkeletalContentBuilder::GetSkeletalContentText(part.get(), "[{0}]"), "Thin.");

    const ModelObjectPtr femur = Find("femur");
    femur->Texts()->SetClinicalNotes("Breaks.");
    femur->Texts()->SetGeneralDescription("Long.");
    // The format wraps the headings only, here "Notes" and "Bones" from the localization rows. The
    // learning text has headings of its own.
    EXPECT_EQ(BriefSkeletalContentBuilder::GetSkeletalContentText(*femur, "[{0}]"), "[Notes]Breaks.[Bones]Long.");
    EXPECT_THAT(LearningTexts::GetContentText_Pro(Skeletal, *femur, {20, 30}).Text,
                HasSubstr("<b>General Description</b>\nLong.\n\n<b>Clinical Notes</b>\nBreaks."));
}

struct LearningTextsTest : RowsWorld {
    // A title, a heading, and three entries, of which the second stands below the first.
    static LearningTextModel Veins(std::string description) {
        ContentList rows;
        // Depth follows from the parents: A is the title, B the heading, C and E are entries below
        // it, and D is an entry below C. Parents are matched by Latin name, which is why it is set
        // too.
        for (const auto& [name, parent] : {std::pair("A", ""), {"B", "A"}, {"C", "B"}, {"D", "C"}, {"E", "B"}}) {
            rows.push_back(Made<VenousObjectContent>(name, "", std::to_string(rows.size() + 1)));
            rows.back()->SetLatin(name);
            rows.back()->Parent = parent;
        }
        rows[2]->SetEnglishDescription(std::move(description));
        return LearningTexts::GetContentText_Pro(*RowSystemOf(Venous)->makeTree(rows, true), {20, 30});
    }
};

TEST_F(LearningTextsTest, EntriesAreIndentedByTheirDepthAndTheirLinesGetBullets) {
    const LearningTextModel model = Veins("- one \n –two\nthree\n");
    // At size 0% the signs take part in the layout without being seen.
    const std::string anchor = "\n<size=0%>@@@@@</size>\n";
    std::string lines;
    // Hyphen, en dash and the spaces around them are removed, and "three" gets a bullet without
    // having had a dash. The final line break leaves an empty fourth line, which keeps its indents
    // but has no bullet.
    for (const std::string line : {"one", "two", "three", ""})
        lines += "\n<indent=35>" + std::string(line.empty() ? "" : "•") + "</indent><indent=45>" + line + "</indent>";
    // With {20, 30}, D stands one level below C and moves from 5 to 25, while the bullets of C
    // stand 30 further in, at 35.
    EXPECT_EQ(model.Text,
              "\n</indent><size=170%><#119999><align=\"center\"><b>A</b>\n<i>A</i></align></color></size>"
              "\n</indent>\n<size=130%><#334499><b>B</b>\n<i>B</i></color></size>" +
                  anchor + "<indent=5><b>3 C</b> <i>C</i>" + lines + "<line-height=30>\n</line-height>" + anchor +
                  "<indent=25><b>4 D</b> <i>D</i>" + anchor + "</indent><indent=5><b>5 E</b> <i>E</i>");
    EXPECT_EQ(model.ListNodes.size(), 3u);
    EXPECT_EQ(LearningTexts::GetContentText_Pro(Venous, *Find("m. rectus"), {20, 30}).Text, "");
}

TEST_F(LearningTextsTest, AnchorsAreFoundAgainInTheLaidOutText) {
    auto* label = engine::Node::CreateRect("Text")->Add<engine::Label>();
    label->GetNode()->Rect()->SetSizeDelta({300, 100});
    label->SetRich(true);
    // The signs inside the second line must not count as an anchor, since they do not stand alone
    // on their line.
    label->SetText(Veins("one\ntwo @@@@@\nthree").Text);
    const std::vector<LearningTextNode> places = TextPositionCalc::FindPositions(*label);
    // Three anchors, one before each entry, enclose two stretches: C and D.
    ASSERT_EQ(places.size(), 2u);
    EXPECT_EQ(places[0].EndPositionY, places[1].StartPositionY);
    // Positions fall on the way down, so a start is greater than its end.
    EXPECT_GT(places[1].StartPositionY, places[1].EndPositionY);
    EXPECT_GT(places[0].StartPositionY - places[0].EndPositionY,
              3 * (places[1].StartPositionY - places[1].EndPositionY));
}

}  // namespace
