// The three bones of the middle ear, between the ear drum and the inner ear.
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

const Vec Drum = EarHole + Vec(-2.0f, -0.1f, -0.1f);  // middle of the ear drum

const Shapes shapes([](ShapeList& list) {
  list.Add("malleus", 90, [] {
    return Sweep({{Drum + Vec(-0.02f, -0.02f, 0.0f), 0.03f}, {Drum + Vec(-0.06f, 0.2f, 0.05f), 0.045f}, {Drum + Vec(-0.1f, 0.36f, 0.04f), 0.05f}}).Join(Ellipsoid(Drum + Vec(-0.12f, 0.48f, 0.02f), {0.11f, 0.13f, 0.11f}), 0.05f);
  });
  list.Add("incus", 90, [] {
    return Ellipsoid(Drum + Vec(-0.14f, 0.46f, -0.17f), {0.1f, 0.13f, 0.1f})
        .Join(Capsule(Drum + Vec(-0.14f, 0.46f, -0.2f), Drum + Vec(-0.15f, 0.42f, -0.46f), 0.08f, 0.03f), 0.05f)
        .Join(Tube({Drum + Vec(-0.14f, 0.4f, -0.18f), Drum + Vec(-0.16f, 0.1f, -0.16f), Drum + Vec(-0.23f, 0.02f, -0.14f)}, 0.05f, 0.035f), 0.05f);
  });
  list.Add("stapes", 110, [] {
    const Vec head = Drum + Vec(-0.27f, 0.02f, -0.14f), foot = head + Vec(-0.3f, 0.02f, 0);
    return Ball(head, 0.045f).Join(Tube({head, head + Vec(-0.12f, 0, 0.11f), foot + Vec(0, 0, 0.11f)}, 0.025f), 0.02f).Join(Tube({head, head + Vec(-0.12f, 0, -0.1f), foot + Vec(0, 0, -0.11f)}, 0.025f), 0.02f)
        .Join(Ellipsoid(foot, {0.025f, 0.07f, 0.16f}), 0.02f);
  });
});

}  // namespace
}  // namespace sample
