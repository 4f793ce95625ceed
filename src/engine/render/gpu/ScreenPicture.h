// What cameras and canvases draw for the screen, before the window shows it.
#pragma once

namespace engine {

class RenderTarget;

class ScreenPicture {
public:
    // What the cameras draw into; as large as the screen is now.
    static RenderTarget& World();
    // The same with the canvases over it. So a canvas that changes does not cost the cameras anything.
    static RenderTarget& Whole();
    // Whichever was drawn last.
    static RenderTarget& Latest();
    // True once in a frame: what is there is the last frame's picture.
    static bool TakeOld();
    static void ClearOld();  // when no camera has drawn
    // Onto the window's own framebuffer of this size, scaled when it has another one.
    static void Show(int width, int height);
};

}  // namespace engine
