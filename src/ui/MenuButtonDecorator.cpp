/*
 * Registers the MenuButtonDecorator component class and holds no other logic.
 */
#include "ui/MenuButtonDecorator.h"

namespace atlas {

REGISTER_CLASS(MenuButtonDecorator);

}  // namespace atlas
