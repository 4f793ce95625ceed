// The discs between the vertebrae, as they are painted.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

// Layers of fibres wind around a disc, each across the one beneath it.
Paint DiscPaint(Vec p, Vec normal, const FieldNode& body);

}  // namespace sample
