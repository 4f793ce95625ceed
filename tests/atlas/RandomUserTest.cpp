// A short walk of the random user, under the sanitizers; the long ones are among the sweeps.
#include "support/RandomUser.h"

struct RandomUserTest : atlas::RandomUser {};
ON_BOTH_LAYOUTS(RandomUserTest);

TEST_P(RandomUserTest, FindsEverythingInOrderAfterwards) { WalkAsAsked(IsPhone() ? 6 : 7, 1, 200); }
