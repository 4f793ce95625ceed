/*
 * Registers DestroyOnStart, whose whole behaviour stands in its header.
 */
#include "shell/start/DestroyOnStart.h"

namespace atlas {

REGISTER_CLASS(DestroyOnStart);

}  // namespace atlas
