// From as many triangles as the form was taken with to as many as the program shows.
#pragma once

#include "sculpt/Mesh.h"

namespace sample {

// An area that gets a share of the triangles for itself.
struct FineArea {
    Field area;
    float share = 0;
};
// Reduces to about that many triangles. Holes stay holes, and what is small but bends the light stays as well.
Mesh Reduced(const Mesh& mesh, size_t triangles, const FineArea& fine = {});

}  // namespace sample
