/*
 * Moves a panel with the pointer that drags it. OnBeginDrag notes where the panel was grabbed, and
 * OnDrag places it so that this point stays under the pointer, then passes the step to the hook
 * for derived classes. The first OnDrag claims its pointer in _draggingPointer; others are ignored
 * until OnEndDrag comes for that one.
 */
#include "ui/panels/DragPanel.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(DragPanel);

engine::RectTransform* DragPanel::PanelRectTransform() const {
    const engine::Node* node = IsTransformingParent() ? GetNode()->Parent() : GetNode();
    return node ? node->Rect() : nullptr;
}

void DragPanel::OnBeginDrag(const engine::PointerData& data) {
    engine::RectTransform* panel = PanelRectTransform();
    if (!IsDraggable || !panel || _draggingPointer) return;
    panel->GetNode()->SetAsLastSibling();
    // In the panel's own space, before its scale; without a result the panel is held by its
    // origin.
    _pointerOffset = panel->ScreenToLocal(data.pressPosition, data.camera).value_or(Vector2(0));
    _previousScreenPosition = data.pressPosition;
    engine::LogInfo([&] { return engine::Format("begin drag: ({0}, {1})", data.position.x, data.position.y); });
}

void DragPanel::OnDrag(const engine::PointerData& data) {
    engine::RectTransform* panel = PanelRectTransform();
    const engine::Canvas* canvas = MainCanvas();
    if (!IsDraggable || !panel || !canvas) return;
    if (_draggingPointer.value_or(data.pointer) != data.pointer) return;
    _draggingPointer = data.pointer;
    const engine::Rect area = canvas->GetNode()->Rect()->WorldRect();
    // The pointer is kept on the canvas, not the panel's edges, which may reach beyond it.
    const Vector2 position = glm::clamp(data.position, area.Min(), area.Max());

    const engine::Node* parent = panel->GetNode()->Parent();
    const engine::RectTransform* space = parent && parent->Rect() ? parent->Rect() : canvas->GetNode()->Rect();
    const std::optional<Vector2> place = space->ScreenToLocal(position, data.camera);
    if (!place) return;
    // The place is in the parent's space, so the offset is scaled first: 40 at a scale of 0.5
    // counts as 20.
    if (IsModifingLocalRectPosition())
        panel->GetNode()->SetLocalPosition({*place - _pointerOffset * Vector2(panel->GetNode()->LocalScale()), 0});
    // Old minus new: from x 300 to 310 the delta is -10.
    const Vector2 delta = std::exchange(_previousScreenPosition, position) - position;
    DraggingChangedPositionByDelta({delta, 0});
}

void DragPanel::OnEndDrag(const engine::PointerData& data) {
    if (_draggingPointer == data.pointer) _draggingPointer.reset();
    engine::LogInfo("end drag");
}

}  // namespace atlas
