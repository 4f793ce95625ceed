// What lies between and inside the hemispheres.
#include "body/brain/Brain.h"
#include "body/organs/Divided.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

Field Callosum() {
  return Sweep({{{0, 166.4f, 1.7f}, 0.35f, 0.07f}, {{0, 166.8f, 2.1f}, 0.4f, 0.09f}, {{0, 167.3f, 2.8f}, 0.5f, 0.13f}, {{0, 167.65f, 3.6f}, 0.8f, 0.27f}, {{0, 168.6f, 4.1f}, 1.1f, 0.42f}, {{0, 169.6f, 2.7f}, 1.2f, 0.3f}, {{0, 169.9f, 0.4f}, 1.2f, 0.26f}, {{0, 169.3f, -1.9f}, 1.2f, 0.3f}, {{0, 168.1f, -3.3f}, 1.1f, 0.5f}});
}

// The two lie close together in front and part to the back, where each ends in a cushion that overhangs the midbrain.
Field Thalamus() { return Ellipsoid({1.03f, 167.0f, -0.7f}, {0.74f, 1.15f, 1.6f}, {0, -20, 0}).Join(Ellipsoid({1.55f, 166.7f, -1.85f}, {0.75f, 0.72f, 0.75f}), 0.5f); }

Field Fornix() {
  const Field half = Sweep({{{0.26f, 164.62f, -0.13f}, 0.08f}, {{0.28f, 165.0f, 0.08f}, 0.11f}, {{0.3f, 165.4f, 0.65f}, 0.15f}, {{0.3f, 166.5f, 1.6f}, 0.16f}, {{0.27f, 167.4f, 1.85f}, 0.18f}, {{0.2f, 168.3f, 0.8f}, 0.22f, 0.18f}, {{0.24f, 168.72f, -0.9f}, 0.22f, 0.14f}, {{0.42f, 168.4f, -2.0f}, 0.24f, 0.14f}, {{0.85f, 167.45f, -2.65f}, 0.22f, 0.14f}, {{2.3f, 165.9f, -2.7f}, 0.2f, 0.12f}, {{2.7f, 164.6f, -1.2f}, 0.07f}});
  return half.Symmetric();
}

// Nuclei are rounded at their ends: within `first` and `last` centimetres of these the stations draw together to a dome.
Field Nucleus(const std::vector<Station>& stations, float first, float last, SweepStyle style = {}) {
  constexpr float Step = 0.06f;  // a dome is steep where it begins
  std::vector<Station> domed;
  for (Station s : Finer(stations, Step)) {
    const auto share = [&](const Station& end, float dome) { return std::sqrt(1 - std::pow(std::max(1 - glm::distance(s.at, end.at) / dome, 0.f), 2.f)); };
    const float by = share(stations.front(), first) * share(stations.back(), last);
    s.width *= by, s.depth *= by;
    if (by > 0.2f) domed.push_back(s);
  }
  style.ends = 0.4f;
  return Sweep(domed, style);
}

// A large head in front that tapers into a slender tail. It runs over the thalamus and round it, down to the amygdala.
Field Caudate() {
  return Nucleus({{{1.5f, 166.1f, 2.75f}, 0.6f, 0.76f}, {{1.6f, 167.0f, 2.65f}, 0.63f, 0.84f}, {{1.7f, 167.85f, 2.05f}, 0.63f, 0.86f}, {{1.8f, 168.42f, 1.25f}, 0.52f, 0.6f}, {{1.86f, 168.7f, 0.35f}, 0.4f, 0.4f}, {{1.97f, 168.72f, -0.6f}, 0.31f, 0.27f}, {{2.2f, 168.35f, -1.7f}, 0.24f, 0.18f}, {{2.75f, 167.35f, -2.95f}, 0.18f, 0.125f}, {{3.45f, 166.2f, -2.9f}, 0.135f, 0.095f}, {{3.78f, 165.4f, -1.8f}, 0.11f, 0.08f}, {{3.75f, 164.95f, -0.4f}, 0.09f, 0.075f}, {{3.5f, 164.85f, 0.8f}, 0.08f}, {{3.05f, 164.85f, 1.5f}, 0.08f}}, 0.75f, 0.1f);
}

// The horn in front is a wedge that the head of the caudate nucleus dents from the side; over the thalamus the room is low, behind it wide.
Field LateralVentricle() {
  const Field arch = Nucleus({{{1.2f, 166.95f, 3.45f}, 0.5f, 0.5f}, {{1.12f, 167.7f, 3.05f}, 0.6f, 0.72f}, {{0.98f, 168.45f, 2.1f}, 0.62f, 0.62f}, {{0.8f, 168.92f, 0.6f}, 0.6f, 0.32f}, {{0.92f, 168.75f, -0.9f}, 0.64f, 0.34f}, {{1.34f, 168.1f, -2.3f}, 0.66f, 0.5f}, {{2.05f, 166.95f, -3.4f}, 0.72f, 0.66f}, {{2.9f, 165.8f, -3.05f}, 0.52f, 0.5f}, {{3.45f, 164.95f, -1.7f}, 0.4f, 0.34f}, {{3.7f, 164.4f, -0.1f}, 0.34f, 0.26f}, {{3.6f, 164.12f, 1.25f}, 0.22f, 0.16f}}, 0.8f, 0.3f);
  const Field toThird = Tube({{0.75f, 168.5f, 0.95f}, {0.4f, 168.05f, 1.0f}, {0.08f, 167.6f, 0.9f}}, 0.2f, 0.14f);  // between the column of the fornix and the thalamus
  const Field rear = Sweep({{{2.0f, 167.0f, -3.5f}, 0.62f}, {{1.98f, 166.78f, -4.5f}, 0.44f, 0.5f}, {{1.85f, 166.5f, -5.4f}, 0.28f, 0.34f}, {{1.68f, 166.35f, -6.1f}, 0.13f, 0.16f}});
  return arch.Join(rear, 0.45f).Carve(Caudate().Join(Thalamus()).Grown(-0.08f), 0.5f).Join(toThird, 0.15f);
}

// A shell below the insula, rounded outside. In front it goes over into the caudate nucleus; farther back, fine grey bridges join the two.
Field Putamen() {
  const auto shell = [](float angle, float) { return 1 - 0.45f * Smooth(0.1f, 0.9f, -std::cos(angle)); };  // flatter towards the thalamus
  const Field lens = Nucleus({{{2.35f, 166.9f, 2.8f}, 0.44f, 1.1f}, {{2.5f, 166.95f, 2.1f}, 0.48f, 1.18f}, {{2.72f, 167.0f, 1.3f}, 0.5f, 1.22f}, {{2.92f, 167.0f, 0.4f}, 0.48f, 1.2f}, {{3.08f, 166.95f, -0.5f}, 0.4f, 1.0f}, {{3.2f, 166.85f, -1.3f}, 0.3f, 0.75f}, {{3.28f, 166.75f, -2.1f}, 0.2f, 0.5f}}, 1.3f, 0.9f,
                           {.side = {1, 0, 0}, .profile = shell});
  const Field inFront = Capsule({2.45f, 166.55f, 1.9f}, {1.8f, 166.5f, 2.6f}, 0.45f, 0.4f);
  std::vector<Field> bridges;
  for (int i = 0; i < 7; ++i) {
    const float uneven = Noise({float(i) * 1.7f, 0, 0}, 5), z = 1.85f - 0.4f * float(i) + 0.2f * uneven, along = float(i) / 6, thin = 0.075f + 0.05f * uneven;
    const Vec from(Mix(2.6f, 3.0f, along), Mix(168.0f, 167.7f, along), z - 0.1f), to(Mix(2.12f, 2.1f, along), Mix(168.35f, 168.62f, along), z + 0.1f);
    bridges.push_back(Sweep({{from, 0.12f, 0.16f}, {glm::mix(from, to, 0.5f) + Vec(0.08f, 0.06f, 0), thin * 0.8f, thin}, {to, 0.1f, 0.14f}}, {.side = {1, 0, 0}}));
  }
  return lens.Join(inFront, 0.7f).Join(JoinAll(bridges), 0.16f);
}

// An almond before the hippocampus, whose upper side takes up the caudate nucleus' tail.
Field Amygdala() {
  return Nucleus({{{3.02f, 164.42f, 0.9f}, 0.34f, 0.3f}, {{2.92f, 164.52f, 1.4f}, 0.5f, 0.42f}, {{2.78f, 164.62f, 2.0f}, 0.58f, 0.5f}, {{2.6f, 164.75f, 2.75f}, 0.5f, 0.46f}}, 0.5f, 0.75f);
}

// The caudate nucleus goes over into the putamen, and its tail into the amygdala: there, one sees no border.
const Field& Striatum() {
  static const Field all = [] {
    // Over the orbit they stay within the frontal lobe; far below, only the tail runs.
    const Field overOrbit = HalfSpace({0, 167.0f, 2.9f}, glm::normalize(Vec(0, -1, 0.8f))), tail = HalfSpace({0, 165.45f, 0}, {0, 1, 0});
    return Caudate().Join(Putamen(), 0.22f).Keep(overOrbit.Join(tail), 0.3f).Join(Amygdala(), 0.2f);
  }();
  return all;
}
// Grows from the border between the two on, out of the first.
std::function<float(Vec)> Into(const Field& first, const Field& second) {
  return [=](Vec p) { return 0.5f * (first(p) - second(p)); };
}

// Its broad foot has toes in front. Behind it grows thin, climbs, and runs out into the fornix.
Field Hippocampus() {
  const Field body = Nucleus({{{2.82f, 164.2f, 1.25f}, 0.6f, 0.36f}, {{2.98f, 164.2f, 0.75f}, 0.68f, 0.42f}, {{3.05f, 164.2f, 0.0f}, 0.56f, 0.43f}, {{2.95f, 164.35f, -0.8f}, 0.46f, 0.4f}, {{2.68f, 164.95f, -1.8f}, 0.38f, 0.34f}, {{2.2f, 165.85f, -2.72f}, 0.26f, 0.22f}, {{1.72f, 166.5f, -2.86f}, 0.17f, 0.14f}, {{1.25f, 167.0f, -2.78f}, 0.11f, 0.1f}, {{0.9f, 167.4f, -2.66f}, 0.07f}}, 0.4f, 0.1f);
  std::vector<Field> toes;
  for (int i = 0; i < 4; ++i) {
    const float turn = Mix(-0.35f, 0.95f, float(i) / 3);  // they spread like those of a paw
    const Vec heel(3.0f, 164.38f, 0.35f), out(std::sin(turn), -0.06f, std::cos(turn));
    toes.push_back(Capsule(heel + out * 0.45f, heel + out * (i == 3 ? 0.7f : 0.88f), 0.17f, 0.2f));
  }
  return body.Join(JoinAll(toes, 0.03f), 0.12f);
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

// Its fibres gather on it and go on as the fornix.
Paint HippocampusPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter fibres = WhiteMatter(Combed::Along);
  const Paint grey = NucleusPaint(p, normal, body), white = fibres(p, normal, body);
  const float share = Smooth(165.2f, 167.0f, p.y + 0.5f * Streaks(p, body.GrainAt(p), 0.16f, 81, 0.05f));
  return {glm::mix(grey.colour, white.colour, share), Mix(grey.height, white.height, share)};
}

const Shapes shapes([](ShapeList& list) {
  list.Add("corpus callosum", 500, Callosum).Sharp(28).Painted(WhiteMatter(Combed::Across));
  list.Add("thalamus", 340, Thalamus).Sharp(24).Painted(ThalamusPaint);
  list.Add("ventriculus lateralis", 620, LateralVentricle);
  list.Add("fornix", 420, Fornix).Sharp(24).Painted(WhiteMatter(Combed::Along));
  list.Add("nucleus caudatus", 460, [] {
    const Field caudate = Caudate();
    return UpTo(UpTo(Striatum(), Into(caudate, Putamen()), 0.05f), Into(caudate, Amygdala()), 0.05f);
  }).LitAs(Striatum, 0.1f).Sharp(36).Painted(NucleusPaint);
  list.Add("putamen", 530, [] { return UpTo(Striatum(), Into(Putamen(), Caudate()), 0.05f).Keep(Formula(Into(Putamen(), Amygdala()), Striatum().Node()->Bounds())); }).LitAs(Striatum, 0.1f).Sharp(36).Painted(NucleusPaint);
  list.Add("hippocampus", 500, Hippocampus).Sharp(36).Painted(HippocampusPaint);
  list.Add("corpus amygdaloideum", 200, [] { return UpTo(Striatum(), Into(Amygdala(), Caudate()), 0.05f).Keep(Formula(Into(Amygdala(), Putamen()), Striatum().Node()->Bounds())); }).LitAs(Striatum, 0.1f).Sharp(36).Painted(NucleusPaint);
  list.Add("hypothalamus", 360, [] {
    const Field walls = Ellipsoid({0.42f, 165.8f, 0.35f}, {0.34f, 0.55f, 0.95f}).Symmetric();  // of the third ventricle, up to the thalamus
    const Field front = Sweep({{{0, 165.1f, 1.25f}, 0.42f, 0.2f}, {{0, 165.75f, 1.5f}, 0.34f, 0.12f}, {{0, 166.45f, 1.68f}, 0.2f, 0.08f}});  // the thin wall before it, up to the corpus callosum
    const Field floor = Ellipsoid({0, 165.12f, 0.35f}, {0.54f, 0.45f, 0.95f});
    return floor.Join(walls, 0.2f).Join(front, 0.3f).Join(Infundibulum(), 0.25f).Join(MamillaryBodies(), 0.08f);
  }).Sharp(30).Painted([](Vec p, Vec, const FieldNode&) {
    const Vec grey = glm::mix(Colour("C79C90"), Colour("B98B83"), 0.5f + 0.6f * Clouds(p / 0.5f, 2, 4));
    return Paint{glm::mix(glm::mix(grey, Colour("C47C70"), 0.8f * Smooth(0.12f, 0, Infundibulum()(p))), Colour("EFDDC9"), Smooth(0.07f, 0.01f, MamillaryBodies()(p))), 0};
  });
  list.Add("ventriculus tertius", 520, [] {
    // A gap between the thalami, which meet in its middle, with points above the crossing of the optic nerves, above the stalk below, and above
    // the pineal gland. The aqueduct leads on through the midbrain.
    const Field aqueduct = Tube({{0, 166.3f, -1.7f}, {0, 165.75f, -1.98f}, {0, 164.9f, -2.04f}, {0, 164.2f, -2.28f}, {0, 163.85f, -2.52f}}, 0.13f, 0.1f);
    const Field gap = Plate({{-2.3f, 166.95f}, {-1.6f, 167.5f}, {-0.6f, 167.95f}, {0.4f, 167.95f}, {1.05f, 167.5f}, {1.3f, 166.7f}, {1.36f, 165.9f}, {1.36f, 165.35f}, {1.08f, 165.18f}, {0.74f, 164.98f}, {0.3f, 165.3f}, {-0.5f, 165.78f}, {-1.4f, 166.1f}, {-2.2f, 166.5f}}, {.u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 0.34f, .rounding = 0.165f});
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
