// The neck as it is seen: hollows beside the larynx and above the collar bones, between which the muscle that turns the
// head stands out.
#include "body/surface/Parts.h"

namespace sample {

float NeckHollows(Vec p) {
  struct Hollow {
    Vec from, to;
    float depth, width;
  };
  static constexpr Hollow hollows[] = {
      {{2.0f, 150.2f, 4.3f}, {1.5f, 146.2f, 4.9f}, 0.22f, 0.9f},
      {{5.8f, 152.4f, -0.6f}, {5.9f, 147.4f, 1.2f}, 0.14f, 1.9f},
      {{6.2f, 154.0f, 0.2f}, {6.0f, 152.2f, 0.7f}, 0.26f, 1.3f},  // behind the jaw
      {{5.6f, 155.8f, -2.6f}, {6.0f, 153.2f, -3.0f}, 0.4f, 1.7f},   // before the muscle that goes down to the shoulder
  };
  if (p.y < 142 || p.y > 157) return 0;
  p.x = std::abs(p.x);
  float depth = 0;
  for (const Hollow& hollow : hollows) {
    const Vec run = hollow.to - hollow.from, from = p - hollow.from;
    const Vec off = (from - run * std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f)) / hollow.width;
    depth += hollow.depth * std::exp(-glm::dot(off, off));
  }
  return -std::min(depth, DeepestNeckHollow) * Smooth(157, 153.5f, p.y) * Smooth(142, 144, p.y);
}

}  // namespace sample
