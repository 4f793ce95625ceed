/*
 * Keeps the one current set of surroundings and lets it be replaced while the program runs.
 */
#include "state/StateSurroundings.h"

#include "engine/base/Single.h"
#include "state/UIStateManager.h"

namespace atlas {

namespace {
// Starts with the base class, so Current has an object before Set is called.
struct Binding {
    std::shared_ptr<StateSurroundings> surroundings = std::make_shared<StateSurroundings>();
};
Binding& Bound() { return engine::Single<Binding>::Instance(); }
}  // namespace

StateSurroundings& StateSurroundings::Current() { return *Bound().surroundings; }

// Must not be null, since Current dereferences it unchecked. References from earlier calls of
// Current may end here.
void StateSurroundings::Set(std::shared_ptr<StateSurroundings> surroundings) {
    Bound().surroundings = std::move(surroundings);
}

// Without a selector there is nothing but the state to empty.
void StateSurroundings::DeselectAll(const UIState& state) {
    UIStateManager::Instance().ChangeState(
        state.ChangeBodySelectionState(state.BodySelectionState()->ChangeSelected(nullptr)->ChangeIsolated(nullptr)));
}

}  // namespace atlas
