// A press on a curtain, which covers everything for a moment, waits until that has gone. Then it is fed once more, if
// what it was meant for still stands there. Of several, only the last one counts. The wheel waits with it, and all of
// its notches count.
#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Node.h"

namespace engine {

class WaitingPress {
public:
    // The curtain that was hit there; null for any other node.
    static const ICurtain* CurtainOf(const Node* hit);
    // What would be hit there without a curtain.
    static Node* HitBehindCurtain(Vector2 position);

    void Begin(const InputEvent& press, Node* curtain);
    void End(const InputEvent& release);
    void Turn(Vector2 notches, Vector2 position, Node* curtain);
    // Once a frame; the pointer is here by now.
    void Follow(Vector2 position);

private:
    Node* Target() const;
    void FollowWheel(Vector2 position);

    Ref<Node> _curtain;  // null while nothing waits
    Ref<Node> _target;
    InputEvent _press;
    std::optional<InputEvent> _release;

    Ref<Node> _wheelCurtain;  // null while no notch waits
    Ref<Node> _turned;        // what lies behind it there; null for the model
    Vector2 _notches{0};
};

}  // namespace engine
