// Whether the canvases hide all that the cameras would draw, as a page over the whole screen does.
#pragma once

#include <functional>

namespace engine {

class ScreenCover {
public:
    // The interface layer knows.
    struct Source {
        std::function<bool()> isClosed, isStill;
    };
    static void SetSource(Source source) { TheSource() = std::move(source); }
    static bool IsClosed() { return TheSource().isClosed && TheSource().isClosed(); }
    // Somebody reads the page: time to draw what comes to light when it goes.
    static bool IsStill() { return TheSource().isStill && TheSource().isStill(); }

private:
    static Source& TheSource() {
        static Source source;
        return source;
    }
};

}  // namespace engine
