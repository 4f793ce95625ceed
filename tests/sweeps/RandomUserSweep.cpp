// Long walks of the random user.
#include "support/RandomUser.h"

struct RandomUserSweep : atlas::RandomUser {};
ON_BOTH_LAYOUTS(RandomUserSweep);

TEST_P(RandomUserSweep, FindsEverythingInOrderAfterwards) { WalkAsAsked(2, 3, 2000); }

// Or the walks would vouch for less than they seem to. The first one is nearly always enough.
TEST_P(RandomUserSweep, ReachesEveryPanel) {
    const auto isDone = [this] { return PanelsNotReached().empty(); };
    for (const unsigned administratorWithAllLinks : {1, 4, 7, 13, 16}) {
        Walk(administratorWithAllLinks, 20'000, isDone);
        if (isDone() || HasFailure()) break;
    }
    EXPECT_THAT(PanelsNotReached(), testing::IsEmpty());
}
