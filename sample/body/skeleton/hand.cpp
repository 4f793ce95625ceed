// The wrist's eight bones and the rays of the hand.
#include "body/landmarks.h"
#include "body/skeleton/SmallBones.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// The wrist is modelled in the hand's own axes: x towards the thumb, y towards the elbow, z out of the palm.
constexpr float Gap = 0.05f;

Field CapitateBody() {
  // A round head in the middle of the wrist, on a square foot.
  return Ball({0.02f, -1.55f, 0.0f}, 0.62f).Join(Block({0.12f, -2.45f, 0.02f}, {0.7f, 0.75f, 0.82f}, 0.5f, {0, 0, 3}), 0.45f);
}
Field HamateBody() {
  const Field wedge = Plate({{-0.5f, -1.05f}, {-0.42f, -2.0f}, {-0.45f, -3.0f}, {-1.4f, -3.0f}, {-2.05f, -2.7f}, {-1.75f, -1.9f}, {-1.1f, -1.25f}}, {.thickness = 1.55f, .rounding = 0.4f});
  const Field hook = Sweep({{{-1.2f, -2.4f, 0.5f}, 0.35f, 0.5f}, {{-1.15f, -2.45f, 1.0f}, 0.24f, 0.42f}, {{-0.92f, -2.45f, 1.35f}, 0.2f, 0.36f}});
  return wedge.Join(hook, 0.3f).Carve(CapitateBody().Grown(Gap), 0.05f);
}
Field LunateBody() {
  // A half moon that rides on the capitate's head.
  return Ellipsoid({-0.28f, -0.68f, 0}, {0.84f, 0.74f, 0.92f}).Carve(CapitateBody().Grown(Gap), 0.08f).Carve(HamateBody().Grown(Gap), 0.05f);
}
Field ScaphoidBody() {
  // A boat, hollow where it holds the capitate's head; its knob looks at the palm.
  const Field boat = Sweep({{{0.7f, -0.55f, -0.15f}, 0.7f, 0.78f}, {{1.05f, -1.0f, 0.0f}, 0.62f, 0.64f}, {{1.5f, -1.35f, 0.4f}, 0.5f, 0.5f}}, {.side = {1, 0.8f, 0}});
  return boat.Join(Ball({1.55f, -1.3f, 0.65f}, 0.35f), 0.25f).Carve(CapitateBody().Grown(Gap), 0.08f).Carve(LunateBody().Grown(Gap), 0.05f);
}
Field TriquetrumBody() {
  return Block({-1.4f, -1.05f, -0.1f}, {0.84f, 0.64f, 0.74f}, 0.6f, {0, 0, 36}).Carve(LunateBody().Grown(Gap), 0.05f).Carve(HamateBody().Grown(Gap), 0.08f);
}
Field TrapezoidBody() {
  return Block({1.22f, -2.3f, -0.12f}, {0.6f, 0.85f, 0.8f}, 0.5f, {0, 0, 14}).Carve(CapitateBody().Grown(Gap), 0.05f).Carve(ScaphoidBody().Grown(Gap), 0.05f);
}
Field TrapeziumBody() {
  const Field ridge = Capsule({1.35f, -2.0f, 1.0f}, {1.65f, -1.5f, 1.1f}, 0.2f);
  return Block({2.02f, -1.95f, 0.52f}, {0.66f, 0.74f, 0.7f}, 0.5f, {0, -20, 38}).Join(ridge, 0.25f).Carve(ScaphoidBody().Grown(Gap), 0.12f).Carve(TrapezoidBody().Grown(Gap), 0.12f);
}

Field InHand(const Field& bone) { return bone.Placed(HandAxes(), Wrist); }

// The outer row ends flat in front of the metacarpals.
Field BeforeTheRays(const Field& bone, std::initializer_list<int> rays) {
  Field fitted = InHand(bone);
  for (int ray : rays) {
    const std::vector<Vec> joints = FingerJoints(ray);
    fitted = fitted.Keep(HalfSpace(joints[0], joints[1] - joints[0]), 0.35f);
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
  list.Add("os scaphoideum", 420, [] { return InHand(ScaphoidBody()); });
  list.Add("os lunatum", 360, [] { return InHand(LunateBody()); });
  list.Add("os triquetrum", 320, [] { return InHand(TriquetrumBody()); });
  list.Add("os pisiforme", 260, [] { return InHand(Ellipsoid({-1.7f, -1.2f, 0.98f}, {0.48f, 0.6f, 0.45f})); });
  list.Add("os trapezium", 390, [] { return BeforeTheRays(TrapeziumBody(), {1, 2}); });
  list.Add("os trapezoideum", 320, [] { return BeforeTheRays(TrapezoidBody(), {2}); });
  list.Add("os capitatum", 420, [] { return BeforeTheRays(CapitateBody(), {3}); });
  list.Add("os hamatum", 490, [] { return BeforeTheRays(HamateBody(), {4, 5}); });

  for (int ray = 1; ray <= 5; ++ray) {
    const Ray& r = Rays[ray - 1];
    // The thumb is turned: its nail looks to the side.
    const auto side = [ray] { return HandAxes() * (ray == 1 ? Vec(0.45f, 0.1f, -0.9f) : Vec(1, 0, 0)); };
    const auto bone = [ray, side](int joint, float base, float shaft, float head) {
      const auto j = FingerJoints(ray);
      const Vec a = j[size_t(joint)], b = j[size_t(joint + 1)], d = glm::normalize(b - a);
      return RayBone{a, b - d * 0.03f, side(), base, shaft, head};
    };
    list.Add(r.metacarpal, 550, [=] { return Metapodial(bone(0, r.base, r.shaft, r.head)); });
    const std::string name = r.name;
    const float s = r.size;
    list.Add("phalanx proximalis " + name, 390, [=] { return Phalanx(bone(1, 0.74f * s, 0.43f * s, 0.56f * s)); });
    if (ray > 1) list.Add("phalanx media " + name, 320, [=] { return Phalanx(bone(2, 0.6f * s, 0.37f * s, 0.47f * s)); });
    list.Add("phalanx distalis " + name, 280, [=] { return LastPhalanx(bone(ray == 1 ? 2 : 3, 0.5f * s, 0.27f * s, 0.4f * s)); });
  }
});

}  // namespace
}  // namespace sample
