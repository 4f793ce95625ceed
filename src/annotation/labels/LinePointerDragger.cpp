#include "annotation/labels/LinePointerDragger.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(SimplePanelDragger);
REGISTER_CLASS(LinePointerDragger);

void SimplePanelDragger::OnDrag(const engine::PointerData& data) {
    const engine::Canvas* canvas = engine::Canvas::TopmostAbove(GetNode());
    if (!_isDraggingEnabled || !canvas) return;
    // From the press on, so that the way before the drag was recognised counts too.
    const Vector2 movement = data.position - std::exchange(_lastPointer, data.position).value_or(data.pressPosition);
    const engine::Rect area = canvas->GetNode()->Rect()->WorldRect();
    GetNode()->SetPosition({glm::clamp(Vector2(GetNode()->Position()) + movement, area.Min(), area.Max()), 0});
    OnPanelDraggedPositionChanged.Raise(*this);
}

// A drag that has begun is ended, also when the knob was hidden meanwhile.
void SimplePanelDragger::OnEndDrag(const engine::PointerData&) {
    if (std::exchange(_lastPointer, std::nullopt)) OnPanelDraggedPositionEnded.Raise(*this);
}

void LinePointerDragger::OnCreated() {
    for (const engine::Node* node : _visibleOnHide)
        for (engine::Graphic* graphic : node->GetAllBelow<engine::Graphic>(true)) graphic->SetTakesPointers(false);
}

void LinePointerDragger::Render(bool hasKnob, bool hasDot) {
    _isDraggingEnabled = hasKnob;
    for (engine::Node* node : _visibleOnShow) SetActive(node, hasKnob);
    for (engine::Node* node : _visibleOnHide) SetActive(node, hasDot);
    if (auto* image = Get<engine::Graphic>()) image->SetTakesPointers(hasKnob);
}

}  // namespace atlas
