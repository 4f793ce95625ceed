// Stomach and intestines.
#include "body/organs/Coils.h"
#include "body/organs/Laying.h"
#include "body/organs/Spaces.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr float Apron = 0.6f;  // the omentum's thickness

Field Stomach() {
  const Field bag = Sweep({{{5.0f, 123.7f, -0.8f}, 1.9f}, {{6.1f, 122.0f, 0.0f}, 2.8f}, {{6.5f, 119.2f, 2.0f}, 3.2f, 2.8f}, {{5.9f, 116.2f, 3.7f}, 2.9f, 2.4f}, {{4.1f, 114.0f, 4.4f}, 2.3f, 2.0f}, {{1.6f, 113.7f, 4.9f}, 1.9f, 1.7f}, {{-0.7f, 115.0f, 4.3f}, 1.6f}, {{-2.3f, 116.0f, 3.1f}, 1.1f}},
                          {.side = {1, 0, 0}});
  const Field mouth = Sweep({{{2.2f, 123.0f, -1.5f}, 0.75f}, {{2.9f, 121.9f, -1.2f}, 1.0f}, {{4.5f, 120.7f, -0.8f}, 2.0f}});
  const Field pylorus = Torus({-2.1f, 115.75f, 3.2f}, {-1.6f, 1.3f, -0.8f}, 0.8f, 0.3f);
  return bag.Join(mouth, 1.4f).Join(pylorus, 0.5f).Rough(0.06f, 2.2f, 4);
}

// The colon: pouches between three bands that run along it.
Field Pouched(const std::vector<Station>& stations, float pouches, float ends = 0.15f) {
  return Sweep(stations, {.side = {0.3f, 0.2f, 0.93f}, .ends = ends, .profile = [pouches](float angle, float along) {
    const float band = Smooth(0.72f, 1, std::cos(3 * angle));
    const float third = std::floor((angle + 3.14159265f) / 2.0943951f + 0.5f);
    const float pouch = std::pow(0.03f + std::pow(std::sin(3.14159265f * (along * pouches + third * 0.33f)), 2.f), 0.275f);
    return Mix(0.8f + 0.24f * pouch, 0.9f, band);
  }});
}

// From the caecum over the psoas and the iliac vessels into the pelvis, where its tip hangs beside the ovary.
std::vector<Vec> Appendix() {
  std::vector<Field> bed;
  for (const char* id : {"m. psoas major", "a. iliaca externa", "v. iliaca externa"}) bed.push_back(FieldOf(id).Mirrored());
  std::vector<Vec> way = LaidOver(bed, {{-8.0f, 101.4f, 3.4f}, {-6.6f, 101.0f, 3.6f}, {-5.0f, 100.3f, 3.4f}, {-3.6f, 99.4f, 2.2f}}, {0, 0.3f, 1}, 0.38f);
  way.insert(way.end(), {{-2.9f, 98.1f, 0.5f}, {-3.3f, 97.0f, -0.9f}});
  return way;
}

const std::vector<Vec>& SmallIntestine() {
  static const std::vector<Vec> way = [] {
    // What the colon frames, in front of the great vessels and the loins and above the pelvis.
    const Field back = Sweep({{{0, 115, 0.0f}, 3.0f, 2.4f}, {{0, 107.5f, 0.3f}, 3.4f, 2.6f}, {{0, 101.5f, -1.6f}, 3.4f, 2.7f}}).Join(Sweep({{{3.8f, 111.0f, -1.6f}, 2.5f, 2.5f}, {{4.9f, 104.0f, 0.4f}, 2.7f, 2.8f}, {{6.2f, 98.6f, 3.0f}, 2.9f, 2.8f}, {{8.4f, 94.4f, 4.7f}, 1.5f}}).Symmetric(), 0.6f);
    Field room = Ellipsoid({0.2f, 103.8f, 2.4f}, {9.4f, 9.0f, 4.8f}).Join(Ellipsoid({0, 102.0f, 1.4f}, {7.2f, 5.4f, 5.4f}), 1.5f).Carve(back, 0.5f);
    for (const char* id : {"colon ascendens", "colon transversum", "colon descendens", "colon sigmoideum", "caecum", "appendix vermiformis", "duodenum", "gaster", "vesica urinaria", "corpus uteri"}) room = room.Carve(FieldOf(id).Grown(0.1f), 0.2f);
    room = room.Keep(Skin().Grown(-BellyWall - Apron), 0.4f);
    return Coiled({{2.2f, 113.0f, 1.5f}, {4.4f, 110.6f, 1.8f}, {5.8f, 106.4f, 2.6f}, {0.5f, 104.6f, 3.4f}, {2.0f, 102.0f, 4.0f}, {-2.0f, 103.6f, 4.2f}, {-1.6f, 98.6f, 4.2f}, {-4.6f, 101.8f, 4.8f}, {-7.3f, 102.9f, 2.9f}}, room.Cached(0.35f), {.radius = 1.0f, .points = 180});
  }();
  return way;
}

Field Loops(float from, float to) {
  const std::vector<Vec>& way = SmallIntestine();
  const size_t first = size_t(from * float(way.size() - 1)), last = size_t(to * float(way.size() - 1));
  std::vector<Station> stations;
  for (size_t i = first; i <= last; ++i) stations.push_back({way[i], 0.98f + 0.06f * std::sin(float(i) * 1.3f)});
  return Sweep(stations, {.side = {0.36f, 0.48f, 0.8f}});
}

// An apron of fat that hangs from the stomach and lies on whatever is behind it.
Field Omentum() {
  std::vector<Field> behind;
  for (const char* id : {"gaster", "colon transversum", "jejunum", "ileum", "colon sigmoideum", "caecum"}) behind.push_back(FieldOf(id));
  const Field belly = JoinAll(behind, 1.0f);
  std::vector<std::vector<Vec>> rows;
  for (int row = 0; row <= 9; ++row) {
    const float down = float(row) / 9;
    std::vector<Vec> points;
    for (int i = 0; i <= 12; ++i) {
      const float across = float(i) / 6 - 1, a2 = across * across;
      const float top = 112.6f + 2.4f * a2, bottom = 97.4f + 4.6f * a2 * a2 + 0.5f * std::sin(float(i) * 2.1f);
      Vec p(Mix(1.9f, 0.2f, down) + across * (6.2f + 1.9f * std::sin(3.0f * down)), Mix(top, bottom, down), 9);
      while (p.z > 4.4f && belly(p) > 0.35f) p.z -= std::max(0.7f * (belly(p) - 0.35f), 0.03f);
      points.push_back(Skin()(p) > -BellyWall - 0.5f * Apron ? Onto(Skin(), p, -BellyWall - 0.5f * Apron) : p);
    }
    rows.push_back(points);
  }
  // It is stretched over the hollows.
  for (int round = 0; round < 2; ++round)
    for (size_t r = 1; r < rows.size(); ++r)
      for (size_t i = 1; i + 1 < rows[r].size(); ++i) rows[r][i].z = std::max(rows[r][i].z, 0.25f * (rows[r - 1][i].z + rows[std::min(r + 1, rows.size() - 1)][i].z + rows[r][i - 1].z + rows[r][i + 1].z));
  return Sheet(rows, {.thickness = Apron, .edge = 0.6f}).Ridged([](Vec p) { return 0.07f * std::sin(p.x * 1.9f + 1.2f * std::sin(p.y * 0.35f)) * Smooth(111, 106, p.y) + 0.04f * Clouds(p / Vec(0.9f, 1.2f, 0.9f), 2, 8); }, 0.11f);
}

// Lobules of fat.
Paint OmentumPaint(Vec p, Vec, const FieldNode&) {
  const float lobules = std::abs(Noise(p / Vec(0.55f, 0.75f, 0.55f), 12)), soft = Clouds(p / 1.8f, 2, 5);
  const Vec colour = glm::mix(Colour("E4CD8E"), Colour("D3B478"), std::clamp(0.5f + 0.8f * soft, 0.f, 1.f));
  return {glm::mix(colour, Colour("BE9A68"), 0.55f * Smooth(0.12f, 0.0f, lobules)), 0.05f * Smooth(0, 0.3f, lobules)};
}

const Shapes shapes([](ShapeList& list) {
  list.Add("gaster", 1200, Stomach);
  list.Add("duodenum", 640, [] {
    return Sweep({{{-2.3f, 115.9f, 3.1f}, 1.1f}, {{-3.6f, 116.3f, 1.8f}, 1.25f}, {{-5.1f, 115.0f, 0.8f}, 1.4f}, {{-5.2f, 112.4f, 0.8f}, 1.3f}, {{-4.2f, 110.5f, 1.6f}, 1.2f}, {{-1.6f, 110.1f, 2.6f}, 1.1f}, {{0.8f, 110.7f, 2.8f}, 1.08f}, {{2.1f, 112.2f, 2.0f}, 1.08f}, {{2.2f, 113.0f, 1.5f}, 1.05f}});
  });
  list.Add("jejunum", 3000, [] { return Loops(0, 0.42f); }).Detail(0.3f);
  list.Add("ileum", 4000, [] { return Loops(0.42f, 1); }).Detail(0.3f);
  list.Add("caecum", 520, [] { return Pouched({{{-9.1f, 101.2f, 2.5f}, 1.4f}, {{-9.2f, 102.4f, 1.9f}, 1.95f}, {{-9.0f, 104.4f, 0.4f}, 1.95f}}, 2, 0.8f); });
  list.Add("appendix vermiformis", 260, [] { return Tube(Appendix(), 0.38f, 0.28f); });
  list.Add("colon ascendens", 1100, [] { return Pouched({{{-9.0f, 104.4f, 0.4f}, 1.95f}, {{-8.6f, 106.7f, -2.0f}, 1.9f}, {{-9.0f, 109.6f, -0.4f}, 1.9f}, {{-8.8f, 112.3f, 0.9f}, 1.9f}}, 5); });
  list.Add("colon transversum", 1600, [] { return Pouched({{{-8.8f, 112.3f, 0.9f}, 1.9f}, {{-7.9f, 111.8f, 3.5f}, 1.75f}, {{-4.9f, 108.5f, 4.4f}, 1.6f}, {{0, 107.0f, 4.35f}, 1.5f}, {{4.6f, 108.4f, 4.3f}, 1.55f}, {{8.0f, 111.6f, 3.0f}, 1.65f}, {{9.5f, 113.9f, 0.4f}, 1.55f}}, 13); });
  list.Add("colon descendens", 1000, [] { return Pouched({{{9.5f, 113.9f, 0.4f}, 1.55f}, {{9.6f, 111.6f, -0.7f}, 1.5f}, {{8.9f, 107.4f, -2.7f}, 1.5f}, {{8.8f, 104.4f, -1.4f}, 1.45f}, {{8.6f, 102.7f, 0.8f}, 1.4f}}, 8); });
  list.Add("colon sigmoideum", 1200, [] { return Pouched({{{8.6f, 102.7f, 0.8f}, 1.4f}, {{8.0f, 103.2f, 3.3f}, 1.25f}, {{5.8f, 103.6f, 4.4f}, 1.2f}, {{4.0f, 100.9f, 4.5f}, 1.2f}, {{2.3f, 97.1f, 4.2f}, 1.25f}, {{1.3f, 98.5f, 2.9f}, 1.15f}, {{1.2f, 99.8f, 0.6f}, 1.25f}, {{1.0f, 99.3f, -1.5f}, 1.3f}, {{0.2f, 97.0f, -3.9f}, 1.45f}}, 12); });
  list.Add("omentum majus", 1600, Omentum).Detail(0.15f).Painted(OmentumPaint);
  list.Add("rectum", 560, [] { return Sweep({{{0.2f, 97.0f, -3.9f}, 1.5f}, {{0.6f, 94.6f, -5.6f}, 1.65f}, {{-0.2f, 91.9f, -5.0f}, 1.75f}, {{0.1f, 89.4f, -3.6f}, 1.8f, 1.7f}, {{0, 88.2f, -3.9f}, 1.5f}}); });
  list.Add("canalis analis", 260, [] { return Sweep({{{0, 87.9f, -4.25f}, 1.35f}, {{0, 86.3f, -4.4f}, 0.95f}, {{0, 84.1f, -5.3f}, 0.75f}}); });
});

}  // namespace
}  // namespace sample
