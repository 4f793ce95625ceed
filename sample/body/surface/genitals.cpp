// The outer genitals: what the skin shows of them, for either sex.
#include <cmath>

#include "body/landmarks.h"
#include "body/surface/Parts.h"

namespace sample {

// Two folds that lie against each other, with a cleft between them. They rise out of the skin, wherever it lies there.
Field WithVulva(const Field& skin) {
  constexpr float Highest = 0.26f, Deepest = 0.34f;
  const Field beneath = Sweep({{{0.7f, 88.0f, 6.3f}, 0.8f, 0.6f}, {{0.85f, 86.0f, 5.5f}, 1.05f, 0.95f}, {{0.85f, 84.0f, 4.1f}, 1.05f, 0.95f}, {{0.75f, 82.4f, 2.0f}, 0.9f, 0.8f}, {{0.5f, 81.9f, 0.0f}, 0.5f}});
  const Field middle = Tube({{0, 87.4f, 7.25f}, {0, 86.4f, 6.8f}, {0, 84.6f, 5.4f}, {0, 82.9f, 3.6f}, {0, 81.6f, 1.4f}}, 0.01f);
  return skin.Join(beneath.Symmetric(0.06f), 0.6f).Ridged([middle](Vec p) {
    const float aside = std::abs(p.x);
    if (aside > 2.8f) return 0.f;
    // Beyond the ends of the cleft they run into each other.
    const float beyond = middle({0, p.y, p.z}), apart = Mix(0.3f, 0.95f, Smooth(1.6f, 0.6f, beyond));
    const float fold = std::exp(-std::pow((aside - apart) / 0.6f, 2.f)), cleft = std::exp(-std::pow(aside / 0.2f, 2.f));
    return Highest * fold * Smooth(2.2f, 0.7f, beyond) - Deepest * cleft * Smooth(1.3f, 0.2f, beyond);
  }, Highest);
}

namespace {

// One half of the sac, in which a testis lies. Its neck leads up to the groin.
Field Sac() {
  const Field pouch = Ellipsoid({1.6f, 80.7f, 5.85f}, {2.0f, 3.2f, 2.15f}, {10, 0, 4});
  return pouch.Join(Sweep({{{1.2f, 89.4f, 4.4f}, 0.5f}, {{1.3f, 87.8f, 4.9f}, 0.85f}, {{1.25f, 86.2f, 5.0f}, 1.15f}, {{1.35f, 84.3f, 5.1f}, 1.6f, 1.7f}, {{1.5f, 82.6f, 5.35f}, 1.75f, 1.9f}}), 1.4f);
}

float Wrinkles(Vec p) {
  // They run around the sac and meet at the seam in its middle.
  const float bent = p.y + 0.35f * std::abs(p.x) + 0.35f * Noise(p / 1.3f, 7);
  const float folds = Noise({p.x / 1.5f, bent / 0.36f, p.z / 1.5f}, 4) + 0.5f * Noise({p.x / 0.9f, bent / 0.2f, p.z / 0.9f}, 5);
  const float seam = std::exp(-p.x * p.x * 60), beside = std::exp(-p.x * p.x * 9);
  return 0.03f * folds * (1 - seam) - 0.07f * beside + 0.09f * seam;
}

}  // namespace

float ScrotalFolds(Vec p) { return Noise({p.x / 0.7f, (p.y + 0.3f * Noise(p / 0.8f, 7)) / 0.13f, p.z / 0.7f}, 6); }

Field ScrotumForm() {
  static const Field sac = Sac().Join(Sac().Mirrored().Moved(mark::RightTestis), 1.5f).Ridged(Wrinkles, 0.15f).Cached(0.1f, Grid::Smooth);
  return sac;
}

// A bell whose rim rises towards the back of the penis; below, the rim leaves a notch.
Field GlansForm() {
  static const Field glans = [] {
    const Field bell = Ellipsoid({0, 81.6f, 8.6f}, {1.08f, 2.05f, 1.03f}, {-3, 0, 0}).Join(Ellipsoid({0, 82.5f, 8.7f}, {1.3f, 1.3f, 1.25f}), 0.7f).Keep(HalfSpace({0, 82.15f, 8.7f}, {0, 1, -0.55f}), 0.36f);
    const Field notch = Capsule({0, 82.3f, 7.4f}, {0, 80.9f, 7.6f}, 0.32f, 0.08f), opening = Ellipsoid({0, 79.5f, 8.5f}, {0.05f, 0.35f, 0.27f});
    return bell.Carve(notch, 0.2f).Carve(opening, 0.1f).Cached(0.08f, Grid::Smooth);
  }();
  return glans;
}

// The foreskin covers the glans, whose rim shows through it, and ends in a soft fold around the opening.
Field PenisForm() {
  static const Field penis = [] {
    const Field shaft = Sweep({{{0, 89.4f, 4.2f}, 1.7f, 1.5f}, {{0, 88.2f, 6.2f}, 1.55f, 1.45f}, {{0, 86.7f, 7.85f}, 1.42f, 1.38f}, {{0, 84.9f, 8.65f}, 1.33f, 1.27f}, {{0, 83.4f, 8.75f}, 1.3f, 1.25f}, {{0, 82.4f, 8.72f}, 1.4f, 1.34f}, {{0, 81.2f, 8.65f}, 1.27f, 1.22f}, {{0, 80.2f, 8.55f}, 1.04f, 1.0f}, {{0, 79.6f, 8.45f}, 0.8f, 0.78f}}, {.ends = 1});
    const Field root = Capsule({0, 86.2f, 5.2f}, {0, 86.6f, 7.0f}, 1.05f).Join(Capsule({0, 84.9f, 6.0f}, {0, 85.2f, 7.9f}, 0.95f), 0.5f);  // and the skin between it and the sac
    const Field opening = Ellipsoid({0, 78.85f, 8.4f}, {0.26f, 0.4f, 0.24f});
    return shaft.Join(root, 0.8f).Carve(opening, 0.3f).Cached(0.1f, Grid::Smooth);
  }();
  return penis;
}

}  // namespace sample
