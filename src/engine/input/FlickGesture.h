// A quick stroke that ends in motion.
#pragma once

#include <deque>

#include "engine/input/Gesture.h"

namespace engine {

class FlickGesture : public Gesture {
public:
    // The last stretch of the stroke, in pixels.
    Vector2 FlickVector() const { return _vector; }

    Event<FlickGesture&> OnFlicked;

    BOOST_DESCRIBE_CLASS(FlickGesture, (Gesture), (OnFlicked), (), (_minDistance, _seconds))

protected:
    void Touched() override;
    void Moved() override;
    void Lifted() override;

private:
    struct Place {
        double time;
        Vector2 position;
    };
    void Remember();

    float _minDistance = 1;  // centimetres within the last seconds
    float _seconds = 0.1f;
    std::deque<Place> _path;
    Vector2 _vector{0};
};

}  // namespace engine
