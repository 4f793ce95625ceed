/*
 * Keeps the colour as three parts of 0 to 255 and writes them to labels, sliders and the preview
 * image after each change. Show loads a colour, the sliders come in through SetPart, and
 * OnSelectionFinish hides the panel and hands over the mix.
 */
#include "ui/colour/ColorPicker.h"

#include "engine/base/Text.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

REGISTER_CLASS(ColorPicker);

ColorPicker* ColorPicker::Instance() { return PanelOfLayout<ColorPicker>(); }

void ColorPicker::OnEnabled() {
    // Hides the panel on the first enabling only. Show sets the flag before it activates the
    // panel, so an enabling that follows does not hide it again.
    if (!std::exchange(_hasStarted, true) && _panel) _panel->SetActive(false);
}

void ColorPicker::Show(engine::Color preselectedColor, OnPickerColorSelected onSelected) {
    _hasStarted = true;
    if (_panel) _panel->SetActive(true);
    const float parts[] = {preselectedColor.r, preselectedColor.g, preselectedColor.b};
    std::transform(std::begin(parts), std::end(parts), _parts, [](float part) { return part * 255; });
    _onSelected = std::move(onSelected);
    Refresh();
}

void ColorPicker::SetPart(int part, float value) {
    _parts[part] = value;
    Refresh();
}

void ColorPicker::Refresh() {
    engine::Label* const labels[] = {_redLabel, _greenLabel, _blueLabel};
    engine::Slider* const sliders[] = {_redSlider, _greenSlider, _blueSlider};
    for (int i = 0; i < 3; ++i) {
        if (labels[i]) labels[i]->SetText(engine::ToText(engine::RoundToInt(_parts[i])));
        if (sliders[i]) sliders[i]->SetValueSilently(_parts[i]);
    }
    if (_imageToChangeBackround) _imageToChangeBackround->SetColor(Chosen());
}

void ColorPicker::OnSelectionFinish() {
    if (_panel) _panel->SetActive(false);
    // Calls a copy, since the callback may call Show, which replaces _onSelected.
    if (const auto onSelected = _onSelected) onSelected(Chosen());
}

}  // namespace atlas
