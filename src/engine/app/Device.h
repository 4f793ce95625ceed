// Facts about the machine that the program runs on. Tests set every one of them by hand.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Maths.h"
#include "engine/scene/Event.h"

namespace engine {

enum class PlatformKind { Unknown, Linux, Windows, MacOS, Android, IOS };
enum class Orientation { Any, Portrait, Landscape };

struct Resolution {
    int width = 0;
    int height = 0;
    int refreshRate = 0;
    bool operator==(const Resolution&) const = default;
};

struct DeviceFacts {
    PlatformKind platform = PlatformKind::Unknown;
    bool isAuthoringTool = false;
    int memoryMegabytes = 0;
    std::string model;
    std::string system;
    std::string id;                       // a random one, kept in the settings
    float dotsPerInch = 0;                // 0 when unknown
    float desktopScale = 1;               // drawn pixels for each that letters and windows are made for
    std::vector<Resolution> resolutions;  // the largest last; may be empty
    std::optional<Vector3> acceleration;
    std::string productName = "Atlas";
    std::string version = "1.0.0";
};

class Device {
public:
    static const DeviceFacts& Facts();
    static void SetFacts(DeviceFacts facts);  // for the window, which knows the display, and for tests

    // The drawn size in real pixels.
    static int ScreenWidth();
    static int ScreenHeight();
    static Vector2 ScreenSize() { return {ScreenWidth(), ScreenHeight()}; }
    static void SetResolution(int width, int height, bool fullScreen);
    static bool IsFullScreen();
    static void SetOrientation(Orientation orientation);
    static void SetTargetFrameRate(int framesPerSecond);  // -1: as the display goes
    static int TargetFrameRate();

    // For the window: what it shows now, and how wishes reach it. Without a window a wish is granted as it stands.
    struct Screen {
        std::function<void(int width, int height, bool fullScreen)> setResolution;
        std::function<void(Orientation orientation)> setOrientation;
    };
    static void SetScreen(Screen screen);
    static void ScreenChanged(int width, int height, bool fullScreen);

    static bool HasPermission(std::string_view name);
    static void RequestPermission(std::string_view name, std::function<void(bool granted)> answer);
    // For tests: answers requests; without one every permission is granted.
    static void AnswerPermissions(std::function<bool(std::string_view name)> answer);
    static void Reset();  // the machine's own facts again
};

}  // namespace engine
