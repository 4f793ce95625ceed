// What cameras and canvases draw for the screen, before the window shows it.
#pragma once

namespace engine {

class RenderTarget;

class ScreenPicture {
public:
    // As large as the screen is now.
    static RenderTarget& Target();
    // True once in a frame: what is there is the last frame's picture.
    static bool TakeOld();
    static void ClearOld();  // when no camera has drawn
    // Onto the window's own framebuffer of this size, scaled when it has another one.
    static void Show(int width, int height);
};

}  // namespace engine
