// Male genital organs.
#include "body/organs/Laying.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// Out of the bladder through the prostate and the floor of the pelvis, forwards, and down in the spongy body.
const std::vector<Vec> Urethra = {{0, 89.5f, 1.6f}, {0, 86.9f, 1.3f}, {0, 85.6f, 2.1f}, {0, 85.7f, 3.8f}, {0, 86.4f, 5.4f}, {0, 86.1f, 6.7f}, {0, 84.2f, 7.15f}, {0, 81.0f, 7.0f}, {0, 77.4f, 6.9f}};

// From the tail of the epididymis, where it is still coiled, through the inguinal canal, over the iliac vessels and the
// ureter, and down behind the bladder into the prostate.
Field DuctusDeferens() {
  std::vector<Vec> way{{1.2f, 82.6f, 3.4f}};
  for (int i = 0; i < 22; ++i) {
    const float turn = float(i) * 1.5707963f, out = (0.25f + 0.1f * std::sin(float(i) * 1.1f)) * Smooth(0, 3, float(i)) * Smooth(22, 15, float(i));
    way.push_back(Vec(1.0f, 82.7f + 0.13f * float(i) + 0.04f * std::sin(float(i) * 2.3f), 3.0f) + out * Vec(std::cos(turn), 0, 0.7f * std::sin(turn)));
  }
  way.insert(way.end(), {{1.5f, 85.5f, 3.1f}, {2.0f, 85.3f, 3.9f}, {2.15f, 85.7f, 5.0f}, {2.1f, 86.7f, 6.1f}, {2.1f, 88.2f, 6.9f}, {2.5f, 90.6f, 7.2f}, {4.2f, 93.2f, 6.9f}, {6.0f, 95.4f, 6.4f}});
  const std::vector<Vec> across = LaidOver({FieldOf("a. iliaca externa"), FieldOf("v. iliaca externa"), FieldOf("m. psoas major")}, {{6.1f, 96.0f, 6.0f}, {5.0f, 97.2f, 4.2f}, {3.6f, 97.0f, 1.2f}}, {-0.3f, 1, 0.3f}, 0.24f);
  way.insert(way.end(), across.begin(), across.end());
  way.insert(way.end(), {{3.1f, 95.4f, -0.8f}, {2.8f, 93.2f, -1.7f}, {1.6f, 91.6f, -1.5f}, {0.6f, 90.4f, -1.1f}, {0.3f, 89.0f, -0.3f}});
  return Tube(way, 0.14f);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("urethra masculina", 260, [] { return Tube(Urethra, 0.3f, 0.22f); });
  list.Add("prostata", 380, [] { return Ellipsoid({0, 88.1f, 0.8f}, {2.0f, 1.5f, 1.75f}, {-10, 0, 0}).Carve(Capsule({0, 90.0f, -1.3f}, {0, 86.8f, -1.2f}, 0.35f), 0.5f).Carve(FieldOf("vesica urinaria").Grown(0.03f), 0.1f); });
  list.Add("gl. vesiculosa", 260, [] {
    return Sweep({{{0.45f, 89.0f, -0.6f}, 0.25f}, {{0.95f, 89.9f, -1.3f}, 0.5f}, {{1.8f, 90.7f, -2.0f}, 0.68f}, {{2.9f, 91.6f, -2.6f}, 0.55f}}, {.side = {0, 1, 0}}).Ridged([](Vec p) { return 0.09f * std::sin(p.x * 7 + p.y * 3) * std::sin(p.y * 6); }, 0.09f);
  });
  list.Add("ductus deferens", 1100, DuctusDeferens).Detail(0.1f);
  list.Add("testis", 280, [] { return Ellipsoid({1.1f, 83.9f, 4.2f}, {0.92f, 1.45f, 1.0f}, {14, 0, 0}); });
  list.Add("epididymis", 200, [] { return Sweep({{{1.0f, 85.55f, 4.5f}, 0.42f, 0.32f}, {{1.05f, 85.1f, 3.45f}, 0.36f, 0.3f}, {{1.15f, 83.9f, 2.95f}, 0.25f}, {{1.2f, 82.75f, 3.2f}, 0.3f, 0.26f}}); });
  list.Add("scrotum", 400, [] {
    return Ellipsoid({0.95f, 84.05f, 3.95f}, {1.4f, 2.1f, 1.8f}).Symmetric().Join(Ellipsoid({0, 84.5f, 3.9f}, {1.7f, 1.6f, 1.5f}), 0.8f).Ridged([](Vec p) { return 0.05f * Noise(p / Vec(0.7f, 0.28f, 0.7f), 4) - 0.06f * std::exp(-p.x * p.x * 60); }, 0.11f);
  });
  // Root on the branch of the hip bone, then side by side under the pubic joint.
  list.Add("corpus cavernosum penis", 300, [] { return Sweep({{{4.3f, 84.6f, 0.4f}, 0.25f}, {{2.2f, 85.6f, 3.2f}, 0.42f}, {{0.46f, 86.9f, 5.2f}, 0.5f}, {{0.4f, 87.0f, 6.7f}, 0.52f}, {{0.38f, 85.8f, 7.75f}, 0.54f}, {{0.38f, 82.5f, 7.8f}, 0.54f}, {{0.36f, 79.2f, 7.5f}, 0.46f}}).Keep(HalfSpace({0.01f, 0, 0}, {-1, 0, 0})); });
  list.Add("corpus spongiosum penis", 300, [] { return Sweep({{{0, 85.6f, 1.4f}, 0.85f, 0.75f}, {{0, 85.6f, 2.8f}, 0.7f, 0.6f}, {{0, 86.1f, 4.7f}, 0.44f}, {{0, 86.2f, 6.3f}, 0.4f}, {{0, 84.6f, 7.05f}, 0.42f}, {{0, 82.0f, 7.0f}, 0.42f}, {{0, 79.1f, 6.95f}, 0.44f}}); });
  list.Add("glans penis", 280, [] { return Ellipsoid({0, 78.2f, 7.1f}, {0.85f, 1.15f, 0.8f}).Join(Torus({0, 78.7f, 7.25f}, {0, 1, -0.25f}, 0.72f, 0.24f), 0.25f).Keep(HalfSpace({0, 79.2f, 7.2f}, {0, 1, -0.25f}), 0.15f).Carve(Ellipsoid({0, 77.05f, 7.0f}, {0.07f, 0.3f, 0.2f}), 0.06f); });
});

}  // namespace
}  // namespace sample
