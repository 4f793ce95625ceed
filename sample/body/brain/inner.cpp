// What lies between and inside the hemispheres.
#include "body/brain/Brain.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

Field Callosum() {
  return Sweep({{{0, 166.4f, 1.7f}, 0.35f, 0.07f}, {{0, 166.8f, 2.1f}, 0.4f, 0.09f}, {{0, 167.3f, 2.8f}, 0.5f, 0.13f}, {{0, 167.65f, 3.6f}, 0.8f, 0.27f}, {{0, 168.6f, 4.1f}, 1.1f, 0.42f}, {{0, 169.6f, 2.7f}, 1.2f, 0.3f}, {{0, 169.9f, 0.4f}, 1.2f, 0.26f}, {{0, 169.3f, -1.9f}, 1.2f, 0.3f}, {{0, 168.1f, -3.3f}, 1.1f, 0.5f}});
}

// The two lie close together in front and part to the back, where each ends in a cushion that overhangs the midbrain.
Field Thalamus() { return Ellipsoid({1.03f, 167.0f, -0.7f}, {0.74f, 1.15f, 1.6f}, {0, -20, 0}).Join(Ellipsoid({1.55f, 166.7f, -1.85f}, {0.75f, 0.72f, 0.75f}), 0.5f); }

Field LateralVentricle() {
  // The horn in front is a wedge that the head of the caudate nucleus dents from the side; over the thalamus the room is low, behind it wide.
  const Field arch = Sweep({{{1.04f, 167.28f, 3.2f}, 0.33f, 0.37f}, {{0.98f, 167.85f, 2.85f}, 0.43f, 0.62f}, {{0.88f, 168.5f, 2.0f}, 0.5f, 0.54f}, {{0.8f, 168.92f, 0.6f}, 0.6f, 0.32f}, {{0.92f, 168.75f, -0.9f}, 0.64f, 0.34f}, {{1.34f, 168.1f, -2.3f}, 0.66f, 0.5f}, {{2.05f, 166.95f, -3.4f}, 0.72f, 0.66f}, {{2.9f, 165.8f, -3.05f}, 0.52f, 0.5f}, {{3.45f, 164.95f, -1.7f}, 0.4f, 0.34f}, {{3.7f, 164.4f, -0.1f}, 0.34f, 0.26f}, {{3.6f, 164.12f, 1.25f}, 0.22f, 0.16f}});
  const Field toThird = Tube({{0.75f, 168.5f, 0.9f}, {0.45f, 167.75f, 1.05f}, {0.06f, 167.1f, 0.95f}}, 0.2f, 0.13f);  // between the column of the fornix and the thalamus
  const Field rear = Sweep({{{2.0f, 167.0f, -3.5f}, 0.62f}, {{1.98f, 166.78f, -4.5f}, 0.44f, 0.5f}, {{1.85f, 166.5f, -5.4f}, 0.28f, 0.34f}, {{1.68f, 166.35f, -6.1f}, 0.13f, 0.16f}});
  return arch.Join(toThird, 0.15f).Join(rear, 0.45f);
}

Field Fornix() {
  const Field half = Sweep({{{0.26f, 164.62f, -0.13f}, 0.08f}, {{0.28f, 165.0f, 0.08f}, 0.11f}, {{0.3f, 165.4f, 0.65f}, 0.15f}, {{0.3f, 166.5f, 1.6f}, 0.16f}, {{0.27f, 167.4f, 1.85f}, 0.18f}, {{0.2f, 168.3f, 0.8f}, 0.22f, 0.18f}, {{0.24f, 168.72f, -0.9f}, 0.22f, 0.14f}, {{0.42f, 168.4f, -2.0f}, 0.24f, 0.14f}, {{0.85f, 167.45f, -2.65f}, 0.22f, 0.14f}, {{2.3f, 165.9f, -2.7f}, 0.2f, 0.12f}, {{2.7f, 164.6f, -1.2f}, 0.07f}});
  return half.Symmetric();
}

// A lens below the insula: broad outside, towards the thalamus a wedge. Grey bridges run from its upper border to the caudate nucleus.
Field Putamen() {
  const auto wedge = [](float angle, float) {
    const float inwards = std::max(-std::cos(angle), 0.f), corner = std::sin(2 * angle);
    return 1 + 0.4f * std::pow(inwards, 4.f) - 0.24f * (inwards > 0 ? corner * corner : 0);
  };
  const Field lens = Sweep({{{2.42f, 167.0f, 2.55f}, 0.2f, 0.42f}, {{2.55f, 167.05f, 2.1f}, 0.34f, 0.78f}, {{2.75f, 167.1f, 1.35f}, 0.43f, 1.08f}, {{2.93f, 167.1f, 0.4f}, 0.44f, 1.12f}, {{3.08f, 167.0f, -0.45f}, 0.36f, 0.9f}, {{3.2f, 166.85f, -1.15f}, 0.24f, 0.55f}, {{3.25f, 166.7f, -1.6f}, 0.1f, 0.25f}},
                           {.side = {1, 0, 0}, .profile = wedge});
  std::vector<Field> bridges;
  for (const float z : {2.05f, 1.5f, 0.95f}) bridges.push_back(Tube({{2.62f, 167.85f, z - 0.1f}, {2.45f, 168.15f, z}, {2.2f, 168.35f, z}}, 0.13f, 0.09f));
  return lens.Join(JoinAll(bridges), 0.22f);
}

// Its foot has toes, behind it grows thin and climbs to the corpus callosum.
Field Hippocampus() {
  const Field body = Sweep({{{2.8f, 164.28f, 1.35f}, 0.34f, 0.26f}, {{2.98f, 164.25f, 0.95f}, 0.58f, 0.42f}, {{3.02f, 164.22f, 0.2f}, 0.52f, 0.43f}, {{2.92f, 164.35f, -0.7f}, 0.45f, 0.4f}, {{2.68f, 164.95f, -1.8f}, 0.39f, 0.35f}, {{2.2f, 165.85f, -2.75f}, 0.3f, 0.26f}, {{1.7f, 166.7f, -3.2f}, 0.2f, 0.16f}});
  return body.Ridged([](Vec p) { return 0.075f * std::sin(p.x * 12) * Smooth(0.25f, 0.9f, p.z); }, 0.075f);
}

// What one sees of the hypothalamus from below: the stalk of the pituitary gland, and behind it two white pearls.
const Field& Infundibulum() {
  static const Field stalk = Sweep({{{0, 164.98f, 0.62f}, 0.34f}, {{0, 164.66f, 0.82f}, 0.19f}, {{0, 164.42f, 1.06f}, 0.11f}});
  return stalk;
}
const Field& MamillaryBodies() {
  static const Field bodies = Ellipsoid({0.25f, 164.6f, -0.15f}, {0.23f, 0.25f, 0.24f}).Symmetric();
  return bodies;
}

// Grey matter below a thin white veil, which is thickest above.
Paint ThalamusPaint(Vec p, Vec normal, const FieldNode&) {
  const float veil = Smooth(0.1f, 0.8f, normal.y + 0.3f * Clouds(p / 0.6f, 2, 73)), grain = Noise(p / Vec(0.3f, 0.12f, 0.9f), 74);
  return {glm::mix(glm::mix(Colour("C99E91"), Colour("AD8378"), 0.5f + 0.4f * Clouds(p / 0.5f, 2, 75) + 0.2f * grain), Colour("EBD9C8"), 0.75f * veil), 0.006f * grain};
}

// Grey matter with fine white fibres through it, which run along it.
Paint NucleusPaint(Vec p, Vec, const FieldNode& body) {
  const Grain g = body.GrainAt(p);
  const float fine = Streaks(p, g, 0.07f, 78, 0.05f), coarse = Streaks(p, g, 0.24f, 79, 0.06f);
  const Vec grey = glm::mix(Colour("CDAA9C"), Colour("B58F83"), std::clamp(0.45f + 0.5f * Clouds(p / 0.7f, 2, 80) + 0.1f * coarse, 0.f, 1.f));
  return {glm::mix(grey, Colour("E6D5C6"), std::clamp(0.15f + 0.2f * fine, 0.f, 0.4f)), 0.004f * fine + 0.004f * coarse};
}

const Shapes shapes([](ShapeList& list) {
  list.Add("corpus callosum", 500, Callosum).Sharp(28).Painted(WhiteMatter(Combed::Across));
  list.Add("thalamus", 340, Thalamus).Sharp(24).Painted(ThalamusPaint);
  list.Add("ventriculus lateralis", 700, LateralVentricle);
  list.Add("fornix", 420, Fornix).Sharp(24).Painted(WhiteMatter(Combed::Along));
  list.Add("nucleus caudatus", 330, [] { return Sweep({{{1.65f, 167.15f, 2.55f}, 0.6f, 0.78f}, {{1.75f, 168.3f, 1.85f}, 0.6f, 0.68f}, {{1.83f, 168.8f, 0.75f}, 0.44f, 0.42f}, {{1.95f, 168.85f, -0.4f}, 0.33f}, {{2.15f, 168.45f, -1.7f}, 0.26f}, {{2.8f, 167.3f, -3.3f}, 0.2f}, {{3.8f, 165.5f, -2.0f}, 0.17f}, {{3.75f, 164.8f, 0.2f}, 0.13f}, {{3.45f, 164.72f, 1.2f}, 0.11f}, {{3.1f, 164.66f, 1.7f}, 0.08f}}); }).Sharp(36).Painted(NucleusPaint);
  list.Add("putamen", 380, Putamen).Sharp(36).Painted(NucleusPaint);
  list.Add("hippocampus", 400, Hippocampus).Sharp(36).Painted(NucleusPaint);
  list.Add("corpus amygdaloideum", 200, [] { return Sweep({{{3.0f, 164.25f, 1.1f}, 0.12f}, {{2.85f, 164.45f, 1.6f}, 0.5f, 0.45f}, {{2.68f, 164.65f, 2.0f}, 0.46f, 0.42f}, {{2.6f, 164.75f, 2.35f}, 0.22f}}); }).Sharp(36).Painted(NucleusPaint);
  list.Add("hypothalamus", 360, [] {
    const Field walls = Ellipsoid({0.42f, 165.8f, 0.35f}, {0.34f, 0.55f, 0.95f}).Symmetric();  // of the third ventricle, up to the thalamus
    const Field front = Sweep({{{0, 165.1f, 1.3f}, 0.4f, 0.12f}, {{0, 165.8f, 1.58f}, 0.3f, 0.07f}, {{0, 166.45f, 1.68f}, 0.3f, 0.07f}});  // the thin wall before it, up to the corpus callosum
    const Field floor = Ellipsoid({0, 165.12f, 0.35f}, {0.54f, 0.45f, 0.95f});
    return floor.Join(walls, 0.2f).Join(front, 0.1f).Join(Infundibulum(), 0.25f).Join(MamillaryBodies(), 0.08f);
  }).Sharp(30).Painted([](Vec p, Vec, const FieldNode&) {
    const Vec grey = glm::mix(Colour("C79C90"), Colour("B98B83"), 0.5f + 0.6f * Clouds(p / 0.5f, 2, 4));
    return Paint{glm::mix(glm::mix(grey, Colour("C47C70"), 0.8f * Smooth(0.12f, 0, Infundibulum()(p))), Colour("EFDDC9"), Smooth(0.07f, 0.01f, MamillaryBodies()(p))), 0};
  });
  list.Add("ventriculus tertius", 460, [] {
    // A gap between the thalami, which meet in its middle, with points above the crossing of the optic nerves, above the stalk below, and above
    // the pineal gland. The aqueduct leads on through the midbrain.
    const Field aqueduct = Tube({{0, 166.3f, -1.7f}, {0, 165.75f, -1.98f}, {0, 164.9f, -2.04f}, {0, 164.2f, -2.28f}, {0, 163.6f, -2.72f}}, 0.13f, 0.1f);
    const Field gap = Plate({{-2.25f, 166.95f}, {-1.4f, 167.28f}, {-0.3f, 167.42f}, {0.7f, 167.2f}, {1.2f, 166.7f}, {1.3f, 165.95f}, {1.38f, 165.22f}, {1.02f, 165.2f}, {0.66f, 164.94f}, {0.2f, 165.28f}, {-0.6f, 165.72f}, {-1.5f, 166.08f}, {-2.2f, 166.42f}}, {.u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 0.5f, .rounding = 0.24f});
    return gap.Carve(Capsule({-1, 166.45f, -0.3f}, {1, 166.45f, -0.3f}, 0.3f), 0.14f).Join(aqueduct, 0.16f);
  }).Detail(0.08f);
  list.Add("hypophysis", 240, [] { return Ellipsoid({0, 163.72f, 1.64f}, {0.54f, 0.34f, 0.4f}).Join(Capsule({0, 163.9f, 1.56f}, {0, 164.28f, 1.22f}, 0.12f), 0.15f); });
  list.Add("gl. pinealis", 160, [] { return Ellipsoid({0, 166.6f, -2.7f}, {0.28f, 0.24f, 0.42f}, {20, 0, 0}); });
});

}  // namespace

Painter WhiteMatter(Combed combed, Vec light, Vec dark) {
  return [=](Vec p, Vec, const FieldNode& body) {
    const Grain g = body.GrainAt(p);
    const float along = g.along * g.length;
    const auto streak = [&](float width, int seed) { return combed == Combed::Across ? Noise({along / width, p.x / 1.8f, 0.5f}, seed) : Streaks(p, g, width, seed, 0.06f); };
    const float fine = streak(0.09f, 71), coarse = streak(0.3f, 72);
    return Paint{glm::mix(light, dark, std::clamp(0.32f + 0.3f * fine + 0.25f * coarse, 0.f, 1.f)), -0.008f * fine - 0.012f * coarse};
  };
}

const Field& BrainCore() {
  static const Field core = [] {
    const Field between = Ellipsoid({0, 167.4f, 0.3f}, {1.3f, 2.3f, 3.5f}).Join(Ellipsoid({0, 166.4f, -1.0f}, {2.0f, 1.3f, 2.2f}), 0.3f);
    // In front of the midbrain a floor of cortex closes the brain's base.
    const Field floor = Block({0, 166.0f, 2.1f}, {3.0f, 0.75f, 2.6f}, 0.3f);
    return Callosum().Grown(0.05f).Join(between.Carve(floor, 0.2f)).Join(Ellipsoid({0, 166.1f, -3.1f}, {1.5f, 1.9f, 1.7f}), 0.3f).Join(Ellipsoid({0, 164.6f, -0.8f}, {1.7f, 1.9f, 2.0f}).Carve(floor, 0.2f), 0.4f);
  }();
  return core;
}

}  // namespace sample
