#include "body/muscles/FlatEnd.h"

#include <algorithm>
#include <cmath>
#include <mutex>

#include "body/joints/Band.h"
#include "body/muscles/Arrangement.h"

namespace sample {

Field FlatEnd(const Field& bed, std::vector<std::vector<Vec>> rows, float thickness, float clinging) {
  constexpr float Step = 0.5f, Least = 0.35f, Sunk = 1.4f * Least;  // of its thickness where it ends, just below the bone's surface
  constexpr float Begins = 1.2f;                                    // over so many centimetres it comes out of the tendon
  const float half = 0.5f * thickness, thinning = 0.7f * clinging;
  for (std::vector<Vec>& row : rows) row.back() = Onto(bed, row.back(), -Sunk * half);
  rows = Finer(rows, Step);
  float longest = 0;
  for (std::vector<Vec>& row : rows) {
    float left = 0;
    for (size_t i = row.size(); i-- > 0;) {
      if (i + 1 < row.size()) left += glm::distance(row[i], row[i + 1]);
      const float above = half * Mix(-Sunk * Least, 1, Smooth(0, thinning, left)), away = bed(row[i]), clings = Smooth(clinging + 1.5f, clinging, left);
      if (const float wanted = std::max(Mix(away, above, clings), above); std::abs(wanted - away) > 0.01f) row[i] = Onto(bed, row[i], wanted);
    }
    longest = std::max(longest, left);
  }
  // Round sides, and no edge at its end.
  const auto share = [=](float along, float across) {
    const float round = std::sqrt(std::max(1 - std::pow(2 * across - 1, 2.f), 0.f));
    return Mix(0.45f, 1, round) * Mix(Least, 1, std::min(Smooth(0, thinning, (1 - along) * longest), Smooth(0, Begins, along * longest)));
  };
  return Sheet(rows, {.thickness = thickness, .profile = share});
}

std::vector<std::vector<Vec>> Spreading(const std::vector<Spread>& places) {
  constexpr int Rows = 5;
  std::vector<std::vector<Vec>> rows(Rows);
  for (int r = 0; r < Rows; ++r)
    for (const Spread& place : places) rows[size_t(r)].push_back(place.at + place.aside * (2 * float(r) / (Rows - 1) - 1));
  return rows;
}

Shape& AddWithFlatEnd(ShapeList& list, const std::string& id, size_t triangles, std::function<Flesh()> model, std::function<Field()> end, float blend) {
  AddToArrangement(id, [=] {
    Flesh flesh = model();
    flesh.Strands().back()->endsAsMeant = true;
    return flesh.Join(Flesh(end()), blend);
  });
  return list.Add(id, triangles, [=] { return Arranged(id).Join(end(), blend); }).Single();
}

Painter EndingOnBone(Painter own, std::function<Field()> end, float length) {
  return RunningOut(std::move(own), length, [=](Vec p) {
    const Grain grain = end().Node()->GrainAt({std::abs(p.x), p.y, p.z});
    return (1 - grain.along) * grain.length;
  });
}

}  // namespace sample
