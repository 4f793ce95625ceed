// A short touch that stays where it is.
#pragma once

#include "engine/input/Gesture.h"

namespace engine {

class TapGesture : public Gesture {
public:
    Event<TapGesture&> OnTapped;

    BOOST_DESCRIBE_CLASS(TapGesture, (Gesture), (OnTapped), (), (_maxSeconds))

protected:
    void Touched() override;
    void Moved() override;
    void Lifted() override;

private:
    float _maxSeconds = 0;  // 0: however long
    double _startTime = 0;
    int _fingers = 0;  // the most that were down together
};

}  // namespace engine
