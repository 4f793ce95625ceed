// The vertebrae, sacrum and coccyx.
#include "body/landmarks.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// A vertebra is modelled in its own axes: x left, y up along the body, z forwards, the middle of the body at zero.
// What stands to the side is modelled on the left and mirrored.
struct Build {
  float w, h, d;       // half width, height and depth of the body
  float pitch;         // from one body to the next
  float canalX, canalZ;  // half width and half depth of the canal
  float canal;         // where its middle lies
};

Build BuildOf(int number) {
  const VertebraSpot& v = Vertebra(number);
  const Vec above = number > 1 ? Vertebra(number - 1).centre : v.centre + Vec(0, 2, 0);
  const Vec below = number < 24 ? Vertebra(number + 1).centre : SacralBase - Vec(0, 1.2f, 0.6f);
  Build b{v.width * 0.5f, v.height * 0.5f, v.depth * 0.5f, glm::length(above - below) * 0.5f, 0, 0, 0};
  const bool neck = number < 8, loin = number > 19;
  b.canalX = neck ? 1.15f : loin ? 1.1f : 0.85f, b.canalZ = neck ? 0.72f : loin ? 0.8f : 0.8f;
  b.canal = -b.d - b.canalZ * 0.92f;
  return b;
}

Field InSpine(const Field& bone, int number) {
  const VertebraSpot& v = Vertebra(number);
  return bone.Placed(Mat(Vec(1, 0, 0), v.Up(), v.Front()), v.centre);
}

// A drum with a waist and raised rims.
Field Drum(const Build& b) {
  const float end = b.h * 0.97f - b.d * 0.12f;  // where the rim begins to turn over
  return Sweep({{{0, -end, 0}, b.w * 0.985f, b.d * 0.985f},
                {{0, -b.h * 0.6f, 0}, b.w * 0.97f, b.d * 0.97f},
                {{0, 0, 0}, b.w * 0.86f, b.d * 0.88f},
                {{0, b.h * 0.6f, 0}, b.w * 0.96f, b.d * 0.97f},
                {{0, end, 0}, b.w * 0.98f, b.d * 0.98f}},
               {.ends = 0.24f, .square = 2.4f})
      .Carve(Ellipsoid({0, b.h + 0.5f, 0}, {b.w * 0.8f, 0.6f, b.d * 0.8f}), 0.12f)
      .Carve(Ellipsoid({0, -b.h - 0.5f, 0}, {b.w * 0.8f, 0.6f, b.d * 0.8f}), 0.12f);
}

Field Canal(const Build& b) {
  return Sweep({{{0, -4, b.canal}, b.canalX, b.canalZ}, {{0, 4, b.canal}, b.canalX, b.canalZ}});
}

// How far apart the joints of the loins stand: wider from one to the next.
float LumbarWidth(int number) { return Mix(1.25f, 1.9f, (float(number) - 20) / 4); }

// In the neck the joints lie on a pillar at each side, and slope down to the back.
Field Pillar(const Build& b) {
  const float joint = b.pitch * 0.5f;
  const Vec slope = glm::normalize(Vec(0, 1, -0.6f)), gap = slope * 0.04f;
  return Sweep({{{1.72f, -joint - 0.2f, b.canal - 0.42f}, 0.58f, 0.38f}, {{1.75f, 0, b.canal - 0.05f}, 0.54f, 0.5f}, {{1.72f, joint + 0.2f, b.canal + 0.38f}, 0.58f, 0.38f}})
      .Keep(HalfSpace(Vec(0, joint, b.canal - 0.02f) - gap, slope), 0.2f)
      .Keep(HalfSpace(Vec(0, -joint, b.canal - 0.02f) + gap, -slope), 0.2f);
}

// The processes that rest on the next vertebra: sloping in the neck, upright plates in the chest, held from both sides in the loins.
Field LowerProcess(int number) {
  const Build b = BuildOf(number);
  const float joint = b.pitch * 0.5f, back = b.canal - b.canalZ;
  if (number < 8) return Pillar(b);
  if (number < 19) return Ellipsoid({0.82f, -joint + 0.2f, back + 0.16f}, {0.46f, 0.72f, 0.25f}, {12, 8, 0});
  const float apart = LumbarWidth(std::max(number, 20));
  return Sweep({{{apart * 0.75f, -b.h * 0.3f, back}, 0.42f, 0.32f}, {{apart - 0.34f, -joint + 0.1f, back - 0.02f}, 0.42f, 0.44f}, {{apart - 0.34f, -joint - (number == 24 ? 0.6f : 0.4f), back + 0.02f}, 0.34f, 0.36f}}, {.ends = 0.8f});
}

// In its place, with room for the joints of the one above.
Field Fitted(const Field& bone, int number) { return InSpine(bone, number).Carve(InSpine(LowerProcess(number - 1).Symmetric(), number - 1).Grown(0.05f), 0.04f); }

Field Thoracic(int number) {
  const Build b = BuildOf(number);
  const float t = float(number - 8) / 11;  // 0 at the first, 1 at the twelfth
  const float joint = b.pitch * 0.5f, back = b.canal - b.canalZ;
  const Field pedicle = Sweep({{{b.w * 0.62f, b.h * 0.45f, -b.d * 0.55f}, b.h * 0.5f, 0.36f}, {{b.canalX + 0.22f, b.h * 0.42f, b.canal + 0.2f}, b.h * 0.5f, 0.3f}, {{b.canalX + 0.25f, b.h * 0.2f, back + 0.4f}, b.h * 0.75f, 0.38f}}, {.side = {0, 1, 0}});
  const Field lamina = Sweep({{{b.canalX + 0.25f, 0, back + 0.45f}, b.h * 0.95f, 0.32f}, {{b.canalX * 0.5f, -b.h * 0.25f, back - 0.12f}, b.h * 1.0f, 0.26f}, {{0, -b.h * 0.35f, back - 0.32f}, b.h * 0.95f, 0.3f}}, {.side = {0, 1, 0}});
  // The processes to the side grow shorter and turn back further down.
  const float reach = Mix(3.5f, 2.2f, t * t), sweepBack = Mix(0.35f, 1.5f, std::sqrt(t));
  const Field transverse = Sweep({{{b.canalX + 0.3f, b.h * 0.15f, back + 0.45f}, 0.5f, 0.42f},
                                  {{Mix(b.canalX + 0.3f, reach, 0.6f), b.h * 0.22f, back + 0.4f - sweepBack * 0.5f}, 0.38f, 0.34f},
                                  {{reach, b.h * 0.3f, back + 0.3f - sweepBack}, 0.48f, 0.42f}},
                                 {.side = {0, 1, 0}});
  const Field upper = Ellipsoid({0.98f, joint - 0.12f, back + 0.62f}, {0.46f, 0.68f, 0.24f}, {12, 8, 0});
  // The middle spines slope steeply and overlap like tiles; the last ones are short and upright, as in the loins.
  const float slope = number < 10 ? 0.7f : number < 17 ? Mix(1.05f, 1.6f, std::sin(3.14159f * (t - 0.1f))) : Mix(0.9f, 0.3f, (float(number) - 17) / 2);
  const float length = number > 17 ? 2.6f : 3.3f;
  const Vec run = glm::normalize(Vec(0, -slope, -1)) * length;
  const float tall = number > 17 ? 0.95f : 0.55f;
  const Field spine = Sweep({{{0, -b.h * 0.3f, back - 0.15f}, b.h * 0.85f, 0.32f},
                             {Vec(0, -b.h * 0.35f, back - 0.25f) + run * 0.35f, tall * 0.95f, 0.25f},
                             {Vec(0, -b.h * 0.35f, back - 0.25f) + run * 0.8f, tall * 0.72f, 0.17f},
                             {Vec(0, -b.h * 0.35f, back - 0.25f) + run, tall * 0.6f, 0.25f}},
                            {.side = {0, 1, 0}, .ends = 0.8f});
  // A rib leans on the body, most on two bodies, and down to the tenth on the process as well.
  Field ribs = Ball({b.w + 0.22f, b.h * 0.75f, -b.d * 0.5f}, 0.42f);
  if (number < 17) ribs = ribs.Join(Ball({b.w + 0.24f, -b.h * 0.95f, -b.d * 0.5f}, 0.4f));
  if (number < 18) ribs = ribs.Join(Ball({reach - 0.05f, b.h * 0.2f, back + 1.08f - sweepBack}, 0.42f));
  const Field sides = pedicle.Join(lamina, 0.25f).Join(transverse, 0.35f).Join(upper, 0.3f).Join(LowerProcess(number), 0.3f);
  return Drum(b).Join(sides.Symmetric(), 0.3f).Join(spine, 0.35f).Carve(Canal(b), 0.15f).Carve(ribs.Symmetric(), 0.1f);
}

Field Lumbar(int number) {
  const Build b = BuildOf(number);
  const float t = float(number - 20) / 4;
  const float joint = b.pitch * 0.5f, back = b.canal - b.canalZ, apart = LumbarWidth(number);
  const Field pedicle = Sweep({{{b.w * 0.62f, b.h * 0.42f, -b.d * 0.6f}, 0.72f, Mix(0.4f, 0.75f, t)}, {{b.canalX + 0.4f, b.h * 0.35f, b.canal}, 0.68f, Mix(0.38f, 0.6f, t)}, {{b.canalX + 0.4f, b.h * 0.1f, back + 0.3f}, 0.85f, 0.42f}}, {.side = {0, 1, 0}});
  const Field lamina = Sweep({{{b.canalX + 0.35f, 0, back + 0.3f}, 0.95f, 0.38f}, {{b.canalX * 0.5f, -b.h * 0.35f, back - 0.2f}, 0.95f, 0.32f}, {{0, -b.h * 0.4f, back - 0.4f}, 0.95f, 0.35f}}, {.side = {0, 1, 0}});
  const float reach = number == 22 ? 4.5f : number == 24 ? 4.1f : 3.9f;
  // A slender blade that rises a little to its blunt tip; only the last one is thick, since it holds on to the hip bone.
  const float last = Smooth(0.75f, 1, t), rise = Mix(0.25f, 0.6f, t);
  const Field transverse = Sweep({{{b.canalX + 0.5f, b.h * 0.25f, b.canal + 0.1f}, 0.62f, Mix(0.34f, 0.75f, last)},
                                  {{Mix(b.canalX, reach, 0.5f), b.h * 0.3f + rise * 0.15f, b.canal - 0.32f}, Mix(0.38f, 0.55f, last), Mix(0.22f, 0.42f, last)},
                                  {{Mix(b.canalX, reach, 0.8f), b.h * 0.38f + rise * 0.6f, b.canal - 0.57f}, Mix(0.4f, 0.46f, last), Mix(0.19f, 0.3f, last)},
                                  {{reach - 0.15f, b.h * 0.42f + rise, b.canal - 0.7f}, 0.27f, Mix(0.17f, 0.24f, last)}},
                                 {.side = {0, 1, 0}, .ends = 1.2f});
  const Field upper = Sweep({{{b.canalX + 0.45f, b.h * 0.1f, back + 0.35f}, 0.45f, 0.4f}, {{apart + 0.32f, joint - 0.3f, back + 0.22f}, 0.36f, 0.55f}, {{apart + 0.34f, joint + 0.4f, back + 0.25f}, 0.26f, 0.42f}}, {.ends = 0.8f})
                          .Join(Ellipsoid({apart + 0.5f, joint - 0.35f, back - 0.25f}, {0.26f, 0.42f, 0.3f}), 0.25f);
  // A hatchet: a little lower in the middle, with a thick round edge that hangs at its lower corner.
  const float tip = Mix(3.3f, 2.7f, t * t), high = Mix(1.06f, 0.84f, t);
  const Field spine = Sweep({{{0, -b.h * 0.35f, back - 0.2f}, 0.92f, 0.35f}, {{0, -b.h * 0.4f, back - 0.45f * tip}, 0.88f * high, 0.22f}, {{0, -b.h * 0.5f, back - 0.75f * tip}, 0.96f * high, 0.25f}, {{0, -b.h * 0.56f, back - 0.9f * tip}, high, 0.34f}, {{0, -b.h * 0.62f, back - tip + 0.02f}, 0.8f * high, 0.32f}},
                            {.side = {0, 1, 0}, .ends = 0.8f, .square = 2.3f});
  const Field sides = pedicle.Join(lamina, 0.3f).Join(transverse, 0.4f).Join(upper, 0.35f).Join(LowerProcess(number), 0.35f);
  return Drum(b).Join(sides.Symmetric(), 0.35f).Join(spine, 0.35f).Carve(Canal(b), 0.2f);
}

Field HoleFor(int number, float radius) {
  const Vec middle = HoleInProcess(number);
  return Capsule(middle + Vec(0, 0.7f, 0), middle - Vec(0, 0.7f, 0), radius).Symmetric();
}

// The nerve from above lies in a groove of the process.
Field Grooved(const Field& bone, int number) { return bone.Carve(Tube(SpinalNerve(number - 1), 0.18f).Symmetric(), 0.08f); }

Field Cervical(int number) {
  const Build b = BuildOf(number);
  const float t = float(number - 3) / 4;  // 0 at the third, 1 at the seventh
  const float back = b.canal - b.canalZ;
  const Field lips = Ellipsoid({b.w * 0.92f, b.h * 0.95f, -0.1f}, {0.2f, 0.4f, b.d * 0.75f}, {0, 0, -14});
  // Front and back root of the side process leave a hole for the vertebral artery.
  const float reach = Mix(2.55f, 3.3f, t * t);
  const Field front = Sweep({{{b.w * 0.85f, -0.05f, 0.08f}, 0.34f, 0.24f}, {{1.75f, -0.2f, 0.13f}, 0.24f, 0.2f}, {{reach - 0.3f, -0.32f, -0.3f}, 0.3f, number == 7 ? 0.2f : 0.28f}}, {.side = {0, 1, 0}});
  const Field rear = Sweep({{{b.canalX + 0.5f, 0.05f, b.canal + 0.1f}, 0.4f, 0.3f}, {{1.95f, -0.15f, -0.95f}, 0.3f, 0.24f}, {{reach, -0.35f, -0.75f}, 0.32f, 0.32f}}, {.side = {0, 1, 0}});
  const Field floor = Capsule({reach - 0.38f, -0.38f, -0.25f}, {reach - 0.1f, -0.42f, -0.7f}, 0.2f);
  const Field plate = Ellipsoid({1.85f, -0.2f, -0.4f}, {0.85f, 0.26f, 0.62f}, {0, 0, -6});  // around the hole
  const Field pedicle = Capsule({b.w * 0.75f, 0.1f, -b.d * 0.55f}, {1.55f, 0.05f, b.canal + 0.3f}, 0.34f);
  const Field lamina = Sweep({{{1.55f, -0.05f, b.canal - 0.25f}, 0.55f, 0.26f}, {{0.75f, -0.15f, back - 0.05f}, 0.58f, 0.2f}, {{0, -0.2f, back - 0.3f}, 0.55f, 0.26f}}, {.side = {0, 1, 0}});
  const float length = Mix(1.3f, 3.2f, t * t);
  const Field spine = Sweep({{{0, -0.2f, back - 0.2f}, 0.5f, 0.3f}, {{0, -0.35f, back - 0.2f - length * 0.6f}, 0.35f, 0.26f}, {{0, -0.5f - 0.2f * length, back - 0.2f - length}, 0.32f, Mix(0.36f, 0.45f, t)}}, {.side = {0, 1, 0}});
  const Field fork = Capsule({0.18f, -0.5f - 0.15f * length, back - 0.1f - length}, {0.42f, -0.7f - 0.2f * length, back - 0.55f - length}, 0.18f);
  Field sides = front.Join(rear, 0.2f).Join(plate, 0.2f).Join(floor, 0.2f).Join(pedicle, 0.3f).Join(Pillar(b), 0.25f).Join(lamina, 0.25f).Join(lips, 0.2f);
  if (number < 7) sides = sides.Join(fork, 0.2f);
  const float hole = number == 7 ? 0.2f : 0.3f;
  return Drum(b).Join(sides.Symmetric(), 0.2f).Join(spine, 0.25f).Carve(Canal(b), 0.12f)
      .Carve(HoleFor(number, hole), 0.06f);
}

Field AxisShoulder() { return Ellipsoid({1.3f, 0.98f, -0.1f}, {0.95f, 0.45f, 0.85f}, {0, 0, -18}); }

Field Atlas() {
  // Low wedges, thinner to the middle; they converge to the front.
  const Field mass = Ellipsoid({1.6f, 0, -0.25f}, {0.75f, 1.35f, 1.25f}, {0, -22, 0}).Keep(HalfSpace({1.7f, 1.02f, 0}, {-0.25f, 1, 0}), 0.2f).Keep(HalfSpace({1.7f, -0.9f, 0}, {-0.3f, -1, 0}), 0.2f);
  const Field front = Sweep({{{1.5f, 0, 0.55f}, 0.45f, 0.35f}, {{0.85f, 0, 1.02f}, 0.46f, 0.28f}, {{0.35f, 0, 1.17f}, 0.5f, 0.3f}, {{0, 0, 1.2f}, 0.56f, 0.38f}}, {.side = {0, 1, 0}});
  const Field rear = Sweep({{{1.85f, 0, -0.9f}, 0.4f, 0.35f}, {{1.7f, -0.06f, -1.6f}, 0.28f, 0.3f}, {{1.5f, -0.02f, -2.25f}, 0.38f, 0.27f}, {{0.9f, 0, -2.88f}, 0.44f, 0.25f}, {{0.35f, -0.04f, -3.12f}, 0.46f, 0.28f}, {{0, -0.05f, -3.17f}, 0.48f, 0.4f}}, {.side = {0, 1, 0}});
  const Field wing = Sweep({{{2.1f, -0.05f, -0.3f}, 0.45f, 0.7f}, {{3.0f, -0.1f, -0.5f}, 0.3f, 0.5f}, {{3.75f, -0.15f, -0.65f}, 0.38f, 0.4f}}, {.side = {0, 1, 0}});
  const Field half = mass.Join(front, 0.3f).Join(rear, 0.25f).Join(wing, 0.25f)
                         .Carve(HoleFor(1, 0.32f), 0.06f);
  // The skull rests in its upper hollows, and it turns on the shoulders of the axis.
  return InSpine(half.Symmetric(), 1).Carve(WholeSkull().Grown(0.06f), 0.08f).Carve(InSpine(AxisShoulder().Symmetric(), 2).Grown(0.06f), 0.08f);
}

Field Axis() {
  const Build b{0.95f, 0.95f, 0.72f, 2, 1.15f, 0.78f, -1.4f};
  const float back = b.canal - b.canalZ;
  const Field body = Sweep({{{0, -1.6f, 0}, 1.0f, 0.78f}, {{0, -0.92f, 0}, 0.95f, 0.74f}, {{0, -0.1f, 0}, 0.82f, 0.62f}, {{0, 0.7f, 0.04f}, 0.78f, 0.58f}, {{0, 1.3f, 0.1f}, 0.3f, 0.3f}}, {.square = 2.3f}).Keep(HalfSpace({0, -0.94f, 0}, {0, -1, 0}), 0.08f).Carve(Ellipsoid({0, -1.45f, 0}, {0.76f, 0.6f, 0.58f}), 0.1f);
  const Field tooth = Sweep({{{0, 0.2f, 0.1f}, 0.7f, 0.6f}, {{0, 1.15f, 0.12f}, 0.48f, 0.46f}, {{0, 1.7f, 0.14f}, 0.41f, 0.44f}, {{0, 2.25f, 0.1f}, 0.47f, 0.48f}, {{0, 2.75f, 0.0f}, 0.32f, 0.32f}});
  const Field pillar = Sweep({{{1.55f, 0.5f, -0.6f}, 0.55f, 0.5f}, {{1.65f, -0.4f, -1.35f}, 0.55f, 0.45f}, {{1.7f, -1.0f, -1.7f}, 0.58f, 0.32f}}, {.ends = 0.4f});
  const Field wing = Tube({{1.2f, 0.15f, -0.2f}, {1.9f, -0.05f, -0.3f}, {2.45f, -0.3f, -0.75f}}, 0.26f, 0.28f).Join(Tube({{1.6f, 0.0f, -1.25f}, {2.0f, -0.15f, -1.2f}, {2.45f, -0.3f, -0.85f}}, 0.28f, 0.26f), 0.1f);
  const Field lamina = Sweep({{{1.5f, 0, -1.5f}, 0.7f, 0.3f}, {{0.75f, -0.05f, back - 0.05f}, 0.8f, 0.28f}, {{0, -0.1f, back - 0.35f}, 0.75f, 0.35f}}, {.side = {0, 1, 0}});
  const Field fork = Sweep({{{0.1f, -0.15f, back - 0.5f}, 0.6f, 0.4f}, {{0.35f, -0.55f, back - 1.5f}, 0.4f, 0.3f}, {{0.55f, -0.85f, back - 1.9f}, 0.25f, 0.22f}}, {.side = {0, 1, 0}});
  const Field sides = AxisShoulder().Join(pillar, 0.3f).Join(wing, 0.3f).Join(lamina, 0.3f).Join(fork, 0.3f);
  return body.Join(tooth, 0.4f).Join(sides.Symmetric(), 0.3f).Carve(Canal(b).Keep(HalfSpace({0, 0, b.canal + b.canalZ * 1.2f}, {0, 0, 1}), 0), 0.12f)
      .Carve(HoleFor(2, 0.25f), 0.06f);
}

// Five vertebrae grown together. `t` runs from the first (0) to the last (1).
Field Sacrum() {
  const std::vector<Vec> line = {{0, 101.0f, -3.9f}, {0, 98.5f, -5.9f}, {0, 96.1f, -7.52f}, {0, 93.9f, -8.28f}, SacralTip + Vec(0, 0.1f, -0.2f)};
  struct Frame {
    Vec at, down, rear;
    Vec operator()(float x, float along, float out) const { return at + Vec(x, 0, 0) + down * along + rear * out; }
  };
  const auto frame = [&](float t) {
    const Vec down = glm::normalize(CurveAt(line, std::min(t + 0.02f, 1.f)) - CurveAt(line, std::max(t - 0.02f, 0.f)));
    return Frame{CurveAt(line, t), down, glm::normalize(glm::cross(Vec(1, 0, 0), down))};
  };
  const Vec up = glm::normalize(Vec(0, 0.77f, 0.64f)), front = glm::normalize(Vec(0, -0.64f, 0.77f));

  // The bodies in the middle, the mass beside them with the ear-shaped joint to the hip bone.
  std::vector<Station> column;
  for (int i = 0; i <= 10; ++i) {
    const float t = float(i) / 10, waist = i % 2 ? 0.9f : 1;
    column.push_back({frame(t)(0, 0, Mix(-0.35f, 0, t) + 0.25f * std::sin(3.14f * t)), Mix(2.35f, 0.75f, std::pow(t, 0.8f)) * waist, Mix(1.15f, 0.36f, std::pow(t, 0.75f)) * waist});
  }
  const Field bodies = Sweep(column, {.ends = 0.3f, .square = 2.4f});
  const Field base = Sweep({{SacralBase - up * 2.2f, 1.2f, 0.8f}, {SacralBase - up * 1.0f, 2.2f, 1.42f}, {SacralBase + up * 0.1f, 2.5f, 1.65f}, {SacralBase + up * 1.0f, 2.6f, 1.7f}}, {.square = 2.4f}).Keep(HalfSpace(SacralBase + up * 0.05f, up), 0.12f);
  // The wings run out from the first body, further back to the sides, where they are cut off as the joint.
  const Field mass = Sheet({{{1.6f, 101.0f, -4.3f}, {1.6f, 98.6f, -6.1f}, {1.3f, 96.1f, -7.65f}, {0.9f, 93.9f, -8.3f}, {0.5f, 92.4f, -8.2f}},
                            {{3.3f, 100.8f, -4.6f}, {3.2f, 98.5f, -6.2f}, {2.6f, 96.1f, -7.68f}, {1.8f, 93.9f, -8.3f}, {0.8f, 92.4f, -8.2f}},
                            {{4.7f, 100.3f, -5.2f}, {4.5f, 97.9f, -6.5f}, {3.8f, 95.9f, -7.7f}, {2.65f, 93.8f, -8.25f}, {1.1f, 92.4f, -8.2f}}},
                           {.thickness = 1.9f, .profile = [](float along, float across) { return Mix(1.0f, 0.36f, std::pow(along, 0.7f)) * Mix(0.9f, 1.1f - 0.6f * along, across); }});
  const Field wing = Sweep({{{1.4f, 101.0f, -4.3f}, 1.1f, 0.9f}, {{3.4f, 100.6f, -4.7f}, 1.0f, 1.05f}, {{4.6f, 100.1f, -5.2f}, 1.15f, 1.2f}, {{5.25f, 99.85f, -5.45f}, 1.2f, 1.3f}}, {.side = up, .ends = 0.3f});
  const Field horn = Sweep({{frame(0.1f)(2.2f, 0, 0.4f), 1.2f, 0.9f}, {{2.2f, 102.1f, -5.1f}, 0.85f, 0.75f}, {{2.2f, 103.1f, -5.4f}, 0.55f, 0.62f}});

  const Field solid = bodies.Join(mass.Join(wing, 1.1f).Symmetric(), 0.5f).Join(base, 0.6f);

  // What the old spines, joints and transverse processes have left on the back: three broken ridges on each side of a roof.
  const Field roof = Sweep({{frame(0.06f)(0, 0, 1.2f), 1.6f, 0.55f}, {frame(0.35f)(0, 0, 0.95f), 1.2f, 0.6f}, {frame(0.6f)(0, 0, 0.65f), 0.85f, 0.52f}, {frame(0.78f)(0, 0, 0.4f), 0.5f, 0.3f}});
  std::vector<Field> knobs, holes, seams;
  for (int i = 0; i < 4; ++i) {
    const float t = float(i) / 3;
    const Frame middle = frame(0.18f + 0.19f * float(i)), joint = frame(0.2f + 0.2f * float(i));
    const float thick = Mix(1.25f, 0.55f, t);  // from the middle line to the back
    if (i < 3) knobs.push_back(Sweep({{middle(0, -0.6f, thick), 0.26f, 0.6f}, {middle(0, 0.1f, thick + Mix(0.75f, 0.4f, t)), 0.24f, 0.6f}}, {.side = {1, 0, 0}}));
    knobs.push_back(Ellipsoid(joint(Mix(1.45f, 0.85f, t), -0.3f, thick * 0.9f), Vec(0.26f, 0.55f, 0.26f)));
    knobs.push_back(Ellipsoid(joint(Mix(3.2f, 1.95f, t), -0.2f, thick * 0.62f), Vec(0.4f, 0.75f, 0.3f)));
    const auto onSurface = [&](float x, float along, float backwards) {
      Vec p = joint(x, along, 0);
      while (solid(p) < 0) p += joint.rear * (0.05f * backwards);
      return p;
    };
    const auto inFront = [&](float x, float along) { return onSurface(x, along, -1); };
    // Wide to the front, where the nerves run outwards in a groove, narrow to the back and lower there.
    const float x = Mix(2.15f, 1.35f, t), front = Mix(0.42f, 0.26f, t);
    const Vec behind = onSurface(x + 0.1f, Mix(-0.3f, -0.5f, t), 1);
    holes.push_back(Tube({behind + joint.rear * 1.2f, behind, joint(x, 0, 0)}, Mix(0.27f, 0.17f, t)));
    holes.push_back(Capsule(joint(x, 0, 0), inFront(x + 0.05f, 0), Mix(0.3f, 0.18f, t), front));
    holes.push_back(Capsule(inFront(x + 0.05f, 0), inFront(x + Mix(1.5f, 0.8f, t), 0.35f) - joint.rear * 0.12f, 0.95f * front, 0.6f * front));
    // The bodies are grown together in low ridges.
    seams.push_back(Tube({inFront(-x + 0.5f, 0), inFront(0, 0), inFront(x - 0.5f, 0)}, 0.12f).Moved(joint.rear * Mix(0.1f, 0.17f, t)));
  }
  return solid.Join(roof.Join(horn, 0.35f).Join(JoinAll(knobs), 0.5f).Symmetric(), 0.5f).Join(JoinAll(seams), 0.45f)
      .Carve(JoinAll(holes, 0.1f).Symmetric(), 0.2f)
      .Carve(Tube({SacralBase - front * 2.5f + up * 1.6f, SacralBase - front * 2.45f - up * 0.5f, frame(0.2f)(0, 0, 0.75f), frame(0.5f)(0, 0, 0.55f), frame(0.68f)(0, 0, 0.5f)}, 0.75f, 0.28f), 0.25f)
      .Carve(Capsule(frame(0.7f)(0, 0, 0.62f), frame(1)(0, 0, 0.75f), 0.3f, 0.55f), 0.2f);
}

Field Coccyx() {
  return Sweep({{{0, 91.8f, -8.08f}, 1.0f, 0.42f}, {{0, 91.4f, -7.94f}, 0.72f, 0.36f}, {{0, 91.1f, -7.77f}, 0.53f, 0.29f}, {{0, 90.82f, -7.5f}, 0.6f, 0.34f}, {{0, 90.6f, -7.2f}, 0.43f, 0.27f}, {{0, 90.45f, -6.97f}, 0.45f, 0.29f}, {{0, 90.32f, -6.72f}, 0.31f, 0.22f}, {CoccyxTip + Vec(0, 0.1f, -0.2f), 0.32f, 0.24f}}, {.ends = 0.6f, .square = 2.3f})
      .Join(Capsule({0.5f, 91.75f, -8.2f}, {0.55f, 92.35f, -8.55f}, 0.16f).Symmetric(), 0.15f);
}

const Shapes shapes([](ShapeList& list) {
  constexpr float Fine = 0.1f;
  list.Add("atlas", 1400, [] { return Atlas(); }).Detail(Fine);
  list.Add("axis", 1520, [] { return InSpine(Axis(), 2); }).Detail(Fine);
  for (int i = 3; i <= 7; ++i) list.Add(Vertebra(i).id, 1400, [i] { return Grooved(Fitted(Cervical(i), i), i); }).Detail(Fine);
  for (int i = 8; i <= 19; ++i) list.Add(Vertebra(i).id, 1150, [i] { return Fitted(Thoracic(i), i); }).Detail(Fine);
  for (int i = 20; i <= 24; ++i) list.Add(Vertebra(i).id, 1500, [i] { return Fitted(Lumbar(i), i); }).Detail(Fine);
  list.Add("os sacrum", 3050, [] { return Sacrum().Carve(InSpine(LowerProcess(24).Symmetric(), 24).Grown(0.05f), 0.15f); }).Detail(0.1f);
  list.Add("os coccygis", 400, [] { return Coccyx().Carve(FieldOf("os sacrum").Grown(0.03f), 0.03f); });
});

}  // namespace
}  // namespace sample
