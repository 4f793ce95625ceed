/*
 * Adds listeners to the state manager's selection event that use it only as a signal and read the
 * state afresh; the flag functions build on FollowState.
 */
#include "state/FollowState.h"

#include "state/UIStateManager.h"
#include "ui/panels/PanelController.h"

namespace atlas {

void FollowState(const engine::Object* owner, std::function<void(const UIState&)> follow) {
    UIStateManager::Instance().OnSelectionChangedHandler.Add(
        owner, [follow = std::move(follow)](const DeltaState&) { follow(UIStateManager::Instance().CurrentState()); });
}

void FollowFlag(const engine::Object* owner, UIFlag flag, std::function<void(bool)> follow) {
    FollowState(owner, [flag, follow = std::move(follow), wasOn = false](const UIState& state) mutable {
        const bool isOn = state.Has(flag);
        // Stored before the call, so a change that the follower itself sets off is compared with
        // the new value.
        if (std::exchange(wasOn, isOn) != isOn) follow(isOn);
    });
}

void ShowWhile(PanelController* panel, UIFlag flag) {
    FollowState(panel, [panel, flag](const UIState& state) { panel->SetShown(state.Has(flag)); });
}

}  // namespace atlas
