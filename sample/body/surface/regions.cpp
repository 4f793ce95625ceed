// The regions of the body: patches that lie on the skin. Also the body's shell, planes, lines and directions.
#include "body/landmarks.h"
#include "body/surface/Parts.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// The shell lies over the skin, and the patches over the shell: in one place with it, each would show through the other, since none has
// triangles enough to follow it closely.
constexpr float Shell = 0.28f, Patches = 0.45f;

// Signed distance from a plane through a point: positive on the side to which outward points, zero
// on the plane. Outward may have any length, as it is normalized, but not zero. For AbdomenPelvis
// at y 95 this gives (95 - 99) * -1 = 4, so the place lies 4 inside the pelvis.
float Plane(Vec p, Vec through, Vec outward) { return glm::dot(p - through, glm::normalize(outward)); }

// Borders between the regions; each grows towards the part named second. Points are on the left.
float HeadNeck(Vec p) { return Plane(p, {0, 151.8f, 8.5f}, {0, -1, -0.57f}); }
float NeckTrunk(Vec p) { return Plane(p, {0, 142.8f, 3}, {0.25f, -1, -0.3f}); }
float TrunkShoulder(Vec p) { return Plane(p, {14.6f, 140, 0}, {1, 0.22f, 0}); }
float TrunkArm(Vec p) { return Plane(p, {15.3f, 128, 0}, {1, 0.13f, 0}) - 0.1f * std::clamp(104 - p.y, 0.f, 12.f); }  // outside of the hips
float ShoulderArm(Vec p) { return Plane(p, {19.8f, 131.5f, 0}, {0.15f, -1, 0}); }
// The outward vectors of the arm's borders lean to the side as the hanging arm does, so that the
// cut goes straight across it.
float ArmForearm(Vec p) { return Plane(p, Elbow, {0.2f, -1, 0}); }
float ForearmHand(Vec p) { return Plane(p, Wrist + Vec(0, 0.9f, 0), {0.17f, -1, 0}); }
float FrontBack(Vec p) { return Plane(p, {0, 0, -3.6f}, {0, 0, -1}); }
// From x 1.5 outwards the border falls by 0.75 for each unit of x: at x 7.5 it lies at y 120. Both
// slopes pass through the same point, so the border has no step where they change.
float ThoraxAbdomen(Vec p) { return Plane(p, {1.5f, 124.5f, 0}, {p.x > 1.5f ? -0.75f : 0, -1, 0}); }  // along the ribs' arch
float AbdomenPelvis(Vec p) { return Plane(p, {0, 99.0f, 0}, {0, -1, 0}); }
// It climbs outwards along the groin: at x 10.6 it has risen from y 81 to y 90.
float TrunkThigh(Vec p) { return Plane(p, {0.6f, 81.0f, 0}, {0.9f, -1, 0}); }  // the outer genitals belong to the pelvis
float ThighLeg(Vec p) { return Plane(p, Knee + Vec(0, 1.5f, 0), {0, -1, 0}); }
float LegFoot(Vec p) { return Plane(p, Ankle + Vec(0, 0.8f, 0), {0, -1, 0.25f}); }

// Patches of the trunk take this with a minus and those of the arm with a plus, so a change here
// moves both sides of the border together.
float UpperLimb(Vec p) { return p.y > 131 ? TrunkShoulder(p) : TrunkArm(p); }
float LowerLimb(Vec p) { return TrunkThigh(p); }

// Positive inside the region.
struct Patch {
  const char* id;
  // A plain function pointer, so the lambdas in the table can capture nothing. It is given x
  // without its sign.
  float (*inside)(Vec);
  size_t triangles;
  // If true, only the left half is kept; if false, the patch lies on both sides of the midline as
  // its own mirror image.
  bool paired = false;
};
// The least of several distances is positive only where all of them are, so std::min cuts out what
// the borders have in common. Neighbours must use the same border with opposite signs, or they
// overlap or leave a hole.
const Patch Regions[] = {
    {"head", [](Vec p) { return -HeadNeck(p); }, 800},
    {"neck", [](Vec p) { return std::min(HeadNeck(p), -NeckTrunk(p)); }, 600},
    {"thorax", [](Vec p) { return std::min({NeckTrunk(p), -UpperLimb(p), -FrontBack(p), -ThoraxAbdomen(p)}); }, 700},
    {"abdomen", [](Vec p) { return std::min({ThoraxAbdomen(p), -UpperLimb(p), -FrontBack(p), -AbdomenPelvis(p)}); }, 550},
    {"pelvis", [](Vec p) { return std::min({AbdomenPelvis(p), -UpperLimb(p), -LowerLimb(p)}); }, 500},
    {"back", [](Vec p) { return std::min({NeckTrunk(p), -UpperLimb(p), FrontBack(p), -AbdomenPelvis(p)}); }, 500},
    {"shoulder", [](Vec p) { return std::min({NeckTrunk(p), UpperLimb(p), -ShoulderArm(p)}); }, 240, true},
    {"arm", [](Vec p) { return std::min({UpperLimb(p), ShoulderArm(p), -ArmForearm(p)}); }, 240, true},
    {"forearm", [](Vec p) { return std::min({UpperLimb(p), ArmForearm(p), -ForearmHand(p)}); }, 240, true},
    {"hand", [](Vec p) { return std::min(UpperLimb(p), ForearmHand(p)); }, 620, true},
    {"thigh", [](Vec p) { return std::min({LowerLimb(p), -ThighLeg(p), -UpperLimb(p)}); }, 350, true},
    {"leg", [](Vec p) { return std::min(ThighLeg(p), -LegFoot(p)); }, 310, true},
    {"foot", [](Vec p) { return LegFoot(p); }, 350, true},
};

// A close box spares the search through the rest of the body.
Box BoxOf(const Patch& patch) {
  // Spacing of the samples and also the slack in both tests: a place counts even if it misses the
  // patch or the skin by less than one step.
  constexpr float Step = 3;
  Box box;
  // A paired patch needs only the left half, 14 * 60 * 14 = 11760 places instead of 22680. The
  // patch is tested first, so that the skin is asked only where the patch can be.
  for (float x = patch.paired ? 0 : -39; x <= 39; x += Step)
    for (float y = 0; y <= 177; y += Step)
      for (float z = -18; z <= 21; z += Step)
        if (patch.inside({std::abs(x), y, z}) > -Step && Skin()({x, y, z}) < Step) box.Add(Vec(x, y, z));
  // What lies between the samples, or just past the last of them, must be in the box too.
  return box.Grown(Step);
}

Field OnSkin(const Patch& patch) {
  const auto outside = [inside = patch.inside, paired = patch.paired](Vec p) {
    // The sign turns here, since fields are negative inside. The patch ends 0.12 before its
    // border, so two neighbours stand about 0.24 apart.
    const float d = 0.12f - inside(Vec(std::abs(p.x), p.y, p.z));
    // Taking x without its sign would bring the patch back on the right; there -p.x is positive
    // and shuts it out.
    return paired ? std::max(d, -p.x) : d;
  };
  // They are those of both sexes, so they lie over the rounder hips.
  return FemaleSkin().Grown(Patches).Keep(Formula(outside, BoxOf(patch)), 0.3f);
}

// Where one comes out of the trunk on the way to a place between it and the arm.
Vec OnFlank(Vec axis, Vec beside) {
  // The two places must differ, or there is no direction to normalize.
  const Vec step = glm::normalize(beside - axis);
  const float farthest = glm::distance(axis, beside);
  float way = 0;
  // Each step goes 0.8 of the depth below the shell: 5 under the skin, within is 5.28 and the way
  // grows by 4.224. The 1 only lets the loop begin. The axis must lie inside the body, or the
  // march ends at once beside it.
  for (float within = 1; within > 0.02f && way < farthest; way += 0.8f * within) within = Shell - Skin()(axis + step * way);
  // If the shell is not met before the place beside the arm, the line stays at that place.
  return axis + step * std::min(way, farthest);
}

// A line drawn on the shell, by its place at each height.
Field LineOnSkin(float top, float bottom, const std::function<Vec(float y)>& at) {
  std::vector<Vec> points;
  // About one point for every 2.5 of height, but at least four points: from 141.5 down to 90 there
  // are 20 steps and 21 points.
  const int steps = std::max(3, int((top - bottom) / 2.5f));
  for (int i = 0; i <= steps; ++i) points.push_back(at(Mix(top, bottom, float(i) / float(steps))));
  return Tube(points, 0.28f, 0.28f);
}

Field Arrow(Vec from, Vec to, float size = 1) {
  // The head takes the last 3.4 * size, so an arrow must be longer than that. At size 1.3 it is
  // 4.42, and the shaft pointing up to y 193 ends at 188.58.
  const Vec run = glm::normalize(to - from), neck = to - run * 3.4f * size;
  // The side must not run along the arrow, or the head has no breadth to turn from; arrows that
  // run mostly along x therefore take y.
  return Capsule(from, neck, 0.55f * size).Join(Sweep({{neck, 1.5f * size}, {to, 0.08f}}, {.side = std::abs(run.x) > 0.8f ? Vec(0, 1, 0) : Vec(1, 0, 0), .ends = 0.1f}));
}

struct SkinLine {
  const char* id;
  float x, top, bottom;
  bool front;
};
const SkinLine Lines[] = {{"linea mediana anterior", 0, 141.5f, 90, true},      {"linea sternalis", 2.1f, 141.2f, 112, true},
                          {"linea parasternalis", 5.0f, 141.5f, 110, true},     {"linea medioclavicularis", 9.4f, 142.8f, 100, true},
                          {"linea mediana posterior", 0, 146.0f, 92, false},    {"linea paravertebralis", 3.6f, 143.5f, 100, false},
                          {"linea scapularis", 8.4f, 142.0f, 102, false}};
struct SideLine {
  const char* id;
  float z, top;
};
const SideLine SideLines[] = {{"linea axillaris anterior", 3.6f, 131.0f}, {"linea axillaris media", -1.6f, 130.0f}, {"linea axillaris posterior", -7.0f, 131.0f}};


const Shapes shapes([](ShapeList& list) {
  // The lambda keeps a reference, which holds because the table lives as long as the program.
  for (const Patch& patch : Regions) list.Add(patch.id, patch.triangles, [&patch] { return OnSkin(patch); }).Detail(0.5f);
  list.Add("body main", 3050, [] { return Skin().Grown(Shell); }).Detail(0.45f).Finer([] { return Ball({0, 162.5f, 0.5f}, 12.5f).Join(Ball(Wrist + Vec(1, -10, 0), 11)).Symmetric(); }, 0.5f);

  for (const SkinLine& line : Lines)
    list.Add(line.id, 160, [&line] {
      const float side = line.front ? 30.f : -30.f;
      // The march comes from 30 before or behind the body and stops at the first skin it meets. A
      // negative depth means above the skin, so the line lies on the shell.
      return LineOnSkin(line.top, line.bottom, [=, &line](float y) { return SkinPoint({line.x, y, side}, {line.x, y, -2}, -Shell); });
    }).Detail(0.12f);
  for (const SideLine& line : SideLines)
    list.Add(line.id, 120, [&line] {
      // The march goes from within the trunk outwards, because from the side it would meet the arm
      // first. Its goal moves out with the hanging arm, from x 15.7 at y 130 to about 18.9 at y
      // 101.3.
      return LineOnSkin(line.top, 101.3f, [&line](float y) { return OnFlank({0, y, line.z * 0.6f}, {15.7f + (130 - y) * 0.11f, y, line.z}); });
    }).Detail(0.12f);

  list.Add("planum medianum", 160, [] { return Block({0, 88, 0}, {0.45f, 96, 24}, 0.1f); }).Detail(0.42f).Rigid();
  list.Add("planum paramedianum", 160, [] { return Block({9, 88, 0}, {0.45f, 96, 24}, 0.1f); }).Detail(0.42f).Rigid();
  list.Add("planum coronale", 160, [] { return Block({0, 88, -1.5f}, {36, 96, 0.45f}, 0.1f); }).Detail(0.42f).Rigid();
  list.Add("planum transversale", 160, [] { return Block({0, 107, 0}, {36, 0.45f, 24}, 0.1f); }).Detail(0.42f).Rigid();

  const struct {
    const char* id;
    Vec from, to;
    float size;
  } arrows[] = {{"superior", {0, 179, 0}, {0, 193, 0}, 1.3f},
                {"inferior", {0, -4, 0}, {0, -18, 0}, 1.3f},
                {"anterior", {0, 120, 14}, {0, 120, 28}, 1.3f},
                {"posterior", {0, 120, -16}, {0, 120, -30}, 1.3f},
                {"lateralis", {18.5f, 99, 8}, {32, 99, 8}, 1.3f},
                {"medialis", {16.5f, 93, 13}, {3, 93, 13}, 1.3f},
                {"proximalis", {28.5f, 117, -2}, {26.0f, 130, -2}, 1},
                {"distalis", {29.0f, 113, -2}, {32.0f, 100, -2}, 1},
                {"radialis", {32.5f, 92.5f, -1.5f}, {42, 94.0f, -1.5f}, 1},
                {"ulnaris", {23.0f, 90.5f, 3.0f}, {13.8f, 89.0f, 3.0f}, 0.9f},
                {"palmaris", {27.8f, 80, 2.5f}, {28.6f, 80.5f, 12}, 1},
                {"tibialis", {13.5f, 27, 6.5f}, {4.0f, 27, 6.5f}, 0.9f},
                {"fibularis", {13.5f, 33, -1.5f}, {23, 33, -1.5f}, 1},
                {"plantaris", {9.0f, -1.0f, 6}, {9.0f, -10.5f, 6}, 0.9f}};
  // The arrow is copied into the lambda, since this table is local and ends with the function,
  // unlike those above.
  for (const auto& a : arrows) list.Add(a.id, 110, [a] { return Arrow(a.from, a.to, a.size); }).Detail(0.2f);
});

}  // namespace
}  // namespace sample
