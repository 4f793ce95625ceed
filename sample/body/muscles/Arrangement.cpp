#include "body/muscles/Arrangement.h"

#include <mutex>
#include <set>

#include "body/muscles/Holds.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"
#include "body/vessels/Vessel.h"
#include "sculpt/Parallel.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

struct Muscle {
  std::function<Flesh()> model;
  Flesh flesh;
  Field solid;  // as it would be without neighbours
  float Lid(Vec p) const;  // the room between it and the skin
  Field slips;  // of tendon, to the bones that it passes by; too thin for the neighbours to mind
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

// The neck has one muscle more under the skin.
float Muscle::Lid(Vec p) const { return std::max(flesh.Cover(), Mix(0.38f, 0.55f, Smooth(139, 143, p.y) * Smooth(159, 155, p.y))); }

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

// The places of a strand or of a row of a layer, in order.
using Way = std::vector<Vec*>;
Way WayOf(Strand& strand) {
  Way way;
  for (Station& station : strand.stations) way.push_back(&station.at);
  return way;
}
Way WayOf(std::vector<Vec>& row) {
  Way way;
  for (Vec& at : row) way.push_back(&at);
  return way;
}

// Moves an end, and less and less of what follows.
void MoveEnd(const Way& way, bool last, Vec to) {
  constexpr float Followed = 0.3f;  // of the whole
  const Vec by = to - *(last ? way.back() : way.front());
  for (size_t i = 0; i < way.size(); ++i) {
    const float along = float(i) / float(way.size() - 1), away = last ? 1 - along : along;
    *way[i] += by * Smooth(Followed, 0, away);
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
      if (const auto joint = JointOf(strands, strand, last)) MoveEnd(WayOf(*strand), last, *joint);
}

// Takes the other ends to the bones that they are meant for.
void Land(Flesh& flesh, const std::vector<Grip>& grips) {
  const auto strands = flesh.Strands();
  for (Strand* strand : strands)
    for (const bool last : {false, true}) {
      if (JointOf(strands, strand, last)) continue;
      const Vec first = strand->stations.front().at, end = last ? strand->stations.back().at : first;
      const float length = glm::distance(first, strand->stations.back().at);
      float least = 0.35f * length;
      Vec to = end;
      for (const Grip& grip : grips)
        if (const float away = glm::distance(grip.NearestTo(end), end); grip.isInsertion == last && away < least) least = away, to = grip.PlaceFor(end, length);
      MoveEnd(WayOf(*strand), last, to);
    }
}

// Takes the rows of broad muscles to the areas beside their ends, of those that are longer than that.
void LandRows(Flesh& flesh, const std::vector<Grip>& grips, float longer) {
  constexpr float Close = 0.8f;
  for (Layer* layer : flesh.Layers())
    for (std::vector<Vec>& row : layer->rows)
      for (const bool last : {false, true}) {
        const Vec end = last ? row.back() : row.front();
        float least = Close;
        Vec to = end;
        for (const Grip& grip : grips)
          if (const Vec at = grip.NearestTo(end); glm::distance(at, end) < least && glm::distance(grip.line.front(), grip.line.back()) >= longer) least = glm::distance(at, end), to = at;
        MoveEnd(WayOf(row), last, to);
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
          for (Course& course : _courses[size_t(i)]) course.Move(_around[size_t(i)], round < Smoothed);
      });
      for (size_t i = 0; i < _muscles.size(); ++i) {
        for (const Course& course : _courses[i]) course.Apply();
        _muscles[i]->solid = _muscles[i]->flesh.Solid();
      }
    }
  }

private:
  struct Around {
    const Muscle* own;
    std::vector<const Muscle*> muscles;
    std::vector<const Bone*> bones;
  };

  // A strand, or all rows of a layer.
  struct Course {
    std::vector<Way> rows;
    std::vector<std::vector<float>> halves;    // thickness at each place
    std::vector<std::vector<Vec>> from, by{};  // where it was meant to be, and how far it has moved

    void Move(const Around& around, bool smooth) {
      // The ends stay on their bones.
      for (size_t r = 0; r < rows.size(); ++r)
        for (size_t i = 1; i + 1 < rows[r].size(); ++i) by[r][i] += 0.6f * StrongestPush(r, i, around);
      if (!smooth) return;
      const auto rough = by;
      for (size_t r = 0; r < rows.size(); ++r)
        for (size_t i = 1; i + 1 < rows[r].size(); ++i) {
          const Vec along = 0.5f * (rough[r][i - 1] + rough[r][i + 1]), across = 0.5f * (rough[r > 0 ? r - 1 : 0][i] + rough[std::min(r + 1, rows.size() - 1)][i]);
          by[r][i] = rows.size() == 1 ? glm::mix(rough[r][i], along, 0.4f) : 0.6f * rough[r][i] + 0.2f * (along + across);
        }
    }
    // Of a strand halfway to the next places as well: a thin layer may cross there.
    Vec StrongestPush(size_t r, size_t i, const Around& around) const {
      if (rows.size() > 1) return Push(*rows[r][i], halves[r][i], around, around.own->flesh.Cover() == 0);
      Vec strongest(0);
      for (const size_t next : {i, std::max(i - 1, size_t(1)), std::min(i + 1, rows[r].size() - 2)}) {
        const Vec push = Push(glm::mix(*rows[r][i], *rows[r][next], 0.5f), Mix(halves[r][i], halves[r][next], 0.5f), around, false);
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
      _courses[i].push_back({{WayOf(*strand)}, {halves}, {}});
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
    for (const Muscle* other : _muscles)
      if (other != _muscles[i] && Touch(box, other->solid.Node()->Bounds())) _around[i].muscles.push_back(other);
    for (const Bone& bone : Bones())
      if (Touch(box, bone.box)) _around[i].bones.push_back(&bone);
  }

  // How far a place has to move so that its neighbours keep their middle, the bones theirs, and the skin its fat.
  static Vec Push(Vec p, float half, const Around& around, bool isOutermost) {
    constexpr float MostShare = 0.4f;
    Vec push(0);
    const auto leave = [&](Vec way, float lack) { push += way * std::min(lack, 0.5f); };
    for (const Muscle* other : around.muscles) {
      if (!IsNear(other->solid.Node()->Bounds(), p, 0.1f)) continue;
      const Depth depth = other->solid.Node()->DepthAt(p);
      if (const float lack = (depth.Share() - MostShare) * depth.half; lack > 0) leave(WayOut(other->solid, p), lack);
    }
    for (const Bone* bone : around.bones)
      if (IsNear(bone->box, p, 0.5f))
        if (const float lack = std::min(0.6f * half, 0.45f) + 0.03f - bone->solid(p); lack > 0) leave(isOutermost ? OverEdge(bone->solid, p) : WayOut(bone->solid, p), lack);
    const float out = Outline()(p) + around.own->Lid(p) + 0.7f * half;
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

// Places along the line of an area, a few centimetres apart.
std::vector<Vec> PlacesOn(const Grip& grip) {
  constexpr float Apart = 2.5f;
  float length = 0;
  for (size_t i = 0; i + 1 < grip.line.size(); ++i) length += glm::distance(grip.line[i], grip.line[i + 1]);
  const int count = 1 + int(length / Apart);
  std::vector<Vec> places;
  for (int i = 0; i < count; ++i) places.push_back(CurveAt(grip.line, (float(i) + 0.5f) / float(count)));
  return places;
}

constexpr float SlipHalf = 0.15f;  // half a slip's thickness

// From a place on a bone around the bones into the body that passes by; none where it is there, or too far away.
std::vector<Vec> WayInto(const Field& body, Vec from, Vec out) {
  constexpr float Touching = 0.12f, Shortest = 0.2f, Longest = 3.5f;
  if (body(from) < Touching || body(from) > Longest) return {};
  Vec to = from;
  for (int i = 0; i < 40 && body.Node()->DepthAt(to).Share() < 0.85f; ++i) {
    const Depth depth = body.Node()->DepthAt(to);
    to -= WayOut(body, to) * std::clamp(depth.distance + 0.9f * depth.half, 0.03f, 0.5f);
  }
  if (glm::distance(from, to) < Shortest) return {};
  std::vector<Vec> way;
  for (int i = 0; i <= 4; ++i) way.push_back(glm::mix(from, to, 0.25f * float(i)));
  for (int round = 0; round < 8; ++round)
    for (size_t i = 1; i < 4; ++i)
      for (const Bone& bone : Bones())
        if (IsNear(bone.box, way[i], 0.2f)) way[i] += WayOut(bone.solid, way[i]) * std::max(SlipHalf + 0.03f - bone.solid(way[i]), 0.f);
  way.front() -= out * 0.6f * SlipHalf;  // it rises out of the bone, without an edge
  return way;
}

// Narrow and thin where it ends in the muscle, so that it does not come out on its other side.
Field Slip(const std::vector<Vec>& way, const Grip& grip, float half) {
  const Vec line = grip.line.back() - grip.line.front(), side = glm::length(line) > 0.3f ? line : glm::cross(grip.out, way.back() - way.front());
  const float width = std::clamp(0.4f * glm::length(line), 0.22f, 0.7f);
  std::vector<Station> stations;
  for (size_t i = 0; i < way.size(); ++i) stations.push_back({way[i], Mix(width, 0.2f, 0.25f * float(i)), Mix(std::min(SlipHalf, 1.8f * half), half, 0.25f * float(i))});
  return Sweep(stations, {.side = side});
}

Field SlipsOf(const Field& body, const std::vector<Grip>& grips) {
  std::vector<Field> slips;
  const auto add = [&](const Field& slip) { slips.push_back(Field(std::make_shared<Sinewy>(slip.Node()))); };
  for (const Grip& grip : grips) {
    // Side by side they are one sheet.
    std::vector<std::vector<Vec>> rows;
    const auto finish = [&] {
      if (rows.size() > 1) add(Sheet(rows, {.thickness = 2 * SlipHalf, .edge = 0.8f}));
      if (rows.size() == 1) add(Slip(rows[0], grip, std::min(SlipHalf, std::max(0.5f * body.Node()->DepthAt(rows[0].back()).half, 0.08f))));
      rows.clear();
    };
    for (Vec from : PlacesOn(grip)) {
      if (const auto way = WayInto(body, from, grip.out); !way.empty()) rows.push_back(way);
      else finish();
    }
    finish();
  }
  return slips.empty() ? Field() : JoinAll(slips, 0.05f);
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
      LandRows(muscle.flesh, grips[i], 0);
      for (Layer* layer : muscle.flesh.Layers()) layer->rows = Finer(layer->rows, 2.5f);
      LandRows(muscle.flesh, grips[i], 4);  // the rows between find their own places on a long border, not on single spines
      Join(muscle.flesh);
      muscle.solid = muscle.flesh.Solid();
    }
  });
  Guide(all).Lead();
  for (size_t i = 0; i < all.size(); ++i) {
    Join(all[i]->flesh);  // their bellies may have moved
    all[i]->solid = all[i]->flesh.Solid();
    all[i]->slips = SlipsOf(all[i]->solid, grips[i]);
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
  Among(const Muscle& muscle, FieldPtr own, FieldPtr slips, std::vector<Neighbour> neighbours) : _muscle(muscle), _own(std::move(own)), _slips(std::move(slips)), _neighbours(std::move(neighbours)) {}

  float At(Vec p) const override {
    const float body = Left(p);
    if (!_slips) return body;
    float slip = _slips->At(p);
    if (slip > body + Melting || slip > 0.5f) return std::min(body, slip);
    for (const Neighbour& n : _neighbours)
      if (n.isBone && IsNear(n.box, p, Reach)) slip = std::max(slip, -Sunk - n.field->At(p));
    return -SmoothMax(-body, -slip, Melting);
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
    std::vector<Neighbour> near;
    for (const Neighbour& n : _neighbours)
      if (IsNear(n.box, centre, radius + Reach) && (radius > 3 || n.field->At(centre) < 1.25f * radius + Reach)) near.push_back({simpler(n.field, Reach), n.box, n.isBone});
    const bool hasSlips = _slips && _slips->At(centre) < 1.25f * radius + reach + 0.6f;
    return std::make_shared<Among>(_muscle, simpler(_own, reach + 0.6f), hasSlips ? simpler(_slips, reach + 0.6f) : nullptr, std::move(near));
  }
  Grain GrainAt(Vec p) const override { return _slips && _slips->At(p) < Left(p) ? _slips->GrainAt(p) : _own->GrainAt(p); }
  float Thinnest() const override { return std::min(0.75f * _own->Thinnest(), Thread); }

private:
  // What the neighbours leave of the muscle itself.
  float Left(Vec p) const {
    const Depth own = _own->DepthAt(p);
    if (own.distance > 0.5f) return own.distance;
    const float soft = std::min(0.3f, 0.5f * own.half);
    float left = SmoothMax(own.distance, Outline()(p) + _muscle.Lid(p), 0.5f * soft);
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

  static constexpr float Thread = 0.26f;  // its thickness
  static constexpr float Gap = 0.03f;    // between two muscles
  static constexpr float Sunk = 0.04f;   // into the bones, so that nothing shines through between
  static constexpr float Reach = 0.25f;  // what is farther away does not matter
  static constexpr float Melting = 0.15f;  // of the slips into the muscle
  const Muscle& _muscle;
  FieldPtr _own, _slips;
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

Field HeldToBones(const std::string& id, const Field& muscle) {
  const Field slips = SlipsOf(muscle, GripsOf(id));
  return slips ? muscle.Join(slips, 0.1f) : muscle;
}

void AddToArrangement(const std::string& id, std::function<Flesh()> model) { Muscles()[id].model = std::move(model); }

static Field AmongNeighbours(const std::string& id, const std::vector<Field>& vessels) {
  static std::once_flag once;
  std::call_once(once, Arrange);
  const Muscle& own = Muscles().at(id);
  const Box box = own.solid.Node()->Bounds().Grown(0.5f);
  std::vector<Among::Neighbour> neighbours;
  for (const auto& [other, muscle] : Muscles())
    if (const Box theirs = muscle.solid.Node()->Bounds(); &muscle != &own && Touch(box, theirs)) neighbours.push_back({muscle.solid.Node(), theirs, false});
  for (const Bone& bone : Bones())
    if (Touch(box, bone.box)) neighbours.push_back({bone.solid.Node(), bone.box, true});
  for (const Field& vessel : vessels) neighbours.push_back({vessel.Node(), vessel.Node()->Bounds(), true});
  return Field(std::make_shared<Among>(own, own.solid.Node(), own.slips.Node(), std::move(neighbours)));
}

Field Arranged(const std::string& id) { return AmongNeighbours(id, VesselsBeside(id)); }

Field BeforeVessels(const std::string& id) { return Muscles().count(id) ? AmongNeighbours(id, {}) : FieldOf(id); }

}  // namespace sample
