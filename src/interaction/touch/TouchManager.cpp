/*
 * Passes taps and swipes on to listeners; without any, a tap on a structure goes to the selector,
 * one beside it clears the selection, and a swipe does nothing.
 */
#include "interaction/touch/TouchManager.h"

#include "body/model/BodyModelManager.h"
#include "engine/base/Single.h"
#include "interaction/selection/Selector.h"

namespace atlas {

TouchManager& TouchManager::Instance() { return engine::Single<TouchManager>::Instance(); }

void TouchManager::ClickedOnObject(const engine::MeshHit& hit) {
    if (OnObjectClickedListener.HasListeners()) return OnObjectClickedListener.Raise(hit);
    BodyModelManager::Instance().GetSelector()->ClickedOn(hit.hitObject, &hit);
}

void TouchManager::ClickedOutsideObject(engine::Vector2 screenPosition) {
    if (OnOutsideObjectClickedListener.HasListeners()) return OnOutsideObjectClickedListener.Raise(screenPosition);
    const BodyModelManager& body = BodyModelManager::Instance();
    // In isolation the tap changes nothing, and what is selected stays selected.
    if (!body.IsIsolationMode() && !body.SelectedObjects().empty()) body.GetSelector()->DeselectAllObjects();
}

void TouchManager::Swipe(engine::Vector2 direction) {
    if (OnSwipeListener) OnSwipeListener(direction);
}

}  // namespace atlas
