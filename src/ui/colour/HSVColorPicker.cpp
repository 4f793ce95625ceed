/*
 * Turns four sliders into one colour and back. Setup stores colour and handler and places the
 * sliders; a moved slider runs TakeColorOfSliders, which works out _color and calls Render;
 * NotifyPicked alone calls the handler, after a drag or a click. Hue, saturation and value are
 * read from the sliders, because _color cannot tell them for greys. The gradient pictures are
 * drawn pixel by pixel, so Render redraws them only when one of these three has changed, while the
 * handles get the new colour each time.
 */
#include "ui/colour/HSVColorPicker.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/Texture.h"
#include "engine/ui/EventTrigger.h"
#include "ui/layout/UIUtils.h"

namespace atlas {

using engine::Color32;
using engine::Slider;

REGISTER_CLASS(HSVColorPicker);

namespace {

constexpr float Degrees = 360, Percent = 100;

// Cuts each part down to a whole step of 255 and makes the colour opaque: 0.5 gives 127.5 and so
// 127. Parts outside 0 to 1 are clamped first.
engine::Color Truncated(engine::Color color) {
    const auto whole = [](float part) { return static_cast<std::uint8_t>(engine::Clamp01(part) * 255); };
    return Color32{whole(color.r), whole(color.g), whole(color.b), 255};
}

// How much of a pixel lies inside a capsule that fills the picture.
float CapsuleCoverage(int x, int y, int width, int height) {
    const float radius = static_cast<float>(height) / 2;
    const float px = static_cast<float>(x) + 0.5f, py = static_cast<float>(y) + 0.5f;
    // The nearest point on the capsule's middle line. In a picture of 100 by 20 the radius is 10
    // and the line runs from 10 to 90: pixel (50, 0) is 9.5 away and fully covered, while the
    // corner (0, 0) is about 13.4 away and gets 0. The inner max keeps the bounds of the clamp in
    // order when the picture is narrower than high.
    const float nearest = std::clamp(px, radius, std::max(radius, static_cast<float>(width) - radius));
    return engine::Clamp01(radius - std::hypot(px - nearest, py - radius) + 0.5f);
}

// `colorAt` goes from 0 at the left to 1 at the right.
template <class ColorAt>
void DrawGradient(engine::RawImageView* background, ColorAt colorAt) {
    if (!background) return;
    const engine::RectTransform& rect = *background->Rect();
    const int width = std::max(1, engine::RoundToInt(UIUtils::GetWidth(rect)));
    const int height = std::max(1, engine::RoundToInt(UIUtils::GetHeight(rect)));
    engine::Image picture(width, height);
    for (int x = 0; x < width; ++x) {
        // Dividing by width - 1 lets the last column reach exactly 1; the max avoids a division by
        // zero when the picture is one pixel wide.
        Color32 color = colorAt(static_cast<float>(x) / static_cast<float>(std::max(1, width - 1))).To32();
        for (int y = 0; y < height; ++y) {
            color.a = static_cast<std::uint8_t>(std::lround(CapsuleCoverage(x, y, width, height) * 255));
            picture.At(x, y) = color;
        }
    }
    background->SetTexture(std::make_shared<engine::Texture>(
        std::move(picture), engine::TextureOptions{.wrap = engine::TextureWrap::Clamp}, "Gradient"));
}

}  // namespace

void HSVColorPicker::Setup(engine::Color color, OnPickedColor onPickedColor) {
    // A handler from an earlier call means that the sliders have been placed before. They then
    // stay put unless the colour changes in more than its alpha.
    const bool isShown = std::exchange(_onPickedColorHandler, std::move(onPickedColor)) != nullptr;
    const engine::Color before = std::exchange(_color, color);
    // Black and greys do not tell the hue that the user has set; the sliders do.
    if (!isShown || before.WithAlpha(1) != color.WithAlpha(1)) ShowHSV(color);
    SetSlider(_opacitySlider, std::floor(color.a * Percent));
    Render();
}

void HSVColorPicker::ShowHSV(engine::Color color) {
    engine::Vector3 hsv;
    Truncated(color).ToHSV(hsv.x, hsv.y, hsv.z);
    constexpr float Rounding = 0.001f;  // of what should be a whole number of degrees
    const float hue = hsv.x * Degrees;
    // Steps down to the whole degree below: 120 gives 119, 120.5 gives 120, and 0 wraps round to
    // 359. Without Rounding, a hue that comes out as 120.0001 would give 120 instead of 119.
    SetSlider(_hsvSliderHue, hue < Rounding ? Degrees - 1 : std::ceil(hue - Rounding) - 1);
    SetSlider(_hsvSliderSaturation, std::floor(hsv.y * Percent));
    SetSlider(_hsvSliderLightness, std::floor(hsv.z * Percent));
}

void HSVColorPicker::SetSlider(Slider* slider, float value) {
    if (!slider) return;
    // Setup may run many times, so the old listener goes before the new one is added. This removes
    // listeners of others on this slider, too.
    slider->OnValueChanged.RemoveAllListeners();
    slider->SetValueSilently(value);
    slider->OnValueChanged.Add(this, &HSVColorPicker::TakeColorOfSliders);
    // The trigger is added once per slider; a second one would report the same release twice.
    if (slider->Get<engine::EventTrigger>()) return;
    engine::LogInfo("end dragging setup");
    auto* trigger = slider->GetNode()->Add<engine::EventTrigger>();
    trigger->OnDragEnded.Add(this, [this](const engine::PointerData&) {
        engine::LogInfo("HSV dragging END");
        NotifyPicked();
    });
    trigger->OnClick.Add(this, [this](const engine::PointerData&) { NotifyPicked(); });
}

// A missing slider counts as full, so a picker without an opacity slider gives opaque colours.
float HSVColorPicker::PartOf(const Slider* slider, float whole) { return slider ? slider->Value() / whole : 1; }

// Hue, saturation and value, which a colour alone does not tell when it is grey or black.
engine::Vector3 HSVColorPicker::ChosenHSV() const {
    return {PartOf(_hsvSliderHue, Degrees), PartOf(_hsvSliderSaturation, Percent),
            PartOf(_hsvSliderLightness, Percent)};
}

// Reads all the sliders again, whichever has moved; movedTo serves the log only.
void HSVColorPicker::TakeColorOfSliders(float movedTo) {
    const engine::Vector3 hsv = ChosenHSV();
    _color = engine::Color::FromHSV(hsv.x, hsv.y, hsv.z).WithAlpha(PartOf(_opacitySlider, Percent));
    engine::LogInfo([&] { return "hsv color: " + engine::ToText(movedTo); });
    Render();
}

void HSVColorPicker::NotifyPicked() {
    if (_onPickedColorHandler) _onPickedColorHandler(_color);
}

void HSVColorPicker::Render() {
    const engine::Vector3 hsv = ChosenHSV();
    // _drawnHSV is empty at first, so the first call draws. Moving the opacity slider alone leaves
    // the pictures as they are.
    if (_drawnHSV != hsv) DrawGradients(hsv);
    _drawnHSV = hsv;
    for (engine::Graphic* handle :
         {_handleHue.Get(), _handleSaturation.Get(), _handleLightness.Get(), _handleOpacity.Get()})
        if (handle) handle->SetColor(_color);
}

void HSVColorPicker::DrawGradients(engine::Vector3 hsv) const {
    const auto fromHSV = engine::Color::FromHSV;
    DrawGradient(_hsvSliderHueBackground, [&](float t) { return fromHSV(t, 1, 1); });  // seen for white and black, too
    DrawGradient(_hsvSliderSaturationBackground, [&](float t) { return fromHSV(hsv.x, t, hsv.z); });
    DrawGradient(_hsvSliderLightnessBackground, [&](float t) { return fromHSV(hsv.x, hsv.y, t); });
}

}  // namespace atlas
