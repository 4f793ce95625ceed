#include "body/organs/Coils.h"

#include <random>

namespace sample {
namespace {

constexpr float HalfTurn = 3.3f;  // the length of a hairpin bend, in radii: what lies nearer along the way is no other coil

// How far it is to the nearest place where the middle of the tube may lie. A pocket too narrow for it belongs to the wall, and every place
// knows the way out.
class WayIn {
public:
  WayIn(const Field& room, float radius) : _low(room.Node()->Bounds().low) {
    const Vec size = room.Node()->Bounds().Size() / Cell;
    _x = int(size.x) + 2, _y = int(size.y) + 2, _z = int(size.z) + 2;
    _distance.resize(size_t(_x * _y * _z));
    for (int z = 0; z < _z; ++z)
      for (int y = 0; y < _y; ++y)
        for (int x = 0; x < _x; ++x) Of(x, y, z) = room(_low + Vec(float(x), float(y), float(z)) * Cell) < -Snug * radius ? 0.f : Far;
    for (int round = 0; round < 4; ++round) Sweep(round % 2 == 0);
  }

  float operator()(Vec p) const {
    const Vec q = glm::clamp((p - _low) / Cell, Vec(0), Vec(float(_x), float(_y), float(_z)) - 1.01f), t = q - glm::floor(q);
    const int x = int(q.x), y = int(q.y), z = int(q.z);
    const auto row = [&](int j, int k) { return Mix(Of(x, j, k), Of(x + 1, j, k), t.x); };
    return Mix(Mix(row(y, z), row(y + 1, z), t.y), Mix(row(y, z + 1), row(y + 1, z + 1), t.y), t.z);
  }

private:
  static constexpr float Cell = 0.33f, Far = 100, Snug = 0.85f;

  float& Of(int x, int y, int z) { return _distance[size_t((z * _y + y) * _x + x)]; }
  float Of(int x, int y, int z) const { return _distance[size_t((z * _y + y) * _x + x)]; }

  // Hands the distances on from each place to the next ones, from one corner to the other or back.
  void Sweep(bool isUpwards) {
    const int step = isUpwards ? 1 : -1;
    for (int k = 1; k + 1 < _z; ++k)
      for (int j = 1; j + 1 < _y; ++j)
        for (int i = 1; i + 1 < _x; ++i) {
          const int x = isUpwards ? i : _x - 1 - i, y = isUpwards ? j : _y - 1 - j, z = isUpwards ? k : _z - 1 - k;
          float& own = Of(x, y, z);
          for (int n = 0; n < 13; ++n) {  // the half of the 26 neighbours that were there before
            const Vec to(float(n % 3 - 1), float(n / 3 % 3 - 1), float(n / 9 - 1));
            own = std::min(own, Of(x + step * int(to.x), y + step * int(to.y), z + step * int(to.z)) + Cell * glm::length(to));
          }
        }
  }

  Vec _low;
  int _x, _y, _z;
  std::vector<float> _distance;
};

class Growth {
public:
  Growth(const std::vector<Vec>& start, const Field& room, const Coils& coils) : _out(room, coils.radius), _radius(coils.radius), _step(0.84f * coils.radius) {
    float length = 0;
    for (size_t i = 1; i < start.size(); ++i) length += glm::length(start[i] - start[i - 1]);
    const int count = int(length / _step);
    for (int i = 0; i <= count; ++i) _way.push_back(CurveAt(start, float(i) / float(count)));
    for (int i = 0; i < 40; ++i) Settle();
  }

  // A little everywhere, so that the bends grow alike.
  void GrowTo(size_t points) {
    while (_way.size() < points) {
      for (size_t i = 0; i < 1 + _way.size() / 40; ++i) Split(1 + _random() % (_way.size() - 2));
      for (int i = 0; i < 12; ++i) Settle();
    }
    for (int i = 0; i < 1000; ++i) Settle();
  }

  const std::vector<Vec>& Way() const { return _way; }

private:
  void Split(size_t at) { _way.insert(_way.begin() + long(at), (_way[at - 1] + _way[at]) * 0.5f + Vec(0.01f, 0.02f, 0.015f)); }

  void Part(size_t i, size_t j, float distance, float share) {
    const Vec d = _way[j] - _way[i];
    const float l = std::max(glm::length(d), 1e-3f);
    const Vec move = d / l * ((l - distance) * 0.5f * share);
    if (i > 0) _way[i] += move;
    if (j + 1 < _way.size()) _way[j] -= move;
  }
  bool IsNearer(size_t i, size_t j, float distance) const {
    const Vec d = _way[j] - _way[i];
    return glm::dot(d, d) < distance * distance;
  }

  // One step towards room between the coils, bends no tighter than the tube is wide, even distances, and no coil outside.
  void Settle() {
    const size_t count = _way.size(), coil = size_t(HalfTurn * _radius / _step) + 1;
    const float apart = 2 * _radius + 0.04f, bend = 2.1f * _radius;
    for (size_t i = 0; i < count; ++i)
      for (size_t j = i + coil; j < count; ++j)
        if (IsNearer(i, j, apart)) Part(i, j, apart, 0.7f);
    for (size_t over = 4; over >= 2; --over) {
      const float chord = bend * std::sin(std::min(float(over) * _step / bend, 1.5f));
      for (size_t i = 0; i + over < count; ++i)
        if (IsNearer(i, i + over, chord)) Part(i, i + over, chord, 0.5f);
    }
    for (size_t i = 1; i + 1 < count; ++i) _way[i] += ((_way[i - 1] + _way[i + 1]) * 0.5f - _way[i]) * 0.05f;
    for (int round = 0; round < 2; ++round)
      for (size_t i = 0; i + 1 < count; ++i) Part(i, i + 1, _step, 0.9f);
    for (size_t i = 3; i + 3 < count; ++i) {
      const float out = _out(_way[i]);
      if (out <= 0) continue;
      const Vec slope = Slope([this](Vec p) { return _out(p); }, _way[i], 0.3f);
      _way[i] -= slope * (std::min(out, 0.8f) * 0.9f / std::max(glm::dot(slope, slope), 0.15f));
    }
  }

  std::vector<Vec> _way;
  WayIn _out;
  float _radius, _step;
  std::minstd_rand _random{7};
};

// Each place belongs to the coil that it is nearest to.
class CoiledNode : public FieldNode {
public:
  struct Piece {
    Vec from, run;
    float start, length;  // along the way
  };
  struct Tube {
    float radius, first, last;  // the part of the way that is shown
    Vec firstRun{0}, lastRun{0};  // the way's direction at its ends, the same for the next part
  };

  CoiledNode(std::vector<Piece> pieces, const Tube& tube) : _pieces(std::move(pieces)), _tube(tube) {}

  float At(Vec p) const override {
    float least = 1e12f, at = 0, beyond = -1;
    for (const Piece& piece : _pieces) {
      if (!IsShown(piece)) continue;
      const Foot foot = FootOn(piece, p);
      if (foot.square >= least) continue;
      least = foot.square, at = piece.start + foot.share;
      // The ends are cut flat.
      const Vec q = p - piece.from;
      beyond = at <= _tube.first + 1e-4f ? -glm::dot(q, _tube.firstRun) : at >= _tube.last - 1e-4f ? glm::dot(q - piece.run * piece.length, _tube.lastRun) : -1;
    }
    const float own = std::sqrt(least);
    if (beyond > 0) return std::max(std::sqrt(std::max(least - beyond * beyond, 0.f)) - _tube.radius, beyond - Lap);
    float other = 1e6f, hidden = 1e12f;
    for (const Piece& piece : _pieces) {
      const Foot foot = FootOn(piece, p);
      if (foot.square < hidden && !IsShown(piece)) hidden = foot.square;
      if (foot.square < other * other) other = std::min(other, std::sqrt(foot.square) + 1.2f * std::max(HalfTurn * _tube.radius - std::abs(piece.start + foot.share - at), 0.f));
    }
    return std::max({own - _tube.radius, (own - other) * 0.5f + Seam, own - std::sqrt(hidden) - Lap});
  }

  Box Bounds() const override {
    Box box;
    for (const Piece& piece : _pieces)
      if (IsShown(piece)) box.Add(piece.from), box.Add(piece.from + piece.run * piece.length);
    return box.Grown(_tube.radius);
  }

  FieldPtr Near(Vec centre, float radius, float) const override {
    std::vector<float> distances;
    float own = 1e6f;
    for (const Piece& piece : _pieces) {
      distances.push_back(std::sqrt(FootOn(piece, centre).square));
      if (IsShown(piece)) own = std::min(own, distances.back());
    }
    std::vector<Piece> near;
    for (size_t i = 0; i < _pieces.size(); ++i)
      if (distances[i] < own + 2 * radius + 0.5f) near.push_back(_pieces[i]);
    return near.size() < _pieces.size() ? std::make_shared<CoiledNode>(std::move(near), _tube) : nullptr;
  }

  float Thinnest() const override { return 2 * _tube.radius; }

private:
  static constexpr float Seam = 0.02f;  // between coils
  static constexpr float Lap = 0.04f;    // of the next part, so that no gap is seen between them

  // The place on a piece that is nearest to a point.
  struct Foot {
    float square;  // of the distance
    float share;   // how far along the piece it lies
  };
  static Foot FootOn(const Piece& piece, Vec p) {
    const Vec q = p - piece.from;
    const float share = std::clamp(glm::dot(q, piece.run), 0.f, piece.length);
    const Vec away = q - piece.run * share;
    return {glm::dot(away, away), share};
  }
  bool IsShown(const Piece& piece) const { return piece.start >= _tube.first - 1e-4f && piece.start + piece.length <= _tube.last + 1e-4f; }

  std::vector<Piece> _pieces;
  Tube _tube;
};

}  // namespace

std::vector<Vec> Coiled(const std::vector<Vec>& start, const Field& room, const Coils& coils) {
  Growth growth(start, room, coils);
  growth.GrowTo(coils.points);
  return growth.Way();
}

Field CoiledTube(const std::vector<Vec>& way, size_t first, size_t last, float radius) {
  constexpr size_t Parts = 2;  // for round bends
  std::vector<Vec> fine;
  for (size_t i = 0; i + 1 < way.size(); ++i) {
    const Vec before = way[i > 0 ? i - 1 : 0], after = way[std::min(i + 2, way.size() - 1)], a = way[i], b = way[i + 1];
    for (size_t part = 0; part < Parts; ++part) {
      const float t = float(part) / Parts;
      fine.push_back(a + 0.5f * t * (b - before + t * (2.f * before - 5.f * a + 4.f * b - after + t * (3.f * (a - b) + after - before))));
    }
  }
  fine.push_back(way.back());
  std::vector<CoiledNode::Piece> pieces;
  const auto direction = [&](size_t point) { return glm::normalize(fine[std::min(point + 1, fine.size() - 1)] - fine[std::max<size_t>(point, 1) - 1]); };
  CoiledNode::Tube tube{radius, 0, 0, direction(first * Parts), direction(last * Parts)};
  float length = 0;
  for (size_t i = 0; i + 1 < fine.size(); ++i) {
    const Vec run = fine[i + 1] - fine[i];
    const float step = std::max(glm::length(run), 1e-4f);
    if (i == first * Parts) tube.first = length;
    pieces.push_back({fine[i], run / step, length, step});
    length += step;
    if (i + 1 == last * Parts) tube.last = length;
  }
  return Field(std::make_shared<CoiledNode>(std::move(pieces), tube));
}

}  // namespace sample
