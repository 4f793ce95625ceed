// The triangles that a draft needs. Without a graphics card a single core places them all, and of a whole body one in
// ten is seen: the others face away, or lie deep inside.
#pragma once

#include <vector>

#include "engine/render/gpu/DraftDepths.h"

namespace engine {

class Mesh;

// A level of a mesh with only the vertices that it needs, side by side.
struct DraftShape {
    DraftShape(const Mesh& mesh, int level);

    Bounds bounds;
    std::vector<Vector3> places;     // in the mesh's own space
    std::vector<unsigned> vertices;  // the numbers that these have in the mesh
    std::vector<unsigned> corners;   // three for each triangle, as numbers of places
    std::vector<int> ends;           // of the parts, among the corners
};

class DraftTriangles {
public:
    // All places are in the shape's own space.
    struct Turned {
        const DraftShape* shape = nullptr;
        unsigned firstVertex = 0;  // in the buffer
        bool isOneSided = false;
        Vector4 eye{0};  // w: 0 for the direction to a far one
        bool mayBeCovered = false;
        Matrix4 toCells{1};  // of the last draft
        Vector4 nearer{0};   // there: so far a place has to lie behind all that was seen
    };
    struct Range {
        int first = 0, count = 0;  // indices
    };

    // On all cores. The parts of each shape follow each other.
    static std::vector<Range> Pick(const std::vector<Turned>& shapes, const DraftDepths& depths);
    static unsigned Buffer();  // of the indices
};

}  // namespace engine
