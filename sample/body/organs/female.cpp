// Female genital organs and breast.
#include "body/landmarks.h"
#include "body/organs/Divided.h"
#include "body/organs/Laying.h"
#include "body/organs/Vestibule.h"
#include "body/surface/Parts.h"
#include "body/surface/Skin.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// A flattened pear, bent forwards over the bladder. Its horns run out towards tubes and round ligaments.
Field Womb() {
  const Field pear = Sweep({{{0, 91.1f, -1.5f}, 1.0f, 0.85f}, {{0, 92.5f, -1.65f}, 1.05f, 0.9f}, {{0, 93.6f, -1.4f}, 1.2f, 0.95f}, {{0, 94.6f, -0.5f}, 1.7f, 1.2f}, {{0, 95.3f, 0.7f}, 2.2f, 1.35f}, {{0, 95.7f, 1.8f}, 2.1f, 1.2f}});
  const Field horn = Capsule({1.4f, 95.7f, 0.9f}, {2.85f, 96.4f, 0.58f}, 0.85f, 0.24f).Join(Capsule({1.5f, 95.6f, 1.6f}, {2.15f, 96.3f, 2.0f}, 0.6f, 0.32f), 0.3f);
  return pear.Join(horn.Symmetric(), 0.7f);
}

// What leaves the horns takes on their colour there.
Painter FromWomb(const std::string& material) {
  return [own = PainterFor(material), womb = PainterFor("uterus"), form = Womb()](Vec p, Vec normal, const FieldNode& body) {
    const Paint paint = own(p, normal, body);
    return Paint{glm::mix(paint.colour, womb(p, normal, body).colour, Smooth(2.2f, 0.0f, form(p))), paint.height};
  };
}

// An almond that hangs behind the broad ligament, its one end towards the tube, the other towards the womb.
const Vec OvaryCentre{4.5f, 95.35f, -1.25f};
Field Ovary() { return Ellipsoid(OvaryCentre, {0.68f, 1.45f, 0.8f}, {0, 0, 4}).Rough(0.07f, 0.9f, 2); }

// Scars of the follicles that have burst, and others that shine through.
Paint OvaryPaint(Vec p, Vec, const FieldNode&) {
  const float scars = Smooth(0.35f, 0.75f, Noise(p / 0.4f + 0.4f * Noise(p / 0.3f, 6), 4)), follicles = Smooth(0.25f, 0.7f, Noise(p / 0.5f, 8)), soft = Clouds(p / 1.2f, 2, 3);
  const Vec coat = glm::mix(Colour("E9D2C2"), Colour("DDBBA9"), std::clamp(0.5f + 0.7f * soft, 0.f, 1.f));
  return {glm::mix(glm::mix(coat, Colour("CFA391"), 0.4f * scars), Colour("EFE2D2"), 0.4f * follicles), 0.025f * follicles - 0.03f * scars};
}

// From the horn of the womb sideways, up in front of the ovary, over its upper end and down behind it, ever wider.
const std::vector<Station> TubeWay = {{{2.1f, 96.1f, 0.75f}, 0.2f}, {{2.8f, 96.4f, 0.6f}, 0.19f}, {{3.35f, 96.25f, 0.5f}, 0.2f}, {{3.85f, 95.95f, 0.35f}, 0.22f}, {{4.35f, 96.1f, 0.25f}, 0.24f}, {{4.75f, 96.55f, 0.2f}, 0.26f}, {{5.2f, 96.75f, 0.05f}, 0.28f}, {{5.45f, 97.25f, -0.2f}, 0.3f}, {{5.15f, 97.75f, -0.5f}, 0.31f}, {{4.8f, 97.95f, -1.0f}, 0.32f}, {{4.9f, 97.65f, -1.6f}, 0.33f}, {{5.15f, 97.1f, -1.95f}, 0.35f}, {{5.05f, 96.65f, -2.15f}, 0.42f, 0.36f}, {{4.87f, 96.3f, -2.25f}, 0.5f, 0.34f}};
Field UterineTube() { return Sweep(TubeWay, {.ends = 0.7f}); }

constexpr Vec TubeMouth{4.87f, 96.4f, -2.2f};

// The fringe of its mouth lies on the ovary like the petals of a flower; one of them is the longest and reaches its end.
Field Fimbriae() {
  constexpr int Petals = 9, Rows = 37, Places = 7;
  constexpr float Widest = 1.35f;  // radians to both sides
  const Vec mouth = TubeMouth;
  std::vector<std::vector<Vec>> rows;
  for (int r = 0; r < Rows; ++r) {
    const float across = float(r) / (Rows - 1), aside = Mix(-Widest, Widest, across), longest = std::exp(-std::pow((across - 0.39f) / 0.06f, 2.f));
    const float length = 1.3f + 0.45f * longest + 0.12f * std::sin(19 * across);
    rows.emplace_back();
    for (int i = 0; i < Places; ++i) {
      const float out = length * float(i) / (Places - 1), lean = aside * (1 - 0.22f * out);  // they hang down
      const Vec place = mouth + out * Vec(std::sin(lean), -std::cos(lean), 0);
      const float wave = 0.03f * out * std::cos(6.2831853f * Petals * across);  // and each is arched
      rows.back().push_back(Vec(place.x, place.y, Onto(Ovary(), place, 0.15f).z - wave));
    }
  }
  // Between two petals it is cut in, each time to another depth; their tips are round.
  const auto petals = [](float along, float across) {
    const float place = across * Petals, off = std::abs(place - std::floor(place) - 0.5f) * 2, deep = 0.35f + 0.14f * std::sin(5.1f * std::round(place));
    const float half = 1.05f - 0.35f * Smooth(deep, 0.8f, along) - 0.7f * Smooth(0.75f, 1.04f, along);
    return along < deep ? 1 : std::clamp(4 * (half - off), -1.f, 1.f);
  };
  return Sheet(rows, {.thickness = 0.2f, .profile = petals});
}

// The petals are too small to be lit each by itself.
Field TubeInLight() { return UterineTube().Join(Womb(), 0.4f).Join(Ovary().Grown(0.2f), 0.5f); }

// The fringe is redder, and folded along.
Paint TubePaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = FromWomb("genital");
  static const Field tube = UterineTube();
  const Vec out = p - TubeMouth;
  const float fringe = Smooth(0.02f, 0.25f, tube(p)) * Smooth(-1.6f, -1.9f, p.z), turn = std::atan2(out.x, -out.y);
  const float folds = Noise({turn * 9, glm::length(out) / 0.9f, 0}, 12) + 0.5f * Noise({turn * 19, glm::length(out) / 0.6f, 0}, 13);
  const Paint paint = coat(p, normal, body);
  return {glm::mix(paint.colour, glm::mix(Colour("D08579"), Colour("A3554E"), std::clamp(0.45f - 0.7f * folds, 0.f, 1.f)), 0.75f * fringe), paint.height + 0.035f * folds * fringe};
}

// The fold of peritoneum between the womb and the wall of the pelvis. The tube runs in its upper border, and the ovary is fastened to its back
// by a fold of its own; from there a cord runs to the womb.
Field BroadLigament() {
  constexpr float Thick = 0.12f;
  // Its lower border rises in a bow from the cervix to the wall of the pelvis.
  const std::vector<std::vector<Vec>> rows = {
    {{1.7f, 95.9f, 0.75f}, {1.5f, 95.0f, -0.1f}, {1.15f, 94.0f, -0.95f}, {0.85f, 92.6f, -1.65f}},
    {{2.8f, 96.3f, 0.6f}, {2.5f, 95.2f, 0.0f}, {2.15f, 94.1f, -0.8f}, {1.9f, 92.75f, -1.5f}},
    {{3.85f, 95.9f, 0.35f}, {3.6f, 95.0f, 0.0f}, {3.35f, 94.1f, -0.6f}, {3.1f, 93.15f, -1.15f}},
    {{4.75f, 96.5f, 0.2f}, {4.75f, 95.5f, -0.1f}, {4.6f, 94.6f, -0.4f}, {4.35f, 93.85f, -0.8f}},
    {{5.45f, 97.2f, -0.2f}, {5.75f, 96.3f, -0.25f}, {5.7f, 95.5f, -0.35f}, {5.5f, 94.8f, -0.5f}},
    {{5.75f, 97.6f, -0.4f}, {6.15f, 97.1f, -0.4f}, {6.3f, 96.6f, -0.4f}, {6.3f, 96.1f, -0.4f}}};
  const Field sheet = Sheet(Finer(rows, 0.6f), {.thickness = Thick, .edge = 0.8f});
  const Field fold = Sheet(Finer({{{4.4f, 96.6f, 0.05f}, {4.45f, 96.6f, -1.0f}}, {{4.55f, 95.4f, -0.1f}, {4.5f, 95.4f, -1.0f}}, {{4.5f, 94.2f, -0.5f}, {4.45f, 94.2f, -1.0f}}}, 0.6f), {.thickness = Thick, .edge = 0.8f});
  // Under its arch the tube hangs on a fold as well, which comes down to the ovary.
  const Field arch = Sheet(Finer({{{4.7f, 96.5f, 0.2f}, {4.65f, 96.1f, -0.15f}, {4.6f, 95.7f, -0.5f}}, {{5.2f, 96.8f, 0.05f}, {5.0f, 96.5f, -0.25f}, {4.75f, 96.2f, -0.6f}}, {{5.42f, 97.25f, -0.25f}, {5.1f, 96.9f, -0.5f}, {4.8f, 96.55f, -0.75f}}, {{5.12f, 97.7f, -0.55f}, {4.95f, 97.2f, -0.75f}, {4.75f, 96.75f, -1.0f}}, {{4.8f, 97.9f, -1.05f}, {4.75f, 97.35f, -1.15f}, {4.65f, 96.8f, -1.25f}}}, 0.4f), {.thickness = Thick, .edge = 1});
  const Field cord = Tube({{4.35f, 94.3f, -1.1f}, {3.6f, 94.6f, -0.7f}, {2.7f, 95.3f, -0.1f}, {1.9f, 95.7f, 0.3f}}, 0.15f, 0.2f);
  return sheet.Join(fold, 0.15f).Join(arch, 0.1f).Join(cord, 0.15f).Carve(Womb().Join(Ovary()).Grown(-0.06f)).Carve(UterineTube().Grown(-0.06f));
}

// Two thin layers, with vessels between them.
Paint BroadLigamentPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = Coated(Colour("E2BBA8"), Colour("CC9482"), 0.35f);
  return coat(p, normal, body);
}

// Over the iliac vessels into the inguinal canal, where it frays out towards the outer fold.
std::vector<Station> RoundLigament() {
  const std::vector<Vec> over = LaidOver({FieldOf("a. iliaca externa"), FieldOf("v. iliaca externa")}, {{1.9f, 96.0f, 1.85f}, {3.8f, 97.0f, 3.1f}, BehindEpigastric, {6.7f, 97.2f, 5.4f}}, {-0.3f, 1, 0.3f}, 0.25f);
  std::vector<Vec> way;  // in gentle bends
  for (size_t i = 0; i < over.size(); i += 4) way.push_back(over[i]);
  way.insert(way.end(), {DeepRing, {5.7f, 94.8f, 6.75f}, {2.7f, 91.8f, 7.0f}, {1.9f, 88.6f, 6.8f}, {1.3f, 86.4f, 6.2f}});
  way = Eased(way);
  std::vector<Station> stations;
  for (size_t i = 0; i < way.size(); ++i) stations.push_back({way[i], Mix(0.14f, 0.08f, float(i) / float(way.size() - 1))});
  stations.front().width = 0.3f, stations.back().width = 0.04f;
  return stations;
}

// Its upper end clings to the lower half of the cervix, its lower one opens between the inner folds.
Field Vagina() {
  const Field canal = Sweep({{{0, 91.55f, -1.6f}, 1.3f, 1.1f}, {{0, 91.0f, -1.57f}, 1.42f, 1.06f}, {{0, 90.2f, -1.43f}, 1.4f, 0.94f}, {{0, 89.3f, -1.2f}, 1.35f, 0.55f}, {{0, 86.8f, 0.9f}, 1.25f, 0.42f}, {{0, 84.8f, 1.95f}, 0.9f, 0.42f}, {{0, 83.75f, 2.4f}, 0.62f, 0.48f}}, {.ends = 0.5f});
  return canal.Carve(Womb().Grown(0.03f), 0.12f).Carve(Ellipsoid({0, 83.5f, 2.5f}, {0.33f, 0.55f, 0.26f}, {-22, 0, 0}), 0.1f);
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
  return Formula(outline, {{3, 123, 4}, {16, 136, 13}}).Keep(under, 0.5f).Carve(bed.Grown(0.02f), 0.1f).Ridged(lobes, 0.12f).Join(Capsule(FemaleNipple - Vec(0.2f, 0, 2.0f), FemaleNipple - Vec(0, 0, 0.45f), 0.8f, 0.25f), 0.4f);
}

// Glandular tissue, with fat between the lobules.
Paint BreastPaint(Vec p, Vec, const FieldNode&) {
  const float lobules = Noise(p / 0.5f, 9) + 0.4f * Noise(p / 0.22f, 3), soft = Clouds(p / 1.5f, 2, 4);
  const Vec colour = glm::mix(Colour("DDAE98"), Colour("D39C88"), std::clamp(0.5f + 0.8f * soft, 0.f, 1.f));
  return {glm::mix(colour, Colour("E6CE9C"), 0.6f * Smooth(0, -0.6f, lobules)), 0.04f * Smooth(-0.6f, 0.4f, lobules)};
}

// A cushion of fat under the skin, from before the pubic joint back to behind the opening of the vagina, where it meets the other one again.
Field LabiumMajus() {
  Field fold = Sweep({{{0.5f, 88.7f, 6.3f}, 0.42f, 0.34f}, {{0.9f, 87.5f, 6.0f}, 0.78f, 0.55f, 8}, {{1.14f, 86.1f, 5.2f}, 1.0f, 0.66f, 14}, {{1.2f, 84.7f, 4.0f}, 1.04f, 0.7f, 14}, {{1.0f, 83.75f, 2.7f}, 0.92f, 0.62f, 8}, {{0.66f, 83.3f, 1.3f}, 0.72f, 0.5f}, {{0.28f, 83.2f, 0.1f}, 0.4f, 0.32f}}, {.side = {1, 0, 0}})
                   .Keep(FemaleSkin().Grown(-0.12f), 0.2f).Keep(HalfSpace({0.05f, 0, 0}, {-1, 0, 0}), 0.15f);
  for (const char* id : {"os coxae", "m. gracilis", "vagina", "clitoris", "labium minus pudendi", "m. bulbospongiosus feminae"}) fold = fold.Carve(FieldOf(id).Grown(0.03f), 0.2f);
  return fold.Carve(Capsule({0, 86.3f, 5.1f}, {0, 83.9f, 2.6f}, 0.3f, 0.7f));  // the vestibule
}

// Covered with skin, finely wrinkled across.
Paint LabiumMajusPaint(Vec p, Vec, const FieldNode&) {
  const float soft = Clouds(p / 1.1f, 2, 3), fine = Noise({p.x / 0.6f, (p.y - p.z) / 0.18f, p.z / 0.8f}, 6);
  const Vec skin = glm::mix(Colour("DBAE98"), Colour("CD9782"), std::clamp(0.5f + soft, 0.f, 1.f)), inner = glm::mix(skin, Colour("C07F70"), 0.55f * Smooth(0.55f, 0.15f, p.x));
  return {glm::mix(inner, Colour("A8705F"), 0.2f * Smooth(0, -0.6f, fine)), 0.012f * fine};
}

// In the floor of the vestibule the urethra opens on a low cushion.
Paint LabiumMinusPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = Coated(Colour("CB8A7E"), Colour("B87068"), 0.15f);
  constexpr Vec Orifice{0, 85.55f, 4.33f};
  const Paint paint = coat(p, normal, body);
  const float off = glm::length((p - Orifice) * Vec(1.3f, 0.8f, 0.8f)), cushion = Smooth(0.32f, 0.14f, off), opening = Smooth(0.1f, 0.04f, off);
  return {glm::mix(glm::mix(paint.colour, Colour("D99A8E"), 0.5f * cushion), Colour("5E2B28"), 0.85f * opening), paint.height + 0.07f * cushion - 0.1f * opening};
}

// The erectile bodies have a white coat, the bulbs a thin one.
Paint ClitorisPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = Coated(Colour("D9AFA2"), Colour("C08A80"), 0.2f), thin = Coated(Colour("B5726C"), Colour("985955"), 0.25f);
  static const Field bulb = VestibularBulb();
  const Vec q(std::abs(p.x), p.y, p.z);
  return {glm::mix(coat(p, normal, body).colour, thin(p, normal, body).colour, Smooth(0.12f, 0.02f, bulb(q))), 0};
}

// A thin leaf beside the vestibule, whose free border is wavy: in front it closes over the clitoris like a hood, behind it runs out. With it goes its
// half of the vestibule's floor, from the clitoris over the end of the urethra and around the opening of the vagina. The halves reach into each
// other, so that no crack is seen between them.
Field LabiumMinus() {
  struct Place {
    Vec foot;
    float high, aside;  // how far the free border stands out of the foot, and sideways of it
  };
  const Vec out = glm::normalize(Vec(0, -0.68f, 0.73f));
  const Place places[] = {{{0.06f, 86.85f, 5.45f}, 0.25f, 0.04f}, {{0.24f, 86.35f, 5.1f}, 0.5f, 0.08f}, {{0.32f, 85.6f, 4.35f}, 0.72f, 0.14f}, {{0.42f, 84.75f, 3.45f}, 0.8f, 0.12f}, {{0.66f, 84.0f, 2.6f}, 0.65f, 0.0f}, {{0.42f, 83.5f, 1.9f}, 0.35f, -0.04f}, {{0.1f, 83.2f, 1.2f}, 0.1f, -0.02f}};
  std::vector<std::vector<Vec>> leaf(3);
  for (size_t r = 0; r < leaf.size(); ++r)
    for (const Place& p : places) leaf[r].push_back(p.foot + float(r) / 2 * (p.high * out + Vec(p.aside, 0, 0)));
  const auto wavy = [](Vec p) { return 0.03f * Noise({0, p.y / 0.55f, p.z / 0.55f}, 6); };
  std::vector<std::vector<Vec>> floor;
  for (const float aside : {-0.05f, 0.45f, 1.0f}) {
    floor.emplace_back();
    for (size_t i = 1; i < std::size(places); ++i) floor.back().push_back(places[i].foot * Vec(aside, 1, 1));
  }
  const Field sheet = Sheet(Finer(leaf, 0.5f), {.thickness = 0.26f, .edge = 0.7f}).Ridged(wavy, 0.03f);
  return sheet.Join(Sheet(floor, {.thickness = 0.18f, .edge = 0.4f}), 0.14f).Carve(FieldOf("vagina").Grown(0.02f), 0.05f);
}

// Two legs on the branches of the hip bones, which meet below the pubic joint and bend down to the glans. From there the bulbs hang down on both sides of
// the vestibule.
Field Clitoris() {
  const auto onBone = [](Vec p, float half) { return Station{Onto(FieldOf("os coxae"), p, 0.7f * half), half}; };
  const Field leg = Sweep({onBone({3.4f, 85.95f, 0.2f}, 0.12f), onBone({2.55f, 86.25f, 1.7f}, 0.24f), {{1.55f, 86.25f, 3.2f}, 0.27f}, {{0.7f, 86.8f, 4.45f}, 0.3f}, {{0.22f, 87.15f, 5.0f}, 0.3f}, {{0.14f, 86.95f, 5.4f}, 0.26f}, {{0.06f, 86.7f, 5.5f}, 0.22f}});
  return leg.Join(VestibularBulb(), 0.1f).Symmetric(0.15f).Join(Ellipsoid({0, 86.5f, 5.55f}, {0.3f, 0.32f, 0.27f}), 0.06f);
}

// Folds run across its wall, and in the middle of it a ridge runs down.
Paint VaginaPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = PainterFor("genital");
  const Paint paint = coat(p, normal, body);
  const float folds = Noise({p.x / 1.1f, (p.y + 0.25f * std::abs(p.x)) / 0.2f, p.z / 1.5f}, 14), ridge = Smooth(0.5f, 0.1f, std::abs(p.x + 0.1f * Noise({0, p.y / 0.8f, 0}, 3)));
  return {glm::mix(paint.colour, Colour("A95F55"), 0.2f * Smooth(0.1f, -0.6f, folds) * (1 - 0.5f * ridge)), paint.height + 0.01f * folds + 0.01f * ridge};
}

}  // namespace

Field VestibularBulb() {
  return Sweep({{{0.12f, 86.5f, 4.65f}, 0.16f}, {{0.55f, 86.1f, 3.75f}, 0.24f, 0.26f}, {{0.95f, 85.95f, 2.8f}, 0.29f, 0.35f}, {{1.18f, 85.85f, 1.95f}, 0.31f, 0.36f}, {{1.18f, 85.8f, 1.2f}, 0.25f, 0.28f}, {{1.1f, 85.75f, 0.75f}, 0.12f, 0.15f}}, {.side = {0.9f, 0, -0.4f}});
}

namespace {

const Shapes shapes([](ShapeList& list) {
  list.Add("ovarium", 250, Ovary).Painted(OvaryPaint).Sharp(20);
  list.Add("tuba uterina", 680, [] { return UterineTube().Join(Fimbriae(), 0.4f); }).Detail(0.07f).Rooted(Womb, 0.2f).LitAs(TubeInLight).Painted(TubePaint).Sharp(18);
  list.Add("ligamentum latum uteri", 230, BroadLigament).Detail(0.1f).Painted(BroadLigamentPaint).Sharp(18);
  const auto aboveNeck = [](Vec p) { return p.y - 92.9f + 0.1f * (p.z + 2); };
  list.Add("corpus uteri", 480, [=] { return UpTo(Womb(), [=](Vec p) { return -aboveNeck(p); }, 0.05f); }).Detail(0.12f).LitAs(Womb);
  list.Add("cervix uteri", 320, [=] { return UpTo(Womb(), aboveNeck, 0.05f).Carve(Ellipsoid({0, 90.2f, -1.5f}, {0.28f, 0.4f, 0.1f}), 0.1f); }).LitAs(Womb);
  list.Add("vagina", 340, Vagina).Detail(0.11f).Painted(VaginaPaint).Sharp(14);
  AddDuct(list, "ligamentum teres uteri", 200, RoundLigament).Painted(FromWomb("ureter")).LitAs(Womb, 0.2f);
  list.Add("labium majus pudendi", 260, LabiumMajus).Single().Painted(LabiumMajusPaint).Sharp(16);
  list.Add("labium minus pudendi", 230, LabiumMinus).Detail(0.06f).Painted(LabiumMinusPaint).Sharp(24);
  list.Add("clitoris", 420, Clitoris).Detail(0.08f).Painted(ClitorisPaint).Sharp(16);
  list.Add("gl. mammaria", 800, Breast).Detail(0.13f).Painted(BreastPaint);
});

}  // namespace
}  // namespace sample
