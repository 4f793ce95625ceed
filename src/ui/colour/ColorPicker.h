// The shared panel that mixes an opaque colour of red, green and blue.
#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace atlas {

// Holds one colour and one callback at a time, so a second Show takes the panel over from the
// first caller, who then hears nothing.
class ColorPicker : public engine::Component {
public:
    using OnPickerColorSelected = std::function<void(engine::Color)>;

    static ColorPicker* Instance();

    // The alpha of the preselected colour is dropped. The callback may be empty.
    void Show(engine::Color preselectedColor, OnPickerColorSelected onSelected);
    // The sliders, 0 to 255.
    void SetRed(float value) { SetPart(0, value); }
    void SetGreen(float value) { SetPart(1, value); }
    void SetBlue(float value) { SetPart(2, value); }
    void OnSelectionFinish();

    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(ColorPicker, (engine::Component), (SetRed, SetGreen, SetBlue, OnSelectionFinish), (),
                         (_panel, _imageToChangeBackround, _redLabel, _greenLabel, _blueLabel, _redSlider, _greenSlider,
                          _blueSlider))

private:
    // Takes 0 for red, 1 for green and 2 for blue; the index is not checked.
    void SetPart(int part, float value);
    void Refresh();
    // Scales back to 0 to 1: parts of 255, 127.5 and 0 give 1, 0.5 and 0.
    engine::Color Chosen() const { return {_parts[0] / 255, _parts[1] / 255, _parts[2] / 255}; }

    engine::Ref<engine::Node> _panel;  // active while it is shown
    engine::Ref<engine::ImageView> _imageToChangeBackround;
    engine::Ref<engine::Label> _redLabel, _greenLabel, _blueLabel;
    engine::Ref<engine::Slider> _redSlider, _greenSlider, _blueSlider;

    // Kept unrounded; only the labels show whole numbers.
    float _parts[3] = {0, 0, 0};  // red, green, blue
    OnPickerColorSelected _onSelected;
    bool _hasStarted = false;
};

}  // namespace atlas
