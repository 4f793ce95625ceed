// Ways over the surface of a mesh. What is measured along them never leaks through a thin bone.
#pragma once

#include <array>
#include <map>

#include "sculpt/Mesh.h"

namespace sample {

// The weights of a triangle's corners for its point that is nearest to `p`.
Vec NearestIn(const std::array<Vec, 3>& corners, Vec p);

struct Spot {
    size_t triangle;
    Vec at, normal;
};
Spot NearestSpot(const Mesh& mesh, Vec to);
// Where the point of a line lies that is nearest to `p`: from 0 to 1.
float ShareAlong(Vec from, Vec to, Vec p);

class Ways {
public:
    explicit Ways(const Mesh& mesh);

    // Spots close to each other, along the shortest way. Only the two ends where no way leads from one to the other.
    std::vector<Spot> Between(const Spot& from, const Spot& to) const;

    // How far the surface is from the nearest of some spots. A way counts several times its length where the surface
    // has turned its back on the spot it started from: so an area ends at a border of the bone.
    class Spread {
    public:
        float At(const Spot& spot) const;

    private:
        friend class Ways;
        struct Arrival {
            float distance = Far;
            Vec facing{0};           // of the spot that the way started from
            uint32_t from = NoNode;  // the node before,
            size_t through = 0;      // and the triangle between them
        };
        const Ways* _ways = nullptr;
        std::vector<Arrival> _arrivals;  // by node
        std::multimap<size_t, Spot> _starts;
    };
    Spread From(const std::vector<Spot>& spots, float reach) const;

    static constexpr float Far = 1e9f;

private:
    static constexpr uint32_t NoNode = ~0u;
    // Ways run straight across a triangle, between nodes on its edges.
    struct Node {
        Vec at, normal;
        std::vector<size_t> triangles;
    };
    Spread Walk(const std::vector<Spot>& spots, float reach, bool mindsTurning) const;

    float _step;  // between the nodes of an edge
    std::vector<Node> _nodes;
    std::vector<std::vector<uint32_t>> _around;  // the nodes of each triangle
};

}  // namespace sample
