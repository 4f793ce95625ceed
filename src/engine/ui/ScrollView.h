// Shows a part of a larger content, moved by drag with inertia, by wheel and by scrollbars. The viewport clips drawing
// and pointers. Content shorter than the view rests at its start: the top, or the left, and
// needs no scrollbars, which are switched off then.
#pragma once

#include "engine/input/Pointer.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Scrollbar.h"

namespace engine {

class ScrollView : public Component, public IBeginDrag, public IDrag, public IEndDrag, public IScroll {
public:
    // Once a frame, after the late updates, when place or size of content or view differ from last time, whoever moved
    // them. Rows that are bound here are in the same frame's picture. The argument is the normalised position.
    Event<Vector2> OnValueChanged;
    // It is raised in this frame in any case: what the content holds was filled before it has come to its place.
    void TellAgain() { _reported.reset(); }

    RectTransform* Content() const { return _content; }
    void SetContent(RectTransform* content);
    RectTransform* Viewport() const;  // the own rect without one
    Scrollbar* VerticalScrollbar() const { return _verticalScrollbar; }
    // The directions in which it scrolls.
    bool Horizontal() const { return _horizontal; }
    void SetHorizontal(bool horizontal) { _horizontal = horizontal; }
    void SetVertical(bool vertical) { _vertical = vertical; }
    // Whether drag and wheel move it; code and scrollbars always do.
    bool Draggable() const { return _draggable && _tweeners == 0; }
    void SetDraggable(bool draggable);

    // Horizontal 0 is the left, vertical 1 the top. Setting acts at once and ends inertia.
    Vector2 NormalizedPosition() const;
    float HorizontalPosition() const { return NormalizedPosition().x; }
    float VerticalPosition() const { return NormalizedPosition().y; }
    void SetNormalizedPosition(Vector2 position);
    void SetHorizontalPosition(float position) { SetPositionAlong(0, position); }
    void SetVerticalPosition(float position) { SetPositionAlong(1, position); }
    // The content's, in canvas units a second.
    Vector2 Velocity() const { return _velocity; }
    void SetVelocity(Vector2 velocity) { _velocity = velocity; }
    void StopMovement() { _velocity = Vector2(0); }
    bool IsDragging() const { return _drag.has_value(); }
    // Moves no further than it takes to see all of this place in the content.
    void BringIntoView(const RectTransform& place);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnBeginDrag(const PointerData& data) override;
    void OnDrag(const PointerData& data) override;
    void OnEndDrag(const PointerData& data) override;
    void OnScroll(const PointerData& data) override;

    // For the frame loop, after the late updates.
    static void UpdateAll();

    BOOST_DESCRIBE_CLASS(ScrollView, (Component), (OnValueChanged), (),
                         (_content, _viewport, _horizontal, _vertical, _draggable, _elastic, _inertia, _deceleration,
                          _wheelStep, _horizontalScrollbar, _verticalScrollbar))

private:
    friend class ScrollTweener;

    // View and content in the view's units.
    struct Extents {
        Rect view, content;
        bool operator==(const Extents&) const = default;
        // How much of the content lies outside along an axis; 0 when it fits.
        float Hidden(int axis) const;
        // The movement of the content that brings it to a normalised position, or back inside.
        float WayTo(int axis, float position) const;
        float WayBack(int axis) const;
    };
    std::optional<Extents> Measure() const;
    Rect InView(const RectTransform& place) const;
    bool Scrolls(int axis) const { return axis == 0 ? _horizontal : _vertical; }
    void MoveContent(Vector2 movement);
    void SetPositionAlong(int axis, float position);
    void FollowPointer(Vector2 pointer);
    void Advance(float seconds);
    void Update(float seconds);
    void UpdateScrollbar(Scrollbar* scrollbar, int axis, const Extents& extents) const;

    Ref<RectTransform> _content;
    Ref<RectTransform> _viewport;
    bool _horizontal = false;
    bool _vertical = true;
    bool _draggable = true;
    bool _elastic = true;  // gives way at the ends and springs back
    bool _inertia = true;
    float _deceleration = 0.135f;  // what is left of the velocity after a second
    float _wheelStep = 60;         // canvas units for a notch
    Ref<Scrollbar> _horizontalScrollbar;
    Ref<Scrollbar> _verticalScrollbar;

    int _tweeners = 0;  // that move it now
    struct Drag {
        int pointer;
        Vector2 start;         // the pointer in the view's units
        Vector2 contentStart;  // the content's lower left corner
    };
    std::optional<Drag> _drag;
    Vector2 _velocity{0};
    Vector2 _lastPlace{0};  // of the content, while it is dragged
    std::optional<Extents> _reported;
};

}  // namespace engine
