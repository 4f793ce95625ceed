// Hands fingers, mouse and wheel to the gestures of the model, and tells how many fingers are on the screen. For all
// this the left mouse button is one finger, the right and the middle one are two that move together, and a notch of the
// wheel is a pinch.
#pragma once

#include "engine/input/Gesture.h"

namespace engine {

class GestureRunner {
public:
    // Also for touches on the interface, which no gesture receives. With the count after the change.
    static Event<int>& OnTouchesBegan();
    static Event<int>& OnTouchesEnded();
    static Event<int>& OnTouchesCancelled();
    static int TouchCount();

    // The delegate of all gestures.
    static void SetDelegate(IGestureDelegate* delegate);

private:
    friend class Gesture;
    static void Add(Gesture* gesture);
    static void Remove(Gesture* gesture);
    static bool MayBegin(Gesture& gesture);

    struct State;
    struct Steps;
    static State& GetState();
};

}  // namespace engine
