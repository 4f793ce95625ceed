#include "body/muscles/Landing.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "sculpt/Ways.h"

namespace sample {

Way WayOf(Strand& strand) {
  Way way;
  for (Station& station : strand.stations) way.push_back(&station.at);
  return way;
}

Way WayOf(std::vector<Vec>& row) {
  Way way;
  for (Vec& at : row) way.push_back(&at);
  return way;
}

Vec BreadthOf(const Strand& strand, size_t i) {
  const Vec run = glm::normalize(strand.stations[i + 1].at - strand.stations[i - 1].at), side = glm::normalize(strand.side - run * glm::dot(strand.side, run));
  const float turn = glm::radians(strand.stations[i].turn);
  return side * std::cos(turn) + glm::cross(run, side) * std::sin(turn);
}

namespace {

// Moves an end, and no more of what follows than a gentle bend needs: a tendon stays in its groove.
void MoveEnd(const Way& way, bool last, Vec to) {
  constexpr float Steepest = 0.4f;
  const Vec by = to - *(last ? way.back() : way.front());
  const float followed = glm::length(by) / Steepest;
  if (followed < 1e-3f) return;
  std::vector<float> away(way.size(), 0);  // from the end
  for (size_t i = 1; i < way.size(); ++i) {
    const size_t at = last ? way.size() - 1 - i : i, before = last ? at + 1 : at - 1;
    away[at] = away[before] + glm::distance(*way[at], *way[before]);
  }
  for (size_t i = 0; i < way.size(); ++i) *way[i] += by * Smooth(followed, 0, away[i]);
}

// Where a strand begins or ends in another one, as tendons do in their belly: the place there. Strands that end side by
// side have none.
std::optional<Vec> JointOf(const std::vector<Strand*>& strands, const Strand* strand, bool last) {
  constexpr float Beside = 0.7f, TipLength = 1.2f;
  const Vec end = last ? strand->stations.back().at : strand->stations.front().at;
  for (const Strand* other : strands) {
    if (other == strand) continue;
    std::vector<Vec> way;
    for (const Station& station : other->stations) way.push_back(station.at);
    const float tip = std::min(TipLength / glm::distance(way.front(), way.back()), 0.12f);
    float nearest = 0;
    for (float t = 0; t <= 1; t += 0.02f)
      if (glm::distance(CurveAt(way, t), end) < glm::distance(CurveAt(way, nearest), end)) nearest = t;
    if (glm::distance(CurveAt(way, nearest), end) > Beside) continue;
    if (nearest > tip && nearest < 1 - tip) return CurveAt(way, nearest);
    if (last && nearest <= tip) return end;  // the other one comes to meet it
    if (!last && nearest >= 1 - tip) return CurveAt(way, 1 - tip);
  }
  return {};
}

// A small belly's end lies flat on the bone. Over a line that it meets crosswise it spreads, as far as that goes: beyond it would
// stand off the bone.
void Spread(Strand& strand, bool last, const Grip& grip) {
  constexpr float Thin = 0.2f, Step = 0.1f, Off = 0.25f;
  const size_t count = strand.stations.size();
  Station& end = strand.stations[last ? count - 1 : 0];
  const Station& next = strand.stations[last ? count - 2 : 1];
  const Vec run = glm::normalize(last ? end.at - next.at : next.at - end.at), line = grip.line.back() - grip.line.front();
  const Vec lineAcross = line - run * glm::dot(line, run);
  float widest = 0;
  for (const Station& station : strand.stations) widest = std::max(widest, station.width);
  const float most = std::min(0.45f * glm::length(lineAcross), 1.2f * widest);
  const auto isOn = [&](Vec p) { return glm::distance(grip.NearestTo(p), p) < Off; };
  float half = end.width;
  while (half + Step < most && isOn(end.at + glm::normalize(lineAcross) * (half + Step)) && isOn(end.at - glm::normalize(lineAcross) * (half + Step))) half += Step;
  const bool isPeg = end.width > 0.48f && end.width < 0.55f;  // thinner ones sink into the bone, broader ones lie along it
  const Vec across = half > end.width ? lineAcross : glm::cross(grip.out, run);
  if (half <= end.width && (!isPeg || glm::length(across) < 0.4f)) return;  // or it comes straight out of the bone
  const Vec side = glm::normalize(strand.side - run * glm::dot(strand.side, run));
  float turn = glm::degrees(std::atan2(glm::dot(across, glm::cross(run, side)), glm::dot(across, side)));
  while (turn - next.turn > 90) turn -= 180;
  while (turn - next.turn < -90) turn += 180;
  end.width = half, end.depth = std::min(end.depth > 0 ? end.depth : end.width, Thin), end.turn = turn;
}

bool IsTendon(const Strand& strand) {
  return std::ranges::all_of(strand.stations, [](const Station& station) { return station.width < 0.35f; });
}

void LandStrand(Strand& strand, bool last, const std::vector<Grip>& grips) {
  if (last ? strand.endsAsMeant : strand.beginsAsMeant) return;
  const Vec first = strand.stations.front().at, end = last ? strand.stations.back().at : first;
  const float length = glm::distance(first, strand.stations.back().at);
  float least = 0.35f * length;
  const Grip* nearest = nullptr;
  for (const Grip& grip : grips)
    if (const float away = glm::distance(grip.NearestTo(end), end); grip.isInsertion == last && away < least) least = away, nearest = &grip;
  if (!nearest) return;
  MoveEnd(WayOf(strand), last, nearest->PlaceFor(end, length));
  Spread(strand, last, *nearest);
}

// How far a strand reaches that way from one of its places: a broad one has its edge far from its middle.
float ReachOf(const Strand& strand, size_t i, Vec way) {
  const Station& station = strand.stations[i];
  const Vec run = glm::normalize(strand.stations[i + 1].at - strand.stations[i - 1].at), breadth = BreadthOf(strand, i);
  way = glm::normalize(way - run * glm::dot(way, run) + 1e-5f * breadth);
  const float along = glm::dot(way, breadth), depth = station.depth > 0 ? station.depth : station.width;
  return 1 / std::sqrt(along * along / (station.width * station.width) + (1 - std::min(along * along, 1.f)) / (depth * depth));
}

float AwayFrom(const Strand& strand, Vec p) {
  float least = 1e6f;
  for (size_t i = 0; i + 1 < strand.stations.size(); ++i) {
    const Vec a = strand.stations[i].at, b = strand.stations[i + 1].at;
    least = std::min(least, glm::distance(glm::mix(a, b, ShareAlong(a, b, p)), p));
  }
  return least;
}

// Where it holds on to a long line beside its way, its flesh lies on the bone. Of several heads that does the nearest one.
void LieAlong(Strand& strand, const std::vector<Strand*>& heads, const std::vector<Grip>& grips) {
  constexpr float Long = 4, Beside = 3, Tip = 0.3f, Kept = 0.7f, Nearer = 0.3f;
  const size_t count = strand.stations.size();
  std::vector<Vec> by(count, Vec(0));
  for (size_t i = 1; i + 1 < count; ++i) {
    const Vec at = strand.stations[i].at;
    float lines = 0;
    for (const Grip& grip : grips) {
      const Vec on = grip.NearestTo(at), front = grip.line.front(), back = grip.line.back();
      const float away = glm::distance(at, on), wanted = Kept * ReachOf(strand, i, on - at);
      if (glm::distance(front, back) < Long || std::min(glm::distance(on, front), glm::distance(on, back)) < Tip || away > Beside || away < wanted) continue;
      if (std::ranges::any_of(heads, [&](const Strand* other) { return other != &strand && AwayFrom(*other, on) < away - Nearer; })) continue;
      by[i] += on + glm::normalize(at - on + 0.5f * away * grip.out) * wanted - at;
      lines += 1;
    }
    if (lines > 0) by[i] /= lines;
  }
  for (size_t i = 1; i + 1 < count; ++i) strand.stations[i].at += 0.25f * by[i - 1] + 0.5f * by[i] + 0.25f * by[i + 1];
}

// Takes the rows of broad muscles to the areas beside their ends, of those that are longer than that.
void LandRows(Flesh& flesh, const std::vector<Grip>& grips, float longer) {
  constexpr float Tip = 0.3f, Beyond = 0.8f;
  for (Layer* layer : flesh.Layers())
    for (std::vector<Vec>& row : layer->rows)
      for (const bool last : {false, true}) {
        const Vec end = last ? row.back() : row.front();
        float least = std::clamp(0.12f * glm::distance(row.front(), row.back()), 0.8f, 2.f);
        Vec to = end;
        for (const Grip& grip : grips) {
          const Vec at = grip.NearestTo(end), front = grip.line.front(), back = grip.line.back();
          const bool isBeside = !layer->isHemmed || longer == 0 || std::min(glm::distance(at, front), glm::distance(at, back)) > Tip || glm::distance(at, end) < Beyond;
          if (isBeside && glm::distance(at, end) < least && glm::distance(front, back) >= longer) least = glm::distance(at, end), to = at;
        }
        MoveEnd(WayOf(row), last, to);
      }
}

}  // namespace

void Join(Flesh& flesh) {
  if (!flesh.IsOne()) return;
  const auto strands = flesh.Strands();
  for (Strand* strand : strands)
    for (const bool last : {false, true})
      if (const auto joint = JointOf(strands, strand, last)) MoveEnd(WayOf(*strand), last, *joint);
}

void Land(Flesh& flesh, const std::vector<Grip>& grips) {
  // The places that are led around others. Thin tendons bend more sharply, and short muscles.
  constexpr float Apart = 2.5f, TendonApart = 0.8f, Places = 5;
  const auto apart = [&](const Strand& strand) { return IsTendon(strand) ? TendonApart : std::clamp(glm::distance(strand.stations.front().at, strand.stations.back().at) / Places, TendonApart, Apart); };
  const auto strands = flesh.Strands();
  for (Strand* strand : strands) strand->stations = Finer(strand->stations, apart(*strand));
  for (Strand* strand : strands) {
    for (const bool last : {false, true})
      if (!flesh.IsOne() || !JointOf(strands, strand, last)) LandStrand(*strand, last, grips);
    LieAlong(*strand, strands, grips);
  }
  LandRows(flesh, grips, 0);
  for (Layer* layer : flesh.Layers()) layer->rows = Finer(layer->rows, Apart);
  LandRows(flesh, grips, 4);  // the rows between find their own places on a long border, not on single spines
  Join(flesh);
}

}  // namespace sample
