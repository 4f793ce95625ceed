/*
 * Binds each button to its own range, which a click passes to the handler from Setup.
 */
#include "ui/colour/RandomHueModifierPickerWidget.h"

namespace atlas {

REGISTER_CLASS(RandomHueModifierPickerWidget);

void RandomHueModifierPickerWidget::Setup(HueModifierSelected onHueModifierSelected) {
    _onHueSelectedHandler = std::move(onHueModifierSelected);
    const std::pair<engine::Button*, float> choices[] = {
        {_smallChangeButton, _smallChange}, {_mediumChangeButton, _mediumChange}, {_largeChangeButton, _largeChange}};
    for (const auto& [button, range] : choices) {
        if (!button) continue;
        // Setup may run again; without this, one click would report once for each call.
        button->OnClick.RemoveAllListeners();
        button->OnClick.Add(this, [this, range = range] { OnChangeButtonClick(range); });
    }
}

}  // namespace atlas
