// Where the window stands on the desktop: it opens as it was left. Letters and windows follow the scale that the user
// has set for the desktop.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct SDL_Window;

namespace engine {

struct WindowPlace {
    int x = 0, y = 0, width = 0, height = 0;
    bool isMaximized = false;
    bool operator==(const WindowPlace&) const = default;

    std::string ToText() const;
    static std::optional<WindowPlace> FromText(std::string_view text);
};

// What a display leaves to windows.
struct DisplayRoom {
    int x = 0, y = 0, width = 0, height = 0;
};

struct PlacedWindow {
    WindowPlace place;
    int leastWidth = 0, leastHeight = 0;  // to which the user can shrink it
};

// Where it was left, if it can be taken hold of there. Otherwise in the middle of the first display, of the wanted size
// or, in the same shape, as large as the display allows.
PlacedWindow PlaceOnDisplays(const std::optional<WindowPlace>& kept, int width, int height, float scale,
                             const std::vector<DisplayRoom>& displays);

// How much larger than usual everything is to be: 2 at 192 dots per inch. In steps of a quarter, at least 1.
float DesktopScale(SDL_Window* window);
// Keeps another program's window of this title before it, as soon as that is there: then it is true. Also where no
// program can do so.
bool KeepBefore(SDL_Window* window, std::string_view title);

}  // namespace engine
