// The openings of the skull, shown as plugs that lie in them.
#include "body/landmarks.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// One row for `Plug`, which finds the depth along the line itself, so a row needs no exact surface
// point.
struct Opening {
  const char* id;
  // `from` has to lie clear of the bone, as the search starts there; `towards` gives the direction
  // and also ends the search.
  Vec from, towards;   // a line that meets the bone at the opening
  float width, length; // half sizes
  // It need not be square to the line, but must not run parallel to it, or nothing is left to
  // normalize in `Plug`.
  Vec along = {0, 0, 1};  // where an oval one is long
  bool jaw = false;
  float canal = 0;  // depth of a canal that the line runs down: the plug lies in its mouth, where a finger finds it
};

// The shapes below keep references to these rows, so the table has to outlive them and stand
// before `shapes`.
const Opening Openings[] = {
    {"canalis opticus", {2.4f, 163.7f, 5.2f}, {1.3f, 163.75f, 2.4f}, 0.22f, 0.22f},
    {"foramen rotundum", {3.0f, 163.6f, 0.9f}, {2.0f, 162.7f, 2.9f}, 0.16f, 0.16f},
    {"foramen ovale", {2.7f, 157.0f, 1.2f}, {2.7f, 162.0f, 1.2f}, 0.2f, 0.36f, {0.5f, 0, 0.8f}},
    {"foramen spinosum", {3.3f, 157.0f, 0.6f}, {3.3f, 162.0f, 0.6f}, 0.12f, 0.12f},
    {"foramen lacerum", {1.55f, 157.0f, 0.95f}, {1.55f, 162.0f, 0.95f}, 0.28f, 0.42f, {0.5f, 0, 0.8f}},
    {"canalis caroticus", {2.9f, 157.0f, -0.3f}, {2.9f, 162.0f, -0.3f}, 0.3f, 0.34f, {1, 0, 0}},
    {"foramen jugulare", {2.85f, 157.0f, -1.35f}, {2.85f, 162.0f, -1.35f}, 0.3f, 0.5f, {0.9f, 0, 0.4f}},
    {"canalis nervi hypoglossi", {3.3f, 158.8f, 0.6f}, {1.5f, 160.6f, -1.2f}, 0.16f, 0.16f},
    {"porus acusticus internus", {2.2f, 163.2f, -3.6f}, {2.9f, 162.3f, 0.0f}, 0.18f, 0.28f, {1, 0, 0}},
    {"porus acusticus externus", {7.6f, 162.0f, 0.0f}, {4.4f, 161.9f, -0.2f}, 0.4f, 0.42f, {0, 1, 0}, false, 1.55f},
    {"foramen stylomastoideum", {4.5f, 156.5f, -0.75f}, {4.5f, 162.0f, -0.75f}, 0.11f, 0.11f},
    {"foramen mastoideum", {8.0f, 162.3f, -5.6f}, {3.0f, 162.3f, -3.4f}, 0.12f, 0.14f, {0, 1, 0}},
    {"lamina cribrosa", {0, 167.4f, 5.8f}, {0, 163.4f, 6.06f}, 0.45f, 1.1f},
    {"foramen parietale", {0.7f, 178.0f, -6.6f}, {0.6f, 168.0f, -4.2f}, 0.09f, 0.1f},
    {"foramen supraorbitale", {2.6f, 164.9f, 11.0f}, {2.6f, 165.75f, 7.0f}, 0.13f, 0.2f, {1, 0, 0}},
    {"foramen infraorbitale", {3.0f, 160.3f, 11.0f}, {2.7f, 160.7f, 6.5f}, 0.15f, 0.2f, {1, 0, 0}},
    {"foramen zygomaticofaciale", {7.6f, 160.9f, 9.5f}, {5.0f, 160.9f, 6.0f}, 0.08f, 0.09f, {0, 1, 0}},
    {"foramen palatinum majus", {2.0f, 156.5f, 3.9f}, {2.0f, 161.0f, 3.9f}, 0.12f, 0.18f},
    {"foramen mandibulae", {2.0f, 157.9f, 2.3f}, {5.2f, 157.5f, 2.6f}, 0.17f, 0.22f, {0, 1, 0}, true},
    {"foramen mentale", {3.6f, 154.2f, 9.5f}, {2.5f, 153.9f, 6.5f}, 0.18f, 0.2f, {1, 0, 0}, true, 0.45f},
};

// A flat, slightly domed plug where the line from `from` meets the bone.
Field Plug(const Opening& o) {
  const Field& bone = o.jaw ? FieldOf("mandibula") : WholeSkull();
  const Vec inwards = glm::normalize(o.towards - o.from);
  Vec at = o.from;
  // Steps along the line by 0.7 of the field's value, so a field that overstates the distance a
  // little does not carry it through thin bone. The minimum of 0.01 keeps it moving near the
  // surface. A line that misses the bone ends at about `towards`, and the plug is still made
  // there.
  for (int i = 0; i < 400 && bone(at) > 0.005f && glm::length(at - o.from) < glm::length(o.towards - o.from); ++i) at += inwards * std::max(bone(at) * 0.7f, 0.01f);
  at -= inwards * o.canal;
  // Takes out the part of `along` that points down the line, so the long axis lies flat in the
  // opening.
  const Vec length = glm::normalize(o.along - inwards * glm::dot(o.along, inwards));
  return Ellipsoid(Vec(0), {o.width, o.length, 0.09f}).Placed(Mat(glm::cross(length, inwards), length, inwards), at);
}

const Shapes shapes([](ShapeList& list) {
  // The larger plugs get more triangles: 80 for "foramen jugulare" with its 0.5, 48 for "canalis
  // opticus" with 0.22.
  for (const Opening& o : Openings) list.Add(o.id, o.length > 0.25f ? 80 : 48, [&o] { return Plug(o); });
  list.Add("fissura orbitalis superior", 120, [] { return SuperiorFissure(3.5f, 4.0f, 0.48f, 0.18f); });
  // This one and the two below sit at fixed coordinates and do not search for the bone, so they
  // must be moved by hand if the skull changes there.
  list.Add("fissura orbitalis inferior", 120, [] { return Tube({{2.1f, 162.35f, 3.6f}, {3.0f, 162.2f, 4.6f}, {4.0f, 162.15f, 5.7f}}, 0.12f, 0.14f); });
  list.Add("foramen magnum", 140, [] { return Ellipsoid({0, 159.3f, -2.3f}, {1.5f, 0.14f, 1.8f}); });
  list.Add("foramen incisivum", 60, [] { return Ellipsoid({0, 158.3f, 7.05f}, {0.16f, 0.12f, 0.24f}); });
});

}  // namespace
}  // namespace sample
