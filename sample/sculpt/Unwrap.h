// Lays a surface out flat: charts by direction, packed into one picture without overlaps.
#pragma once

#include "sculpt/Mesh.h"

namespace sample {

struct Size {
  int width = 0, height = 0;
};

// Fills uvs and tangents; vertices on chart borders are doubled. Answers the picture's size: powers of two that hold
// about `texels` in all, long and narrow for long and narrow shapes.
Size Unwrap(Mesh& mesh, int texels);

}  // namespace sample
