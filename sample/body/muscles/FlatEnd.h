// How broad tendons end on a bone: their fibres spread over it and run out, each at a place of its own.
#pragma once

#include "body/muscles/Flesh.h"
#include "sculpt/Shape.h"

namespace sample {

// Each row is a fibre, from within the tendon to its end on the bone. Over its last centimetres it clings to the `bed`, and
// grows thin there until nothing stands above the bone. `thickness` is the whole one.
Field FlatEnd(const Field& bed, std::vector<std::vector<Vec>> rows, float thickness, float clinging);

// Rows side by side: at each place the middle of the tendon, and from there the way to its border.
struct Spread {
  Vec at, aside;
};
std::vector<std::vector<Vec>> Spreading(const std::vector<Spread>& places);

// A muscle whose tendon ends so. Its neighbours make way for all of it, but take nothing from that end.
Shape& AddWithFlatEnd(ShapeList& list, const std::string& id, size_t triangles, std::function<Flesh()> model, std::function<Field()> end, float blend);

// The painter's own look, but over the last centimetres of such an end that of the bone.
Painter EndingOnBone(Painter own, std::function<Field()> end, float length);

}  // namespace sample
