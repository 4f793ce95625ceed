// Muscles of the chest, belly, back and pelvic floor.
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/Muscle.h"
#include "body/organs/Spaces.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

using namespace mark;

// The place straight in front of the ribs' outer side, or behind it, where a flat muscle lies on them.
Vec OnRibs(Vec at) {
  constexpr float Lift = 0.65f;  // from the middle of the rib to that of the muscle
  Vec nearest(1e3f);
  for (int rib = 1; rib <= 10; ++rib)
    for (float t = 0.1f; t < 1; t += 0.02f)
      if (const Vec on = CurveAt(RibPath(rib), t); glm::distance(on, at) < glm::distance(nearest, at)) nearest = on;
  const Vec out = glm::normalize(Vec(nearest.x, 0, nearest.z + 1.5f));
  return at + out * (Lift - glm::dot(at - nearest, out));
}

void AddChest(ShapeList& list) {
  AddMuscle(list, "m. pectoralis major", 980, [] {
    // They come together in a flat tendon.
    const auto row = [](Vec2 a, Vec2 b, Vec2 c, Vec d, Vec end) {
      const float depth = b.y < 128 ? 0.9f : 1.2f;
      return std::vector<Vec>{FromFront(a, 0.7f), FromFront(b, depth), FromFront(c, depth), d, end};
    };
    return Layer{{row({9.8f, 143.0f}, {11.8f, 141.0f}, {14.6f, 138.4f}, {17.8f, 136.9f, 1.5f}, {20.0f, 136.7f, -0.9f}),
                  row({3.0f, 142.0f}, {7.6f, 139.4f}, {13.4f, 136.8f}, {17.5f, 135.6f, 1.7f}, {20.0f, 135.6f, -0.9f}),
                  row({0.8f, 138.4f}, {6.4f, 135.8f}, {12.8f, 134.6f}, {17.2f, 134.2f, 1.8f}, {20.0f, 134.4f, -0.9f}),
                  row({0.8f, 132.6f}, {6.4f, 131.0f}, {12.4f, 131.6f}, {17.0f, 132.8f, 1.7f}, {20.0f, 133.2f, -0.9f}),
                  row({1.0f, 126.6f}, {6.4f, 125.4f}, {11.8f, 127.6f}, {16.6f, 131.2f, 1.4f}, {20.1f, 132.1f, -0.9f})},
                 {.thickness = 1.5f, .profile = [](float along, float across) {
                    return Mix(0.35f, 1, Smooth(0, 0.25f, along)) * Mix(1, 0.25f, Smooth(0.6f, 1, along)) * Mix(1, 0.6f, std::pow(std::abs(2 * across - 1), 4.f));
                  }}};
  }, 0.03f, 0.1f).Sharp(13);
  AddMuscle(list, "m. pectoralis minor", 350, [] {
    const auto row = [](Vec a, Vec b, int rib) { return std::vector<Vec>{a, OnBone(b, 0.8f), OnBone(CurveAt(RibPath(rib), 0.94f) + Vec(0.1f, 0, 0.4f), 0.5f)}; };
    return Broad({row({13.5f, 142.7f, -0.2f}, {10.8f, 137.6f, 4.2f}, 3), row({13.6f, 142.6f, -0.3f}, {11.5f, 136.4f, 5.2f}, 4), row({13.7f, 142.5f, -0.4f}, {12.2f, 134.6f, 5.2f}, 5)}, 0.7f).Covered(1.1f);
  }, 0.14f, 0.05f);
  AddMuscle(list, "m. subclavius", 175, [] { return Belly({{{4.5f, 141.7f, 2.9f}, 0.25f}, {{6.6f, 142.1f, 2.6f}, 0.36f}, {{9.0f, 142.4f, 1.7f}, 0.4f}, {{10.8f, 143.3f, 0.8f}, 0.3f}}, Lie::Deep); }, 0.15f, 0.05f);
  AddMuscle(list, "m. serratus anterior", 805, [] {
    std::vector<std::vector<Vec>> rows{{{7.2f, 143.6f, -1.2f}, {8.8f, 143.2f, -3.8f}, {8.8f, 143.1f, -6.6f}, {8.0f, 143.1f, -8.6f}},
                  {{8.8f, 139.8f, 2.9f}, {10.9f, 140.2f, -2.4f}, {10.0f, 141.0f, -7.2f}, {7.6f, 141.6f, -9.4f}},
                  {{11.8f, 133.8f, 4.8f}, {13.2f, 135.0f, -2.0f}, {11.4f, 137.6f, -8.0f}, {7.3f, 138.0f, -10.4f}},
                  {{13.2f, 128.6f, 5.0f}, {14.4f, 130.6f, -2.4f}, {12.2f, 133.6f, -8.8f}, {7.4f, 133.0f, -11.4f}},
                  {{14.2f, 123.4f, 2.8f}, {14.9f, 126.4f, -3.0f}, {12.8f, 130.4f, -9.0f}, {8.3f, 130.0f, -11.8f}},
                  {{14.4f, 117.1f, -1.2f}, {14.8f, 121.6f, -4.4f}, {12.9f, 126.6f, -9.2f}, {8.6f, 128.8f, -11.8f}}};
    // Between ribs and shoulder blade there is little room.
    for (auto& row : rows) row[0] = OnBone(row[0], 0.6f), row[1] = OnRibs(row[1]), row[2] = OnRibs(row[2]);
    return Broad(rows, 0.6f)
        .Covered(0.9f)
        .Ridged([](Vec p) { return -0.25f * Smooth(-3.5f, 0.5f, p.z) * (0.5f + 0.5f * std::cos((p.y - 0.35f * p.z) * 1.5f)); }, 0.3f);
  }, 0.03f, 0.03f);

  // Between each rib and the next, in one layer outside and one inside.
  const auto between = [](float out, float from, float to) {
    std::vector<Field> all;
    for (int rib = 1; rib <= 11; ++rib) {
      const auto upper = RibPath(rib), lower = RibPath(rib + 1);
      std::vector<Vec> a, b;
      for (int i = 0; i < 7; ++i) {
        const float t = Mix(from, to, float(i) / 6);
        const Vec u = CurveAt(upper, t), l = CurveAt(lower, t);
        const Vec away = glm::normalize(Vec(u.x, 0, u.z + 1.5f));
        a.push_back(u + away * out), b.push_back(l + away * out);
      }
      all.push_back(Sheet({a, b}, {.thickness = 0.3f, .edge = 0.95f}));
    }
    // The inner layer goes on between the cartilages.
    for (int rib = 1; rib <= 6 && out < 0; ++rib) {
      const auto upper = CostalCartilagePath(rib), lower = CostalCartilagePath(rib + 1);
      std::vector<Vec> a, b;
      for (int i = 0; i < 5; ++i) a.push_back(CurveAt(upper, 0.22f * float(i))), b.push_back(CurveAt(lower, 0.22f * float(i)));
      all.push_back(Sheet({a, b}, {.thickness = 0.3f, .edge = 0.95f}));
    }
    return JoinAll(all);
  };
  list.Add("mm. intercostales externi", 1000, [=] { return HeldToBones("mm. intercostales externi", between(0.04f, 0.2f, 0.95f)); }).Painted(MusclePainter(0, 0)).Detail(0.14f);
  list.Add("mm. intercostales interni", 1100, [=] { return HeldToBones("mm. intercostales interni", between(-0.2f, 0.34f, 1.0f)); }).Painted(MusclePainter(0, 0)).Detail(0.14f);
  AddMuscle(list, "m. transversus thoracis", 315, [] { return Broad({{{0.7f, 129.0f, 6.4f}, {3.4f, 131.4f, 6.5f}, {6.4f, 133.6f, 6.1f}}, {{0.7f, 127.2f, 6.6f}, {3.6f, 128.2f, 7.3f}, {7.0f, 129.8f, 7.3f}}, {{0.6f, 125.2f, 6.9f}, {4.2f, 125.0f, 7.8f}, {8.2f, 125.4f, 7.5f}}}, 0.3f); }, 0.1f, 0.06f);

  // A sheet of tendon on top, two pillars on the spine, and openings for the caval vein, the gullet and the aorta.
  list.Add("diaphragma", 1100, [] {
    const auto margin = [](Vec p) { return Mix(115.0f, 121.8f, Smooth(-8, 8, p.z)) - 0.055f * p.x * p.x * Smooth(-6, 6, p.z) - p.y; };
    const Field pillars = Sweep({{{2.0f, 118.0f, -2.7f}, 0.9f, 0.5f}, {{1.9f, 113.6f, -1.5f}, 0.6f, 0.35f}, {{1.5f, 108.8f, -0.2f}, 0.35f, 0.2f}}).Symmetric();
    const Field openings = JoinAll({Ellipsoid({-2.5f, 124, -0.8f}, {1.4f, 4, 1.4f}), Ellipsoid({1.9f, 124.2f, -1.6f}, {0.85f, 3, 0.85f}), Capsule({0.4f, 112, 0}, {0.6f, 121, -2.6f}, 1.05f)});
    return HeldToBones("diaphragma", UnderDiaphragm().Shell(0.45f).Keep(Formula(margin, {{-16, 108, -12}, {16, 130, 12}}), 0.1f).Join(pillars, 0.5f).Carve(openings, 0.1f));
  }).Detail(0.2f).Painted([flesh = MusclePainter(0, 0), sinew = PainterFor("tendon")](Vec p, Vec n, const FieldNode& body) {
    // A clover leaf.
    const auto leaf = [&](Vec2 centre, Vec2 radii) { return glm::length((Vec2(std::abs(p.x), p.z) - centre) / radii); };
    const float tendon = Smooth(1.15f, 0.9f, std::min(leaf({5.8f, -1.8f}, {3.8f, 2.2f}), leaf({0, 1.0f}, {3.6f, 2.9f})) + 0.15f * Clouds(p / 1.2f, 2, 3)) * Smooth(119, 121, p.y);
    return Paint{glm::mix(flesh(p, n, body).colour, sinew(p, n, body).colour, tendon), 0};
  });
}

// The three bands of tendon that divide the straight muscle of the belly: 1 in their middle.
float TendonBand(Vec p, float halfWidth) {
  float band = 0;
  for (const float y : {120.6f, 114.0f, 107.6f}) band = std::max(band, Smooth(halfWidth * 1.5f, halfWidth * 0.6f, std::abs(p.y - y - 0.15f * std::sin(std::abs(p.x) * 3))));
  return band;
}

// Half a layer of the belly's wall: every row runs to the midline, `depths` below the skin and with `thickness` at its knots.
Layer Wall(std::vector<std::vector<Vec>> rows, const std::vector<float>& depths, std::vector<float> thickness) {
  for (auto& row : rows)
    for (size_t i = 0; i < row.size(); ++i) row[i] = depths[i] < 1 ? OnBone(Below(row[i], depths[i]), thickness[i]) : Below(row[i], depths[i]);
  return Layer{std::move(rows), {.thickness = 1, .profile = [thickness = std::move(thickness)](float along, float) {
                        const float at = along * float(thickness.size() - 1);
                        const size_t i = std::min(size_t(at), thickness.size() - 2);
                        return Mix(thickness[i], thickness[i + 1], at - float(i));
                      }}};
}

// The outer border of the straight muscle.
float RectusBorder(float y) { return Mix(1.6f, 7.7f, std::sqrt(std::clamp((y - 90) / 28, 0.f, 1.f))); }

void AddBelly(ShapeList& list) {
  AddMuscle(list, "m. rectus abdominis", 805, [] {
    const auto at = [](float x, float y, float z, float width, float depth) { return Knot{Below({x, y, z}, depth + (y < 97 ? 1.15f : 0.74f)), width, depth}; };  // below, pyramidalis lies on it
    return Belly({at(4.9f, 127.4f, 9.4f, 4.1f, 0.22f), at(4.3f, 121.0f, 10.2f, 3.45f, 0.65f), at(4.1f, 111.0f, 10.0f, 3.35f, 0.75f), at(3.2f, 100.0f, 9.4f, 2.65f, 0.65f), at(2.3f, 95.0f, 8.4f, 1.9f, 0.5f), at(1.5f, 90.8f, 6.8f, 1.0f, 0.3f)}, Lie::Deep, 0)
        .Ridged([](Vec p) { return -0.3f * TendonBand(p, 0.6f); }, 0.3f);
  }).Painted([flesh = MusclePainter(0.03f, 0.08f), sinew = PainterFor("tendon")](Vec p, Vec n, const FieldNode& body) {
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, TendonBand(p, 0.45f)), a.height};
  });
  AddMuscle(list, "m. pyramidalis", 140, [] { return Belly({{{1.4f, 91.2f, 7.2f}, 0.8f, 0.15f}, {{0.9f, 94.5f, 8.4f}, 0.6f, 0.2f}, {{0.4f, 99.0f, 9.4f}, 0.12f, 0.1f}}); }, 0.1f, 0.1f);
  // Its tendon is the front of the sheath around the straight muscle.
  AddMuscle(list, "m. obliquus externus abdominis", 1120, [] {
    Layer wall = Wall({{{13.8f, 129.6f, 3.6f}, {12.2f, 127.6f, 6.8f}, {9.6f, 125.8f, 9.0f}, {6.6f, 125.4f, 10.0f}, {3.6f, 125.9f, 10.2f}, {0.5f, 126.2f, 10.2f}},
                 {{14.4f, 126.8f, 1.8f}, {13.2f, 123.6f, 5.2f}, {11.0f, 121.0f, 8.0f}, {7.4f, 119.6f, 10.0f}, {4.0f, 119.0f, 10.6f}, {0.5f, 118.6f, 10.4f}},
                 {{14.5f, 121.4f, -2.2f}, {14.2f, 117.0f, 2.8f}, {12.0f, 113.4f, 6.8f}, {7.8f, 111.2f, 9.6f}, {4.2f, 110.4f, 10.2f}, {0.5f, 110.0f, 10.0f}},
                 {{13.4f, 117.4f, -5.4f}, {14.4f, 111.8f, 0.4f}, {13.2f, 106.8f, 4.8f}, {8.6f, 103.2f, 8.8f}, {4.4f, 101.8f, 9.8f}, {0.5f, 101.0f, 9.6f}},
                 {{11.6f, 114.6f, -7.8f}, {14.3f, 108.6f, -2.6f}, {14.0f, 103.4f, 2.6f}, {10.0f, 97.8f, 7.4f}, {5.2f, 95.0f, 8.6f}, {0.5f, 94.0f, 8.4f}},
                 {{9.6f, 113.4f, -9.0f}, {13.2f, 106.2f, -4.4f}, {14.3f, 104.2f, 0.6f}, {11.6f, 97.6f, 6.2f}, {6.6f, 93.4f, 7.4f}, {1.9f, 90.4f, 7.0f}}},
                {0.66f, 0.66f, 0.75f, 0.6f, 0.56f, 0.56f}, {0.4f, 0.75f, 0.7f, 0.36f, 0.28f, 0.28f});
    for (size_t r = 3; r < wall.rows.size(); ++r) wall.rows[r][0] = Below(wall.rows[r][0], 0.95f);  // under latissimus dorsi
    return wall;
  }).Detail(0.16f).Sharp(13).Painted([flesh = MusclePainter(0, 0), sinew = PainterFor("tendon")](Vec p, Vec n, const FieldNode& body) {
    const float edge = RectusBorder(p.y) + 0.7f + 5.5f * Smooth(108, 98, p.y) + 0.5f * Clouds(Vec(0, p.y / 0.5f, 0), 2, 12);
    const float tendon = Smooth(edge + 0.5f, edge - 0.5f, std::abs(p.x));
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, tendon), Mix(a.height, 0.6f * b.height, tendon)};
  });
  AddMuscle(list, "m. obliquus internus abdominis", 735, [] {
    return Wall({{{9.4f, 107.4f, -9.0f}, {12.4f, 113.6f, -5.4f}, {13.4f, 118.2f, 0.0f}, {11.0f, 121.4f, 6.4f}, {7.6f, 122.6f, 9.2f}, {4.0f, 123.2f, 10.0f}, {0.5f, 123.6f, 10.0f}},
                 {{10.6f, 105.4f, -7.0f}, {13.4f, 109.6f, -2.6f}, {13.2f, 113.6f, 2.6f}, {10.4f, 116.2f, 7.6f}, {7.4f, 117.4f, 9.6f}, {4.0f, 118.0f, 10.2f}, {0.5f, 118.2f, 10.0f}},
                 {{13.8f, 105.2f, -1.4f}, {13.8f, 107.0f, 1.6f}, {12.6f, 108.8f, 4.8f}, {10.0f, 110.2f, 8.0f}, {7.2f, 111.0f, 9.4f}, {4.0f, 111.4f, 10.0f}, {0.5f, 111.4f, 9.8f}},
                 {{13.6f, 103.0f, 2.4f}, {13.0f, 103.4f, 3.8f}, {11.6f, 103.8f, 5.8f}, {9.4f, 104.2f, 7.8f}, {6.8f, 104.2f, 9.0f}, {3.6f, 103.8f, 9.4f}, {0.5f, 103.6f, 9.4f}},
                 {{12.4f, 99.2f, 5.4f}, {11.4f, 98.8f, 6.4f}, {10.0f, 98.4f, 7.2f}, {8.2f, 98.0f, 8.0f}, {5.8f, 97.2f, 8.6f}, {3.0f, 96.4f, 8.8f}, {0.5f, 95.6f, 8.8f}},
                 {{9.0f, 95.8f, 6.8f}, {8.2f, 95.6f, 7.2f}, {7.4f, 95.2f, 7.4f}, {6.0f, 94.2f, 7.6f}, {4.6f, 93.2f, 7.6f}, {2.8f, 92.0f, 7.4f}, {1.2f, 91.2f, 7.2f}}},
                {1.5f, 1.6f, 1.6f, 1.55f, 1.95f, 2.4f, 2.3f}, {0.4f, 0.65f, 0.65f, 0.6f, 0.3f, 0.28f, 0.28f});
  }, 0.03f, 0.42f).Detail(0.16f);
  AddMuscle(list, "m. transversus abdominis", 805, [] {
    return Wall({{{7.6f, 120.0f, -9.6f}, {12.4f, 119.6f, -2.4f}, {11.0f, 120.0f, 5.0f}, {7.4f, 121.6f, 8.8f}, {0.5f, 123.0f, 9.8f}},
                 {{7.4f, 112.0f, -8.8f}, {13.0f, 111.6f, -1.6f}, {11.2f, 111.2f, 6.0f}, {7.2f, 111.0f, 9.2f}, {0.5f, 111.0f, 9.8f}},
                 {{9.4f, 106.0f, -7.0f}, {13.2f, 105.0f, 0.0f}, {11.0f, 103.4f, 6.0f}, {6.8f, 102.6f, 8.8f}, {0.5f, 102.4f, 9.2f}},
                 {{13.0f, 101.4f, 3.0f}, {11.8f, 99.4f, 5.4f}, {9.4f, 97.6f, 7.0f}, {6.0f, 95.8f, 8.2f}, {0.5f, 94.6f, 8.4f}}},
                {2.5f, 2.45f, 2.45f, 2.8f, 2.75f}, {0.4f, 0.6f, 0.5f, 0.28f, 0.28f});
  }, 0.08f, 0.36f).Detail(0.16f);
  AddMuscle(list, "linea alba", 280, [] {
    const auto at = [](float y, float z, float width) { return Station{Below({0, y, z}, 0.68f), width, 0.16f}; };
    return Sweep({at(126.0f, 9.8f, 0.7f), at(116.0f, 10.2f, 0.95f), at(107.5f, 9.8f, 1.0f), at(99.0f, 9.2f, 0.7f), at(90.6f, 7.0f, 0.5f)}, {.side = {1, 0, 0}});
  }).Painted(PainterFor("aponeurosis"));
  AddMuscle(list, "m. quadratus lumborum", 280, [] { return Belly({{{5.0f, 118.0f, -8.2f}, 1.6f, 0.35f}, {{5.6f, 111.5f, -6.2f}, 2.0f, 0.7f}, {{7.8f, 104.8f, -5.8f}, 2.4f, 0.45f}}, Lie::Deep, 0.1f); }, 0.05f, 0.05f);
  AddMuscle(list, "m. levator ani", 385, [] { return Broad({{{0.9f, 88.0f, 4.0f}, {1.6f, 86.4f, -0.5f}, {0.8f, 87.0f, -5.6f}}, {{3.4f, 90.2f, 1.4f}, {2.6f, 87.2f, -2.0f}, {0.7f, 87.8f, -6.2f}}, {{4.9f, 90.6f, -3.4f}, {3.0f, 88.4f, -4.8f}, {0.5f, 88.6f, -6.8f}}}, 0.4f); }, 0.04f, 0.06f);
  AddMuscle(list, "m. coccygeus", 140, [] { return Belly({{IschialSpine + Vec(-0.1f, 0, 0.2f), 0.4f}, {{3.2f, 90.6f, -5.8f}, 1.0f, 0.22f}, {{0.6f, 90.6f, -7.9f}, 1.6f, 0.2f}}, Lie::Deep); }, 0.1f, 0.05f);
  list.Add("m. sphincter ani externus", 280, [] {
    constexpr int Points = 16;
    std::vector<Station> ring;
    for (int i = 0; i <= Points + 1; ++i) {  // the ends overlap
      const float a = float(i) * 6.2831853f / Points;
      ring.push_back({{1.3f * std::sin(a), 85.1f - 0.25f * std::cos(a), -4.9f + 1.75f * std::cos(a)}, 1.0f, 0.45f});
    }
    return Sweep(ring, {.side = {0, 1, 0}});
  }).Painted(MusclePainter(0, 0));
}

void AddBack(ShapeList& list) {
  AddMuscle(list, "m. trapezius", 1085, [] {
    std::vector<std::vector<Vec>> rows{{{2.2f, 162.2f, -8.8f}, {4.6f, 155.2f, -5.6f}, {8.6f, 148.2f, -3.2f}, {13.6f, 145.4f, -1.4f}},
                  {{0.3f, 161.4f, -9.0f}, {3.8f, 153.2f, -7.0f}, {9.0f, 146.8f, -5.2f}, {15.2f, 145.1f, -3.2f}},
                  {{0.1f, 155.6f, -7.4f}, {4.4f, 150.6f, -7.8f}, {10.2f, 146.3f, -6.0f}, {16.4f, 145.0f, -4.2f}},
                  {{0.1f, 152.5f, -8.8f}, {5.4f, 148.6f, -8.4f}, {11.8f, 145.8f, -7.0f}, {17.4f, 144.8f, -5.2f}},
                  {{0.1f, 146.0f, -10.4f}, {6.4f, 145.4f, -10.6f}, {12.2f, 144.9f, -9.8f}, {16.2f, 144.8f, -7.6f}},
                  {{0.1f, 141.4f, -11.8f}, {5.8f, 142.2f, -12.2f}, {10.4f, 143.4f, -11.4f}, {13.6f, 144.0f, -9.4f}},
                  {{0.1f, 136.0f, -12.8f}, {4.8f, 138.8f, -13.4f}, {8.2f, 141.8f, -12.4f}, {10.8f, 143.2f, -10.8f}},
                  {{0.1f, 128.4f, -12.9f}, {3.9f, 133.8f, -13.8f}, {6.8f, 139.2f, -13.2f}, {9.9f, 142.8f, -11.1f}},
                  {{0.1f, 120.5f, -12.2f}, {3.0f, 128.5f, -13.8f}, {5.4f, 136.0f, -13.6f}, {9.1f, 142.5f, -11.0f}}};
    for (auto& row : rows) row.insert(row.begin() + 1, glm::mix(row[0], row[1], 0.45f));  // down the hollow of the neck
    return Broad(rows, 0.9f, 0.8f);
  }, 0.05f, 0.02f).Detail(0.17f).Sharp(13);
  AddMuscle(list, "m. latissimus dorsi", 1225, [] {
    // Its last stretch winds around the lower border of the shoulder to the front of the arm bone.
    const auto row = [](Vec a, Vec b, Vec c, Vec d, Vec e, Vec end) { return std::vector<Vec>{Below(a, a.y > 120 ? 1.0f : 0.62f), OnBone(Below(b, a.y > 120 ? 1.0f : 0.66f), 0.7f), OnBone(Below(c, c.y > 118 ? 0.8f : 0.6f), 0.5f), Below(glm::mix(c, d, 0.5f), c.y > 118 ? 0.85f : 0.62f), Below(d, 0.85f), e, end}; };
    return Layer{{row({0.1f, 131.6f, -13.4f}, {4.6f, 131.4f, -14.0f}, {9.4f, 131.6f, -13.2f}, {14.2f, 130.6f, -8.2f}, {17.1f, 132.8f, -2.6f}, {18.9f, 135.8f, -1.0f}),
                  row({0.1f, 124.0f, -13.2f}, {4.6f, 126.4f, -13.6f}, {8.7f, 128.4f, -12.8f}, {14.2f, 128.8f, -8.0f}, {17.0f, 132.4f, -2.6f}, {18.9f, 135.3f, -0.9f}),
                  row({0.1f, 115.0f, -11.8f}, {5.0f, 117.4f, -12.0f}, {10.0f, 121.4f, -10.8f}, {14.2f, 126.8f, -7.6f}, {16.9f, 132.0f, -2.6f}, {18.8f, 134.8f, -0.9f}),
                  row({0.1f, 106.0f, -10.8f}, {5.4f, 109.4f, -10.8f}, {10.6f, 115.6f, -9.4f}, {14.5f, 123.6f, -6.0f}, {16.8f, 131.6f, -2.5f}, {18.8f, 134.4f, -0.9f}),
                  row({0.8f, 97.4f, -11.2f}, {6.4f, 104.8f, -10.0f}, {11.2f, 111.0f, -8.4f}, {14.7f, 120.6f, -4.8f}, {16.7f, 131.2f, -2.4f}, {18.8f, 134.0f, -0.8f}),
                  row({4.6f, 100.8f, -10.0f}, {10.0f, 106.2f, -8.6f}, {12.8f, 111.6f, -6.4f}, {15.0f, 119.8f, -3.4f}, {16.6f, 130.8f, -2.3f}, {18.8f, 133.7f, -0.8f})},
                 {.thickness = 0.8f, .profile = [](float along, float across) {
                    return Mix(0.45f, 1, Smooth(0.12f, 0.5f, along) * Smooth(1, 0.85f, along)) * Mix(1, 0.75f, std::pow(std::abs(2 * across - 1), 4.f));
                  }}};
  }, 0.22f, 0.06f).Detail(0.2f).Sharp(13);
  AddMuscle(list, "m. rhomboideus major", 315, [] {
    return Broad({{{0.3f, 142.6f, -10.4f}, {3.6f, 140.8f, -11.6f}, {6.7f, 138.8f, -11.2f}}, {{0.3f, 139.7f, -10.9f}, {3.7f, 137.8f, -12.2f}, {6.6f, 136.0f, -11.8f}},
                  {{0.3f, 137.2f, -11.4f}, {3.8f, 135.0f, -12.6f}, {6.9f, 133.0f, -12.2f}}, {{0.3f, 134.8f, -11.8f}, {4.0f, 132.4f, -12.9f}, {7.5f, 130.0f, -12.6f}}}, 0.7f, 1.6f);
  }, 0.05f, 0.04f);
  AddMuscle(list, "m. rhomboideus minor", 175, [] {
    return Broad({{{0.4f, 147.3f, -8.2f}, {3.6f, 144.3f, -9.6f}, {6.8f, 141.0f, -10.3f}}, {{0.3f, 144.6f, -9.2f}, {3.6f, 142.4f, -10.4f}, {6.8f, 139.9f, -10.8f}}}, 0.55f).Covered(1.1f);
  }, 0.06f, 0.05f);
  AddMuscle(list, "m. levator scapulae", 315, [] { return Belly({{{2.9f, 157.0f, -1.4f}, 0.4f}, {{4.1f, 151.5f, -4.4f}, 0.8f, 0.6f}, {{6.2f, 146.8f, -7.4f}, 0.9f, 0.6f}, {{7.8f, 143.2f, -9.0f}, 0.8f, 0.3f}}, Lie::Covered); }, 0.06f, 0.04f);
  // From the spines over the long muscles of the back to a rib beside them.
  const auto toRib = [](Vec spine, Vec between, int rib, Vec end) { return std::vector<Vec>{spine, between, CurveAt(RibPath(rib), 0.32f) + Vec(0.3f, 0, -1.5f), end}; };
  AddMuscle(list, "m. serratus posterior superior", 385, [=] {
    return Flesh(Layer{{toRib({0.3f, 147.6f, -7.5f}, Below({3.2f, 145.6f, -9.6f}, 2.2f), 2, {7.8f, 142.6f, -6.9f}), toRib({0.3f, 144.7f, -8.5f}, Below({3.4f, 142.8f, -11.0f}, 2.2f), 3, {8.6f, 139.8f, -8.3f}),
                  toRib({0.3f, 142.7f, -9.2f}, Below({3.6f, 140.6f, -11.8f}, 2.2f), 4, {9.0f, 137.3f, -9.3f}), toRib({0.3f, 139.9f, -9.8f}, Below({3.6f, 138.0f, -12.0f}, 2.2f), 5, {9.5f, 134.8f, -9.9f})}, {.thickness = 0.35f, .edge = 0.7f}}).Covered(0.9f);
  }, 0.3f, 0.05f);
  AddMuscle(list, "m. serratus posterior inferior", 385, [=] {
    return Flesh(Layer{{toRib({0.3f, 120.4f, -10.0f}, Below({3.8f, 122.4f, -12.2f}, 1.7f), 9, {11.2f, 124.0f, -9.3f}), toRib({0.3f, 118.0f, -9.4f}, Below({3.8f, 120.0f, -11.6f}, 1.7f), 10, {11.0f, 121.5f, -9.2f}),
                  toRib({0.3f, 115.2f, -9.3f}, Below({3.6f, 117.4f, -10.8f}, 1.7f), 11, {9.1f, 119.0f, -9.2f}), toRib({0.3f, 112.4f, -8.7f}, Below({3.2f, 114.8f, -10.2f}, 1.7f), 12, {6.4f, 117.1f, -9.0f})}, {.thickness = 0.35f, .edge = 0.7f}}).Covered(0.9f);
  }, 0.35f, 0.05f);
  AddMuscle(list, "m. splenius capitis", 350, [] {
    return Broad({{{0.3f, 147.4f, -6.9f}, {1.5f, 151.5f, -7.4f}, {2.6f, 157.2f, -7.6f}, {3.2f, 162.3f, -7.5f}}, {{0.3f, 144.7f, -8.0f}, {2.0f, 150.3f, -7.9f}, {3.5f, 156.8f, -6.9f}, {4.4f, 161.8f, -5.1f}},
                  {{0.3f, 142.7f, -8.9f}, {2.4f, 148.8f, -8.2f}, {4.3f, 155.8f, -6.0f}, {5.8f, 161.2f, -3.2f}}, {{0.3f, 140.2f, -9.6f}, {2.8f, 146.8f, -8.6f}, {4.8f, 154.2f, -5.2f}, {5.9f, 160.2f, -2.4f}}}, 0.8f).Covered(0.9f);
  }, 0.05f, 0.06f);
  AddMuscle(list, "m. splenius cervicis", 245, [] {
    return Broad({{{0.3f, 140.4f, -9.2f}, {1.9f, 147.0f, -8.0f}, {3.2f, 153.0f, -5.2f}, {3.8f, 157.0f, -2.2f}}, {{0.3f, 132.3f, -11.6f}, {2.2f, 141.2f, -10.2f}, {3.4f, 149.6f, -6.4f}, {2.8f, 154.9f, -2.3f}}}, 0.5f).Covered(1.3f);
  }, 0.08f, 0.08f);
  const auto column = [&](const char* id, size_t triangles, std::vector<Knot> knots) { AddMuscle(list, id, triangles, [knots] { return Belly(knots, Lie::Covered); }, 0.1f, 0.06f); };
  column("m. iliocostalis", 805, {{{5.1f, 100.4f, -8.9f}, 0.8f}, {{6.0f, 109.5f, -8.6f}, 1.5f, 1.1f}, {{7.2f, 118.5f, -10.6f}, 1.4f, 0.75f}, {{8.0f, 124.0f, -11.9f}, 1.25f, 0.6f}, {{8.1f, 129.0f, -12.6f}, 1.1f, 0.5f}, {{7.4f, 134.5f, -12.1f}, 0.8f, 0.4f}, {{6.9f, 138.0f, -11.0f}, 0.6f, 0.3f}, {{6.3f, 140.6f, -9.2f}, 0.4f, 0.2f}});
  column("m. longissimus", 1260, {{{2.6f, 97.8f, -9.8f}, 0.8f}, {{3.6f, 109.5f, -9.0f}, 1.7f, 1.5f}, {{4.4f, 119.5f, -10.8f}, 1.5f, 1.2f}, {{4.6f, 130.0f, -12.3f}, 1.3f, 0.9f}, {{3.8f, 139.6f, -10.1f}, 1.0f, 0.75f}, {{3.8f, 145.0f, -7.0f}, 0.7f}, {{3.3f, 149.5f, -5.6f}, 0.6f}, {{4.9f, 160.2f, -2.9f}, 0.5f}});
  column("m. spinalis", 315, {{{0.8f, 114.0f, -8.8f}, 0.3f}, {{1.2f, 126.0f, -11.8f}, 0.65f, 0.7f}, {{1.1f, 140.0f, -10.8f}, 0.35f}});
  column("m. semispinalis capitis", 735, {{{3.2f, 136.4f, -10.0f}, 0.4f}, {{2.8f, 142.0f, -9.0f}, 0.8f, 0.6f}, {{2.3f, 149.5f, -7.0f}, 1.2f, 0.9f}, {{1.8f, 156.5f, -7.4f}, 1.3f, 0.9f}, {{1.7f, 162.0f, -7.9f}, 1.2f, 0.3f}});
  column("mm. multifidi", 595, {{{1.3f, 94.6f, -9.9f}, 0.7f, 0.4f}, {{1.8f, 101.5f, -7.2f}, 1.3f, 1.0f}, {{1.5f, 110.0f, -5.8f}, 1.0f, 0.9f}, {{1.3f, 121.0f, -9.3f}, 0.7f}, {{1.2f, 137.0f, -9.6f}, 0.5f}, {{1.0f, 153.0f, -4.8f}, 0.3f}});
  AddMuscle(list, "m. rectus capitis posterior major", 140, [] { return Belly({{{0.6f, 154.6f, -5.4f}, 0.3f}, {{1.7f, 157.4f, -6.2f}, 0.6f}, {{2.6f, 160.2f, -6.2f}, 0.6f, 0.25f}}, Lie::Deep); }, 0.08f, 0.06f);
  AddMuscle(list, "m. obliquus capitis inferior", 140, [] { return Belly({{{0.7f, 154.7f, -5.2f}, 0.3f}, {{2.3f, 156.1f, -4.2f}, 0.6f}, {{3.8f, 157.2f, -2.0f}, 0.3f}}, Lie::Deep); }, 0.08f, 0.08f);
}

const Shapes shapes([](ShapeList& list) {
  AddChest(list);
  AddBelly(list);
  AddBack(list);
});

}  // namespace
}  // namespace sample
