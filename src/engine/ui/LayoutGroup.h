// Place the children of their node in a column, a row or a grid. Children are anchored at the upper left and keep their
// own sizes (a ContentSizer makes them follow their content) unless the group stretches them. Inactive children and
// those with an ignoring LayoutItem take no place.
#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/TextAnchor.h"

namespace engine {

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    bool operator==(const Padding&) const = default;
};
BOOST_DESCRIBE_STRUCT(Padding, (), (left, right, top, bottom))

class LayoutGroup : public Component {
public:
    Padding GetPadding() const { return _padding; }
    void SetPadding(Padding padding);
    void SetAlignment(TextAnchor alignment);

    // For the layout. The children have their final sizes, apart from what the group stretches.
    virtual void Arrange(Axis axis) = 0;
    virtual float ContentSize(Axis axis) const = 0;  // padding included

    BOOST_DESCRIBE_CLASS(LayoutGroup, (Component), (), (_padding, _alignment), ())

protected:
    template <class T>
    void Change(T& field, T value) {
        if (field == value) return;
        field = value;
        Layout::Mark(GetNode()->Rect());
    }
    // In sibling order.
    std::vector<RectTransform*> PlacedChildren() const;
    static const LayoutItem* ItemOf(const RectTransform& child);  // null without an enabled one
    static float SizeOf(const RectTransform& child, Axis axis);
    static void Place(RectTransform& child, Axis axis, float distance, float size);
    float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? _padding.left : _padding.top; }
    float PaddingAround(Axis axis) const;
    float RoomInside(Axis axis) const;
    // Of the room that is left over, what comes before the content.
    float AlignmentFraction(Axis axis) const;

    Padding _padding;
    TextAnchor _alignment = TextAnchor::UpperLeft;
};

// A column or a row.
class LinearGroup : public LayoutGroup {
public:
    void SetSpacing(float spacing) { Change(_spacing, spacing); }
    // Across the line, children become as large as the group has room; along it they share out its room in equal parts,
    // or by the growth that their LayoutItem has.
    void SetStretchesWidth(bool stretches) { Change(_stretchWidth, stretches); }
    void SetStretchesHeight(bool stretches) { Change(_stretchHeight, stretches); }

    void Arrange(Axis axis) override;
    float ContentSize(Axis axis) const override;

    BOOST_DESCRIBE_CLASS(LinearGroup, (LayoutGroup), (), (_spacing, _stretchWidth, _stretchHeight), ())

protected:
    virtual Axis Direction() const = 0;

    float _spacing = 0;
    bool _stretchWidth = false;
    bool _stretchHeight = false;

private:
    bool Stretches(Axis axis) const { return axis == Axis::Horizontal ? _stretchWidth : _stretchHeight; }
    float SpacingOf(const std::vector<RectTransform*>& children) const;
    float GrowthOf(const RectTransform& child) const;
    float OwnSize(const RectTransform& child, Axis axis) const;
    void ArrangeAlong(Axis axis);
    void ArrangeAcross(Axis axis);
};

class VerticalGroup final : public LinearGroup {
public:
    BOOST_DESCRIBE_CLASS(VerticalGroup, (LinearGroup), (), (), ())
protected:
    Axis Direction() const override { return Axis::Vertical; }
};

class HorizontalGroup final : public LinearGroup {
public:
    BOOST_DESCRIBE_CLASS(HorizontalGroup, (LinearGroup), (), (), ())
protected:
    Axis Direction() const override { return Axis::Horizontal; }
};

// Cells of one size, row by row; as many in a row as fit, or a set number.
class GridGroup final : public LayoutGroup {
public:
    void SetCellSize(Vector2 size) { Change(_cellSize, size); }
    void SetSpacing(Vector2 spacing) { Change(_spacing, spacing); }
    void SetColumns(int columns) { Change(_columns, columns); }  // 0: as many as fit
    // Cells become wider, so that they fill the row.
    void SetStretchesWidth(bool stretches) { Change(_stretchWidth, stretches); }
    int Columns() const { return _columns; }
    // How stretched columns share the row; all alike when there are none.
    void SetColumnShares(std::vector<float> shares) { Change(_columnShares, std::move(shares)); }

    void Arrange(Axis axis) override;
    float ContentSize(Axis axis) const override;

    BOOST_DESCRIBE_CLASS(GridGroup, (LayoutGroup), (), (), (_cellSize, _spacing, _columns, _stretchWidth))

private:
    int ColumnsFor(int cells) const;
    float BlockSize(Axis axis, int cells) const;
    float CellWidth(int columns) const;
    std::vector<float> ColumnWidths(int columns) const;

    Vector2 _cellSize{100};
    Vector2 _spacing{0};
    int _columns = 0;
    bool _stretchWidth = false;
    std::vector<float> _columnShares;
};

}  // namespace engine
