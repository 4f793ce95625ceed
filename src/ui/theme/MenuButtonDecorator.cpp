/*
 * Registers a component without data or behaviour; its presence is the mark.
 */
#include "ui/theme/MenuButtonDecorator.h"

namespace atlas {

REGISTER_CLASS(MenuButtonDecorator);

}  // namespace atlas
