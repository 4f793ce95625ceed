// How long each row of a list is and where it starts, in whole canvas units along the scroll axis.
#pragma once

#include <functional>
#include <limits>
#include <vector>

#include <glm/glm.hpp>

namespace atlas {

// The first and the last row of a range, both inside it.
using Point = glm::ivec2;
// A loop from x to y runs zero times.
inline constexpr Point EmptyRange{std::numeric_limits<int>::max(), std::numeric_limits<int>::min()};
inline bool IsInside(Point range, int row) { return range.x <= row && row <= range.y; }

class ISpacer {
public:
    virtual ~ISpacer() = default;
    virtual bool Has(int index) const = 0;
    virtual int TotalSize() const = 0;
    virtual int GetSize(int index) const = 0;
    virtual int GetPosition(int index) const = 0;
    virtual void Insert(int index) = 0;
    virtual void Remove(int index) = 0;
    // The rows that overlap the window or touch it.
    virtual Point GetVisibleCellRange(int screenStart, int screenEnd) const = 0;
};

class UniformSpacer final : public ISpacer {
public:
    UniformSpacer(int cellSize, int cellCount) : _cellSize(cellSize), _cellCount(cellCount) {}
    bool Has(int index) const override { return index >= 0 && index < _cellCount; }
    int TotalSize() const override { return _cellSize * _cellCount; }
    int GetSize(int) const override { return _cellSize; }
    int GetPosition(int index) const override { return index * _cellSize; }
    void Insert(int) override { ++_cellCount; }
    void Remove(int) override { --_cellCount; }
    Point GetVisibleCellRange(int screenStart, int screenEnd) const override;

private:
    int _cellSize;
    int _cellCount;
};

// Asks for the size of every row once.
class NonUniformSpacer final : public ISpacer {
public:
    using SizeForIndex = std::function<int(int row)>;

    NonUniformSpacer(SizeForIndex sizeForIndex, int cellCount);
    int NumberOfSizes() const { return static_cast<int>(_positions.size()) - 1; }
    bool Has(int index) const override { return index >= 0 && index < NumberOfSizes(); }
    int TotalSize() const override { return _positions.back(); }
    int GetSize(int index) const override;
    int GetPosition(int index) const override;
    void Insert(int index) override;
    void Remove(int index) override;
    Point GetVisibleCellRange(int screenStart, int screenEnd) const override;

private:
    int SizeOf(int index) const;

    SizeForIndex _sizeForIndex;
    std::vector<int> _positions{0};  // of each row, and the end of the last one
};

}  // namespace atlas
