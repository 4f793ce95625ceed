#include "body/joints/Band.h"

#include "sculpt/Shape.h"

namespace sample {

Field Band(const std::vector<Vec>& points, float firstWidth, float lastWidth, float thickness, Vec side) {
  std::vector<Station> stations;
  for (size_t i = 0; i < points.size(); ++i)
    stations.push_back({points[i], Mix(firstWidth, lastWidth, float(i) / float(points.size() - 1)) * 0.5f, thickness * 0.5f});
  return Sweep(stations, {.side = side, .ends = 0.5f, .square = 2.8f});
}

Field Capsular(const Field& body, const std::vector<const char*>& bones, float slack) {
  Field out = body;
  for (const char* bone : bones) out = out.Carve(FieldOf(bone).Grown(slack), 0.05f);
  return out;
}

}  // namespace sample
