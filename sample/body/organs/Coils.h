// A long tube that lies in coils because its room is too short for it, as the small intestine.
#pragma once

#include "sculpt/Field.h"

namespace sample {

// The way of such a tube, whose places stand a bit less than its radius apart. They stay where they are written down, but for what presses on
// them: a wall that comes nearer pushes the coils beside it by as much, and those behind them by less. Its ends stay.
std::vector<Vec> FittedCoils(const Field& room, std::vector<Vec> way, float radius);

// The tube along such a way, between two of its points. The way `begins` as wide as what it continues. Where coils press on each other they are
// flat, and never grow together. Its grain tells painters the share of the way, the place on the tube's cross-section, `above` away from the line
// that it hangs from, and how far it is `toRoot`, the groove beside the next coil.
struct Hanging {
  Vec from, to;
};
Field CoiledTube(const std::vector<Vec>& way, size_t first, size_t last, float radius, float begins, const Hanging& root);
// Its middle line, for `Shape::Branching`.
std::vector<Station> CoilLine(const std::vector<Vec>& way, size_t first, size_t last, float radius);

}  // namespace sample
