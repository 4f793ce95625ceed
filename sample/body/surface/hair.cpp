// The hair of the head: short on the skin that both sexes share, and over it the woman's long one.
#include "body/surface/Face.h"
#include "body/surface/Parts.h"

namespace sample {
namespace {

// Where hair begins, from the nape by ear and temple to the forehead: z and y, as seen from the side.
class Hairline {
public:
  explicit Hairline(const std::vector<Vec>& knots) {
    for (int i = 0; i <= 60; ++i)
      if (const Vec2 at(CurveAt(knots, float(i) / 60)); _line.empty() || at.x > _line.back().x + 0.01f) _line.push_back(at);
  }

  float Above(Vec p) const {
    float nearest = 1e6f, border = _line[0].y;
    for (size_t i = 0; i + 1 < _line.size(); ++i) {
      const Vec2 run = _line[i + 1] - _line[i], from = Vec2(p.z, p.y) - _line[i];
      const Vec2 off = from - run * std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f);
      nearest = std::min(nearest, glm::dot(off, off));
      if (p.z >= _line[i].x) border = _line[i].y + run.y * std::min((p.z - _line[i].x) / run.x, 1.f);
    }
    return std::copysign(std::sqrt(nearest), p.y - border);
  }

  // The same without a ridge where two parts of the line are equally near: all of it counts, the nearest most.
  float SoftlyAbove(Vec p) const {
    constexpr float Soft = 0.6f, Far = 5;
    const float above = Above(p);
    if (above <= 0 || above > Far) return above;
    float sum = 0;
    for (size_t i = 0; i + 1 < _line.size(); ++i) sum += glm::distance(_line[i], _line[i + 1]) * std::exp(-glm::distance((_line[i] + _line[i + 1]) * 0.5f, Vec2(p.z, p.y)) / Soft);
    return std::max(-Soft * std::log(sum / (2 * Soft)), 0.f);
  }

private:
  std::vector<Vec2> _line;
};

// Close around the ear.
const Hairline& Border() {
  static const Hairline line({{-12, 156.6f, 0}, {-8.5f, 156.9f, 0}, {-5.9f, 158.3f, 0}, {-4.3f, 160.6f, 0}, {-3.4f, 163.0f, 0}, {-2.3f, 164.8f, 0}, {-0.8f, 165.3f, 0}, {0.5f, 164.5f, 0}, {1.5f, 163.5f, 0}, {2.4f, 164.0f, 0}, {3.2f, 165.8f, 0}, {4.1f, 167.8f, 0}, {5.4f, 169.4f, 0}, {6.9f, 170.5f, 0}, {8.3f, 171.2f, 0}, {10, 172, 0}});
  return line;
}

// The woman's, which frames her face and lies over the upper half of the ear.
const Hairline& LongBorder() {
  static const Hairline line({{-12, 156.6f, 0}, {-8.5f, 156.9f, 0}, {-6.0f, 158.0f, 0}, {-4.0f, 159.2f, 0}, {-2.2f, 159.7f, 0}, {-0.5f, 159.9f, 0}, {1.0f, 160.3f, 0}, {2.5f, 161.4f, 0}, {3.7f, 163.4f, 0}, {4.7f, 165.7f, 0}, {5.9f, 167.7f, 0}, {7.2f, 169.4f, 0}, {8.8f, 170.4f, 0}, {10.5f, 171, 0}});
  return line;
}

constexpr Vec Knot{0, 163.0f, -11.0f};

}  // namespace

float OnScalp(Vec p) {
  if (p.y < 154) return 0;
  const float ear = Smooth(7.5f, 7.7f, std::abs(p.x)) * Smooth(166.0f, 165.6f, p.y) * Smooth(-3.2f, -2.9f, p.z);
  return Smooth(-0.35f, 0.55f, Border().Above(p) + 0.14f * Noise(p / 0.3f, 21)) * (1 - ear);
}

// Around the knot, where a hair lies that runs towards it.
static float AroundKnot(Vec p) { return std::atan2(std::abs(p.x - Knot.x), p.y - Knot.y); }

float OnLongHairline(Vec p) {
  if (p.y < 160 || p.z < 0.5f) return 0;
  const float hairs = 0.7f * Noise({AroundKnot(p) * 60, 0.6f * p.z, 0}, 21) + 0.5f * Noise({AroundKnot(p) * 130, p.z, 0}, 22);
  return Smooth(0.5f, 2.0f, p.z) * Smooth(-0.5f, 0.3f, LongBorder().Above(p) + 0.4f * hairs);
}

constexpr float Thickest = 1.4f;
static float Thickness(Vec p) { return Mix(0.8f, Thickest, Smooth(165, 173, p.y)); }

// Combed back over the ears, and tied into a knot.
static Field Combed(const std::function<float(Vec)>& height) {
  const Field knot = Ellipsoid(Knot, {3.0f, 2.7f, 2.4f}, {-20, 0, 0});
  const Field overEar = Sweep({{{5.4f, 168.0f, 3.6f}, 1.2f, 1.1f}, {{7.0f, 165.2f, 1.4f}, 2.0f, 1.3f}, {{7.8f, 162.8f, -1.2f}, 3.1f, 1.75f}, {{7.1f, 162.0f, -4.8f}, 2.6f, 1.7f}, {{4.6f, 162.5f, -8.0f}, 2.0f, 1.7f}, {{1.5f, 163.0f, -10.0f}, 2, 1.7f}}, {.side = {0, 1, 0}});
  return ScalpForm().Ridged(height, Thickest).Join(overEar.Symmetric(), 1.4f).Join(knot, 0.9f);
}

Field HairForm() {
  constexpr float Sunk = 0.25f;
  const auto height = [](Vec p) { return (Thickness(p) + Sunk) * Smooth(-0.9f, 2.2f, LongBorder().SoftlyAbove(p)) - Sunk; };
  const Field within = Ellipsoid({0, 166.4f, -0.6f}, {6.4f, 7.2f, 8.2f});
  return Combed(height).Keep(Formula([](Vec p) { return -LongBorder().Above(p); }, {{-10.5f, 154, -14.5f}, {10.5f, 178, 12}}), 0.5f).Carve(within);
}

Field HairLight() { return Combed(Thickness); }

Paint HairPaint(Vec p) {
  // The strands run towards the knot, and around in it.
  const Vec off = p - Knot;
  const float around = AroundKnot(p), away = glm::length(off);
  const auto strands = [](Vec at) { return 0.6f * Noise({at.x * 1.5f, at.y, at.z}, 31) + 0.4f * Noise({at.x * 5, at.y * 1.6f, at.z * 1.6f}, 32); };
  const float inKnot = Smooth(3.7f, 3.2f, away), ring = glm::length(Vec2(off));
  const float strand = Mix(strands({around * 7, away / 5, 3}), strands(Vec(ring * 3.2f, Vec2(off) / std::max(ring, 0.3f))), inKnot);
  // At the hairline it is as thin as the short hair beneath.
  const float thin = Smooth(0.7f, 0.1f, LongBorder().Above(p));
  return {glm::mix(Colour("5E4636"), Colour("644C3D"), thin) * (1 + Mix(0.28f, 0.16f, thin) * strand), 0.05f * strand * (1 - thin)};
}

}  // namespace sample
