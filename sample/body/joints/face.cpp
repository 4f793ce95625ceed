// Cartilages of nose and ear: they have the form of the skin above them.
#include "body/landmarks.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Face.h"
#include "body/surface/Parts.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// A layer under the skin of the nose, where it lies within an outline that is seen from the side: z and y.
Field UnderSkinOfNose(const Field& nose, const std::vector<Vec2>& outline, float depth, float thickness) {
  return nose.Grown(-depth).Keep(Plate(outline, {.u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 6, .rounding = 0.05f}), 0.14f).Carve(nose.Grown(-depth - thickness), 0.1f);
}

const Shapes shapes([](ShapeList& list) {
  // The wall between the nostrils; its upper border spreads into the sides of the nose.
  list.Add("cartilago septi nasi", 400, [] {
    // It fills the corner between the ethmoid bone's plate and the vomer.
    const Field wall = Plate({{9.85f, 162.55f}, {10.5f, 161.75f}, {11.0f, 160.75f}, {10.3f, 160.35f}, {8.8f, 160.15f}, {7.4f, 160.65f}, {6.3f, 161.1f}, {6.25f, 161.75f}, {7.5f, 162.45f}, {8.15f, 163.6f}, {8.7f, 163.6f}, {9.25f, 163.0f}}, {.u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 0.24f, .rounding = 0.1f});
    const Field side = UnderSkinOfNose(NoseOfCartilages(), {{10.2f, 162.5f}, {11.1f, 162.1f}, {11.3f, 161.75f}, {10.7f, 161.52f}, {10.1f, 161.24f}, {9.6f, 161.02f}, {9.15f, 161.4f}, {9.15f, 162.5f}, {9.6f, 163.0f}}, 0.3f, 0.22f);
    return wall.Join(side.Symmetric(), 0.15f).Join(Capsule({0, 162.3f, 9.95f}, {0, 161.6f, 10.55f}, 0.12f), 0.15f);
  }).Detail(0.06f);
  // A hoop around the nostril: from beside the wall over the tip into the wing. Its lower rim is one soft line.
  list.Add("cartilago alaris major", 380, [] {
    const Field wing = UnderSkinOfNose(NoseForm().Keep(NoseOfCartilages()), {{12.2f, 160.6f}, {12.2f, 161.75f}, {11.4f, 161.88f}, {10.8f, 161.65f}, {10.2f, 161.34f}, {9.7f, 161.1f}, {9.55f, 160.9f}, {10.2f, 160.75f}, {10.8f, 160.45f}, {11.4f, 160.3f}}, 0.17f, 0.23f);
    const Field besideWall = Sweep({{{0.3f, 160.82f, 10.98f}, 0.28f, 0.1f}, {{0.23f, 160.76f, 10.8f}, 0.24f, 0.09f}, {{0.21f, 160.66f, 10.35f}, 0.17f, 0.08f}, {{0.21f, 160.56f, 9.95f}, 0.1f, 0.07f}}, {.side = {0, 1, 0}});
    return wing.Join(besideWall, 0.2f).Keep(HalfSpace({0.02f, 0, 0}, {-1, 0, 0}), 0.14f);
  }).Detail(0.05f);
  // The shell, and the funnel with which it goes on into the ear's passage.
  list.Add("cartilago auriculae", 640, [] {
    const Field shell = BodyForm().Grown(-0.07f).Keep(Block({8.75f, 163.35f, -1.3f}, {1.35f, 2.35f, 2.3f}, 0.6f), 0.12f).Carve(Ellipsoid({7.5f, 160.9f, 0.9f}, {0.9f, 1.1f, 0.8f}), 0.1f);
    const Field funnel = Sweep({{{7.6f, 162.3f, -0.7f}, 1.7f, 1.3f}, {{7.1f, 162.1f, -0.25f}, 0.95f, 0.64f}, {EarHole + Vec(0.75f, 0, -0.05f), 0.72f, 0.6f}, {EarHole, 0.6f, 0.6f}}, {.side = {0, 1, 0}, .ends = 0.1f});
    // The lobe has none: above it, the shell ends in a round rim, from the lid before the passage to the tail of the helix.
    const Field aboveLobe = Plate(EllipseOutline({-0.85f, 163.7f}, {2.6f, 2.7f}, 24), {.origin = {8, 0, 0}, .u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 8, .rounding = 0.3f});
    const Field rim = Tube({InEar(0.9f, -0.65f, 0.3f), InEar(0.72f, -1.0f, 0.3f), InEar(0.3f, -1.3f, 0.3f), InEar(-0.25f, -1.42f, 0.3f), InEar(-0.8f, -1.25f, 0.3f), InEar(-1.2f, -0.8f, 0.3f)}, 0.24f, 0.26f);
    return shell.Join(funnel, 0.3f).Keep(aboveLobe, 0.3f).Join(rim, 0.3f).Keep(BodyForm().Grown(-0.06f), 0.1f).Carve(Capsule({8.9f, 161.9f, -0.3f}, EarHole, 0.54f, 0.34f), 0.15f).Carve(WholeSkull().Grown(0.03f), 0.05f);
  }).Detail(0.07f);
});

}  // namespace
}  // namespace sample
