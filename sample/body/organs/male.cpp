// Male genital organs.
#include "sculpt/Shape.h"

namespace sample {
namespace {

const std::vector<Vec> Urethra = {{0, 89.2f, 1.5f}, {0, 87.0f, 1.5f}, {0, 85.7f, 2.3f}, {0, 85.6f, 3.8f}, {0, 85.7f, 5.2f}, {0, 85.2f, 6.15f}, {0, 84.0f, 6.2f}, {0, 82.75f, 6.2f}};

const Shapes shapes([](ShapeList& list) {
  list.Add("urethra masculina", 180, [] { return Tube(Urethra, 0.3f, 0.22f); });
  list.Add("prostata", 220, [] { return Ellipsoid({0, 88.1f, 0.95f}, {2.0f, 1.45f, 1.7f}, {-10, 0, 0}).Carve(Capsule({0, 90.0f, -1.1f}, {0, 86.8f, -1.0f}, 0.35f), 0.5f).Carve(FieldOf("vesica urinaria").Grown(0.03f), 0.1f); });
  list.Add("gl. vesiculosa", 160, [] {
    return Sweep({{{0.7f, 89.7f, -0.8f}, 0.3f}, {{1.5f, 90.6f, -1.75f}, 0.7f, 0.75f}, {{2.9f, 91.9f, -2.7f}, 0.6f, 0.6f}}, {.side = {0, 1, 0}}).Ridged([](Vec p) { return 0.09f * std::sin(p.x * 7 + p.y * 3) * std::sin(p.y * 6); }, 0.09f);
  });
  list.Add("ductus deferens", 420, [] {
    return Tube({{1.2f, 82.9f, 3.4f}, {0.9f, 84.8f, 3.2f}, {1.2f, 86.0f, 5.4f}, {1.9f, 88.4f, 6.9f}, {3.2f, 91.8f, 7.0f}, {5.4f, 94.3f, 6.5f}, {6.0f, 95.2f, 4.0f}, {5.4f, 95.0f, 0.6f}, {3.8f, 93.9f, -1.4f}, {1.3f, 91.9f, -1.3f}, {0.4f, 89.8f, -0.7f}}, 0.15f);
  });
  list.Add("testis", 180, [] { return Ellipsoid({1.1f, 83.9f, 4.2f}, {0.92f, 1.45f, 1.0f}, {14, 0, 0}); });
  list.Add("epididymis", 120, [] { return Sweep({{{1.15f, 85.2f, 4.2f}, 0.42f, 0.34f}, {{1.2f, 84.6f, 3.3f}, 0.3f}, {{1.2f, 83.4f, 3.0f}, 0.22f}, {{1.15f, 82.7f, 3.5f}, 0.26f}}).Carve(FieldOf("testis").Grown(0.02f), 0.05f); });
  list.Add("scrotum", 260, [] {
    return Ellipsoid({0.9f, 83.85f, 4.1f}, {1.3f, 1.9f, 1.55f}).Symmetric().Join(Ellipsoid({0, 84.4f, 4.0f}, {1.6f, 1.5f, 1.4f}), 0.8f).Ridged([](Vec p) { return 0.05f * Noise(p / Vec(0.7f, 0.28f, 0.7f), 4) - 0.06f * std::exp(-p.x * p.x * 60); }, 0.11f);
  });
  // Root on the branch of the hip bone, then side by side under the pubic joint.
  list.Add("corpus cavernosum penis", 220, [] { return Sweep({{{4.3f, 84.6f, 0.4f}, 0.25f}, {{2.2f, 85.6f, 3.2f}, 0.42f}, {{0.48f, 86.5f, 4.8f}, 0.46f}, {{0.44f, 86.5f, 6.2f}, 0.46f}, {{0.44f, 85.5f, 7.0f}, 0.46f}, {{0.42f, 84.1f, 6.85f}, 0.42f}}).Keep(HalfSpace({0.02f, 0, 0}, {-1, 0, 0})); });
  list.Add("corpus spongiosum penis", 200, [] { return Sweep({{{0, 85.6f, 1.2f}, 0.85f, 0.75f}, {{0, 85.6f, 2.6f}, 0.7f, 0.6f}, {{0, 85.6f, 4.4f}, 0.42f}, {{0, 85.65f, 5.6f}, 0.38f}, {{0, 84.9f, 6.25f}, 0.38f}, {{0, 83.8f, 6.2f}, 0.4f}}); });
  list.Add("glans penis", 120, [] { return Ellipsoid({0, 83.2f, 6.35f}, {0.72f, 0.7f, 0.62f}).Join(Torus({0, 83.65f, 6.4f}, {0, 1, -0.1f}, 0.5f, 0.24f), 0.2f).Carve(Ellipsoid({0, 82.5f, 6.35f}, {0.06f, 0.2f, 0.16f}), 0.05f); });
});

}  // namespace
}  // namespace sample
