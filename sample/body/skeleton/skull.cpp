// The skull, modelled as a whole and then cut along its sutures, so that the bones fit.
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

Field Vault() {
  const Field half = Ellipsoid({0, 166.9f, -0.9f}, {7.1f, 7.35f, 8.05f})
                         .Join(Ellipsoid({0, 167.3f, 3.4f}, {5.6f, 6.0f, 5.6f}), 1.6f)
                         .Join(Ellipsoid({3.9f, 169.6f, -2.9f}, {3.1f, 3.0f, 3.4f}), 1.2f)
                         .Join(Ellipsoid({0, 164.4f, -5.2f}, {4.8f, 3.8f, 3.8f}), 1.4f);
  return half.Symmetric();
}

// What the brain fills: the vault's inside, above a floor in three steps.
Field Cavity(const Field& vault) {
  const Field inside = vault.Grown(-0.55f);
  const Field front = inside.Keep(HalfSpace({0, 166.0f, 0}, {0, -1, 0.06f}), 0.5f);
  const Field middle = Ellipsoid({3.7f, 163.9f, 1.0f}, {2.5f, 2.6f, 3.0f}, {0, 18, 0}).Symmetric();
  const Field rear = Ellipsoid({0, 163.4f, -4.0f}, {5.1f, 3.9f, 4.0f});
  return front.Join(middle, 0.8f).Join(rear, 1.0f).Keep(inside, 0.3f);
}

Field Orbit() {
  return Sweep({{{1.35f, 163.6f, 2.6f}, 0.4f, 0.4f}, {{2.2f, 163.7f, 5.0f}, 1.3f, 1.35f}, {{3.15f, 163.75f, 7.9f}, 1.92f, 1.7f}, {{3.7f, 163.7f, 11.0f}, 2.5f, 2.0f}}, {.square = 2.7f});
}

Field Face() {
  const Field brow = Sweep({{{0.5f, 165.9f, 8.9f}, 0.75f, 0.6f}, {{2.4f, 166.1f, 8.7f}, 0.62f, 0.6f}, {{4.4f, 165.7f, 7.4f}, 0.55f, 0.6f}, {{5.4f, 164.6f, 6.2f}, 0.6f, 0.6f}, {{5.55f, 163.2f, 5.9f}, 0.6f, 0.55f}}, {.side = {0, 1, 0.2f}});
  const Field outerWall = Sheet({{{5.4f, 165.2f, 6.0f}, {4.6f, 165.2f, 4.4f}, {3.4f, 165.0f, 3.2f}}, {{5.5f, 163.4f, 5.8f}, {4.5f, 163.4f, 4.0f}, {3.2f, 163.4f, 2.9f}}, {{5.3f, 161.9f, 6.2f}, {4.3f, 161.9f, 4.4f}, {3.2f, 162.0f, 3.2f}}}, {.thickness = 0.4f, .edge = 0.9f});
  const Field lowerRim = Tube({{5.5f, 163.0f, 6.0f}, {5.1f, 161.9f, 6.7f}, {3.7f, 161.5f, 7.8f}, {2.2f, 161.9f, 8.5f}, {1.45f, 163.2f, 8.7f}, {1.35f, 164.8f, 8.6f}}, 0.5f, 0.45f);
  const Field cheek = Ellipsoid({5.2f, 160.95f, 6.3f}, {1.3f, 1.2f, 1.05f}, {0, -35, 12});
  const Field arch = Sweep({{{5.7f, 161.0f, 5.8f}, 0.75f, 0.45f}, {{6.45f, 161.2f, 4.2f}, 0.48f, 0.24f}, {{6.75f, 161.6f, 2.4f}, 0.4f, 0.22f}, {{6.5f, 162.1f, 0.9f}, 0.42f, 0.35f}, {{6.1f, 162.5f, -0.2f}, 0.35f, 0.5f}}, {.side = {0, 1, 0}});
  const Field upperJaw = Ellipsoid({2.8f, 160.5f, 6.4f}, {2.0f, 2.0f, 1.9f}).Join(Ellipsoid({3.3f, 159.9f, 5.0f}, {1.4f, 1.9f, 1.5f}), 0.8f);
  const Field ridge = Sweep({{{0, 158.6f, 8.75f}, 1.15f, 0.55f}, {{1.5f, 158.6f, 8.3f}, 1.15f, 0.6f}, {{2.45f, 158.7f, 7.1f}, 1.15f, 0.62f}, {{2.95f, 158.75f, 5.4f}, 1.05f, 0.68f}, {{3.05f, 158.8f, 3.9f}, 0.95f, 0.62f}}, {.side = {0, 1, 0}});
  const Field palate = Sheet({{{0, 159.7f, 8.4f}, {0, 159.75f, 6.0f}, {0, 159.6f, 3.3f}}, {{1.4f, 159.6f, 8.0f}, {1.5f, 159.6f, 6.0f}, {1.3f, 159.5f, 3.3f}}, {{2.2f, 159.3f, 7.4f}, {2.7f, 159.3f, 5.8f}, {2.6f, 159.2f, 3.4f}}}, {.thickness = 0.5f, .edge = 0.9f});
  const Field noseWing = Sweep({{{1.65f, 160.6f, 8.7f}, 0.5f, 0.45f}, {{1.3f, 162.2f, 9.15f}, 0.45f, 0.35f}, {{0.95f, 163.7f, 9.2f}, 0.42f, 0.35f}, {{0.8f, 164.9f, 8.9f}, 0.5f, 0.5f}});
  const Field bridge = Sheet({{{0, 165.0f, 9.2f}, {0, 163.9f, 9.75f}, {0, 162.7f, 10.6f}}, {{0.45f, 165.0f, 9.1f}, {0.5f, 163.8f, 9.5f}, {0.55f, 162.6f, 10.3f}}, {{0.75f, 164.9f, 8.9f}, {0.95f, 163.6f, 9.0f}, {1.05f, 162.4f, 9.6f}}}, {.thickness = 0.35f, .edge = 0.8f});
  const Field between = Block({0, 163.9f, 6.0f}, {1.2f, 1.7f, 3.0f}, 0.4f);
  const Field spur = Capsule({0, 160.0f, 8.6f}, NasalSpine + Vec(0, 0, 0.3f), 0.45f, 0.12f);

  const Field nose = Sweep({{{0, 161.0f, 11.5f}, 1.25f, 1.6f}, {{0, 161.25f, 8.6f}, 1.18f, 1.5f}, {{0, 161.4f, 6.0f}, 1.2f, 1.55f}, {{0, 161.2f, 2.2f}, 1.05f, 1.3f}}, {.square = 2.4f, .profile = [](float angle, float) { return 1 - 0.22f * std::sin(angle); }});
  return brow.Join(outerWall, 0.5f).Join(lowerRim, 0.5f).Join(upperJaw, 0.7f).Join(cheek, 0.7f).Join(arch, 0.5f).Join(ridge, 0.6f).Join(palate, 0.3f).Join(noseWing, 0.4f)
      .Symmetric().Join(between, 0.4f).Carve(nose, 0.15f).Join(bridge.Symmetric(), 0.25f).Join(spur, 0.25f);
}

Field Base() {
  const Field centre = Ellipsoid({0, 162.6f, 2.6f}, {1.7f, 1.5f, 2.0f}).Join(Sweep({{{0, 161.6f, 1.6f}, 1.2f, 0.9f}, {{0, 160.3f, 0.3f}, 1.15f, 0.6f}, {{0, 159.5f, -0.5f}, 1.2f, 0.45f}}), 0.5f);
  const Field pyramid = Sweep({{{5.2f, 161.8f, -0.9f}, 1.1f, 1.1f}, {{3.5f, 161.5f, 0.1f}, 0.95f, 1.0f}, {{1.7f, 161.3f, 1.3f}, 0.55f, 0.6f}}, {.side = {0, 1, 0}});
  const Field mastoid = Ellipsoid({5.35f, 160.5f, -1.9f}, {1.05f, 1.75f, 1.35f}, {-14, 0, -6});
  const Field stylus = Tube({{4.35f, 160.9f, -0.2f}, {4.15f, 159.2f, 0.3f}, {3.95f, 157.7f, 0.95f}}, 0.26f, 0.1f);
  const Field condyle = Ellipsoid({1.65f, 159.25f, -1.2f}, {0.55f, 0.65f, 1.15f}, {0, 24, 0});
  const Field plates = Sheet({{{1.35f, 161.4f, 3.1f}, {1.35f, 160.0f, 2.9f}, {1.35f, 158.7f, 2.8f}}, {{1.5f, 161.4f, 2.6f}, {1.7f, 160.0f, 2.2f}, {1.9f, 158.9f, 1.8f}}}, {.thickness = 0.24f, .edge = 0.9f})
                           .Join(Sheet({{{1.3f, 161.4f, 3.0f}, {1.3f, 160.0f, 2.8f}, {1.3f, 158.7f, 2.7f}}, {{1.1f, 161.3f, 2.2f}, {1.05f, 160.0f, 1.9f}, {1.0f, 158.8f, 1.8f}}}, {.thickness = 0.24f, .edge = 0.9f}), 0.15f);
  const Field wing = Sheet({{{5.3f, 166.2f, 4.4f}, {4.2f, 166.0f, 3.4f}, {2.6f, 165.2f, 3.0f}}, {{5.2f, 163.4f, 3.4f}, {4.2f, 163.2f, 2.8f}, {2.6f, 163.0f, 2.6f}}, {{4.6f, 161.4f, 2.4f}, {3.8f, 161.2f, 2.0f}, {2.4f, 161.4f, 2.0f}}}, {.thickness = 0.5f, .edge = 0.9f});
  return centre.Symmetric().Join(pyramid.Join(mastoid, 0.7f).Join(stylus, 0.2f).Join(condyle, 0.4f).Join(plates, 0.3f).Join(wing, 0.4f).Symmetric(), 0.5f);
}

const Field& WholeSkull() {
  static const Field skull = [] {
    const Field vault = Vault();
    const Field orbits = Orbit().Symmetric();
    const Field ear = Capsule({8.0f, 162.1f, 0.1f}, {4.4f, 161.9f, -0.2f}, 0.42f).Symmetric();
    const Field socket = Ellipsoid({5.15f, 161.75f, 1.45f}, {1.15f, 0.8f, 0.75f}).Symmetric();
    const Field opening = Sweep({{{0, 164, -2.3f}, 1.5f, 1.8f}, {{0, 155, -2.3f}, 1.5f, 1.8f}});
    const Field temple = Ellipsoid({8.0f, 164.6f, 4.9f}, {2.6f, 3.2f, 2.8f}).Symmetric();
    return vault.Carve(temple, 0.9f).Join(Base(), 0.7f).Join(Face(), 0.6f).Carve(Cavity(vault), 0.2f).Carve(orbits, 0.25f).Carve(opening, 0.2f).Carve(ear, 0.15f).Carve(socket, 0.25f);
  }();
  return skull;
}

const Shapes shapes([](ShapeList& list) {
  list.Add("os frontale", 12000, [] { return WholeSkull(); });
});

}  // namespace
}  // namespace sample
