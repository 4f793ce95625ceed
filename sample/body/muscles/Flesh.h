// What a muscle is made of: strands, which can be led around whatever is in their way, and layers, which stay.
#pragma once

#include <optional>

#include "sculpt/Field.h"

namespace sample {

struct Strand {
  std::vector<Station> stations;  // from origin to insertion
  Vec side;                       // where their width points
  Field Solid() const { return Sweep(stations, {.side = side}); }
};

class Flesh {
public:
  Flesh() = default;
  Flesh(Strand strand) : _parts{{std::move(strand), {}, 0}} {}
  Flesh(Field layer) : _parts{{{}, std::move(layer), 0}} {}

  Flesh Join(const Flesh& other, float blend = 0) const;
  // A fine relief of the whole muscle.
  Flesh Ridged(std::function<float(Vec)> height, float highest) const;

  std::vector<Strand*> Strands();
  Field Solid() const;

private:
  struct Part {
    std::optional<Strand> strand;
    Field layer;
    float blend;
  };
  std::vector<Part> _parts;
  std::function<float(Vec)> _relief;
  float _highest = 0;
};

Flesh Together(const std::vector<Flesh>& parts, float blend = 0);

}  // namespace sample
