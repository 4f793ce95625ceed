// The lobes of the lungs.
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/organs/Heart.h"
#include "body/organs/Spaces.h"
#include "body/vessels/Vessel.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr float Gap = 0.05f;   // between two lobes
constexpr float Wall = 0.5f;  // what runs along the ribs lies in that layer

// The lungs make way for all that runs along the chest's wall and beside the heart.
Field AroundTheLungs() {
  // In front of the heads of the upper ribs vessels run up and down.
  const Field heads = Sweep({{{0, 146.0f, -4.8f}, 4.0f, 1.5f}, {{0, 143.5f, -4.8f}, 3.5f, 1.6f}, {{0, 141.0f, -5.1f}, 4.3f, 1.6f}, {{0, 138.0f, -6.0f}, 3.6f, 1.6f}});
  std::vector<Field> bones{heads, FieldOf("truncus sympathicus").Symmetric(), FieldOf("diaphragma")};
  for (const char* id : {"costa i", "costa ii", "costa iii"}) bones.push_back(FieldOf(id).Symmetric());
  // What runs along the second comes out of the wall's layer, it is bent so sharply.
  bones.push_back(Tube(Stretch(UnderRibs(0.2f)[1], 1, 3), 0.65f).Symmetric());
  // The uppermost vein of the wall passes the lung's top on the inside.
  bones.push_back(Tube({{3.5f, 142.0f, 0.9f}, {2.85f, 142.2f, -0.7f}, {2.45f, 142.6f, -2.0f}, {2.9f, 143.0f, -3.5f}}, 0.4f).Symmetric());
  // On the left the next three have a stem that runs forwards over the arch of the aorta.
  bones.push_back(Tube({{3.4f, 141.7f, 1.6f}, {4.0f, 140.6f, 0.5f}, {4.15f, 139.6f, -1.4f}}, 0.25f));
  // Around the top there is no such layer: it only gives way to the vessels and nerves themselves.
  for (const char* id : {"aa. intercostales posteriores", "vv. intercostales posteriores", "nn. intercostales"}) bones.push_back(FieldOf(id).Keep(HalfSpace({0, 142.2f, 0}, {0, -1, 0})).Symmetric());
  return VesselsIn({{-13, 121, -11}, {13, 147, 8}}, {"a. pulmonalis", "venae pulmonales", "aa. intercostales posteriores", "vv. intercostales posteriores", "nn. intercostales"}).Join(JoinAll(bones, 0.2f), 0.2f);
}

// What lies between the lungs: the heart, and the great vessels, windpipe and gullet above and behind it.
Field Mediastinum() {
  const Field column = Sweep({{{0, 147.5f, -1.2f}, 0.9f, 2.8f}, {{0, 144.6f, -1.2f}, 1.5f, 3.4f}, {{0, 143.0f, -0.8f}, 2.1f, 4.2f}, {{0, 141.0f, -1.0f}, 3.2f, 4.0f}, {{0.1f, 136.5f, -1.4f}, 3.5f, 4.0f}, {{0.3f, 130.0f, -2.6f}, 3.0f, 3.6f}, {{0.1f, 121.0f, -2.8f}, 2.8f, 3.8f}});
  // The right lung comes towards its main bronchus, which is the shorter one.
  const Field rightRoot = Ellipsoid({-3.2f, 134.6f, -2.7f}, {1.8f, 1.9f, 1.6f});
  std::vector<Field> beside;
  for (const char* id : {"arcus aortae", "pars thoracica aortae", "pars ascendens aortae", "truncus pulmonalis", "v. cava superior", "thymus", "n. phrenicus", "n. phrenicus_CLONED"}) beside.push_back(FieldOf(id));
  return Heart().Whole().Grown(0.45f).Join(column.Carve(rightRoot, 0.6f), 1.6f).Join(JoinAll(beside, 0.8f).Grown(0.25f), 1.0f).Cached(0.3f);
}

// In front the lungs leave a gap, wide behind the upper end of the breastbone; the left one has a notch for the heart.
float FrontGap(Vec p) {
  const float notch = p.x > 0 ? 3.2f * Smooth(131, 127, p.y) + 2.8f * Smooth(129.5f, 126.5f, p.y) : 0.9f * Smooth(129, 122, p.y);
  return std::max((std::abs(p.x) - (0.7f + 1.5f * Smooth(132.5f, 136, p.y) + 1.5f * Smooth(138.5f, 143.5f, p.y) + notch)) * (p.x > 0 ? 0.55f : 0.8f), (1.5f - p.z) * 0.8f);
}

// The tops are domes that widen downwards without a waist, within the first rib and all that runs below it.
float TopDome(Vec p) {
  const Vec2 out(std::abs(p.x) - 3.95f, p.z + 2.2f);
  const float down = std::max(146.12f - p.y, 0.02f), round = std::pow(down, 0.45f);
  const auto widening = [&](float from, float by) { return by * std::pow(std::max(down - from, 0.f), 2.f); };
  const Vec2 reach(out.x > 0 ? 1.15f * round + widening(2.6f, 0.2f) : 0.85f * round + widening(4.2f, 0.5f), out.y > 0 ? 1.05f * round + widening(1.7f, 0.3f) : round + widening(2.6f, 0.24f));
  return std::max((glm::length(out / reach) - 1) * std::min(reach.x, reach.y) * 0.7f, p.y - 145.97f);
}

Field Lung(float side) {
  static const Field both = [] {
    // The lower border is thin and does not reach the bottom of the room.
    const auto below = [](Vec p) { return (p.y - (120.6f + 0.011f * p.x * p.x + 0.2f * std::max(p.z + 2, 0.f) + 0.6f * std::max(-4.5f - p.z, 0.f))) * 0.8f; };
    // Below the first rib they slope forwards; within it their tops rise into the neck, behind the artery that lies in a groove of them.
    const Field sloping = Ellipsoid({4.1f, 130.0f, -4.0f}, {12.0f, 13.9f, 11.8f}).Symmetric().Keep(HalfSpace({0, 142.8f, 0}, {0, 0.87f, 0.5f}), 1.2f);
    const Field artery = Tube({{2.7f, 143.0f, -0.4f}, {4.6f, 144.2f, -0.3f}, {5.8f, 144.25f, -0.2f}, mark::OverFirstRib}, 0.5f).Symmetric();
    // Below the notch of the left one a tongue lies before the heart's tip.
    const Field lingula = Sweep({{{9.9f, 127.6f, 4.6f}, 1.6f, 0.6f}, {{9.0f, 126.8f, 5.75f}, 1.5f, 0.5f}, {{8.2f, 126.6f, 6.3f}, 1.1f, 0.45f}}, {.side = {0, 1, 0}});
    return ChestRoom().Grown(-Wall).Keep(sloping, 1.2f).Join(LungTop().Grown(0.3f).Symmetric(), 2.8f).Keep(Formula(TopDome, {{-20, 100, -20}, {20, 150, 20}}), 0.4f).Carve(Mediastinum(), 0.9f).Carve(artery, 0.4f).Carve(Formula(FrontGap, {{-8, 118, 0}, {8, 150, 12}}), 1.3f)
        .Carve(UnderDiaphragm().Grown(0.55f), 0.5f).Carve(Formula(below, {{-20, 100, -20}, {20, 126, 20}}), 0.6f)
        .Carve(BeforeVessels("m. transversus thoracis").Symmetric().Grown(0.1f), 1.5f).Join(lingula, 0.9f).Carve(AroundTheLungs().Grown(0.08f), 0.3f).Cached(0.2f).Rough(0.05f, 1.6f, 3);
  }();
  return both.Keep(HalfSpace({side * 0.3f, 0, 0}, {-side, 0, 0}), 0.3f);
}

// Grows upwards from the oblique fissure, which falls from the fourth thoracic vertebra to the sixth rib's cartilage.
float AboveOblique(Vec p) { return (p.y - (130.0f - 0.9f * (p.z + 1)) - 0.55f * std::sin(p.z * 0.35f + 0.4f) - 0.03f * std::abs(p.x)) * 0.8f; }
// Grows upwards from the horizontal fissure of the right lung.
float AboveHorizontal(Vec p) { return p.y - 131.3f + 0.35f * std::sin(p.x * 0.4f) - 0.05f * p.z; }

Field Lobe(float side, std::function<float(Vec)> outside) { return Lung(side).Keep(Formula([=](Vec p) { return outside(p) + Gap; }, {{-15, 110, -13}, {15, 148, 11}}), 0.12f); }

// Rose-grey, with the faint net of the lobules.
Paint LungPaint(Vec p, Vec, const FieldNode&) {
  const float net = std::abs(Noise(p / 0.55f, 3) + 0.5f * Noise(p / 0.27f, 4)), soft = Clouds(p / 2.2f, 3, 5);
  const Vec colour = glm::mix(Colour("D7A39B"), Colour("C58B86"), std::clamp(0.5f + 0.8f * soft, 0.f, 1.f));
  return {glm::mix(colour, Colour("9F7A7C"), 0.4f * Smooth(0.09f, 0.02f, net)), 0.008f * Smooth(0, 0.15f, net)};
}

const Shapes shapes([](ShapeList& list) {
  const auto lobe = [&](const char* id, size_t triangles, float side, std::function<float(Vec)> outside) {
    list.Add(id, triangles, [=] { return Lobe(side, outside); }).Painted(LungPaint);
  };
  lobe("lobus superior pulmonis dextri", 1260, -1, [](Vec p) { return std::max(-AboveOblique(p), -AboveHorizontal(p)); });
  lobe("lobus medius pulmonis dextri", 900, -1, [](Vec p) { return std::max(-AboveOblique(p), AboveHorizontal(p)); });
  lobe("lobus inferior pulmonis dextri", 1240, -1, AboveOblique);
  lobe("lobus superior pulmonis sinistri", 1620, 1, [](Vec p) { return -AboveOblique(p); });
  lobe("lobus inferior pulmonis sinistri", 1380, 1, AboveOblique);
});

}  // namespace
}  // namespace sample
