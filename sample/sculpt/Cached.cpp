// A costly field, remembered on a grid.
#include <array>
#include <atomic>
#include <cmath>

#include "sculpt/Field.h"
#include "sculpt/Spline.h"

namespace sample {
namespace {

// Puts a grid in front of a field that is costly to ask. At finds the block of 8 cells a side that
// holds the point, has BlockAt sample it on the first visit, and mixes the stored places around
// the point: 64 with spline weights for Smooth, 8 with straight mixing otherwise. Neighbouring
// blocks both store the places at their seam, so a lookup reads one block only.
template <Grid kind>
class CachedNode : public FieldNode {
public:
    CachedNode(FieldPtr field, float cell)
        : _field(std::move(field)), _cell(cell), _bounds(_field->Bounds().Grown(cell * Side)) {
        const Vec blocks = glm::ceil(_bounds.Size() / (cell * Side));
        _x = int(blocks.x), _y = int(blocks.y), _z = int(blocks.z);
        // Atomics can't be moved, so the list gets its full size here and is never resized; a null
        // place means a block not yet made.
        _blocks = std::vector<std::atomic<Block*>>(size_t(_x) * size_t(_y) * size_t(_z));
    }
    ~CachedNode() override {
        for (auto& block : _blocks) delete block.load();
    }

    float At(Vec p) const override {
        // Floor, not a cast: -0.5 must become -1 and be turned away below, where a cast would make
        // it 0.
        const Vec q = (p - _bounds.low) / _cell, f = glm::floor(q);
        const int x = int(f.x), y = int(f.y), z = int(f.z);
        if (x < 0 || y < 0 || z < 0 || x >= _x * Side || y >= _y * Side || z >= _z * Side) return _field->At(p);
        const Block& block = BlockAt(x / Side, y / Side, z / Side);
        // With Smooth, place 0 of a block lies one cell before it, so this index already names the
        // place before the cell. For x = 17 that is block 2, index 1, and the four places read are
        // 16 to 19.
        const float* corner = &block[size_t(((z % Side) * N + y % Side) * N + x % Side)];
        const Vec t = q - f;
        if constexpr (kind == Grid::Smooth) {
            const auto along = SplineWeights(t.x), up = SplineWeights(t.y), deep = SplineWeights(t.z);
            float sum = 0;
            for (size_t k = 0; k < Near; ++k)
                for (size_t j = 0; j < Near; ++j)
                    for (size_t i = 0; i < Near; ++i) sum += deep[k] * up[j] * along[i] * corner[(k * N + j) * N + i];
            return sum;
        } else {
            const auto row = [&](size_t at) { return Mix(corner[at], corner[at + 1], t.x); };
            return Mix(Mix(row(0), row(N), t.y), Mix(row(N * N), row(N * N + N), t.y), t.z);
        }
    }
    Box Bounds() const override { return _bounds; }
    float Thinnest() const override { return _field->Thinnest(); }

private:
    static constexpr int Side = 8;
    static constexpr int Near = kind == Grid::Smooth ? 4 : 2;  // places that tell the distance between them, in a row
    static constexpr int N = Side + Near - 1;                  // places along the edge of a block
    static constexpr int Before = Near / 2 - 1;                // of them, outside of the block
    static constexpr float Reach = 3;                          // farther distances are only known to be at least that
    using Block = std::array<float, N * N * N>;

    // Made when it is first needed. Two threads may make the same block: the second one's is thrown away.
    const Block& BlockAt(int x, int y, int z) const {
        std::atomic<Block*>& place = _blocks[size_t((z * _y + y) * _x + x)];
        // Acquire pairs with the exchange below: a thread that sees the pointer also sees the
        // values behind it.
        if (const Block* block = place.load(std::memory_order_acquire)) return *block;
        auto fresh = std::make_unique<Block>();
        const Vec low = _bounds.low + Vec(float(x), float(y), float(z)) * (_cell * Side) - _cell * Before;
        const float half = _cell * (N - 1) * 0.5f;
        // Half the edge times the root of 3 makes a ball that holds the whole block, corners
        // included.
        const auto simpler = _field->Near(low + half, half * 1.7321f, Reach);
        const FieldNode& field = simpler ? *simpler : *_field;
        for (int k = 0, i = 0; k < N; ++k)
            for (int j = 0; j < N; ++j)
                for (int l = 0; l < N; ++l, ++i)
                    (*fresh)[size_t(i)] =
                        std::clamp(field.At(low + Vec(float(l), float(j), float(k)) * _cell), -Reach, Reach);
        Block* expected = nullptr;
        // On failure `expected` has become the other thread's block, and `fresh` is freed on
        // return.
        if (place.compare_exchange_strong(expected, fresh.get())) return *fresh.release();
        return *expected;
    }

    FieldPtr _field;
    float _cell;
    Box _bounds;
    int _x, _y, _z;
    mutable std::vector<std::atomic<Block*>> _blocks;
};

}  // namespace

Field Field::Cached(float cell, Grid grid) const {
    if (grid == Grid::Smooth) return Field(std::make_shared<CachedNode<Grid::Smooth>>(_node, cell));
    return Field(std::make_shared<CachedNode<Grid::Straight>>(_node, cell));
}

}  // namespace sample
