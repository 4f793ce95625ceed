// Moves the scroll view on the same node smoothly to a normalised position. The user cannot drag meanwhile; the end of
// the move, or a reset, gives that back.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"
#include "engine/ui/ScrollView.h"

namespace engine {

class ScrollTweener final : public Component {
public:
    void ScrollHorizontally(float position);
    void ScrollVertically(float position);
    // Stops where it is.
    void Reset();

    void OnDisabled() override { Reset(); }

    BOOST_DESCRIBE_CLASS(ScrollTweener, (Component), (), (), (_duration, _curve))

private:
    void Begin(std::optional<float> horizontal, std::optional<float> vertical);
    Routine Move(Ref<ScrollView> view, std::optional<float> horizontal, std::optional<float> vertical);
    static void Place(ScrollView& view, std::optional<float> horizontal, std::optional<float> vertical);

    float _duration = 0.4f;  // seconds of real time
    Curve _curve;            // from 0 to 1 over 0 to 1; eased when empty

    Ref<ScrollView> _held;  // while it moves
    RoutineHandle _move;
};

}  // namespace engine
