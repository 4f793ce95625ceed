/*
 * Draws a toggle and keeps its state. Render binds the click and sets the state from outside; a
 * click flips it through the same Switch.
 */
#include "pages/trees/PermanentSelectionToggle.h"

#include "engine/ui/Button.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PermanentSelectionToggle);

void PermanentSelectionToggle::Render(bool isPersistSelected, bool interactable, engine::Color color,
                                      std::function<void(bool)> onClicked) {
    auto* button = Get<engine::Button>();
    BindClick(button, this, [this, color, onClicked = std::move(onClicked)] {
        // Flips before the callback, which thus gets the new state and can still overrule it.
        Switch(!_isPerstSelected, color);
        if (onClicked) onClicked(_isPerstSelected);
    });
    button->SetInteractable(interactable);
    SetActive(_text.Get(), interactable);
    Switch(isPersistSelected, color);
}

void PermanentSelectionToggle::Switch(bool isSelected, engine::Color color) {
    _isPerstSelected = isSelected;
    SideSelectedImage->SetColor(isSelected ? color : engine::Clear);

    engine::Vector3 scale = _text->GetNode()->LocalScale();
    // The absolute value makes repeated calls harmless: 1 becomes -1 and stays -1, where a plain
    // change of sign would turn the glyph back.
    scale.y = isSelected ? -std::abs(scale.y) : std::abs(scale.y);
    _text->GetNode()->SetLocalScale(scale);
    _text->SetColor(isSelected ? Decoration::Instance().GetColor(_colorizedTextColor) : color);

    if (_arrowDecorator) _arrowDecorator->SetEnabled(!isSelected);
    // Puts the decorator's colour back at once, in place of the one set while the toggle was on.
    if (_arrowDecorator && !isSelected) _arrowDecorator->Decorate();
    if (_arrowText && isSelected) _arrowText->SetColor(_arrowColorizedColor);
}

}  // namespace atlas
