#include "body/vessels/Course.h"

#include <array>

#include "body/joints/Elbow.h"
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"
#include "sculpt/Solid.h"
#include "sculpt/Stroke.h"

namespace sample {
namespace {

bool BeginsWith(const std::string& id, const std::string& with) { return id.rfind(with, 0) == 0; }

bool IsMuscle(const std::string& id) { return BeginsWith(id, "m. ") || BeginsWith(id, "mm. "); }

// All bones but the skull, close to which many ways are meant to run.
bool IsBone(const std::string& id) {
  static const std::vector<std::string> kinds = {"vertebra ", "costa ", "phalanx ", "os meta", "os cunei", "os na", "os cuboideum", "os coxae", "os sacrum", "os coccygis", "atlas", "axis", "sternum", "clavicula", "scapula", "humerus", "radius", "ulna",
                                                 "os scaph", "os lunatum", "os triq", "os pisi", "os trap", "os capitatum", "os hamatum", "femur", "patella", "tibia", "fibula", "talus", "calcaneus", "mandibula"};
  return id != "os nasale" && std::any_of(kinds.begin(), kinds.end(), [&](const std::string& kind) { return BeginsWith(id, kind); });
}

// The elbow is closed: nothing runs within its capsule.
const Field& Bones() {
  static const Field bones = [] {
    std::vector<Field> all;
    for (const auto& [id, shape] : ShapeList::Instance().All())
      if (IsBone(id)) all.push_back(shape->Model());
    all.push_back(ClosedElbow());
    return JoinAll(all).Symmetric().Cached(0.25f);
  }();
  return bones;
}

// A muscle or a vessel that is in the way.
struct Obstacle {
  Field solid;
  Box box;
  bool isPaired;  // and modelled on the left alone

  Vec Own(Vec p) const { return isPaired && p.x < 0 ? Mirror(p) : p; }
  bool IsNear(Vec p, float reach) const { return p = Own(p), glm::length(glm::max(glm::max(box.low - p, p - box.high), 0.f)) < reach; }
  float At(Vec p) const { return solid(Own(p)); }
  Vec WayOut(Vec p) const {
    const Vec slope = Slope([this](Vec q) { return At(q); }, p, 0.12f);
    const float steep = glm::length(slope);
    return steep > 0.05f ? slope / steep : Vec(0);
  }
};

Obstacle ObstacleOf(const std::string& id, const Field& solid) {
  constexpr float OverMiddle = -1;  // what reaches further to the right is there once
  const Box box = solid.Node()->Bounds();
  return {solid, box, !id.ends_with("_CLONED") && !ShapeList::Instance().Find(id + "_CLONED") && box.low.x > OverMiddle};
}

const std::map<std::string, Obstacle>& Muscles() {
  static const std::map<std::string, Obstacle> muscles = [] {
    std::map<std::string, Obstacle> all;
    for (const auto& [id, shape] : ShapeList::Instance().All())
      if (IsMuscle(id)) all.emplace(id, ObstacleOf(id, BeforeVessels(id)));
    return all;
  }();
  return muscles;
}

std::vector<Vec> Directions(const std::vector<Vec>& way) {
  std::vector<Vec> out;
  for (size_t i = 0; i < way.size(); ++i) out.push_back(glm::normalize(way[std::min(i + 1, way.size() - 1)] - way[i > 0 ? i - 1 : 0] + Vec(1e-5f)));
  return out;
}

Vec TowardsSide(const Side& side, Vec p) {
  if (side.towards == Inwards) return -SkinNormal(p);
  return p.x < 0 ? Mirror(side.towards) : side.towards;
}

// An organ as a way that is there on both sides meets it: it may lie elsewhere on the right.
Obstacle OrganOnBothSides(const std::string& id) {
  const Field left = FieldOf(id), solid = ShapeList::Instance().Find(id + "_CLONED") ? left.Join(FieldOf(id + "_CLONED").Mirrored()) : left.Join(left.Mirrored());
  return {solid, solid.Node()->Bounds(), true};
}

// Pushes a way out of the obstacles, all its places to the same side.
class Pushing {
public:
  Pushing(const std::vector<Vec>& way, const std::vector<float>& radii, std::vector<Vec>& pushes) : _way(way), _along(Directions(way)), _radii(radii), _pushes(pushes), _depth(way.size()), _out(way.size()) {}

  void OutOf(const Obstacle& obstacle, float share, const Side* side = nullptr) {
    bool isNear = false;
    for (size_t i = 0; i < _way.size(); ++i) {
      _depth[i] = obstacle.IsNear(_way[i], _radii[i] + Gap) ? _radii[i] + Gap - obstacle.At(_way[i]) : -1;
      _out[i] = Vec(0);
      if (_depth[i] <= 0) continue;
      isNear = true;
      const Vec out = side ? TowardsSide(*side, _way[i]) : obstacle.WayOut(_way[i]);
      _out[i] = out - _along[i] * glm::dot(out, _along[i]);
    }
    for (size_t i = 0; isNear && i < _way.size(); ++i)
      if (_depth[i] > 0) _pushes[i] += SideAt(i) * std::min(_depth[i], Most) * share;
  }

private:
  // Where it is deep inside, the nearest way out may be the wrong one: the places where the way enters and leaves know better.
  Vec SideAt(size_t i) const {
    constexpr int Reach = 6;
    Vec side(0);
    for (int step : {-1, 1})
      for (int k = step < 0 ? 0 : 1; k <= Reach; ++k) {
        const int j = int(i) + step * k;
        if (j < 0 || j >= int(_way.size()) || _depth[size_t(j)] <= 0) break;
        side += _out[size_t(j)] / ((0.1f + _depth[size_t(j)]) * float(1 + k));
      }
    if (glm::dot(side, _out[i]) > 0 || glm::length(side) < 1e-4f) return _out[i];
    side -= _along[i] * glm::dot(side, _along[i]);
    return glm::length(side) > 1e-4f ? glm::normalize(side) : _out[i];
  }

  static constexpr float Gap = 0.03f, Most = 0.4f;
  const std::vector<Vec>& _way;
  std::vector<Vec> _along;
  const std::vector<float>& _radii;
  std::vector<Vec>& _pushes;
  std::vector<float> _depth;
  std::vector<Vec> _out;
};

// Moves a place until it is at least that far from the bones and from the skin.
Vec Clear(Vec p, float fromBones, float fromSkin) {
  for (int i = 0; i < 4; ++i) {
    if (Bones()(p) < fromBones) p = glm::mix(p, Onto(Bones(), p, fromBones), 0.8f);
    if (BodyForm()(p) > -fromSkin) p = Onto(BodyForm(), p, -fromSkin);
  }
  return p;
}

// What runs through bones may do so where it was meant to, but muscles do not push it there.
Vec NotIntoBones(Vec p, Vec meant, float radius) {
  for (const Field* bones : {&Bones(), &WholeSkull()}) {
    const float least = std::min(radius + 0.03f, (*bones)(meant));
    if ((*bones)(p) < least) p = Onto(*bones, p, least);
  }
  return p;
}

// Muscles press nothing through a membrane, nor nearer to it than it was meant to run.
Vec OutOfMembranes(Vec p, Vec meant, float radius) {
  constexpr float Near = 1, Gap = 0.06f;
  const bool isRight = p.x < 0;
  if (isRight) p = Mirror(p), meant = Mirror(meant);
  for (const Field& membrane : Membranes())
    if (DistanceTo(membrane.Node()->Bounds(), p) < Near) p += BackFrom(membrane, p, meant, std::min(radius + Gap, membrane(meant)));
  return isRight ? Mirror(p) : p;
}

// From its lower border on, the nerves of the skin have pierced the muscle.
bool IsPastCollarbone(Vec p) {
  constexpr float Below = 0.8f;
  const Vec inner = mark::SternoclavicularJoint, outer = mark::AcromioclavicularJoint;
  return p.y < Mix(inner.y, outer.y, std::clamp((std::abs(p.x) - inner.x) / (outer.x - inner.x), 0.f, 1.f)) - Below;
}

Vec UnderPlatysma(Vec p, float radius) {
  constexpr float Step = 0.05f, Deepest = 0.7f;
  static const Obstacle platysma = ObstacleOf("platysma", FieldOf("platysma"));
  if (IsPastCollarbone(p) || !platysma.IsNear(p, Deepest)) return p;
  const Vec inwards = -SkinNormal(p);
  float under = 0;
  for (float deep = 0; deep < Deepest; deep += Step)
    if (platysma.At(p + inwards * deep) < 0) under = deep + Step;
  if (under == 0) return p;
  // Where the muscle lies on a bone, there is no room below it.
  under += radius;
  while (under > 0 && Bones()(p + inwards * under) < radius + 0.03f) under -= Step;
  return p + inwards * std::max(under, 0.f);
}

// What nothing looks out of: for a way that ends deep in the scrotum, that belongs to it.
const Field& CoverOf(const std::vector<Vec>& way) {
  static const Field male = BodyForm().Join(MaleSkin());
  return MaleSkin()(way.back()) < -1.1f ? male : BodyForm();
}

Vec Covered(Vec p, float radius, const Field& cover) { return cover(p) > -radius - 0.08f ? Onto(cover, p, -radius - 0.08f) : p; }

// The neighbours take part in a detour, and where it is long, the way becomes `straighter`: no corner shows.
void Share(std::vector<Vec>& way, const std::vector<Vec>& meant, float straighter) {
  const std::vector<Vec> rough = way;
  for (size_t i = 1; i + 1 < way.size(); ++i) {
    const Vec by = rough[i] - meant[i], between = 0.5f * (rough[i - 1] + rough[i + 1]);
    way[i] = meant[i] + 0.6f * by + 0.2f * (rough[i - 1] - meant[i - 1] + rough[i + 1] - meant[i + 1]);
    way[i] += (between - rough[i]) * straighter * Smooth(0.1f, 0.6f, glm::length(by));
  }
}

// Where a place would lie if the way bent as evenly there as around it: a curve through its neighbours.
Vec Evenly(const std::vector<Vec>& way, size_t i) {
  const size_t from = i > 1 ? i - 2 : 0, to = std::min(i + 2, way.size() - 1);
  std::array<float, 5> along{};
  for (size_t k = from; k < to; ++k) along[k - from + 1] = along[k - from] + std::max(glm::distance(way[k], way[k + 1]), 1e-3f);
  Vec at(0);
  for (size_t k = from; k <= to; ++k) {
    if (k == i) continue;
    float weight = 1;
    for (size_t other = from; other <= to; ++other)
      if (other != i && other != k) weight *= (along[i - from] - along[other - from]) / (along[k - from] - along[other - from]);
    at += way[k] * weight;
  }
  return at;
}

// What has grown has no kinks: a bend is shared out among the places around it, and wide curves stay as they are.
void Even(std::vector<Vec>& way, const std::vector<Vec>& meant, const Laying& laying, float share) {
  std::vector<Vec> rough = way;
  if (laying.before) rough.insert(rough.begin(), way.front() + *laying.before);
  if (laying.after) rough.push_back(way.back() + *laying.after);
  const size_t first = laying.before ? 1 : 0;
  for (size_t i = 1; i + 1 < way.size(); ++i)
    if (!IsLedByPlaces(meant[i], laying.laid)) way[i] = glm::mix(way[i], rough.size() > 3 ? Evenly(rough, i + first) : 0.5f * (rough[i - 1] + rough[i + 1]), share);
}

// Right under the skin, a nerve lies beside a vein, or crosses below it.
void PassVeins(std::vector<Vec>& way, const std::vector<float>& radii, const std::vector<Obstacle>& veins) {
  constexpr float Step = 0.05f, Farthest = 0.25f, Deepest = 0.8f, Gap = 0.03f;
  constexpr int Parts = 4;  // of the way to the next place
  const auto reach = [&](Vec p, Vec towards, float radius, float most) {
    const auto meets = [&](Vec at) { return std::ranges::any_of(veins, [&](const Obstacle& vein) { return vein.IsNear(at, radius + Gap) && vein.At(at) < radius + Gap; }); };
    float by = 0;
    while (by < most && meets(p + towards * by)) by += Step;
    return by;
  };
  const std::vector<Vec> along = Directions(way);
  for (size_t i = 1; i + 1 < way.size(); ++i) {
    const Vec aside = glm::normalize(glm::cross(along[i], SkinNormal(way[i])));
    const float left = reach(way[i], aside, radii[i], Farthest), right = reach(way[i], -aside, radii[i], Farthest);
    if (left > 0 && std::min(left, right) < Farthest) way[i] = UnderSkin(way[i] + aside * (left < right ? left : -right), radii[i]);
  }
  std::vector<float> lower(way.size(), 0.f);
  for (size_t i = 0; i + 1 < way.size(); ++i)
    for (int k = 0; k <= Parts; ++k) {
      const Vec p = glm::mix(way[i], way[i + 1], float(k) / Parts);
      const float deep = reach(p, -SkinNormal(p), 0.5f * radii[i], Deepest);
      if (deep > 0) lower[i] = std::max(lower[i], deep + 0.5f * radii[i]), lower[i + 1] = std::max(lower[i + 1], deep + 0.5f * radii[i]);
    }
  for (size_t i = 1; i + 1 < way.size(); ++i) way[i] -= SkinNormal(way[i]) * lower[i];
}

struct Neighbours {
  std::vector<std::pair<const Obstacle*, const Side*>> muscles;  // and the side on which to pass, if it is given
  std::vector<Obstacle> vessels;
  std::vector<std::pair<Obstacle, const Side*>> organs;
};

Neighbours NeighboursOf(const std::vector<Vec>& way, const Laying& laying) {
  Neighbours near;
  Box box;
  for (Vec p : way) box.Add(p), box.Add(Mirror(p));
  box = box.Grown(1);
  const auto touches = [&](const Obstacle& o) { return glm::all(glm::lessThan(o.box.low, box.high)) && glm::all(glm::lessThan(box.low, o.box.high)); };
  for (const std::string& id : laying.around)
    if (const Obstacle vessel = ObstacleOf(id, FieldOf(id)); touches(vessel)) near.vessels.push_back(vessel);
  if (laying.laid == Laid::Flat) return near;
  for (const auto& [id, muscle] : Muscles()) {
    if (!touches(muscle) || std::ranges::find(laying.through, id) != laying.through.end()) continue;
    const auto side = std::ranges::find(laying.past, id, &Side::body);
    near.muscles.emplace_back(&muscle, side == laying.past.end() ? nullptr : &*side);
  }
  for (const Side& side : laying.past)
    if (!Muscles().count(side.body)) near.organs.emplace_back(OrganOnBothSides(side.body), &side);
  return near;
}

}  // namespace

namespace {
const std::vector<std::string> FleshyTendons{"tendo calcaneus", "tractus iliotibialis", "linea alba", "ligamentum patellae"};
std::unique_ptr<Solid> madeFlesh;
}  // namespace

bool IsFlesh(const std::string& id) { return IsMuscle(id) || IsBone(id) || std::ranges::find(FleshyTendons, id) != FleshyTendons.end(); }

void TakeFlesh(std::vector<Solid::Triangle> made) { madeFlesh = std::make_unique<Solid>(std::move(made)); }

float FromFlesh(Vec p) {
  if (madeFlesh) return glm::distance(madeFlesh->NearestTo(p), p);
  static const std::vector<Obstacle> tendons = [] {
    std::vector<Obstacle> all;
    for (const std::string& id : FleshyTendons) all.push_back(ObstacleOf(id, BeforeVessels(id)));
    return all;
  }();
  float least = Bones()(p);
  const auto heed = [&](const Obstacle& one) { if (one.IsNear(p, least)) least = std::min(least, one.At(p)); };
  for (const auto& [id, muscle] : Muscles()) heed(muscle);
  for (const Obstacle& tendon : tendons) heed(tendon);
  return least;
}

Vec UnderSkin(Vec at, float radius) { return UnderPlatysma(Onto(BodyForm(), at, -radius - UnderTheSkin), radius); }

std::vector<Vec> Lay(const std::vector<Vec>& meant, const std::vector<float>& radii, const Laying& laying) {
  constexpr int Rounds = 24, Smoothed = 21, Evened = 18, Finish = 5;
  constexpr float FromMuscles = 0.3f, FromVessels = 0.6f, FromOrgans = 0.6f;  // the shares of the way out in each round; muscles may yield a little
  constexpr float Bending = 0.4f, Aside = 0.05f, Thicker = 0.15f;  // so far it leaves what is in its way once more, for a smoother bend
  const bool isFlat = laying.laid == Laid::Flat;
  const float straighter = isFlat ? 0 : 0.3f;
  const Neighbours near = NeighboursOf(meant, laying);
  std::vector<Vec> way = meant;
  const auto keepClear = [&](size_t i) {
    if (isFlat) way[i] = UnderSkin(Bones()(way[i]) < radii[i] ? Onto(Bones(), way[i], radii[i]) : way[i], radii[i]);
    if (laying.laid == Laid::Deep) way[i] = Clear(way[i], radii[i] + 0.06f, radii[i] + 0.3f);
    if (!isFlat) way[i] = OutOfMembranes(way[i], meant[i], radii[i]);
    if (laying.laid == Laid::Free) way[i] = UnderPlatysma(way[i], radii[i]);
    if (laying.laid == Laid::Free || laying.laid == Laid::OnBed) way[i] = NotIntoBones(way[i], meant[i], radii[i]);
  };
  for (int round = 0; round < Rounds; ++round) {
    std::vector<Vec> pushes(way.size(), Vec(0));
    Pushing pushing(way, radii, pushes);
    for (const auto& [muscle, side] : near.muscles) pushing.OutOf(*muscle, FromMuscles, side);
    for (const Obstacle& vessel : near.vessels) pushing.OutOf(vessel, FromVessels);
    for (const auto& [organ, side] : near.organs) pushing.OutOf(organ, FromOrgans, side);
    for (size_t i = 1; i + 1 < way.size(); ++i) way[i] += pushes[i], keepClear(i);
    if (round < Smoothed) Share(way, meant, straighter);
    if (laying.room == Room::Ample || (laying.room == Room::Little && round < Evened)) Even(way, meant, laying, round < Evened ? Bending : 0.5f * Bending);
  }
  Share(way, meant, straighter);
  if (isFlat) PassVeins(way, radii, near.vessels);
  const std::vector<Vec> clear = way;
  for (int round = 0; laying.room == Room::Ample && round < Finish; ++round) {
    Even(way, meant, laying, Bending);
    for (size_t i = 1; i + 1 < way.size(); ++i) {
      const Vec by = way[i] - clear[i];
      way[i] = clear[i] + by * std::min((Aside + Thicker * radii[i]) / std::max(glm::length(by), 1e-6f), 1.f);
      if (!isFlat)
        keepClear(i);
      else if (const Vec under = UnderSkin(way[i], radii[i]); BodyForm()(way[i]) > BodyForm()(under))
        way[i] = under;
    }
  }
  const Field& cover = CoverOf(meant);
  for (size_t i = 0; i < way.size(); ++i) way[i] = Covered(way[i], radii[i], cover);
  return way;
}

bool IsLedByPlaces(Vec meant, Laid laid) {
  constexpr float Neck = 155;
  return BrainRoom()(meant) < 0 || (laid != Laid::Flat && meant.y > Neck);
}

std::vector<Vec> DrawnAlong(const std::vector<Station>& laid, std::vector<float> room, const Laying& laying) {
  constexpr int Rounds = 4;
  constexpr float Deeper = 0.02f, Firmer = 0.35f, Direction = 0.1f;
  const size_t n = laid.size();
  std::vector<Vec> line;
  for (const Station& station : laid) line.push_back(station.at);
  if (n < 3) return line;
  Laying among = laying;
  among.laid = Laid::Free;  // muscles lie beside all of them
  const Neighbours near = NeighboursOf(line, among);
  const bool isFlat = laying.laid == Laid::Flat;
  const auto depthAt = [&](Vec p, float radius) {
    float depth = 0;
    const auto in = [&](const Obstacle& other) { depth = other.IsNear(p, radius) ? std::max(depth, radius - other.At(p)) : depth; };
    for (const auto& [muscle, side] : near.muscles) in(*muscle);
    for (const Obstacle& vessel : near.vessels) in(vessel);
    for (const auto& [organ, side] : near.organs) in(organ);
    return std::max({depth, radius - Bones()(p), radius - WholeSkull()(p), BodyForm()(p) + radius + UnderTheSkin});
  };
  std::vector<float> depths;
  for (const Station& station : laid) depths.push_back(depthAt(station.at, station.width));
  // Where it goes on in others, it has their direction.
  const float step = glm::distance(line[0], line[1]);
  const size_t first = laying.before ? 1 : 0;
  if (laying.before) line.insert(line.begin(), line.front() + glm::normalize(*laying.before) * step), room.insert(room.begin(), Direction * step);
  if (laying.after) line.push_back(line.back() + glm::normalize(*laying.after) * step), room.push_back(Direction * step);
  std::vector<Vec> drawn;
  for (int round = 0; round < Rounds; ++round) {
    const std::vector<Vec> stroke = Stroke(line, room);
    drawn.assign(stroke.begin() + long(first), stroke.begin() + long(first + n));
    bool isClear = true;
    for (size_t i = 1; i + 1 < n; ++i) {
      if (isFlat) drawn[i] = Onto(BodyForm(), drawn[i], BodyForm()(laid[i].at));
      if (depthAt(drawn[i], laid[i].width) < depths[i] + Deeper) continue;
      isClear = false;
      for (size_t k = i - 1; k <= i + 1; ++k) room[first + k] *= k == i ? Firmer : std::sqrt(Firmer);
    }
    if (isClear) break;
  }
  return drawn;
}

float Course::DistanceTo(Vec p) const {
  float least = 1e9f;
  for (Vec q : meant) least = std::min(least, glm::distance(p, q));
  return least;
}

Vec Course::ShiftAt(Vec p) const {
  constexpr float Beside = 0.9f, Far = 2.4f;
  float least = 1e9f;
  Vec shift(0);
  for (size_t i = 0; i + 1 < meant.size(); ++i) {
    const Vec a = meant[i], ab = meant[i + 1] - a;
    const float t = std::clamp(glm::dot(p - a, ab) / std::max(glm::dot(ab, ab), 1e-6f), 0.f, 1.f), distance = glm::distance(p, a + ab * t);
    if (distance < least) least = distance, shift = glm::mix(laid[i] - meant[i], laid[i + 1] - meant[i + 1], t);
  }
  return shift * Smooth(Far, Beside, least);
}

}  // namespace sample
