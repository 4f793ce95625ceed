/*
 * Lets the user draw a frame with the pointer and reports the structures it touches. Activate
 * switches the container on and queues a callback; pointer down copies the template into _poly,
 * drags redraw it, and pointer up hands the result of TouchedStructures to the queued callbacks.
 * That method bounds the space behind the frame with five planes and looks up what overlaps it.
 * Cancel drops the callbacks without calling them.
 */
#include "selection/multiple/RectSelectionController.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using engine::Vector2;
using engine::Vector3;

REGISTER_CLASS(RectSelector);
REGISTER_CLASS(RectSelectionController);

void RectSelector::SetSelecting(bool selecting) {
    const engine::Color color = selecting ? selectColor : deselectColor;
    backgroundImage->SetColor(color);
    // The outline is opaque even where the fill's colour is translucent.
    lineRenderer->SetColor(color.WithAlpha(1));
}

RectSelectionController* RectSelectionController::Instance() { return PanelOfLayout<RectSelectionController>(); }

void RectSelectionController::Activate(bool isSelecting, OnSelectionFinished onFinished) {
    _isSelecting = isSelecting;
    parentContainer->SetActive(true);
    // Callbacks add up over several calls, while the last isSelecting alone sets the colour of the
    // next frame.
    if (onFinished) _onFinished.push_back(std::move(onFinished));
}

void RectSelectionController::Cancel() {
    _onFinished.clear();
    if (_poly) _poly->Destroy();
    parentContainer->SetActive(false);
}

// --- the gesture ---

void RectSelectionController::OnPointerDown(const engine::PointerData& data) {
    // While a frame is being drawn, a second pointer cannot start another.
    if (_poly || data.button != engine::PointerButton::Left) return;
    _pointer = data.pointer;
    _startPoint = data.position;
    _poly = engine::Node::Copy(rectSelectorTemplate->GetNode(), parentContainer);
    _poly->Get<RectSelector>()->SetSelecting(_isSelecting);
    _poly->SetActive(true);
    constexpr float FirstSize = 10;
    // Gives the frame a size before the first drag: from (100, 200) it spans 100 to 110 across and
    // 190 to 200 in height.
    Draw({_startPoint.x, _startPoint.y - FirstSize, FirstSize, FirstSize});
}

void RectSelectionController::OnDrag(const engine::PointerData& data) {
    if (IsDrawing(data)) Draw(FrameTo(data.position));
}

void RectSelectionController::OnPointerUp(const engine::PointerData& data) {
    if (!IsDrawing(data)) return;
    const engine::Rect frame = FrameTo(data.position);
    // Taken out before Cancel, which clears the queue. A listener that arms the frame again then
    // adds to the new queue, not to the one being walked.
    const std::vector<OnSelectionFinished> listeners = std::move(_onFinished);
    Cancel();
    engine::LogInfo(
        engine::Format("rect: (x:{0}, y:{1}, width:{2}, height:{3})", frame.x, frame.y, frame.width, frame.height));
    const ModelObjectList found = TouchedStructures(frame);
    for (const OnSelectionFinished& listener : listeners) listener(found);
}

bool RectSelectionController::IsDrawing(const engine::PointerData& data) const {
    return _poly && data.pointer == _pointer && data.button == engine::PointerButton::Left;
}

engine::Rect RectSelectionController::FrameTo(Vector2 position) const {
    // Works for a drag in any direction: from (300, 200) to (100, 250) the corners are (100, 200)
    // and (300, 250).
    return engine::Rect::FromCorners(glm::min(_startPoint, position), glm::max(_startPoint, position));
}

void RectSelectionController::Draw(const engine::Rect& onScreen) {
    const engine::RectTransform& container = *parentContainer->Rect();
    const auto corner = [&](Vector2 point) { return container.ScreenToLocal(point).value_or(Vector2(0)); };
    // The position counts from the container's lowest corner: with that at (-200, -100), a local
    // point (-50, 0) becomes (150, 100).
    _poly->Rect()->SetAnchoredPosition(corner(onScreen.Min()) - container.LocalRect().Min());
    _poly->Rect()->SetSizeDelta(corner(onScreen.Max()) - corner(onScreen.Min()));
}

// --- what lies in it ---

ModelObjectList RectSelectionController::TouchedStructures(const engine::Rect& onScreen) {
    const engine::Camera* camera = GlobalState::MainCamera();
    // A release right at the start point has no area, so nothing is found, yet the listeners are
    // still called.
    if (!camera || onScreen.width <= 0 || onScreen.height <= 0) return {};
    const Vector2 low = onScreen.Min(), high = onScreen.Max();
    // The corners go round the frame, so each one and the next share a side.
    const std::array corners{camera->ScreenRay(low), camera->ScreenRay({high.x, low.y}), camera->ScreenRay(high),
                             camera->ScreenRay({low.x, high.y})};
    const engine::Ray middle = camera->ScreenRay(onScreen.Center());
    // The first plane faces along the view and shuts out what lies before the origin of the middle
    // ray.
    std::vector sides{engine::Plane::Through(middle.origin, middle.direction)};
    for (std::size_t i = 0; i < corners.size(); ++i) {
        // The origins of the rays must differ from corner to corner, as their distance is one of
        // the two directions that span the side.
        const Vector3 edge = corners[(i + 1) % corners.size()].origin - corners[i].origin;
        Vector3 inwards = glm::cross(corners[i].direction, edge);
        // The cross product may point either way. The middle ray starts inside, so a negative
        // product, such as (-1, 0, 0) with (2, 1, 0), means the normal has to be turned.
        if (glm::dot(inwards, middle.origin - corners[i].origin) < 0) inwards = -inwards;
        sides.push_back(engine::Plane::Through(corners[i].origin, inwards));
    }

    BodyModelManager& body = BodyModelManager::Instance();
    // Several nodes may lead to one structure, which is added once; nodes without a structure are
    // passed over.
    ModelObjectList found;
    for (const engine::Node* node : engine::Rays::OverlapSpace(sides))
        if (ModelObjectPtr object = body.FindBy(node); object && !Contains(found, object))
            found.push_back(std::move(object));
    // An opening is a part of its bone, which no tap would select either.
    std::erase_if(found,
                  [](const auto& object) { return object->GetParentSystemType() == BodySystemsType::SkeletalForamen; });
    return found;
}

}  // namespace atlas
