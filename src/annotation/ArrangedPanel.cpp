#include "annotation/ArrangedPanel.h"

#include "annotation/SlideFit.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

engine::Vector2 ArrangedPanel::Size() const { return GetNode()->Rect()->Size(); }

CanvasPlace ArrangedPanel::ShownPlace() const { return {GetNode()->Rect()->AnchoredPosition(), Size()}; }

void ArrangedPanel::ShowAt(const CanvasPlace& place) {
    GetNode()->Rect()->SetSizeDelta(place.size);
    GetNode()->Rect()->SetAnchoredPosition(place.position);
}

CanvasPlace ArrangedPanel::OwnPlace() const {
    CanvasPlace place = ShownPlace();
    place.position =
        place.position == _instead.position ? _own.position : SlideFit::Instance().InSlide(*this, place.position);
    if (place.size == _instead.size) place.size = _own.size;
    return place;
}

void ArrangedPanel::KeepOwnPlace(const CanvasPlace& own) {
    _own = own;
    _instead = ShownPlace();
}

}  // namespace atlas
