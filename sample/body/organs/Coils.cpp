#include "body/organs/Coils.h"

#include <random>

namespace sample {
namespace {

constexpr float HalfTurn = 3.3f;  // the length of a hairpin bend, in radii: what lies nearer along the way is no other coil

class Growth {
public:
  Growth(const std::vector<Vec>& start, const Field& room, const Coils& coils) : _room(room), _radius(coils.radius), _step(0.84f * coils.radius) {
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
      const float out = _room(_way[i]) + _radius;
      if (out <= 0) continue;
      const Vec slope = Slope(_room, _way[i], 0.2f);
      _way[i] -= slope * (std::min(out, 0.8f) * 0.9f / std::max(glm::dot(slope, slope), 0.15f));
    }
  }

  std::vector<Vec> _way;
  const Field& _room;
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
