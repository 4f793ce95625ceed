// Gives the label or icon of its node a colour of the theme; plain labels also get the theme's font. With a key, the
// label shows the text of that key in the user's language.
#pragma once

#include <string>
#include <string_view>

#include "common/LocalizationManager.h"
#include "engine/scene/Component.h"
#include "ui/theme/Decoration.h"

namespace engine {
class Graphic;
class Label;
}  // namespace engine

namespace atlas {

class TextDecorator : public engine::Component, public ILocalizable {
public:
    // Font, text and colour anew.
    void Decorate();
    void Localize() override { Decorate(); }
    void SetLocalizationKey(std::string_view key);
    // Stays until the next one, unless there is a text for the key.
    void SetText(std::string_view text);
    // Past the theme; lasts until the next decoration.
    void SetColor(engine::Color color);
    void SetColor(ThemeColor color);

    // The slot in use: the authored one, that of texts on a selected button, or the disabled form of either. The two
    // calls that change it draw nothing; whoever makes them decorates afterwards.
    ThemeColor TextColor() const;
    void Enable(bool enabled) { _isEnabled = enabled; }
    void InverseColors(bool isInverse) { _isInverse = isInverse; }
    static ThemeColor InverseColor(ThemeColor color);
    static ThemeColor DisabledColor(ThemeColor color);

    void OnCreated() override;
    void OnEnabled() override { Decorate(); }
    void OnDestroyed() override;

    BOOST_DESCRIBE_CLASS(TextDecorator, (engine::Component), (SetText, SetLocalizationKey), (),
                         (_localizationKey, _localizationTextKey, _textColor, _textFont, _truncateText,
                          _forceAlwaysThisStyle))

private:
    engine::OptionalText LocalizedText() const;
    // Cuts a rich text that is too long when its place has its size, in the next frame.
    static engine::Routine Truncate(engine::Ref<engine::Label> label);

    ShortLocalizationKeys _localizationKey = ShortLocalizationKeys::UNKNOWN;
    std::string _localizationTextKey;  // counts more than the other one
    ThemeColor _textColor = ThemeColor::TextDark;
    ThemeFont _textFont = ThemeFont::Regular;
    bool _truncateText = false;
    engine::Ref<IColorStyle> _forceAlwaysThisStyle;

    bool _isEnabled = true;
    bool _isInverse = false;
    engine::RoutineHandle _truncation;
};

}  // namespace atlas
