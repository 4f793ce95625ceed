// A short walk of the random user, under the sanitizers; the long one is among the sweeps.
#include "support/RandomUser.h"

struct RandomUserTest : atlas::RandomUser {};
ON_BOTH_LAYOUTS(RandomUserTest);

TEST_P(RandomUserTest, FindsEverythingInOrderAfterwards) {
    Open();
    Walk(24, IsPhone() ? 6 : 17);
}
