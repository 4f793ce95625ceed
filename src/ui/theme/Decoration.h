// The live theme. Texts, images and buttons name a colour slot and a kind of font; what these look like is decided
// here, for all of them at once.
#pragma once

#include <memory>
#include <string>

#include "engine/scene/Object.h"
#include "ui/theme/ColorSetup.h"

namespace engine {
class Camera;
class TextStyleSheet;
}  // namespace engine

namespace atlas {

// Scene files store the numbers of both.
enum class ThemeColor {
    TextLight,
    TextDark,
    TextInverse,
    BackgroundMenu,
    Background1,
    Background2,
    Shadow,
    KeyColor,
    INVISIBLE,
    ButtonBackground,
    ButtonTintSource,
    ButtonTintSelected,
    ButtonTintNormal,
    ButtonTintHighlighted,
    ButtonTintPressed,
    ButtonTintDisabled,
    TextLightDisabled,
    TextDarkDisabled,
    Hierarchy_DefaultBackground,
    Hierarchy_DefaultText,
    Hierarchy_HighlightedBackground,
    Hierarchy_HighlightedText,
    TextError,
};
BOOST_DESCRIBE_ENUM(ThemeColor, TextLight, TextDark, TextInverse, BackgroundMenu, Background1, Background2, Shadow,
                    KeyColor, INVISIBLE, ButtonBackground, ButtonTintSource, ButtonTintSelected, ButtonTintNormal,
                    ButtonTintHighlighted, ButtonTintPressed, ButtonTintDisabled, TextLightDisabled, TextDarkDisabled,
                    Hierarchy_DefaultBackground, Hierarchy_DefaultText, Hierarchy_HighlightedBackground,
                    Hierarchy_HighlightedText, TextError)

enum class ThemeFont {
    Regular,
    Bold,
    Somavista,  // icons
    Light,
    Semibold,
    Italic,
    SemiboldItalic,
    Copytext,
    SomavistaPhone,
    RegularSourceSansPro,
    RegularSourceSansItalicPro,
    RegularSourceSansBoldPro,
    Somavista2,
};
BOOST_DESCRIBE_ENUM(ThemeFont, Regular, Bold, Somavista, Light, Semibold, Italic, SemiboldItalic, Copytext,
                    SomavistaPhone, RegularSourceSansPro, RegularSourceSansItalicPro, RegularSourceSansBoldPro,
                    Somavista2)

class Decoration {
public:
    using ThemeColor = atlas::ThemeColor;
    using ThemeFont = atlas::ThemeFont;
    static constexpr engine::Color INVISIBLE_COLOR = engine::Clear;

    static Decoration& Instance();
    // Takes colours, style sheet and camera of the scene's DecorationUISetup, or of the default theme without one.
    void SetValues();
    // Everything that is decorated, active or not, takes the present values.
    void DecorateAll();

    engine::Color GetColor(ThemeColor themeColor) const { return ColorOf(colorSetup, themeColor); }
    engine::Color GetColor(ThemeColor themeColor, const IColorStyle& style) const {
        return ColorOf(style.Colors(), themeColor);
    }
    // The style's where there is one.
    engine::Color GetColor(ThemeColor themeColor, const IColorStyle* style) const {
        return style ? GetColor(themeColor, *style) : GetColor(themeColor);
    }
    void SetColor(ThemeColor themeColor, engine::Color color);
    static const std::string& GetFont(ThemeFont themeFont);  // the name of a font file, or of an icon font
    // Null: the built-in one.
    static void SetRichTextStyleSheet(std::shared_ptr<engine::TextStyleSheet> sheet);

    ColorSetup colorSetup;
    std::shared_ptr<engine::TextStyleSheet> richTextStyleSheet;
    engine::Ref<engine::Camera> backgroundCamera;

    Decoration() { SetValues(); }

private:
    static engine::Color ColorOf(const ColorSetup& colors, ThemeColor themeColor);
};

}  // namespace atlas
