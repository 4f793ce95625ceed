// The base of everything that the user drags over the canvas. It keeps hold of the point where it was grabbed and stays
// on the canvas.
#pragma once

#include <optional>

#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

namespace engine {
class RectTransform;
}

namespace atlas {

class DragPanel : public engine::Component,
                  public engine::IPointerDown,
                  public engine::IBeginDrag,
                  public engine::IDrag,
                  public engine::IEndDrag {
public:
    bool IsDraggable = true;

    void OnPointerDown(const engine::PointerData& data) override { OnBeginDrag(data); }
    void OnBeginDrag(const engine::PointerData& data) override;
    void OnDrag(const engine::PointerData& data) override;
    void OnEndDrag(const engine::PointerData& data) override;

    BOOST_DESCRIBE_CLASS(DragPanel, (engine::Component), (IsDraggable), (), ())

protected:
    // The panel is the parent of this component's node, or the node itself.
    virtual bool IsTransformingParent() const { return true; }
    // Whether a drag moves the panel; otherwise only the hook below hears of it.
    virtual bool IsModifingLocalRectPosition() const { return true; }
    // In drawn pixels, from the new place to the old one.
    virtual void DraggingChangedPositionByDelta(engine::Vector3) {}
    virtual void DraggingStarted() {}

    engine::RectTransform* PanelRectTransform() const;

private:
    std::optional<int> _draggingPointer;
    engine::Vector2 _pointerOffset{0};  // where it was grabbed, in the panel's space
    engine::Vector2 _previousScreenPosition{0};
};

}  // namespace atlas
