#include "engine/ui/Button.h"

namespace engine {

REGISTER_CLASS(Button);

void Button::OnPointerClick(const PointerData& data) {
    if (data.button == PointerButton::Left && IsActiveAndEnabled() && IsInteractable()) Click();
}

}  // namespace engine
