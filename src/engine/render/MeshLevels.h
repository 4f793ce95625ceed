// Makes the coarser levels of meshes.
#pragma once

#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

// The finest first, each with at most three quarters of the triangles of the one before. None for what is thin as a
// sheet, or has few triangles.
std::vector<MeshLevel> MakeMeshLevels(const Mesh& mesh);

}  // namespace engine
