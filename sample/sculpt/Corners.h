// The directions by which the corners of a reduced mesh are lit.
#pragma once

#include "sculpt/Surface.h"

namespace sample {

// Every corner looks as the true surface does a little way inside its own triangle. Where that is nearly the same for
// the triangles around a place, they share one direction and look round; at an edge each side keeps its own. Tangents
// follow from how the texture runs.
// A tube of few sides looks round everywhere.
enum class Looks { AsItLies, Round };
void DirectCorners(Mesh& mesh, const Surface& surface, Looks looks = Looks::AsItLies);

}  // namespace sample
