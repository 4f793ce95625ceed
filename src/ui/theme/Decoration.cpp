/*
 * Holds the present theme and hands it out. SetValues loads colours, style sheet and camera, first
 * from the constructor and so with the first use of Instance; DecorateAll then makes the
 * decorators in the scene paint themselves again, and they come back through GetColor. Neither
 * calls the other, so new values show on what is already painted only after DecorateAll. The two
 * tables here are indexed by the numbers of ThemeColor and ThemeFont and must keep the order of
 * those enums.
 */
#include "ui/theme/Decoration.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextStyleSheet.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/theme/DecorationUISetup.h"
#include "ui/theme/GraphicDecorator.h"
#include "ui/theme/ImageBackgroundColor.h"
#include "ui/theme/TextDecorator.h"

namespace atlas {

using engine::Color;

namespace {

// By slot. INVISIBLE has no field.
constexpr Color ColorSetup::*Slots[] = {
    &ColorSetup::textLightColor,
    &ColorSetup::textDarkColor,
    &ColorSetup::textInverseColor,
    &ColorSetup::backgroundMenuColor,
    &ColorSetup::backgroundColor1,
    &ColorSetup::backgroundColor2,
    &ColorSetup::shadowColor,
    &ColorSetup::keyColor,
    nullptr,
    &ColorSetup::buttonBackground,
    &ColorSetup::ButtonTintSource,
    &ColorSetup::ButtonTintSelected,
    &ColorSetup::ButtonTintNormal,
    &ColorSetup::ButtonTintHighlighted,
    &ColorSetup::ButtonTintPressed,
    &ColorSetup::ButtonTintDisabled,
    &ColorSetup::textLightDisabledColor,
    &ColorSetup::textDarkDisabledColor,
    &ColorSetup::Hierarchy_DefaultBackground,
    &ColorSetup::Hierarchy_DefaultText,
    &ColorSetup::Hierarchy_HighlightedBackground,
    &ColorSetup::Hierarchy_HighlightedText,
    &ColorSetup::textErrorColor,
};

// One entry for each ThemeFont, in its order. Several kinds share a file, so a name here does not
// lead back to one kind.
const std::string Fonts[] = {
    "OpenSans-Regular",         // Regular
    "OpenSans-Bold",            // Bold
    "Somavista",                // Somavista
    "OpenSans-Light",           // Light
    "OpenSans-Semibold",        // Semibold
    "OpenSans-Italic",          // Italic
    "OpenSans-SemiboldItalic",  // SemiboldItalic
    "OpenSans-Regular",         // Copytext
    "SomavistaPhone",           // SomavistaPhone
    "OpenSans-Regular",         // RegularSourceSansPro
    "OpenSans-Italic",          // RegularSourceSansItalicPro
    "OpenSans-Bold",            // RegularSourceSansBoldPro
    "Somavista2",               // Somavista2
};

}  // namespace

Decoration& Decoration::Instance() { return engine::Single<Decoration>::Instance(); }

Color Decoration::ColorOf(const ColorSetup& colors, ThemeColor themeColor) {
    constexpr Color UnknownColor{1, 0, 0, 1};
    // Has to come before the table is read, as this slot holds a null member pointer that must not
    // be followed.
    if (themeColor == ThemeColor::INVISIBLE) return INVISIBLE_COLOR;
    const auto slot = static_cast<std::size_t>(themeColor);
    // A number outside the enum, as a scene file might hold, gives plain red. A negative one
    // becomes a huge slot in the cast and fails the same test. Slot 11 reads ButtonTintSelected,
    // although ColorSetup declares ButtonTintNormal before it: the enum's order counts, not the
    // struct's.
    return slot < std::size(Slots) ? colors.*Slots[slot] : UnknownColor;
}

void Decoration::SetColor(ThemeColor themeColor, Color color) {
    const auto slot = static_cast<std::size_t>(themeColor);
    // INVISIBLE and unknown numbers are passed over without a word. Only the live colours change,
    // not those of a style of its own.
    if (slot < std::size(Slots) && Slots[slot]) colorSetup.*Slots[slot] = color;
}

const std::string& Decoration::GetFont(ThemeFont themeFont) {
    const auto font = static_cast<std::size_t>(themeFont);
    // An unknown number falls back to entry 0, the regular font.
    return Fonts[font < std::size(Fonts) ? font : 0];
}

void Decoration::SetValues() {
    const DecorationUISetup* setup = DecorationUISetup::Instance();
    // Asked for with or without a setup in the scene, whereas sheet and camera become null without
    // one, which also clears those of an earlier scene.
    colorSetup = DecorationUISetup::PresentColors();
    richTextStyleSheet = setup ? setup->richTextStyleSheet : nullptr;
    backgroundCamera = setup ? setup->backgroundCamera : nullptr;
}

void Decoration::SetRichTextStyleSheet(std::shared_ptr<engine::TextStyleSheet> sheet) {
    engine::TextStyleSheet::SetDefault(std::move(sheet));
}

void Decoration::DecorateAll() {
    // The default sheet is replaced before any text is decorated, so that the texts are not laid
    // out by the old one.
    SetRichTextStyleSheet(richTextStyleSheet);
    const auto texts = engine::FindAll<TextDecorator>(true);
    if (texts.empty()) engine::LogInfo("TextDecorator is not set on any object!");
    for (TextDecorator* text : texts) text->Decorate();
    const auto images = engine::FindAll<ImageBackgroundColor>(true);
    if (images.empty()) engine::LogInfo("Image background decorator is not set on any object!");
    for (ImageBackgroundColor* image : images) image->Decorate();
    // Forced, because the tints of the widget's states come from the theme too. It also decorates
    // the texts below each button once more.
    for (ButtonDecorator* button : engine::FindAll<ButtonDecorator>(true)) button->Render(true);
    for (GraphicDecorator* graphic : engine::FindAll<GraphicDecorator>(true)) graphic->Render();
    if (backgroundCamera) backgroundCamera->SetBackgroundColor(GetColor(ThemeColor::Background1));
}

}  // namespace atlas
