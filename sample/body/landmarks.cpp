/*
 * Turns fixed measures of the body into points and polylines in body coordinates, for the spine,
 * nerves, ribs, hand and foot. The vertebra table is the base: its own axes carry the canal, most
 * nerve points and the rear ends of the ribs, so moving a vertebra moves these too. Curves that
 * must meet share a point: a nerve root ends where SpinalNerve() begins, and a cartilage starts
 * where RibPath() ends. BelowRib() builds on BesideRib(), which works on a path handed to it. The
 * tables are constant, so no order of calls is needed.
 */
#include "body/landmarks.h"

#include <array>
#include <stdexcept>

namespace sample::mark {

// The order is the numbering: entry 0 is vertebra 1, and rib n finds its vertebra at number n + 7.
// Inserting or swapping rows would shift nerves and ribs as well.
static const std::array<VertebraSpot, 24> Vertebrae = {{
    {"atlas", {0, 157.5f, -0.9f}, -2, 1.2f, 2.0f, 1.0f},
    {"axis", {0, 155.3f, -0.9f}, -2, 1.9f, 1.7f, 1.5f},
    {"vertebra cervicalis iii", {0, 153.2f, -0.83f}, -1, 1.30f, 1.8f, 1.5f},
    {"vertebra cervicalis iv", {0, 151.5f, -0.89f}, 4, 1.30f, 1.85f, 1.5f},
    {"vertebra cervicalis v", {0, 149.8f, -1.17f}, 11, 1.30f, 1.95f, 1.55f},
    {"vertebra cervicalis vi", {0, 148.0f, -1.69f}, 18, 1.30f, 2.1f, 1.6f},
    {"vertebra cervicalis vii", {0, 146.2f, -2.42f}, 23, 1.35f, 2.3f, 1.65f},
    {"vertebra thoracica i", {0, 144.4f, -3.27f}, 23, 1.55f, 2.6f, 1.7f},
    {"vertebra thoracica ii", {0, 142.5f, -4.02f}, 22, 1.60f, 2.55f, 1.85f},
    {"vertebra thoracica iii", {0, 140.5f, -4.79f}, 20, 1.65f, 2.5f, 2.0f},
    {"vertebra thoracica iv", {0, 138.5f, -5.46f}, 16, 1.70f, 2.5f, 2.2f},
    {"vertebra thoracica v", {0, 136.5f, -5.95f}, 12, 1.75f, 2.55f, 2.35f},
    {"vertebra thoracica vi", {0, 134.4f, -6.32f}, 8, 1.80f, 2.65f, 2.5f},
    {"vertebra thoracica vii", {0, 132.2f, -6.55f}, 4, 1.85f, 2.8f, 2.65f},
    {"vertebra thoracica viii", {0, 129.9f, -6.60f}, -1, 1.89f, 2.95f, 2.75f},
    {"vertebra thoracica ix", {0, 127.6f, -6.43f}, -5, 1.94f, 3.1f, 2.8f},
    {"vertebra thoracica x", {0, 125.2f, -6.10f}, -9, 1.99f, 3.3f, 2.85f},
    {"vertebra thoracica xi", {0, 122.7f, -5.59f}, -13, 2.04f, 3.55f, 2.9f},
    {"vertebra thoracica xii", {0, 120.1f, -4.75f}, -15, 2.14f, 3.85f, 2.95f},
    {"vertebra lumbalis i", {0, 117.2f, -3.83f}, -14, 2.38f, 4.1f, 3.05f},
    {"vertebra lumbalis ii", {0, 114.1f, -2.93f}, -11, 2.43f, 4.3f, 3.15f},
    {"vertebra lumbalis iii", {0, 110.8f, -2.09f}, -5, 2.43f, 4.5f, 3.25f},
    {"vertebra lumbalis iv", {0, 107.5f, -1.57f}, 5, 2.43f, 4.7f, 3.35f},
    {"vertebra lumbalis v", {0, 104.15f, -1.85f}, 22, 2.43f, 4.9f, 3.4f},
}};

// The y axis turned about x, so a positive tilt leans it to the front: 23 degrees gives about (0,
// 0.92, 0.39).
Vec VertebraSpot::Up() const {
  const float a = glm::radians(tilt);
  return {0, std::cos(a), std::sin(a)};
}
// Up() turned by a quarter: both have length 1 and stand at right angles, so At() keeps distances
// in centimetres. At 23 degrees this is about (0, -0.39, 0.92), dipping forwards.
Vec VertebraSpot::Front() const {
  const float a = glm::radians(tilt);
  return {0, -std::sin(a), std::cos(a)};
}
// The tilt turns about x, so local.x goes in unchanged.
Vec VertebraSpot::At(Vec local) const { return centre + Vec(local.x, 0, 0) + Up() * local.y + Front() * local.z; }

// Throws std::out_of_range outside 1 to 24; for 0 the index wraps round to a huge one, which is
// refused too.
const VertebraSpot& Vertebra(int number) { return Vertebrae.at(size_t(number - 1)); }

std::vector<Vec> AlongSpine(int from, int to, float side, float front) {
  std::vector<Vec> way;
  // Runs either way and leaves out `to`: 5 to 2 gives 5, 4, 3. As `to` is never looked up, 25 is a
  // valid end that takes in vertebra 24. Equal ends give an empty path.
  for (int i = from; i != to; i += from < to ? 1 : -1) {
    const VertebraSpot& v = Vertebra(i);
    way.push_back(v.At({side, 0, v.depth * 0.5f + front}));
  }
  return way;
}

// Only the two ends follow the bony points; the middle ones are fixed and must be moved by hand if
// those change.
std::vector<Vec> GroinLigament() { return {FrontSpine + Vec(-0.1f, -0.3f, 0.2f), {9.6f, 96.0f, 6.35f}, {6.2f, 92.8f, 6.85f}, PubicTubercle + Vec(0, 0, 0.3f)}; }

Vec HoleInProcess(int number) { return number == 1 ? Vec(2.75f, 0, -0.45f) : number == 2 ? Vec(2.02f, -0.18f, -0.77f) : Vec(1.78f, -0.18f, -0.36f); }

// Whole numbers are the places behind the vertebrae, fractions lie between them: 17.15 is 15
// percent of the way from 17 down to 18.
Vec SpinalCanal(float vertebra) {
  const auto at = [](int number) {
    if (number == 0) return Vec(0, 158.7f, -2.45f);
    const VertebraSpot& v = Vertebra(number);
    return v.At({0, 0, number == 1 ? -1.7f : number == 2 ? -1.45f : -v.depth * 0.5f - 0.72f});
  };
  // Capped at 23 so that i + 1 is still a vertebra. 24 then gives i = 23 with weight 1, exactly
  // the last one; anything beyond runs on in a straight line, as for the sacral roots.
  const int i = std::min(int(vertebra), 23);
  return glm::mix(at(i), at(i + 1), vertebra - float(i));
}

std::vector<Vec> NerveRoot(int number) {
  // Three points instead of two: it starts almost a whole vertebra higher than the others would
  // and first runs down within the canal.
  if (number == 18) return {SpinalCanal(17.15f) + Vec(0.3f, 0, -0.25f), SpinalCanal(18) + Vec(0.6f, -0.15f, 0.5f), SpinalNerve(number).front()};  // the cord is shorter than its canal
  // Numbers grow downwards, so adding this moves the start towards the next vertebra: root 5
  // begins at 5.35.
  const float above = number < 8 ? 0.35f : 0.05f;  // where the cord is left
  return {SpinalCanal(float(number) + above) + Vec(0.3f, 0, 0), SpinalNerve(number).front()};
}

std::vector<std::vector<Vec>> NerveRootlets(int number) {
  // The strands leave at 0.3 - 0.22 = 0.08 and 0.3 + 0.22 = 0.52 past the vertebra's number.
  constexpr float Above = 0.3f, Apart = 0.22f;  // of a vertebra's height
  std::vector<std::vector<Vec>> all;
  // Four strands, the two in front before the two behind, the upper of each pair first. They
  // differ only in their start and all meet at the nerve's first point.
  for (const Vec side : {Vec(0.3f, 0, 0.15f), Vec(0.3f, 0, -0.25f)})
    for (const float by : {-Apart, Apart}) all.push_back({SpinalCanal(float(number) + Above + by) + side, SpinalNerve(number).front()});
  return all;
}

std::vector<Vec> SpinalNerve(int number) {
  static const std::array<Vec, 4> sacral = {{{2.3f, 98.4f, -4.3f}, {2.0f, 96.6f, -5.9f}, {1.7f, 95.0f, -7.05f}, {1.4f, 93.5f, -7.7f}}};
  // These four are fixed places in the body, one point each. 25 takes the first; above 28 at()
  // throws.
  if (number > 24) return {sacral.at(size_t(number - 25))};
  const VertebraSpot& v = Vertebra(number);
  // The uppermost runs behind the joint of the two bones that turn.
  if (number == 1) return {Vertebra(2).At({0.9f, 0.85f, -1.4f}), Vertebra(2).At({1.9f, 0.8f, -1.3f}), Vertebra(2).At({2.7f, 0.3f, -1.0f})};
  // In the neck behind the artery, and out along the groove of the next process.
  if (number < 7) {
    // Numbers 2 to 6 are placed in the axes of the vertebra below, so they follow its tilt. The
    // middle point takes its x from the artery's hole but lies further back, -0.72 against -0.36.
    const VertebraSpot& next = Vertebra(number + 1);
    return {next.At({1.3f, 0.74f, -0.68f}), next.At({HoleInProcess(number + 1).x, 0.6f, -0.72f}), next.At({2.4f, 0.42f, -0.6f})};
  }
  if (number == 7) return {v.At({1.75f, -0.78f, -0.7f}), v.At({2.75f, -0.97f, 0.0f})};
  // Numbers 20 to 24: level with the lower end of the body, just beside and behind it.
  if (number > 19) return {v.At({v.width * 0.5f + 0.3f, -v.height * 0.5f, -v.depth * 0.5f - 0.1f})};
  // In the chest right below the root of the arch, or below the head of a rib that meets this vertebra alone.
  return {v.At({v.width * 0.5f + 0.2f, number == 8 || number > 17 ? -0.45f : -0.22f, -v.depth * 0.5f - 0.1f})};
}

namespace {

// The shape of each rib beyond the spine: its rearmost bend, its outermost point, a point half way to the front, its front end.
struct RibBend {
  Vec angle, side, front, end;
  float height;
};
// Unlike the head and tubercle, which RibPath() derives from the vertebra, these are places in the
// body. If the spine is moved, they have to be moved along.
const std::array<RibBend, 12> Ribs = {{
    {{5.6f, 144.65f, -4.9f}, {7.2f, 143.9f, -1.6f}, {6.6f, 142.6f, 1.35f}, {4.4f, 141.2f, 3.1f}, 1.5f},
    {{6.4f, 142.6f, -7.2f}, {9.2f, 140.9f, -2.4f}, {8.6f, 138.9f, 2.4f}, {6.0f, 137.2f, 5.0f}, 1.2f},
    {{6.8f, 140.2f, -8.7f}, {10.9f, 137.6f, -2.6f}, {10.2f, 135.4f, 3.6f}, {7.1f, 133.8f, 6.7f}, 1.25f},
    {{7.1f, 137.9f, -9.8f}, {12.0f, 134.6f, -2.6f}, {11.3f, 132.1f, 4.4f}, {7.9f, 130.6f, 7.7f}, 1.3f},
    {{7.4f, 135.6f, -10.5f}, {12.9f, 131.4f, -2.6f}, {12.2f, 128.7f, 4.7f}, {8.8f, 127.2f, 8.1f}, 1.3f},
    {{7.7f, 133.3f, -11.0f}, {13.5f, 128.2f, -2.6f}, {12.9f, 125.2f, 4.7f}, {9.8f, 123.7f, 7.9f}, 1.35f},
    {{8.0f, 130.9f, -11.2f}, {13.9f, 125.0f, -2.7f}, {13.3f, 121.7f, 4.2f}, {10.8f, 120.2f, 7.0f}, 1.35f},
    {{8.2f, 128.5f, -11.1f}, {14.0f, 121.8f, -2.9f}, {13.6f, 118.4f, 3.2f}, {11.7f, 116.9f, 5.7f}, 1.3f},
    {{8.3f, 126.1f, -10.8f}, {13.8f, 118.9f, -3.2f}, {13.6f, 115.8f, 1.9f}, {12.3f, 114.3f, 4.1f}, 1.25f},
    {{8.1f, 123.6f, -10.3f}, {13.3f, 116.5f, -3.9f}, {13.3f, 113.6f, 0.2f}, {12.6f, 112.2f, 2.1f}, 1.2f},
    {{7.4f, 120.6f, -9.7f}, {11.1f, 115.6f, -6.4f}, {12.1f, 113.0f, -3.6f}, {12.2f, 111.4f, -1.8f}, 1.1f},
    {{5.6f, 117.9f, -8.8f}, {7.4f, 115.6f, -7.9f}, {8.5f, 113.8f, -7.0f}, {9.1f, 112.5f, -6.3f}, 0.95f},
}};

}  // namespace

// Seven points from back to front. The order matters: CostalCartilagePath() takes the last as its
// start, and BelowRib() compares two ribs at the same fraction of their paths.
std::vector<Vec> RibPath(int number) {
  const RibBend& b = Ribs.at(size_t(number - 1));
  const VertebraSpot& v = Vertebra(number + 7);
  const bool single = number == 1 || number > 10;  // these ribs meet one vertebra, the others two
  // A head shared by two vertebrae sits 0.1 above the upper end of its own, at the gap to the next
  // one up. Rib 5 on vertebra 12, of height 1.75, gets 0.875 + 0.1 = 0.975 above the centre.
  const Vec head = v.At({v.width * 0.5f + 0.15f, single ? v.height * 0.2f : v.height * 0.5f + 0.1f, -v.depth * 0.42f});
  const float forwards = number == 1 ? 1.25f : number == 2 ? 0.42f : number == 3 ? 0.36f : number == 4 ? 0.2f : 0;  // the uppermost processes it leans on point less to the back
  const Vec tubercle = v.At({number > 10 ? 2.5f : 3.1f, 0.15f, -v.depth * 0.5f - 1.5f + forwards});
  // Between the two, the rib bulges beyond the straight line: more, the longer it is.
  const float bulge = number == 1 ? 0.45f : number == 2 ? 0.85f : number == 11 ? 0.35f : number == 12 ? 0.1f : 1.25f;
  // For rib 5 the midpoint (10.15, 133.5, -6.55) moves by 1.25 times the direction to about (11.4,
  // 133.69, -7.11): outwards, slightly up and back.
  const Vec between = (b.angle + b.side) * 0.5f + Vec(1, 0.15f, -0.45f) * bulge;
  return {head, tubercle, b.angle, between, b.side, b.front, b.end};
}

float RibHeight(int number) { return Ribs.at(size_t(number - 1)).height; }

float RibLean(int number) { return number == 1 ? 68.f : number == 2 ? 35.f : 6.f; }

Vec BesideRib(const std::vector<Vec>& path, float along, float lean, float up, float out) {
  constexpr float Step = 0.02f;
  // The direction comes from a point on either side. At the ends one of them is clamped to the
  // path's end, so the difference is one-sided there but not zero.
  const Vec p = CurveAt(path, along), way = glm::normalize(CurveAt(path, std::min(1.f, along + Step)) - CurveAt(path, std::max(0.f, along - Step)));
  // `level` is horizontal and square to the path; it is flipped if it points towards the upright
  // line through x = 0, z = -1.5, so `away` leads out of the chest. The path must not run straight
  // up or down, where neither vector has a direction.
  const Vec level = glm::normalize(Vec(way.z, 0, -way.x)), away = level.x * p.x + level.z * (p.z + 1.5f) < 0 ? -level : level, upwards = glm::normalize(Vec(0, 1, 0) - way * way.y);
  const float angle = glm::radians(lean);
  // Leaning turns both axes together. At 68 degrees `up` goes 0.37 upwards and 0.93 inwards, while
  // `out` goes 0.93 upwards and 0.37 outwards, so the first rib's outer face looks up.
  return p + (upwards * std::cos(angle) - away * std::sin(angle)) * up + (away * std::cos(angle) + upwards * std::sin(angle)) * out;
}

// Needs a rib below, so `number` goes from 1 to 11.
Vec BelowRib(int number, float along, float down, float out) {
  constexpr float Step = 0.02f;
  // `side` is 1 for the upper border and -1 for the lower, half the rib's height from its middle
  // along the leaning section.
  const auto border = [&](int rib, float at, float side) { return BesideRib(RibPath(rib), at, RibLean(rib), side * 0.5f * RibHeight(rib), 0); };
  const Vec from = border(number, along, -1), way = glm::normalize(border(number, along + Step, -1) - border(number, along - Step, -1)), next = border(number + 1, along, 1) - from;
  // The part along the rib is taken out of the way to the next one, so `down` moves square to the
  // border even where the ribs are not parallel.
  const Vec downwards = glm::normalize(next - way * glm::dot(way, next)), away = glm::cross(way, downwards);
  // The same test against the line at z = -1.5 as in BesideRib(), so `out` means the same side in
  // both.
  return from + downwards * down + (away.x * from.x + away.z * (from.z + 1.5f) < 0 ? -away : away) * out;
}

std::vector<Vec> CostalCartilagePath(int number) {
  const Vec end = RibPath(number).back();  // it goes on in the rib's line before it turns
  switch (number) {
    case 1: return {end, {3.5f, 141.0f, 3.5f}, {2.5f, 140.8f, 3.7f}};
    case 2: return {end, {5.3f, 136.87f, 5.4f}, {4.3f, 136.87f, 5.6f}, {3.1f, 137.15f, 5.55f}, {1.9f, 137.5f, 5.3f}};
    case 3: return {end, {6.3f, 133.47f, 7.1f}, {5.2f, 133.47f, 7.25f}, {3.6f, 133.95f, 6.95f}, {1.8f, 134.6f, 6.1f}};
    case 4: return {end, {7.1f, 130.3f, 8.1f}, {5.9f, 130.37f, 8.3f}, {4.0f, 131.05f, 7.8f}, {1.8f, 132.0f, 6.7f}};
    case 5: return {end, {5.8f, 127.3f, 8.9f}, {3.5f, 128.6f, 8.0f}, {1.9f, 130.0f, 7.1f}};
    case 6: return {end, {9.0f, 123.5f, 8.4f}, {7.1f, 123.7f, 9.0f}, {4.2f, 126.3f, 8.4f}, {1.9f, 128.6f, 7.3f}};
    case 7: return {end, {9.3f, 119.75f, 8.25f}, {7.6f, 120.5f, 8.75f}, {5.2f, 123.0f, 8.8f}, {1.1f, 127.6f, 7.5f}};
    // The last point lies close to the seventh cartilage, between its points at x 7.6 and 5.2.
    // These are fixed numbers, so changing that path means changing this end too.
    case 8: return {end, {10.5f, 116.3f, 7.1f}, {9.0f, 117.0f, 8.1f}, {7.7f, 118.9f, 8.65f}, {6.75f, 121.0f, 8.85f}};
    case 9: return {end, {11.3f, 113.6f, 5.7f}, {10.05f, 114.2f, 6.8f}, {9.05f, 115.7f, 7.6f}, {8.35f, 117.4f, 8.2f}};
    case 10: return {end, {11.9f, 111.55f, 3.65f}, {11.0f, 111.8f, 4.97f}, {10.37f, 113.0f, 5.95f}, {10.1f, 113.8f, 6.45f}};
    case 11: return {end, {12.1f, 110.8f, -1.1f}};
    case 12: return {end, {9.4f, 111.9f, -5.9f}};
    default: throw std::out_of_range("There is no such rib");
  }
}

Mat HandAxes() {
  // The part of the palm's direction that lies along `up` is removed, so the axes are square to
  // each other and InHand() neither stretches nor skews.
  const Vec up = glm::normalize(Vec(-0.13f, 1, -0.05f)), palm = glm::normalize(Vec(0.10f, 0.06f, 1) - up * glm::dot(up, Vec(0.10f, 0.06f, 1)));
  return Mat(glm::cross(up, palm), up, palm);
}

Vec InHand(float x, float y, float z) { return Wrist + HandAxes() * Vec(x, y, z); }

// RightTestis is a shift, not a place. Only y changes, by an amount that depends on the height, so
// the point stays on the left side.
Vec WithRightTestis(Vec p) { return p + RightTestis * Smooth(86, 83, p.y); }

std::vector<Vec> FingerJoints(int ray) {
  // In the hand's axes, from the middle of the wrist.
  static const std::vector<Vec> joints[5] = {
      {{2.4f, -2.62f, 0.8f}, {4.6f, -5.95f, 1.52f}, {5.7f, -8.7f, 1.9f}, {6.5f, -11.0f, 2.0f}},
      {{1.25f, -2.7f, 0.0f}, {2.72f, -9.35f, 0.25f}, {3.35f, -13.2f, 0.55f}, {3.65f, -15.55f, 0.95f}, {3.8f, -17.4f, 1.3f}},
      {{0.15f, -3.0f, 0.0f}, {0.54f, -9.25f, 0.1f}, {0.75f, -13.75f, 0.45f}, {0.85f, -16.45f, 0.95f}, {0.9f, -18.4f, 1.35f}},
      {{-0.9f, -2.9f, 0.05f}, {-1.35f, -8.7f, 0.2f}, {-1.7f, -12.75f, 0.65f}, {-1.85f, -15.3f, 1.2f}, {-1.9f, -17.3f, 1.65f}},
      {{-1.75f, -2.6f, 0.2f}, {-3.05f, -7.8f, 0.45f}, {-3.95f, -10.95f, 0.95f}, {-4.35f, -12.75f, 1.4f}, {-4.6f, -14.4f, 1.8f}},
  };
  std::vector<Vec> out;
  // `ray` must be 1 to 5, as it indexes a plain array. The thumb gives four points and the others
  // five, so take the tip from the end of the list, not by a fixed index.
  for (Vec p : joints[ray - 1]) out.push_back(InHand(p.x, p.y, p.z));
  return out;
}

std::vector<Vec> ToeJoints(int ray) {
  // In the foot.
  static const std::vector<Vec> joints[5] = {
      {{-1.7f, 4.1f, 6.6f}, {-1.5f, 2.1f, 12.8f}, {-1.0f, 1.7f, 16.1f}, {-0.75f, 1.2f, 18.6f}},
      {{-0.2f, 4.55f, 5.75f}, {0.8f, 1.9f, 13.3f}, {1.2f, 1.9f, 16.0f}, {1.3f, 1.4f, 17.3f}, {1.35f, 0.95f, 18.3f}},
      {{1.15f, 3.95f, 6.15f}, {2.5f, 1.75f, 12.6f}, {2.9f, 1.75f, 15.1f}, {3.0f, 1.3f, 16.2f}, {3.05f, 0.9f, 17.1f}},
      {{2.2f, 3.4f, 5.2f}, {4.0f, 1.6f, 11.6f}, {4.4f, 1.6f, 13.9f}, {4.5f, 1.2f, 14.8f}, {4.5f, 0.85f, 15.7f}},
      {{3.2f, 2.7f, 4.5f}, {5.4f, 1.45f, 10.4f}, {5.8f, 1.4f, 12.4f}, {5.85f, 1.1f, 13.2f}, {5.8f, 0.8f, 14.0f}},
  };
  std::vector<Vec> out;
  // Only x and z are taken from the ankle, y stays the height above the sole: the great toe's tip
  // comes to (6.95, 1.2, 15.6).
  for (Vec p : joints[ray - 1]) out.push_back(InFoot(p.x, p.y, p.z));
  return out;
}

}  // namespace sample::mark
