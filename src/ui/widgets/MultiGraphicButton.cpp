/*
 * Fades the listed graphics to the state's colour, or switches at once if instant, without calling
 * Button's own transition.
 */
#include "ui/widgets/MultiGraphicButton.h"

namespace atlas {

REGISTER_CLASS(MultiGraphicButton);

void MultiGraphicButton::OnTransition(engine::WidgetState state, bool instant) {
    for (const auto& graphic : _targetGraphics)
        if (graphic) graphic->CrossFadeTint(ColorOf(state), instant ? 0 : Colors().fadeTime);
}

}  // namespace atlas
