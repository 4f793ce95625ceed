// Places a pin by dragging: its picture is pulled from the menu onto the body, and the pin follows it there.
#pragma once

#include "engine/scene/Event.h"
#include "engine/scene/Node.h"
#include "ui/panels/DragPanel.h"

namespace atlas {

class DragPinImage : public DragPanel {
public:
    engine::Event<> DraggerDestroyed;

    void OnDrag(const engine::PointerData& data) override;
    void OnEndDrag(const engine::PointerData& data) override;

    BOOST_DESCRIBE_CLASS(DragPinImage, (DragPanel), (), (), (_picture))

protected:
    bool IsTransformingParent() const override { return false; }

private:
    void Lift();
    void PlacePinAt(engine::Vector2 screenPosition);

    engine::Ref<engine::Node> _picture;  // seen once it is dragged
    bool _isDragging = false;
    engine::Ref<engine::Node> _placedPin;
};

// Always offers one such picture, over its own node.
class CreateDragPin : public engine::Component {
public:
    void OnStart() override { Offer(); }

    BOOST_DESCRIBE_CLASS(CreateDragPin, (engine::Component), (), (), (draggingImageTemplate))

private:
    void Offer();

    engine::Ref<engine::Node> draggingImageTemplate;
};

}  // namespace atlas
