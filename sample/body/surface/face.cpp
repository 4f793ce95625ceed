// The faces of woman and man: one head, and on it what a portrait painter would tell them apart by.
#include "body/surface/Face.h"

#include <array>

#include "body/landmarks.h"
#include "body/surface/Parts.h"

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
    const float off = nearest / width, ends = _isLine ? Smooth(-0.1f, 0.25f, along) * Smooth(1.1f, 0.75f, along) : 1;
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

// `m` is the breadth of the mouth, `n` that of the nose.
std::vector<Stroke> Common(float m, float n) {
  return {
      // The fold of the upper lid, and what fills the groove below the lower one.
      {{{1.9f, 163.75f}, {2.5f, 164.35f}, {3.3f, 164.55f}, {4.2f, 164.3f}, {4.95f, 163.65f}}, -0.1f, 0.12f},
      {{{2.2f, 162.3f}, {3.0f, 162.0f}, {4.0f, 162.2f}}, 0.03f, 0.4f},
      // Around the wing of the nose, and from there to the angle of the mouth.
      {{{0.68f * n, 160.6f}, {0.95f * n, 161.1f}, {1.5f * n, 161.2f}, {1.95f * n, 160.8f}, {2.0f * n, 160.2f}}, -0.065f, 0.18f},
      {{{2.0f, 160.5f}, {2.75f, 159.2f}, {3.3f, 157.8f}}, -0.08f, 0.34f},
      // The groove of the upper lip, between its two ridges.
      {{{0, 159.3f}, {0, 158.2f}}, -0.04f, 0.24f},
      {{{0.38f, 159.2f}, {0.46f, 158.1f}}, 0.03f, 0.2f},
      // Between the lips, and the dimple at their angle.
      {{{-0.8f * m, 157.03f}, {0, 156.93f}, {0.8f * m, 157.05f}, {1.7f * m, 157.03f}, {2.7f * m, 157.12f}}, -0.16f, 0.1f},
      {{{-0.8f * m, 157.03f}, {0, 156.93f}, {0.8f * m, 157.05f}, {1.7f * m, 157.03f}, {2.6f * m, 157.1f}}, -0.07f, 0.24f},
      {{{2.8f * m, 157.13f}}, -0.07f, 0.3f},
      // The border of the upper lip catches the light.
      {{{0, 157.88f}, {0.45f, 158.02f}, {1.3f * m, 157.75f}, {2.2f * m, 157.25f}}, 0.03f, 0.1f},
  };
}

std::vector<Stroke> Mans() {
  return {
      {{{2.2f, 160.2f}, {2.95f, 159.0f}, {3.45f, 157.6f}}, -0.03f, 0.45f},
      {{{0, 153.2f}, {0, 152.7f}}, -0.04f, 0.4f},
  };
}

// How much higher the tip of a slender nose stands, in centimetres.
float Upturned(float breadth) { return 0.8f * (1 - breadth); }

// A drop on each side of the septum, which points to the tip. It is shallow, and its colour makes it deep.
Field Nostril(float breadth) {
  const float up = Upturned(breadth);
  return Ellipsoid({0.66f * breadth, 159.86f + 0.5f * up, 10.2f - 0.5f * up}, {0.27f * breadth, 0.3f, 0.56f}, {-10, -22, 0});
}

// Forehead, cheeks, jaw and chin as a net around the middle of the head: how far the skin lies from there, in centimetres.
// Its rows run from the forehead down to the throat, its columns from the front to the ear. The skin follows it softly.
class Net {
public:
  static constexpr int Rows = 14, Columns = 10;
  using Distances = std::array<std::array<float, Columns>, Rows>;

  explicit Net(const Distances& distances) : _distances(distances) {}

  float operator()(Vec p) const {
    const Vec from = p - Middle;
    const float away = std::max(glm::length(from), 0.1f), level = std::max(std::hypot(from.x, from.z), 0.1f);
    const Weights down = WeightsAt((Top - std::atan2(from.y, level)) / RowStep, Rows), around = WeightsAt(std::atan2(std::abs(from.x), from.z) / ColumnStep, Columns);
    float distance = 0, downwards = 0, sideways = 0;  // and how they change
    for (int i = 0; i < 4; ++i)
      for (int j = 0; j < 4; ++j) {
        const float here = _distances[size_t(std::clamp(down.first + i, 0, Rows - 1))][size_t(std::min(std::abs(around.first + j), Columns - 1))];
        distance += down.of[i] * around.of[j] * here;
        downwards += down.slope[i] * around.of[j] * here;
        sideways += down.of[i] * around.slope[j] * here;
      }
    const float steep = std::hypot(downwards / RowStep, sideways / ColumnStep * away / level) / std::max(distance, 1.f);
    return (away - distance) / std::sqrt(1 + steep * steep);
  }

private:
  static constexpr Vec Middle{0, 160, 1};
  static constexpr float Degree = 3.14159265f / 180, Top = 60 * Degree, RowStep = 10 * Degree, ColumnStep = 12 * Degree;
  // Those of a spline, whose curvature goes on from knot to knot.
  struct Weights {
    int first;
    float of[4], slope[4];
  };
  static Weights WeightsAt(float place, int count) {
    place = std::clamp(place, 0.f, float(count) - 1.001f);
    const int knot = int(place);
    const float t = place - float(knot), s = 1 - t;
    return {knot - 1, {s * s * s / 6, (3 * t * t * t - 6 * t * t + 4) / 6, (3 * s * s * s - 6 * s * s + 4) / 6, t * t * t / 6}, {-s * s / 2, (3 * t * t - 4 * t) / 2, (4 * s - 3 * s * s) / 2, t * t / 2}};
  }

  const Distances& _distances;
};

constexpr Net::Distances WomansForm{{
    {14.49f, 14.42f, 14.18f, 13.84f, 13.46f, 13.11f, 12.89f, 12.95f, 13.38f, 14.04f},
    {13.36f, 13.30f, 12.98f, 12.47f, 11.88f, 11.35f, 11.03f, 11.07f, 11.47f, 12.04f},
    {12.00f, 11.94f, 11.62f, 11.08f, 10.38f, 9.77f, 9.43f, 9.48f, 9.81f, 10.21f},
    {10.49f, 10.41f, 10.18f, 9.79f, 9.22f, 8.68f, 8.36f, 8.38f, 8.60f, 8.76f},
    {9.28f, 9.22f, 9.09f, 8.94f, 8.64f, 8.17f, 7.76f, 7.64f, 7.70f, 7.73f},
    {8.68f, 8.66f, 8.66f, 8.69f, 8.50f, 8.00f, 7.45f, 7.14f, 7.10f, 7.14f},
    {8.61f, 8.59f, 8.58f, 8.56f, 8.33f, 7.83f, 7.28f, 6.92f, 6.84f, 6.91f},
    {8.87f, 8.79f, 8.52f, 8.23f, 7.91f, 7.54f, 7.18f, 6.92f, 6.85f, 6.93f},
    {9.46f, 9.26f, 8.62f, 7.98f, 7.53f, 7.24f, 7.03f, 6.89f, 6.90f, 7.04f},
    {10.39f, 10.13f, 9.19f, 8.26f, 7.68f, 7.34f, 7.05f, 6.88f, 6.97f, 7.21f},
    {11.27f, 11.06f, 10.00f, 8.95f, 8.34f, 7.92f, 7.47f, 7.23f, 7.38f, 7.75f},
    {11.11f, 11.00f, 10.19f, 9.41f, 8.96f, 8.52f, 8.12f, 8.25f, 8.66f, 9.12f},
    {10.14f, 9.93f, 9.56f, 9.25f, 9.18f, 9.31f, 9.75f, 10.40f, 10.97f, 11.63f},
    {11.22f, 11.14f, 10.79f, 10.74f, 11.49f, 12.98f, 14.25f, 15.08f, 16.23f, 17.41f}}};
constexpr Net::Distances MansForm{{
    {14.40f, 14.35f, 14.13f, 13.80f, 13.44f, 13.11f, 12.89f, 12.95f, 13.38f, 14.04f},
    {13.43f, 13.38f, 13.06f, 12.55f, 11.94f, 11.38f, 11.04f, 11.07f, 11.47f, 12.04f},
    {12.17f, 12.11f, 11.75f, 11.18f, 10.49f, 9.83f, 9.45f, 9.47f, 9.81f, 10.22f},
    {10.64f, 10.55f, 10.24f, 9.83f, 9.31f, 8.74f, 8.37f, 8.37f, 8.60f, 8.77f},
    {9.33f, 9.25f, 9.09f, 8.94f, 8.66f, 8.20f, 7.78f, 7.64f, 7.71f, 7.75f},
    {8.65f, 8.62f, 8.63f, 8.67f, 8.49f, 8.00f, 7.45f, 7.14f, 7.10f, 7.16f},
    {8.59f, 8.59f, 8.62f, 8.63f, 8.36f, 7.78f, 7.17f, 6.82f, 6.80f, 6.93f},
    {8.92f, 8.87f, 8.73f, 8.51f, 8.09f, 7.50f, 6.97f, 6.71f, 6.75f, 6.95f},
    {9.59f, 9.45f, 9.00f, 8.49f, 7.94f, 7.36f, 6.91f, 6.73f, 6.83f, 7.07f},
    {10.50f, 10.30f, 9.57f, 8.78f, 8.11f, 7.52f, 7.06f, 6.88f, 6.98f, 7.24f},
    {11.26f, 11.05f, 10.14f, 9.17f, 8.45f, 7.90f, 7.47f, 7.30f, 7.44f, 7.76f},
    {11.17f, 11.00f, 10.18f, 9.40f, 8.88f, 8.51f, 8.21f, 8.34f, 8.70f, 9.11f},
    {10.20f, 9.99f, 9.61f, 9.29f, 9.18f, 9.31f, 9.79f, 10.41f, 10.96f, 11.62f},
    {11.21f, 11.13f, 10.78f, 10.74f, 11.51f, 12.99f, 14.24f, 15.07f, 16.23f, 17.42f}}};

// The net, patted with the hand.
Field Masses(const Net::Distances& form, std::vector<Pat> pats) {
  constexpr float Highest = 1;
  return Formula(Net(form), {{-9, 147, -3}, {9, 175, 13}}).Ridged(
      [=, pats = std::move(pats)](Vec p) {
        p.x = std::abs(p.x);
        float height = 0;
        for (const Pat& pat : pats)
          if (const Vec off = (p - pat.at) / pat.reach; glm::dot(off, off) < 5) height += pat.height * std::max(std::exp(-glm::dot(off, off)) - 0.0067f, 0.f);
        return std::clamp(height, -Highest, Highest);
      },
      Highest);
}

// Lids, nose and lips stand on them; each melts softly into the face.
Field Modelled(const Field& masses, const Features& features) {
  const float m = features.mouth, full = features.fullness;
  const Field root = Sweep({{{0.85f, 164.2f, 8.6f}, 0.5f, 0.7f}, {{1.0f, 163.1f, 8.75f}, 0.55f, 0.72f}, {{1.35f, 161.8f, 8.8f}, 0.5f, 0.7f}, {{1.7f, 160.8f, 8.6f}, 0.4f, 0.6f}});
  const Field upper = Sweep({{{0, 157.42f, 9.76f}, 0.44f * full, 0.6f}, {{0.55f, 157.56f, 9.74f}, 0.47f * full, 0.58f}, {{1.35f * m, 157.4f, 9.26f}, 0.38f * full, 0.5f}, {{2.1f * m, 157.18f, 8.66f}, 0.22f, 0.32f}, {{2.65f * m, 157.05f, 8.0f}, 0.1f, 0.15f}}, {.side = {0, 1, 0}});
  const Field lower = Sweep({{{0, 156.4f, 9.68f}, 0.56f * full, 0.62f}, {{0.8f, 156.43f, 9.58f}, 0.53f * full, 0.6f}, {{1.6f * m, 156.62f, 9.08f}, 0.38f * full, 0.46f}, {{2.5f * m, 156.98f, 8.12f}, 0.1f, 0.18f}}, {.side = {0, 1, 0}});
  return WithLids(masses.Join(root, 1.1f)).Join(VisibleNose(features.nose), 0.6f).Join(upper, 0.35f).Join(lower, 0.35f).Symmetric(0.2f).Carve(features.nostril.Symmetric(), 0.1f);
}

// The head with the features in place of those that the flesh follows.
Field Sculpted(const Field& head, const Net::Distances& form, const Features& features, std::vector<Stroke> strokes, std::vector<Pat> pats) {
  for (Stroke& stroke : Common(features.mouth, features.nose)) strokes.push_back(std::move(stroke));
  constexpr float Finest = 0.4f, Furthest = 1.5f;
  const Field face = Modelled(Masses(form, std::move(pats)), features).Cached(0.12f, Grid::Smooth).Ridged(
      [=, strokes = std::move(strokes)](Vec p) {
        p.x = std::abs(p.x);
        if (p.x > 7 || p.z < 4 || p.y < 150 || p.y > 172) return 0.f;
        float height = 0;
        for (const Stroke& stroke : strokes) height += stroke.At(Vec2(p)) * Smooth(4, 5.5f, p.z);
        return std::clamp(height, -Finest, Finest);
      },
      Finest);
  const Field sculpted = head.Ridged(
      [=](Vec p, float here) {
        const float share = Smooth(0.5f, 3.0f, p.z) * Smooth(150.0f, 152.5f, p.y) * Smooth(172.5f, 169.5f, p.y);
        return share > 0 ? share * std::clamp(here - face(p), -Furthest, Furthest) : 0.f;
      },
      Furthest);
  return WithEyes(sculpted, features.lids);
}

// 1 on the red of the lips.
float OnLips(Vec p, const Features& features) {
  p.x /= features.mouth;
  p.y -= 0.018f * p.x * p.x;  // the corners are a little higher
  const float x = p.x / 2.65f;
  if (x > 1 || p.z < 7 || std::abs(p.y - 157) > 1.6f) return 0;
  const float arch = 1 - x * x, bow = std::exp(-p.x * p.x * 9), peak = std::exp(-(p.x - 0.45f) * (p.x - 0.45f) * 8);
  const float full = 0.3f + 0.65f * features.fullness;
  const float top = 157.0f + (0.78f * std::pow(arch, 0.85f) - 0.1f * bow + 0.1f * peak) * full, bottom = 156.95f - 1.02f * std::pow(arch, 0.95f) * full;
  return Smooth(0.14f, -0.16f, std::max(p.y - top, bottom - p.y)) * Smooth(1, 0.82f, x);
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
  static const Features woman{.lids = Lids({{1.48f, 163.16f}, {4.8f, 163.64f}, 0.68f, 0.38f}), .lashes = 1.1f, .nose = WomansNose, .nostril = Nostril(WomansNose), .mouth = 0.93f, .lips = Colour("B9655C"), .lipsShare = 0.62f, .fullness = 1.16f, .brow = Brow({.height = 165.4f, .rise = 0.7f, .halfWidth = 0.25f, .hairs = 150}), .beard = 0, .blush = 0.12f, .hasLongHair = true};
  return woman;
}
const Features& Man() {
  static const Features man{.lids = Lids({{1.64f, 163.16f}, {4.66f, 163.42f}, 0.6f, 0.3f}), .lashes = 0.8f, .nose = 0.9f, .nostril = Nostril(0.9f), .mouth = 0.93f, .lips = Colour("B87A6A"), .lipsShare = 0.5f, .fullness = 0.88f, .brow = Brow({.height = 165.2f, .rise = 0.6f, .halfWidth = 0.36f, .hairs = 230}), .beard = 1, .blush = 0.02f, .hasLongHair = false};
  return man;
}

// Less light comes into folds, and ridges catch it: as a draughtsman would shade it, so that soft light shows it, too.
static Vec Shaded(Vec colour, Vec p, Vec normal, const Field& form) {
  const float fold = Bend(form, p, normal, 0.25f), groove = Bend(form, p, normal, 0.6f), hollow = Bend(form, p, normal, 1.4f);
  static const Field outline = FaceOutline();
  const float here = Smooth(0.3f, 2, -outline(p));
  colour *= 1 + 0.025f * here * Clouds(p / 0.6f, 3, 13);  // blood shines through unevenly
  const float dark = 0.35f * Smooth(0, -0.35f, fold) + 0.35f * Smooth(0, -0.35f, groove) + 0.15f * Smooth(0.06f, -0.25f, hollow);
  const float light = 0.5f * Smooth(0.05f, 0.3f, groove) + 0.5f * Smooth(0.12f, 0.4f, hollow);
  // What looks aside or down turns away from the light, below the cheekbones most.
  const float turned = Smooth(0.35f, 0.95f, std::abs(normal.x)) * Smooth(166, 157, p.y) + 0.6f * Smooth(-0.1f, -0.7f, normal.y);
  colour *= glm::mix(Vec(1), Vec(0.76f, 0.66f, 0.61f), 0.3f * here * std::min(turned, 1.f));
  return glm::mix(colour * glm::mix(Vec(1), Vec(0.70f, 0.54f, 0.48f), here * std::min(dark, 1.f)), Colour("FBE0C8"), 0.2f * here * std::min(light, 1.f));
}

Paint FacePaint(Vec q, Vec normal, Paint skin, const Features& features, const Field& form) {
  const Vec p(std::abs(q.x), q.y, q.z);
  const auto near = [&](Vec2 at, float reach) { return std::exp(-glm::dot(Vec2(p) - at, Vec2(p) - at) / (reach * reach)) * Smooth(3, 5, p.z); };
  Vec& colour = skin.colour;
  // What looks down, below the brow and the nose, would be too dark.
  const float underBrow = std::exp(-std::pow((p.y - 165.05f) / 0.6f, 2.f)) * Smooth(4.8f, 3.4f, p.x) * Smooth(5, 7, p.z);
  const float underNose = Smooth(1.7f, 1.2f, p.x) * Smooth(160.4f, 159.95f, p.y) * Smooth(159.0f, 159.4f, p.y) * Smooth(9.3f, 9.7f, p.z);
  colour = glm::mix(colour, Colour("FBC7A6"), 0.48f * underBrow);
  colour = glm::mix(colour, Colour("FFC9A8"), 0.6f * underNose);
  colour = Shaded(colour, q, normal, form);
  // A thinner skin around the eyes, and the shadow of a shaven beard.
  colour = glm::mix(colour, Colour("B9806F"), 0.13f * near({3.3f, 163.1f}, 1.5f));
  static const Field outline = FaceOutline();
  const float beard = features.beard * Smooth(0.3f, 2, -outline(p)) * Smooth(160.2f, 157.6f, p.y + 0.32f * std::max(p.x - 2.5f, 0.f) - 0.9f * Smooth(4, 6, p.x)) * Smooth(0.9f, 1.8f, std::hypot(p.x * 0.9f, (p.y - 157.0f) * 1.1f));
  colour = glm::mix(colour, Colour("8F7B72"), 0.34f * beard * (0.8f + 0.4f * Noise(p / 0.07f, 3)));
  // Blood shines through cheeks, nose and chin; the forehead is paler, and so is the skin around the mouth.
  colour = glm::mix(colour, Colour("EBC9AC"), 0.4f * near({0, 168.6f}, 3.2f) + 0.25f * near({1.9f, 158.6f}, 1.0f));
  colour = glm::mix(colour, Colour("C9705E"), std::min(features.blush * near({4.9f, 160.6f}, 1.9f) + 0.1f * near({0, 160.9f}, 1.1f) + 0.1f * near({0, 153.6f}, 1.2f), 0.5f));
  colour = glm::mix(colour, Colour("F3D2BC"), 1.6f * features.blush * near({4.5f, 161.9f}, 1.1f));
  const float lips = OnLips(p, features);
  colour = glm::mix(colour, features.lips * (1 + 0.05f * Noise({q.x / 0.19f, p.y / 0.9f, 0}, 9)), features.lipsShare * lips);
  skin.height = 0.4f * skin.height + 0.0012f * Noise(p / 0.13f, 12) + lips * 0.003f * Noise({q.x / 0.19f, p.y / 0.9f, 0}, 9);
  colour = glm::mix(colour, Colour("4C3428"), 0.8f * features.brow.Covers(Vec2(p)) * Smooth(3, 5, p.z));
  if (p.z > 9 && p.y < 161) colour = glm::mix(colour, Colour("5A2E25"), 0.85f * Smooth(0.08f, 0.01f, features.nostril(p)));
  if (!features.hasLongHair) skin = WithShortHair(q, skin);
  else if (const float hair = OnLongHairline(q); hair > 0) {
    const Paint strands = HairPaint(q, normal);
    skin = {glm::mix(colour, strands.colour, hair), Mix(skin.height, strands.height, hair)};
  }
  return PaintEyes(q, normal, skin, features.lids, features.lashes);
}

// The slenderer, the shorter, and the more hollow its bridge. The wings begin behind the tip, arch over the nostrils and
// curl into the cheek; between them the septum hangs a little lower.
Field VisibleNose(float breadth) {
  const float upper = std::max(breadth, 0.92f), up = Upturned(breadth), back = 0.5f * up, hollow = 0.5f * (1 - breadth);
  const Field bridge = Sweep({{{0, 165.8f, 9.1f}, 0.8f, 0.85f}, {{0, 164.4f, 9.05f}, 0.5f, 0.8f}, {{0, 163.1f, 9.5f}, 0.48f * upper, 0.8f}, {{0, 161.9f, 10.35f - hollow}, 0.56f * upper, 0.8f}, {{0, 161.1f + up, 11.0f - back}, 0.58f * upper, 0.74f}}, {.ends = 0.9f});
  const Field side = Ellipsoid({0.55f * upper, 161.9f, 9.45f}, {0.8f * upper, 2.1f, 0.95f}, {-26, 0, 12});
  const Field tip = Ball({0.24f * breadth, 160.72f + up, 11.42f - back}, 0.47f), below = Capsule({0, 160.25f + up, 11.35f - back}, {0, 160.55f, 10.3f}, 0.4f, 0.6f);
  const Field wing = Tube({{0.62f * breadth, 160.62f + 0.8f * up, 11.0f - back}, {1.12f * breadth, 160.52f + 0.4f * up, 10.45f - 0.5f * back}, {1.42f * breadth, 160.38f, 9.85f}, {1.4f * breadth, 160.2f, 9.3f}, {1.1f * breadth, 160.1f, 9.2f}}, 0.4f, 0.34f);
  const Field septum = Capsule({0, 160.08f + 0.8f * up, 11.2f - back}, {0, 159.95f, 9.6f}, 0.2f, 0.27f);
  return bridge.Join(side.Symmetric(), 0.8f).Join(tip.Symmetric(), 0.7f).Join(below, 0.3f).Join(wing.Symmetric(), 0.3f).Join(septum, 0.2f);
}

// From the forehead to the larynx. It ends before the ears, on whose folds its border would be seen.
Field FaceOutline() {
  const Field ears = Capsule({8.7f, 165.2f, -1.0f}, {7.9f, 159.0f, -0.4f}, 1.9f).Symmetric();
  return Ellipsoid({0, 160.7f, 6.2f}, {9.6f, 12.7f, 9}, {18, 0, 0}).Carve(ears, 0.4f);
}

Field FaceInCommon(const Field& head) { return Sculpted(head, MansForm, Man(), {}, {}); }

// What both have beside their own: the eyes lie deep, and between lips and chin there is a hollow.
static std::vector<Pat> WithCommon(std::vector<Pat> own) {
  own.insert(own.end(), {
      {{5.4f, 163.9f, 7.0f}, -0.2f, 1.4f},
      {{0, 157.2f, 10.0f}, 0.1f, 2.4f},
       {{0, 164.2f, 10.0f}, -0.34f, 1.1f},
      {{1.8f, 163.8f, 9.0f}, -0.25f, 0.7f},
      {{0, 158.8f, 10.2f}, -0.06f, 0.8f},
      {{0, 155.0f, 10.0f}, -0.26f, 0.8f},
      {{1.3f, 155.1f, 9.7f}, -0.2f, 0.9f},
  });
  return own;
}

Field FaceOfWoman(const Field& head) {
  return Sculpted(head, WomansForm, Woman(), {}, WithCommon({
      {{0, 153.3f, 9.8f}, 0.64f, 1.1f},  // a small round chin
  }));
}
Field FaceOfMan(const Field& head) {
  return Sculpted(head, MansForm, Man(), Mans(), WithCommon({
      {{0, 153.2f, 9.9f}, 0.66f, 1.3f},  // a square chin
      {{2.0f, 152.9f, 8.0f}, 0.25f, 1.0f},
 {{5.0f, 154.5f, 3.8f}, 0.2f, 1.4f},  // a heavier jaw and brow
 {{2.9f, 165.7f, 9.2f}, 0.18f, 1.2f},
      {AdamsApple + Vec(0, 0.2f, 1), 0.4f, 0.9f},
  }));
}

}  // namespace sample
