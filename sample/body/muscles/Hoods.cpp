/*
 * Shapes the tendons and sheaths that wrap a finger, as heights over its bones that depend on the
 * place along and around it. For the back, HeightOf melts strips and a membrane together, and
 * HoodOn keeps the result for each ray. For the palm, WithFlexors fills the gap between bones and
 * tendons, which gives a smooth body of the kind FlexorSheath can be laid on. A height below zero
 * lies under the surface, and that is how borders vanish.
 */
#include "body/muscles/Hoods.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "body/muscles/AroundFinger.h"

namespace sample {
namespace {

// A strip of tendon on a finger, place by place.
struct Pass {
  // The whole part of `along` is the bone and the fraction the share of it. `turn` is in degrees
  // from the back, the other two in centimetres.
  float along, turn, half, high;  // how far along and around the finger, half its breadth, and its height above the bone
};
using Strip = std::vector<Pass>;
// Strips begin and end at this height, so their ends sink in and leave no step.
constexpr float Gone = -0.05f;  // in the bone

struct Pattern {
  std::vector<Strip> strips;  // on both sides of the middle
  // The membrane over the knuckle: where it begins on the back and at the sides, where it ends beside a strip and between two, and how far around it goes.
  float opens, atSides, closes, between, reach;
};

const Pattern& PatternOf(int ray) {
  static const Pattern finger{{// The tendon and its middle slip, which ends on the second bone.
                               {{0.7f, 0, 0.2f, Gone}, {0.82f, 0, 0.21f, 0.12f}, {0.95f, 0, 0.24f, 0.12f}, {1.3f, 0, 0.17f, 0.11f}, {1.9f, 0, 0.14f, 0.1f}, {2.05f, 0, 0.18f, 0.08f}, {2.14f, 0, 0.22f, 0.04f}, {2.22f, 0, 0.22f, Gone}},
                               // The side bands, which meet before the last joint.
                               {{1.02f, 92, 0.1f, Gone}, {1.12f, 84, 0.12f, 0.06f}, {1.35f, 71, 0.13f, 0.09f}, {1.6f, 62, 0.12f, 0.1f}, {2.05f, 60, 0.12f, 0.1f}, {2.35f, 48, 0.12f, 0.1f}, {2.65f, 22, 0.12f, 0.1f}, {2.85f, 6, 0.14f, 0.1f}, {3.03f, 0, 0.19f, 0.08f}, {3.14f, 0, 0.23f, 0.04f}, {3.22f, 0, 0.23f, Gone}}},
                              0.84f, 0.97f, 1.46f, 1.24f, 82};
  static const Pattern thumb{{{{0.7f, 0, 0.2f, Gone}, {0.82f, 0, 0.21f, 0.12f}, {0.95f, 0, 0.25f, 0.12f}, {1.4f, 0, 0.2f, 0.11f}, {1.85f, 0, 0.2f, 0.1f}, {2.05f, 0, 0.23f, 0.08f}, {2.15f, 0, 0.26f, 0.04f}, {2.24f, 0, 0.26f, Gone}}},
                             0.86f, 0.95f, 1.3f, 1.16f, 56};
  static const Pattern little = [] {
    constexpr float Slender = 0.78f;
    Pattern pattern = finger;
    // Only the breadth shrinks, 0.2 to 0.156; courses and heights remain those of the other
    // fingers.
    for (Strip& strip : pattern.strips)
      for (Pass& pass : strip) pass.half *= Slender;
    return pattern;
  }();
  return ray == 1 ? thumb : ray == 5 ? little : finger;
}

// Needs two passes or more, with `along` growing. On the finger's middle strip 1.6 lies halfway
// between 1.3 and 1.9, so half is 0.155 and high 0.105. Beyond either end the last values hold.
Pass At(const Strip& strip, float along) {
  size_t i = 1;
  while (i + 1 < strip.size() && strip[i].along < along) ++i;
  const Pass &a = strip[i - 1], &b = strip[i];
  const float t = std::clamp((along - a.along) / (b.along - a.along), 0.f, 1.f);
  return {along, Mix(a.turn, b.turn, t), Mix(a.half, b.half, t), Mix(a.high, b.high, t)};
}

// Equal values gain a quarter of the width: 0.1 and 0.1 with 0.05 give 0.1125. If they are a width
// or more apart, the greater one is returned unchanged.
float SmoothMax(float a, float b, float width) {
  const float h = std::max(width - std::abs(a - b), 0.f) / width;
  return std::max(a, b) + h * h * width * 0.25f;
}

float HeightOf(const Pattern& pattern, const BesideFinger& place) {
  constexpr float Steep = 1.2f, Melting = 0.05f, Membrane = 0.045f, Border = 0.1f, Domed = 0.35f;
  const float around = std::min(place.turn / pattern.reach, 1.f), hollow = std::sin(3.14159f * around);
  // The far border is scalloped. On a finger it lies at 1.46 in the middle of the back, but
  // halfway to the reach, at 41 degrees, at 1.24, where the membrane begins at 0.905.
  const float begins = Mix(pattern.opens, pattern.atSides, around), ends = Mix(pattern.closes, pattern.between, hollow);
  // Centimetres to the nearest border, negative outside, where the membrane therefore dives under
  // the bone.
  const float within = std::min({(place.along - begins) * place.bone, (ends - place.along) * place.bone, place.Arc(pattern.reach - place.turn)});
  float high = std::min(Membrane * Smooth(0, Border, within), Steep * within);
  for (const Strip& strip : pattern.strips) {
    const Pass pass = At(strip, place.along);
    const float off = std::abs(place.Arc(place.turn - pass.turn)) / pass.half;
    // A strip 0.1 high is 0.065 at its edge and from there drops by 1.2 per centimetre: 0.05
    // farther out only 0.005 is left. Both formulas meet at the edge, so there is no step.
    high = SmoothMax(high, off < 1 ? pass.high * (1 - Domed * std::pow(off, 4.f)) : pass.high * (1 - Domed) - Steep * (off - 1) * pass.half, Melting);
  }
  return high;
}

}  // namespace

const Field& HoodOn(int ray) {
  static const std::array<Field, 5> hoods = [] {
    constexpr float Beyond = 0.03f;
    std::array<Field, 5> all;
    for (int i = 1; i <= 5; ++i) {
      const Pattern& pattern = PatternOf(i);
      float last = 0;
      for (const Strip& strip : pattern.strips) last = std::max(last, strip.back().along);
      // The patterns are statics, so the field may keep a reference to one. The end is taken from
      // the longest strip, since the side bands run a bone farther than the middle one.
      all[size_t(i - 1)] = OnFinger({i, pattern.strips[0].front().along, last + Beyond, BonesOfFinger(i), [&pattern](const BesideFinger& place) { return HeightOf(pattern, place); }, Gone});
    }
    return all;
  }();
  return hoods[size_t(ray - 1)];
}

Field FingerHoods(int first, int last) {
  std::vector<Field> all;
  for (int ray = first; ray <= last; ++ray) all.push_back(HoodOn(ray));
  return JoinAll(all);
}

Field WithFlexors(int ray, float from, float to, const Field& tendons) {
  constexpr float Step = 0.35f, Highest = 1.8f, Least = 0.25f, Narrow = 0.66f, Below = 0.05f, Aside = 0.06f, Bridged = 0.2f, Cell = 0.07f;
  constexpr int Tightened = 12;
  std::vector<Station> filling;
  std::vector<Vec> ways;
  std::vector<float> tops;
  const std::vector<AroundFinger> places = PlacesAround(ray, from, to, Step);
  for (const AroundFinger& place : places) {
    Vec& way = ways.emplace_back(-place.back);
    float& top = tops.emplace_back(Least);
    // From outside inwards, each direction is searched for the first place within a tendon.
    // Straight towards the palm comes first, and a slanting way must beat the best so far by more
    // than 0.06, so that the filling does not waver from side to side.
    for (const float degrees : {0.f, 15.f, -15.f, 30.f, -30.f}) {
      const Vec there = place.side * std::sin(glm::radians(degrees)) - place.back * std::cos(glm::radians(degrees));
      float reach = Highest;
      while (reach > top && tendons(place.at + there * reach) > 0) reach -= 0.02f;
      if (reach > top + (degrees == 0 ? 0 : Aside)) top = reach, way = there;
    }
  }
  for (int round = 0; round < Tightened; ++round)
    for (size_t i = 1; i + 1 < tops.size(); ++i) tops[i] = std::max(tops[i], 0.5f * (tops[i - 1] + tops[i + 1]));
  // Reaches from 0.05 to 0.05 short of the top: a top of 0.8 gives a middle at 0.4 and a half
  // height of 0.35. `Least` keeps that half height above zero.
  for (size_t i = 0; i < places.size(); ++i) filling.push_back({places[i].at + ways[i] * (0.5f * tops[i]), Narrow * places[i].half, 0.5f * tops[i] - Below});
  return JoinAll({BonesOfFinger(ray), tendons, Sweep(filling, {.side = places[0].side, .square = 2.2f})}, Bridged).Cached(Cell, Grid::Smooth);
}

Field FlexorSheath(int ray, float from, float to, const Field& within) {
  constexpr float Edge = 118, BesideShaft = 16, AtEnd = 150, Thin = 0.09f, Ring = 0.025f, Steep = 1.2f, Round = 0.12f, Fades = 0.4f, Least = 0.04f, Farthest = 1.15f;
  return OnFinger({ray, from, to + 0.05f, within, [=](const BesideFinger& place) {
                     const float left = (to - place.along) * place.bone, passed = (place.along - from) * place.bone;
                     // How far towards the palm the sheath's border lies: 118 degrees at the
                     // joints, 102 at mid-shaft.
                     const float shaft = place.along - std::floor(place.along), holds = Edge - BesideShaft * std::sin(3.14159f * shaft);  // the shafts are bowed
                     // Towards both ends the border moves to 150 degrees, so the sheath narrows to
                     // a strip on the palm side.
                     const float edge = Mix(AtEnd, holds, Smooth(0, 1.2f, left) * Smooth(-0.2f, 1.1f, passed));
                     const float inside = std::min({passed - Round, left, place.Arc(place.turn - edge), Farthest - place.away});  // the tendons of the next finger have their own
                     // A thicker ring on each bone, whole from 0.22 to 0.52 of its length and gone
                     // before 0.14 and after 0.62: there the sheath is 0.115 thick instead of
                     // 0.09.
                     const float ring = Smooth(0.14f, 0.22f, shaft) * Smooth(0.62f, 0.52f, shaft);
                     // The cap by `inside` turns the height negative past any border, so the
                     // sheath's edge closes against what it lies on.
                     return std::min(Mix(Least, Thin + Ring * ring, Smooth(0, Fades, left)) * Smooth(-0.02f, Round, inside), Steep * inside);
                   }, 0, true});
}

}  // namespace sample
