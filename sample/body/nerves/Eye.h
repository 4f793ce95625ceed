// The eye as one sees it between the lids; the face wears it, too.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

Vec IrisColour(Vec p);  // with the pupil, over the left eye

}  // namespace sample
