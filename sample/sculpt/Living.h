// The surfaces of soft organs: what is moist, lobulated, or run through by fine vessels.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

// Rounded cells of size 1 that fill the space: 0 on the border between two of them, and about 0.5 in the middle of one.
float Cells(Vec p, int seed = 0);

// A gland: lobules of that size, with fat and fibres between them.
Painter Lobulated(Vec colour, Vec between, float size, float relief);
// A smooth coat over a hollow organ, through which fine vessels shine.
Painter Coated(Vec colour, Vec deeper, float vessels = 0.2f);

}  // namespace sample
