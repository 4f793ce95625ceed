// The form of arms and legs, hands and feet.
#include "body/landmarks.h"
#include "body/surface/HandsAndFeet.h"
#include "body/surface/Parts.h"

namespace sample {

using namespace mark;

namespace {

// The inner side of the shin lies right under the skin, from its edge to the inner border of the bone. Beside the one rise the muscles in
// front, behind the other the calf.
Field BesideShin() {
  // Cover is what lies between bone and surface. Top and Bottom are the heights between which the
  // shin is shaped; outside them open lets go of it.
  constexpr float Cover = 0.46f, Top = 42, Bottom = 12;
  struct Section {
    Vec edge, border;
    float open;  // towards knee and ankle the leg has its own form
  };
  const auto at = [](float y) {
    // They go on beyond both ends, and it opens slowly there: else the skin has a crease.
    constexpr float Beyond = 6;
    // The heights go down in even steps of 6, from 48 to 6. The formula for along counts on that,
    // so a new point must keep the spacing, and both lists need the same heights.
    static const std::vector<Vec> edges = {{9.3f, Top + Beyond, 3.35f}, {8.8f, Top, 2.75f}, {8.3f, 36, 2.15f}, {7.95f, 30, 1.5f}, {7.8f, 24, 0.85f}, {7.55f, 18, -0.15f}, {7.4f, Bottom, -1.1f}, {7.25f, Bottom - Beyond, -2.05f}};
    static const std::vector<Vec> borders = {{4.35f, Top + Beyond, -0.5f}, {5.5f, Top, -0.5f}, {6.65f, 36, -0.5f}, {6.8f, 30, -0.9f}, {6.68f, 24, -1.2f}, {6.5f, 18, -1.8f}, {6.2f, Bottom, -2.5f}, {5.9f, Bottom - Beyond, -3.2f}};
    // Height 30 gives 18 / 42 = 3 / 7, the place of the fourth of eight points. The clamp holds
    // the end points for all heights beyond.
    const float along = std::clamp((Top + Beyond - y) / (Top - Bottom + 2 * Beyond), 0.f, 1.f);
    // Starts without a slope and then grows nearly evenly: 4 past the border gives 16 / 8 = 2.
    const auto opening = [](float past) { return past > 0 ? past * past / (past + 4) : 0; };
    // Opening begins at 40.5 and at 14.5, a little inside both ends. At the height of 42 it is
    // 0.75 * 2.25 / 5.5 = 0.31.
    return Section{CurveAt(edges, along), CurveAt(borders, along), std::max(0.75f * opening(y - Top + 1.5f), 0.55f * opening(Bottom + 2.5f - y))};
  };
  const Box leg{{0, 0, -18}, {22, 110, 22}};
  // Negative inside, like the two below. The slope of 0.35 makes the gradient about 1.06 long, the
  // root of 1 + 0.35 * 0.35; dividing by it keeps the value a distance within the level section.
  const Field muscles = Formula([=](Vec p) { const Section s = at(p.y); return (p.z - s.edge.z - Cover - 0.35f * (p.x - s.edge.x)) / 1.06f - s.open; }, leg);
  const Field bone = Formula([=](Vec p) {
    const Section s = at(p.y);
    // The direction from edge to border within the level section; y holds the part along z.
    const Vec2 face = glm::normalize(Vec2(s.border.x - s.edge.x, s.border.z - s.edge.z));
    const float bulge = 0.2f + 0.6f * Smooth(31, 40, p.y);  // below the knee three tendons end there
    // Measures across that direction, positive towards the other leg. At height 24, a point 1
    // inwards of the edge gives about 0.88 - 0.46 - 0.2 = 0.22 and so lies outside.
    return face.y * (p.x - s.edge.x) - face.x * (p.z - s.edge.z) - Cover - bulge - s.open;
  }, leg);
  // The factors 0.8 and 0.6 form a unit direction already, so nothing needs dividing here.
  const Field calf = Formula([=](Vec p) { const Section s = at(p.y); return 0.8f * (p.z - s.border.z) - 0.6f * (p.x - s.border.x) - Cover - s.open; }, leg);
  // A point is inside if it lies behind the front plane and also behind the plane of the bone or
  // that of the calf. LegForm uses this to cut, so it can take flesh away but never add any.
  return bone.Join(calf, 0.8f).Keep(muscles, 0.8f);
}

}  // namespace

// Lays muscles, tendons and bones over a core that runs from the hip to below the ankle. Points
// from ByKnee and ByAnkle follow their landmark, while plain coordinates stay where they are:
// after moving a joint, check the sections between.
Field LegForm() {
  const Field core = Sweep({{{9.5f, 91.0f, -0.9f}, 7.6f, 8.3f},
                            {{9.6f, 84.0f, -0.8f}, 8.1f, 8.5f},
                            {{9.6f, 77.0f, -0.4f}, 7.9f, 8.3f},
                            {{9.5f, 69.0f, 0.0f}, 7.3f, 7.6f},
                            {{9.1f, 61.0f, 0.1f}, 6.3f, 6.7f},
                            {ByKnee(0.6f, 7.0f, -0.1f), 5.5f, 6.0f},
                            {ByKnee(0.5f, 2.0f, -0.1f), 5.15f, 5.5f},
                            {ByKnee(0.6f, -2.5f, -0.7f), 5.0f, 5.1f},
                            {ByKnee(0.8f, -8.0f, -1.3f), 4.9f, 5.2f},
                            {{9.0f, 34.0f, -1.5f}, 4.7f, 5.0f},
                            {{8.9f, 27.0f, -1.9f}, 4.1f, 4.4f},
                            {{8.7f, 20.0f, -2.3f}, 3.5f, 3.7f},
                            {ByAnkle(0.7f, 6.2f, 0.1f), 3.1f, 3.1f},
                            {ByAnkle(0.3f, 1.2f, 0.0f), 3.0f, 3.4f},
                            {ByAnkle(0.1f, -2.8f, 0.0f), 3.0f, 3.7f}});
  const Field straight = Sweep({{{11.4f, 90.0f, 4.2f}, 1.8f}, {{11.0f, 80.0f, 5.4f}, 2.9f, 2.7f}, {{10.1f, 69.0f, 5.3f}, 2.9f, 2.7f}, {{9.1f, 60.0f, 4.5f}, 2.0f, 1.9f}, {ByKnee(0.4f, 4.5f, 3.2f), 1.3f, 1.1f}});
  // The side along z makes the first width count from front to back, so this muscle is broad there
  // and thin outwards.
  const Field outer = Sweep({{{14.6f, 87.0f, 0.4f}, 3.0f, 2.2f}, {{14.4f, 75.0f, 1.4f}, 4.2f, 3.0f}, {{13.1f, 64.0f, 2.0f}, 3.6f, 2.6f}, {ByKnee(3.4f, 8.0f, 2.4f), 1.9f, 1.5f}}, {.side = {0, 0, 1}});
  const Field inner = Sweep({{{6.6f, 70.0f, 3.0f}, 2.0f, 1.9f}, {{5.4f, 61.0f, 2.9f}, 2.9f, 2.4f}, {ByKnee(-2.9f, 8.2f, 2.6f), 2.3f, 2.1f}, {ByKnee(-2.2f, 4.6f, 2.7f), 1.1f, 1.1f}}, {.side = {0, 0, 1}});
  const Field adductors = Ellipsoid({5.2f, 80.0f, -0.8f}, {4.2f, 9.0f, 5.6f}, {0, 0, 5});
  const Field hamstrings = Sweep({{{7.4f, 84.0f, -5.0f}, 3.6f, 2.6f}, {{8.6f, 73.0f, -4.8f}, 4.4f, 3.0f}, {{8.8f, 63.0f, -3.9f}, 3.6f, 2.5f}, {ByKnee(0.6f, 6.0f, -2.2f), 2.6f, 1.4f}});
  // The two cords at the back of the knee, one on each side; kneePit is cut between them.
  const Field strings = Tube({{6.0f, 60.0f, -4.0f}, ByKnee(-2.9f, 4.0f, -4.2f), ByKnee(-2.5f, -2.5f, -2.8f)}, 1.1f, 0.8f).Join(Tube({{11.6f, 60.0f, -3.8f}, ByKnee(3.9f, 4.0f, -3.8f), ByKnee(3.9f, -2.2f, -2.4f)}, 1.1f, 0.9f));
  const Field innerTendons = Tube({{4.3f, 57.0f, -1.4f}, ByKnee(-3.75f, 5.0f, -2.6f), ByKnee(-3.8f, 1.0f, -2.9f), ByKnee(-3.4f, -3.0f, -2.3f)}, 1.15f, 1.0f);
  const Field kneeCap = Ellipsoid(ByKnee(0.3f, 3.8f, 4.45f), {2.3f, 2.5f, 1.75f}, {-6, 0, 0});
  const Field kneeTendon = Tube({ByKnee(0.3f, 2.0f, 4.5f), ByKnee(0.4f, -1.5f, 3.8f), ByKnee(0.5f, -5.0f, 2.8f)}, 1.15f, 1.2f);
  const Field shin = Tube({ByKnee(0.4f, -5.0f, 2.1f), {8.2f, 34.0f, 1.5f}, {8.0f, 25.0f, 0.9f}, {7.7f, 17.0f, -0.4f}, ByAnkle(0.2f, 3.2f, 1.2f)}, 1.2f, 0.9f);
  const Field shinMuscle = Sweep({{ByKnee(2.8f, -4.0f, 0.4f), 1.6f}, {{10.9f, 36.0f, 0.8f}, 2.2f}, {{10.1f, 27.0f, 0.3f}, 1.8f}, {{8.6f, 17.0f, -1.0f}, 1.1f}});
  // Two heads with a belly: it is highest a hand's breadth below the knee, and runs out into the heel's tendon.
  const Field calf = Sweep({{ByKnee(-1.7f, 0.0f, -3.6f), 1.9f, 1.4f}, {ByKnee(-2.0f, -8.0f, -5.35f), 3.0f, 2.7f}, {{6.3f, 33.5f, -5.3f}, 2.9f, 2.6f}, {{7.3f, 25.5f, -4.2f}, 2.2f, 1.8f}, {{7.7f, 20.0f, -4.0f}, 1.5f, 1.2f}}).Join(Sweep({{ByKnee(2.6f, 0.0f, -3.6f), 1.8f, 1.4f}, {ByKnee(2.9f, -7.5f, -5.3f), 2.7f, 2.6f}, {{10.6f, 35.0f, -5.1f}, 2.5f, 2.3f}, {{9.8f, 27.5f, -4.1f}, 2.1f, 1.7f}, {{9.2f, 20.0f, -3.6f}, 1.4f, 1.1f}}), 0.7f);
  // Runs down the outer side and passes behind the ankle bone, which is why its last two points
  // lie further back.
  const Field fibularMuscles = Tube({ByKnee(4.1f, -7.0f, -2.4f), {12.0f, 30.0f, -2.9f}, {11.75f, 22.0f, -3.2f}, {10.95f, 15.0f, -3.9f}, ByAnkle(2.7f, 3.2f, -1.45f), ByAnkle(2.5f, -0.4f, -1.6f)}, 1.45f, 1.2f);
  // Starts at height 30, well above the calf's end at 20, so the two overlap and the belly runs
  // out without a step.
  const Field heelTendon = Tube({{8.5f, 30.0f, -3.8f}, {8.2f, 22.5f, -5.0f}, {8.0f, 16.0f, -5.6f}, ByAnkle(0.0f, 2.2f, -3.1f), ByAnkle(-0.2f, -2.8f, -4.2f)}, 1.4f, 1.0f);
  // These are carved, not joined: hollows on both sides of the heel's tendon, which make it stand
  // out.
  const Field besideTendon = Tube({{11.0f, 16.5f, -8.0f}, ByAnkle(2.65f, 3.6f, -4.3f), ByAnkle(2.6f, 0.2f, -4.5f)}, 0.9f, 1.3f).Join(Tube({{5.2f, 16.5f, -7.9f}, ByAnkle(-2.5f, 3.6f, -4.2f), ByAnkle(-2.5f, 0.6f, -4.4f)}, 0.9f, 1.2f));
  const Field kneePit = Ellipsoid(ByKnee(0.5f, 2.0f, -7.8f), {1.9f, 5.5f, 1.8f});
  const Field ankle = Ball(InnerMalleolus + Vec(0.4f, 2.1f, 0.1f), 1.15f).Join(Capsule(OuterMalleolus + Vec(-0.2f, 1.0f, 0), OuterMalleolus + Vec(-0.2f, 2.4f, -0.1f), 1.22f, 1.45f));
  // Fleshy parts get large numbers and melt into each other, the kneecap a small one and stays
  // distinct. The hollows follow the muscles, which would otherwise fill them. The ankle bones
  // come after Keep, so the plane of the shin can't shave them off.
  return core.Join(adductors, 2.6f).Join(hamstrings, 2.6f).Join(straight, 2.2f).Join(outer, 2.2f).Join(inner, 1.8f).Join(strings, 1.4f).Join(innerTendons, 1.2f).Join(kneeTendon, 1.4f).Join(kneeCap, 1.0f)
      .Join(shin, 1.4f).Join(shinMuscle, 1.6f).Join(calf, 1.7f).Join(fibularMuscles, 1.2f).Join(heelTendon, 1.4f).Carve(besideTendon, 1.3f).Carve(kneePit, 1.8f).Keep(BesideShin(), 0.8f).Join(ankle, 1.2f);
}

// Builds heel, sole and instep first, then adds the toes as one row. All places but those of the
// toes' joints are given by InFoot and ByAnkle.
Field FootForm() {
  const Field heel = Ellipsoid(InFoot(-0.2f, 3.0f, -2.5f), {3.0f, 3.6f, 3.9f}, {-8, 0, 0});
  const Field sole = Sweep({{InFoot(-0.1f, 3.3f, -1.5f), 2.8f, 3.3f}, {InFoot(0.6f, 3.3f, 3.5f), 3.7f, 3.1f}, {InFoot(1.2f, 2.7f, 7.5f), 4.0f, 2.5f}, {InFoot(1.5f, 2.1f, 9.6f), 4.1f, 1.9f}}, {.ends = 0.6f, .square = 2.4f});
  const Field instep = Sweep({{ByAnkle(-0.1f, 0.3f, 0.0f), 2.7f}, {ByAnkle(-0.4f, -2.5f, 3.3f), 2.7f, 2.03f}, {InFoot(-0.6f, 3.95f, 7.3f), 2.7f, 1.67f}, {InFoot(-0.8f, 2.5f, 11.4f), 1.9f, 1.5f}});
  const Field ball = Ellipsoid(InFoot(-1.6f, 1.8f, 11.9f), {1.75f, 1.75f, 2.5f}, {0, -6, 0});
  const Field edge = Capsule(InFoot(1.7f, 1.9f, -1.5f), InFoot(5.2f, 1.45f, 9.6f), 1.7f, 1.3f);
  const Field arch = Ellipsoid(InFoot(-3.4f, 0.5f, 4.8f), {2.4f, 1.7f, 4.2f});
  std::vector<Field> heads, toes, webs;
  for (int ray = 1; ray <= 5; ++ray) {
    const auto j = ToeJoints(ray);
    // The big toe ends at its fourth joint and the others at their fifth, so it needs sections of
    // its own. It also gets no head here, since ball takes that place, and no web, since it has no
    // neighbour before it.
    if (ray == 1) {
      toes.push_back(Sweep({{j[1] + Vec(0, 0.1f, 0.5f), 1.35f, 1.25f}, {glm::mix(j[1], j[2], 0.6f) + Vec(0, 0.1f, 0), 1.12f, 1.1f}, {j[2] + Vec(-0.02f, 0.05f, 0), 1.2f, 1.08f}, {glm::mix(j[2], j[3], 0.55f) + Vec(-0.02f, 0, 0), 1.27f, 1.02f}, {j[3] + Vec(0.02f, 0, -0.5f), 1.1f, 0.88f}}));
      continue;
    }
    // From 0.88 for the second toe down to 0.76 for the fifth.
    const float r = 0.96f - 0.04f * float(ray);
    const Vec behind = glm::mix(j[0], j[1], 0.45f);
    // Takes only x and z from the bone and its height from the joint, so the capsule lies nearly
    // level instead of rising with the bone into the instep.
    heads.push_back(Capsule({behind.x, j[1].y + 0.3f, behind.z}, j[1] + Vec(0, 0, 0.3f), 1.5f, 1.6f - 0.07f * float(ray)));
    toes.push_back(Sweep({{j[1] + Vec(0, 0.2f, 0.3f), r}, {glm::mix(j[1], j[2], 0.7f) + Vec(0, 0.3f, 0), r * 0.92f}, {j[2] + Vec(0, 0.18f, 0), r * 0.98f}, {j[3] + Vec(0, 0.1f, 0), r * 0.92f}, {j[4] + Vec(0, 0, -0.3f), r, r * 0.95f}}));
    // Toes lie against each other. What fills the cleft between them is thicker than the finest cells: a narrow gap would fray.
    const auto before = ToeJoints(ray - 1);
    // The middle between two neighbouring toes at the same share of their length. The inner toe is
    // followed less far, 0.9 for the big toe and 0.8 for the others. before.back() fits both the
    // big toe and the longer rows of joints.
    const auto between = [&](float along) { return 0.5f * (CurveAt({before[1], before[2], before.back()}, along * (ray == 2 ? 0.9f : 0.8f)) + CurveAt({j[1], j[2], j[4]}, along)); };
    webs.push_back(Sweep({{between(0.2f), 0.4f, 0.55f}, {between(0.85f), 0.36f, 0.36f}}));
  }
  // The toes are joined among themselves with a small number, so that they stay apart as shapes;
  // the webs then fill the clefts.
  const Field forefoot = JoinAll(heads, 1.0f), row = JoinAll(toes, 0.25f).Join(JoinAll(webs), 0.35f);
  // The arch is cut before the row is added, so it doesn't thin the toes. Keep comes last and
  // flattens everything, toes included, at a height of 0.02 above the ground.
  return heel.Join(sole, 1.4f).Join(instep, 1.6f).Join(edge, 1.8f).Join(ball, 1.0f).Join(forefoot, 1.2f).Carve(arch, 1.2f).Join(row, 0.6f).Keep(HalfSpace({0, 0.02f, 0}, {0, -1, 0}), 0.5f);
}

// The core goes from the shoulder past the wrist into the palm, so that arm and hand overlap where
// they are joined. The muscles are laid on it from the top down.
Field ArmForm() {
  const Field core = Sweep({{{18.0f, 139.0f, -2.8f}, 3.7f, 4.2f},
                            {{19.3f, 131.5f, -2.5f}, 3.6f, 4.2f},
                            {{20.3f, 124.0f, -2.5f}, 3.35f, 4.0f},
                            {ByElbow(-1.1f, 6.2f, 0.4f), 3.3f, 3.6f},
                            {ByElbow(-0.4f, 0.8f, 0.2f), 3.65f, 3.2f},
                            {ByElbow(0.3f, -3.3f, 0.3f), 3.65f, 3.3f},
                            {{23.6f, 102.5f, -2.7f}, 3.55f, 3.2f},
                            {{24.8f, 97.0f, -2.5f}, 3.2f, 2.8f},
                            {InHand(-0.85f, 5.58f, -0.42f), 2.95f, 2.3f},
                            {InHand(-0.25f, 1.76f, -0.24f), 2.95f, 2.0f},
                            {InHand(-0.15f, -1.99f, -0.12f), 2.5f, 1.5f}, {{28.0f, 82.0f, -1.5f}, 1.8f, 1.0f}});
  // Broad from front to back and thin outwards, as the side along z makes the first number the
  // width in that direction. Its top section lies over the shoulder, further in than the start of
  // the core.
  const Field deltoid = Sweep({{{16.0f, 141.8f, -2.6f}, 4.2f, 2.0f}, {{19.3f, 140.0f, -2.6f}, 5.2f, 3.0f}, {{20.5f, 134.5f, -2.5f}, 4.4f, 2.5f}, {{21.0f, 128.5f, -2.2f}, 2.2f, 1.5f}, {{20.9f, 125.0f, -2.1f}, 0.9f, 0.8f}}, {.side = {0, 0, 1}, .ends = 0.8f});
  const Field biceps = Sweep({{{18.9f, 133.0f, 0.2f}, 1.6f}, {{19.9f, 126.5f, 0.1f}, 2.5f, 2.3f}, {{20.7f, 120.5f, 0.0f}, 2.5f, 2.3f}, {ByElbow(-0.7f, 3.7f, 2.6f), 1.5f, 1.2f}});
  const Field triceps = Sweep({{{18.6f, 134.0f, -4.8f}, 1.9f, 1.8f}, {{19.9f, 127.0f, -4.9f}, 3.0f, 2.3f}, {{20.9f, 120.5f, -4.8f}, 2.7f, 1.9f}, {ByElbow(-0.7f, 3.2f, -1.5f), 1.8f, 1.2f}});
  const Field outer = Sweep({{ByElbow(1.1f, 4.7f, 0.6f), 1.2f}, {ByElbow(2.7f, -1.8f, 1.4f), 2.0f}, {{25.9f, 103.0f, -1.8f}, 1.9f}, {{26.9f, 96.0f, -1.7f}, 1.0f}});
  const Field inner = Sweep({{ByElbow(-2.3f, 0.7f, 0.8f), 1.2f}, {ByElbow(-1.0f, -5.3f, 1.5f), 2.1f}, {{23.0f, 99.0f, -1.6f}, 1.8f}, {{25.2f, 92.5f, -1.3f}, 0.9f}});
  const Field point = Ellipsoid(ByElbow(-0.6f, 0.6f, -2.2f), {1.1f, 1.6f, 1.2f});
  const Field bend = Ellipsoid(ByElbow(-0.3f, 0.4f, 4.9f), {1.8f, 1.5f, 1.0f});
  // The bend of the elbow is carved last, so that no muscle joined later fills the hollow again.
  return core.Join(deltoid, 2.0f).Join(triceps, 1.5f).Join(biceps, 1.3f).Join(outer, 1.5f).Join(inner, 1.5f).Join(point, 1.1f).Carve(bend, 1.4f);
}

// Everything is given in the hand's own axes: x towards the thumb, y up the arm and z out of the
// palm. The hand therefore keeps its form when wrist or axes change, as long as the finger joints
// follow.
Field HandForm() {
  const Mat axes = HandAxes();
  const auto at = [&](float x, float y, float z) { return Wrist + axes * Vec(x, y, z); };
  const Field palm = Sweep({{at(-0.1f, 3.0f, -0.1f), 1.8f, 1.0f}, {at(-0.1f, 0.6f, 0.0f), 2.6f, 1.6f}, {at(-0.05f, -1.2f, 0.0f), 2.8f, 1.65f}, {at(0.0f, -3.2f, 0.22f), 3.2f, 1.57f}, {at(-0.1f, -6.2f, 0.34f), 3.7f, 1.44f}, {at(0.2f, -7.7f, 0.3f), 3.45f, 1.25f}}, {.side = axes[0], .ends = 0.7f, .square = 2.6f});
  // Made at the origin and turned there by 32 degrees in the plane of the hand, then carried into
  // the body. In the product the turn stands on the right because it applies first.
  const Field ball = Ellipsoid(Vec(0), {1.55f, 3.2f, 1.45f}).Placed(axes * TurnMatrix({0, 0, 32}), at(2.4f, -3.5f, 1.1f));
  const Field edge = Ellipsoid(Vec(0), {1.15f, 3.4f, 1.2f}).Placed(axes * TurnMatrix({0, 0, -8}), at(-2.5f, -4.6f, 0.8f));
  // This runs across the hand under the fingers, so its side points along them.
  const Field pads = Sweep({{at(2.6f, -9.0f, 0.75f), 1.0f, 0.75f}, {at(-0.2f, -9.1f, 0.6f), 1.05f, 0.8f}, {at(-2.9f, -7.9f, 0.85f), 0.95f, 0.75f}}, {.side = axes[1]});
  // Ends at z = 2.65 - 0.9 = 1.75, while the face of the palm lies near 0.34 + 1.44 = 1.78. It
  // only skims the palm, and moving it slightly changes the depth a good deal.
  const Field hollow = Ellipsoid(Vec(0), {1.3f, 2.3f, 0.9f}).Placed(axes, at(-0.1f, -5.2f, 2.65f));
  std::vector<Field> fingers, knuckles, webs;
  for (int ray = 1; ray <= 5; ++ray) {
    const auto j = FingerJoints(ray);
    // The base for all widths of a finger: the middle one is the thickest, the little one the
    // thinnest. The thumb has its own numbers and doesn't use it.
    const float r = ray == 5 ? 0.8f : ray == 3 ? 0.96f : 0.93f;
    const Vec front = axes[2] * 0.1f;
    if (ray == 1) {
      // The thumb is turned against the hand, so its side comes from its own last bone and its
      // back instead of from the axes.
      const Vec across = glm::normalize(glm::cross(j[3] - j[2], BackOfThumb()));
      fingers.push_back(Sweep({{j[0] + front, 1.45f}, {glm::mix(j[0], j[1], 0.6f) + front, 1.25f}, {j[1] + front, 1.22f}, {glm::mix(j[1], j[2], 0.5f) + front, 1.02f}, {j[2] + front, 1.08f, 1.04f}, {glm::mix(j[2], j[3], 0.45f) + front, 1.06f, 0.98f}, {glm::mix(j[2], j[3], 0.82f) + front, 0.9f, 0.78f}}, {.side = across}));
      continue;
    }
    // The joints are a little wider than what lies between them, which bulges towards the palm.
    fingers.push_back(Sweep({{glm::mix(j[0], j[1], 0.8f) + front, r * 1.05f}, {j[1] + front, r * 1.1f}, {glm::mix(j[1], j[2], 0.55f) + front * 1.7f, r * 0.97f}, {j[2] + front * 0.5f, r * 0.99f, r * 0.95f}, {glm::mix(j[2], j[3], 0.5f) + front * 1.4f, r * 0.88f, r * 0.88f}, {j[3] + front * 0.5f, r * 0.87f, r * 0.8f}, {glm::mix(j[3], j[4], 0.5f) + front * 1.4f, r * 0.83f, r * 0.78f}, {j[4] + axes[1] * 0.45f + front * 0.5f, r * 0.68f, r * 0.6f}}, {.side = axes[0]}));
    // Shifted against front, towards the back of the hand, where the knuckles show.
    knuckles.push_back(Ellipsoid(Vec(0), {1.15f, 1.6f, 1.25f}).Placed(axes, j[1] + axes[1] * 0.2f - front));
    // Leaves out the fold between thumb and second finger, so there are three webs for the four
    // fingers.
    if (ray == 2) continue;
    // The fold of skin between two fingers, nearer to the palm than to the back.
    const auto before = FingerJoints(ray - 1);
    // Factor 3.5 on a front of 0.1 puts the fold 0.35 towards the palm.
    const auto beside = [&](const std::vector<Vec>& finger, float along) { return glm::mix(finger[1], finger[2], along) + 3.5f * front; };
    webs.push_back(Capsule(beside(before, 0.18f), beside(j, 0.18f), 0.6f));
  }
  // Where neighbours begin they would lie so close that their skins touch.
  std::vector<Field> gaps;
  // Three gaps, one for each pair from the second to the fifth finger.
  for (int ray = 2; ray < 5; ++ray) {
    const auto a = FingerJoints(ray), b = FingerJoints(ray + 1);
    const auto between = [&](float along) { return 0.5f * (glm::mix(a[1], a[2], along) + glm::mix(b[1], b[2], along)); };
    // Begins at 0.44 of the first bone, well beyond the webs at 0.18, so cutting the gap leaves
    // them whole. It is narrow between the fingers, 0.26 to each side, but 0.9 deep to palm and
    // back.
    gaps.push_back(Sweep({{between(0.44f), 0.26f, 0.9f}, {between(1), 0.28f, 0.9f}}, {.side = axes[0]}));
  }
  // The bump on the back of the wrist at the side of the little finger, hence negative x and z.
  const Field ulna = Ellipsoid(Vec(0), {0.85f, 1.1f, 0.8f}).Placed(axes, at(-1.9f, 1.9f, -1.4f));
  // The fingers are joined to each other with just 0.1, else they would grow together along their
  // length. The gaps must be cut last, because joining the fingers to the palm could close them
  // again.
  return palm.Join(ulna, 0.9f).Join(ball, 1.2f).Join(edge, 1.0f).Join(JoinAll(knuckles, 0.8f), 1.0f).Join(pads.Join(JoinAll(webs, 0.3f), 0.8f), 0.9f).Carve(hollow, 1.0f).Join(JoinAll(fingers, 0.1f), 0.55f).Carve(JoinAll(gaps), 0.2f);
}

}  // namespace sample
