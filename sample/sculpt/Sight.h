// From where a place on a mesh can be seen.
#pragma once

#include <functional>

#include "sculpt/Mesh.h"

namespace sample {

bool IsBlocked(const Mesh& mesh, Vec from, Vec direction);

// Whether something lies in this direction from there.
using Cover = std::function<bool(Vec from, Vec direction)>;

// The direction nearest to the wanted one from which nothing of the mesh nor any further cover hides the place, also
// for an eye that stands somewhat aside. Deep in a hollow, the one with the most room around it.
Vec ClearestView(const Mesh& mesh, Vec place, Vec wanted, const Cover& further = nullptr);

}  // namespace sample
