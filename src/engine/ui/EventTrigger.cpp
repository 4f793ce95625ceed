/*
 * Claims a kind of pointer event only while someone listens to it; the three drag events count as
 * one, so a listener to any of them claims the whole drag.
 */
#include "engine/ui/EventTrigger.h"

namespace engine {

REGISTER_CLASS(EventTrigger);

bool EventTrigger::Handles(PointerEvent kind) const {
    if (kind == PointerEvent::Click) return OnClick.HasListeners();
    return kind == PointerEvent::Drag &&
           (OnDragBegan.HasListeners() || OnDragged.HasListeners() || OnDragEnded.HasListeners());
}

}  // namespace engine
