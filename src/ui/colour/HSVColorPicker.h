// Chooses any colour by hue, saturation, lightness and opacity, over pictures of what each slider gives. Calls back
// when the user lets go.
#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "engine/ui/RawImageView.h"
#include "engine/ui/Slider.h"

namespace atlas {

// Any of the sliders, handles and backgrounds may be unassigned; the code checks each before use.
class HSVColorPicker : public engine::Component {
public:
    using OnPickedColor = std::function<void(engine::Color)>;

    // May be called again to show another colour or to change the handler. It does not call the
    // handler.
    void Setup(engine::Color color, OnPickedColor onPickedColor);
    void Render();
    engine::Color Color() const { return _color; }

    BOOST_DESCRIBE_CLASS(HSVColorPicker, (engine::Component), (), (),
                         (_hsvSliderHue, _handleHue, _hsvSliderHueBackground, _hsvSliderSaturation, _handleSaturation,
                          _hsvSliderSaturationBackground, _hsvSliderLightness, _handleLightness,
                          _hsvSliderLightnessBackground, _opacitySlider, _handleOpacity))

private:
    // Places the three colour sliders from a colour; opacity is set apart from them in Setup.
    void ShowHSV(engine::Color color);
    // Moves the slider without reporting it, and connects it to this picker.
    void SetSlider(engine::Slider* slider, float value);
    void TakeColorOfSliders(float movedTo);
    void NotifyPicked();
    // The slider's value as a part of the whole: 90 of 360 gives 0.25.
    static float PartOf(const engine::Slider* slider, float whole);
    engine::Vector3 ChosenHSV() const;
    // Hue is drawn at full saturation and value; the other two pictures depend on where the
    // sliders stand.
    void DrawGradients(engine::Vector3 hsv) const;

    engine::Ref<engine::Slider> _hsvSliderHue;  // 0 to 359; the others 0 to 100
    engine::Ref<engine::Graphic> _handleHue;
    engine::Ref<engine::RawImageView> _hsvSliderHueBackground;
    engine::Ref<engine::Slider> _hsvSliderSaturation;
    engine::Ref<engine::Graphic> _handleSaturation;
    engine::Ref<engine::RawImageView> _hsvSliderSaturationBackground;
    engine::Ref<engine::Slider> _hsvSliderLightness;
    engine::Ref<engine::Graphic> _handleLightness;
    engine::Ref<engine::RawImageView> _hsvSliderLightnessBackground;
    engine::Ref<engine::Slider> _opacitySlider;
    engine::Ref<engine::Graphic> _handleOpacity;

    // Opaque red until Setup or a slider changes it.
    engine::Color _color{1, 0, 0, 1};
    std::optional<engine::Vector3> _drawnHSV;  // for which the gradients were drawn
    // Also tells Setup whether it has run before, so an empty handler makes the next Setup place
    // the sliders afresh.
    OnPickedColor _onPickedColorHandler;
};

}  // namespace atlas
