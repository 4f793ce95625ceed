#include "body/vessels/Tubes.h"

#include "body/muscles/Arrangement.h"
#include "body/surface/Skin.h"
#include "body/vessels/Trees.h"
#include "sculpt/Stroke.h"

namespace sample {
namespace {

// A direction that a way does not take.
Vec Across(Vec along) {
  along = glm::abs(along);
  return along.x <= along.y || along.x <= along.z ? Vec(1, 0, 0) : along.y < along.z ? Vec(0, 1, 0) : Vec(0, 0, 1);
}

// Nothing ends like a cut pipe: what goes on in no other becomes thinner until it is no longer seen. In an organ, which may be hidden, it
// ends round, so that it is no thorn.
constexpr float PointInOrgan = 0.45f;
void Taper(std::vector<Station>& tube, bool isFine, bool isInOrgan) {
  constexpr float Long = 30, Shortest = 2.4f, Longest = 5;  // as many radii, and centimetres
  const float point = isInOrgan ? PointInOrgan : 0.12f, finest = isFine ? 0.018f : 0.025f;
  std::vector<float> away(tube.size(), 0);
  for (size_t i = tube.size() - 1; i-- > 0;) away[i] = away[i + 1] + glm::distance(tube[i].at, tube[i + 1].at);
  const float length = isFine ? std::min(std::clamp(Long * tube.back().width, Shortest, Longest), 0.7f * away.front()) : std::min(2.6f, 0.5f * away.front());
  for (size_t i = 0; i < tube.size(); ++i) {
    const float share = std::min(away[i] / length, 1.f);
    tube[i].width = std::max(tube[i].width * Mix(point, 1, share * (2 - share)), std::min(tube[i].width, finest));
  }
}

// These end where there is no room for more, or are branched already, or are often seen without the muscles that they end in.
constexpr const char* WithoutTwigs[] = {"v. saphena magna", "v. saphena parva", "v. mediana cubiti", "rete venosum dorsale manus", "arcus venosus dorsalis pedis", "vv. tibiales anteriores", "nn. intercostales", "n. radialis", "n. fibularis superficialis", "n. suralis", "n. gluteus superior", "a. subclavia", "a. axillaris", "a. circumflexa humeri posterior", "a. profunda brachii", "a. ulnaris", "a. iliaca interna", "a. glutea superior", "a. pudenda interna", "a. femoralis", "a. profunda femoris", "n. obturatorius", "vv. ulnares", "a. plantaris", "a. dorsalis pedis", "n. ulnaris", "aa. digitales palmares", "nn. digitales palmares", "a. hepatica communis", "v. portae hepatis"};

// These branch within their organs, and so one sees them where those are hidden.
constexpr const char* InOrgans[] = {"a. renalis", "v. renalis", "a. pulmonalis", "v. portae hepatis", "vv. hepaticae", "a. hepatica communis"};

// A finer one that leaves a tube well before its end, runs beside it, slowly parting from it, and a little farther. In an organ it is a fork,
// whose two branches are nearly alike.
std::vector<Station> TwigOf(const std::vector<Station>& tube, Laid laid, float towards, bool isFork) {
  constexpr float Long = 26, Shortest = 1.8f, Longest = 4.2f, Finest = 0.018f, Beyond = 0.12f;
  const float thinner = isFork ? 0.85f : 0.62f, widest = isFork ? 0.2f : 0.085f, spread = isFork ? 0.45f : 0.3f;
  constexpr int Places = 8;
  std::vector<float> away(tube.size(), 0);  // from its end
  for (size_t i = tube.size() - 1; i-- > 0;) away[i] = away[i + 1] + glm::distance(tube[i].at, tube[i + 1].at);
  const float uneven = 0.8f + 0.4f * Noise(tube.back().at / 1.3f + 0.4f * towards, 41), length = std::min(uneven * std::clamp(Long * tube.back().width, Shortest, Longest), 0.6f * away.front());
  const auto on = [&](float back) {
    if (back <= 0) return Station{tube.back().at - glm::normalize(tube.back().at - tube[tube.size() - 2].at) * back, tube.back().width};
    const size_t i = size_t(std::ranges::find_if(away, [=](float a) { return a <= back; }) - away.begin());
    const float share = (away[i - 1] - back) / (away[i - 1] - away[i]);
    return Station{glm::mix(tube[i - 1].at, tube[i].at, share), Mix(tube[i - 1].width, tube[i].width, share)};
  };
  const float width = std::min(thinner * on(length).width, widest);
  std::vector<Station> twig;
  for (int i = 0; i < Places; ++i) {
    const float share = float(i) / (Places - 1), back = length * (1 - share * (1 + Beyond));
    const Vec along = glm::normalize(on(back - 0.1f).at - on(back + 0.1f).at), aside = glm::normalize(glm::cross(along, SkinNormal(on(back).at))) * towards;
    const Vec p = on(back).at + aside * spread * length * share * (1.6f - 0.6f * share);
    const float thick = std::max(width * (isFork ? Mix(1, PointInOrgan, share) : 1 - share * share), Finest);
    twig.push_back({laid == Laid::Flat && i > 0 ? UnderSkin(p, thick) : p, thick});
  }
  return twig;
}

// Not a stem that enters an organ.
bool IsSlender(const std::string& id, const Run& run) {
  constexpr float Thickest = 0.14f;
  constexpr const char* Led[] = {"a. ophthalmica", "a. facialis", "a. gastrica sinistra"};
  const auto [thin, thick] = std::minmax(run.first, run.last);
  return (Plans().at(id).isWritten || IsAmong(id, Led)) && KindOf(id) != Nerve && thin < thick && thin <= Thickest;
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

// Where a run goes on in another from end to end, both are equally thick there, and no step is seen. Of two trees that meet so, the stouter one,
// which has more sides, slips into the other.
void MeetOthers(std::vector<Station>& tube, const Run& run, const std::vector<const Run*>& around, const std::vector<Run>& own) {
  constexpr float Touching = 0.12f, Alike = 0.5f, Long = 16;  // as many radii
  const auto isOwn = [&](const Run* other) { return other >= own.data() && other < own.data() + own.size(); };
  const auto stoutness = [](const Run& one) { return std::max(one.first, one.last); };
  for (const bool last : {false, true}) {
    const Vec place = last ? run.way.back() : run.way.front();
    float thickest = 0;
    int meeting = 0;
    bool slipsIn = false, takesIn = false;
    for (const Run* other : around) {
      if (other == &run || !other->radii.empty() || (other->way.front() == run.way.front() && other->way.back() == run.way.back())) continue;
      if (glm::distance(other->way.front(), place) < Touching) thickest = std::max(thickest, other->first), ++meeting;
      if (glm::distance(other->way.back(), place) < Touching) thickest = std::max(thickest, other->last), ++meeting;
      if (std::min(glm::distance(other->way.front(), place), glm::distance(other->way.back(), place)) < Touching) slipsIn = !isOwn(other) && stoutness(run) > stoutness(*other), takesIn = !isOwn(other) && stoutness(run) < stoutness(*other);
    }
    const float there = last ? tube.back().width : tube.front().width, more = std::sqrt(there * thickest) - there;
    if (std::min(there, thickest) < Alike * std::max(there, thickest)) continue;  // a branch
    float walked = 0;
    for (size_t k = 0; k < tube.size(); ++k) {
      const size_t i = last ? tube.size() - 1 - k : k;
      if (k > 0) walked += glm::distance(tube[i].at, tube[last ? i + 1 : i - 1].at);
      tube[i].width += more * Smooth(Long * std::max(there, thickest), 0, walked);
    }
    if (meeting != 1 || !(slipsIn || takesIn)) continue;
    // Only beyond the place where they meet, so that no collar is seen there. What has fewer sides is broader at its corners.
    constexpr float Under = 0.98f, Corners = 0.9f, Beyond = 0.9f, Slender = 0.85f;
    Station& end = last ? tube.back() : tube.front();
    if (takesIn) {
      end.width *= Corners;
      continue;
    }
    const Vec onwards = glm::normalize(end.at - (last ? tube[tube.size() - 2] : tube[1]).at);
    end.width *= Under;
    const Station tip{end.at + onwards * Beyond * end.width, Slender * end.width};
    tube.insert(last ? tube.end() : tube.begin(), tip);
  }
}

float DrawnWidth(const std::string& id, float radius, Vec at) {
  constexpr const char *Close[] = {"n. medianus", "n. fibularis superficialis"}, *Tight[] = {"n. suralis", "n. cutaneus antebrachii", "nn. digitales palmares"}, *InWall[] = {"n. iliohypogastricus", "n. ilioinguinalis"};
  constexpr float More = 0.04f, Less = 0.01f, Thin = 0.14f, Thick = 0.22f;
  if (IsAmong(id, Tight)) return radius;
  const float inLeg = Smooth(92, 86, at.y), inArm = Smooth(15, 18, std::abs(at.x)) * Smooth(143, 139, at.y);
  const float inHandOrFoot = std::max(Smooth(12, 8, at.y), inArm * Smooth(88, 84, at.y));  // there one looks closely
  return radius + (IsAmong(id, Close) ? Less : Mix(More, Less, inHandOrFoot)) * Smooth(Thick, Thin, radius) * (IsAmong(id, InWall) ? 1 : std::max(inLeg, inArm));
}

// These keep to their places: there is no room beside them, or they wind.
constexpr const char* Cramped[] = {"a. uterina", "a. carotis interna", "a. facialis", "a. profunda brachii", "v. basilica", "plexus brachialis", "plexus cervicalis", "v. azygos", "v. hemiazygos", "a. mesenterica superior", "v. mesenterica superior", "arcus palmaris profundus", "rete venosum", "v. jugularis externa", "n. suralis", "n. pudendus", "v. temporalis superficialis", "aa. intercostales", "vv. intercostales", "a. splenica"};

// A run as it was laid, in even steps, and as it is drawn: with one stroke, which leaves its places a little for a softer bend.
struct Drawing {
  std::vector<Station> laid, drawn;
  size_t from = 0, to = 0;  // the part that is seen
};

// How far a tube may leave its places.
float RoomAt(const std::string& id, Laid laid, const Station& place) {
  constexpr float UnderSkin = 0.3f, Close = 0.04f, Led = 0.02f, Least = 0.05f, Most = 0.18f, Share = 0.5f;
  if (IsLedByPlaces(place.at, laid)) return Led;
  return IsAmong(id, Cramped) ? Close : laid == Laid::Flat ? UnderSkin : std::min(Least + Share * place.width, Most);
}

// Arteries under the skin of the head give way when that moves: they wind.
void Wind(Drawing& drawing, const std::vector<Vec>& held) {
  constexpr float Turn = 6.2832f, Wave = 2.9f, Aside = 0.2f, Straight = 1.3f, Deepest = 1.1f;
  std::vector<float> along{0};
  std::vector<Station>& tube = drawing.drawn;
  for (size_t i = 1; i < tube.size(); ++i) along.push_back(along.back() + glm::distance(tube[i].at, tube[i - 1].at));
  const std::vector<Station> before = tube;
  for (size_t i = 1; i + 1 < tube.size(); ++i) {
    const Vec at = before[i].at, aside = glm::normalize(glm::cross(before[i + 1].at - before[i - 1].at, SkinNormal(at)));
    float free = std::min(along[i], along.back() - along[i]);
    for (Vec p : held) free = std::min(free, glm::distance(p, at));
    const float by = Aside * Smooth(0, Straight, free) * Smooth(-Deepest, 0.7f * -Deepest, BodyForm()(at));
    tube[i].at += aside * by * std::sin(Turn * along[i] / Wave);
  }
}

Drawing DrawingOf(const std::string& id, const std::vector<Station>& tube, const RunPlaces& places, const Course& course, const std::vector<Vec>& held) {
  constexpr float Step = 0.4f, Near = 0.5f, Firm = 0.3f;
  Drawing drawing;
  drawing.laid = drawing.drawn = InEvenSteps(tube, Step);
  const size_t n = drawing.laid.size();
  std::vector<float> room;
  for (const Station& station : drawing.laid) {
    room.push_back(RoomAt(id, course.laying.laid, station));
    for (Vec p : held)
      if (glm::distance(p, station.at) < Near) room.back() = std::min(room.back(), Firm * station.width);
  }
  room.front() = room.back() = 0;
  const std::vector<Vec> stroke = DrawnAlong(drawing.laid, room, course.laying);
  for (size_t i = 0; i < n; ++i) drawing.drawn[i].at = stroke[i];
  constexpr const char* Winding[] = {"a. temporalis superficialis", "a. occipitalis", "v. temporalis superficialis", "v. occipitalis"};
  if (IsAmong(id, Winding)) Wind(drawing, held);
  const auto indexOf = [&](size_t place) {
    return size_t(std::ranges::min_element(drawing.laid, {}, [&](const Station& station) { return glm::distance(station.at, course.laid[place]); }) - drawing.laid.begin());
  };
  drawing.from = places.from == 0 ? 0 : indexOf(places.from), drawing.to = places.to + 1 == places.way.size() ? n - 1 : indexOf(places.to);
  return drawing;
}

// What begins or ends on another run of its tree goes with that.
void FollowStems(std::vector<Drawing>& drawings) {
  constexpr float Touching = 0.35f, Along = 1.6f;
  for (size_t own = 0; own < drawings.size(); ++own)
    for (const bool last : {false, true}) {
      std::vector<Station>& tube = drawings[own].drawn;
      const Vec end = last ? drawings[own].laid.back().at : drawings[own].laid.front().at;
      float least = Touching;
      Vec by(0);
      for (size_t other = 0; other < drawings.size(); ++other) {
        if (other == own) continue;
        const Drawing& stem = drawings[other];
        for (size_t i = 0; i < stem.laid.size(); ++i)
          if (const float away = glm::distance(stem.laid[i].at, end); away < least) least = away, by = stem.drawn[i].at - stem.laid[i].at;
      }
      float walked = 0;
      for (size_t k = 0; k < tube.size() && walked < Along; ++k) {
        const size_t i = last ? tube.size() - 1 - k : k, next = last ? i - 1 : i + 1;
        const float step = k + 1 < tube.size() ? glm::distance(tube[i].at, tube[next].at) : 0;
        tube[i].at += by * Smooth(Along, 0, walked);
        walked += step;
      }
    }
}

// Where others begin or end on a run, there it keeps to its place.
std::vector<Vec> HeldBy(const std::vector<Run>& own, const Run& run, const Course& course, const std::vector<const Run*>& around) {
  constexpr float Touching = 0.3f;
  std::vector<Vec> held;
  for (const Run* other : around)
    if (other < own.data() || other >= own.data() + own.size())
      for (const Vec end : {other->way.front(), other->way.back()})
        if (Apart(end, run.way) < Touching) held.push_back(end + course.ShiftAt(end));
  return held;
}

struct Tubes {
  Branches branches;
  std::vector<float> least;  // the radius that must not be lost: a tip may be, but no more of the tube
  float thinnest = 1;
};
Tubes TubesOf(const std::string& id, const std::vector<Run>& runs, const std::vector<Course>& courses, Thickness thickness) {
  constexpr float Step = 0.45f, ThickEnd = 0.14f, Bare = 0.065f;
  const std::vector<const Run*> around = RunsAround(id, runs);
  const Room room = RoomFor(id);
  const Laid laid = id.empty() ? Laid::Free : Plans().at(id).style.laid;
  const std::vector<Field> hosts = HostsOf(id);
  const bool isDrawnNerve = IsNerve(id) && thickness == Thickness::Drawn;
  std::vector<Drawing> drawings;
  for (size_t i = 0; !id.empty() && i < runs.size(); ++i) {
    const RunPlaces places = PlacesOf(runs[i], room);
    std::vector<Station> tube;
    for (size_t k = 0; k < places.way.size(); ++k) tube.push_back({courses[i].laid[k], places.radii[k]});
    drawings.push_back(DrawingOf(id, tube, places, courses[i], HeldBy(runs, runs[i], courses[i], around)));
  }
  FollowStems(drawings);
  Tubes tubes;
  Branches twigs;
  for (size_t i = 0; i < runs.size(); ++i) {
    std::vector<Station> tube;
    if (id.empty()) {
      const RunPlaces places = PlacesOf(runs[i], room);
      for (size_t k = places.from; k <= places.to; ++k) tube.push_back({courses[i].laid[k], places.radii[k]});
    } else {
      tube.assign(drawings[i].drawn.begin() + long(drawings[i].from), drawings[i].drawn.begin() + long(drawings[i].to) + 1);
    }
    if (!id.empty() && runs[i].radii.empty()) MeetOthers(tube, runs[i], around, runs);
    float least = 1;
    for (Station& station : tube) {
      if (isDrawnNerve) station.width = DrawnWidth(id, station.width, station.at);
      least = std::min(least, station.width);
    }
    const bool isLast = runs[i].last <= runs[i].first, runsOut = !id.empty() && (room != Room::None || (IsNerve(id) && runs[i].last < runs[i].first) || IsSlender(id, runs[i])) && runs[i].radii.empty() && IsFree(runs[i], isLast, id, around);
    if (runsOut) {
      if (!isLast) std::ranges::reverse(tube);
      const bool isFine = room != Room::None || IsNerve(id);
      if (isFine) tube = Finer(tube, Step);
      const bool isInOrgan = IsAmong(id, InOrgans), isForked = isInOrgan && least > Bare, hasTwigs = !IsAmong(id, WithoutTwigs) && (isForked || room != Room::None);
      for (const float towards : {-1.f, 1.f})
        if (hasTwigs && (isForked ? (towards > 0) == (i % 2 == 1) : towards > 0 || least > ThickEnd)) twigs.push_back(TwigOf(tube, runs[i].laid.value_or(laid), towards, isForked));
      Taper(tube, isFine, isInOrgan);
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

}  // namespace

Field TreeOf(const std::string& id, const std::vector<Run>& runs, const std::vector<Course>& courses, Thickness thickness) {
  const Tubes tubes = TubesOf(id, runs, courses, thickness);
  constexpr float CutEdge = 0.3f;
  const bool isCut = !id.empty() && Plans().at(id).style.ends == TubeEnds::Cut;
  std::vector<Field> fields;
  for (size_t i = 0; i < tubes.branches.size(); ++i) {
    const std::vector<Station>& tube = tubes.branches[i];
    fields.push_back(Sweep(tube, {.side = Across(tube.back().at - tube.front().at), .ends = isCut ? CutEdge : 1, .thinnest = 2 * tubes.least[i]}));
  }
  return JoinAll(fields, tubes.thinnest * 0.8f);
}

Branches LinesOf(const std::string& id) {
  const float Step = IsNerve(id) ? 0.3f : 0.15f;
  Branches lines = TubesOf(id, Plans().at(id).Runs(), CoursesOf(id), Thickness::Drawn).branches;
  for (auto& line : lines) line = Finer(line, Step);
  return lines;
}

Branches LinesOf(const std::vector<Run>& runs, const std::vector<Course>& courses) {
  constexpr float Step = 0.15f;
  Branches lines = TubesOf("", runs, courses, Thickness::Own).branches;
  for (auto& line : lines) line = Finer(line, Step);
  return lines;
}

Field Forked(const std::string& id) {
  constexpr float Touching = 0.12f, Blend = 0.3f;
  std::vector<Field> all = HostsOf(id);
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

}  // namespace sample
