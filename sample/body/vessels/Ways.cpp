/*
 * Turns landmarks of the skeleton into lists of places through which trees are run. Some functions
 * build a way from ribs, vertebrae or joints; others take a rough way and push its places onto or
 * into a form, mostly after Stretch has set more places between the given ones, so that the way
 * also clings there. Runs then gives finished ways their radii. Ways are handed on by value, and
 * nothing is kept between calls.
 */
#include "body/vessels/Ways.h"

#include "body/landmarks.h"
#include "body/skeleton/Openings.h"
#include "body/skeleton/Skull.h"

namespace sample {

using namespace mark;

std::vector<std::vector<Vec>> UnderRibs(float lower) {
  constexpr float Inner = 0.35f;  // on the inner muscles
  std::vector<std::vector<Vec>> ways;
  for (int rib = 1; rib <= 11; ++rib) {
    // The seven vertebrae of the neck are counted first, so the first rib belongs to number 8.
    const VertebraSpot& v = Vertebra(rib + 7);
    std::vector<Vec> way{v.At({v.width * 0.5f + 0.35f, -0.1f - lower, 0})};
    // The last ones are short, and have no groove; that of the others ends in front.
    const float last = rib < 10 ? 0.8f : rib == 10 ? 0.64f : 0.5f;
    for (int i = 0; i < 9; ++i) {
      const float along = Mix(0.18f, last, float(i) / 8);
      // Up to the ninth rib the way sinks by another 0.15 between 0.6 and 0.8 of the length, where
      // the groove runs out. The last two keep 0.36 throughout. For the tenth, the nine places go
      // from 0.18 to 0.64 in steps of 0.0575.
      way.push_back(BelowRib(rib, along, lower + (rib < 10 ? 0.15f * Smooth(0.6f, 0.8f, along) : 0.36f), -Inner));
    }
    ways.push_back(way);
  }
  return ways;
}

std::vector<FingerStem> AlongFingers(Along which) {
  // In the palm the nerve lies towards the little finger and below the arch, on the finger before the artery.
  const bool isNerve = which == Along::Nerves;
  // For arteries `up` and `below` are 0, so the terms with them below vanish and the plain numbers
  // are the arteries' own. Changing such a number moves the nerves as well.
  const float aside = isNerve ? -0.19f : 0.19f, up = isNerve ? 0.23f : 0, below = isNerve ? 0.25f : 0;
  const Vec palm = HandAxes()[2];
  // The way along one side of one finger, without the stem's end, which Runs puts before it.
  const auto side = [&](int ray, float towardsThumb) {
    const auto j = FingerJoints(ray);
    const size_t last = j.size() - 1;
    const Vec across = HandAxes() * (ray == 1 ? Vec(0.94f, 0.34f, 0) : Vec(1, 0, 0)) * towardsThumb;  // the thumb is spread
    constexpr float BesideSheath = 0.11f;  // which begins beyond the knuckle
    const float out = ray == 5 ? (isNerve ? 0.68f : 0.61f) : ray == 1 ? (isNerve ? 0.6f : 0.68f) : 0.69f;
    std::vector<Vec> way{ray > 1 ? j[1] + across * (1.45f * (out - BesideSheath) - 0.6f * below) + palm * (0.75f + 1.6f * up) : towardsThumb < 0 ? glm::mix(j[1], j[2], 0.4f) + across * (out + 0.2f) + palm * (0.55f + 1.6f * up) : glm::mix(j[1], j[2], isNerve ? 0.6f : 0.35f) + palm * (1.2f + 0.5f * up)};
    // They follow the bone's outline: closer to it between its ends.
    constexpr float Middle = 0.42f;
    const float waist = isNerve ? 0.8f : 0.86f;  // the arteries pass beside the sheath of the tendons
    // Beside the bone that ends at joint i. For an artery of the middle finger this is 0.69 *
    // 0.86, about 0.59, from the axis, against 0.69 or a little less near the joints.
    const auto besideShaft = [&](size_t i, float before) { return glm::mix(j[i - 1], j[i], Middle) + across * out * waist + palm * before; };
    if (isNerve) {
      // Nerves go on to the last bone in this loop; the arteries' loop stops before it, as their
      // turn follows.
      for (size_t i = 2; i <= last; ++i) {
        if (i < last && ray > 1) way.push_back(besideShaft(i, 0.4f + up));
        way.push_back(glm::mix(j[i - 1], j[i], i == last ? 0.3f : 0.9f) + across * out * (i == last ? 0.85f : 1) + palm * (0.35f + up));
      }
      // Over the artery's arch onto the fingertip.
      const Vec inwards = across * out * (ray == 1 ? 0.55f : 1);
      way.push_back(glm::mix(j[last - 1], j[last], 0.55f) + inwards * 0.6f + palm * 0.52f), way.push_back(glm::mix(j[last - 1], j[last], 0.75f) + inwards * 0.38f + palm * 0.5f), way.push_back(glm::mix(j[last - 1], j[last], 0.92f) + inwards * 0.3f + palm * 0.42f);
      return way;
    }
    // Closer to the bone, the thinner that is, then across before it to the other one.
    for (size_t i = 2; i < last; ++i) {
      if (ray > 1) way.push_back(besideShaft(i, 0.42f));
      way.push_back(glm::mix(j[i - 1], j[i], 0.9f) + across * out * (i == 2 ? 0.98f : 0.88f) + palm * 0.38f);
    }
    constexpr float Turn = 0.25f, Tip = 0.62f, Narrow = 0.72f;
    // A quarter of an ellipse: at 0 degrees it is a quarter along the last bone and 0.72 of `out`
    // aside, at 90 degrees 0.62 along and in the middle. Both sides of a finger so end in the same
    // place, which closes the arch between them.
    for (const float degrees : {0.f, 35.f, 65.f, 90.f}) {
      const float angle = glm::radians(degrees);
      way.push_back(glm::mix(j[last - 1], j[last], Turn + (Tip - Turn) * std::sin(angle)) + across * out * Narrow * std::cos(angle) + palm * 0.42f);
    }
    return way;
  };
  const auto between = [&](float x, float y, float z) { return InHand(x + aside, y, z); };
  const auto fromArch = [&](float x, float y, float z) { return InHand(x + aside, y, z - below); };
  const float onto = isNerve ? 0 : 0.2f;  // the arch itself
  const auto fork = [&](float x, float y) { return InHand(x + 1.5f * aside, y + 3 * below, 1.2f + 1.4f * below); };
  // To the thumb beside the tendon of its long flexor, which one branch crosses; over the muscles of the little finger's ball.
  std::vector<FingerStem> stems = {{{InHand(1.75f, -4.0f, 2.3f), InHand(2.4f - up, -4.8f - 1.3f * up, 2.25f - up), InHand(3.35f - up, -5.85f - 1.4f * up, 2.4f + 1.6f * up), InHand(3.85f - 0.6f * up, -6.85f - 0.6f * up, 2.35f + 1.6f * up)}, {side(1, -1), side(1, 1)}},
          {{fromArch(1.5f, -4.85f, 1.7f), fromArch(2.1f, -5.55f, 1.85f), between(2.95f, -6.5f, 1.55f), between(3.25f, -7.5f, 1.15f + below)}, {side(2, 1)}},
          {{fromArch(0.95f, -5.45f - 0.7f * onto, 1.5f), between(1.1f, -6.4f, 1.42f + 0.8f * below), fork(1.6f, -8.2f)}, {side(2, -1), side(3, 1)}},
          {{fromArch(-0.2f, -5.65f + onto, 1.5f), between(-0.25f, -6.5f, 1.42f + 0.8f * below), fork(-0.4f, -8.0f)}, {side(3, -1), side(4, 1)}},
          {{fromArch(-1.1f + 2.6f * onto, -5.1f + onto, 1.5f), between(-1.45f, -6.2f, 1.42f + 0.8f * below), InHand(-1.75f + 0.8f * aside, -7.4f + 2 * below, 1.2f + 1.4f * below)}, {side(4, -1), side(5, 1)}},
          {{fromArch(-1.28f + 1.6f * onto, -4.0f, 1.75f), between(-1.8f, -5.0f, 1.9f), between(-2.35f, -6.0f, 1.85f), between(-3.0f, -7.0f, 1.7f)}, {side(5, -1)}}};
  // Six stems serve ten sides: the thumb's two share one, each of the three gaps between the other
  // fingers has one, and the outer sides of the index and little finger have their own. A side
  // listed twice would be drawn twice.
  return stems;
}

// Beside the bones' middle and behind it.
static std::vector<Vec> AlongBack(const std::vector<Vec>& joints, Vec aside, Vec behind, float share) {
  constexpr float Waist = 0.75f, First = 0.12f, Middle = 0.5f, Last = 0.3f, Onto = 0.28f;
  std::vector<Vec> way;
  const size_t last = joints.size() - 1;
  for (size_t i = 1; i < last; ++i) {
    // For five joints this gives five places: 0.12 and 0.5 along the second bone, 0 and 0.5 along
    // the third, and 0.3 along the last.
    way.push_back(glm::mix(joints[i], joints[i + 1], i + 1 == last ? Last : i == 1 ? First : 0.f) + aside + behind);
    if (i + 1 < last) way.push_back(glm::mix(joints[i], joints[i + 1], Middle) + aside * Waist + behind);
  }
  // The share cuts places off the far end, but leaves two, the fewest that make a way. Half of
  // five places is rounded to three. A share above 1 would add places that were never set.
  way.resize(std::max(size_t(std::round(float(way.size()) * share)), size_t(2)));
  // Done after the cut, so that a shortened way also ends on the bone.
  way.back() -= Onto * (aside + behind);  // it ends on the finger, not beside it
  return way;
}

std::vector<Vec> AlongFingerBack(int ray, float towardsThumb, float share) {
  const float Aside = ray == 5 ? 0.66f : ray == 1 ? 0.82f : 0.72f;
  constexpr float Behind = 0.68f;
  const Vec across = HandAxes() * (ray == 1 ? Vec(0.8f, 0.34f, -0.5f) : Vec(1, 0, 0));  // the thumb is spread, and turned
  return AlongBack(FingerJoints(ray), across * Aside * towardsThumb, HandAxes() * (ray == 1 ? Vec(0.45f, 0, -0.85f) : Vec(0, 0, -1)) * Behind, share);
}

std::vector<Vec> AlongToeBack(int ray, float outwards, float share) {
  return AlongBack(ToeJoints(ray), Vec((ray == 1 ? 0.7f : 0.4f) * outwards, 0, 0), {0, ray == 1 ? 0.8f : 0.55f, 0.1f}, share);
}

Trunk Back(Trunk trunk) {
  // Both are turned together, as a radius belongs to the place with its index. Part then counts
  // from the new start: of ten places, the one at 3 is now at 6.
  std::ranges::reverse(trunk.way), std::ranges::reverse(trunk.radii);
  return trunk;
}

std::vector<Run> Runs(const std::vector<std::vector<Vec>>& ways, float first, float last) {
  std::vector<Run> runs;
  for (const auto& way : ways) runs.push_back({way, first, last});
  return runs;
}

std::vector<Run> Runs(const FingerStem& stem, float first, float last) {
  // Nearly half of the thinning happens in the stem: from 0.1 to 0.05, the fork has 0.0775.
  const float fork = Mix(first, last, 0.45f);
  std::vector<Run> runs{{stem.way, first, fork}};
  // Each branch starts at the stem's last place with the radius it has there, so no gap or step
  // shows. The stem must have a place.
  for (std::vector<Vec> side : stem.sides) side.insert(side.begin(), stem.way.back()), runs.push_back({side, fork, last});
  return runs;
}

std::vector<Vec> Stretch(const std::vector<Vec>& way, size_t from, size_t to) {
  constexpr size_t Parts = 3;
  std::vector<Vec> out;
  // The curve is taken through the whole way, not just the piece, so two stretches that meet bend
  // alike there. From 1 to 3 in a way of five places, i runs from 3 to 9 and gives seven places.
  // The way needs at least two.
  for (size_t i = from * Parts; i <= to * Parts; ++i) out.push_back(CurveAt(way, float(i) / float(Parts * (way.size() - 1))));
  return out;
}

Vec InBrainRoom(Vec p, float radius) {
  const float deep = -radius - 0.03f;
  // Inside the room the distance is negative. A place that is deep enough stays untouched; for a
  // radius of 0.07, one less than 0.1 deep is moved to that depth.
  return BrainRoom()(p) > deep ? Onto(BrainRoom(), p, deep) : p;
}
std::vector<Vec> InBrainRoom(const std::vector<Vec>& way, float radius) {
  std::vector<Vec> within = Stretch(way, 0, way.size() - 1);
  for (Vec& p : within) p = InBrainRoom(p, radius);
  return within;
}

std::vector<Vec> OnJaw(const std::vector<Vec>& way, float radius) {
  std::vector<Vec> on = Stretch(way, 0, way.size() - 1);
  for (Vec& p : on) p = Onto(SolidJaw(), p, radius + 0.05f);
  return on;
}

Vec OverOrbit() { return glm::mix(OutOf("foramen supraorbitale")[1], OutOf("foramen supraorbitale")[2], 0.72f); }

std::vector<Vec> OnForehead(std::vector<Vec> way, float radius, size_t out) {
  // Of seven places with `out` 3, the first four lie on the bone and the last three under the
  // skin. Only the given places are moved, so they must be close enough for the bend between them.
  for (size_t i = 0; i < way.size(); ++i) way[i] = i + out < way.size() ? Onto(SolidSkull(), way[i], 0.8f * radius + 0.02f) : UnderSkin(way[i], radius);
  return way;
}

std::vector<Vec> OverInnerBorder(float aside, float radius) {
  std::vector<Vec> on;
  // Shifted first and then laid on the bone, so the distance from it holds for any `aside`.
  for (const Vec p : {Vec(1.85f, 164.9f, 8.1f), Vec(1.75f, 164.9f, 8.75f), Vec(1.7f, 165.25f, 9.3f), Vec(1.66f, 165.8f, 9.5f), Vec(1.58f, 166.5f, 9.5f)}) on.push_back(Onto(SolidSkull(), p + Vec(aside, 0, 0), radius + 0.02f));
  return on;
}

std::vector<Vec> Beside(std::vector<Vec> way, Vec by) {
  for (Vec& p : way) p += by;
  return way;
}

std::vector<Vec> Mirrored(std::vector<Vec> way) {
  for (Vec& p : way) p = Mirror(p);
  return way;
}

std::vector<Run> Mirrored(std::vector<Run> runs) {
  // Only the places change sides; radii, muscles pierced and the part of a trunk stay.
  for (Run& run : runs) run.way = Mirrored(run.way);
  return runs;
}

}  // namespace sample
