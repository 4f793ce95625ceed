// The seven bones of the tarsus and the rays of the foot.
#include "body/landmarks.h"
#include "body/skeleton/SmallBones.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr float Gap = 0.06f;
constexpr float Clasped = 0.3f;  // so far a toe's bone reaches over the head before it, as a share of its width
constexpr float Near = 0.22f;  // two faces of a joint
constexpr float Fine = 0.07f;  // cells, finer than the triangles of such small bones ask for

Field Talus() {
  // The roll for the ankle: narrower behind, with a shallow groove.
  const Vec axis(1, 0, 0.08f);
  const Field roll = Disc(AnkleAxis, axis, 1.98f, 1.6f, 0.3f)
                         .Carve(Torus(AnkleAxis, axis, 2.75f, 0.85f), 0.4f)
                         .Keep(HalfSpace(InFoot(1.55f, 0, 1.4f), {1, 0, -0.09f}), 0.2f)
                         .Keep(HalfSpace(InFoot(-1.45f, 0, 1.4f), {-1, 0, -0.09f}), 0.2f);
  const Field body = Ellipsoid(InFoot(0.05f, 5.25f, -0.25f), {1.65f, 1.15f, 2.05f});
  const Field outerProcess = Capsule(InFoot(0.9f, 5.6f, 0.1f), InFoot(1.5f, 4.8f, 0.15f), 0.85f, 0.3f);
  const Field neck = Sweep({{InFoot(-0.1f, 5.55f, 0.8f), 1.3f, 1.1f}, {InFoot(-0.5f, 5.3f, 2.0f), 1.1f, 0.95f}, {InFoot(-0.75f, 5.1f, 2.7f), 1.25f, 1.05f}});
  const Field head = Ellipsoid(InFoot(-0.85f, 4.95f, 2.85f), {1.42f, 1.08f, 0.95f}, {12, -12, -18});
  const Field tail = Ellipsoid(InFoot(0.15f, 5.15f, -2.15f), {0.45f, 0.42f, 0.55f}).Join(Ellipsoid(InFoot(-0.65f, 5.2f, -2.0f), {0.4f, 0.4f, 0.45f}));
  const Field seat = Capsule(InFoot(-1.5f, 3.95f, -1.3f), InFoot(2.1f, 3.75f, 0.1f), 1.05f);
  const Field cleft = Capsule(InFoot(1.6f, 4.1f, 1.8f), InFoot(-0.8f, 3.75f, 0.4f), 0.62f, 0.3f);
  return roll.Keep(HalfSpace(InFoot(0.05f, 5.0f, -0.1f), {0, -1, 0}), 0.4f).Join(body, 0.5f).Join(outerProcess, 0.5f).Join(neck, 0.7f).Join(head, 0.6f).Join(tail, 0.4f).Carve(seat, 0.25f).Carve(cleft, 0.4f);
}

Field Calcaneus() {
  // High behind, where the heel's tendon pulls; waisted below the ankle; its front end carries the cuboid.
  const Field body = Sweep({{InFoot(-0.3f, 3.1f, -4.55f), 1.2f, 1.65f},
                            {InFoot(-0.25f, 3.25f, -3.8f), 1.42f, 1.9f},
                            {InFoot(-0.05f, 3.25f, -2.6f), 1.25f, 1.78f},
                            {InFoot(0.35f, 3.3f, -1.1f), 1.28f, 1.72f},
                            {InFoot(0.85f, 3.25f, 0.4f), 1.2f, 1.42f},
                            {InFoot(1.5f, 3.4f, 1.85f), 1.2f, 1.22f}},
                           {.ends = 0.5f, .square = 2.4f});
  // A saddle before the heel, whose back is round and leans forwards above.
  const Field saddle = Capsule(InFoot(-1.8f, 6.0f, -2.65f), InFoot(1.6f, 6.0f, -2.5f), 1.15f);
  const Vec above = InFoot(0, 1, -1.5f) - InFoot(0, 0, 0), below = InFoot(0, -1, -1.2f) - InFoot(0, 0, 0);
  const Field shelf = Capsule(InFoot(0.2f, 3.8f, 0), InFoot(-1.1f, 4.15f, 0.35f), 0.85f, 0.5f).Join(Ellipsoid(InFoot(-1.1f, 4.2f, 0.4f), {0.95f, 0.6f, 1.15f}, {0, 0, 6}), 0.4f);
  const Field seat = Ellipsoid(InFoot(0.5f, 4.45f, -0.95f), {1.3f, 1.0f, 1.45f}, {22, 0, 0});
  const Field frontHorn = Ellipsoid(InFoot(0.9f, 4.3f, 1.8f), {0.8f, 0.5f, 0.7f});
  const Field heels = Ellipsoid(InFoot(-0.85f, 1.95f, -3.85f), {0.8f, 0.6f, 1.2f}).Join(Ellipsoid(InFoot(0.45f, 2.0f, -3.75f), {0.55f, 0.55f, 0.95f}));
  const Field tendonKnob = Ellipsoid(InFoot(1.65f, 3.1f, 0), {0.3f, 0.3f, 0.55f}, {-25, 0, 0});
  const Field egg = body.Keep(HalfSpace(InFoot(0.85f, 4.1f, -4.2f), {0.8f, 0.6f, -0.45f}), 0.7f).Keep(HalfSpace(InFoot(-1.45f, 4.1f, -4.2f), {-0.8f, 0.6f, -0.05f}), 0.7f);  // narrower above, from behind
  return egg.Keep(HalfSpace(InFoot(0, 4.3f, -4.95f), above), 0.5f).Keep(HalfSpace(InFoot(0, 1.75f, -4.95f), below), 0.3f).Carve(saddle, 0.6f).Join(shelf, 0.5f).Join(seat, 0.6f).Join(frontHorn, 0.5f).Join(heels, 0.7f).Join(tendonKnob, 0.3f).Carve(Ball(InFoot(1.15f, 5.3f, 0.9f), 0.75f), 0.5f).Carve(FieldOf("talus").Grown(Gap), 0.2f);
}

// The bones in front of them fill the space up to their neighbours, a crack of cartilage apart, and end flat before the rays.
Field Fitted(Field bone, std::initializer_list<const char*> neighbours, std::initializer_list<int> rays = {}) {
  for (const char* id : neighbours) bone = bone.Carve(FieldOf(id).Grown(Gap), 0.25f);
  for (int ray : rays) {
    const std::vector<Vec> joints = ToeJoints(ray);
    bone = bone.Keep(HalfSpace(joints[0], joints[1] - joints[0]), 0.4f);
  }
  return bone;
}

Field Navicular() {
  const Field boat = Ellipsoid(InFoot(-0.85f, 4.8f, 3.8f), {1.9f, 1.4f, 0.95f}, {8, 6, -14});
  const Field knob = Ellipsoid(InFoot(-2.35f, 4.15f, 3.6f), {0.62f, 0.7f, 0.65f});
  return Fitted(boat.Join(knob, 0.5f), {"talus", "calcaneus"});
}

Field Cuboid() {
  const Field block = Block(InFoot(2.55f, 3.3f, 3.6f), {1.25f, 1.2f, 1.9f}, 0.85f, {6, 15, -16});
  // Below, a ridge, and before it the groove in which a tendon turns under the foot.
  const Field ridge = Tube({InFoot(3.3f, 2.75f, 2.8f), InFoot(2.5f, 2.45f, 3.2f), InFoot(1.5f, 2.5f, 3.6f)}, 0.34f);
  const Field groove = Tube({InFoot(4.5f, 2.5f, 3.45f), InFoot(2.6f, 2.1f, 4.05f), InFoot(0.8f, 2.25f, 4.65f)}, 0.44f);
  return Fitted(block.Join(ridge, 0.4f).Carve(groove, 0.25f), {"calcaneus", "os naviculare"}, {4, 5});
}

// A wedge of the arch, from the sole to the back of the foot.
Field Wedge(const std::vector<Station>& stations) {
  const Vec low = stations.front().at, high = stations.back().at, up = glm::normalize(high - low);
  return Sweep(stations, {.square = 2.8f}).Keep(HalfSpace(high, up), 0.5f).Keep(HalfSpace(low, -up), 0.5f);
}

struct Ray {
  const char *metatarsal, *name;
  float base, shaft, head, size;
};
constexpr Ray Rays[] = {{"os metatarsi i", "hallucis", 0.98f, 0.62f, 0.98f, 1.65f},
                        {"os metatarsi ii", "digiti secundi pedis", 0.7f, 0.37f, 0.55f, 1.0f},
                        {"os metatarsi iii", "digiti tertii pedis", 0.68f, 0.36f, 0.53f, 0.95f},
                        {"os metatarsi iv", "digiti quarti pedis", 0.65f, 0.35f, 0.52f, 0.92f},
                        {"os metatarsi v", "digiti minimi pedis", 0.78f, 0.38f, 0.52f, 0.9f}};

// The roll of the ankle reaches farther to the front and back than the bones above it.
float RollOfTalus(Vec p, Vec normal) {
  const Vec out = p - AnkleAxis, radius(0, out.y, out.z);
  const float away = glm::length(radius);
  return WithinAll({0.5f - std::abs(away - 1.9f), 1.5f * (glm::dot(normal, radius / std::max(away, 0.1f)) - 0.72f), 1.65f - std::abs(out.z), out.y - 0.4f});
}

const Shapes shapes([](ShapeList& list) {
  const auto facing = [](const char* bone, std::vector<std::string> others) { return WithFacets(bone, FacingBones(std::move(others), Near)); };
  list.Add("talus", 1130, Talus).Painted(WithFacets("talus", Either(RollOfTalus, FacingBones({"tibia", "fibula", "calcaneus", "os naviculare"}, 0.3f))));
  list.Add("calcaneus", 1320, Calcaneus).Painted(facing("calcaneus", {"talus", "os cuboideum"}));
  list.Add("os naviculare", 490, Navicular).Detail(Fine).Painted(facing("os naviculare", {"talus", "os cuneiforme mediale", "os cuneiforme intermedium", "os cuneiforme laterale"}));
  list.Add("os cuboideum", 500, Cuboid).Detail(Fine).Painted(facing("os cuboideum", {"calcaneus", "os cuneiforme laterale", "os metatarsi iv", "os metatarsi v"}));
  list.Add("os cuneiforme mediale", 390, [] {
    return Fitted(Wedge({{InFoot(-1.55f, 2.35f, 5.05f), 0.6f, 1.25f}, {InFoot(-1.7f, 3.3f, 5.28f), 0.93f, 1.38f}, {InFoot(-1.6f, 4.2f, 5.5f), 0.78f, 1.38f}, {InFoot(-1.3f, 5.0f, 5.66f), 0.5f, 1.3f}}), {"os naviculare", "os metatarsi ii"}, {1});
  }).Detail(Fine).Painted(facing("os cuneiforme mediale", {"os naviculare", "os cuneiforme intermedium", "os metatarsi i", "os metatarsi ii"}));
  list.Add("os cuneiforme intermedium", 290, [] {
    return Fitted(Wedge({{InFoot(-0.22f, 3.2f, 4.97f), 0.3f, 1.2f}, {InFoot(-0.22f, 4.2f, 5.17f), 0.5f, 1.28f}, {InFoot(-0.2f, 5.25f, 5.4f), 0.7f, 1.32f}}), {"os naviculare", "os cuneiforme mediale"}, {2});
  }).Detail(Fine).Painted(facing("os cuneiforme intermedium", {"os naviculare", "os cuneiforme mediale", "os cuneiforme laterale", "os metatarsi ii"}));
  list.Add("os cuneiforme laterale", 320, [] {
    return Fitted(Wedge({{InFoot(0.82f, 2.7f, 4.75f), 0.36f, 1.45f}, {InFoot(0.9f, 3.6f, 4.95f), 0.6f, 1.57f}, {InFoot(0.98f, 4.25f, 5.1f), 0.7f, 1.6f}, {InFoot(1.1f, 4.95f, 5.25f), 0.66f, 1.57f}}), {"os naviculare", "os cuneiforme intermedium", "os cuboideum", "os metatarsi ii"}, {3});
  }).Detail(Fine).Painted(facing("os cuneiforme laterale", {"os naviculare", "os cuneiforme intermedium", "os cuboideum", "os metatarsi iii"}));

  for (int ray = 1; ray <= 5; ++ray) {
    const Ray& r = Rays[ray - 1];
    const auto bone = [ray](int joint, float base, float shaft, float head, float flat) {
      const auto j = ToeJoints(ray);
      const Vec lower(0, ray == 1 && joint == 0 ? -0.32f : 0, 0);  // flush with the wedge bone behind it
      const Vec a = j[size_t(joint)] + lower, b = j[size_t(joint + 1)], d = glm::normalize(b - a);
      return RayBone{a + d * (joint > 0 ? -Clasped * base : 0.01f), b - d * 0.03f, Vec(-1, 0, 0.15f), base, shaft, head, flat, joint > 1};
    };
    const auto add = [&](const std::string& id, size_t triangles, Field (*model)(const RayBone&), const RayBone& of, const std::string& before) {
      const bool isLast = model == LastPhalanx;
      list.Add(id, triangles, [=] { return model(of).Carve(FieldOf(before).Grown(Gap), 0.04f); }).Detail(Fine).Finer([=] { return EndsOf(of); }, 0.72f).Painted(WithFacets(id, isLast ? SeatOf(of) : Either(SeatOf(of), HeadOf(of))));
    };
    const RayBone metatarsal = bone(0, r.base, r.shaft, r.head, ray == 1 ? 1.25f : 1.15f);
    list.Add(r.metatarsal, ray == 1 ? 720 : 570, [=] {
      const Field body = Metapodial(metatarsal);
      // The head of the first is round, with little of the knobs and pits of the others.
      if (ray == 1) return body.Join(Ball(metatarsal.head - glm::normalize(metatarsal.head - metatarsal.base) * metatarsal.headWidth, metatarsal.headWidth * 0.97f), 0.3f);
      // The fifth has a knob at its base that sticks out at the edge of the foot.
      return ray == 5 ? body.Join(Capsule(InFoot(3.75f, 2.55f, 5.0f), InFoot(4.45f, 2.15f, 3.8f), 0.62f, 0.32f), 0.5f) : body;
    }).Detail(Fine).Finer([=] { return EndsOf(metatarsal); }, 0.7f).Painted(WithFacets(r.metatarsal, Either(SeatOf(metatarsal), HeadOf(metatarsal))));
    const std::string name = r.name;
    const float s = r.size;
    const float waist = ray == 1 ? 0.85f : 1;
    add("phalanx proximalis " + name, ray == 1 ? 425 : 340, Phalanx, bone(1, 0.54f * s, 0.31f * s * waist, 0.42f * s, 0.85f), r.metatarsal);
    if (ray > 1) add("phalanx media " + name, 205, Phalanx, bone(2, 0.42f * s, 0.3f * s, 0.37f * s, 0.8f), "phalanx proximalis " + name);
    add("phalanx distalis " + name, ray == 1 ? 300 : 205, LastPhalanx, bone(ray == 1 ? 2 : 3, 0.42f * s, 0.24f * s * waist, 0.34f * s, 0.7f), (ray == 1 ? "phalanx proximalis " : "phalanx media ") + name);
  }
});

}  // namespace
}  // namespace sample
