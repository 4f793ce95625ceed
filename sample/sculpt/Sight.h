// From where a place on a mesh can be seen.
#pragma once

#include <functional>

#include "sculpt/Mesh.h"

namespace sample {

bool MayMeet(const Box& box, Vec from, Vec direction);
bool IsBlocked(const Mesh& mesh, Vec from, Vec direction);
float DepthOf(const Mesh& mesh, Vec from, Vec direction);  // to the nearest surface there; 0: there is none

// Whether something lies in this direction from there.
using Cover = std::function<bool(Vec from, Vec direction)>;

// A piece of surface: where it lies, and its normal with the length of its area.
struct Patch {
    Vec at, surface;
};
// Those of the mesh that lie so near to the place.
std::vector<Patch> PatchesAround(const Mesh& mesh, Vec place, float reach);

// From where most of these is seen: from a level side, or from one that lies in the body's middle plane, since whoever
// looks from elsewhere has to hold his head askew. One near to the wanted direction, if there is any, wins over those
// that show a little more. What is symmetrical is looked at from the middle plane alone.
Vec BestView(const std::vector<Patch>& patches, Vec wanted, const Cover& isCovered, bool isSymmetrical = false);

}  // namespace sample
