// What lies below the pictures of a slide. On phones they stay on that, and grow and shrink with it.
#pragma once

#include "annotation/Slide.h"

namespace atlas {

class GroundOfPictures {
public:
    // While the camera stands where the slide has it; the body is as far away as this.
    GroundOfPictures(const SlideWindow& slide, float distance);

    // As far as the slide shows it.
    std::vector<engine::Vector3> PlacesBelow(const SlideView& slide) const;
    // As the camera stands now.
    SlideMap SeenIn(const SlideWindow& window) const;

private:
    engine::Vector3 Below(engine::Vector2 place) const;

    SlideWindow _slide;
    engine::Vector3 _middle, _right, _up;  // in the world, for a canvas unit
};

}  // namespace atlas
