/*
 * Extends a set of given curves into a full pattern of grooves on a surface, then tells how deep
 * the grooves are at a point. While constructing, a Growth appends to the curve list in place:
 * Fill lays new curves into the widest gaps, and only then does Notch branch short ones off the
 * points already laid. Both choose their spots by sample places that hold the distance to the
 * nearest curve, which Add has to update after each new one. The finished curves are cut into
 * steps, and Index sorts these into a grid, so that a query reads a single cell.
 */
#include "body/brain/Furrows.h"

#include <random>

#include "sculpt/Surface.h"

namespace sample {
namespace {

constexpr float StepLength = 0.13f;
constexpr float Cell = 0.5f, Reach = 0.55f;  // the widest groove there can be
constexpr float Deepest = 0.3f;

// Lets furrows grow where there is room for them.
class Growth {
public:
  Growth(const Field& smooth, std::vector<Furrow>& furrows) : _smooth(smooth), _furrows(furrows) {
    const Surface surface(smooth, 0.26f);
    for (size_t i = 0; i < surface.Triangles().positions.size(); ++i)
      _places.push_back({surface.Triangles().positions[i], surface.Triangles().normals[i], 9});
    for (const Furrow& furrow : furrows) Add(furrow);
  }

  // As long as there are places farther than `room` from any furrow. Of the new ones that share is `joining` others.
  void Fill(float room, float longest, float depth, float joining) {
    while (true) {
      size_t widest = 0;
      for (size_t i = 1; i < _places.size(); ++i)
        if (_places[i].free > _places[widest].free) widest = i;
      if (_places[widest].free < room) return;
      const Place start = _places[widest];
      const float length = longest * Mix(0.35f, 1, Chance());
      const Vec way = Along(start.at, start.normal, start.free);
      // Only one of its ends may join another one, so there are no rings.
      const bool joins = Chance() < joining;
      // The half that may join gets the whole length, so it can go twice as far to meet a
      // neighbour. Neither half notices the other, as their points become knots only in Add below.
      std::vector<Vec> back = Grow(start, -way, joins ? length : length / 2, room, joins), on = Grow(start, way, length / 2, room, false);
      std::reverse(back.begin(), back.end());
      back.push_back(start.at);
      back.insert(back.end(), on.begin(), on.end());
      _furrows.push_back({back, depth});
      _places[widest].free = 0;
      Add(_furrows.back());
    }
  }

  // Wherever a ridge is broader than that on each side, one reaches into it from the nearest furrow.
  void Notch(float room, float depth) {
    while (true) {
      size_t widest = 0;
      for (size_t i = 1; i < _places.size(); ++i)
        if (_places[i].free > _places[widest].free) widest = i;
      const Place& place = _places[widest];
      if (place.free < room) return;
      const Knot* nearest = nullptr;
      for (const Knot& knot : _knots)
        if (!knot.isAlone && (!nearest || glm::length(knot.at - place.at) < glm::length(nearest->at - place.at))) nearest = &knot;
      // Knots of lone furrows were passed over, so the nearest of the rest may lie well beyond
      // place.free. Such a place is given up, and its distance set to 0, or the loop would pick it
      // again for ever.
      if (!nearest || glm::length(nearest->at - place.at) > 1.5f * place.free) {
        _places[widest].free = 0;
        continue;
      }
      const Vec to = place.at - nearest->at, aside = glm::cross(place.normal, to) * (0.8f * Chance() - 0.4f);
      const int steps = std::max(int(glm::length(to) * Mix(1, 1.5f, Chance()) / StepLength), 3);
      Furrow notch{{nearest->at}, depth * Mix(0.7f, 1, Chance()), false, true};
      for (int i = 1; i <= steps; ++i) {
        const float t = float(i) / float(steps);
        notch.way.push_back(Onto(_smooth, nearest->at + to * t + aside * t * t));
      }
      _places[widest].free = 0;
      // This may reallocate _knots, so nearest must not be used from here on. It also has to come
      // before the move, which takes the points out of notch.
      Add(notch);
      _furrows.push_back(std::move(notch));
    }
  }

private:
  struct Place {
    Vec at, normal;
    float free;  // centimetres to the next furrow
  };
  struct Knot {
    Vec at;
    bool isAlone;
  };

  // From 0 up to, but not including, 1. The seed is fixed, so the pattern is the same on each run,
  // and one more or one fewer draw changes all furrows that come after it.
  float Chance() { return float(_random() % 4096) / 4096; }

  void Add(const Furrow& furrow) {
    for (const Vec& at : furrow.way) {
      _knots.push_back({at, furrow.isAlone});
      for (Place& place : _places) place.free = std::min(place.free, glm::length(place.at - at));
    }
  }

  // Where a ridge leads: the direction in which the furrows beside it are not.
  Vec Along(Vec at, Vec normal, float free) const {
    const Vec u = glm::normalize(glm::cross(normal, std::abs(normal.x) < 0.8f ? Vec(1, 0, 0) : Vec(0, 1, 0))), v = glm::cross(normal, u);
    float uu = 0, uv = 0, vv = 0;
    // Directions are summed as squares, so knots on opposite sides add up instead of cancelling.
    // If all lie along u, uv and vv are 0, the angle across is 0 and the result is v, at right
    // angles to them.
    for (const Knot& knot : _knots) {
      const Vec to = knot.at - at;
      const float d = glm::length(to);
      if (d > 2.5f * free + 0.3f || d < 1e-3f) continue;
      const float weight = 1 / (d * d * d * d), a = glm::dot(to, u) / d, b = glm::dot(to, v) / d;
      uu += weight * a * a, uv += weight * a * b, vv += weight * b * b;
    }
    const float across = 0.5f * std::atan2(2 * uv, uu - vv);
    return glm::normalize(v * std::cos(across) - u * std::sin(across));
  }

  std::vector<Vec> Grow(const Place& start, Vec way, float length, float room, bool joins) const {
    std::vector<Vec> all;
    Vec at = start.at;
    const Vec first = way;
    for (float gone = 0; gone < length; gone += StepLength) {
      const Vec normal = glm::normalize(Slope(_smooth, at));
      Vec aside(0), nearest(0);
      float ahead = 9, sum = 0;
      bool isAlone = false;
      for (const Knot& knot : _knots) {
        const Vec from = at - knot.at;
        const float d = glm::length(from);
        if (d > 1.6f || d < 1e-3f) continue;
        const float weight = 1 / (d * d * d * d);
        aside += from / d * weight, sum += weight;
        // Ahead means within about 70 degrees of the way, as the cosine must exceed 0.35.
        if (d < ahead && glm::dot(from, way) < -0.35f * d) ahead = d, nearest = knot.at, isAlone = knot.isAlone;
      }
      // With a room of 0.88 it stops 0.55 before a furrow. A joining one bridges that gap, its
      // fourth point being the knot itself; others leave it open.
      if (ahead < 0.62f * room) {
        if (joins && !isAlone)
          for (int i = 1; i <= 4; ++i) all.push_back(glm::mix(at, nearest, float(i) / 4));
        break;
      }
      const Vec across = glm::cross(normal, way);
      // Only the sideways part of the push counts. Between two equally near furrows it cancels
      // out, so the new one keeps to the middle.
      if (sum > 0) way += 0.3f * across * glm::dot(across, aside / sum);
      way += across * 0.45f * Noise(at / 0.6f, 5);
      way = glm::normalize(way - normal * glm::dot(way, normal));
      if (glm::dot(way, first) < 0) break;  // or it would curl up
      at = Onto(_smooth, at + way * StepLength);
      all.push_back(at);
    }
    return all;
  }

  const Field& _smooth;
  std::vector<Furrow>& _furrows;
  std::vector<Place> _places;
  std::vector<Knot> _knots;
  std::minstd_rand _random{11};
};

// The least distance from a line, and where on it that is.
std::pair<float, float> ToLine(Vec p, Vec from, Vec to) {
  const Vec along = to - from;
  const float t = std::clamp(glm::dot(p - from, along) / std::max(glm::dot(along, along), 1e-8f), 0.f, 1.f);
  return {glm::length(p - from - t * along), t};
}

}  // namespace

Furrows::Furrows(const Field& smooth, std::vector<Furrow> named, float ridge) {
  Growth growth(smooth, named);
  growth.Fill(0.8f * ridge, 4 * ridge, 0.85f, 0.7f);
  growth.Notch(0.5f * ridge, 0.9f);
  for (const Furrow& furrow : named) {
    const float last = float(furrow.way.size()) - 1;
    // Counted in points from an end, not in centimetres. A branch fades only at its last point,
    // since its first lies in another furrow.
    const auto depth = [&](float at) { return furrow.depth * Smooth(-1.5f, 3, furrow.branches ? last - at : std::min(at, last - at)); };
    for (size_t i = 0; i + 1 < furrow.way.size(); ++i) _steps.push_back({furrow.way[i], furrow.way[i + 1], glm::normalize(Slope(smooth, furrow.way[i])), depth(float(i)), depth(float(i + 1))});
  }
  Index();
}

void Furrows::Index() {
  for (const Step& step : _steps) _box.Add(step.from), _box.Add(step.to);
  _box = _box.Grown(Reach);
  for (int k = 0; k < 3; ++k) _size[k] = int(_box.Size()[k] / Cell) + 1;
  _cells.resize(size_t(_size[0] * _size[1] * _size[2]));
  for (uint32_t i = 0; i < _steps.size(); ++i) {
    // A step is listed in each cell that its box, widened by Reach, touches. Near looks into one
    // cell only, so a half width above Reach would miss steps.
    const Vec low = (glm::min(_steps[i].from, _steps[i].to) - Reach - _box.low) / Cell, high = (glm::max(_steps[i].from, _steps[i].to) + Reach - _box.low) / Cell;
    for (int z = std::max(int(low.z), 0); z <= std::min(int(high.z), _size[2] - 1); ++z)
      for (int y = std::max(int(low.y), 0); y <= std::min(int(high.y), _size[1] - 1); ++y)
        for (int x = std::max(int(low.x), 0); x <= std::min(int(high.x), _size[0] - 1); ++x) _cells[size_t((z * _size[1] + y) * _size[0] + x)].push_back(i);
  }
}

const std::vector<uint32_t>* Furrows::Near(Vec p) const {
  const Vec q = (p - _box.low) / Cell;
  // The signs are tested before the conversion, because int(-0.3f) is 0 and would pass for the
  // first cell.
  if (q.x < 0 || q.y < 0 || q.z < 0 || int(q.x) >= _size[0] || int(q.y) >= _size[1] || int(q.z) >= _size[2]) return nullptr;
  return &_cells[size_t((int(q.z) * _size[1] + int(q.y)) * _size[0] + int(q.x))];
}

float Furrows::operator()(Vec p, float halfWidth) const {
  const std::vector<uint32_t>* near = Near(p);
  const float far = std::hypot(halfWidth, Deepest) + 2 * StepLength;
  float deepest = 0;
  if (near)
    for (uint32_t i : *near) {
      const Step& step = _steps[i];
      const Vec to = p - step.from;
      if (glm::dot(to, to) > far * far) continue;
      // Most of the height above or below the step is taken away before measuring: at 0.2 straight
      // above it, 0.17 goes and only 0.03 counts as distance.
      const float above = std::clamp(0.85f * glm::dot(p - step.from, step.normal), -Deepest, Deepest);
      const auto [away, t] = ToLine(p - above * step.normal, step.from, step.to);  // its walls are upright
      if (away >= halfWidth) continue;
      const float out = 1 - std::sqrt(away * away / (halfWidth * halfWidth) + 0.0036f);  // round at the bottom: a sharp one glitters
      // In the middle out is 0.94, which gives 0.66 of the step's depth; at half the width it is
      // 0.50, which gives 0.13. Taking the maximum keeps crossings from adding up.
      if (out > 0) deepest = std::max(deepest, Mix(step.depth, step.depthAfter, t) * (1 - std::sqrt(1 - out * out)));  // between round shoulders
    }
  return deepest;
}

}  // namespace sample
