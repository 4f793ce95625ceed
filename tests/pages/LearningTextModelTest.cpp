/*
 * Checks that a position, counted downwards as a positive number while the nodes' own positions
 * are negative, yields the index of the entry that begins next.
 */
#include "pages/texts/LearningTextModel.h"

#include "support/TestWorld.h"

using namespace atlas;

TEST_F(TestWorld, TheEntryThatBeginsNextIsFoundByItsPlace) {
    LearningTextModel text("", std::vector<LearningTextModel::Node>(4));
    EXPECT_EQ(text.FindIndex(0), -1);
    text.TextNodes = {{0, -100}, {-100, -250}, {-250, -400}};
    const std::map<int, int> expected{{0, 1}, {99, 1}, {-40, 1}, {100, 2}, {249, 2}, {250, 2}, {5000, 2}};
    for (const auto& [position, index] : expected) EXPECT_EQ(text.FindIndex(position), index) << position;
    // With the first start moved to -20, position 19 still precedes it.
    text.TextNodes[0].StartPositionY = -20;
    EXPECT_EQ(text.FindIndex(19), 0);
    EXPECT_EQ(text.FindIndex(20), 1);
}
