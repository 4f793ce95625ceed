// The elbow: one capsule for its three joints, and the ligaments that strengthen it.
#include "body/joints/Elbow.h"

#include "body/joints/Band.h"
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

const Vec AlongRadius = glm::normalize(Vec(0.04f, -1, 0.02f));
const Vec Ring = RadialHead + Vec(0, -0.35f, 0);  // the middle of the annular ligament
constexpr float RingRadius = 1.18f, RingWidth = 0.85f;

// The three bones without the clefts between them, nor the hollows that the ligaments at the sides bridge.
const Field& Ends() {
  static const Field ends = [] {
    const Field outer = Capsule(Elbow + Vec(2.0f, 0.7f, 0), Elbow + Vec(1.95f, -1.1f, 0.15f), 0.6f), inner = Capsule(Elbow + Vec(-2.2f, 0.5f, -0.2f), Elbow + Vec(-1.5f, -1.4f, 0.2f), 0.6f);
    return JoinAll({FieldOf("humerus"), FieldOf("ulna"), FieldOf("radius")}, 1.2f).Join(outer.Join(inner), 0.4f).Keep(Ball(Elbow, 6)).Cached(0.12f);
  }();
  return ends;
}

// How far the capsule goes: from above the pits of the humerus down to the ring around the radius. The epicondyles and the elbow's
// point, which lies under the skin, stay bare.
Field Reach() {
  const Field point = Sweep({{Elbow + Vec(-0.6f, 3.0f, -3.4f), 1.2f, 1.6f}, {Elbow + Vec(-0.7f, 0.5f, -3.1f), 1.25f, 1.6f}, {Elbow + Vec(-0.7f, -3.5f, -2.9f), 1.4f, 1.6f}});
  const Field knobs = Ball(Elbow + Vec(-3.4f, 1.2f, -0.4f), 1.1f).Join(Ball(Elbow + Vec(2.95f, 1.25f, -0.1f), 0.85f));
  return Ellipsoid(Elbow + Vec(0.1f, 0.35f, 0), {3.7f, 2.8f, 4}).Carve(point, 0.4f).Carve(knobs, 0.4f).Carve(Disc(Ring + AlongRadius * 1.15f, AlongRadius, 1.7f, 1.0f, 0.2f), 0.2f);
}

// Its outer side. Towards its border it sinks into the bones.
Field Outside() {
  constexpr float Lift = 0.15f, Sunk = 0.14f, Rim = 0.7f, Steep = 0.8f;
  const Field ends = Ends(), reach = Reach();
  return Formula([=](Vec p) { return Steep * (ends(p) - Mix(-Sunk, Lift, Smooth(0, -Rim, reach(p)))); }, reach.Node()->Bounds().Grown(0.5f));
}

// The capsule as it lies on the bones, without clefts: the ligaments at the sides are drawn tight over it.
const Field& CapsuleAlone() {
  static const Field beneath = Outside().Keep(Reach()).Join(Ends(), 0.3f).Cached(0.1f);
  return beneath;
}

const std::vector<const char*> Bones{"humerus", "ulna", "radius"};

const Shapes shapes([](ShapeList& list) {
  AddLigament(list, "capsula articulationis cubiti", 600, Bones, [](const Field&) {
    constexpr float Thickness = 0.13f;
    const Field outside = Outside();
    return outside.Carve(outside.Grown(-Thickness)).Keep(Reach());
  }, 0).Painted(Film()).Detail(0.07f);
  // A fan from the inner epicondyle to the whole edge of the ulna.
  AddLigament(list, "ligamentum collaterale ulnare", 190, Bones, [](const Field&) { return Strap(CapsuleAlone(), {{Elbow + Vec(-2.8f, 0.5f, -0.45f), 0.7f}, {Elbow + Vec(-2.4f, -0.3f, -0.45f), 1.3f}, {Elbow + Vec(-2.0f, -1.6f, -0.5f), 2.5f}}, 0.16f, {0, 0.25f, 1}); }, 0.12f);
  // It ends under the ring.
  AddLigament(list, "ligamentum collaterale radiale", 140, {"humerus"}, [](const Field&) { return Strap(CapsuleAlone(), {{Elbow + Vec(2.7f, 0.7f, 0), 0.6f}, {Elbow + Vec(2.75f, -0.2f, 0.1f), 0.9f}, {Elbow + Vec(2.7f, -1.6f, 0.2f), 1.4f}}, 0.16f, {0, 0, 1}); }, 0.2f);
  AddLigament(list, "ligamentum anulare radii", 290, {"ulna"}, [](const Field&) {
    // Around the head, from the front of the ulna's notch to its back; like a funnel, narrower below.
    const Vec ahead = glm::cross(AlongRadius, Vec(1, 0, 0)), aside = glm::cross(ahead, AlongRadius);
    std::vector<Vec> points;
    for (float degrees = 173; degrees >= -163; degrees -= 14.0f) points.push_back(Ring + (aside * std::cos(glm::radians(degrees)) + ahead * std::sin(glm::radians(degrees))) * RingRadius);
    std::vector<Station> stations;
    for (Vec at : points) stations.push_back({at, 0.5f * RingWidth, 0.08f});
    return Sweep(stations, {.side = AlongRadius});
  }, 0);
});

}  // namespace

const Field& ClosedElbow() {
  static const Field closed = [] {
    const Field ring = Disc(Ring, AlongRadius, RingRadius + 0.17f, 0.5f * RingWidth, 0.08f);
    return JoinAll({Outside().Keep(Reach()), ring, FieldOf("ligamentum collaterale radiale"), FieldOf("ligamentum collaterale ulnare")});
  }();
  return closed;
}

}  // namespace sample
