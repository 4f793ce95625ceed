// The heart, modelled as a whole: its chambers touch in the grooves that its own vessels run in.
#pragma once

#include "body/organs/Divided.h"

namespace sample {

enum Chamber { RightAtrium, RightVentricle, LeftAtrium, LeftVentricle };

const Divided& Heart();

}  // namespace sample
