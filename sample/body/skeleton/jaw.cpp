// The lower jaw and the hyoid bone.
#include "body/landmarks.h"
#include "body/skeleton/Openings.h"
#include "body/skeleton/Skull.h"
#include "body/skeleton/Teeth.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// The ramus seen from the side: z to the front, y up. The notch lies between the neck and the coronoid process.
Field Ramus() {
  const std::vector<Vec2> outline = {{2.25f, 154.66f}, {1.95f, 155.0f}, {1.76f, 155.55f}, {1.66f, 156.3f}, {1.6f, 157.2f}, {1.42f, 158.4f}, {1.12f, 159.5f}, {0.88f, 160.3f}, {0.95f, 161.0f}, {1.5f, 161.1f}, {1.66f, 160.5f}, {1.85f, 159.95f}, {2.2f, 159.5f},
                                     {2.65f, 159.55f}, {3.0f, 160.2f}, {3.25f, 161.1f}, {3.55f, 161.6f}, {3.85f, 161.0f}, {3.98f, 159.7f}, {4.0f, 158.3f}, {4.12f, 157.0f}, {4.2f, 155.9f}, {3.8f, 154.8f}, {3.2f, 154.35f}, {2.65f, 154.4f}};
  std::vector<Vec2> flat;
  const Vec foot(4.75f, 154.8f, 1.6f), front = glm::normalize(Vec(-0.22f, 0, 1)), up = glm::normalize(Vec(0.045f, 1, 0));
  // The outline gives z and height in body space, but the plate lies in a plane turned slightly
  // inwards. Dividing by `front.z` (about 0.977) makes up for the slant: z = 4.0 becomes 2.4 /
  // 0.977 = 2.457 along `front`, which lands at z = 4.0 again. The tilt of `up` is left
  // uncorrected, as it costs less than 0.01 in height.
  for (Vec2 p : outline) flat.push_back({(p.x - foot.z) / front.z, p.y - foot.y});
  // Slightly hollow on both sides, with raised borders.
  return Plate(flat, {.origin = foot, .u = front, .v = up, .thickness = 0.66f, .rounding = 0.3f}).Carve(Ball({12.0f, 158.4f, 3.7f}, 7.08f), 0.6f).Carve(Ball({-1.7f, 158.0f, 1.2f}, 6.2f), 0.6f);
}

// Only the half with positive x is modelled; the last step mirrors it. Whatever crosses the
// middle, such as body, chin and tooth ridge, must therefore reach x = 0.
Field Mandible() {
  const Field body = Sweep({{{0, 153.95f, 7.82f}, 1.35f, 0.58f}, {{1.5f, 154.0f, 7.32f}, 1.3f, 0.56f}, {{2.32f, 154.05f, 6.55f}, 1.28f, 0.56f}, {{2.88f, 154.2f, 5.65f}, 1.25f, 0.6f}, {{3.8f, 154.6f, 4.2f}, 1.15f, 0.58f}, {{4.3f, 155.3f, 3.2f}, 0.7f, 0.22f}, {{4.65f, 155.8f, 2.2f}, 0.2f, 0.06f}},
                           {.side = {0, 1, 0}, .square = 2.5f});
  // A triangle with its corners on the lower border.
  const Field chin = Ellipsoid({0, 153.25f, 8.32f}, {0.8f, 0.75f, 0.52f}).Join(Ellipsoid({1.0f, 153.0f, 7.95f}, {0.8f, 0.42f, 0.42f}, {0, 22, 0}), 0.6f);
  const Field neck = Sweep({{{5.0f, 159.7f, 1.5f}, 0.1f, 0.1f}, {{5.0f, 160.4f, 1.34f}, 0.38f, 0.34f}, {{5.0f, 161.0f, 1.32f}, 0.74f, 0.38f}});
  const Field head = Ellipsoid({4.98f, 161.35f, 1.45f}, {0.98f, 0.42f, 0.48f}, {0, -10, 0});
  const Field line = Capsule({4.35f, 157.0f, 4.0f}, {3.3f, 155.0f, 5.6f}, 0.34f, 0.12f);     // the ramus' front border runs on along the body
  std::vector<Field> roots;
  std::vector<Station> ridge;
  for (int i = 1; i <= 8; ++i) {
    const ToothSpot t = Tooth(i, false);
    // Against `crown` the way leads down into the bone. The roots of teeth 6 to 8 end 0.7 below
    // the neck, those further forward 1.6.
    roots.push_back(Sweep({{t.neck - t.crown * 0.1f, t.width * 0.47f, t.depth * 0.5f}, {t.neck - t.crown * (i > 5 ? 0.7f : 1.6f), t.width * 0.34f, t.depth * 0.3f}}, {.side = t.side, .ends = 0.7f}));
    // An extra station at x = 0, put in before that of the first tooth, carries the ridge to the
    // mirror plane; without it a gap could stay between the halves.
    if (i == 1) ridge.push_back({Vec(0, t.neck.y - 0.95f, t.neck.z + 0.02f), 0.85f, t.depth * 0.45f});
    ridge.push_back({t.neck - t.crown * 0.95f, 0.85f, t.depth * 0.38f});
    // Behind the last tooth it runs out into the ramus.
    if (i == 8) ridge.insert(ridge.end(), {{t.neck - t.crown * 0.9f + t.side * 0.5f + t.out * 0.15f, 0.68f, t.depth * 0.4f}, {t.neck - t.crown * 0.85f + t.side * 0.8f + t.out * 0.45f, 0.4f, 0.16f}});
  }
  const Field alveoli = Sweep(ridge, {.side = {0, 1, 0}, .ends = 0.5f, .square = 2.6f}).Join(JoinAll(roots, 0.2f), 0.3f);
  const Field half = body.Join(chin, 0.8f).Join(Ramus(), 0.9f).Join(neck, 0.4f).Join(head, 0.45f).Join(line, 0.9f).Join(alveoli, 0.5f);
  std::vector<Vec> mylohyoidLine;
  // Thirteen points, from 0 to 1 along the curve (i = 6 gives 0.5), are laid onto the jaw's
  // surface. `half` has to be complete by then, or the line would follow a surface that later
  // joins bury.
  for (int i = 0; i <= 12; ++i) mylohyoidLine.push_back(Onto(half, CurveAt({{0.9f, 153.6f, 6.8f}, {1.85f, 154.2f, 5.9f}, {2.5f, 154.8f, 4.5f}, {3.3f, 155.5f, 3.6f}}, float(i) / 12), -0.1f));
  return half.Join(Tube(mylohyoidLine, 0.12f, 0.28f), 0.22f).Symmetric(0.3f);
}

Field HyoidBone() {
  // The body starts 0.5 beyond the landmark, so the mirrored halves overlap as long as `Hyoid`
  // lies in the middle.
  const Field body = Sweep({{Hyoid + Vec(-0.5f, 0, 0.12f), 0.58f, 0.32f}, {Hyoid + Vec(0.4f, 0, 0.13f), 0.58f, 0.32f}, {Hyoid + Vec(1.05f, 0, -0.25f), 0.46f, 0.3f}, {Hyoid + Vec(1.4f, 0.1f, -0.8f), 0.3f, 0.24f}}, {.side = {0, 1, 0}});
  const Field horn = Sweep({{Hyoid + Vec(1.2f, 0.05f, -0.5f), 0.3f, 0.24f}, {Hyoid + Vec(1.65f, 0.3f, -1.6f), 0.22f, 0.15f}, {Hyoid + Vec(1.9f, 0.55f, -2.5f), 0.18f, 0.13f}, {Hyoid + Vec(2.05f, 0.8f, -3.4f), 0.24f, 0.2f}}, {.side = {0, 1, 0}});
  return body.Join(horn, 0.35f).Join(Capsule(Hyoid + Vec(1.2f, 0.3f, -0.4f), Hyoid + Vec(1.45f, 1.0f, -0.7f), 0.18f, 0.08f), 0.15f).Symmetric();
}

const Shapes shapes([](ShapeList& list) {
  // The openings are sought on the uncarved jaw, as their panes are, so that hole and pane find
  // the same mouth. `Holes` mirrors its own result; the sockets are mirrored here.
  list.Add("mandibula", 3500, [] { return SolidJaw().Carve(Holes(OpeningsOf::Jaw, SolidJaw()), 0.08f).Carve(Sockets(false).Symmetric(), 0.06f); }).Detail(0.09f);
  list.Add("os hyoideum", 650, HyoidBone);
});

}  // namespace

// Built at the first call and then shared, so it doesn't depend on the order in which the files'
// globals are set up. It must stay free of holes and sockets.
const Field& SolidJaw() {
  static const Field jaw = Mandible();
  return jaw;
}

}  // namespace sample
