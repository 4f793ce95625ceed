/*
 * Registers the class by name; its labels need no code here.
 */
#include "menus/phone/PhoneTopPanelController.h"

#include "engine/ui/Label.h"

namespace atlas {

REGISTER_CLASS(PhoneTopPanelController);

}  // namespace atlas
