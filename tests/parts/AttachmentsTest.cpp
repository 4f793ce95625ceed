/*
 * Opens the attachments of a bone or a muscle and checks how the rows of the table govern the
 * looks of the structures in the scene. The helpers find a row by the id of its bone or muscle and
 * read whether a structure takes taps. The tests press rows, show another structure or end the
 * isolation, and compare selection type, visibility and taps, so that what was faded or hidden is
 * also seen to come back.
 */
#include "parts/Attachments.h"

#include "common/LocalizationManager.h"
#include "support/AreaPages.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

struct AttachmentsTest : WithAreaPages {
    // The cast to a reference throws std::bad_cast for a part of another kind, so a test on the
    // wrong table stops here.
    static const HierarchyIO& Row(const Part& part) { return dynamic_cast<const HierarchyIO&>(*part); }
    // The first match wins: in a muscle's table the bone id tells the rows apart, in a bone's
    // table the muscle id.
    static Part RowOf(std::string_view id) {
        for (const Part& part : Table().Parts())
            if (Row(part).MuscleId == id || Row(part).BoneId == id) return part;
        throw std::runtime_error("No row names " + std::string(id));
    }
    static bool TakesTaps(std::string_view id) { return Structure(id)->SceneNode()->Get<RayShape>()->Enabled(); }
};
ON_BOTH_LAYOUTS(AttachmentsTest);

}  // namespace

TEST_P(AttachmentsTest, ABoneShowsTheMuscleOfThePickedAreaOnItsOwnSide) {
    Open();
    const std::string bone = "scapula_CLONED", muscle = "m. biceps brachii_CLONED";
    OpenAttachments(bone);
    std::vector<int> kinds;
    for (const Part& part : Table().Parts()) kinds.push_back(Row(part).Type());
    // Kinds may repeat but must not rise: 1, 1, 0 passes and 0, 1 fails.
    EXPECT_TRUE(std::ranges::is_sorted(kinds, std::greater()));
    EXPECT_TRUE(RowWith("Origins"));
    Picture("attachments-bone");

    std::vector<std::string> told;
    Page().Get<IOController>()->OnPartSelectionChange.Add(
        &Page(), [&](const std::string& name, const std::string&, Color) { told.push_back(name); });
    const Part area = RowOf("m. biceps brachii");
    PressRow(area);
    EXPECT_EQ(ChosenOn(bone), area);
    EXPECT_EQ(Structure(muscle)->GetSelectionType(), SelectionType::Fade);
    EXPECT_FALSE(TakesTaps(muscle));
    EXPECT_TRUE(Structure("m. biceps brachii")->IsHidden());
    Picture("attachments-picked");

    // Forgets what the first press told. The second press on the chosen row tells its name once
    // more and then an empty one, which stands for nothing chosen.
    told.clear();
    PressRow(area);
    EXPECT_THAT(told, ElementsAre(StartsWith("Biceps"), ""));
    EXPECT_FALSE(ChosenOn(bone));
    EXPECT_TRUE(Structure(muscle)->IsHidden());
    EXPECT_TRUE(TakesTaps(muscle));
    // The listener holds a reference to the local list of names, so it has to go before the list
    // does.
    Page().Get<IOController>()->OnPartSelectionChange.RemoveAllListeners();
}

TEST_P(AttachmentsTest, AMuscleGetsItsLooksBack) {
    Open();
    const std::string first = "m. biceps brachii", second = "m. latissimus dorsi";
    OpenAttachments(first);
    EXPECT_EQ(Structure(first)->GetSelectionType(), SelectionType::Fade);
    EXPECT_THAT(Pins(), SizeIs(3));
    Picture("attachments-muscle");
    PressRow(RowOf("radius"));
    EXPECT_EQ(Structure("radius")->SpecialType(), SpecialSelection::InsertionOrigin);
    EXPECT_EQ(Structure("scapula")->SpecialType(), SpecialSelection::Default);
    TapEmptySpace();
    EXPECT_THAT(Structure("scapula")->SpecialParameters(), SizeIs(2));

    auto& page = *Page().Get<IOController>();
    page.Show(Structure(first), nullptr, nullptr);
    page.Show(Structure(second), nullptr, nullptr);
    EXPECT_EQ(Structure(first)->GetSelectionType(), SelectionType::Default);
    EXPECT_TRUE(TakesTaps(first));

    // An area without a bone in the scene.
    const Part fascia = RowOf("thoracolumbar fascia");
    // Even with a hit position set, focusing yields 0 when the scene has no such bone, and
    // pressing the row must leave no interaction block behind.
    fascia->HitPosition = {1, 2, 3};
    EXPECT_EQ(page.FocusOnPart(*fascia), 0);
    PressRow(fascia);
    EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
    EXPECT_EQ(Structure(second)->GetSelectionType(), SelectionType::Fade);

    page.Show(Structure(first), nullptr, nullptr);
    EndIsolation();
    EXPECT_EQ(Structure(first)->GetSelectionType(), SelectionType::Selected);
    EXPECT_TRUE(TakesTaps(first));
    EXPECT_TRUE(TakesTaps(second));
}

TEST_P(AttachmentsTest, AnEndThatTheBodyLacksSpeaksTheUsersLanguage) {
    constexpr int German = 7;
    Open();
    OpenAttachments("diaphragma");
    const Part tendon = RowOf("central tendon");
    EXPECT_EQ(Attachments::NamesOf(nullptr, Row(tendon)).name, "Central Tendon");
    LocalizationManager::Instance().SetCurrentLanguage(German);
    EXPECT_EQ(Attachments::NamesOf(nullptr, Row(tendon)).name, "Zentralsehne");
}
