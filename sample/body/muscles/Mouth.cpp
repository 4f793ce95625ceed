#include "body/muscles/Mouth.h"

#include <array>

#include "body/muscles/Arrangement.h"
#include "body/muscles/Mimic.h"
#include "body/muscles/Muscle.h"
#include "body/muscles/Weave.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr float Middle = 157.0f, HalfWidth = 3.25f, Up = 2.95f, Down = 2.05f;
constexpr float LipWidth = 2.4f;
constexpr float Steepest = 2;  // the furrow between the lips is no cleft

// 0 in the middle of the mouth, 1 at the ring's outer border.
float Out(Vec2 at) {
  constexpr float Pointed = 1.7f;  // 2 would be an ellipse
  const float toSeptum = 0.3f * Smooth(0.8f, 0.35f, std::abs(at.x));  // from the middle fibres run up to the nose
  const float x = std::abs(at.x) / HalfWidth, y = std::abs(at.y - Middle) / (at.y > Middle ? Up + toSeptum : Down);
  return std::pow(std::pow(x, Pointed) + std::pow(y, Pointed), 1 / Pointed);
}

// Above a bow with a notch below the nose, below one full curve; both draw together towards the corners.
float LipHeight(float x, bool isUpper) {
  const float share = std::min(std::abs(x) / LipWidth, 1.f), peak = std::abs(x) - 0.52f;
  return isUpper ? 0.78f * std::pow(1 - share, 0.85f) - 0.2f * std::exp(-9 * x * x) + 0.08f * std::exp(-7 * peak * peak) : 0.9f * std::pow(1 - share * share, 1.15f);
}

// The height at which the lips meet.
float LipsMeetAt(float x) { return Middle + 0.05f - 0.09f * std::exp(-5 * x * x) - 0.04f * x * x; }
// Below 1 in the red of the lips, seen from the front.
float InLips(Vec2 at) {
  const float above = at.y - LipsMeetAt(at.x);
  return std::abs(at.x) < LipWidth ? std::abs(above) / std::max(LipHeight(at.x, above > 0), 0.02f) : 2;
}

// How far forward the bed is, seen from the front.
float BedAt(Vec2 at) {
  Vec p(std::abs(at.x), at.y, 10.5f);
  for (int i = 0; i < 40; ++i) p.z -= 0.8f * FaceBed()(p);
  return p.z;
}

// How far forward the ring's outer side lies without the lips: on the arch of teeth and jaws, and under the skin. Softened.
class Arch {
public:
  Arch() {
    const Field teeth = JoinAll({FieldOf("maxilla"), FieldOf("mandibula"), FieldOf("dens incisivus medialis superior"), FieldOf("dens incisivus lateralis superior"), FieldOf("dens caninus superior"), FieldOf("dens incisivus medialis inferior"), FieldOf("dens incisivus lateralis inferior"), FieldOf("dens caninus inferior")});
    for (int j = 0; j < Rows; ++j)
      for (int i = 0; i < Columns; ++i) {
        const Vec2 at(Cell * float(i - 1), Lowest + Cell * float(j));
        const bool isAbove = at.y > Middle;
        const float thick = Mix(isAbove ? 0.38f : 0.36f, 0.28f, Smooth(isAbove ? 0.6f : 0.45f, 1, Out(at)));
        Vec p(std::abs(at.x), at.y, 8.68f - 0.12f * at.x * at.x + thick);
        for (int k = 0; k < 4; ++k) p.z -= 1.1f * std::max(Outline()(p) + (isAbove ? 0.25f : 0.08f), 0.f);
        for (int k = 0; k < 4; ++k) p.z += 1.1f * std::max(0.15f - teeth(p), 0.f);
        // At its border it lies in one layer with the muscles around it.
        if (const float share = Smooth(0.5f, 1, Out(at)); share > 0) p.z = Mix(p.z, BedAt(at), share);
        _front[size_t(j)][size_t(i)] = p.z;
      }
  }

  float At(Vec2 at) const {
    const float u = std::clamp(std::abs(at.x) / Cell + 1, 1.f, float(Columns) - 2.01f), v = std::clamp((at.y - Lowest) / Cell, 1.f, float(Rows) - 2.01f);
    const auto weights = [](float f) { return std::array{(1 - f) * (1 - f) * (1 - f) / 6, (3 * f * f * f - 6 * f * f + 4) / 6, (-3 * f * f * f + 3 * f * f + 3 * f + 1) / 6, f * f * f / 6}; };
    const size_t i = size_t(u), j = size_t(v);
    const auto a = weights(u - float(i)), b = weights(v - float(j));
    float front = 0;
    for (size_t r = 0; r < 4; ++r)
      for (size_t c = 0; c < 4; ++c) front += b[r] * a[c] * _front[j + r - 1][i + c - 1];
    return front;
  }

private:
  static constexpr float Cell = 0.2f, Lowest = Middle - Down - 0.6f;
  static constexpr int Columns = 22, Rows = 31;
  std::array<std::array<float, Columns>, Rows> _front;
};

const Arch& TeethsArch() {
  static const Arch arch;
  return arch;
}

// The same with the lips. Each is a roll, which falls off steeply to where they meet, and softly to the skin around them.
float Front(Vec2 at) {
  const float x = at.x, above = at.y - LipsMeetAt(x), height = std::max(LipHeight(x, above > 0), 0.02f);
  const float full = std::sqrt(std::clamp(1 - x * x / (LipWidth * LipWidth), 0.f, 1.f)), way = std::abs(above) / 0.26f;
  if (full <= 0) return TeethsArch().At(at);
  const float roll = way < 1 ? std::sin(1.5707963f * way) : 1;
  const float lip = Mix(1, 0.55f, Smooth(0.5f * height, height, std::abs(above))) * Smooth(height + 0.75f, height - 0.1f, std::abs(above)) * roll;
  // From the upper lip a shallow groove runs up to the nose.
  const float groove = 0.07f * std::exp(-x * x / 0.1f) * Smooth(height, height + 0.35f, above) * Smooth(Up, Up - 0.7f, above);
  return TeethsArch().At(at) + full * (0.45f * lip - 0.08f * (1 - roll)) - groove;
}

}  // namespace

Field MouthsRing() {
  constexpr float Thickness = 0.3f, Step = 0.03f;
  const auto steepness = [](float (*front)(Vec2), Vec2 at, float here) {
    const float dx = (front({at.x + Step, at.y}) - here) / Step, dy = (front({at.x, at.y + Step}) - here) / Step;
    return std::sqrt(1 + std::min(dx * dx + dy * dy, Steepest));
  };
  return Formula([=](Vec p) {
    const Vec2 at(p.x, p.y);
    const auto behind = [](Vec2 place) { return TeethsArch().At(place); };
    const float out = Out(at), half = 0.5f * Thickness * Mix(1, 0.5f, Smooth(0.55f, 0.9f, out)) - 2.4f * std::max(out - 1, 0.f);
    const float front = Front(at), back = behind(at), slope = steepness(behind, at, back);
    return std::max((p.z - front) / steepness(Front, at, front), (back - p.z) / slope - 2 * half);
  }, {{-HalfWidth - 0.2f, Middle - Down - 0.2f, 6.2f}, {HalfWidth + 0.2f, Middle + Up + 0.6f, 10.2f}});
}

Field MouthsFibres() {
  constexpr int Rings = 9, Points = 44;
  std::vector<std::vector<Vec>> rows;
  for (int r = 0; r < Rings; ++r) {
    const float out = float(r) / (Rings - 1);
    std::vector<Vec>& row = rows.emplace_back();
    for (int i = 0; i < Points + 2; ++i) {
      const float angle = 3.1415927f + 6.2831853f * float(i) / Points, y = std::sin(angle);
      const Vec2 at(Mix(0.9f * LipWidth, HalfWidth, out) * std::cos(angle), Middle + Mix(0.04f, y > 0 ? Up : Down, out) * y);
      row.push_back({at, Front(at)});
    }
  }
  return Sheet(rows, {.thickness = 0.3f, .broadest = 0.25f}).Symmetric();
}

Painter MouthsPainter() {
  // Between its bundles one sees the fascia.
  const Painter bundles = [muscle = MusclePainter(0, 0, 0.5f)](Vec p, Vec n, const FieldNode& body) {
    const Grain g = body.GrainAt(p);
    return WithFat(muscle(p, n, body), 0.7f * Smooth(0.05f, 0.6f, Streaks(p, g, 0.3f, 77) + 0.5f * Streaks(p, g, 0.15f, 78)));
  };
  return [flesh = WithFibres(MouthsFibres, bundles)](Vec p, Vec n, const FieldNode& body) {
    // The part in the red of the lips is paler.
    Paint paint = flesh(p, n, body);
    paint.colour = glm::mix(paint.colour, Colour("C27468"), 0.75f * Smooth(1.1f, 0.88f, InLips({p.x, p.y})));
    paint.colour = glm::mix(paint.colour, Colour("4A1712"), 0.8f * Smooth(0.1f, 0.045f, std::abs(p.y - LipsMeetAt(p.x))) * Smooth(2.5f, 2.2f, std::abs(p.x)));
    return WithFat(paint, 0.4f * Smooth(0.9f, 0.98f, Out({p.x, p.y})));
  };
}

}  // namespace sample
