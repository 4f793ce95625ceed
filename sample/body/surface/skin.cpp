// The skin of the whole body.
#include "body/landmarks.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// Half of the trunk lies in the left half space; Skin() mirrors it.
Field Trunk() {
  const Field core = Sweep({{{0, 147.5f, -1.6f}, 5.9f, 5.7f},
                            {{0, 143.5f, -2.6f}, 9.5f, 6.6f},
                            {{0, 139.5f, -2.4f}, 13.8f, 8.6f},
                            {{0, 134.0f, -1.7f}, 14.6f, 10.3f},
                            {{0, 127.5f, -1.2f}, 14.6f, 11.0f},
                            {{0, 120.0f, -0.8f}, 14.3f, 10.6f},
                            {{0, 112.0f, -0.2f}, 13.7f, 9.6f},
                            {{0, 105.0f, -0.3f}, 14.8f, 9.4f},
                            {{0, 98.0f, -0.9f}, 16.3f, 9.6f},
                            {{0, 92.0f, -1.3f}, 16.6f, 9.6f},
                            {{0, 87.0f, -1.2f}, 14.5f, 8.2f},
                            {{0, 83.5f, -0.8f}, 9.0f, 5.5f}},
                           {.ends = 0.6f, .square = 2.35f});
  const Field slope = Sweep({{{3.2f, 150.5f, -3.8f}, 3.0f, 3.2f}, {{7.5f, 145.9f, -3.9f}, 3.2f, 3.6f}, {{13.5f, 142.3f, -4.6f}, 3.4f, 5.0f}, {{17.5f, 140.5f, -4.0f}, 3.6f, 4.8f}}, {.side = {0, 1, 0}});
  const Field upperChest = Ellipsoid({6.5f, 138.5f, 0.6f}, {9.0f, 5.4f, 5.6f}, {28, 10, 0});
  const Field breast = Ellipsoid({7.4f, 130.8f, 6.0f}, {7.6f, 6.0f, 4.4f}, {4, 14, -12});
  const Field back = Ellipsoid({8.4f, 134.4f, -9.5f}, {7.2f, 10.0f, 4.7f}, {6, 16, 8});
  const Field flank = Ellipsoid({11.6f, 129.5f, -5.5f}, {3.4f, 9.5f, 5.6f}, {0, 0, 6});
  const Field lowerRibs = Ellipsoid({8.6f, 117.5f, -5.0f}, {5.6f, 9.5f, 5.4f}, {0, 0, 4});
  const Field erector = Capsule({3.4f, 122, -7.4f}, {3.2f, 104, -6.0f}, 3.0f, 2.9f);
  const Field ribs = Ellipsoid({8.2f, 121.5f, 2.6f}, {6.3f, 9.5f, 7.3f}, {0, 0, 5});
  const Field belly = Ellipsoid({3.4f, 112.5f, 4.6f}, {5.2f, 12.0f, 4.6f});
  const Field buttock = Ellipsoid({7.6f, 90.2f, -6.4f}, {7.7f, 7.6f, 6.3f}, {8, 0, 12});
  const Field hip = Ellipsoid({12.6f, 94.0f, -1.4f}, {4.6f, 8.5f, 6.4f}, {0, 0, 6});
  const Field collarBone = Tube({{2.6f, 142.6f, 3.3f}, {7.0f, 143.5f, 3.1f}, {12.0f, 143.8f, 0.5f}, {16.6f, 144.2f, -2.6f}}, 0.95f, 0.9f);
  const Field spineFurrow = Tube({{0, 138, -14.0f}, {0, 128, -14.6f}, {0, 115, -12.2f}, {0, 104, -10.9f}}, 1.5f, 1.6f);
  const Field whiteLine = Tube({{0, 135, 10.9f}, {0, 124, 11.6f}, {0, 113, 10.9f}, {0, 107, 10.9f}}, 0.9f, 1.0f);
  const Field navel = Ellipsoid(Navel + Vec(0, 0.2f, 0.7f), {0.55f, 0.8f, 0.9f});
  const Field nipple = Ellipsoid({9.6f, 128.4f, 9.3f}, {0.45f, 0.42f, 0.5f});
  const Field gap = Capsule({0, 80.0f, -9.5f}, {0, 92.0f, -13.6f}, 0.7f, 0.5f);
  const Field groin = Ellipsoid({0, 85.6f, 4.2f}, {3.0f, 3.8f, 3.9f}, {-14, 0, 0});
  return core.Join(slope, 3.5f).Join(back, 3.0f).Join(flank, 3.5f).Join(upperChest, 2.5f).Join(breast, 2.6f).Join(lowerRibs, 4.0f).Join(erector, 3.0f).Join(ribs, 4.0f).Join(belly, 3.0f).Join(hip, 4.0f).Join(buttock, 2.8f).Join(collarBone, 1.8f)
      .Join(groin, 1.6f).Carve(spineFurrow, 2.2f).Carve(whiteLine, 1.6f).Carve(navel, 0.5f).Join(nipple, 0.5f).Carve(gap, 1.2f);
}

Field Leg() {
  const Field thigh = Sweep({{{9.2f, 89.0f, -1.0f}, 8.4f, 8.6f}, {{9.7f, 81.0f, -0.6f}, 8.3f, 8.6f}, {{9.8f, 72.0f, 0.0f}, 7.6f, 8.0f}, {{9.2f, 62.0f, 0.3f}, 6.6f, 6.9f}, {{8.6f, 54.5f, 0.4f}, 5.6f, 6.0f}, {{8.3f, 49.0f, 0.3f}, 5.3f, 5.8f}, {{8.3f, 44.0f, -0.3f}, 4.9f, 5.3f}});
  const Field outerThigh = Ellipsoid({12.4f, 69.0f, 1.6f}, {2.9f, 12.5f, 4.4f}, {0, 0, 6});
  const Field innerKnee = Ellipsoid({6.0f, 56.6f, 3.2f}, {2.7f, 4.6f, 2.9f}, {0, 0, -8});
  const Field kneeCap = Ellipsoid({8.5f, 51.4f, 4.6f}, {2.6f, 2.8f, 1.9f});
  const Field shank = Sweep({{{8.3f, 46.0f, -0.6f}, 4.9f, 5.2f}, {{8.5f, 37.0f, -1.6f}, 5.0f, 5.3f}, {{8.3f, 28.0f, -1.9f}, 4.3f, 4.5f}, {{8.6f, 19.0f, -2.5f}, 3.6f, 3.6f}, {{8.4f, 12.0f, -3.0f}, 3.2f, 3.5f}, {{7.9f, 7.0f, -3.2f}, 3.3f, 4.1f}});
  const Field calf = Ellipsoid({6.4f, 35.0f, -4.3f}, {3.0f, 7.6f, 3.1f}, {6, 0, -3}).Join(Ellipsoid({10.3f, 36.6f, -4.1f}, {2.8f, 7.0f, 3.0f}, {6, 0, 3}), 1.0f);
  const Field tendon = Tube({{8.0f, 24, -4.6f}, {7.8f, 16, -5.6f}, {7.6f, 10.0f, -6.4f}, {7.5f, 5.0f, -7.6f}}, 1.3f, 1.2f);
  const Field hollow = Ellipsoid({8.3f, 48.5f, -7.2f}, {1.8f, 5.0f, 1.6f});
  return thigh.Join(outerThigh, 3.6f).Join(innerKnee, 2.0f).Join(kneeCap, 1.3f).Join(shank, 2.4f).Join(calf, 2.0f).Join(tendon, 1.6f).Carve(hollow, 1.6f)
      .Join(Ball(InnerMalleolus + Vec(0.4f, 1.2f, 0), 1.1f), 1.0f).Join(Ball(OuterMalleolus + Vec(-0.3f, 1.2f, 0), 1.15f), 1.0f);
}

Field Foot() {
  const Field sole = Sweep({{{7.4f, 3.3f, -6.6f}, 3.1f, 3.3f}, {{7.6f, 3.5f, -2.5f}, 3.1f, 3.5f}, {{8.9f, 3.6f, 2.0f}, 4.2f, 3.4f}, {{9.2f, 2.4f, 7.5f}, 4.7f, 2.2f}, {{9.4f, 1.8f, 10.2f}, 4.7f, 1.6f}}, {.square = 2.6f});
  std::vector<Field> toes;
  for (int ray = 1; ray <= 5; ++ray) {
    const auto j = ToeJoints(ray);
    const float r = ray == 1 ? 1.25f : 0.85f - 0.04f * float(ray);
    toes.push_back(Sweep({{j[1] + Vec(0, 0.1f, -0.6f), r * 1.05f}, {j[2] + Vec(0, 0.05f, 0), r}, {j.back() + Vec(0, 0.1f, -0.1f), r * 0.95f}}));
  }
  const Field instep = Capsule({7.3f, 7.2f, -1.6f}, {7.6f, 3.6f, 5.4f}, 2.9f, 2.0f);
  const Field arch = Ellipsoid({4.2f, 0.6f, 1.2f}, {2.4f, 1.7f, 4.2f});
  return sole.Join(instep, 1.8f).Join(JoinAll(toes, 0.18f), 0.9f).Carve(arch, 1.2f).Keep(HalfSpace({0, 0.02f, 0}, {0, -1, 0}), 0.5f);
}

Field Arm() {
  const Field cap = Ellipsoid({18.9f, 137.9f, -2.6f}, {4.6f, 6.6f, 5.5f}, {0, 0, 12});
  const Field upper = Sweep({{{18.6f, 139.0f, -2.8f}, 4.2f, 5.0f}, {{19.9f, 131.5f, -2.5f}, 4.2f, 5.0f}, {{20.9f, 123.5f, -2.4f}, 3.9f, 4.7f}, {{21.8f, 116.0f, -2.8f}, 3.65f, 4.0f}, {{22.4f, 111.2f, -3.1f}, 3.85f, 3.6f}, {{23.0f, 107.5f, -2.9f}, 4.1f, 3.6f}});
  const Field biceps = Ellipsoid({20.7f, 124.0f, 0.2f}, {2.7f, 6.6f, 2.6f}, {0, 0, 9});
  const Field triceps = Ellipsoid({20.6f, 126.5f, -5.0f}, {3.0f, 7.0f, 2.5f}, {0, 0, 9});
  const Field lower = Sweep({{{23.1f, 108.0f, -2.9f}, 4.1f, 3.6f}, {{24.2f, 102.5f, -2.6f}, 4.1f, 3.7f}, {{25.6f, 96.0f, -2.2f}, 3.5f, 3.1f}, {{26.9f, 90.0f, -1.8f}, 2.95f, 2.35f}, {{27.9f, 85.5f, -1.5f}, 2.95f, 2.0f}});
  const Field outer = Ellipsoid({25.9f, 106.0f, -1.6f}, {1.9f, 6.0f, 2.2f}, {0, 0, 10});
  const Field point = Ball({21.5f, 111.2f, -5.5f}, 1.25f);
  return cap.Join(upper, 2.4f).Join(biceps, 1.8f).Join(triceps, 1.8f).Join(lower, 2.0f).Join(outer, 1.6f).Join(point, 1.2f);
}

Field Hand() {
  const Mat axes = HandAxes();
  const auto at = [&](float x, float y, float z) { return Wrist + axes * Vec(x, y, z); };
  const Field palm = Sweep({{at(-0.05f, 2.4f, 0.0f), 2.6f, 1.8f}, {at(0, 0.6f, 0.1f), 2.95f, 1.95f}, {at(0.1f, -2.2f, 0.25f), 3.4f, 1.7f}, {at(0.0f, -5.5f, 0.3f), 4.0f, 1.45f}, {at(-0.1f, -8.6f, 0.35f), 4.05f, 1.15f}}, {.side = axes[0], .square = 2.7f});
  const Field ball = Ellipsoid(Vec(0), {1.6f, 3.1f, 1.5f}).Placed(axes * TurnMatrix({0, 0, 32}), at(2.5f, -3.6f, 1.2f));
  const Field edge = Ellipsoid(Vec(0), {1.2f, 3.4f, 1.25f}).Placed(axes, at(-2.6f, -4.6f, 0.8f));
  std::vector<Field> fingers;
  for (int ray = 1; ray <= 5; ++ray) {
    const auto j = FingerJoints(ray);
    const float r = ray == 1 ? 1.12f : ray == 5 ? 0.78f : 0.9f;
    const Vec front = axes[2] * 0.08f;
    std::vector<Station> stations;
    if (ray == 1) stations = {{j[0] + front, 1.4f}, {j[1] + front, 1.2f}};
    else stations = {{glm::mix(j[0], j[1], 0.8f) + front, r * 1.05f}, {j[1] + front, r * 1.08f}};
    for (size_t i = 2; i + 1 < j.size(); ++i) stations.push_back({glm::mix(j[i - 1], j[i], 0.5f) + front, r * 0.97f}), stations.push_back({j[i] + front, r * 0.98f});
    stations.push_back({j.back() - axes[1] * -0.15f, r * 0.78f});
    fingers.push_back(Sweep(stations, {.side = axes[0]}));
  }
  return palm.Join(ball, 1.2f).Join(edge, 1.0f).Join(JoinAll(fingers, 0.12f), 0.7f);
}

Field Head() {
  const Field cranium = Ellipsoid({0, 167.0f, -0.9f}, {7.6f, 7.85f, 8.6f}).Join(Ellipsoid({3.2f, 169.0f, -2.8f}, {4.2f, 4.0f, 4.4f}), 2.0f).Join(Ellipsoid({0, 167.3f, 3.5f}, {6.2f, 6.3f, 6.2f}), 2.5f).Join(Ellipsoid({0, 164.0f, -5.0f}, {5.4f, 4.6f, 4.5f}), 2.0f);
  const Field face = Sweep({{{0, 165.5f, 3.6f}, 6.3f, 5.9f}, {{0, 161.0f, 3.8f}, 6.3f, 5.6f}, {{0, 156.8f, 4.0f}, 5.4f, 5.3f}, {{0, 153.6f, 4.6f}, 3.8f, 4.2f}}, {.ends = 0.5f, .square = 2.3f});
  const Field chin = Ellipsoid({0, 153.2f, 8.0f}, {1.9f, 1.5f, 1.3f});
  const Field jaw = Tube({{5.4f, 159.5f, 1.2f}, {4.9f, 155.5f, 2.0f}, {3.4f, 154.1f, 5.2f}, {1.2f, 153.2f, 7.5f}}, 1.1f, 1.0f);
  const Field cheek = Ellipsoid({4.7f, 160.9f, 6.1f}, {2.0f, 1.7f, 1.9f}).Join(Ellipsoid({5.9f, 161.4f, 3.0f}, {1.45f, 1.6f, 3.0f}), 1.2f);
  const Field brow = Tube({{0.9f, 165.9f, 9.2f}, {2.9f, 166.3f, 8.9f}, {4.9f, 165.6f, 7.2f}}, 0.75f, 0.6f);
  const Field socket = Ellipsoid({3.2f, 163.75f, 9.75f}, {2.2f, 1.35f, 1.35f}, {0, 20, 0});
  const Field lids = Ellipsoid({3.15f, 163.65f, 7.15f}, {1.6f, 1.2f, 1.4f}, {0, 14, 0});
  const Field slit = Tube({{1.75f, 163.35f, 8.2f}, {3.1f, 163.15f, 8.62f}, {4.5f, 163.45f, 7.7f}}, 0.09f, 0.07f);
  const Field muzzle = Ellipsoid({0, 158.3f, 5.9f}, {3.9f, 3.6f, 3.75f}).Join(Ellipsoid({1.7f, 161.4f, 7.2f}, {1.9f, 2.4f, 2.1f}), 1.2f);
  const Field bridge = Sweep({{{0, 165.2f, 8.8f}, 1.0f, 0.9f}, {{0, 163.4f, 9.4f}, 0.95f, 1.1f}, {{0, 161.6f, 10.2f}, 1.05f, 1.3f}, {{0, 160.7f, 10.8f}, 1.0f, 1.0f}}, {.ends = 0.8f});
  const Field wing = Ellipsoid({1.2f, 160.35f, 9.9f}, {0.62f, 0.72f, 1.0f}, {0, 20, 0});
  const Field nostril = Ellipsoid({0.62f, 159.55f, 10.4f}, {0.32f, 0.4f, 0.62f}, {20, 12, 0});
  const Field upperLip = Sweep({{{0, 157.4f, 9.6f}, 0.45f, 0.6f}, {{0.7f, 157.5f, 9.55f}, 0.45f, 0.55f}, {{2.4f, 156.95f, 8.6f}, 0.15f, 0.25f}}, {.side = {0, 1, 0}});
  const Field lowerLip = Sweep({{{0, 156.35f, 9.5f}, 0.55f, 0.6f}, {{1.0f, 156.4f, 9.35f}, 0.5f, 0.55f}, {{2.4f, 156.85f, 8.55f}, 0.15f, 0.25f}}, {.side = {0, 1, 0}});
  const Field mouth = Tube({{0, 156.95f, 10.35f}, {1.2f, 156.92f, 10.0f}, {2.3f, 156.85f, 9.0f}}, 0.12f, 0.04f);
  const Field groove = Capsule({0, 159.2f, 10.4f}, {0, 158.1f, 10.7f}, 0.25f);
  const Field underLip = Ellipsoid({0, 155.2f, 10.0f}, {1.9f, 0.55f, 0.8f});
  const Field rim = Tube({{7.0f, 161.3f, 0.8f}, {7.4f, 163.6f, 0.6f}, {8.0f, 164.9f, -0.6f}, {8.4f, 164.2f, -2.0f}, {8.1f, 162.0f, -1.8f}, {7.3f, 160.0f, -0.3f}, {7.0f, 159.2f, 0.4f}}, 0.42f, 0.5f);
  const Field shell = Ellipsoid({7.45f, 162.4f, -0.7f}, {0.95f, 2.6f, 1.65f}, {-12, 24, 8});
  const Field bowl = Ellipsoid({8.25f, 161.8f, -0.2f}, {0.7f, 1.1f, 0.85f});
  const Field ear = shell.Join(rim, 0.3f).Carve(bowl, 0.3f).Join(Ellipsoid({7.05f, 161.6f, 0.75f}, {0.35f, 0.55f, 0.35f}), 0.2f);
  return cranium.Join(face, 2.2f).Join(jaw, 2.4f).Join(chin, 1.8f).Join(cheek, 1.6f).Join(brow, 1.2f).Join(muzzle, 2.4f).Carve(socket, 0.9f).Join(lids, 0.5f).Carve(slit, 0.12f)
      .Join(bridge, 0.8f).Join(wing, 0.5f).Carve(nostril, 0.2f).Join(upperLip, 0.5f).Join(lowerLip, 0.45f).Carve(mouth, 0.2f).Carve(groove, 0.3f).Carve(underLip, 0.6f).Join(ear, 0.5f);
}

Field Neck() {
  const Field column = Sweep({{{0, 158.0f, -1.2f}, 5.4f, 5.8f}, {{0, 152.5f, -0.9f}, 5.3f, 5.7f}, {{0, 147.5f, -1.5f}, 5.7f, 5.9f}, {{0, 143.0f, -2.2f}, 7.0f, 6.2f}});
  const Field headTurner = Capsule({5.2f, 159.0f, -1.8f}, {1.7f, 143.0f, 3.4f}, 1.6f, 1.0f);
  const Field larynx = Ellipsoid(AdamsApple + Vec(0, 0, 0.3f), {1.3f, 1.7f, 1.2f});
  const Field notch = Ellipsoid({0, 142.6f, 4.9f}, {1.3f, 1.1f, 1.3f});
  return column.Join(headTurner, 1.4f).Join(larynx, 1.2f).Carve(notch, 1.0f);
}

// Redder where blood shines through, darker at brows and scalp.
Paint SkinPaint(Vec q, Vec, const FieldNode&) {
  const Vec p(std::abs(q.x), q.y, q.z);
  const auto near = [&](Vec at, float reach) { return std::exp(-glm::dot(p - at, p - at) / (reach * reach)); };
  Vec colour = glm::mix(Colour("DDB398"), Colour("D3A287"), 0.5f + 0.6f * Clouds(p / 4.f, 3, 3));
  const float blush = 0.5f * near({4.6f, 160.2f, 7.2f}, 1.9f) + 0.45f * near({0.5f, 160.6f, 11.0f}, 1.3f) + 0.4f * near({8.2f, 162, -1}, 2.3f) + 0.3f * near(Patella, 3.5f) + 0.3f * near({21.5f, 111, -6}, 2.4f) +
                      0.3f * near(ToeJoints(1).back(), 2.5f) + 0.3f * near(Heel, 2.5f);
  colour = glm::mix(colour, Colour("C97F6A"), std::min(blush, 0.6f));
  const float lips = Smooth(1.0f, 0.82f, std::sqrt(std::pow(p.x / 2.45f, 2.f) + std::pow((p.y - 156.9f) / Mix(0.95f, 0.3f, Smooth(0.9f, 2.4f, p.x)), 2.f))) * Smooth(7, 8, p.z);
  colour = glm::mix(colour, Colour("BC7566"), 0.7f * lips);
  colour = glm::mix(colour, Colour("A8695A"), 0.8f * Smooth(1.25f, 0.95f, glm::length(p - Vec(9.6f, 128.4f, 9.6f))));
  // Eyebrows and lashes, in strokes.
  const float arc = p.y - (166.05f + 0.35f * std::sin((p.x - 1.2f) * 0.8f));
  const float brow = Smooth(0.42f, 0.2f, std::abs(arc)) * Smooth(1.0f, 1.6f, p.x) * Smooth(5.4f, 4.4f, p.x) * Smooth(5, 6, p.z);
  const float strokes = 0.65f + 0.5f * Noise(Vec(p.x * 9 - p.y * 5, p.y * 2.5f, 0), 5);
  colour = glm::mix(colour, Colour("6B4A3A"), std::clamp(brow * strokes, 0.f, 0.85f));
  const float lash = Smooth(0.13f, 0.05f, std::abs(p.y - 163.22f - 0.1f * std::pow(p.x - 3.1f, 2.f))) * Smooth(1.7f, 2.0f, p.x) * Smooth(4.6f, 4.3f, p.x) * Smooth(6.8f, 7.2f, p.z);
  colour = glm::mix(colour, Colour("5A4034"), 0.7f * lash);
  const float scalp = Smooth(0, 1.5f, p.y - (161.5f + 0.8f * std::max(p.z + 1, 0.f) + 0.05f * p.z * p.z)) * Smooth(155, 160, p.y);
  colour = glm::mix(colour, Colour("B08D78"), 0.22f * scalp);
  return {colour, 0.006f * Noise(p / 0.25f, 8)};
}

}  // namespace

const Field& Skin() {
  static const Field skin = Trunk().Join(Leg(), 2.6f).Join(Foot(), 1.6f).Join(Arm(), 1.5f).Join(Hand(), 1.2f).Join(Neck(), 2.0f).Join(Head(), 1.6f).Symmetric();
  return skin;
}

Vec SkinPoint(Vec from, Vec to, float depth) {
  const Vec step = glm::normalize(to - from);
  Vec p = from;
  for (int i = 0; i < 200 && Skin()(p) + depth > 0.02f && glm::dot(to - p, step) > 0; ++i) p += step * std::max((Skin()(p) + depth) * 0.8f, 0.02f);
  return p;
}

namespace {
const Shapes shapes([](ShapeList& list) { list.Add("cutis", 14000, [] { return Skin(); })
      .Detail(0.3f)
      .Finer([] { return Ball({0, 162.5f, 0.5f}, 12.5f).Join(Ball(Wrist + Vec(1, -10, 0), 11)).Symmetric(); }, 0.6f)
      .Painted(SkinPaint); });
}
}  // namespace sample
