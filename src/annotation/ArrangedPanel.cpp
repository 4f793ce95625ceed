/*
 * Moves and sizes a panel on the canvas and tells SlideFit which of these moves are the user's.
 * MoveTo and OnDrag change the position first and then have the slide keep it; ShowAt and
 * StepAside change only what is drawn, so the kept place survives for ComeBack.
 */
#include "annotation/ArrangedPanel.h"

#include "annotation/SlideFit.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

using engine::Vector2;

namespace {
// Counts up only, so the first panel gets 1 and the number of a destroyed panel is not given out
// again.
int panelsMade = 0;
}

ArrangedPanel::ArrangedPanel() : _number(++panelsMade) {}

void ArrangedPanel::OnDestroyed() {
    // There may be no slide any more when a panel is destroyed, hence Find and the test.
    if (SlideFit* slide = SlideFit::Find()) slide->Remove(*this);
}

Vector2 ArrangedPanel::Size() const { return GetNode()->Rect()->Size(); }

CanvasPlace ArrangedPanel::ShownPlace() const { return {GetNode()->Rect()->AnchoredPosition(), Size()}; }

CanvasPlace ArrangedPanel::OwnPlace() const { return SlideFit::Instance().OwnPlace(*this); }

void ArrangedPanel::ShowAt(const CanvasPlace& place, float scale) {
    GetNode()->SetLocalScale({scale, scale, 1});
    GetNode()->Rect()->SetSizeDelta(place.size);
    GetNode()->Rect()->SetAnchoredPosition(place.position);
}

void ArrangedPanel::StepAside(Vector2 way) {
    _isAside = true;
    // KeepPosition is not called here, or the detour would become the panel's own place.
    GetNode()->Translate({way, 0});
}

void ArrangedPanel::ComeBack() {
    _isAside = false;
    SlideFit::Instance().ShowAgain(*this);
}

void ArrangedPanel::MoveTo(Vector2 place) {
    GetNode()->SetPosition({place, 0});
    SlideFit::Instance().KeepPosition(*this);
}

void ArrangedPanel::OnDrag(const engine::PointerData& data) {
    DragPanel::OnDrag(data);
    SlideFit::Instance().KeepPosition(*this);
}

}  // namespace atlas
