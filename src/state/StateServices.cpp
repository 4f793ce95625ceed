/*
 * Hands out the one shared set of services and supplies its default way to deselect.
 */
#include "state/StateServices.h"

#include "engine/base/Single.h"
#include "state/UIStateManager.h"

namespace atlas {

StateServices& StateServices::Current() { return engine::Single<StateServices>::Instance(); }

// SelectionState turns the null lists into empty ones; the visible levels stay.
void StateServices::CommitWithoutSelection(const UIState& state) {
    UIStateManager::Instance().ChangeState(
        state.ChangeBodySelectionState(state.BodySelectionState()->ChangeSelected(nullptr)->ChangeIsolated(nullptr)));
}

}  // namespace atlas
