/*
 * Turns a pointer click into the button's own when Takes accepts it.
 */
#include "engine/ui/Button.h"

namespace engine {

REGISTER_CLASS(Button);

void Button::OnPointerClick(const PointerData& data) {
    if (Takes(data)) Click();
}

}  // namespace engine
