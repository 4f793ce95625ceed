/*
 * Collects the vertices of all meshes below a node in world space, finds the hull of their x and
 * y, and takes the mean of its corners as the middle. GetCentroid for a node builds on
 * Get2dConvexHull, which in turn uses GetVerticesInChildren and GetPointsProjectedToPlane. Only
 * corners count, not area, so a side with many corners pulls the middle towards it.
 */
#include "body/shapes/ObjectHelper.h"

#include <numeric>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/rays/ConvexHull.h"
#include "engine/render/MeshRenderer.h"

namespace atlas::ObjectHelper {

using engine::Vector2;
using engine::Vector3;

std::vector<Vector3> GetVerticesInChildren(const engine::Node& node) {
    std::vector<Vector3> vertices;
    for (const auto* renderer : node.GetAllBelow<engine::MeshRenderer>())
        if (renderer->SharedMesh())
            for (const Vector3& position : renderer->SharedMesh()->Positions())
                vertices.push_back(renderer->GetNode()->PointToWorld(position));
    return vertices;
}

std::vector<Vector3> GetPointsProjectedToPlane(std::vector<Vector3> points) {
    if (points.empty()) engine::LogInfo("empty vector array!");
    // Only the depth of the plane is used: (3, 4, 5) becomes (3, 4, 80).
    for (Vector3& point : points) point.z = ProjectionPlaneNormal().z;
    return points;
}

std::vector<Vector3> Get2dConvexHull(const engine::Node& node) {
    const std::vector<Vector3> vertices = GetVerticesInChildren(node);
    // Drops z but keeps the order, so the indices that the hull returns fit the vertices too.
    const std::vector<Vector2> flat(vertices.begin(), vertices.end());
    std::vector<Vector3> hull;
    for (const int corner : engine::ConvexHull2D(flat)) hull.push_back(vertices[static_cast<std::size_t>(corner)]);
    return GetPointsProjectedToPlane(std::move(hull));
}

void Get3dConvexHull(const engine::Node& node) {
    const std::vector<Vector3> vertices = GetVerticesInChildren(node);
    engine::LogInfo(engine::Format("3d convex hull, number of original: {0}", vertices.size()));
    engine::LogInfo(
        engine::Format("3d convex hull, number of hull vertices: {0}", engine::ConvexHull3D(vertices).size()));
}

// Each point weighs the same: (0, 0), (4, 0), (4, 2) and (0, 2) give (2, 1).
std::optional<Vector2> GetCentroid(std::span<const Vector2> polygon) {
    if (polygon.empty()) return std::nullopt;
    return std::accumulate(polygon.begin(), polygon.end(), Vector2(0)) / static_cast<float>(polygon.size());
}

std::optional<Vector3> GetCentroid(const engine::Node& node, bool projectOnPlane) {
    const std::vector<Vector3> hull = Get2dConvexHull(node);
    // The temporary vector lives until the call is over, which is as long as the span needs it.
    const auto center = GetCentroid(std::vector<Vector2>(hull.begin(), hull.end()));
    if (!center) return std::nullopt;
    // Off the plane, the depth is that of the node's own position, not a mean of its vertices.
    return Vector3(*center, projectOnPlane ? ProjectionPlaneNormal().z : node.Position().z);
}

}  // namespace atlas::ObjectHelper
