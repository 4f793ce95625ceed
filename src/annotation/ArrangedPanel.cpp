#include "annotation/ArrangedPanel.h"

#include "annotation/SlideFit.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

engine::Vector2 ArrangedPanel::Size() const { return GetNode()->Rect()->Size(); }

CanvasPlace ArrangedPanel::ShownPlace() const {
    return {_asideFrom.value_or(GetNode()->Rect()->AnchoredPosition()), Size()};
}

void ArrangedPanel::ShowAt(const CanvasPlace& place) {
    _asideFrom.reset();
    GetNode()->Rect()->SetSizeDelta(place.size);
    GetNode()->Rect()->SetAnchoredPosition(place.position);
}

CanvasPlace ArrangedPanel::OwnPlace() const {
    const CanvasPlace shown = ShownPlace();
    if (SlideFit::Instance().IsArrangedAnew()) return shown;
    CanvasPlace place = SlideFit::Instance().InSlide(*this, shown);
    if (shown.position == _instead.position) place.position = _own.position;
    if (shown.size == _instead.size) place.size = _own.size;
    return place;
}

void ArrangedPanel::StepAside(engine::Vector2 way) {
    _asideFrom = ShownPlace().position;
    GetNode()->Translate({way, 0});
}

void ArrangedPanel::ComeBack() {
    if (_asideFrom) GetNode()->Rect()->SetAnchoredPosition(*std::exchange(_asideFrom, std::nullopt));
}

void ArrangedPanel::OnDrag(const engine::PointerData& data) {
    _asideFrom.reset();
    DragPanel::OnDrag(data);
}

void ArrangedPanel::KeepOwnPlace(const CanvasPlace& own) {
    _own = own;
    _instead = ShownPlace();
}

}  // namespace atlas
