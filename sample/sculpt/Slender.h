// Triangles for what branches like a tree: rings along its tubes, closer together where they bend.
#pragma once

#include "sculpt/Mesh.h"

namespace sample {

// The middle lines of tubes, with their radii, as places that lie close together.
using Branches = std::vector<std::vector<Station>>;
// One closed surface around them all. A tube that begins or ends within another one grows out of its wall; where
// several meet end to end, the straightest way goes on as one. Triangles can be `spared` where more would look no
// rounder. Thick ends are domes, so that others begin in them without a gap, or clean cuts with a soft edge.
enum class TubeEnds { Domed, Cut };
Mesh Skinned(const Branches& branches, size_t triangles, bool spared = false, TubeEnds ends = TubeEnds::Domed);

}  // namespace sample
