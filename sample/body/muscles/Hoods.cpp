#include "body/muscles/Hoods.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "body/landmarks.h"
#include "body/muscles/AroundFinger.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// A strip of tendon on a finger, place by place.
struct Pass {
  float along, turn, half, high;  // how far along and around the finger, half its breadth, and its height above the bone
};
using Strip = std::vector<Pass>;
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
  return ray == 1 ? thumb : finger;
}

Pass At(const Strip& strip, float along) {
  size_t i = 1;
  while (i + 1 < strip.size() && strip[i].along < along) ++i;
  const Pass &a = strip[i - 1], &b = strip[i];
  const float t = std::clamp((along - a.along) / (b.along - a.along), 0.f, 1.f);
  return {along, Mix(a.turn, b.turn, t), Mix(a.half, b.half, t), Mix(a.high, b.high, t)};
}

float SmoothMax(float a, float b, float width) {
  const float h = std::max(width - std::abs(a - b), 0.f) / width;
  return std::max(a, b) + h * h * width * 0.25f;
}

float HeightOf(const Pattern& pattern, const BesideFinger& place) {
  constexpr float Steep = 1.2f, Melting = 0.05f, Membrane = 0.045f, Border = 0.1f, Domed = 0.35f;
  const float around = std::min(place.turn / pattern.reach, 1.f), hollow = std::sin(3.14159f * around);
  const float begins = Mix(pattern.opens, pattern.atSides, around), ends = Mix(pattern.closes, pattern.between, hollow);
  const float within = std::min({(place.along - begins) * place.bone, (ends - place.along) * place.bone, place.Arc(pattern.reach - place.turn)});
  float high = std::min(Membrane * Smooth(0, Border, within), Steep * within);
  for (const Strip& strip : pattern.strips) {
    const Pass pass = At(strip, place.along);
    const float off = std::abs(place.Arc(place.turn - pass.turn)) / pass.half;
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

namespace {

// The bones of a finger with the tendons before them and what lies between, as one body.
Field WithTendons(int ray, float from, float to, const Field& tendons) {
  constexpr float Step = 0.35f, Highest = 1.8f, Least = 0.25f, Narrow = 0.68f, Below = 0.05f, Aside = 0.06f, Bridged = 0.2f, Cell = 0.07f;
  constexpr int Tightened = 12;
  std::vector<Station> filling;
  std::vector<Vec> ways;
  std::vector<float> tops;
  const std::vector<AroundFinger> places = PlacesAround(ray, from, to, Step);
  for (const AroundFinger& place : places) {
    Vec& way = ways.emplace_back(-place.back);
    float& top = tops.emplace_back(Least);
    for (const float degrees : {0.f, 15.f, -15.f, 30.f, -30.f}) {
      const Vec there = place.side * std::sin(glm::radians(degrees)) - place.back * std::cos(glm::radians(degrees));
      float reach = Highest;
      while (reach > top && tendons(place.at + there * reach) > 0) reach -= 0.02f;
      if (reach > top + (degrees == 0 ? 0 : Aside)) top = reach, way = there;
    }
  }
  for (int round = 0; round < Tightened; ++round)
    for (size_t i = 1; i + 1 < tops.size(); ++i) tops[i] = std::max(tops[i], 0.5f * (tops[i - 1] + tops[i + 1]));
  for (size_t i = 0; i < places.size(); ++i) filling.push_back({places[i].at + ways[i] * (0.5f * tops[i]), Narrow * places[i].half, 0.5f * tops[i] - Below});
  return JoinAll({BonesOfFinger(ray), tendons, Sweep(filling, {.side = places[0].side, .square = 2.2f})}, Bridged).Cached(Cell, Grid::Smooth);
}

}  // namespace

Field FlexorSheath(int ray, float from, float to, const Field& tendons) {
  constexpr float Edge = 118, BesideShaft = 16, AtEnd = 150, Thin = 0.07f, Ring = 0.03f, Steep = 1.2f, Round = 0.12f, Fades = 0.4f, Least = 0.04f;
  return OnFinger({ray, from, to + 0.05f, WithTendons(ray, from, to, tendons), [=](const BesideFinger& place) {
                     const float left = (to - place.along) * place.bone, passed = (place.along - from) * place.bone;
                     const float shaft = place.along - std::floor(place.along), holds = Edge - BesideShaft * std::sin(3.14159f * shaft);  // the shafts are bowed
                     const float edge = Mix(AtEnd, holds, Smooth(0, 1.2f, left) * Smooth(-0.2f, 1.1f, passed));
                     const float within = std::min({passed - Round, left, place.Arc(place.turn - edge)});
                     const float ring = Smooth(0.14f, 0.22f, shaft) * Smooth(0.62f, 0.52f, shaft);
                     return std::min(Mix(Least, Thin + Ring * ring, Smooth(0, Fades, left)) * Smooth(-0.02f, Round, within), Steep * within);
                   }, 0.02f, true});
}

namespace {

// Its neighbours know how thin it is.
class Flat : public FieldNode {
public:
  Flat(const std::vector<std::vector<Vec>>& rows, float thickness) : _sheet(Sheet(rows, {.thickness = thickness, .edge = 0.6f})), _quick(_sheet.Cached(0.05f, Grid::Smooth)), _half(0.5f * thickness) {}
  float At(Vec p) const override { return _quick(p); }
  Depth DepthAt(Vec p) const override { return {At(p), _half}; }
  Box Bounds() const override { return _sheet.Node()->Bounds(); }
  Grain GrainAt(Vec p) const override { return _sheet.Node()->GrainAt(p); }
  float Thinnest() const override { return 2 * _half; }

private:
  Field _sheet, _quick;
  float _half;
};

constexpr float Thickness = 0.15f;  // of a tendon on the back of the hand

// The bones that the tendons cross on their way to a finger or to the thumb.
const Field& BackOfHand(bool isThumb) {
  const auto made = [](std::vector<int> rays, std::vector<const char*> wrist) {
    std::vector<Field> bones;
    for (int ray : rays) bones.push_back(BonesOfFinger(ray));
    for (const char* bone : wrist) bones.push_back(FieldOf(bone));
    return JoinAll(bones, 0.3f).Cached(0.1f);
  };
  static const Field hand = made({2, 3, 4, 5}, {"os scaphoideum", "os lunatum", "os triquetrum", "os trapezoideum", "os capitatum", "os hamatum"}), thumb = made({1}, {"os trapezium"});
  return isThumb ? thumb : hand;
}

}  // namespace

std::vector<std::vector<Vec>> OverBack(Vec from, const Into& into, float half) {
  constexpr float Near = 0.3f, Step = 0.45f, Highest = 1.8f, AtWrist = 0.75f, AtEnd = 0.6f, Steepest = 0.5f, Sinks = 0.12f, InBone = 0.4f, Under = 0.07f;
  constexpr int Rows = 3, Tightened = 40, Evened = 2;
  const Field& bed = BackOfHand(into.ray == 1);
  std::vector<Vec> line{from}, last;
  Vec out;
  for (const AroundFinger& place : PlacesAround(into.ray, into.begins, into.ends, Near)) out = place.back, last.push_back(place.at + place.side * into.aside);
  if (const size_t count = last.size(); count > 2 && glm::distance(last[count - 1], last[count - 2]) < 0.6f * Near) last.erase(last.end() - 2);
  if (into.area) last.push_back(*into.area - out * InBone);
  const int steps = int(glm::distance(from, last[0]) / Step);
  for (int i = 1; i < steps; ++i) line.push_back(glm::mix(from, last[0], float(i) / float(steps)));
  line.insert(line.end(), last.begin(), last.end());
  const Vec across = glm::normalize(glm::cross(last[0] - from, out));
  std::vector<std::vector<Vec>> rows(Rows);
  std::vector<float> middle;
  for (const int row : {1, 0, 2}) {
    std::vector<float> heights;
    std::vector<Vec> feet;
    for (size_t i = 0; i < line.size(); ++i) {
      const float broad = half * Mix(AtWrist, 1, Smooth(0, 0.3f, float(i) / float(line.size() - 1))) * (i + 1 == line.size() ? AtEnd : 1);
      feet.push_back(line[i] + across * (float(row - 1) * broad));
      float h = i == 0 ? 0 : Highest;
      for (int k = 0; k < 40 && i > 0; ++k) {
        const float room = bed(feet[i] + out * h) - 0.5f * Thickness + (into.area && i + last.size() > line.size() ? Under : 0);
        if (room < 0.003f) break;
        h -= 0.8f * room;
      }
      heights.push_back(h);
    }
    heights.back() -= Sinks;
    for (int round = 0; round < Tightened; ++round)
      for (size_t i = 1; i + 1 < heights.size(); ++i) heights[i] = std::max(heights[i], 0.5f * (heights[i - 1] + heights[i + 1]));
    for (int round = 0; round < Evened; ++round) {
      const std::vector<float> before = heights;
      for (size_t i = 1; i + 1 < heights.size(); ++i) heights[i] = 0.25f * (before[i - 1] + 2 * before[i] + before[i + 1]);
    }
    if (row == 1) middle = heights;
    for (size_t i = 0; i < heights.size(); ++i) rows[size_t(row)].push_back(feet[i] + out * std::clamp(heights[i], middle[i] - Steepest * half, middle[i] + Steepest * half));
  }
  return rows;
}

Field FlatTendon(const std::vector<std::vector<Vec>>& rows) { return Field(std::make_shared<Flat>(rows, Thickness)); }

Field TieBetween(const std::vector<std::vector<Vec>>& one, float alongOne, const std::vector<std::vector<Vec>>& other, float alongOther) {
  constexpr float Half = 0.13f;
  const std::vector<Vec>&a = one[one.size() / 2], &b = other[other.size() / 2];
  const float step = Half / glm::distance(a.front(), a.back());
  std::vector<std::vector<Vec>> rows;
  for (const float aside : {-step, 0.f, step}) {
    const Vec from = CurveAt(a, alongOne + aside), to = CurveAt(b, alongOther + aside);
    rows.push_back({from, glm::mix(from, to, 0.33f), glm::mix(from, to, 0.67f), to});
  }
  return FlatTendon(rows);
}

}  // namespace sample
