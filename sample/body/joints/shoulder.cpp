// Capsules and ligaments of the collar bone and the shoulder.
#include <algorithm>
#include <cmath>

#include "body/joints/Band.h"
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"

namespace sample {
namespace {

using namespace mark;

Vec ByShoulder(float x, float y, float z) { return Shoulder + Vec(x, y, z); }

void AddCollarBone(ShapeList& list) {
  // The rims of the capsules lie within the bones.
  AddLigament(list, "capsula articulationis sternoclavicularis", 460, {"sternum", "clavicula"}, [](const Field&) {
    const auto at = [](float x, float y, float z) { return SternoclavicularJoint + Vec(x, y, z); };
    return Sleeve({{at(-1.7f, -0.7f, -0.25f), 0.7f, 0.5f}, {at(-1.0f, -0.45f, 0.0f), 1.0f, 0.8f}, {at(-0.1f, 0.0f, 0.05f), 1.15f, 0.92f}, {at(0.8f, 0.4f, 0.14f), 1.12f, 1.02f}, {at(1.5f, 0.6f, 0.3f), 0.82f, 0.8f}, {at(2.2f, 0.8f, 0.4f), 0.4f, 0.4f}}, 0.14f, {0, 1, 0});
  }, 0.3f).Painted(Film()).Detail(0.07f);
  AddLigament(list, "ligamentum costoclaviculare", 120, {"costa i", "clavicula"}, [](const Field&) { return Band({SternoclavicularJoint + Vec(1.9f, 0.4f, 0.1f), SternoclavicularJoint + Vec(1.7f, -0.5f, 0.1f)}, 0.9f, 0.8f, 0.3f, {1, 0, 0}); }, 0.35f);
  // It wraps the joint from the front over the top to the back.
  AddLigament(list, "ligamentum acromioclaviculare", 260, {"clavicula", "scapula"}, [](const Field& bones) {
    constexpr int Fibres = 7;
    constexpr float Around = 1.0f;  // half, as an angle
    std::vector<std::vector<Vec>> rows;
    for (int i = 0; i < Fibres; ++i) {
      const float angle = Around * (2 * float(i) / (Fibres - 1) - 1), top = std::cos(angle), front = -std::sin(angle);
      const auto at = [&](float x, float high, float deep) { return AcromioclavicularJoint + Vec(x, high * top - 0.1f, deep * front); };
      rows.push_back({at(-1.5f, 0.6f, 0.75f), at(-0.6f, 0.55f, 1.1f), at(0.1f, 0.45f, 1.05f), at(0.7f, 0.4f, 1.0f), at(1.5f, 0.45f, 1.1f)});
    }
    return Strap(bones, rows, 0.16f);
  }, 0.3f);
  // A cone that stands on its tip, and a square sheet beside it.
  AddLigament(list, "ligamentum coracoclaviculare", 200, {"clavicula", "scapula"}, [](const Field&) {
    return Sweep({{Coracoid + Vec(-1.55f, 1.2f, -3.3f), 0.26f, 0.2f}, {Coracoid + Vec(-1.75f, 2.7f, -2.2f), 0.5f, 0.22f}}, {.side = {1, 0, 0}}).Join(Band({Coracoid + Vec(-0.7f, 1.0f, -1.9f), Coracoid + Vec(0.45f, 2.75f, -2.5f)}, 0.8f, 1.2f, 0.2f, {0, 0, 1}));
  }, 0.25f);
  AddLigament(list, "ligamentum coracoacromiale", 150, {"scapula"}, [](const Field& bone) {
    return Strap(bone, {{Coracoid + Vec(0.1f, 0.6f, -0.9f), 2.0f}, {Coracoid + Vec(1.3f, 1.75f, -1.85f), 1.3f}, {Acromion + Vec(-1.4f, 0.05f, 0.9f), 0.7f}}, 0.18f, {0.2f, -0.4f, 1});
  }, 0.25f);
}

// The capsule's fibres run from the socket's rim over the head to its neck, where they run out.
Painter FromRimToNeck(Vec out, Vec neck, float toBorder) {
  constexpr float RunOut = 0.55f, BeforeSocket = 0.75f, Fineness = 3.6f;
  const Vec top = glm::normalize(Vec(0, 1, 0) - out * out.y), ahead = glm::cross(out, top);
  const auto along = [=, film = Film(), plain = Ball(Vec(0), 1)](Vec p, Vec normal, const FieldNode&) {
    const Vec from = p - Shoulder;
    const float around = std::atan2(glm::dot(from, ahead), -glm::dot(from, top));  // it begins anew at the top, below a ligament
    return film(Vec(Fineness * around, glm::dot(from, out), 0), normal, *plain.Node());
  };
  return RunningOut(along, RunOut, [=](Vec p) { return std::min(toBorder - glm::dot(p - Shoulder, neck), BeforeSocket + glm::dot(p - Glenoid, out)); });
}

void AddJoint(ShapeList& list) {
  constexpr float ToNeck = 1.1f;
  const Vec out = glm::normalize(Shoulder - Glenoid), neck = glm::normalize(Vec(0.8f, -0.58f, -0.05f));
  AddLigament(list, "capsula articulationis humeri", 750, {"humerus", "scapula"}, [=](const Field&) {
    // From the socket's rim close over the head, down to its neck, and over the tendon that crosses the head under it; the muscle's other head passes before it.
    constexpr float Thickness = 0.23f;
    const Field tendon = BeforeVessels("m. biceps brachii").Keep(Ball(Shoulder, 3)).Keep(HalfSpace(ByShoulder(0, 0.55f, 0), {0, -1, 0})).Grown(Thickness + 0.03f);
    return Sleeve({{Glenoid - out * 1.2f, 1.5f, 1.0f}, {Glenoid - out * 0.3f, 2.1f, 1.6f}, {Glenoid + out * 0.9f, 2.36f, 2.2f}, {Shoulder, 2.58f, 2.56f}, {Shoulder + out * 1.1f, 2.34f, 2.32f}, {Shoulder + out * 2.0f, 1.6f, 1.6f}, {Shoulder + out * 2.7f, 0.7f, 0.7f}}, Thickness, {0, 1, 0}, tendon).Keep(HalfSpace(Shoulder + neck * ToNeck, neck), 0.06f);
  }, 0.4f).Painted(FromRimToNeck(out, neck, ToNeck)).Detail(0.08f);
  list.Add("labrum glenoidale", 360, [] { return Lip(Glenoid + Vec(0.25f, 0.03f, 0.1f), {0.97f, 0.08f, 0.22f}, {0, 1, 0}, 1.42f, 1.88f, 0.32f).Carve(Ball(Shoulder, 2.4f), 0.16f); }).Detail(0.08f);
  // On the capsule and the tendon that crosses the head under it, to both tubercles and over the groove between them.
  AddLigament(list, "ligamentum coracohumerale", 170, {"humerus", "scapula"}, [](const Field& bones) {
    const Field beneath = JoinAll({Ball(Shoulder, 2.66f), bones, BeforeVessels("m. biceps brachii").Keep(Ball(Shoulder, 3.3f)).Grown(0.15f)}, 0.4f).Keep(Ball(Shoulder, 6)).Cached(0.12f);
    return Strap(beneath, {{Coracoid + Vec(0.3f, 0.5f, -1.4f), 0.8f}, {ByShoulder(-1.3f, 2.4f, 1.2f), 1.0f}, {ByShoulder(0.3f, 2.5f, 1.1f), 1.2f}, {ByShoulder(1.7f, 1.8f, 0.9f), 1.2f}, {ByShoulder(2.6f, 0.7f, 0.6f), 0.9f}, {ByShoulder(3.0f, -0.3f, 0.5f), 0.5f}}, 0.18f, {0, -0.5f, 1});
  }, 0.4f);
}

const Shapes shapes([](ShapeList& list) {
  AddCollarBone(list);
  AddJoint(list);
});

}  // namespace
}  // namespace sample
