// A button of a tool's settings: two icons that are marked together.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace atlas {

class SettingButton : public engine::Component {
public:
    engine::Ref<engine::Graphic> SettingImage;
    engine::Ref<engine::Graphic> CircleImage;
    engine::Ref<engine::Button> Button;

    virtual void Render(bool isSelected);
    virtual void Render(engine::Graphic* text, bool selected);
    static engine::Color HighlightColor();

    BOOST_DESCRIBE_CLASS(SettingButton, (engine::Component), (SettingImage, CircleImage, Button), (), ())
};

// A swatch of a colour picker.
class ColorButton : public SettingButton {
public:
    int ColorButtonIndex = 0;
    engine::Color Color;
    engine::Ref<engine::Graphic> SelectedRing;  // seen while the colour is the chosen one; may be missing

    using SettingButton::Render;
    void Render(engine::Color color, bool selected);

    BOOST_DESCRIBE_CLASS(ColorButton, (SettingButton), (ColorButtonIndex, Color, SelectedRing), (), ())
};

}  // namespace atlas
