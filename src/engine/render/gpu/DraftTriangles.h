// The triangles that a picture needs. Without a graphics card a single core places them all, and of a whole body one in
// ten is seen: the others face away, lie between the middles of all pixels, or deep inside. Only drafts leave out the
// last kind, for which they go by the draft before.
#pragma once

#include <vector>

#include "engine/render/gpu/DraftDepths.h"
#include "engine/render/gpu/WornColors.h"

namespace engine {

class Mesh;

// A level of a mesh with only the vertices that it needs, side by side.
struct DraftShape {
    DraftShape(const Mesh& mesh, int level);

    Bounds bounds;
    std::vector<Vector3> places;     // in the mesh's own space
    std::vector<Vector3> normals;    // there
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
        bool isMirrored = false;
        Matrix4 toPixels{1};
        bool mayBeCovered = false;
        Matrix4 toCells{1};  // of the last draft
        Vector4 nearer{0};   // there: so far a place has to lie behind all that was seen
        // What it is made of, when it is drawn together with others; all of them are placed as the first one.
        const std::vector<WornVertex>* worn = nullptr;
        bool isFirst = false;
        std::optional<Matrix4> toFirst;  // none: it stands as that one does
    };
    struct Range {
        int first = 0, count = 0;  // indices
    };

    // On all cores, for a picture of this size. The parts of each shape follow each other.
    static std::vector<Range> Pick(const std::vector<Turned>& shapes, Vector2 size, const DraftDepths& depths);
    static unsigned Buffer();  // of the indices
    // From the first of those that are drawn together to the last. After every so many, the other cores begin with the
    // pixels.
    static void DrawTogether(Range triangles, int trianglesAtOnce);
    static void DrawPoint();  // a triangle without any extent, in the same way
};

}  // namespace engine
