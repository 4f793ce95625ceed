// Brainstem, cerebellum and the fourth ventricle between them.
#include "body/brain/Brain.h"
#include "body/landmarks.h"
#include "body/organs/Divided.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// Where the brainstem is cut from the rest: its legs on their way up, and on each side the stalks of the cerebellum.
constexpr Vec PeduncleCut{1.72f, 166.4f, -0.1f}, StalkCut{1.95f, 162.45f, -2.65f};
const Vec PeduncleWay = glm::normalize(Vec(0.55f, 0.8f, 0.2f)), StalkWay = glm::normalize(Vec(0.66f, 0, -0.75f));

// Two stout legs in front with a pit between them, and four low hills on the back.
Field Midbrain() {
  const Field core = Sweep({{{0, 166.0f, -1.55f}, 1.25f, 0.75f}, {{0, 165.0f, -1.6f}, 1.1f, 0.85f}, {{0, 163.8f, -1.6f}, 1.0f, 0.85f}}, {.ends = 0.5f});
  // They fan out below the thalamus, on their way to the cortex, and are cut there.
  const Field peduncle = Sweep({{{2.2f, 167.2f, 0.2f}, 0.24f, 1.0f}, {{1.9f, 166.7f, 0.05f}, 0.32f, 0.92f}, {{1.6f, 166.2f, -0.18f}, 0.42f, 0.78f}, {{1.26f, 165.6f, -0.5f}, 0.54f, 0.62f}, {{0.92f, 164.85f, -0.78f}, 0.58f, 0.54f}, {{0.62f, 163.8f, -0.95f}, 0.55f, 0.5f}}, {.ends = 0.5f})
                             .Keep(HalfSpace(PeduncleCut, PeduncleWay), 0.05f);
  const Field hills = Ellipsoid({0.46f, 165.75f, -2.3f}, {0.5f, 0.42f, 0.36f}).Join(Ellipsoid({0.44f, 164.95f, -2.35f}, {0.44f, 0.38f, 0.36f}), 0.1f);
  const Field pit = Sweep({{{0, 163.75f, -0.35f}, 0.1f, 0.3f}, {{0, 164.3f, -0.4f}, 0.3f, 0.5f}, {{0, 165.0f, -0.3f}, 0.48f, 0.6f}, {{0, 166.0f, -0.1f}, 0.7f, 0.6f}});
  return core.Join(peduncle.Symmetric(0.1f), 0.5f).Carve(pit, 0.2f).Join(hills.Symmetric(0.06f), 0.3f);
}

// The fibres across the pons draw together on both sides, into the middle peduncles of the cerebellum.
float PontineBand(Vec p) {
  const float side = std::abs(p.x), up = (p.y - 162.72f + 0.06f * side * side) / Mix(1, 0.52f, Smooth(0.3f, 2.3f, side));
  return 0.5f + 0.5f * std::sin(up * 24 + 2.2f * Noise({p.x / 1.3f, up / 0.5f, 0}, 4));
}
float BasilarGroove(Vec p) { return std::exp(-p.x * p.x / 0.045f) * Smooth(-1.6f, -0.8f, p.z); }

// The back of both is greyer above, with the hills.
Vec WithGreyHills(Vec white, Vec p, Vec normal) { return glm::mix(white, Colour("D3B3A2"), 0.6f * Smooth(0, -0.6f, normal.z) * Smooth(-1.9f, -2.2f, p.z) * Smooth(163.2f, 164.6f, p.y)); }

// Between the legs of the midbrain it is grey, where vessels pierce it.
float BetweenLegs(Vec p) { return std::exp(-std::pow(p.x / Mix(0.1f, 0.5f, Smooth(163.6f, 165.6f, p.y)), 2.f)) * Smooth(-1.4f, -1.0f, p.z); }

// Fibres come down through the legs.
Paint MidbrainPaint(Vec p, Vec normal, const FieldNode&) {
  const float fine = Noise(p / Vec(0.07f, 1.6f, 0.07f), 76), coarse = Noise(p / Vec(0.25f, 2.5f, 0.25f), 77), behind = Smooth(0, -0.6f, normal.z) * Smooth(-1.9f, -2.2f, p.z);
  const Vec white = glm::mix(Colour("F3E5D3"), Colour("D2B8A2"), std::clamp(0.3f + 0.25f * fine + 0.2f * coarse, 0.f, 1.f));
  return {WithGreyHills(glm::mix(white, Colour("A98372"), 0.75f * BetweenLegs(p)), p, normal), (1 - behind) * (-0.006f * fine - 0.015f * coarse)};
}

constexpr float TentSide = 1;
// A tent: its floor is a rhomb on the brainstem, its ridge reaches into the cerebellum, and a pocket on each side leads
// round the brainstem.
Field FourthVentricle() {
  const auto tent = [](float angle, float) {
    const float back = std::max(std::sin(angle) * TentSide, 0.f), corner = std::sin(2 * angle);
    return 1 - 0.3f * corner * corner * back;
  };
  const Field room = Sweep({{{0, 164.12f, -2.34f}, 0.11f, 0.11f}, {{0, 163.84f, -2.54f}, 0.17f, 0.14f}, {{0, 163.4f, -2.86f}, 0.36f, 0.24f}, {{0, 162.95f, -3.12f}, 0.66f, 0.46f}, {{0, 162.5f, -3.25f}, 0.92f, 0.64f}, {{0, 162.05f, -3.14f}, 0.86f, 0.48f}, {{0, 161.55f, -2.98f}, 0.5f, 0.26f}, {{0, 161.1f, -2.88f}, 0.2f, 0.13f}, {{0, 160.85f, -2.84f}, 0.1f, 0.08f}}, {.profile = tent});
  const Field pocket = Sweep({{{0.6f, 162.1f, -3.12f}, 0.3f, 0.24f}, {{1.05f, 161.78f, -3.06f}, 0.24f, 0.2f}, {{1.28f, 161.66f, -2.94f}, 0.18f, 0.15f}}, {.side = {0, 1, 0}});
  return room.Join(pocket.Symmetric(), 0.3f);
}

// In front a broad belly. Behind, two strands come down from the midbrain and part beside the floor of the fourth ventricle.
Field Pons() {
  const Field yoke = Sweep({{{-0.3f, 162.8f, -1.4f}, 1.2f, 1.02f}, {{0.3f, 162.8f, -1.4f}, 1.2f, 1.02f}, {{0.95f, 162.75f, -1.6f}, 1.0f, 0.9f}, {{1.5f, 162.64f, -2.0f}, 0.77f, 0.72f}, {{1.95f, 162.52f, -2.55f}, 0.64f, 0.6f}, {{2.35f, 162.4f, -3.2f}, 0.62f, 0.56f}}, {.side = {0, 1, 0}});
  const Field cushion = Ellipsoid({0.62f, 162.72f, -1.1f}, {0.72f, 0.96f, 0.78f});
  const Field back = Sweep({{{0, 163.9f, -1.8f}, 0.95f, 0.8f}, {{0, 162.5f, -1.9f}, 1.2f, 0.83f}, {{0, 161.85f, -1.72f}, 1.05f, 0.79f}}, {.ends = 0.2f});
  const Field strand = Sweep({{{0.45f, 164.2f, -2.25f}, 0.24f}, {{0.85f, 163.5f, -2.52f}, 0.28f}, {{1.3f, 162.9f, -2.75f}, 0.32f}, {{1.9f, 162.6f, -3.3f}, 0.34f}});
  const Field fromBelow = Sweep({{{0.8f, 161.25f, -2.36f}, 0.22f}, {{1.0f, 161.75f, -2.42f}, 0.28f}, {{1.35f, 162.2f, -2.75f}, 0.34f}, {{1.8f, 162.4f, -3.3f}, 0.36f}});  // out of the medulla oblongata
  const Field open = FourthVentricle().Grown(0.04f).Keep(HalfSpace({0, 163.7f, 0}, {0, 1, 0}), 0.15f);  // above it, the tip lies within, as the aqueduct does
  return yoke.Join(cushion, 0.4f).Symmetric(0.1f).Join(back, 0.2f).Join(strand.Join(fromBelow, 0.15f).Symmetric(), 0.2f).Keep(HalfSpace(StalkCut, StalkWay).Symmetric(), 0.05f).Carve(open, 0.1f).Carve(Capsule({0, 164.2f, 0.05f}, {0, 161.4f, 0.0f}, 0.22f), 0.25f)
      .Ridged([](Vec p) { return 0.008f * (PontineBand(p) - 0.5f) * (1 - BasilarGroove(p)) * Smooth(-3.0f, -1.8f, p.z); }, 0.02f);
}

// The midbrain and the pons go over into each other.
const Field& MidbrainAndPons() {
  static const Field both = Midbrain().Join(Pons(), 0.2f);
  return both;
}
// Grows from the groove between the two into the pons.
float IntoPons(Vec p) {
  static const Field midbrain = Midbrain(), pons = Pons();
  return 0.5f * (midbrain(p) - pons(p));
}

Paint PonsPaint(Vec p, Vec normal, const FieldNode&) {
  const float fine = 0.5f + 0.5f * Noise({p.x / 1.8f, (p.y - 162.72f + 0.06f * p.x * p.x) / Mix(0.11f, 0.06f, Smooth(0.3f, 2.3f, std::abs(p.x))), p.z / 1.8f}, 7), before = Smooth(-2.6f, -1.9f, p.z);
  const float dark = std::clamp(before * (0.22f * Smooth(0.5f, 0, PontineBand(p)) + 0.35f * fine) + 0.45f * BasilarGroove(p), 0.f, 0.95f);
  return {WithGreyHills(glm::mix(Colour("F3E5D3"), Colour("BD9A84"), std::max(dark, 0.15f * (1 - before))), p, normal), before * (0.015f * (1 - fine) + 0.01f * PontineBand(p))};
}

// The fissures of the cerebellum run from side to side in bows that open to the front, all around the place where its stalks enter, and draw together
// there. The large ones are formed, the leaves between them, finer than one can count, are only painted.
constexpr float Worm = 0.62f;  // half the width of the vermis
// Above, it goes over into the hemispheres without a border.
float Parted(Vec p) { return Mix(0.15f, 1, Smooth(164.0f, 162.9f, p.y)); }
// On the lower face each hemisphere has bows of its own.
float BowCentre(Vec p) { return 1.5f * Smooth(162.8f, 161.6f, p.y) * Smooth(0.2f, 1.2f, std::abs(p.x)); }
Vec2 FromStalks(Vec p) {
  constexpr float Bow = 2.6f, Before = -1.3f;
  return {std::hypot(std::abs(p.x) - BowCentre(p), p.z - Before) - Bow, p.y - 162.4f};
}
// How far along the outline of a lengthwise cut, in centimetres from the rear: upwards the sum is positive. So the leaves are equally wide everywhere.
float AlongOutline(Vec2 from) {
  constexpr float Rear = 3.4f, Height = 1.9f;
  constexpr int Steps = 256;
  static const std::vector<float> sums = [] {
    std::vector<float> all{0};
    for (int i = 0; i < Steps; ++i) {
      const float turn = 3.14159265f * (float(i) + 0.5f) / Steps;
      all.push_back(all.back() + Rear * Height / std::hypot(Height * std::cos(turn), Rear * std::sin(turn)) * 3.14159265f / Steps);
    }
    return all;
  }();
  const float turn = std::atan2(from.y, from.x), at = std::min(std::abs(turn) / 3.14159265f * Steps, Steps - 0.01f);
  return std::copysign(Mix(sums[size_t(at)], sums[size_t(at) + 1], at - std::floor(at)), turn);
}
float Along(Vec p) { return AlongOutline(FromStalks(p)) + 0.12f * Noise(p / 1.5f, 3) + 0.25f * Parted(p) * Smooth(Worm + 0.1f, Worm - 0.1f, std::abs(p.x)); }
// The lobules, from fissure to fissure in whole numbers.
constexpr float LobuleWidth = 0.8f;
float Lobule(Vec p) { return Along(p) / LobuleWidth + 0.12f * Noise(p / 1.5f, 6); }
float Lobules(Vec p) { return 0.5f - 0.5f * std::cos(Lobule(p) * 2 * 3.14159f); }
// The tonsils, which hang beside the medulla oblongata: their form, and how far a place on the lower face is from their middle, 1 at their border.
constexpr Vec TonsilCentre{1.0f, 161.35f, -3.7f}, TonsilRadii{0.62f, 0.85f, 1.0f};
Field Tonsil() { return Ellipsoid(TonsilCentre, TonsilRadii, {0, 12, 0}); }
float FromTonsil(Vec p) {
  const Vec from = (Vec(std::abs(p.x), p.y, p.z) - TonsilCentre) / TonsilRadii;
  return p.y < TonsilCentre.y + 0.3f ? std::hypot(from.x, from.z) : 9;
}
float Leaves(Vec p) {
  constexpr float Width = 0.1f;
  if (FromTonsil(p) < 1) return std::sqrt(0.5f + 0.5f * std::sin((std::abs(p.x) - 0.25f * (p.z - TonsilCentre.z) * (p.z - TonsilCentre.z) + 0.05f * Noise(p / 0.5f, 16)) * 2 * 3.14159f / Width));  // lengthwise
  // In each lobule they have a slant of their own, and here and there two become one.
  const float slant = 0.16f * std::sin(2.4f * std::floor(Lobule(p))) * (std::abs(p.x) - 2.2f);
  return Mix(0.75f, std::sqrt(0.5f + 0.5f * std::sin((Along(p) + slant) * 2 * 3.14159f / Width + 1.2f * Noise(p / 0.8f, 14))), Smooth(0.4f, 1.2f, glm::length(FromStalks(p))));
}
// The deepest one lies between its upper and its lower face, a soft one on each side of the vermis.
float Fissures(Vec p) {
  const Vec2 from = FromStalks(p);
  const float side = std::abs(p.x);
  const float beside = 0.05f * Parted(p) * std::exp(-std::pow((side - Worm) / 0.12f, 2.f));
  const float between = 0.08f * std::pow(1 - Lobules(p), 14.f) * Smooth(0.6f, 1.6f, glm::length(from));
  const float level = 0.07f * std::exp(-std::pow(from.y / 0.12f, 2.f)) * Smooth(1, 2, side) * Smooth(0, 1, from.x);
  const float tonsil = FromTonsil(p), around = 0.1f * std::exp(-std::pow((tonsil - 1) / 0.12f, 2.f));
  return std::max(beside + std::max(between, level) * Smooth(0.9f, 1.1f, tonsil), around);
}

const Field& Cerebellum() {
  static const Field whole = [] {
    const Field half = Ellipsoid({2.6f, 162.3f, -4.8f}, {3.05f, 2.7f, 3.1f}, {0, -8, -6}).Join(Ellipsoid({1.0f, 162.8f, -5.0f}, {1.8f, 2.7f, 2.8f}), 0.8f).Join(Ellipsoid({0, 164.6f, -4.9f}, {1.5f, 1.9f, 1.6f}), 0.6f);
    // Behind and below, a deep valley parts the hemispheres. The vermis lies on its ground.
    const Field valley = Sweep({{{0, 160.0f, -3.2f}, 0.75f, 0.9f}, {{0, 160.3f, -4.8f}, 0.8f, 1.0f}, {{0, 160.9f, -6.4f}, 0.8f, 1.0f}, {{0, 162.2f, -7.9f}, 0.75f, 1.0f}, {{0, 163.8f, -8.3f}, 0.6f, 0.8f}});
    const Field worm = Sweep({{{0, 161.75f, -4.0f}, 0.36f, 0.45f}, {{0, 161.85f, -4.4f}, 0.4f, 0.5f}, {{0, 162.0f, -4.9f}, 0.44f, 0.5f}, {{0, 162.4f, -5.8f}, 0.46f, 0.5f}, {{0, 163.1f, -6.3f}, 0.42f, 0.5f}, {{0, 163.8f, -6.1f}, 0.4f, 0.5f}});
    const Field sinus = FieldOf("sinus transversus").Join(FieldOf("sinus sigmoideus")).Symmetric();
    const Field besideSinus = sinus.Join(sinus.Moved({0, 0.3f, 0}), 0.2f).Join(sinus.Moved({0, 0.6f, -0.1f}), 0.2f);  // they run along its upper border
    // From there its roof rises to the middle.
    const Field roof = Formula([](Vec p) { return 0.7f * (p.y - 163.7f - 0.75f * (4.8f - std::hypot(p.x, p.z + 2.6f)) - 1.1f * std::exp(-p.x * p.x / 0.9f)); }, {{-8, 155, -10}, {8, 170, 0}});
    const Field room = UnderTent().Grown(-0.06f).Keep(roof, 0.8f).Keep(BrainRoom().Grown(-0.17f), 1);  // arteries run between it and the bone
    const Field smooth = half.Symmetric().Keep(room, 0.8f).Carve(valley, 0.7f).Join(worm.Join(Tonsil().Symmetric(), 0.12f).Keep(BrainRoom().Grown(-0.08f), 0.2f), 0.12f)
                             .Carve(Ellipsoid({0, 162.3f, -1.6f}, {1.75f, 3.4f, 1.75f}), 0.3f).Carve(FourthVentricle().Grown(0.05f), 0.1f).Carve(besideSinus.Grown(0.08f), 0.9f);
    return smooth.Cached(0.15f, Grid::Smooth)
        .Ridged([](Vec p) { return -Fissures(p); }, 0.29f);
  }();
  return whole;
}

// Where it is cut lengthwise, white branches run out of its marrow into the lobules, and twigs into their leaves.
float TreeOfLife(Vec p, float deep) {
  const Vec at = p + 0.12f * Vec(0, Noise(p / 0.5f, 8), Noise(p / 0.5f, 9));
  const float out = glm::length(FromStalks(at)), beside = std::acos(std::clamp(2 * Lobules(at) - 1, -1.f, 1.f)) / (2 * 3.14159f) * LobuleWidth * std::min(out / 2, 1.f);
  const float branch = Smooth(0.03f, -0.03f, beside - Mix(0.05f, 0.24f, Smooth(0.1f, 1.8f, deep))) * Smooth(0.1f, 0.2f, deep);
  const float twig = 0.75f * Smooth(0.75f, 0.95f, Leaves(p)) * Smooth(0.12f, 0.2f, deep) * Smooth(0.6f, 0.35f, deep);
  return std::max({branch, twig, Smooth(0.75f, 0.55f, out + 0.3f * Noise(p / 0.45f, 10))});
}

Paint CerebellumPaint(Vec p, Vec normal, const FieldNode&) {
  const float leaf = Leaves(p), groove = 0.5f * (1 - leaf) * (0.8f + 0.3f * Noise(p / 0.5f, 15)) + 7 * Fissures(p);
  const Vec grey = glm::mix(Colour("E9C6B4"), Colour("DBB1A0"), 0.5f + 0.6f * Clouds(p / 0.9f, 2, 4)), outside = glm::mix(grey, Colour("7C4A42"), std::clamp(groove, 0.f, 0.85f));
  const float cut = Smooth(0.85f, 0.95f, std::abs(normal.x)) * Smooth(0.3f, 0.2f, std::abs(std::abs(p.x) - Worm)), deep = cut > 0 ? -Cerebellum()(p) : 0;
  const float inside = cut * Smooth(0.06f, 0.12f, deep);
  return {glm::mix(outside, glm::mix(grey, Colour("F1E2D0"), inside > 0 ? TreeOfLife(p, deep) : 0), inside), 0.022f * leaf * (1 - inside)};
}

const Shapes shapes([](ShapeList& list) {
  list.Add("mesencephalon", 500, [] { return UpTo(MidbrainAndPons(), IntoPons, 0.05f); }).LitAs(MidbrainAndPons, 0.1f).Sharp(26).Painted(MidbrainPaint);
  list.Add("pons", 960, [] { return MidbrainAndPons().Keep(Formula([](Vec p) { return -IntoPons(p); }, Pons().Node()->Bounds())); }).LitAs(MidbrainAndPons, 0.1f).Sharp(26).Painted(PonsPaint);
  list.Add("medulla oblongata", 600, [] { return MedullaAndCord().Keep(HalfSpace({0, UpperEndOfCord - 0.06f, 0}, {0, -1, 0}), 0.08f); }).LitAs(MedullaAndCord).Detail(0.1f).Painted(StrandPaint);
  list.Add("ventriculus quartus", 360, FourthVentricle);
  list.Add("hemispherium cerebelli", 1280, [] { return UpTo(Cerebellum(), [](Vec p) { return Worm - 0.05f - p.x; }, 0.05f); }).LitAs(Cerebellum, 0.1f).Sharp(58, 1024 * 1024).Painted(CerebellumPaint);
  list.Add("vermis cerebelli", 600, [] { return Cerebellum().Keep(Formula([](Vec p) { return std::abs(p.x) - Worm; }, Cerebellum().Node()->Bounds())); }).LitAs(Cerebellum, 0.1f).Sharp(44, 1024 * 512).Painted(CerebellumPaint);
});

}  // namespace

// Pyramids and olives in front; behind, two pairs of strands that end in swellings below the fourth ventricle.
Field Medulla() {
  const Field core = Sweep({{{0, 161.8f, -1.7f}, 1.05f, 0.8f}, {{0, 160.6f, -1.93f}, 0.95f, 0.75f}, {{0, 159.5f, -2.11f}, 0.72f, 0.62f}, {{0, 158.6f, -2.24f}, 0.61f, 0.51f}, {CordMiddle(0.6f), 0.53f, 0.42f}}, {.ends = 0.2f});  // it ends within the cord
  const Field pyramid = Capsule({0.3f, 161.6f, -1.0f}, {0.2f, 159.6f, -1.61f}, 0.26f, 0.16f), olive = Ellipsoid({0.72f, 160.92f, -1.42f}, {0.29f, 0.72f, 0.28f}, {10, 0, 4});
  // The strands behind part below the fourth ventricle and go on beside it, into the cerebellum.
  const Field inner = Sweep({{{0.13f, 158.3f, -2.56f}, 0.08f}, {{0.17f, 159.6f, -2.54f}, 0.15f}, {{0.22f, 160.35f, -2.62f}, 0.19f}, {{0.42f, 160.9f, -2.5f}, 0.12f}});
  const Field outer = Sweep({{{0.38f, 158.3f, -2.46f}, 0.08f}, {{0.5f, 159.6f, -2.38f}, 0.17f}, {{0.62f, 160.6f, -2.42f}, 0.24f}, {{0.86f, 161.4f, -2.36f}, 0.27f}, {{1.1f, 162.1f, -2.4f}, 0.26f}});
  const Field strands = inner.Join(outer, 0.03f);
  return core.Join(pyramid.Symmetric(), 0.12f).Join(olive.Symmetric(), 0.1f).Carve(Ellipsoid({0, 161.7f, -2.75f}, {0.62f, 1.1f, 0.32f}), 0.15f).Join(strands.Symmetric(), 0.08f).Carve(Capsule({0, 161.7f, -0.72f}, {0, 158.6f, -1.61f}, 0.1f, 0.02f), 0.1f);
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
