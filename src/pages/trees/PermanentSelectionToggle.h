// The button at the end of a row that colours its structure. Off, its glyph has the row's colour; on, the glyph is
// turned over and the swatch has that colour.
#pragma once

#include <functional>

#include "engine/ui/ImageView.h"
#include "ui/theme/TextDecorator.h"

namespace atlas {

class PermanentSelectionToggle : public engine::Component {
public:
    engine::Ref<engine::ImageView> SideSelectedImage;

    void Render(bool isPersistSelected, bool interactable, engine::Color color, std::function<void(bool)> onClicked);
    bool IsOn() const { return _isPerstSelected; }

    BOOST_DESCRIBE_CLASS(PermanentSelectionToggle, (engine::Component), (SideSelectedImage), (),
                         (_text, _colorizedTextColor, _arrowText, _arrowDecorator, _arrowColorizedColor))

private:
    void Switch(bool isSelected, engine::Color color);

    // The glyph. It has no decorator, which would take the row's colour away at every change of style or language.
    engine::Ref<engine::Graphic> _text;
    ThemeColor _colorizedTextColor = ThemeColor::TextInverse;
    // A second glyph, which may be absent.
    engine::Ref<engine::Graphic> _arrowText;
    engine::Ref<TextDecorator> _arrowDecorator;
    engine::Color _arrowColorizedColor = engine::Clear;

    bool _isPerstSelected = false;
};

}  // namespace atlas
