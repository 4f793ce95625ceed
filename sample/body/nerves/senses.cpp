// Eye and ear.
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr float Limbus = 1.02f;  // how far before the eye's middle white and cornea meet

float FromAxis(Vec p) { return glm::length(Vec2(p.x - Eye.x, p.y - Eye.y)); }

// White, with fine vessels towards the corners.
Paint EyePaint(Vec p, Vec, const FieldNode&) {
  const float vessels = Smooth(0.05f, 0.01f, std::abs(Noise(p / 0.6f, 3))) * Smooth(0.65f, 1.2f, FromAxis(p)) * 0.35f;
  return {glm::mix(Colour("F2EFE7"), Colour("C98A7E"), vessels), 0};
}

Paint IrisPaint(Vec p, Vec, const FieldNode&) {
  const float out = FromAxis(p), turn = std::atan2(p.y - Eye.y, p.x - Eye.x);
  const float rays = 0.5f + 0.7f * Noise(Vec(std::cos(turn) * 9, std::sin(turn) * 9, out * 3), 6);
  const Vec colour = glm::mix(glm::mix(Colour("8BA296"), Colour("4F6C70"), std::clamp(rays, 0.f, 1.f)), Colour("9A8458"), 0.6f * Smooth(0.36f, 0.22f, out));
  const Vec rim = glm::mix(colour, Colour("2C3B40"), Smooth(0.48f, 0.58f, out));
  return {glm::mix(Colour("0F0D0C"), rim, Smooth(0.18f, 0.21f, out)), 0};
}

Field Snail() {
  std::vector<Station> turns;
  for (int i = 0; i <= 22; ++i) {
    const float t = float(i) / 22, a = t * 2.6f * 6.2831853f, r = Mix(0.4f, 0.06f, t);
    turns.push_back({Vec(std::cos(a) * r, std::sin(a) * r, t * 0.42f), Mix(0.13f, 0.06f, t)});
  }
  return Sweep(turns, {.side = {0, 0, 1}}).Placed(TurnMatrix({20, 40, 0}), {3.15f, 161.9f, 0.35f});
}

Field Canals() {
  const Vec middle{3.75f, 162.25f, -0.55f};
  const auto ring = [&](Vec axis, Vec at) { return Torus(middle + at, axis, 0.3f, 0.065f).Join(Ball(middle + at * 0.25f + Vec(-0.12f, -0.12f, 0.1f), 0.11f), 0.05f); };
  return JoinAll({ring({0.7f, 0, 0.7f}, {-0.02f, 0.25f, 0.14f}), ring({0.7f, 0, -0.7f}, {-0.02f, 0.2f, -0.2f}), ring({0, 1, 0.3f}, {0.25f, -0.04f, -0.04f}), Ellipsoid(middle + Vec(-0.2f, -0.15f, 0.1f), {0.2f, 0.2f, 0.26f})}, 0.06f);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("bulbus oculi", 420, [] { return Ball(Eye, 1.2f).Carve(HalfSpace(Eye + Vec(0, 0, Limbus - 0.07f), {0, 0, -1}), 0.03f); }).Sharp(40).Painted(EyePaint);
  list.Add("cornea", 140, [] { return Ball(Eye + Vec(0, 0, 0.5f), 0.85f).Keep(HalfSpace(Eye + Vec(0, 0, Limbus - 0.07f), {0, 0, -1})); }).Detail(0.04f);
  list.Add("iris", 160, [] { return Disc(Eye + Vec(0, 0, Limbus - 0.03f), {0, 0, 1}, 0.6f, 0.04f, 0.03f); }).Detail(0.04f).Sharp(110).Painted(IrisPaint);
  list.Add("lens", 90, [] { return Ellipsoid(Eye + Vec(0, 0, 0.72f), {0.46f, 0.46f, 0.2f}); });
  list.Add("gl. lacrimalis", 90, [] { return Ellipsoid({4.5f, 164.95f, 6.9f}, {0.5f, 0.2f, 0.55f}, {0, 0, -38}).Rough(0.04f, 0.25f, 4); });
  list.Add("membrana tympanica", 48, [] { return Ellipsoid({4.75f, 161.95f, -0.1f}, {0.05f, 0.42f, 0.38f}, {0, 0, -28}); });
  list.Add("cochlea", 240, Snail).Detail(0.04f);
  list.Add("canales semicirculares", 240, Canals).Detail(0.035f);
});

}  // namespace
}  // namespace sample
