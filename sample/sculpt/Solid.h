// A finished mesh, or several as one, to measure by: how far, how deep, what lies behind it.
#pragma once

#include <array>

#include "sculpt/Mesh.h"

namespace sample {

class Solid {
public:
    using Triangle = std::array<Vec, 3>;
    explicit Solid(std::vector<Triangle> triangles);

    // Spread over the surface, half a centimetre apart at most.
    const std::vector<Vec>& Points() const { return _points; }
    const std::vector<Triangle>& Triangles() const { return _triangles; }
    float Area() const;
    float Volume() const;
    const Box& Bounds() const { return _nodes[0].box; }

    Vec NearestTo(Vec p) const;
    bool Contains(Vec p) const;
    // Below zero inside.
    float DistanceTo(Vec p) const;
    // Where the straight line through `p` along `axis` meets the surface: centimetres from `p`, in order.
    std::vector<float> Crossings(Vec p, Vec axis) const;

private:
    // A tree of boxes: the two halves of a node follow it, the first at once and the second at `second`.
    struct Node {
        Box box;
        size_t first, last;  // triangles
        size_t second = 0;   // 0: it has no halves
    };
    void Divide(size_t first, size_t last);
    template <class F>
    void Follow(Vec p, Vec axis, float from, F meet) const;

    std::vector<Triangle> _triangles;
    std::vector<Node> _nodes;
    std::vector<Vec> _points;
};

// Zero within the box.
float DistanceTo(const Box& box, Vec p);
// The triangles of each connected piece.
std::vector<std::vector<Solid::Triangle>> ConnectedIn(const std::vector<Solid::Triangle>& triangles);
std::vector<Solid::Triangle> TrianglesOf(const Mesh& mesh, bool mirrored = false);

}  // namespace sample
