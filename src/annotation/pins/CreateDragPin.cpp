/*
 * Turns the drag of a picture into a pin on the body. CreateDragPin offers a copy of its template;
 * the first drag event lifts that copy onto the main canvas, and further ones move the pin along
 * by casting a ray at the body. The end of the drag destroys the copy and raises the event that
 * brings the next one.
 */
#include "annotation/pins/CreateDragPin.h"

#include "annotation/pins/PinManager.h"
#include "common/GlobalState.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(DragPinImage);
REGISTER_CLASS(CreateDragPin);

void DragPinImage::OnDrag(const engine::PointerData& data) {
    if (!std::exchange(_isDragging, true)) Lift();
    DragPanel::OnDrag(data);
    PlacePinAt(data.position);
    SetActive(_picture, !_placedPin);  // on the body the pin itself is seen
}

void DragPinImage::Lift() {
    GetNode()->SetParent(MainCanvasNode());
    GetNode()->SetAsLastSibling();
    GlobalState::Instance()->isDraggingPin = true;
}

void DragPinImage::PlacePinAt(engine::Vector2 screenPosition) {
    PinManager& pins = *PinManager::Instance();
    // PlaceAt makes a pin for a null node and moves the given one otherwise. A miss deletes the
    // pin again, so a drag that ends beside the body leaves none.
    if (const auto hit = engine::Rays::CastModel(GlobalState::MainCamera()->ScreenRay(screenPosition)))
        _placedPin = pins.PlaceAt(*hit, _placedPin);
    else if (_placedPin)
        pins.DeletePin(pins.GetCustomPinForSceneNode(_placedPin));
}

void DragPinImage::OnEndDrag(const engine::PointerData& data) {
    DragPanel::OnEndDrag(data);
    GlobalState::Instance()->isDraggingPin = false;
    GetNode()->Destroy();
    DraggerDestroyed.Raise();
}

void CreateDragPin::Offer() {
    engine::Node* image = engine::Node::Copy(draggingImageTemplate, GetNode());
    image->SetName("DraggingImage");
    image->SetActive(true);
    image->Get<DragPinImage>()->DraggerDestroyed.Add(this, &CreateDragPin::Offer);
}

}  // namespace atlas
