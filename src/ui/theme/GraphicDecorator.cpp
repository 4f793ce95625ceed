/*
 * Asks Decoration for the slot's colour, passing the forced style, when the component starts.
 */
#include "ui/theme/GraphicDecorator.h"

#include "engine/ui/Graphic.h"

namespace atlas {

REGISTER_CLASS(GraphicDecorator);

void GraphicDecorator::Render() {
    if (_graphic) _graphic->SetColor(Decoration::Instance().GetColor(_color, _forceAlwaysThisStyle.Get()));
}

}  // namespace atlas
