#include "body/skeleton/SmallBones.h"

#include "body/skeleton/Shafts.h"

namespace sample {
namespace {

constexpr float Below = 1.5708f;  // the angle around a ray at which palm or sole lie

struct RayAxes {
  Vec along, back, side;
  explicit RayAxes(const RayBone& b) : along(glm::normalize(b.head - b.base)), back(glm::normalize(glm::cross(b.side, along))), side(glm::normalize(glm::cross(along, back))) {}
};

// The shallow dish in which the head of the bone before it turns.
Field Dish(const RayBone& b, const RayAxes& axes) { return Ball(b.base - axes.along * b.baseWidth * 1.42f, b.baseWidth * 1.55f); }

}  // namespace

Field Metapodial(const RayBone& b) {
  const RayAxes axes(b);
  const Vec run = b.head - b.base;
  const float r = b.headWidth, bow = 0.035f * glm::length(run);
  const auto at = [&](float t, float up) { return b.base + run * t + axes.back * (bow * up); };
  // Three-edged, with one edge towards palm or sole.
  const Field shaft = Sweep({{at(0.03f, 0), b.baseWidth * 0.95f, b.baseWidth * b.flat},
                             {at(0.11f, 0), b.baseWidth * 0.96f, b.baseWidth * b.flat},
                             {at(0.26f, 0.6f), Mix(b.shaftWidth, b.baseWidth, 0.3f), b.shaftWidth * 1.1f},
                             {at(0.45f, 1), b.shaftWidth, b.shaftWidth * 0.95f},
                             {at(0.62f, 0.9f), b.shaftWidth * 1.05f, b.shaftWidth * 0.95f},
                             {at(0.78f, 0.45f), Mix(b.shaftWidth, r, 0.5f), Mix(b.shaftWidth, r, 0.35f)},
                             {at(0.88f, 0), r * 0.82f, r * 0.8f}},
                            {.side = b.side, .ends = 0.3f, .profile = [](float angle, float along) {
                               return 1 + 0.1f * Smooth(0.12f, 0.25f, along) * (1 - Smooth(0.65f, 0.85f, along)) * std::cos(3 * (angle - Below));
                             }});
  // The head is flat at its sides, where the ligaments hold it, and reaches farther towards palm or sole.
  const Vec centre = b.head - axes.along * r * 0.92f;
  const Field head = Ellipsoid(Vec(0), Vec(r * 0.87f, r * 0.95f, r * 0.98f)).Placed(Mat(axes.side, axes.along, axes.back), centre - axes.back * r * 0.08f);
  const Vec knob = centre - axes.along * r * 0.3f + axes.back * r * 0.25f;
  const Field knobs = Ball(knob + axes.side * r * 0.6f, r * 0.3f).Join(Ball(knob - axes.side * r * 0.6f, r * 0.3f));
  return shaft.Join(head, r * 0.6f).Join(knobs, r * 0.45f);
}

Field Phalanx(const RayBone& b) {
  const RayAxes axes(b);
  const Vec run = b.head - b.base;
  const float r = b.headWidth, bow = 0.03f * glm::length(run);
  const auto at = [&](float t, float up) { return b.base + run * t + axes.back * (bow * up); };
  // Flat below, with sharp edges for the tendon's sheath, round above.
  const Field shaft = Sweep({{at(0.04f, 0), b.baseWidth * 0.94f, b.baseWidth * b.flat},
                             {at(0.12f, 0), b.baseWidth * 0.97f, b.baseWidth * b.flat},
                             {at(0.28f, 0.6f), Mix(b.shaftWidth, b.baseWidth, 0.42f), b.shaftWidth * 1.0f},
                             {at(0.5f, 1), b.shaftWidth * 1.06f, b.shaftWidth * 0.86f},
                             {at(0.7f, 0.8f), b.shaftWidth, b.shaftWidth * 0.8f},
                             {at(0.88f, 0.2f), r * 0.88f, r * 0.66f}},
                            {.side = b.side, .ends = 0.3f, .profile = [](float angle, float along) {
                               const float there = Smooth(0.1f, 0.25f, along) * (1 - Smooth(0.75f, 0.9f, along));
                               return 1 + there * (0.1f * (Edge(angle, Below - 1.1f, 0.54f) + Edge(angle, Below + 1.1f, 0.54f)) - 0.12f * Edge(angle, Below, 0.93f));
                             }});
  // The head is a pulley: two knuckles with a groove between them.
  const Vec centre = b.head - axes.along * r * 0.66f - axes.back * r * 0.06f;
  const auto knuckle = [&](float to) { return Ellipsoid(Vec(0), Vec(r * 0.56f, r * 0.68f, r * 0.7f)).Placed(Mat(axes.side, axes.along, axes.back), centre + axes.side * r * to); };
  return shaft.Join(knuckle(0.42f).Join(knuckle(-0.42f), r * 0.45f), r * 0.4f).Carve(Dish(b, axes), b.baseWidth * 0.15f);
}

Field LastPhalanx(const RayBone& b) {
  const RayAxes axes(b);
  const Vec run = b.head - b.base;
  const auto at = [&](float t) { return b.base + run * t; };
  const Field body = Sweep({{at(0.04f), b.baseWidth * 0.95f, b.baseWidth * b.flat},
                            {at(0.16f), b.baseWidth * 0.92f, b.baseWidth * b.flat * 0.92f},
                            {at(0.36f), Mix(b.shaftWidth, b.baseWidth, 0.25f), b.shaftWidth * 0.85f},
                            {at(0.6f), b.shaftWidth, b.shaftWidth * 0.7f},
                            {at(0.8f), b.headWidth * 0.92f, b.headWidth * 0.44f},
                            {at(0.9f), b.headWidth * 0.9f, b.headWidth * 0.36f}},
                           {.side = b.side, .ends = 0.95f});
  // The tip ends in a rough horseshoe.
  const auto corner = [&](float to) { return Ellipsoid(Vec(0), Vec(b.headWidth * 0.3f, b.headWidth * 0.45f, b.headWidth * 0.3f)).Placed(Mat(axes.side, axes.along, axes.back), at(0.84f) + axes.side * b.headWidth * to); };
  return body.Join(corner(0.75f), b.headWidth * 0.3f).Join(corner(-0.75f), b.headWidth * 0.3f).Carve(Dish(b, axes), b.baseWidth * 0.15f);
}

}  // namespace sample
