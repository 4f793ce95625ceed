// The place of a node on its canvas. Anchors, pivot, size delta, anchored position and offsets all show one state.
// Sizes and places answer at once from the parent's present size, also on inactive nodes; a rect that waits for its
// layout group is laid out first.
#pragma once

#include <array>

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

class Canvas;
class CanvasGroup;
class ContentSizer;
class Graphic;
class LayoutGroup;
class LayoutItem;
class Mask;

class RectTransform final : public Component {
public:
    Vector2 AnchorMin() const;
    Vector2 AnchorMax() const;
    Vector2 Pivot() const { return _pivot; }
    Vector2 SizeDelta() const;
    // From the reference point, which lies between the anchors at the pivot's fraction, to the pivot.
    Vector2 AnchoredPosition() const;
    Vector3 AnchoredPosition3D() const { return {AnchoredPosition(), _z}; }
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

    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(RectTransform, (Component), (), (),
                         (_anchorMin, _anchorMax, _pivot, _sizeDelta, _anchoredPosition, _z))

private:
    friend class Node;
    friend class NodeLife;
    friend class Component;
    friend class Canvas;
    friend class CanvasGroup;
    friend class Graphic;
    friend class Layout;
    friend class LayoutGroup;
    friend class ContentSizer;
    friend class CanvasRenderer;
    friend class CanvasStack;

    // --- Node asks and tells ---
    // The local position of the node's pose, and one that was set.
    Vector3 PivotInParent() const;
    void SetPivotInParent(Vector3 position);
    // After the node came below another parent, and after fields were set without the setters: runs "rect size changed"
    // on this node and all below whose size did change.
    void SizeMayHaveChanged();
    // After a child came, went, moved in the order, or had its own active flag changed; also on inactive nodes.
    void ChildrenChanged();
    // After a component came or went, or had its enabled flag changed; also on inactive nodes.
    void ComponentsChanged();
    // After the place in the world of a node with a rect changed.
    static void NoteChange() { ++_revision; }
    // Before a place in the world is read: lays out what it waits for.
    void Settle() const;

    // What a node on a canvas may carry, found once for each set of components.
    struct Parts {
        std::size_t componentCount = 0;
        Graphic* graphic = nullptr;
        CanvasGroup* group = nullptr;
        Mask* mask = nullptr;
        Canvas* canvas = nullptr;
        LayoutGroup* layoutGroup = nullptr;
        LayoutItem* layoutItem = nullptr;
        ContentSizer* sizer = nullptr;
    };
    const Parts& GetParts() const;

    // Sizes and places as they are, whatever layout is due.
    const RectTransform* ParentRect() const;
    Vector2 PresentParentSize() const;
    Vector2 PresentSize() const { return SizeIn(PresentParentSize()); }
    Vector2 SizeIn(Vector2 parentSize) const { return (_anchorMax - _anchorMin) * parentSize + _sizeDelta; }
    Vector2 ReferencePoint(Vector2 parentSize) const;

    template <class Change>
    void Set(Change change, bool byLayout = false);
    void SetSizeAlong(int axis, float size);
    void TakeSize(Vector2 size, bool byLayout);
    // For the layout. The distance is that of the edge from the parent's left or upper edge.
    void PlaceInGroup(int axis, float distance, float size);
    void FitToContent(int axis, float size);

    Vector2 _anchorMin{0.5f};
    Vector2 _anchorMax{0.5f};
    Vector2 _pivot{0.5f};
    Vector2 _sizeDelta{100};
    Vector2 _anchoredPosition{0};
    float _z = 0;
    Vector2 _lastSize{-1};
    bool _wasEnabled = false;
    mutable bool _waitsForLayout = false;
    mutable Parts _parts;
    static inline std::uint64_t _revision = 1;
};

}  // namespace engine
