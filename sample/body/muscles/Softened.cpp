/*
 * Samples a body's distances on a grid, blurs them along the three axes, and reads them back as a
 * smooth blend of 64 knots. The grid is filled block by block in parallel, and must be full before
 * the first blur.
 */
#include "body/muscles/Softened.h"

#include <cmath>

#include "sculpt/Parallel.h"
#include "sculpt/Spline.h"

namespace sample {

Softened::Softened(const std::function<float(Vec)>& body, const Box& bounds) : _low(bounds.low - 4 * Cell) {
  const Vec cells = glm::ceil((bounds.Size() + 8 * Cell) / (Cell * Side)) * float(Side);
  _x = int(cells.x), _y = int(cells.y), _z = int(cells.z);
  _knots.resize(Place(0, 0, _z));
  const int wide = _x / Side, high = _y / Side;
  // A block writes to its own knots alone, so no lock is needed. With 4 blocks across and 3 up,
  // block 17 is at 1, 1, 1.
  ForEach(size_t(wide * high * (_z / Side)), 30, [&](size_t i) {
    const int block = int(i);
    Fill(body, block % wide * Side, block / wide % high * Side, block / (wide * high) * Side);
  });
  for (const size_t step : {Place(1, 0, 0), Place(0, 1, 0), Place(0, 0, 1)}) Blur(step);
}

void Softened::Fill(const std::function<float(Vec)>& body, int x, int y, int z) {
  constexpr float Half = 0.5f * Cell * float(Side), Radius = 1.7321f * Half, Near = 3 * Cell;
  const Vec low = _low + Vec(float(x), float(y), float(z)) * Cell;
  // No point of the block is further from its middle than Radius. If the surface is still more
  // than 3 cells beyond that, one value serves for all its knots, with the sign kept.
  const float middle = body(low + Half), rest = std::abs(middle) - Radius;
  for (int k = 0; k < Side; ++k)
    for (int j = 0; j < Side; ++j)
      for (int i = 0; i < Side; ++i)
        _knots[Place(x + i, y + j, z + k)] = rest > Near ? std::copysign(rest, middle) : body(low + Vec(float(i), float(j), float(k)) * Cell);
}

void Softened::Blur(size_t step) {
  const std::vector<float> sharp = _knots;
  // Reads from a copy, so blurred values do not feed the next ones. Rows run into each other at
  // their ends; the margin of 4 cells keeps that outside the bounds.
  for (size_t i = step; i + step < sharp.size(); ++i) _knots[i] = 0.5f * sharp[i] + 0.25f * (sharp[i - step] + sharp[i + step]);
}

float Softened::At(Vec p) const {
  const Vec q = (p - _low) / Cell, whole = glm::floor(q), t = q - whole;
  // Leaves room for one knot before and two after. Outside the grid the border cells are read.
  const int x = std::clamp(int(whole.x), 1, _x - 3), y = std::clamp(int(whole.y), 1, _y - 3), z = std::clamp(int(whole.z), 1, _z - 3);
  const auto wx = SplineWeights(t.x), wy = SplineWeights(t.y), wz = SplineWeights(t.z);
  float sum = 0;
  for (int k = 0; k < 4; ++k)
    for (int j = 0; j < 4; ++j) {
      const float* row = &_knots[Place(x - 1, y + j - 1, z + k - 1)];
      sum += wz[size_t(k)] * wy[size_t(j)] * (wx[0] * row[0] + wx[1] * row[1] + wx[2] * row[2] + wx[3] * row[3]);
    }
  return sum;
}

}  // namespace sample
