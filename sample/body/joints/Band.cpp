#include "body/joints/Band.h"

#include <algorithm>
#include <cmath>

#include "sculpt/Shape.h"

namespace sample {

Painter Film() { return Mottled(Colour("C9A977"), 0.05f, 1.2f); }

Field Band(const std::vector<Vec>& points, float firstWidth, float lastWidth, float thickness, Vec side) {
  std::vector<Station> stations;
  for (size_t i = 0; i < points.size(); ++i)
    stations.push_back({points[i], Mix(firstWidth, lastWidth, float(i) / float(points.size() - 1)) * 0.5f, thickness * 0.5f});
  // A flat one has rounded corners at its ends, where it sinks into the bone; the end of a thick one is round by itself.
  const float flat = std::max(1 - 3.2f * thickness / (firstWidth + lastWidth), 0.f);
  const auto rounded = [flat](float, float along) {
    const float before = std::max(1 - std::min(along, 1 - along) / 0.12f, 0.f);
    return 1 - 0.4f * flat * (1 - std::sqrt(1 - before * before));
  };
  return Sweep(stations, {.side = side, .ends = Mix(0.8f, 1.2f, flat), .square = 2.4f, .profile = rounded});
}

Field Capsular(const Field& body, const std::vector<const char*>& bones, float slack) {
  Field out = body;
  for (const char* bone : bones) out = out.Carve(FieldOf(bone).Grown(slack), 0.05f);
  return out;
}

Field Sleeve(const std::vector<Station>& stations, float thickness, Vec side, const Field& within) {
  // Cut off short of its round ends, so that it is open.
  const Vec first = stations[0].at, second = stations[1].at, last = stations.back().at, before = stations[stations.size() - 2].at;
  Field body = Sweep(stations, {.side = side, .ends = 0.3f});
  if (within) body = body.Join(within, 0.3f);
  return body.Carve(body.Grown(-thickness), 0.02f).Keep(HalfSpace(glm::mix(first, second, 0.3f), first - second), 0.04f).Keep(HalfSpace(glm::mix(last, before, 0.3f), last - before), 0.04f);
}

}  // namespace sample
