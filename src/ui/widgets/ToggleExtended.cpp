/*
 * Keeps two sets of nodes opposite to each other by the state of a toggle, once at the start and
 * then through the toggle's event.
 */
#include "ui/widgets/ToggleExtended.h"

#include "engine/ui/Toggle.h"

namespace atlas {

REGISTER_CLASS(ToggleExtended);

void ToggleExtended::OnStart() {
    if (!_toggle) return;
    _toggle->OnLookChanged.Add(this, &ToggleExtended::Show);
    Show(_toggle->IsOn());
}

void ToggleExtended::Show(bool isOn) {
    for (const auto& node : _offGraphics)
        if (node) node->SetActive(!isOn);
    for (const auto& node : _onGraphics)
        if (node) node->SetActive(isOn);
}

}  // namespace atlas
