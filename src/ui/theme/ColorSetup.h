// The colours of a theme. Themes are JSON files in `assets/themes/`; docs/interface.md says what each colour is for.
#pragma once

#include <boost/describe.hpp>

#include "engine/base/Color.h"

namespace atlas {

struct ColorSetup {
    engine::Color textLightColor;
    engine::Color textLightDisabledColor;
    engine::Color textDarkColor;
    engine::Color textDarkDisabledColor;
    engine::Color textInverseColor;
    engine::Color backgroundMenuColor;
    engine::Color backgroundColor1;
    engine::Color backgroundColor2;
    engine::Color shadowColor;
    engine::Color keyColor;
    engine::Color buttonBackground;
    engine::Color ButtonTintSource;
    engine::Color ButtonTintNormal;
    engine::Color ButtonTintSelected;
    engine::Color ButtonTintHighlighted;
    engine::Color ButtonTintPressed;
    engine::Color ButtonTintDisabled;
    engine::Color Hierarchy_DefaultBackground;
    engine::Color Hierarchy_DefaultText;
    engine::Color Hierarchy_HighlightedBackground;
    engine::Color Hierarchy_HighlightedText;
    engine::Color textErrorColor;
};
BOOST_DESCRIBE_STRUCT(ColorSetup, (),
                      (textLightColor, textLightDisabledColor, textDarkColor, textDarkDisabledColor, textInverseColor,
                       backgroundMenuColor, backgroundColor1, backgroundColor2, shadowColor, keyColor, buttonBackground,
                       ButtonTintSource, ButtonTintNormal, ButtonTintSelected, ButtonTintHighlighted, ButtonTintPressed,
                       ButtonTintDisabled, Hierarchy_DefaultBackground, Hierarchy_DefaultText,
                       Hierarchy_HighlightedBackground, Hierarchy_HighlightedText, textErrorColor))

// A visual style, as far as the interface is concerned. What names one keeps its colours whatever the user chooses.
class IColorStyle {
public:
    virtual ~IColorStyle() = default;
    virtual const ColorSetup& Colors() const = 0;
};

}  // namespace atlas
