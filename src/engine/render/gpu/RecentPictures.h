// Parts of finished pictures, each kept with the recipe of its whole picture. What pulses goes through the same few
// pictures again and again (Pulse.h), and after its first beat they are only copied.
#pragma once

#include <deque>

#include "engine/render/gpu/TargetBuffers.h"

namespace engine {

class RecentPictures {
public:
    // The oldest ones make room.
    void Keep(Recipe recipe, const TargetBuffers& picture, const PixelArea& area);
    // False when that area of that picture is not here.
    bool Restore(const Recipe& recipe, TargetBuffers& picture, const PixelArea& area) const;
    void Clear() { _parts.clear(); }

private:
    struct Part {
        Recipe recipe;
        PixelArea area;
        TargetBuffers pixels;  // as large as the area
    };

    std::deque<Part> _parts;
};

}  // namespace engine
