// Eye and ear.
#include "body/landmarks.h"
#include "body/nerves/Eye.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr float Limbus = 1.02f;  // how far before the eye's middle white and cornea meet

float FromAxis(Vec p) { return glm::length(Vec2(p.x - Eye.x, p.y - Eye.y)); }

// White, with fine vessels towards the corners. Behind the iris one looks into the dark.
Paint EyePaint(Vec p, Vec, const FieldNode&) {
  constexpr float Opening = 0.56f;
  const float vessels = Smooth(0.05f, 0.01f, std::abs(Noise(p / 0.6f, 3))) * Smooth(0.65f, 1.2f, FromAxis(p)) * 0.35f;
  const float inside = Smooth(Opening + 0.03f, Opening, FromAxis(p)) * Smooth(0.7f, 0.8f, p.z - Eye.z);
  return {glm::mix(glm::mix(Colour("F2EFE7"), Colour("C98A7E"), vessels), Colour("2A1813"), inside), 0};
}

Paint IrisPaint(Vec p, Vec, const FieldNode&) { return {IrisColour(p), 0}; }

// A thin disc, drawn inwards to a flat cone by the handle of the malleus.
Field Drum() {
  constexpr float Radius = 0.47f, Thick = 0.055f, Drawn = 0.07f;
  const Vec out = glm::normalize(Vec(1, -0.14f, 0.12f));
  return Formula([=](Vec p) {
    const Vec from = p - Eardrum;
    const float high = glm::dot(from, out), away = glm::length(from - out * high);
    return std::max(std::abs(high - Drawn * away / Radius) - 0.5f * Thick, away - Radius) * 0.95f;
  }, {Eardrum - 0.6f, Eardrum + 0.6f});
}

const Vec Vestibule{3.42f, 161.78f, -0.46f};  // where the cochlea and the canals meet

// Two and a half turns that lie on each other; the first comes from the vestibule.
Field Snail() {
  constexpr float Widest = 0.35f, Narrowest = 0.08f, High = 0.38f, Turns = 2.5f, Pi = 3.1415927f;
  const Mat axes = TurnMatrix({20, 40, 0});
  const Vec middle{3.38f, 161.5f, -0.2f}, entry = glm::transpose(axes) * (Vestibule - middle);
  const float begin = std::atan2(entry.y, entry.x) + std::acos(std::min(Widest / glm::length(Vec2(entry)), 1.f));
  std::vector<Station> turns{{entry, 0.12f}};
  for (int i = 0; i <= 32; ++i) {
    const float t = float(i) / 32, a = begin + t * Turns * 2 * Pi, r = Mix(Widest, Narrowest, t);
    turns.push_back({Vec(std::cos(a) * r, std::sin(a) * r, t * High), Mix(0.115f, 0.07f, t)});
  }
  return Sweep(turns, {.side = {0, 0, 1}}).Join(Capsule({0, 0, 0}, {0, 0, High}, 0.33f, 0.07f), 0.04f).Placed(axes, middle);
}

// Three rings that stand at right angles to each other. The two upright ones part outwards, to the front and to the back, from a limb that
// they share on the inner side; the level one lies between them. Each has a wider end at the vestibule.
Field Canals() {
  constexpr float Radius = 0.26f, Thick = 0.058f, Slant = 0.7071f;
  const Vec shared{3.22f, 162.14f, -0.72f};
  const auto upright = [&](float forwards) { return Torus(shared + Vec(Slant, 0, forwards * Slant) * Radius, {Slant, 0, -forwards * Slant}, Radius, Thick); };
  const Field level = Torus({3.6f, 161.98f, -0.74f}, {0, 0.9f, -0.42f}, 0.22f, Thick);
  const Vec front{3.5f, 161.96f, -0.42f}, back{3.42f, 161.84f, -0.86f};
  return JoinAll({upright(1), upright(-1), level, Capsule(shared - Vec(0, 0.1f, 0), Vestibule, 0.07f), Capsule(front, Vestibule, 0.1f), Capsule(back, Vestibule, 0.09f, 0.1f), Ellipsoid(Vestibule, {0.21f, 0.22f, 0.26f})}, 0.05f);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("bulbus oculi", 720, [] { return Ball(Eye, 1.2f).Carve(HalfSpace(Eye + Vec(0, 0, Limbus - 0.07f), {0, 0, -1}), 0.03f); }).Sharp(40).Painted(EyePaint);
  list.Add("cornea", 300, [] {
    const Vec middle = Eye + Vec(0, 0, 0.5f);
    return Ball(middle, 0.85f).Carve(Ball(middle, 0.78f)).Keep(HalfSpace(Eye + Vec(0, 0, Limbus - 0.07f), {0, 0, -1}), 0.03f);
  }).Detail(0.02f);
  list.Add("iris", 160, [] { return Disc(Eye + Vec(0, 0, Limbus - 0.03f), {0, 0, 1}, 0.6f, 0.04f, 0.03f); }).Detail(0.04f).Sharp(110).Painted(IrisPaint);
  list.Add("lens", 160, [] { return Ellipsoid(Eye + Vec(0, 0, 0.72f), {0.46f, 0.46f, 0.2f}); });
  list.Add("gl. lacrimalis", 160, [] { return Ellipsoid({4.5f, 164.95f, 6.9f}, {0.5f, 0.2f, 0.55f}, {0, 0, -38}).Rough(0.04f, 0.25f, 4); });
  list.Add("membrana tympanica", 200, Drum).Detail(0.025f);
  list.Add("cochlea", 700, Snail).Detail(0.03f);
  list.Add("canales semicirculares", 600, Canals).Detail(0.035f);
});

}  // namespace

Vec IrisColour(Vec p) {
  const float out = FromAxis(p), turn = std::atan2(p.y - Eye.y, p.x - Eye.x);
  const float rays = 0.5f + 0.7f * Noise(Vec(std::cos(turn) * 9, std::sin(turn) * 9, out * 3), 6);
  const Vec colour = glm::mix(glm::mix(Colour("8BA296"), Colour("4F6C70"), std::clamp(rays, 0.f, 1.f)), Colour("9A8458"), 0.6f * Smooth(0.36f, 0.22f, out));
  const Vec rim = glm::mix(colour, Colour("2C3B40"), Smooth(0.48f, 0.58f, out));
  return glm::mix(Colour("0F0D0C"), rim, Smooth(0.18f, 0.21f, out));
}

}  // namespace sample
