/*
 * Creation registers the component with the LocalizationManager, and Localize leads to Decorate,
 * as do enabling and a new key or colour slot. Decorate sets font, text and colour in turn, and
 * its text goes through SetText, so a localized text is cut like one set by hand. The cut itself
 * runs a frame later as a routine.
 */
#include "ui/theme/TextDecorator.h"

#include "engine/ui/Label.h"

namespace atlas {

using engine::Label;

REGISTER_CLASS(TextDecorator);

void TextDecorator::OnCreated() { LocalizationManager::Instance().RegisterLocalizable(this); }
// The manager was given a bare pointer to this component, so it has to be withdrawn before the
// component is gone.
void TextDecorator::OnDestroyed() { LocalizationManager::Instance().UnregisterLocalizable(this); }

// --- text ---

engine::OptionalText TextDecorator::LocalizedText() const {
    const LocalizationManager& localization = LocalizationManager::Instance();
    if (!_localizationTextKey.empty()) return localization.Get(_localizationTextKey);
    // No value means that Decorate leaves the label's present text alone.
    if (_localizationKey == ShortLocalizationKeys::UNKNOWN) return std::nullopt;
    return localization.Get(_localizationKey);
}

void TextDecorator::Decorate() {
    auto* graphic = Get<engine::Graphic>();
    if (!graphic) return;
    if (auto* label = dynamic_cast<Label*>(graphic)) {
        // Rich labels keep the font they have.
        if (!label->IsRich()) label->SetFont(Decoration::GetFont(_textFont));
        if (const engine::OptionalText text = LocalizedText()) SetText(*text);
    }
    graphic->SetColor(Decoration::Instance().GetColor(TextColor(), _forceAlwaysThisStyle.Get()));
}

void TextDecorator::SetLocalizationKey(std::string_view key) {
    _localizationTextKey = key;
    Decorate();
}

void TextDecorator::SetText(std::string_view text) {
    auto* label = Get<Label>();
    if (!label) return;
    // A cut still waiting for the previous text must not be applied to the new one.
    _truncation.Stop();
    label->SetText(text);
    if (!label->IsRich() || !_truncateText || text.empty()) return;
    label->SetOverflow(engine::TextOverflow::Truncate);
    _truncation = engine::RoutineRunner::StartPersistent(Truncate(label));
}

// The last character that fits gives its place to a period. Places in the text lie between characters and outside tags.
engine::Routine TextDecorator::Truncate(engine::Ref<Label> label) {
    // Whether the text overflows is read only after a frame, when the label may be gone; hence the
    // check that follows.
    co_await engine::NextFrame();
    if (!label || !label->IsOverflowing() || label->Lines().empty()) co_return;
    const int last = label->Lines().back().lastVisibleCharacter;
    if (last < 0) co_return;
    const int place = label->Characters()[static_cast<std::size_t>(last)].sourcePlace;
    // If "abcdef" shows its characters up to index 3, the place is 3 and the text becomes "abc.".
    label->SetText(label->Text().substr(0, static_cast<std::size_t>(place)) + ".");
}

// --- colour ---

void TextDecorator::SetColor(engine::Color color) {
    if (auto* graphic = Get<engine::Graphic>()) graphic->SetColor(color);
}

void TextDecorator::SetColor(ThemeColor color) {
    _textColor = color;
    Decorate();
}

// Applying this twice need not lead back: TextLight becomes TextDark, which becomes TextInverse.
ThemeColor TextDecorator::InverseColor(ThemeColor color) {
    switch (color) {
        case ThemeColor::TextLight:
            return ThemeColor::TextDark;
        case ThemeColor::TextDark:
            return ThemeColor::TextInverse;
        case ThemeColor::TextInverse:
            return ThemeColor::TextDark;
        default:
            return color;
    }
}

ThemeColor TextDecorator::DisabledColor(ThemeColor color) {
    switch (color) {
        case ThemeColor::TextLight:
        case ThemeColor::TextInverse:
            return ThemeColor::TextLightDisabled;
        case ThemeColor::TextDark:
            return ThemeColor::TextDarkDisabled;
        default:
            return color;
    }
}

ThemeColor TextDecorator::TextColor() const {
    // Inverts before disabling, as the disabled slots have no inverse. An inverted, disabled
    // TextDark goes through TextInverse to TextLightDisabled; the other order would end at
    // TextDarkDisabled.
    const ThemeColor color = _isInverse ? InverseColor(_textColor) : _textColor;
    return _isEnabled ? color : DisabledColor(color);
}

}  // namespace atlas
