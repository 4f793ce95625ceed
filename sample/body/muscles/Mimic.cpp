/*
 * Builds flat face muscles as sheets, from rows of places, and paints how they run out into each
 * other. Ribbon() lays rows through its knots under the skin and over the bones, takes their ends
 * to the grips, and then lets them cross or dive into another layer before they become a sheet.
 * Ring() does the like around an opening, and Clinging() sinks a net from the skin onto what lies
 * below. The painters work on finished shapes, which they look up by name, so those have to be in
 * the list by then.
 */
#include "body/muscles/Mimic.h"

#include "body/muscles/Arrangement.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// The end of a flat muscle, all its rows together; what follows takes part. Where it holds on along a line, it lies along it.
void TakeToBone(std::vector<std::vector<Vec>>& rows, const Grip& grip, const RibbonStyle& style) {
  constexpr float Farthest = 2.5f, Bend = 1.1f, Long = 0.5f, Root = 0.25f;
  const float thickness = style.thickness;
  // A copy, because the rows move below while distances are still taken along the middle one as it
  // was. Place i of a row moves by the share of place i here, so the rows have to be equally long.
  const std::vector<Vec> middle = rows[rows.size() / 2];
  const auto end = [&](const std::vector<Vec>& row) { return grip.isInsertion ? row.back() : row.front(); };
  const Vec from = end(middle), onto = grip.NearestTo(from), first = end(rows.front()), breadth = end(rows.back()) - first, run = grip.line.back() - grip.line.front();
  if (glm::distance(onto, from) > Farthest) return;
  // A line more than half as long as the end is broad takes the rows side by side along it; to a
  // shorter one they move together. If it runs against the order of the rows it is read backwards,
  // or they would cross.
  const bool isAlong = glm::length(run) > Long * glm::length(breadth), isTurned = glm::dot(run, breadth) < 0;
  for (size_t r = 0; r < rows.size(); ++r) {
    const float across = float(r) / float(rows.size() - 1);
    // Carries on the way of the middle row past its end. The direction is taken from the third
    // place, so a rooted row needs at least three.
    const Vec beyond = style.isRooted ? style.beyond * glm::normalize(from - middle[grip.isInsertion ? middle.size() - 3 : 2]) : Vec(0);  // it covers its area
    const Vec by = (isAlong ? CurveAt(grip.line, isTurned ? 1 - across : across) - end(rows[r]) : onto - from) + beyond + grip.out * 0.15f * thickness;
    for (size_t i = 0; i < rows[r].size(); ++i)
      if (const float share = Smooth(Bend, 0, glm::distance(middle[i], from)); share > 0) {
        rows[r][i] = OnBone(rows[r][i] + share * by, Mix(1, 0.7f, share) * thickness);
        if (style.lifted > 0) rows[r][i] += SkinNormal(rows[r][i]) * style.lifted * Smooth(Root, 2 * Root, glm::distance(middle[i], from));
        // With a thickness of 0.22 the very end sinks by 0.088 + 0.12 = 0.208, and from 0.35 away
        // nothing does. It comes after OnBone(), which would lift it out again.
        if (style.isRooted) rows[r][i] -= SkinNormal(rows[r][i]) * (0.4f * thickness + 0.12f) * Smooth(1.4f * Root, 0, glm::distance(middle[i], from));  // it grows out of the bone, without an edge
      }
  }
}

// Takes what lies over or under a layer into its deeper half, so that nothing of it shows on the outside, and smoothly there what
// comes near its border. Tells from which share of its length on.
float DiveInto(const Field& layer, std::vector<std::vector<Vec>>& rows) {
  constexpr float Farthest = 0.5f, Step = 0.02f, Before = 0.5f, Below = 0.08f;
  float first = 1;
  for (auto& row : rows)
    for (size_t i = 0; i < row.size(); ++i) {
      const Vec out = SkinNormal(row[i]);
      float nearest = 1e6f, by = 0;
      for (float way = -Farthest; way <= Farthest; way += Step)
        if (const float away = layer(row[i] + out * way); away < nearest) nearest = away, by = way;
      // `by` leads to where the layer is deepest along the normal. The move is whole where that
      // line meets the layer, and fades to none where it passes 0.5 away.
      row[i] += out * (by - Below) * Smooth(Before, 0, nearest);
      // The earliest share among the rows counts; if none gets inside, it stays 1, the end of the
      // rows.
      if (nearest < 0) first = std::min(first, float(i) / float(row.size() - 1));
    }
  return first;
}

}  // namespace

void RunOnto(const Field& layer, std::vector<std::vector<Vec>>& rows, float before, const std::function<float(float left)>& above) {
  constexpr float Farthest = 0.6f, Step = 0.02f;
  for (auto& row : rows) {
    float left = 0;
    // Backwards, so that `left` is known at each place. Row[i - 1] has not moved yet and `was` is
    // the old place, so the lengths are those of the row as it came.
    for (size_t i = row.size(); i-- > 0;) {
      const Vec out = SkinNormal(row[i]), was = row[i];
      float nearest = 1e6f, surface = 0;
      // Comes from outside and stops at the first step inside, which is the outer face of the
      // layer; DiveInto() looks for the deepest place instead.
      for (float way = Farthest; way >= -Farthest && nearest > 0; way -= Step)
        if (const float away = layer(row[i] + out * way); away < nearest) nearest = away, surface = way;
      row[i] += out * (surface + above(left)) * Smooth(before, 0, nearest);
      if (i > 0) left += glm::distance(was, row[i - 1]);
    }
  }
}

void CrossInto(const Field& layer, std::vector<std::vector<Vec>>& rows, float thickness) {
  // For a thickness of 0.22 the middle of the sheet lies 0.165 above the layer until 0.9 is left,
  // and sinks from there to 0.11 beneath its face at the end.
  RunOnto(layer, rows, 0.6f, [=](float left) { return Mix(-0.5f, 0.75f, Smooth(0, 0.9f, left)) * thickness; });
}

Field Ribbon(const std::vector<Knot>& knots, const std::vector<Grip>& grips, const RibbonStyle& style) {
  constexpr int Rows = 7;
  constexpr float Apart = 0.3f, Tip = 0.35f, Dive = 0.6f, Cross = 1.8f, Bulge = 0.25f;
  std::vector<Vec> way, widths;
  for (const Knot& k : knots) way.push_back(k.at), widths.push_back({k.width, 0, 0});
  const float length = glm::distance(way.front(), way[way.size() / 2]) + glm::distance(way[way.size() / 2], way.back());
  // A length of 5 gives 16 steps and so 17 places. At least four steps remain for a very short
  // one, so that TakeToBone() finds its third place.
  const int last = std::max(int(length / Apart), 4);
  const auto isHeld = [&](bool last) { return std::ranges::any_of(grips, [=](const Grip& grip) { return grip.isInsertion == last; }); };
  const auto place = [&](Vec at) { return style.below > 0 ? Below(at, style.below) : AtLeastBelow(at, 0.5f * style.thickness + 0.08f); };
  std::vector<std::vector<Vec>> rows(Rows);
  for (int i = 0; i <= last; ++i) {
    const float t = float(i) / float(last), toEnd = std::min(t, 1 - t) * length / Tip;
    // An end in the skin or in another muscle is round, one on a bone nearly straight.
    const float round = toEnd >= 1 ? 1.f : std::max(std::sqrt(1 - (1 - toEnd) * (1 - toEnd)), isHeld(t > 0.5f) ? 0.75f : 0.4f);
    const Vec run = CurveAt(way, std::min(t + 0.1f, 1.f)) - CurveAt(way, std::max(t - 0.1f, 0.f)), at = place(CurveAt(way, t));
    // The width reaches to either side of the middle, since `aside` goes from -1 to 1: 0.5 makes a
    // ribbon 1 broad.
    const Vec across = glm::normalize(glm::cross(glm::normalize(Slope(Outline(), at, 0.6f)), run)) * CurveAt(widths, t).x * round;
    for (int r = 0; r < Rows; ++r) {
      // Its sides lie deeper than its middle: a muscle, no plank.
      const float aside = 2.f * float(r) / (Rows - 1) - 1, sunk = Bulge * style.thickness * aside * aside;
      const Vec beside = place(at + across * aside);
      rows[size_t(r)].push_back(OnBone(beside - SkinNormal(beside) * sunk, style.thickness));
    }
  }
  // What the bones lift it by has no steps.
  for (int round = 0; round < 2; ++round)
    for (auto& row : rows) {
      const auto rough = row;
      // Reads from the copy, so that the smoothing does not drift along the row. The mean can fall
      // back into a bone, hence OnBone() again; the two ends stay for the grips.
      for (size_t i = 1; i + 1 < row.size(); ++i) row[i] = OnBone(0.5f * rough[i] + 0.25f * (rough[i - 1] + rough[i + 1]), style.thickness);
    }
  for (const Grip& grip : grips) TakeToBone(rows, grip, style);
  const bool isCrossing = style.end == RibbonStyle::End::Crossing;
  if (isCrossing) CrossInto(style.into, rows, style.thickness);
  // `before` and `root` are centimetres made into shares of the length: a crossing ribbon 6 long
  // thins over its last 1.8 / 6 = 0.3.
  const float ends = isCrossing ? 1 : DiveInto(style.into, rows), before = (isCrossing ? Cross : Dive) / length, root = 0.5f / length, atFirst = isHeld(false) ? 0.5f : 0.8f;
  // Three factors: the sides keep 0.55 of the thickness, the beginning 0.5 on a bone or 0.8
  // elsewhere, and towards `ends` it falls to half. A diving one is thin from where it enters the
  // layer.
  return Sheet(rows, {.thickness = style.thickness, .profile = [=](float along, float across) { return Mix(1, 0.55f, std::pow(std::abs(2 * across - 1), 3.f)) * Mix(atFirst, 1, Smooth(0, root, along)) * Mix(1, 0.5f, Smooth(ends - before, ends, along)); }});
}

std::vector<std::vector<Vec>> Clinging(const std::vector<std::vector<Vec>>& net, int rows, int columns, const Field& ground, float above, const std::function<float(Vec)>& below) {
  constexpr int Rounds = 60;
  constexpr float Drawn = 0.06f, Stretched = 0.5f;  // how strongly it is drawn down, and how much it resists
  // It sinks from the skin, straight down, so that its fibres keep their ways.
  struct Spot {
    Vec skin, inwards;
    float least, depth;
    Vec At() const { return skin + inwards * depth; }
  };
  std::vector<std::vector<Spot>> spots(static_cast<size_t>(rows));
  for (int c = 0; c < columns; ++c) {
    std::vector<Vec> across;
    // First along the given rows, then across them, so the new net may be finer than the given
    // one. Both counts have to be at least 2.
    for (const auto& row : net) across.push_back(CurveAt(row, float(c) / float(columns - 1)));
    for (int r = 0; r < rows; ++r) {
      const Vec skin = Onto(Outline(), CurveAt(across, float(r) / float(rows - 1)));
      spots[size_t(r)].push_back({skin, -SkinNormal(skin), below(skin), 0});
    }
  }
  const size_t lastRow = spots.size() - 1, lastColumn = spots[0].size() - 1;
  for (int round = 0; round < Rounds; ++round) {
    // Each round reads the depths of the one before, so the order of the spots does not matter.
    const auto rough = spots;
    for (size_t r = 0; r <= lastRow; ++r)
      for (size_t c = 0; c <= lastColumn; ++c) {
        Spot& spot = spots[r][c];
        const Vec at = spot.At();
        Vec by(0);
        // A spot on the border is held only by its neighbours along that border, and a corner by
        // none.
        if (c > 0 && c < lastColumn) by += 0.5f * (rough[r][c - 1].At() + rough[r][c + 1].At()) - at;
        if (r > 0 && r < lastRow) by += 0.5f * (rough[r - 1][c].At() + rough[r + 1][c].At()) - at;
        // Only the part along `inwards` counts, so a spot never slides sideways. The pull is at
        // most 0.06 a round, 3.6 over the 60 rounds.
        spot.depth += 0.5f * Stretched * glm::dot(by, spot.inwards) + Drawn * std::clamp(ground(at) - above, 0.f, 1.f);
        spot.depth = std::max(spot.depth, spot.least);
        // Comes after the least depth and so wins over it: where a bone is close under the skin,
        // the net rises above `least`. Several steps, because the way out to the skin need not be
        // the shortest one from the ground.
        for (int i = 0; i < 4; ++i) spot.depth -= std::max(above - ground(spot.At()), 0.f);
      }
  }
  std::vector<std::vector<Vec>> out;
  for (const auto& row : spots) {
    out.emplace_back();
    for (const Spot& spot : row) out.back().push_back(spot.At());
  }
  return out;
}

Field Ring(const RingStyle& style) {
  const size_t rings = 9, points = 40;
  std::vector<std::vector<Vec>> rows(rings, std::vector<Vec>(points));
  for (size_t r = 0; r < rings; ++r)
    for (size_t i = 0; i < points; ++i)
      rows[r][i] = style.place(glm::radians(style.seam) + 6.2831853f * float(i) / float(points), float(r) / float(rings - 1));
  const auto level = [&] {
    const auto rough = rows;
    // The weights add up to 1, so an even ring stays as it is. Around the opening the neighbours
    // wrap; at the two borders a place counts itself for the one that is not there.
    for (size_t r = 0; r < rings; ++r)
      for (size_t i = 0; i < points; ++i)
        rows[r][i].z = 0.4f * rough[r][i].z + 0.15f * (rough[r][(i + 1) % points].z + rough[r][(i + points - 1) % points].z + rough[r > 0 ? r - 1 : 0][i].z + rough[std::min(r + 1, rings - 1)][i].z);
  };
  for (int round = 0; round < style.levelling; ++round) level();
  // Moves z alone, by as much as OnBone() would move the place, so that the fibres keep their ways
  // as seen from the front. That way is not quite the bone's own direction, so it is done three
  // times.
  const auto lift = [&] {
    for (size_t r = 0; r < rings; ++r)
      for (Vec& at : rows[r])
        for (int i = 0; i < 3; ++i) at.z += glm::distance(OnBone(at, style.thickness * style.profile(float(r) / float(rings - 1))), at);
  };
  // Levelling can draw places back into the bone, so they are lifted once more.
  lift(), level(), lift();
  // Its border lies down on the ground, and ends just beneath it.
  constexpr float Deepest = 0.9f, Sunk = 0.03f;
  for (size_t r = 0; r < rings && style.ground; ++r)
    for (size_t i = 0; i < points; ++i) {
      Vec& at = rows[r][i];
      // The height of the sheet's middle over the ground. With `half` at 0.15 it is 0.12 up to 0.8
      // of the breadth, and -0.09 - 0.03 = -0.12 at the outer border.
      const float out = float(r) / float(rings - 1), half = 0.5f * style.thickness * style.profile(out), above = Mix(0.8f, -0.6f, Smooth(0.8f, 1, out)) * half - Sunk * Smooth(0.8f, 1, out);
      // A ring with a ground needs `laidFrom` as well. Only from 0.55 or less does the outer
      // border sink wholly.
      const float from = style.laidFrom(glm::radians(style.seam) + 6.2831853f * float(i) / float(points));
      at -= SkinNormal(at) * Smooth(from, from + 0.45f, out) * std::clamp(style.ground(at) - above, 0.f, Deepest);
    }
  // Comes last, because the steps above count around with `points` and would take the doubled
  // places for new ones.
  for (auto& row : rows) row.push_back(row[0]), row.push_back(row[1]);  // the ends overlap
  return Sheet(rows, {.thickness = style.thickness, .profile = [profile = style.profile](float, float across) { return profile(across); }, .broadest = 0.25f});
}

Painter FadingInto(const std::vector<std::string>& ground, Painter own, std::function<float(const Grain&)> share, float streaked) {
  return [=](Vec p, Vec normal, const FieldNode& body) {
    const Grain grain = body.GrainAt(p);
    const float streak = Streaks(p, grain, 0.3f, 61) + 0.6f * Streaks(p, grain, 0.13f, 62), gone = share(grain);
    // The streaks have no weight where `gone` is 0 or 1, so the sheet's own look and the ground's
    // stay unbroken there, and they show only between.
    float faded = Smooth(0.2f, 0.8f, gone + 0.45f * streaked * streak * Smooth(0, 0.3f, gone) * Smooth(1, 0.7f, gone));
    Paint paint = own(p, normal, body);
    if (faded <= 0) return paint;
    // The ground is looked up on the side where x is positive, so a place on the other side
    // borrows the look of its mirror image.
    const Vec there = {std::abs(p.x), p.y, p.z}, out = p.x < 0 ? Mirror(normal) : normal;
    const Shape* nearest = nullptr;
    float least = 1e9f;
    // `ground` has to name at least one shape that is in the list, for the nearest is used without
    // asking.
    for (const std::string& id : ground)
      if (const float away = FieldOf(id)(there); away < least) least = away, nearest = ShapeList::Instance().Find(id);
    // As it looks on its own surface: above that, a bone has no shade.
    const Paint below = nearest->Look()(there - out * least, out, *nearest->Model().Node());
    faded *= Smooth(0.6f, 0.35f, least);  // where it hangs free, there is nothing to take on
    return Paint{glm::mix(paint.colour, below.colour, faded), Mix(paint.height, below.height, faded)};
  };
}

// Depends on `across` alone, so a fibre has the same value along its whole length. Broad bundles
// give 0.6 of it, finer ones 0.4.
float Uneven(const Grain& g) { return 0.6f * Noise({g.across / 1.1f, 0.5f, 0.5f}, 91) + 0.4f * Noise({g.across / 0.4f, 0.5f, 0.5f}, 92); }

Paint WithFat(const Paint& paint, float share) {
  constexpr float Dense = 0.36f, Deep = 0.03f;
  static const Vec fat = Colour("DDB09A");
  return {glm::mix(paint.colour, fat, Dense * share), paint.height - Deep * share};
}

// Measured from the nearer side: with a breadth of 0.1 it is 1 up to 0.03 and has faded to 0 at
// 0.1.
float AtSides(const Grain& g, float breadth) { return Smooth(breadth, 0.3f * breadth, std::min(g.across, g.breadth - g.across) * g.spread); }

const Field& FaceInOne() {
  // Built at the first call and kept, so the muscles named here have to be there by then, and
  // later changes to them are not seen.
  static const Field face = [] {
    // What they are embedded in.
    std::vector<Field> all{Outline().Grown(-0.5f).Keep(Ellipsoid({0, 161, 0}, {9, 16, 14}))};
    for (const char* id : {"galea aponeurotica", "venter frontalis musculi occipitofrontalis", "venter occipitalis musculi occipitofrontalis", "platysma", "m. orbicularis oculi", "m. procerus", "m. nasalis", "m. levator labii superioris alaeque nasi", "m. levator labii superioris", "m. zygomaticus minor", "m. zygomaticus major", "m. risorius", "m. orbicularis oris", "m. depressor anguli oris", "m. depressor labii inferioris", "m. mentalis"}) all.push_back(FieldOf(id));
    // Mirrored after joining, so the muscles are named for one side only, and cached last, so that
    // the stored field already holds both.
    return JoinAll(all, 0.25f).Symmetric().Cached(0.1f);
  }();
  return face;
}

}  // namespace sample
