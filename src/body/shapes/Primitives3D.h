// Makes cubes and boxes in the scene.
#pragma once

#include <array>

#include "engine/scene/Node.h"

namespace atlas::Primitives3D {

engine::Node* CreateCube(engine::Vector3 position, engine::Quaternion rotation, engine::Vector3 scale);
// The corners below (0 to 3) and above (4 to 7), in the order (-x, +z), (+x, +z), (+x, -z), (-x, -z).
engine::Node* CreateBox(const std::array<engine::Vector3, 8>& corners);
engine::Node* CreateBox(engine::Vector3 center, engine::Vector3 extents);
// Over a base of two edges, away from whoever sees the second edge to the left of the first.
engine::Node* CreateBox(engine::Vector3 startPoint, engine::Vector3 baseBottom, engine::Vector3 baseSide, float length);
engine::Vector3 GetVectorPowerByVectorParts(engine::Vector3 source, engine::Vector3 powering);
// The main camera's, as Euler angles.
engine::Vector3 CalculateRotationOfBox(engine::Vector3 startPoint, engine::Vector3 baseBottom,
                                       engine::Vector3 baseSide);

}  // namespace atlas::Primitives3D
