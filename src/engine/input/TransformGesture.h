// Fingers that move over the screen, together or apart.
#pragma once

#include "engine/input/Gesture.h"

namespace engine {

class TransformGesture : public Gesture {
public:
    // When it begins and at each movement after that.
    Event<TransformGesture&> OnTransformed;

    BOOST_DESCRIBE_CLASS(TransformGesture, (Gesture), (OnTransformed), (), ())

protected:
    void Touched() override;
    void Moved() override;
    void Lifted() override;
    void Pinched() override;

private:
    void Transform();
    void End();
    void FollowFingerCount();
};

}  // namespace engine
