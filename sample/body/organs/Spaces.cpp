#include "body/organs/Spaces.h"

#include <array>

#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/surface/Skin.h"
#include "body/vessels/Vessel.h"
#include "sculpt/Spline.h"

namespace sample {
namespace {

using namespace mark;

// A room around a line that runs up through the body: how far it reaches by height and direction.
class Barrel {
public:
  static constexpr float Middle = -1.5f;
  using Column = std::function<float(float height)>;

  // `towards` gives the reach in a direction, in radians from the front.
  Barrel(float lowest, const std::function<Column(float direction)>& towards) : _lowest(lowest) {
    for (int d = 0; d <= Directions; ++d) {
      const Column column = towards(float(d) * 3.14159265f / Directions);
      for (int level = 0; level < Levels; ++level) _reach[size_t(level)][size_t(d)] = column(lowest + float(level));
    }
  }

  float Distance(Vec p) const {
    const Vec2 out(std::abs(p.x), p.z - Middle);
    const float d = std::atan2(out.x, out.y) / 3.14159265f * Directions, l = std::clamp(p.y - _lowest, 1.f, Levels - 3.f);
    float reach = 0;
    const std::array<float, 4> across = SplineWeights(d - std::floor(d)), upwards = SplineWeights(l - std::floor(l));
    for (int i = 0; i < 4; ++i)
      for (int j = 0; j < 4; ++j) reach += upwards[size_t(i)] * across[size_t(j)] * At(int(l) + i - 1, int(d) + j - 1);
    return (glm::length(out) - reach) * 0.9f;
  }

private:
  static constexpr int Directions = 40, Levels = 40;  // from front to back, and one a centimetre
  float _lowest;
  std::array<std::array<float, Directions + 1>, Levels> _reach;

  float At(int level, int direction) const {
    const int reflected = direction < 0 ? -direction : direction > Directions ? 2 * Directions - direction : direction;
    return _reach[size_t(level)][size_t(reflected)];
  }
};

// Where the ribs pass in a direction, from the first to the last: distance and height.
std::vector<Vec2> RibsTowards(float direction) {
  std::vector<Vec2> out;
  for (int rib = 1; rib <= 12; ++rib) {
    std::vector<Vec> path = RibPath(rib);
    const std::vector<Vec> cartilage = CostalCartilagePath(rib);
    path.erase(path.begin());  // its head lies behind the room's wall
    path.insert(path.end(), cartilage.begin() + 1, cartilage.end());
    float nearest = 0.25f;
    Vec2 at(0);
    for (int i = 0; i <= 120; ++i) {
      const Vec p = CurveAt(path, float(i) / 120);
      const float off = std::abs(std::atan2(p.x, p.z - Barrel::Middle) - direction);
      if (off < nearest) nearest = off, at = Vec2(std::hypot(p.x, p.z - Barrel::Middle), p.y);
    }
    if (nearest < 0.25f && (out.empty() || at.y < out.back().y - 0.3f)) out.push_back(at);
  }
  return out;
}

Barrel::Column RibCage(float direction) {
  // No rib crosses right at the breastbone and the spine.
  return [ribs = RibsTowards(std::clamp(direction, 0.24f, 2.7f))](float y) {
    size_t i = 1;
    while (i + 1 < ribs.size() && ribs[i].y > y) ++i;
    const Vec2 upper = ribs[i - 1], lower = ribs[i];
    return Mix(lower.x, upper.x, std::clamp((y - lower.y) / (upper.y - lower.y), 0.f, 1.f));
  };
}

// Behind all muscles of the belly's wall. The body's form knows its depth only near the skin, so the way leads from there.
Barrel::Column InBellyWall(float direction) {
  return [direction](float y) {
    constexpr float Outside = 16.5f, Known = 1.6f;
    const float wall = BellyWall + 0.85f * Smooth(113, 118.5f, y);  // thicker where it comes from within the ribs
    const Vec out(std::sin(direction), 0, std::cos(direction));
    Vec p = Vec(0, y, Barrel::Middle) + out * Outside;
    for (int i = 0; i < 40; ++i) p -= out * 0.7f * (BodyForm()(p) + Known);
    const Vec steep = Slope(BodyForm(), p, 0.2f);
    return glm::length(p - Vec(0, y, Barrel::Middle)) - (wall - Known) * glm::length(steep) / std::max(glm::dot(steep, out), 0.4f);
  };
}

// The bodies of the vertebrae with what clings to them, and the arches and necks of the ribs behind.
Field Spine(float wider) {
  std::vector<Station> bodies, arches;
  for (int i = 7; i <= 24; ++i) {
    const VertebraSpot& v = Vertebra(i);
    bodies.push_back({v.centre, v.width * 0.5f + wider + 0.3f, v.depth * 0.5f + wider});
    arches.push_back({v.At({0, 0, -3.4f}), 3.5f, 2.7f});
  }
  bodies.push_back({SacralBase - Vec(0, 1, 1), 3.0f, 2.0f});
  return Sweep(bodies).Join(Sweep(arches), 0.4f);
}

}  // namespace

const Field& ChestRoom() {
  static const Field room = [] {
    const auto ribs = std::make_shared<Barrel>(108.f, RibCage);
    return Formula([ribs](Vec p) { return ribs->Distance(p) + 0.5f; }, {{-14, 110, -12}, {14, 147, 10}}).Carve(Spine(0.2f), 1.2f).Cached(0.3f);
  }();
  return room;
}

const Field& LungTop() {
  static const Field top = [] {
    // A dome within the ring of the first rib; further down it slopes outwards and becomes wider than the chest.
    constexpr float Dome = 145.75f, Outwards = 0.28f, Forwards = 0.02f;
    const Field upright = Sweep({{{4.15f, Dome, -2.3f}, 0.93f, 0.94f}, {{4.15f, 145.45f, -2.3f}, 1.3f, 1.33f}, {{4.15f, 145.05f, -2.3f}, 1.65f, 1.67f}, {{4.15f, 144.5f, -2.3f}, 1.95f, 2.08f}, {{4.15f, 143.9f, -2.3f}, 2.08f, 2.5f}, {{4.15f, 143.1f, -2.3f}, 2.4f, 3.05f}, {{4.15f, 142.0f, -2.3f}, 2.95f, 3.7f}, {{4.15f, 141.0f, -2.3f}, 3.4f, 4.6f}, {{4.15f, 140.0f, -2.3f}, 3.95f, 5.8f}, {{4.15f, 138.6f, -2.3f}, 4.8f, 7.4f}, {{4.15f, 136.4f, -2.3f}, 6.4f, 10.0f}, {{4.15f, 133.0f, -2.3f}, 9.0f, 14.0f}, {{4.15f, 122.0f, -2.3f}, 12.0f, 18.0f}}, {.ends = 0.28f, .square = 2.2f});
    return Formula([=](Vec p) { return 0.88f * upright(p - std::max(Dome - p.y, 0.f) * Vec(Outwards, 0, Forwards)); }, {{-12, 110, -25}, {26, 148, 17}});
  }();
  return top;
}

const Field& UnderDiaphragm() {
  static const Field room = [] {
    // Two domes, the right one higher, with a saddle for the heart; at their sides they lie against the ribs.
    const Field right = Ellipsoid({-5.2f, 113.0f, -0.6f}, {9.6f, 16.9f, 10.0f}), left = Ellipsoid({5.4f, 113.0f, -0.6f}, {9.2f, 13.2f, 9.8f});
    // Behind, the aorta passes them with a vein on each side, and quadratus lumborum lies against the last rib.
    const Field aorta = JoinAll({FieldOf("pars thoracica aortae"), FieldOf("pars abdominalis aortae"), Tube(AlongSpine(19, 15, -1.35f, 0.22f), 0.27f), Tube(AlongSpine(19, 15, 2.1f, -0.8f), 0.22f)}, 0.3f).Keep(HalfSpace({0, 119, 0}, {0, -1, 0}));
    const Field loin = Sweep({{{4.6f, 120.0f, -9.4f}, 2.6f, 1.0f}, {{5.1f, 117.0f, -8.3f}, 2.9f, 1.0f}, {{5.5f, 111.5f, -6.6f}, 3.1f, 1.2f}});
    return right.Join(left, 2.0f).Join(Ellipsoid({0, 112.5f, -0.3f}, {10.0f, 11.8f, 9.0f}), 2.0f).Keep(ChestRoom().Grown(-0.25f), 1.6f).Carve(aorta.Grown(0.32f), 1.0f).Carve(loin.Symmetric(), 0.8f).Cached(0.3f);
  }();
  return room;
}

const Field& BellyRoom() {
  static const Field room = [] {
    static constexpr float Diaphragm = 0.3f, Above = 114;
    const auto wall = std::make_shared<Barrel>(88.f, InBellyWall);
    // Wherever the innermost muscle has found its place, the room ends behind it.
    const Field muscle = BeforeVessels("m. transversus abdominis").Symmetric();
    const auto outside = [=](Vec p) {
      constexpr float Near = 1.2f, Step = 0.25f;
      float out = std::max(wall->Distance(p), UnderDiaphragm()({p.x, std::max(p.y, Above), p.z}) + Diaphragm);
      for (float in = 0; p.z > 3 && out > -Near && in < Near; in += Step) out = std::max(out, 0.05f - muscle(p - Vec(0, 0, in)));
      return out;
    };
    return Formula(outside, {{-14, 84, -12}, {14, 129, 10}}).Cached(0.35f);
  }();
  return room;
}

const Field& BackWall() {
  static const Field wall = [] {
    std::vector<Field> beside;
    for (const char* id : {"m. psoas major", "m. iliacus", "m. quadratus lumborum"}) beside.push_back(BeforeVessels(id));
    beside.push_back(FieldOf("os coxae"));
    const Field spine = Sweep({{{0, 118, -3.9f}, 2.3f, 1.7f}, {Vertebra(22).centre, 2.5f, 1.8f}, {Vertebra(24).centre, 2.7f, 1.9f}, {SacralBase, 3.0f, 1.8f}, {{0, 98.5f, -5.6f}, 3.2f, 1.6f}, {{0, 94, -8.0f}, 2.4f, 1.2f}});
    // What ends in the bowel does not press on it there, nor does what runs in the front wall.
    const std::vector<std::string> toBowel{"a. mesenterica superior", "v. mesenterica superior", "a. mesenterica inferior", "v. mesenterica inferior"};
    std::vector<std::string> others{"aa. intercostales posteriores", "vv. intercostales posteriores", "nn. intercostales", "n. iliohypogastricus", "n. ilioinguinalis", "a. epigastrica inferior", "a. thoracica interna"};
    std::vector<Field> mesenteric;
    for (const std::string& id : toBowel) mesenteric.push_back(FieldOf(id)), others.push_back(id);
    const Field stems = JoinAll(mesenteric, 0.2f).Keep(Block({0, 104, 0}, {6.8f, 20, 20}, 0));
    const Field tubes = VesselsIn({{-12, 90, -8}, {12, 115, 6}}, others).Join(stems, 0.2f);
    std::vector<Field> all{JoinAll(beside, 0.3f).Symmetric(), spine, tubes.Join(FieldOf("ureter")).Join(FieldOf("ureter_CLONED")).Grown(0.12f)};
    for (const char* id : {"pars abdominalis aortae", "v. cava inferior"}) all.push_back(FieldOf(id));
    // Nothing slips behind it: above the pelvis all that lies behind a place of it belongs to it.
    const Field front = JoinAll(all, 0.3f).Cached(0.25f);
    const auto withAllBehind = [front](Vec p) {
      constexpr float Step = 0.4f, Deepest = 6;
      float least = front(p);
      const float deep = Deepest * Smooth(100.5f, 103, p.y);
      for (float in = Step; in < deep; in += Step) least = std::min(least, front(p + Vec(0, 0, in)));
      return least;
    };
    return Formula(withAllBehind, front.Node()->Bounds()).Cached(0.3f);
  }();
  return wall;
}

const Field& BehindOmentum() {
  static const Field room = BellyRoom().Grown(-OmentumThickness - 0.05f);
  return room;
}

const Field& BowelRoom() {
  static const Field room = BehindOmentum().Carve(BackWall().Grown(0.03f), 0.3f).Cached(0.3f);
  return room;
}

}  // namespace sample
