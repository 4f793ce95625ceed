// Whether the canvases hide all that the cameras would draw, as a page over the whole screen does.
#pragma once

#include <functional>

namespace engine {

class ScreenCover {
public:
    // The interface layer knows.
    static void SetSource(std::function<bool()> isClosed) { Source() = std::move(isClosed); }
    static bool IsClosed() { return Source() && Source()(); }

private:
    static std::function<bool()>& Source() {
        static std::function<bool()> source;
        return source;
    }
};

}  // namespace engine
