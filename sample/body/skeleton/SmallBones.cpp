/*
 * Builds the bones of fingers and toes from a few measures, each in axes of its own, so that one
 * recipe serves a ray in whatever direction it points. A swept shaft comes first, then the head,
 * knobs or barbs are joined softly, and pits and joint seats are carved at the end so that no
 * joined part fills them. Sizes are shares of the given half widths, and places along the bone are
 * shares of its length. The two facets use the same axes to tell the painters where the joint
 * surfaces lie.
 */
#include "body/skeleton/SmallBones.h"

#include "body/skeleton/Shafts.h"

namespace sample {
namespace {

constexpr float Below = 1.5708f;  // the angle around a ray at which palm or sole lie

// The axes are initialised in the order they are declared, each from those before it, so that
// order must stay. `side` is made anew at right angles to the bone, so the given one may be a
// little askew but must not run along the bone.
struct RayAxes {
  Vec along, back, side;
  explicit RayAxes(const RayBone& b) : along(glm::normalize(b.head - b.base)), back(glm::normalize(glm::cross(b.side, along))), side(glm::normalize(glm::cross(along, back))) {}
};

// The shallow seat of the head before it: one dish for a round head, two side by side for the knuckles of a pulley.
Field Seat(const RayBone& b, const RayAxes& axes, bool onPulley) {
  const float w = b.baseWidth;
  // The ball's centre lies 1.4 widths before the base and its radius is 1.55, so the dish is 0.15
  // widths deep. The two dishes for a pulley are 1.1 - 1.02 = 0.08 deep.
  if (!onPulley) return Ball(b.base - axes.along * w * 1.4f, w * 1.55f);
  const auto dish = [&](float to) { return Ball(b.base - axes.along * w * 1.02f + axes.side * w * to, w * 1.1f); };
  return dish(0.5f).Join(dish(-0.5f), w * 0.25f);
}

// The radii go in the order of the matrix: across the ray, along it, and towards its back.
Field Placed(const RayAxes& axes, Vec at, Vec radii) { return Ellipsoid(Vec(0), radii).Placed(Mat(axes.side, axes.along, axes.back), at); }

// What a bone has on both sides.
template <class Make>
Field OnBothSides(Make make) { return make(1.f).Join(make(-1.f)); }

}  // namespace

// The shaft starts 7 percent before the base, is cut off there by the half space, and bows towards
// the back by up to 3.5 percent of its length. Horns and knobs are joined to the head before the
// pits are carved into its sides.
Field Metapodial(const RayBone& b) {
  const RayAxes axes(b);
  const Vec run = b.head - b.base;
  const float r = b.headWidth, length = glm::length(run), bow = 0.035f * length;
  const auto at = [&](float t, float up) { return b.base + run * t + axes.back * (bow * up); };
  // With a head of 0.7 on a length of 6 this is 1 - 1.05 / 6, about 0.83. It has to stay above
  // 0.5, which means a head below a third of the length, or the places of the sweep would run
  // backwards.
  const float neck = 1 - 1.5f * r / length;
  // The base is a wedge, broad on the back; the shaft is three-edged, with one edge towards palm or sole.
  const Field shaft = Sweep({{at(-0.07f, 0), b.baseWidth * 0.93f, b.baseWidth * b.flat},
                             {at(0.1f, 0), b.baseWidth * 0.95f, b.baseWidth * b.flat},
                             {at(0.2f, 0.4f), Mix(b.shaftWidth, b.baseWidth, 0.5f), Mix(b.shaftWidth, b.baseWidth * b.flat, 0.3f)},
                             {at(0.32f, 0.75f), Mix(b.shaftWidth, b.baseWidth, 0.12f), b.shaftWidth * 1.05f},
                             {at(0.5f, 1), b.shaftWidth, b.shaftWidth * 0.97f},
                             {at(Mix(0.5f, neck, 0.6f), 0.8f), b.shaftWidth * 1.08f, Mix(b.shaftWidth, r, 0.15f)},
                             {at(neck, 0.25f), Mix(b.shaftWidth, r, 0.62f), Mix(b.shaftWidth, r, 0.4f)},
                             {at(1 - 1.0f * r / length, 0), r * 0.66f, r * 0.7f}},
                            {.side = b.side, .ends = 0.35f, .profile = [](float angle, float along) {
                               const float base = 1 - Smooth(0.12f, 0.24f, along), middle = Smooth(0.16f, 0.3f, along) * (1 - Smooth(0.65f, 0.85f, along));
                               // The cosine peaks towards palm or sole and a third of a turn to
                               // either side, which gives the three edges. Near the base the
                               // section gains 10 percent at two places towards the back and loses
                               // 12 at two towards the palm, which makes the wedge.
                               return 1 + 0.1f * middle * std::cos(3 * (angle - Below)) + base * (0.1f * (Edge(angle, Below + 2.3f, 0.7f) + Edge(angle, Below - 2.3f, 0.7f)) - 0.12f * (Edge(angle, Below + 0.9f, 0.7f) + Edge(angle, Below - 0.9f, 0.7f)));
                             }});
  // The head is flat at its sides, with a pit and a knob for the ligament, and ends in two small horns towards palm or sole.
  const Vec centre = b.head - axes.along * r * 0.95f;
  const auto beside = [&](float to, float back, float along) { return centre + axes.side * (r * to) + axes.back * (r * back) + axes.along * (r * along); };
  // The centre lies 0.95 r before the end and the radius along the bone is 0.95 r too, so the head
  // ends exactly at `b.head`.
  const Field head = Placed(axes, centre, Vec(r * 0.88f, r * 0.95f, r * 0.98f));
  const Field horns = OnBothSides([&](float s) { return Placed(axes, beside(s * 0.44f, -0.58f, -0.2f), Vec(r * 0.36f, r * 0.5f, r * 0.4f)); });
  const Field knobs = OnBothSides([&](float s) { return Ball(beside(s * 0.62f, 0.36f, -0.62f), r * 0.3f); });
  const Field pits = OnBothSides([&](float s) { return Ball(beside(s * 1.22f, 0.02f, -0.2f), r * 0.42f); });
  return shaft.Keep(HalfSpace(b.base, -axes.along), 0.2f * b.baseWidth).Join(head, r * 0.45f).Join(horns, r * 0.25f).Join(knobs, r * 0.35f).Carve(pits, r * 0.25f);
}

// Works like the metapodial, but its base needs no cut, since the seat is carved into it; a single
// or double one, after the bone before it.
Field Phalanx(const RayBone& b) {
  const RayAxes axes(b);
  const Vec run = b.head - b.base;
  const float r = b.headWidth, length = glm::length(run), bow = 0.03f * length, neck = 1 - 0.8f * r / length;
  const auto at = [&](float t, float up) { return b.base + run * t + axes.back * (bow * up); };
  // Flat below, with sharp edges for the tendon's sheath, round above.
  const Field shaft = Sweep({{at(0.05f, 0), b.baseWidth * 0.94f, b.baseWidth * b.flat},
                             {at(0.11f, 0), b.baseWidth * 0.96f, b.baseWidth * b.flat},
                             {at(0.2f, 0.35f), Mix(b.shaftWidth, b.baseWidth, 0.65f), Mix(b.shaftWidth, b.baseWidth * b.flat, 0.5f)},
                             {at(0.4f * neck, 0.75f), Mix(b.shaftWidth, b.baseWidth, 0.25f), b.shaftWidth * 0.95f},
                             {at(0.62f * neck, 1), b.shaftWidth * 1.02f, b.shaftWidth * 0.84f},
                             {at(0.85f * neck, 0.7f), b.shaftWidth * 1.02f, b.shaftWidth * 0.78f},
                             {at(neck, 0.1f), r * 0.74f, r * 0.5f}},
                            {.side = b.side, .ends = 0.4f, .profile = [](float angle, float along) {
                               const float there = Smooth(0.1f, 0.25f, along) * (1 - Smooth(0.75f, 0.9f, along));
                               // In the middle of the shaft the factor is 0.88 straight below and
                               // 1.1 at 1.1 radians to either side, where the hollow, 0.93 wide,
                               // has already ended.
                               return 1 + there * (0.1f * (Edge(angle, Below - 1.1f, 0.54f) + Edge(angle, Below + 1.1f, 0.54f)) - 0.12f * Edge(angle, Below, 0.93f));
                             }});
  // The head is a pulley: two knuckles with a groove between them, and a pit at each side.
  const Vec centre = b.head - axes.along * r * 0.68f - axes.back * r * 0.08f;
  const auto knuckle = [&](float s) { return Placed(axes, centre + axes.side * (r * s * 0.44f), Vec(r * 0.52f, r * 0.7f, r * 0.72f)); };
  // The pits begin at 1.24 - 0.38 = 0.86 r from the middle, and the knuckles reach 0.44 + 0.52 =
  // 0.96 r, so each pit is about 0.1 r deep.
  const Field pits = OnBothSides([&](float s) { return Ball(centre + axes.side * (r * s * 1.24f) + axes.back * r * 0.08f, r * 0.38f); });
  return shaft.Join(knuckle(1).Join(knuckle(-1), r * 0.3f), r * 0.35f).Carve(pits, r * 0.2f).Carve(Seat(b, axes, b.isOnPulley), b.baseWidth * 0.22f);
}

// The shaft runs straight, without a bow, and flattens steadily to a fifth of `headWidth` in depth
// at the tip.
Field LastPhalanx(const RayBone& b) {
  const RayAxes axes(b);
  const Vec run = b.head - b.base;
  const auto at = [&](float t) { return b.base + run * t; };
  const float h = b.headWidth;
  const Field body = Sweep({{at(0.06f), b.baseWidth * 0.94f, b.baseWidth * b.flat},
                            {at(0.16f), b.baseWidth * 0.94f, b.baseWidth * b.flat * 0.95f},
                            {at(0.28f), Mix(b.shaftWidth, b.baseWidth, 0.55f), b.baseWidth * b.flat * 0.7f},
                            {at(0.42f), Mix(b.shaftWidth, b.baseWidth, 0.2f), b.shaftWidth * 0.75f},
                            {at(0.56f), b.shaftWidth, b.shaftWidth * 0.62f},
                            {at(0.68f), b.shaftWidth * 1.04f, h * 0.4f},
                            {at(0.78f), h * 0.82f, h * 0.32f},
                            {at(0.87f), h * 0.88f, h * 0.27f},
                            {at(0.95f), h * 0.58f, h * 0.2f}},
                           {.side = b.side, .ends = 1});
  // The tip ends flat and broad like an arrow, whose barbs point back; the flexor's tendon has a knob at the base.
  const Field barbs = OnBothSides([&](float s) { return Sweep({{at(0.87f) + axes.side * (h * s * 0.52f), h * 0.34f, h * 0.24f}, {at(0.79f) + axes.side * (h * s * 0.68f), h * 0.26f, h * 0.2f}, {at(0.71f) + axes.side * (h * s * 0.8f), h * 0.12f, h * 0.12f}}, {.side = b.side}); });
  const Field knob = Placed(axes, at(0.24f) - axes.back * (b.baseWidth * b.flat * 0.66f), Vec(b.baseWidth * 0.5f, b.baseWidth * 0.45f, b.baseWidth * 0.24f));
  // The seat is always the double one, whatever `isOnPulley` says, as the phalanx before this bone
  // ends in two knuckles.
  return body.Join(barbs, h * 0.35f).Join(knob, b.baseWidth * 0.3f).Carve(Seat(b, axes, true), b.baseWidth * 0.22f);
}

Facet HeadOf(const RayBone& b) {
  return [b, axes = RayAxes(b)](Vec p, Vec normal) {
    const float r = b.headWidth, aside = std::abs(glm::dot(normal, axes.side));
    return std::min(r * (glm::dot(normal, axes.along) - 0.6f * aside + 0.1f), glm::dot(p - b.head, axes.along) + 1.35f * r);
  };
}

Facet SeatOf(const RayBone& b) {
  // The normal must point back within about 53 degrees of the axis, whose cosine is 0.6, and the
  // place may lie at most 0.3 widths beyond the base.
  return [b, axes = RayAxes(b)](Vec p, Vec normal) { return std::min(b.baseWidth * (-glm::dot(normal, axes.along) - 0.6f), 0.3f * b.baseWidth - glm::dot(p - b.base, axes.along)); };
}

Field EndsOf(const RayBone& b) { return Ball(b.base, b.baseWidth * 1.7f).Join(Ball(b.head, b.headWidth * 2.2f)); }

}  // namespace sample
