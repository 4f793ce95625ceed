#include "engine/app/WindowPlace.h"

#include <SDL.h>
#include <SDL_syswm.h>

#include "engine/base/Text.h"

namespace engine {

std::string WindowPlace::ToText() const {
    return Format("{0} {1} {2} {3} {4}", x, y, width, height, isMaximized ? "maximized" : "normal");
}

std::optional<WindowPlace> WindowPlace::FromText(std::string_view text) {
    const std::vector<std::string> parts = Split(text, " ");
    if (parts.size() != 5) return std::nullopt;
    std::array<int, 4> numbers;
    for (std::size_t i = 0; i < numbers.size(); ++i) {
        const std::optional<int> number = ParseInt(parts[i]);
        if (!number) return std::nullopt;
        numbers[i] = *number;
    }
    return WindowPlace{numbers[0], numbers[1], numbers[2], numbers[3], parts[4] == "maximized"};
}

#ifdef SDL_VIDEO_DRIVER_X11
// Where all programs on such a desktop find it; the display itself often does not tell its size.
static std::optional<float> DotsPerInchOfDesktop(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return std::nullopt;
    const char* value = XGetDefault(info.info.x11.display, "Xft", "dpi");
    return value ? ParseFloat(value) : std::nullopt;
}
#else
static std::optional<float> DotsPerInchOfDesktop(SDL_Window*) { return std::nullopt; }
#endif

float DesktopScale(SDL_Window* window) {
    constexpr float UsualDotsPerInch = 96, Step = 0.25f, Most = 4;
    const float scale = DotsPerInchOfDesktop(window).value_or(UsualDotsPerInch) / UsualDotsPerInch;
    return std::clamp(std::round(scale / Step) * Step, 1.0f, Most);
}

}  // namespace engine
