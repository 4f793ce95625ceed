// The three bones of the middle ear, between the ear drum and the inner ear.
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

const Shapes shapes([](ShapeList& list) {
  constexpr float Fine = 0.012f;
  list.Add("malleus", 420, [] {
    // Below the neck, one process bulges the eardrum and a thin one points forwards.
    const Field processes = Capsule(Eardrum + Vec(-0.05f, 0.3f, 0.04f), Eardrum + Vec(0.05f, 0.32f, 0.04f), 0.035f, 0.02f).Join(Capsule(Eardrum + Vec(-0.07f, 0.36f, 0.05f), Eardrum + Vec(-0.09f, 0.33f, 0.22f), 0.028f, 0.014f));
    return Sweep({{Eardrum + Vec(-0.03f, -0.03f, 0.0f), 0.035f}, {Eardrum + Vec(-0.01f, 0.17f, 0.03f), 0.045f}, {Eardrum + Vec(-0.06f, 0.34f, 0.04f), 0.05f}}).Join(Ellipsoid(Eardrum + Vec(-0.12f, 0.48f, 0.02f), {0.11f, 0.13f, 0.11f}), 0.05f).Join(processes, 0.03f);
  }).Detail(Fine);
  list.Add("incus", 220, [] {
    return Ellipsoid(Eardrum + Vec(-0.14f, 0.46f, -0.17f), {0.1f, 0.13f, 0.1f})
        .Join(Capsule(Eardrum + Vec(-0.14f, 0.46f, -0.2f), Eardrum + Vec(-0.15f, 0.42f, -0.46f), 0.08f, 0.03f), 0.05f)
        .Join(Tube({Eardrum + Vec(-0.14f, 0.4f, -0.18f), Eardrum + Vec(-0.16f, 0.1f, -0.16f), Eardrum + Vec(-0.23f, 0.02f, -0.14f)}, 0.05f, 0.035f), 0.05f);
  }).Detail(Fine);
  list.Add("stapes", 300, [] {
    const Vec head = Eardrum + Vec(-0.27f, 0.02f, -0.14f), foot = head + Vec(-0.29f, -0.08f, -0.1f);  // in the wall of the vestibule
    return Ball(head, 0.045f).Join(Tube({head, head + Vec(-0.12f, 0, 0.11f), foot + Vec(0, 0, 0.11f)}, 0.025f), 0.02f).Join(Tube({head, head + Vec(-0.12f, 0, -0.1f), foot + Vec(0, 0, -0.11f)}, 0.025f), 0.02f)
        .Join(Ellipsoid(foot, {0.025f, 0.07f, 0.16f}), 0.02f);
  }).Detail(Fine);
});

}  // namespace
}  // namespace sample
