// Moves the scroll view on the same node smoothly to a normalised position. The user cannot drag meanwhile; the end of the
// move, or a reset, gives that back.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"

namespace engine {

class ScrollView;

class ScrollTweener final : public Component {
public:
    void ScrollHorizontally(float position);
    void ScrollVertically(float position);
    void ScrollTo(Vector2 position);
    // Stops where it is.
    void Reset();
    bool IsMoving() const { return _isMoving; }

    void OnDisabled() override { Reset(); }
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(ScrollTweener, (Component), (), (), (_duration, _curve))

private:
    void Begin(std::optional<float> horizontal, std::optional<float> vertical);

    float _duration = 0.4f;  // seconds of real time
    Curve _curve;            // 0 to 1 over 0 to 1; eased when empty

    bool _isMoving = false;
    float _time = 0;
    Vector2 _from{0};
    std::optional<float> _horizontal;
    std::optional<float> _vertical;
    Ref<ScrollView> _view;
};

}  // namespace engine
