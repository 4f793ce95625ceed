#include "ui/widgets/ToggleExtended.h"

#include "engine/ui/Toggle.h"

namespace atlas {

REGISTER_CLASS(ToggleExtended);

void ToggleExtended::OnStart() {
    if (!_toggle) return;
    _toggle->OnValueChanged.Add(this, &ToggleExtended::OnValueChanged);
    OnValueChanged(_toggle->IsOn());
}

void ToggleExtended::OnValueChanged(bool isOn) {
    for (const auto& node : _offGraphics)
        if (node) node->SetActive(!isOn);
    for (const auto& node : _onGraphics)
        if (node) node->SetActive(isOn);
}

}  // namespace atlas
