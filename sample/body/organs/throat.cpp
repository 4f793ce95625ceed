// Mouth, salivary glands, pharynx and gullet.
#include "body/landmarks.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

Field Tongue() {
  const Field body = Sweep({{{0, 153.3f, 3.9f}, 1.3f, 0.8f}, {{0, 155.0f, 3.6f}, 1.9f, 1.35f}, {{0, 156.6f, 4.1f}, 1.95f, 1.25f}, {{0, 157.0f, 5.9f}, 1.75f, 0.85f}, {{0, 156.3f, 7.2f}, 1.0f, 0.42f}}, {.square = 2.2f});
  // The muscle that fans out into it from behind the chin.
  const Field root = Sweep({{{0, 154.35f, 7.0f}, 0.3f, 0.3f}, {{0, 155.2f, 5.9f}, 0.6f, 0.85f}, {{0, 156.4f, 4.6f}, 0.9f, 1.2f}});
  const Field bridle = Plate({{6.85f, 154.5f}, {6.75f, 155.6f}, {6.9f, 156.2f}, {5.4f, 156.0f}, {5.5f, 154.8f}}, {.u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 0.2f, .rounding = 0.08f});
  return body.Join(root, 0.6f).Join(bridle, 0.3f).Carve(Tube({{0, 157.93f, 3.2f}, {0, 158.08f, 4.4f}, {0, 157.98f, 5.9f}, {0, 157.03f, 7.1f}}, 0.2f), 0.3f).Carve(FieldOf("mandibula").Grown(0.05f), 0.2f).Carve(FieldOf("epiglottis").Grown(0.05f), 0.1f);
}

// A muscular gutter, open towards nose, mouth and larynx.
Field Pharynx() {
  const Field tube = Sweep({{{0, 159.5f, 1.7f}, 1.45f, 0.65f}, {{0, 156.8f, 1.85f}, 1.75f, 0.75f}, {{0, 153.0f, 1.3f}, 1.9f, 0.9f}, {{0, 150.8f, 0.95f}, 1.8f, 0.8f}, {{0, 148.9f, 0.45f}, 1.15f, 0.48f}, {{0, 147.9f, 0.4f}, 0.75f, 0.42f}}, {.ends = 0.2f});
  const Field inside = Sweep({{{0, 159.4f, 2.1f}, 1.25f, 0.6f}, {{0, 156.8f, 2.3f}, 1.5f, 0.8f}, {{0, 153.0f, 1.75f}, 1.65f, 0.95f}, {{0, 151.0f, 1.35f}, 1.55f, 0.78f}, {{0, 149.5f, 0.75f}, 0.9f, 0.35f}});
  return tube.Carve(inside, 0.15f);
}

// Its back is velvety, with a row of round papillae like a V before the bumpy root; the sides are flesh.
Paint TonguePaint(Vec p, Vec normal, const FieldNode&) {
  const float side = std::abs(p.x), fromRow = p.z - (3.05f + 0.7f * side), back = Smooth(-0.1f, 0.35f, normal.y) * Smooth(155.7f, 156.3f, p.y + 0.5f * std::max(3.4f - p.z, 0.f));
  const float place = side / 0.36f, papilla = glm::length(Vec2((place - std::round(place)) * 0.36f, 0.8f * fromRow)) / 0.14f;
  const float round = side < 1.35f ? Smooth(1, 0.6f, papilla) : 0, moat = side < 1.35f ? Smooth(1.5f, 1.1f, papilla) * (1 - round) : 0;
  const float velvet = Noise(p / 0.07f, 8), root = Smooth(0.1f, -0.25f, fromRow), bumps = Smooth(-0.25f, 0.8f, Cells(p / 0.4f + 0.3f * Noise(p / 0.5f, 9), 4));
  const float fibres = Noise({p.x / 0.25f, (p.y + 0.4f * p.z) / 1.6f, p.z / 0.22f}, 5);
  const Vec top = glm::mix(glm::mix(Colour("CF8A80"), Colour("BF6E66"), std::clamp(0.5f + 0.5f * Clouds(p / 0.8f, 2, 5) + 0.2f * velvet, 0.f, 1.f)), Colour("9C4A45"), std::max(0.7f * moat, 0.4f * root * (1 - bumps)));
  const Vec flesh = glm::mix(Colour("B8685B"), Colour("99493E"), std::clamp(0.5f + 0.6f * fibres, 0.f, 1.f));
  return {glm::mix(flesh, top, back), Mix(0.008f * fibres, (1 - root) * 0.006f * velvet + 0.03f * round - 0.03f * moat + 0.022f * root * bumps, back)};
}

// Behind, three constrictors lie like flower pots in each other: their fibres rise to a pale seam in the middle. Within, it is smooth.
Paint PharynxPaint(Vec p, Vec normal, const FieldNode&) {
  const float side = std::abs(p.x), rise = p.y + 0.75f * side;
  float overlap = 0;
  for (const float border : {156.6f, 153.6f}) overlap = std::max(overlap, Smooth(0.32f, 0, p.y + 0.95f * side - border) * Smooth(-0.05f, 0.02f, p.y + 0.95f * side - border));
  const float fibres = 0.6f * Noise({rise / 0.13f, side / 2.2f, p.x > 0 ? 0.f : 7.f}, 4) + 0.4f * Noise({rise / 0.3f, side / 3, p.x > 0 ? 0.f : 7.f}, 5), seam = Smooth(0.09f, 0.03f, side);
  const Vec flesh = glm::mix(glm::mix(Colour("B4604F"), Colour("8F4337"), std::clamp(0.5f + 0.7f * fibres, 0.f, 1.f)), Colour("7A362C"), 0.6f * overlap);
  const float outside = Smooth(0.15f, -0.25f, normal.z + 0.25f * side * side / 3);
  return {glm::mix(Colour("C4857A"), glm::mix(flesh, Colour("DDC2A4"), 0.8f * seam), outside), outside * (0.012f * fibres - 0.03f * overlap)};
}

const Shapes shapes([](ShapeList& list) {
  list.Add("lingua", 700, Tongue).Sharp(24).Painted(TonguePaint);
  list.Add("palatum molle", 420, [] {
    // Its free border runs in two arches from the uvula down to the sides of the throat.
    const Field veil = Sheet(Finer({{{0, 159.5f, 3.5f}, {0, 158.8f, 2.6f}, {0, 157.8f, 2.35f}}, {{0.6f, 159.45f, 3.5f}, {0.6f, 158.8f, 2.6f}, {0.5f, 157.95f, 2.35f}}, {{1.1f, 159.35f, 3.5f}, {1.05f, 158.75f, 2.6f}, {1.1f, 157.95f, 2.4f}}, {{1.5f, 159.2f, 3.4f}, {1.45f, 158.3f, 2.6f}, {1.75f, 157.1f, 2.55f}}}, 0.4f), {.thickness = 0.42f, .edge = 0.75f});
    return veil.Join(Capsule({0, 157.8f, 2.35f}, {0, 156.75f, 2.4f}, 0.3f, 0.2f), 0.25f).Symmetric();
  });
  list.Add("tonsilla palatina", 160, [] { return Ellipsoid({1.95f, 156.4f, 2.7f}, {0.36f, 0.85f, 0.5f}).Rough(0.08f, 0.35f, 3); });
  list.Add("gl. parotidea", 700, [] {
    // On the ramus and its muscle, and behind them down to the mastoid process; no further out than both.
    const Field bed = JoinAll({FieldOf("mandibula"), WholeSkull(), FieldOf("m. masseter"), FieldOf("m. sternocleidomastoideus"), FieldOf("capsula articulationis temporomandibularis"), FieldOf("cartilago auriculae")}, 0.5f);
    const Field gland = Ellipsoid({5.9f, 159.45f, 1.5f}, {1.3f, 2.4f, 1.8f}).Join(Ellipsoid({5.3f, 157.0f, 0.7f}, {0.95f, 2.0f, 0.85f}), 0.9f).Carve(bed.Grown(0.03f), 0.3f).Keep(BodyForm().Grown(-0.12f), 0.4f).Keep(HalfSpace({5.4f, 155.5f, 1}, {1, -0.2f, 0.05f}), 0.3f).Rough(0.03f, 0.5f, 7);
    // The duct crosses the masseter and turns in towards the second upper molar.
    std::vector<Vec> duct;
    for (const Vec p : {Vec(6.3f, 159.6f, 2.8f), Vec(6.3f, 159.5f, 3.7f), Vec(6.0f, 159.3f, 4.6f), Vec(5.6f, 159.0f, 5.3f)}) duct.push_back(Onto(BodyForm(), p, -0.3f));
    duct.push_back({4.3f, 158.2f, 5.6f});
    return gland.Join(Tube(duct, 0.15f, 0.12f), 0.1f);
  });
  list.Add("gl. submandibularis", 320, [] {
    // The digastric runs below it and on its inner side: nothing of the gland lies beyond.
    const Field& digastric = FieldOf("m. digastricus");
    const Field beyond = Formula([&digastric](Vec p) {
      const Vec tendon = p.z < 2.6f ? glm::mix(Vec(3.95f, 155.8f, 0), Vec(3.3f, 153.9f, 0), (p.z - 1.35f) / 1.25f) : glm::mix(Vec(3.3f, 153.9f, 0), Vec(2.5f, 152.9f, 0), std::min((p.z - 2.6f) / 1.1f, 1.f));
      return 0.7f * digastric({std::max(p.x, tendon.x), std::max(p.y, tendon.y), p.z}) - 0.04f;
    }, {{1, 150, 0}, {5, 157, 6}});
    return Ellipsoid({3.15f, 153.5f, 3.7f}, {0.95f, 1.1f, 1.9f}, {-8, -20, 0}).Carve(FieldOf("mandibula").Grown(0.04f), 0.15f).Carve(beyond, 0.4f).Carve(FieldOf("m. stylohyoideus").Join(FieldOf("m. mylohyoideus")).Grown(0.03f), 0.4f).Keep(BodyForm().Grown(-0.35f), 0.4f).Rough(0.04f, 0.5f, 5);
  });
  list.Add("gl. sublingualis", 200, [] {
    // On the muscle of the mouth's floor: nothing of it lies below.
    const Field& floor = FieldOf("m. mylohyoideus");
    const Field below = Formula([&floor](Vec p) {
      float least = 1;
      for (float up = 0; up < 1; up += 0.2f) least = std::min(least, floor(p + Vec(0, up, 0)));
      return least - 0.04f;
    }, {{0, 152, 3}, {4, 156, 8}});
    return Ellipsoid({1.7f, 154.75f, 5.8f}, {0.42f, 0.6f, 1.6f}, {0, -24, 0}).Carve(below, 0.3f).Carve(FieldOf("mandibula").Grown(0.05f), 0.3f).Rough(0.04f, 0.4f, 6);
  });
  list.Add("pharynx", 540, Pharynx).Detail(0.13f).Sharp(16).Painted(PharynxPaint);
  list.Add("oesophagus", 420, [] {
    return Sweep({{{0, 148.0f, 0.5f}, 0.75f, 0.42f}, {{0.1f, 146.4f, 0.2f}, 0.75f, 0.45f}, {{0.2f, 144.5f, -0.9f}, 0.75f, 0.47f}, {{0.25f, 142.6f, -1.95f}, 0.75f, 0.47f}, {{0.35f, 140.5f, -2.7f}, 0.75f, 0.47f}, {{0.3f, 137.0f, -3.42f}, 0.72f, 0.45f}, {{0, 133.0f, -4.2f}, 0.7f, 0.42f}, {{0, 129.6f, -4.2f}, 0.66f, 0.45f}, {{0.9f, 126.6f, -2.5f}, 0.58f, 0.5f}, {{1.8f, 124.4f, -1.7f}, 0.6f}, {{2.2f, 123.0f, -1.5f}, 0.75f}});
  });
});

}  // namespace
}  // namespace sample
