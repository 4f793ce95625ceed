/*
 * Registers the class; all of its behaviour comes from PanelController.
 */
#include "help/HelpPanelController.h"

namespace atlas {

REGISTER_CLASS(HelpPanelController);

}  // namespace atlas
