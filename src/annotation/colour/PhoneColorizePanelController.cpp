/*
 * Shows either the palette or the settings, and takes the state from the number of different
 * colours instead of the number of structures.
 */
#include "annotation/colour/PhoneColorizePanelController.h"

#include "body/model/ModelObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "ui/colour/ColorPickerWidget.h"
#include "ui/colour/RandomHueModifierPickerWidget.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneColorizePanelController);

void PhoneColorizePanelController::Show() {
    // Each change of the state leads back to the palette, whatever was open before.
    ShowSettings(false);
    ShowPanel();
}

void PhoneColorizePanelController::ShowSettings(bool isOpen) {
    ColorizePanelController::ShowSettings(isOpen);
    SetActive(_colorPickerPanel, !isOpen);
}

void PhoneColorizePanelController::Render() {
    const std::vector<engine::Color> colors = DistinctColors(&ModelObject::ColorizedColor);
    // Has to be set before the base class renders, which picks swatch and text by it. Three
    // structures all in red count as OneColor.
    _state = colors.size() < 2 ? ColorizePanelState::OneColor : ColorizePanelState::MultipleColors;
    if (_colorOuterCircle) _colorOuterCircle->SetColor(colors.size() == 1 ? colors[0] : engine::White.WithAlpha(0.7f));
    ColorizePanelController::Render();
}

}  // namespace atlas
