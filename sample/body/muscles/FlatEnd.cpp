/*
 * Builds the thin ends by which broad tendons pass into bone or fascia, and the tapering room
 * beneath a line where a muscle holds on. Rows of places are made finer, set at chosen heights
 * over a bed, smoothed and set again, and then become a sheet whose outer face dips into the bed
 * at its end. Heights are signed: positive outside the bed, negative within it. AddWithFlatEnd
 * gives such an end to a muscle both in the arrangement and in its shape.
 */
#include "body/muscles/FlatEnd.h"

#include <algorithm>
#include <cmath>

#include "body/joints/Band.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/Holds.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Ways.h"

namespace sample {

Field FlatEnd(const Field& bed, std::vector<std::vector<Vec>> rows, const FlatEndStyle& style) {
  constexpr float Step = 0.5f, Least = 0.35f;  // of its thickness at both ends,
  constexpr float Sunk = 0.12f;                // the last one so deep below the surface
  constexpr float Begins = 0.8f;               // over so many centimetres it comes out of the tendon
  const float half = 0.5f * style.thickness;
  const auto halfAt = [=](float full) { return half * Mix(Least, 1, full); };
  // Height of the sheet's middle, chosen so that the outer face follows the thinning. With a
  // thickness of 0.4 it is 0.2 where the tendon is whole, and -0.12 - 0.07 = -0.19 at the very
  // end, which leaves the outer face 0.12 deep.
  const auto middleAt = [=](float full) { return style.thickness * full - Sunk * (1 - full) - halfAt(full); };
  for (std::vector<Vec>& row : rows)
    for (size_t i = row.size() - style.onBed; i < row.size(); ++i) row[i] = Onto(bed, row[i], i + 1 < row.size() ? half : middleAt(0));
  rows = Finer(rows, Step);
  std::vector<std::vector<float>> lefts;
  float longest = 0;
  for (const std::vector<Vec>& row : rows) {
    std::vector<float>& left = lefts.emplace_back(row.size(), 0.f);
    // The way still to go along the row, summed from its end: three places 0.5 apart get 1, 0.5
    // and 0.
    for (size_t i = row.size() - 1; i-- > 0;) left[i] = left[i + 1] + glm::distance(row[i], row[i + 1]);
    longest = std::max(longest, left[0]);
  }
  // Drawn tight: it bridges what lies beneath, and does not follow each of its edges.
  constexpr int Rounds = 2;
  // Three settings with two smoothings between them: the last pass only sets, so that what
  // smoothing pulled into the bed is lifted out again.
  for (int round = 0; round <= Rounds; ++round) {
    for (size_t r = 0; r < rows.size(); ++r)
      for (size_t i = 0; i < rows[r].size(); ++i) {
        const float left = lefts[r][i], above = middleAt(Smooth(0, style.thinning, left)), away = bed(rows[r][i]);
        // Farther from the end than `thinning`, a place is only pushed outwards; nearer than 0.7
        // of it, it is drawn to its height from either side. With a thinning of 2 this changes
        // between 2 and 1.4 cm.
        const float wanted = std::max(Mix(away, above, Smooth(style.thinning, 0.7f * style.thinning, left)), above);
        if (std::abs(wanted - away) > 0.01f) rows[r][i] = Onto(bed, rows[r][i], wanted);
      }
    if (round == Rounds) break;
    const auto rough = rows;
    for (size_t r = 0; r < rows.size(); ++r)
      for (size_t i = 1; i + 1 < rows[r].size(); ++i) {
        rows[r][i] = 0.5f * rough[r][i] + 0.25f * (rough[r][i - 1] + rough[r][i + 1]);
        // The same index is read in both neighbours, so the rows need equally many places.
        if (r > 0 && r + 1 < rows.size()) rows[r][i] = 0.6f * rows[r][i] + 0.2f * (rough[r - 1][i] + rough[r + 1][i]);
      }
  }
  // `Least` has to be the share that middleAt reckons with, or the outer face would not end at its
  // depth.
  const auto share = [=](float along, float across) {
    const float round = std::sqrt(std::max(1 - std::pow(2 * across - 1, 2.f), 0.f));
    return Mix(0.45f, 1, round) * Mix(Least, 1, std::min(Smooth(0, style.thinning, (1 - along) * longest), Smooth(0, Begins, along * longest)));
  };
  return Sheet(rows, {.thickness = style.thickness, .profile = share});
}

// Levels are meant for the sheet's middle, half a thickness below its outer face: an `above` of
// 0.2 gives 0.135. It takes at least two rows, since `across` divides by the last index.
Field SpreadOver(const Field& bed, std::vector<std::vector<Vec>> rows, float above, float thinning, float sunk) {
  constexpr float Step = 0.6f, Thickness = 0.13f, Border = 0.3f;
  constexpr int Tightened = 12;
  rows = Finer(rows, Step);
  const size_t last = rows.size() - 1;
  std::vector<std::vector<float>> levels;
  for (size_t r = 0; r <= last; ++r) {
    const float across = float(r) / float(last), inwards = Smooth(0, Border, std::min(across, 1 - across));
    std::vector<float>& level = levels.emplace_back();
    for (const Vec at : rows[r]) {
      const float left = glm::distance(at, rows[r].back()), full = inwards * std::min(Smooth(0, thinning, left), Smooth(0, 0.5f * thinning, glm::distance(at, rows[r].front())));
      level.push_back(Mix(-sunk, above, full) - 0.5f * Thickness);
    }
    // Moved only once the whole row is measured, because the distances above go to its first and
    // last places, which move here too.
    for (size_t i = 0; i < level.size(); ++i) rows[r][i] = Onto(bed, rows[r][i], level[i]);
  }
  // Tight over what is hollow, but for its border.
  for (int round = 0; round < Tightened; ++round) {
    const auto before = rows;
    for (size_t r = 1; r < last; ++r)
      for (size_t i = 1; i + 1 < rows[r].size(); ++i) {
        Vec& at = rows[r][i];
        at = 0.4f * before[r][i] + 0.2f * (before[r][i - 1] + before[r][i + 1]) + 0.1f * (before[r - 1][i] + before[r + 1][i]);
        // A place is lifted when it sinks below its level, but never pressed down to it: so the
        // sheet bridges hollows.
        if (bed(at) < levels[r][i]) at = Onto(bed, at, levels[r][i]);
      }
  }
  return Sheet(rows, {.thickness = Thickness, .profile = [](float, float) { return 1.f; }});
}

std::vector<std::vector<Vec>> Spreading(const std::vector<Spread>& places) {
  constexpr int Rows = 5;
  std::vector<std::vector<Vec>> rows(Rows);
  // Five rows at -1, -0.5, 0, 0.5 and 1 times `aside`, each with one place for every Spread.
  for (int r = 0; r < Rows; ++r)
    for (const Spread& place : places) rows[size_t(r)].push_back(place.at + place.aside * (2 * float(r) / (Rows - 1) - 1));
  return rows;
}

Field ThinningTowards(const Field& bone, const std::vector<std::vector<Vec>>& lines, float thickness, float length) {
  constexpr float Sunk = 0.03f, Steepness = 0.7f;  // both distances may grow at once
  const auto room = [=](Vec p) {
    float away = 1e3f;
    for (const std::vector<Vec>& line : lines)
      for (size_t i = 0; i + 1 < line.size(); ++i) {
        const Vec from = p - glm::mix(line[i], line[i + 1], ShareAlong(line[i], line[i + 1], p));
        // Height above the line does not count: there the room stays as narrow as at the line
        // itself.
        away = std::min(away, glm::length(Vec(from.x, std::min(from.y, 0.f), from.z)));
      }
    // Past `length` the room widens by a centimetre for each further one: with thickness 1 and
    // length 1.6, it is 2 high at 2.6. Without any lines `away` stays huge, and nothing is held
    // back.
    return Steepness * (bone(p) - Mix(-Sunk, thickness, Smooth(0, length, away)) - std::max(away - length, 0.f));
  };
  return Formula(room, {Vec(-1e3f), Vec(1e3f)});
}

Field OnNuchalLine(const std::string& muscle, float thickness) {
  constexpr float Lowest = 157, Behind = -3.5f, Length = 1.6f, Middle = 1;
  std::vector<std::vector<Vec>> lines;
  for (const Grip& grip : GripsOf(muscle))
    if (grip.Middle().y > Lowest && grip.Middle().z < Behind) {
      lines.push_back(grip.line);
      for (const Vec end : {grip.line.front(), grip.line.back()})
        if (end.x < Middle) lines.push_back({end, Mirror(end)});  // it goes on to the other side
    }
  return ThinningTowards(WholeSkull(), lines, thickness, Length);
}

Shape& AddWithFlatEnd(ShapeList& list, const std::string& id, size_t triangles, std::function<Flesh()> model, std::function<Field()> end, float blend) {
  AddToArrangement(id, [=] {
    Flesh flesh = model();
    // The flat end makes the attachment, so the last strand must stay where it runs into it. The
    // model has to contain at least one strand.
    flesh.Strands().back()->endsAsMeant = true;
    return flesh.Join(Flesh(end()), blend);
  });
  return list.Add(id, triangles, [=] { return Arranged(id).Join(end(), blend); }).Single();
}

Painter EndingOnBone(Painter own, std::function<Field()> end, float length) {
  return RunningOut(std::move(own), length, [=](Vec p) {
    // The end is looked up on the side where x is positive, so both sides are painted alike. A
    // grain 5 long has 0.5 left at 0.9 of its way.
    const Grain grain = end().Node()->GrainAt({std::abs(p.x), p.y, p.z});
    return (1 - grain.along) * grain.length;
  });
}

}  // namespace sample
