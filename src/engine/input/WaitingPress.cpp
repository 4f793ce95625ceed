/*
 * Keeps input that met a curtain and feeds it to Input again once the curtain is gone. Begin and
 * End store the press and its release, Turn adds up notches, and Follow replays them. Press and
 * wheel wait apart, each with its own curtain and target.
 */
#include "engine/input/WaitingPress.h"

#include "engine/input/PointerRouter.h"
#include "engine/ui/CanvasStack.h"
#include "engine/ui/Graphic.h"

namespace engine {

const ICurtain* WaitingPress::CurtainOf(const Node* hit) { return hit ? hit->Get<ICurtain>() : nullptr; }

Node* WaitingPress::HitBehindCurtain(Vector2 position) {
    Node* hit = PointerRouter::Hit(position);
    if (!CurtainOf(hit)) return hit;
    const Graphic* graphic = CanvasStack::GraphicAt(position, hit);
    return graphic ? graphic->GetNode() : nullptr;
}

// Needs a curtain that is still set, which is asked for the model when no node lies behind it.
Node* WaitingPress::Target() const {
    Node* hit = HitBehindCurtain(_press.position);
    return hit ? hit : CurtainOf(_curtain)->ModelAt(_press.position);
}

void WaitingPress::Begin(const InputEvent& press, Node* curtain) {
    _press = press;
    _release.reset();
    _curtain = curtain;
    _target = Target();
}

void WaitingPress::End(const InputEvent& release) {
    if (release.kind == InputEvent::Kind::Cancel) _curtain = nullptr;
    if (release.button == _press.button) _release = release;
}

void WaitingPress::Turn(Vector2 notches, Vector2 position, Node* curtain) {
    Node* turned = HitBehindCurtain(position);
    // Two notches and then one over the same node make three; another node starts again from 0.
    if (!_wheelCurtain || _turned != turned) _notches = Vector2(0);
    _wheelCurtain = curtain;
    _turned = turned;
    _notches += notches;
}

void WaitingPress::FollowWheel(Vector2 position) {
    if (!_wheelCurtain || _wheelCurtain->ActiveInHierarchy()) return;
    _wheelCurtain = nullptr;
    if (_turned == PointerRouter::Hit(position)) Input::Feed(InputEvent::Turned(_notches));
}

void WaitingPress::Follow(Vector2 position) {
    FollowWheel(position);
    if (!_curtain || _curtain->ActiveInHierarchy()) return;
    const bool isStillThere = _target == Target();
    // Cleared before feeding, so the press no longer counts as waiting while its events are handed
    // on.
    _curtain = nullptr;
    if (!isStillThere) return Input::ForgetWaitingKeys();
    InputEvent event = _press;
    const auto feed = [&](InputEvent::Kind kind, Vector2 place) {
        event.kind = kind;
        event.position = place;
        Input::Feed(event);
    };
    if (!_release) feed(InputEvent::Kind::Cancel, position);  // the one that was held in vain
    // Press and release keep their own places; the move then brings the pointer to where it is
    // now.
    feed(InputEvent::Kind::Press, _press.position);
    if (_release) feed(InputEvent::Kind::Release, _release->position);
    feed(InputEvent::Kind::Move, position);
}

}  // namespace engine
