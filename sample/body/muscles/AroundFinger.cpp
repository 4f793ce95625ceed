/*
 * Wraps thin reliefs around a finger, shaped by how far its bones reach from the line of its
 * joints. PlacesAround walks that line and measures the joined bones at each place. LaidOn keeps
 * these places, turns a point in space into finger coordinates by its nearest stretch between two
 * of them, and asks the relief's height function how thick it is there. That answer is sampled
 * into a grid, which later queries read.
 */
#include "body/muscles/AroundFinger.h"

#include <array>
#include <cmath>
#include <string>

#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// How far the body reaches from `at`.
float Reach(const Field& body, Vec at, Vec way) {
  constexpr float Farthest = 1.3f, Step = 0.01f;
  // Comes from outside inwards, so the outermost surface counts and hollows beneath it don't. If
  // it meets no body, the result is 0.
  float reach = Farthest;
  while (reach > 0 && body(at + way * reach) > 0) reach -= std::max(Step, 0.7f * body(at + way * reach));
  return std::max(reach, 0.f);
}

// Where it is hollow, it is bridged.
void Tighten(std::vector<float>& sizes, int rounds) {
  // Only raises: 1, 0, 1 becomes 1, 1, 1. More rounds bridge wider hollows, and the two ends keep
  // their size.
  for (int round = 0; round < rounds; ++round)
    for (size_t i = 1; i + 1 < sizes.size(); ++i) sizes[i] = std::max(sizes[i], 0.5f * (sizes[i - 1] + sizes[i + 1]));
  const std::vector<float> before = sizes;
  for (size_t i = 1; i + 1 < sizes.size(); ++i) sizes[i] = 0.25f * (before[i - 1] + 2 * before[i] + before[i + 1]);
}

class LaidOn : public FieldNode {
public:
  explicit LaidOn(Relief relief) : _relief(std::move(relief)) {
    constexpr float Step = 0.2f, Around = 1.3f, Cell = 0.05f;
    _places = PlacesAround(_relief.ray, _relief.from, _relief.to, Step);
    for (const AroundFinger& place : _places) _box.Add(place.at);
    _box = _box.Grown(Around);
    // Needs the places and the box filled first. The formula holds `this`, so the object has to
    // stay where it was built.
    _quick = Formula([this](Vec p) { return Distance(p); }, _box).Cached(Cell, Grid::Smooth);
  }
  float At(Vec p) const override { return _quick(p); }
  Depth DepthAt(Vec p) const override { return {At(p), 0.1f}; }
  Box Bounds() const override { return _box; }
  Grain GrainAt(Vec p) const override {
    constexpr float Length = 25, Girth = 2;
    const BesideFinger at = Beside(p);
    const float around = at.Arc(at.turn);
    return _relief.isRinged ? Grain{.along = at.turn / 180, .across = at.along * at.bone, .length = Girth} : Grain{.along = 0.9f, .across = around, .length = Length};
  }
  float Thinnest() const override { return 0.14f; }

private:
  BesideFinger Beside(Vec p) const {
    float nearest = 1e9f;
    BesideFinger best{};
    for (size_t i = 0; i + 1 < _places.size(); ++i) {
      const AroundFinger &a = _places[i], &b = _places[i + 1];
      const Vec run = b.at - a.at;
      const float share = std::clamp(glm::dot(p - a.at, run) / glm::dot(run, run), 0.f, 1.f);
      const Vec off = p - a.at - run * share;
      if (const float away = glm::dot(off, off); away < nearest) {
        nearest = away;
        // Both sides count alike, so the turn runs from 0 to 180: straight to either side it is
        // 90.
        const float aside = glm::dot(off, glm::mix(a.side, b.side, share)), behind = glm::dot(off, glm::mix(a.back, b.back, share));
        best = {Mix(a.along, b.along, share), glm::degrees(std::atan2(std::abs(aside), behind)), std::sqrt(away), glm::length(run) / (b.along - a.along)};
      }
    }
    return best;
  }
  float Distance(Vec p) const {
    constexpr float Slowed = 0.65f, Far = 0.4f, Sunk = 0.012f, Thin = 0.1f;
    const float above = _relief.bed(p);
    if (above > Far) return above;
    // With a height of 0.15 and `within` 0 it fills 0 to 0.15 above the bed. A height far below
    // gives top -0.12 under low -0.012, so nothing is solid. The inner maximum keeps the clamp's
    // limits in order.
    const float top = std::max(_relief.height(Beside(p)), -10 * Sunk), low = std::clamp(top - Thin, -Sunk, std::max(_relief.within, -Sunk));
    return Slowed * std::max(above - top, low - above);
  }

  Relief _relief;
  std::vector<AroundFinger> _places;
  Box _box;
  Field _quick;
};

}  // namespace

Field OnFinger(const Relief& relief) { return Field(std::make_shared<LaidOn>(relief)); }

const Field& BonesOfFinger(int ray) {
  static const std::array<Field, 5> fingers = [] {
    constexpr float Bridged = 0.5f, Cell = 0.1f;
    static const char* const metacarpals[] = {"i", "ii", "iii", "iv", "v"};
    static const char* const names[] = {"pollicis", "indicis", "digiti medii manus", "digiti anularis manus", "digiti minimi manus"};
    std::array<Field, 5> all;
    for (size_t i = 0; i < all.size(); ++i) {
      std::vector<Field> bones{FieldOf(std::string("os metacarpi ") + metacarpals[i])};
      // The thumb has no middle phalanx.
      for (const char* bone : {"proximalis ", "media ", "distalis "})
        if (i > 0 || bone[0] != 'm') bones.push_back(FieldOf(std::string("phalanx ") + bone + names[i]));
      all[i] = JoinAll(bones, Bridged).Cached(Cell);
    }
    return all;
  }();
  return fingers[size_t(ray - 1)];
}

std::vector<AroundFinger> PlacesAround(int ray, float from, float to, float step) {
  constexpr int OnSides = 1, OnBack = 16;
  constexpr float Bend = 0.35f;  // half of what a joint takes to turn the finger
  const std::vector<Vec> joints = mark::FingerJoints(ray);
  const Vec across = mark::HandAxes() * (ray == 1 ? Vec(0.6f, 0.5f, 0.62f) : Vec(1, 0, 0));  // the thumb is spread and turned
  const auto on = [&](float along) {
    // Past the last joint the last bone's line is continued.
    const size_t i = std::min(size_t(along), joints.size() - 2);
    return glm::mix(joints[i], joints[i + 1], along - float(i));
  };
  std::vector<AroundFinger> places;
  const auto add = [&](float along) {
    // Looking a little back and ahead turns the direction gradually at a joint. Taking its part
    // out of `across` leaves the side square to it.
    const Vec ahead = glm::normalize(on(std::min(along + Bend, to)) - on(along - Bend)), side = glm::normalize(across - ahead * glm::dot(across, ahead));
    places.push_back({along, on(along), side, glm::cross(side, ahead), 0, 0});
  };
  for (float along = from; along < to;) {
    add(along);
    const size_t i = std::min(size_t(along), joints.size() - 2);
    // From length to joint count: a step of 0.2 on a bone of 4 adds 0.05.
    along += step / glm::distance(joints[i], joints[i + 1]);
  }
  add(to);
  std::vector<float> halves, heights;
  for (AroundFinger& place : places) {
    const float one = Reach(BonesOfFinger(ray), place.at, place.side), other = Reach(BonesOfFinger(ray), place.at, -place.side);
    // Reaches of 0.9 and 0.7 move the place 0.1 aside and give a half of 0.8. The height is
    // measured from this new middle.
    place.at += place.side * (0.5f * (one - other)), halves.push_back(0.5f * (one + other));
    heights.push_back(Reach(BonesOfFinger(ray), place.at, place.back));
  }
  Tighten(halves, OnSides), Tighten(heights, OnBack);
  for (size_t i = 0; i < places.size(); ++i) places[i].half = halves[i], places[i].high = heights[i];
  return places;
}

}  // namespace sample
