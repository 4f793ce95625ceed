/*
 * Turns a window's place into text and back, fits it to the displays that are there now, and asks
 * an X11 desktop for its scale and for one window to stay before another. The fitting is plain
 * arithmetic on rooms and needs no window. What concerns X11 starts from InfoOf, which gives
 * nothing under another driver; the scale is then 1 and KeepBefore has nothing to do.
 */
#include "engine/app/WindowPlace.h"

#include <cstring>

#include <SDL.h>
#include <SDL_syswm.h>

#include "engine/base/Text.h"

namespace engine {

std::string WindowPlace::ToText() const {
    return Format("{0} {1} {2} {3} {4}", x, y, width, height, isMaximized ? "maximized" : "normal");
}

// Takes exactly five parts, the first four of them whole numbers; otherwise there is no place. A
// last part other than "maximized" counts as normal.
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

// The upper edge must lie within the room's height, with more than 100 pixels of it inside the
// width. In a room from 0 to 1920 a window 800 wide may have its x from -699 to 1819. One larger
// than the room is refused too.
static bool CanBeTakenHoldOf(const WindowPlace& place, const DisplayRoom& room) {
    constexpr int Handle = 100;  // so much of its upper edge
    const bool isBeside = place.x + place.width - Handle <= room.x || place.x + Handle >= room.x + room.width;
    const bool isAboveOrBelow = place.y < room.y || place.y >= room.y + room.height;
    return !isBeside && !isAboveOrBelow && place.width <= room.width && place.height <= room.height;
}

// There must be at least one display, since the first one stands in when the kept place fits none.
PlacedWindow PlaceOnDisplays(const std::optional<WindowPlace>& kept, int width, int height, float scale,
                             const std::vector<DisplayRoom>& displays) {
    constexpr float LeastShort = 280, LeastLong = 500, TitleBar = 40;  // smaller, the interface cannot be read
    const auto isHere = [&](const DisplayRoom& room) { return kept && CanBeTakenHoldOf(*kept, room); };
    const auto found = std::ranges::find_if(displays, isHere);
    const DisplayRoom& room = found != displays.end() ? *found : displays.front();
    const float roomWidth = static_cast<float>(room.width);
    const float roomHeight = static_cast<float>(room.height) - TitleBar * scale;
    // At scale 1 an upright window is at least 280 wide, another one 800. The room caps both least
    // sizes, so that the minimum never exceeds a small display.
    const float leastWidth = (height > width ? LeastShort : LeastLong * 1.6f) * scale;
    PlacedWindow placed{.leastWidth = static_cast<int>(std::min(leastWidth, roomWidth)),
                        .leastHeight = static_cast<int>(std::min(LeastLong * scale, roomHeight))};
    WindowPlace& place = placed.place;
    // A kept size below the minimum, as after a rise of the scale, is dropped together with its
    // position.
    if (found != displays.end() && kept->width >= placed.leastWidth && kept->height >= placed.leastHeight) {
        place = *kept;
        return placed;
    }
    const float wantedWidth = static_cast<float>(width) * scale, wantedHeight = static_cast<float>(height) * scale;
    // One share for both sides keeps the shape. 1280 by 800 at scale 2 wants 2560 by 1600; a room
    // of 1920 by 1080 leaves 1000 below the title bar, so the share is 0.625 and the window 1600
    // by 1000, at 160, 40.
    const float share = std::min({1.0f, roomWidth / wantedWidth, roomHeight / wantedHeight});
    place.width = std::max(static_cast<int>(wantedWidth * share), placed.leastWidth);
    place.height = std::max(static_cast<int>(wantedHeight * share), placed.leastHeight);
    place.x = room.x + (room.width - place.width) / 2;
    place.y = room.y + (room.height - place.height) / 2;
    return placed;
}

#ifdef SDL_VIDEO_DRIVER_X11
static std::optional<SDL_SysWMinfo> InfoOf(SDL_Window* window) {
    SDL_SysWMinfo info;
    // SDL reads the version from the struct before it fills it, so this has to come first.
    SDL_VERSION(&info.version);
    const bool isKnown = window && SDL_GetWindowWMInfo(window, &info) && info.subsystem == SDL_SYSWM_X11;
    return isKnown ? std::optional(info) : std::nullopt;
}

// Where all programs on such a desktop find it; the display itself often does not tell its size.
static std::optional<float> DotsPerInchOfDesktop(SDL_Window* window) {
    const auto info = InfoOf(window);
    const char* value = info ? XGetDefault(info->info.x11.display, "Xft", "dpi") : nullptr;
    return value ? ParseFloat(value) : std::nullopt;
}

// Gives the raw bytes of a property, or an empty string when there is none. The length asked for
// counts units of 32 bits, so at most 16 kilobytes come back.
static std::string Property(Display* display, ::Window window, const char* name) {
    Atom type = 0;
    int format = 0;
    unsigned long count = 0, left = 0;
    unsigned char* data = nullptr;
    constexpr long Most = 4096;
    XGetWindowProperty(display, window, XInternAtom(display, name, False), 0, Most, False, AnyPropertyType, &type,
                       &format, &count, &left, &data);
    // Xlib hands out items of format 32 as longs, which take 8 bytes each on 64-bit Linux.
    const std::size_t size = format == 32 ? sizeof(long) : 1;  // whatever a long holds
    const std::string value(reinterpret_cast<const char*>(data), data ? count * size : 0);
    if (data) XFree(data);
    return value;
}

bool KeepBefore(SDL_Window* window, std::string_view title) {
    const auto info = InfoOf(window);
    if (!info) return true;
    Display* display = info->info.x11.display;
    // A window may go at any time, which Xlib takes for a reason to end the program.
    const XErrorHandler before = XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });
    const std::string list = Property(display, DefaultRootWindow(display), "_NET_CLIENT_LIST");
    // The bytes of the list are window ids, each as wide as a long; they are copied because a
    // string's buffer need not be aligned for them.
    std::vector<::Window> windows(list.size() / sizeof(::Window));
    std::memcpy(windows.data(), list.data(), windows.size() * sizeof(::Window));
    const auto found = std::ranges::find_if(
        windows, [&](::Window other) { return Property(display, other, "_NET_WM_NAME") == title; });
    if (found != windows.end()) XSetTransientForHint(display, *found, info->info.x11.window);
    // Waits until the server has dealt with every request, so that a late error still meets the
    // quiet handler and not the one put back next.
    XSync(display, False);
    XSetErrorHandler(before);
    return found != windows.end();
}
#else
static std::optional<float> DotsPerInchOfDesktop(SDL_Window*) { return std::nullopt; }
bool KeepBefore(SDL_Window*, std::string_view) { return true; }
#endif

float DesktopScale(SDL_Window* window) {
    constexpr float UsualDotsPerInch = 96, Step = 0.25f, Most = 4;
    const float scale = DotsPerInchOfDesktop(window).value_or(UsualDotsPerInch) / UsualDotsPerInch;
    // 110 dots per inch give 1.146, which rounds to 1.25; 72 give 0.75, which is raised to 1.
    return std::clamp(std::round(scale / Step) * Step, 1.0f, Most);
}

}  // namespace engine
