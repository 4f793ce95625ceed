#include "body/vessels/Vessel.h"

#include <mutex>
#include <set>
#include <span>

#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/skeleton/Openings.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"

namespace sample {

using namespace mark;

namespace {

struct Plan {
  std::function<std::vector<Run>()> makeRuns;
  TreeStyle style;
  std::vector<Run> runs;
  std::vector<Course> courses;
  Field heeded;
  std::once_flag runsOnce, coursesOnce, heededOnce;
  bool isWritten = false;  // its runs ask for no other shape

  const std::vector<Run>& Runs() {
    std::call_once(runsOnce, [this] { runs = makeRuns(); });
    return runs;
  }
};

std::map<std::string, Plan>& Plans() {
  static std::map<std::string, Plan> plans;
  return plans;
}

bool IsAmong(const std::string& id, std::span<const char* const> names) {
  return std::ranges::any_of(names, [&](const char* name) { return id.starts_with(name); });
}

// What has room enough bends as smoothly as what has grown, and runs out into twigs; the others keep to their places.
Room RoomFor(const std::string& id) {
  constexpr const char* Ample[] = {"a. poplitea", "a. femoralis", "v. femoralis", "a. tibialis posterior", "a. radialis", "a. ulnaris", "a. axillaris", "a. circumflexa humeri", "a. temporalis superficialis", "a. occipitalis", "v. poplitea", "v. saphena parva", "v. basilica", "v. mediana cubiti", "vv. radiales", "vv. ulnares", "vv. tibiales", "v. axillaris", "rete venosum", "arcus venosus", "v. jugularis externa", "n. ischiadicus", "n. tibialis", "n. ulnaris", "n. cutaneus antebrachii", "n. obturatorius", "n. genitofemoralis", "n. pudendus", "n. gluteus superior"};
  constexpr const char* Little[] = {"nn. intercostales", "n. radialis", "n. musculocutaneus", "a. brachialis", "a. profunda brachii", "n. suralis", "v. saphena magna", "a. plantaris", "a. dorsalis pedis"};
  return IsAmong(id, Ample) ? Room::Ample : IsAmong(id, Little) ? Room::Little : Room::None;
}

// The places of a run, a centimetre apart, with the radius there; its tube runs between two of them.
struct Places {
  std::vector<Vec> way;
  std::vector<float> radii;
  size_t from = 0, to = 0;
};
Places PlacesOf(const Run& run, Room room) {
  constexpr float Step = 1.3f, Closer = 1.1f;
  std::vector<Station> knots;
  std::vector<float> walked{0};
  for (size_t i = 1; i < run.way.size(); ++i) walked.push_back(walked.back() + glm::distance(run.way[i], run.way[i - 1]));
  for (size_t i = 0; i < run.way.size(); ++i) knots.push_back({run.way[i], run.radii.empty() ? Mix(run.first, run.last, walked[i] / std::max(walked.back(), 1e-4f)) : run.radii[i]});
  Places out;
  std::vector<size_t> placeOf;  // of the knots
  if (room == Room::None) {
    for (size_t i = 0; i + 1 < knots.size(); ++i) {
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
    for (const Vec& knot : run.way) placeOf.push_back(size_t(std::ranges::find(out.way, knot) - out.way.begin()));
  }
  out.to = out.way.size() - 1;
  if (!run.radii.empty()) return out.from = placeOf[run.from], out.to = placeOf[run.to], out;
  for (size_t i = 0; room == Room::None && i <= out.to; ++i) out.radii[i] = Mix(run.first, run.last, float(i) / float(out.to));
  return out;
}

// A direction that a way does not take.
Vec Across(Vec along) {
  along = glm::abs(along);
  return along.x <= along.y || along.x <= along.z ? Vec(1, 0, 0) : along.y < along.z ? Vec(0, 1, 0) : Vec(0, 0, 1);
}

// Follows what it runs beside or begins on.
void Follow(std::vector<Vec>& way, const std::vector<const Course*>& leaders) {
  for (Vec& p : way) {
    const Course* nearest = nullptr;
    for (const Course* leader : leaders)
      if (!nearest || leader->DistanceTo(p) < nearest->DistanceTo(p)) nearest = leader;
    if (nearest) p += nearest->ShiftAt(p);
  }
}

// Takes an end onto the tube that it leaves. Ends that lie beside the stem's ends belong to tubes that run in parallel.
void Join(std::vector<Vec>& way, const std::vector<const Course*>& stems, float near) {
  constexpr float FromEnds = 1.5f, Touching = 0.1f;
  constexpr int Steps = 4;  // to the next place
  for (const bool last : {false, true}) {
    const Vec end = last ? way.back() : way.front();
    Vec nearest = end;
    float least = near;
    for (const Course* stem : stems)
      for (size_t i = 0; i + 1 < stem->laid.size(); ++i)
        for (int k = 0; k <= Steps; ++k) {
          const Vec p = glm::mix(stem->laid[i], stem->laid[i + 1], float(k) / Steps);
          const float distance = glm::distance(p, end);
          if (distance < Touching) least = 0, nearest = end;
          if (distance < least && glm::distance(p, stem->laid.front()) > FromEnds && glm::distance(p, stem->laid.back()) > FromEnds) least = distance, nearest = p;
        }
    // What follows bends towards it.
    const size_t bent = std::min<size_t>(3, way.size() - 1);
    for (size_t i = 0; i < bent; ++i) way[last ? way.size() - 1 - i : i] += (nearest - end) * (1 - float(i) / float(bent));
  }
}

// The ends of what runs under the skin lie there, too, but for those from which a run goes on into the depth.
void Surface(std::vector<Vec>& way, const std::vector<float>& radii, const Run& run, const std::vector<Run>& all, const TreeStyle& style) {
  constexpr float Touching = 0.3f;
  for (const size_t end : {size_t(0), way.size() - 1}) {
    const Vec meant = end == 0 ? run.way.front() : run.way.back();
    const bool goesOn = std::ranges::any_of(all, [&](const Run& other) {
      return other.laid.value_or(style.laid) != Laid::Flat && std::ranges::any_of(other.way, [&](Vec p) { return glm::distance(p, meant) < Touching; });
    });
    if (!goesOn) way[end] = UnderSkin(way[end], radii[end]);
  }
}

bool BeginsWithAny(const std::string& id, std::initializer_list<const char*> words) {
  return std::any_of(words.begin(), words.end(), [&](const char* word) { return id.rfind(word, 0) == 0; });
}

// Lets a way rise or sink until it lies on the front of its bed. It is stretched over the hollows, and where there is no bed it stays.
void LieOn(std::vector<Vec>& way, const std::vector<float>& radii, const Bed& bed, bool goesOn) {
  constexpr float Farthest = 2.5f, Touching = 0.04f;
  const auto isMuscle = [](const std::string& id) { return BeginsWithAny(id, {"m. "}); };
  std::vector<Field> muscles, vessels;  // the muscles as they are on the left
  for (const std::string& id : bed.of) isMuscle(id) ? muscles.push_back(BeforeVessels(id)) : vessels.push_back(FieldOf(id));
  std::vector<Field> touched;
  for (const std::string& id : bed.on) touched.push_back(FieldOf(id));
  const auto gap = [&](Vec p) {
    float least = 1e6f;
    for (const Field& muscle : muscles) least = std::min(least, muscle(p.x < 0 ? Mirror(p) : p) - bed.above);
    for (const Field& vessel : vessels) least = std::min(least, vessel(p) - bed.above);
    for (const Field& vessel : touched) least = std::min(least, vessel(p));
    return least;
  };
  for (size_t i = 0; i < way.size(); ++i) {
    const float room = radii[i] + Touching;
    Vec p = way[i] + Vec(0, 0, Farthest);
    while (p.z > way[i].z - Farthest && gap(p) > room) p.z -= std::max(0.7f * (gap(p) - room), 0.02f);
    if (i > 0 && (i + 1 < way.size() || !goesOn) && p.z > way[i].z - Farthest) way[i] = p;
  }
  for (int round = 0; round < 2; ++round)
    for (size_t i = 1; i + 1 < way.size(); ++i) way[i].z = std::max(way[i].z, 0.5f * (way[i - 1].z + way[i + 1].z));
}

// Around the places of a tree, and where it may give way to.
Box RoomOf(Plan& plan) {
  Box box;
  for (const Run& run : plan.Runs())
    for (Vec p : run.way) box.Add(p);
  return box.Grown(1);
}
// The same on the right.
Box Mirrored(const Box& box) { return {{-box.high.x, box.low.y, box.low.z}, {-box.low.x, box.high.y, box.high.z}}; }
bool Meet(const Box& a, const Box& b) { return glm::all(glm::lessThan(a.low, b.high)) && glm::all(glm::lessThan(b.low, a.high)); }

bool HasOwnRight(const std::string& id) { return id.ends_with("_CLONED") || Plans().count(id + "_CLONED"); }

bool IsNerve(const std::string& id) { return BeginsWithAny(id, {"n. ", "nn. ", "plexus "}); }

enum Kind { Artery, Vein, Nerve };
Kind KindOf(const std::string& id) { return IsNerve(id) ? Nerve : BeginsWithAny(id, {"v. ", "vv. ", "venae ", "rete ", "sinus ", "arcus venosus "}) ? Vein : Artery; }

constexpr const char* GreatVessels[] = {"pars ascendens aortae", "arcus aortae", "pars thoracica aortae", "pars abdominalis aortae", "truncus pulmonalis", "v. cava superior", "v. cava inferior"};

// Vessels keep clear of those that were laid before them: veins of arteries, nerves of both. None of these ever join.
std::vector<std::string> LaidBefore(const std::string& id) {
  std::vector<std::string> all;
  for (const char* great : GreatVessels)
    if (KindOf(great) < KindOf(id)) all.push_back(great);
  const Box room = RoomOf(Plans().at(id)), mirrored = Mirrored(room);
  for (auto& [other, plan] : Plans())
    if (KindOf(other) < KindOf(id) && (Meet(RoomOf(plan), room) || (!HasOwnRight(other) && Meet(RoomOf(plan), mirrored)))) all.push_back(other);
  return all;
}

float Apart(Vec p, const std::vector<Vec>& way) {
  float least = 1e6f;
  for (size_t i = 0; i + 1 < way.size(); ++i) {
    const Vec along = way[i + 1] - way[i];
    least = std::min(least, glm::distance(p, way[i] + along * std::clamp(glm::dot(p - way[i], along) / std::max(glm::dot(along, along), 1e-6f), 0.f, 1.f)));
  }
  return least;
}

// The piece of a way that is nearest to a place.
size_t NearestPiece(const std::vector<Vec>& way, Vec p) {
  size_t nearest = 0;
  float least = 1e6f;
  for (size_t i = 0; i + 1 < way.size(); ++i)
    if (const float away = Apart(p, {way[i], way[i + 1]}); away < least) least = away, nearest = i;
  return nearest;
}

// The runs of its kind that a run may go on in.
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

// From an end of a run to where it goes on: in the run that begins there, the thickest of several, or a little way along the stem that it leaves.
std::optional<Vec> Onwards(const Run& run, bool last, const std::vector<const Run*>& around) {
  constexpr float Touching = 0.12f, AlongStem = 0.6f, Across = 0.25f;
  const Vec end = last ? run.way.back() : run.way.front(), inner = last ? run.way[run.way.size() - 2] : run.way[1];
  const float gap = std::min(glm::distance(inner, end), 1.f);
  const Vec own = glm::normalize(inner - end);
  float thickest = last ? run.last : run.first, least = thickest;
  std::optional<Vec> to;
  Vec others(0);
  for (const Run* other : around) {
    const std::vector<Vec>& way = other->way;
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
      const float towards = glm::dot(along, own);
      const bool backwards = std::abs(towards) > Across ? towards > 0 : other->first >= other->last;
      // Out of a great vessel it comes straight.
      thickest = 1e6f, to = glm::normalize(glm::mix(-own, backwards ? -along : along, AlongStem * Smooth(0.35f, 0.15f, std::max(other->first, other->last))));
    }
  }
  if (!to && glm::length(others) > 1e-3f) to = glm::normalize(others);
  return to ? std::optional(*to * gap) : std::nullopt;
}

std::vector<Course> CoursesOf(const std::vector<Run>& runs, const TreeStyle& style, const std::string& id);
const std::vector<Course>& CoursesOf(const std::string& id) {
  Plan& plan = Plans().at(id);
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
  if (IsNerve(id)) std::ranges::copy_if(around, std::back_inserter(veins), [](const std::string& other) { return Plans().count(other) && Plans().at(other).style.laid == Laid::Flat; });
  const std::vector<const Run*> kin = RunsAround(id, runs);
  const Room room = RoomFor(id);
  std::vector<Course> courses;
  courses.reserve(runs.size());
  for (const Run& run : runs) {
    const Places places = PlacesOf(run, room);
    std::vector<Vec> led = places.way;
    const Laid laid = run.laid.value_or(style.laid);
    const bool goesOn = std::ranges::any_of(runs, [&](const Run& other) { return &other != &run && std::ranges::any_of(other.way, [&](Vec p) { return glm::distance(p, run.way.back()) < 0.1f; }); });
    if (laid == Laid::OnBed) LieOn(led, places.radii, style.bed, goesOn);
    Follow(led, leaders), Join(led, joined, NearOthers), Join(led, own, NearOwn);
    if (laid == Laid::Flat) Surface(led, places.radii, run, runs, style);
    std::vector<std::string> through = style.through;
    through.insert(through.end(), run.through.begin(), run.through.end());
    courses.push_back({places.way, Lay(led, places.radii, {laid, through, style.past, laid == Laid::Flat ? veins : around, Onwards(run, false, kin), Onwards(run, true, kin), room})});
    leaders.push_back(&courses.back()), own.push_back(&courses.back());
  }
  return courses;
}

struct Piece {
  Vec from, to;
  float radius;
};
// Where the veins right under the skin are meant to run: the muscles are laid by that, before any vein.
std::vector<Piece> VeinsUnderSkin() {
  std::vector<Piece> pieces;
  for (auto& [id, plan] : Plans()) {
    if (!BeginsWithAny(id, {"v. "}) || plan.style.laid != Laid::Flat) continue;
    for (const Run& run : plan.Runs()) {
      if (run.laid) continue;
      Places places = PlacesOf(run, Room::None);
      for (size_t i = 0; i < places.way.size(); ++i) places.way[i] = Onto(BodyForm(), places.way[i], -places.radii[i] - UnderTheSkin);
      for (size_t i = 0; i + 1 < places.way.size(); ++i) pieces.push_back({places.way[i], places.way[i + 1], places.radii[i]});
    }
  }
  return pieces;
}

// Whether nothing of its kind goes on from the end of a run.
bool IsFree(const Run& run, bool last, const std::string& id, const std::vector<const Run*>& around) {
  constexpr float Touching = 0.12f;
  const Vec end = last ? run.way.back() : run.way.front();
  for (const char* great : GreatVessels)
    if (KindOf(great) == KindOf(id) && FieldOf(great)(end) < 2 * Touching) return false;
  return std::ranges::none_of(around, [&](const Run* next) {
    const bool isSame = next->way.size() == run.way.size() && next->way.front() == run.way.front() && next->way.back() == run.way.back();
    return !isSame && std::min(Apart(end, next->way), Apart(Mirror(end), next->way)) < Touching + std::max(next->first, next->last);
  });
}

// Nothing ends like a cut pipe: what goes on in no other becomes thinner until it is no longer seen.
void Taper(std::vector<Station>& tube, Room room) {
  constexpr float Long = 14, Shortest = 1.4f;  // as many radii, and centimetres
  const bool isFine = room != Room::None;
  const float point = isFine ? 0.3f : 0.45f, finest = isFine ? 0.028f : 0.042f;
  std::vector<float> away(tube.size(), 0);
  for (size_t i = tube.size() - 1; i-- > 0;) away[i] = away[i + 1] + glm::distance(tube[i].at, tube[i + 1].at);
  const float length = isFine ? std::min(std::max(Long * tube.back().width, Shortest), 0.6f * away.front()) : std::min(2.6f, 0.5f * away.front());
  for (size_t i = 0; i < tube.size(); ++i) {
    const float share = std::min(away[i] / length, 1.f);
    tube[i].width = std::max(tube[i].width * Mix(point, 1, share * (2 - share)), std::min(tube[i].width, finest));
  }
}

// These end where there is no room for more.
constexpr const char* WithoutTwigs[] = {"nn. intercostales", "a. plantaris", "a. dorsalis pedis", "n. ulnaris", "aa. digitales palmares"};

// A finer one that leaves a tube before its end, and spreads out beside it below the skin.
std::vector<Station> TwigOf(const std::vector<Station>& tube, Laid laid, float towards) {
  constexpr float Long = 11, Shortest = 0.9f, Longest = 2.4f, Thinner = 0.62f, Spread = 0.55f, Finest = 0.025f;
  constexpr int Places = 5;
  const float radius = tube.back().width, length = std::clamp(Long * radius, Shortest, Longest);
  size_t at = tube.size() - 1;
  for (float back = 0; at > 1 && back < 0.8f * length; --at) back += glm::distance(tube[at].at, tube[at - 1].at);
  const Vec along = glm::normalize(tube[std::min(at + 1, tube.size() - 1)].at - tube[at - 1].at), aside = glm::normalize(glm::cross(along, SkinNormal(tube[at].at))) * towards;
  std::vector<Station> twig;
  for (int i = 0; i < Places; ++i) {
    const float share = float(i) / (Places - 1), width = std::max(Thinner * tube[at].width * Mix(1, 0.35f, share), Finest);
    const Vec p = tube[at].at + (along * 0.85f * share + aside * Spread * std::pow(share, 1.3f)) * length;
    twig.push_back({laid == Laid::Flat && i > 0 ? UnderSkin(p, width) : p, width});
  }
  return twig;
}

// Not one that tapers all along, nor a stem that enters an organ.
bool IsSlender(const std::string& id, const Run& run) {
  constexpr float Thickest = 0.14f, Tapering = 0.62f;
  const auto [thin, thick] = std::minmax(run.first, run.last);
  return Plans().at(id).isWritten && KindOf(id) != Nerve && thin < thick && thin <= Thickest && thin >= Tapering * thick;
}

// What the ends of a tree open into, of its own kind.
std::vector<Field> HostsOf(const std::string& id) {
  std::vector<Field> hosts;
  if (id.empty() || IsNerve(id)) return hosts;
  Plan& plan = Plans().at(id);
  const auto isOpenedInto = [&](const Field& host) {
    return std::ranges::any_of(plan.Runs(), [&](const Run& run) { return run.radii.empty() && (host(run.way.front()) < 0 || host(run.way.back()) < 0); });
  };
  const auto add = [&](const std::string& other) {
    if (const Field host = FieldOf(other); KindOf(other) == KindOf(id) && isOpenedInto(host)) hosts.push_back(host);
  };
  for (const char* great : GreatVessels) add(great);
  for (const auto* named : {&plan.style.into, &plan.style.with})
    for (const std::string& other : *named) add(other);
  return hosts;
}

// Gives a tube another beginning. What comes `after` that, of its finer places, stays as it was.
void BeginWith(std::vector<Station>& tube, std::vector<Station> beginning, std::span<const Station> after) {
  const auto isAfter = [&](const Station& place) { return std::ranges::find(after, place.at, &Station::at) != after.end(); };
  beginning.insert(beginning.end(), std::ranges::find_if(tube, isAfter), tube.end());
  tube = std::move(beginning);
}

// Out of the wall of another vessel a tube comes like a funnel, and nothing of it is left within.
void Open(std::vector<Station>& tube, const std::vector<Field>& hosts) {
  constexpr float Step = 0.1f, Within = 0.18f, Wider = 0.8f, Widest = 0.16f, Reach = 2.4f, Farthest = 0.5f, Thickest = 0.3f;
  for (int end = 0; end < 2; ++end, std::ranges::reverse(tube)) {
    const auto host = std::ranges::find_if(hosts, [&](const Field& one) { return one(tube.front().at) < 0; });
    if (host == hosts.end() || tube.front().width > Thickest) continue;
    const std::vector<Station> fine = Finer(tube, Step);
    size_t first = 0;
    float deepest = 0;
    for (; first + 2 < fine.size() && ((*host)(fine[first].at) < -Within || first == 0); ++first) deepest = std::min(deepest, (*host)(fine[first].at));
    const float radius = tube.front().width, reach = std::min(Reach * radius, Farthest), more = std::clamp(-0.6f * deepest - radius, 0.f, std::min(Wider * radius, Widest));
    size_t last = first;
    while (last + 2 < fine.size() && (*host)(fine[last].at) < reach) ++last;
    if (2 * last > fine.size()) continue;  // it runs along the wall
    std::vector<Station> open(fine.begin() + long(first), fine.begin() + long(last) + 1);
    for (Station& place : open) {
      const float share = 1 - std::clamp((*host)(place.at) / reach, 0.f, 1.f);
      place.width += more * share * share;
    }
    BeginWith(tube, std::move(open), std::span(fine).subspan(last + 1));
  }
}

float RadiusAt(const Run& run, size_t place) { return run.radii.empty() ? Mix(run.first, run.last, float(place) / float(run.way.size() - 1)) : run.radii[place]; }

// A stretch of another run around a place on it, moved with what it joins.
void AddStretch(std::vector<Field>& pieces, const Run& run, Vec at, Vec by) {
  const size_t piece = NearestPiece(run.way, at);
  for (size_t i = piece > 0 ? piece - 1 : 0; i < std::min(piece + 2, run.way.size() - 1); ++i) pieces.push_back(Capsule(run.way[i] + by, run.way[i + 1] + by, RadiusAt(run, i), RadiusAt(run, i + 1)));
}

// The thicker ones of its kind in which a run begins or ends, there.
std::optional<Field> StemAt(const Run& run, bool last, Vec laid, const std::vector<const Run*>& around) {
  constexpr float Touching = 0.12f, Thicker = 1.2f;  // what goes on under another name is no fork
  const Vec end = last ? run.way.back() : run.way.front(), by = laid - end;
  std::vector<Field> stems;
  for (const Run* other : around) {
    const std::vector<Vec>& way = other->way;
    if (other == &run || way.size() < 2 || (way.front() == run.way.front() && way.back() == run.way.back()) || Apart(end, way) > Touching) continue;
    const size_t piece = NearestPiece(way, end);
    if (std::max(RadiusAt(*other, piece), RadiusAt(*other, piece + 1)) >= Thicker * (last ? run.last : run.first)) AddStretch(stems, *other, end, by);
  }
  return stems.empty() ? std::nullopt : std::optional(JoinAll(stems));
}

// Where a tube leaves a thicker one, it is wider, so that they fork as what has grown does.
void Flare(std::vector<Station>& tube, const Field& stem) {
  constexpr float Step = 0.12f, Reach = 2.6f, Wider = 0.4f, Longest = 7;
  const float radius = tube.front().width;
  const std::vector<Station> fine = Finer(tube, Step);
  size_t last = 0;
  while (last + 1 < fine.size() && stem(fine[last].at) < Reach * radius) ++last;
  if (2 * last > fine.size() || glm::distance(fine[last].at, fine[0].at) > Longest * radius) return;  // it runs along the stem
  std::vector<Station> flared(fine.begin(), fine.begin() + long(last) + 1);
  for (Station& place : flared) {
    const float share = 1 - std::clamp(stem(place.at) / (Reach * radius), 0.f, 1.f);
    place.width += Wider * radius * share * share;
  }
  BeginWith(tube, std::move(flared), std::span(fine).subspan(last + 1));
}

// A tree and what it forks into, or comes from, as one form: lit as that, they show no seam.
Field Forked(const std::string& id, const std::vector<Field>& hosts) {
  constexpr float Touching = 0.12f, Blend = 0.3f;
  std::vector<Field> all = hosts;
  const std::vector<Run>& runs = Plans().at(id).Runs();
  for (const Run* other : RunsAround(id, runs)) {
    if (other >= runs.data() && other < runs.data() + runs.size()) continue;
    for (size_t i = 0; i < runs.size(); ++i)
      for (const auto& [ends, way] : {std::pair(&runs[i].way, &other->way), std::pair(&other->way, &runs[i].way)})
        for (const Vec end : {ends->front(), ends->back()})
          if (Apart(end, *way) < Touching) AddStretch(all, *other, end, CoursesOf(id)[i].ShiftAt(end));
  }
  return all.empty() ? Field() : FieldOf(id).Join(JoinAll(all), Blend);
}

// The thin nerves of the limbs and of the belly's wall are drawn thicker than they are: the whole figure would not show them. Their neighbours
// heed their own thickness, and where these are close, there is less room.
enum class Thickness { Own, Drawn };
float DrawnWidth(const std::string& id, float radius, Vec at) {
  constexpr const char *Close[] = {"n. medianus", "n. fibularis superficialis"}, *Tight[] = {"n. suralis", "n. cutaneus antebrachii", "nn. digitales palmares"}, *InWall[] = {"n. iliohypogastricus", "n. ilioinguinalis"};
  constexpr float More = 0.04f, Less = 0.01f, Thin = 0.14f, Thick = 0.22f;
  if (IsAmong(id, Tight)) return radius;
  const float inLeg = Smooth(92, 86, at.y), inArm = Smooth(15, 18, std::abs(at.x));
  return radius + (IsAmong(id, Close) ? Less : More) * Smooth(Thick, Thin, radius) * (IsAmong(id, InWall) ? 1 : std::max(inLeg, inArm));
}

// These keep to their places: there is no room beside them.
constexpr const char* Cramped[] = {"a. carotis interna", "a. facialis", "a. profunda brachii", "a. temporalis superficialis", "v. basilica", "plexus brachialis", "plexus cervicalis", "v. azygos", "v. hemiazygos", "aa. intercostales posteriores", "a. mesenterica superior", "v. mesenterica superior", "arcus palmaris profundus"};

// What grows has no corners: each place is drawn towards its neighbours, though never far from where it was laid.
void Soften(std::vector<Station>& tube) {
  constexpr float Step = 0.4f, Farthest = 0.09f, Thin = 0.2f;  // thin ones pass where there is little room
  constexpr int Rounds = 6;
  if (tube.size() < 3) return;
  tube = Finer(tube, Step);
  const std::vector<Station> laid = tube;
  for (int round = 0; round < Rounds; ++round) {
    const std::vector<Station> before = tube;
    for (size_t i = 1; i + 1 < tube.size(); ++i) {
      const Vec by = 0.25f * (before[i - 1].at + 2.f * before[i].at + before[i + 1].at) - laid[i].at;
      const float farthest = Farthest * std::min(laid[i].width / Thin, 1.f);
      tube[i].at = laid[i].at + by * std::min(1.f, farthest / std::max(glm::length(by), 1e-5f));
    }
  }
}

struct Tubes {
  Branches branches;
  std::vector<float> least;  // the radius that must not be lost: a tip may be, but no more of the tube
  float thinnest = 1;
};
Tubes TubesOf(const std::string& id, const std::vector<Run>& runs, const std::vector<Course>& courses, Thickness thickness) {
  constexpr float Step = 0.45f, ThickEnd = 0.14f;
  const std::vector<const Run*> around = RunsAround(id, runs);
  const Room room = RoomFor(id);
  const Laid laid = id.empty() ? Laid::Free : Plans().at(id).style.laid;
  const std::vector<Field> hosts = HostsOf(id);
  const bool isSoft = !id.empty() && Plans().at(id).style.isSoft;
  const bool isDrawnNerve = IsNerve(id) && thickness == Thickness::Drawn;
  Tubes tubes;
  Branches twigs;
  for (size_t i = 0; i < runs.size(); ++i) {
    const Places places = PlacesOf(runs[i], room);
    std::vector<Station> tube;
    float least = 1;
    for (size_t k = places.from; k <= places.to; ++k) {
      const Vec at = courses[i].laid[k];
      tube.push_back({at, isDrawnNerve ? DrawnWidth(id, places.radii[k], at) : places.radii[k]}), least = std::min(least, tube.back().width);
    }
    if (!id.empty() && room == Room::None && !isSoft && !IsAmong(id, Cramped) && runs[i].radii.empty()) Soften(tube);
    const bool isLast = runs[i].last <= runs[i].first, runsOut = !id.empty() && (room != Room::None || (isSoft && runs[i].last < runs[i].first) || IsSlender(id, runs[i])) && runs[i].radii.empty() && IsFree(runs[i], isLast, id, around);
    if (runsOut) {
      if (!isLast) std::ranges::reverse(tube);
      if (room != Room::None) tube = Finer(tube, Step);
      const bool hasTwigs = room != Room::None && !IsAmong(id, WithoutTwigs);
      for (const float towards : {-1.f, 1.f})
        if (hasTwigs && (towards > 0 || least > ThickEnd)) twigs.push_back(TwigOf(tube, runs[i].laid.value_or(laid), towards));
      Taper(tube, room);
      if (!isLast) std::ranges::reverse(tube);
    }
    if (runs[i].radii.empty()) {
      if (!id.empty() && !IsNerve(id) && !IsAmong(id, Cramped))
        for (const bool last : {false, true}) {
          if (last) std::ranges::reverse(tube);
          if (const auto stem = StemAt(runs[i], last, tube.front().at, around)) Flare(tube, *stem);
          if (last) std::ranges::reverse(tube);
        }
      Open(tube, hosts);
    }
    tubes.branches.push_back(tube), tubes.least.push_back(runsOut ? least : 0), tubes.thinnest = std::min(tubes.thinnest, least);
  }
  for (const auto& twig : twigs) tubes.branches.push_back(twig), tubes.least.push_back(twig.front().width);
  return tubes;
}

Field TreeOf(const std::string& id, const std::vector<Run>& runs, const std::vector<Course>& courses, Thickness thickness = Thickness::Own) {
  const Tubes tubes = TubesOf(id, runs, courses, thickness);
  std::vector<Field> fields;
  for (size_t i = 0; i < tubes.branches.size(); ++i) {
    const std::vector<Station>& tube = tubes.branches[i];
    fields.push_back(Sweep(tube, {.side = Across(tube.back().at - tube.front().at), .thinnest = 2 * tubes.least[i]}));
  }
  return JoinAll(fields, tubes.thinnest * 0.8f);
}

// The same tubes as lines that bend as they do.
Branches LinesOf(const std::string& id) {
  const float Step = IsNerve(id) ? 0.3f : 0.15f;
  Branches lines = TubesOf(id, Plans().at(id).Runs(), CoursesOf(id), Thickness::Drawn).branches;
  for (auto& line : lines) line = Finer(line, Step);
  return lines;
}

// What its neighbours leave free for it.
const Field& HeededFormOf(const std::string& id) {
  if (!IsNerve(id)) return FieldOf(id);
  Plan& plan = Plans().at(id);
  std::call_once(plan.heededOnce, [&] { plan.heeded = TreeOf(id, plan.Runs(), CoursesOf(id)); });
  return plan.heeded;
}

}  // namespace

Field Tree(const std::vector<Run>& runs, const TreeStyle& style) { return TreeOf("", runs, CoursesOf(runs, style, "")); }

Shape& AddTree(ShapeList& list, const std::string& id, const std::vector<Run>& runs, Laid laid) { return AddTree(list, id, runs, TreeStyle{.laid = laid}); }

Shape& AddTree(ShapeList& list, const std::string& id, const std::vector<Run>& runs, const TreeStyle& style) {
  float triangles = 24, thickest = 0, thinnest = 1;
  for (const Run& run : runs) {
    const size_t last = run.to > 0 ? run.to : run.way.size() - 1;
    float length = 0, bends = 0;
    for (size_t i = run.from + 1; i <= last; ++i) {
      const Vec step = run.way[i] - run.way[i - 1];
      length += glm::length(step);
      if (i < last) bends += std::acos(std::clamp(glm::dot(glm::normalize(step), glm::normalize(run.way[i + 1] - run.way[i])), -1.f, 1.f));
    }
    triangles += 8.2f * length + 14 * bends;
    thickest = std::max({thickest, run.first, run.last}), thinnest = std::min({thinnest, run.first, run.last});
  }
  triangles += 75 * thickest;
  // Sampled as coarsely as their few triangles would have it, thick tubes become lumpy; thin ones are fine.
  constexpr float Finest = 0.07f;
  const float cell = std::min(0.35f * thickest, 0.8f * thinnest);
  Shape& shape = AddTree(list, id, size_t(triangles), [runs] { return runs; }, style);
  Plans()[id].isWritten = true;
  return cell > Finest ? shape.Detail(cell) : shape;
}

Shape& AddTree(ShapeList& list, const std::string& id, size_t triangles, std::function<std::vector<Run>()> runs, const TreeStyle& style) {
  Plan& plan = Plans()[id];
  plan.makeRuns = std::move(runs), plan.style = style;
  Shape& shape = list.Add(id, triangles, [id] { return TreeOf(id, Plans().at(id).Runs(), CoursesOf(id), Thickness::Drawn); });
  if (IsNerve(id)) return RoomFor(id) == Room::None && !style.isSoft ? shape : shape.Branching([id] { return LinesOf(id); });
  // Thick short vessels look best as they are, and one fills the canal of its bone.
  const auto isThick = [id] {
    if (id == "a. carotis interna") return true;
    const float thick = RoomFor(id) == Room::None ? 0.37f : 0.43f;
    return std::ranges::any_of(Plans().at(id).Runs(), [=](const Run& run) { return std::max(run.first, run.last) > thick; });
  };
  constexpr float Mouth = 0.3f;  // there it is lit as one with what it grows out of
  const bool isSpared = id != "v. saphena parva";  // that one lies right on a muscle
  return shape.Branching([=] { return isThick() ? Branches{} : LinesOf(id); }, isSpared).LitAs([id] { return Forked(id, HostsOf(id)); }, Mouth);
}

// A tree without some of its runs.
Field Without(const std::string& id, const std::function<bool(const Run&)>& isLeftOut) {
  const std::vector<Run>& runs = Plans().at(id).Runs();
  if (std::ranges::none_of(runs, isLeftOut)) return HeededFormOf(id);
  std::vector<Run> rest;
  std::vector<Course> courses;
  for (size_t i = 0; i < runs.size(); ++i)
    if (!isLeftOut(runs[i])) rest.push_back(runs[i]), courses.push_back(CoursesOf(id)[i]);
  return TreeOf(id, rest, courses);
}

std::vector<Field> VesselsBeside(const std::string& muscle) {
  constexpr float Thick = 0.12f, Room = 0.1f;  // no skin of muscle stays between a vessel and a bone
  const Box box = BeforeVessels(muscle).Node()->Bounds();
  std::vector<Field> beside;
  for (auto& [id, plan] : Plans()) {
    const auto pierces = [&](const auto& one) { return std::ranges::find(one.through, muscle) != one.through.end(); };
    const bool isThick = std::ranges::any_of(plan.Runs(), [](const Run& run) { return std::max(run.first, run.last) > Thick; });
    if (isThick && Meet(RoomOf(plan), box) && !pierces(plan.style)) beside.push_back(Without(id, pierces).Grown(Room));
  }
  return beside;
}

float DepthUnderVeins(Vec at, float half, float near) {
  constexpr float Farthest = 2, Thick = 0.6f;  // a thicker belly yields to a vein
  static const std::vector<Piece> veins = VeinsUnderSkin();
  const Vec out = SkinNormal(at);
  float depth = 0;
  for (const auto& [from, to, radius] : veins) {
    const Vec along = to - from, by = from + along * std::clamp(glm::dot(at - from, along) / glm::dot(along, along), 0.f, 1.f) - at;
    if (glm::length(by) > Farthest) continue;
    const float isOver = Smooth(near, near * (0.5f / 1.1f), glm::length(by - out * glm::dot(by, out)));
    depth = std::max(depth, isOver * (UnderTheSkin + 2 * radius + std::min(half, Thick)));
  }
  return depth;
}

Field VesselsIn(const Box& room, const std::vector<std::string>& within) {
  static const std::set<std::string> unpaired = {  // all others are there on both sides
      "v. azygos", "v. hemiazygos", "truncus brachiocephalicus", "truncus coeliacus", "a. gastrica sinistra", "a. hepatica communis", "a. splenica", "v. splenica", "a. mesenterica superior", "v. mesenterica superior", "a. mesenterica inferior", "v. mesenterica inferior", "v. portae hepatis", "vv. hepaticae"};
  std::vector<Field> all;
  for (auto& [id, plan] : Plans()) {
    const Box box = RoomOf(plan);
    if (std::ranges::find(within, id.substr(0, id.find("_CLONED"))) != within.end()) continue;
    if (Meet(box, room)) all.push_back(HeededFormOf(id));
    if (!HasOwnRight(id) && !unpaired.count(id) && Meet(Mirrored(box), room)) all.push_back(HeededFormOf(id).Mirrored());
  }
  return JoinAll(all, 0.2f);
}

std::vector<std::vector<Vec>> UnderRibs(float lower) {
  constexpr float Inner = 0.35f;  // on the inner muscles
  std::vector<std::vector<Vec>> ways;
  for (int rib = 1; rib <= 11; ++rib) {
    const VertebraSpot& v = Vertebra(rib + 7);
    std::vector<Vec> way{v.At({v.width * 0.5f + 0.35f, -0.1f - lower, 0})};
    // The last ones are short, and have no groove; that of the others ends in front.
    const float last = rib < 10 ? 0.8f : rib == 10 ? 0.64f : 0.5f;
    for (int i = 0; i < 9; ++i) {
      const float along = Mix(0.18f, last, float(i) / 8);
      way.push_back(BelowRib(rib, along, lower + (rib < 10 ? 0.15f * Smooth(0.6f, 0.8f, along) : 0.36f), -Inner));
    }
    ways.push_back(way);
  }
  return ways;
}

std::vector<FingerStem> AlongFingers(Along which) {
  // In the palm the nerve lies towards the little finger and below the arch, on the finger before the artery.
  const bool isNerve = which == Along::Nerves;
  const float aside = isNerve ? -0.19f : 0.19f, up = isNerve ? 0.23f : 0, below = isNerve ? 0.25f : 0;
  const Vec palm = HandAxes()[2];
  const auto side = [&](int ray, float towardsThumb) {
    const auto j = FingerJoints(ray);
    const Vec across = HandAxes() * (ray == 1 ? Vec(0.94f, 0.34f, 0) : Vec(1, 0, 0)) * towardsThumb;  // the thumb is spread
    const float out = ray == 5 ? 0.48f : ray == 1 ? 0.62f : 0.56f;
    std::vector<Vec> way{ray > 1 ? j[1] + across * (1.45f * out - 0.6f * below) + palm * (0.75f + 1.6f * up) : towardsThumb < 0 ? glm::mix(j[1], j[2], 0.4f) + across * (out + 0.2f) + palm * (0.55f + 1.6f * up) : glm::mix(j[1], j[2], isNerve ? 0.6f : 0.35f) + palm * (1.2f + 0.5f * up)};
    if (isNerve) {
      for (size_t i = 2; i < j.size(); ++i) way.push_back(glm::mix(j[i - 1], j[i], i + 1 == j.size() ? 0.6f : 0.85f) + across * out + palm * (0.35f + up));
      return way;
    }
    // Closer to the bone, the thinner that is, and round before its tip.
    const size_t last = j.size() - 1;
    for (size_t i = 2; i < last; ++i) way.push_back(glm::mix(j[i - 1], j[i], 0.85f) + across * out * (i == 2 ? 0.93f : 0.84f) + palm * 0.38f);
    constexpr float Turn = 0.45f, Tip = 0.84f, Narrow = 0.72f;
    for (const float degrees : {0.f, 35.f, 65.f, 90.f}) {
      const float angle = glm::radians(degrees);
      way.push_back(glm::mix(j[last - 1], j[last], Turn + (Tip - Turn) * std::sin(angle)) + across * out * Narrow * std::cos(angle) + palm * 0.42f);
    }
    return way;
  };
  const auto between = [&](float x, float y, float z) { return InHand(x + aside, y, z); };
  const auto fromArch = [&](float x, float y, float z) { return InHand(x + aside, y, z - below); };
  const auto fork = [&](float x, float y) { return InHand(x + 1.5f * aside, y + 3 * below, 1.2f + 1.4f * below); };
  // To the thumb beside the tendon of its long flexor, which one branch crosses; over the muscles of the little finger's ball.
  return {{{InHand(1.75f, -4.0f, 2.3f), InHand(2.4f - up, -4.8f - 1.3f * up, 2.25f - up), InHand(3.35f - up, -5.85f - 1.4f * up, 2.4f + 1.6f * up), InHand(3.85f - 0.6f * up, -6.85f - 0.6f * up, 2.35f + 1.6f * up)}, {side(1, -1), side(1, 1)}},
          {{fromArch(1.5f, -4.85f, 1.7f), fromArch(2.1f, -5.55f, 1.85f), between(2.95f, -6.5f, 1.55f), between(3.25f, -7.5f, 1.15f + below)}, {side(2, 1)}},
          {{fromArch(0.95f, -5.45f, 1.5f), between(1.1f, -6.4f, 1.42f + 0.8f * below), fork(1.6f, -8.2f)}, {side(2, -1), side(3, 1)}},
          {{fromArch(-0.2f, -5.65f, 1.5f), between(-0.25f, -6.5f, 1.42f + 0.8f * below), fork(-0.4f, -8.0f)}, {side(3, -1), side(4, 1)}},
          {{fromArch(-1.1f, -5.1f, 1.5f), between(-1.45f, -6.2f, 1.42f + 0.8f * below), InHand(-1.75f + 0.8f * aside, -7.4f + 2 * below, 1.2f + 1.4f * below)}, {side(4, -1), side(5, 1)}},
          {{fromArch(-1.28f, -4.0f, 1.75f), between(-1.8f, -5.0f, 1.9f), between(-2.35f, -6.0f, 1.85f), between(-3.0f, -7.0f, 1.7f)}, {side(5, -1)}}};
}

Trunk Back(Trunk trunk) {
  std::ranges::reverse(trunk.way), std::ranges::reverse(trunk.radii);
  return trunk;
}

std::vector<Run> Runs(const std::vector<std::vector<Vec>>& ways, float first, float last) {
  std::vector<Run> runs;
  for (const auto& way : ways) runs.push_back({way, first, last});
  return runs;
}

std::vector<Run> Runs(const FingerStem& stem, float first, float last) {
  const float fork = Mix(first, last, 0.3f);
  std::vector<Run> runs{{stem.way, first, fork}};
  for (std::vector<Vec> side : stem.sides) side.insert(side.begin(), stem.way.back()), runs.push_back({side, fork, last});
  return runs;
}

std::vector<Vec> Stretch(const std::vector<Vec>& way, size_t from, size_t to) {
  constexpr size_t Parts = 3;
  std::vector<Vec> out;
  for (size_t i = from * Parts; i <= to * Parts; ++i) out.push_back(CurveAt(way, float(i) / float(Parts * (way.size() - 1))));
  return out;
}

Vec InBrainRoom(Vec p, float radius) {
  const float deep = -radius - 0.03f;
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

std::vector<Vec> OnForehead(float aside, float radius) {
  std::vector<Vec> on = {glm::mix(OutOf("foramen supraorbitale")[1], OutOf("foramen supraorbitale")[2], 0.72f) + Vec(aside, 0, 0)};
  for (const Vec p : {Vec(2.6f, 166.4f, 9.2f), Vec(2.62f, 167.1f, 9.0f), Vec(2.66f, 168.0f, 8.8f), Vec(2.7f, 168.9f, 8.4f)}) on.push_back(Onto(SolidSkull(), p + Vec(aside, 0, 0), 0.8f * radius));
  return on;
}

std::vector<Vec> OverInnerBorder(float aside, float radius) {
  std::vector<Vec> on;
  for (const Vec p : {Vec(1.85f, 164.9f, 8.1f), Vec(1.75f, 164.9f, 8.75f), Vec(1.7f, 165.25f, 9.3f), Vec(1.66f, 165.8f, 9.5f), Vec(1.58f, 166.5f, 9.5f), Vec(1.45f, 167.4f, 9.4f), Vec(1.25f, 168.5f, 9.2f)}) on.push_back(Onto(SolidSkull(), p + Vec(aside, 0, 0), radius + 0.02f));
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
  for (Run& run : runs) run.way = Mirrored(run.way);
  return runs;
}

}  // namespace sample
