/*
 * Builds the end of a tendon as a low ridge on a bone's surface, whose height sinks below that
 * surface at its sides and its far end. RunOut first sets the way onto the bone; for each point,
 * Ending then finds the nearest place on that way and compares the distance to the bone with the
 * height there. AddRunningOut joins this end to a muscle.
 */
#include "body/muscles/RunOut.h"

#include <algorithm>
#include <cmath>

#include "body/muscles/Arrangement.h"
#include "sculpt/Ways.h"

namespace sample {
namespace {

class Ending : public FieldNode {
public:
  Ending(Field bone, std::vector<Across> way, float thickness) : _bone(std::move(bone)), _way(std::move(way)), _thickness(thickness) {
    // The way needs two different places at least, since shares are later divided by its whole
    // length.
    _before.push_back(0);
    for (size_t i = 0; i < _way.size(); ++i) {
      _bounds.Add(Box{_way[i].at, _way[i].at}.Grown(0.5f * _way[i].width + thickness + Rim));
      if (i > 0) _before.push_back(_before.back() + glm::distance(_way[i - 1].at, _way[i].at));
    }
  }

  float At(Vec p) const override {
    const Place place = PlaceOf(p);
    // The way lies on the bone, so `away` is the long side of a right triangle with `out`, and the
    // other side is the distance along the surface. On a curved bone `out` can be the greater,
    // hence the 0.
    const float out = _bone(p), aside = std::sqrt(std::max(place.away * place.away - out * out, 0.f)), half = 0.5f * place.width;
    const float across = std::min(aside / half, 1.f), left = Smooth(1, 0.25f, place.along);
    // Full thickness over the first quarter of the way, then down to nothing. A thickness of 0.2
    // stands 0.13 above the bone in the middle, is 0.07 under it at the border, and 0.17 under it
    // 0.2 further out.
    const float height = _thickness * left * (1 - across * across) - Sunk - Steep * std::max(aside - half, 0.f);
    return Even * std::max(out - height, -out - Deepest);
  }
  Depth DepthAt(Vec p) const override { return {At(p), 0.5f * _thickness}; }
  Box Bounds() const override { return _bounds; }
  Grain GrainAt(Vec p) const override {
    const Place place = PlaceOf(p);
    // The small addition keeps the sum from being zero where the run is parallel to the bone's
    // slope.
    const Vec aside = glm::cross(Slope(_bone, p), place.run) + Vec(1e-6f);
    return {.along = place.along, .across = glm::dot(p - place.at, glm::normalize(aside)), .length = _before.back()};
  }

private:
  struct Place {
    float away = 1e6f, width = 0, along = 0;
    Vec at{0}, run{0};
  };
  Place PlaceOf(Vec p) const {
    Place nearest;
    for (size_t i = 0; i + 1 < _way.size(); ++i) {
      const Vec a = _way[i].at, b = _way[i + 1].at;
      const float share = ShareAlong(a, b, p), away = glm::distance(glm::mix(a, b, share), p);
      if (away >= nearest.away) continue;
      nearest = {away, Mix(_way[i].width, _way[i + 1].width, share), Mix(_before[i], _before[i + 1], share) / _before.back(), glm::mix(a, b, share), b - a};
    }
    return nearest;
  }

  static constexpr float Sunk = 0.07f, Deepest = 0.3f;  // under the bone's surface: where it ends, and how far it reaches. A thinner rim would fray
  static constexpr float Steep = 0.5f, Rim = 0.3f;       // how it dives beside its way
  static constexpr float Even = 0.75f;                   // it grows no faster than the distance
  Field _bone;
  std::vector<Across> _way;
  std::vector<float> _before;  // centimetres to each place
  float _thickness;
  Box _bounds;
};

}  // namespace

Field RunOut(const Field& bone, std::vector<Across> way, float thickness) {
  // Must come before the form is built, which measures lengths and sideways distances from these
  // places.
  for (Across& place : way) place.at = Onto(bone, place.at);
  return Field(std::make_shared<Ending>(bone, std::move(way), thickness));
}

Shape& AddRunningOut(ShapeList& list, const std::string& id, size_t triangles, std::function<Flesh()> model, std::function<Field()> end, float blend) {
  AddToArrangement(id, [=] { return model().Join(Flesh(end()), blend); });
  // `end` is called here and again in the model above, so it must give the same form each time.
  return list.Add(id, triangles, [=] { return Arranged(id).Join(end()); }).Single();
}

}  // namespace sample
