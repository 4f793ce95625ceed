// The contour of trunk and limbs: how far the skin lies further out than the form that the flesh follows, or closer to it.
// Fat fills the calf; over the knee, at the waist and where the deltoid ends, the skin is thin.
#include <array>

#include "body/landmarks.h"
#include "body/surface/Parts.h"

namespace sample {

using namespace mark;

namespace {

// Centimetres outwards, from the front on around by the body's outer side, in steps of 45 degrees.
using Ring = std::array<float, 8>;

// Rings in even steps down from `top`; beyond both ends there is nothing.
struct Contour {
  float top, step;
  std::vector<Ring> rings;

  float At(float y, Vec2 out) const {
    const float place = (top - y) / step, turn = std::atan2(out.x, out.y) * (4 / 3.14159265f) + 8;
    if (place <= -2 || place >= float(rings.size() + 1)) return 0;
    const int ring = int(std::floor(place)), spoke = int(turn);
    const auto around = [&](int i) {
      if (i < 0 || i >= int(rings.size())) return 0.f;
      const Ring& r = rings[size_t(i)];
      const auto at = [&](int offset) { return r[size_t(spoke + offset) % 8]; };
      return Spline(at(7), at(0), at(1), at(2), turn - float(spoke));
    };
    return Spline(around(ring - 1), around(ring), around(ring + 1), around(ring + 2), place - float(ring));
  }
};

// front, front outer, outer, back outer, back, back inner, inner, front inner
const Contour Leg{71, 5, {{0.1f, 0, 0, 0, 0, 0, 0, 0},
                          {0.15f, 0.1f, 0.05f, 0, 0, 0, 0, 0},
                          {0.05f, 0.1f, 0.05f, 0, 0, 0, 0.1f, 0.2f},
                          {0.25f, 0.1f, 0, 0.05f, 0.3f, 0.05f, 0.2f, 0.35f},
                          {0.15f, -0.4f, -0.45f, 0.2f, 0.7f, 0.25f, 0.1f, -0.1f},
                          {0, -1.05f, -0.65f, 0.3f, 0.9f, 0.4f, 0.2f, -0.7f},
                          {0.45f, -0.1f, -0.05f, 0.2f, 0.4f, 0.3f, 0.25f, 0.1f},
                          {0.35f, 0.15f, 0.4f, 0.35f, 0.3f, 0.75f, 0.95f, 0.2f},
                          {0.2f, 0.1f, 0.35f, 0.25f, 0.2f, 0.65f, 0.8f, 0.15f},
                          {0, 0, 0.05f, 0.05f, 0, 0.2f, 0.25f, 0},
                          {0, -0.2f, -0.05f, 0.05f, 0, 0, 0.05f, 0},
                          {0, -0.2f, 0, 0, 0, 0, 0, 0},
                          {0, 0, 0, 0, 0.1f, 0, 0, 0}}};
const Contour Arm{138, 4, {{-0.2f, -0.3f, -0.3f, -0.2f, -0.2f, 0, 0, 0},
                           {-0.15f, -0.3f, -0.4f, -0.25f, -0.3f, 0, 0, 0},
                           {-0.2f, -0.3f, -0.45f, -0.35f, -0.3f, 0, 0, -0.1f},
                           {-0.4f, -0.1f, -0.6f, -0.3f, -0.2f, 0, -0.1f, -0.3f},
                           {-0.35f, 0, -0.48f, -0.15f, -0.1f, 0.05f, 0.05f, -0.25f},
                           {-0.2f, 0, -0.4f, -0.1f, 0, -0.1f, -0.1f, -0.1f},
                           {0, 0, -0.25f, -0.1f, 0, -0.1f, -0.1f, 0}}};
const Contour Trunk{120, 4, {{0, 0, 0.05f, 0, 0, 0, 0, 0},
                             {0, 0, -0.15f, 0.1f, 0, 0, 0, 0},
                             {0, 0, -0.45f, 0.15f, -0.1f, 0, 0, 0},
                             {0, 0, -0.8f, 0.05f, -0.25f, 0, 0, 0},
                             {0, -0.2f, -1.0f, -0.15f, -0.25f, 0, 0, 0},
                             {0, -0.3f, -0.35f, -0.4f, -0.1f, 0, 0, 0},
                             {0, -0.35f, -0.1f, -0.25f, 0, 0, 0, 0}}};

}  // namespace

Field WithContours(const Field& skin) {
  constexpr float Most = 1.2f;
  return skin.Ridged([](Vec p) {
    const float x = std::abs(p.x);
    if (p.y < 84) return x > 22 ? 0.f : Leg.At(p.y, {x - 9, p.z + 1});
    const float onArm = Smooth(13.5f, 15.3f, x + 0.13f * (p.y - 126));  // between it and the trunk is air, up to the armpit
    const float arm = onArm > 0 ? onArm * Arm.At(p.y, {x - 20 - 2.3f * Smooth(120, 110, p.y), p.z + 2.5f}) : 0;
    return arm + (onArm < 1 ? (1 - onArm) * Trunk.At(p.y, {x, p.z + 1.5f}) : 0);
  }, Most);
}

}  // namespace sample
