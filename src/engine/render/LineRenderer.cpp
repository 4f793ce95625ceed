/*
 * Turns a list of points into a flat ribbon mesh, made for the camera that asks. The points are
 * first brought into world space, and both the bounds and the ribbon are made from that result,
 * which is why the placement is the identity. The last ribbon is kept and handed out again while
 * its edges and colours stay the same.
 */
#include "engine/render/LineRenderer.h"

#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

REGISTER_CLASS(LineRenderer);

void LineRenderer::OnEnabled() {
    static const auto standard = std::make_shared<Material>("Lines", "Line");
    if (SharedMaterials().empty()) SetMaterial(standard);
    Renderer::OnEnabled();
}

void LineRenderer::SetPoint(int index, Vector3 point) {
    // A negative index counts as 0. Setting index 5 in a list of two fills places 2 to 4 with zero
    // vectors.
    const auto place = static_cast<std::size_t>(std::max(index, 0));
    if (place >= _points.size()) _points.resize(place + 1, Vector3(0));
    _points[place] = point;
}

void LineRenderer::SetColors(Color start, Color end) {
    _startColor = start;
    _endColor = end;
}

void LineRenderer::SetWidths(float start, float end) {
    _startWidth = start;
    _endWidth = end;
}

std::vector<Vector3> LineRenderer::WorldPoints() const {
    std::vector<Vector3> points = _points;
    if (!_inWorldSpace)
        for (Vector3& point : points) point = GetNode()->PointToWorld(point);
    return points;
}

Bounds LineRenderer::WorldBounds() const {
    const auto points = WorldPoints();
    if (points.empty()) return {GetNode()->Position(), Vector3(0)};
    Bounds bounds{points[0], Vector3(0)};
    for (const Vector3 point : points) bounds.Encapsulate(point);
    // Half the greatest width on every axis, because the ribbon turns with the camera and may
    // reach out in any direction.
    bounds.extents += std::max(_startWidth, _endWidth) * _widthMultiplier / 2;
    return bounds;
}

// Along each point of the line the ribbon has a left and a right edge, across the line as the camera sees it.
const Mesh* LineRenderer::MeshFor(const Camera& camera) {
    const auto points = WorldPoints();
    // One point has no direction, and the share below would divide by zero.
    if (points.size() < 2) return nullptr;
    const Vector3 eye = camera.GetNode()->Position(), forward = camera.GetNode()->ForwardAxis();
    std::vector<Vector3> edges;
    std::vector<Color> colors;
    std::vector<Vector2> uv;
    std::vector<unsigned> triangles;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(points.size() - 1);
        // Runs from the previous point to the next, so that a bend gets an averaged direction; an
        // end has only its one neighbour.
        const Vector3 along = points[std::min(i + 1, points.size() - 1)] - points[i == 0 ? 0 : i - 1];
        const Vector3 view = camera.IsOrthographic() ? forward : points[i] - eye;
        const Vector3 side =
            Normalize(glm::cross(along, view)) * Lerp(_startWidth, _endWidth, share) * _widthMultiplier * 0.5f;
        const auto first = static_cast<unsigned>(edges.size());
        edges.insert(edges.end(), {points[i] - side, points[i] + side});
        colors.insert(colors.end(), 2, Lerp(_startColor, _endColor, share));
        uv.insert(uv.end(), {Vector2(share, 0), Vector2(share, 1)});
        // Point i owns vertices 2i and 2i + 1, so the first stretch becomes the triangles 0 1 2
        // and 2 1 3.
        if (i + 1 < points.size())
            for (const unsigned corner : {0, 1, 2, 2, 1, 3}) triangles.push_back(first + corner);
    }
    // The texture coordinates and triangles follow from the number of points alone, so they need
    // no comparison.
    if (_ribbon && _ribbon->Positions() == edges && _ribbon->Colors() == colors) return _ribbon.get();
    _ribbon = std::make_shared<Mesh>("Line");
    _ribbon->SetPositions(std::move(edges));
    _ribbon->SetColors(std::move(colors));
    _ribbon->SetUV(std::move(uv));
    _ribbon->SetTriangles(std::move(triangles));
    return _ribbon.get();
}

}  // namespace engine
