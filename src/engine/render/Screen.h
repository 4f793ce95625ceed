// The picture that the user sees, in real pixels. At the end of a frame it is complete, canvases included, and not yet
// shown. Needs an OpenGL context; without one it is empty.
#pragma once

#include <optional>

#include "engine/base/Maths.h"
#include "engine/io/Files.h"
#include "engine/render/Image.h"

namespace engine {

class Screen {
public:
    // Every pixel is opaque.
    static Image Read();
    static Image Read(const Rect& area);  // cut off at the borders
    static void SavePng(const Path& file);
};

// What the drawing has done; tests and benchmarks compare it.
struct RenderStatistics {
    int cameras = 0;    // of the last frame
    int renderers = 0;  // drawn, those outside a picture not counted
    int drawCalls = 0;
    long long triangles = 0;
    int gpuObjects = 0;  // alive: textures, buffers, framebuffers, programs
    int errors = 0;      // reported by OpenGL since the start
};

class Graphics {
public:
    static bool IsAvailable();  // there is an OpenGL context
    static RenderStatistics& Statistics();
};

}  // namespace engine
