// The skull, modelled as a whole and then cut along its sutures, so that the bones fit.
#include "body/landmarks.h"
#include "body/skeleton/Skull.h"
#include "body/skeleton/Teeth.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

Field Vault() {
  const Field half = Ellipsoid({0, 166.9f, -0.9f}, {7.0f, 7.35f, 8.05f})
                         .Join(Ellipsoid({0, 167.3f, 3.4f}, {5.6f, 6.0f, 5.5f}), 2.0f)
                         .Join(Ellipsoid({3.0f, 168.9f, -2.8f}, {3.75f, 3.6f, 4.0f}), 2.0f)
                         .Join(Ellipsoid({0, 164.4f, -5.1f}, {4.8f, 3.8f, 3.8f}), 1.6f);
  const Field temple = Ellipsoid({8.3f, 164.4f, 5.2f}, {2.9f, 3.6f, 3.0f});
  return half.Carve(temple, 1.4f).Symmetric();
}

// What the brain fills: the vault's inside, above a floor in three steps, with the pituitary gland's seat in the middle.
Field Cavity(const Field& vault) {
  const Field inside = vault.Grown(-0.55f);
  const Field front = inside.Keep(HalfSpace({0, 166.0f, 0}, {0, -1, 0.06f}), 0.5f);
  const Field middle = Sweep({{{3.5f, 164.2f, 1.6f}, 1.95f}, {{4.1f, 164.6f, -0.4f}, 2.1f}, {{4.2f, 165.4f, -3.0f}, 2.4f}}).Symmetric();
  const Field seat = Ellipsoid({0, 165.7f, 0.8f}, {1.9f, 1.9f, 2.3f}).Join(Ellipsoid({0, 163.8f, 1.6f}, {0.75f, 0.55f, 0.6f}), 0.3f);
  const Field rear = Ellipsoid({0, 163.4f, -4.0f}, {5.1f, 3.9f, 4.0f});
  return front.Join(middle, 0.8f).Join(rear, 1.0f).Join(seat, 0.5f).Keep(inside, 0.3f);
}

Field Orbit() {
  return Sweep({{{1.4f, 163.6f, 2.7f}, 0.25f, 0.25f}, {{2.2f, 163.7f, 5.0f}, 1.25f, 1.35f, 6}, {{3.15f, 163.75f, 7.8f}, 1.85f, 1.72f, 14}, {{3.8f, 163.6f, 11.0f}, 2.4f, 2.2f, 14}}, {.square = 2.6f});
}

// The pear-shaped way into the nose.
Field NasalCavity() {
  const auto pear = [](float angle, float along) { return 1 + Mix(0.24f, 0.1f, Smooth(0.2f, 0.5f, along)) * std::sin(angle); };
  return Sweep({{{0, 161.45f, 11.6f}, 1.12f, 1.6f}, {{0, 161.45f, 8.6f}, 1.1f, 1.55f}, {{0, 161.5f, 6.5f}, 1.15f, 1.55f}, {{0, 161.2f, 2.2f}, 1.05f, 1.25f}}, {.square = 2.2f, .profile = pear});
}

Field Face() {
  const Field brow = Ellipsoid({0, 165.95f, 5.2f}, {5.6f, 1.5f, 3.95f}, {-3, 0, 0});
  const Field browRidge = Sweep({{{0.7f, 165.9f, 8.95f}, 0.45f, 0.3f}, {{2.1f, 166.3f, 8.75f}, 0.42f, 0.35f}, {{3.6f, 166.5f, 7.9f}, 0.3f, 0.2f}}, {.side = {0, 1, 0}});
  const Field outerRim = Sweep({{{5.3f, 165.5f, 6.3f}, 0.55f, 0.8f}, {{5.45f, 164.2f, 5.9f}, 0.48f, 0.72f}, {{5.4f, 162.8f, 6.0f}, 0.5f, 0.75f}, {{5.2f, 161.6f, 6.4f}, 0.7f, 0.8f}}, {.side = {1, 0, 0.35f}});
  const Field outerWall = Sheet({{{5.2f, 165.4f, 5.6f}, {4.6f, 165.4f, 4.4f}, {3.4f, 165.2f, 3.2f}}, {{5.3f, 163.4f, 5.5f}, {4.5f, 163.4f, 4.0f}, {3.2f, 163.4f, 2.9f}}, {{5.1f, 161.7f, 5.9f}, {4.3f, 161.8f, 4.4f}, {3.2f, 161.9f, 3.2f}}}, {.thickness = 0.45f, .edge = 0.95f});
  const Field lowerRim = Tube({{5.2f, 161.8f, 6.6f}, {3.9f, 161.45f, 7.6f}, {2.5f, 161.65f, 8.25f}, {1.6f, 162.6f, 8.55f}, {1.35f, 164.0f, 8.6f}}, 0.42f, 0.4f);
  const Field cheek = Ellipsoid({5.05f, 160.9f, 6.15f}, {1.45f, 1.0f, 0.95f}, {0, 38, -14});
  const Field arch = Sweep({{{5.6f, 160.95f, 5.7f}, 0.7f, 0.42f}, {{6.35f, 161.1f, 4.3f}, 0.5f, 0.27f}, {{6.65f, 161.5f, 2.9f}, 0.42f, 0.25f}, {{6.45f, 162.2f, 1.8f}, 0.4f, 0.4f}, {{6.0f, 162.9f, 0.6f}, 0.35f, 0.6f}, {{5.9f, 163.2f, -1.2f}, 0.3f, 0.5f}}, {.side = {0, 1, 0}});
  const Field upperJaw = Ellipsoid({2.2f, 160.2f, 6.7f}, {1.8f, 2.1f, 1.75f}).Join(Ellipsoid({3.2f, 160.2f, 5.4f}, {1.5f, 2.1f, 1.9f}), 0.9f);
  const Field palate = Sheet({{{0, 159.75f, 8.3f}, {0, 159.8f, 6.0f}, {0, 159.6f, 3.4f}}, {{1.4f, 159.65f, 7.9f}, {1.5f, 159.65f, 6.0f}, {1.3f, 159.5f, 3.4f}}, {{2.1f, 159.2f, 7.3f}, {2.6f, 159.2f, 5.8f}, {2.6f, 159.1f, 3.5f}}}, {.thickness = 0.5f, .edge = 0.9f});
  const Field noseWing = Sweep({{{2.0f, 159.9f, 8.0f}, 0.8f, 0.5f}, {{1.65f, 161.4f, 8.45f}, 0.55f, 0.4f}, {{1.25f, 162.9f, 8.95f}, 0.5f, 0.35f}, {{0.95f, 164.2f, 9.0f}, 0.5f, 0.35f}, {{0.8f, 165.2f, 8.8f}, 0.6f, 0.5f}});
  const Field bridge = Sheet({{{0, 165.0f, 9.15f}, {0, 163.9f, 9.6f}, {0, 162.75f, 10.35f}}, {{0.45f, 165.0f, 9.1f}, {0.5f, 163.8f, 9.4f}, {0.55f, 162.65f, 10.1f}}, {{0.75f, 164.9f, 8.9f}, {0.95f, 163.6f, 9.0f}, {1.05f, 162.4f, 9.45f}}}, {.thickness = 0.36f, .edge = 0.85f});
  const Field between = Block({0, 163.9f, 6.0f}, {1.2f, 1.8f, 3.0f}, 0.4f);
  const Field spur = Capsule({0, 159.95f, 8.6f}, NasalSpine + Vec(0, 0, 0.1f), 0.35f, 0.1f);
  const Field ridge = Sweep({{{0, 158.5f, 8.4f}, 1.2f, 0.5f}, {{1.5f, 158.5f, 7.85f}, 1.2f, 0.55f}, {{2.4f, 158.6f, 6.7f}, 1.15f, 0.6f}, {{2.85f, 158.6f, 5.2f}, 1.05f, 0.65f}, {{3.0f, 158.7f, 3.7f}, 0.95f, 0.6f}}, {.side = {0, 1, 0}});
  std::vector<Field> sockets;
  for (int i = 1; i <= 8; ++i) {
    const ToothSpot t = Tooth(i, true);
    const float long_ = i == 3 ? 1.9f : 1.3f;
    sockets.push_back(Sweep({{t.neck - t.crown * 0.1f, t.width * 0.46f, t.depth * 0.5f + 0.12f}, {t.neck - t.crown * long_, t.width * 0.4f, t.depth * 0.45f + 0.06f}}, {.side = t.side, .ends = 0.6f}));
  }
  return brow.Join(browRidge, 0.7f).Join(outerRim, 0.6f).Join(outerWall, 0.4f).Join(upperJaw, 0.6f).Join(lowerRim, 0.8f).Join(cheek, 0.9f).Join(arch, 0.6f).Join(palate, 0.3f).Join(noseWing, 0.7f)
      .Join(ridge, 0.6f).Join(JoinAll(sockets, 0.12f), 0.4f)
      .Symmetric().Join(between, 0.4f).Carve(NasalCavity(), 0.12f).Join(bridge.Symmetric(), 0.3f).Join(spur, 0.25f);
}

Field Base() {
  const Field centre = Ellipsoid({0, 162.6f, 2.6f}, {1.7f, 1.5f, 2.0f}).Join(Sweep({{{0, 161.6f, 1.6f}, 1.2f, 0.9f}, {{0, 160.3f, 0.3f}, 1.15f, 0.6f}, {{0, 159.5f, -0.5f}, 1.2f, 0.45f}}), 0.5f);
  const Field pyramid = Sweep({{{5.2f, 161.8f, -0.9f}, 1.1f, 1.1f}, {{3.5f, 161.5f, 0.1f}, 0.95f, 1.0f}, {{1.7f, 161.3f, 1.3f}, 0.55f, 0.6f}}, {.side = {0, 1, 0}});
  const Field mastoid = Ellipsoid({5.25f, 161.0f, -2.1f}, {0.95f, 1.95f, 1.35f}, {-16, 0, -6});
  const Field earRing = Ellipsoid({5.3f, 161.5f, 0.0f}, {0.9f, 0.9f, 0.85f});
  const Field stylus = Tube({{4.35f, 160.9f, -0.2f}, {4.15f, 159.2f, 0.3f}, {3.95f, 157.7f, 0.95f}}, 0.26f, 0.1f);
  const Field condyle = Ellipsoid({1.65f, 159.25f, -1.2f}, {0.55f, 0.65f, 1.15f}, {0, 24, 0});
  const Field plates = Sheet({{{1.35f, 161.4f, 3.1f}, {1.35f, 160.0f, 2.9f}, {1.35f, 158.7f, 2.8f}}, {{1.5f, 161.4f, 2.6f}, {1.7f, 160.0f, 2.2f}, {1.9f, 158.9f, 1.8f}}}, {.thickness = 0.24f, .edge = 0.9f})
                           .Join(Sheet({{{1.3f, 161.4f, 3.0f}, {1.3f, 160.0f, 2.8f}, {1.3f, 158.7f, 2.7f}}, {{1.1f, 161.3f, 2.2f}, {1.05f, 160.0f, 1.9f}, {1.0f, 158.8f, 1.8f}}}, {.thickness = 0.24f, .edge = 0.9f}), 0.15f);
  const Field wing = Sheet({{{5.0f, 166.2f, 4.2f}, {4.2f, 166.0f, 3.4f}, {2.6f, 165.2f, 3.0f}}, {{5.0f, 163.4f, 3.4f}, {4.2f, 163.2f, 2.8f}, {2.6f, 163.0f, 2.6f}}, {{4.5f, 161.4f, 2.4f}, {3.8f, 161.2f, 2.0f}, {2.4f, 161.4f, 2.0f}}}, {.thickness = 0.5f, .edge = 0.9f});
  const Field nape = Tube({{0, 162.5f, -8.65f}, {2.4f, 163.0f, -7.95f}, {4.6f, 162.8f, -6.2f}}, 0.16f, 0.12f).Join(Ellipsoid({0, 162.6f, -8.7f}, {0.5f, 0.5f, 0.35f}), 0.4f);
  return centre.Symmetric().Join(pyramid.Join(earRing, 0.4f).Join(mastoid, 0.7f).Join(stylus, 0.2f).Join(condyle, 0.4f).Join(plates, 0.3f).Join(wing, 0.4f).Join(nape, 0.3f).Symmetric(), 0.5f);
}

}  // namespace

const Field& BrainRoom() {
  static const Field room = Cavity(Vault());
  return room;
}

const Field& WholeSkull() {
  static const Field skull = [] {
    const Field orbits = Orbit().Symmetric();
    const Field ear = Capsule({8.0f, 162.0f, 0.0f}, {4.4f, 161.9f, -0.2f}, 0.45f).Symmetric();
    const Field socket = Ellipsoid({5.05f, 161.5f, 1.45f}, {1.25f, 0.85f, 0.8f}).Symmetric();
    const Field opening = Sweep({{{0, 164, -2.3f}, 1.5f, 1.8f}, {{0, 155, -2.3f}, 1.5f, 1.8f}});
    return Vault().Join(Base(), 0.8f).Join(Face(), 1.0f).Carve(BrainRoom(), 0.2f).Carve(NasalCavity(), 0.12f).Carve(orbits, 0.3f).Carve(opening, 0.2f).Carve(ear, 0.15f).Carve(socket, 0.25f);
  }();
  return skull;
}

namespace {

// ---- the sutures

// Each bone takes what lies in its region and in no earlier one. Regions are given for the left half, by functions that are
// negative inside and grow about as fast as the distance.
struct Region {
  std::function<float(Vec)> outside;
  Box box;
};

float Plane(Vec p, Vec through, Vec outward) { return glm::dot(p - through, glm::normalize(outward)); }

// The sutures of the vault run in and out.
float Zigzag(Vec p) { return 0.1f * Noise(p / 0.6f, 3); }

float Coronal(Vec p) { return Plane(p, {0, 174.0f, 1.6f}, {0, 0.336f, 0.942f}) + Zigzag(p); }      // grows forwards
float Lambdoid(Vec p) { return Plane(p, {0, 170.4f, -7.9f}, {0, -0.304f, -0.953f}) + Zigzag(p); }  // grows backwards

float Zygomatic(Vec p) {
  const float jaw = Plane(p, {4.0f, 161.4f, 7.6f}, {-0.86f, 0.42f, 0.3f});   // against the upper jaw
  const float arch = Plane(p, {6.5f, 161.2f, 3.7f}, {0, -0.45f, -0.9f});     // half way along the arch
  const float brow = Plane(p, {5.3f, 164.85f, 6.0f}, {-0.15f, 1, 0});
  const float inside = Plane(p, {4.7f, 163.4f, 4.9f}, {-0.55f, 0, -0.83f});  // in the orbit, against the sphenoid
  const float below = Plane(p, {4.5f, 160.1f, 6.2f}, {-0.5f, -0.86f, 0});
  return std::max({jaw, below, arch, brow, inside});
}
float Nasal(Vec p) {
  return std::max({Plane(p, {0.62f, 164.0f, 9.2f}, {1, 0.12f, 0}), Plane(p, {0, 164.8f, 9}, {0, 1, 0.2f}), Plane(p, {0, 164.8f, 8.75f}, {0, -0.42f, -0.9f})});
}
float Lacrimal(Vec p) {
  const float oval = (std::sqrt(std::pow((p.z - 7.75f) / 0.5f, 2.f) + std::pow((p.y - 163.3f) / 1.1f, 2.f)) - 1) * 0.5f;
  return std::max(std::abs(p.x - 1.35f) - 0.42f, oval);
}
float Ethmoid(Vec p) { return std::max({p.x - 1.75f, std::abs(p.z - 5.85f) - 2.1f, std::abs(p.y - 164.0f) - 1.85f}); }
float Palatine(Vec p) { return std::max({p.x - 2.1f, p.z - 4.55f, 3.1f - p.z, std::abs(p.y - 160.0f) - 1.15f}); }
float Maxillary(Vec p) {
  const float body = std::max(p.y - 162.4f, 3.35f - p.z);
  const float process = std::max({p.x - 2.1f, p.y - 164.75f, 8.0f - p.z});
  return std::min(body, process);
}
float Temporal(Vec p) {
  const float arc = (std::sqrt(std::pow((p.y - 162.2f) / 4.7f, 2.f) + std::pow((p.z + 0.5f) / 4.55f, 2.f)) - 1) * 4.6f;  // the squama's round border
  const float mastoid = std::max({p.y - 163.7f, -p.z - 5.3f, p.z - 1.5f});
  const float occipital = Plane(p, {5.6f, 161, -5.7f}, {-0.848f, 0, -0.53f});
  const float side = std::max(std::min(arc, mastoid), Mix(4.7f, 3.9f, Smooth(162.5f, 164, p.y)) - p.x);
  const float pyramid = std::max({p.y - 163.6f, 1.2f - p.x, Plane(p, {4.2f, 161, 1.0f}, {0.25f, 0, 1})});
  return std::max(std::min(side, pyramid), occipital);
}
float Occipital(Vec p) {
  const float clivus = Plane(p, {0, 161.0f, 0.95f}, {0, 0.7f, 0.72f});
  return std::min(-Lambdoid(p), std::max({p.y - 163.6f, clivus, Plane(p, {5.6f, 161, -5.7f}, {0.848f, 0, 0.53f})}));
}
float Frontal(Vec p) {
  const float floor = Plane(p, {0, 164.75f, 6}, {0, -1, 0}), back = Plane(p, {0, 165.5f, 3.6f}, {0, -0.5f, -0.86f});
  return std::max({-Coronal(p), floor, back});
}
float Sphenoidal(Vec p) {
  const float back = 0.5f + 2.6f * Smooth(162.8f, 164, p.y) * Smooth(3, 3.8f, p.x);  // at the temple only a narrow wing shows
  return std::max({p.y - 166.2f, back - p.z, p.z - 5.6f});
}
float Parietal(Vec p) { return std::max(163.0f - p.y, -p.x); }

enum Bone { ZygomaticBone, NasalBone, LacrimalBone, EthmoidBone, PalatineBone, MaxillaBone, TemporalBone, OccipitalBone, FrontalBone, SphenoidBone, ParietalBone };
const Region Regions[] = {{Zygomatic, {{3, 159, 3}, {8, 166, 9}}},
                          {Nasal, {{0, 161.5f, 8}, {1.5f, 165.5f, 11}}},
                          {Lacrimal, {{0.8f, 162, 7}, {1.9f, 164.6f, 8.4f}}},
                          {Ethmoid, {{0, 162, 3.6f}, {1.9f, 166, 8.1f}}},
                          {Palatine, {{0, 158.7f, 3}, {2.3f, 161.3f, 4.7f}}},
                          {Maxillary, {{0, 156.5f, 3.2f}, {5.5f, 165, 10.5f}}},
                          {Temporal, {{1, 157, -6}, {8, 167.5f, 5}}},
                          {Occipital, {{0, 158, -10}, {7, 171.5f, 2.2f}}},
                          {Frontal, {{0, 164.5f, 1}, {7, 175, 11}}},
                          {Sphenoidal, {{0, 158, 0.4f}, {7, 167, 5.8f}}},
                          {Parietal, {{0, 162.8f, -9.5f}, {8, 175, 6}}}};

// The bone on the left, or the left half of one that lies in the middle.
Field Cut(Bone bone) {
  constexpr float Seam = 0.025f;
  const auto outside = [bone](Vec p) {
    float d = Regions[bone].outside(p) + Seam;
    for (int earlier = 0; earlier < bone; ++earlier) d = std::max(d, Seam - Regions[earlier].outside(p));
    return d;
  };
  return WholeSkull().Keep(Formula(outside, Regions[bone].box), 0.04f);
}
// Cuts both halves at once, so that no seam runs through the middle.
Field CutWhole(Bone bone) {
  constexpr float Seam = 0.025f;
  const auto outside = [bone](Vec q) {
    const Vec p(std::abs(q.x), q.y, q.z);
    float d = Regions[bone].outside(p) + Seam;
    for (int earlier = 0; earlier < bone; ++earlier) d = std::max(d, Seam - Regions[earlier].outside(p));
    return d;
  };
  Box box = Regions[bone].box;
  box.low.x = -box.high.x;
  return WholeSkull().Keep(Formula(outside, box), 0.04f);
}

const Shapes shapes([](ShapeList& list) {
  constexpr float Fine = 0.13f;
  list.Add("os frontale", 2200, [] { return CutWhole(FrontalBone); }).Detail(Fine);
  list.Add("os parietale", 1100, [] { return Cut(ParietalBone); }).Detail(Fine);
  list.Add("os occipitale", 1800, [] { return CutWhole(OccipitalBone); }).Detail(Fine);
  list.Add("os temporale", 1800, [] { return Cut(TemporalBone); }).Detail(0.1f);
  list.Add("os sphenoidale", 2000, [] { return CutWhole(SphenoidBone); }).Detail(0.1f);
  list.Add("os ethmoidale", 900, [] { return CutWhole(EthmoidBone); }).Detail(0.08f);
  list.Add("maxilla", 2200, [] { return Cut(MaxillaBone).Keep(HalfSpace({0.02f, 0, 0}, {-1, 0, 0})); }).Detail(0.08f);
  list.Add("os zygomaticum", 800, [] { return Cut(ZygomaticBone); }).Detail(0.08f);
  list.Add("os nasale", 250, [] { return Cut(NasalBone).Keep(HalfSpace({0.02f, 0, 0}, {-1, 0, 0})); }).Detail(0.05f);
  list.Add("os lacrimale", 120, [] { return Cut(LacrimalBone); }).Detail(0.04f);
  list.Add("os palatinum", 400, [] { return Cut(PalatineBone).Keep(HalfSpace({0.02f, 0, 0}, {-1, 0, 0})); }).Detail(0.06f);
  list.Add("vomer", 200, [] {
    return Sheet({{{0, 160.0f, 8.6f}, {0, 161.0f, 6.2f}, {0, 162.2f, 3.4f}}, {{0, 159.95f, 8.3f}, {0, 159.95f, 6.0f}, {0, 159.9f, 3.0f}}}, {.thickness = 0.16f, .edge = 0.9f});
  });
  list.Add("concha nasalis inferior", 250, [] {
    return Sheet({{{1.05f, 161.2f, 7.9f}, {1.1f, 161.3f, 6.0f}, {1.0f, 161.1f, 3.9f}}, {{0.65f, 161.25f, 7.7f}, {0.55f, 161.35f, 5.9f}, {0.55f, 161.15f, 4.0f}}, {{0.45f, 160.75f, 7.5f}, {0.35f, 160.75f, 5.9f}, {0.4f, 160.7f, 4.1f}}, {{0.7f, 160.45f, 7.4f}, {0.65f, 160.4f, 5.9f}, {0.65f, 160.45f, 4.2f}}},
                 {.thickness = 0.15f, .edge = 0.9f});
  });
});

}  // namespace
}  // namespace sample
