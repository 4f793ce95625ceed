/*
 * Registers the component, whose code is all in the header.
 */
#include "ui/motion/RotateFromSideAnimationControl.h"

namespace atlas {

REGISTER_CLASS(RotateFromSideAnimationControl);

}  // namespace atlas
