/*
 * Turns the planned runs of a vessel or nerve tree into laid courses. CoursesOf samples a run into
 * places, lets them sink onto a bed where one is asked for, shifts them after their leaders, ties
 * their ends to stems and hands them to Lay. Finished courses become leaders and stems for the
 * later runs of the same tree, so a stem has to stand before its branches. Trees named in `with`
 * and `into`, and planned ones to be avoided, are laid first by recursion and kept in their plans;
 * these references must not form a circle, as call_once would then wait for itself.
 */
#include "body/vessels/Trees.h"

#include "body/muscles/Arrangement.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

// Follows what it runs beside or begins on.
void Follow(std::vector<Vec>& way, const std::vector<const Course*>& leaders) {
  // Places move one by one, so different stretches of a way can follow different leaders.
  // Distances are taken to the leader's meant way, because these places are still as planned, too.
  for (Vec& p : way) {
    const Course* nearest = nullptr;
    for (const Course* leader : leaders)
      if (!nearest || leader->DistanceTo(p) < nearest->DistanceTo(p)) nearest = leader;
    if (nearest) p += nearest->ShiftAt(p);
  }
}

// Takes an end onto the tube that it leaves, but not a free tip. Ends that lie beside the stem's ends belong to tubes that run in parallel.
void Join(std::vector<Vec>& way, const std::vector<const Course*>& stems, float near, bool hasTip = false) {
  constexpr float FromEnds = 1.5f, Touching = 0.1f;
  constexpr int Steps = 4;  // to the next place
  for (const bool last : {false, true}) {
    if (last && hasTip) continue;
    const Vec end = last ? way.back() : way.front();
    Vec nearest = end;
    // Starting from `near` makes it the limit: with no stem within it, `nearest` stays the end
    // itself and the shift below is zero.
    float least = near;
    for (const Course* stem : stems)
      for (size_t i = 0; i + 1 < stem->laid.size(); ++i)
        for (int k = 0; k <= Steps; ++k) {
          const Vec p = glm::mix(stem->laid[i], stem->laid[i + 1], float(k) / Steps);
          const float distance = glm::distance(p, end);
          // An end that touches a stem already is left alone. With `least` at 0 no later place can
          // win, and an earlier find is taken back.
          if (distance < Touching) least = 0, nearest = end;
          if (distance < least && glm::distance(p, stem->laid.front()) > FromEnds && glm::distance(p, stem->laid.back()) > FromEnds) least = distance, nearest = p;
        }
    // What follows bends towards it.
    const size_t bent = std::min<size_t>(3, way.size() - 1);
    // With three places to bend, an end that is off by 0.9 moves by 0.9, the next place by 0.6 and
    // the third by 0.3. A way of two places moves its end alone.
    for (size_t i = 0; i < bent; ++i) way[last ? way.size() - 1 - i : i] += (nearest - end) * (1 - float(i) / float(bent));
  }
}

// The ends of what runs under the skin lie there, too, but for those from which a run goes on into the depth.
void Surface(std::vector<Vec>& way, const std::vector<float>& radii, const Run& run, const std::vector<Run>& all, const TreeStyle& style) {
  constexpr float Touching = 0.3f;
  for (const size_t end : {size_t(0), way.size() - 1}) {
    // The planned end is compared, not way[end]: that one was shifted by Follow and Join, while
    // the other runs are still as planned.
    const Vec meant = end == 0 ? run.way.front() : run.way.back();
    const bool goesOn = std::ranges::any_of(all, [&](const Run& other) {
      return other.laid.value_or(style.laid) != Laid::Flat && std::ranges::any_of(other.way, [&](Vec p) { return glm::distance(p, meant) < Touching; });
    });
    if (!goesOn) way[end] = UnderSkin(way[end], radii[end]);
  }
}

// Lets a way rise or sink until it lies on the front of its bed. It is stretched over the hollows, and where there is no bed it stays.
void LieOn(std::vector<Vec>& way, const std::vector<float>& radii, const Bed& bed, bool goesOn) {
  constexpr float Farthest = 2.5f, Touching = 0.04f;
  std::vector<Field> muscles, vessels;  // the muscles as they are on the left
  // Muscles are modelled on the left, so `gap` mirrors a place on the right before asking them;
  // vessels are asked where they lie.
  for (const std::string& id : bed.of) id.starts_with("m. ") ? muscles.push_back(BeforeVessels(id)) : vessels.push_back(FieldOf(id));
  std::vector<Field> touched;
  for (const std::string& id : bed.on) touched.push_back(FieldOf(id));
  // Distance to the nearest part of the bed. What is in `of` counts as thicker by `above`, what is
  // in `on` is met at its own surface. An empty bed gives 1e6, which lets the search below run out
  // at once.
  const auto gap = [&](Vec p) {
    float least = 1e6f;
    for (const Field& muscle : muscles) least = std::min(least, muscle(p.x < 0 ? Mirror(p) : p) - bed.above);
    for (const Field& vessel : vessels) least = std::min(least, vessel(p) - bed.above);
    for (const Field& vessel : touched) least = std::min(least, vessel(p));
    return least;
  };
  for (size_t i = 0; i < way.size(); ++i) {
    const float room = radii[i] + Touching;
    // The search begins 2.5 in front and goes back by 0.7 of what is left, so that it slows down
    // before the surface: a gap of 1 with a room of 0.3 gives a step of 0.49. The least step of
    // 0.02 makes sure that it ends.
    Vec p = way[i] + Vec(0, 0, Farthest);
    while (p.z > way[i].z - Farthest && gap(p) > room) p.z -= std::max(0.7f * (gap(p) - room), 0.02f);
    // The first place stays where its stem is, and the last one where another run takes over. A
    // search that ran out has found no bed and changes nothing.
    if (i > 0 && (i + 1 < way.size() || !goesOn) && p.z > way[i].z - Farthest) way[i] = p;
  }
  // Places are only lifted here, up to the middle between their neighbours: z of 2, 0, 2 becomes
  // 2, 2, 2. The second round carries a lift on to places that were passed before.
  for (int round = 0; round < 2; ++round)
    for (size_t i = 1; i + 1 < way.size(); ++i) way[i].z = std::max(way[i].z, 0.5f * (way[i - 1].z + way[i + 1].z));
}

// Vessels keep clear of those that were laid before them: veins of arteries, nerves of both. None of these ever join.
std::vector<std::string> LaidBefore(const std::string& id) {
  std::vector<std::string> all;
  for (const char* great : GreatVessels)
    if (KindOf(great) < KindOf(id)) all.push_back(great);
  const Box room = RoomOf(Plans().at(id)), mirrored = Mirrored(room);
  // A tree without a right side of its own is there mirrored as well, so its planned room is also
  // held against the mirrored one.
  for (auto& [other, plan] : Plans())
    if (KindOf(other) < KindOf(id) && (Meet(RoomOf(plan), room) || (!HasOwnRight(other) && Meet(RoomOf(plan), mirrored)))) all.push_back(other);
  return all;
}

// From an end of a run to where it goes on: in the run that begins there, the thickest of several, or a little way along the stem that it leaves.
std::optional<Vec> Onwards(const Run& run, bool last, const std::vector<const Run*>& around) {
  constexpr float Touching = 0.12f, AlongStem = 0.6f, Across = 0.25f;
  const Vec end = last ? run.way.back() : run.way.front(), inner = last ? run.way[run.way.size() - 2] : run.way[1];
  // The length of the answer: as far as the next planned place, but 1 at most.
  const float gap = std::min(glm::distance(inner, end), 1.f);
  const Vec own = glm::normalize(inner - end);
  // Beginning with the run's own width means that only a thicker neighbour decides the direction
  // alone; thinner or equal ones merely add to `others`.
  float thickest = last ? run.last : run.first, least = thickest;
  std::optional<Vec> to;
  Vec others(0);
  for (const Run* other : around) {
    const std::vector<Vec>& way = other->way;
    // A run is known by its two ends rather than its address, so the run itself and any other with
    // the same ends are passed over.
    if (way.size() < 2 || (way.front() == run.way.front() && way.back() == run.way.back())) continue;
    const auto follow = [&](Vec next, float radius) {
      const Vec there = glm::normalize(next - end);
      others += there * radius;
      if (radius > thickest) thickest = radius, to = there;
    };
    if (glm::distance(way.front(), end) < Touching)
      follow(way[1], other->first);
    else if (glm::distance(way.back(), end) < Touching)
      follow(way[way.size() - 2], other->last);
    else if (Apart(end, way) < Touching && std::max(other->first, other->last) > least) {
      const size_t piece = NearestPiece(way, end);
      const Vec along = glm::normalize(way[piece + 1] - way[piece]);
      // `own` points into the run, so the way onwards is against it: if the stem's piece runs
      // along with `own`, it is followed backwards. If they cross nearly at right angles, that
      // says nothing, and the stem's thicker end is taken.
      const float towards = glm::dot(along, own);
      const bool backwards = std::abs(towards) > Across ? towards > 0 : other->first >= other->last;
      // Out of a great vessel it comes straight.
      thickest = 1e6f, to = glm::normalize(glm::mix(-own, backwards ? -along : along, AlongStem * Smooth(0.35f, 0.15f, std::max(other->first, other->last))));
    }
  }
  // With nothing thicker, the neighbours are averaged by their widths. If they cancel each other
  // out, there is no direction to give.
  if (!to && glm::length(others) > 1e-3f) to = glm::normalize(others);
  return to ? std::optional(*to * gap) : std::nullopt;
}

}  // namespace

// The map is made at the first call, so plans can be entered from other static initialisers in any
// order. Adding plans does not move those already there, and references to them stay valid.
std::map<std::string, Plan>& Plans() {
  static std::map<std::string, Plan> plans;
  return plans;
}

// Beginnings are compared, so "a. radialis" also covers "a. radialis_CLONED".
bool IsAmong(const std::string& id, std::span<const char* const> names) {
  return std::ranges::any_of(names, [&](const char* name) { return id.starts_with(name); });
}

// What is in neither list gets None: Lay then leaves out the evening of bends, and PlacesOf
// divides the planned curve by itself.
Room RoomFor(const std::string& id) {
  constexpr const char* Ample[] = {"a. poplitea", "a. femoralis", "v. femoralis", "a. tibialis posterior", "a. radialis", "a. ulnaris", "a. axillaris", "a. circumflexa humeri", "a. temporalis superficialis", "a. occipitalis", "v. poplitea", "v. saphena parva", "v. basilica", "v. mediana cubiti", "vv. radiales", "vv. ulnares", "vv. tibiales", "v. axillaris", "rete venosum", "arcus venosus", "v. jugularis externa", "n. ischiadicus", "n. tibialis", "n. ulnaris", "n. cutaneus antebrachii", "n. obturatorius", "n. genitofemoralis", "n. pudendus", "n. gluteus superior"};
  constexpr const char* Little[] = {"nn. intercostales", "n. radialis", "n. musculocutaneus", "a. brachialis", "a. profunda brachii", "n. suralis", "v. saphena magna", "a. plantaris", "a. dorsalis pedis"};
  return IsAmong(id, Ample) ? Room::Ample : IsAmong(id, Little) ? Room::Little : Room::None;
}

RunPlaces PlacesOf(const Run& run, Room room) {
  constexpr float Step = 1.3f, Closer = 1.1f;
  std::vector<Station> knots;
  std::vector<float> walked{0};
  for (size_t i = 1; i < run.way.size(); ++i) walked.push_back(walked.back() + glm::distance(run.way[i], run.way[i - 1]));
  // Widths go by the length walked, not by the number of knots: from 0.4 to 0.2 over pieces of 3
  // and 1, the middle knot gets 0.25.
  for (size_t i = 0; i < run.way.size(); ++i) knots.push_back({run.way[i], run.radii.empty() ? Mix(run.first, run.last, walked[i] / std::max(walked.back(), 1e-4f)) : run.radii[i]});
  RunPlaces out;
  std::vector<size_t> placeOf;  // of the knots
  if (room == Room::None) {
    for (size_t i = 0; i + 1 < knots.size(); ++i) {
      // A piece of 3.5 is cut into 3 parts, a short one stays whole. Its far knot is left to the
      // next piece, and the last knot is added after the loop, so no place is there twice.
      const int parts = std::max(int(glm::distance(run.way[i + 1], run.way[i]) / Closer), 1);
      placeOf.push_back(out.way.size());
      for (int k = 0; k < parts; ++k) {
        const float t = float(k) / float(parts);
        out.way.push_back(CurveAt(run.way, (float(i) + t) / float(run.way.size() - 1))), out.radii.push_back(Mix(knots[i].width, knots[i + 1].width, t));
      }
    }
    placeOf.push_back(out.way.size()), out.way.push_back(knots.back().at), out.radii.push_back(knots.back().width);
  } else {
    for (const Station& place : Finer(knots, Step)) out.way.push_back(place.at), out.radii.push_back(place.width);
    // Knots are found again by exact equality, which relies on Finer passing them on unchanged;
    // one that is not found would give an index past the end.
    for (const Vec& knot : run.way) placeOf.push_back(size_t(std::ranges::find(out.way, knot) - out.way.begin()));
  }
  out.to = out.way.size() - 1;
  // Runs with widths of their own name `from` and `to` by knot; here these become indices of
  // places.
  if (!run.radii.empty()) return out.from = placeOf[run.from], out.to = placeOf[run.to], out;
  // Replaces the widths from above: without given radii they change evenly from place to place,
  // however far apart the places are.
  for (size_t i = 0; room == Room::None && i <= out.to; ++i) out.radii[i] = Mix(run.first, run.last, float(i) / float(out.to));
  return out;
}

Box RoomOf(Plan& plan) {
  Box box;
  for (const Run& run : plan.Runs())
    for (Vec p : run.way) box.Add(p);
  return box.Grown(1);
}
// Mirroring turns the order of x round, so low and high change places: 2 to 5 becomes -5 to -2.
Box Mirrored(const Box& box) { return {{-box.high.x, box.low.y, box.low.z}, {-box.low.x, box.high.y, box.high.z}}; }
bool Meet(const Box& a, const Box& b) { return glm::all(glm::lessThan(a.low, b.high)) && glm::all(glm::lessThan(b.low, a.high)); }

bool HasOwnRight(const std::string& id) { return id.ends_with("_CLONED") || Plans().count(id + "_CLONED"); }

bool IsNerve(const std::string& id) {
  constexpr const char* Nerves[] = {"n. ", "nn. ", "plexus "};
  return IsAmong(id, Nerves);
}

// Whatever is neither nerve nor vein by its beginning counts as an artery. LaidBefore compares
// these kinds by their order, which decides who gives way.
Kind KindOf(const std::string& id) {
  constexpr const char* Veins[] = {"v. ", "vv. ", "venae ", "rete ", "sinus ", "arcus venosus "};
  return IsNerve(id) ? Nerve : IsAmong(id, Veins) ? Vein : Artery;
}

// Measured to the pieces, not just to the places. The lower limit on the divisor keeps a piece of
// no length from dividing by zero; fewer than two places give 1e6.
float Apart(Vec p, const std::vector<Vec>& way) {
  float least = 1e6f;
  for (size_t i = 0; i + 1 < way.size(); ++i) {
    const Vec along = way[i + 1] - way[i];
    least = std::min(least, glm::distance(p, way[i] + along * std::clamp(glm::dot(p - way[i], along) / std::max(glm::dot(along, along), 1e-6f), 0.f, 1.f)));
  }
  return least;
}

// Gives the index of the piece's first place, and the earlier piece if two are equally near. A
// caller that reads the place after it needs a way of at least two.
size_t NearestPiece(const std::vector<Vec>& way, Vec p) {
  size_t nearest = 0;
  float least = 1e6f;
  for (size_t i = 0; i + 1 < way.size(); ++i)
    if (const float away = Apart(p, {way[i], way[i + 1]}); away < least) least = away, nearest = i;
  return nearest;
}

// The pointers lead into `runs` and into the plans, so neither may change while they are in use.
std::vector<const Run*> RunsAround(const std::string& id, const std::vector<Run>& runs) {
  std::vector<const Run*> all;
  for (const Run& run : runs) all.push_back(&run);
  if (id.empty()) return all;
  const TreeStyle& style = Plans().at(id).style;
  for (auto& [other, plan] : Plans())
    if (other != id && KindOf(other) == KindOf(id) && (plan.isWritten || std::ranges::count(style.with, other) || std::ranges::count(style.into, other)))
      for (const Run& run : plan.Runs()) all.push_back(&run);
  return all;
}

bool IsFree(const Run& run, bool last, const std::string& id, const std::vector<const Run*>& around) {
  constexpr float Touching = 0.12f;
  const Vec end = last ? run.way.back() : run.way.front();
  // The great vessels are asked through their fields, as they need not be among the runs.
  for (const char* great : GreatVessels)
    if (KindOf(great) == KindOf(id) && FieldOf(great)(end) < 2 * Touching) return false;
  return std::ranges::none_of(around, [&](const Run* next) {
    const bool isSame = next->way.size() == run.way.size() && next->way.front() == run.way.front() && next->way.back() == run.way.back();
    // The mirrored end is tried as well, so that an end at the middle which meets its counterpart
    // from the other side is not taken for free.
    return !isSame && std::min(Apart(end, next->way), Apart(Mirror(end), next->way)) < Touching + std::max(next->first, next->last);
  });
}

const std::vector<Course>& CoursesOf(const std::string& id) {
  Plan& plan = Plans().at(id);
  // Laid at the first request and kept; other threads that ask meanwhile wait for it. Later
  // changes to the plan's runs or style have no effect on the courses.
  std::call_once(plan.coursesOnce, [&] { plan.courses = CoursesOf(plan.Runs(), plan.style, id); });
  return plan.courses;
}

std::vector<Course> CoursesOf(const std::vector<Run>& runs, const TreeStyle& style, const std::string& id) {
  constexpr float NearOwn = 1.2f, NearOthers = 0.6f;
  const auto coursesOf = [](const std::vector<std::string>& trees) {
    std::vector<const Course*> all;
    for (const std::string& tree : trees)
      for (const Course& course : CoursesOf(tree)) all.push_back(&course);
    return all;
  };
  std::vector<const Course*> leaders = coursesOf(style.with), own;
  const std::vector<const Course*> joined = coursesOf(style.into);
  const std::vector<std::string> around = id.empty() ? std::vector<std::string>{} : LaidBefore(id);
  std::vector<std::string> veins;  // right under the skin, where nerves alone give way, and to nothing else
  // Great vessels may stand in `around` without having a plan, hence the count before the look
  // into the map.
  if (IsNerve(id)) std::ranges::copy_if(around, std::back_inserter(veins), [](const std::string& other) { return Plans().count(other) && Plans().at(other).style.laid == Laid::Flat; });
  const std::vector<const Run*> kin = RunsAround(id, runs);
  const Room room = RoomFor(id);
  std::vector<Course> courses;
  // `leaders` and `own` keep pointers into `courses`. Without this reserve, growing would move the
  // courses and leave those pointers dangling.
  courses.reserve(runs.size());
  for (const Run& run : runs) {
    const RunPlaces places = PlacesOf(run, room);
    std::vector<Vec> led = places.way;
    const Laid laid = run.laid.value_or(style.laid);
    const bool goesOn = std::ranges::any_of(runs, [&](const Run& other) { return &other != &run && std::ranges::any_of(other.way, [&](Vec p) { return glm::distance(p, run.way.back()) < 0.1f; }); });
    if (laid == Laid::OnBed) LieOn(led, places.radii, style.bed, goesOn);
    // Following comes first, as it moves whole stretches and would pull joined ends off again.
    // Another tree is joined within 0.6, the own one within 1.2. Only a nerve or a flat run that
    // tapers to a free end keeps its tip.
    Follow(led, leaders), Join(led, joined, NearOthers), Join(led, own, NearOwn, (IsNerve(id) || laid == Laid::Flat) && run.last < run.first && IsFree(run, true, id, kin));
    if (laid == Laid::Flat) Surface(led, places.radii, run, runs, style);
    std::vector<std::string> through = style.through;
    through.insert(through.end(), run.through.begin(), run.through.end());
    // Flat runs heed only `veins`, which stays empty unless this is a nerve.
    const Laying laying{laid, through, style.past, laid == Laid::Flat ? veins : around, Onwards(run, false, kin), Onwards(run, true, kin), room};
    // The planned places are kept as meant, not the led ones, so that ShiftAt hands on to later
    // runs the whole move, including what came from following and joining.
    courses.push_back({places.way, Lay(led, places.radii, laying), laying});
    leaders.push_back(&courses.back()), own.push_back(&courses.back());
  }
  return courses;
}

}  // namespace sample
