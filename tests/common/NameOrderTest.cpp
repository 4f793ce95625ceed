/*
 * Checks that OrderOfNames returns indices into its input, with numbered names sorted by number,
 * whatever the language.
 */
#include "common/NameOrder.h"

#include <gmock/gmock.h>

using namespace atlas;

// Ribs stand among other names where the first of them belongs.
TEST(NameOrderTest, NumberedNamesFollowTheirNumbersInEveryLanguage) {
    const struct {
        std::vector<ListedName> names;
        // Indices into names: in the first case 1, 0, 2, 3 means Costa V, VIII, IX and then
        // Humerus, although "Eighth" precedes "Fifth" in the alphabet.
        std::vector<std::size_t> order;
    } cases[] = {
        {{{"Eighth rib", "Costa VIII"}, {"Fifth rib", "Costa V"}, {"Ninth rib", "Costa IX"}, {"Humerus", "Humerus"}},
         {1, 0, 2, 3}},
        {{{"IX żebro", "Costa IX"}, {"Kość biodrowa", "Os ilium"}, {"V żebro", "Costa V"}, {"Łopatka", "Scapula"}},
         {1, 3, 2, 0}},
        {{{"10. Rippe", "Costa X"}, {"4. Lendenwirbel", "Vertebra lumbalis IV"}, {"4. Rippe", "Costa IV"}}, {1, 2, 0}},
        {{{"Zygomatic", "Os zygomaticum"}, {"Atlas", "Atlas"}, {"Axis", ""}}, {1, 2, 0}},
        {{}, {}},
    };
    for (const auto& [names, order] : cases) EXPECT_EQ(OrderOfNames(names), order);
}
