/*
 * Projects each triangle along the axis that its normal is closest to, which gives six flat views,
 * and packs these into one square of texture coordinates. Unfolded walks the faces, asks SideOf
 * for the view and Sheet for the place in it, and splits vertices that faces of different views
 * share. The list of source vertices built on the way then stretches the other attributes to the
 * new count.
 */
#include "engine/render/Unfolding.h"

#include <array>
#include <numeric>

#include "engine/render/Mesh.h"

namespace engine {

namespace {

constexpr int Sides = 6;

// Even numbers look along the positive axis, odd ones along the negative: (0.2, -0.9, 0.1) has
// axis 1 and gives 3. A triangle without area has a zero normal and falls to side 0.
int SideOf(Vector3 normal) {
    const Vector3 size = glm::abs(normal);
    const int axis = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
    return 2 * axis + (normal[axis] < 0);
}

// Where the six views lie on the picture: side by side, as of a long bone, or in two rows, as of a skull, whichever
// leaves them larger.
class Sheet {
public:
    explicit Sheet(const Bounds& bounds) : _least(bounds.Min()), _size(bounds.Max() - bounds.Min()) {
        constexpr int InARow = 3;
        const float longest = std::max({_size.x, _size.y, _size.z, 1e-9f});
        _edge = 0.03f * longest;  // keeps a brush off the next one
        float width = 0;
        for (int side = 0; side < Sides; ++side) {
            _corners[std::size_t(side)] = {width, 0};
            const Vector2 seen = SeenFrom(side, _size);
            width += std::min(seen.x, seen.y) + 2 * _edge;
        }
        const float square = longest + 2 * _edge;
        // A box of 10 x 1 x 1 has an edge of 0.3 and a width of 6 * 1.6 = 9.6, so it stays in a
        // row of length 10.6. A unit cube would need 6.36, more than 3 * 1.06, and goes into two
        // rows.
        _length = std::min(std::max(width, square), InARow * square);
        if (width > InARow * square)
            for (int side = 0; side < Sides; ++side)
                _corners[std::size_t(side)] = square * Vector2(side % InARow, side / InARow);
    }

    Vector2 PlaceOf(int side, Vector3 point) const {
        const Vector2 size = SeenFrom(side, _size), seen = SeenFrom(side, point - _least);
        // Turns a wide view so that its longer side runs along v; the constructor counted only the
        // shorter side as width.
        const Vector2 upright = size.x > size.y ? Vector2(seen.y, seen.x) : seen;
        return (_corners[std::size_t(side)] + _edge + upright) / _length;
    }

private:
    static Vector2 SeenFrom(int side, Vector3 vector) {
        const int axis = side / 2;
        return {vector[(axis + 1) % 3], vector[(axis + 2) % 3]};
    }

    const Vector3 _least, _size;
    float _edge = 0, _length = 1;
    std::array<Vector2, Sides> _corners;
};

}  // namespace

std::shared_ptr<Mesh> Unfolded(const Mesh& mesh) {
    constexpr unsigned None = ~0u;
    const std::vector<Vector3>& points = mesh.Positions();
    const Sheet sheet(mesh.LocalBounds());
    std::vector<unsigned> sources(points.size());  // of the vertices and, behind them, of their further copies
    std::iota(sources.begin(), sources.end(), 0u);
    std::vector<Vector2> places(points.size());
    std::vector<std::array<unsigned, Sides>> copies(points.size());
    for (auto& copiesOfOne : copies) copiesOfOne.fill(None);
    // The first side that uses a vertex keeps its number, a further one appends a copy. Of 8
    // vertices, number 5 stays 5 for its first side and becomes 8 for the next, with sources[8] =
    // 5. Sources and places must grow together.
    const auto copyFor = [&](int side, unsigned vertex) {
        unsigned& copy = copies[vertex][std::size_t(side)];
        if (copy != None) return copy;
        const bool isFirst = std::ranges::all_of(copies[vertex], [](unsigned other) { return other == None; });
        copy = isFirst ? vertex : unsigned(sources.size());
        if (!isFirst) sources.push_back(vertex), places.emplace_back();
        places[copy] = sheet.PlaceOf(side, points[vertex]);
        return copy;
    };

    std::vector<SubMesh> parts = mesh.SubMeshes();
    for (SubMesh& part : parts) {
        const std::size_t corners = part.topology == Topology::Triangles ? 3 : 1;
        for (std::size_t i = 0; i + corners <= part.indices.size(); i += corners) {
            unsigned* face = &part.indices[i];
            const Vector3 first = points[face[0]];
            // Goes by the winding of the corners, not by the stored normals. Lines and points have
            // no face and take side 0.
            const int side = corners < 3 ? 0 : SideOf(glm::cross(points[face[1]] - first, points[face[2]] - first));
            for (std::size_t corner = 0; corner < corners; ++corner) face[corner] = copyFor(side, face[corner]);
        }
    }

    const auto taken = [&](const auto& values) {
        std::decay_t<decltype(values)> result;
        // An attribute that the mesh lacks stays empty instead of being indexed.
        if (!values.empty())
            for (const unsigned source : sources) result.push_back(values[source]);
        return result;
    };
    auto unfolded = std::make_shared<Mesh>(mesh.Name());
    unfolded->SetPositions(taken(points));
    unfolded->SetNormals(taken(mesh.Normals()));
    unfolded->SetTangents(taken(mesh.Tangents()));
    unfolded->SetColors(taken(mesh.Colors()));
    unfolded->SetUV3(taken(mesh.UV3()));
    unfolded->SetUV(std::move(places));
    unfolded->SetSubMeshes(std::move(parts));
    return unfolded;
}

}  // namespace engine
