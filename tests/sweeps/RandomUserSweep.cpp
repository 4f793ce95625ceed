// Long walks of the random user.
#include "support/RandomUser.h"

struct RandomUserSweep : atlas::RandomUser {};
ON_BOTH_LAYOUTS(RandomUserSweep);

TEST_P(RandomUserSweep, FindsEverythingInOrderAfterwards) { WalkAsAsked(2, 2, 3000); }

// Or the walks would vouch for less than they seem to.
TEST_P(RandomUserSweep, ReachesEveryPanel) {
    constexpr unsigned AdministratorWithAllLinks = 1;
    Walk(AdministratorWithAllLinks, 150'000, [this] { return PanelsNotReached().empty(); });
    EXPECT_THAT(PanelsNotReached(), testing::IsEmpty());
}
