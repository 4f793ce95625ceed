// The place of a node on its canvas. Anchors, pivot, size delta, anchored position and offsets all show one state.
// Sizes and places answer at once from the parent's present size, also on inactive nodes.
#pragma once

#include <array>

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

class Canvas;

class RectTransform final : public Component {
public:
    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    Vector2 SizeDelta() const { return _sizeDelta; }
    // From the reference point, which lies between the anchors at the pivot's fraction, to the pivot.
    Vector2 AnchoredPosition() const { return _anchoredPosition; }
    Vector3 AnchoredPosition3D() const { return {_anchoredPosition, _z}; }
    Vector2 OffsetMin() const;  // from the lower left anchor to the lower left corner
    Vector2 OffsetMax() const;  // from the upper right anchor to the upper right corner

    void SetAnchorMin(Vector2 anchor);
    void SetAnchorMax(Vector2 anchor);
    void SetAnchors(Vector2 min, Vector2 max);
    void SetPivot(Vector2 pivot);
    void SetSizeDelta(Vector2 size);
    void SetAnchoredPosition(Vector2 position);  // keeps z
    void SetAnchoredPosition3D(Vector3 position);
    void SetOffsetMin(Vector2 offset);
    void SetOffsetMax(Vector2 offset);
    void SetWidth(float width);  // keeps the anchors
    void SetHeight(float height);
    // Fills the parent.
    void Stretch();

    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    Vector2 Size() const;
    engine::Rect LocalRect() const;  // around the pivot
    // Lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;
    engine::Rect WorldRect() const;  // the box around the corners
    bool ContainsScreenPoint(Vector2 screenPoint, Camera* camera = nullptr) const;
    // None when the rect's plane is missed.
    std::optional<Vector2> ScreenToLocal(Vector2 screenPoint, Camera* camera = nullptr) const;

    // The topmost canvas above, this node included.
    Canvas* RootCanvas() const;

    BOOST_DESCRIBE_CLASS(RectTransform, (Component), (), (), (_anchorMin, _anchorMax, _pivot, _sizeDelta, _anchoredPosition, _z))

private:
    friend class Node;

    // Node asks here for the local position of its pose, and hands over a position that was set.
    Vector3 PivotInParent() const;
    void SetPivotInParent(Vector3 position);
    // Runs "rect size changed" on this node and all below whose size did change.
    void SizeMayHaveChanged();

    Vector2 _anchorMin{0.5f};
    Vector2 _anchorMax{0.5f};
    Vector2 _pivot{0.5f};
    Vector2 _sizeDelta{100};
    Vector2 _anchoredPosition{0};
    float _z = 0;
    Vector2 _lastSize{-1};
};

}  // namespace engine
