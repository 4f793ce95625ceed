// Brings mouse and fingers to the widgets. Every finger is a pointer of its own; whoever takes a press keeps it to the
// end. A touch that begins on the interface never reaches the model, and one that begins on the model never presses a
// widget. The second press of a double click does nothing when what the first one met has given way to something else.
#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Node.h"

namespace engine {

class PointerRouter {
public:
    // Whether the pointer (-1 the mouse, 0 and up a finger) is over something of the interface that takes pointers, or
    // was pressed there and is still held. Right already while its events are being handed on.
    static bool IsOverInterface(int pointer = -1);
    static bool IsOverInterface(Vector2 position);
    // Whether the pointer was last pressed as the second part of a double click on the model, which the interface has
    // covered in between.
    static bool IsMeantForModel(int pointer);
    // Where the first press of a double click was, when the last one of the mouse or the first finger was the second.
    static std::optional<Vector2> FirstOfDoublePress();
    // The front-most node at this place whose graphic takes pointers; null when there is none.
    static Node* Hit(Vector2 position);

    // The widget that was pressed last, as long as nothing else was. Null when there is none.
    static Node* Selected();
    static void Select(Node* node);  // null selects none

    // The node, as a cell of a list, shows something else from now on: to the pointers it is another one, which has
    // just come. So it takes neither the click of a press from before nor the second press of a double click.
    static void Replace(const Node& node);

    // The distance in drawn pixels from which a press is a drag.
    static float DragThreshold();
};

}  // namespace engine
