/*
 * Starts the phone's three menu parts and then the tool actions; the panels must be bound, while
 * the tool actions may be absent.
 */
#include "menus/phone/PhoneMenuController.h"

#include "menus/ToolActions.h"
#include "menus/phone/PhoneMainMenuPanel.h"
#include "menus/phone/PhoneMoreMenuPanel.h"
#include "menus/phone/PhoneTopButtonsPanel.h"

namespace atlas {

REGISTER_CLASS(PhoneMenuController);

void PhoneMenuController::Initialize() {
    _phoneMainMenuPanel->Initialize();
    _phoneTopButtonsPanel->Initialize();
    _phoneMoreMenuPanel->Initialize();
    if (ToolActions* tools = ToolActions::Instance()) tools->Setup();
}

}  // namespace atlas
