#include "body/muscles/Arrangement.h"

#include <mutex>
#include <set>

#include "body/muscles/Holds.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"
#include "sculpt/Parallel.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

struct Muscle {
  std::function<Flesh()> model;
  Flesh flesh;
  Field solid;  // as it would be without neighbours
};

std::map<std::string, Muscle>& Muscles() {
  static std::map<std::string, Muscle> muscles;
  return muscles;
}

struct Bone {
  Field solid;
  Box box;
};

const std::vector<Bone>& Bones() {
  static const std::vector<Bone> bones = [] {
    static const std::set<std::string> skull = {"os frontale", "os parietale", "os temporale", "os occipitale", "os sphenoidale", "os ethmoidale", "maxilla", "os zygomaticum", "os nasale", "os lacrimale", "os palatinum"};
    std::vector<Field> all{WholeSkull()};
    for (const std::string& id : HeldBones())
      if (!skull.count(id)) all.push_back(FieldOf(id));
    for (const char* id : {"talus", "os lunatum", "os triquetrum", "os trapezoideum"}) all.push_back(FieldOf(id));
    std::vector<Bone> out;
    for (const Field& bone : all) out.push_back({bone.Cached(0.2f), bone.Node()->Bounds()});
    return out;
  }();
  return bones;
}

bool IsNear(const Box& box, Vec p, float reach) { return glm::length(glm::max(glm::max(box.low - p, p - box.high), 0.f)) < reach; }
bool Touch(const Box& a, const Box& b) { return glm::all(glm::lessThan(a.low, b.high)) && glm::all(glm::lessThan(b.low, a.high)); }

float SmoothMax(float a, float b, float width) {
  const float h = std::max(width - std::abs(a - b), 0.f) / width;
  return std::max(a, b) + h * h * width * 0.25f;
}

// The room between the muscles and the skin; the neck has one muscle more.
float Lid(Vec p) { return Mix(0.38f, 0.55f, Smooth(139, 143, p.y) * Smooth(159, 155, p.y)); }

Vec WayOut(const Field& of, Vec at) {
  const Vec slope = Slope(of, at, 0.08f);
  const float steep = glm::length(slope);
  return steep > 0.05f ? slope / steep : SkinNormal(at);
}

// Moves an end of the strand, and less and less of what follows.
void MoveEnd(Strand& strand, bool last, Vec to) {
  constexpr float Followed = 0.3f;  // of the strand
  std::vector<Station>& stations = strand.stations;
  const Vec by = to - (last ? stations.back() : stations.front()).at;
  for (size_t i = 0; i < stations.size(); ++i) {
    const float along = float(i) / float(stations.size() - 1), away = last ? 1 - along : along;
    stations[i].at += by * Smooth(Followed, 0, away);
  }
}

// Where a strand begins or ends in another one, as tendons do in their belly: the place there. Strands that end side by
// side have none.
std::optional<Vec> JointOf(const std::vector<Strand*>& strands, const Strand* strand, bool last) {
  constexpr float Beside = 1.0f, Tip = 0.12f;
  const Vec end = last ? strand->stations.back().at : strand->stations.front().at;
  for (const Strand* other : strands) {
    if (other == strand) continue;
    std::vector<Vec> way;
    for (const Station& station : other->stations) way.push_back(station.at);
    float nearest = 0;
    for (float t = 0; t <= 1; t += 0.02f)
      if (glm::distance(CurveAt(way, t), end) < glm::distance(CurveAt(way, nearest), end)) nearest = t;
    if (glm::distance(CurveAt(way, nearest), end) > Beside) continue;
    if (nearest > Tip && nearest < 1 - Tip) return CurveAt(way, nearest);
    if (last && nearest <= Tip) return end;  // the other one comes to meet it
    if (!last && nearest >= 1 - Tip) return CurveAt(way, 1 - Tip);
  }
  return {};
}

void Join(Flesh& flesh) {
  const auto strands = flesh.Strands();
  for (Strand* strand : strands)
    for (const bool last : {false, true})
      if (const auto joint = JointOf(strands, strand, last)) MoveEnd(*strand, last, *joint);
}

// Takes the other ends to the bones that they are meant for.
void Land(Flesh& flesh, const std::vector<Grip>& grips) {
  const auto strands = flesh.Strands();
  for (Strand* strand : strands)
    for (const bool last : {false, true}) {
      if (JointOf(strands, strand, last)) continue;
      const Vec first = strand->stations.front().at, end = last ? strand->stations.back().at : first;
      float least = 0.35f * glm::distance(first, strand->stations.back().at);
      Vec to = end;
      for (const Grip& grip : grips)
        if (const float away = glm::distance(grip.NearestTo(end), end); grip.isInsertion == last && away < least) least = away, to = grip.PlaceFor(end);
      MoveEnd(*strand, last, to);
    }
}

// Finds courses on which every muscle keeps its middle.
class Guide {
public:
  explicit Guide(std::vector<Muscle*> muscles) : _muscles(std::move(muscles)), _courses(_muscles.size()), _around(_muscles.size()) {
    InParallel(int(_muscles.size()), [this](int from, int to) {
      for (int i = from; i < to; ++i) Prepare(size_t(i));
    });
  }

  void Lead() {
    constexpr int Rounds = 16, Smoothed = 15;
    for (int round = 0; round < Rounds; ++round) {
      InParallel(int(_muscles.size()), [this, round](int from, int to) {
        for (int i = from; i < to; ++i)
          for (Course& course : _courses[size_t(i)]) Move(course, _around[size_t(i)], round < Smoothed);
      });
      for (size_t i = 0; i < _muscles.size(); ++i) {
        for (const Course& course : _courses[i])
          for (size_t s = 0; s < course.by.size(); ++s) course.strand->stations[s].at = course.from[s] + course.by[s];
        _muscles[i]->solid = _muscles[i]->flesh.Solid();
      }
    }
  }

private:
  struct Course {
    Strand* strand;
    std::vector<Vec> from, by;  // where its stations were meant to be, and how far they have moved
  };
  struct Around {
    std::vector<const Muscle*> muscles;
    std::vector<const Bone*> bones;
  };

  void Prepare(size_t i) {
    for (Strand* strand : _muscles[i]->flesh.Strands()) {
      Course& course = _courses[i].emplace_back(Course{strand, {}, std::vector<Vec>(strand->stations.size(), Vec(0))});
      for (const Station& station : strand->stations) course.from.push_back(station.at);
    }
    const Box box = _muscles[i]->solid.Node()->Bounds().Grown(0.5f);
    for (const Muscle* other : _muscles)
      if (other != _muscles[i] && Touch(box, other->solid.Node()->Bounds())) _around[i].muscles.push_back(other);
    for (const Bone& bone : Bones())
      if (Touch(box, bone.box)) _around[i].bones.push_back(&bone);
  }

  static void Move(Course& course, const Around& around, bool smooth) {
    for (size_t s = 1; s + 1 < course.by.size(); ++s) course.by[s] += 0.6f * Push(course.strand->stations[s], around);
    if (!smooth) return;
    const std::vector<Vec> rough = course.by;
    for (size_t s = 1; s + 1 < course.by.size(); ++s) course.by[s] = 0.6f * rough[s] + 0.2f * (rough[s - 1] + rough[s + 1]);
  }

  // How far a station has to move so that its neighbours keep their middle, the bones theirs, and the skin its fat.
  static Vec Push(const Station& station, const Around& around) {
    constexpr float MostShare = 0.4f;
    const Vec p = station.at;
    const float half = std::min(station.width, station.depth);
    Vec push(0);
    const auto leave = [&](const Field& body, float lack) {
      if (lack > 0) push += WayOut(body, p) * std::min(lack, 0.5f);
    };
    for (const Muscle* other : around.muscles) {
      if (!IsNear(other->solid.Node()->Bounds(), p, 0.1f)) continue;
      const Depth depth = other->solid.Node()->DepthAt(p);
      leave(other->solid, (depth.Share() - MostShare) * depth.half);
    }
    for (const Bone* bone : around.bones)
      if (IsNear(bone->box, p, 0.5f)) leave(bone->solid, std::min(0.6f * half, 0.45f) + 0.03f - bone->solid(p));
    const float out = Outline()(p) + Lid(p) + 0.7f * half;
    return out > 0 ? push - SkinNormal(p) * out : push;
  }

  std::vector<Muscle*> _muscles;
  std::vector<std::vector<Course>> _courses;  // of each muscle
  std::vector<Around> _around;
};

// Painted as tendon all along.
class Sinewy : public FieldNode {
public:
  explicit Sinewy(FieldPtr inner) : _inner(std::move(inner)) {}
  float At(Vec p) const override { return _inner->At(p); }
  Depth DepthAt(Vec p) const override { return _inner->DepthAt(p); }
  Box Bounds() const override { return _inner->Bounds(); }
  Grain GrainAt(Vec p) const override { return {0, _inner->GrainAt(p).across, _inner->GrainAt(p).length}; }
  float Thinnest() const override { return _inner->Thinnest(); }

private:
  FieldPtr _inner;
};

// Slips of tendon to the bones that a muscle passes by.
void HoldOn(Muscle& muscle, const std::vector<Grip>& grips) {
  constexpr float Longest = 3.5f;
  const Field body = muscle.solid;
  for (const Grip& grip : grips) {
    const Vec from = grip.Middle();
    if (body(from) < 0 || body(from) > Longest) continue;
    Vec to = from;
    for (int i = 0; i < 30 && body.Node()->DepthAt(to).Share() < 0.5f; ++i) {
      const Depth depth = body.Node()->DepthAt(to);
      to -= WayOut(body, to) * std::clamp(depth.distance + 0.6f * depth.half, 0.05f, 0.5f);
    }
    const Vec line = grip.line.back() - grip.line.front();
    const float width = std::clamp(0.4f * glm::length(line), 0.22f, 1.0f);
    const Vec side = glm::length(line) > 0.3f ? line : glm::cross(grip.out, to - from);
    const Field slip = Sweep({{from, width, 0.16f}, {glm::mix(from, to, 0.5f) + 0.1f * grip.out, width, 0.16f}, {to, width, 0.16f}}, {.side = side});
    muscle.flesh = muscle.flesh.Join(Field(std::make_shared<Sinewy>(slip.Node())), 0.15f);
  }
  muscle.solid = muscle.flesh.Solid();
}

void Arrange() {
  std::vector<Muscle*> all;
  std::vector<std::vector<Grip>> grips(Muscles().size());
  std::vector<const std::string*> ids;
  for (auto& [id, muscle] : Muscles()) all.push_back(&muscle), ids.push_back(&id);
  InParallel(int(all.size()), [&](int from, int to) {
    for (size_t i = size_t(from); i < size_t(to); ++i) {
      Muscle& muscle = *all[i];
      muscle.flesh = muscle.model(), grips[i] = GripsOf(*ids[i]);
      for (Strand* strand : muscle.flesh.Strands()) strand->stations = Finer(strand->stations, 2.5f);
      Land(muscle.flesh, grips[i]);
      Join(muscle.flesh);
      muscle.solid = muscle.flesh.Solid();
    }
  });
  Guide(all).Lead();
  for (size_t i = 0; i < all.size(); ++i) {
    Join(all[i]->flesh);  // their bellies may have moved
    all[i]->solid = all[i]->flesh.Solid();
    HoldOn(*all[i], grips[i]);
  }
}

// What is left of a muscle among all others.
class Among : public FieldNode {
public:
  struct Neighbour {
    FieldPtr field;
    Box box;
    bool isBone;
  };
  Among(FieldPtr own, std::vector<Neighbour> neighbours) : _own(std::move(own)), _neighbours(std::move(neighbours)) {}

  float At(Vec p) const override {
    const Depth own = _own->DepthAt(p);
    if (own.distance > 0.5f) return own.distance;
    const float soft = std::min(0.3f, 0.5f * own.half);
    float left = SmoothMax(own.distance, Outline()(p) + Lid(p), 0.5f * soft);
    for (const Neighbour& n : _neighbours) {
      if (!IsNear(n.box, p, Reach)) continue;
      if (n.isBone) {
        left = std::max(left, -Sunk - n.field->At(p));
        continue;
      }
      // The border lies where both are equally deep in themselves.
      const Depth other = n.field->DepthAt(p);
      const float border = (other.Share() - own.Share()) * own.half * other.half / (own.half + other.half) + Gap;
      if (border > left - soft) left = SmoothMax(left, border, soft);
    }
    // Whatever comes, a thread along its middle stays.
    const float thread = own.distance + own.half - std::min(0.75f * own.half, 0.5f * Thread);
    return std::min(left, std::max(thread, Outline()(p) + 0.1f));
  }
  Box Bounds() const override { return _own->Bounds(); }
  FieldPtr Near(Vec centre, float radius, float reach) const override {
    const auto simpler = [&](const FieldPtr& field, float far) {
      const auto near = field->Near(centre, radius, far);
      return near ? near : field;
    };
    std::vector<Neighbour> near;
    for (const Neighbour& n : _neighbours)
      if (IsNear(n.box, centre, radius + Reach) && (radius > 3 || n.field->At(centre) < 1.25f * radius + Reach)) near.push_back({simpler(n.field, Reach), n.box, n.isBone});
    return std::make_shared<Among>(simpler(_own, reach + 0.6f), std::move(near));
  }
  Grain GrainAt(Vec p) const override { return _own->GrainAt(p); }
  float Thinnest() const override { return std::min(0.75f * _own->Thinnest(), Thread); }

private:
  static constexpr float Thread = 0.26f;  // its thickness
  static constexpr float Gap = 0.03f;    // between two muscles
  static constexpr float Sunk = 0.04f;   // into the bones, so that nothing shines through between
  static constexpr float Reach = 0.25f;  // what is farther away does not matter
  FieldPtr _own;
  std::vector<Neighbour> _neighbours;
};

}  // namespace

const Field& Outline() {
  static const Field outline = Skin().Cached(0.4f);
  return outline;
}

Vec SkinNormal(Vec p) {
  const Vec out = Slope(Outline(), p, 0.2f);
  const float l = glm::length(out);
  return l > 1e-5f ? out / l : Vec(0, 0, 1);
}

void AddToArrangement(const std::string& id, std::function<Flesh()> model) { Muscles()[id].model = std::move(model); }

Field Arranged(const std::string& id) {
  static std::once_flag once;
  std::call_once(once, Arrange);
  const Muscle& own = Muscles().at(id);
  const Box box = own.solid.Node()->Bounds().Grown(0.5f);
  std::vector<Among::Neighbour> neighbours;
  for (const auto& [other, muscle] : Muscles())
    if (const Box theirs = muscle.solid.Node()->Bounds(); &muscle != &own && Touch(box, theirs)) neighbours.push_back({muscle.solid.Node(), theirs, false});
  for (const Bone& bone : Bones())
    if (Touch(box, bone.box)) neighbours.push_back({bone.solid.Node(), bone.box, true});
  return Field(std::make_shared<Among>(own.solid.Node(), std::move(neighbours)));
}

}  // namespace sample
