// The lobes of the lungs.
#include <array>

#include "body/landmarks.h"
#include "body/organs/Heart.h"
#include "body/organs/Spaces.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr float Wall = 0.5f;  // what runs along the ribs lies in that layer

// What lies between the lungs: the heart, and the great vessels, windpipe and gullet above and behind it.
Field Mediastinum() {
  const Field column = Sweep({{{0, 147.5f, -1.2f}, 0.9f, 2.8f}, {{0, 144.6f, -1.2f}, 1.5f, 3.4f}, {{0, 143.0f, -0.8f}, 1.9f, 4.2f}, {{0, 141.0f, -1.0f}, 2.8f, 4.0f}, {{0.1f, 136.5f, -1.4f}, 3.5f, 4.0f}, {{0.3f, 130.0f, -2.6f}, 3.0f, 3.6f}, {{0.1f, 121.0f, -2.8f}, 2.8f, 3.8f}});
  // The right lung comes towards its main bronchus, which is the shorter one.
  const Field rightRoot = Ellipsoid({-3.2f, 134.6f, -2.7f}, {1.8f, 1.9f, 1.6f});
  // Nerves come down in front, and veins of the chest's wall gather beside the spine; on the left one crosses the arch of the aorta.
  std::vector<Field> beside{Ellipsoid({3.1f, 141.3f, 0.4f}, {0.5f, 1.7f, 1.2f}).Symmetric(), Tube({{3.1f, 142.4f, -5.7f}, {2.4f, 141.4f, -5.0f}, {2.35f, 140.0f, -5.0f}, {2.5f, 138.4f, -6.0f}}, 0.45f).Symmetric()};
  for (const char* id : {"arcus aortae", "pars thoracica aortae", "pars ascendens aortae", "truncus pulmonalis", "v. cava superior", "thymus", "n. phrenicus", "n. phrenicus_CLONED"}) beside.push_back(FieldOf(id));
  return Heart().Whole().Grown(0.45f).Join(column.Carve(rightRoot, 0.6f), 1.6f).Join(JoinAll(beside, 0.8f).Grown(0.25f), 1.0f).Cached(0.3f);
}

// In front the lungs leave a gap, wide behind the upper end of the breastbone; the left one has a notch for the heart.
float FrontGap(Vec p) {
  const float notch = p.x > 0 ? 3.6f * Smooth(132.3f, 129.0f, p.y) + 1.5f * Smooth(126.5f, 121.5f, p.y) : 0.35f * std::sin(0.5f * (p.y - 126)) + 0.055f * std::pow(std::max(131 - p.y, 0.f), 2.f);
  return std::max((std::abs(p.x) - (0.7f + 1.5f * Smooth(132.5f, 136, p.y) + 1.5f * Smooth(138.5f, 143.5f, p.y) + notch)) * (p.x > 0 ? 0.55f : 0.8f), (1.5f - p.z) * 0.8f);
}

// Between diaphragm and ribs they end in a sharp border: in front at the sixth rib, at the side at the eighth, and lowest behind, at the tenth.
float BelowBorder(Vec p) {
  const float angle = glm::degrees(std::atan2(std::abs(p.x), p.z + 1.5f));
  const float falls = p.x > 0 ? 4.4f * Smooth(30, 130, angle) : 3.8f * Smooth(60, 145, angle);  // the right dome is higher
  return (p.y - (124.1f - falls + 1.5f * Smooth(135, 172, angle))) * 0.85f;
}

// The ribs leave soft furrows on them.
constexpr float Furrow = 0.14f;
float FromRibs(Vec p) {
  static const Field ribs = [] {
    std::vector<Field> all;
    for (int rib = 2; rib <= 10; ++rib) all.push_back(Tube(mark::RibPath(rib), 0.1f));
    return JoinAll(all).Symmetric().Cached(0.4f, Grid::Smooth);
  }();
  return -Furrow * Smooth(1.5f, 0.6f, ribs(p)) * Smooth(0.8f, 2.5f, BelowBorder(p));  // its thin border stays whole
}

Field Lung(float side) {
  static const Field both = [] {
    // It is open above, where their tops rise into the neck. Beside the breastbone they keep clear of the muscle behind it.
    const auto level = [](float y) { return std::min(y, 143.f) - 0.125f * std::pow(std::clamp(y - 139, 0.f, 4.f), 2.f); };
    const auto room = [=](Vec p) { return ChestRoom()({p.x, level(p.y), p.z}) + Wall - 0.28f * Smooth(129, 124, p.y) * Smooth(3, 6, std::abs(p.x)) + 0.5f * Smooth(8.5f, 4.5f, std::abs(p.x)) * Smooth(1.5f, 5, p.z) * Smooth(139, 136, p.y); };
    // The artery of the arm lies in a groove of the top.
    const Field artery = Tube({{2.7f, 143.0f, -0.4f}, {4.6f, 144.2f, -0.2f}, {6.2f, 144.4f, -0.1f}, mark::OverFirstRib}, 0.48f).Symmetric();
    // Below the notch of the left one a tongue reaches around the heart's tip.
    const Field lingula = Sweep({{{9.9f, 127.3f, 4.7f}, 1.7f, 0.6f}, {{9.0f, 126.0f, 5.7f}, 1.3f, 0.6f}, {{7.9f, 125.15f, 6.35f}, 1.05f, 0.5f}, {{6.9f, 124.8f, 6.7f}, 0.8f, 0.4f}, {{6.0f, 124.6f, 6.95f}, 0.5f, 0.28f}}, {.side = {0, 1, 0}});
    // Where the wedge between diaphragm and ribs grows too thin, it ends, before it frays.
    const Field below = UnderDiaphragm().Grown(0.32f).Join(FieldOf("diaphragma").Grown(0.08f), 0.3f).Cached(0.25f);
    const auto thin = [=](Vec p) { return std::clamp(2.5f * (room(p) - below(p) + 0.36f), -1.5f, 1.5f); };
    // The faces towards heart and diaphragm, and the borders in front and below, turn into each other without a corner.
    const Field gap = Formula(FrontGap, {{-8, 118, 0}, {8, 150, 12}}), border = Formula(BelowBorder, {{-20, 100, -20}, {20, 126, 20}});
    return Formula(room, {{-14, 110, -12}, {14, 148, 10}}).Keep(LungTop().Grown(-0.1f).Symmetric(), 1.0f).Carve(Mediastinum().Join(below, 2.6f), 1.1f).Carve(artery, 0.5f).Carve(gap.Join(border, 2.5f), 2.0f)
        .Join(lingula, 0.9f).Carve(below, 0.3f).Carve(border, 0.3f).Keep(Formula(thin, {{-14, 110, -12}, {14, 148, 10}}), 0.2f).Cached(0.25f, Grid::Smooth).Ridged(FromRibs, Furrow).Rough(0.05f, 1.6f, 3);
  }();
  return both.Keep(HalfSpace({side * 0.3f, 0, 0}, {-side, 0, 0}), 0.3f);
}

// Grows upwards from the oblique fissure, which is bent across, so that nobody sees through it. It falls from the fourth thoracic vertebra to the sixth rib's cartilage.
float AboveOblique(Vec p) { return (p.y - (130.0f - 0.9f * (p.z + 1)) - 0.55f * std::sin(p.z * 0.35f + 0.4f) - 0.03f * (std::abs(p.x) - 7) * (std::abs(p.x) - 7)) * 0.8f; }
// Grows upwards from the horizontal fissure of the right lung.
float AboveHorizontal(Vec p) { return p.y - 131.3f + 0.35f * std::sin(p.x * 0.4f) - 0.05f * p.z - 0.015f * p.z * p.z; }

Field Within(std::function<float(Vec)> outside) { return Formula(std::move(outside), {{-15, 110, -13}, {15, 148, 11}}); }

// How far a place is from the nearest fissure.
float FromFissure(Vec p) {
  const float oblique = AboveOblique(p);
  return p.x < 0 && oblique > 0 ? std::min(oblique, std::abs(AboveHorizontal(p))) : std::abs(oblique);
}

// Where bronchus and vessels enter the lung, its coat turns back and leaves tissue bare: how far a place is from that border, inwards.
float WithinHilum(Vec p, Vec normal) {
  static const Field root = [] {
    std::vector<Field> all;
    for (const char* id : {"bronchus principalis dexter", "bronchus principalis sinister", "a. pulmonalis", "a. pulmonalis_CLONED", "venae pulmonales", "venae pulmonales_CLONED"}) all.push_back(FieldOf(id));
    return JoinAll(all, 0.6f).Keep(Block({0, 133.5f, -2.0f}, {5.2f, 5, 4}, 0)).Cached(0.25f);
  }();
  constexpr float Wide = 0.72f, Away = -1;
  return std::abs(p.x) < 6 && normal.x * p.x < 0 ? Wide + 0.12f * Noise(p / 0.7f, 14) - root(p) : Away;
}

// In that place the bronchus and the vessels are cut off, and one sees their walls and the dark within.
Vec CutEnds(Vec p, Vec tissue) {
  struct Kind {
    Field tubes;
    Vec wall, within;
  };
  const auto both = [](const char* id) { return FieldOf(id).Join(FieldOf(std::string(id) + "_CLONED")); };
  static const std::array<Kind, 3> kinds{{{both("a. pulmonalis"), Colour("8298BA"), Colour("39465F")}, {both("venae pulmonales"), Colour("C4655A"), Colour("632523")},
                                          {FieldOf("bronchus principalis dexter").Join(FieldOf("bronchus principalis sinister")), Colour("EADFCB"), Colour("5B3A35")}}};
  constexpr float Wall = 0.13f, Soft = 0.04f;
  for (const Kind& kind : kinds) {
    const float inside = -kind.tubes(p);
    tissue = glm::mix(glm::mix(tissue, kind.wall, Smooth(-Soft, Soft, inside)), kind.within, Smooth(Wall - Soft, Wall + Soft, inside));
  }
  return tissue;
}

// Rose-grey and darker towards the back, where the blood sinks. The lobules are fine domes that the light finds; dust has gathered between some of them.
Paint LungPaint(Vec p, Vec normal, const FieldNode&) {
  constexpr float Lobule = 0.42f;
  const Vec bent = p + 0.1f * Vec(Noise(p / 0.6f, 6), Noise(p / 0.6f, 7), Noise(p / 0.6f, 8));
  const float dome = Smooth(0, 0.4f, Cells(bent / Lobule, 4)), grain = Noise(p / 0.13f, 9), soft = Clouds(p / 2.6f, 3, 5);
  const float dust = (1 - dome) * Smooth(0.05f, 0.6f, Clouds(p / 1.1f, 2, 11)), low = Smooth(0.4f, -0.9f, normal.z);
  const Vec colour = glm::mix(glm::mix(Colour("DEABA0"), Colour("C98C86"), std::clamp(0.5f + 0.8f * soft, 0.f, 1.f)), Colour("B87A78"), 0.35f * low);
  const float within = WithinHilum(p, normal), bare = Smooth(-0.02f, 0.1f, within), fold = Smooth(0.12f, 0.04f, std::abs(within));
  const Vec coat = glm::mix(colour * (1 + 0.025f * grain), Colour("7E6468"), 0.1f * (1 - dome) + 0.3f * dust);
  Vec tissue = glm::mix(Colour("B98478"), Colour("D9B79A"), 0.5f + 0.5f * Clouds(p / 0.5f, 2, 15));
  if (bare > 0) tissue = CutEnds(p, tissue);
  const float fissure = FromFissure(p), crease = 0.65f * Smooth(0.07f, 0.02f, fissure) + 0.3f * std::pow(Smooth(0.3f, 0, fissure), 2.f);
  const Vec creased = glm::mix(coat, Colour("84494A"), crease);
  return {glm::mix(glm::mix(creased, tissue, 0.8f * bare), Colour("EBCFC2"), 0.7f * fold), 0.007f * dome * (1 - bare) + 0.002f * grain + 0.04f * fold - 0.03f * bare - 0.05f * Smooth(0.14f, 0, fissure)};
}

const Shapes shapes([](ShapeList& list) {
  // Two lobes touch without a gap: one ends at the fissure, the other goes on a little way below it. The fissure itself is painted.
  const auto lobe = [&](const char* id, size_t triangles, float side, std::function<Field(const Field&)> cut) {
    list.Add(id, triangles, [=] { return cut(Lung(side)); }).Painted(LungPaint).Sharp(18).Detail(0.15f).LitAs([=] { return Lung(side); }, 0.12f);
  };
  const auto belowOblique = [](Vec p) { return -AboveOblique(p); };
  const auto upper = [=](const Field& lung) { return UpTo(lung, belowOblique); };
  const auto lower = [](const Field& lung) { return lung.Keep(Within(AboveOblique)); };
  lobe("lobus superior pulmonis dextri", 1260, -1, [=](const Field& lung) { return upper(lung).Keep(Within([](Vec p) { return -AboveHorizontal(p); })); });
  lobe("lobus medius pulmonis dextri", 900, -1, [=](const Field& lung) { return UpTo(lung, [=](Vec p) { return std::max(belowOblique(p), AboveHorizontal(p)); }); });
  lobe("lobus inferior pulmonis dextri", 1340, -1, lower);
  lobe("lobus superior pulmonis sinistri", 1620, 1, upper);
  lobe("lobus inferior pulmonis sinistri", 1480, 1, lower);
});

}  // namespace
}  // namespace sample
