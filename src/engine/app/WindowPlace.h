// Where the window stands on the desktop: it opens as it was left. Letters and windows follow the scale that the user
// has set for the desktop.
#pragma once

#include <optional>
#include <string>
#include <string_view>

struct SDL_Window;

namespace engine {

struct WindowPlace {
    int x = 0, y = 0, width = 0, height = 0;
    bool isMaximized = false;
    bool operator==(const WindowPlace&) const = default;

    std::string ToText() const;
    static std::optional<WindowPlace> FromText(std::string_view text);
};

// How much larger than usual everything is to be: 2 at 192 dots per inch. In steps of a quarter, at least 1.
float DesktopScale(SDL_Window* window);

}  // namespace engine
