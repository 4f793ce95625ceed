// Lets the user change six colours of the live theme. They last until the next change of the style.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "ui/theme/Decoration.h"

namespace atlas {

class StyleColorPicker : public engine::Component {
public:
    static StyleColorPicker* Instance();  // null, with an error, when the scene has none

    void ShowPanel() { SetDisplayed(true); }
    void HidePanel() { SetDisplayed(false); }
    void OnMenuButtonClick();

    void Decorate();
    void ButtonPressed(ThemeColor themeColor);
    void OnChange() { Decorate(); }

    void OnStart() override;

    BOOST_DESCRIBE_CLASS(StyleColorPicker, (engine::Component), (ShowPanel, HidePanel, OnMenuButtonClick), (),
                         (_textLightColorButton, _textDarkColorButton, _textInverseColorButton,
                          _menuBackgroundColorButton, _background1ColorButton, _background2ColorButton))

private:
    struct Entry;
    static const Entry Entries[];
    void SetDisplayed(bool displayed);

    engine::Ref<engine::Button> _textLightColorButton;
    engine::Ref<engine::Button> _textDarkColorButton;
    engine::Ref<engine::Button> _textInverseColorButton;
    engine::Ref<engine::Button> _menuBackgroundColorButton;
    engine::Ref<engine::Button> _background1ColorButton;
    engine::Ref<engine::Button> _background2ColorButton;
};

}  // namespace atlas
