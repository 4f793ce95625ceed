// What sliders and scrollbars share: a part that stands for a piece of its parent rect, the track, and can be moved
// along it.
#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

enum class SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
BOOST_DESCRIBE_ENUM(SliderDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

class SliderTrack {
public:
    // Lets the part cover the track between two fractions of its length, counted in the direction.
    static void Cover(RectTransform* part, SliderDirection direction, float from, float to);

    // Where a grabbed part is held: a press on it moves nothing, one beside it brings its centre there.
    void Grab(const RectTransform* part, Vector2 screenPoint);
    // The fraction of the track at which the grabbed part's centre belongs.
    std::optional<float> CenterAt(const RectTransform* part, SliderDirection direction, Vector2 screenPoint) const;

private:
    Vector2 _offset{0};  // in the track's units, from the part's centre to the pointer
};

}  // namespace engine
