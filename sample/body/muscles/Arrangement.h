// How the muscles share the room. None is ever cut through: where two want the same place, their courses are led around
// each other and around the bones, and what still overlaps is divided by how thick each of them is, so that the middle
// of both stays. Where courses/ says which of two lies over the other, they keep to it. Where a muscle misses one of
// its bones, it gets a slip to it.
#pragma once

#include <string>

#include "body/muscles/Flesh.h"

namespace sample {

// The muscle lies on that side of the other one, wherever the two touch.
struct MuscleOrder {
  std::string muscle, other;
  Vec (*side)(Vec at);
};
// Before the first muscle is asked for its shape.
void SetMuscleOrders(std::vector<MuscleOrder> orders);

void AddToArrangement(const std::string& id, std::function<Flesh()> model);
// The muscle among its neighbours, with grooves for the vessels and nerves beside it.
Field Arranged(const std::string& id);
// What these are laid around: the same without grooves. Of a muscle that does not share its room, its shape.
Field BeforeVessels(const std::string& id);

// Between two bones, on the left.
const std::vector<Field>& Membranes();
// Out of a membrane, to the side on which the place was meant to be: there it stays, however its neighbours press.
Vec BackFrom(const Field& membrane, Vec p, Vec meant, float half);

// For a muscle that does not share its room with others: the slips to the bones that it misses.
Field HeldToBones(const std::string& id, const Field& muscle);

// Where muscles end below the skin.
const Field& Outline();
// Straight out of the body.
Vec SkinNormal(Vec p);
inline constexpr float FatLayer = 0.45f;
// Less of it above what is half that thick, since tendons lie right under the skin; and less in forearm and hand.
float FatAbove(Vec at, float half);

}  // namespace sample
