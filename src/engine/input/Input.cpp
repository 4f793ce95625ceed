/*
 * Collects events through Feed() and applies them once a frame in RunFrame(), so that what is held
 * or pressed stays consistent for those who poll. Each event first changes the shared state of
 * keys, mouse or fingers and is then handed to the handlers in the order of their turns, with the
 * modifiers of that moment. Events that make no sense for the present state, such as a release
 * without its press, are dropped. Key presses can be put off: to the next frame if this one has
 * its key already, or until the curtain rises.
 */
#include "engine/input/Input.h"

#include <bitset>

#include <SDL.h>

#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/base/Single.h"
#include "engine/input/SystemText.h"
#include "engine/scene/Failure.h"

namespace engine {

namespace {

const PhaseHook inputPhase(FramePhase::Input, &Input::RunFrame);

constexpr int ButtonCount = 3;

// What can be down: held, and what happened to it in this frame.
template <std::size_t Count>
struct Switches {
    std::bitset<Count> down, pressed;
    std::bitset<Count> downAtAPress;  // a slow frame can see a shortcut's letter come and its Alt go

    void BeginFrame() { pressed = downAtAPress = {}; }
    void Press(std::size_t i) {
        down[i] = pressed[i] = true;
        // Includes the key just pressed, so IsHeld() is true for this frame even if the release
        // follows within it.
        downAtAPress |= down;
    }
    void Release(std::size_t i) { down[i] = false; }
};

// A finger as the system knows it. One that began and ended within a frame is shown as begun in this frame and as ended
// in the next, so that nobody who polls misses it.
struct Finger {
    std::int64_t id = 0;
    Touch touch;
    std::optional<TouchPhase> end;
    bool isDown = true;
};

struct InputState {
    std::vector<InputEvent> waiting, handedOn;
    std::vector<InputEvent> keysBehindCurtain;
    bool isCurtainDown = false;
    Switches<static_cast<std::size_t>(Key::Count)> keys;
    Switches<ButtonCount> buttons;
    // Kept apart from buttons, where the left one can also be held by a finger.
    std::bitset<ButtonCount> mouseButtons;  // held by the mouse itself, not by a finger
    Vector2 mouse{0};
    bool isMouseFinger = false;  // it stands where a finger has put it
    Vector2 wheel{0};
    std::vector<Finger> fingers;
    std::vector<Touch> touches;
    std::optional<std::int64_t> firstFinger;  // the one that drives the mouse
    bool wantsText = false;
    SDL_Rect caret{};
};

InputState& State() { return Single<InputState>::Instance(); }

std::multimap<InputTurn, InputHandler>& Handlers() {
    // Created on first use, because static initialisers in other files add handlers before main()
    // and their order is not fixed.
    static std::multimap<InputTurn, InputHandler> handlers;
    return handlers;
}

std::size_t Index(Key key) { return static_cast<std::size_t>(key); }
std::size_t Index(PointerButton button) { return static_cast<std::size_t>(button); }

// Whoever fails keeps the event from nobody else.
template <class... Args>
void Call(const std::function<void(Args...)>& handler, const std::type_identity_t<Args>&... args) {
    try {
        if (handler) handler(args...);
    } catch (...) {
        LogFailure(nullptr, "The handling of input");
    }
}

void HandOn(InputEvent event) {
    // The key state is already up to date here, so the press of a Shift key itself carries the
    // shift modifier.
    event.modifiers = Input::HeldModifiers();
    State().handedOn.push_back(event);
    for (const auto& [turn, handler] : Handlers()) Call(handler.onEvent, event);
}

// --- mouse ---

void ApplyMouse(const InputEvent& event) {
    InputState& state = State();
    const std::size_t button = Index(event.button);
    using Kind = InputEvent::Kind;
    // A cancellation ends the button but leaves the mouse where it is.
    if (event.kind != Kind::Cancel) {
        state.mouse = event.position;
        state.isMouseFinger = false;
    }
    if (event.kind == Kind::Press) {
        if (state.mouseButtons[button]) return;
        state.mouseButtons[button] = true;
        state.buttons.Press(button);
    } else if (event.kind != Kind::Move) {
        // A release without its press belongs to one that was cancelled.
        if (!state.mouseButtons[button]) return;
        state.mouseButtons[button] = false;
        state.buttons.Release(button);
    }
    HandOn(event);
}

void ApplyWheel(InputEvent event) {
    InputState& state = State();
    state.wheel += event.wheel;
    // The wheel has no finger: it acts as the mouse, at the last known place, which a finger may
    // have set.
    event.pointer = -1;
    event.position = state.mouse;
    HandOn(event);
}

// --- fingers ---

Finger* FindFinger(std::int64_t id) {
    for (Finger& finger : State().fingers)
        if (finger.id == id && finger.isDown) return &finger;
    return nullptr;
}

// The lowest number that no listed finger has: with 0 and 2 in use it is 1. An ended finger keeps
// its number until it leaves the list.
int FreeNumber() {
    int number = 0;
    const auto isUsed = [&](const Finger& finger) { return finger.touch.number == number; };
    while (std::any_of(State().fingers.begin(), State().fingers.end(), isUsed)) ++number;
    return number;
}

void DriveMouse(const Finger& finger, InputEvent::Kind kind) {
    InputState& state = State();
    const std::size_t left = Index(PointerButton::Left);
    // Only a press can take over the mouse. If the first finger lifts while a second is down, the
    // second does not inherit it; the next finger to come down does.
    if (kind == InputEvent::Kind::Press && !state.firstFinger) {
        state.firstFinger = finger.id;
        state.buttons.Press(left);
    }
    if (state.firstFinger != finger.id) return;
    state.mouse = finger.touch.position;
    state.isMouseFinger = true;
    if (finger.isDown) return;
    state.firstFinger.reset();
    state.buttons.Release(left);
}

// A finger that began in this frame keeps that phase and stores its end. BeginFingerFrame() shows
// the end in the next frame and removes the finger in the one after.
void EndFinger(Finger& finger, TouchPhase phase) {
    finger.isDown = false;
    if (finger.touch.phase == TouchPhase::Began)
        finger.end = phase;
    else
        finger.touch.phase = phase;
}

void ApplyFinger(InputEvent event) {
    InputState& state = State();
    using Kind = InputEvent::Kind;
    Finger* finger = FindFinger(event.finger);
    // Drops a second press of a finger that is down, and anything but a press from a finger that
    // is not.
    if ((event.kind == Kind::Press) == (finger != nullptr)) return;
    if (!finger) {
        const int number = FreeNumber();
        finger = &state.fingers.emplace_back(
            Finger{.id = event.finger, .touch = {.number = number, .position = event.position}});
    }
    // Adds up all moves of the frame; BeginFingerFrame() sets the sum back to zero.
    finger->touch.movement += event.position - finger->touch.position;
    finger->touch.position = event.position;
    // A finger that began in this frame stays Began, even if it moves.
    if (event.kind == Kind::Move && finger->touch.phase == TouchPhase::Stationary)
        finger->touch.phase = TouchPhase::Moved;
    if (event.kind == Kind::Release) EndFinger(*finger, TouchPhase::Ended);
    if (event.kind == Kind::Cancel) EndFinger(*finger, TouchPhase::Cancelled);
    // Comes before HandOn(), so handlers find the mouse already where the finger is.
    DriveMouse(*finger, event.kind);
    event.pointer = finger->touch.number;
    HandOn(event);
}

void BeginFingerFrame() {
    std::vector<Finger>& fingers = State().fingers;
    // Must run before the stored ends are used up below, or fingers would vanish without showing
    // their end.
    std::erase_if(fingers, [](const Finger& finger) { return !finger.isDown && !finger.end; });
    for (Finger& finger : fingers) {
        finger.touch.movement = Vector2(0);
        finger.touch.phase = finger.end.value_or(TouchPhase::Stationary);
        finger.end.reset();
    }
}

// --- keys ---

void ApplyKey(InputEvent event) {
    auto& keys = State().keys;
    const std::size_t key = Index(event.key);
    if (event.kind == InputEvent::Kind::KeyUp) {
        if (!keys.down[key]) return;
        keys.Release(key);
    } else {
        // A press of a key that is already down counts as a repeat, even if it is not marked so.
        // Repeats are handed on but do not make WasPressed() true.
        event.isRepeat = event.isRepeat || keys.down[key];
        if (!event.isRepeat) keys.Press(key);
    }
    HandOn(event);
}

// Rests on the order of Key: the modifiers must stand together between these two.
constexpr bool IsModifier(Key key) { return key >= Key::LeftShift && key <= Key::RightCommand; }

// Rests on the order of Kind: those of the keyboard must come first, with Composition as the last.
bool IsKeyboard(const InputEvent& event) { return event.kind <= InputEvent::Kind::Composition; }

// A key that was held before the curtain came down is let go at once.
bool WaitsForCurtain(const InputEvent& event) {
    const InputState& state = State();
    // Keys also wait while earlier ones are still held back, so that none overtakes them after the
    // curtain has risen.
    const bool isWaiting = state.isCurtainDown || !state.keysBehindCurtain.empty();
    if (!isWaiting || state.wantsText || !IsKeyboard(event)) return false;
    return event.kind != InputEvent::Kind::KeyUp || !state.keys.down[Index(event.key)];
}

// Whether this frame has its key already.
bool WaitsForNextFrame(const InputEvent& event) {
    if (event.kind != InputEvent::Kind::KeyDown || event.isRepeat || State().wantsText || IsModifier(event.key))
        return false;
    for (std::size_t key = 0; key < State().keys.pressed.size(); ++key)
        if (State().keys.pressed[key] && !IsModifier(static_cast<Key>(key))) return true;
    return false;
}

// Goes through the usual functions, so handlers hear of each release. Buttons that the mouse does
// not hold and fingers that are already up are dropped there.
void ReleaseEverything() {
    const InputState& state = State();
    for (std::size_t key = 0; key < state.keys.down.size(); ++key)
        if (state.keys.down[key]) ApplyKey(InputEvent::KeyUp(static_cast<Key>(key)));
    for (int button = 0; button < ButtonCount; ++button)
        ApplyMouse(InputEvent::Mouse(InputEvent::Kind::Cancel, state.mouse, static_cast<PointerButton>(button)));
    for (const Finger& finger : std::vector<Finger>(state.fingers))
        ApplyFinger(InputEvent::Finger(InputEvent::Kind::Cancel, finger.id, finger.touch.position));
}

void Apply(const InputEvent& event) {
    switch (event.kind) {
        case InputEvent::Kind::KeyDown:
        case InputEvent::Kind::KeyUp:
            return ApplyKey(event);
        case InputEvent::Kind::Text:
        case InputEvent::Kind::Composition:
            return HandOn(event);
        case InputEvent::Kind::Wheel:
            return ApplyWheel(event);
        case InputEvent::Kind::FocusLost:
            // Held back keys are forgotten first, and the releases are handed on before the loss
            // of focus itself.
            State().keysBehindCurtain.clear();
            ReleaseEverything();
            return HandOn(event);
        default:
            return event.pointer < 0 ? ApplyMouse(event) : ApplyFinger(event);
    }
}

void CollectTouches() {
    InputState& state = State();
    state.touches.clear();
    for (const Finger& finger : state.fingers) state.touches.push_back(finger.touch);
}

}  // namespace

// Nothing changes until RunFrame() takes the event.
void Input::Feed(InputEvent event) { State().waiting.push_back(std::move(event)); }

bool Input::AddHandler(InputTurn turn, InputHandler handler) {
    // Handlers with the same turn are called in the order in which they were added. The result is
    // there so that a static initialiser can make the call.
    Handlers().emplace(turn, std::move(handler));
    return true;
}

void Input::RunFrame() {
    InputState& state = State();
    // Passed on once a frame, so a stop and a new start between two frames do not switch text
    // input off and on.
    if (SDL_WasInit(SDL_INIT_VIDEO)) SystemText::SetWanted(state.wantsText);
    state.keys.BeginFrame();
    state.buttons.BeginFrame();
    state.wheel = Vector2(0);
    state.handedOn.clear();
    BeginFingerFrame();
    CollectTouches();
    // The queue is emptied before the loop: what a handler feeds meanwhile waits for the next
    // frame.
    const std::vector<InputEvent> events = std::exchange(state.waiting, {});
    for (auto event = events.begin(); event != events.end(); ++event) {
        if (WaitsForCurtain(*event)) {
            state.keysBehindCurtain.push_back(*event);
            continue;
        }
        if (WaitsForNextFrame(*event)) {
            // This event and all after it go in front of anything fed during the loop, which keeps
            // the order of arrival.
            state.waiting.insert(state.waiting.begin(), event, events.end());
            break;
        }
        Apply(*event);
        CollectTouches();
    }
    for (const auto& [turn, handler] : Handlers()) Call(handler.onFrame);
    if (state.isCurtainDown) return;
    // With the curtain up, the keys kept behind it join the queue and are handled from the next
    // frame on.
    const std::vector<InputEvent> keys = std::exchange(state.keysBehindCurtain, {});
    state.waiting.insert(state.waiting.end(), keys.begin(), keys.end());
}

void Input::SetCurtain(bool isDown) { State().isCurtainDown = isDown; }
void Input::ForgetWaitingKeys() { State().keysBehindCurtain.clear(); }

const std::vector<InputEvent>& Input::Events() { return State().handedOn; }

// A key let go in this frame still counts if it was down when another was pressed, so a shortcut
// can be polled.
bool Input::IsHeld(Key key) { return State().keys.down[Index(key)] || State().keys.downAtAPress[Index(key)]; }
bool Input::WasPressed(Key key) { return State().keys.pressed[Index(key)]; }

Modifiers Input::HeldModifiers() {
    const auto isDown = [](Key left, Key right) {
        // Looks only at what is down now, not at downAtAPress, so each event gets the modifiers of
        // its own moment.
        return State().keys.down[Index(left)] || State().keys.down[Index(right)];
    };
    return {.shift = isDown(Key::LeftShift, Key::RightShift),
            .control = isDown(Key::LeftControl, Key::RightControl),
            .alt = isDown(Key::LeftAlt, Key::RightAlt),
            .command = isDown(Key::LeftCommand, Key::RightCommand)};
}

Vector2 Input::MousePosition() { return State().mouse; }
bool Input::CanMouseRest() { return !State().isMouseFinger; }
// A click that begins and ends within one frame still counts as held for that frame.
bool Input::IsHeld(PointerButton button) { return State().buttons.down[Index(button)] || WasPressed(button); }
bool Input::WasPressed(PointerButton button) { return State().buttons.pressed[Index(button)]; }
Vector2 Input::Wheel() { return State().wheel; }

const std::vector<Touch>& Input::Touches() { return State().touches; }

void Input::StartTextInput(const Rect& caret) {
    InputState& state = State();
    state.wantsText = true;
    // SDL counts from the top, the caret from the bottom: on a screen 1000 high, a caret whose
    // upper edge is at 300 gets a top of 700.
    const float top = static_cast<float>(Device::ScreenHeight()) - caret.Max().y;
    const SDL_Rect place{static_cast<int>(caret.x), static_cast<int>(top), static_cast<int>(caret.width),
                         static_cast<int>(caret.height)};
    // An unmoved caret is not reported again, so this can be called repeatedly at little cost.
    if (SDL_RectEquals(&place, &state.caret)) return;
    state.caret = place;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetTextInputRect(&place);
}

void Input::StopTextInput() { State().wantsText = false; }
bool Input::IsTextInputOn() { return State().wantsText; }

}  // namespace engine
