// The one entry for all that the user does with keyboard, mouse and fingers. SDL and tests feed events; once a frame
// they are worked through in order, and the polled state (keys, mouse, touches) is that of this frame. Whoever polls
// takes one key in a frame; so the next one, and all that follows it, waits for the next frame, unless it is typed into
// a field.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Maths.h"
#include "engine/input/Pointer.h"

union SDL_Event;

namespace engine {

// Letters and signs go by the user's layout, the digits of the main row by their place.
// clang-format off
enum class Key {
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Keypad0, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
    KeypadPlus, KeypadMinus, KeypadEquals, KeypadMultiply, KeypadDivide, KeypadPeriod, KeypadEnter,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Space, Escape, Enter, Tab, Backspace, Delete, Insert, Home, End, PageUp, PageDown, Left, Right, Up, Down,
    Plus, Minus, Equals, Comma, Period, Slash, Backslash, Semicolon, Quote, BackQuote, LeftBracket, RightBracket,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, LeftCommand, RightCommand,
    Count,
};
// clang-format on

struct Modifiers {
    bool shift = false;
    bool control = false;
    bool alt = false;
    bool command = false;
    bool operator==(const Modifiers&) const = default;
};

// One thing that happened. Mouse and fingers share their kinds; `pointer` tells them apart.
struct InputEvent {
    enum class Kind {
        KeyDown,  // also for repeats
        KeyUp,
        Text,         // typed or composed characters
        Composition,  // text that is still being composed; empty when that ends
        Press,
        Move,
        Release,
        Cancel,  // a press that ends without a release: the window lost focus, the system took the finger
        Wheel,
        FocusLost,  // after the keys, buttons and touches that it ended
    };

    Kind kind = Kind::Move;
    int pointer = -1;  // -1 the mouse, 0 and up a finger
    PointerButton button = PointerButton::Left;
    Vector2 position{0};  // drawn pixels from the lower left
    Vector2 wheel{0};     // notches; up and right are positive
    Key key = Key::None;
    bool isRepeat = false;
    std::string text;
    int caret = 0;            // in characters of the composition
    std::int64_t finger = 0;  // the system's own number of a finger; any number will do
    Modifiers modifiers;      // filled in when the event is handed on

    static InputEvent KeyDown(Key key) { return {.kind = Kind::KeyDown, .key = key}; }
    static InputEvent KeyUp(Key key) { return {.kind = Kind::KeyUp, .key = key}; }
    static InputEvent Typed(std::string_view text) { return {.kind = Kind::Text, .text = std::string(text)}; }
    static InputEvent Composed(std::string_view text, int caret) {
        return {.kind = Kind::Composition, .text = std::string(text), .caret = caret};
    }
    static InputEvent Mouse(Kind kind, Vector2 position, PointerButton button = PointerButton::Left) {
        return {.kind = kind, .button = button, .position = position};
    }
    static InputEvent Finger(Kind kind, std::int64_t finger, Vector2 position) {
        return {.kind = kind, .pointer = 0, .position = position, .finger = finger};
    }
    static InputEvent Turned(Vector2 notches) { return {.kind = Kind::Wheel, .wheel = notches}; }
    static InputEvent LostFocus() { return {.kind = Kind::FocusLost}; }
};

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int number = 0;  // from 0, reused
    TouchPhase phase = TouchPhase::Began;
    Vector2 position{0};  // drawn pixels from the lower left
    Vector2 movement{0};  // since the last frame
};

// Who works through the events, in this order for each event: the interface first, so that the gestures on the model
// can ask whether it took the pointer.
enum class InputTurn { Interface, Text, Gestures };

struct InputHandler {
    // The polled state is already that of the event.
    std::function<void(const InputEvent&)> onEvent;
    // Once a frame, after its events.
    std::function<void()> onFrame;
};

class Input {
public:
    // Waits for the next frame's input phase.
    static void Feed(InputEvent event);
    // Events that are no input are ignored.
    static void FeedSdl(const SDL_Event& event);
    // At load time, before any frame.
    static bool AddHandler(InputTurn turn, InputHandler handler);

    // All of this frame, in order: what lies between two frames of the polled state.
    static const std::vector<InputEvent>& Events();

    // Held means down at some time in this frame, so that nobody who polls misses a quick press.
    static bool IsHeld(Key key);
    static bool WasPressed(Key key);  // this frame; repeats do not count
    static Modifiers HeldModifiers();

    // The first touch also moves the mouse and holds its left button.
    static Vector2 MousePosition();
    // False after a touch, until the mouse itself moves: nothing rests where a finger has left the screen.
    static bool CanMouseRest();
    static bool IsHeld(PointerButton button);
    static bool WasPressed(PointerButton button);
    static Vector2 Wheel();

    // Without the mouse. One that ended is still there in the frame in which it did.
    static const std::vector<Touch>& Touches();

    // The system's text input (composing, the keyboard of a phone) is on only while a field has the focus. The caret's
    // place tells the system where to show its suggestions.
    static void StartTextInput(const Rect& caret);
    static void StopTextInput();
    static bool IsTextInputOn();

    // While a curtain covers everything, keys wait for its end, as a press does: what is typed after it is meant for
    // what it opens. They are forgotten together.
    static void SetCurtain(bool isDown);
    static void ForgetWaitingKeys();

    // For the frame loop.
    static void RunFrame();
};

}  // namespace engine
