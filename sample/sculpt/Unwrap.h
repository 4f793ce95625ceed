// Lays a surface out flat: charts by direction, packed into one picture without overlaps.
#pragma once

#include "sculpt/Mesh.h"

namespace sample {

struct Size {
    int width = 0, height = 0;
};

// Fills uvs and tangents; vertices on chart borders are doubled. Answers the picture's size: powers of two, long and
// narrow for long and narrow shapes, with about `density` texels to a centimetre but no more than `most` in all. What
// lies in the fine area gets a multiple of that. Turned charts take up less room, upright ones have straight rows of
// texels across the shape, by which the areas of bones are measured.
enum class Charts { Upright, Turned };
Size Unwrap(Mesh& mesh, float density, int most, Charts charts, const Field& fineArea = {});

}  // namespace sample
