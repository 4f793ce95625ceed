// The interface in all its languages.
#include "common/LocalizationManager.h"
#include "parts/Attachments.h"
#include "support/AtlasProgram.h"

// Runs its tests on both layouts, since a text that fits on one may be too long for the other.
struct LanguagesTest : OnBothLayouts {};
ON_BOTH_LAYOUTS(LanguagesTest);

// Panels that are closed, too.
TEST_P(LanguagesTest, NoTextIsCut) {
    Open();
    // Starts at the root of the interface, so the check reaches the panels below it. The call
    // means the helper and not this test, whose class is named LanguagesTest_NoTextIsCut_Test.
    NoTextIsCut(atlas::MainCanvasNode());
}

TEST_F(AtlasProgram, StructuresHaveTheirNamesInTheChosenLanguage) {
    constexpr int German = 7;
    Open();
    atlas::LocalizationManager::Instance().SetCurrentLanguage(German);
    // The last pair has no German name: the Latin one stays and merely gets a capital letter.
    const std::pair<const char*, const char*> names[] = {{"os frontale", "Stirnbein"},
                                                         {"meniscus medialis", "Innenmeniskus"},
                                                         {"diaphragma", "Zwerchfell"},
                                                         {"arcus aortae", "Aortenbogen"},
                                                         {"v. portae hepatis", "Pfortader"},
                                                         {"n. opticus", "Sehnerv"},
                                                         {"pons", "Brücke"},
                                                         {"gaster", "Magen"},
                                                         {"trachea", "Luftröhre"},
                                                         {"ren", "Niere"},
                                                         {"hypophysis", "Hirnanhangsdrüse"},
                                                         {"v. cephalica", "V. cephalica"}};
    // The beginning is enough, because paired structures have their side behind the name, as in
    // "Niere (links)".
    for (const auto& [id, name] : names) EXPECT_THAT(Structure(id)->DecoratedName(), testing::StartsWith(name));

    // WithHead puts the name of the head behind the muscle's and leaves "Biceps" bare for a row
    // that concerns no single head. The order of the rows is free, but there must be exactly these
    // three.
    std::vector<std::string> heads;
    for (const atlas::HierarchyIOPtr& row : atlas::Attachments::Of(*Structure("m. biceps brachii")))
        heads.push_back(atlas::Attachments::WithHead("Biceps", *row));
    EXPECT_THAT(heads, testing::UnorderedElementsAre("Biceps, langer Kopf", "Biceps, kurzer Kopf", "Biceps"));
}
