#include "sculpt/Mesh.h"

#include <meshoptimizer.h>

#include <numeric>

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

Mesh WithoutCrumbs(const Mesh& mesh, float share) {
    std::vector<uint32_t> root(mesh.positions.size());
    std::iota(root.begin(), root.end(), 0u);
    const auto find = [&](uint32_t i) {
        while (root[i] != i) i = root[i] = root[root[i]];
        return i;
    };
    for (size_t i = 0; i < mesh.indices.size(); i += 3)
        for (size_t k = 1; k < 3; ++k) root[find(mesh.indices[i + k])] = find(mesh.indices[i]);
    std::vector<uint32_t> size(mesh.positions.size());
    for (size_t i = 0; i < mesh.indices.size(); i += 3) ++size[find(mesh.indices[i])];
    const uint32_t largest = size.empty() ? 0 : *std::max_element(size.begin(), size.end());
    std::vector<uint32_t> kept;
    for (size_t i = 0; i < mesh.indices.size(); i += 3)
        if (float(size[find(mesh.indices[i])]) >= share * float(largest))
            kept.insert(kept.end(), mesh.indices.begin() + long(i), mesh.indices.begin() + long(i + 3));
    return Compacted(mesh, kept);
}

}  // namespace sample
