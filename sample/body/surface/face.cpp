// The faces of woman and man: one head, and on it what a portrait painter would tell them apart by.
#include "body/surface/Face.h"

#include <array>

#include "body/landmarks.h"
#include "body/surface/Parts.h"
#include "sculpt/Spline.h"

namespace sample {
namespace {

using namespace mark;

// Clay that a finger adds along a line, or takes away; x and y as seen from the front, on the left half of the face.
struct Stroke {
  std::vector<Vec2> way;
  float height, width;  // centimetres; the stroke fades over its width on both sides

  float At(Vec2 p) const {
    const float reach = 2.2f * width;
    if (p.x < _low.x - reach || p.y < _low.y - reach || p.x > _high.x + reach || p.y > _high.y + reach) return 0;
    float nearest = 1e6f, along = 0.5f;
    for (size_t i = 0; i + 1 < way.size(); ++i) {
      const Vec2 run = way[i + 1] - way[i], from = p - way[i];
      const float t = std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f), away = glm::distance(p, way[i] + run * t);
      if (away < nearest) nearest = away, along = (float(i) + t) / float(way.size() - 1);
    }
    if (way.size() == 1) nearest = glm::distance(p, way[0]);
    const float off = nearest / width, ends = _isLine ? Smooth(0, 0.3f, along) * Smooth(1, 0.7f, along) : 1;
    return height * ends * std::max(std::exp(-off * off) - 0.008f, 0.f);
  }

  Stroke(std::vector<Vec2> points, float by, float wide) : height(by), width(wide) {
    for (const Vec2 p : points) _low = glm::min(_low, p), _high = glm::max(_high, p);
    way = std::move(points);
    _isLine = way.size() > 1 && glm::distance(way.front(), way.back()) > 3 * width;
    if (way.size() < 3) return;
    // A curve through the points.
    std::vector<Vec> knots;
    for (const Vec2 p : way) knots.push_back({p, 0});
    way.clear();
    for (int i = 0; i <= 12; ++i) way.push_back(Vec2(CurveAt(knots, float(i) / 12)));
  }

private:
  Vec2 _low{1e9f}, _high{-1e9f};
  bool _isLine;  // which runs out at its ends
};

// The same with the flat hand, from any side.
struct Pat {
  Vec at;
  float height, reach;
};

std::vector<Stroke> StrokesOn(const Features& features) {
  const float n = features.nose, f = features.fold;
  return {
      // The fold of the upper lid, and what fills the groove below the lower one.
      {{{1.35f, 163.35f}, {2.3f, 164.2f - 0.6f * f}, {3.25f, 164.4f - f}, {4.25f, 164.15f - f}, {5.3f, 163.3f - 0.5f * f}}, -0.1f, 0.12f},
      {{{1.9f, 162.98f}, {3.1f, 162.76f}, {4.5f, 163.0f}}, 0.04f, 0.13f},
      // Around the wing of the nose, and from there to the angle of the mouth.
      {{{0.95f * n + 0.1f, 161.05f}, {0.95f * n + 0.42f, 160.98f}, {n + 0.64f, 160.55f}, {n + 0.76f, 159.75f}}, -0.06f, 0.24f},
      {{{1.7f, 160.9f}, {2.6f, 159.5f}, {3.35f, 158.1f}, {3.75f, 156.6f}}, -0.075f, 0.6f},
      {{{3.7f, 159.9f}}, 0.07f, 1.3f},  // the cheek beside it
      {{{0.5f + 0.4f * n, 161.1f}}, 0.1f, 0.3f},  // between tip and wing
      // The muscles of the mouth meet beside its angle, and below it the cheek ends.
      {{{3.35f, 156.75f}}, 0.055f, 0.6f},
      {{{3.0f, 156.0f}, {3.05f, 155.2f}, {2.9f, 154.4f}}, -0.04f, 0.4f},
      // From the inner corner of the eye, between lid and cheek.
      {{{1.9f, 162.6f}, {2.6f, 161.9f}, {3.6f, 161.5f}, {4.6f, 161.7f}}, -0.04f, 0.4f},
      // The groove of the upper lip, between its two ridges.
      {{{0, 159.3f}, {0, 158.6f}, {0, 157.8f}}, -0.025f, 0.28f},
      {{{0.36f, 159.3f}, {0.42f, 158.6f}, {0.5f, 157.8f}}, 0.022f, 0.22f},
  };
}

// A drop on each side of the septum, which points to the tip. It is shallow, and its colour makes it deep.
Field Nostril(float breadth) {
  return Ellipsoid({0.24f + 0.55f * breadth, 160.0f, 10.6f}, {0.1f + 0.23f * breadth, 0.34f, 0.6f}, {24, -24, 0});
}

// Forehead, cheeks, jaw and chin without their features, by level sections: of each half the places from the middle to the
// ear, x and z. The skin follows them softly.
class Sections {
public:
  struct Section {
    float height;
    std::vector<Vec2> half;
  };

  explicit Sections(const std::vector<Section>& sections) {  // from above
    std::vector<std::array<float, Columns>> known;
    for (const Section& section : sections) known.push_back(Distances(section.half));
    for (size_t row = 0, next = 1; row < Rows; ++row) {
      const float height = Highest - Step * float(row);
      while (next + 1 < sections.size() && sections[next].height > height) ++next;
      const float t = std::clamp((sections[next - 1].height - height) / (sections[next - 1].height - sections[next].height), 0.f, 1.f);
      for (size_t i = 0; i < Columns; ++i) _distances[row][i] = Mix(known[next - 1][i], known[next][i], t);
    }
    for (int i = 0; i < 2; ++i) Soften();
  }

  // How far the skin lies from an upright axis within the head tells how far a place is from the skin.
  float operator()(Vec p) const {
    const float away = std::max(std::hypot(p.x, p.z - Axis), 0.1f);
    const Weights down = WeightsAt((Highest - p.y) / Step, Rows), around = WeightsAt(std::atan2(std::abs(p.x), p.z - Axis) / Turn, Columns);
    float distance = 0, downwards = 0, sideways = 0;  // and how it changes
    for (int i = 0; i < 4; ++i)
      for (int j = 0; j < 4; ++j) {
        const float here = At(down.first + i, around.first + j);
        distance += down.of[size_t(i)] * around.of[size_t(j)] * here;
        downwards += down.slope[size_t(i)] * around.of[size_t(j)] * here;
        sideways += down.of[size_t(i)] * around.slope[size_t(j)] * here;
      }
    const float steep = std::hypot(downwards / Step, sideways / Turn / std::max(distance, 1.f));
    return (away - distance) / std::sqrt(1 + steep * steep);
  }

private:
  static constexpr float Axis = 1, Highest = 173, Step = 0.5f, Turn = 0.07f;
  static constexpr size_t Rows = 45, Columns = 32;

  struct Weights {
    int first;
    std::array<float, 4> of, slope;
  };
  static Weights WeightsAt(float place, size_t count) {
    place = std::clamp(place, 0.f, float(count) - 1.001f);
    const int knot = int(place);
    const float t = place - float(knot), s = 1 - t;
    return {knot - 1, SplineWeights(t), {-s * s / 2, (3 * t * t - 4 * t) / 2, (4 * s - 3 * s * s) / 2, t * t / 2}};
  }

  float At(int row, int column) const { return _distances[size_t(std::clamp(row, 0, int(Rows) - 1))][size_t(std::min(std::abs(column), int(Columns) - 1))]; }

  static std::array<float, Columns> Distances(const std::vector<Vec2>& half) {
    std::vector<Vec> line;
    for (size_t i = half.size(); i-- > 1;) line.push_back({-half[i].x, half[i].y, 0});
    for (const Vec2 at : half) line.push_back({at, 0});
    std::array<float, Columns> distances;
    size_t column = 0;
    Vec2 last(0, half[0].y - Axis);
    constexpr int Fine = 200;
    for (int i = Fine / 2; i <= Fine && column < Columns; ++i) {
      const Vec2 at = Vec2(CurveAt(line, float(i) / Fine)) - Vec2(0, Axis);
      for (; column < Columns && std::atan2(at.x, at.y) >= Turn * float(column) - 1e-4f; ++column) distances[column] = glm::length(at);
      last = at;
    }
    for (; column < Columns; ++column) distances[column] = glm::length(last);
    return distances;
  }

  void Soften() {
    const auto before = *this;
    for (int i = 0; i < int(Rows); ++i)
      for (int j = 0; j < int(Columns); ++j) _distances[size_t(i)][size_t(j)] = 0.5f * before.At(i, j) + 0.125f * (before.At(i - 1, j) + before.At(i + 1, j) + before.At(i, j - 1) + before.At(i, j + 1));
  }

  std::array<std::array<float, Columns>, Rows> _distances;
};

// The lips, as seen from the front: each is full in the middle and runs out thin to the corner.
class Lips {
public:
  Lips(float breadth, float fullness) : _half(2.62f * breadth), _full(fullness) {}

  // How far they stand out of the muzzle, which rises towards them.
  float Height(Vec2 p) const {
    const float u = p.x / _half, dimple = Hill((p - Vec2(1.06f * _half, Line(1) + 0.02f)) / 0.34f);
    if (u > 1.6f || std::abs(p.y - Between) > 3) return 0;
    const float inside = std::max(1 - u * u, 0.f), from = p.y - Line(u);
    const bool isUpper = from > 0;
    const float red = std::max(isUpper ? Above(u) : Below(u), 0.12f), share = std::abs(from) / red, beyond = std::max(std::abs(from) - red, 0.f);
    const float forward = _full * (isUpper ? 0.2f : 0.24f) * std::pow(inside, 0.9f) * (isUpper ? 1 + 0.12f * Hill(Vec2(u / 0.16f, 0)) : 1 + 0.07f * Hill(Vec2((u - 0.25f) / 0.2f, 0)));
    const float roll = share < Fullest ? std::sqrt(1 - std::pow(1 - share / Fullest, 2.f)) : 1 - (1 - Border) * Smooth(Fullest, 1.5f, share);
    const float skin = std::exp(-beyond * beyond / (isUpper ? 0.5f : 0.2f));
    const float seam = 0.09f * Hill(Vec2(0, from / 0.14f)) * Smooth(1.02f, 0.65f, u);
    return forward * roll * skin - seam - 0.05f * dimple;
  }

  // 1 on their red.
  float Red(Vec2 p) const {
    const float u = p.x / _half;
    if (u > 1) return 0;
    const float from = p.y - Line(u);
    return Smooth(0.09f, -0.1f, from > 0 ? from - Above(u) : -from - Below(u)) * Smooth(1, 0.74f, u);
  }

private:
  static constexpr float Between = 156.9f, Fullest = 0.5f, Border = 0.55f;
  static float Hill(Vec2 off) { return std::exp(-glm::dot(off, off)); }
  // Where they meet, and how far the red reaches from there; `u` is 1 at the corner.
  static float Line(float u) { return Between - 0.07f * Hill(Vec2(u / 0.17f, 0)) + 0.05f * Hill(Vec2((u - 0.42f) / 0.26f, 0)) + 0.05f * u * u * u; }
  float Above(float u) const { return 0.92f * _full * std::pow(std::max(1 - std::pow(u, 1.6f), 0.f), 1.25f) * (1 - 0.24f * Hill(Vec2(u / 0.13f, 0))); }
  float Below(float u) const { return _full * std::pow(std::max(1 - std::pow(u, 2.2f), 0.f), 1.3f); }

  float _half, _full;
};

// What both sexes have in common.
const std::vector<Sections::Section>& HeadsSections() {
  static const std::vector<Sections::Section> form{
      {173, {{0, 6.7f}, {1.9f, 6.15f}, {3.4f, 5.0f}, {4.4f, 3.1f}, {4.9f, 1}, {5.4f, -1}}},
      {172, {{0, 7.85f}, {2.4f, 7.2f}, {4.1f, 5.7f}, {5.2f, 3.5f}, {5.8f, 1}, {6.3f, -1.3f}}},
      {171, {{0, 8.65f}, {2.7f, 7.95f}, {4.6f, 6.25f}, {5.8f, 3.8f}, {6.5f, 1}, {7.0f, -1.5f}}},
      {170, {{0, 9.2f}, {2.8f, 8.45f}, {4.9f, 6.65f}, {6.2f, 4.1f}, {6.9f, 1}, {7.3f, -1.7f}}},
      {168.5f, {{0, 9.75f}, {1.6f, 9.55f}, {3.1f, 8.95f}, {4.4f, 8.0f}, {5.4f, 6.75f}, {6.1f, 5.3f}, {6.6f, 3.6f}, {7.2f, 1}, {7.5f, -1.7f}}},
      {167, {{0, 9.95f}, {1.6f, 9.85f}, {3.1f, 9.3f}, {4.4f, 8.4f}, {5.35f, 7.2f}, {5.95f, 5.85f}, {6.35f, 4.6f}, {6.85f, 3.3f}, {7.25f, 1}, {7.5f, -1.7f}}},
      {166, {{0, 9.95f}, {1.6f, 9.95f}, {3.1f, 9.5f}, {4.4f, 8.65f}, {5.45f, 7.4f}, {6.0f, 5.9f}, {6.3f, 4.5f}, {6.75f, 3.3f}, {7.25f, 1}, {7.4f, -1.6f}}},
      {165, {{0, 9.75f}, {1.5f, 9.4f}, {3.0f, 9.2f}, {4.3f, 8.5f}, {5.4f, 7.35f}, {6.1f, 6.1f}, {6.3f, 4.6f}, {6.55f, 3.3f}, {7.2f, 1}, {7.2f, -1.6f}}},
      {164, {{0, 9.25f}, {1.4f, 8.95f}, {2.8f, 8.4f}, {4.15f, 7.8f}, {5.1f, 7.0f}, {5.85f, 5.85f}, {6.35f, 4.6f}, {6.6f, 3.4f}, {7.1f, 1}, {7.1f, -1.6f}}},
      {163, {{0, 9.25f}, {1.5f, 8.92f}, {2.8f, 8.4f}, {4.15f, 7.8f}, {5.15f, 7.05f}, {5.95f, 5.95f}, {6.55f, 4.6f}, {6.8f, 3.5f}, {7.15f, 1}, {7.0f, -1.5f}}},
      {162, {{0, 9.4f}, {1.5f, 9.15f}, {2.85f, 8.85f}, {4.2f, 8.25f}, {5.35f, 7.35f}, {6.25f, 6.2f}, {6.8f, 4.8f}, {7.0f, 3.5f}, {7.2f, 1}, {6.8f, -1.5f}}},
      {161, {{0, 9.6f}, {1.5f, 9.4f}, {2.9f, 9.0f}, {4.25f, 8.4f}, {5.4f, 7.5f}, {6.25f, 6.3f}, {6.65f, 4.9f}, {6.88f, 3.5f}, {7.08f, 1}, {6.8f, -1.4f}}},
      {160, {{0, 9.85f}, {1.5f, 9.6f}, {2.95f, 9.05f}, {4.18f, 8.25f}, {5.28f, 7.3f}, {6.1f, 6.2f}, {6.45f, 4.8f}, {6.68f, 3.4f}, {6.88f, 1}, {6.6f, -1.4f}}},
      {159, {{0, 10.15f}, {1.5f, 9.78f}, {2.95f, 8.8f}, {4.15f, 7.9f}, {5.1f, 6.95f}, {5.8f, 5.85f}, {6.22f, 4.65f}, {6.44f, 3.3f}, {6.65f, 1}, {6.4f, -1.3f}}},
      {158, {{0, 10.4f}, {1.5f, 9.88f}, {2.85f, 8.72f}, {4.05f, 7.65f}, {4.95f, 6.7f}, {5.55f, 5.65f}, {5.93f, 4.5f}, {6.18f, 3.2f}, {6.42f, 1}, {6.3f, -1.2f}}},
      {157, {{0, 10.45f}, {1.5f, 9.88f}, {2.8f, 8.55f}, {3.95f, 7.52f}, {4.8f, 6.55f}, {5.35f, 5.5f}, {5.7f, 4.35f}, {5.9f, 3.15f}, {6.15f, 1}, {6.1f, -1.2f}}},
      {156, {{0, 10.15f}, {1.5f, 9.65f}, {2.77f, 8.5f}, {3.85f, 7.45f}, {4.65f, 6.45f}, {5.17f, 5.4f}, {5.48f, 4.25f}, {5.65f, 3.1f}, {5.88f, 1}, {5.9f, -1.1f}}},
      {155, {{0, 9.5f}, {1.47f, 9.2f}, {2.72f, 8.3f}, {3.72f, 7.4f}, {4.45f, 6.3f}, {4.99f, 5.27f}, {5.32f, 4.12f}, {5.43f, 3}, {5.65f, 1}, {5.7f, -1.1f}}},
      {154, {{0, 9.9f}, {1.42f, 9.45f}, {2.6f, 8.4f}, {3.55f, 7.2f}, {4.22f, 6.1f}, {4.78f, 5.1f}, {5.1f, 3.98f}, {5.2f, 2.9f}, {5.5f, 1}, {5.6f, -1}}},
      {153, {{0, 10.15f}, {1.28f, 9.65f}, {2.4f, 8.35f}, {3.32f, 6.95f}, {3.97f, 5.85f}, {4.5f, 4.84f}, {4.87f, 3.82f}, {5.0f, 2.9f}, {5.35f, 1}, {5.5f, -1}}},
      {152, {{0, 10.15f}, {1.1f, 9.7f}, {2.05f, 8.3f}, {2.95f, 6.8f}, {3.65f, 5.65f}, {4.2f, 4.7f}, {4.6f, 3.75f}, {4.85f, 2.9f}, {5.3f, 1}, {5.5f, -1}}},
      {150.5f, {{0, 9.6f}, {1.0f, 9.0f}, {1.8f, 7.6f}, {2.6f, 6.2f}, {3.3f, 5.2f}, {3.9f, 4.4f}, {4.3f, 3.6f}, {4.7f, 2.9f}, {5.2f, 1}, {5.5f, -1}}},
  };
  return form;
}

// How far above the lower border of the jaw, which rises from the chin, and before the ear steeply.
float AboveJaw(Vec p) {
  constexpr float Steep = 0.5f;
  const float back = std::max(10 - p.z, 0.f), beyondAngle = std::max(back - 7.6f, 0.f);
  const float border = 151.95f + 0.08f * back + 0.026f * back * back + Steep * beyondAngle * beyondAngle, slope = 0.08f + 0.052f * back + 2 * Steep * beyondAngle;
  return (p.y - border) / std::sqrt(1 + slope * slope);
}

// The head ends at the jaw, and stands on the neck.
Field Masses(const Field& head, float breadth, std::vector<Pat> pats) {
  constexpr float Highest = 1;
  const Box box{{-11, 141, -7}, {11, 175, 14}};  // beyond the outline of the face
  const auto form = [sections = Sections(HeadsSections()), breadth](Vec p) {
    p.x /= Mix(1, breadth, Smooth(158, 152.5f, p.y));
    return sections(p);
  };
  const Field jaw = Formula(form, box).Keep(Formula([](Vec p) { return -AboveJaw(p); }, box), 2.2f);
  constexpr float Sunk = 0.6f;
  const Field neck = head.Keep(Formula([](Vec p) { return AboveJaw(p) - 0.5f; }, box), 1.0f).Ridged([](Vec p) { return -Sunk * Smooth(-1.8f, -0.2f, AboveJaw(p)) * Smooth(0.3f, 2.8f, std::abs(p.x)); }, Sunk);
  return jaw.Join(neck, 1.6f).Ridged(
      [=, pats = std::move(pats)](Vec p) {
        p.x = std::abs(p.x);
        float height = 0;
        for (const Pat& pat : pats)
          if (const Vec off = (p - pat.at) / pat.reach; glm::dot(off, off) < 5) height += pat.height * std::max(std::exp(-glm::dot(off, off)) - 0.0067f, 0.f);
        return std::clamp(height, -Highest, Highest);
      },
      Highest);
}

// `b` is its breadth. The wings begin behind the tip, arch over the nostrils and run out in the cheek; between them lies the septum.
Field WithNose(const Field& face, float b, float hump) {
  const float upper = std::max(b, 0.9f);  // above it covers its bones
  const Field bridge = Sweep({{{0, 165.6f, 8.9f}, 0.8f, 0.7f}, {{0, 164.3f, 8.95f}, 0.5f, 0.62f}, {{0, 163.2f, 9.5f + 0.8f * hump}, 0.42f, 0.6f}, {{0, 162.1f, 10.45f + hump}, 0.42f * upper, 0.6f}, {{0, 161.2f, 10.98f}, 0.42f * upper, 0.6f}}, {.ends = 0.9f});
  const Field side = Ellipsoid({0.55f * upper, 161.85f, 9.68f}, {0.78f * upper, 2.1f, 1.0f}, {-28, 0, 13});
  const Field tip = Ellipsoid({0.2f * b, 160.72f, 11.25f}, {0.78f * b, 0.64f, 0.66f});
  const Field septum = Capsule({0, 160.2f, 11.2f}, {0, 159.68f, 10.15f}, 0.27f, 0.3f);
  const float out = 0.38f + 1.0f * b;  // how far the wings reach
  const Field wing = Sweep({{{0.35f * out, 160.6f, 11.05f}, 0.42f, 0.28f}, {{0.72f * out, 160.42f, 10.7f}, 0.46f, 0.28f}, {{0.96f * out, 160.22f, 10.2f}, 0.52f, 0.28f}, {{1.0f * out, 160.1f, 9.65f}, 0.46f, 0.25f}, {{0.88f * out, 159.95f, 9.3f}, 0.3f, 0.2f}}, {.side = {0, 1, 0}});
  return face.Join(bridge.Join(side.Symmetric(), 0.7f).Join(tip.Symmetric(), 0.6f), 0.9f).Join(wing.Symmetric(), 0.25f).Join(septum, 0.35f);
}

// Lids and nose stand on them; each melts softly into the face.
Field Modelled(const Field& masses, const Features& features) {
  return WithNose(WithLids(masses), features.nose, features.bridge).Symmetric(0.2f).Carve(features.nostril.Symmetric(), 0.1f);
}

// The head with the features in place of those that the flesh follows.
Field Sculpted(const Field& head, const Features& features, std::vector<Pat> pats) {
  constexpr float Finest = 0.7f, Furthest = 2.5f;
  const Field face = Modelled(Masses(head, features.jaw, std::move(pats)), features).Cached(0.12f, Grid::Smooth).Ridged(
      [strokes = StrokesOn(features), lips = Lips(features.mouth, features.fullness), Finest](Vec p) {
        p.x = std::abs(p.x);
        if (p.x > 7 || p.z < 4 || p.y < 150 || p.y > 172) return 0.f;
        float height = 0;
        for (const Stroke& stroke : strokes) height += stroke.At(Vec2(p)) * Smooth(4, 5.5f, p.z);
        return std::clamp(height + lips.Height(Vec2(p)) * Smooth(6.5f, 7.5f, p.z), -Finest, Finest);
      },
      Finest);
  const Field sculpted = head.Ridged(
      [=, outline = FaceOutline()](Vec p, float here) {
        const float share = Smooth(0, 2.2f, -outline(p) - FaceBorder(p));
        return share > 0 ? share * std::clamp(here - face(p), -Furthest, Furthest) : 0.f;
      },
      Furthest);
  return WithEyes(sculpted, features.lids);
}

}  // namespace

Brow::Brow(const Shape& shape) : _shape(shape) {
  // The inner hairs stand upright, the others lie down one after the other; those from above and below meet.
  uint32_t seed = 1;
  const auto chance = [&] { return float((seed = seed * 1664525u + 1013904223u) >> 8) / float(1 << 24); };
  for (int i = 0; i < shape.hairs; ++i) {
    const float along = std::pow((float(i) + chance()) / float(shape.hairs), 0.9f), across = 1.7f * chance() - 1;
    const float lying = Smooth(0, 0.45f, along), half = HalfWidth(along);
    const Vec2 from = Middle(along) + Vec2(0, across * half);
    const Vec2 out = glm::mix(Vec2(0.3f + 0.2f * chance(), 1), Vec2(1, -0.55f * across - 0.35f * along + 0.15f * chance()), lying);
    _hairs.push_back({from, from + glm::normalize(out) * Mix(1.3f * half, 0.65f, lying) * (0.7f + 0.5f * chance())});
  }
}

Vec2 Brow::Middle(float along) const {
  return {1.15f + Length * along, _shape.height + _shape.rise * std::sin(2.5f * along) - 0.5f * std::max(along - 0.7f, 0.f)};
}

float Brow::HalfWidth(float along) const { return _shape.halfWidth * Mix(0.75f, 1, Smooth(0, 0.3f, along)) * Mix(1, 0.35f, Smooth(0.45f, 1, along)); }

float Brow::Covers(Vec2 p) const {
  const float along = (p.x - Middle(0).x) / Length;
  if (along < -0.1f || along > 1.2f || std::abs(p.y - Middle(along).y) > 3 * _shape.halfWidth) return 0;
  constexpr float Thick = 0.06f;
  float skin = 1 - 0.35f * Smooth(1.3f, 0.2f, std::abs(p.y - Middle(along).y) / HalfWidth(along)) * Smooth(-0.04f, 0.12f, along) * Smooth(1.03f, 0.85f, along);  // their shadow
  for (const auto& [root, tip] : _hairs) {
    const Vec2 run = tip - root, from = p - root;
    const float t = std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f), away = glm::distance(from, run * t);
    if (away < Thick) skin *= 1 - 0.65f * Smooth(Thick, 0, away) * Smooth(1.1f, 0.5f, t) * Mix(0.2f, 1, Smooth(0, 0.9f, root.x - Middle(0).x));
  }
  return 1 - skin;
}

const Features& Woman() {
  static const Features woman{.jaw = 0.94f, .lids = Lids({{1.5f, 163.16f}, {4.74f, 163.4f}, 0.72f, 0.34f}), .lashes = 1.0f, .fold = 0, .iris = {0.84f, 0.78f, 0.68f}, .nose = 0.8f, .bridge = -0.18f, .nostril = Nostril(0.75f), .mouth = 1.06f, .lips = Colour("B9655C"), .lipsShare = 0.62f, .fullness = 1.3f, .brow = Brow({.height = 165.45f, .rise = 0.5f, .halfWidth = 0.28f, .hairs = 190}), .beard = 0, .blush = 0.09f, .hasLongHair = true};
  return woman;
}
const Features& Man() {
  static const Features man{.jaw = 1, .lids = Lids({{1.56f, 163.18f}, {4.65f, 163.26f}, 0.74f, 0.3f}), .lashes = 0.6f, .fold = 0.09f, .iris = {0.85f, 0.54f, 0.36f}, .nose = 1.06f, .bridge = 0.18f, .nostril = Nostril(1.02f), .mouth = 1.13f, .lips = Colour("AE6C60"), .lipsShare = 0.58f, .fullness = 1.08f, .brow = Brow({.height = 164.9f, .rise = 0.2f, .halfWidth = 0.34f, .hairs = 240}), .beard = 1, .blush = 0.02f, .hasLongHair = false};
  return man;
}

// Less light comes into folds, and ridges catch it: as a draughtsman would shade it, so that soft light shows it, too.
static Vec Shaded(Vec colour, Vec p, Vec normal, const Field& form) {
  const float fold = Bend(form, p, normal, 0.25f), groove = Bend(form, p, normal, 0.6f), hollow = Bend(form, p, normal, 1.4f);
  static const Field outline = FaceOutline();
  const float here = Smooth(0.3f, 2, -outline(p));
  colour *= 1 + 0.025f * here * Clouds(p / 0.6f, 3, 13);  // blood shines through unevenly
  const float dark = 0.25f * Smooth(0, -0.35f, fold) + 0.15f * Smooth(0, -0.35f, groove);
  const float alongJaw = Smooth(1.4f, 0.2f, std::abs(AboveJaw(p)));  // there the light itself tells the form
  const float light = 0.5f * Smooth(0.05f, 0.3f, groove) + 0.5f * Smooth(0.12f, 0.4f, hollow);
  return glm::mix(colour * glm::mix(Vec(1), Vec(0.80f, 0.68f, 0.62f), here * (1 - 0.8f * alongJaw) * std::min(dark, 1.f)), Colour("F8D3C0"), 0.2f * here * std::min(light, 1.f));
}

Paint FacePaint(Vec q, Vec normal, Paint skin, const Features& features, const Field& form) {
  const Vec p(std::abs(q.x), q.y, q.z);
  const auto near = [&](Vec2 at, float reach) { return std::exp(-glm::dot(Vec2(p) - at, Vec2(p) - at) / (reach * reach)) * Smooth(3, 5, p.z); };
  Vec& colour = skin.colour;
  // What looks down, below the brow and the nose, would be too dark.
  const float underBrow = std::exp(-std::pow((p.y - 165.05f) / 0.6f, 2.f)) * Smooth(4.8f, 3.4f, p.x) * Smooth(5, 7, p.z);
  const float underNose = Smooth(1.9f, 1.5f, p.x) * Smooth(161.2f, 160.6f, p.y) * Smooth(159.0f, 159.4f, p.y) * Smooth(9.9f, 10.3f, p.z) * Smooth(0, -0.5f, normal.y);
  colour = glm::mix(colour, Colour("FBC7A6"), 0.25f * underBrow);
  colour = glm::mix(colour, Colour("F6C6AA"), 0.8f * underNose);
  colour = Shaded(colour, q, normal, form);
  // A thinner skin around the eyes, and the shadow of a shaven beard.
  colour = glm::mix(colour, Colour("B9806F"), 0.13f * near({3.3f, 163.1f}, 1.5f));
  static const Field outline = FaceOutline();
  const float beard = features.beard * Smooth(0.3f, 2, -outline(p)) * Smooth(160.2f, 157.6f, p.y + 0.32f * std::max(p.x - 2.5f, 0.f) - 0.9f * Smooth(4, 6, p.x)) * Smooth(0.9f, 1.8f, std::hypot(p.x * 0.9f, (p.y - 157.0f) * 1.1f));
  colour = glm::mix(colour, Colour("947C70"), 0.32f * beard * (0.8f + 0.4f * Noise(p / 0.07f, 3)));
  // Blood shines through cheeks, nose and chin; the forehead is paler, and so is the skin around the mouth.
  colour = glm::mix(colour, Colour("ECC5AE"), 0.4f * near({0, 168.6f}, 3.2f) + 0.25f * near({1.9f, 158.6f}, 1.0f));
  colour = glm::mix(colour, Colour("D27C69"), std::min(features.blush * near({5.2f, 161.7f}, 1.8f) + 0.14f * near({0.7f, 160.8f}, 1.5f) + 0.12f * near({2.2f, 160.2f}, 1.5f) + 0.1f * near({0, 153.6f}, 1.2f), 0.5f));
  colour = glm::mix(colour, Colour("F3D2BC"), 1.6f * features.blush * near({4.5f, 161.9f}, 1.1f));
  // The jaw keeps the light from the neck.
  const float below = -AboveJaw(p);
  colour *= glm::mix(Vec(1), Vec(0.78f, 0.64f, 0.57f), 0.5f * Smooth(-0.1f, 0.5f, below) * Smooth(2.4f, 0.6f, below) * Smooth(0.3f, 1.6f, -outline(p)) * Smooth(7, 4, p.z));
  const float lips = p.z < 7 ? 0 : Lips(features.mouth, features.fullness).Red(Vec2(p));
  colour = glm::mix(colour, features.lips * (1 + 0.05f * Noise({q.x / 0.19f, p.y / 0.9f, 0}, 9)), features.lipsShare * lips);
  skin.height = 0.4f * skin.height + 0.0012f * Noise(p / 0.06f, 12) + 0.0035f * Noise(p / 0.16f, 14) + lips * 0.003f * Noise({q.x / 0.19f, p.y / 0.9f, 0}, 9);
  colour = glm::mix(colour, Colour("4C3428"), 0.56f * features.brow.Covers(Vec2(p)) * Smooth(3, 5, p.z));
  if (p.z > 9 && p.y < 161) colour = glm::mix(colour, Colour("5A2E25"), 0.85f * Smooth(0.14f, 0, features.nostril(p)));
  if (!features.hasLongHair) skin = WithShortHair(q, skin);
  else if (const float hair = OnLongHairline(q); hair > 0) {
    const Paint strands = HairPaint(q, normal);
    skin = {glm::mix(colour, strands.colour, hair), Mix(skin.height, strands.height, hair)};
  }
  return PaintEyes(q, normal, skin, features.lids, features.lashes, features.iris);
}

Field NoseOfCartilages() {
  const Field bridge = Sweep({{{0, 165.8f, 9.1f}, 0.8f, 0.85f}, {{0, 164.4f, 9.05f}, 0.5f, 0.8f}, {{0, 163.1f, 9.5f}, 0.4416f, 0.8f}, {{0, 161.9f, 10.225f}, 0.5152f, 0.8f}, {{0, 161.3f, 10.9f}, 0.5336f, 0.74f}}, {.ends = 0.9f});
  const Field side = Ellipsoid({0.506f, 161.9f, 9.45f}, {0.736f, 2.1f, 0.95f}, {-26, 0, 12});
  const Field tip = Ball({0.18f, 160.92f, 11.32f}, 0.47f), below = Capsule({0, 160.45f, 11.25f}, {0, 160.55f, 10.3f}, 0.4f, 0.6f);
  const Field wing = Tube({{0.465f, 160.78f, 10.9f}, {0.84f, 160.6f, 10.4f}, {1.065f, 160.38f, 9.85f}, {1.05f, 160.2f, 9.3f}, {0.825f, 160.1f, 9.2f}}, 0.4f, 0.34f);
  const Field septum = Capsule({0, 160.24f, 11.1f}, {0, 159.95f, 9.6f}, 0.2f, 0.27f);
  return bridge.Join(side.Symmetric(), 0.8f).Join(tip.Symmetric(), 0.7f).Join(below, 0.3f).Join(wing.Symmetric(), 0.3f).Join(septum, 0.2f);
}

float FaceBorder(Vec p) { return 0.4f + 0.7f * Smooth(5.5f, 7, std::abs(p.x)); }

// From the forehead to the larynx. It ends before the ears, on whose folds its border would be seen.
Field FaceOutline() {
  const Field ears = Capsule({8.7f, 165.2f, -1.0f}, {7.9f, 159.0f, -0.4f}, 1.9f).Symmetric();
  return Ellipsoid({0, 160.7f, 6.2f}, {9.6f, 12.7f, 9}, {18, 0, 0}).Carve(ears, 0.4f);
}

Field FaceOfWoman(const Field& head) {
  return Sculpted(head, Woman(), {
      {{4.7f, 161.6f, 7.6f}, 0.42f, 1.6f},  // cheeks that are round high up, and a small round chin
      {{0, 152.9f, 10.3f}, 0.3f, 0.9f},
      {{0, 151.8f, 8.5f}, -0.25f, 1.5f},
      {{1.2f, 155.3f, 10.0f}, 0.18f, 1.0f},
      {{2.7f, 153.4f, 8.6f}, 0.25f, 1.4f},
      {{3.4f, 152.7f, 7.0f}, 0.22f, 1.5f},
      {{2.5f, 152.1f, 8.2f}, 0.22f, 1.1f},
      {{0, 167.6f, 10.2f}, 0.12f, 2.2f},
      {{0, 170.0f, 9.4f}, 0.32f, 2.2f},
      {{0, 172.0f, 8.2f}, 0.5f, 2.0f},  // a round forehead, and no ridge below it
      {{3.2f, 164.9f, 9.3f}, 0.1f, 1.1f},
      {{0, 150.8f, 5.4f}, 0.25f, 1.1f},
      {{5.6f, 155.6f, 2.0f}, 0.25f, 1.2f},  // the angle of the jaw, before which the thin muscle of the neck crosses its border
      {{6.4f, 156.8f, -0.7f}, -0.4f, 1.1f},  // behind it the neck begins in a hollow
      {{4.7f, 154.2f, 4.8f}, 0.27f, 2.2f},
      {{5.3f, 150.0f, 1.4f}, -0.28f, 2.0f},
  });
}
Field FaceOfMan(const Field& head) {
  return Sculpted(head, Man(), {
      {{2.8f, 165.6f, 9.6f}, 0.55f, 1.2f},  // a strong brow below a forehead that leans back
      {{0, 165.9f, 10.1f}, 0.15f, 1.0f},
      {{0, 169.6f, 9.7f}, -0.15f, 2.4f},
      {{0, 172.0f, 8.2f}, 0.35f, 2.0f},
      {{5.3f, 155.1f, 2.9f}, 0.7f, 2.4f},  // a heavier jaw, and a square chin
      {{6.4f, 156.6f, -0.7f}, -0.5f, 1.1f},
      {{5.7f, 155.3f, 1.9f}, 0.45f, 1.2f},
      {{3.8f, 153.7f, 6.4f}, 0.85f, 1.9f},
      {{1.9f, 153.0f, 9.1f}, 0.5f, 1.5f},
      {{0, 153.3f, 10.2f}, 0.25f, 1.2f},
      {{2.7f, 152.1f, 8.0f}, 0.25f, 1.1f},
      {{5.4f, 161.4f, 6.6f}, 0.18f, 1.2f},  // cheekbones over lean cheeks
      {{4.9f, 158.0f, 6.6f}, -0.2f, 1.5f},
      {{2.3f, 155.6f, 9.4f}, 0.15f, 1.1f},
      {AdamsApple + Vec(0, 0.2f, 1), 0.8f, 0.95f},
  });
}

}  // namespace sample
