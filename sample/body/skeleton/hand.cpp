// The wrist's eight bones and the rays of the hand.
#include "body/landmarks.h"
#include "body/skeleton/SmallBones.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// The wrist is modelled in the hand's own axes: x towards the thumb, y towards the elbow, z out of the palm.
constexpr float Gap = 0.05f;

// Between them the bones of the wrist are cut to facets with clear edges; where they are free they are rough. `Rim` is how round such an edge is.
constexpr float Rim = 0.06f;
Field Cut(const Field& bone, const std::vector<Field>& neighbours) {
  constexpr float Fuller = 0.05f;
  Field cut = bone.Grown(Fuller).Rough(0.035f, 0.42f, 7);
  for (const Field& neighbour : neighbours) cut = cut.Carve(neighbour.Grown(Gap), Rim);
  return cut;
}

Field CapitateBody() {
  // A round head in the middle of the wrist, a waist, and a square foot that is broader on the back of the hand.
  const Field head = Ellipsoid({0.02f, -1.5f, 0.0f}, {0.6f, 0.62f, 0.64f});
  const Field foot = Sweep({{{0.02f, -1.6f, 0.0f}, 0.5f, 0.52f}, {{0.02f, -1.95f, 0.0f}, 0.5f, 0.54f}, {{0.08f, -2.35f, 0.0f}, 0.64f, 0.7f}, {{0.12f, -2.8f, 0.0f}, 0.7f, 0.8f}, {{0.12f, -3.1f, 0.0f}, 0.68f, 0.78f}}, {.square = 4, .profile = [](float angle, float along) { return 1 - 0.16f * Smooth(0.35f, 0.7f, along) * std::max(std::sin(angle), 0.f) * std::abs(std::cos(angle)) * 2; }});
  return head.Join(foot, 0.14f).Join(Ellipsoid({0.2f, -2.45f, 0.66f}, {0.4f, 0.4f, 0.2f}), 0.2f);
}
Field HamateBody() {
  // A wedge with its edge at the lunate; the hook rises from the palm and leans over the carpal tunnel.
  const Field wedge = Plate({{-0.52f, -1.12f}, {-0.46f, -2.0f}, {-0.48f, -3.0f}, {-1.3f, -3.0f}, {-1.98f, -2.7f}, {-1.72f, -1.98f}, {-1.1f, -1.35f}}, {.thickness = 1.2f, .rounding = 0.2f, .smooth = false});
  const Field hook = Sweep({{{-1.3f, -2.45f, 0.35f}, 0.42f, 0.45f}, {{-1.26f, -2.45f, 0.82f}, 0.2f, 0.33f}, {{-1.18f, -2.45f, 0.92f}, 0.17f, 0.31f}, {{-1.04f, -2.45f, 1.0f}, 0.15f, 0.26f}}, {.side = {1, 0, 0}});
  return Cut(wedge.Keep(Ellipsoid({-1.0f, -2.6f, -0.05f}, {1.5f, 1.75f, 0.95f}), 0.1f).Join(hook, 0.2f), {CapitateBody()});
}
Field LunateBody() {
  // Seen from the side a half moon that rides on the capitate's head; its palmar horn is the larger one.
  const Field moon = Plate({{1.0f, -1.28f}, {0.98f, -0.75f}, {0.72f, -0.24f}, {0.2f, 0.0f}, {-0.35f, -0.1f}, {-0.72f, -0.45f}, {-0.84f, -1.12f}, {-0.5f, -1.05f}, {0, -0.84f}, {0.55f, -1.0f}}, {.origin = {-0.26f, 0, 0}, .u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 1.5f, .rounding = 0.16f});
  return Cut(moon.Keep(Ellipsoid({-0.26f, -1.05f, 0.05f}, {0.98f, 1.1f, 1.25f}), 0.12f), {CapitateBody(), HamateBody()});
}
Field ScaphoidBody() {
  // A boat, hollow where it holds the capitate's head, with a waist; its knob looks at the palm.
  const Field boat = Sweep({{{0.72f, -0.52f, -0.12f}, 0.64f, 0.74f}, {{1.0f, -0.88f, 0.0f}, 0.58f, 0.62f}, {{1.28f, -1.2f, 0.22f}, 0.43f, 0.46f}, {{1.5f, -1.42f, 0.45f}, 0.5f, 0.5f}}, {.side = {1, 0.8f, 0}, .square = 2.6f});
  return Cut(boat.Join(Ellipsoid({1.56f, -1.3f, 0.85f}, {0.3f, 0.36f, 0.3f}), 0.16f), {CapitateBody(), LunateBody()});
}
Field TriquetrumBody() {
  // A pyramid: its base at the lunate, its tip at the ulnar edge, an oval seat for the pisiform in front.
  const Field pyramid = Sweep({{{-0.95f, -0.72f, -0.08f}, 0.62f, 0.78f}, {{-1.4f, -1.08f, -0.1f}, 0.62f, 0.72f}, {{-1.85f, -1.5f, -0.1f}, 0.4f, 0.5f}}, {.side = {-0.6f, 0.8f, 0}, .ends = 0.6f, .square = 3.2f});
  return Cut(pyramid.Join(Disc({-1.62f, -1.22f, 0.4f}, {0.1f, 0, 1}, 0.46f, 0.16f, 0.06f), 0.12f), {LunateBody(), HamateBody()});
}
Field TrapezoidBody() {
  // A small boot, much broader on the back than in the palm.
  const Field boot = Sweep({{{1.12f, -2.15f, -0.56f}, 0.52f, 0.66f}, {{1.1f, -2.15f, -0.2f}, 0.52f, 0.68f}, {{1.02f, -2.15f, 0.2f}, 0.42f, 0.62f}, {{0.98f, -2.2f, 0.45f}, 0.34f, 0.5f}}, {.side = {1, -0.2f, 0}, .ends = 0.5f, .square = 3.6f});
  return Cut(boot, {CapitateBody(), ScaphoidBody()});
}
Field TrapeziumBody() {
  // Beside its ridge a groove leads a tendon to the second metacarpal.
  const Field body = Sweep({{{1.66f, -1.45f, 0.4f}, 0.7f, 0.75f}, {{1.95f, -1.9f, 0.45f}, 0.86f, 0.86f}, {{2.3f, -2.5f, 0.58f}, 0.95f, 0.88f}}, {.side = {0.85f, 0.5f, 0}, .ends = 0.5f, .square = 3.4f});
  const Field ridge = Capsule({1.95f, -2.0f, 1.3f}, {1.78f, -1.5f, 1.22f}, 0.2f), groove = Capsule({1.5f, -2.6f, 1.3f}, {1.32f, -1.3f, 1.25f}, 0.24f);
  return Cut(body.Keep(Ellipsoid({2.0f, -2.05f, 0.45f}, {1.25f, 1.1f, 1.15f}), 0.12f).Join(ridge, 0.16f).Carve(groove, 0.14f), {ScaphoidBody(), TrapezoidBody()});
}

Field InHand(const Field& bone) { return bone.Placed(HandAxes(), Wrist); }

// The thumb's metacarpal rides on the trapezium as on a saddle: hollow across, arched from palm to back.
Field Saddled(const Field& bone) {
  const std::vector<Vec> joints = FingerJoints(1);
  const Vec along = glm::normalize(joints[1] - joints[0]), palm = glm::normalize(HandAxes()[2] - along * glm::dot(HandAxes()[2], along)), across = glm::cross(along, palm);
  const Field end = Sweep({{joints[0] + along * 0.7f, 0.66f, 0.62f}, {joints[0], 0.72f, 0.7f}, {joints[0] - along * 0.5f, 0.72f, 0.7f}}, {.side = across, .ends = 0.4f, .square = 2.5f});
  const Field before = Formula([=](Vec p) {
    const Vec q = p - joints[0];
    const float u = glm::dot(q, across), v = glm::dot(q, palm);
    return (-glm::dot(q, along) - std::clamp(0.32f * (u * u - v * v), -0.2f, 0.2f)) * 0.85f;
  }, Box{joints[0] - 20.f, joints[0] + 20.f});
  return bone.Join(end, 0.4f).Keep(before, 0.2f);
}

// A spur on the back of the third reaches up beside the capitate.
Field Spurred(const Field& bone) {
  const auto at = [](float x, float y, float z) { return Wrist + HandAxes() * Vec(x, y, z); };
  return bone.Join(Sweep({{at(0.5f, -3.5f, -0.35f), 0.36f, 0.3f}, {at(0.68f, -3.08f, -0.56f), 0.25f, 0.2f}, {at(0.74f, -2.88f, -0.62f), 0.15f, 0.14f}}), 0.25f);
}

// The outer row ends flat in front of the metacarpals.
Field BeforeTheRays(const Field& bone, std::initializer_list<int> rays) {
  Field fitted = InHand(bone);
  for (int ray : rays) {
    const std::vector<Vec> joints = FingerJoints(ray);
    fitted = fitted.Keep(HalfSpace(joints[0], joints[1] - joints[0]), 0.15f);
  }
  return fitted;
}

struct Ray {
  const char *metacarpal, *name;
  float base, shaft, head;  // half widths of the metacarpal
  float size;               // of the finger bones
};
constexpr Ray Rays[] = {{"os metacarpi i", "pollicis", 0.78f, 0.52f, 0.72f, 1.12f},
                        {"os metacarpi ii", "indicis", 0.76f, 0.42f, 0.7f, 1.0f},
                        {"os metacarpi iii", "digiti medii manus", 0.68f, 0.43f, 0.71f, 1.03f},
                        {"os metacarpi iv", "digiti anularis manus", 0.58f, 0.36f, 0.63f, 0.96f},
                        {"os metacarpi v", "digiti minimi manus", 0.6f, 0.36f, 0.6f, 0.84f}};

const Shapes shapes([](ShapeList& list) {
  // What is so small needs cells that are finer than its triangles ask for.
  constexpr float Fine = 0.06f;
  list.Add("os scaphoideum", 480, [] { return InHand(ScaphoidBody()); }).Detail(Fine);
  list.Add("os lunatum", 440, [] { return InHand(LunateBody()); }).Detail(Fine);
  list.Add("os triquetrum", 400, [] { return InHand(TriquetrumBody()); }).Detail(Fine);
  list.Add("os pisiforme", 300, [] { return InHand(Ellipsoid({-1.68f, -1.25f, 0.98f}, {0.46f, 0.58f, 0.44f}).Keep(HalfSpace({-1.6f, -1.2f, 0.62f}, {-0.1f, 0, -1}), Rim).Rough(0.03f, 0.4f)); }).Detail(Fine);
  list.Add("os trapezium", 500, [] { return BeforeTheRays(TrapeziumBody(), {2}).Carve(FieldOf("os metacarpi i").Grown(Gap), Rim); }).Detail(Fine);
  list.Add("os trapezoideum", 380, [] { return BeforeTheRays(TrapezoidBody(), {2}); }).Detail(Fine);
  list.Add("os capitatum", 480, [] { return BeforeTheRays(CapitateBody(), {3}).Carve(FieldOf("os metacarpi iii").Grown(Gap), Rim); }).Detail(Fine);
  list.Add("os hamatum", 560, [] { return BeforeTheRays(HamateBody(), {4, 5}); }).Detail(Fine);

  for (int ray = 1; ray <= 5; ++ray) {
    const Ray& r = Rays[ray - 1];
    // The thumb is turned: its nail looks to the side.
    const auto side = [ray] { return HandAxes() * (ray == 1 ? Vec(0.45f, 0.1f, -0.9f) : Vec(1, 0, 0)); };
    const auto bone = [ray, side](int joint, float base, float shaft, float head) {
      const auto j = FingerJoints(ray);
      const Vec a = j[size_t(joint)], b = j[size_t(joint + 1)], d = glm::normalize(b - a);
      return RayBone{a, b - d * 0.03f, side(), base, shaft, head, 0.8f, joint > 1};
    };
    const auto add = [&](const std::string& id, size_t triangles, Field (*model)(const RayBone&), const RayBone& of) {
      list.Add(id, triangles, [=] { return model(of); }).Detail(Fine).Finer([=] { return EndsOf(of); }, 0.72f);
    };
    add(r.metacarpal, 560, ray == 1 ? [](const RayBone& b) { return Saddled(Metapodial(b)); } : ray == 3 ? [](const RayBone& b) { return Spurred(Metapodial(b)).Carve(FieldOf("os metacarpi ii").Grown(Gap), 0.1f); } : Metapodial, bone(0, r.base, r.shaft, r.head));
    const std::string name = r.name;
    const float s = r.size;
    add("phalanx proximalis " + name, 390, Phalanx, bone(1, 0.74f * s, 0.43f * s, 0.56f * s));
    if (ray > 1) add("phalanx media " + name, 320, Phalanx, bone(2, 0.6f * s, 0.37f * s, 0.47f * s));
    add("phalanx distalis " + name, 290, LastPhalanx, bone(ray == 1 ? 2 : 3, 0.5f * s, 0.25f * s, 0.35f * s));
  }
});

}  // namespace
}  // namespace sample
