/*
 * Finds the tab's button on its own node and its label below it, and writes the text again only
 * when the key changes.
 */
#include "info/actions/ActionButton.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(ActionButton);

engine::Button* ActionButton::Button() const { return Get<engine::Button>(); }

void ActionButton::SetKey(std::string key) {
    if (key == _key) return;
    _key = std::move(key);
    SetTextKey(GetNode()->GetBelow<engine::Label>(true), _key);
}

}  // namespace atlas
