// Curves the triangles of a mesh as the normals at their corners tell, so that it has round outlines from near.
#pragma once

#include <memory>

#include "engine/render/Mesh.h"

namespace engine {

// How far the curved surface lies off the edges at most; 0 for what has sharp edges only, or is no solid surface.
float RoundingOf(const Mesh& mesh);

// The mesh with as many more triangles as it takes to keep within `error` of the curved surface. Its parts, its colours
// and its light stay as they are, and no edge opens.
std::shared_ptr<Mesh> Rounded(const Mesh& mesh, float error);

}  // namespace engine
