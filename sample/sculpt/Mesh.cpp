#include "sculpt/Mesh.h"

#include <meshoptimizer.h>

#include <numeric>
#include <tuple>
#include <unordered_map>

namespace sample {
namespace {

// Keeps the vertices that the indices use, in order of use.
Mesh Compacted(const Mesh& mesh, const std::vector<uint32_t>& indices) {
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
    for (size_t i = 0; i < indices.size(); i += 3) {
        const Vec a = positions[indices[i]];
        area += 0.5f * glm::length(glm::cross(positions[indices[i + 1]] - a, positions[indices[i + 2]] - a));
    }
    return area;
}

static std::vector<uint32_t> Simplified(const Mesh& mesh, const std::vector<uint32_t>& indices, size_t triangles,
                                        unsigned options) {
    std::vector<uint32_t> out(indices.size());
    out.resize(meshopt_simplify(out.data(), indices.data(), indices.size(), &mesh.positions[0].x, mesh.positions.size(),
                                sizeof(Vec), triangles * 3, 0.2f, options, nullptr));
    return out;
}

Mesh Simplified(const Mesh& mesh, size_t triangles, const FineArea& fine) {
    if (mesh.Triangles() <= triangles) return mesh;
    if (!fine.area) return Compacted(mesh, Simplified(mesh, mesh.indices, triangles, 0));
    std::vector<uint32_t> in, out;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        auto& side = fine.area(mesh.positions[mesh.indices[i]]) < 0 ? in : out;
        side.insert(side.end(), mesh.indices.begin() + long(i), mesh.indices.begin() + long(i + 3));
    }
    in = Simplified(mesh, in, size_t(float(triangles) * fine.share), meshopt_SimplifyLockBorder);
    out = Simplified(mesh, out, triangles - in.size() / 3, meshopt_SimplifyLockBorder);
    in.insert(in.end(), out.begin(), out.end());
    return Compacted(mesh, in);
}

void RemoveSplinters(Mesh& mesh) {
    constexpr float Good = 0.97f, Better = 0.02f;
    std::unordered_map<uint64_t, uint32_t> edges;  // from a to b: the corner at a
    const auto key = [](uint32_t a, uint32_t b) { return uint64_t(a) << 32 | b; };
    const auto next = [](uint32_t corner) { return corner / 3 * 3 + (corner + 1) % 3; };
    const auto& p = mesh.positions;
    // How well a triangle's direction agrees with the surface's at its corners: 1 when it is the same.
    const auto agrees = [&](uint32_t a, uint32_t b, uint32_t c) {
        const Vec face = glm::cross(p[b] - p[a], p[c] - p[a]), n = mesh.normals[a] + mesh.normals[b] + mesh.normals[c];
        return glm::dot(face, n) / std::max(glm::length(face) * glm::length(n), 1e-9f);
    };
    auto& corners = mesh.indices;
    for (uint32_t i = 0; i < corners.size(); ++i) edges[key(corners[i], corners[next(i)])] = i;
    for (int round = 0; round < 3; ++round)
        for (uint32_t t = 0; t < corners.size(); t += 3) {
            if (agrees(corners[t], corners[t + 1], corners[t + 2]) > Good) continue;
            uint32_t i = t;  // where the longest edge begins
            for (uint32_t k = t + 1; k < t + 3; ++k)
                if (glm::distance(p[corners[k]], p[corners[next(k)]]) >
                    glm::distance(p[corners[i]], p[corners[next(i)]]))
                    i = k;
            const uint32_t a = corners[i], b = corners[next(i)], c = corners[next(next(i))];
            const auto other = edges.find(key(b, a));
            if (other == edges.end()) continue;
            const uint32_t j = other->second, d = corners[next(next(j))];
            if (c == d || edges.count(key(c, d)) || edges.count(key(d, c))) continue;
            if (std::min(agrees(a, d, c), agrees(d, b, c)) < std::min(agrees(a, b, c), agrees(b, a, d)) + Better)
                continue;
            edges.erase(key(a, b)), edges.erase(key(b, a));
            const uint32_t u = j / 3 * 3;
            corners[t] = a, corners[t + 1] = d, corners[t + 2] = c;
            corners[u] = d, corners[u + 1] = b, corners[u + 2] = c;
            for (const uint32_t first : {t, u})
                for (uint32_t k = first; k < first + 3; ++k) edges[key(corners[k], corners[next(k)])] = k;
        }
}

void SharpenEdges(Mesh& mesh) {
    constexpr float Alike = 0.8f;
    std::vector<Vec> faces(mesh.positions.size(), Vec(0));
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const uint32_t a = mesh.indices[i], b = mesh.indices[i + 1], c = mesh.indices[i + 2];
        const Vec face = glm::cross(mesh.positions[b] - mesh.positions[a], mesh.positions[c] - mesh.positions[a]);
        for (const uint32_t v : {a, b, c}) faces[v] += face;
    }
    for (size_t v = 0; v < faces.size(); ++v) {
        const float size = glm::length(faces[v]);
        if (size < 1e-9f || glm::dot(mesh.normals[v], faces[v]) > Alike * size) continue;
        const Vec out = faces[v] / size, along = Vec(mesh.tangents[v]);
        mesh.normals[v] = out;
        if (const Vec flat = along - out * glm::dot(along, out); glm::length(flat) > 1e-4f)
            mesh.tangents[v] = glm::vec4(glm::normalize(flat), mesh.tangents[v].w);
    }
}

// For each vertex, one that stands for its piece.
static std::vector<uint32_t> PieceOfEach(const Mesh& mesh) {
    std::vector<uint32_t> root(mesh.positions.size());
    std::iota(root.begin(), root.end(), 0u);
    const auto find = [&](uint32_t i) {
        while (root[i] != i) i = root[i] = root[root[i]];
        return i;
    };
    for (size_t i = 0; i < mesh.indices.size(); i += 3)
        for (size_t k = 1; k < 3; ++k) root[find(mesh.indices[i + k])] = find(mesh.indices[i]);
    for (uint32_t i = 0; i < root.size(); ++i) root[i] = find(i);
    return root;
}

std::vector<std::vector<Vec>> Pieces(const Mesh& mesh) {
    const auto before = [](Vec a, Vec b) { return std::tie(a.x, a.y, a.z) < std::tie(b.x, b.y, b.z); };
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
    for (size_t i = 0; i < mesh.indices.size(); i += 3) ++size[piece[mesh.indices[i]]];
    const uint32_t largest = size.empty() ? 0 : *std::max_element(size.begin(), size.end());
    std::vector<uint32_t> kept;
    for (size_t i = 0; i < mesh.indices.size(); i += 3)
        if (float(size[piece[mesh.indices[i]]]) >= share * float(largest))
            kept.insert(kept.end(), mesh.indices.begin() + long(i), mesh.indices.begin() + long(i + 3));
    return Compacted(mesh, kept);
}

}  // namespace sample
