// The relief of the skin: muscles and collar bones that show through it.
#include "body/landmarks.h"
#include "body/surface/HandsAndFeet.h"
#include "body/surface/Parts.h"
#include "body/vessels/Course.h"

namespace sample {

using namespace mark;

namespace {

// Over these the skin rises, the less the deeper they lie; over hollows it sinks. On the left.
struct Swelling {
  Field form;
  float height, width;  // of the slope beside it
};

std::vector<Swelling> Swellings() {
  const Field collarBone = Tube({{3.6f, 143.2f, 4.6f}, {5.0f, 143.4f, 4.6f}, {8.0f, 143.9f, 3.6f}, {11.5f, 144.4f, 1.0f}, {14.0f, 144.4f, -0.8f}}, 0.2f);
  // From behind the ear to the pit above the breastbone.
  const Field headTurner = Sweep({{{5.0f, 154.0f, 0.6f}, 0.7f}, {{3.8f, 149.4f, 2.9f}, 0.9f}, {{2.5f, 145.8f, 4.1f}, 0.6f}, {{1.7f, 143.8f, 4.9f}, 0.4f}});
  const Field deltoid = Sweep({{{21.2f, 138.0f, -2.4f}, 2.2f}, {{22.0f, 133.0f, -2.3f}, 1.6f}, {{21.9f, 127.5f, -2.2f}, 0.5f}});
  const Field roundDeltoid = Capsule({22.4f, 139.4f, -2.4f}, {23.0f, 136.0f, -2.4f}, 0.1f);
  const Field biceps = Sweep({{{19.2f, 131.5f, 0.8f}, 0.9f}, {{20.0f, 126.0f, 1.0f}, 1.5f}, {{20.8f, 120.5f, 1.0f}, 1.5f}, {ByElbow(-0.8f, 4.4f, 2.8f), 0.7f}});
  const Field triceps = Sweep({{{20.4f, 131.5f, -5.6f}, 0.9f}, {{21.3f, 126.0f, -6.0f}, 1.5f}, {{21.6f, 120.5f, -5.8f}, 1.0f}});
  const Field straight = Sweep({{{11.6f, 86.0f, 5.6f}, 1.0f}, {{11.0f, 79.0f, 6.5f}, 1.7f}, {{10.2f, 69.0f, 6.2f}, 1.7f}, {{9.3f, 60.0f, 4.8f}, 1.0f}, {ByKnee(0.4f, 7.4f, 3.9f), 0.5f}});
  const Field outer = Sweep({{{15.2f, 80.0f, 2.0f}, 1.2f}, {{14.6f, 72.0f, 2.6f}, 1.8f}, {{12.8f, 63.0f, 3.1f}, 1.6f}, {ByKnee(3.2f, 8.6f, 2.8f), 0.9f}});
  const Field inner = Sweep({{{6.6f, 67.0f, 4.0f}, 0.8f}, {{5.6f, 61.0f, 3.9f}, 1.8f}, {ByKnee(-2.6f, 8.4f, 3.2f), 1.9f}, {ByKnee(-2.1f, 5.4f, 3.4f), 0.8f}});
  const Field belowCollarBone = Tube({{7.6f, 141.2f, 5.6f}, {10.4f, 141.2f, 4.6f}, {12.8f, 140.6f, 3.4f}, {14.4f, 138.8f, 2.6f}}, 0.1f);  // it runs out between deltoid and breast muscle
  const Field alongCollarBone = Tube({{3.4f, 140.9f, 6.9f}, {5.6f, 141.1f, 6.7f}, {8.2f, 141.4f, 5.6f}}, 0.1f);
  // From the neck to the shoulder the outline is one hollow curve, steep at first and then flatter and flatter.
  const Field slope = Tube({{9.5f, 149.3f, -5.1f}, {10.4f, 148.5f, -5.2f}, {11.3f, 147.7f, -5.2f}}, 0.1f);
  const Field ontoShoulder = Tube({{12.9f, 146.4f, -4.4f}, {14.5f, 145.7f, -3.0f}, {16.4f, 145.3f, -2.2f}}, 0.1f);
  const Field shoulderCorner = Capsule({22.1f, 141.6f, -2.6f}, {21.7f, 141.2f, 1.0f}, 0.1f);  // it is round
  const Field nape = Tube({{0, 156.0f, -5.6f}, {0, 152.6f, -7.4f}, {0, 149.8f, -7.8f}, {0, 146.4f, -6.6f}}, 0.2f);  // fat fills its furrow
  const Field aboveBlades = Tube({{0, 145.4f, -9.9f}, {4.0f, 145.0f, -10.0f}, {8.4f, 144.2f, -10.3f}}, 0.2f);  // from the nape to the shoulder blades the back is one line
  const Field belowBladeSpine = Sweep({{{9.6f, 138.4f, -12.0f}, 0.8f}, {{12.0f, 136.6f, -10.8f}, 1.2f}, {{14.4f, 134.6f, -9.4f}, 0.8f}});
  const Field sacralDimple = Ball({4.0f, 100.2f, -9.9f}, 0.3f);
  const Field belowSeat = Tube({{2.6f, 83.0f, -9.6f}, {5.0f, 81.8f, -11.0f}, {8.0f, 81.6f, -11.2f}, {11.0f, 83.0f, -10.4f}}, 0.2f);
  const Field belowGroin = Tube({{6.4f, 88.0f, 7.5f}, {9.5f, 87.2f, 7.7f}, {12.5f, 87.6f, 7.3f}}, 0.4f);  // where belly and thigh meet
  // A round shield with a hollow on either side. Below it its tendon runs down to the shin between two pads of fat.
  const Field kneeCap = Disc(Patella + Vec(0, 0.5f, 0.8f), {0, 0.12f, 1}, 1.8f, 0.5f, 0.4f).Join(Disc(Patella + Vec(0, -0.7f, 0.8f), {0, 0.12f, 1}, 1.2f, 0.5f, 0.4f), 0.6f);
  const Field besideKneeCap = Tube({Patella + Vec(-3.1f, 1.2f, 0.5f), Patella + Vec(-3.1f, -0.3f, 0.3f), Patella + Vec(-2.5f, -2.2f, 0.2f)}, 0.1f).Join(Tube({Patella + Vec(3.1f, 1.2f, 0.5f), Patella + Vec(3.1f, -0.3f, 0.3f), Patella + Vec(2.5f, -2.2f, 0.2f)}, 0.1f));
  const Field belowKneeCap = Tube({Patella + Vec(0, -2.3f, 0.9f), ByKnee(0.4f, -1.2f, 4.6f), TibialTuberosity + Vec(0, 0.2f, 0.7f)}, 0.35f);
  const Field kneePads = Ball(Patella + Vec(-1.7f, -3.2f, 0.5f), 0.4f).Join(Ball(Patella + Vec(1.7f, -3.2f, 0.5f), 0.4f));
  // From the front, the ends of its bones make the knee broader; on its inner side it is narrower above and below them.
  const Field besideKnee = Ellipsoid(ByKnee(-4.5f, 2.0f, -0.2f), {0.5f, 1.4f, 1.5f}).Join(Ellipsoid(ByKnee(4.9f, 0.6f, -0.4f), {0.5f, 1.4f, 1.5f}));
  const Field aroundKnee = Ball(ByKnee(-5.1f, 6.4f, 0.6f), 0.1f).Join(Ball(ByKnee(-4.9f, -3.2f, -1.4f), 0.1f));
  // Fat softens the furrows between the halves of breast, belly and back. Their ends dive, so that nothing stands out there.
  const Field breastbone = Tube({{0, 142.5f, 3.8f}, {0, 137.5f, 7.4f}, {0, 130.0f, 8.6f}, {0, 122.0f, 9.2f}, {0, 111.0f, 9.1f}, {0, 103.0f, 8.8f}, {0, 98.0f, 6.0f}}, 0.1f);
  const Field spine = Tube({{0, 129.0f, -9.0f}, {0, 121.5f, -11.2f}, {0, 115.0f, -10.4f}, {0, 109.0f, -9.3f}, {0, 104.0f, -8.6f}, {0, 99.0f, -6.4f}}, 0.1f);
  // The point of the elbow between two hollows, and beside it the inner knob of the arm bone.
  const Field elbow = Ellipsoid(ByElbow(-0.7f, 0.9f, -2.9f), {0.45f, 0.9f, 0.4f}), innerKnob = Ball(ByElbow(-3.2f, 0.9f, -0.6f), 0.3f);
  const Field besideElbow = Capsule(ByElbow(-2.3f, 1.6f, -2.4f), ByElbow(-2.2f, 0.2f, -2.4f), 0.1f).Join(Capsule(ByElbow(1.0f, 1.4f, -3.0f), ByElbow(1.3f, -0.4f, -3.0f), 0.1f));
  const Field betweenCalves = Tube({{8.8f, 43.0f, -6.5f}, {8.9f, 40.0f, -7.5f}, {8.9f, 36.0f, -7.6f}, {8.9f, 32.0f, -7.2f}, {8.7f, 28.0f, -6.2f}}, 0.1f);
  // The balls of thumb and little finger, and the pads where the fingers begin.
  const Mat hand = HandAxes();
  const Field thumbBall = Ellipsoid(Vec(0), {0.75f, 2.1f, 0.5f}).Placed(hand * TurnMatrix({0, 0, 32}), InHand(2.3f, -3.4f, 2.1f));
  const Field edgeOfHand = Ellipsoid(Vec(0), {0.5f, 2.4f, 0.4f}).Placed(hand * TurnMatrix({0, 0, -8}), InHand(-2.4f, -4.3f, 1.7f));
  const Field fingerRoots = Tube({InHand(2.5f, -8.6f, 1.4f), InHand(-0.2f, -8.6f, 1.3f), InHand(-2.8f, -7.5f, 1.5f)}, 0.35f);
  // The cushions of the fingers, between the folds of their joints, where the bones make them broader.
  std::vector<Field> cushions, broader;
  for (int ray = 1; ray <= 5; ++ray) {
    const auto joints = FingerJoints(ray);
    const Vec front = ray == 1 ? -BackOfThumb() : hand[2];
    for (size_t i = 2; i < joints.size(); ++i) {
      const bool first = i == 2;  // it begins in the palm
      if (i + 1 < joints.size()) broader.push_back(Ball(joints[i] - 0.1f * front, 0.3f));
      const auto at = [&](float along) { return glm::mix(joints[i - 1], joints[i], along) + 0.75f * front; };
      cushions.push_back(Capsule(at(first ? 0.66f : 0.4f), at(first ? 0.78f : 0.62f), 0.1f));
    }
  }
  // Between the roots of the toes the skin is spread.
  std::vector<Field> webs;
  for (int ray = 2; ray <= 5; ++ray) {
    const auto one = ToeJoints(ray - 1), next = ToeJoints(ray);
    const auto above = [&](float along, float by) { return 0.5f * (glm::mix(one[1], one[2], along) + glm::mix(next[1], next[2], along)) + Vec(0, by, 0); };
    webs.push_back(Capsule(above(0, 0.85f), above(0.75f, 0.55f), 0.2f));
  }
  const Field toeRoots = JoinAll(webs);
  // The inner ankle bone rises softly out of the leg.
  const Field innerAnkle = Ball(InnerMalleolus + Vec(-0.7f, 1.3f, -0.6f), 0.1f), aboveInnerAnkle = Ball(InnerMalleolus + Vec(0.3f, 7.5f, -0.5f), 0.1f);
  const Field behindHip = Ellipsoid({14.2f, 90.0f, -7.6f}, {1.0f, 3.0f, 1.4f});
  return {
      // hollows
      {belowCollarBone, -0.36f, 1.9f}, {alongCollarBone, -0.2f, 1.0f}, {belowBladeSpine, -0.12f, 2.0f}, {sacralDimple, -0.1f, 1.2f}, {belowSeat, -0.2f, 1.2f}, {behindHip, -0.4f, 2.0f}, {slope, -0.4f, 1.5f}, {besideElbow, -0.09f, 1.0f}, {besideKneeCap, -0.2f, 1.45f}, {aroundKnee, -0.2f, 1.7f}, {innerAnkle, -0.19f, 1.6f},
      // bones
      {collarBone, 0.72f, 0.65f}, {kneeCap, 0.34f, 1.0f}, {besideKnee, 0.26f, 1.3f}, {elbow, 0.26f, 1.2f}, {innerKnob, 0.16f, 1.0f},
      // muscles
      {headTurner, 0.28f, 0.8f}, {deltoid, 0.22f, 1.0f}, {shoulderCorner, 0.16f, 1.8f}, {roundDeltoid, 0.36f, 1.9f}, {biceps, 0.22f, 0.8f}, {triceps, 0.22f, 0.8f}, {straight, 0.2f, 1.0f}, {outer, 0.2f, 1.0f}, {inner, 0.42f, 0.95f}, {thumbBall, 0.4f, 0.95f}, {edgeOfHand, 0.3f, 1.0f},
      // fat and folds
      {belowGroin, 0.3f, 1.8f}, {belowKneeCap, 0.15f, 1.0f}, {kneePads, 0.14f, 0.9f}, {nape, 0.3f, 1.5f}, {aboveBlades, 0.6f, 1.5f}, {fingerRoots, 0.16f, 0.5f}, {toeRoots, 0.4f, 0.4f}, {JoinAll(cushions), 0.13f, 0.5f}, {JoinAll(broader), 0.09f, 0.7f}, {ontoShoulder, 0.12f, 1.5f}, {breastbone, 0.2f, 1.4f}, {spine, 0.42f, 1.6f}, {betweenCalves, 0.22f, 0.9f}, {aboveInnerAnkle, 0.3f, 2.4f}};
}

// How much of the flesh is seen. The face has its own. Where women have a skin of their own it is his alone.
float FleshShown(Vec p) {
  const float toArm = p.x + 0.13f * (p.y - 126), arm = Smooth(15, 17, toArm);
  const float his = Smooth(124, 120, p.y) * Smooth(52, 58, p.y) * (1 - arm), breast = Smooth(1, 4, p.z) * Smooth(14, 11, p.x) * Smooth(120, 124, p.y);
  const float flank = Smooth(9, 13, p.x) * Smooth(94, 99, p.y) * Smooth(118, 112, p.y) * Smooth(-8, -3, p.z);  // fat covers the crest of the hip
  const float back = Smooth(104, 110, p.y) * Smooth(-2, -5, p.z) * (1 - arm);  // broad muscles lie over it
  const Vec byVein = (p - ByElbow(-4.1f, 5.5f, 2.0f)) / Vec(3, 8, 3);  // on the inner side of the arm, vein and nerve run right under it
  const float calf = Smooth(44, 40, p.y);  // thick fat lies over it
  const Vec onHip = (p - Vec(15.8f, 89.5f, 4.5f)) / 3.6f;  // between muscles that meet there, fat fills the gap
  const Vec onWrist = (p - InHand(-0.6f, 0, 1.4f)) / 2.6f;  // a thick ligament bridges its tendons
  const float clearest = Mix(0.9f, 1.35f, Smooth(118, 110, p.y));
  return Mix(Mix(Mix(0.65f, 0.3f, calf), clearest, std::max(his * (1 - 0.6f * flank), breast)), 0.4f, back) * Smooth(145.5f, 140, p.y) * (1 - std::exp(-glm::dot(byVein, byVein))) * (1 - std::exp(-glm::dot(onHip, onHip))) * (1 - std::exp(-glm::dot(onWrist, onWrist)));
}

constexpr float OnTrunk = 0.75f;

float TrunkRelief(Vec p) {
  const float x = std::abs(p.x);
  if (p.z < 1 || x > 17 || p.y < 88 || p.y > 143) return 0.f;
  // The straight muscle of the belly, between the lines that divide it. Below the navel its halves lie together.
  const float halves = Mix(0.45f + 0.55f * Smooth(0, 1.9f, x), 1, Smooth(106, 99, p.y));
  const float column = halves * Smooth(8.6f, 5.0f, x + 0.05f * std::max(112 - p.y, 0.f)) * Smooth(92, 100, p.y) * Smooth(127, 122, p.y);
  float straight = 0.3f * column;
  for (const float line : {107.8f, 113.2f, 118.6f}) {
    const float off = (p.y - line - 0.12f * x) / 1.3f;
    straight -= 0.17f * column * std::exp(-off * off);
  }
  // The lower border of the breast muscle, from the sternum to the fold of the armpit.
  const float border = 125.6f + 0.06f * (x - 5.5f) * (x - 5.5f), above = p.y - border;
  const float breast = 0.72f * Smooth(-2.0f, 1.8f, above) * Smooth(11.5f, 1.8f, above) * Smooth(0.2f, 3.4f, x) * Smooth(16.5f, 13, x);
  // Below it, the arch of the ribs.
  const float overArch = p.y - (123.5f - 0.85f * x - 0.05f * x * x), arch = 0.2f * Smooth(-3, 2.5f, overArch) * Smooth(9, 2.5f, overArch) * Smooth(1, 5, x) * Smooth(13.5f, 9, x);
  // The oblique one swells over the groin.
  const float overGroin = p.y - (88.0f + 0.062f * x * x);
  const float oblique = 0.22f * Smooth(-2.8f, 2.6f, overGroin) * Smooth(11, 2.6f, overGroin) * Smooth(5, 10.5f, x);
  return std::clamp((straight + breast + arch + oblique) * Smooth(1, 4, p.z), 0.f, OnTrunk);
}

}  // namespace

Field WithMuscles(const Field& skin) {
  static constexpr float Highest = 0.8f, Reach = 2.5f;  // in widths
  struct Place {
    Swelling swelling;
    Box box;
  };
  std::vector<Place> places;
  for (const Swelling& s : Swellings()) places.push_back({s, s.form.Node()->Bounds()});
  return skin.Ridged([places](Vec p) {
    float height = TrunkRelief(p);
    const Vec left(std::abs(p.x), p.y, p.z);
    for (const auto& [swelling, box] : places) {
      // Away from its ends an ellipsoid seems nearer than it is; its box does not.
      const float beyond = glm::length(glm::max(glm::max(box.low - left, left - box.high), 0.f));
      if (beyond >= Reach * swelling.width) continue;
      const float off = std::max(swelling.form(left), beyond) / swelling.width;
      if (off < Reach) height += swelling.height * (std::exp(-off * off) - std::exp(-Reach * Reach));
    }
    return std::clamp(height, -Highest, Highest);
  }, Highest);
}

Field WithFlesh(const Field& skin, const Field& alone) {
  constexpr float Cell = 0.6f, Near = 1.8f, Deepest = 1.2f, Usual = 0.6f, Highest = 0.3f, Lowest = 0.15f;  // vessels run under it
  const Field quick = alone.Cached(0.5f, Grid::Smooth);
  const Box all = skin.Node()->Bounds();
  const auto outwards = [quick](Vec p) { return glm::normalize(Slope([&](Vec q) { return quick(q); }, p, 0.3f) + Vec(0, 0, 1e-6f)); };
  const Field depth = Formula([=](Vec p) {
    const float away = quick(p);
    return std::abs(away) > Near ? Usual : std::min(FromFlesh(p - away * outwards(p)), Deepest);
  }, all).Cached(Cell, Grid::Smooth);
  // The mean of what lies around a place, in rings along the skin.
  const auto mean = [=](const Field& of, std::vector<float> rings, float cell) {
    return Formula([=](Vec p) {
      if (std::abs(quick(p)) > Near) return Usual;
      const Vec out = outwards(p), aside = glm::normalize(glm::cross(out, std::abs(out.y) < 0.8f ? Vec(0, 1, 0) : Vec(1, 0, 0))), up = glm::cross(out, aside);
      constexpr int Spokes = 7;
      float sum = 0;
      for (const float ring : rings)
        for (int i = 0; i < Spokes; ++i) {
          const float turn = 2 * 3.14159265f * (float(i) + ring) / Spokes;
          const Vec q = p + ring * (std::cos(turn) * aside + std::sin(turn) * up);
          sum += of({std::abs(q.x), q.y, q.z});
        }
      return sum / float(Spokes * rings.size());
    }, all).Cached(cell, Grid::Smooth);
  };
  const Field here = mean(depth, {0.4f, 0.9f}, Cell), around = mean(here, {1.6f, 3.0f}, 1.5f);
  return skin.Ridged([=](Vec p) {
    p.x = std::abs(p.x);
    const float share = FleshShown(p);
    if (share <= 0) return 0.f;
    const float usual = around(p), height = share * Smooth(1.15f, 0.65f, usual) * (usual - here(p)), most = height > 0 ? Highest : Lowest;  // thick fat hides all
    return most * std::tanh(height / most);
  }, Highest);
}

}  // namespace sample
