#include "engine/ui/Toggle.h"

#include "engine/ui/ToggleGroup.h"

namespace engine {

REGISTER_CLASS(Toggle);
REGISTER_CLASS(ToggleGroup);

namespace {
// Members of a group count also while they are inactive and were never created.
std::vector<Toggle*>& AllToggles() {
    static std::vector<Toggle*> toggles;
    return toggles;
}
}  // namespace

Toggle::Toggle() { AllToggles().push_back(this); }
Toggle::~Toggle() { std::erase(AllToggles(), this); }

void Toggle::SetIsOn(bool isOn) { Store(isOn, false); }
void Toggle::SetIsOnSilently(bool isOn) { Store(isOn, true); }

void Toggle::SetGroup(ToggleGroup* group) {
    _group = group;
    if (_isOn) SwitchOthersOff(false);
}

// A handler of another toggle may have changed this one again; that change has raised its own event.
void Toggle::Store(bool isOn, bool silently) {
    if (_isOn == isOn) return;
    _isOn = isOn;
    ShowMark(!IsActiveAndEnabled());
    OnLookChanged.Raise(isOn);
    if (isOn) SwitchOthersOff(silently);
    if (!silently && _isOn == isOn) OnValueChanged.Raise(isOn);
}

void Toggle::SwitchOthersOff(bool silently) {
    if (!_group) return;
    for (Toggle* toggle : _group->Toggles())
        if (toggle != this && !toggle->IsDestroyed()) toggle->Store(false, silently);
}

void Toggle::ShowMark(bool instant) {
    if (_mark) _mark->CrossFadeAlpha(_isOn ? 1.0f : 0.0f, instant ? 0 : Colors().fadeTime);
}

void Toggle::OnEnabled() {
    Selectable::OnEnabled();
    ShowMark(true);
}

void Toggle::OnPointerClick(const PointerData& data) {
    if (!Takes(data)) return;
    const bool mustStayOn = _isOn && _group && !_group->AllowsNone();
    if (!mustStayOn) SetIsOn(!_isOn);
}

// --- the group ---

std::vector<Toggle*> ToggleGroup::Toggles() const {
    std::vector<Toggle*> members;
    for (Toggle* toggle : AllToggles())
        if (toggle->Group() == this && !toggle->IsDestroyed()) members.push_back(toggle);
    return members;
}

Toggle* ToggleGroup::ActiveToggle() const {
    for (Toggle* toggle : Toggles())
        if (toggle->IsOn()) return toggle;
    return nullptr;
}

}  // namespace engine
