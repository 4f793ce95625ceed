// The knob at the end of a label's line, which the user drags onto a structure.
#pragma once

#include <vector>

#include "engine/input/Pointer.h"
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"

namespace atlas {

// Moves with the pointer, as far as its canvas reaches.
class SimplePanelDragger : public engine::Component, public engine::IDrag, public engine::IEndDrag {
public:
    engine::Ref<engine::Button> Button;
    engine::Event<SimplePanelDragger&> OnPanelDraggedPositionChanged;
    engine::Event<SimplePanelDragger&> OnPanelDraggedPositionEnded;

    bool IsDraggingEnabled() const { return _isDraggingEnabled; }

    void OnDrag(const engine::PointerData& data) override;
    void OnEndDrag(const engine::PointerData& data) override;

    BOOST_DESCRIBE_CLASS(SimplePanelDragger, (engine::Component), (Button), (), ())

protected:
    bool _isDraggingEnabled = true;

private:
    std::optional<engine::Vector2> _lastPointer;  // during a drag
};

class LinePointerDragger : public SimplePanelDragger {
public:
    void Show() { Render(true, false); }
    // Unless completely, a dot stays that cannot be dragged.
    void Hide(bool completely) { Render(false, !completely); }
    bool IsHidden() const { return !_isDraggingEnabled; }

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(LinePointerDragger, (SimplePanelDragger), (), (), (_visibleOnShow, _visibleOnHide))

private:
    void Render(bool hasKnob, bool hasDot);

    std::vector<engine::Ref<engine::Node>> _visibleOnShow;
    std::vector<engine::Ref<engine::Node>> _visibleOnHide;
};

}  // namespace atlas
