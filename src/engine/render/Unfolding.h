// Texture coordinates for a mesh that comes without any, as scans often do, so that it can be painted.
#pragma once

#include <memory>

namespace engine {

class Mesh;

// What looks to one of the six sides lies together, as it is seen from there; vertices where two meet are there twice.
// What lies behind each other shares its place.
std::shared_ptr<Mesh> Unfolded(const Mesh& mesh);

}  // namespace engine
