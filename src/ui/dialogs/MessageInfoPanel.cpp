/*
 * Registers the message panel and the list cell as component classes.
 */
#include "ui/dialogs/MessageInfoPanel.h"

namespace atlas {

REGISTER_CLASS(MessageInfoPanel);
REGISTER_CLASS(ScrollableListCell);

}  // namespace atlas
