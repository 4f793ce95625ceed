// The skull as a whole, without the lower jaw: sutures.cpp cuts it into its bones.
#include "body/landmarks.h"
#include "body/skeleton/Openings.h"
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

// A low ridge along the vault's surface.
Field RidgeOnVault(std::vector<Vec> points, float radius, float height) {
  for (Vec& p : points) p = Onto(Vault(), p, height - radius);
  return Tube(points, radius, radius * 0.8f);
}

// Where the temple begins: the line rises from the brow and runs back over the parietal bone.
Field TemporalLine() {
  return RidgeOnVault({{5.1f, 166.6f, 6.0f}, {5.3f, 168.6f, 5.0f}, {6.2f, 170.6f, 2.2f}, {6.6f, 171.2f, -1.4f}, {6.4f, 170.0f, -4.4f}, {6.2f, 167.0f, -5.8f}, {6.2f, 164.6f, -5.0f}}, 0.24f, -0.05f).Symmetric();
}

// What the brain fills: the vault's inside, above a floor in three steps, with the pituitary gland's seat in the middle. Behind,
// the cerebrum reaches down to the tent over the cerebellum.
Field Cavity(const Field& vault) {
  const Field inside = vault.Grown(-0.42f);
  // Over each orbit the floor rises to a low dome, and it is rounded off towards the forehead.
  const Field domes = Ellipsoid({2.9f, 164.85f, 6.1f}, {2.3f, 1.42f, 2.1f}).Join(Sweep({{{1.6f, 165.85f, 8.05f}, 0.75f}, {{3.4f, 165.7f, 7.6f}, 0.8f}, {{4.9f, 165.8f, 6.4f}, 0.65f}}), 0.4f).Symmetric();
  const Field front = inside.Keep(HalfSpace({0, 166.0f, 0}, {0, -1, 0.06f}), 0.5f).Carve(domes, 0.5f);
  // Behind the orbits it falls off, and the small wings of the sphenoid bone end as a thin border above the poles of the temporal lobes.
  const Field overWing = Ellipsoid({3.2f, 166.6f, 2.8f}, {1.25f, 0.95f, 1.7f}).Symmetric(), underWing = Ellipsoid({3.2f, 164.45f, 2.1f}, {1.2f, 1.1f, 1.4f}).Symmetric();
  const Field back = inside.Keep(HalfSpace({0, 163.9f, -8.2f}, {0, -1, 0.4f}), 0.5f);
  const Field middle = Sweep({{{3.5f, 164.2f, 1.6f}, 1.95f}, {{4.1f, 164.6f, -0.4f}, 2.1f}, {{4.2f, 165.4f, -3.0f}, 2.4f}}).Join(Ellipsoid({2.8f, 163.2f, 1.4f}, {1.2f, 1.2f, 1.5f}), 0.6f).Join(Ellipsoid({4.35f, 165.1f, 0.7f}, {1.75f, 1.6f, 2.05f}), 0.5f).Symmetric();
  const Field lateralFurrow = Ellipsoid({4.5f, 165.75f, 1.95f}, {1.6f, 0.85f, 1.3f}).Symmetric();  // towards the side the wings are low: there the two lobes meet
  const Field seat = Ellipsoid({0, 165.7f, 0.8f}, {1.9f, 1.9f, 2.3f}).Join(Ellipsoid({0, 163.8f, 1.6f}, {0.75f, 0.55f, 0.6f}), 0.3f);
  const Field rear = Ellipsoid({0, 163.4f, -4.0f}, {5.1f, 3.9f, 4.0f});
  const Field overPyramids = Ellipsoid({2.0f, 165.4f, -0.2f}, {1.3f, 1.6f, 1.6f}).Symmetric();
  // The petrous bones stand up between its middle and its back part.
  const Field pyramids = Sweep({{{2.0f, 162.6f, -0.2f}, 0.35f, 0.4f}, {{3.3f, 162.85f, -1.2f}, 0.5f, 0.6f}, {{4.6f, 163.2f, -2.2f}, 0.5f, 0.7f}, {{6.0f, 163.8f, -3.3f}, 0.4f, 0.6f}}, {.side = {0.6f, 0, 0.8f}}).Symmetric();
  return front.Join(back, 0.5f).Join(middle, 0.8f).Join(lateralFurrow, 0.4f).Join(overWing, 0.3f).Join(underWing, 0.3f).Join(rear, 1.0f).Join(overPyramids, 0.5f).Join(seat, 0.5f).Keep(inside, 0.3f).Carve(pyramids, 0.6f);
}

Field Orbit() {
  const Field pyramid = Sweep({{{1.75f, 163.65f, 3.4f}, 0.3f, 0.35f}, {{2.2f, 163.7f, 5.0f}, 1.25f, 1.35f, 6}, {{3.15f, 163.75f, 7.8f}, 1.85f, 1.72f, 14}, {{3.8f, 163.6f, 11.0f}, 2.4f, 2.2f, 14}}, {.square = 2.6f});
  // Behind the rim its roof is a vault, with only a thin plate below the brain.
  const Field roof = Sweep({{{2.2f, 164.1f, 4.1f}, 0.6f}, {{2.7f, 164.5f, 5.4f}, 1.2f, 1.35f}, {{3.2f, 164.45f, 6.9f}, 1.4f, 1.45f}}, {.ends = 0.7f});
  const Field besideGland = Ellipsoid({4.47f, 164.92f, 6.9f}, {0.6f, 0.28f, 0.65f}, {0, 0, -38});  // the pit of the lacrimal gland
  return pyramid.Join(roof, 0.3f).Join(besideGland, 0.1f);
}

Field NasalCavity() {
  return Sweep({{{0, 161.5f, 8.4f}, 1.05f, 1.4f}, {{0, 161.5f, 6.5f}, 1.15f, 1.55f}, {{0, 161.0f, 3.6f}, 1.05f, 1.25f}, {{0, 160.5f, 2.3f}, 1.0f, 0.95f}, {{0, 159.7f, 1.2f}, 0.95f, 0.7f}}, {.ends = 0.4f, .square = 2.2f});
}

// Its pear-shaped opening in the face.
Field NasalOpening() {
  return Plate({{0, 160.2f}, {0.55f, 160.1f}, {1.1f, 160.3f}, {1.3f, 160.9f}, {1.12f, 161.7f}, {0.82f, 162.5f}, {0.6f, 163.2f}, {0, 163.5f}, {-0.6f, 163.2f}, {-0.82f, 162.5f}, {-1.12f, 161.7f}, {-1.3f, 160.9f}, {-1.1f, 160.3f}, {-0.55f, 160.1f}},
                              {.origin = {0, 0, 9.7f}, .thickness = 4.4f, .rounding = 0.05f});
}

// The orbit's rim runs all round; the frontal, zygomatic and maxillary bones share it.
Field OrbitalRim() {
  return Sweep({{{1.3f, 163.6f, 8.17f}, 0.4f}, {{1.45f, 164.7f, 8.35f}, 0.42f}, {{2.2f, 165.5f, 8.62f}, 0.4f}, {{3.3f, 165.65f, 8.27f}, 0.38f}, {{4.34f, 165.4f, 7.37f}, 0.42f}, {{5.09f, 164.8f, 6.42f}, 0.48f}, {{5.24f, 163.7f, 5.92f}, 0.46f},
                {{5.14f, 162.6f, 6.07f}, 0.5f}, {{4.54f, 161.75f, 6.82f}, 0.45f}, {{3.6f, 161.45f, 7.57f}, 0.4f}, {{2.4f, 161.65f, 8.02f}, 0.38f}, {{1.6f, 162.5f, 8.15f}, 0.38f}});
}

Field CheekBone() {
  const Field body = Sheet({{{3.3f, 161.8f, 7.6f}, {4.55f, 162.0f, 6.85f}, {5.3f, 162.4f, 5.9f}, {5.8f, 162.0f, 4.9f}},
                            {{3.5f, 161.15f, 7.35f}, {4.6f, 161.3f, 6.85f}, {5.4f, 161.5f, 5.95f}, {5.95f, 161.5f, 4.8f}},
                            {{3.9f, 160.5f, 6.7f}, {4.65f, 160.6f, 6.4f}, {5.3f, 160.8f, 5.75f}, {5.9f, 161.1f, 4.8f}}},
                           {.thickness = 0.85f, .edge = 0.8f});
  const Field swell = Ellipsoid({4.85f, 161.3f, 6.4f}, {1.1f, 0.75f, 0.45f}, {0, 42, 0});
  const Field arch = Sweep({{{5.7f, 161.45f, 5.4f}, 0.58f, 0.36f}, {{6.25f, 161.4f, 4.2f}, 0.46f, 0.24f}, {{6.55f, 161.55f, 2.9f}, 0.4f, 0.24f}, {{6.45f, 162.1f, 1.8f}, 0.4f, 0.36f}, {{6.05f, 162.75f, 0.6f}, 0.32f, 0.6f}, {{5.9f, 163.2f, -1.2f}, 0.3f, 0.5f}}, {.side = {0, 1, 0}});
  // From its lower corner a buttress curves down to the molars.
  const Field buttress = Sweep({{{4.95f, 160.75f, 6.1f}, 0.45f, 0.55f}, {{4.15f, 159.85f, 5.95f}, 0.42f, 0.52f}, {{3.5f, 158.9f, 5.6f}, 0.4f, 0.5f}});
  return body.Join(swell, 0.7f).Join(arch, 0.5f).Join(buttress, 0.6f);
}

// The alveolar arch, raised over each root.
Field UpperArch() {
  const Field ridge = Sweep({{{0, 158.7f, 8.2f}, 1.25f, 0.55f}, {{1.5f, 158.7f, 7.65f}, 1.25f, 0.6f}, {{2.4f, 158.7f, 6.6f}, 1.2f, 0.6f}, {{2.85f, 158.7f, 5.2f}, 1.05f, 0.65f}, {{3.0f, 158.8f, 3.7f}, 0.95f, 0.6f}}, {.side = {0, 1, 0}});
  std::vector<Field> roots;
  for (int i = 1; i <= 8; ++i) {
    const ToothSpot t = Tooth(i, true);
    const float length = i == 3 ? 2.1f : i < 6 ? 1.4f : 1.1f;
    roots.push_back(Sweep({{t.neck - t.crown * 0.15f, t.width * 0.46f, t.depth * 0.47f}, {t.neck - t.crown * length, t.width * 0.36f, t.depth * 0.42f}}, {.side = t.side, .ends = 0.6f}));
  }
  return ridge.Join(JoinAll(roots, 0.18f), 0.35f);
}

Field Face() {
  const Field brow = Ellipsoid({0, 166.1f, 5.1f}, {5.35f, 1.4f, 3.95f}, {-3, 0, 0});
  const Field browRidge = Sweep({{{0.5f, 165.85f, 8.85f}, 0.5f, 0.36f}, {{1.7f, 166.2f, 8.85f}, 0.46f, 0.36f}, {{3.1f, 166.65f, 8.1f}, 0.3f, 0.2f}}, {.side = {0, 1, 0}});
  const Field outerWall = Sheet({{{5.2f, 165.4f, 5.6f}, {4.6f, 165.4f, 4.4f}, {3.4f, 165.2f, 3.2f}}, {{5.3f, 163.4f, 5.5f}, {4.5f, 163.4f, 4.0f}, {3.2f, 163.4f, 2.9f}}, {{5.1f, 161.7f, 5.9f}, {4.3f, 161.8f, 4.4f}, {3.2f, 161.9f, 3.2f}}}, {.thickness = 0.45f, .edge = 0.95f});
  const Field upperJaw = Ellipsoid({2.0f, 160.4f, 6.7f}, {1.8f, 2.1f, 1.75f}).Join(Ellipsoid({2.9f, 160.3f, 5.3f}, {1.5f, 2.1f, 1.9f}), 0.9f).Join(Ellipsoid({0.7f, 159.3f, 7.6f}, {1.4f, 1.15f, 1.35f}), 0.6f);
  const Field palate = Sheet({{{0, 159.75f, 8.3f}, {0, 159.8f, 6.0f}, {0, 159.6f, 3.4f}}, {{1.4f, 159.65f, 7.9f}, {1.5f, 159.65f, 6.0f}, {1.3f, 159.5f, 3.4f}}, {{2.1f, 159.2f, 7.3f}, {2.6f, 159.2f, 5.8f}, {2.6f, 159.1f, 3.5f}}}, {.thickness = 0.5f, .edge = 0.9f});
  const Field noseWing = Sweep({{{1.8f, 160.2f, 8.0f}, 0.7f, 0.5f}, {{1.52f, 161.4f, 8.2f}, 0.55f, 0.42f}, {{1.1f, 162.6f, 8.5f}, 0.43f, 0.36f}, {{0.88f, 163.9f, 8.4f}, 0.43f, 0.34f}, {{0.8f, 165.2f, 8.5f}, 0.6f, 0.5f}});
  const Field between = Block({0, 163.9f, 6.0f}, {1.2f, 1.8f, 3.0f}, 0.4f);
  const Field spur = Sweep({{{0, 159.3f, 8.2f}, 0.5f, 0.5f}, {{0, 159.6f, 8.7f}, 0.32f, 0.34f}, {{0, 159.75f, 8.98f}, 0.16f, 0.17f}, {NasalSpine, 0.05f, 0.06f}});
  const Field hollow = Ellipsoid({2.95f, 160.2f, 8.75f}, {0.8f, 0.9f, 0.75f});  // below the orbit, beside the canine's root
  return brow.Join(browRidge, 0.7f).Join(outerWall, 0.4f).Join(upperJaw, 0.6f).Join(OrbitalRim(), 0.6f).Join(palate, 0.3f).Join(noseWing, 0.6f).Join(CheekBone(), 0.7f).Carve(hollow, 0.7f).Join(UpperArch(), 0.5f)
      .Symmetric(0.35f).Join(between, 0.4f).Carve(NasalCavity().Join(NasalOpening(), 0.15f), 0.12f).Join(NasalBridge(0.36f).Symmetric(), 0.25f).Join(spur, 0.4f);
}

Field Base() {
  const Field centre = Ellipsoid({0, 162.6f, 2.6f}, {1.7f, 1.5f, 2.0f}).Join(Sweep({{{0, 161.6f, 1.6f}, 1.2f, 0.9f}, {{0, 160.3f, 0.3f}, 1.15f, 0.6f}, {{0, 159.5f, -0.5f}, 1.2f, 0.45f}}), 0.5f);
  const Field pyramid = Sweep({{{5.2f, 161.8f, -0.9f}, 1.1f, 1.1f}, {{3.5f, 161.5f, 0.1f}, 0.95f, 1.0f}, {{1.7f, 161.3f, 1.3f}, 0.55f, 0.6f}}, {.side = {0, 1, 0}});
  const Field mastoid = Sweep({{{5.5f, 163.0f, -2.8f}, 0.6f, 1.4f}, {{5.25f, 161.3f, -2.3f}, 0.88f, 1.3f}, {{5.13f, 160.2f, -1.93f}, 0.76f, 0.96f}, {{5.03f, 159.35f, -1.55f}, 0.4f, 0.48f}});  // a blunt cone, pointing down and forwards
  const Field earRing = Ellipsoid({5.3f, 161.5f, 0.0f}, {0.9f, 0.9f, 0.85f});
  const Field stylus = Tube({{4.35f, 160.9f, -0.2f}, {4.15f, 159.2f, 0.3f}, {3.95f, 157.7f, 0.95f}}, 0.26f, 0.1f);
  const Field condyle = Ellipsoid({1.68f, 159.2f, -1.3f}, {0.6f, 0.85f, 1.2f}, {0, -22, 0});
  const Field spine = Capsule({3.55f, 161.3f, 0.3f}, {3.72f, 160.05f, 0.12f}, 0.3f, 0.1f);  // of the sphenoid bone, behind its round opening
  const Field plates = Sheet({{{1.35f, 161.4f, 3.1f}, {1.35f, 160.0f, 2.9f}, {1.35f, 158.8f, 2.8f}}, {{1.42f, 161.4f, 2.8f}, {1.52f, 160.0f, 2.55f}, {1.58f, 159.3f, 2.35f}}, {{1.5f, 161.4f, 2.5f}, {1.75f, 160.2f, 2.0f}, {1.82f, 159.65f, 1.88f}}}, {.thickness = 0.24f, .edge = 0.9f})
                           .Join(Sheet({{{1.3f, 161.4f, 3.0f}, {1.3f, 160.0f, 2.8f}, {1.3f, 158.7f, 2.7f}}, {{1.1f, 161.3f, 2.2f}, {1.05f, 160.1f, 2.0f}, {1.05f, 159.2f, 2.05f}}}, {.thickness = 0.24f, .edge = 0.9f}), 0.15f).Join(Capsule({1.2f, 158.95f, 2.5f}, {1.3f, 158.5f, 2.2f}, 0.12f, 0.08f), 0.1f);
  const Field wing = Sheet({{{5.0f, 166.2f, 4.2f}, {4.2f, 166.0f, 3.4f}, {2.6f, 165.2f, 3.0f}}, {{5.0f, 163.4f, 3.4f}, {4.2f, 163.2f, 2.8f}, {2.6f, 163.0f, 2.6f}}, {{4.5f, 161.4f, 2.4f}, {3.8f, 161.2f, 2.0f}, {2.4f, 161.4f, 2.0f}}}, {.thickness = 0.5f, .edge = 0.9f});
  // In the middle of the back, and where the gullet hangs; behind the mastoid process a muscle leaves a notch.
  const Field crest = RidgeOnVault({{0, 162.4f, -8.6f}, {0, 160.9f, -7.4f}, {0, 159.9f, -5.6f}}, 0.25f, 0.04f).Join(Ellipsoid({0, 159.85f, 0.15f}, {0.22f, 0.2f, 0.4f}), 0.3f);
  const Field notch = Sweep({{{4.35f, 159.9f, -0.9f}, 0.12f, 0.3f}, {{4.35f, 160.3f, -2.4f}, 0.2f, 0.45f}, {{4.65f, 161.2f, -3.9f}, 0.15f, 0.4f}});
  const Field nape = RidgeOnVault({{0, 163.0f, -9.0f}, {1.4f, 163.4f, -8.5f}, {3.2f, 163.2f, -7.5f}, {4.9f, 162.2f, -5.8f}}, 0.3f, -0.08f).Join(Ellipsoid({0, 162.85f, -8.8f}, {0.55f, 0.4f, 0.5f}), 0.35f);
  return centre.Symmetric().Join(pyramid.Join(earRing, 0.4f).Join(mastoid, 0.7f).Join(stylus, 0.2f).Join(spine, 0.3f).Join(condyle, 0.4f).Join(plates, 0.3f).Join(wing, 0.4f).Join(nape, 0.3f).Carve(notch, 0.25f).Symmetric(), 0.5f).Join(crest, 0.4f);
}

}  // namespace

// In a gentle saddle from below the brow it runs forwards and down to the upper border of the opening; its sides fall off like a
// roof, and go on as the flanks of the nose.
Field NasalBridge(float thickness) {
  return Sheet({{{0, 165.5f, 8.95f}, {0, 164.5f, 8.87f}, {0, 163.7f, 9.23f}, {0, 162.78f, 9.86f}},
                {{0.4f, 165.5f, 8.93f}, {0.42f, 164.5f, 8.83f}, {0.46f, 163.7f, 9.13f}, {0.5f, 162.7f, 9.66f}},
                {{0.8f, 165.4f, 8.75f}, {0.85f, 164.4f, 8.6f}, {0.95f, 163.5f, 8.8f}, {1.0f, 162.45f, 9.1f}},
                {{1.2f, 165.3f, 8.45f}, {1.2f, 164.3f, 8.35f}, {1.3f, 163.2f, 8.42f}, {1.45f, 161.9f, 8.45f}}},
               {.thickness = thickness, .edge = 0.8f});
}

const Field& BrainRoom() {
  static const Field room = Cavity(Vault());
  return room;
}

const Field& Orbits() {
  static const Field orbits = Orbit().Symmetric();
  return orbits;
}

const Field& SolidSkull() {
  static const Field skull = [] {
    const Field socket = Ellipsoid({5.05f, 161.5f, 1.45f}, {1.25f, 0.85f, 0.8f}).Symmetric();
    const Field tubercle = Sweep({{{6.25f, 161.85f, 2.65f}, 0.3f, 0.26f}, {{5.6f, 161.95f, 2.6f}, 0.36f, 0.32f}, {{4.4f, 162.1f, 2.45f}, 0.36f, 0.32f}}, {.side = {0, 1, 0}}).Join(Ellipsoid({5.6f, 162.35f, 1.65f}, {0.8f, 0.4f, 1.15f}, {8, 0, 0}), 0.2f).Symmetric();  // before the socket, and the arch's broad root above it
    const Field temple = Ellipsoid({6.55f, 164.5f, 4.3f}, {1.95f, 2.3f, 1.15f}, {0, 14, 0}).Symmetric();  // behind the orbit, where the temporal muscle runs down
    // Between the upper jaw and the sphenoid's processes, open to the side.
    const Field behindJaw = Sweep({{{1.7f, 161.65f, 3.42f}, 0.95f, 0.2f}, {{2.8f, 161.7f, 3.45f}, 1.15f, 0.28f}, {{4.6f, 161.3f, 3.6f}, 1.4f, 0.75f}}, {.side = {0, 1, 0}}).Symmetric();
    const Field underWing = Ellipsoid({3.1f, 160.2f, 1.8f}, {1.2f, 1.4f, 1.45f}).Symmetric();  // the great wing is thin; a muscle of the jaw fills the hollow
    // Along the petrous bone run furrows: before it for the auditory tube, behind it, above and below, where it meets the occipital bone.
    const Field tube = Sweep({{{2.2f, 160.0f, 0.55f}, 0.45f, 1.3f}, {{3.1f, 160.0f, 0.35f}, 0.42f, 1.25f}}, {.side = {0, 0, 1}});
    const Field furrows = JoinAll({tube, Capsule({1.45f, 162.62f, 0.38f}, {2.55f, 162.25f, -1.0f}, 0.36f), Capsule({1.8f, 159.8f, 0.35f}, {2.55f, 159.75f, -0.75f}, 0.42f)}).Symmetric();
    // The upper way through the nose leaves a thin plate in the middle, which ends as a crest between the halves of the brain.
    const Field smelling = Plate({{3.9f, 161.8f}, {8.5f, 161.8f}, {8.5f, 163.3f}, {7.5f, 164.8f}, {7.4f, 165.9f}, {3.9f, 165.9f}}, {.origin = {0.42f, 0, 0}, .u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 0.44f, .rounding = 0.12f, .smooth = false}).Symmetric();
    const Field crest = Plate({{7.7f, 165.8f}, {7.3f, 166.5f}, {6.9f, 166.95f}, {6.4f, 166.5f}, {5.4f, 166.15f}, {5.2f, 165.8f}}, {.origin = {0, 0, 0}, .u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 0.2f, .rounding = 0.08f});
    // The saddle: its back, and the ends of the small wings that reach over its sides.
    const Field back = Sheet({{{0.72f, 163.2f, 0.72f}, {0.62f, 163.8f, 0.82f}, {0.78f, 164.35f, 0.92f}}, {{0, 163.2f, 0.72f}, {0, 163.8f, 0.82f}, {0, 164.2f, 0.9f}}}, {.thickness = 0.26f, .edge = 0.8f});
    const Field clinoids = back.Join(Capsule({1.75f, 165.15f, 3.0f}, {1.5f, 164.95f, 1.75f}, 0.3f, 0.13f), 0.05f).Symmetric();
    // Below the temporal line the bone is thin, which leaves room for the muscle.
    const auto thin = [](Vec p) { return -0.2f * (1 - Smooth(0.4f, 1.1f, glm::length(Vec2((p.y - 166.9f) / 4.0f, (p.z + 0.7f) / 5.0f)))) * Smooth(4, 5.5f, std::abs(p.x)); };
    return Vault().Ridged(thin, 0.24f).Join(TemporalLine(), 0.35f).Join(Base(), 0.8f).Join(Face(), 1.0f).Carve(BrainRoom(), 0.2f).Carve(NasalCavity(), 0.12f).Carve(temple, 0.5f).Carve(behindJaw, 0.2f).Carve(underWing, 0.4f).Carve(furrows, 0.35f).Carve(Orbits(), 0.3f).Carve(smelling, 0.1f).Join(crest, 0.15f).Join(clinoids, 0.25f).Join(tubercle, 0.25f).Carve(socket, 0.25f);
  }();
  return skull;
}

const Field& WholeSkull() {
  static const Field skull = SolidSkull().Carve(Holes(OpeningsOf::Skull, SolidSkull()), 0.06f);
  return skull;
}

}  // namespace sample
