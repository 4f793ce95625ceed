// What a material makes of a mesh, vertex by vertex, before any light falls on it. A draft keeps it, and then draws
// structures of many materials at once: without a graphics card each change of material costs as much as a hundred
// triangles.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class GpuMesh;
class Material;

// As worn.glsl reads it: four bytes in each.
struct WornVertex {
    std::uint32_t color, gloss, glow;
};

class WornColors {
public:
    // Whether the material can be told by its vertices: a lit surface without cut-outs, seen from one side.
    static bool CanTell(const Material& material);

    // Null when they are not known yet and `mayMake` forbids to find out.
    const std::vector<WornVertex>* Of(const GpuMesh& mesh, const Material& material, bool mayMake);

private:
    std::uint64_t _mesh = 0, _material = 0, _pictures = 0;  // the versions
    std::vector<WornVertex> _vertices;
};

}  // namespace engine
