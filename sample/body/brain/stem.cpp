// Brainstem, cerebellum and the fourth ventricle between them.
#include "body/brain/Brain.h"
#include "body/landmarks.h"
#include "body/organs/Divided.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// Two stout legs in front with a pit between them, and four low hills on the back.
Field Midbrain() {
  const Field core = Sweep({{{0, 166.0f, -1.55f}, 1.25f, 0.75f}, {{0, 165.0f, -1.6f}, 1.1f, 0.85f}, {{0, 163.8f, -1.6f}, 1.0f, 0.85f}}, {.ends = 0.5f});
  const Field peduncle = Sweep({{{1.25f, 166.0f, -0.45f}, 0.62f, 0.55f}, {{0.95f, 165.0f, -0.75f}, 0.6f, 0.55f}, {{0.62f, 163.8f, -0.95f}, 0.55f, 0.5f}}, {.ends = 0.5f});
  const Field hills = Ellipsoid({0.46f, 165.75f, -2.3f}, {0.5f, 0.42f, 0.36f}).Join(Ellipsoid({0.44f, 164.95f, -2.35f}, {0.44f, 0.38f, 0.36f}), 0.1f);
  return core.Join(peduncle.Symmetric(0.1f), 0.3f).Join(hills.Symmetric(0.06f), 0.3f);
}

// The fibres across the pons draw together on both sides, into the middle peduncles of the cerebellum.
float PontineBand(Vec p) {
  const float side = std::abs(p.x), up = (p.y - 162.72f + 0.06f * side * side) / Mix(1, 0.52f, Smooth(0.3f, 2.3f, side));
  return 0.5f + 0.5f * std::sin(up * 17 + 1.1f * Noise({p.x / 1.6f, up / 0.5f, 0}, 4));
}
float BasilarGroove(Vec p) { return std::exp(-p.x * p.x / 0.045f) * Smooth(-1.6f, -0.8f, p.z); }

Field Pons() {
  const Field belly = Ellipsoid({0, 162.75f, -1.4f}, {1.75f, 1.2f, 1.08f});
  const Field arm = Sweep({{{1.1f, 162.7f, -1.5f}, 0.95f, 0.8f}, {{2.0f, 162.5f, -2.6f}, 0.8f, 0.65f}, {{2.5f, 162.4f, -3.5f}, 0.7f, 0.6f}}, {.side = {0, 1, 0}});
  return belly.Join(arm.Symmetric(), 0.5f).Carve(Capsule({0, 164.2f, 0.05f}, {0, 161.4f, 0.0f}, 0.22f), 0.25f)
      .Ridged([](Vec p) { return 0.05f * (PontineBand(p) - 0.5f) * (1 - BasilarGroove(p)) * Smooth(-3.0f, -1.8f, p.z); }, 0.03f);
}

Paint PonsPaint(Vec p, Vec, const FieldNode&) {
  const float fine = 0.5f + 0.5f * Noise({p.x / 2.2f, (p.y - 162.72f) / Mix(0.09f, 0.05f, Smooth(0.3f, 2.3f, std::abs(p.x))), p.z / 2.2f}, 7);
  const float dark = std::clamp(0.55f * Smooth(0.55f, 0, PontineBand(p)) + 0.25f * fine + 0.35f * BasilarGroove(p), 0.f, 0.9f);
  return {glm::mix(Colour("EFDDC9"), Colour("B28F7C"), dark), 0.012f * (1 - fine)};
}

// A tent: its floor is a rhomb on the brainstem, its ridge reaches into the cerebellum, and a pocket on each side leads
// round the brainstem.
Field FourthVentricle() {
  const Field floor = Sweep({{{0, 163.8f, -2.72f}, 0.14f, 0.1f}, {{0, 162.4f, -2.9f}, 0.95f, 0.2f}, {{0, 160.9f, -2.95f}, 0.12f, 0.1f}});
  const Field ridge = Sweep({{{0, 162.4f, -2.9f}, 0.7f, 0.75f}, {{0, 162.5f, -3.75f}, 0.3f, 0.08f}}, {.ends = 0.3f});
  return floor.Join(ridge, 0.2f).Join(Capsule({0.6f, 162.2f, -2.9f}, {1.35f, 161.9f, -2.5f}, 0.18f, 0.09f).Symmetric(), 0.2f);
}

// The fissures of the cerebellum run from front to back, nearly side by side, finer than one can count: the large ones are formed, the leaves between them
// only painted.
float Fan(Vec p) { return std::atan2(p.y - 162.3f, 2.5f - p.z) + 0.009f * p.x * p.x; }
float Leaves(Vec p) {
  return std::sqrt(0.5f + 0.5f * std::sin(Fan(p) * 200 + 0.9f * Noise(p / 0.8f, 3)));
}
float Lobules(Vec p) { return 0.5f + 0.5f * std::cos(Fan(p) * 24 + 0.6f * Noise(p / 1.5f, 6)); }

const Field& Cerebellum() {
  static const Field whole = [] {
    const Field half = Ellipsoid({2.6f, 162.3f, -4.8f}, {3.05f, 2.7f, 3.1f}, {0, -8, -6}).Join(Ellipsoid({1.0f, 162.8f, -5.0f}, {1.8f, 2.7f, 2.8f}), 0.8f).Join(Ellipsoid({0, 164.6f, -4.9f}, {1.1f, 1.9f, 1.5f}), 0.5f);
    const Field notch = Capsule({0, 161.0f, -8.2f}, {0, 164.0f, -8.4f}, 0.75f);
    const Field fissure = Torus({0, 162.2f, -4.4f}, {0, 1, 0.1f}, 4.2f, 0.5f);
    const Field sinus = FieldOf("sinus transversus").Join(FieldOf("sinus sigmoideus")).Symmetric();
    const Field besideSinus = sinus.Join(sinus.Moved({0, 0.3f, 0}), 0.2f).Join(sinus.Moved({0, 0.6f, -0.1f}), 0.2f);  // they run along its upper border
    return half.Symmetric().Keep(UnderTent().Grown(-0.06f), 0.6f).Keep(BrainRoom().Grown(-0.08f), 0.6f).Carve(notch, 0.5f)
        .Carve(Ellipsoid({0, 162.3f, -1.6f}, {1.75f, 3.4f, 1.75f}), 0.3f).Carve(besideSinus.Grown(0.08f), 0.25f)
        .Ridged([fissure](Vec p) { return -0.1f * std::pow(1 - Lobules(p), 6.f) - 0.16f * std::exp(-std::pow((p.y - 162.0f + 0.12f * (p.z + 5)) / 0.12f, 2.f)) * Smooth(1, 2, std::abs(p.x)); }, 0.26f);
  }();
  return whole;
}

Paint CerebellumPaint(Vec p, Vec, const FieldNode&) {
  const float leaf = Leaves(p), groove = 0.75f * (1 - leaf) + 0.5f * std::pow(1 - Lobules(p), 6.f);
  return {glm::mix(glm::mix(Colour("D8AC9C"), Colour("C99C8C"), 0.5f + 0.6f * Clouds(p / 0.9f, 2, 4)), Colour("8F5F57"), std::clamp(groove, 0.f, 0.85f)), 0.045f * leaf};
}

constexpr float Worm = 0.62f;  // half its width

const Shapes shapes([](ShapeList& list) {
  list.Add("mesencephalon", 500, Midbrain);
  list.Add("pons", 560, Pons).Sharp(26).Painted(PonsPaint);
  list.Add("medulla oblongata", 520, [] { return UpTo(MedullaAndCord(), [](Vec p) { return UpperEndOfCord - p.y; }, 0.05f); }).LitAs(MedullaAndCord);
  list.Add("ventriculus quartus", 360, FourthVentricle);
  list.Add("hemispherium cerebelli", 1300, [] { return UpTo(Cerebellum(), [](Vec p) { return Worm - p.x; }, 0.05f); }).Sharp(26).Painted(CerebellumPaint);
  list.Add("vermis cerebelli", 600, [] { return Cerebellum().Keep(Formula([](Vec p) { return std::abs(p.x) - Worm; }, Cerebellum().Node()->Bounds()), 0.06f); }).Sharp(26).Painted(CerebellumPaint);
});

}  // namespace

// Pyramids and olives in front; behind, two pairs of strands that end in swellings below the fourth ventricle.
Field Medulla() {
  const Field core = Sweep({{{0, 161.8f, -1.7f}, 1.05f, 0.8f}, {{0, 160.6f, -1.95f}, 0.95f, 0.75f}, {{0, 159.5f, -2.25f}, 0.72f, 0.62f}, {{0, 158.6f, -2.45f}, 0.61f, 0.51f}, {mark::SpinalCanal(0.6f), 0.54f, 0.44f}}, {.ends = 0.2f});  // it ends within the cord
  const Field sides = JoinAll({Capsule({0.3f, 161.6f, -1.0f}, {0.2f, 159.6f, -1.75f}, 0.26f, 0.16f), Ellipsoid({0.75f, 160.9f, -1.4f}, {0.27f, 0.65f, 0.26f})});
  const Field strands = JoinAll({Capsule({0.2f, 160.4f, -2.62f}, {0.14f, 158.3f, -2.8f}, 0.2f, 0.08f), Capsule({0.56f, 160.75f, -2.42f}, {0.38f, 158.3f, -2.68f}, 0.22f, 0.08f)}, 0.03f);
  return core.Join(sides.Symmetric(), 0.12f).Carve(Ellipsoid({0, 161.7f, -2.75f}, {0.62f, 1.1f, 0.32f}), 0.15f).Join(strands.Symmetric(), 0.08f).Carve(Capsule({0, 161.7f, -0.75f}, {0, 158.8f, -1.9f}, 0.1f), 0.08f);
}

const Field& UnderTent() {
  // In the middle the tent rises to a ridge, up to the corpus callosum.
  static const Field place = Formula([](Vec p) {
    const float ridge = std::exp(-p.x * p.x / 0.9f) * Smooth(-7.8f, -4.3f, p.z);
    return std::max((p.y - (164.0f + 0.4f * (p.z + 8.2f) - 0.2f * std::abs(p.x) + 0.95f * ridge)) * 0.8f, (p.z + p.y - 161.6f - 0.6f * ridge) * 0.7f);
  }, {{-8, 155, -10}, {8, 167.5f, -1}});
  return place;
}

}  // namespace sample
