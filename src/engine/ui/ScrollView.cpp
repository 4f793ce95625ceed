/*
 * Scrolls content behind a view by drag, wheel, scrollbar or a given position. Measure gives both
 * rects in the view's local space; from these each way of moving works out a movement, and
 * MoveContent applies it. Once a frame UpdateAll lets each live view glide or spring back, then
 * tells scrollbars and listeners if the extents differ from those last told. Movements between
 * frames are therefore reported together, in the next update.
 */
#include "engine/ui/ScrollView.h"

#include "engine/app/Application.h"
#include "engine/app/Clock.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Scrollbar.h"

namespace engine {

REGISTER_CLASS(ScrollView);

namespace {

const PhaseHook scrollPhase(FramePhase::Scroll, &ScrollView::UpdateAll);

std::vector<Ref<ScrollView>>& LiveViews() {
    static std::vector<Ref<ScrollView>> views;
    return views;
}

// Beyond the ends the content follows the finger ever less, by at most the view's length.
float Stretched(float beyond, float length) {
    // In a view 500 long, 100 beyond the end shows as about 49.5. However far the finger goes, the
    // result stays below the length.
    return length > 0 ? std::copysign((1 - 1 / (std::abs(beyond) * 0.55f / length + 1)) * length, beyond) : 0;
}

// How far a critically damped spring moves something towards its rest, and its velocity then. It never swings past.
float Spring(float way, float& velocity, float seconds) {
    constexpr float Stiffness = 20;
    // The exact solution for the time step, not a sum of small steps, so a long frame cannot make
    // it unstable. From 100 away and at rest, 0.05 seconds give a push of -100 and a decay of
    // 0.37: about 74 remain and 26 are moved.
    const float push = (velocity - Stiffness * way) * seconds;
    const float decay = std::exp(-Stiffness * seconds);
    velocity = (velocity - Stiffness * push) * decay;
    const float rest = (way - push) * decay;
    // Close to the rest, or when a high velocity would carry it across, it goes the whole way and
    // stops.
    const bool isThere = std::abs(rest) < 0.1f || (rest > 0) != (way > 0);
    if (isThere) velocity = 0;
    return isThere ? way : way - rest;
}

constexpr float Rest = 1;             // units a second: slower is still
constexpr float VelocityMemory = 10;  // how quickly the measured velocity follows the finger, per second

}  // namespace

// --- where things are ---

float ScrollView::Extents::Hidden(int axis) const {
    const float hidden = content.Size()[axis] - view.Size()[axis];
    // Rounding can leave a tiny difference between equal sizes; that must not count as something
    // to scroll.
    return hidden > 0.01f ? hidden : 0;
}

float ScrollView::Extents::WayTo(int axis, float position) const {
    // What fits rests at its start: at the left, or at the top.
    if (Hidden(axis) == 0) return axis == 0 ? view.x - content.x : view.Max().y - content.Max().y;
    // At 0 the lower or left edges meet, at 1 the upper or right ones. With the view from 0 to 100
    // and the content from -50 to 250, position 0 is 50 away and position 1 is -150.
    return (1 - position) * (view.Min() - content.Min())[axis] + position * (view.Max() - content.Max())[axis];
}

// The movement that closes a gap between content and view: 0 while the content covers the view,
// positive when its upper or right edge falls short, negative when its lower or left edge does.
// Content larger than the view can leave only one of the two gaps, so the terms never mix.
float ScrollView::Extents::WayBack(int axis) const {
    if (Hidden(axis) == 0) return WayTo(axis, 0);
    return std::max(view.Max()[axis] - content.Max()[axis], 0.0f) +
           std::min(view.Min()[axis] - content.Min()[axis], 0.0f);
}

RectTransform* ScrollView::Viewport() const { return _viewport ? _viewport.Get() : GetNode()->Rect(); }

std::optional<ScrollView::Extents> ScrollView::Measure() const {
    const RectTransform* view = Viewport();
    if (!view || !_content) return {};
    return Extents{view->LocalRect(), InView(*_content)};
}

Rect ScrollView::InView(const RectTransform& place) const {
    const Rect rect = place.LocalRect();
    // Through each node between, not through the world: there the numbers are large, and the last digits would tremble.
    Vector2 min = rect.Min(), max = rect.Max();
    for (const Node *node = place.GetNode(), *view = Viewport()->GetNode(); node && node != view;
         node = node->Parent()) {
        // Only position and scale are applied; a rotation of a node on the way is not followed.
        const Vector2 origin(node->LocalPosition()), scale(node->LocalScale());
        min = origin + min * scale;
        max = origin + max * scale;
    }
    // A negative scale swaps the corners, so they are sorted again.
    return Rect::FromCorners(glm::min(min, max), glm::max(min, max));
}

void ScrollView::MoveContent(Vector2 movement) {
    if (movement == Vector2(0)) return;
    const Node* view = Viewport()->GetNode();
    const Node* parent = _content->GetNode()->Parent();
    // The movement is measured in the view's space, but the anchored position counts in that of
    // the content's parent, which may be scaled differently.
    if (parent && parent != view) movement = parent->VectorToLocal(view->VectorToWorld(Vector3(movement, 0)));
    // On a grid so fine that nobody sees it, sums are exact, and a list at rest does not tremble.
    constexpr float Grid = 64;
    _content->SetAnchoredPosition(glm::round((_content->AnchoredPosition() + movement) * Grid) / Grid);
}

void ScrollView::SetContent(RectTransform* content) {
    _content = content;
    StopMovement();
}

void ScrollView::SetDraggable(bool draggable) {
    _draggable = draggable;
    if (!draggable) _drag.reset();
}

// --- the normalised position ---

Vector2 ScrollView::NormalizedPosition() const {
    const std::optional<Extents> extents = Measure();
    // The start, left and top, is the answer for an axis with nothing hidden and for a view that
    // cannot be measured.
    Vector2 position{0, 1};
    for (int axis = 0; axis < 2 && extents; ++axis)
        if (const float hidden = extents->Hidden(axis); hidden > 0)
            position[axis] = (extents->view.Min() - extents->content.Min())[axis] / hidden;
    // The inverse of WayTo: in the example there, 50 of 200 hidden units give 0.25. Content
    // stretched past an end gives a value below 0 or above 1.
    return position;
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    SetPositionAlong(0, position.x);
    SetPositionAlong(1, position.y);
}

void ScrollView::SetPositionAlong(int axis, float position) {
    // Only this axis stops; the other may glide on.
    _velocity[axis] = 0;
    const std::optional<Extents> extents = Measure();
    if (!extents) return;
    Vector2 movement{0};
    movement[axis] = extents->WayTo(axis, Clamp01(position));
    MoveContent(movement);
}

void ScrollView::BringIntoView(const RectTransform& place) {
    constexpr float Air = 32;  // for the caption above a field
    std::optional<Extents> extents = Measure();
    if (!extents) return;
    const Rect box = InView(place);
    Vector2 movement{0};
    for (int axis = 0; axis < 2; ++axis) {
        if (!Scrolls(axis) || extents->Hidden(axis) == 0) continue;
        // At most half of the spare room, so that the air on one side does not push the place out
        // on the other: a box of 60 in a view of 100 gets 20, and one that fills the view gets
        // none.
        const float air = std::clamp((extents->view.Size() - box.Size())[axis] / 2, 0.0f, Air);
        movement[axis] = std::max((extents->view.Min() - box.Min())[axis] + air, 0.0f) +
                         std::min((extents->view.Max() - box.Max())[axis] - air, 0.0f);
    }
    if (movement == Vector2(0)) return;
    StopMovement();
    // The measured content is moved on trial, so that WayBack can tell how far the wish goes past
    // an end and shorten it.
    extents->content.x += movement.x;
    extents->content.y += movement.y;
    for (int axis = 0; axis < 2; ++axis)
        if (movement[axis] != 0) movement[axis] += extents->WayBack(axis);
    MoveContent(movement);
}

// --- drag and wheel ---

void ScrollView::OnBeginDrag(const PointerData& data) {
    const std::optional<Extents> extents = Measure();
    // A second pointer cannot take over while one drags.
    if (data.button != PointerButton::Left || !Draggable() || !IsActiveAndEnabled() || !extents || _drag) return;
    const auto pointer = Viewport()->ScreenToLocal(data.position);
    if (!pointer) return;
    _drag = {data.pointer, *pointer, extents->content.Min()};
    // The velocity is measured from here; an older place would count as a sudden jump in the next
    // frame.
    _lastPlace = extents->content.Min();
    StopMovement();
}

void ScrollView::OnDrag(const PointerData& data) {
    if (!_drag || _drag->pointer != data.pointer) return;
    if (const auto pointer = Viewport()->ScreenToLocal(data.position)) FollowPointer(*pointer);
}

void ScrollView::FollowPointer(Vector2 pointer) {
    std::optional<Extents> extents = Measure();
    if (!extents || !_drag) return;
    const Vector2 present = extents->content.Min();
    // Counted from the start of the drag, not from the last event, so the stretch does not add up
    // and the content meets the finger again on the way back.
    const Vector2 wanted = _drag->contentStart + pointer - _drag->start;
    extents->content.x = wanted.x;
    extents->content.y = wanted.y;
    Vector2 movement{0};
    for (int axis = 0; axis < 2; ++axis) {
        if (!Scrolls(axis)) continue;
        const float beyond = -extents->WayBack(axis);
        const bool isStretched = _elastic && extents->Hidden(axis) > 0;
        const float shown = isStretched ? Stretched(beyond, extents->view.Size()[axis]) : 0;
        // The wish less its overshoot is the nearest allowed place; the softened overshoot is
        // added to that. Content that fits, or a view that is not elastic, stops dead at the end.
        movement[axis] = wanted[axis] - beyond + shown - present[axis];
    }
    MoveContent(movement);
}

void ScrollView::OnEndDrag(const PointerData& data) {
    // The velocity stays as measured, and Advance lets the content glide on with it.
    if (_drag && _drag->pointer == data.pointer) _drag.reset();
}

void ScrollView::OnScroll(const PointerData& data) {
    std::optional<Extents> extents = Measure();
    if (!extents || !Draggable() || !IsActiveAndEnabled()) return;
    // A wheel that only turns one way also moves what only scrolls to the side.
    const bool isSideways = _horizontal && !_vertical && data.wheel.x == 0;
    // The sign turns because content moves up to show what is below, but left to show what is on
    // the right.
    const Vector2 notches = isSideways ? Vector2(-data.wheel.y, 0) : data.wheel;
    StopMovement();
    const Vector2 wanted = -notches * _wheelStep;
    extents->content.x += wanted.x;
    extents->content.y += wanted.y;
    Vector2 movement{0};
    // The way back is added at once, so the wheel stops at the ends and never stretches.
    for (int axis = 0; axis < 2; ++axis)
        if (Scrolls(axis)) movement[axis] = wanted[axis] + extents->WayBack(axis);
    MoveContent(movement);
}

// --- each frame ---

void ScrollView::OnEnabled() {
    LiveViews().emplace_back(this);
    if (RectTransform* view = Viewport()) view->GetNode()->GetOrAdd<Mask>();
    if (_horizontalScrollbar)
        _horizontalScrollbar->OnValueChanged.Add(this, [this](float position) { SetHorizontalPosition(position); });
    if (_verticalScrollbar)
        _verticalScrollbar->OnValueChanged.Add(this, [this](float position) { SetVerticalPosition(position); });
}

void ScrollView::OnDisabled() {
    std::erase(LiveViews(), Ref<ScrollView>(this));
    _drag.reset();
    StopMovement();
    if (_horizontalScrollbar) _horizontalScrollbar->OnValueChanged.RemoveAllOf(this);
    if (_verticalScrollbar) _verticalScrollbar->OnValueChanged.RemoveAllOf(this);
}

void ScrollView::UpdateAll() {
    // Runs over a copy, because listeners may enable or disable views and so change the list. For
    // the same reason each view is tested just before its turn.
    for (const Ref<ScrollView>& view : std::vector(LiveViews()))
        if (view && view->IsActiveAndEnabled()) view->Update(Clock::RealFrameTime());
}

void ScrollView::Update(float seconds) {
    // Advance divides by the time, so a frame without any is left out; changes are still reported.
    if (seconds > 0) Advance(seconds);
    const std::optional<Extents> extents = Measure();
    if (!extents || extents == _reported) return;
    _reported = extents;
    UpdateScrollbar(_horizontalScrollbar, 0, *extents);
    UpdateScrollbar(_verticalScrollbar, 1, *extents);
    OnValueChanged.Raise(NormalizedPosition());
}

void ScrollView::Advance(float seconds) {
    const std::optional<Extents> extents = Measure();
    // While a tweener places the content, gliding or springing would work against it.
    if (!extents || _tweeners > 0) return;
    const Vector2 place = extents->content.Min();
    if (_drag) {
        const Vector2 measured = (place - std::exchange(_lastPlace, place)) / seconds;
        // Blending evens out jerky input. A finger that rests before it lifts lets the velocity
        // fade, so the content does not shoot off.
        _velocity = Lerp(_velocity, measured, seconds * VelocityMemory);
        return;
    }
    Vector2 movement{0};
    for (int axis = 0; axis < 2; ++axis) {
        const float wayBack = Scrolls(axis) ? extents->WayBack(axis) : 0;
        float& velocity = _velocity[axis];
        if (wayBack != 0 && _elastic) {
            movement[axis] = Spring(wayBack, velocity, seconds);
        } else if (wayBack != 0) {
            movement[axis] = wayBack;
            velocity = 0;
        } else {
            // The factor is what remains after one second, and the power makes it independent of
            // the frame rate: with 0.25, half the velocity is left after half a second.
            velocity *= _inertia ? std::pow(_deceleration, seconds) : 0;
            if (std::abs(velocity) < Rest) velocity = 0;
            movement[axis] = velocity * seconds;
        }
    }
    MoveContent(movement);
}

void ScrollView::UpdateScrollbar(Scrollbar* scrollbar, int axis, const Extents& extents) const {
    if (!scrollbar) return;
    scrollbar->GetNode()->SetActive(extents.Hidden(axis) > 0);
    const float whole = extents.content.Size()[axis];
    scrollbar->SetHandleSize(whole > 0 ? std::min(1.0f, extents.view.Size()[axis] / whole) : 1);
    // Silently, because the scrollbar's event leads to the position setters, which would stop the
    // glide that is being reported.
    scrollbar->SetValueSilently(NormalizedPosition()[axis]);
}

}  // namespace engine
