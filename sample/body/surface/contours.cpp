// The contour of trunk and limbs: how far the skin lies further out than the form that the flesh follows, or closer to it.
// Fat fills the calf; over the knee, at the waist and where the deltoid ends, the skin is thin.
#include <array>

#include "body/landmarks.h"
#include "body/surface/Parts.h"
#include "sculpt/Parallel.h"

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
                          {0.15f, -0.35f, -0.45f, 0.2f, 0.7f, 0.25f, 0.1f, -0.15f},
                          {0, -0.75f, -0.5f, 0.3f, 0.8f, 0.4f, 0.2f, -0.45f},
                          {0.3f, -0.3f, -0.1f, 0.2f, 0.45f, 0.3f, 0.25f, -0.05f},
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

// How far a limb reaches to one side, as one draws its outline: in long strokes, with places in even steps down from `top`.
struct Outline {
  Vec towards;
  float top, step;
  std::vector<float> places;
  float Bottom() const { return top - step * float(places.size() - 1); }
  float At(float y) const {
    const float along = std::clamp((top - y) / step, 0.f, float(places.size() - 1));
    const int i = std::min(int(along), int(places.size()) - 2);
    const auto at = [&](int k) { return places[size_t(std::clamp(k, 0, int(places.size()) - 1))]; };
    return Spline(at(i - 1), at(i), at(i + 1), at(i + 2), along - float(i));
  }
};
struct Limb {
  float top, bottom;
  std::vector<Vec> axis;  // at even heights, from top to bottom
  float (*beside)(Vec);   // how far a place is from the other leg or the trunk
  std::vector<Outline> outlines;
  Vec Axis(float y) const { return CurveAt(axis, std::clamp((top - y) / (top - bottom), 0.f, 1.f)); }
};
constexpr Vec Outer(1, 0, 0), Inner(-1, 0, 0), Before(0, 0, 1), Behind(0, 0, -1);
const Limb Drawn[] = {
    {84, 8, {{9.6f, 84, -0.8f}, {9.2f, 58.7f, -0.3f}, {8.8f, 33.3f, -1.7f}, {7.8f, 8, -3.0f}}, [](Vec p) { return p.x < 21 ? p.x : 0; },
     {{Outer, 80, 6, {18.2f, 17.98f, 17.25f, 16.1f, 14.8f, 13.8f, 13.7f, 14.5f, 14.6f, 13.9f, 13.1f, 12.1f, 11.85f}},
      {Inner, 80, 6, {0, -1.35f, -2.15f, -2.5f, -2.4f, -2.8f, -3.25f, -2.65f, -2.75f, -4.15f, -5.15f, -5.35f, -4.3f}},
      {Before, 62, 6, {7.65f, 6.95f, 6.6f, 4.9f, 4.0f, 3.35f, 2.35f, 1.25f, 0.3f}},
      {Behind, 80, 6, {11.05f, 10.25f, 9.65f, 8.7f, 7.45f, 6.45f, 7.1f, 8.5f, 8.3f, 7.1f, 6.7f, 7.0f, 7.75f}}}},
    {140, 86, {{18.8f, 140, -2.6f}, {20.3f, 122, -2.5f}, {23.2f, 104, -2.7f}, {27.5f, 86, -1.7f}}, [](Vec p) { return p.x + 0.13f * (p.y - 126) - 14.4f; },
     {{Outer, 138, 6, {22.95f, 23.25f, 23.35f, 24.0f, 25.4f, 27.1f, 28.05f, 28.65f, 29.85f}},
      {Inner, 120, 6, {-17.5f, -18.0f, -18.35f, -19.5f, -21.5f, -23.55f}}}}};

// Moves the skin to the outlines of its limbs, which are even where the form beneath has corners.
Field WithOutlines(const Field& skin) {
  constexpr float Most = 0.9f, Step = 1, Farthest = 14, Ends = 5;
  constexpr int Spokes = 48;
  const Field quick = skin.Cached(0.4f, Grid::Smooth);
  struct Change {
    const Limb* limb;
    Outline by;
  };
  std::vector<Change> changes;
  for (const Limb& limb : Drawn)
    for (const Outline& outline : limb.outlines) {
      Outline by{outline.towards, outline.top, Step, std::vector<float>(size_t((outline.top - outline.Bottom()) / Step) + 1)};
      ForEach(by.places.size(), 1, [&](size_t i) {
        const float y = by.top - Step * float(i);
        float farthest = -1e6f;
        for (int spoke = 0; spoke < Spokes; ++spoke) {
          const float turn = 2 * 3.14159265f * float(spoke) / Spokes;
          const Vec out(std::sin(turn), 0, std::cos(turn));
          Vec p = limb.Axis(y);
          for (float inside = 1, radius = 0; inside > 0.01f && radius < Farthest; radius += inside) p += out * (inside = limb.beside(p) > 0 ? std::max(-quick(p), 0.f) : 0);
          farthest = std::max(farthest, glm::dot(p, outline.towards));
        }
        by.places[i] = std::clamp(outline.At(y) - farthest, -Most, Most);
      });
      // Its own places lie where the rays happen to meet the skin.
      const std::vector<float> rough = by.places;
      for (size_t i = 1; i + 1 < rough.size(); ++i) by.places[i] = 0.25f * (rough[i - 1] + 2 * rough[i] + rough[i + 1]);
      changes.push_back({&limb, by});
    }
  return skin.Ridged([=](Vec p) {
    p.x = std::abs(p.x);
    float sum = 0;
    Vec out(0);
    for (const auto& [limb, by] : changes) {
      const float beside = p.y < by.top && p.y > by.Bottom() ? limb->beside(p) : 0;
      if (beside <= 0) continue;
      if (out == Vec(0)) out = glm::normalize(Slope([&](Vec q) { return quick(q); }, p, 0.4f) + Vec(1e-6f));
      const float share = std::max(glm::dot(out, by.towards), 0.f);
      sum += share * share * Smooth(0, 1.8f, beside) * Smooth(by.top, by.top - Ends, p.y) * Smooth(by.Bottom(), by.Bottom() + Ends, p.y) * by.At(p.y);
    }
    return sum;
  }, Most);
}

}  // namespace

Field WithContours(const Field& skin) {
  constexpr float Most = 1.2f;
  return WithOutlines(skin.Ridged([](Vec p) {
    const float x = std::abs(p.x);
    if (p.y < 84) return x > 22 ? 0.f : Leg.At(p.y, {x - 9, p.z + 1});
    const float onArm = Smooth(13.5f, 15.3f, x + 0.13f * (p.y - 126));  // between it and the trunk is air, up to the armpit
    const float arm = onArm > 0 ? onArm * Arm.At(p.y, {x - 20 - 2.3f * Smooth(120, 110, p.y), p.z + 2.5f}) : 0;
    return arm + (onArm < 1 ? (1 - onArm) * Trunk.At(p.y, {x, p.z + 1.5f}) : 0);
  }, Most));
}

}  // namespace sample
