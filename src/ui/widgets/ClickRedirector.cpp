/*
 * Listens to Target from creation on; Destionation is checked at each click.
 */
#include "ui/widgets/ClickRedirector.h"

namespace atlas {

REGISTER_CLASS(ClickRedirector);

}  // namespace atlas
