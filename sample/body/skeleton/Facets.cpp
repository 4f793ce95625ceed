/*
 * Lays the colour of cartilage over a bone's own paint wherever a border value says that a point
 * belongs to a joint's face. Such a value is above 0 inside and can come from the nearness of
 * other bones, from the larger of two values, or from a soft minimum of several borders. The
 * painter asks the underlying paint first and then blends by how far inside the point lies.
 */
#include "body/skeleton/Facets.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <mutex>

#include "body/skeleton/Hollows.h"
#include "sculpt/Shape.h"

namespace sample {

Painter WithFacets(const std::string& bone, Facet facet, Painter plain) {
  return [facet = std::move(facet), plain = plain ? std::move(plain) : InHollows(bone, PainterFor("bone"))](Vec p, Vec normal, const FieldNode& body) {
    constexpr float Edge = 0.1f, Rim = 0.28f;  // outside the border the bone is darker for a little, where the capsule holds on
    constexpr float Thin = 0.5f, Thick = 0.45f;  // towards the border it thins out, and the bone shines through, within that many centimetres
    Paint paint = plain(p, normal, body);
    // The facet is described for positive x only, so place and normal are both mirrored; the noise
    // makes the border uneven.
    const float inside = facet({std::abs(p.x), p.y, p.z}, p.x < 0 ? Mirror(normal) : normal) + 0.04f * Noise(p / 0.35f, 95);
    if (inside < -Rim) return paint;
    const float there = Smooth(-Edge, Edge, inside), beside = Smooth(-Rim, -Edge, inside) * (1 - there);
    const Vec cartilage = glm::mix(Colour("D2DDDE"), Colour("E9EEEA"), 0.5f + 0.5f * Clouds(p / 1.1f, 2, 96));
    // What lies deep keeps its shade, but there are no pores.
    const float shade = Mix(0.5f, 1, Smooth(0.32f, 0.62f, (paint.colour.x + paint.colour.y + paint.colour.z) / 3));
    paint.colour = glm::mix(paint.colour * (1 - 0.1f * beside), cartilage * shade, 0.85f * there * Mix(Thin, 1, Smooth(0, Thick, inside)));
    paint.height = Mix(paint.height, 0.012f, there);
    return paint;
  };
}

Facet FacingBones(std::vector<std::string> others, float farthest) {
  struct Others {
    std::once_flag making;
    Field all;
  };
  return [=, others = std::move(others), found = std::make_shared<Others>()](Vec p, Vec normal) {
    // The fields are made at the first point asked for, once even with several threads. Copies of
    // the facet share them through the pointer.
    std::call_once(found->making, [&] {
      std::vector<Field> all;
      for (const std::string& id : others) all.push_back(FieldOf(id).Cached(0.12f));
      found->all = JoinAll(all);
    });
    // This is half of `farthest` less the distance from a probe that far out along the normal.
    // With 1, a bone straight ahead at distance 1 is 0.5 from the probe and gives 0; one at the
    // side or behind gives less.
    return farthest - found->all(p + 0.5f * farthest * normal) - 0.5f * farthest;
  };
}

// A soft minimum: two borders of 0.5 give 0.5 - 0.12 * ln 2, about 0.42, while a much larger
// border hardly counts. Taking `least` off first keeps each exponential at 1 or below. The list
// must not be empty.
float WithinAll(std::initializer_list<float> borders) {
  constexpr float Corner = 0.12f;
  const float least = std::min(borders);
  float sum = 0;
  for (const float border : borders) sum += std::exp((least - border) / Corner);
  return least - Corner * std::log(sum);
}

Facet Either(Facet a, Facet b) {
  return [a = std::move(a), b = std::move(b)](Vec p, Vec normal) { return std::max(a(p, normal), b(p, normal)); };
}

}  // namespace sample
