/*
 * Colours the icons of a settings button by whether it is selected. Both go through one overload,
 * so they cannot come to differ, while a swatch paints them in its own colour and marks the choice
 * with its ring alone.
 */
#include "ui/widgets/SettingButton.h"

#include "ui/theme/DecorationUISetup.h"

namespace atlas {

REGISTER_CLASS(SettingButton);
REGISTER_CLASS(ColorButton);

engine::Color SettingButton::HighlightColor() { return Decoration::Instance().GetColor(ThemeColor::KeyColor); }

void SettingButton::Render(bool isSelected) {
    Render(SettingImage, isSelected);
    Render(CircleImage, isSelected);
}

void SettingButton::Render(engine::Graphic* text, bool selected) {
    if (!text) return;
    // Without a setup the unselected colour falls back to TextLight; the selected one does not
    // depend on the setup.
    const DecorationUISetup* setup = DecorationUISetup::Instance();
    const ThemeColor normal = setup ? setup->MB_NormalColor : ThemeColor::TextLight;
    text->SetColor(selected ? HighlightColor() : Decoration::Instance().GetColor(normal));
}

void ColorButton::Render(engine::Color color, bool selected) {
    Color = color;
    if (SettingImage) SettingImage->SetColor(color);
    if (CircleImage) CircleImage->SetColor(color);
    if (SelectedRing) SelectedRing->GetNode()->SetActive(selected);
}

}  // namespace atlas
