// Muscles of the perineum: around the anal canal, on the roots of the outer genitals, and between the branches of the hip bones.
#include "body/landmarks.h"
#include "body/muscles/Muscle.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// Where most of them meet, between the anal canal and the organs in front of it.
const Vec PerinealBody{0, 86.7f, -2.2f};

Vec OnHip(Vec p, float lift) { return Onto(FieldOf("os coxae"), p, lift); }

// A layer of flesh on an organ, as thick as told.
Field Coat(const Field& organ, std::function<float(Vec)> thickness, float thickest) {
  return organ.Ridged(std::move(thickness), thickest).Carve(organ.Grown(0.01f));
}

// As the fibres of the external sphincter run: around the canal, to a point in front and behind.
Field Rings() {
  constexpr int Points = 20;
  constexpr float Tilt = 22;
  std::vector<Station> ring;
  for (int i = 0; i <= Points + 1; ++i) {  // the ends overlap
    const float a = float(i) * 6.2831853f / Points, x = std::sin(a), z = std::cos(a);
    ring.push_back({{1.12f * x * std::pow(std::abs(x), 0.25f), 87.05f - 0.3f * z, -4.55f + 1.42f * z}, Mix(1.1f, 0.85f, z * z), Mix(0.36f, 0.26f, z * z), Tilt});
  }
  return Sweep(ring, {.side = {0, 1, 0}});
}

// Three rings, one below the other. The middle one is drawn out to the perineal body in front and to the coccyx behind.
Field ExternalSphincter() {
  const Field sleeve = Sweep({{{0, 87.15f, -4.42f}, 1.22f, 1.2f}, {{0, 86.97f, -4.46f}, 1.2f, 1.2f}, {{0, 86.75f, -4.55f}, 1.06f, 1.1f}, {{0, 86.35f, -4.68f}, 0.88f, 0.92f}}, {.ends = 0.15f});
  const Field front = Sweep({{{0, 86.9f, -3.65f}, 0.85f, 0.6f}, {{0, 86.85f, -2.95f}, 0.6f, 0.38f}, {PerinealBody, 0.34f, 0.2f}}, {.side = {1, 0, 0}});
  const Field ligament = Sweep({{{0, 87.0f, -5.55f}, 0.5f, 0.12f}, {{0, 87.8f, -6.15f}, 0.55f, 0.14f}, {{0, 89.0f, -6.5f}, 0.5f, 0.16f}, {CoccyxTip + Vec(0, 0.1f, -0.1f), 0.36f, 0.2f}}, {.side = {1, 0, 0}});  // a flat band to the coccyx
  const auto furrows = [](Vec p) {
    const float height = p.y + 0.2f * (p.z + 4.8f), aside = std::hypot(p.x, p.z + 4.8f);
    const auto furrow = [&](float at) { return std::exp(-std::pow((height - at) / 0.13f, 2.f)); };
    return -0.04f * (furrow(87.4f) + furrow(86.6f)) * Smooth(2.2f, 1.7f, aside);
  };
  return sleeve.Ridged(furrows, 0.1f).Join(front, 0.5f).Join(ligament, 0.4f).Carve(FieldOf("canalis analis").Grown(-0.05f).Join(Capsule({0, 88.8f, -4.0f}, {0, 87.2f, -4.42f}, 1.45f, 0.95f), 0.3f), 0.08f).Keep(HalfSpace({0, 86.3f, -4.7f}, {0, -1, -0.45f}), 0.15f);  // where the rectum ends
}

// Seen from below, its rings lie one around the other.
Paint SphincterPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter round = WithFibres(Rings, LongMusclePainter([](Vec q) { return 4 * std::min({-5.8f - q.z, q.y - 87.1f, 0.36f - std::abs(q.x)}); }, 0));
  const Paint paint = round(p, normal, body);
  const float out = std::hypot(p.x, p.z + 5.2f), below = Smooth(86.85f, 86.2f, p.y), ring = out + 0.6f * p.y;
  const float rings = Noise({0.7f * p.x / out, ring / 0.13f, 0.7f * (p.z + 5.2f) / out}, 21) + 0.5f * Noise({1.4f * p.x / out, ring / 0.06f, 1.4f * (p.z + 5.2f) / out}, 22);
  const float shade = Mix(1, 0.62f, Smooth(-0.1f, 0.5f, normal.z));  // its front looks into the cleft between the thighs
  return {shade * glm::mix(paint.colour, rings > 0 ? Colour("5A1B16") : Colour("D08A76"), 0.45f * below * std::min(std::abs(rings), 1.f)), paint.height - 0.02f * rings * below};
}

// Around the bulb its fibres rise from the seam below, forwards and to both sides.
Field AroundBulb() {
  std::vector<std::vector<Vec>> rows;
  for (const float z : {-2.4f, -1.4f, -0.4f, 0.6f, 1.6f, 2.6f, 3.6f, 4.6f}) {
    const float wide = Mix(1.05f, 0.6f, Smooth(0.5f, 4.5f, z)), middle = 85.6f + 0.2f * std::max(z - 2.0f, 0.f);
    rows.push_back({{0, middle - wide, z}, {0.75f * wide, middle - 0.7f * wide, z + 0.5f}, {wide, middle, z + 1.0f}, {0.8f * wide, middle + 0.6f * wide, z + 1.4f}});
  }
  const Field half = Sheet(rows, {.thickness = 0.4f});
  return half.Join(half.Mirrored());
}

// In the woman one lies on each side, a flat band around the outer side of the vestibule's bulb.
Field BesideVestibule() {
  const std::vector<std::vector<Vec>> rows = {
      {PerinealBody + Vec(0.15f, 0.15f, 0.1f), {1.15f, 86.55f, -0.5f}, {1.6f, 86.4f, 1.3f}, {1.4f, 86.65f, 2.7f}, {1.05f, 86.9f, 3.8f}},
      {PerinealBody + Vec(0.12f, 0, 0), {1.17f, 86.28f, -0.5f}, {1.66f, 86.15f, 1.3f}, {1.47f, 86.4f, 2.7f}, {1.1f, 86.75f, 3.85f}},
      {PerinealBody + Vec(0.1f, -0.15f, 0), {1.1f, 86.1f, -0.4f}, {1.55f, 86.0f, 1.3f}, {1.42f, 86.2f, 2.7f}, {1.05f, 86.6f, 3.85f}}};
  Field band = Sheet(rows, {.thickness = 0.24f, .edge = 0.5f});
  for (const char* id : {"clitoris", "vagina", "labium minus pudendi"}) band = band.Carve(FieldOf(id).Grown(0.02f), 0.05f);
  return band;
}

// A plate between the branches of the hip bones, which leaves the middle to urethra and vagina.
Field DeepTransverse() {
  constexpr float Thick = 0.36f, Front = 0.6f;  // thickest behind; the share of it that is left in front
  const std::vector<std::vector<Vec>> rows = {{OnHip({4.2f, 86.35f, -0.8f}, 0), {2.6f, 86.6f, -1.6f}, {0.05f, 86.85f, -1.9f}}, {OnHip({3.8f, 86.4f, 0.2f}, 0), {2.7f, 86.5f, -0.2f}, {1.4f, 86.7f, -0.5f}}, {OnHip({3.0f, 86.8f, 1.5f}, 0), {2.3f, 86.65f, 1.2f}, {1.45f, 86.5f, 1.0f}}, {OnHip({2.1f, 87.2f, 2.8f}, 0), {1.65f, 87.1f, 2.6f}, {1.25f, 87.0f, 2.4f}}};
  Field plate = Sheet(Finer(rows, 0.6f), {.thickness = Thick, .profile = [](float, float across) { return Mix(1, Front, Smooth(0, 0.5f, across)); }});
  for (const char* id : {"corpus cavernosum penis", "corpus spongiosum penis", "clitoris", "vagina"}) plate = plate.Carve(FieldOf(id).Grown(0.03f), 0.05f);
  return plate;
}

// The fascia of the perineum covers them: deep between the thighs they are dim, and their flesh only shines through.
Painter Veiled(Painter own) {
  constexpr float Share = 0.7f;
  return [own = std::move(own)](Vec p, Vec normal, const FieldNode& body) {
    static const Vec fascia = Colour("8E5B4E");
    const Paint flesh = own(p, normal, body);
    return Paint{glm::mix(flesh.colour, fascia, Share), (1 - Share) * flesh.height};
  };
}

Field HipBone() { return FieldOf("os coxae"); }

// A slender belly around the root of the erectile body, which begins behind it on the branch of the hip bone.
Field OnRoot() {
  const Field& root = FieldOf("corpus cavernosum penis");
  const Field tail = Sweep({{OnHip({4.25f, 86.0f, -1.2f}, 0), 0.2f, 0.06f}, {OnHip({3.95f, 86.0f, -0.5f}, 0.03f), 0.28f, 0.1f}, {OnHip({3.5f, 86.1f, 0.3f}, 0.06f), 0.3f, 0.14f}}, {.side = {0.3f, 0.9f, 0}});
  return Coat(root, [](Vec p) { return Mix(0.1f, -0.05f, Smooth(2.1f, 2.8f, p.z)); }, 0.1f).Join(tail, 0.15f).Carve(root.Grown(0.01f));
}

const Shapes shapes([](ShapeList& list) {
  list.Add("m. sphincter ani externus", 380, ExternalSphincter).Detail(0.1f).Painted(SphincterPaint).Sharp(22);
  list.Add("m. ischiocavernosus", 190, OnRoot).Detail(0.08f).Rooted(HipBone, 0.15f).Painted(WithFibres([] { return FieldOf("corpus cavernosum penis"); }, Veiled(MusclePainter(0.09f, 0)))).Sharp(22);
  list.Add("m. bulbospongiosus", 300, [] {
    const Field below = HalfSpace({0, 86.0f, 2.0f}, {0, 1, -0.2f});
    const Field tail = Sweep({{{0, 85.3f, 0.2f}, 0.55f, 0.3f}, {{0, 85.9f, -1.0f}, 0.42f, 0.24f}, {PerinealBody, 0.26f, 0.2f}}, {.side = {1, 0, 0}});
    return Coat(FieldOf("corpus spongiosum penis"), [](Vec p) { return Mix(0.2f, -0.05f, Smooth(3.9f, 5.3f, p.z - 0.7f * std::abs(p.x))); }, 0.2f).Keep(below, 0.05f).Join(tail, 0.3f).Carve(FieldOf("corpus spongiosum penis").Grown(0.01f));
  }).Detail(0.08f).Painted(WithFibres(AroundBulb, MusclePainter(0.06f, 0.08f))).Sharp(22);
  list.Add("m. bulbospongiosus feminae", 150, BesideVestibule).Detail(0.08f).Painted(Veiled(MusclePainter(0.04f, 0.05f))).Sharp(22);
  list.Add("m. transversus perinei superficialis", 110, [] {
    return Sweep({{OnHip({4.5f, 85.9f, -1.6f}, -0.05f), 0.6f, 0.1f}, {{2.8f, 86.4f, -2.0f}, 0.58f, 0.1f}, {PerinealBody + Vec(0.12f, -0.05f, 0), 0.32f, 0.1f}}, {.side = {0, -0.2f, 1}}).Carve(FieldOf("m. ischiocavernosus").Join(FieldOf("m. sphincter ani externus")).Grown(0.02f), 0.05f);
  }).Detail(0.08f).Rooted(HipBone, 0.2f).Painted(Veiled(MusclePainter(0.25f, 0.08f))).Sharp(22);
  list.Add("m. transversus perinei profundus", 160, DeepTransverse).Detail(0.09f).Rooted(HipBone, 0.15f).Painted(Veiled(MusclePainter(0.05f, 0.05f))).Sharp(22);
});

}  // namespace
}  // namespace sample
