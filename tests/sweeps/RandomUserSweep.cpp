// A long walk of the random user.
#include "support/RandomUser.h"

struct RandomUserSweep : atlas::RandomUser {};
ON_BOTH_LAYOUTS(RandomUserSweep);

TEST_P(RandomUserSweep, FindsEverythingInOrderAfterwards) {
    Open();
    Walk(400, IsPhone() ? 6 : 17);
}
