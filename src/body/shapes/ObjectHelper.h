// Finds the middle of an object as it is seen from the front: the hull of its vertices, flattened along z.
#pragma once

#include <span>
#include <vector>

#include "engine/base/Maths.h"

namespace engine {
class Node;
}

namespace atlas::ObjectHelper {

// Of the meshes of the node and all below it, placed in the world as if they stood at the node itself.
std::vector<engine::Vector3> GetVerticesInChildren(const engine::Node& node);
// Its corners on a plane in front of the body.
std::vector<engine::Vector3> Get2dConvexHull(const engine::Node& node);
void Get3dConvexHull(const engine::Node& node);  // tells the log how large it is
// The mean of the points; none for no points.
std::optional<engine::Vector2> GetCentroid(std::span<const engine::Vector2> polygon);
// On the plane, or at the depth of the node.
std::optional<engine::Vector3> GetCentroid(const engine::Node& node, bool projectOnPlane);
std::vector<engine::Vector3> GetPointsProjectedToPlane(std::vector<engine::Vector3> points);
constexpr engine::Vector3 ProjectionPlaneNormal() { return {0, 0, 80}; }

}  // namespace atlas::ObjectHelper
