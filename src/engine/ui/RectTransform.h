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
class Graphic;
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

    // The topmost canvas above, this node included.
    Canvas* RootCanvas() const;

    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(RectTransform, (Component), (), (), (_anchorMin, _anchorMax, _pivot, _sizeDelta, _anchoredPosition, _z))

private:
    friend class Node;
    friend class NodeLife;
    friend class Layout;
    friend class CanvasWalk;

    // --- Node asks and tells ---
    // The local position of the node's pose, and one that was set.
    Vector3 PivotInParent() const;
    void SetPivotInParent(Vector3 position);
    // After the node came below another parent, and after fields were set without the setters: runs "rect size changed"
    // on this node and all below whose size did change.
    void SizeMayHaveChanged();
    // After a child came, went, moved in the order, or had its own active flag changed; also on inactive nodes.
    void ChildrenChanged();
    // After the pose, the components or an enabled flag of any node with a rect changed: the next picture is made anew.
    static void NoteChange() { ++_revision; }

    // What a node on a canvas may carry, found once for each set of components.
    struct Parts {
        std::size_t count = 0;
        std::uint64_t youngest = 0;
        Graphic* graphic = nullptr;
        CanvasGroup* group = nullptr;
        Mask* mask = nullptr;
        Canvas* canvas = nullptr;
    };
    const Parts& GetParts() const;
    // Sizes and places as they are, whatever layout is due.
    Vector2 SizeIn(Vector2 parentSize) const;
    Vector2 PresentSize() const;
    Vector2 ParentSize() const;
    Vector3 PresentPivotInParent() const;
    void PlaceChanged();

    Vector2 _anchorMin{0.5f};
    Vector2 _anchorMax{0.5f};
    Vector2 _pivot{0.5f};
    Vector2 _sizeDelta{100};
    Vector2 _anchoredPosition{0};
    float _z = 0;
    Vector2 _lastSize{-1};
    bool _waitsForLayout = false;
    mutable Parts _parts;
    static inline std::uint64_t _revision = 1;
};

}  // namespace engine
