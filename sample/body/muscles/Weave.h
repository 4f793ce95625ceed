// The woven sheet of the lower face: the flat muscles of cheek, mouth and chin lie in one layer, and their fibres run out
// among each other's.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

// What they lie on: as deep below the skin everywhere, and over the bones.
const Field& FaceBed();

struct WovenStyle {
  float above = 0;  // the bed, in its middle
  float thickness = 0.12f;
  Field root{};     // what it begins on, and
  float foot = 0.6f;  // the centimetres over which it rises from there
  float grown = 0;    // how deep its end sinks in there
  float sunk = 0.1f;  // how far its sides sink in among its neighbours, so that no gap is left between them
  Field under{};    // the muscle that it ends below,
  Field over{};     // or the one that it runs out on
};
// A flat one through these places. Each row is a fibre, from origin to insertion; their depth does not matter.
Field Woven(const std::vector<std::vector<Vec>>& net, const WovenStyle& style);

// The look of that sheet: where one of its muscles runs out among the fibres of another, both look the same, and beside the
// others a line of fat parts them. Away from them it is the muscle's own.
Painter WovenPainter(Painter own);

}  // namespace sample
