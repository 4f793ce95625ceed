// A body as if pressed smooth by hand: the nicks and creases that its neighbours have left in it are gone, what is broad
// stays where it was. Thin parts would get lost: keep those as they are.
#pragma once

#include "sculpt/Field.h"

namespace sample {

class Softened {
public:
  // Looks at the whole body at once, so make it when it is needed.
  Softened(const std::function<float(Vec)>& body, const Box& bounds);
  float At(Vec p) const;

private:
  static constexpr float Cell = 0.35f;
  static constexpr int Side = 6;  // cells along a block, which is looked at only if the surface is near

  size_t Place(int x, int y, int z) const { return (size_t(z) * size_t(_y) + size_t(y)) * size_t(_x) + size_t(x); }
  void Fill(const std::function<float(Vec)>& body, int x, int y, int z);
  void Blur(size_t step);

  Vec _low;
  int _x, _y, _z;  // knots
  std::vector<float> _knots;
};

}  // namespace sample
