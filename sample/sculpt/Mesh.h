// Triangles with normals and texture coordinates.
#pragma once

#include <cstdint>

#include "sculpt/Field.h"

namespace sample {

struct Mesh {
    std::vector<Vec> positions, normals;
    std::vector<Vec2> uvs;            // (0, 0) is the upper left corner of the texture
    std::vector<glm::vec4> tangents;  // direction of growing u; w as in glTF
    std::vector<uint32_t> indices;    // counter-clockwise seen from outside
    size_t Triangles() const { return indices.size() / 3; }
    Box Bounds() const;
    float Area() const;
};

// The places of each connected piece. Where the texture is cut, the mesh still hangs together.
std::vector<std::vector<Vec>> Pieces(const Mesh& mesh);
// Drops pieces that are smaller than `share` of the largest one: crumbs of noise and carving.
Mesh WithoutCrumbs(const Mesh& mesh, float share);

}  // namespace sample
