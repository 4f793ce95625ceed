/*
 * Grows a pattern of folds on a surface and answers how far a place is from the nearest furrow.
 * The constructor samples the surface into points, with fixed states near given furrows and random
 * ones elsewhere. Fold lets these settle into bands and turns them into signed distances, which
 * the constructor then spreads over a lattice. The call operator just reads that lattice.
 */
#include "body/brain/Folds.h"

#include <random>

#include "sculpt/Surface.h"

namespace sample {
namespace {

constexpr float Lattice = 0.11f;

struct Point {
  Vec at, normal;
  bool known;          // beside a given furrow
  float state;         // -1 or 1: furrows run between the two
  float bias;          // keeps the folds from running in parallel for long
  float distance = 0;  // from the nearest furrow, with the sign of the state
};

// Calls `found(j)` for the points near each one.
class Neighbours {
public:
  // Cells are as wide as the reach, so the 27 around a point hold all others within it. They also
  // hold farther ones and the point itself, which the caller has to expect.
  Neighbours(const std::vector<Point>& points, float reach) : _points(points), _reach(reach) {
    for (size_t i = 0; i < points.size(); ++i) _cells[Key(points[i].at, 0, 0, 0)].push_back(uint32_t(i));
  }
  template <class F>
  void Of(size_t i, F found) const {
    for (int k = 0; k < 27; ++k) {
      const auto cell = _cells.find(Key(_points[i].at, k % 3 - 1, k / 3 % 3 - 1, k / 9 - 1));
      if (cell == _cells.end()) continue;
      for (uint32_t j : cell->second) found(j);
    }
  }

private:
  // Rounding down keeps cells apart on both sides of zero. Keys stay distinct while y and z each
  // span fewer than 4096 cells.
  long Key(Vec p, int x, int y, int z) const { return ((long(std::floor(p.x / _reach)) + x) * 4096 + long(std::floor(p.y / _reach)) + y) * 4096 + long(std::floor(p.z / _reach)) + z; }
  const std::vector<Point>& _points;
  float _reach;
  std::unordered_map<long, std::vector<uint32_t>> _cells;
};

// Each place follows its near surroundings and shuns those one fold away: out of noise, winding bands settle.
void Fold(std::vector<Point>& points, float width) {
  const float inner = width * 0.54f, outer = width, reach = width * 2.1f;
  struct Link {
    uint32_t to;
    float weight, distance;
  };
  std::vector<std::vector<Link>> links(points.size());
  const Neighbours neighbours(points, 1.25f * reach);
  // Most ridges run from front to back; they are narrower in one place than in the other.
  constexpr float Longer = 0.74f;
  std::vector<Vec> along;
  std::vector<float> finer;
  for (const Point& p : points) {
    const Vec aside = p.at / (5 * width), way = glm::cross(Vec(1, 0, 0), p.normal) + Vec(0, -0.1f, 0.5f) + 1.1f * Vec(Noise(aside, 32), Noise(aside, 33), Noise(aside, 34));
    const Vec level = way - p.normal * glm::dot(way, p.normal);
    // The lower limit avoids a division by zero; where the direction nearly follows the normal,
    // the vector stays short and stretches less.
    along.push_back(level / std::max(glm::length(level), 0.4f));
    finer.push_back(1 + 0.7f * Noise(p.at / (5 * width), 31));
  }
  for (size_t i = 0; i < points.size(); ++i)
    neighbours.Of(i, [&](uint32_t j) {
      const Vec to = points[j].at - points[i].at;
      // A step along the ridge counts 0.74 of its length and one across it counts in full, so
      // bands grow longer that way.
      const float lengthwise = glm::dot(to, along[i]), d = std::sqrt(std::max(glm::dot(to, to) - (1 - Longer * Longer) * lengthwise * lengthwise, 0.f)) * finer[i];
      // Surfaces that face away from each other, as on two sides of a thin part, don't influence
      // each other.
      if (d > reach || glm::dot(points[i].normal, points[j].normal) < -0.2f) return;
      // The difference of two bell curves is positive up to about one width and negative beyond. A
      // point links to itself too, so the sums below never divide by zero.
      links[i].push_back({j, std::exp(-d * d / (2 * inner * inner)) / (inner * inner) - std::exp(-d * d / (2 * outer * outer)) / (outer * outer), glm::length(to)});
    });
  // New states are gathered apart, so that a round reads just those of the round before.
  std::vector<float> next(points.size());
  for (int round = 0; round < 26; ++round) {
    for (size_t i = 0; i < points.size(); ++i) {
      float sum = 0, size = 0;
      for (const Link& l : links[i]) sum += l.weight * points[l.to].state, size += std::abs(l.weight);
      next[i] = points[i].known ? points[i].state : std::clamp(5 * sum / size + 0.5f * points[i].bias, -1.f, 1.f);
    }
    for (size_t i = 0; i < points.size(); ++i) points[i].state = next[i];
  }
  // Distances that change their sign at the furrows can be smoothed without filling these.
  for (size_t i = 0; i < points.size(); ++i) {
    float least = width;
    for (const Link& l : links[i])
      if (points[l.to].state * points[i].state < 0) least = std::min(least, l.distance);
    // Half of a signed distance: the sign tells the side of the furrow, and the width caps the
    // amount.
    next[i] = points[i].state > 0 ? least : -least;
  }
  for (size_t i = 0; i < points.size(); ++i) {
    float sum = 0, size = 0;
    for (const Link& l : links[i]) {
      const float weight = std::max(0.4f * width - l.distance, 0.f);
      sum += weight * next[l.to], size += weight;
    }
    points[i].distance = sum / size;
  }
}

}  // namespace

Folds::Folds(const Field& smooth, float width, const std::function<float(Vec)>& furrow) {
  const float spacing = width * 0.34f;
  const Surface surface(smooth, spacing);
  const Mesh& mesh = surface.Triangles();
  // The fixed seed gives the same folds for the same input.
  std::minstd_rand random(11);
  std::vector<Point> points;
  for (size_t i = 0; i < mesh.positions.size(); ++i) {
    const Vec at = mesh.positions[i];
    const float side = furrow(at);
    // Points on both sides of a given furrow get opposite states that Fold never changes, which
    // holds the furrow in place.
    const bool known = std::abs(side) < 0.25f * width;
    points.push_back({at, mesh.normals[i], known, known ? side > 0 ? 1.f : -1.f : float(random() % 2000) * 0.001f - 1, Noise(at / width, 3)});
    _box.Add(at);
  }
  Fold(points, width);
  _half = width * 0.62f;

  // The margin of 4 steps exceeds the reach of 3 below, so no index leaves the lattice.
  _box = _box.Grown(4 * Lattice);
  for (int k = 0; k < 3; ++k) _size[k] = int(_box.Size()[k] / Lattice) + 2;
  // The index one layer past the end equals the number of lattice places.
  _distances.assign(Index(0, 0, _size[2]), 0);
  std::vector<float> weights(_distances.size());
  constexpr int Reach = 3;
  for (const Point& p : points) {
    const Vec q = (p.at - _box.low) / Lattice;
    for (int z = int(q.z) - Reach + 1; z <= int(q.z) + Reach; ++z)
      for (int y = int(q.y) - Reach + 1; y <= int(q.y) + Reach; ++y)
        for (int x = int(q.x) - Reach + 1; x <= int(q.x) + Reach; ++x) {
          const Vec d = Vec(float(x), float(y), float(z)) - q;
          const float near = std::max(1 - glm::dot(d, d) / float(Reach * Reach), 0.f);
          _distances[Index(x, y, z)] += near * near * near * p.distance, weights[Index(x, y, z)] += near * near * near;
        }
  }
  // Places that no point reaches count as far from a furrow.
  for (size_t i = 0; i < _distances.size(); ++i) _distances[i] = weights[i] > 1e-6f ? _distances[i] / weights[i] : _half;
}

float Folds::operator()(Vec p) const {
  // Stops just short of the last place, since its next neighbour is read as well; outside the box
  // the value at the edge holds.
  const Vec q = glm::clamp((p - _box.low) / Lattice, Vec(0), Vec(float(_size[0]) - 1.01f, float(_size[1]) - 1.01f, float(_size[2]) - 1.01f));
  const int x = int(q.x), y = int(q.y), z = int(q.z);
  const Vec f = q - Vec(float(x), float(y), float(z));
  const auto row = [&](int j, int k) { return Mix(_distances[Index(x, y + j, z + k)], _distances[Index(x + 1, y + j, z + k)], f.x); };
  const float distance = Mix(Mix(row(0, 0), row(1, 0), f.y), Mix(row(0, 1), row(1, 1), f.y), f.z);
  // The sign is dropped after the mixing: halfway between 0.1 and -0.1 this gives 0, where mixing
  // amounts would give 0.1 and fill the furrow.
  return std::min(std::abs(distance), _half);
}

}  // namespace sample
