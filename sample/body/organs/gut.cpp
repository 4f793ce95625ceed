// Stomach and intestines.
#include "body/organs/Coils.h"
#include "body/organs/Spaces.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

Field Stomach() {
  const Field bag = Sweep({{{5.0f, 123.7f, -1.4f}, 1.9f}, {{6.1f, 122.0f, -1.0f}, 2.9f}, {{6.5f, 119.2f, 0.4f}, 3.2f, 3.0f}, {{5.9f, 116.0f, 2.5f}, 3.0f, 2.6f}, {{4.1f, 113.5f, 3.9f}, 2.5f, 2.2f}, {{1.6f, 113.1f, 4.4f}, 2.0f, 1.8f}, {{-0.7f, 114.3f, 3.9f}, 1.5f}, {{-2.3f, 115.7f, 2.7f}, 1.0f}},
                          {.side = {1, 0, 0}});
  const Field mouth = Sweep({{{2.2f, 123.0f, -1.5f}, 0.75f}, {{2.9f, 121.9f, -1.2f}, 1.0f}, {{4.5f, 120.7f, -0.8f}, 2.0f}});
  const Field pylorus = Torus({-2.1f, 115.55f, 2.8f}, {-1.6f, 1.3f, -0.8f}, 0.8f, 0.3f);
  return bag.Join(mouth, 1.4f).Join(pylorus, 0.5f).Rough(0.06f, 2.2f, 4);
}

// The colon: pouches between three bands that run along it.
Field Pouched(const std::vector<Station>& stations, float pouches) {
  return Sweep(stations, {.side = {0.3f, 0.2f, 0.93f}, .profile = [pouches](float angle, float along) {
    const float band = Smooth(0.72f, 1, std::cos(3 * angle));
    const float third = std::floor((angle + 3.14159265f) / 2.0943951f + 0.5f);
    const float pouch = std::pow(std::abs(std::sin(3.14159265f * (along * pouches + third * 0.33f))), 0.55f);
    return Mix(0.8f + 0.24f * pouch, 0.9f, band);
  }});
}

const std::vector<Vec>& SmallIntestine() {
  static const std::vector<Vec> way = [] {
    // What the colon frames, in front of the spine and above the pelvis.
    const Field room = Ellipsoid({0.2f, 104.2f, 2.7f}, {9.0f, 9.0f, 4.7f}).Join(Ellipsoid({0, 102.4f, 1.6f}, {7.2f, 4.8f, 5.2f}), 1.5f).Carve(Sweep({{{0, 114, -1.8f}, 2.6f}, {{0, 107.5f, -0.4f}, 3.0f, 2.6f}, {{0, 101.5f, -2.2f}, 3.4f, 2.6f}}), 0.6f)
        .Carve(Sweep({{{3.6f, 111.0f, -1.9f}, 1.8f, 1.7f}, {{4.8f, 104.0f, 0.2f}, 2.1f, 1.9f}, {{6.4f, 98.6f, 3.0f}, 1.9f, 1.7f}, {{8.4f, 94.4f, 4.7f}, 1.4f}}).Symmetric(), 0.5f);
    return Coiled({{1.9f, 113.4f, 0.8f}, {4.4f, 111.0f, 2.6f}, {6.0f, 106.5f, 3.4f}, {0.5f, 107.0f, 4.0f}, {3.6f, 102.6f, 3.4f}, {-3.0f, 103.6f, 3.6f}, {0.4f, 99.4f, 2.6f}, {-4.6f, 99.6f, 2.6f}, {-6.9f, 101.2f, 2.8f}}, room, {.radius = 1.15f, .points = 250});
  }();
  return way;
}

Field Loops(float from, float to) {
  const std::vector<Vec>& way = SmallIntestine();
  const size_t first = size_t(from * float(way.size() - 1)), last = size_t(to * float(way.size() - 1));
  std::vector<Station> stations;
  for (size_t i = first; i <= last; ++i) stations.push_back({way[i], 1.12f + 0.06f * std::sin(float(i) * 1.3f)});
  return Sweep(stations, {.side = {0.36f, 0.48f, 0.8f}});
}

const Shapes shapes([](ShapeList& list) {
  list.Add("gaster", 900, Stomach);
  list.Add("duodenum", 460, [] {
    return Sweep({{{-2.3f, 115.7f, 2.7f}, 1.1f}, {{-3.6f, 116.3f, 1.6f}, 1.4f}, {{-4.9f, 115.0f, 0.2f}, 1.4f}, {{-5.0f, 112.0f, -0.1f}, 1.35f}, {{-4.0f, 109.6f, 0.6f}, 1.35f}, {{-1.6f, 109.2f, 2.2f}, 1.25f}, {{0.8f, 110.2f, 2.4f}, 1.2f}, {{1.9f, 112.2f, 1.5f}, 1.2f}, {{1.9f, 113.4f, 0.8f}, 1.15f}});
  });
  list.Add("jejunum", 2600, [] { return Loops(0, 0.42f); }).Detail(0.3f);
  list.Add("ileum", 3400, [] { return Loops(0.42f, 1); }).Detail(0.3f);
  list.Add("caecum", 360, [] { return Pouched({{{-8.6f, 98.2f, 3.2f}, 2.0f}, {{-8.8f, 100.0f, 2.6f}, 2.6f}, {{-9.0f, 102.0f, 1.8f}, 2.5f}}, 2); });
  list.Add("appendix vermiformis", 140, [] { return Tube({{-7.6f, 98.6f, 2.4f}, {-6.6f, 97.4f, 1.6f}, {-5.6f, 97.2f, 0.4f}, {-4.6f, 96.4f, -0.6f}}, 0.42f, 0.3f); });
  list.Add("colon ascendens", 900, [] { return Pouched({{{-9.0f, 102.0f, 1.8f}, 2.4f}, {{-9.4f, 105.5f, 0.0f}, 2.3f}, {{-9.5f, 109.0f, -1.6f}, 2.2f}, {{-9.0f, 112.0f, -1.2f}, 2.2f}}, 6); });
  list.Add("colon transversum", 1300, [] { return Pouched({{{-9.0f, 112.0f, -1.2f}, 2.2f}, {{-8.0f, 112.6f, 1.8f}, 2.0f}, {{-5.0f, 110.6f, 4.4f}, 1.95f}, {{0, 109.2f, 5.2f}, 1.9f}, {{5.0f, 110.8f, 4.6f}, 1.9f}, {{8.6f, 114.4f, 1.4f}, 1.85f}, {{10.0f, 117.2f, -2.6f}, 1.8f}}, 13); });
  list.Add("colon descendens", 900, [] { return Pouched({{{10.0f, 117.2f, -2.6f}, 1.8f}, {{10.2f, 113.5f, -3.4f}, 1.7f}, {{9.9f, 108.5f, -2.4f}, 1.6f}, {{9.6f, 104.0f, -0.4f}, 1.6f}, {{9.0f, 100.6f, 1.8f}, 1.55f}}, 10); });
  list.Add("colon sigmoideum", 800, [] { return Pouched({{{9.0f, 100.6f, 1.8f}, 1.55f}, {{7.4f, 98.0f, 2.6f}, 1.5f}, {{4.6f, 97.4f, 1.2f}, 1.5f}, {{2.4f, 99.4f, -0.4f}, 1.5f}, {{-0.6f, 99.4f, -1.8f}, 1.5f}, {{-0.8f, 97.8f, -4.0f}, 1.5f}, {{0.3f, 96.2f, -5.0f}, 1.55f}}, 9); });
  list.Add("rectum", 400, [] { return Sweep({{{0.3f, 96.2f, -5.0f}, 1.6f}, {{0.6f, 94.2f, -5.9f}, 1.75f}, {{-0.4f, 91.8f, -6.0f}, 1.9f}, {{0.2f, 89.6f, -5.2f}, 2.0f, 1.8f}, {{0, 87.8f, -4.2f}, 1.4f}}); });
  list.Add("canalis analis", 160, [] { return Sweep({{{0, 87.8f, -4.2f}, 1.3f}, {{0, 86.2f, -4.5f}, 0.95f}, {{0, 84.4f, -5.2f}, 0.9f}}); });
});

}  // namespace
}  // namespace sample
