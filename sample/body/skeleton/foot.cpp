// The seven bones of the tarsus and the rays of the foot.
#include "body/landmarks.h"
#include "body/skeleton/SmallBones.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr float Gap = 0.06f;

Field Talus() {
  const Field roll = Disc({7.75f, 5.85f, -3.1f}, {1, 0, 0.08f}, 1.98f, 1.45f, 0.3f).Carve(Torus({7.75f, 5.85f, -3.1f}, {1, 0, 0.08f}, 2.75f, 0.85f), 0.4f);
  const Field body = Block({7.8f, 5.8f, -3.2f}, {1.55f, 1.15f, 1.9f}, 0.5f);
  const Field neck = Sweep({{{7.5f, 5.7f, -2.0f}, 1.35f, 1.1f}, {{7.1f, 5.3f, -1.0f}, 1.15f, 0.95f}, {{6.9f, 5.1f, -0.35f}, 1.3f, 1.1f}, {{6.85f, 5.0f, 0.0f}, 1.15f, 0.95f}});
  const Field tail = Ellipsoid({7.6f, 5.2f, -5.2f}, {0.8f, 0.5f, 0.5f});
  return roll.Keep(HalfSpace({7.75f, 5.2f, -3.1f}, {0, -1, 0}), 0.3f).Join(body, 0.5f).Join(neck, 0.5f).Join(tail, 0.4f)
      .Carve(Capsule({5.6f, 3.9f, -3.6f}, {9.8f, 3.7f, -3.2f}, 1.0f), 0.3f);
}

Field Calcaneus() {
  const Field body = Sweep({{{7.35f, 3.2f, -7.5f}, 1.3f, 1.7f},
                            {{7.45f, 3.35f, -6.7f}, 1.42f, 1.95f},
                            {{7.8f, 3.5f, -5.0f}, 1.2f, 1.55f},
                            {{8.3f, 3.55f, -3.4f}, 1.35f, 1.6f},
                            {{8.9f, 3.4f, -2.0f}, 1.2f, 1.25f},
                            {{9.3f, 3.45f, -1.2f}, 1.2f, 1.15f}},
                           {.ends = 0.45f, .square = 2.6f});
  const Field shelf = Ellipsoid({6.75f, 4.25f, -2.7f}, {1.2f, 0.5f, 1.1f}, {0, 0, 6});
  const Field seat = Ellipsoid({8.2f, 4.7f, -3.9f}, {1.2f, 0.75f, 1.15f}, {24, 0, 0});
  const Field heels = Ellipsoid({6.8f, 1.9f, -7.0f}, {0.75f, 0.55f, 0.95f}).Join(Ellipsoid({8.1f, 2.0f, -6.9f}, {0.5f, 0.5f, 0.7f}));
  return body.Join(shelf, 0.5f).Join(seat, 0.5f).Join(heels, 0.7f).Carve(Ball({8.9f, 5.5f, -2.0f}, 0.75f), 0.4f).Carve(FieldOf("talus").Grown(Gap), 0.1f);
}

Field Navicular() {
  return Ellipsoid({6.85f, 4.85f, 0.75f}, {1.85f, 1.35f, 0.75f}, {0, 6, -12}).Join(Ellipsoid({5.35f, 4.3f, 0.45f}, {0.6f, 0.65f, 0.6f}), 0.4f)
      .Carve(FieldOf("talus").Grown(Gap), 0.06f);
}

Field Cuboid() {
  return Block({10.0f, 3.35f, 0.55f}, {1.25f, 1.1f, 1.65f}, 0.6f, {0, 12, -12}).Rough(0.12f, 1.2f, 5).Carve(Tube({{11.6f, 2.6f, 0.9f}, {10.2f, 2.05f, 1.3f}, {8.6f, 2.4f, 1.6f}}, 0.3f), 0.2f)
      .Carve(FieldOf("calcaneus").Grown(Gap), 0.06f).Carve(FieldOf("os naviculare").Grown(Gap), 0.06f);
}

Field Wedge(Vec centre, Vec half, Vec turn) {
  return Block(centre, half, 0.5f, turn).Rough(0.12f, 1.1f, 3).Carve(FieldOf("os naviculare").Grown(Gap), 0.06f);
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

const Shapes shapes([](ShapeList& list) {
  list.Add("talus", 700, Talus);
  list.Add("calcaneus", 900, Calcaneus);
  list.Add("os naviculare", 300, Navicular);
  list.Add("os cuboideum", 280, Cuboid);
  list.Add("os cuneiforme mediale", 240, [] { return Wedge({6.05f, 4.25f, 2.5f}, {0.92f, 1.45f, 1.22f}, {0, 4, 8}); });
  list.Add("os cuneiforme intermedium", 180, [] {
    return Wedge({7.45f, 4.85f, 2.2f}, {0.8f, 1.0f, 0.95f}, {0, 5, -4}).Carve(FieldOf("os cuneiforme mediale").Grown(Gap), 0.05f);
  });
  list.Add("os cuneiforme laterale", 200, [] {
    return Wedge({8.65f, 4.35f, 1.8f}, {0.85f, 1.1f, 1.2f}, {0, 8, -10}).Carve(FieldOf("os cuneiforme intermedium").Grown(Gap), 0.05f).Carve(FieldOf("os cuboideum").Grown(Gap), 0.05f);
  });

  for (int ray = 1; ray <= 5; ++ray) {
    const Ray& r = Rays[ray - 1];
    const auto bone = [ray](int joint, float base, float shaft, float head, float flat) {
      const auto j = ToeJoints(ray);
      const Vec a = j[size_t(joint)], b = j[size_t(joint + 1)], d = glm::normalize(b - a);
      return RayBone{a + d * 0.04f, b - d * 0.05f, Vec(-1, 0, 0.15f), base, shaft, head, flat};
    };
    list.Add(r.metatarsal, 320, [=] {
      const Field body = Metapodial(bone(0, r.base, r.shaft, r.head, ray == 1 ? 1.25f : 1.15f));
      // The fifth has a knob at its base that sticks out at the edge of the foot.
      return ray == 5 ? body.Join(Ellipsoid({12.0f, 2.35f, 1.3f}, {0.65f, 0.5f, 0.85f}, {0, 25, 0}), 0.5f) : body;
    });
    const std::string name = r.name;
    const float s = r.size;
    list.Add("phalanx proximalis " + name, 190, [=] { return Phalanx(bone(1, 0.54f * s, 0.31f * s, 0.42f * s, 0.85f)); });
    if (ray > 1) list.Add("phalanx media " + name, 120, [=] { return Phalanx(bone(2, 0.42f * s, 0.3f * s, 0.37f * s, 0.8f)); });
    list.Add("phalanx distalis " + name, 120, [=] { return LastPhalanx(bone(ray == 1 ? 2 : 3, 0.42f * s, 0.24f * s, 0.34f * s, 0.7f)); });
  }
});

}  // namespace
}  // namespace sample
