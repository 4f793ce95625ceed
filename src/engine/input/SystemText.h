// What keys write, as the system tells it. Its help for composing, and the keyboard of a phone, are there only while a
// field wants text; what is typed before the system has heard of that is told all the same.
#pragma once

#include <optional>
#include <string>

union SDL_Event;

namespace engine {

class SystemText {
public:
    static void Listen();  // before the window opens
    static void SetWanted(bool isWanted);
    // None for an event that brings no text.
    static std::optional<std::string> In(const SDL_Event& event);
    // What the key that was taken from the system's events last has written.
    static std::optional<std::string> OfLastKey();
};

}  // namespace engine
