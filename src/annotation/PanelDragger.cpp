/*
 * Tells its listeners each drag step as a delta without depth.
 */
#include "annotation/PanelDragger.h"

namespace atlas {

REGISTER_CLASS(PanelDragger);

void PanelDragger::DraggingChangedPositionByDelta(engine::Vector3 delta) {
    OnPanelDraggedDeltaChange.Raise(engine::Vector2(delta));
}

}  // namespace atlas
