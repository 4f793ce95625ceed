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

class LayoutGroup : public Component, public ILayoutController {
public:
    Padding GetPadding() const { return _padding; }
    void SetPadding(Padding padding);
    TextAnchor Alignment() const { return _alignment; }
    void SetAlignment(TextAnchor alignment);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnRectSizeChanged() override;

    BOOST_DESCRIBE_CLASS(LayoutGroup, (Component), (), (_padding, _alignment), ())

protected:
    void MarkForLayout() const;
    // In sibling order.
    std::vector<RectTransform*> PlacedChildren() const;
    // Puts the child's edge at this distance from the group's left or upper edge, with this size.
    static void Place(RectTransform* child, Axis axis, float distance, float size);

    Padding _padding;
    TextAnchor _alignment = TextAnchor::UpperLeft;
};

// A column or a row.
class LinearGroup : public LayoutGroup {
public:
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing);
    // Across the line children become as long as the group; along it they share out what is left over, by the growth of
    // their LayoutItem (1 without one).
    bool StretchesWidth() const { return _stretchWidth; }
    void SetStretchesWidth(bool stretches);
    bool StretchesHeight() const { return _stretchHeight; }
    void SetStretchesHeight(bool stretches);

    void Arrange(Axis axis) override;
    float ContentSize(Axis axis) const override;

    BOOST_DESCRIBE_CLASS(LinearGroup, (LayoutGroup), (), (_spacing, _stretchWidth, _stretchHeight), ())

protected:
    virtual Axis Direction() const = 0;

    float _spacing = 0;
    bool _stretchWidth = false;
    bool _stretchHeight = false;

private:
    void ArrangeAlong(Axis axis);
    void ArrangeAcross(Axis axis);
};

class VerticalGroup final : public LinearGroup {
public:
    BOOST_DESCRIBE_CLASS(VerticalGroup, (LinearGroup), (), (), ())
protected:
    Axis Direction() const override { return Vertical; }
};

class HorizontalGroup final : public LinearGroup {
public:
    BOOST_DESCRIBE_CLASS(HorizontalGroup, (LinearGroup), (), (), ())
protected:
    Axis Direction() const override { return Horizontal; }
};

// Cells of one size, row by row; as many in a row as fit, or a set number.
class GridGroup final : public LayoutGroup {
public:
    Vector2 CellSize() const { return _cellSize; }
    void SetCellSize(Vector2 size);
    Vector2 Spacing() const { return _spacing; }
    void SetSpacing(Vector2 spacing);
    int Columns() const { return _columns; }  // 0: as many as fit
    void SetColumns(int columns);
    // Cells become wider, so that they fill the row.
    bool StretchesWidth() const { return _stretchWidth; }
    void SetStretchesWidth(bool stretches);

    void Arrange(Axis axis) override;
    float ContentSize(Axis axis) const override;

    BOOST_DESCRIBE_CLASS(GridGroup, (LayoutGroup), (), (), (_cellSize, _spacing, _columns, _stretchWidth))

private:
    int ColumnCount() const;

    Vector2 _cellSize{100};
    Vector2 _spacing{0};
    int _columns = 0;
    bool _stretchWidth = false;
};

}  // namespace engine
