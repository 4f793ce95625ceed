// Makes the coarser levels of meshes.
#pragma once

#include <functional>
#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

// The finest first, each with at most three quarters of the triangles of the one before. None for what is thin as a
// sheet, or has few triangles. `report` hears what share of the work has been done since it was last called,
// from any thread; what it throws ends the work.
std::vector<MeshLevel> MakeMeshLevels(const Mesh& mesh, const std::function<void(float)>& report = {});

}  // namespace engine
