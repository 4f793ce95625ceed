/*
 * Draws a line as a ribbon of triangles whose long edges fade to nothing. Draw carries the points
 * to the screen, drops near repeats and sets four vertices across the line at each remaining
 * point; three strips then join each point to the next. All widths there are in screen pixels, so
 * the fade stays equally fine at any scale.
 */
#include "engine/ui/Polyline.h"

namespace engine {

REGISTER_CLASS(Polyline);

namespace {

Vector2 Normal(Vector2 from, Vector2 to) {
    const Vector2 direction = Normalize(to - from);
    return {-direction.y, direction.x};
}

// How far the edge moves out at a corner, so that the line keeps its width; sharp corners are cut.
Vector2 CornerNormal(Vector2 before, Vector2 after) {
    const Vector2 middle = Normalize(before + after);
    const float cosine = glm::dot(middle, after);
    // A right-angled turn has a cosine of 0.71 and moves the edge out 1.41 times as far. The lower
    // bound of 0.4 stops this at 2.5 times, or a sharp corner would grow a long spike.
    return middle / std::max(cosine, 0.4f);
}

// Two points in one place have no direction to normalise. Each point is measured against the last
// one kept, so many tiny steps still add up to a new point.
std::vector<Vector2> WithoutRepeats(const std::vector<Vector2>& points) {
    std::vector<Vector2> different;
    for (const Vector2 point : points)
        if (different.empty() || glm::distance(different.back(), point) > 0.01f) different.push_back(point);
    return different;
}

}  // namespace

void Polyline::SetPoints(std::vector<Vector2> points) {
    if (_points == points) return;
    _points = std::move(points);
    MarkChanged();
}

void Polyline::SetLineWidth(float width) {
    _width = width;
    MarkChanged();
}

// A ribbon with an edge of one pixel to each side that fades out, so that it is smooth at every angle.
void Polyline::Draw(const Paint& paint) {
    std::vector<Vector2> points;
    for (const Vector2 point : _points) points.emplace_back(paint.toScreen * Vector4(point, 0, 1));
    points = WithoutRepeats(points);
    const bool isClosed = _closed && points.size() > 2;
    const std::size_t count = points.size();
    if (count < 2) return;

    const float width = _width * glm::length(Vector3(paint.toScreen[0]));
    const Color32 edge = paint.color.WithAlpha(0).To32();
    const Color32 core = paint.color.WithAlpha(paint.color.a * std::min(width, 1.0f)).To32();
    // A width of 3 gives a full core out to 1 and a fade out to 2. Below one pixel the ribbon
    // keeps its size and the core pales instead: 0.5 gives 0 and 1 at half the alpha.
    const float inner = std::max(width - 1, 0.0f) / 2, outer = std::max(width + 1, 2.0f) / 2;

    std::vector<CanvasVertex> vertices;
    for (std::size_t i = 0; i < count; ++i) {
        const bool isFirst = i == 0 && !isClosed, isLast = i + 1 == count && !isClosed;
        const Vector2 before = Normal(points[(i + count - 1) % count], points[i]);
        const Vector2 after = Normal(points[i], points[(i + 1) % count]);
        const Vector2 normal = isFirst ? after : isLast ? before : CornerNormal(before, after);
        for (const auto& [distance, color] : {std::pair(-outer, edge), {-inner, core}, {inner, core}, {outer, edge}})
            vertices.push_back({points[i] + normal * distance, {0, 0}, color});
    }
    std::vector<unsigned> triangles;
    const std::size_t segments = isClosed ? count : count - 1;
    for (std::size_t i = 0; i < segments; ++i)
        for (unsigned strip = 0; strip < 3; ++strip) {
            const unsigned a = static_cast<unsigned>(i * 4) + strip;
            // The remainder leads the last segment of a closed line back to the first four
            // vertices.
            const unsigned b = static_cast<unsigned>((i + 1) % count * 4) + strip;
            triangles.insert(triangles.end(), {a, a + 1, b + 1, a, b + 1, b});
        }
    paint.list.AddTriangles(vertices, triangles, nullptr, CanvasBatch::Blend::Straight, paint.clip);
}

}  // namespace engine
