// Which way is out.
#pragma once

#include "sculpt/Field.h"

namespace sample {

// The way to the skin over a place. Deep inside, where trunk and limbs run into each other, the one that begins there
// may lead astray: then what lies around the place tells.
Vec TowardsSkin(Vec at);

}  // namespace sample
