/*
 * Paints round dabs on a mesh by colouring the texels whose points on the mesh lie near a given
 * place. On builds a painting for a mesh with usable texture coordinates, and the constructor
 * measures its triangles once. SetCanvas has to come before the first Dab, since Fill takes the
 * size and pixels of the picture from it. Dab picks the triangles in reach and Fill changes their
 * texels in _drawing, where they wait for Upload to send them to the canvas.
 */
#include "annotation/paint/MeshPainting.h"

#include "engine/rays/RayShape.h"
#include "engine/render/Texture.h"

namespace atlas {

using engine::Vector2;
using engine::Vector3;

namespace {

float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// A remainder of a negative number is negative in C++, so the size is added before the second one:
// with a size of 4, texel -1 becomes 3.
int Wrapped(int texel, int size) { return (texel % size + size) % size; }  // the texture repeats

}  // namespace

std::shared_ptr<MeshPainting> MeshPainting::On(const engine::Renderer* renderer) {
    const auto* shown = dynamic_cast<const engine::MeshRenderer*>(renderer);
    const engine::Mesh* mesh = shown ? shown->SharedMesh().get() : nullptr;
    // Fill reads positions and texture coordinates by the same corner index, so both lists must
    // have one length.
    if (!mesh || mesh->UV().size() != mesh->Positions().size()) return nullptr;
    return std::shared_ptr<MeshPainting>(new MeshPainting(*shown));
}

MeshPainting::MeshPainting(const engine::MeshRenderer& renderer)
    : _node(renderer.GetNode()), _mesh(renderer.SharedMesh()), _corners(_mesh->Triangles()) {
    const bool hasNormals = _mesh->Normals().size() == _mesh->Positions().size();
    for (std::size_t i = 0; i + 2 < _corners.size(); i += 3) {
        const auto at = [&](const auto& values, std::size_t corner) { return values[_corners[i + corner]]; };
        const auto& points = _mesh->Positions();
        const Vector3 a = at(points, 0), b = at(points, 1), c = at(points, 2), middle = (a + b + c) / 3.0f;
        // Stays zero on a mesh without matching normals; the dot product in Dab is then 0, and no
        // triangle is ruled out by its direction.
        Vector3 normal(0);
        for (std::size_t corner = 0; hasNormals && corner < 3; ++corner) normal += at(_mesh->Normals(), corner);
        const float reach = std::max({glm::distance(a, middle), glm::distance(b, middle), glm::distance(c, middle)});
        _triangles.push_back({middle, normal, reach});
        const auto toWorld = [&](Vector3 way) { return _node->VectorToWorld(way); };
        _surface += glm::length(glm::cross(toWorld(b - a), toWorld(c - a))) / 2;
        const Vector2 onPicture = at(_mesh->UV(), 0);
        _onPicture += std::abs(Cross(at(_mesh->UV(), 1) - onPicture, at(_mesh->UV(), 2) - onPicture)) / 2;
    }
}

void MeshPainting::SetCanvas(std::shared_ptr<engine::Texture> canvas) {
    _canvas = std::move(canvas);
    _drawing.pixels = _canvas->Pixels();
}

// A surface of 8 that takes up 0.5 of the picture makes 16 for the whole square, so a side of 4.
// The lower bound keeps the divisor from being zero.
float MeshPainting::SideOfPicture() const { return std::sqrt(_surface / std::max(_onPicture, 1e-4f)); }

void MeshPainting::Dab(Vector3 place, Vector3 normal, float radius, engine::Color32 color) {
    if (!_node) return;
    const Vector3 here = _node->PointToLocal(place), side = _node->VectorToLocal(normal);
    // The lengths of the normal in both spaces turn the world radius into a local one: where 1
    // becomes 0.5, a radius of 10 becomes 5.
    const float reach = radius * glm::length(side) / std::max(glm::length(normal), 1e-6f);
    for (std::size_t i = 0; i < _triangles.size(); ++i) {
        const Triangle& triangle = _triangles[i];
        const Vector3 way = triangle.middle - here;
        const float farthest = reach + triangle.reach;
        if (glm::dot(way, way) < farthest * farthest && glm::dot(triangle.normal, side) >= 0)
            Fill(i, here, reach, color);
    }
}

// A texel beyond its edges, too, or a line would be seen between the pieces of the picture.
void MeshPainting::Fill(std::size_t triangle, Vector3 place, float radius, engine::Color32 color) {
    constexpr float Beyond = 1;
    const Texel size = _drawing.Whole().max;
    std::array<Vector3, 3> points;
    std::array<Vector2, 3> texels;
    for (std::size_t i = 0; i < 3; ++i) {
        const unsigned corner = _corners[3 * triangle + i];
        points[i] = _mesh->Positions()[corner];
        // The half puts texel centres on whole numbers: on a side of 4, a coordinate of 0.125
        // gives 0.
        texels[i] = _mesh->UV()[corner] * Vector2(size) - 0.5f;
    }
    const float area = Cross(texels[1] - texels[0], texels[2] - texels[0]);
    if (std::abs(area) < 1e-6f) return;
    const Texel low = glm::floor(glm::min(glm::min(texels[0], texels[1]), texels[2]) - Beyond),
                high = glm::ceil(glm::max(glm::max(texels[0], texels[1]), texels[2]) + Beyond);
    // Bounds the loops below: a triangle whose box is wider or higher than two canvases is left
    // unpainted.
    if (high.x - low.x > 2 * size.x || high.y - low.y > 2 * size.y) return;
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            Vector3 at(0);
            bool isWithin = true;
            for (std::size_t i = 0; i < 3; ++i) {
                const Vector2 from = texels[(i + 1) % 3], edge = texels[(i + 2) % 3] - from;
                // The weight of corner i, measured from the edge opposite to it. Division by the
                // signed area makes it positive inside for either winding, and the same weights
                // then give the point on the mesh.
                const float share = Cross(edge, Vector2(x, y) - from) / area;
                // Weight times area, divided by the edge's length, is the distance from that edge
                // in texels, so a texel up to 1 outside still passes.
                isWithin = isWithin && share * std::abs(area) >= -Beyond * glm::length(edge);
                at += share * points[i];
            }
            if (!isWithin || glm::distance(at, place) > radius) continue;
            const Texel texel(Wrapped(x, size.x), Wrapped(y, size.y));
            _drawing.pixels.At(texel.x, texel.y) = color;
            _drawing.MarkChanged({texel, texel + 1});
        }
}

void MeshPainting::Upload() {
    if (!_drawing.notUploaded.IsEmpty()) _drawing.Upload(*_canvas);
}

Vector3 MeshNormalAt(const engine::MeshHit& hit) {
    const engine::Mesh* mesh = hit.meshRecord ? hit.meshRecord->HitMesh() : nullptr;
    if (!mesh || mesh->Normals().empty() || hit.triangleIndex < 0) return hit.hitNormal;
    const std::vector<unsigned> corners = mesh->Triangles();
    const Vector3 own = mesh->Normals()[corners[3 * static_cast<std::size_t>(hit.triangleIndex)]];
    // The mesh's own normal decides the sign alone; the direction stays that of the hit. Dab
    // compares it with the mesh's normals, so a wrong sign would paint the triangles that face the
    // other way.
    const bool isFromWithin = glm::dot(hit.shapeTransform->VectorToWorld(own), hit.hitNormal) < 0;
    return isFromWithin ? -hit.hitNormal : hit.hitNormal;
}

}  // namespace atlas
