/*
 * Measures triangle meshes and takes them apart into connected pieces. PieceOfEach joins the
 * corners of each triangle into groups, and both Pieces and WithoutCrumbs build on it. Pieces
 * first welds equal positions, while WithoutCrumbs takes the indices as they are, so there
 * vertices doubled along a cut keep their sides apart.
 */
#include "sculpt/Mesh.h"

#include <tuple>

#include "sculpt/Groups.h"

namespace sample {
namespace {

// Keeps the vertices that the indices use, in order of use.
Mesh Compacted(const Mesh& mesh, const std::vector<uint32_t>& indices) {
    // Carries over positions, normals and indices; uvs and tangents stay empty. Normals must be
    // absent or match the positions one to one.
    Mesh out;
    std::vector<uint32_t> place(mesh.positions.size(), ~0u);
    for (uint32_t i : indices) {
        if (place[i] == ~0u) {
            place[i] = uint32_t(out.positions.size());
            out.positions.push_back(mesh.positions[i]);
            if (!mesh.normals.empty()) out.normals.push_back(mesh.normals[i]);
        }
        out.indices.push_back(place[i]);
    }
    return out;
}

}  // namespace

Box Mesh::Bounds() const {
    Box box;
    for (Vec p : positions) box.Add(p);
    return box;
}

float Mesh::Area() const {
    float area = 0;
    // Half the cross product of two sides: with perpendicular sides of 1 and 2 this adds 1.
    for (size_t i = 0; i < indices.size(); i += 3) {
        const Vec a = positions[indices[i]];
        area += 0.5f * glm::length(glm::cross(positions[indices[i + 1]] - a, positions[indices[i + 2]] - a));
    }
    return area;
}

// For each vertex, one that stands for its piece.
static std::vector<uint32_t> PieceOfEach(const Mesh& mesh) {
    Groups pieces(mesh.positions.size());
    for (size_t i = 0; i < mesh.indices.size(); i += 3)
        for (size_t k = 1; k < 3; ++k) pieces.Join(mesh.indices[i + k], mesh.indices[i]);
    std::vector<uint32_t> piece(mesh.positions.size());
    for (uint32_t i = 0; i < piece.size(); ++i) piece[i] = pieces.Of(i);
    return piece;
}

std::vector<std::vector<Vec>> Pieces(const Mesh& mesh) {
    const auto before = [](Vec a, Vec b) { return std::tie(a.x, a.y, a.z) < std::tie(b.x, b.y, b.z); };
    // Finds vertices at exactly the same place, however many the cuts have made of them; a tiny
    // difference keeps them apart. Vertices that no triangle uses never get in.
    std::map<Vec, uint32_t, decltype(before)> places(before);
    Mesh welded;
    for (uint32_t i : mesh.indices) {
        const auto [place, isNew] = places.emplace(mesh.positions[i], uint32_t(welded.positions.size()));
        if (isNew) welded.positions.push_back(place->first);
        welded.indices.push_back(place->second);
    }
    std::map<uint32_t, std::vector<Vec>> pieces;
    const std::vector<uint32_t> piece = PieceOfEach(welded);
    for (size_t i = 0; i < piece.size(); ++i) pieces[piece[i]].push_back(welded.positions[i]);
    std::vector<std::vector<Vec>> out;
    for (auto& [first, positions] : pieces) out.push_back(std::move(positions));
    return out;
}

Mesh WithoutCrumbs(const Mesh& mesh, float share) {
    const std::vector<uint32_t> piece = PieceOfEach(mesh);
    std::vector<uint32_t> size(mesh.positions.size());
    // Counts triangles, not vertices, under the vertex that stands for the piece.
    for (size_t i = 0; i < mesh.indices.size(); i += 3) ++size[piece[mesh.indices[i]]];
    const uint32_t largest = size.empty() ? 0 : *std::max_element(size.begin(), size.end());
    std::vector<uint32_t> kept;
    // With a share of 0.25 and a largest piece of 400 triangles, one of 100 stays and one of 99
    // goes.
    for (size_t i = 0; i < mesh.indices.size(); i += 3)
        if (float(size[piece[mesh.indices[i]]]) >= share * float(largest))
            kept.insert(kept.end(), mesh.indices.begin() + long(i), mesh.indices.begin() + long(i + 3));
    return Compacted(mesh, kept);
}

}  // namespace sample
