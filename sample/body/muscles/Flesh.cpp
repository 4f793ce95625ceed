#include "body/muscles/Flesh.h"

namespace sample {

Flesh Flesh::Join(const Flesh& other, float blend) const {
  Flesh both = *this;
  for (const Part& part : other._parts) both._parts.push_back(part), both._parts.back().blend = std::max(part.blend, blend);
  return both;
}

Flesh Flesh::Ridged(std::function<float(Vec)> height, float highest) const {
  Flesh ridged = *this;
  ridged._relief = std::move(height), ridged._highest = highest;
  return ridged;
}

std::vector<Strand*> Flesh::Strands() {
  std::vector<Strand*> strands;
  for (Part& part : _parts)
    if (part.strand) strands.push_back(&*part.strand);
  return strands;
}

Field Flesh::Solid() const {
  Field solid;
  for (const Part& part : _parts) {
    const Field next = part.strand ? part.strand->Solid() : part.layer;
    solid = solid ? solid.Join(next, part.blend) : next;
  }
  return _relief ? solid.Ridged(_relief, _highest) : solid;
}

Flesh Together(const std::vector<Flesh>& parts, float blend) {
  Flesh all;
  for (const Flesh& part : parts) all = all.Join(part, blend);
  return all;
}

}  // namespace sample
