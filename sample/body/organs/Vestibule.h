// The left one of the two bulbs that hang beside the opening of the vagina.
#pragma once

#include "sculpt/Field.h"

namespace sample {

Field VestibularBulb();

}  // namespace sample
