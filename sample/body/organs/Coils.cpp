#include "body/organs/Coils.h"

namespace sample {
namespace {

constexpr float HalfTurn = 3.3f;  // the length of a hairpin bend, in radii: what lies nearer along the way is no other coil

// Two places on coils that lie beside each other.
struct Neighbours {
  size_t a, b;
  float apart;
};

std::vector<Neighbours> BesideEachOther(const std::vector<Vec>& way, float radius) {
  std::vector<Neighbours> all;
  for (size_t a = 0; a < way.size(); ++a)
    for (size_t b = a + 4; b < way.size(); ++b)
      if (const float apart = glm::distance(way[a], way[b]); apart < 2.6f * radius) all.push_back({a, b, std::min(apart, 2 * radius)});
  return all;
}

// Each place belongs to the coil that it is nearest to.
class CoiledNode : public FieldNode {
public:
  struct Piece {
    Vec from, run;
    float start, length;  // along the way
  };
  struct Tube {
    float radius, first, last;  // the part of the way that is shown
    float begins;               // how wide it is where it goes on from what it continues
    Vec firstRun{0}, lastRun{0};  // the way's direction at its ends, the same for the next part
    Hanging root;
    float length = 0;  // of the whole way
  };

  CoiledNode(std::vector<Piece> pieces, const Tube& tube) : _pieces(std::move(pieces)), _tube(tube) {}

  Grain GrainAt(Vec p) const override {
    const Piece* nearest = nullptr;
    Foot at{1e12f, 0};
    for (const Piece& piece : _pieces)
      if (const Foot foot = FootOn(piece, p); IsShown(piece) && foot.square < at.square) nearest = &piece, at = foot;
    if (!nearest) return {};
    const float along = nearest->start + at.share, own = std::sqrt(at.square);
    float other = 1e6f;
    for (const Piece& piece : _pieces) {
      const Foot foot = FootOn(piece, p);
      other = std::min(other, std::sqrt(foot.square) + 1.2f * std::max(HalfTurn * _tube.radius - std::abs(piece.start + foot.share - along), 0.f));
    }
    const Vec foot = nearest->from + nearest->run * at.share, root = _tube.root.to - _tube.root.from;
    const Vec away = foot - _tube.root.from - root * std::clamp(glm::dot(foot - _tube.root.from, root) / glm::dot(root, root), 0.f, 1.f);
    const Vec up = glm::normalize(away - nearest->run * glm::dot(away, nearest->run)), side = glm::cross(nearest->run, up);
    Grain grain;
    grain.along = along / _tube.length, grain.length = _tube.length;
    grain.across = glm::dot(p - foot, side), grain.above = glm::dot(p - foot, up);
    grain.toRoot = 0.5f * (other - own);
    return grain;
  }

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
    if (beyond > 0) return std::max(std::sqrt(std::max(least - beyond * beyond, 0.f)) - RadiusAt(at), beyond - Lap);
    float other = 1e6f, hidden = 1e12f;
    for (const Piece& piece : _pieces) {
      const Foot foot = FootOn(piece, p);
      if (foot.square < hidden && !IsShown(piece)) hidden = foot.square;
      if (foot.square < other * other) other = std::min(other, std::sqrt(foot.square) + 1.2f * std::max(HalfTurn * _tube.radius - std::abs(piece.start + foot.share - at), 0.f));
    }
    return std::max({own - RadiusAt(at), (own - other) * 0.5f + Seam, own - std::sqrt(hidden) - Lap});
  }

  Box Bounds() const override {
    Box box;
    for (const Piece& piece : _pieces)
      if (IsShown(piece)) box.Add(piece.from), box.Add(piece.from + piece.run * piece.length);
    return box.Grown(std::max(_tube.radius, _tube.begins));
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
  static constexpr float Lap = 0.08f;    // of the next part, so that no gap is seen between them

  static constexpr float Wide = 1, Narrow = 4;  // how far from its beginning it is as wide as that, and as narrow as all the rest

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
  float RadiusAt(float along) const { return Mix(_tube.begins, _tube.radius, Smooth(Wide, Narrow, along)); }
  bool IsShown(const Piece& piece) const { return piece.start >= _tube.first - 1e-4f && piece.start + piece.length <= _tube.last + 1e-4f; }

  std::vector<Piece> _pieces;
  Tube _tube;
};

constexpr size_t Parts = 2;  // of each step along the way, for round bends

std::vector<Vec> Rounded(const std::vector<Vec>& way) {
  std::vector<Vec> fine;
  for (size_t i = 0; i + 1 < way.size(); ++i) {
    const Vec before = way[i > 0 ? i - 1 : 0], after = way[std::min(i + 2, way.size() - 1)];
    for (size_t part = 0; part < Parts; ++part) fine.push_back(Spline(before, way[i], way[i + 1], after, float(part) / Parts));
  }
  fine.push_back(way.back());
  return fine;
}

}  // namespace

std::vector<Station> CoilLine(const std::vector<Vec>& way, size_t first, size_t last, float radius) {
  const std::vector<Vec> fine = Rounded(way);
  std::vector<Station> line;
  for (size_t i = first * Parts; i <= last * Parts; ++i) line.push_back({fine[i], radius});
  return line;
}

std::vector<Vec> FittedCoils(const Field& room, std::vector<Vec> way, float radius) {
  constexpr int Rounds = 40;
  constexpr float Snug = 0.8f, Back = 0.1f;  // the share of its way that a place goes back in each round
  const std::vector<Neighbours> neighbours = BesideEachOther(way, radius);
  std::vector<Vec> by(way.size(), Vec(0));
  for (int round = 0; round < Rounds; ++round) {
    for (size_t i = 0; i < way.size(); ++i)
      if (const float out = room(way[i] + by[i]) + Snug * radius; out > 0) by[i] -= Slope(room, way[i] + by[i], 0.3f) * 0.5f * std::min(out, 0.5f);
    for (const auto& [a, b, apart] : neighbours) {
      const Vec between = way[b] + by[b] - way[a] - by[a];
      const float now = std::max(glm::length(between), 0.01f);
      if (now >= apart) continue;
      const Vec move = between * (0.25f * (apart - now) / now);
      by[a] -= move, by[b] += move;
    }
    const std::vector<Vec> rough = by;
    for (size_t i = 1; i + 1 < by.size(); ++i) by[i] = (1 - Back) * (0.5f * rough[i] + 0.25f * (rough[i - 1] + rough[i + 1]));
    by.front() = by.back() = Vec(0);
  }
  for (size_t i = 0; i < way.size(); ++i) way[i] += by[i];
  return way;
}

Field CoiledTube(const std::vector<Vec>& way, size_t first, size_t last, float radius, float begins, const Hanging& root) {
  const std::vector<Vec> fine = Rounded(way);
  std::vector<CoiledNode::Piece> pieces;
  const auto direction = [&](size_t point) { return glm::normalize(fine[std::min(point + 1, fine.size() - 1)] - fine[std::max<size_t>(point, 1) - 1]); };
  CoiledNode::Tube tube{radius, 0, 0, begins, direction(first * Parts), direction(last * Parts), root};
  float length = 0;
  for (size_t i = 0; i + 1 < fine.size(); ++i) {
    const Vec run = fine[i + 1] - fine[i];
    const float step = std::max(glm::length(run), 1e-4f);
    if (i == first * Parts) tube.first = length;
    pieces.push_back({fine[i], run / step, length, step});
    length += step;
    if (i + 1 == last * Parts) tube.last = length;
  }
  tube.length = length;
  return Field(std::make_shared<CoiledNode>(std::move(pieces), tube));
}

}  // namespace sample
