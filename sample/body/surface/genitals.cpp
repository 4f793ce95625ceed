// The outer genitals: what the skin shows of them, for either sex.
#include "body/surface/Parts.h"

namespace sample {

// Two folds that lie against each other.
Field WithVulva(const Field& skin) {
  const Field fold = Sweep({{{0.7f, 88.0f, 6.3f}, 0.8f, 0.6f}, {{0.85f, 86.0f, 5.5f}, 1.05f, 0.95f}, {{0.85f, 84.0f, 4.1f}, 1.05f, 0.95f}, {{0.75f, 82.4f, 2.0f}, 0.9f, 0.8f}, {{0.5f, 81.9f, 0.0f}, 0.5f}});
  return skin.Join(fold.Symmetric(0.06f), 0.6f);
}

namespace {

// The left half of the sac; the testis lies in it, on a stalk from the groin.
Field Sac() {
  return Ellipsoid({1.65f, 81.4f, 5.5f}, {1.9f, 3.1f, 2.25f}, {6, 0, 5}).Join(Sweep({{{1.5f, 90.2f, 3.9f}, 0.5f}, {{1.6f, 88.4f, 5.0f}, 0.85f}, {{1.65f, 86.8f, 5.35f}, 1.15f}, {{1.5f, 85.2f, 5.2f}, 1.5f, 1.4f}, {{1.5f, 82.4f, 5.3f}, 1.6f, 1.8f}}), 1.0f);
}

}  // namespace

Field ScrotumForm() {
  // Wrinkled across, with a seam in the middle.
  const auto wrinkles = [](Vec p) { return 0.05f * Noise(p / Vec(0.8f, 0.42f, 0.8f) + 0.6f * Noise(p / 1.1f, 7), 4) - 0.1f * std::exp(-p.x * p.x * 30); };
  return Sac().Symmetric(0.9f).Ridged(wrinkles, 0.15f);
}

Field PenisForm() {
  const Field shaft = Sweep({{{0, 89.4f, 4.4f}, 1.6f, 1.3f}, {{0, 88.0f, 6.5f}, 1.5f, 1.38f}, {{0, 86.4f, 8.0f}, 1.37f, 1.33f}, {{0, 84.4f, 8.7f}, 1.27f, 1.22f}, {{0, 82.8f, 8.7f}, 1.17f, 1.14f}, {{0, 81.4f, 8.65f}, 1.04f, 1.03f}, {{0, 80.4f, 8.5f}, 0.95f, 0.94f}}, {.ends = 0.6f});
  const Field glans = Ellipsoid({0, 80.35f, 8.62f}, {1.18f, 1.8f, 1.1f}).Keep(HalfSpace({0, 81.0f, 8.5f}, {0, 1, -0.25f}), 0.3f);
  const Field opening = Ellipsoid({0, 78.4f, 8.4f}, {0.1f, 0.35f, 0.25f});
  const Field root = Capsule({0, 86.2f, 5.2f}, {0, 86.6f, 7.0f}, 1.05f).Join(Capsule({0, 84.9f, 6.0f}, {0, 85.2f, 7.9f}, 0.95f), 0.5f);  // and the skin between it and the sac
  return shaft.Join(root, 0.6f).Join(glans, 0.12f).Carve(opening, 0.15f);
}

}  // namespace sample
