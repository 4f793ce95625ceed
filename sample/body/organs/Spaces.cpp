#include "body/organs/Spaces.h"

#include <array>

#include "body/landmarks.h"

namespace sample {
namespace {

using namespace mark;

// How far the ribs reach around a line through the middle of the chest, by height and direction.
class RibCage {
public:
  RibCage() {
    for (int d = 0; d <= Directions; ++d) {
      // No rib crosses right at the breastbone and the spine.
      const std::vector<Vec2> ribs = Crossed(std::clamp(float(d) * 3.14159265f / Directions, 0.24f, 2.7f));
      for (int level = 0; level < Levels; ++level) {
        const float y = Lowest + float(level);
        size_t i = 1;
        while (i + 1 < ribs.size() && ribs[i].y > y) ++i;
        const Vec2 upper = ribs[i - 1], lower = ribs[i];
        _reach[size_t(level)][size_t(d)] = Mix(lower.x, upper.x, std::clamp((y - lower.y) / (upper.y - lower.y), 0.f, 1.f));
      }
    }
  }

  float Distance(Vec p) const {
    const Vec2 out(std::abs(p.x), p.z - Middle);
    const float d = std::atan2(out.x, out.y) / 3.14159265f * Directions, l = std::clamp(p.y - Lowest, 1.f, Levels - 3.f);
    float reach = 0;
    const std::array<float, 4> across = Spline(d - std::floor(d)), upwards = Spline(l - std::floor(l));
    for (int i = 0; i < 4; ++i)
      for (int j = 0; j < 4; ++j) reach += upwards[size_t(i)] * across[size_t(j)] * At(int(l) + i - 1, int(d) + j - 1);
    return (glm::length(out) - reach) * 0.9f;
  }

private:
  static constexpr int Directions = 40, Levels = 40;  // from front to back, and one a centimetre
  static constexpr float Lowest = 108, Middle = -1.5f;
  std::array<std::array<float, Directions + 1>, Levels> _reach;

  // Where the ribs pass in a direction, from the first to the last: distance and height.
  static std::vector<Vec2> Crossed(float direction) {
    std::vector<Vec2> out;
    for (int rib = 1; rib <= 12; ++rib) {
      std::vector<Vec> path = RibPath(rib);
      const std::vector<Vec> cartilage = CostalCartilagePath(rib);
      path.erase(path.begin());  // its head lies behind the room's wall
      path.insert(path.end(), cartilage.begin() + 1, cartilage.end());
      float nearest = 0.25f;
      Vec2 at(0);
      for (int i = 0; i <= 120; ++i) {
        const Vec p = CurveAt(path, float(i) / 120);
        const float off = std::abs(std::atan2(p.x, p.z - Middle) - direction);
        if (off < nearest) nearest = off, at = Vec2(std::hypot(p.x, p.z - Middle), p.y);
      }
      if (nearest < 0.25f && (out.empty() || at.y < out.back().y - 0.3f)) out.push_back(at);
    }
    return out;
  }

  // Weights of four neighbours, for a curve that is smooth beyond them all.
  static std::array<float, 4> Spline(float f) {
    const float g = 1 - f;
    return {g * g * g / 6, (3 * f * f * f - 6 * f * f + 4) / 6, (3 * g * g * g - 6 * g * g + 4) / 6, f * f * f / 6};
  }
  float At(int level, int direction) const {
    const int reflected = direction < 0 ? -direction : direction > Directions ? 2 * Directions - direction : direction;
    return _reach[size_t(level)][size_t(reflected)];
  }
};

// The bodies of the vertebrae with what clings to them, and the arches and necks of the ribs behind.
Field Spine(float wider) {
  std::vector<Station> bodies, arches;
  for (int i = 7; i <= 24; ++i) {
    const VertebraSpot& v = Vertebra(i);
    bodies.push_back({v.centre, v.width * 0.5f + wider + 0.3f, v.depth * 0.5f + wider});
    arches.push_back({v.At({0, 0, -3.4f}), 3.5f, 2.7f});
  }
  bodies.push_back({SacralBase - Vec(0, 1, 1), 3.0f, 2.0f});
  return Sweep(bodies).Join(Sweep(arches), 0.4f);
}

}  // namespace

const Field& ChestRoom() {
  static const Field room = [] {
    const auto ribs = std::make_shared<RibCage>();
    return Formula([ribs](Vec p) { return ribs->Distance(p) + 0.5f; }, {{-14, 110, -12}, {14, 147, 10}}).Carve(Spine(0.2f), 1.2f).Cached(0.3f);
  }();
  return room;
}

const Field& UnderDiaphragm() {
  static const Field room = [] {
    // Two domes, the right one higher, with a saddle for the heart; at their sides they lie against the ribs.
    const Field right = Ellipsoid({-5.2f, 113.0f, -0.6f}, {9.6f, 14.7f, 10.0f}), left = Ellipsoid({5.4f, 113.0f, -0.6f}, {9.2f, 13.2f, 9.8f});
    return right.Join(left, 2.0f).Join(Ellipsoid({0, 112.5f, -0.3f}, {10.0f, 11.8f, 9.0f}), 2.0f).Keep(ChestRoom().Grown(-0.25f), 1.6f).Cached(0.3f);
  }();
  return room;
}

}  // namespace sample
