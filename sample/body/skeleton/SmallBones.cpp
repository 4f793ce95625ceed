#include "body/skeleton/SmallBones.h"

namespace sample {
namespace {

// The shaft swells to both ends and is arches away from the palm or sole.
Field Shaft(const RayBone& b, float shift) {
  const Vec run = b.head - b.base, axis = glm::normalize(run), back = glm::normalize(glm::cross(b.side, axis));
  const auto at = [&](float t, float bow) { return b.base + run * t + back * (bow * shift); };
  return Sweep({{at(0.02f, 0), b.baseWidth * 0.94f, b.baseWidth * b.flat},
                {at(0.13f, 0), b.baseWidth * 0.97f, b.baseWidth * b.flat},
                {at(0.32f, 0.7f), b.shaftWidth * 1.12f, b.shaftWidth * 0.95f},
                {at(0.55f, 1), b.shaftWidth, b.shaftWidth * 0.88f},
                {at(0.78f, 0.7f), Mix(b.shaftWidth, b.headWidth, 0.55f), b.shaftWidth * 0.95f},
                {at(0.92f, 0), b.headWidth * 0.85f, b.headWidth * 0.7f}},
               {.side = b.side, .ends = 0.35f});
}

}  // namespace

Field Metapodial(const RayBone& b) {
  const Vec axis = glm::normalize(b.head - b.base), back = glm::normalize(glm::cross(b.side, axis)), side = glm::normalize(glm::cross(axis, back));
  const float r = b.headWidth;
  const Vec centre = b.head - axis * r * 0.95f;
  const Mat axes(side, axis, back);
  const Field head = Ellipsoid(Vec(0), Vec(r * 0.86f, r * 0.98f, r * 1.02f)).Placed(axes, centre);
  const Field knobs = Ball(centre + side * r * 0.72f - axis * r * 0.25f, r * 0.34f).Join(Ball(centre - side * r * 0.72f - axis * r * 0.25f, r * 0.34f));
  return Shaft(b, 0.035f * glm::length(b.head - b.base)).Join(head, r * 0.5f).Join(knobs, r * 0.5f);
}

Field Phalanx(const RayBone& b) {
  const Vec axis = glm::normalize(b.head - b.base), back = glm::normalize(glm::cross(b.side, axis)), side = glm::normalize(glm::cross(axis, back));
  const float r = b.headWidth;
  const Vec centre = b.head - axis * r * 0.62f;
  const Field spool = Capsule(centre - side * r * 0.45f, centre + side * r * 0.45f, r * 0.62f);
  return Shaft(b, 0.03f * glm::length(b.head - b.base))
      .Join(spool, r * 0.4f)
      .Carve(Torus(centre, side, r * 0.86f, r * 0.22f).Keep(HalfSpace(centre, -axis), r * 0.3f), r * 0.25f)
      .Carve(Ellipsoid(b.base - axis * b.baseWidth * 0.35f, Vec(b.baseWidth * 0.72f)), b.baseWidth * 0.2f);
}

Field LastPhalanx(const RayBone& b) {
  const Vec run = b.head - b.base, axis = glm::normalize(run);
  const auto at = [&](float t) { return b.base + run * t; };
  const Field body = Sweep({{at(0.03f), b.baseWidth * 0.95f, b.baseWidth * b.flat},
                            {at(0.18f), b.baseWidth * 0.9f, b.baseWidth * b.flat * 0.9f},
                            {at(0.5f), b.shaftWidth, b.shaftWidth * 0.75f},
                            {at(0.8f), b.headWidth * 0.98f, b.headWidth * 0.5f},
                            {at(0.95f), b.headWidth * 0.8f, b.headWidth * 0.36f}},
                           {.side = b.side, .ends = 0.6f});
  return body.Carve(Ellipsoid(b.base - axis * b.baseWidth * 0.35f, Vec(b.baseWidth * 0.7f)), b.baseWidth * 0.2f);
}

}  // namespace sample
