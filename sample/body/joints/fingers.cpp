// The capsules of the joints of the fingers, one for each.
#include "body/joints/Band.h"
#include "body/joints/Drawn.h"
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// One table of bones drives both the shape and its painting: a joint lies between two neighbours
// in a row, so a ray with n bones gets n - 1 capsules. Reaches come from one function, so the form
// and the painted border stay in step.
struct Finger {
  std::vector<const char*> bones;  // from the wrist to the tip
  float size;
};
const std::vector<Finger>& Fingers() {
  // Rays count from 1, rows from 0. The thumb has three bones and so two capsules, the other rays
  // three each: 14 in all.
  static const std::vector<Finger> fingers = {{{"os metacarpi i", "phalanx proximalis pollicis", "phalanx distalis pollicis"}, 1.05f},
                                              {{"os metacarpi ii", "phalanx proximalis indicis", "phalanx media indicis", "phalanx distalis indicis"}, 1},
                                              {{"os metacarpi iii", "phalanx proximalis digiti medii manus", "phalanx media digiti medii manus", "phalanx distalis digiti medii manus"}, 1},
                                              {{"os metacarpi iv", "phalanx proximalis digiti anularis manus", "phalanx media digiti anularis manus", "phalanx distalis digiti anularis manus"}, 0.95f},
                                              {{"os metacarpi v", "phalanx proximalis digiti minimi manus", "phalanx media digiti minimi manus", "phalanx distalis digiti minimi manus"}, 0.88f}};
  return fingers;
}

// How far the capsule of a joint reaches over its bones; the first is the knuckle.
Field ReachOf(int ray, size_t joint) {
  // Joint must be at least 1, as 0 would index before the first radius. The little finger's
  // knuckle gets 1.25 * 0.88 = 1.1.
  constexpr float Radii[] = {1.25f, 1.08f, 0.9f};
  return Ball(FingerJoints(ray)[joint], Radii[joint - 1] * Fingers()[size_t(ray - 1)].size);
}

Field AllReaches() {
  std::vector<Field> all;
  for (int ray = 1; ray <= 5; ++ray)
    for (size_t joint = 1; joint < Fingers()[size_t(ray - 1)].bones.size(); ++joint) all.push_back(ReachOf(ray, joint));
  return JoinAll(all);
}

// They run along the finger, from bone to bone.
float Fibres(Vec p) {
  constexpr float Width = 0.11f, Length = 1.4f;
  // The transpose undoes the hand's rotation only while its axes are orthonormal.
  const Vec in = glm::transpose(HandAxes()) * (p - Wrist);
  // Dividing by a longer length along y stretches the noise that way, about 13 times.
  return Noise(in / Vec(Width, Length, Width), 65);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("capsulae articulationum digitorum manus", 1080, [] {
    constexpr float Cell = 0.08f, Clear = 0.03f, Bridged = 0.45f;
    const Field& besideKnuckles = BeforeVessels("mm. interossei dorsales manus");
    std::vector<Field> all;
    for (int ray = 1; ray <= 5; ++ray) {
      const std::vector<const char*>& bones = Fingers()[size_t(ray - 1)].bones;
      for (size_t joint = 1; joint < bones.size(); ++joint) {
        const Field reach = ReachOf(ray, joint), around = reach.Grown(0.5f);
        // The margin of 0.5 keeps the cut through the bone outside the capsule's reach.
        const auto end = [&](size_t bone) { return FieldOf(bones[bone]).Keep(around).Cached(Cell); };
        const Field capsule = CapsuleBetween(end(joint - 1), end(joint), reach, Bridged);
        // Only the knuckles of rays 2 to 5 give way to the interossei, with a gap of 0.03; the
        // thumb's does not.
        all.push_back(joint == 1 && ray > 1 ? capsule.Carve(besideKnuckles.Keep(reach).Cached(Cell).Grown(Clear)) : capsule);
      }
    }
    return JoinAll(all);
  }).Painted(CapsulePainter(Fibres, AllReaches())).Detail(Fine).Sharp(30);
});

}  // namespace
}  // namespace sample
