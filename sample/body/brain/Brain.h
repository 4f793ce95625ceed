// Where the parts of the brain make room for each other.
#pragma once

#include "sculpt/Field.h"

namespace sample {

const Field& BrainCore();   // what the hemispheres cover: corpus callosum, thalamus, brainstem
const Field& Hemisphere();  // the left one, without its folds
const Field& UnderTent();   // the cerebellum's place, below the occipital lobes

}  // namespace sample
