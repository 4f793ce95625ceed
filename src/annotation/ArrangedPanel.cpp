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
    const CanvasPlace shown = ShownPlace();
    if (GoesWithScene() && SlideFit::Instance().IsArrangedAnew()) return shown;
    CanvasPlace place = SlideFit::Instance().InSlide(*this, shown);
    if (shown.position == _instead.position) place.position = _own.position;
    if (shown.size == _instead.size) place.size = _own.size;
    return place;
}

void ArrangedPanel::KeepOwnPlace(const CanvasPlace& own) {
    _own = own;
    _instead = ShownPlace();
}

}  // namespace atlas
