/*
 * Adds the finer marks of hands and feet to the skin: OnHandsAndFeet takes a point of the body
 * with the paint it has so far, and returns that paint with new colour and height. The helpers for
 * veins, folds, tendons and clefts give a strength, which it scales into a tint or a relief. Apart
 * from the clefts between toes, the marks come from static tables, built from joints and landmarks
 * at the first call and only read afterwards. The nails are laid on last, since they replace the
 * relief beneath them.
 */
#include "body/landmarks.h"
#include "body/surface/HandsAndFeet.h"

namespace sample {

using namespace mark;

// Points mainly along the hand's first axis and half as far towards the palm, because the thumb is
// turned against the other fingers. Its length is about 1.006, so normalise it where a unit vector
// is needed.
Vec BackOfThumb() { return HandAxes() * Vec(0.9f, 0, 0.45f); }

namespace {

// A nail lies on the back of a finger's or toe's last bone.
struct Nail {
  // Nails() makes the three directions unit vectors at right angles, so a dot product with one of
  // them is a distance in centimetres.
  Vec at, along, across, out;
  float width, length;  // half of them
};

std::vector<Nail> Nails() {
  std::vector<Nail> nails;
  const auto add = [&](const std::vector<Vec>& joints, float way, Vec out, float width, float length) {
    // Counted from the end, so it works for any ray with two joints or more.
    const Vec last = joints[joints.size() - 2], along = glm::normalize(joints.back() - last);
    // Takes away the part of out that runs along the bone, so that the nail lies flat however the
    // finger bends. An out parallel to the bone would leave nothing to normalise.
    out = glm::normalize(out - along * glm::dot(out, along));
    nails.push_back({glm::mix(last, joints.back(), way), along, glm::cross(along, out), out, width, length});
  };
  for (int ray = 1; ray <= 5; ++ray) {
    add(FingerJoints(ray), 0.7f, ray == 1 ? BackOfThumb() : HandAxes() * Vec(0, 0, -1), ray == 1 ? 0.72f : ray == 5 ? 0.46f : 0.56f, ray == 1 ? 0.75f : ray == 5 ? 0.5f : 0.62f);
    // The smaller nails narrow outwards: 0.5 - 0.03 * 2 = 0.44 for the second toe, 0.35 for the
    // fifth.
    add(ToeJoints(ray), ray == 1 ? 0.7f : 0.8f, {0, 1, 0.25f}, ray == 1 ? 0.74f : 0.5f - 0.03f * float(ray), ray == 1 ? 0.72f : 0.36f);
  }
  return nails;
}

Paint WithNails(Vec p, Paint skin) {
  static const std::vector<Nail> nails = Nails();
  for (const Nail& nail : nails) {
    const Vec q = p - nail.at;
    // Skips points more than about 1.48 away, the root of 2.2, and those less than 0.12 outwards
    // of the bone: else the nail would show on the pad too.
    if (glm::dot(q, q) > 2.2f || glm::dot(q, nail.out) < 0.12f) continue;
    // Both are 0 in the middle and 1 or -1 at the edges; v grows towards the tip.
    const float u = glm::dot(q, nail.across) / nail.width, v = glm::dot(q, nail.along) / nail.length;
    if (std::abs(u) > 1.3f) continue;  // on the next toe
    // Straight at the sides, round at both ends; centimetres from the edge.
    const float in = nail.width * (1 - std::pow(std::pow(std::abs(u), 3.5f) + std::pow(std::abs(v), 2.6f), 1 / 3.f));
    // The fold of skin is strongest where in is -0.05, just outside the plate, and has fallen to
    // 1/e at 0.01. It fades towards the tip, where no skin borders the nail.
    const float plate = Smooth(-0.03f, 0.04f, in), off = (in + 0.05f) / 0.06f, fold = std::exp(-off * off) * Smooth(1.0f, 0.5f, v);
    // The square of u curves both borders: at u = 0.5 that of the moon lies 0.45 * 0.25 = 0.11
    // nearer to the root than in the middle.
    const float moon = Smooth(-0.5f, -0.62f, v + 0.45f * u * u), free = Smooth(0.78f, 0.9f, v + 0.12f * u * u);
    const Vec bed = glm::mix(glm::mix(Colour("E5AE9C"), Colour("F0D0C0"), 0.7f * moon), Colour("F0DDCE"), 0.7f * free);
    skin.colour = glm::mix(glm::mix(skin.colour, Colour("9E5F50"), 0.5f * fold), bed, 0.9f * plate);
    // Relief made earlier vanishes under the plate, which has a level of its own and slopes down
    // at its front edge.
    skin.height = skin.height * (1 - plate) + 0.022f * plate * Smooth(1.05f, 0.75f, v) - 0.02f * fold;
  }
  return skin;
}

// The clamp makes the nearer end count for points beyond it: from (3, 1) to the run from (0, 0) to
// (2, 0) the share is 6 / 4, cut to 1, and the distance 1.41. The ends must differ, for the
// squared length of the run is the divisor.
float FromLine(Vec2 p, Vec2 a, Vec2 b) {
  const Vec2 run = b - a, from = p - a;
  return glm::distance(from, run * std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f));
}

// The lines in which the palm and the fingers fold: 1 in the middle of one.
float OnPalmLine(Vec at) {
  struct Line {
    std::vector<Vec2> way;
    float depth = 1;
  };
  // All lines lie in the hand's own plane, measured from the wrist, with the fingers towards
  // negative y. Depth plays no part until the test against the back below.
  static const std::vector<Line> lines = [] {
    std::vector<Line> all;
    const std::vector<std::vector<Vec>> ofPalm = {{{-3.5f, -7.1f, 0}, {-2.2f, -7.5f, 0}, {-0.6f, -8.1f, 0}, {0.7f, -8.9f, 0}, {1.5f, -10.0f, 0}},
                                                  {{3.4f, -7.8f, 0}, {1.7f, -7.2f, 0}, {0, -6.3f, 0}, {-1.9f, -5.0f, 0}},
                                                  {{3.4f, -7.8f, 0}, {2.1f, -6.9f, 0}, {1.2f, -5.4f, 0}, {0.7f, -3.6f, 0}, {0.5f, -1.6f, 0}}};
    for (const auto& line : ofPalm) {
      all.emplace_back();
      for (int i = 0; i <= 16; ++i) all.back().way.push_back(Vec2(CurveAt(line, float(i) / 16)));
    }
    // Those of the wrist are short and shallow.
    all.push_back({{{-1.5f, 0.5f}, {-0.5f, 0.3f}, {0.4f, 0.32f}, {1.3f, 0.55f}}, 0.25f}), all.push_back({{{-0.9f, 1.3f}, {0.1f, 1.2f}, {1.0f, 1.35f}}, 0.2f});
    for (int ray = 2; ray <= 5; ++ray) {
      const std::vector<Vec> joints = FingerJoints(ray);
      // A vector times the matrix gives its dot product with each axis, which undoes HandAxes() *
      // v as long as the axes are unit vectors at right angles.
      const auto flat = [](Vec joint) { return Vec2((joint - Wrist) * HandAxes()); };
      // This still runs along the finger; the swap of x and y in the next statement turns it by 90
      // degrees. Each fold is thus 1.5 long.
      const Vec2 across = 0.75f * glm::normalize(Vec2(flat(joints[2]) - flat(joints[1])));
      for (const Vec2 fold : {flat(glm::mix(joints[1], joints[2], 0.46f)), flat(joints[2]), flat(joints[3])}) all.push_back({{fold + Vec2(-across.y, across.x), fold - Vec2(-across.y, across.x)}});
    }
    return all;
  }();
  // At y = -14 the limit is 0.3 + 0.17 * 5 = 1.15. Points under it leave before the loop over the
  // lines.
  const float back = 0.3f + 0.17f * std::max(-9 - at.y, 0.f);  // the fingers are a little bent
  if (at.z < back) return 0;
  float deepest = 0;
  for (const auto& [way, depth] : lines)
    for (size_t i = 0; i + 1 < way.size(); ++i) {
      // In a palm line of 17 points toEnd falls from 15 / 17 in the first piece to 0 in the last,
      // so the line thins out at one end only. The folds of the fingers have two points and keep
      // their full strength.
      const float off = FromLine(Vec2(at), way[i], way[i + 1]), toEnd = float(way.size() - 2 - i) / float(way.size());
      deepest = std::max(deepest, depth * std::exp(-off * off / 0.008f) * (way.size() > 2 ? Smooth(-0.1f, 0.4f, toEnd) : 1));
    }
  // Rises over 0.4 from the limit, so the lines don't stop at a hard edge there.
  return deepest * Smooth(back, back + 0.4f, at.z);
}

// On the back, the skin over the joints of fingers and toes lies in short folds.
float OnFold(Vec p) {
  struct Joint {
    Vec at, along, across, back;
    float reach;
  };
  static const std::vector<Joint> joints = [] {
    std::vector<Joint> all;
    const auto add = [&](const std::vector<Vec>& ray, Vec back, float reach) {
      // Begins past the knuckle and stops before the tip, which has no next joint to take a
      // direction from.
      for (size_t i = 2; i + 1 < ray.size(); ++i) {
        // Taken from both neighbours, the direction lies between those of the two bones that meet
        // here.
        const Vec along = glm::normalize(ray[i + 1] - ray[i - 1]), out = glm::normalize(back - along * glm::dot(back, along));
        all.push_back({ray[i], along, glm::cross(along, out), out, i == 2 ? reach : 0.6f * reach});
      }
    };
    for (int ray = 1; ray <= 5; ++ray) {
      add(FingerJoints(ray), ray == 1 ? BackOfThumb() : -HandAxes()[2], 0.34f);
      add(ToeJoints(ray), {0, 1, 0}, ray == 1 ? 0.34f : 0.22f);
    }
    return all;
  }();
  float most = 0;
  for (const Joint& joint : joints) {
    const Vec q = p - joint.at;
    if (glm::dot(q, q) > 2) continue;
    const float along = glm::dot(q, joint.along), aside = glm::dot(q, joint.across);
    // The folds are 0.21 apart. The square of aside bends them towards the joint at their sides.
    // Its sign flips at along = 0, but the cosine is the same for both signs, so no seam appears.
    const float wave = std::cos((along + 0.25f * aside * aside * (along > 0 ? 1.f : -1.f)) * 2 * 3.14159f / 0.21f);
    most = std::max(most, Smooth(0.2f, 0.9f, wave) * std::exp(-along * along / (joint.reach * joint.reach)) * Smooth(0.75f, 0.35f, std::abs(aside)) * Smooth(0.25f, 0.5f, glm::dot(q, joint.back)));
  }
  return most;
}

// Where two toes lie against each other, little light falls.
float BetweenToes(Vec p) {
  float nearest = 9;
  for (int ray = 2; ray <= 5; ++ray) {
    const auto a = ToeJoints(ray - 1), b = ToeJoints(ray);
    // The run starts between the toes, at nine tenths of the way from their second to their third
    // joint. The inner toe's joint is counted from the end because it may be the big toe; the
    // outer one needs five joints.
    const Vec root = 0.5f * (glm::mix(a[1], a[2], 0.9f) + glm::mix(b[1], b[2], 0.9f)), tip = Vec(0.5f * (a[a.size() - 2].x + b[3].x), 1.2f, b[4].z);
    const Vec run = tip - root, from = p - root;
    nearest = std::min(nearest, glm::distance(from, run * std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f)));
  }
  return Smooth(0.6f, 0.2f, nearest);
}

// On the back of hand and foot, the tendons that stretch fingers and toes lift the skin a little.
float OnTendon(Vec p, bool hand) {
  static const auto lines = [](bool ofHand) {
    std::vector<std::pair<Vec, Vec>> all;
    for (int ray = ofHand ? 2 : 1; ray <= 5; ++ray) {
      const auto joints = ofHand ? FingerJoints(ray) : ToeJoints(ray);
      // The starts lie close together and fan out to the knuckles: in the hand x goes from 0.55
      // for the second ray to -0.2 for the fifth.
      all.push_back(ofHand ? std::pair{InHand(0.3f - 0.25f * float(ray - 3), -1.5f, -1.6f), joints[1] - 1.1f * HandAxes()[2]} : std::pair{ByAnkle(-1.6f + 0.5f * float(ray), -1.6f, 4.6f), joints[1] + Vec(0, 1.1f, 0)});
    }
    return all;
  };
  static const auto ofHand = lines(true), ofFoot = lines(false);
  float most = 0;
  for (const auto& [from, to] : hand ? ofHand : ofFoot) {
    const Vec run = to - from, q = p - from;
    const float along = glm::dot(q, run) / glm::dot(run, run);
    if (along < 0 || along > 1.15f) continue;
    // Seen from above, since it lies on the skin wherever that is.
    const Vec aside = glm::normalize(glm::cross(run, hand ? HandAxes()[2] : Vec(0, 1, 0.35f)));
    // As aside is at right angles to the run, this ignores both the place along the tendon and the
    // height above it.
    const float off = glm::dot(q, aside) / (hand ? 0.23f : 0.2f + 0.08f * along);
    most = std::max(most, std::exp(-off * off) * Smooth(0, hand ? 0.35f : 0.7f, along) * Smooth(1.15f, 0.9f, along));
  }
  // Keeps the lift off the palm and the lower sides of the foot, which the distance seen from
  // above would not tell apart.
  return most * (hand ? Smooth(-0.5f, -1, glm::dot(p - Wrist, HandAxes()[2])) : Smooth(2.2f, 3, p.y));
}

// Veins shine through where the skin is thinnest: on the inner side of the wrist, and on the back of hand and foot.
float OnVein(Vec p) {
  static const std::vector<std::vector<Vec>> veins = [] {
    const std::vector<std::vector<Vec>> ways = {
        {InHand(0.6f, 1.0f, 1.6f), InHand(0.9f, 3.2f, 1.8f), InHand(0.3f, 6.0f, 2.1f), InHand(0.9f, 9.5f, 2.5f), InHand(0.5f, 13.0f, 2.8f)},
        {InHand(-0.9f, 1.6f, 1.6f), InHand(-1.1f, 4.2f, 1.9f), InHand(0.3f, 6.0f, 2.1f)},
        {InHand(1.3f, -7.4f, -1.3f), InHand(0.6f, -5.2f, -1.4f), InHand(0.9f, -2.6f, -1.6f), InHand(1.9f, 0.6f, -1.6f), InHand(2.2f, 4.0f, -1.4f)},
        {InHand(-1.1f, -7.0f, -1.3f), InHand(-0.8f, -4.8f, -1.4f), InHand(0.6f, -5.2f, -1.4f)},
        {InHand(-0.8f, -4.8f, -1.4f), InHand(-1.5f, -2.2f, -1.6f), InHand(-1.9f, 0.6f, -1.7f)},
        {InFoot(-1.9f, 4.0f, 11.0f), InFoot(-1.5f, 5.2f, 8.4f), InFoot(-2.4f, 6.6f, 4.6f), InFoot(-3.0f, 9.0f, 2.0f)},
        {InFoot(-1.5f, 5.2f, 8.4f), InFoot(0.6f, 4.9f, 8.8f), InFoot(2.8f, 3.8f, 7.4f), InFoot(3.6f, 4.4f, 4.0f)}};
    std::vector<std::vector<Vec>> all;
    for (const auto& way : ways) {
      all.emplace_back();
      // Turns each way into 14 short pieces and shifts the points a little in x, so that the veins
      // waver. The start of the way goes into the noise, which gives each its own course.
      for (int i = 0; i <= 14; ++i) all.back().push_back(CurveAt(way, float(i) / 14) + 0.12f * Vec(Noise(Vec(float(i) * 0.45f, way[0].y, 0), 31), 0, 0));
    }
    return all;
  }();
  float most = 0;
  for (const auto& vein : veins)
    for (size_t i = 0; i + 1 < vein.size(); ++i) {
      const Vec run = vein[i + 1] - vein[i], from = p - vein[i];
      if (glm::dot(from, from) > 3) continue;
      const Vec off = from - run * std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f);
      // It lies some way below or above the skin; only aside does it end.
      const Vec out = p.y > 30 ? HandAxes()[2] : glm::normalize(Vec(0, 1, 0.4f));
      // Splits the distance into depth and sideways parts, so that a vein some way under the skin
      // still draws a narrow line.
      const float deep = glm::dot(off, out), aside2 = glm::dot(off, off) - deep * deep;
      // Counts pieces from the start of the vein, so it comes up over the first three of its 14.
      const float rising = Smooth(0, 3, float(i) + glm::dot(from, run) / glm::dot(run, run));  // out of the depth
      most = std::max(most, rising * std::exp(-aside2 / 0.03f) * Smooth(1.1f, 0.6f, std::abs(deep)));
    }
  return most;
}

}  // namespace

// Works on one side of the body, with the hand at x above 20. Points elsewhere return as they
// came.
Paint OnHandsAndFeet(Vec p, Paint skin) {
  const bool hand = p.x > 20 && p.y < 89 && p.y > 64, foot = p.y < 9;
  // Wider than the bounds of hand and foot, because the veins run on up the forearm and over the
  // ankle.
  if ((p.x > 20 && p.y < 102 && p.y > 70) || p.y < 12) {
    const float vein = OnVein(p);
    skin.colour = glm::mix(skin.colour, Colour("8E989C"), 0.15f * vein);
    skin.height += 0.02f * vein;
  }
  if (!hand && !foot) return skin;
  // Is 1 at the place itself and 1/e at the distance reach.
  const auto near = [&](Vec at, float reach) { return std::exp(-glm::dot(p - at, p - at) / (reach * reach)); };
  float blush = 0;
  for (int ray = 1; ray <= 5; ++ray) {
    const auto joints = hand ? FingerJoints(ray) : ToeJoints(ray);
    // The strongest spot counts, here and below, so neighbours that overlap don't add up to a
    // darker red.
    blush = std::max(blush, 0.42f * near(joints.back(), hand || ray == 1 ? 2.0f : 1.4f));
    for (size_t i = 1; hand && i + 1 < joints.size(); ++i) blush = std::max(blush, 0.34f * near(joints[i] - 0.7f * HandAxes()[2], i == 1 ? 1.3f : 1.0f));
  }
  // On the sole: at the middle of the heel the blush reaches 0.12 + 0.2 = 0.32, between the spots
  // it sinks towards 0.12.
  if (foot) blush = std::max(blush, Smooth(1.2f, 0.1f, p.y) * (0.12f + 0.2f * std::max(near(InFoot(-0.2f, 0, -3), 3), near(InFoot(1.5f, 0, 11.5f), 4))));
  skin.colour = glm::mix(skin.colour, Colour("CB7C68"), blush);
  // OnPalmLine expects the hand's own coordinates, the other two those of the body.
  const float cleft = foot && p.z > 8 && p.y < 4 ? BetweenToes(p) : 0, line = hand ? OnPalmLine((p - Wrist) * HandAxes()) : 0, fold = OnFold(p);
  skin.colour = glm::mix(skin.colour, Colour("8E5243"), 0.22f * cleft);
  skin.colour = glm::mix(skin.colour, Colour("A8685A"), std::max(0.34f * line, 0.32f * fold));
  skin.height -= 0.045f * line + 0.022f * fold;
  skin.height += 0.05f * OnTendon(p, hand);
  // Must stay last: the plate wipes out the height of the folds and tendons set above.
  return WithNails(p, skin);
}

}  // namespace sample
