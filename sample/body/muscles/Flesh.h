// What a muscle is made of: strands and layers, which can be led around whatever is in their way.
#pragma once

#include <variant>

#include "sculpt/Field.h"

namespace sample {

struct Strand {
  std::vector<Station> stations;  // from origin to insertion
  Vec side;                       // where their width points
  float cover = 0;                // the room that muscles above it need under the skin
  bool beginsAsMeant = false, endsAsMeant = false;  // no area on the bones draws its first place, or its last one, there
  bool isFlat = false;            // between two layers: what presses on it lifts or sinks it, but does not push it aside
  Field Solid() const { return Sweep(stations, {.side = side}); }
};

struct Layer {
  std::vector<std::vector<Vec>> rows;  // each from origin to insertion
  SheetStyle style;
  bool isHemmed = false;  // its border goes on past the tips of the bones' long borders
  Field Solid() const { return Sheet(rows, style); }
  float HalfThickness(size_t row, size_t column) const;
};

class Flesh {
public:
  Flesh() = default;
  Flesh(Strand strand) : _parts{{std::move(strand), 0}} {}
  Flesh(Layer layer) : _parts{{std::move(layer), 0}} {}
  Flesh(Field fixed) : _parts{{std::move(fixed), 0}} {}

  Flesh Join(const Flesh& other, float blend = 0) const;
  // A fine relief of the whole muscle.
  Flesh Ridged(std::function<float(Vec)> height, float highest) const;
  // Two strands side by side can be told apart: between them runs a furrow, that deep.
  Flesh Parted(std::function<float(Vec)> depth) const;
  // How deep it is at a place. Empty: there is none.
  std::function<float(Vec)> Furrow() const;
  // All its strands are flat.
  Flesh Flattened() const;
  // Leaves that much room under the skin to the muscles above.
  Flesh Covered(float cover) const;

  std::vector<Strand*> Strands() { return All<Strand>(); }
  std::vector<Layer*> Layers() { return All<Layer>(); }
  float Cover() const;
  // Its strands run into each other; those of the muscles between the fingers do not.
  bool IsOne() const;
  Field Solid() const;

private:
  struct Part {
    std::variant<Strand, Layer, Field> body;
    float blend;
  };
  template <class T>
  std::vector<T*> All() {
    std::vector<T*> all;
    for (Part& part : _parts)
      if (T* body = std::get_if<T>(&part.body)) all.push_back(body);
    return all;
  }

  std::vector<Part> _parts;
  std::function<float(Vec)> _relief, _parting;
  float _highest = 0, _cover = 0;
};

Flesh Together(const std::vector<Flesh>& parts, float blend = 0);

}  // namespace sample
