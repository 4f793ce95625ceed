/*
 * Turns the selected and enabled flags and the theme into colours for a button and the texts below
 * it. A changed flag is passed to the titles first, then Render(false) repaints the background and
 * has the titles decorate themselves. Render(true) also renews the tints of the widget's states,
 * which depend on the theme and not on the flags.
 */
#include "ui/theme/ButtonDecorator.h"

#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "ui/theme/ImageBackgroundColor.h"
#include "ui/theme/TextDecorator.h"

namespace atlas {

using engine::Color;

REGISTER_CLASS(ButtonDecorator);

engine::Button* ButtonDecorator::Button() const { return Get<engine::Button>(); }

template <class Change>
void ButtonDecorator::ChangeTitles(Change change) {
    for (TextDecorator* title : GetNode()->GetAllBelow<TextDecorator>(true)) change(*title);
}

void ButtonDecorator::SetIsSelected(bool selected) {
    if (std::exchange(_isSelected, selected) == selected) return;
    ChangeTitles([&](TextDecorator& title) { title.InverseColors(selected); });
    Render(false);
}

void ButtonDecorator::SetIsEnabled(bool enabled) {
    if (std::exchange(_isEnabled, enabled) == enabled) return;
    if (auto* widget = Get<engine::Selectable>()) widget->SetInteractable(enabled);
    ChangeTitles([&](TextDecorator& title) { title.Enable(enabled); });
    Render(false);
}

void ButtonDecorator::Enable(engine::Selectable* widget, bool enabled) {
    if (!widget) return;
    // Set here as well, because SetIsEnabled returns early when its own flag already has this
    // value, and the widget may have no decorator.
    widget->SetInteractable(enabled);
    if (auto* decorator = widget->Get<ButtonDecorator>()) decorator->SetIsEnabled(enabled);
}

void ButtonDecorator::Render(bool forceColors) {
    // Without a Selectable a forced render ends here, before background and titles are touched.
    if (forceColors && !TakeStateColors()) return;
    auto* image = Get<engine::ImageView>();
    if (image && !Get<ImageBackgroundColor>()) image->SetColor(BackgroundColor());
    DecorateTitles();
}

bool ButtonDecorator::TakeStateColors() {
    auto* widget = Get<engine::Selectable>();
    if (!widget) {
        engine::LogError("Button " + GetNode()->Name() + " does not contain Button Component");
        return false;
    }
    // Works on a copy, so that whatever else the block holds goes back unchanged.
    engine::ColorBlock colors = widget->Colors();
    colors.normal = ColorOf(ThemeColor::ButtonTintNormal);
    colors.highlighted = ColorOf(ThemeColor::ButtonTintHighlighted);
    colors.pressed = ColorOf(ThemeColor::ButtonTintPressed);
    colors.disabled = ColorOf(ThemeColor::ButtonTintDisabled);
    widget->SetColors(colors);
    widget->SetNavigation(engine::Navigation::None);
    return true;
}

Color ButtonDecorator::BackgroundColor() const {
    const bool isDark = _appearence == Appearence::Dark || _appearence == Appearence::TransparentDark;
    const bool isTransparent =
        _appearence == Appearence::TransparentLight || _appearence == Appearence::TransparentDark;
    // Being selected swaps the two tints: Light goes from Source to Selected, Dark from Selected
    // to Source. A transparent kind follows the same rule, but while not selected its tint takes
    // the alpha of _notSelectedTransparency, 0 unless the scene sets another.
    const Color color = ColorOf(isDark != _isSelected ? ThemeColor::ButtonTintSelected : ThemeColor::ButtonTintSource);
    return isTransparent && !_isSelected ? color.WithAlpha(_notSelectedTransparency) : color;
}

Color ButtonDecorator::ColorOf(ThemeColor color) const {
    // A null style leads to the live theme.
    return Decoration::Instance().GetColor(color, _forceAlwaysThisStyle.Get());
}

void ButtonDecorator::DecorateTitles() {
    ChangeTitles([](TextDecorator& title) { title.Decorate(); });
}

}  // namespace atlas
