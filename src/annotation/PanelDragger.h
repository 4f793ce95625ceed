// A handle that stays where it is and tells how far it is pulled: the corner by which a label or a picture is resized.
#pragma once

#include "engine/scene/Event.h"
#include "ui/panels/DragPanel.h"

namespace atlas {

class PanelDragger : public DragPanel {
public:
    // In drawn pixels, from the pointer's new place to its old one.
    engine::Event<engine::Vector2> OnPanelDraggedDeltaChange;

    BOOST_DESCRIBE_CLASS(PanelDragger, (DragPanel), (), (), ())

protected:
    bool IsTransformingParent() const override { return false; }
    bool IsModifingLocalRectPosition() const override { return false; }
    void DraggingChangedPositionByDelta(engine::Vector3 delta) override;
};

}  // namespace atlas
