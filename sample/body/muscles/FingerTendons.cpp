/*
 * Builds the long tendons of fingers and toes as solids: for each ray a cord, and a band on its
 * bones or a hood on its back, into which the cord runs. Lists of places are turned into points
 * along the joints, and Band or OnDigit lowers these from outside until they touch a field of what
 * lies beneath, so whatever lies deeper has to be built first. The cord then takes its last points
 * from the finished band or hood, which is why bands come before cords. Bones, joints and hoods
 * are made once, at first use, and shared from then on. WithHoods paints by the same hood widths
 * that shape the solids.
 */
#include "body/muscles/FingerTendons.h"

#include <array>

#include "body/landmarks.h"
#include "body/muscles/AroundFinger.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// A place of a band: `along` counts the finger's joints (1: the knuckle, 1.5: the middle of the first bone).
struct Place {
  float along, half;  // half its breadth
  float aside = 0;    // from the middle of the finger
  float above = 0;    // what it lies on: room for what passes beneath
};

// A ray with its metacarpal or metatarsal: used for toes as well as fingers.
struct Finger {
  std::vector<Vec> joints;
  Field bones;
  // Whole numbers fall on joints: 2.35 lies 35 hundredths of the way from joints[2] to joints[3].
  // Past the last joint it runs straight on along the last bone, since only the index is held
  // back, not the share. It needs at least two joints and an `along` that is not negative.
  Vec At(float along) const {
    const size_t i = std::min(size_t(along), joints.size() - 2);
    return glm::mix(joints[i], joints[i + 1], along - float(i));
  }
};

// For rays 2 to 5 only; the thumb has no entry here. The first call builds all four, and the
// references stay valid afterwards.
const Finger& FingerOf(int ray) {
  static const std::array<Finger, 4> fingers = [] {
    static const char* const metacarpals[] = {"ii", "iii", "iv", "v"};
    static const char* const names[] = {"indicis", "digiti medii manus", "digiti anularis manus", "digiti minimi manus"};
    std::array<Finger, 4> all;
    for (size_t i = 0; i < 4; ++i) {
      std::vector<Field> bones{FieldOf(std::string("os metacarpi ") + metacarpals[i])};
      for (const char* bone : {"proximalis ", "media ", "distalis "}) bones.push_back(FieldOf(std::string("phalanx ") + bone + names[i]));
      // The joined bones are cached, because Band asks them many times for each point it lowers.
      all[i] = {mark::FingerJoints(int(i) + 2), JoinAll(bones, 0.3f).Cached(0.1f)};
    }
    return all;
  }();
  return fingers[size_t(ray - 2)];
}

// For rays 1 to 5, counted from the great toe, so the index is ray - 1 and not ray - 2 as with the
// fingers.
const Finger& ToeOf(int ray) {
  static const std::array<Finger, 5> toes = [] {
    static const char* const metatarsals[] = {"i", "ii", "iii", "iv", "v"};
    static const char* const names[] = {"hallucis", "digiti secundi pedis", "digiti tertii pedis", "digiti quarti pedis", "digiti minimi pedis"};
    std::array<Finger, 5> all;
    for (size_t i = 0; i < 5; ++i) {
      std::vector<Field> bones{FieldOf(std::string("os metatarsi ") + metatarsals[i])};
      for (const char* bone : {"proximalis ", "media ", "distalis "})
        if (i > 0 || bone[0] != 'm') bones.push_back(FieldOf(std::string("phalanx ") + bone + names[i]));
      all[i] = {mark::ToeJoints(int(i) + 1), JoinAll(bones, 0.3f).Cached(0.1f)};
    }
    return all;
  }();
  return toes[size_t(ray - 1)];
}

// A band runs out at its ends.
float ShareAt(float along) { return Mix(0.4f, 1, Smooth(0, 0.12f, along) * Smooth(1, 0.85f, along)); }

// Taut over what lies beneath, `out` of the finger, and bent around it. One that ends on the bone comes down to it there.
Layer Band(const Finger& finger, const Field& beneath, Vec out, const std::vector<Place>& places, float thickness, bool endsOnBone = false) {
  // Landing and Step are measured in joints, Highest is a length, and Steepest is height per
  // breadth.
  constexpr float Landing = 0.3f, Step = 0.12f, Highest = 1.6f, Steepest = 0.7f;
  constexpr int Rows = 5, Tightened = 12, Bridged = 2;
  // Taken from the first bone alone and kept for the whole length, so that the rows don't twist at
  // the joints. The finger needs three joints.
  const Vec across = glm::normalize(glm::cross(finger.joints[2] - finger.joints[1], out));
  std::vector<Place> finer;
  for (size_t i = 0; i + 1 < places.size(); ++i) {
    const Place &a = places[i], &b = places[i + 1];
    // Rounded down, but at least one: from 1.3 to 1.7 it is 0.4 / 0.12, so three pieces. Each
    // piece adds only its start; the very last place is added after the loop.
    const int count = std::max(1, int((b.along - a.along) / Step));
    for (int k = 0; k < count; ++k) {
      const float t = float(k) / float(count), soft = Smooth(0, 1, t);
      // The way along the finger is divided evenly, while breadth, side and lift ease in and out,
      // so the borders have no corner at a given place.
      finer.push_back({Mix(a.along, b.along, t), Mix(a.half, b.half, soft), Mix(a.aside, b.aside, soft), Mix(a.above, b.above, soft)});
    }
  }
  finer.push_back(places.back());
  std::vector<std::vector<float>> heights(Rows), bare(Rows);
  // The point on the joint line's level below a row: row 0 lies at one border, row 2 in the
  // middle, row 4 at the other border.
  const auto foot = [&](int row, const Place& place) { return finger.At(place.along) + across * (place.aside + place.half * (2 * float(row) / float(Rows - 1) - 1)); };
  for (int row = 0; row < Rows; ++row) {
    std::vector<float>& height = heights[size_t(row)];
    for (size_t k = 0; k < finer.size(); ++k) {
      const Vec at = foot(row, finer[k]);
      // The same share as in the profile below, so that the underside and not the middle of the
      // band comes to rest on what is beneath, also where it thins out.
      const float half = 0.5f * thickness * ShareAt(float(k) / float(finer.size() - 1));
      float h = Highest;
      // From 1.6 above the joint line it goes down by most of the free distance each time, not all
      // of it, so that a distance given a little too large does not carry it through. It stops at
      // the joint line if it meets nothing. A start that is already inside stays at Highest.
      for (int i = 0; i < 30 && h > 0; ++i) {
        const float room = beneath(at + out * h) - half;
        if (room < 0.005f) break;
        h -= 0.8f * room;
      }
      height.push_back(std::max(h, 0.f));
    }
    // Kept before tightening, for a band that has to come down to the bone again at its end.
    bare[size_t(row)] = height;
    // Heights are only ever raised, like a string drawn tight: 0.5, 0.2, 0.5 becomes 0.5
    // throughout. The two ends stay where they touched.
    for (int round = 0; round < Tightened; ++round)
      for (size_t i = 1; i + 1 < height.size(); ++i) height[i] = std::max(height[i], 0.5f * (height[i - 1] + height[i + 1]));
  }
  // It bridges what is uneven in the bones: as high as the highest place around, and evened out.
  for (int round = 0; round < 2 * Bridged; ++round) {
    // A copy, so that each place sees its neighbours as they were before this round, not as just
    // changed.
    const std::vector<std::vector<float>> before = heights;
    for (size_t row = 0; row < Rows; ++row)
      for (size_t i = 1; i + 1 < finer.size(); ++i) {
        const std::vector<float>& own = before[row];
        // Two rounds spread each peak by two places to both sides, then two rounds of averaging
        // wear that plateau down from its edges. Away from the ends the peak therefore keeps its
        // full height, which averaging alone would lower into the bone.
        heights[row][i] = round < Bridged ? std::max({own[i - 1], own[i], own[i + 1]}) : 0.25f * (own[i - 1] + 2 * own[i] + own[i + 1]);
      }
  }
  // Only the last 0.3 of a joint's count is changed: there the height goes from the tightened one
  // back to the bare one, which it reaches at the last place.
  for (size_t row = 0; endsOnBone && row < Rows; ++row)
    for (size_t i = 0; i < finer.size(); ++i) heights[row][i] = Mix(heights[row][i], bare[row][i], Smooth(Landing, 0, finer.back().along - finer[i].along));
  std::vector<std::vector<Vec>> rows(Rows);
  for (int row = 0; row < Rows; ++row)
    for (size_t i = 0; i < finer.size(); ++i) {
      // How far the row lies from the middle one. For the middle row this is 0, so the clamp
      // leaves it exactly at its own height.
      const float middle = heights[Rows / 2][i], off = finer[i].half * std::abs(2 * float(row) / float(Rows - 1) - 1);
      // With half a breadth of 0.2, a border may lie at most 0.14 above or below the middle, so it
      // neither folds down the side of a narrow bone nor stands up beside it. The lift `above` is
      // added after that and moves the whole band.
      rows[size_t(row)].push_back(foot(row, finer[i]) + out * (finer[i].above + std::clamp(heights[size_t(row)][i], middle - Steepest * off, middle + Steepest * off)));
    }
  // Thinner towards the borders, by a fourth power, so that the middle stays nearly even and only
  // the outermost part falls to 0.6.
  return {std::move(rows), {.thickness = thickness, .profile = [](float along, float across) { return ShareAt(along) * Mix(1, 0.6f, std::pow(std::abs(2 * across - 1), 4.f)); }}};
}

// A band on a toe: domed outside, and so low at its borders that they lie on the bones. Drawn tight, it bridges what is hollow between them.
// `steepest` says how far it bends down to its borders, as a share of half its breadth.
std::vector<Station> OnDigit(const Finger& toe, const Field& beneath, Vec out, const std::vector<Place>& places, float thickness, float steepest = 0.35f) {
  constexpr float Step = 0.22f, Highest = 1.8f, Near = 0.004f, Sunk = 0.03f, RunOut = 0.4f, ComesOut = 0.1f;
  constexpr int Tightened = 20, Evened = 2;
  std::vector<Place> finer;
  for (size_t i = 0; i + 1 < places.size(); ++i) {
    const Place &a = places[i], &b = places[i + 1];
    // Rounded to the nearest: 0.74 to 0.94 is 0.2 / 0.066, so three pieces, and 1.1 to 1.25 is
    // one.
    const int count = std::max(1, int((b.along - a.along) / (a.along < 1 ? 0.3f * Step : Step) + 0.5f));  // the first bone is long
    for (int k = 0; k < count; ++k) {
      const float t = float(k) / float(count), soft = Smooth(0, 1, t);
      finer.push_back({Mix(a.along, b.along, t), Mix(a.half, b.half, soft), Mix(a.aside, b.aside, soft), Mix(a.above, b.above, soft)});
    }
  }
  finer.push_back(places.back());
  // The cross product is taken the other way round than in Band, so a positive `aside` points to
  // the opposite side here.
  const Vec across = glm::normalize(glm::cross(out, toe.joints[2] - toe.joints[1]));
  const auto heights = [&](float side) {
    std::vector<float> all;
    for (const Place& place : finer) {
      const Vec at = toe.At(place.along) + across * (place.aside + side * place.half);
      float h = Highest;
      for (int i = 0; i < 40; ++i) {
        const float room = beneath(at + out * h);
        // Unlike Band it may go below the joint line, since the borders of a broad band come down
        // beside the bone. Half a unit below, it gives up, where there is no bone under the
        // border.
        if (room < Near || h < -0.5f) break;
        h -= 0.8f * room;
      }
      all.push_back(h);
    }
    for (int round = 0; round < Tightened; ++round)
      for (size_t i = 1; i + 1 < all.size(); ++i) all[i] = std::max(all[i], 0.5f * (all[i - 1] + all[i + 1]));
    for (int round = 0; round < Evened; ++round) {
      const std::vector<float> before = all;
      for (size_t i = 1; i + 1 < all.size(); ++i) all[i] = 0.25f * (before[i - 1] + 2 * before[i] + before[i + 1]);
    }
    return all;
  };
  // The borders are measured a little inside the breadth, at 0.85 of it, where they still meet the
  // bone.
  const std::vector<float> middle = heights(0), one = heights(-0.85f), other = heights(0.85f);
  std::vector<Station> stations;
  for (size_t i = 0; i < finer.size(); ++i) {
    // Runs from 0 to 1: over the last 0.4 before the far end it falls to 0, while at the near end
    // it starts already a third of the way up its ramp, where the cord comes in.
    const float full = Smooth(0, RunOut, finer.back().along - finer[i].along) * Smooth(-0.5f * ComesOut, ComesOut, finer[i].along - finer[0].along);
    // At the far end the top is drawn 0.07 under the measured height, so the band fades into the
    // bone instead of ending in a step. The lower edge follows the deeper border, but no further
    // than the limit: with thickness 0.1, steepest 0.6 and half 0.31 that is 0.286 below the top,
    // and Sunk takes it 0.03 deeper.
    const float top = middle[i] + finer[i].above + Mix(-0.07f, thickness, full), low = std::max(std::min(one[i], other[i]) + finer[i].above, top - (thickness + steepest * finer[i].half) * full) - Sunk;
    stations.push_back({toe.At(finer[i].along) + across * finer[i].aside + out * low, finer[i].half, top - low});
  }
  return stations;
}
// Shared by toe bands, hoods and the thumb's sheath. `out` must not run along the line from the
// first station to the last, or there is no side to be found.
Field Domed(const std::vector<Station>& stations, Vec out) {
  constexpr float Beneath = 0.15f;  // of its height, the rest lies deeper than its borders
  const Vec side = glm::cross(out, stations.back().at - stations.front().at);
  // The upper half keeps its full depth; the lower one is pressed to 0.15 of it, so the shape is
  // flat beneath and hardly reaches into the bones.
  return Sweep(stations, {.side = glm::normalize(side), .profile = [](float angle, float) { return Mix(1, Beneath, Smooth(0, 0.8f, -std::sin(angle))); }});
}

// Where a place lies beside a finger: how far along its joints, and how far to the side of their line and behind it.
struct Beside {
  float along, across, behind, away;
};
// Tries each bone as a stretch between two joints and keeps the nearest. Since the share is
// clamped, a place beyond the fingertip counts as at the last joint. The side is that of the first
// bone for the whole finger.
Beside BesideOf(const Finger& finger, Vec p) {
  const Vec back = -mark::HandAxes()[2], side = glm::normalize(glm::cross(back, finger.joints[2] - finger.joints[1]));
  Beside nearest{0, 0, 0, 1e6f};
  for (size_t i = 0; i + 1 < finger.joints.size(); ++i) {
    const Vec a = finger.joints[i], run = finger.joints[i + 1] - a;
    const float share = std::clamp(glm::dot(p - a, run) / glm::dot(run, run), 0.f, 1.f);
    const Vec off = p - a - run * share;
    if (const float away = glm::length(off); away < nearest.away) nearest = {float(i) + share, glm::dot(off, side), glm::dot(off, back), away};
  }
  return nearest;
}

// The hood on the back of a finger. It wraps bones and joints down to their sides; towards both ends it is cut to a tip.
struct Wrapping {
  std::vector<AroundFinger> places;
  std::vector<Station> stations, cut;
};
// For rays 1 to 5, the thumb being 1.
const Wrapping& HoodOf(int ray) {
  static const std::array<Wrapping, 5> hoods = [] {
    constexpr float From = 0.74f, Last = 0.36f, Step = 0.33f, Thickness = 0.13f, AtTip = 0.08f, BesideBone = 0.09f, LittleKnuckle = 0.5f, ThumbsKnuckle = 0.8f, Level = 0.1f, Tendon = 0.22f, Opens = 0.26f, Closes = 0.42f, Tall = 2;
    std::array<Wrapping, 5> all;
    for (size_t i = 0; i < all.size(); ++i) {
      // The thumb has one joint fewer, so its hood ends at 2.36 and the others at 3.36.
      const float to = (i > 0 ? 3 : 2) + Last;
      all[i].places = PlacesAround(int(i) + 1, From, to, Step);
      for (const AroundFinger& place : all[i].places) {
        const float knuckle = i == 4 ? LittleKnuckle : i == 0 ? ThumbsKnuckle : 1;  // there another tendon lies beside it
        // The narrowing holds only at the knuckle: from 1.35 on the hood has its full breadth
        // again on these two rays too.
        const float slender = Mix(knuckle, 1, Smooth(1.05f, 1.35f, place.along));
        const float open = Smooth(0, Opens, place.along - From), closed = Smooth(Closes, 0, to - place.along), half = place.half + BesideBone;
        // The place is raised by Level and the depth is less by as much, so the top stays at
        // place.high plus the thickness, whatever Level is.
        all[i].stations.push_back({place.at + place.back * Level, half, place.high + Mix(Thickness, AtTip, closed) - Level});
        // Starts at 0.22, opens within 0.26 to a little more than the hood's own breadth, where it
        // cuts nothing, and closes to 0.22 again. At the little finger's knuckle it is 1.1 * 0.5
        // of the breadth, so there it does cut. Tall makes it reach through the whole height.
        all[i].cut.push_back({place.at, Mix(Mix(Tendon, 1.1f * slender * half, open), Tendon, closed), Tall});
      }
    }
    return all;
  }();
  return hoods[size_t(ray - 1)];
}
// The breadth before cutting, between the two places around `along`; beyond the ends it is that of
// the end place. It needs at least two places.
float HalfOf(const Wrapping& hood, float along) {
  size_t k = 1;
  while (k + 1 < hood.places.size() && hood.places[k].along < along) ++k;
  return Mix(hood.stations[k - 1].width, hood.stations[k].width, Smooth(hood.places[k - 1].along, hood.places[k].along, along));
}

// Vessels and nerves pass over it, not beneath: so it has no hollow for the bones yet.
class Hood : public FieldNode {
public:
  explicit Hood(int ray) {
    constexpr float Cell = 0.05f;
    const Wrapping& hood = HoodOf(ray);
    const AroundFinger& middle = hood.places[hood.places.size() / 2];
    // Must be made first: _quick is cut out of it.
    _whole = Domed(hood.stations, middle.back).Node();
    _quick = Field(_whole).Keep(Sweep(hood.cut, {.side = middle.side, .ends = 0.05f, .square = 6}), 0.03f).Cached(Cell, Grid::Smooth);
  }
  // Distances come from the cached, cut shape, while bounds and grain come from the uncut one;
  // that still encloses it, as cutting only takes away.
  float At(Vec p) const override { return _quick(p); }
  Depth DepthAt(Vec p) const override { return {At(p), 0.1f}; }
  Box Bounds() const override { return _whole->Bounds(); }
  Grain GrainAt(Vec p) const override { return _whole->GrainAt(p); }
  float Thinnest() const override { return 0.08f; }

private:
  FieldPtr _whole;
  Field _quick;
};

// Makes all five at the first call, whichever ray is asked for.
const Field& HoodOn(int ray) {
  static const std::array<Field, 5> hoods = [] {
    std::array<Field, 5> all;
    for (int i = 0; i < 5; ++i) all[size_t(i)] = Field(std::make_shared<Hood>(i + 1));
    return all;
  }();
  return hoods[size_t(ray - 1)];
}

// How much of a hood is tendon at a place: a slip in its middle, which ends behind the second joint, and two bands beside it, which meet before the
// last one. Between them the bone shines through. `across` runs from 0 in the middle to 1 at the border.
float TendonInHood(float along, float across) {
  constexpr float Soft = 0.2f;
  const float slip = Smooth(0.34f + Soft, 0.34f - Soft, across) * Smooth(2.3f, 2.15f, along);
  // The bands' middle moves from 0.86 at along 2.2 to 0 at 2.9, which is how the two sides meet.
  const float middle = 0.86f * Smooth(2.9f, 2.2f, along), band = Smooth(0.26f + Soft, 0.26f - Soft, std::abs(across - middle));
  // The largest counts, not the sum, so it stays within 0 and 1. Before 1.22 and beyond 2.95 the
  // whole breadth is tendon.
  return std::max({slip, band, Smooth(1.42f, 1.22f, along), Smooth(2.8f, 2.95f, along)});
}

}  // namespace

// Both ends of the line on which the thumb's tendon lies; ThumbSheath measures its height from it.
std::array<Vec, 2> AlongThumb() { return {mark::InHand(4.65f, -6.7f, 2.25f), mark::InHand(6.0f, -10.0f, 2.5f)}; }

Field FingerHoods(int first, int last) {
  std::vector<Field> all;
  for (int ray = first; ray <= last; ++ray) all.push_back(HoodOn(ray));
  return JoinAll(all);
}

// Follows the thumb's bones on the palm side, and is as high at each place as it takes to cover
// the tendon.
Field ThumbSheath() {
  constexpr float From = 1.3f, To = 2.36f, Step = 0.33f, Level = 0.16f, Around = 0.24f, Share = 0.8f, Closes = 0.6f, InBone = 0.2f, Narrow = 0.5f;
  const std::vector<AroundFinger> places = PlacesAround(1, From, To, Step);
  const auto [first, last] = AlongThumb();
  const Vec run = last - first;
  std::vector<Station> stations;
  for (const AroundFinger& place : places) {
    const float closed = Smooth(Closes, 0, To - place.along);
    // From the bone to the nearest point of the tendon's line, held between its two ends.
    const Vec tendon = first + run * std::clamp(glm::dot(place.at - first, run) / glm::dot(run, run), 0.f, 1.f) - place.at;
    // The tendon's distance in front of the bone plus 0.24: if it lies 0.5 in front, the top is at
    // 0.74. In the last 0.6 this goes over to 0.2, so that the sheath closes onto the bone.
    const float top = Mix(Around - glm::dot(tendon, place.back), InBone, closed);
    stations.push_back({place.at - place.back * Level, Share * place.half * Mix(1, Narrow, closed), top - Level});
  }
  return Domed(stations, -places[places.size() / 2].back);
}

// Turns the bones inside out: negative, so inside, is whatever lies more than 0.04 from them. As
// this has no end of its own, the box is simply very large.
Field OutsideBones(int first, int last) {
  constexpr float Capsule = 0.04f, Everywhere = 300;
  std::vector<Field> bones;
  for (int ray = first; ray <= last; ++ray) bones.push_back(BonesOfFinger(ray));
  return Formula([all = JoinAll(bones)](Vec p) { return Capsule - all(p); }, {Vec(-Everywhere), Vec(Everywhere)});
}

// Changes only the colour and height that `own` gives, and only on rays 2 to 5.
Painter WithHoods(Painter own) {
  return [own = std::move(own), bone = PainterFor("bone")](Vec p, Vec n, const FieldNode& body) {
    constexpr float Sunk = 0.004f, Shine = 0.22f, From = 1.2f, Farthest = 1.2f;
    Paint paint = own(p, n, body);
    float nearest = Farthest, along = 0, across = 0;
    for (int ray = 2; ray <= 5; ++ray) {
      const Beside at = BesideOf(FingerOf(ray), p);
      // All three must change together, as they describe the same finger. Further than 1.2 from
      // each finger, `along` stays 0 and the paint is returned as it was.
      if (at.away < nearest) nearest = at.away, along = at.along, across = std::abs(at.across) / HalfOf(HoodOf(ray), at.along);
    }
    // TendonInHood is still 1 up to 1.22, so nothing is bare at this limit and no seam shows.
    if (along < From) return paint;
    const float bare = 1 - TendonInHood(along, across);
    paint.colour = glm::mix(paint.colour, bone(p, n, body).colour * 0.8f, Shine * bare);
    paint.height -= Sunk * bare;
    return paint;
  };
}

// `from` is the common course before the fingers part and needs at least one point. A nonzero
// `outerBy` puts the tendons of rays 2 and 5 into a layer of their own, moved by that much.
Flesh FingerTendons(FingerTendon kind, const std::vector<Vec>& from, Vec outerBy) {
  constexpr float Radius = 0.165f, Thickness = 0.2f;
  const bool isExtensor = kind == FingerTendon::Extensor;
  const Vec across = mark::HandAxes()[0], out = mark::HandAxes()[2] * (isExtensor ? -1.f : 1.f);
  static const std::vector<Place> deep{{0.85f, 0.19f}, {1.3f, 0.19f}, {1.7f, 0.17f}, {2.0f, 0.17f, 0, 0.03f}, {2.35f, 0.18f, 0, 0.12f}, {2.6f, 0.19f, 0, 0.05f}, {3.0f, 0.2f}, {3.3f, 0.12f}};
  static const std::vector<Place> whole{{0.85f, 0.22f}, {1.2f, 0.22f}, {1.45f, 0.22f}};
  // The deep tendon up to 1.7, taken from `deep`, so it has to stand after it.
  static const std::vector<Place> beforeFork(deep.begin(), deep.begin() + 3);
  std::vector<Flesh> all;
  for (int ray = 2; ray <= 5; ++ray) {
    const Finger& finger = FingerOf(ray);
    std::vector<Field> bands;
    std::vector<Vec> into;  // the band, in which the tendon is lost
    const auto add = [&](const Layer& band) {
      const std::vector<Vec>& middle = band.rows[band.rows.size() / 2];
      // Only the first band added sets where the cord ends, so the undivided one has to come
      // before its two slips.
      if (into.empty()) into = {middle[0], middle[1]};
      bands.push_back(band.Solid());
    };
    if (kind == FingerTendon::Superficial) {
      // The deep band is laid down here only to be lain upon; it does not go into the result.
      const Field beneath = finger.bones.Join(Band(finger, finger.bones, out, beforeFork, Thickness).Solid());
      add(Band(finger, beneath, out, whole, Thickness));
      // The slips leave the middle, pass at 0.26 to either side of it and come nearer again, to
      // 0.13, at their ends.
      for (const float side : {-1.f, 1.f}) add(Band(finger, beneath, out, {{1.3f, 0.1f, side * 0.11f}, {1.7f, 0.09f, side * 0.24f}, {2.05f, 0.09f, side * 0.26f}, {2.45f, 0.1f, side * 0.13f}}, 0.16f));
    } else if (isExtensor) {
      const std::vector<Station>& hood = HoodOf(ray).stations;
      // Just below the top of the hood, 0.04, 0.08 and 0.12 deep, so the cord sinks into it step
      // by step.
      for (const size_t place : {0, 1, 2}) into.push_back(hood[place].at + out * (hood[place].depth - 0.04f * float(place + 1)));
      bands.push_back(HoodOn(ray));
    } else
      add(Band(finger, finger.bones, out, deep, Thickness, true));

    // 1.5, 0.5, -0.5 and -1.5 for rays 2 to 5.
    const float place = 3.5f - float(ray);
    const bool isInSecondLayer = outerBy != Vec(0) && std::abs(place) > 1;
    std::vector<Vec> way{from[0] + across * place * Radius * 0.9f};
    // Side by side, neighbours are 0.165 * 2.3, so about 0.38, apart at the first point, more than
    // the 0.33 that two radii take, and further with each point. In the second layer 1.5 becomes
    // 0.705, so the outer tendons draw in over the inner ones.
    for (size_t i = 1; i < from.size(); ++i) way.push_back(from[i] + across * (isInSecondLayer ? place * 0.47f : place) * Radius * 2.3f * float(i) + (isInSecondLayer ? outerBy : Vec(0)));
    // Straight to the knuckle.
    const Vec last = way.back();
    for (const float share : {0.45f, 0.8f}) way.push_back(glm::mix(last, into[0], share));
    way.insert(way.end(), into.begin(), into.end());
    Strand cord{{}, across};
    for (size_t i = 0; i < way.size(); ++i) {
      // Counted in stations, not in length: more points in `from` shift where the cord grows flat.
      const float flat = Smooth(0, isExtensor ? 0.35f : 0.6f, float(i) / float(way.size() - 1));  // on the back of the hand all the way
      cord.stations.push_back({way[i], Mix(Radius, isExtensor ? 0.19f : 0.23f, flat), Mix(Radius, (isExtensor ? 0.55f : 0.5f) * Thickness, flat)});
    }
    cord.stations.back().width = 0.15f, cord.stations.back().depth = 0.06f;  // it runs out in the band
    cord.endsAsMeant = true;
    all.push_back(cord);
    for (const Field& band : bands) all.push_back(band);
  }
  return Together(all, 0.06f);
}

// As FingerTendons, but for any run of toes, such as the great one alone, which then lies in the
// middle of the course with no shift aside.
Flesh ToeTendons(FingerTendon kind, const std::vector<Vec>& from, int firstToe, int lastToe) {
  constexpr float Radius = 0.145f, Thickness = 0.1f, PlantarThickness = 0.15f, Apart = 2.3f, Bowed = 0.3f, Bends = 0.6f;  // over short muscles
  const bool isExtensor = kind == FingerTendon::Extensor;
  const Vec across = glm::normalize(mark::ToeJoints(2)[1] - mark::ToeJoints(5)[1]), out(0, isExtensor ? 1.f : -1.f, 0);
  static const std::vector<Place> back{{0.74f, 0.2f}, {0.94f, 0.22f}, {1.1f, 0.31f}, {1.25f, 0.27f}, {1.5f, 0.19f}, {1.95f, 0.23f}, {2.5f, 0.16f}, {3.0f, 0.18f}, {3.2f, 0.13f}};
  static const std::vector<Place> little{{0.74f, 0.18f}, {0.94f, 0.2f}, {1.1f, 0.28f}, {1.25f, 0.25f}, {1.5f, 0.17f}, {1.95f, 0.21f}, {2.5f, 0.15f}, {3.0f, 0.17f}, {3.22f, 0.12f}};
  // Ends at 2.4, as this toe has only two phalanges.
  static const std::vector<Place> great{{0.72f, 0.21f}, {0.92f, 0.28f}, {1.05f, 0.36f}, {1.25f, 0.3f}, {1.5f, 0.23f}, {1.9f, 0.27f}, {2.12f, 0.3f}, {2.4f, 0.2f}};
  // Starts 0.4 above the bone and comes down to it by 1.4.
  static const std::vector<Place> deep{{0.85f, 0.15f, 0, 0.4f}, {1.1f, 0.15f, 0, 0.12f}, {1.4f, 0.15f}, {1.7f, 0.13f}, {2.0f, 0.13f}, {2.5f, 0.13f}, {3.0f, 0.13f}, {3.3f, 0.09f}};
  std::vector<Flesh> all;
  for (int ray = firstToe; ray <= lastToe; ++ray) {
    const Finger& toe = ToeOf(ray);
    std::vector<Flesh> bands;
    std::vector<Vec> end;  // of the cord, which runs on within the band and is lost there
    if (isExtensor) {
      const std::vector<Station> band = OnDigit(toe, toe.bones, out, ray == 1 ? great : ray == 5 ? little : back, Thickness, Bends);
      bands.push_back(Domed(band, out));
      // The depth leads from the borders' level to the top, so 0 is the band's surface and 0.12
      // well within it.
      const auto within = [&](size_t place, float below) { return band[place].at + out * (band[place].depth - below); };
      end = {within(0, 0), within(1, 0.05f), within(2, 0.12f)};
    } else {
      std::vector<Layer> layers;
      if (kind == FingerTendon::Superficial) {
        const Field beneath = toe.bones.Join(Band(toe, toe.bones, out, {deep.begin(), deep.begin() + 4}, PlantarThickness).Solid());
        layers.push_back(Band(toe, beneath, out, {{0.85f, 0.17f}, {1.2f, 0.17f}, {1.45f, 0.17f}}, PlantarThickness));
        // Beside the deep tendon they come up to the bone; the little toe is too narrow for that.
        for (const float side : {-1.f, 1.f})
          layers.push_back(ray < 5 ? Band(toe, toe.bones, out, {{1.3f, 0.09f, side * 0.09f, 0.15f}, {1.6f, 0.09f, side * 0.24f, 0.05f}, {2.05f, 0.09f, side * 0.25f}, {2.45f, 0.09f, side * 0.17f}}, 0.13f)
                                   : Band(toe, beneath, out, {{1.3f, 0.09f, side * 0.09f}, {1.7f, 0.09f, side * 0.24f}, {2.05f, 0.09f, side * 0.25f}, {2.45f, 0.09f, side * 0.1f}}, 0.13f));
      } else
        layers.push_back(Band(toe, toe.bones, out, deep, PlantarThickness));
      // The first layer is the undivided or the deep band, never a slip, so the cord ends in the
      // toe's middle.
      const std::vector<Vec>& middle = layers[0].rows[layers[0].rows.size() / 2];
      end = {middle[0], middle[1]};
      for (const Layer& layer : layers) bands.push_back(layer.Solid());
    }

    const float place = 0.5f * float(firstToe + lastToe) - float(ray), width = ray == 1 ? 0.21f : isExtensor ? 0.2f : 0.19f;
    std::vector<Vec> way{from[0] + across * place * Radius * 0.9f};
    for (size_t i = 1; i < from.size(); ++i) way.push_back(from[i] + across * place * Radius * Apart * float(i));
    // Halfway to the band the cord is lifted off the straight line, away from the foot's bones.
    way.push_back(glm::mix(way.back(), end[0], 0.5f) + out * (ray > 1 ? Bowed : 0.22f));
    way.insert(way.end(), end.begin(), end.end());
    Strand cord{{}, across};
    for (size_t i = 0; i < way.size(); ++i) {
      const float flat = Smooth(0, 0.5f, float(i) / float(way.size() - 1));
      cord.stations.push_back({way[i], Mix(Radius, width, flat), Mix(Radius, isExtensor ? 0.11f : 0.09f, flat)});
    }
    cord.stations.back().width = isExtensor ? width : 0.13f, cord.stations.back().depth = isExtensor ? 0.07f : 0.05f;
    cord.endsAsMeant = true;
    all.push_back(cord);
    all.insert(all.end(), bands.begin(), bands.end());
  }
  return Together(all, 0.06f);
}

}  // namespace sample
