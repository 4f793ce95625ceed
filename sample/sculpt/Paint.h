// What a surface looks like: colour and fine relief at any point, by the kind of tissue.
#pragma once

#include <string>

#include "sculpt/Field.h"

namespace sample {

struct Paint {
    Vec colour;        // as on the screen, 0 to 1
    float height = 0;  // relief in centimetres, only painted, for the normal map
};
// `body` tells the grain where the painter needs it.
using Painter = std::function<Paint(Vec point, Vec normal, const FieldNode& body)>;

Vec Colour(const char* rrggbb);
// Streaks that run along the fibres, from -1 to 1. Where these draw together they would be finer than the texels, and
// fade: `finest` is what these can just show.
float Streaks(Vec p, const Grain& grain, float width, int seed, float finest = 0.1f);

// The painter for a material of the structures table ("bone", "muscle", "artery", ...).
Painter PainterFor(const std::string& material);

// How much is tendon so many centimetres beyond the place where flesh turns into it, below 0 before it. Both interlock
// like fingers: each bundle of fibres ends at a place of its own, up to `reach` away.
float Interlocked(Vec p, const Grain& grain, float beyond, float reach, float bundles = 1);

// A muscle whose ends turn into tendon over the given shares of its length. `bundles`: how broad its bundles of fibres
// are, compared with those of the large muscles.
Painter MusclePainter(float firstTendon, float lastTendon, float bundles = 1);
// One colour with soft, mottled variation.
Painter Mottled(Vec colour, float variation = 0.06f, float size = 0.8f, float relief = 0.004f);

}  // namespace sample
