// Turns SDL's events into the program's own.
#include <span>

#include <SDL.h>

#include "engine/app/Device.h"
#include "engine/input/Input.h"
#include "engine/input/SystemText.h"

namespace engine {

namespace {

// One row of a key table. The number is a scancode in Places and a keycode in Signs, so a row only
// matches in the table that is searched with its own kind of number.
struct KeyName {
    int sdl;
    Key key;
};

// Keys that are told apart by their place, whatever the layout.
constexpr KeyName Places[] = {
    {SDL_SCANCODE_KP_PLUS, Key::KeypadPlus},     {SDL_SCANCODE_KP_MINUS, Key::KeypadMinus},
    {SDL_SCANCODE_KP_EQUALS, Key::KeypadEquals}, {SDL_SCANCODE_KP_MULTIPLY, Key::KeypadMultiply},
    {SDL_SCANCODE_KP_DIVIDE, Key::KeypadDivide}, {SDL_SCANCODE_KP_PERIOD, Key::KeypadPeriod},
    {SDL_SCANCODE_KP_ENTER, Key::KeypadEnter},   {SDL_SCANCODE_LSHIFT, Key::LeftShift},
    {SDL_SCANCODE_RSHIFT, Key::RightShift},      {SDL_SCANCODE_LCTRL, Key::LeftControl},
    {SDL_SCANCODE_RCTRL, Key::RightControl},     {SDL_SCANCODE_LALT, Key::LeftAlt},
    {SDL_SCANCODE_RALT, Key::RightAlt},          {SDL_SCANCODE_LGUI, Key::LeftCommand},
    {SDL_SCANCODE_RGUI, Key::RightCommand},
};

// Keys told apart by what the layout makes of them. These are keycodes, which ByLayout looks up
// once the letters have been ruled out.
constexpr KeyName Signs[] = {
    {SDLK_SPACE, Key::Space},
    {SDLK_ESCAPE, Key::Escape},
    {SDLK_RETURN, Key::Enter},
    {SDLK_TAB, Key::Tab},
    {SDLK_BACKSPACE, Key::Backspace},
    {SDLK_DELETE, Key::Delete},
    {SDLK_INSERT, Key::Insert},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_PLUS, Key::Plus},
    {SDLK_MINUS, Key::Minus},
    {SDLK_EQUALS, Key::Equals},
    {SDLK_COMMA, Key::Comma},
    {SDLK_PERIOD, Key::Period},
    {SDLK_SLASH, Key::Slash},
    {SDLK_BACKSLASH, Key::Backslash},
    {SDLK_SEMICOLON, Key::Semicolon},
    {SDLK_QUOTE, Key::Quote},
    {SDLK_BACKQUOTE, Key::BackQuote},
    {SDLK_LEFTBRACKET, Key::LeftBracket},
    {SDLK_RIGHTBRACKET, Key::RightBracket},
};

// The first row that matches wins. Key::None stands for no row, and the callers take it as a sign
// to try the next way or to give up.
Key Find(std::span<const KeyName> names, int sdl) {
    for (const KeyName& name : names)
        if (name.sdl == sdl) return name.key;
    return Key::None;
}

// Needs the values of Key to follow one another without a gap from A to Z, from F1 to F12 and
// through both rows of digits from 0 to 9. A key put in between would shift all those behind it.
Key After(Key first, int distance) { return static_cast<Key>(static_cast<int>(first) + distance); }

// SDL counts the digits from 1 to 9 and then 0.
Key Digit(Key zero, int sdl, int one) { return After(zero, (sdl - one + 1) % 10); }

Key ByPlace(SDL_Scancode place) {
    // The first of the row gives (0 + 1) % 10 = 1, the last one (9 + 1) % 10 = 0, so the key "0"
    // lands on Digit0 although SDL has it behind the "9".
    if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_0) return Digit(Key::Digit0, place, SDL_SCANCODE_1);
    if (place >= SDL_SCANCODE_KP_1 && place <= SDL_SCANCODE_KP_0) return Digit(Key::Keypad0, place, SDL_SCANCODE_KP_1);
    if (place >= SDL_SCANCODE_F1 && place <= SDL_SCANCODE_F12) return After(Key::F1, place - SDL_SCANCODE_F1);
    return Find(Places, place);
}

// Letters follow the layout: where the key at the place of "Q" writes "a", it is Key::A. The place
// counts for a letter only when the layout has none of its own for it.
Key ByLayout(const SDL_Keysym& symbol) {
    if (symbol.sym >= SDLK_a && symbol.sym <= SDLK_z) return After(Key::A, symbol.sym - SDLK_a);
    if (const Key sign = Find(Signs, symbol.sym); sign != Key::None) return sign;
    // A layout without Latin letters still has the shortcuts where others have them.
    const bool isLetter = symbol.scancode >= SDL_SCANCODE_A && symbol.scancode <= SDL_SCANCODE_Z;
    // A Russian layout gives 0x441 for the key at the place of "C", which is above 0x24F, so it
    // becomes Key::C. An accented Latin letter such as 0xE9 stays below and gives none. Keycodes
    // with the mask bit are large too but stand for no character, so they are kept out.
    const bool isForeign = symbol.sym > 0x24F && !(symbol.sym & SDLK_SCANCODE_MASK);
    return isLetter && isForeign ? After(Key::A, symbol.scancode - SDL_SCANCODE_A) : Key::None;
}

// The row of digits has signs on some keyboards: a Czech one "+", with the "1" above it, a Hungarian one "+" above the
// "3". SDL tells the digits of all of them by their place, so what the key writes counts.
Key ByText(SDL_Scancode place) {
    // Looks at the event that is next in SDL's queue, so this has to run while the key's own event
    // is being handled. Without a text the string is empty, and the check of its size below ends
    // in Key::None.
    const std::string text = SystemText::OfLastKey().value_or("");
    // Plus and minus count wherever they are written, the other signs only on the row of digits.
    // So a Czech key at the place of "1" is Key::Plus alone, and Digit1 when Shift makes it write
    // "1".
    if (text == "+") return Key::Plus;
    if (text == "-") return Key::Minus;
    if (place < SDL_SCANCODE_1 || place > SDL_SCANCODE_0 || text.size() != 1) return Key::None;
    if (text == "=") return Key::Equals;
    return text[0] >= '0' && text[0] <= '9' ? After(Key::Digit0, text[0] - '0') : Key::None;
}

// What is written goes before the place, and the place before the layout. With the place first,
// the row of digits would give its digits and ByText would never be asked about its signs.
Key KeyOf(const SDL_Keysym& symbol) {
    // Keypad keys skip the text, or the "+" there would become Key::Plus instead of
    // Key::KeypadPlus. SDL's keypad "=" lies outside this range, but ByText takes that sign from
    // the row of digits only, so it still reaches Places.
    const bool isOnKeypad = symbol.scancode >= SDL_SCANCODE_KP_DIVIDE && symbol.scancode <= SDL_SCANCODE_KP_PERIOD;
    if (const Key written = isOnKeypad ? Key::None : ByText(symbol.scancode); written != Key::None) return written;
    const Key placed = ByPlace(symbol.scancode);
    return placed != Key::None ? placed : ByLayout(symbol);
}

// Further buttons, such as those at the side of a mouse, give nothing, and FeedButton drops their
// events.
std::optional<PointerButton> ButtonOf(int sdl) {
    if (sdl == SDL_BUTTON_LEFT) return PointerButton::Left;
    if (sdl == SDL_BUTTON_RIGHT) return PointerButton::Right;
    if (sdl == SDL_BUTTON_MIDDLE) return PointerButton::Middle;
    return {};
}

// From the window's own units, counted from its upper left pixel, to drawn pixels from the lower left.
Vector2 ToScreen(std::uint32_t windowId, int x, int y) {
    // Both stay 0 when the window is not found. Then the position is taken as drawn pixels
    // already, which also avoids a division by zero. Otherwise, in a window of 800 x 600 units
    // drawn with 1600 x 1200 pixels, (100, 0) becomes (100, 599) and then (200, 1198).
    int width = 0, height = 0;
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
    if (width <= 0 || height <= 0) return {x, Device::ScreenHeight() - 1 - y};
    return Vector2(x, height - 1 - y) * Device::ScreenSize() / Vector2(width, height);
}

// Remembers by scancode which Key a press was taken for. If Shift and a key gave Key::Plus and
// Shift is let go first, the release of that key is still one of Key::Plus.
void FeedKey(const SDL_KeyboardEvent& event) {
    // What went down comes up, also when Shift has come up before it.
    static std::map<SDL_Scancode, Key> held;
    const bool isDown = event.type == SDL_KEYDOWN;
    const auto before = held.find(event.keysym.scancode);
    // A repeat keeps the key of its first press. A fresh press is worked out anew even if an old
    // entry is left, whose release never came.
    const bool isNew = before == held.end() || (isDown && !event.repeat);
    const Key key = isNew ? KeyOf(event.keysym) : before->second;
    // Key::None is stored as well, so the release of a key that means nothing is not worked out
    // again and is not fed either. The key was copied above, so erasing the entry does not touch
    // it.
    isDown ? void(held[event.keysym.scancode] = key) : void(held.erase(event.keysym.scancode));
    InputEvent fed = isDown ? InputEvent::KeyDown(key) : InputEvent::KeyUp(key);
    fed.isRepeat = event.repeat != 0;
    if (fed.key != Key::None) Input::Feed(std::move(fed));
}

// SDL also reports fingers as a mouse and the mouse as a finger; each is taken once.
void FeedButton(const SDL_MouseButtonEvent& event) {
    const auto button = ButtonOf(event.button);
    if (event.which == SDL_TOUCH_MOUSEID || !button) return;
    const auto kind = event.type == SDL_MOUSEBUTTONDOWN ? InputEvent::Kind::Press : InputEvent::Kind::Release;
    Input::Feed(InputEvent::Mouse(kind, ToScreen(event.windowID, event.x, event.y), *button));
}

void FeedFinger(const SDL_TouchFingerEvent& event) {
    if (event.touchId == SDL_MOUSE_TOUCHID) return;
    const auto kind = event.type == SDL_FINGERDOWN ? InputEvent::Kind::Press
                      : event.type == SDL_FINGERUP ? InputEvent::Kind::Release
                                                   : InputEvent::Kind::Move;
    // SDL gives fingers as parts of the window from 0 to 1, counted from the top. On a screen of
    // 1000 x 800, (0.25, 0.25) becomes (250, 600).
    Input::Feed(InputEvent::Finger(kind, event.fingerId, Vector2(event.x, 1 - event.y) * Device::ScreenSize()));
}

}  // namespace

void Input::FeedSdl(const SDL_Event& event) {
    // Texts come before the switch because SystemText also has an event type that is registered at
    // run time, which cannot be a case label.
    if (const std::optional<std::string> text = SystemText::In(event)) return Feed(InputEvent::Typed(*text));
    switch (event.type) {
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return FeedKey(event.key);
        case SDL_TEXTEDITING:
            return Feed(InputEvent::Composed(event.edit.text, event.edit.start));
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) return;
            return Feed(InputEvent::Mouse(InputEvent::Kind::Move,
                                          ToScreen(event.motion.windowID, event.motion.x, event.motion.y)));
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return FeedButton(event.button);
        case SDL_MOUSEWHEEL:
            if (event.wheel.which == SDL_TOUCH_MOUSEID) return;
            // The precise values keep parts of a notch, which touchpads and fine wheels send.
            return Feed(InputEvent::Turned({event.wheel.preciseX, event.wheel.preciseY}));
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            return FeedFinger(event.tfinger);
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Feed(InputEvent::LostFocus());
            // A mouse that has left rests on nothing; one that drags goes on.
            if (event.window.event == SDL_WINDOWEVENT_LEAVE && !SDL_GetMouseState(nullptr, nullptr) &&
                Touches().empty())
                Feed(InputEvent::Mouse(InputEvent::Kind::Move, Vector2(-1)));
            return;
        default:
            return;
    }
}

}  // namespace engine
