// The program's window with its OpenGL context. Hidden it draws off-screen: the same pictures without a display. The
// frame loop opens it, hands its events on and closes it; everybody else asks Device.
#pragma once

#include <string>
#include <string_view>

namespace engine {

struct WindowOptions {
    std::string title = "Atlas";
    int width = 1280;  // drawn pixels
    int height = 800;
    // The setting that keeps where the user has left it. At first it has its size times the scale of the desktop.
    // Empty: it has just its size.
    std::string keptAs;
    bool fullScreen = false;
    bool hidden = false;
    bool embedded = false;  // OpenGL ES 3 in place of OpenGL 3.3
};

class Window {
public:
    // Whether a window could be seen by somebody.
    static bool HasDisplay();
    // Throws std::runtime_error with what to do about it when there is no display or no OpenGL.
    static void Open(const WindowOptions& options);
    static void Close();
    static bool IsOpen();
    static bool IsMinimized();  // draws nothing then
    // For the dialogs of other programs, which would be lost behind it. False until the one of this title is there.
    static bool KeepBefore(std::string_view dialog);
    static bool IsOnX11();  // also on a newer desktop that bears with such windows
    // Tests switch it off for the frames that nobody looks at.
    static void SetDrawing(bool isOn);

    static void PumpEvents();
    static void Present();  // shows the picture
};

}  // namespace engine
