// How broad tendons end on a bone: their fibres spread over it and run out, each at a place of its own.
#pragma once

#include "body/muscles/Flesh.h"
#include "sculpt/Shape.h"

namespace sample {

struct FlatEndStyle {
  float thickness;  // the whole one
  float thinning;   // over the last centimetres it grows thin, until nothing stands above the bone
  size_t onBed = 1;  // so many of its last places lie close on the bed, wherever they are said to be; the others only outside of it
};
// Each row is a fibre, from within the tendon to its end on the bone.
Field FlatEnd(const Field& bed, std::vector<std::vector<Vec>> rows, const FlatEndStyle& style);

// A tendon that spreads into the fascia around a joint: drawn tight over its bed, at most `above` it, and at its end and both borders lost in it, `sunk` below its surface.
Field SpreadOver(const Field& bed, std::vector<std::vector<Vec>> rows, float above, float thinning, float sunk = 0.02f);

// Rows side by side: at each place the middle of the tendon, and from there the way to its border.
struct Spread {
  Vec at, aside;
};
std::vector<std::vector<Vec>> Spreading(const std::vector<Spread>& places);

// Where a broad muscle rises to lines of a bone and holds on there: the room that is left to it above the bone grows from nothing
// at the line to its whole `thickness` so many centimetres below it.
Field ThinningTowards(const Field& bone, const std::vector<std::vector<Vec>>& lines, float thickness, float length);

// The same for one that ends on the back of the skull.
Field OnNuchalLine(const std::string& muscle, float thickness);

// A muscle whose tendon ends so. Its neighbours make way for all of it, but take nothing from that end.
Shape& AddWithFlatEnd(ShapeList& list, const std::string& id, size_t triangles, std::function<Flesh()> model, std::function<Field()> end, float blend);

// The painter's own look, but over the last centimetres of such an end that of the bone.
Painter EndingOnBone(Painter own, std::function<Field()> end, float length);

}  // namespace sample
