// What is long or flat by its sections: vessels and nerves above all.
#pragma once

#include <numbers>

#include "sculpt/Solid.h"

namespace sample {

inline constexpr const char* Tubes =
    "arterial,venous,Cranial nerves,Spinal nerves and plexuses,Autonomic nervous system";

// A place on a surface, and the one across.
struct Section {
    Vec at, across;
    float area;  // of the surface that this place stands for
    // Of a tube's way that it stands for: all of them together are as long as the tube.
    float Length() const { return area / (std::numbers::pi_v<float> * glm::distance(at, across)); }
    Vec Middle() const { return 0.5f * (at + across); }
    float Radius() const { return 0.5f * glm::distance(at, across); }
};
// As usual, close enough together for the thinnest bone.
std::vector<Section> SectionsOf(const Solid& solid, float apart = 0.2f);

}  // namespace sample
