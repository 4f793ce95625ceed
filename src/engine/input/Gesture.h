// What fingers do on the model: the base of tap, flick and transform. A gesture takes the touches that begin beside the
// interface, as long as it is enabled.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

enum class GestureState { Possible = 0, Began = 1, Changed = 2, Ended = 3, Cancelled = 4, Failed = 5 };
BOOST_DESCRIBE_ENUM(GestureState, Possible, Began, Changed, Ended, Cancelled, Failed)

// A finger, or a mouse button that stands for one (left) or two (right and middle).
struct GestureTouch {
    int pointer = 0;  // -1 the mouse, 0 and up a finger
    Vector2 position{0};
    bool canTap = true;
    bool isOnInterface = false;
    bool isCovered = false;  // a second press on the model, which the interface has covered since the first one
};

// By the display's dots per inch.
float CentimetresToPixels(float centimetres);

class Gesture;

// Asked by gestures before they act. One can stand at each gesture, one for all; a "no" of either refuses.
struct IGestureDelegate {
    virtual ~IGestureDelegate() = default;
    virtual bool ShouldReceiveTouch(const Gesture& gesture, const GestureTouch& touch) = 0;
    virtual bool ShouldBegin(const Gesture& gesture) = 0;
    // A "yes" of either is enough.
    virtual bool ShouldRecognizeSimultaneously(const Gesture& first, const Gesture& second) = 0;
};

class Gesture : public Component {
public:
    GestureState GetState() const { return _state; }
    GestureState PreviousState() const { return _previousState; }
    bool IsRunning() const { return _state == GestureState::Began || _state == GestureState::Changed; }

    // The middle of its fingers, in drawn pixels.
    Vector2 Position() const { return _position; }
    Vector2 PreviousPosition() const { return _position - _movement; }
    // Once ended: that of the last frame before the finger lifted.
    Vector2 Movement() const { return _movement; }
    float ScaleFactor() const { return _scaleFactor; }  // since the last event; 1 = none
    int TouchCount() const { return _touchCount; }      // of the last event, so a tap has the finger that made it

    int MinFingers() const { return _minFingers; }
    void SetFingers(int min, int max) {
        _minFingers = min;
        _maxFingers = max;
    }
    void SetDelegate(IGestureDelegate* delegate) { _delegate = delegate; }
    // Friends may run on the same touches.
    void AddFriend(Gesture* gesture);
    bool IsFriendOf(const Gesture& other) const;

    Event<Gesture&> OnStateChanged;
    Event<Gesture&> OnCancelled;

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Gesture, (Component), (OnStateChanged, OnCancelled), (), (_minFingers, _maxFingers, _friends))

protected:
    using Touches = std::vector<std::shared_ptr<GestureTouch>>;

    // The fingers that are down now.
    const Touches& GetTouches() const { return _touches; }
    bool FingersFit() const;
    bool HasTooManyFingers() const { return static_cast<int>(_touches.size()) > _maxFingers; }

    virtual void Touched() = 0;  // a finger joined
    virtual void Moved() = 0;    // position, movement and scale factor are new
    virtual void Lifted() = 0;   // a finger left; position and movement are still those with it
    virtual void Pinched() {}    // the wheel turned at the position

    // Asks the delegates and fails the gestures that cannot run beside this one. A refused gesture has failed.
    bool TryBegin();
    void SetState(GestureState state);
    // Ready again for the fingers that are still down.
    void StartOver();
    void Fail() { SetState(GestureState::Failed); }
    // Where the fingers were when the present set of them came together.
    Vector2 Start() const { return _start; }
    // How much their distance changed since, in pixels.
    float SpreadChange() const;
    void ShowLastMovement();

private:
    friend class GestureRunner;

    void Receive(const std::shared_ptr<GestureTouch>& touch);
    void FollowTouches();
    void Release(const std::shared_ptr<GestureTouch>& touch, bool isCancelled);
    void Pinch(Vector2 position, float factor);
    void EndFrame();
    void Cancel();
    void Rebase();
    float Spread() const;
    bool SharesTouchesWith(const Gesture& other) const;

    int _minFingers = 1;
    int _maxFingers = 1;
    std::vector<Ref<Gesture>> _friends;
    Ref<IGestureDelegate> _delegate;

    GestureState _state = GestureState::Possible;
    GestureState _previousState = GestureState::Possible;
    Touches _touches;
    Touches _sequence;  // all since the first finger came down
    int _touchCount = 0;
    Vector2 _position{0};
    Vector2 _movement{0};
    float _scaleFactor = 1;
    Vector2 _start{0};
    float _startSpread = 0;
    float _spread = 0;
    Vector2 _frameMovement{0};
    Vector2 _lastFrameMovement{0};
};

}  // namespace engine
