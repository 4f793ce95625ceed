/*
 * Paints a disc with two layers of stretched noise that slant in opposite ways around the upright
 * axis. Both fade to nothing where the normal points up or down.
 */
#include "body/skeleton/Cartilage.h"

namespace sample {

Paint DiscPaint(Vec p, Vec normal, const FieldNode&) {
  constexpr float Radius = 2, Slant = 0.55f;
  const float around = Radius * std::atan2(normal.x, normal.z), rim = Smooth(0.75f, 0.35f, std::abs(normal.y));
  const auto layer = [&](float slant, int seed) { return rim * Noise({(p.y + slant * around) / 0.085f, (around - slant * p.y) / 1.6f, 0.5f}, seed); };
  const float upper = layer(Slant, 64), lower = layer(-Slant, 65);
  const Vec colour = glm::mix(Colour("E3EAE7"), Colour("95A7A8"), std::clamp(0.34f + 0.4f * upper + 0.28f * lower + 0.25f * Clouds(p / 1.3f, 2, 66), 0.f, 1.f));
  // High noise darkens the colour and lowers the surface together, so relief and shade agree.
  return {colour, -0.012f * upper - 0.006f * lower};
}

}  // namespace sample
