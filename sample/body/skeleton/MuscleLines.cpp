/*
 * Paints rough ridges along given lines, and fine furrows along the shafts of long bones, as
 * changes of height and colour over another painter's result. The lines are given only roughly;
 * before the first point is painted they are refined and drawn onto the bone's field, once, and
 * the painter's copies share the result. Each point then looks for the nearest place on each line
 * and takes its effect from the distance across and the share along. A shaft's furrows are put in
 * as the underlying painter, so the ridges lie over them.
 */
#include "body/skeleton/MuscleLines.h"

#include <algorithm>
#include <memory>
#include <mutex>

#include "body/skeleton/Hollows.h"
#include "sculpt/Shape.h"
#include "sculpt/Ways.h"

namespace sample {
namespace {

struct Lines {
  std::once_flag laying;
  std::vector<MuscleLine> all;

  // On the bone, as it turned out.
  void LieOn(const Field& bone) {
    // Each span is cut into four: 4 places make 3 spans, 12 steps and 13 places. A line needs at
    // least two places, since the number of steps is a divisor.
    constexpr int Finer = 4;
    for (MuscleLine& line : all) {
      std::vector<Vec> way;
      const int steps = Finer * int(line.way.size() - 1);
      for (int i = 0; i <= steps; ++i) way.push_back(Onto(bone, CurveAt(line.way, float(i) / float(steps))));
      line.way = std::move(way);
    }
  }
};

struct Near {
  float away, along;  // in shares of the width and of the length
};

// Tries each span and keeps the nearest. `along` counts spans as equally long: halfway through the
// third of 12 it is 2.5 / 12, about 0.21.
Near NearestOn(const MuscleLine& line, Vec p) {
  Near nearest{1e6f, 0};
  const size_t spans = line.way.size() - 1;
  for (size_t i = 0; i < spans; ++i) {
    const float share = ShareAlong(line.way[i], line.way[i + 1], p), away = glm::distance(glm::mix(line.way[i], line.way[i + 1], share), p) / line.width;
    if (away < nearest.away) nearest = {away, (float(i) + share) / float(spans)};
  }
  return nearest;
}

}  // namespace

Painter WithMuscleLines(const std::string& bone, std::vector<MuscleLine> lines, Painter plain) {
  const auto laid = std::make_shared<Lines>();
  laid->all = std::move(lines);
  return [=, plain = plain ? std::move(plain) : InHollows(bone, PainterFor("bone"))](Vec p, Vec normal, const FieldNode& body) {
    std::call_once(laid->laying, [&] { laid->LieOn(FieldOf(bone)); });
    Paint paint = plain(p, normal, body);
    for (const MuscleLine& line : laid->all) {
      const Near near = NearestOn(line, p);
      // At two half widths the darker strip beside the ridge has faded to 0, so nothing breaks off
      // here.
      if (near.away > 2) continue;
      // The ridge runs out over the first and last 15 percent of the line.
      const float there = Smooth(0, 0.15f, std::min(near.along, 1 - near.along)), rough = 0.4f * Noise(p / 0.5f, 93) + 0.35f * Noise(p / 0.2f, 94);
      const float ridge = there * Smooth(1.1f, 0, near.away * (1 + 0.4f * rough)), beside = there * Smooth(2, 1, near.away) * (1 - ridge);
      paint.height += line.height * ridge * (1 + 1.1f * rough);
      paint.colour = glm::mix(paint.colour, Colour("CDB68F"), std::clamp(0.35f * ridge * (1 + rough), 0.f, 1.f)) * (1 - 0.07f * beside);
    }
    return paint;
  };
}

Painter ShaftPainter(const std::string& bone, Vec top, Vec bottom, std::vector<MuscleLine> lines) {
  const Vec axis = glm::normalize(top - bottom);
  const float length = glm::distance(top, bottom);
  return WithMuscleLines(bone, std::move(lines), [=, plain = InHollows(bone, PainterFor("bone"))](Vec p, Vec normal, const FieldNode& body) {
    Paint paint = plain(p, normal, body);
    // The furrows fade over 12 percent of the length at each end, and beyond the ends the smaller
    // share is negative, which leaves none.
    const float up = glm::dot(p - bottom, axis), shaft = Smooth(0, 0.12f * length, std::min(up, length - up));
    // With the part along the axis taken out, the noise can be squeezed across the shaft and drawn
    // out along it: 0.16 against 3.5 for the fine streaks.
    const Vec flat = p - axis * glm::dot(p, axis);
    // Furrows along the shaft, as the fibres of the bone run.
    const auto streak = [&](float width, float long_, int seed) { return Noise(flat / width + axis * (up / long_), seed); };
    const float fine = streak(0.16f, 3.5f, 91), coarse = streak(0.45f, 7, 92);
    paint.height += shaft * (0.006f * fine + 0.02f * coarse);
    paint.colour *= 1 + shaft * (0.035f * fine + 0.045f * coarse);
    return paint;
  });
}

}  // namespace sample
