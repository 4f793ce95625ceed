// Male genital organs.
#include "body/landmarks.h"
#include "body/organs/Laying.h"
#include "body/surface/Parts.h"
#include "body/surface/Skin.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
using namespace mark;

namespace {

// Out of the bladder through the prostate and the floor of the pelvis, forwards, and down in the spongy body.
const std::vector<Vec> Urethra = {{0, 89.4f, 1.4f}, {0, 86.9f, 1.0f}, {0, 85.6f, 2.0f}, {0, 85.7f, 3.8f}, {0, 86.35f, 5.4f}, {0, 86.5f, 6.8f}, {0, 85.9f, 7.75f}, {0, 84.2f, 8.2f}, {0, 82.3f, 8.2f}, {0, 80.35f, 8.4f}};

Vec OnBladder(Vec p, float lift) { return Onto(FieldOf("vesica urinaria"), p, lift); }

// From the tail of the epididymis, where it is still coiled, through the inguinal canal, over the iliac vessels and the
// ureter, and down behind the bladder into the prostate.
std::vector<Station> DuctusDeferens() {
  std::vector<Vec> way{{1.5f, 79.85f, 4.75f}};
  constexpr int Places = 20;
  for (int i = 0; i < Places; ++i) {
    const float turn = float(i) * 1.5707963f, out = (0.13f + 0.04f * std::sin(float(i) * 1.1f)) * Smooth(0, 3, float(i)) * Smooth(Places, Places - 7, float(i));
    way.push_back(Vec(0.8f, 80.1f + 0.16f * float(i) + 0.04f * std::sin(float(i) * 2.3f), 4.62f + 0.016f * float(i)) + out * Vec(0.8f * std::cos(turn), 0, std::sin(turn)));
  }
  std::vector<Vec> on{way.back(), {1.1f, 84.2f, 4.95f}, {1.35f, 85.6f, 5.3f}, {1.55f, 86.9f, 6.0f}, {1.65f, 88.5f, 6.65f}, {1.95f, 91.0f, 6.95f}, {3.1f, 92.6f, 6.6f}, {5.2f, 94.3f, 6.4f}, {6.0f, 95.5f, 6.1f}, DeepRing};
  const std::vector<Vec> across = LaidOver({FieldOf("a. iliaca externa"), FieldOf("v. iliaca externa"), FieldOf("m. psoas major")}, {{6.2f, 97.4f, 5.4f}, BehindEpigastric, {3.8f, 97.0f, 1.4f}}, {-0.6f, 0.5f, 0.6f}, 0.32f);
  on.insert(on.end(), across.begin(), across.end());
  on.insert(on.end(), {{4.2f, 95.5f, 0.2f}, {3.9f, 94.3f, -0.5f}, {3.1f, 93.3f, -0.6f}});
  for (const Vec p : {Vec(2.3f, 92.5f, -0.8f), Vec(1.5f, 91.7f, -1.2f), Vec(0.6f, 90.4f, -1.1f)}) on.push_back(OnBladder(p, 0.22f));
  on.push_back({0.3f, 89.25f, -1.0f});
  on = Eased(on);
  way.insert(way.end(), on.begin() + 1, on.end());
  std::vector<Station> stations;
  for (const Vec p : way) stations.push_back({p, 0.14f + 0.08f * (p.z < 0 ? Smooth(91.7f, 90.7f, p.y) * Smooth(89.4f, 90.1f, p.y) : 0)});  // behind the bladder it widens
  return stations;
}

// Where the seminal gland bulges, and below zero in the furrows between its folds.
float Lobes(Vec p) { return Noise(p / 0.5f + 0.3f * Noise(p / 0.6f, 5), 3); }

// One long tube, folded up to a bunch, on the bottom of the bladder and below the ureter.
Field SeminalGland() {
  const Field bag = Sweep({{{0.45f, 89.3f, -1.1f}, 0.22f}, {OnBladder({0.95f, 89.5f, -1.0f}, 0.42f), 0.42f}, {OnBladder({1.9f, 89.9f, -0.8f}, 0.5f), 0.6f}, {OnBladder({2.8f, 90.5f, -0.3f}, 0.45f), 0.5f}}, {.side = {0, 1, 0}, .ends = 0.8f});
  return bag.Ridged([](Vec p) { return 0.13f * Lobes(p); }, 0.13f);
}

Paint SeminalGlandPaint(Vec p, Vec, const FieldNode&) {
  const float fold = Smooth(-0.6f, 0.1f, Lobes(p)), fine = Clouds(p / 0.5f, 2, 7);
  return {glm::mix(Colour("C4926F"), glm::mix(Colour("E0BD98"), Colour("D3A57F"), std::clamp(0.5f + fine, 0.f, 1.f)), fold), 0.05f * fold};
}

// Its root lies on the branch of the hip bone; below the pubic joint the two come together, and run on side by side.
Field CavernousBody() {
  const auto onBone = [](Vec p, float half) { return Station{Onto(FieldOf("os coxae"), p, 0.7f * half), half}; };
  const Field body = Sweep({onBone({3.9f, 85.9f, -0.6f}, 0.1f), onBone({3.3f, 86.15f, 0.5f}, 0.22f), onBone({2.55f, 86.35f, 1.7f}, 0.33f), {{1.6f, 86.2f, 3.1f}, 0.44f}, {{0.52f, 87.0f, 5.2f}, 0.5f}, {{0.46f, 87.15f, 6.9f}, 0.52f}, {{0.45f, 86.4f, 8.45f}, 0.55f}, {{0.45f, 84.3f, 9.0f}, 0.55f}, {{0.4f, 82.8f, 8.85f}, 0.46f}, {{0.34f, 82.0f, 8.72f}, 0.36f}});
  return body.Keep(HalfSpace({0.01f, 0, 0}, {-1, 0, 0}), 0.05f).Carve(FieldOf("os coxae").Grown(0.01f));
}

// In a tough white coat, whose fibres run along it.
Paint CavernousPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = Coated(Colour("D9AFA2"), Colour("B57F77"), 0.2f);
  const Paint paint = coat(p, normal, body);
  const float fibres = Streaks(p, body.GrainAt(p), 0.16f, 12);
  return {glm::mix(paint.colour, Colour("EAD6CB"), 0.35f + 0.3f * fibres), paint.height + 0.008f * fibres};
}

Paint ScrotumPaint(Vec p, Vec, const FieldNode&) {
  const float folds = ScrotalFolds(p), soft = Clouds(p / 0.9f, 2, 3);
  const Vec skin = glm::mix(Colour("CE9A86"), Colour("BD8472"), std::clamp(0.5f + soft, 0.f, 1.f));
  return {glm::mix(skin, Colour("985F52"), 0.4f * Smooth(0, -0.6f, folds)), 0.02f * folds};
}

const Shapes shapes([](ShapeList& list) {
  AddDuct(list, "urethra masculina", 260, [] { return Urethra; }, 0.3f, 0.22f);
  // A chestnut whose tip points down, with a furrow behind.
  list.Add("prostata", 400, [] {
    const Field chestnut = Ellipsoid({0, 88.35f, 0.15f}, {2.05f, 1.4f, 1.8f}, {-10, 0, 0}).Join(Ellipsoid({0, 87.3f, 0.5f}, {1.05f, 1.05f, 0.95f}), 1.0f);
    return chestnut.Carve(Capsule({0, 90.0f, -2.05f}, {0, 86.8f, -1.75f}, 0.32f), 0.6f).Carve(FieldOf("vesica urinaria").Join(FieldOf("rectum")).Grown(0.03f), 0.15f);
  });
  list.Add("gl. vesiculosa", 320, SeminalGland).Painted(SeminalGlandPaint).Sharp(18);
  static const Painter duct = Coated(Colour("E4CFBB"), Colour("CDB097"), 0.15f);
  list.Add("ductus deferens", 560, [] { return Sweep(DuctusDeferens()); }).Detail(0.1f).Painted(duct);
  list.Add("ductus deferens_CLONED", 560, [] {
    std::vector<Station> way = DuctusDeferens();
    for (Station& s : way) s.at = Mirror(WithRightTestis(s.at));
    return Sweep(way);
  }).Detail(0.1f).Painted(duct);
  list.Add("testis", 280, [] { return Ellipsoid({1.6f, 81.5f, 6.0f}, {1.25f, 2.1f, 1.5f}, {14, 0, 0}); });
  list.AddMovedRight("testis", RightTestis);
  // Its head sits on the testis like a cap; behind, its body runs down to the tail, where the duct begins.
  list.Add("epididymis", 220, [] { return Sweep({{{1.6f, 83.6f, 6.35f}, 0.24f, 0.2f}, {{1.56f, 83.72f, 5.85f}, 0.46f, 0.36f}, {{1.56f, 83.3f, 5.15f}, 0.42f, 0.32f}, {{1.58f, 82.5f, 4.65f}, 0.28f, 0.24f}, {{1.6f, 81.4f, 4.42f}, 0.22f, 0.2f}, {{1.6f, 80.3f, 4.5f}, 0.25f, 0.22f}, {{1.58f, 79.65f, 4.8f}, 0.27f, 0.23f}}).Carve(FieldOf("testis").Grown(0.01f), 0.05f); });
  list.AddMovedRight("epididymis", RightTestis);
  // The sac under the skin: without the stalk that leads up to the groin.
  list.Add("scrotum", 620, [] { return ScrotumForm().Grown(-0.13f).Keep(HalfSpace({0, 85.6f, 5}, {0, 1, -0.3f}), 1.6f).Carve(BodyForm().Grown(-0.4f), 0.3f); }).Detail(0.12f).Painted(ScrotumPaint).Sharp(18);
  list.Add("corpus cavernosum penis", 360, CavernousBody).Painted(CavernousPaint).Sharp(16);
  list.Add("corpus spongiosum penis", 340, [] { return Sweep({{{0, 85.5f, 0.2f}, 0.8f, 0.7f}, {{0, 85.5f, 1.4f}, 0.88f, 0.76f}, {{0, 85.6f, 2.8f}, 0.68f, 0.6f}, {{0, 86.2f, 4.9f}, 0.44f}, {{0, 86.5f, 6.8f}, 0.42f}, {{0, 85.95f, 7.75f}, 0.42f}, {{0, 84.2f, 8.22f}, 0.42f}, {{0, 81.9f, 8.15f}, 0.44f}}); }).Painted(Coated(Colour("BC7C73"), Colour("9F5D58"), 0.25f)).Sharp(16);
  list.Add("glans penis", 340, [] { return GlansForm().Grown(-0.08f); }).Detail(0.1f).Painted(Coated(Colour("CC877D"), Colour("B26C67"), 0.15f)).Sharp(16);
});

}  // namespace
}  // namespace sample
