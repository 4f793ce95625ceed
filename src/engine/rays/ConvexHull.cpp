#include "engine/rays/ConvexHull.h"

extern "C" {
#include <libqhull_r/qhull_ra.h>
}

#include "engine/base/Text.h"

namespace engine {

namespace {

using Point = glm::dvec3;

// Points that were turned or moved in 32-bit floats miss their line or plane by about this much.
double RoundingErrorOf(const std::vector<Point>& points) {
    double largest = 0;
    for (const Point& point : points)
        for (int axis = 0; axis < 3; ++axis) largest = std::max(largest, std::abs(point[axis]));
    return largest * 1e-6;
}

// Ascending; none when the points are too flat for this many dimensions.
std::vector<int> RunQhull(const std::vector<Point>& points, int dimensions, double tolerance) {
    std::vector<double> coordinates;
    for (const Point& point : points)
        for (int axis = 0; axis < dimensions; ++axis) coordinates.push_back(point[axis]);

    // Messages are not wanted: the only failure that finite points can give is handled by the caller.
    const std::unique_ptr<FILE, int (*)(FILE*)> nowhere(std::fopen("/dev/null", "w"), std::fclose);
    std::string command = "qhull C-" + ToText(tolerance);  // merges faces that are in one plane but for rounding
    qhT state;
    qhT* qh = &state;
    qh_zero(qh, nowhere.get());
    std::vector<int> corners;
    const int error = qh_new_qhull(qh, dimensions, static_cast<int>(points.size()), coordinates.data(), False,
                                   command.data(), nowhere.get(), nowhere.get());
    if (!error) {
        vertexT* vertex;
        FORALLvertices corners.push_back(qh_pointid(qh, vertex->point));
    }
    qh_freeqhull(qh, !qh_ALL);
    int blocksLeft, bytesLeft;
    qh_memfreeshort(qh, &blocksLeft, &bytesLeft);
    std::ranges::sort(corners);
    return corners;
}

// The point that lies farthest by some measure, and how far.
struct Extreme {
    int index;
    Point point;
    double distance;
};

Extreme Farthest(const std::vector<Point>& points, const auto& distance) {
    const auto farthest = std::ranges::max_element(points, {}, distance);
    return {static_cast<int>(farthest - points.begin()), *farthest, distance(*farthest)};
}

Extreme FarthestFrom(const std::vector<Point>& points, const Point& center) {
    return Farthest(points, [&](const Point& point) { return glm::distance(point, center); });
}

Extreme FarthestFromLine(const std::vector<Point>& points, const Point& a, const Point& b) {
    const Point along = glm::normalize(b - a);
    return Farthest(points, [&](const Point& point) { return glm::length(glm::cross(along, point - a)); });
}

Extreme FarthestFromPlane(const std::vector<Point>& points, const Point& a, const Point& b, const Point& c) {
    const Point normal = glm::normalize(glm::cross(b - a, c - a));
    return Farthest(points, [&](const Point& point) { return std::abs(glm::dot(normal, point - a)); });
}

// The points as seen from above the plane through the three.
std::vector<Point> FlattenedOnto(const Point& a, const Point& b, const Point& c, const std::vector<Point>& points) {
    const Point right = glm::normalize(b - a);
    const Point up = glm::normalize((c - a) - right * glm::dot(right, c - a));
    std::vector<Point> flattened;
    for (const Point& point : points) flattened.emplace_back(glm::dot(right, point - a), glm::dot(up, point - a), 0);
    return flattened;
}

void SortAround(std::vector<int>& corners, const std::vector<Point>& points) {
    const auto at = [&](int corner) { return points[static_cast<std::size_t>(corner)]; };
    Point middle(0);
    for (const int corner : corners) middle += at(corner) / static_cast<double>(corners.size());
    std::ranges::sort(corners, {}, [&](int corner) {
        const Point out = at(corner) - middle;
        return std::atan2(out.y, out.x);
    });
}

// Takes out the point, the line and the plane, which are no bodies to qhull, and leaves it the rest.
std::vector<int> Hull(const std::vector<Point>& points, int dimensions) {
    if (points.empty()) return {};
    const double tolerance = RoundingErrorOf(points);
    const Extreme a = FarthestFrom(points, points.front()), b = FarthestFrom(points, a.point);
    if (b.distance <= tolerance) return {a.index};

    const std::vector<int> ends{std::min(a.index, b.index), std::max(a.index, b.index)};
    const Extreme c = FarthestFromLine(points, a.point, b.point);
    if (c.distance <= tolerance) return ends;

    if (dimensions == 2) {
        std::vector<int> corners = RunQhull(points, 2, tolerance);
        SortAround(corners, points);
        return corners.empty() ? ends : corners;
    }

    std::vector<int> corners;
    if (FarthestFromPlane(points, a.point, b.point, c.point).distance > tolerance)
        corners = RunQhull(points, 3, tolerance);
    if (corners.empty()) corners = Hull(FlattenedOnto(a.point, b.point, c.point, points), 2);
    std::ranges::sort(corners);
    return corners;
}

}  // namespace

std::vector<int> ConvexHull2D(std::span<const Vector2> points) {
    std::vector<Point> flat;
    for (const Vector2 point : points) flat.emplace_back(point.x, point.y, 0);
    return Hull(flat, 2);
}

std::vector<int> ConvexHull3D(std::span<const Vector3> points) { return Hull({points.begin(), points.end()}, 3); }

}  // namespace engine
