/*
 * Each new button is a copy of the template under the menu's node.
 */
#include "ui/widgets/FlyMenu.h"

namespace atlas {

REGISTER_CLASS(FlyMenuButton);
REGISTER_CLASS(FlyMenu);

}  // namespace atlas
