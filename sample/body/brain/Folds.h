// Folds like those of the cortex: ridges that wind between furrows, here narrower, there broader.
#pragma once

#include "sculpt/Field.h"

namespace sample {

class Folds {
public:
  // On the surface of `smooth`, `width` from furrow to furrow. There is one in any case where `furrow`
  // changes its sign; it grows with the distance.
  Folds(const Field& smooth, float width, const std::function<float(Vec)>& furrow);

  // Centimetres from the next furrow, at most half of a ridge's width.
  float operator()(Vec p) const;
  float Half() const { return _half; }

private:
  Box _box;
  int _size[3];
  float _half;                  // of a ridge's width
  std::vector<float> _distances;  // from the furrows, on a fine lattice around the surface
  size_t Index(int x, int y, int z) const { return (size_t(z) * size_t(_size[1]) + size_t(y)) * size_t(_size[0]) + size_t(x); }
};

}  // namespace sample
