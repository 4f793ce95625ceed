#include "ui/ClickRedirector.h"

namespace atlas {

REGISTER_CLASS(ClickRedirector);

}  // namespace atlas
