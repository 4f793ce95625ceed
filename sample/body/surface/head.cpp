// The form of the head: skull and jaw, and on them the face and the ears.
#include "body/landmarks.h"
#include "body/surface/Parts.h"

namespace sample {

using namespace mark;

namespace {

// The pieces at x = 0 span both sides, while those at x = 2.6 and 5.3 stand on one side only and
// need Symmetric to get their partner, as in ScalpForm. The largest sets the crown: 166.9 + 8.0 =
// 174.9.
Field Cranium() {
  return Ellipsoid({0, 166.9f, -0.5f}, {7.3f, 8.0f, 9.2f}).Join(Ellipsoid({2.6f, 168.8f, -3.2f}, {4.6f, 4.9f, 5.0f}), 2.0f).Join(Ellipsoid({0, 167.6f, 3.4f}, {5.7f, 5.8f, 6.1f}), 2.0f).Join(Ellipsoid({0, 164.2f, -4.6f}, {5.4f, 4.8f, 5.0f}), 2.0f).Join(Ellipsoid({5.3f, 160.8f, -2.2f}, {1.5f, 2.4f, 2.0f}), 1.4f);
}

// Bones and flesh of the face, without its openings.
Field Face() {
  // The sections go down from the brow to the chin and narrow from 6.2 to 3.4; the smaller pieces
  // below are laid over this mass.
  const Field mass = Sweep({{{0, 166.0f, 2.4f}, 6.2f, 6.6f}, {{0, 162.4f, 2.4f}, 6.35f, 6.0f}, {{0, 159.0f, 2.5f}, 5.8f, 5.9f}, {{0, 156.0f, 2.7f}, 4.6f, 5.6f}, {{0, 154.0f, 2.9f}, 3.4f, 5.1f}}, {.ends = 0.3f, .square = 2.15f});
  const Field jaw = Tube({{5.4f, 159.5f, 1.2f}, {4.85f, 156.0f, 2.0f}, {3.8f, 154.4f, 4.2f}, {1.5f, 153.4f, 7.2f}}, 0.75f, 0.85f);
  const Field chin = Ellipsoid({0, 153.3f, 7.7f}, {2.1f, 1.5f, 1.75f});
  // The capsule carries the cheekbone back from z = 4.4 to 1.0, towards the ear.
  const Field cheekBone = Ellipsoid({4.5f, 160.8f, 5.7f}, {2.1f, 1.9f, 2.0f}, {0, 0, 12}).Join(Capsule({5.3f, 161.4f, 4.4f}, {6.0f, 161.7f, 1.0f}, 1.15f, 1.0f), 1.6f);
  const Field cheek = Ellipsoid({3.5f, 157.6f, 4.5f}, {1.9f, 2.8f, 2.2f});
  const Field muzzle = Ellipsoid({0, 157.6f, 5.9f}, {3.75f, 3.5f, 3.78f});
  const Field besideNose = Ellipsoid({2.1f, 160.9f, 6.9f}, {1.9f, 2.2f, 2.0f});
  // The chin is joined last and with the smallest number, so it keeps more of its own shape than
  // the cheeks do.
  return mass.Join(jaw, 1.8f).Join(cheekBone, 2.0f).Join(cheek, 2.0f).Join(muzzle, 2.0f).Join(besideNose, 1.6f).Join(chin, 1.4f);
}

// Closed in rest: the upper lid lies over most of the ball.
Field WithEyes(const Field& face) {
  const Field brow = Tube({{0.6f, 165.9f, 9.0f}, {2.6f, 166.3f, 8.8f}, {4.6f, 165.9f, 7.3f}, {5.6f, 164.5f, 5.7f}, {5.6f, 162.8f, 5.2f}}, 0.65f, 0.55f);
  // Must be carved before the ball is joined, or it would cut the lids away. Before their turns
  // the hollow ends at z = 10.0 - 1.75 = 8.25 and the ball at 6.95 + 1.42 = 8.37, so the ball just
  // fills it.
  const Field socket = Ellipsoid({3.4f, 164.1f, 10.0f}, {1.95f, 1.25f, 1.75f}, {0, 26, 0});
  const Field ball = Ellipsoid({3.15f, 163.45f, 6.95f}, {1.75f, 1.35f, 1.42f}, {0, 14, 0});
  return face.Join(brow, 1.2f).Carve(socket, 1.2f).Join(ball, 0.6f);
}

// The left half of the nose, piece by piece.
struct Nose {
  // Held in one place because WithNose and NoseForm both build on these pieces and must agree.
  Field bridge = Sweep({{{0, 165.6f, 8.9f}, 1.4f, 0.95f}, {{0, 164.3f, 8.85f}, 1.25f, 1.0f}, {{0, 162.8f, 9.5f}, 1.05f, 1.1f}, {{0, 161.5f, 10.2f}, 0.85f, 1.05f}, {{0, 160.75f, 10.75f}, 0.9f, 0.95f}}, {.ends = 0.9f});
  Field side = Ellipsoid({0.75f, 161.3f, 9.3f}, {0.9f, 2.1f, 1.1f}, {-26, 0, 13});
  Field wing = Ellipsoid({1.1f, 160.45f, 9.8f}, {0.58f, 0.75f, 1.1f}, {14, 24, 0});
};

Field WithNose(const Field& face) {
  const Nose nose;
  // Before its turn it reaches from y = 159.05 to 160.05, while the wing ends at 159.7: so it
  // opens the wing from below. It is carved after all the joins, which would otherwise fill it.
  const Field nostril = Ellipsoid({0.62f, 159.55f, 10.5f}, {0.32f, 0.5f, 0.62f}, {24, 16, 0});
  return face.Join(nose.bridge, 0.8f).Join(nose.side, 1.0f).Join(nose.wing, 0.8f).Carve(nostril, 0.3f);
}

// Both lips run from the middle outwards, hence the side that points up. In the middle they meet
// at 157.45 - 0.48 = 156.97 and 156.35 + 0.6 = 156.95, and their ends come together again at the
// corner. The groove and the dip under the lip are cut afterwards, so they also shape the lips'
// borders.
Field WithMouth(const Field& face) {
  const Field upper = Sweep({{{0, 157.45f, 9.35f}, 0.48f, 0.66f}, {{0.7f, 157.6f, 9.35f}, 0.48f, 0.64f}, {{1.7f, 157.35f, 8.95f}, 0.34f, 0.48f}, {{2.6f, 157.0f, 8.2f}, 0.12f, 0.2f}}, {.side = {0, 1, 0}});
  const Field lower = Sweep({{{0, 156.35f, 9.25f}, 0.6f, 0.7f}, {{0.9f, 156.4f, 9.15f}, 0.56f, 0.66f}, {{1.8f, 156.65f, 8.75f}, 0.36f, 0.46f}, {{2.5f, 156.95f, 8.2f}, 0.12f, 0.2f}}, {.side = {0, 1, 0}});
  const Field groove = Capsule({0, 159.2f, 10.15f}, {0, 158.2f, 10.3f}, 0.22f);
  const Field underLip = Ellipsoid({0, 155.2f, 10.0f}, {1.8f, 0.5f, 0.8f});
  return face.Join(upper, 0.4f).Join(lower, 0.4f).Carve(groove, 0.35f).Carve(underLip, 0.8f);
}

// In its own plane: x to the front, y up, z out of the head.
Field Ear() {
  const Field plate = Ellipsoid({-0.3f, 0.55f, 0.02f}, {1.4f, 2.4f, 0.34f}, {0, 0, 8}).Join(Ellipsoid({-0.78f, 0.75f, 0.16f}, {0.95f, 2.05f, 0.36f}, {0, 0, 8}), 0.3f), lobe = Ellipsoid({-0.12f, -2.0f, 0.12f}, {0.78f, 0.95f, 0.34f}, {0, 0, 12});
  // The helix begins in the bowl, turns over the top and runs out in the lobe.
  const Field helix = Tube({{0.05f, 0.02f, 0.04f}, {0.55f, 0.28f, 0.16f}, {0.98f, 0.95f, 0.12f}, {1.05f, 1.9f, 0.2f}, {0.5f, 2.78f, 0.38f}, {-0.5f, 2.95f, 0.5f}, {-1.38f, 2.3f, 0.5f}, {-1.72f, 1.2f, 0.46f}, {-1.58f, 0.0f, 0.4f}, {-1.2f, -1.0f, 0.3f}, {-0.85f, -1.8f, 0.2f}}, 0.3f, 0.26f);
  // The second tube branches off at (-0.7, 1.0), a point of the first; move both together.
  const Field antihelix = Tube({{-0.2f, -1.25f, 0.36f}, {-0.72f, -0.75f, 0.44f}, {-0.92f, 0.1f, 0.5f}, {-0.7f, 1.0f, 0.48f}, {-0.42f, 1.7f, 0.4f}, {-0.3f, 2.3f, 0.28f}}, 0.3f, 0.22f).Join(Tube({{-0.7f, 1.0f, 0.44f}, {-0.1f, 1.3f, 0.36f}, {0.6f, 1.45f, 0.24f}}, 0.24f, 0.18f), 0.25f);
  // The bowl goes down to 0.76 - 0.68 = 0.08, while the plate reaches from -0.32 to 0.36, so a
  // floor about 0.4 thick remains.
  const Field bowl = Ellipsoid({-0.02f, -0.25f, 0.76f}, {0.78f, 1.06f, 0.68f}, {0, 0, 10}), underRim = Tube({{0.5f, 1.8f, 0.9f}, {-0.1f, 2.1f, 0.8f}, {-0.7f, 2.1f, 0.74f}, {-1.18f, 1.3f, 0.74f}, {-1.2f, 0.2f, 0.7f}, {-0.98f, -0.6f, 0.72f}, {-0.7f, -1.2f, 0.82f}}, 0.3f, 0.22f);
  const Field tragus = Ellipsoid({0.82f, -0.5f, 0.36f}, {0.38f, 0.52f, 0.3f}, {0, -10, 8}), canal = Ellipsoid({0.32f, -0.5f, 0.46f}, {0.24f, 0.34f, 0.45f}), antitragus = Ellipsoid({-0.12f, -1.3f, 0.34f}, {0.36f, 0.24f, 0.24f}, {0, 0, -20});
  // The order matters: the bowl is cut before the rims are joined, so they stand whole around it;
  // underRim then hollows them from within; the tragus follows the canal, so that it stays uncut
  // in front of it.
  return plate.Join(lobe, 0.7f).Carve(bowl, 0.5f).Join(helix, 0.3f).Join(antihelix, 0.4f).Carve(underRim, 0.4f).Join(antitragus, 0.4f).Carve(canal, 0.2f).Join(tragus, 0.35f);
}

}  // namespace

// The nose alone, without face or nostrils and not yet mirrored.
Field NoseForm() {
  const Nose nose;
  return nose.bridge.Join(nose.side, 1.0f).Join(nose.wing, 0.8f);
}

// The axes of the ear's plane, and its place.
static Mat EarAxes() {
  // Front is kept and up is straightened against it. The cross product is taken as up with front,
  // which points to about x = 0.97 and so out of the head; the other order would turn the ear
  // inwards.
  const Vec front = glm::normalize(Vec(-0.30f, 0.10f, 0.95f)), up = glm::normalize(Vec(0.10f, 1, -0.2f) - front * glm::dot(front, Vec(0.10f, 1, -0.2f)));
  return Mat(front, up, glm::cross(up, front));
}
// Where the origin of the ear's plane lies in the body. InEar and EarForm share it, so points
// given in ear coordinates stay on the ear when it is moved.
static constexpr Vec EarPlace{7.4f, 162.1f, -0.6f};

Vec InEar(float x, float y, float z) { return EarPlace + EarAxes() * Vec(x, y, z); }

Field EarForm() { return Ear().Placed(EarAxes(), EarPlace); }

// The ear comes last, out of reach of the cuts for socket, nostril and mouth. The result is not
// mirrored here.
Field HeadForm() { return WithMouth(WithNose(WithEyes(Cranium().Join(Face(), 1.6f)))).Join(EarForm(), 0.45f); }

// Uses the head without eyes, nose, mouth and ears, so their hollows leave no mark in the scalp.
// It is mirrored last, when the neck and the one-sided pieces are all in.
Field ScalpForm() { return NeckForm().Join(Cranium().Join(Face(), 1.6f), 1.5f).Grown(0.06f).Symmetric(0.35f); }

}  // namespace sample
