// The program's window with its OpenGL context. Hidden it draws off-screen: the same pictures without a display.
#pragma once

#include <string>
#include <vector>

#include "engine/app/Device.h"

namespace engine {

struct WindowOptions {
    std::string title = "Atlas";
    int width = 1280;  // drawn pixels
    int height = 800;
    bool fullScreen = false;
    bool hidden = false;
    bool embedded = false;  // OpenGL ES 3 in place of OpenGL 3.3
};

class Window {
public:
    // Throws std::runtime_error with what to do about it when there is no display or no OpenGL.
    static void Open(const WindowOptions& options);
    static void Close();
    static bool IsOpen();

    static int Width();   // drawn pixels
    static int Height();
    static void SetResolution(int width, int height, bool fullScreen);
    static bool IsFullScreen();
    static bool IsMinimized();  // draws nothing then
    static std::vector<Resolution> Resolutions();  // of the display, the largest last; may be empty
    static float DotsPerInch();                    // 0 when unknown

    // For the frame loop: hands the window's events on; shows the picture and keeps to the frame rate.
    static void PumpEvents();
    static void Present();
    static void SetTargetFrameRate(int framesPerSecond);  // -1: as the display goes
};

}  // namespace engine
