// Runs the program frame by frame. A frame goes through the phases below; the parts of the platform layer hook
// themselves into the phase that is theirs.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/Event.h"

namespace engine {

enum class FramePhase {
    Startup,     // not in a frame: once, before the first one; the window opens
    Window,      // events of the window, its size
    Input,       // input state, pointer events, gestures
    Background,  // finished background work
    Fixed,       // fixed steps, none, one or several
    Start,       // start callbacks
    Update,      // update callbacks
    Routines,    // delayed calls and routines
    LateUpdate,  // late update callbacks
    Scroll,      // scroll views raise their changes
    Layout,      // layout groups
    Draw,        // cameras, then canvases
    EndOfFrame,  // end-of-frame routines; the picture is complete and not yet shown
    Present,     // the picture is shown
    Cleanup,     // memory of the destroyed; settings are written
    Shutdown,    // not in a frame: once, after the last one, when all scenes are gone; the window closes
};

struct ApplicationOptions {
    std::string title = "Atlas";
    int width = 1280;
    int height = 800;
    std::string windowKeptAs;  // as in WindowOptions
    bool fullScreen = false;
    bool hidden = false;       // no window on the screen; draws off-screen
    bool withGraphics = true;  // false: no window and no OpenGL context at all
    std::string dataFolder;    // empty: the system's place for this user
    std::string assetsFolder;  // empty: found beside the program
};

class Application {
public:
    // Steps of equal phase run in the order in which they were added.
    static void AddPhase(FramePhase phase, std::function<void()> step);

    static void Start(const ApplicationOptions& options);
    static const ApplicationOptions& Options();
    // Frames until somebody quits. Returns the exit code.
    static int Run();
    // One frame of the given length.
    static void Step(float seconds = 1.0f / 60);
    // Ends the frame, then tells all components before any is disabled, then ends all scenes and services.
    static void Quit(int exitCode = 0);
    static bool IsQuitting();
    // For the user, who closes the window: quits, unless a listener sets the flag, asks about what would be lost, and
    // quits itself.
    static void Close();
    static Event<bool&>& OnClosing();
    // After the last frame: quitting callbacks, scenes, services, settings.
    static void Shutdown();

    // Paused means minimised or hidden, not out of focus; frames go on.
    static void SetPaused(bool paused);
};

// Registers a step at load time: `static const PhaseHook hook(FramePhase::Layout, &LayoutAll);`
struct PhaseHook {
    PhaseHook(FramePhase phase, std::function<void()> step) { Application::AddPhase(phase, std::move(step)); }
};

}  // namespace engine
