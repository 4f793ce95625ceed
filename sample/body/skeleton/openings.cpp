#include "body/skeleton/Openings.h"

#include <stdexcept>

#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

struct Opening {
  const char* id;
  std::vector<Vec> canal;  // of the left one: from before its mouth into the bone
  float width, length;     // half sizes
  Vec along = {0, 0, 1};   // where an oval one is long
  float deep = 0.1f;       // how far below its rim the pane lies
  std::string bone = {};   // to which it belongs, where it lies between two or in the lower jaw
  OpeningsOf Where() const { return bone == "mandibula" ? OpeningsOf::Jaw : OpeningsOf::Skull; }
};

const std::vector<Opening>& Openings() {
  static const std::vector<Opening> all = {
      {"foramen magnum", {{0, 158.0f, -2.5f}, {0, 163.6f, -1.95f}}, 1.5f, 1.8f, {0, 0, 1}, 0.6f},
      {"canalis opticus", {{1.8f, 163.85f, 3.95f}, {1.42f, 164.25f, 3.0f}, {0.9f, 164.65f, 2.1f}}, 0.3f, 0.3f},
      {"foramen rotundum", {{2.1f, 162.85f, 1.5f}, {2.12f, 162.62f, 2.5f}, {2.15f, 162.3f, 3.5f}}, 0.22f, 0.22f},
      // Through the sphenoid's great wing, the small one behind and outside of the oval one, before its spine.
      {"foramen ovale", {{2.85f, 160.0f, 1.35f}, {2.7f, 161.5f, 1.2f}, {2.62f, 162.7f, 1.1f}}, 0.22f, 0.38f, {-0.6f, 0, 0.8f}},
      {"foramen spinosum", {{3.44f, 160.0f, 0.54f}, {3.41f, 161.5f, 0.55f}, {3.38f, 162.45f, 0.57f}}, 0.12f, 0.12f},
      // Between the tip of the petrous bone and its neighbours; the carotid canal ends in it.
      {"foramen lacerum", {{1.55f, 159.6f, 0.9f}, {1.55f, 161.2f, 0.95f}, {1.55f, 162.3f, 1.0f}}, 0.3f, 0.42f, {0.3f, 0, 0.9f}, 0.65f, "os sphenoidale"},
      {"canalis caroticus", {{2.85f, 159.6f, -0.4f}, {2.85f, 161.0f, -0.35f}, {2.6f, 161.7f, -0.1f}, {2.0f, 162.0f, 0.45f}, {1.72f, 162.4f, 0.9f}, {1.72f, 163.3f, 1.3f}}, 0.3f, 0.34f, {1, 0, 0}},
      {"foramen jugulare", {{2.9f, 159.4f, -1.3f}, {2.95f, 160.7f, -1.45f}, {3.1f, 161.6f, -2.1f}}, 0.4f, 0.72f, {0.8f, 0, -0.6f}, 0.1f, "os occipitale"},
      {"canalis nervi hypoglossi", {{2.6f, 159.7f, -0.2f}, {1.9f, 160.1f, -0.8f}, {1.1f, 160.5f, -1.5f}}, 0.17f, 0.17f},
      {"porus acusticus internus", {{1.7f, 162.1f, -1.3f}, {2.45f, 162.15f, -0.85f}, {3.0f, 162.1f, -0.5f}}, 0.2f, 0.28f, {0.8f, 0, 0.5f}},
      {"porus acusticus externus", {{8.0f, 162.0f, 0.0f}, {4.4f, 161.9f, -0.2f}}, 0.45f, 0.45f, {0, 1, 0}},
      {"foramen stylomastoideum", {{4.45f, 159.7f, -0.8f}, {4.45f, 161.15f, -0.85f}}, 0.16f, 0.16f},
      {"foramen mastoideum", {{7.0f, 162.3f, -4.7f}, {4.6f, 162.3f, -3.6f}}, 0.12f, 0.14f, {0, 1, 0}},
      {"foramen parietale", {{0.7f, 178.0f, -6.6f}, {0.64f, 171.5f, -5.1f}}, 0.11f, 0.12f},
      {"foramen supraorbitale", {{2.6f, 165.94f, 9.2f}, {2.6f, 165.67f, 8.3f}, {2.6f, 165.25f, 7.5f}}, 0.11f, 0.2f, {1, 0, 0}},
      // Its canal begins as a groove in the floor of the orbit, behind the upper jaw.
      {"foramen infraorbitale", {{2.9f, 160.75f, 9.1f}, {2.8f, 161.2f, 7.4f}, {2.75f, 161.85f, 6.2f}, {2.8f, 162.25f, 5.3f}, {2.78f, 162.45f, 4.5f}, {2.62f, 162.45f, 3.9f}, {2.2f, 162.32f, 3.5f}}, 0.17f, 0.22f, {1, 0, 0}},
      {"foramen zygomaticofaciale", {{6.2f, 160.9f, 7.6f}, {5.08f, 161.02f, 6.36f}}, 0.14f, 0.15f, {0, 1, 0}},
      {"foramen palatinum majus", {{2.0f, 157.5f, 3.8f}, {1.95f, 160.4f, 3.8f}}, 0.14f, 0.2f, {0, 0, 1}, 0.1f, "os palatinum"},
      {"foramen incisivum", {{0, 157.2f, 6.9f}, {0, 159.4f, 7.2f}}, 0.2f, 0.24f},
      {"foramen mandibulae", {{3.7f, 158.1f, 2.4f}, {4.6f, 157.4f, 2.7f}}, 0.18f, 0.22f, {0, 1, 0}, 0.1f, "mandibula"},
      {"foramen mentale", {{3.4f, 154.2f, 8.2f}, {2.62f, 153.95f, 6.7f}}, 0.16f, 0.18f, {1, 0, 0}, 0.1f, "mandibula"},
  };
  return all;
}

const Opening& Find(const std::string& id) {
  for (const Opening& o : Openings())
    if (o.id == id) return o;
  throw std::out_of_range("The skull has no opening " + id);
}

struct Mouth {
  Vec at, inwards;
};
// Where the canal's first stretch meets the bone.
Mouth MouthOf(const Opening& o, const Field& solid) {
  const Vec way = o.canal[1] - o.canal[0], inwards = glm::normalize(way);
  float gone = 0;
  while (gone < glm::length(way) && solid(o.canal[0] + inwards * gone) > 0.005f) gone += std::max(solid(o.canal[0] + inwards * gone) * 0.7f, 0.01f);
  return {o.canal[0] + inwards * gone, inwards};
}

Vec SideOf(const Opening& o, Vec inwards) { return glm::normalize(glm::cross(o.along, inwards)); }

// The canal opens like a funnel.
Field Hole(const Opening& o, const Field& solid) {
  const Mouth mouth = MouthOf(o, solid);
  std::vector<Station> stations = {{mouth.at - mouth.inwards * 0.3f, o.width * 1.25f, o.length * 1.25f}, {mouth.at + mouth.inwards * 0.12f, o.width, o.length}};
  for (size_t i = 1; i < o.canal.size(); ++i) stations.push_back({o.canal[i], o.width * 0.95f, o.length * 0.95f});
  return Sweep(stations, {.side = SideOf(o, mouth.inwards), .ends = 0.5f});
}

// A thin pane that closes it, a little below its rim. Of one between two bones it fills the notch of that to which it belongs:
// so it never stands out into the air.
Field Pane(const Opening& o) {
  const Mouth mouth = MouthOf(o, o.Where() == OpeningsOf::Jaw ? SolidJaw() : SolidSkull());
  const Vec half = mouth.inwards * 0.035f, at = mouth.at + mouth.inwards * o.deep;
  const Field whole = Sweep({{at - half, o.width * 1.06f, o.length * 1.06f}, {at + half, o.width * 1.06f, o.length * 1.06f}}, {.side = SideOf(o, mouth.inwards), .ends = 0.02f});
  return o.bone.empty() || o.Where() == OpeningsOf::Jaw ? whole : whole.Keep(PlaceOf(o.bone));
}

// The slits at the back of the orbit: between the sphenoid's wings, narrower outwards, and below its great wing.
const Vec AlongSuperiorFissure[] = {{1.75f, 163.4f, 3.25f}, {2.25f, 164.0f, 3.45f}, {2.85f, 164.45f, 3.7f}, {3.4f, 164.75f, 3.95f}};
Field SuperiorFissure(float depth, float wide, float narrow) {
  std::vector<std::vector<Vec>> rows;
  for (const Vec at : AlongSuperiorFissure) rows.push_back({at - Vec(0, 0, 0.5f * depth), at, at + Vec(0, 0, 0.5f * depth)});
  return Sheet(rows, {.thickness = wide, .profile = [=](float, float across) { return Mix(1, narrow / wide, across); }});
}
const Vec AlongInferiorFissure[] = {{2.15f, 163.05f, 3.75f}, {2.75f, 162.85f, 4.4f}, {3.3f, 162.65f, 5.1f}, {3.75f, 162.55f, 5.8f}};
// A band along it that reaches so far `from` and `to`, in the direction given.
Field AlongInferior(Vec direction, float from, float to, float thickness) {
  std::vector<std::vector<Vec>> rows;
  for (const Vec at : AlongInferiorFissure) rows.push_back({at + direction * from, at + direction * (from + to) * 0.5f, at + direction * to});
  return Sheet(rows, {.thickness = thickness, .edge = 1});
}
const Vec UnderOrbit = glm::normalize(Vec(0.35f, -0.75f, -0.55f));

const Field& OrbitalFissures() {
  static const Field both = SuperiorFissure(2.6f, 0.5f, 0.2f).Join(AlongInferior(UnderOrbit, -0.4f, 1.5f, 0.3f)).Symmetric();
  return both;
}

const Shapes shapes([](ShapeList& list) {
  for (const Opening& o : Openings()) list.Add(o.id, o.length > 1 ? 200 : o.length > 0.25f ? 80 : 48, [&o] { return Pane(o); }).Detail(0.02f);
  // It reaches to the bones on all sides: what floats in the slit shows when the sphenoid bone is alone.
  list.Add("fissura orbitalis superior", 120, [] {
    const Vec across(-0.25f, 0.3f, 0);
    std::vector<std::vector<Vec>> rows;
    for (const Vec at : AlongSuperiorFissure) rows.push_back({at - Vec(0, 0, 0.35f) - across, at - Vec(0, 0, 0.35f), at - Vec(0, 0, 0.35f) + across});
    return Sheet(rows, {.thickness = 0.1f, .edge = 1}).Carve(WholeSkull().Grown(-0.05f));
  });
  list.Add("fissura orbitalis inferior", 120, [] {
    const Vec across = glm::normalize(glm::cross(UnderOrbit, AlongInferiorFissure[3] - AlongInferiorFissure[0]));
    return AlongInferior(across, -0.17f, 0.17f, 0.08f).Moved(UnderOrbit * 0.5f).Carve(WholeSkull().Grown(-0.05f)).Keep(FieldOf("maxilla").Grown(0.14f));
  });
  list.Add("lamina cribrosa", 20 * SieveHoles().size(), [] {
    std::vector<Field> panes;
    for (Vec p : SieveHoles()) panes.push_back(Ellipsoid(p, {SieveHole * 1.15f, 0.05f, SieveHole * 1.15f}));
    return JoinAll(panes).Symmetric();
  }).Detail(0.035f).Loose();
});

}  // namespace

std::vector<Vec> Into(const std::string& opening) { return Find(opening).canal; }
std::vector<Vec> OutOf(const std::string& opening) {
  const std::vector<Vec>& canal = Find(opening).canal;
  return {canal.rbegin(), canal.rend()};
}
std::vector<Vec> Way(std::initializer_list<std::vector<Vec>> parts) {
  std::vector<Vec> way;
  for (const std::vector<Vec>& part : parts) way.insert(way.end(), part.begin(), part.end());
  return way;
}

std::vector<Vec> CarotidGroove() { return {{1.58f, 163.65f, 1.8f}, {1.42f, 164.1f, 2.05f}, {1.3f, 164.55f, 1.9f}}; }

Field Holes(OpeningsOf where, const Field& solid) {
  std::vector<Field> holes;
  for (const Opening& o : Openings())
    if (o.Where() == where) holes.push_back(Hole(o, solid));
  if (where == OpeningsOf::Skull) holes.insert(holes.end(), {Tube(Way({{Into("canalis caroticus").back()}, CarotidGroove()}), 0.28f), OrbitalFissures()});
  return JoinAll(holes).Symmetric();
}

const Field& BackOfOrbits() {
  static const Field all = OrbitalFissures().Join(Tube(Into("canalis opticus"), Find("canalis opticus").width).Symmetric());
  return all;
}

const std::vector<Vec>& SieveHoles() {
  static const std::vector<Vec> holes = [] {
    std::vector<Vec> all;
    for (int i = 0; i < 14; ++i) all.push_back({i % 2 ? 0.4f : 0.2f, 166.2f, 4.62f + 0.185f * float(i)});
    return all;
  }();
  return holes;
}

}  // namespace sample
