#include "engine/ui/Mask.h"

namespace engine {

REGISTER_CLASS(Mask);

}  // namespace engine
