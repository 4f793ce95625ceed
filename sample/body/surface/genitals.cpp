// The outer genitals: what the skin shows of them, for either sex.
#include "body/landmarks.h"
#include "body/surface/Parts.h"

namespace sample {

// Two folds that lie against each other.
Field WithVulva(const Field& skin) {
  const Field fold = Sweep({{{0.7f, 88.0f, 6.3f}, 0.8f, 0.6f}, {{0.85f, 86.0f, 5.5f}, 1.05f, 0.95f}, {{0.85f, 84.0f, 4.1f}, 1.05f, 0.95f}, {{0.75f, 82.4f, 2.0f}, 0.9f, 0.8f}, {{0.5f, 81.9f, 0.0f}, 0.5f}});
  return skin.Join(fold.Symmetric(0.06f), 0.6f);
}

namespace {

// One half of the sac, in which a testis lies. Its neck leads up to the groin.
Field Sac() {
  const Field pouch = Ellipsoid({1.6f, 81.5f, 5.75f}, {1.78f, 2.75f, 2.05f}, {10, 0, 4});
  return pouch.Join(Sweep({{{1.3f, 89.4f, 4.4f}, 0.5f}, {{1.4f, 87.8f, 5.0f}, 0.85f}, {{1.35f, 86.2f, 5.2f}, 1.15f}, {{1.45f, 84.3f, 5.2f}, 1.68f, 1.7f}, {{1.5f, 82.6f, 5.35f}, 1.75f, 1.9f}}), 1.0f);
}

float Wrinkles(Vec p) {
  // They run around the sac and meet at the seam in its middle.
  const float bent = p.y + 0.35f * std::abs(p.x) + 0.35f * Noise(p / 1.3f, 7);
  const float folds = Noise({p.x / 1.5f, bent / 0.36f, p.z / 1.5f}, 4) + 0.5f * Noise({p.x / 0.9f, bent / 0.2f, p.z / 0.9f}, 5);
  const float seam = std::exp(-p.x * p.x * 60), beside = std::exp(-p.x * p.x * 9);
  return 0.045f * folds * (1 - seam) - 0.07f * beside + 0.09f * seam;
}

}  // namespace

float ScrotalFolds(Vec p) { return Noise({p.x / 0.7f, (p.y + 0.3f * Noise(p / 0.8f, 7)) / 0.13f, p.z / 0.7f}, 6); }

Field ScrotumForm() {
  static const Field sac = Sac().Join(Sac().Mirrored().Moved(mark::RightTestis), 0.8f).Ridged(Wrinkles, 0.15f).Cached(0.1f, Grid::Smooth);
  return sac;
}

// A bell whose rim rises towards the back of the penis; below, the rim leaves a notch.
Field GlansForm() {
  static const Field glans = [] {
    const Field bell = Sweep({{{0, 82.2f, 8.72f}, 1.3f, 1.26f}, {{0, 81.4f, 8.7f}, 1.27f, 1.22f}, {{0, 80.7f, 8.64f}, 1.2f, 1.14f}, {{0, 79.9f, 8.56f}, 1.04f, 0.98f}, {{0, 79.4f, 8.5f}, 0.84f, 0.79f}}, {.ends = 0.95f}).Keep(HalfSpace({0, 81.3f, 8.7f}, {0, 1, -0.42f}), 0.4f);
    const Field notch = Capsule({0, 81.4f, 7.4f}, {0, 80.0f, 7.6f}, 0.32f, 0.08f), opening = Ellipsoid({0, 78.6f, 8.5f}, {0.05f, 0.35f, 0.27f});
    return bell.Carve(notch, 0.2f).Carve(opening, 0.1f).Cached(0.08f, Grid::Smooth);
  }();
  return glans;
}

// The skin of the shaft is drawn back behind the rim of the glans, where it lies in a fold.
Field PenisForm() {
  static const Field penis = [] {
    const Field shaft = Sweep({{{0, 89.0f, 4.4f}, 1.5f, 1.3f}, {{0, 88.0f, 6.4f}, 1.42f, 1.34f}, {{0, 86.5f, 7.95f}, 1.3f, 1.28f}, {{0, 84.4f, 8.7f}, 1.22f, 1.18f}, {{0, 82.9f, 8.78f}, 1.17f, 1.14f}, {{0, 82.2f, 8.75f}, 1.16f, 1.13f}, {{0, 81.7f, 8.7f}, 1.0f, 0.98f}, {{0, 80.6f, 8.6f}, 0.8f, 0.8f}}, {.ends = 0.6f});
    const Field root = Capsule({0, 86.2f, 5.2f}, {0, 86.6f, 7.0f}, 1.05f).Join(Capsule({0, 84.9f, 6.0f}, {0, 85.2f, 7.9f}, 0.95f), 0.5f);  // and the skin between it and the sac
    return shaft.Join(root, 0.6f).Join(GlansForm(), 0.06f).Cached(0.1f, Grid::Smooth);
  }();
  return penis;
}

}  // namespace sample
