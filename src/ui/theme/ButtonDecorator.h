// Paints a button from the theme: its background by kind and selected flag, the tints of its states, and the texts and
// icons below it, which turn round while it is selected and fade while it is disabled. A background that has an
// ImageBackgroundColor of its own keeps that one. Toggles and other widgets may have it, too.
#pragma once

#include "engine/scene/Component.h"
#include "ui/theme/Decoration.h"

namespace engine {
class Button;
class Selectable;
}  // namespace engine

namespace atlas {

class ButtonDecorator : public engine::Component {
public:
    // Scene files store the numbers. A dark button is marked while it is not selected, a transparent one shows its
    // background only while it is selected.
    enum class Appearence { Light, Dark, TransparentLight, TransparentDark };
    BOOST_DESCRIBE_NESTED_ENUM(Appearence, Light, Dark, TransparentLight, TransparentDark)

    engine::Button* Button() const;
    // Equal values do nothing.
    bool IsSelected() const { return _isSelected; }
    void SetIsSelected(bool selected);
    bool IsEnabled() const { return _isEnabled; }
    void SetIsEnabled(bool enabled);
    // With its texts and icons where the widget is decorated; null is skipped.
    static void Enable(engine::Selectable* widget, bool enabled);

    // With the tints of the button's states, too, after a change of the theme.
    void Render(bool forceColors);
    void DecorateTitles();

    void OnStart() override { Render(true); }

    BOOST_DESCRIBE_CLASS(ButtonDecorator, (engine::Component), (SetIsSelected, SetIsEnabled), (),
                         (_notSelectedTransparency, _appearence, _forceAlwaysThisStyle))

private:
    bool TakeStateColors();
    engine::Color BackgroundColor() const;
    engine::Color ColorOf(ThemeColor color) const;
    // Changes the texts and icons, inactive ones too, so that they never fall out of step.
    template <class Change>
    void ChangeTitles(Change change);

    float _notSelectedTransparency = 0;  // the alpha of a transparent kind while it is not selected
    Appearence _appearence = Appearence::Light;
    engine::Ref<IColorStyle> _forceAlwaysThisStyle;

    bool _isSelected = false;
    bool _isEnabled = true;
};

}  // namespace atlas
