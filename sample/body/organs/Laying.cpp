/*
 * Lays lines over bodies or fits them into a room, and turns them into tubes. Lines laid over
 * bodies are sampled anew, lifted clear and then evened out; lines in a room are pushed inwards in
 * rounds, and what is still too wide there is narrowed. The last functions smooth a bare line or
 * hand one to a shape list.
 */
#include "body/organs/Laying.h"

namespace sample {
namespace {

constexpr float Step = 0.5f, Highest = 6;

float Lift(const std::vector<Field>& bodies, Vec from, Vec up, float radius) {
  // What leaves one of them may come into another that it had passed.
  const auto missing = [&](float lift) {
    float most = 0;
    for (const Field& body : bodies) most = std::max(most, radius - body(from + up * lift));
    return most;
  };
  float lift = 0;
  // Goes up by less than what is missing, so as not to overshoot, but by at least 0.02, or the
  // steps would shrink without end. On a flat body with radius 0.5 the lift goes 0, 0.4, 0.48,
  // 0.5.
  for (float more = missing(0); more > 0 && lift < Highest; more = missing(lift)) lift += std::max(0.8f * more, 0.02f);
  return lift;
}

}  // namespace

std::vector<Vec> LaidOver(const std::vector<Field>& bodies, const std::vector<Vec>& way, Vec up, float radius) {
  float length = 0;
  for (size_t i = 1; i < way.size(); ++i) length += glm::length(way[i] - way[i - 1]);
  const size_t last = size_t(length / Step) + 2;
  std::vector<Vec> out;
  std::vector<float> lifts;
  for (size_t i = 0; i <= last; ++i) {
    out.push_back(CurveAt(way, float(i) / float(last)));
    lifts.push_back(i == 0 ? 0 : Lift(bodies, out.back(), glm::normalize(up), radius));
  }
  // Only raises, so no place sinks back into a body: lifts of 1, 0, 1 become 1, 1, 1. The first
  // place keeps its lift of 0.
  for (int round = 0; round < 6; ++round)
    for (size_t i = 1; i < last; ++i) lifts[i] = std::max(lifts[i], 0.5f * (lifts[i - 1] + lifts[i + 1]));
  for (size_t i = 0; i <= last; ++i) out[i] += glm::normalize(up) * lifts[i];
  return out;
}

std::vector<Station> FittedInto(const Field& room, std::vector<Station> way) {
  constexpr int Rounds = 60;
  constexpr size_t End = 4;
  constexpr float Narrowest = 0.72f, Snug = 0.92f;
  for (Station& s : way)
    if (s.depth == 0) s.depth = s.width;
  std::vector<Vec> by(way.size(), Vec(0));
  for (int round = 0; round < Rounds; ++round) {
    // The last `End` stations are not pushed themselves; only smoothing moves them, and the very
    // last stays. Adding on the left avoids unsigned wrap-around for short ways.
    for (size_t i = 0; i + End < way.size(); ++i) {
      const Vec at = way[i].at + by[i], slope = Slope(room, at, 0.25f);
      const float out = room(at) + Snug * std::min(way[i].width, way[i].depth);
      if (out > 0) by[i] -= slope * (0.5f * std::min(out, 0.5f) / std::max(glm::dot(slope, slope), 0.2f));
    }
    const std::vector<Vec> rough = by;
    // Evens out the shifts and not the places, so the way keeps its own bends.
    for (size_t i = 1; i + 1 < by.size(); ++i) by[i] = 0.5f * rough[i] + 0.25f * (rough[i - 1] + rough[i + 1]);
  }
  std::vector<float> shares(way.size(), 1);
  for (size_t i = 0; i < way.size(); ++i) {
    way[i].at += by[i];
    // A station of width 1 whose middle lies 0.8 inside gets 0.8; between neighbours of 1 that
    // becomes 0.9 below.
    if (i + End < way.size()) shares[i] = std::clamp(-room(way[i].at) / std::min(way[i].width, way[i].depth), Narrowest, 1.f);
  }
  for (size_t i = 0; i < way.size(); ++i) {
    const float share = (shares[std::max<size_t>(i, 1) - 1] + 2 * shares[i] + shares[std::min(i + 1, way.size() - 1)]) / 4;
    way[i].width *= share, way[i].depth *= share;
  }
  return way;
}

std::vector<Vec> Eased(const std::vector<Vec>& way) {
  constexpr float Close = 0.4f;
  constexpr int Rounds = 6;
  std::vector<Station> stations;
  // The width is a mere filler for `Finer` and is dropped again.
  for (const Vec at : way) stations.push_back({at, 1});
  std::vector<Vec> eased;
  for (const Station& station : Finer(stations, Close)) eased.push_back(station.at);
  for (int round = 0; round < Rounds; ++round) {
    const std::vector<Vec> before = eased;
    for (size_t i = 1; i + 1 < eased.size(); ++i) eased[i] = 0.5f * before[i] + 0.25f * (before[i - 1] + before[i + 1]);
  }
  return eased;
}

Shape& AddDuct(ShapeList& list, const std::string& id, size_t triangles, std::function<std::vector<Station>()> way) {
  constexpr float Close = 0.2f;
  // `way` is called separately for the surface and for the branches, so it must give the same
  // stations each time.
  return list.Add(id, triangles, [way] { return Sweep(way()); }).Branching([way] { return Branches{Finer(way(), Close)}; });
}

Shape& AddDuct(ShapeList& list, const std::string& id, size_t triangles, std::function<std::vector<Vec>()> way, float first, float last) {
  return AddDuct(list, id, triangles, [=] {
    const std::vector<Vec> places = way();
    std::vector<Station> stations;
    // Needs at least two places, as the share divides by their number less one.
    for (size_t i = 0; i < places.size(); ++i) stations.push_back({places[i], Mix(first, last, float(i) / float(places.size() - 1))});
    return stations;
  });
}

}  // namespace sample
