#include "engine/input/SystemText.h"

#include <cstring>

#include <SDL.h>

namespace engine {

namespace {

// SDL composes whenever it tells texts. So while nobody wants any, it is asked for the text of each key only when the
// key itself has passed that, and the answer goes on as an event of its own: SDL drops its texts when it falls silent.
Uint32 unwantedText = 0;
bool isAsked = false;

void FallSilent() {
    if (std::exchange(isAsked, false)) SDL_EventState(SDL_TEXTINPUT, SDL_IGNORE);
}

int Filter(void*, SDL_Event* event) {
    const auto isModifier = [&] { return event->key.keysym.scancode >= SDL_SCANCODE_LCTRL; };
    if (event->type == SDL_KEYDOWN && !isModifier() && !SDL_IsTextInputActive()) {
        isAsked = true;
        SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE);
    }
    if (event->type == SDL_KEYUP) FallSilent();
    if (event->type != SDL_TEXTINPUT || !isAsked) return 1;
    FallSilent();
    SDL_Event text{};
    text.type = unwantedText;
    std::strncpy(reinterpret_cast<char*>(&text.user.code), event->text.text, sizeof(text.user.code));
    SDL_PushEvent(&text);
    return 0;
}

}  // namespace

void SystemText::Listen() {
    if (unwantedText == 0) unwantedText = SDL_RegisterEvents(1);
    SDL_SetEventFilter(&Filter, nullptr);
}

void SystemText::SetWanted(bool isWanted) {
    const bool isOn = SDL_IsTextInputActive() && !isAsked;
    if (isWanted == isOn) return;
    isAsked = false;
    isWanted ? SDL_StartTextInput() : SDL_StopTextInput();
}

std::optional<std::string> SystemText::In(const SDL_Event& event) {
    if (event.type == SDL_TEXTINPUT) return event.text.text;
    if (unwantedText == 0 || event.type != unwantedText) return std::nullopt;
    const auto* text = reinterpret_cast<const char*>(&event.user.code);
    return std::string(text, strnlen(text, sizeof(event.user.code)));
}

// It stands right behind the key.
std::optional<std::string> SystemText::OfLastKey() {
    SDL_Event next{};
    const bool isThere = SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1;
    return isThere ? In(next) : std::nullopt;
}

}  // namespace engine
