// What a component implements to hear the mouse and the fingers on the interface. The front-most graphic that takes
// pointers is hit; each kind of event goes to the nearest node from there upwards that handles it, and to all its
// handlers.
#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Object.h"

namespace engine {

class Camera;
class Node;

enum class PointerButton { Left, Right, Middle };

struct PointerData {
    int pointer = -1;  // -1 the mouse, 0 and up a finger
    PointerButton button = PointerButton::Left;
    Vector2 position{0};  // drawn pixels from the lower left
    Vector2 pressPosition{0};
    Vector2 movement{0};       // since the last event of this pointer
    Vector2 wheel{0};          // notches
    int clickCount = 1;        // presses in quick succession at one place
    Ref<Node> hit;             // the node under the pointer
    Ref<Node> pressed;         // the node that took the press
    Camera* camera = nullptr;  // none on a canvas
};

// The kinds that go to the nearest node that handles them.
enum class PointerEvent { Down, Click, Drag, Scroll };

// For a component that implements more kinds than it handles at present.
struct IPointerFilter {
    virtual ~IPointerFilter() = default;
    virtual bool Handles(PointerEvent kind) const = 0;
};

struct IPointerEnter {
    virtual ~IPointerEnter() = default;
    virtual void OnPointerEnter(const PointerData& data) = 0;
};
struct IPointerExit {
    virtual ~IPointerExit() = default;
    virtual void OnPointerExit(const PointerData& data) = 0;
};
struct IPointerDown {
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(const PointerData& data) = 0;
};
struct IPointerUp {
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(const PointerData& data) = 0;
};
struct IPointerClick {
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const PointerData& data) = 0;
    // Whether another press at this place means whatever its like has come there: the cross of a row, when the rows
    // below it have moved up.
    virtual bool TakesRowsInTurn() const { return false; }
};
struct IBeginDrag {
    virtual ~IBeginDrag() = default;
    virtual void OnBeginDrag(const PointerData& data) = 0;
};
struct IDrag {
    virtual ~IDrag() = default;
    virtual void OnDrag(const PointerData& data) = 0;
};
struct IEndDrag {
    virtual ~IEndDrag() = default;
    virtual void OnEndDrag(const PointerData& data) = 0;
};
struct IScroll {
    virtual ~IScroll() = default;
    virtual void OnScroll(const PointerData& data) = 0;
};
// Told when the widget becomes the selected one, and when it no longer is.
struct ISelectable {
    virtual ~ISelectable() = default;
    virtual bool CanBeSelected() const { return true; }
    virtual void OnSelected() = 0;
    virtual void OnDeselected() = 0;
};

// Covers everything for a moment, such as a move that must not be disturbed. What is pressed meanwhile waits for its
// end.
struct ICurtain {
    virtual ~ICurtain() = default;
    // The part of the model at this place of the screen; null for none.
    virtual Node* ModelAt(Vector2 position) const = 0;
};

}  // namespace engine
