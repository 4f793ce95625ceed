// How panels follow the state of the interface. They are always handed the present state: a listener of the manager's
// own event may hear an older change after a newer one.
#pragma once

#include <functional>

#include "state/UIState.h"

namespace engine {
class Object;
}

namespace atlas {

class PanelController;

// After every change of that state, as long as the owner lives. Locked regions and the sex are no part of it.
void FollowState(const engine::Object* owner, std::function<void(const UIState&)> follow);
// Only when the flag is other than it was at the last call; it counts as off before the first.
void FollowFlag(const engine::Object* owner, UIFlag flag, std::function<void(bool isOn)> follow);
// Shows the panel while the flag is on.
void ShowWhile(PanelController* panel, UIFlag flag);

}  // namespace atlas
