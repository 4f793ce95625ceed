// The thyroid gland, modelled as a whole: the muscles of the neck lie on it.
#pragma once

#include "sculpt/Field.h"

namespace sample {

const Field& ThyroidGland();

}  // namespace sample
