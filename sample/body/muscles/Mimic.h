// How the muscles of the face are built: flat ones that lie in one layer under the skin, and whose fibres run out among
// those of the rings around mouth and eye.
#pragma once

#include "body/muscles/Holds.h"
#include "body/muscles/Muscle.h"
#include "sculpt/Paint.h"

namespace sample {

struct RibbonStyle {
  float below = 0.36f;  // 0: it lies where its places are, as in the furrow beside the nose
  float thickness = 0.22f;
  // The muscle that it runs out into. A shallow one crosses over its border and sinks in from above; a deep one dives
  // under it.
  Field into{};
  enum class End { Crossing, Diving } end = End::Crossing;
  bool isRooted = true;  // its first end sinks into the bone, so that no edge is seen there
  float lifted = 0;      // how far it keeps above the bone there, over the muscle that begins beside it
  float beyond = 0.3f;   // and how far it covers the area that it comes from
};
// A flat one that follows the skin, its middle `below` it, and ends on the bones. The knots' depth does not matter.
Field Ribbon(const std::vector<Knot>& knots, const std::vector<Grip>& grips, const RibbonStyle& style);

// Takes what reaches over the border of a layer to its outer side, and so far `above` it, by the centimetres that are left to
// the end of the row; smoothly, from so far `before` the border on.
void RunOnto(const Field& layer, std::vector<std::vector<Vec>>& rows, float before, const std::function<float(float left)>& above);
// Takes what ends in a layer over its border, and from there down into it, so that its fibres run out among the others.
void CrossInto(const Field& layer, std::vector<std::vector<Vec>>& rows, float thickness);

// A net of that many rows and columns through the given one, which clings to what it lies on: stretched over the hollows, and
// everywhere at least `above` it; and `below` the skin, where that leaves room.
std::vector<std::vector<Vec>> Clinging(const std::vector<std::vector<Vec>>& net, int rows, int columns, const Field& ground, float above, const std::function<float(Vec skin)>& below);

// A sheet that fades, in streaks, into the look of what it lies on: wholly where `share` is 1. With `streaked` above 1 they are
// longer.
Painter FadingInto(const std::vector<std::string>& ground, Painter own, std::function<float(const Grain&)> share, float streaked = 1);

// How much farther than the others, from -1 to 1, each bundle of a sheet reaches.
float Uneven(const Grain& grain);

// The fat and the fascia between two muscles, which is seen beside so much of them.
Paint WithFat(const Paint& paint, float share);
// 1 right at the two sides of a sheet, 0 so far from them.
float AtSides(const Grain& grain, float breadth = 0.1f);

// Fibres around an opening.
struct RingStyle {
  std::function<Vec(float angle, float out)> place;  // `out` is 0 at the opening, 1 at the outer border
  float seam;                                        // the angle where the fibres meet, in degrees: at a corner
  float thickness;
  std::function<float(float out)> profile;  // the share of the thickness that is there
  int levelling = 0;                        // how far it bridges the furrows of the skin
  Field ground{};                           // on which its outer border runs out
  std::function<float(float angle)> laidFrom{};  // and from which share of its breadth on it sinks to that
};
Field Ring(const RingStyle& style);

// All these muscles as if they were one body, embedded in the flesh: they are lit by it, so that one runs out into the
// next without an edge.
const Field& FaceInOne();

}  // namespace sample
