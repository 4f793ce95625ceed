// The contour of trunk and limbs. On trunk and arms: how far the skin lies further out than the form that the flesh follows,
// or closer to it, as at the waist and where the deltoid ends. The legs have a form of their own, a few millimetres above
// their muscles and bones.
#include <array>

#include "body/landmarks.h"
#include "body/surface/Parts.h"
#include "sculpt/Parallel.h"
#include "sculpt/Spline.h"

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
const Contour Arm{138, 4, {{-0.2f, -0.2f, -0.1f, -0.1f, -0.1f, 0, 0, 0},
                           {-0.1f, -0.1f, 0, 0.05f, 0, 0.1f, 0.05f, 0},
                           {0, 0, 0.05f, 0.1f, 0.1f, 0.2f, 0.15f, 0.1f},
                           {-0.1f, 0, -0.1f, 0.05f, 0.1f, 0.15f, 0.1f, 0},
                           {-0.35f, 0, -0.48f, -0.15f, -0.1f, 0.05f, 0.05f, -0.25f},
                           {-0.2f, 0, -0.4f, -0.1f, 0, -0.1f, -0.1f, -0.1f},
                           {0, 0, -0.25f, -0.1f, 0, -0.1f, -0.1f, 0}}};
const Contour Trunk{120, 4, {{0, 0, 0.05f, 0, 0, 0, 0, 0},
                             {0, 0, -0.15f, 0.1f, 0, 0, 0, 0},
                             {0.05f, 0, -0.4f, 0.15f, -0.1f, 0, 0, 0},
                             {0.25f, 0.1f, -0.55f, 0.05f, -0.25f, 0, 0, 0.1f},
                             {0.45f, 0.1f, -0.65f, -0.15f, -0.25f, 0, 0, 0.2f},
                             {0.6f, 0.1f, -0.3f, -0.4f, -0.1f, 0, 0, 0.25f},
                             {0.45f, 0, -0.1f, -0.25f, 0, 0, 0, 0.2f}}};

// A limb as a sculptor bends wires around its axis, at even heights: centimetres from the axis, from the outer side on around
// by the front. The skin runs smoothly between them and near them, as fat does.
struct Wires {
  static constexpr int Spokes = 16;
  float top, step;
  Vec from, to;  // the axis
  std::vector<std::array<float, Spokes>> rings;

  // How far a place is outside.
  float operator()(Vec p) const {
    constexpr float Aside = 0.25f;
    const Vec off = p - glm::mix(from, to, (from.y - p.y) / (from.y - to.y));
    const float radius = std::hypot(off.x, off.z), turn = std::atan2(off.z, off.x) * PerRadian + Spokes, height = (top - p.y) / step;
    const float lean = (Reach(height + Aside, turn) - Reach(height - Aside, turn)) / (2 * Aside * step);
    const float skew = (Reach(height, turn + Aside) - Reach(height, turn - Aside)) * PerRadian / (2 * Aside * std::max(radius, 1.f));
    return (radius - Reach(height, turn)) / std::sqrt(1 + lean * lean + skew * skew);
  }

 private:
  static constexpr float PerRadian = Spokes / 6.2831853f;
  float Reach(float height, float turn) const {
    const int last = int(rings.size()) - 1, ring = std::clamp(int(std::floor(height)), 0, last), spoke = int(turn);
    const auto up = SplineWeights(std::clamp(height - float(ring), 0.f, 1.f)), around = SplineWeights(turn - float(spoke));
    float reach = 0;
    for (int i = 0; i < 4; ++i)
      for (int k = 0; k < 4; ++k) reach += up[i] * around[k] * rings[size_t(std::clamp(ring - 1 + i, 0, last))][size_t(spoke - 1 + k) % Spokes];
    return reach;
  }
};
const Wires Leg{82, 4, {9.3f, 80, -0.7f}, {7.8f, 8, -3.1f},
                {{8.84f, 9.03f, 8.66f, 9.61f, 9.12f, 8.16f, 9.25f, 9.46f, 6.3f, 7.02f, 12.74f, 11.06f, 10.16f, 11.29f, 10.25f, 8.87f},
 {8.88f, 9.48f, 9.09f, 9.8f, 9.55f, 8.39f, 8.5f, 8.98f, 8.55f, 8.83f, 10.24f, 9.4f, 9.74f, 10.69f, 9.82f, 8.7f},
 {8.72f, 9.62f, 9.41f, 9.83f, 9.79f, 8.55f, 8.13f, 8.09f, 8.06f, 7.98f, 8.38f, 8.92f, 9.38f, 9.65f, 8.99f, 8.29f},
 {8.3f, 9.25f, 9.4f, 9.76f, 9.89f, 8.51f, 7.86f, 7.39f, 7.11f, 7.04f, 7.8f, 8.64f, 8.91f, 8.74f, 8.04f, 7.7f},
 {7.7f, 8.65f, 9.17f, 9.45f, 9.66f, 8.54f, 8.09f, 7.02f, 6.53f, 6.5f, 7.17f, 7.94f, 8.38f, 8.1f, 7.31f, 7.03f},
 {6.92f, 7.93f, 8.74f, 8.87f, 9.01f, 8.72f, 8.74f, 6.9f, 6.04f, 5.98f, 6.36f, 7.02f, 7.51f, 7.23f, 6.58f, 6.24f},
 {6.26f, 7.23f, 8.12f, 8.38f, 8.49f, 8.65f, 8.78f, 6.86f, 5.98f, 5.78f, 5.83f, 5.87f, 5.88f, 5.92f, 5.93f, 5.76f},
 {5.61f, 6.27f, 7.18f, 7.83f, 8.16f, 8.07f, 7.76f, 6.36f, 5.97f, 5.85f, 5.68f, 4.88f, 4.44f, 4.81f, 5.45f, 5.58f},
 {5.14f, 5.5f, 6.18f, 7.16f, 8.06f, 7.4f, 6.64f, 5.95f, 5.75f, 5.64f, 5.37f, 4.55f, 4.22f, 4.44f, 5.05f, 5.35f},
 {5.07f, 5.14f, 5.44f, 6.24f, 7.06f, 6.37f, 5.97f, 5.92f, 5.61f, 5.58f, 5.6f, 4.98f, 4.78f, 5.2f, 5.85f, 5.4f},
 {5.53f, 5.29f, 5.51f, 6, 5.92f, 5.15f, 4.85f, 4.95f, 5.05f, 5.85f, 6.63f, 5.92f, 5.54f, 5.98f, 6.6f, 5.89f},
 {5.9f, 5.86f, 6.57f, 6.68f, 5.57f, 4.45f, 3.8f, 4.05f, 4.91f, 6.5f, 7.8f, 6.88f, 6.12f, 6.45f, 6.85f, 6.18f},
 {5.72f, 5.81f, 6.53f, 6.38f, 5.12f, 4.11f, 3.44f, 3.86f, 5.05f, 6.43f, 7.77f, 6.98f, 6.15f, 6.25f, 6.5f, 5.78f},
 {5.48f, 5.47f, 5.91f, 5.75f, 4.72f, 3.9f, 3.36f, 3.74f, 4.68f, 5.44f, 6.5f, 6.1f, 5.5f, 5.5f, 5.65f, 5.41f},
 {5.56f, 5.23f, 5.36f, 5.22f, 4.42f, 3.7f, 3.17f, 3.4f, 3.91f, 4.22f, 4.75f, 4.6f, 4.55f, 4.65f, 4.9f, 5.35f},
 {5.55f, 4.96f, 4.86f, 4.59f, 4.02f, 3.5f, 3.06f, 3.1f, 3.17f, 3.28f, 3.55f, 3.77f, 4.06f, 4.14f, 4.3f, 5.24f},
 {4.92f, 4.29f, 4.09f, 3.73f, 3.4f, 3.09f, 2.83f, 2.78f, 2.68f, 2.76f, 3.07f, 3.55f, 4.11f, 3.99f, 4.2f, 5.12f},
 {3.93f, 3.44f, 3.49f, 3.24f, 2.95f, 2.69f, 2.59f, 2.71f, 2.59f, 2.71f, 2.93f, 3.54f, 4.31f, 3.72f, 4.15f, 4.84f},
 {3.62f, 3.11f, 3.36f, 3.49f, 3.38f, 3.21f, 3.12f, 3.36f, 3.12f, 3.1f, 3.08f, 3.79f, 4.66f, 3.57f, 4.09f, 4.61f},
 {3.86f, 3.26f, 3.59f, 4.27f, 4.58f, 4.5f, 4.19f, 4.12f, 3.83f, 3.75f, 3.58f, 4.18f, 4.82f, 3.79f, 4.13f, 4.51f}}};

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
constexpr Vec Outer(1, 0, 0), Inner(-1, 0, 0);
const Limb DrawnArm{140, 86, {{18.8f, 140, -2.6f}, {20.3f, 122, -2.5f}, {23.2f, 104, -2.7f}, {27.5f, 86, -1.7f}}, [](Vec p) { return p.x + 0.13f * (p.y - 126) - 14.4f; }, {{Outer, 138, 6, {23.3f, 24.1f, 23.95f, 24.1f, 25.4f, 27.1f, 28.05f, 28.65f, 29.85f}}, {Inner, 120, 6, {-17.5f, -18.0f, -18.35f, -19.5f, -21.5f, -23.55f}}}};
// From the waist over hip and thigh to the knee.
const Limb DrawnHip{122, 50, {{8, 122, -1}, {9, 98, -1}, {9.5f, 74, -0.5f}, {9, 50, -0.3f}}, [](Vec p) { return p.x; }, {{Outer, 122, 6, {15.1f, 15.05f, 14.8f, 15.6f, 17.5f, 19.0f, 19.9f, 20.05f, 19.5f, 18.4f, 16.9f, 15.2f, 13.9f}}}};

// Moves the skin to the outlines of its limbs, which are even where the form beneath has corners.
Field WithOutlines(const Field& skin, const Limb& limb) {
  constexpr float Most = 0.9f, Step = 1, Farthest = 14, Ends = 5;
  constexpr int Spokes = 48;
  const Field quick = skin.Cached(0.4f, Grid::Smooth);
  std::vector<Outline> changes;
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
      changes.push_back(by);
    }
  return skin.Ridged([=](Vec p) {
    p.x = std::abs(p.x);
    float sum = 0;
    Vec out(0);
    for (const Outline& by : changes) {
      const float beside = p.y < by.top && p.y > by.Bottom() ? limb.beside(p) : 0;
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
  return WithOutlines(skin.Ridged([](Vec p, float here) {
    const float x = std::abs(p.x);
    if (p.y < 84) {
      const float onLeg = x > 21 ? 0 : Smooth(76, 66, p.y) * Smooth(9, 14, p.y);
      return onLeg > 0 ? onLeg * (here - Leg({x, p.y, p.z})) : 0;
    }
    const float onArm = Smooth(13.5f, 15.3f, x + 0.13f * (p.y - 126));  // between it and the trunk is air, up to the armpit
    const float arm = onArm > 0 ? onArm * Arm.At(p.y, {x - 20 - 2.3f * Smooth(120, 110, p.y), p.z + 2.5f}) : 0;
    return arm + (onArm < 1 ? (1 - onArm) * Trunk.At(p.y, {x, p.z + 1.5f}) : 0);
  }, Most), DrawnArm);
}

Field WithHipLine(const Field& skin) { return WithOutlines(skin, DrawnHip); }

}  // namespace sample
