// Female genital organs and breast.
#include "body/landmarks.h"
#include "body/organs/Divided.h"
#include "body/organs/Laying.h"
#include "body/surface/Parts.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// A flattened pear, bent forwards over the bladder. Its horns run out towards tubes and round ligaments.
Field Womb() {
  const Field pear = Sweep({{{0, 91.1f, -1.5f}, 1.0f, 0.85f}, {{0, 92.5f, -1.65f}, 1.05f, 0.9f}, {{0, 93.6f, -1.4f}, 1.2f, 0.95f}, {{0, 94.6f, -0.5f}, 1.7f, 1.2f}, {{0, 95.3f, 0.7f}, 2.2f, 1.35f}, {{0, 95.7f, 1.8f}, 2.1f, 1.2f}});
  const Field horn = Capsule({1.4f, 95.7f, 0.9f}, {2.8f, 96.75f, 0.6f}, 0.85f, 0.26f).Join(Capsule({1.5f, 95.6f, 1.6f}, {2.15f, 96.3f, 2.0f}, 0.6f, 0.32f), 0.3f);
  return pear.Join(horn.Symmetric(), 0.7f);
}

// What leaves the horns takes on their colour there.
Painter FromWomb(const std::string& material) {
  return [own = PainterFor(material), womb = PainterFor("uterus"), form = Womb()](Vec p, Vec normal, const FieldNode& body) {
    const Paint paint = own(p, normal, body);
    return Paint{glm::mix(paint.colour, womb(p, normal, body).colour, Smooth(2.2f, 0.0f, form(p))), paint.height};
  };
}

// Its upper end clings to the lower half of the cervix, its lower one opens between the inner folds.
Field Vagina() {
  const Field canal = Sweep({{{0, 91.55f, -1.6f}, 1.3f, 1.1f}, {{0, 91.0f, -1.57f}, 1.42f, 1.06f}, {{0, 90.2f, -1.43f}, 1.4f, 0.94f}, {{0, 89.3f, -1.2f}, 1.35f, 0.55f}, {{0, 86.8f, 0.9f}, 1.25f, 0.42f}, {{0, 83.5f, 2.4f}, 0.8f, 0.42f}}, {.ends = 0.5f});
  return canal.Carve(Womb().Grown(0.03f), 0.12f).Carve(Ellipsoid({0, 83.4f, 2.42f}, {0.22f, 0.5f, 0.13f}, {-22, 0, 0}), 0.08f);
}

// A cushion between the breast muscle and the skin, with a tail towards the armpit: lobes that run towards the nipple, each
// a bunch of lobules.
Field Breast() {
  const auto outline = [](Vec p) {
    const float back = 0.75f * std::min(p.z - 8.6f, 0.f);
    const float round = std::hypot(p.x - 9.5f, (p.y - 128.6f) * 1.06f, back) - 4.6f;
    const float tail = std::hypot(p.x - 12.7f, p.y - 132.6f, 0.6f * std::min(back + 2.5f, 0.f)) - 1.9f;
    const float h = std::max(2.0f - std::abs(round - tail), 0.f) / 2.0f;
    return std::min(round, tail) - h * h * 0.5f;
  };
  // The grooves between them run out towards the border.
  const auto lobes = [outline](Vec p) {
    const float x = p.x - FemaleNipple.x, y = p.y - FemaleNipple.y, r = std::sqrt(x * x + y * y), a = std::atan2(y, x);
    const float groove = std::exp(-6 * std::pow(std::cos(6.5f * a + 0.9f * std::sin(r * 1.1f + 2 * std::sin(3 * a))), 2.f)) * Smooth(0.8f, 2.6f, r) * Smooth(0.1f, 1.3f, -outline(p));
    return 0.05f * Clouds(p / 1.1f, 2, 5) - 0.07f * groove;
  };
  std::vector<Field> behind;
  for (const char* id : {"m. pectoralis major", "m. serratus anterior", "m. obliquus externus abdominis"}) behind.push_back(FieldOf(id));
  // Level across the gaps between the muscles, and nowhere thinner than a third of a centimetre.
  const Field bed = JoinAll(behind, 0.4f).Join(BodyForm().Grown(-0.62f), 0.3f).Keep(BodyForm().Grown(-0.4f), 0.1f);
  // Fat lies over it, but for the ducts to the nipple.
  const Field under = BodyForm().Grown(-0.07f).Join(BreastForm().Grown(-0.75f), 1.2f);
  return Formula(outline, {{3, 123, 4}, {16, 136, 13}}).Keep(under, 0.5f).Carve(bed.Grown(0.02f), 0.1f).Ridged(lobes, 0.12f).Join(Capsule(FemaleNipple - Vec(0.2f, 0, 2.0f), FemaleNipple - Vec(0, 0, 0.1f), 0.8f, 0.25f), 0.4f);
}

// Glandular tissue, with fat between the lobules.
Paint BreastPaint(Vec p, Vec, const FieldNode&) {
  const float lobules = Noise(p / 0.5f, 9) + 0.4f * Noise(p / 0.22f, 3), soft = Clouds(p / 1.5f, 2, 4);
  const Vec colour = glm::mix(Colour("DDAE98"), Colour("D39C88"), std::clamp(0.5f + 0.8f * soft, 0.f, 1.f));
  return {glm::mix(colour, Colour("E6CE9C"), 0.6f * Smooth(0, -0.6f, lobules)), 0.04f * Smooth(-0.6f, 0.4f, lobules)};
}

// A low fold under the skin, from before the pubic joint back to behind the opening of the vagina, where it meets the other one
// again. It rolls into the cleft, and runs out sideways towards the bone.
Field LabiumMajus() {
  struct Place {
    Vec crest, out;
    float inner, outer;  // x of its borders
  };
  const Place places[] = {{{0.4f, 88.4f, 6.6f}, {0, -0.1f, 1}, 0.15f, 0.65f}, {{0.9f, 87.1f, 6.2f}, {0, -0.35f, 1}, 0.15f, 1.75f}, {{1.0f, 85.7f, 5.2f}, {0, -0.7f, 0.8f}, 0.2f, 2.2f}, {{1.0f, 84.3f, 3.9f}, {0, -0.85f, 0.6f}, 0.25f, 1.95f}, {{0.9f, 83.4f, 2.5f}, {0, -1, 0.35f}, 0.25f, 1.4f}, {{0.35f, 83.15f, 1.2f}, {0, -1, 0.1f}, 0.12f, 0.55f}, {{0.2f, 83.25f, 0.7f}, {0, -1, 0}, 0.1f, 0.25f}};
  std::vector<std::vector<Vec>> rows(7);
  for (const Place& p : places)
    for (size_t r = 0; r < rows.size(); ++r) {
      const float aside = Mix(p.inner, p.outer, float(r) / float(rows.size() - 1)) - p.crest.x;
      rows[r].push_back(p.crest + Vec(aside, 0, 0) - glm::normalize(p.out) * aside * aside * 0.65f);
    }
  const auto tapering = [](float along, float across) { return Mix(0.4f, 1, std::sin(3.14f * across)) * Mix(0.3f, 1, Smooth(0, 0.2f, std::min(along, 1 - along))); };
  Field fold = Sheet(rows, {.thickness = 0.8f, .profile = tapering}).Keep(Skin().Grown(-0.12f), 0.1f);
  for (const char* id : {"os coxae", "m. gracilis", "vagina", "labium minus pudendi"}) fold = fold.Carve(FieldOf(id).Grown(0.03f), 0.08f);
  return fold;
}

// The inner fold with its half of the vestibule's floor, which runs from the clitoris over the end of the urethra and around the opening
// of the vagina to the fold's hind end. The halves reach into each other, so that no crack is seen between them.
Field LabiumMinus() {
  const Field fold = Sweep({{{0.12f, 86.1f, 5.3f}, 0.12f, 0.2f}, {{0.28f, 85.1f, 4.5f}, 0.13f, 0.45f}, {{0.3f, 83.9f, 3.2f}, 0.13f, 0.45f}, {{0.26f, 83.3f, 1.8f}, 0.1f, 0.2f}, {{0.05f, 83.1f, 1.15f}, 0.1f, 0.12f}});
  std::vector<std::vector<Vec>> rows;
  for (const float x : {-0.02f, 0.15f, 0.32f}) rows.push_back({{x, 86.35f, 5.15f}, {x, 85.45f, 4.2f}, {x, 84.3f, 2.95f}, {x, 83.6f, 2.1f}, {x, 83.3f, 1.7f}, {x, 83.15f, 1.1f}});
  return fold.Join(Sheet(rows, {.thickness = 0.16f, .edge = 0.16f}), 0.1f).Carve(FieldOf("vagina").Grown(0.02f), 0.05f);
}

// Folds run across its wall, and in the middle of it a ridge runs down.
Paint VaginaPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = PainterFor("genital");
  const Paint paint = coat(p, normal, body);
  const float folds = Noise({p.x / 1.1f, (p.y + 0.25f * std::abs(p.x)) / 0.2f, p.z / 1.5f}, 14), ridge = Smooth(0.5f, 0.1f, std::abs(p.x + 0.1f * Noise({0, p.y / 0.8f, 0}, 3)));
  return {glm::mix(paint.colour, Colour("A95F55"), 0.4f * Smooth(0.1f, -0.6f, folds) * (1 - 0.5f * ridge)), paint.height + 0.025f * folds + 0.02f * ridge};
}

const Shapes shapes([](ShapeList& list) {
  list.Add("ovarium", 240, [] { return Ellipsoid({4.45f, 95.7f, -1.35f}, {0.75f, 1.6f, 0.85f}, {0, 0, 12}).Rough(0.05f, 0.8f, 2); }).Painted(Mottled(Colour("E3C6B4"), 0.09f, 0.6f, 0.006f));
  list.Add("tuba uterina", 530, [] {
    const Field tube = Sweep({{{2.1f, 96.2f, 0.75f}, 0.23f}, {{2.8f, 96.75f, 0.6f}, 0.22f}, {{3.2f, 97.25f, 0.35f}, 0.23f}, {{3.45f, 97.8f, 0.05f}, 0.24f}, {{3.8f, 97.75f, -0.35f}, 0.26f}, {{4.05f, 97.05f, -0.5f}, 0.28f}, {{4.5f, 96.95f, -0.55f}, 0.3f}, {{4.8f, 97.6f, -0.6f}, 0.32f}, {{5.05f, 98.1f, -0.85f}, 0.35f}, {{5.3f, 97.95f, -1.35f}, 0.37f}, {{5.3f, 97.3f, -1.8f}, 0.38f}, {{5.0f, 96.55f, -2.2f}, 0.55f, 0.4f}}, {.ends = 0.3f});
    std::vector<Field> fringe;
    // They hang down over the back of the ovary, in front of the ureter and the vessels on the wall.
    for (int i = 0; i < 5; ++i) {
      const float aside = float(i) * 0.25f - 0.5f;
      const Vec at = Vec(4.95f + aside * 0.75f, 96.6f - 0.3f * aside * aside, -2.2f);
      fringe.push_back(Capsule(at, at + Vec(0.55f * aside - 0.12f, -1.1f + 0.18f * float(i % 2) + 0.5f * aside * aside, -0.2f), 0.25f, 0.08f));
    }
    return tube.Join(JoinAll(fringe), 0.25f);
  }).Rooted(Womb, 0.2f).Painted(FromWomb("genital"));
  const auto aboveNeck = [](Vec p) { return p.y - 92.9f + 0.1f * (p.z + 2); };
  list.Add("corpus uteri", 480, [=] { return UpTo(Womb(), [=](Vec p) { return -aboveNeck(p); }, 0.05f); }).Detail(0.12f).LitAs(Womb);
  list.Add("cervix uteri", 320, [=] { return UpTo(Womb(), aboveNeck, 0.05f).Carve(Ellipsoid({0, 90.2f, -1.5f}, {0.28f, 0.4f, 0.1f}), 0.1f); }).LitAs(Womb);
  list.Add("vagina", 340, Vagina).Detail(0.11f).Painted(VaginaPaint).Sharp(14);
  list.Add("ligamentum teres uteri", 200, [] {
    // Over the iliac vessels into the inguinal canal.
    const std::vector<Vec> over = LaidOver({FieldOf("a. iliaca externa"), FieldOf("v. iliaca externa")}, {{1.9f, 96.0f, 1.85f}, {3.8f, 97.0f, 3.1f}, BehindEpigastric, {6.7f, 97.2f, 5.4f}}, {-0.3f, 1, 0.3f}, 0.25f);
    std::vector<Vec> way;  // in gentle bends
    for (size_t i = 0; i < over.size(); i += 4) way.push_back(over[i]);
    way.insert(way.end(), {DeepRing, {5.7f, 94.8f, 6.75f}, {2.7f, 91.8f, 7.0f}, {1.9f, 88.6f, 6.8f}, {1.3f, 86.4f, 6.2f}});
    return Tube(way, 0.19f, 0.045f);
  }).Rooted(Womb, 0.35f).Painted(FromWomb("ureter"));
  list.Add("labium majus pudendi", 200, LabiumMajus);
  list.Add("labium minus pudendi", 190, LabiumMinus).Detail(0.06f);
  list.Add("clitoris", 280, [] {
    const Field leg = Sweep({{{3.7f, 85.0f, 0.6f}, 0.18f}, {{1.6f, 86.2f, 3.2f}, 0.28f}, {{0.24f, 87.0f, 4.9f}, 0.26f}, {{0.16f, 86.8f, 5.3f}, 0.22f}});
    return leg.Symmetric().Join(Ellipsoid({0, 86.35f, 5.4f}, {0.26f, 0.3f, 0.24f}), 0.1f);
  });
  list.Add("gl. mammaria", 1200, Breast).Detail(0.13f).Painted(BreastPaint);
});

}  // namespace
}  // namespace sample
