// Takes the surface from a field: only the neighbourhood of the surface is ever looked at, block by block.
#pragma once

#include <array>
#include <unordered_map>

#include "sculpt/Mesh.h"

namespace sample {

class Surface {
public:
    // `cell` is the edge of the cells the space is divided into; details smaller than that are lost.
    // A rough one has nearly the same area, in half the time; Smoothen() makes it a whole one.
    enum class Finish { Whole, Rough };
    Surface(const Field& field, float cell, Finish finish = Finish::Whole);
    void Smoothen();

    const Mesh& Triangles() const { return _mesh; }
    // The field as it is near `p`, quick to evaluate; right only close to the surface.
    const FieldNode& FieldAt(Vec p) const;
    Vec NormalAt(Vec p) const;
    Vec Projected(Vec p) const;  // moved onto the surface

private:
    static constexpr int Side = 8;  // cells along the edge of a block
    struct Spot {
        int x, y, z;
        bool operator==(const Spot&) const = default;
    };
    struct SpotHash {
        size_t operator()(const Spot& s) const {
            return size_t(s.x * 73856093) ^ size_t(s.y * 19349663) ^ size_t(s.z * 83492791);
        }
    };
    using Sheets = std::array<uint8_t, 12>;  // for each edge of a cell, which of its vertices it belongs to
    struct Block {
        Spot at;
        FieldPtr field;
        std::vector<float> corners;      // Side + 1 values along each edge
        std::vector<uint32_t> vertices;  // the first one of each cell, or None
        std::vector<Sheets> sheets;
    };
    static constexpr uint32_t None = ~0u;

    void Search(int blocks);
    std::vector<float> CornersOf(const FieldNode& field, Spot at) const;
    void AddBlock(const FieldPtr& field, Spot at, std::vector<float> corners);
    void AgreeWithNeighbours(Block& block) const;
    void Follow();
    void PlaceVertices(Block& block);
    void Connect();
    void PartTouching();
    void Divide(const std::vector<bool>& isOnEdge);
    void Relax();
    std::vector<bool> NearBends() const;
    void MeetEdges();
    Vec CornerAt(Spot block, int x, int y, int z) const;
    uint32_t VertexOf(Spot cell, size_t edge) const;

    Field _field;
    float _cell;
    Vec _origin;
    std::vector<Block> _blocks;
    std::unordered_map<Spot, size_t, SpotHash> _places;
    std::vector<std::array<uint32_t, 4>> _quads;
    Mesh _mesh;
};

}  // namespace sample
