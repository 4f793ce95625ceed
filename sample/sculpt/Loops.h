// Finds the small holes that go through a surface.
#pragma once

#include "sculpt/Mesh.h"

namespace sample {

// A closed way over the surface, around a hole or around a strand beside one.
struct Loop {
    std::vector<Vec> points, normals;
    float length = 0;
    Vec Middle() const;
    // There the surface looks to the middle.
    bool IsAroundHole() const;
};

// The holes that a closed mesh has beyond the wanted ones: the smallest, and none that is longer than `longest` around.
std::vector<Loop> SurplusHoles(const Mesh& mesh, int wanted, float longest);

}  // namespace sample
