/*
 * Looks for faults in the mesh of each model. HolesIn matches every edge with its reverse in a
 * neighbouring triangle, which shows open borders and, through the Euler characteristic, the
 * number of through-holes. LargestBite compares the normals with the way the triangles face.
 * UnsoundSurfaces turns both into faults and adds what connective structures lost in the
 * reduction.
 */
#include "examination/Surfaces.h"

#include "sculpt/Groups.h"

namespace sample {
namespace {

struct Holes {
    int through = 0;    // as in a ring, of all pieces together
    int openEdges = 0;  // where the surface has a border: it looks torn
};

// Where the surface merely touches itself, it counts as apart.
Holes HolesIn(const Mesh& mesh) {
    using Point = std::array<float, 3>;
    const auto& corners = mesh.indices;
    // Corners are matched by their exact coordinates and not by index, so vertices that are stored
    // twice at one place still join.
    const auto point = [&](size_t corner) {
        const Vec p = mesh.positions[corners[corner]];
        return Point{p.x, p.y, p.z};
    };
    // Goes round within a triangle: 3 to 4, 4 to 5, 5 back to 3.
    const auto next = [](uint32_t corner) { return corner / 3 * 3 + (corner + 1) % 3; };
    std::multimap<std::pair<Point, Point>, uint32_t> edges;  // by their ends: the corner at the first
    for (uint32_t i = 0; i < corners.size(); ++i) edges.emplace(std::pair(point(i), point(next(i))), i);
    Holes holes;
    Groups vertices(corners.size()), pieces(corners.size() / 3);
    for (uint32_t i = 0; i < corners.size(); ++i) {
        // Neighbours that are wound alike run along their common edge in opposite directions, so
        // the reversed edge is the neighbour's.
        const auto other = edges.find({point(next(i)), point(i)});
        if (other == edges.end()) {
            ++holes.openEdges;
            continue;
        }
        // The neighbour's corner lies at the far end of this edge and the one after it at the near
        // end, hence the crossed joining. Corners join through edges alone, so two tips that touch
        // at a point remain two vertices.
        vertices.Join(i, next(other->second)), vertices.Join(next(i), other->second);
        pieces.Join(i / 3, other->second / 3);
        edges.erase(other);
    }
    // A closed surface has 3 edges for 2 triangles, so V - E + F becomes V - F / 2, and F / 2 is a
    // sixth of the corners. A tetrahedron gives 4 - 2 = 2 and so 1 - 2 / 2 = 0 holes; a ring gives
    // 0 and so 1. With open edges the number means nothing, which is why the caller asks for those
    // first.
    const long euler = vertices.Count() - long(corners.size() / 6);
    holes.through = int(pieces.Count() - euler / 2);
    return holes;
}

struct Bite {
    float size = 0;  // square centimetres
    Vec at{0};
};

// The largest triangle that is lit as if it looked elsewhere.
Bite LargestBite(const Mesh& mesh) {
    const float sideways = std::cos(glm::radians(75.f));
    Bite largest;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const uint32_t* v = &mesh.indices[i];
        const Vec a = mesh.positions[v[0]], b = mesh.positions[v[1]], c = mesh.positions[v[2]];
        const Vec face = glm::cross(b - a, c - a);
        const float size = glm::length(face);
        // The cross product is twice the area long. Triangles without area stop here as well.
        if (0.5f * size <= largest.size) continue;
        // One corner whose normal is more than 75 degrees off the face is enough.
        for (size_t k = 0; k < 3; ++k)
            if (glm::dot(mesh.normals[v[k]], face) < sideways * size) largest = {0.5f * size, (a + b + c) / 3.f};
    }
    return largest;
}

}  // namespace

std::vector<Fault> UnsoundSurfaces(const std::vector<Structure>& structures, const std::vector<Model>& models) {
    constexpr float SmallestBite = 0.1f, MostLost = 0.024f;
    std::map<std::string, const Structure*> known;
    // A right model of its own is judged by the same structure as the left one.
    for (const Structure& s : structures) known[s.id] = known[s.id + "_CLONED"] = &s;
    std::vector<Fault> faults;
    for (const Model& model : models) {
        const Structure& s = *known.at(model.id);
        if (const Holes holes = HolesIn(model.mesh); holes.openEdges > 0)
            faults.push_back({"open surface", model.id, model.id + Line(" has %d open edges", holes.openEdges)});
        else if (s.holes && holes.through != *s.holes)
            faults.push_back(
                {"hole", model.id, model.id + Line(" has %d through-holes, not %d", holes.through, *s.holes)});
        if (const Bite bite = LargestBite(model.mesh); bite.size >= SmallestBite)
            faults.push_back(
                {"dark bite", model.id, model.id + ": a triangle is lit from the wrong side", bite.size, bite.at});
        const Vec size = model.mesh.Bounds().Size();
        // The longest side of the box stands for the length: at 50 cm, up to 1.2 cm may be lost.
        const float length = std::max({size.x, size.y, size.z});
        if (s.system == "connective" && model.lost.by > MostLost * length)
            faults.push_back({"lost in the reduction", model.id,
                              model.id + Line(": %.1f %% of its length", 100 * model.lost.by / length), model.lost.by,
                              model.lost.at});
    }
    return faults;
}

}  // namespace sample
