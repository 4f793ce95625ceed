/*
 * Melts several touching parts into one body with grooves, and cuts single parts out of that body
 * again. A node measures its parts at a place, blends the nearest two and sinks the surface where
 * both are equally near. `Divided` makes such nodes for the whole and for one part from the same
 * parts and grooves, so their surfaces agree. The whole is built once, and trimmed parts and
 * places in a groove are both found from it.
 */
#include "body/organs/Divided.h"

namespace sample {
namespace {

constexpr int All = -1;

// Each place belongs to the part that it lies deepest in.
class DividedNode : public FieldNode {
public:
  DividedNode(std::vector<FieldPtr> parts, const Grooves& grooves, int shown) : _parts(std::move(parts)), _grooves(grooves), _shown(shown) {}

  float At(Vec p) const override {
    const Distances d = Measure(p);
    // Runs from 1 on the border to 0 where the nearest two differ by `blend`. On the border, a
    // blend of 1 and a depth of 0.15 give `first` - 0.25 + 0.15.
    const float h = std::max(_grooves.blend - (d.second - d.first), 0.f) / std::max(_grooves.blend, 1e-6f);
    const float border = (d.second - d.first) * 0.5f / _grooves.width;
    const float whole = d.first - h * h * _grooves.blend * 0.25f + _grooves.depth * (_grooves.share ? _grooves.share(p) : 1) * std::exp(-border * border);
    // Half the difference, as it can change twice as fast as either distance. The negative seam
    // lets a part reach a little past the border, so neighbours overlap.
    return _shown == All ? whole : std::max(whole, (d.shown - d.other) * 0.5f + Seam);
  }

  Box Bounds() const override {
    Box box;
    for (size_t i = 0; i < _parts.size(); ++i)
      if (_shown == All || _shown == int(i)) box.Add(_parts[i]->Bounds().Grown(_grooves.blend * 0.3f));
    return box;
  }

  FieldPtr Near(Vec centre, float radius, float reach) const override {
    // At a difference of 4 widths, `border` is 2 and under 2% of the groove's depth is left.
    const float further = std::max(_grooves.blend, 4 * _grooves.width);
    std::vector<float> distance;
    for (const FieldPtr& part : _parts) distance.push_back(part->At(centre));
    const float least = *std::min_element(distance.begin(), distance.end());
    std::vector<FieldPtr> near;
    int shown = All;
    for (size_t i = 0; i < _parts.size(); ++i) {
      // The shown part stays however far it is, under its new index, since parts before it may
      // drop out.
      if (int(i) == _shown) shown = int(near.size());
      else if (distance[i] > least + 2.5f * radius + further) continue;
      const auto simpler = _parts[i]->Near(centre, radius, reach + further);
      near.push_back(simpler ? simpler : _parts[i]);
    }
    return std::make_shared<DividedNode>(std::move(near), _grooves, shown);
  }

  Grain GrainAt(Vec p) const override {
    const Distances d = Measure(p);
    return {0.5f, (d.second - d.first) * 0.5f, 0};
  }

private:
  static constexpr float Seam = -0.035f, Far = 100;

  struct Distances {
    float first = Far, second = Far;  // of the nearest two parts
    float shown = Far, other = Far;   // of the part shown, and of the nearest other one
  };
  Distances Measure(Vec p) const {
    Distances out;
    for (size_t i = 0; i < _parts.size(); ++i) {
      const float d = _parts[i]->At(p);
      if (d < out.first) out.second = out.first, out.first = d;
      else out.second = std::min(out.second, d);
      if (int(i) == _shown) out.shown = d;
      else out.other = std::min(out.other, d);
    }
    return out;
  }

  std::vector<FieldPtr> _parts;
  Grooves _grooves;
  int _shown;
};

}  // namespace

// `Made` reads `_parts` and `_grooves`, so `_whole` must stay declared after them.
Divided::Divided(const std::vector<Field>& parts, const Grooves& grooves, std::function<Field(const Field&)> trim)
    : _parts(parts), _grooves(grooves), _isTrimmed(trim), _whole(trim ? trim(Made(All)) : Made(All)) {}

Field Divided::Made(int part) const {
  std::vector<FieldPtr> nodes;
  for (const Field& f : _parts) nodes.push_back(f.Node());
  return Field(std::make_shared<DividedNode>(std::move(nodes), _grooves, part));
}

// Cut from the trimmed whole: a part that is trimmed by itself gets round edges, and its neighbour stands apart from it.
Field Divided::Part(size_t part) const { return _isTrimmed ? _whole.Keep(Made(int(part))) : Made(int(part)); }

Vec Divided::InGroove(size_t a, size_t b, Vec p) const {
  const auto between = [&](Vec q) { return (_parts[a](q) - _parts[b](q)) * 0.5f; };
  for (int i = 0; i < 8; ++i) {
    const Vec slope = Slope(between, p);
    // A Newton step towards equal distances, then back to the surface, which may leave the border
    // again, hence the rounds. The lower bound of 0.25 keeps steps short where the slope is faint.
    p = Onto(_whole, p - slope * (between(p) / std::max(glm::dot(slope, slope), 0.25f)));
  }
  return p;
}

Field UpTo(const Field& organ, std::function<float(Vec)> beyond, float deep) {
  // With `deep` 0.09 the surface has sunk fully at 0.18 and is cut at 0.216, so the cut lies in
  // the sunken part.
  const float steep = 2 * deep, lap = 2.4f * deep;
  const Field end = Formula([=](Vec p) { return beyond(p) - lap; }, organ.Node()->Bounds());
  return organ.Ridged([=](Vec p) { return -deep * Smooth(0, steep, beyond(p)); }, deep).Keep(end);
}

}  // namespace sample
