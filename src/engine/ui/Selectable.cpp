/*
 * Derives one widget state from the interactable flag, the groups above, pointer counts and
 * selection, and fades the target graphic to that state's colour. Events and setters change their
 * own piece of this data and then call Refresh, which compares the new state with the one last
 * shown and starts a transition only if needed.
 */
#include "engine/ui/Selectable.h"

#include "engine/input/PointerRouter.h"
#include "engine/ui/CanvasGroup.h"

namespace engine {

void Selectable::SetInteractable(bool interactable) {
    if (_interactable == interactable) return;
    _interactable = interactable;
    Refresh();
}

bool Selectable::IsInteractable() const { return _interactable && CanvasGroup::InteractableAbove(GetNode()); }

void Selectable::SetColors(const ColorBlock& colors) {
    if (_colors == colors) return;
    _colors = colors;
    // Forced, because the state is the same and only its colour may differ.
    Refresh(true);
}

void Selectable::SetNavigation(Navigation navigation) { _navigation = navigation; }

Graphic* Selectable::TargetGraphic() const { return _targetGraphic ? _targetGraphic.Get() : Get<Graphic>(); }

WidgetState Selectable::State() const {
    if (!IsInteractable()) return WidgetState::Disabled;
    // Counted rather than flagged: with two pointers down, releasing one leaves the widget
    // pressed.
    if (_pointersDown > 0) return WidgetState::Pressed;
    if (_isSelected) return WidgetState::Selected;
    return _pointersInside > 0 ? WidgetState::Highlighted : WidgetState::Normal;
}

Color Selectable::ColorOf(WidgetState state) const {
    // Indexed by the number of the state, so the order here must match WidgetState.
    const Color colors[] = {_colors.normal, _colors.highlighted, _colors.pressed, _colors.selected, _colors.disabled};
    return colors[static_cast<int>(state)] * _colors.multiplier;
}

void Selectable::Select() { PointerRouter::Select(GetNode()); }

void Selectable::OnEnabled() { Refresh(true); }

void Selectable::OnDisabled() {
    _pointersInside = _pointersDown = 0;
    if (_isSelected) PointerRouter::Select(nullptr);
    // If the router did call OnDeselected, the flag is already cleared and this does not run
    // twice.
    if (_isSelected) OnDeselected();  // the router tells nobody who is switched off
    Refresh(true);
}

void Selectable::OnPointerEnter(const PointerData&) {
    ++_pointersInside;
    Refresh();
}

void Selectable::OnPointerExit(const PointerData&) {
    // An exit may arrive after OnDisabled has reset the count, so it must not fall below zero.
    _pointersInside = std::max(0, _pointersInside - 1);
    Refresh();
}

void Selectable::OnPointerDown(const PointerData& data) {
    if (data.button != PointerButton::Left) return;
    ++_pointersDown;
    Refresh();
}

void Selectable::OnPointerUp(const PointerData& data) {
    if (data.button != PointerButton::Left) return;
    _pointersDown = std::max(0, _pointersDown - 1);
    Refresh();
}

bool Selectable::CanBeSelected() const { return _navigation != Navigation::None && IsInteractable(); }

void Selectable::OnSelected() {
    _isSelected = true;
    Refresh();
}

void Selectable::OnDeselected() {
    _isSelected = false;
    Refresh();
}

void Selectable::Refresh(bool instant) {
    const WidgetState state = State();
    // Nothing is shown before the first call, so that one always passes. Later an unchanged state
    // returns here, which keeps a running fade from being restarted.
    if (_shownState == state && !instant) return;
    _shownState = state;
    OnTransition(state, instant || !IsActiveAndEnabled());
}

void Selectable::OnTransition(WidgetState state, bool instant) {
    if (Graphic* graphic = TargetGraphic()) graphic->CrossFadeTint(ColorOf(state), instant ? 0 : _colors.fadeTime);
}

bool Selectable::Takes(const PointerData& click) const {
    // Where double clicks are not taken, a click with count 2 is refused and only count 1 acts.
    const bool isWanted = click.button == PointerButton::Left && (click.clickCount == 1 || _takesDoubleClicks);
    return isWanted && IsActiveAndEnabled() && IsInteractable();
}

}  // namespace engine
