/*
 * Works out the size and place of a node's rect from its anchors, pivot, size delta and anchored
 * position, all relative to the parent's size. Public getters of what layout can alter settle the
 * layout first, while the "present" methods read the fields as they stand. Setters pass through
 * Set, which compares the state before and after and then hands the size to TakeSize. That tells
 * the node and walks down through the children whose own size changes with it. Writes by the
 * layout itself take the same path, but do not mark the layout as due again.
 */
#include "engine/ui/RectTransform.h"

#include "engine/render/Camera.h"
#include "engine/scene/Node.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ContentSizer.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/LayoutItem.h"
#include "engine/ui/Mask.h"

namespace engine {

REGISTER_CLASS(RectTransform);

void RectTransform::Settle() const { Layout::Settle(this); }

Vector2 RectTransform::AnchorMin() const {
    Settle();
    return _anchorMin;
}

Vector2 RectTransform::AnchorMax() const {
    Settle();
    return _anchorMax;
}

Vector2 RectTransform::SizeDelta() const {
    Settle();
    return _sizeDelta;
}

Vector2 RectTransform::AnchoredPosition() const {
    Settle();
    return _anchoredPosition;
}

Vector2 RectTransform::OffsetMin() const {
    Settle();
    return _anchoredPosition - _pivot * _sizeDelta;
}

Vector2 RectTransform::OffsetMax() const {
    Settle();
    return _anchoredPosition + (1.0f - _pivot) * _sizeDelta;
}

// A setter that changes nothing costs nothing. What waits for layout is not laid out here: that would happen for every
// row while a list is being filled.
template <class Change>
void RectTransform::Set(Change change, bool byLayout) {
    // These six fields are the whole state; the change is judged by comparing them, so a setter
    // need not check anything itself.
    const auto state = [this] { return std::tuple(_anchorMin, _anchorMax, _pivot, _sizeDelta, _anchoredPosition, _z); };
    const auto before = state();
    change();
    if (state() == before) return;
    NoteChange();
    GetNode()->PoseChanged();
    // When only the place changed, the size equals the last one told and TakeSize returns at once.
    TakeSize(PresentSize(), byLayout);
}

void RectTransform::SetAnchorMin(Vector2 anchor) { SetAnchors(anchor, _anchorMax); }
void RectTransform::SetAnchorMax(Vector2 anchor) { SetAnchors(_anchorMin, anchor); }

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    Set([&] {
        _anchorMin = min;
        _anchorMax = max;
    });
}

void RectTransform::SetPivot(Vector2 pivot) {
    Set([&] { _pivot = pivot; });
}

void RectTransform::SetSizeDelta(Vector2 size) {
    Set([&] { _sizeDelta = size; });
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    Set([&] { _anchoredPosition = position; });
}

void RectTransform::SetAnchoredPosition3D(Vector3 position) {
    Set([&] {
        _anchoredPosition = position;
        _z = position.z;
    });
}

// One corner moves, the opposite one stays.
void RectTransform::SetOffsetMin(Vector2 offset) {
    Set([&] {
        // With pivot 0.5, size delta 100 and position 0 the lower left offset is -50. Setting -30
        // is a movement of 20: the size delta becomes 80 and the position 10, so the upper right
        // offset is still 10 + 40 = 50.
        const Vector2 movement = offset - (_anchoredPosition - _pivot * _sizeDelta);
        _sizeDelta -= movement;
        _anchoredPosition += (1.0f - _pivot) * movement;
    });
}

void RectTransform::SetOffsetMax(Vector2 offset) {
    Set([&] {
        const Vector2 movement = offset - (_anchoredPosition + (1.0f - _pivot) * _sizeDelta);
        _sizeDelta += movement;
        // The pivot moves by its own fraction of the growth: not at all when it lies on the lower
        // left corner, which stays.
        _anchoredPosition += _pivot * movement;
    });
}

void RectTransform::SetWidth(float width) { SetSizeAlong(0, width); }
void RectTransform::SetHeight(float height) { SetSizeAlong(1, height); }

void RectTransform::SetSizeAlong(int axis, float size) {
    const float stretch = _anchorMax[axis] - _anchorMin[axis];
    // The parent's size counts only between separate anchors, and only then is due layout worth
    // settling. It is done before Set takes its first look at the state.
    if (stretch != 0) Settle();
    // With anchors at 0 and 1 in a parent 300 wide, a width of 200 is stored as a size delta of
    // -100.
    Set([&] { _sizeDelta[axis] = size - stretch * PresentParentSize()[axis]; });
}

void RectTransform::Stretch() {
    Set([&] {
        _anchorMin = _sizeDelta = _anchoredPosition = Vector2(0);
        _anchorMax = Vector2(1);
    });
}

Vector2 RectTransform::Size() const {
    Settle();
    return PresentSize();
}

Rect RectTransform::LocalRect() const {
    const Vector2 size = Size();
    // The origin is the pivot: with pivot 0.5 and width 100 the rect runs from -50 to 50.
    return {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    const engine::Rect rect = LocalRect();
    const Vector2 min = rect.Min(), max = rect.Max();
    const Node& node = *GetNode();
    return {node.PointToWorld({min, 0}), node.PointToWorld({min.x, max.y, 0}), node.PointToWorld({max, 0}),
            node.PointToWorld({max.x, min.y, 0})};
}

Rect RectTransform::WorldRect() const {
    const auto corners = WorldCorners();
    Vector2 min(corners[0]), max(corners[0]);
    for (const Vector3& corner : corners) {
        min = glm::min(min, Vector2(corner));
        max = glm::max(max, Vector2(corner));
    }
    return engine::Rect::FromCorners(min, max);
}

bool RectTransform::ContainsScreenPoint(Vector2 screenPoint, Camera* camera) const {
    const std::optional<Vector2> local = ScreenToLocal(screenPoint, camera);
    return local && LocalRect().Contains(*local);
}

std::optional<Vector2> RectTransform::ScreenToLocal(Vector2 screenPoint, Camera* camera) const {
    const Node& node = *GetNode();
    const Matrix4& toWorld = node.LocalToWorld();
    // The common case, a rect neither turned nor sheared and seen without a camera, needs only a
    // subtraction and a division instead of an inverse matrix and a ray.
    const bool isUpright = toWorld[0].y == 0 && toWorld[0].z == 0 && toWorld[1].x == 0 && toWorld[1].z == 0;
    if (!camera && isUpright && toWorld[0].x != 0 && toWorld[1].y != 0)
        return (screenPoint - Vector2(toWorld[3])) / Vector2(toWorld[0].x, toWorld[1].y);
    const Matrix4 toLocal = node.WorldToLocal();
    // Without a camera the screen lies in the world's x and y, seen along z.
    const Ray ray = camera ? camera->ScreenRay(screenPoint) : Ray{Vector3(screenPoint, 0), engine::Forward};
    const Vector3 origin = toLocal * Vector4(ray.origin, 1);
    const Vector3 direction = toLocal * Vector4(ray.direction, 0);
    // In local space the rect lies at z = 0, so this is how far along the ray its plane is met. A
    // division by 0 is caught below.
    const float distance = -origin.z / direction.z;
    const Vector2 point(origin + direction * distance);
    // Seen from the edge, or flattened by a scale of 0, a rect has no point here.
    const bool isMissed = std::abs(direction.z) < 1e-6f * glm::length(direction) || !std::isfinite(point.x + point.y);
    // A negative distance is behind the camera. Without a camera the plane may lie on either side
    // of the ray's start, so the sign does not matter.
    if (isMissed || (camera && distance < 0)) return {};
    return point;
}

// The first size that its components see as live ones counts as a change.
void RectTransform::OnEnabled() {
    // Forgets a size that was taken before the first enabling, so that TakeSize finds a difference
    // and tells it. Later enablings tell only a size that did change.
    if (!std::exchange(_wasEnabled, true)) _lastSize = Vector2(-1);
    SizeMayHaveChanged();
    Layout::Mark(this);
}

const RectTransform* RectTransform::ParentRect() const {
    const Node* parent = GetNode()->Parent();
    return parent ? parent->Rect() : nullptr;
}

Vector2 RectTransform::PresentParentSize() const {
    // The parent's size would be multiplied by 0, so the walk up the parents ends at the first
    // rect with a single anchor point.
    if (_anchorMin == _anchorMax) return Vector2(0);  // it does not matter
    const RectTransform* parent = ParentRect();
    return parent ? parent->PresentSize() : Vector2(0);
}

Vector2 RectTransform::ReferencePoint(Vector2 parentSize) const {
    // With anchors at 0 and 1, pivot 0.25 and a parent 400 wide, the point lies 100 from the
    // parent's left edge.
    return (_anchorMin + (_anchorMax - _anchorMin) * _pivot) * parentSize;
}

Vector3 RectTransform::PivotInParent() const {
    Settle();
    const RectTransform* parent = ParentRect();
    if (!parent) return {_anchoredPosition, _z};
    const Vector2 parentSize = parent->PresentSize();
    // The reference point counts from the parent's lower left corner, a node's position from the
    // parent's pivot; hence the subtraction. In a parent 200 wide with all pivots and anchors at
    // 0.5, an anchored position of 30 gives 100 - 100 + 30 = 30.
    return {ReferencePoint(parentSize) - parent->_pivot * parentSize + _anchoredPosition, _z};
}

void RectTransform::SetPivotInParent(Vector3 position) {
    // Asked first because it settles the layout; the anchored position read on the next line is
    // then the one that the movement was measured from.
    const Vector2 movement(position - PivotInParent());
    SetAnchoredPosition3D({_anchoredPosition + movement, position.z});
}

void RectTransform::SizeMayHaveChanged() { TakeSize(PresentSize(), false); }

// A callback may change the size once more; that change then reaches everything below, and this one has nothing to add.
void RectTransform::TakeSize(Vector2 size, bool byLayout) {
    if (size == _lastSize) return;
    const Scene* scene = GetNode()->GetScene();
    // This must return before the size is remembered, or the later call would see no difference
    // and stay silent.
    if (scene && !scene->IsActivated()) return;  // still being built; the size is told when it is whole
    // Remembered before anything is told, so that a callback that leads back here with the same
    // size ends at once.
    _lastSize = size;
    NoteChange();
    GetNode()->PoseChanged();
    if (!byLayout) Layout::Mark(this);
    NodeLife::SendRectSizeChanged(*GetNode());
    for (const Node* child : GetNode()->Children()) {
        if (_lastSize != size || IsDestroyed()) return;
        RectTransform* rect = child->Rect();
        // The new size is handed down, so the child need not ask upwards for it. A child whose
        // anchors coincide keeps its size, and the walk ends there.
        if (rect && rect->ParentRect() == this) rect->TakeSize(rect->SizeIn(size), byLayout);
    }
}

void RectTransform::ChildrenChanged() {
    NoteChange();
    Layout::Mark(this);
}

void RectTransform::ComponentsChanged() {
    // Makes GetParts search again even when one component replaced another and the count is the
    // same.
    _parts.componentCount = 0;
    NoteChange();
    Layout::Mark(this);
}

void RectTransform::PlaceInGroup(int axis, float distance, float size) {
    Set(
        [&] {
            // Groups place from the left and from the top, so the anchors go to 0 along x and to 1
            // along y, where y grows upwards. With distance 10, size 40 and pivot 0.5 the position
            // becomes 30 along x and -30 along y.
            _anchorMin[axis] = _anchorMax[axis] = axis == 0 ? 0.0f : 1.0f;
            _sizeDelta[axis] = size;
            _anchoredPosition[axis] = axis == 0 ? distance + _pivot.x * size : -distance - (1 - _pivot.y) * size;
        },
        true);
}

void RectTransform::FitToContent(int axis, float size) {
    const float stretch = _anchorMax[axis] - _anchorMin[axis];
    // The same sum as in SetSizeAlong, but without settling, and marked as the layout's own so
    // that TakeSize does not ask for another layout.
    Set([&] { _sizeDelta[axis] = size - stretch * PresentParentSize()[axis]; }, true);
}

const RectTransform::Parts& RectTransform::GetParts() const {
    const Node& node = *GetNode();
    // The search runs only when the number of components differs from the remembered one;
    // otherwise the pointers found before are returned.
    if (_parts.componentCount != node.Components().size())
        _parts = {node.Components().size(), node.Get<Graphic>(),     node.Get<CanvasGroup>(), node.Get<Mask>(),
                  node.Get<Canvas>(),       node.Get<LayoutGroup>(), node.Get<LayoutItem>(),  node.Get<ContentSizer>()};
    return _parts;
}

}  // namespace engine
