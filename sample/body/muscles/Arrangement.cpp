#include "body/muscles/Arrangement.h"

#include <algorithm>
#include <mutex>
#include <set>

#include "body/joints/Elbow.h"
#include "body/landmarks.h"
#include "body/muscles/FoundCourses.h"
#include "body/muscles/Landing.h"
#include "body/muscles/Softened.h"
#include "body/organs/Spaces.h"
#include "body/organs/Thyroid.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"
#include "body/vessels/Vessel.h"
#include "sculpt/Parallel.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

struct Muscle {
  std::string id;
  std::function<Flesh()> model;
  Flesh flesh;
  std::vector<Vec> meant;  // its places before the neighbours press on them
  Field solid;             // as it would be without neighbours
  bool isBroad = false;
  FieldPtr combed;         // a broad one before they press on it: so its fibres are painted
  float Lid(Vec p, float half) const;  // the room between it and the skin, where it is that thick
  Field slips;  // of tendon, to the bones that it passes by; too thin for the neighbours to mind
  // Among its neighbours, before vessels and nerves get their grooves. Costly, so only made of those that are looked at.
  const Softened& Soft() const;
  std::function<float(Vec)> furrow;  // between two heads
  mutable std::once_flag softening;
  mutable std::unique_ptr<const Softened> soft;
};

std::map<std::string, Muscle>& Muscles() {
  static std::map<std::string, Muscle> muscles;
  return muscles;
}

// Muscles run out into these: there they are one.
bool AreOne(const std::string& a, const std::string& b) {
  static const std::set<std::pair<std::string, std::string>> pairs = {{"m. gastrocnemius", "tendo calcaneus"}, {"m. soleus", "tendo calcaneus"}, {"m. tensor fasciae latae", "tractus iliotibialis"}, {"m. gluteus maximus", "tractus iliotibialis"}, {"m. obliquus externus abdominis", "linea alba"}, {"m. obliquus internus abdominis", "linea alba"}, {"m. transversus abdominis", "linea alba"}};
  return pairs.count({a, b}) || pairs.count({b, a});
}

std::vector<MuscleOrder>& Orders() {
  static std::vector<MuscleOrder> orders;
  return orders;
}

FoundCourses& Found() {
  static FoundCourses courses;
  return courses;
}

// Muscles that are to be laid anew, with what they touch.
std::set<std::string>& Named() {
  static std::set<std::string> names;
  return names;
}

struct Bone {
  Field solid;
  Box box;
  bool isMembrane = false;  // between two bones: nothing lies on both sides of it
};

const std::vector<Bone>& Bones() {
  static const std::vector<Bone> bones = [] {
    static const std::set<std::string> skull = {"os frontale", "os parietale", "os temporale", "os occipitale", "os sphenoidale", "os ethmoidale", "maxilla", "os zygomaticum", "os nasale", "os lacrimale", "os palatinum"};
    std::vector<Field> all{WholeSkull().Join(BrainRoom().Grown(0.12f))};  // filled: it is thin, and there is no way out to the inside
    for (const std::string& id : HeldBones())
      if (!skull.count(id)) all.push_back(id == "mandibula" ? SolidJaw() : FieldOf(id));  // no muscle comes through the openings of the jaw
    for (const char* id : {"talus", "os lunatum", "os triquetrum", "os trapezoideum", "os cuboideum"}) all.push_back(FieldOf(id));
    // Joints with their ligaments, over which muscles pass.
    all.push_back(ClosedElbow());
    all.push_back(JoinAll({Capsule(mark::Hip, mark::Hip + Vec(3, -2.8f, -0.5f), 2.8f, 2), FieldOf("ligamentum iliofemorale"), FieldOf("ligamentum pubofemorale"), FieldOf("ligamentum ischiofemorale")}));
    std::vector<Bone> out;
    for (const Field& bone : all) out.push_back({bone.Cached(0.2f), bone.Node()->Bounds()});
    for (const Field& membrane : Membranes()) out.push_back({membrane, membrane.Node()->Bounds(), true});
    return out;
  }();
  return bones;
}

bool Touch(const Box& a, const Box& b) { return glm::all(glm::lessThan(a.low, b.high)) && glm::all(glm::lessThan(b.low, a.high)); }

// What lies right beside the shoulder blade's inner border, behind it (1) or before it (-1): the blade is thinner than the ends of muscles there.
Bone BesideBlade(float side) {
  const Vec behind = side * glm::normalize(Vec(0.55f, 0, -0.83f));
  const Field blade = FieldOf("scapula").Keep(HalfSpace({10.5f, 0, 0}, {1, 0, 0})), beside = JoinAll({blade.Moved(0.3f * behind), blade.Moved(0.6f * behind)}).Cached(0.2f);
  return {beside, beside.Node()->Bounds()};
}

// What a muscle must not sink into: bones, and the gland that those of the neck arch over. Those of the back that others cover lie on the ribs, not between them, and so does the broad one of the chest.
std::vector<const Bone*> Walls(const Muscle& muscle) {
  static const Field room = ChestRoom().Grown(0.8f).Keep(HalfSpace({0, 119, 0}, {0, -1, 0})).Keep(HalfSpace({0, 145.4f, 0}, {0, 1, 0}), 1.5f);
  static const Bone chest{room, {{-14, 119, -12}, {14, 147, 10}}}, thyroid{ThyroidGland().Cached(0.2f), ThyroidGland().Node()->Bounds()};
  // The joint with its capsule and ligaments: other muscles hold on there.
  static const Field joint = Ball(mark::Shoulder + Vec(0.15f, 0.15f, 0.1f), 2.85f);
  static const Bone shoulder{joint, joint.Node()->Bounds()};
  static const Field ofRibs = JoinAll({FieldOf("cartilago costalis ii"), FieldOf("cartilago costalis iii"), FieldOf("cartilago costalis iv"), FieldOf("cartilago costalis v"), FieldOf("cartilago costalis vi")}).Cached(0.2f);
  static const Bone cartilages{ofRibs, ofRibs.Node()->Bounds()};
  static const Bone behindBlade = BesideBlade(1), beforeBlade = BesideBlade(-1);
  const Box box = muscle.solid.Node()->Bounds().Grown(0.5f);
  std::vector<const Bone*> walls;
  for (const Bone& bone : Bones())
    if (Touch(box, bone.box)) walls.push_back(&bone);
  if (Touch(box, thyroid.box)) walls.push_back(&thyroid);
  const bool isOnCartilages = muscle.id == "m. pectoralis major";
  if ((muscle.flesh.Cover() > 0 || isOnCartilages) && Touch(box, chest.box)) walls.push_back(&chest);
  if (isOnCartilages) walls.push_back(&cartilages);
  if (muscle.id == "m. deltoideus") walls.push_back(&shoulder);
  if (muscle.id == "m. levator scapulae") walls.push_back(&behindBlade);
  if (muscle.id == "m. supraspinatus") walls.push_back(&beforeBlade);
  return walls;
}

bool IsNear(const Box& box, Vec p, float reach) { return glm::length(glm::max(glm::max(box.low - p, p - box.high), 0.f)) < reach; }

float SmoothMax(float a, float b, float width) {
  const float h = std::max(width - std::abs(a - b), 0.f) / width;
  return std::max(a, b) + h * h * width * 0.25f;
}

// The neck has one muscle more under the skin, and over the sacrum there is little more than a tendon. Tendons lie close under it.
float Muscle::Lid(Vec p, float half) const {
  const float nape = Smooth(159.5f, 161.5f, p.y);  // where the muscles end on the skull, they are thin
  const float cover = flesh.Cover() * Mix(1, 0.75f, Smooth(103, 99, p.y) * Smooth(-6, -8, p.z)) * Mix(1, 0.7f, nape);
  const float fat = Mix(0.38f, 0.55f, Smooth(139, 143, p.y) * Smooth(159, 155, p.y));
  return std::max(cover, std::min(fat, FatAbove(p, half)));
}

Vec WayOut(const Field& of, Vec at) {
  const Vec slope = Slope(of, at, 0.08f);
  const float steep = glm::length(slope);
  return steep > 0.05f ? slope / steep : SkinNormal(at);
}

// At the edge of a flat bone a broad muscle that nothing covers lies over it, not beside it.
Vec OverEdge(const Field& bone, Vec at) {
  const Vec out = WayOut(bone, at), up = SkinNormal(at);
  return glm::dot(out, up) > -0.3f ? glm::normalize(out + up) : out;
}

// Finds courses for some muscles, on which they and all others keep their middle.
class Guide {
public:
  Guide(const std::vector<Muscle*>& all, const std::vector<Muscle*>& anew) : _all(all), _muscles(anew), _courses(anew.size()), _around(anew.size()) {
    InParallel(int(_muscles.size()), [this](int from, int to) {
      for (int i = from; i < to; ++i) Prepare(size_t(i));
    });
  }

  void Lead() {
    constexpr int Rounds = 16, Smoothed = 15;
    for (int round = 0; round < Rounds; ++round) {
      InParallel(int(_muscles.size()), [this, round](int from, int to) {
        for (int i = from; i < to; ++i)
          for (Course& course : _courses[size_t(i)]) course.Move(_around[size_t(i)], round < Smoothed);
      });
      for (size_t i = 0; i < _muscles.size(); ++i) {
        for (const Course& course : _courses[i]) course.Apply();
        _muscles[i]->solid = _muscles[i]->flesh.Solid();
      }
    }
  }

private:
  struct Neighbour {
    const Muscle* muscle;
    std::function<Vec(Vec at)> side;  // on which the own one belongs; none: beside it on any
  };
  struct Around {
    const Muscle* own;
    std::vector<Neighbour> muscles;
    std::vector<const Bone*> bones;
  };

  // A strand, or all rows of a layer.
  struct Course {
    static constexpr float Aside = 0.4f;  // what is left each round of a flat strand's way to the side
    std::vector<Way> rows;
    std::vector<std::vector<float>> halves;    // thickness at each place
    std::vector<std::vector<Vec>> from, by{};  // where it was meant to be, and how far it has moved
    std::vector<std::vector<bool>> onBone{};
    std::vector<Vec> breadths{};  // of a flat strand

    void Move(const Around& around, bool smooth) {
      // The ends stay on their bones.
      for (size_t r = 0; r < rows.size(); ++r)
        for (size_t i = 1; i + 1 < rows[r].size(); ++i) by[r][i] += 0.6f * StrongestPush(r, i, around);
      for (size_t i = 1; i + 1 < breadths.size(); ++i) by[0][i] -= breadths[i] * (1 - Aside) * glm::dot(by[0][i], breadths[i]);
      if (smooth) Smoothen();
      // Whatever pushes, the skin keeps its fat, and the veins in it their room, but for the furrow between two broad muscles.
      for (size_t r = 0; r < rows.size(); ++r)
        for (size_t i = 1; i + 1 < rows[r].size(); ++i) {
          const Vec at = from[r][i] + by[r][i];
          const float half = halves[r][i], least = std::max(around.own->Lid(at, half) + 0.7f * half, rows.size() == 1 ? DepthUnderVeins(at, half) : 0);
          by[r][i] -= SkinNormal(at) * std::max(Outline()(at) + least, 0.f);
        }
    }
    void Smoothen() {
      const auto rough = by;
      for (size_t r = 0; r < rows.size(); ++r)
        for (size_t i = 1; i + 1 < rows[r].size(); ++i) {
          const Vec along = 0.5f * (rough[r][i - 1] + rough[r][i + 1]), across = 0.5f * (rough[r > 0 ? r - 1 : 0][i] + rough[std::min(r + 1, rows.size() - 1)][i]);
          by[r][i] = rows.size() == 1 ? glm::mix(rough[r][i], along, 0.4f) : 0.6f * rough[r][i] + 0.2f * (along + across);
        }
    }
    // Of a strand halfway to the next places as well: a thin layer may cross there.
    Vec StrongestPush(size_t r, size_t i, const Around& around) const {
      if (rows.size() > 1) return Push(*rows[r][i], from[r][i], halves[r][i], around, around.own->flesh.Cover() == 0, onBone[r][i]);
      Vec strongest(0);
      for (const size_t next : {i, std::max(i - 1, size_t(1)), std::min(i + 1, rows[r].size() - 2)}) {
        const Vec push = Push(glm::mix(*rows[r][i], *rows[r][next], 0.5f), from[r][i], Mix(halves[r][i], halves[r][next], 0.5f), around, false, onBone[r][i]);
        if (glm::length(push) > glm::length(strongest)) strongest = push;
      }
      return strongest;
    }
    void Apply() const {
      for (size_t r = 0; r < rows.size(); ++r)
        for (size_t i = 0; i < rows[r].size(); ++i) *rows[r][i] = from[r][i] + by[r][i];
    }
  };

  void Prepare(size_t i) {
    for (Strand* strand : _muscles[i]->flesh.Strands()) {
      std::vector<float> halves;
      for (const Station& station : strand->stations) halves.push_back(std::min(station.width, station.depth));
      Course& course = _courses[i].emplace_back(Course{{WayOf(*strand)}, {halves}, {}});
      if (!strand->isFlat) continue;
      course.breadths.resize(strand->stations.size());
      for (size_t s = 1; s + 1 < strand->stations.size(); ++s) course.breadths[s] = BreadthOf(*strand, s);
    }
    for (Layer* layer : _muscles[i]->flesh.Layers()) {
      Course& course = _courses[i].emplace_back();
      for (size_t r = 0; r < layer->rows.size(); ++r) {
        course.rows.push_back(WayOf(layer->rows[r]));
        std::vector<float>& halves = course.halves.emplace_back();
        for (size_t c = 0; c < layer->rows[r].size(); ++c) halves.push_back(layer->HalfThickness(r, c));
      }
    }
    for (Course& course : _courses[i])
      for (const Way& row : course.rows) {
        std::vector<Vec>& from = course.from.emplace_back();
        for (const Vec* at : row) from.push_back(*at);
        course.by.emplace_back(row.size(), Vec(0));
      }
    _around[i].own = _muscles[i];
    const Box box = _muscles[i]->solid.Node()->Bounds().Grown(0.5f);
    for (const Muscle* other : _all)
      if (other != _muscles[i] && !AreOne(other->id, _muscles[i]->id) && Touch(box, other->solid.Node()->Bounds())) _around[i].muscles.push_back({other, SideOf(_muscles[i]->id, other->id)});
    _around[i].bones = Walls(*_muscles[i]);
    for (Course& course : _courses[i])
      for (size_t r = 0; r < course.rows.size(); ++r) {
        std::vector<bool>& onBone = course.onBone.emplace_back();
        for (size_t c = 0; c < course.rows[r].size(); ++c) onBone.push_back(LiesOnBone(*course.rows[r][c], course.halves[r][c], _around[i].bones));
      }
  }

  static std::function<Vec(Vec)> SideOf(const std::string& own, const std::string& other) {
    for (const MuscleOrder& order : Orders()) {
      if (order.muscle == own && order.other == other) return order.side;
      if (order.muscle == other && order.other == own) return [side = order.side](Vec at) { return -side(at); };
    }
    return {};
  }

  static bool LiesOnBone(Vec at, float half, const std::vector<const Bone*>& bones) {
    return std::ranges::any_of(bones, [&](const Bone* bone) { return IsNear(bone->box, at, half + 0.25f) && bone->solid(at) < half + 0.25f; });
  }

  // How far a place has to move so that its neighbours keep their room and the bones theirs.
  static Vec Push(Vec p, Vec meant, float half, const Around& around, bool isOutermost, bool isOnBone) {
    constexpr float Kept = 0.75f;  // of its thickness
    const float onBone = half < Tendon ? half + 0.02f : std::min(0.6f * half, 0.45f) + 0.03f;
    Vec push(0);
    const auto leave = [&](Vec way, float lack) { push += way * std::min(lack, 0.5f); };
    for (const auto& [other, side] : around.muscles) {
      if (!IsNear(other->solid.Node()->Bounds(), p, 1.f)) continue;
      const Depth depth = other->solid.Node()->DepthAt(p);
      if (isOnBone && half < Tendon && depth.half > 2 * half) continue;  // bellies make way for a tendon in its groove
      const float lack = Kept * half - depth.distance;
      if (lack <= (side ? -Passing : 0)) continue;
      const bool isThicker = half > 2 * depth.half;  // it leaves the crossing to the thin one
      const Vec out = WayOut(other->solid, p), to = side && !isThicker ? side(p) : out;
      if (glm::dot(out, to) < -0.5f)
        leave(to, lack + Passing);  // it is on the wrong side, and has to go through
      else if (lack > 0)
        leave(glm::normalize(out + 0.6f * to), lack);
    }
    if (isOnBone) push *= 0.4f;  // it stays there while others make way
    for (const Bone* bone : around.bones) {
      if (!IsNear(bone->box, p, 1.f)) continue;
      if (bone->isMembrane) push += BackFrom(bone->solid, p, meant, half);
      else if (const float lack = onBone - bone->solid(p); lack > 0) leave(isOutermost ? OverEdge(bone->solid, p) : WayOut(bone->solid, p), lack);
    }
    return push;
  }

  static constexpr float Tendon = 0.35f;  // thinner than that
  static constexpr float Passing = 0.5f;  // so near to a muscle the side matters
  const std::vector<Muscle*>& _all;
  const std::vector<Muscle*>& _muscles;       // that are laid
  std::vector<std::vector<Course>> _courses;  // of each of these
  std::vector<Around> _around;
};

// Places along the line of an area, about a centimetre apart.
std::vector<Vec> PlacesOn(const Grip& grip) {
  float length = 0;
  for (size_t i = 0; i + 1 < grip.line.size(); ++i) length += glm::distance(grip.line[i], grip.line[i + 1]);
  const int count = 1 + int(length);
  std::vector<Vec> places;
  for (int i = 0; i < count; ++i) places.push_back(CurveAt(grip.line, (float(i) + 0.5f) / float(count)));
  return places;
}

constexpr float SlipHalf = 0.15f;  // half a slip's thickness on the bone

// From a place on a bone around the bones into the body that passes by.
std::vector<Vec> WayInto(const Field& body, Vec from, Vec out) {
  Vec to = from;
  for (int i = 0; i < 40 && body.Node()->DepthAt(to).Share() < 0.85f; ++i) {
    const Depth depth = body.Node()->DepthAt(to);
    to -= WayOut(body, to) * std::clamp(depth.distance + 0.9f * depth.half, 0.03f, 0.5f);
  }
  std::vector<Vec> way;
  for (int i = 0; i <= 4; ++i) way.push_back(glm::mix(from, to, 0.25f * float(i)));
  for (int round = 0; round < 8; ++round)
    for (size_t i = 1; i < 4; ++i)
      for (const Bone& bone : Bones())
        if (IsNear(bone.box, way[i], 0.2f)) way[i] += WayOut(bone.solid, way[i]) * std::max(SlipHalf + 0.03f - bone.solid(way[i]), 0.f);
  way.front() -= out * 0.6f * SlipHalf;  // it rises out of the bone, without an edge
  return way;
}

// As broad as the area at the bone, and no thicker than the muscle where it ends in it.
Field Slip(const std::vector<Vec>& way, const Grip& grip, float thickness) {
  const Vec line = grip.line.back() - grip.line.front(), side = glm::length(line) > 0.3f ? line : glm::cross(grip.out, way.back() - way.front());
  const float width = std::clamp(0.4f * glm::length(line), 0.22f, 0.7f), inside = std::clamp(0.6f * thickness, 0.08f, 0.45f);
  std::vector<Station> stations;
  for (size_t i = 0; i < way.size(); ++i) stations.push_back({way[i], Mix(width, std::max(inside, 0.2f), 0.25f * float(i)), Mix(std::min(SlipHalf, 2 * inside), inside, 0.25f * float(i))});
  return Sweep(stations, {.side = side});
}

// One to every area that the muscle does not touch, from where it passes nearest by; none where that is too far away.
Field SlipsOf(const Field& body, const std::vector<Grip>& grips) {
  constexpr float Touching = 0.15f, Longest = 3.5f;
  std::vector<Field> slips;
  for (const Grip& grip : grips) {
    const std::vector<Vec> places = PlacesOn(grip);
    const Vec from = *std::ranges::min_element(places, {}, [&](Vec place) { return body(place); });
    if (body(from) < Touching || body(from) > Longest) continue;
    const std::vector<Vec> way = WayInto(body, from, grip.out);
    slips.push_back(Slip(way, grip, body.Node()->DepthAt(way.back()).half));
  }
  return slips.empty() ? Field() : JoinAll(slips, 0.05f);
}

// Once the courses are found, the bellies of the limbs fill the room that is left between them.
void Fill(Flesh& flesh) {
  constexpr float Arm = 0.3f, Forearm = 0.28f, Calf = 0.26f, Thigh = 0.3f, Tendon = 0.35f, Thick = 0.7f;
  const auto swelling = [](Vec at, float half) {
    const auto between = [&](float top, float bottom) { return Smooth(top - 2, top - 7, at.y) * Smooth(bottom + 4, bottom + 9, at.y); };
    const float belly = Smooth(Tendon, Thick, half);
    if (at.x > 18) return (Arm * between(mark::Shoulder.y - 14, mark::Elbow.y - 3) + Forearm * between(mark::Elbow.y + 1.5f, mark::Wrist.y)) * belly;
    // In the thigh only the thick ones: the slender cover its nerves and vessels.
    return Calf * between(mark::Knee.y - 4, mark::Ankle.y) * belly + Thigh * between(mark::Hip.y - 10, mark::Knee.y + 15) * Smooth(Thick, 2 * Thick, half);
  };
  for (Strand* strand : flesh.Strands())
    for (Station& station : strand->stations) {
      const float half = std::min(station.width, station.depth);
      float by = swelling(station.at, half);
      for (const Field& membrane : Membranes()) by = std::min(by, std::max(membrane(station.at) - half, 0.f));
      station.width += by, station.depth += by;
    }
}

// In an order that stays the same.
Way AllPlaces(Flesh& flesh) {
  Way places;
  const auto add = [&](const Way& way) { places.insert(places.end(), way.begin(), way.end()); };
  for (Strand* strand : flesh.Strands()) add(WayOf(*strand));
  for (Layer* layer : flesh.Layers())
    for (std::vector<Vec>& row : layer->rows) add(WayOf(row));
  return places;
}

// How far it is to give way, if that was found for its present places.
const std::vector<Vec>* FoundFor(const Muscle& muscle) {
  static const std::vector<Vec> none;
  const auto found = Found().find(muscle.id);
  return muscle.meant.empty() ? &none : found != Found().end() && found->second.IsFor(muscle.meant) ? &found->second.by : nullptr;
}

void GiveWay(Muscle& muscle, const std::vector<Vec>& by) {
  const Way places = AllPlaces(muscle.flesh);
  for (size_t i = 0; i < places.size(); ++i) *places[i] = muscle.meant[i] + by[i];
  muscle.solid = muscle.flesh.Solid();
}

bool Touches(Muscle& muscle, const Muscle& other) {
  constexpr float Gap = 0.2f;
  return std::ranges::any_of(AllPlaces(muscle.flesh), [&](const Vec* at) { return other.solid(*at) < muscle.solid.Node()->DepthAt(*at).half + Gap; });
}

// Those that are to be laid: they have no course, or are named, or touch one that is named.
std::vector<Muscle*> WithoutCourse(const std::vector<Muscle*>& all) {
  std::vector<Muscle*> anew, named;
  for (Muscle* muscle : all)
    if (const std::vector<Vec>* by = FoundFor(*muscle)) GiveWay(*muscle, *by);
    else anew.push_back(muscle);
  std::ranges::copy_if(all, std::back_inserter(named), [](const Muscle* muscle) { return Named().count(muscle->id) > 0; });
  for (Muscle* muscle : all)
    if (std::ranges::find(anew, muscle) == anew.end() && std::ranges::any_of(named, [&](Muscle* other) { return other == muscle || Touches(*muscle, *other) || Touches(*other, *muscle); })) anew.push_back(muscle);
  for (Muscle* muscle : anew) GiveWay(*muscle, std::vector<Vec>(muscle->meant.size(), Vec(0)));
  return anew;
}

void FindCourses(const std::vector<Muscle*>& all) {
  constexpr size_t Many = 20;
  const std::vector<Muscle*> anew = WithoutCourse(all);
  if (anew.empty()) return;
  Guide(all, anew).Lead();
  std::string names;
  for (Muscle* muscle : anew) {
    std::vector<Vec> by;
    for (const Vec* place : AllPlaces(muscle->flesh)) by.push_back(*place - muscle->meant[by.size()]);
    if (!by.empty()) Found()[muscle->id] = {muscle->meant, by};
    names += (names.empty() ? "" : ", ") + muscle->id;
  }
  std::printf("Laid anew among their neighbours: %s\n", anew.size() > Many ? (std::to_string(anew.size()) + " muscles").c_str() : names.c_str());
  if (Named().empty()) std::printf("Their places have changed since their courses were found. `sample_generator --lay` keeps the new ones\n");
}

void Arrange() {
  PrepareHeldBones();
  std::vector<Muscle*> all;
  for (auto& [id, muscle] : Muscles()) all.push_back(&muscle);
  InParallel(int(all.size()), [&](int from, int to) {
    for (size_t i = size_t(from); i < size_t(to); ++i) {
      Muscle& muscle = *all[i];
      muscle.flesh = muscle.model();
      Land(muscle.flesh, GripsOf(muscle.id));
      for (const Vec* place : AllPlaces(muscle.flesh)) muscle.meant.push_back(*place);
      muscle.solid = muscle.flesh.Solid();
      muscle.isBroad = !muscle.flesh.Layers().empty();
      if (muscle.flesh.Strands().empty()) muscle.combed = muscle.solid.Node();
    }
  });
  FindCourses(all);
  for (Muscle* muscle : all) {
    Join(muscle->flesh);  // their bellies may have moved
    Fill(muscle->flesh);
    muscle->solid = muscle->flesh.Solid();
    muscle->furrow = muscle->flesh.Furrow();
    if (muscle->flesh.IsOne()) muscle->slips = SlipsOf(muscle->solid, GripsOf(muscle->id));
  }
}

// What is left of a muscle among all others.
class Among : public FieldNode {
public:
  struct Neighbour {
    FieldPtr field;
    Box box;
    bool isBone;
    bool isVessel = false;
  };
  Among(const Muscle& muscle, FieldPtr own, FieldPtr slips, std::vector<Neighbour> neighbours) : _muscle(muscle), _own(std::move(own)), _slips(std::move(slips)), _neighbours(std::move(neighbours)) {}

  std::unique_ptr<const Softened> Soften() const {
    const auto sharp = [this](Vec p) {
      const Depth own = _own->DepthAt(p);
      return own.distance > Away ? own.distance : Divided(p, own, InBones(p));
    };
    return std::make_unique<Softened>(sharp, _own->Bounds());
  }

  float At(Vec p) const override {
    const float body = Body(p);
    if (!_slips) return body;
    float slip = _slips->At(p);
    if (slip > body + Melting || slip > 0.5f) return std::min(body, slip);
    return -SmoothMax(-body, -std::max(slip, InBones(p)), Melting);
  }
  Box Bounds() const override {
    Box box = _own->Bounds();
    if (_slips) box.Add(_slips->Bounds());
    return box;
  }
  FieldPtr Near(Vec centre, float radius, float reach) const override {
    const auto simpler = [&](const FieldPtr& field, float far) {
      const auto near = field->Near(centre, radius, far);
      return near ? near : field;
    };
    auto near = std::make_shared<Among>(*this);
    near->_neighbours.clear();
    for (const Neighbour& n : _neighbours)
      if (IsNear(n.box, centre, radius + Reach) && (radius > 3 || n.field->At(centre) < 1.25f * radius + Reach)) near->_neighbours.push_back({simpler(n.field, Reach), n.box, n.isBone, n.isVessel});
    near->_own = simpler(_own, reach + 0.6f);
    near->_slips = _slips && _slips->At(centre) < 1.25f * radius + reach + 0.6f ? simpler(_slips, reach + 0.6f) : nullptr;
    return near;
  }
  // A slip is tendon at the bone, and looks like the muscle where it comes into it.
  Grain GrainAt(Vec p) const override {
    Grain own = (_muscle.combed ? _muscle.combed : _own)->GrainAt(p);
    if (!_slips || _slips->At(p) > Body(p)) return own;
    own.along = Mix(own.along < 0.5f ? 0.f : 1.f, own.along, Smooth(0.3f, 0.9f, _slips->GrainAt(p).along));
    return own;
  }
  float Thinnest() const override { return std::min(0.75f * _own->Thinnest(), Thread); }

private:
  // The muscle itself: its flesh is soft, but loses little by that; its tendons are too thin for it.
  float Body(Vec p) const {
    constexpr float Thin = 0.3f, Thick = 0.6f, Most = 0.12f;
    const Depth own = _own->DepthAt(p);
    if (own.distance > Away) return own.distance;
    const float inBones = InBones(p), divided = Divided(p, own, inBones), softness = Smooth(Thin, Thick, own.half);
    float body = softness > 0 ? Mix(divided, std::min(std::max(_muscle.Soft().At(p), inBones), divided + Most), softness) : divided;
    if (softness > 0 && _muscle.isBroad) body = Mix(body, BedForVessels(p, body), softness);
    if (_muscle.furrow) body += _muscle.furrow(p);
    // Whatever comes, a thread along its middle stays; that of a belly, which is broad, does not run on in a bone.
    const float middle = own.distance + own.half - std::min(0.75f * own.half, 0.5f * Thread), thread = Mix(middle, std::max(middle, inBones), softness);
    return thread < body ? std::min(body, std::max(thread, Outline()(p) + 0.03f)) : body;
  }
  // Above zero in a bone or vessel, where there is no place for it.
  float InBones(Vec p) const {
    float deepest = -1e6f;
    for (const Neighbour& n : _neighbours)
      if (n.isBone && IsNear(n.box, p, Reach)) deepest = std::max(deepest, -Sunk - n.field->At(p));
    return deepest;
  }
  // On a broad muscle vessels lie in a soft valley: a groove with sharp lips looks like a crack.
  float BedForVessels(Vec p, float body) const {
    constexpr float Lips = 0.5f;
    for (const Neighbour& n : _neighbours)
      if (n.isVessel && IsNear(n.box, p, Reach)) body = SmoothMax(body, -Sunk - n.field->At(p), Lips);
    return body;
  }
  // What the neighbours leave of it.
  float Divided(Vec p, Depth own, float inBones) const {
    const float soft = std::min(0.3f, 0.5f * own.half);
    float left = SmoothMax(own.distance, Outline()(p) + _muscle.Lid(p, own.half), 0.5f * soft);
    for (const Neighbour& n : _neighbours) {
      if (n.isBone || !IsNear(n.box, p, Reach)) continue;
      // The border lies where both are equally deep in themselves; but a thin tendon lies in a groove of a thick belly.
      const Depth other = n.field->DepthAt(p);
      const float ours = other.half * other.half, theirs = own.half * own.half;
      const float even = 2 * (other.Share() * theirs - own.Share() * ours) / (ours + theirs) * own.half * other.half / (own.half + other.half);
      const float border = std::min(even, -other.distance) + Gap;
      if (border > left - soft) left = SmoothMax(left, border, soft);
    }
    return std::max(left, inBones);
  }

  static constexpr float Thread = 0.26f;  // its thickness
  static constexpr float Gap = 0.03f;    // between two muscles
  static constexpr float Sunk = 0.04f;   // into the bones, so that nothing shines through between
  static constexpr float Reach = 0.35f;  // what is farther away does not matter
  static constexpr float Away = 0.5f;    // from the muscle itself, where nothing is left to be divided
  static constexpr float Melting = 0.3f;  // of the slips into the muscle
  const Muscle& _muscle;
  FieldPtr _own, _slips;
  std::vector<Neighbour> _neighbours;
};

}  // namespace

const Field& Outline() {
  // Its grid begins where its box does. If a finger or toe moved that, every muscle of the body would be laid anew.
  static const Field ample = Formula([](Vec) { return 9.f; }, {{-37.1315231f, -3.58999991f, -17.8260002f}, {37, 175, 17}});
  static const Field outline = BodyForm().Join(ample).Cached(0.4f);
  return outline;
}

float FatAbove(Vec at, float half) {
  const float forearm = Smooth(108, 104, at.y) * Smooth(18.5f, 20, at.x), most = Mix(Mix(FatLayer, 0.25f, forearm), 0.2f, Smooth(88, 85, at.y) * Smooth(22, 24, at.x));
  const float underPlatysma = Smooth(140, 143, at.y) * Smooth(157, 154, at.y) * Smooth(-3, -1, at.z);
  return Mix(0.08f, Mix(most, 0.55f, underPlatysma), std::max(Smooth(0.15f, 0.6f, half), underPlatysma));
}

Vec SkinNormal(Vec p) {
  const Vec out = Slope(Outline(), p, 0.2f);
  const float l = glm::length(out);
  return l > 1e-5f ? out / l : Vec(0, 0, 1);
}

const std::vector<Field>& Membranes() {
  static const std::vector<Field> membranes = {FieldOf("membrana interossea antebrachii"), FieldOf("membrana interossea cruris"), FieldOf("membrana obturatoria")};
  return membranes;
}

Vec BackFrom(const Field& membrane, Vec p, Vec meant, float half) {
  const Vec own = WayOut(membrane, meant);
  const float away = membrane(p), lack = half + (glm::dot(WayOut(membrane, p), own) < 0 ? away : -away);
  return own * std::clamp(lack, 0.f, 0.5f);
}

Field HeldToBones(const std::string& id, const Field& muscle) {
  const Field slips = SlipsOf(muscle, GripsOf(id));
  return slips ? muscle.Join(slips, 0.1f) : muscle;
}

void SetMuscleOrders(std::vector<MuscleOrder> orders) { Orders() = std::move(orders); }

void AddToArrangement(const std::string& id, std::function<Flesh()> model) {
  Muscle& muscle = Muscles()[id];
  muscle.id = id, muscle.model = std::move(model);
}

static std::vector<Among::Neighbour> NeighboursOf(const Muscle& own) {
  const Box box = own.solid.Node()->Bounds().Grown(0.5f);
  std::vector<Among::Neighbour> neighbours;
  for (const auto& [id, muscle] : Muscles())
    if (const Box theirs = muscle.solid.Node()->Bounds(); &muscle != &own && !AreOne(id, own.id) && Touch(box, theirs)) neighbours.push_back({muscle.solid.Node(), theirs, false});
  for (const Bone* wall : Walls(own)) neighbours.push_back({wall->solid.Node(), wall->box, true});
  return neighbours;
}

const Softened& Muscle::Soft() const {
  std::call_once(softening, [this] { soft = Among(*this, solid.Node(), slips.Node(), NeighboursOf(*this)).Soften(); });
  return *soft;
}

static void ArrangeOnce() {
  static std::once_flag once;
  std::call_once(once, Arrange);
}

void SetFoundCourses(FoundCourses courses, std::set<std::string> anew) { Found() = std::move(courses), Named() = std::move(anew); }

const FoundCourses& CoursesOfMuscles() {
  ArrangeOnce();
  std::erase_if(Found(), [](const auto& course) { return !Muscles().count(course.first); });
  return Found();
}

static Field AmongNeighbours(const std::string& id, const std::vector<Field>& vessels) {
  ArrangeOnce();
  const Muscle& own = Muscles().at(id);
  std::vector<Among::Neighbour> neighbours = NeighboursOf(own);
  for (const Field& vessel : vessels) neighbours.push_back({vessel.Node(), vessel.Node()->Bounds(), true, true});
  return Field(std::make_shared<Among>(own, own.solid.Node(), own.slips.Node(), std::move(neighbours)));
}

Field Arranged(const std::string& id) { return AmongNeighbours(id, VesselsBeside(id)); }

Field BeforeVessels(const std::string& id) { return Muscles().count(id) ? AmongNeighbours(id, {}) : FieldOf(id); }

}  // namespace sample
