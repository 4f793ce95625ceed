#include "body/muscles/Muscle.h"

#include "body/surface/Skin.h"

namespace sample {
namespace {

constexpr float FatLayer = 0.45f, CoverLayer = 1.6f;

const Field& Outline() {
  static const Field outline = Skin().Cached(0.4f);
  return outline;
}

Vec SkinNormal(Vec p) {
  const Vec out = Slope(Outline(), p, 0.2f);
  const float l = glm::length(out);
  return l > 1e-5f ? out / l : Vec(0, 0, 1);
}

Vec AtLeastBelow(Vec at, float depth) { return Outline()(at) > -depth ? Below(at, depth) : at; }

Field BelowSkin(const Field& muscle) { return muscle.Keep(Outline().Grown(-0.14f), 0.1f); }

}  // namespace

Vec Below(Vec at, float depth) { return Onto(Outline(), at, -depth); }

Field Belly(const std::vector<Knot>& knots, Lie lie) {
  std::vector<Station> stations;
  for (size_t i = 0; i < knots.size(); ++i) {
    const Knot& k = knots[i];
    const float depth = k.depth > 0 ? k.depth : k.width * 0.8f;
    const bool end = i == 0 || i + 1 == knots.size();
    stations.push_back({lie == Lie::Under && !end ? Below(k.at, depth + FatLayer) : AtLeastBelow(k.at, depth + (lie == Lie::Covered ? CoverLayer : FatLayer)), k.width, depth});
  }
  // The side that the way runs along least; from there every station is turned until its breadth lies along the skin.
  const Vec way = glm::abs(stations.back().at - stations.front().at);
  const Vec side = way.x <= way.y && way.x <= way.z ? Vec(1, 0, 0) : way.z <= way.y ? Vec(0, 0, 1) : Vec(0, 1, 0);
  float last = 0;
  for (size_t i = 0; i < stations.size(); ++i) {
    const Vec run = glm::normalize(stations[std::min(i + 1, stations.size() - 1)].at - stations[i == 0 ? 0 : i - 1].at);
    const Vec breadth = glm::cross(SkinNormal(stations[i].at), run);
    const Vec across = glm::normalize(side - run * glm::dot(side, run)), third = glm::cross(run, across);
    float turn = glm::degrees(std::atan2(glm::dot(breadth, third), glm::dot(breadth, across)));
    while (turn - last > 90) turn -= 180;
    while (turn - last < -90) turn += 180;
    stations[i].turn = last = turn;
  }
  return BelowSkin(Sweep(stations, {.side = side}));
}

Field Broad(std::vector<std::vector<Vec>> rows, float thickness, float below) {
  for (auto& row : rows)
    for (Vec& p : row) p = below >= 0 ? Below(p, below) : AtLeastBelow(p, thickness * 0.5f + FatLayer);
  return BelowSkin(Sheet(rows, {.thickness = thickness, .edge = 0.45f}));
}

Field Ring(Vec centre, Vec2 inner, Vec2 outer, float thickness, float below) {
  std::vector<std::vector<Vec>> rows(3);
  constexpr int Points = 12;
  for (int r = 0; r < 3; ++r)
    for (int i = 0; i <= Points; ++i) {
      const float a = float(i) * 6.2831853f / Points;
      const Vec2 radius = glm::mix(inner, outer, float(r) * 0.5f);
      rows[size_t(r)].push_back(Below(centre + Vec(radius.x * std::cos(a), radius.y * std::sin(a), 0), below));
    }
  return Sheet(rows, {.thickness = thickness, .profile = [](float, float across) { return Mix(0.5f, 1, 1 - std::pow(2 * across - 1, 4.f)); }});
}

Field RayTendons(std::vector<Vec> (*joints)(int ray), Vec from, size_t lastJoint, Vec lift, float radius) {
  std::vector<Field> all;
  for (int ray = 2; ray <= 5; ++ray) {
    const auto j = joints(ray);
    std::vector<Vec> way{from, glm::mix(j[0], j[1], 0.35f) + lift * 1.15f, glm::mix(j[0], j[1], 0.8f) + lift * 1.1f, j[1] + lift * 1.05f};
    for (size_t i = 2; i <= lastJoint; ++i) way.push_back(glm::mix(j[i - 1], j[i], i == lastJoint ? 0.25f : 1.f) + lift * 0.62f);
    all.push_back(Tube(way, radius, radius * 0.8f));
  }
  return JoinAll(all, 0.08f);
}

Painter LongMusclePainter(std::function<float(Vec)> reached) {
  return [flesh = MusclePainter(0.04f, 0), sinew = PainterFor("tendon"), reached = std::move(reached)](Vec p, Vec n, const FieldNode& body) {
    const float tendon = Smooth(-1.5f, 1.5f, reached(p) + 0.8f * Clouds(p / 0.7f, 2, 12));
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, tendon), Mix(a.height, b.height, tendon)};
  };
}

Shape& AddMuscle(ShapeList& list, const std::string& id, size_t triangles, std::function<Field()> model, float firstTendon, float lastTendon) {
  return list.Add(id, triangles, std::move(model)).Painted(MusclePainter(firstTendon, lastTendon));
}

}  // namespace sample
