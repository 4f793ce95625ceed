/*
 * Lays flat tendons over the bones of the hand as three rows of points. OverBack draws a line from
 * the wrist to the finger, drops each point onto the joined bones along one common outward
 * direction, then pulls the heights taut and rounds them. FlatTendon makes a thin sheet from such
 * rows, and TieBetween links the middle rows of two of them with another sheet.
 */
#include "body/muscles/OverBack.h"

#include <algorithm>

#include "body/muscles/AroundFinger.h"
#include "sculpt/Shape.h"

namespace sample {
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
  // `_quick` is built from `_sheet`, so it must be declared after it. Distances come from the
  // cached copy, bounds and grain from the sheet itself.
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
  // Both beds are built at the first call, whichever is asked for. The fingers share one bed, so a
  // tendon also rests on the bones of the rays beside its own.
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
  // Two places less than 0.18 apart would make a kink, so the last but one goes and the end stays.
  if (const size_t count = last.size(); count > 2 && glm::distance(last[count - 1], last[count - 2]) < 0.6f * Near) last.erase(last.end() - 2);
  if (into.area) last.push_back(*into.area - out * InBone);
  // A distance of 5 gives 11 steps and ten points between; a distance below 0.45 gives none.
  const int steps = int(glm::distance(from, last[0]) / Step);
  for (int i = 1; i < steps; ++i) line.push_back(glm::mix(from, last[0], float(i) / float(steps)));
  line.insert(line.end(), last.begin(), last.end());
  // `out` is that of the last place on the finger and serves for the whole line, so it must not
  // run along the tendon.
  const Vec across = glm::normalize(glm::cross(last[0] - from, out));
  std::vector<std::vector<Vec>> rows(Rows);
  std::vector<float> middle;
  // The middle row goes first, because the side rows are held to its heights.
  for (const int row : {1, 0, 2}) {
    std::vector<float> heights;
    std::vector<Vec> feet;
    for (size_t i = 0; i < line.size(); ++i) {
      const float broad = half * Mix(AtWrist, 1, Smooth(0, 0.3f, float(i) / float(line.size() - 1))) * (i + 1 == line.size() ? AtEnd : 1);
      feet.push_back(line[i] + across * (float(row - 1) * broad));
      float h = i == 0 ? 0 : Highest;
      for (int k = 0; k < 40 && i > 0; ++k) {
        // From 1.8 above, the point falls by 0.8 of the free room until half the tendon's
        // thickness, 0.075, is left over the bone. With an area to end on, places past the first
        // on the finger go 0.07 lower, so the middle of the tendon almost touches the bone.
        const float room = bed(feet[i] + out * h) - 0.5f * Thickness + (into.area && i + last.size() > line.size() ? Under : 0);
        if (room < 0.003f) break;
        h -= 0.8f * room;
      }
      heights.push_back(h);
    }
    heights.back() -= Sinks;
    // Works like a string pulled tight: a point below the mean of its neighbours is raised to it,
    // so 0, 0.2, 1 becomes 0, 0.5, 1. Nothing is lowered here, so hollows are bridged and the line
    // stays out of the bone.
    for (int round = 0; round < Tightened; ++round)
      for (size_t i = 1; i + 1 < heights.size(); ++i) heights[i] = std::max(heights[i], 0.5f * (heights[i - 1] + heights[i + 1]));
    for (int round = 0; round < Evened; ++round) {
      const std::vector<float> before = heights;
      for (size_t i = 1; i + 1 < heights.size(); ++i) heights[i] = 0.25f * (before[i - 1] + 2 * before[i] + before[i + 1]);
    }
    if (row == 1) middle = heights;
    // A side row may find no bone below it and fall far. With `half` 0.3 it stays within 0.15 of
    // the middle row's height.
    for (size_t i = 0; i < heights.size(); ++i) rows[size_t(row)].push_back(feet[i] + out * std::clamp(heights[i], middle[i] - Steepest * half, middle[i] + Steepest * half));
  }
  return rows;
}

Field FlatTendon(const std::vector<std::vector<Vec>>& rows) { return Field(std::make_shared<Flat>(rows, Thickness)); }

Field TieBetween(const std::vector<std::vector<Vec>>& one, float alongOne, const std::vector<std::vector<Vec>>& other, float alongOther) {
  constexpr float Half = 0.13f;
  const std::vector<Vec>&a = one[one.size() / 2], &b = other[other.size() / 2];
  // Turns 0.13 into a share of the first tendon's length: 0.013 if its ends are 10 apart. The
  // three rows thus make a band about 0.26 wide there.
  const float step = Half / glm::distance(a.front(), a.back());
  std::vector<std::vector<Vec>> rows;
  for (const float aside : {-step, 0.f, step}) {
    const Vec from = CurveAt(a, alongOne + aside), to = CurveAt(b, alongOther + aside);
    rows.push_back({from, glm::mix(from, to, 0.33f), glm::mix(from, to, 0.67f), to});
  }
  return FlatTendon(rows);
}

}  // namespace sample
