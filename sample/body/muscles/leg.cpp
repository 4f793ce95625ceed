// Muscles of the hip, thigh, lower leg and foot.
#include "body/joints/Band.h"
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/FingerTendons.h"
#include "body/muscles/FlatEnd.h"
#include "body/muscles/Interossei.h"
#include "body/muscles/Mimic.h"
#include "body/muscles/Muscle.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

using namespace mark;

// Its first places lie close on the bones: the belly rises out of them as a wedge, without a step.
Flesh RisingFrom(const std::vector<const char*>& bones, Flesh flesh, size_t places) {
  constexpr float Shown = 0.95f;  // the share of its thickness that is above the bone
  // The reference reaches into the flesh itself, so the changes below show in what is returned.
  // Just the first strand is changed: call this before any Join, while the belly that shall rise
  // is in front. The flesh must have at least one strand, and that strand at least as many
  // stations as `places`.
  Strand& strand = *flesh.Strands().front();
  const Field bed = BonesInOne(bones);
  strand.beginsAsMeant = true;
  // The first station is put right on the bone, the next ones are lifted by 0.95 of their own
  // depth. The tibialis anterior gives three places with depths 0.08, 0.3 and 0.7: they come to
  // lie 0, 0.285 and 0.665 above the tibia, which makes the wedge. Stations after these stay where
  // the belly had them.
  for (size_t i = 0; i < places; ++i) strand.stations[i].at = Onto(bed, strand.stations[i].at, i == 0 ? 0 : Shown * strand.stations[i].depth);
  return flesh;
}

// One of its places lies deeper than the skin has it: there it comes out from under another muscle.
Flesh Emerging(Flesh flesh, size_t place, float by) {
  // Taken by reference, so that the station itself moves. As in RisingFrom it is a station of the
  // first strand, so the biceps femoris is passed through here before its short head is joined to
  // it. `place` counts from 0, and 1 is the knot after the origin.
  Vec& at = flesh.Strands().front()->stations[place].at;
  // The normal is taken at the old place and then scaled by `by`, so the station goes straight
  // down from the skin. The semitendinosus is sunk by 0.7 and the biceps femoris by 1.15 at their
  // second knots, where the buttock lies over them.
  at -= by * SkinNormal(at);
  return flesh;
}

// The buttock: thick flesh, level under the skin. Its lower border is round like that of a cushion; towards the tract it thins out, and ends below it.
Flesh Buttock() {
  // Thickness is the full one, at the thickest place; Level is how far the outer face stays below
  // the skin. Thinnest is a thickness too and not a share, so it is divided by Thickness before
  // use: 0.3 / 3.8 is about 0.08.
  constexpr float Thickness = 3.8f, Level = 0.42f, Thinnest = 0.3f;  // a finer rim would crumple
  constexpr float UpperBorder = 0.2f, LowerBorder = 0.48f;
  // The share of the full thickness at a place: `along` runs from the origin to the tract,
  // `across` from the upper row to the lowest. It serves twice, for sinking the rows below and as
  // the profile of the layer. Both must use the same function, or the outer face would no longer
  // lie level under the skin.
  const auto share = [](float along, float across) {
    // Where the greater bound of Smooth stands first, the value falls as its argument grows. So
    // the second factor is full up to 0.4 of the way and gone at 0.97, and from there to the end
    // only the floor in the next line gives the flesh a thickness.
    const float fibre = Smooth(-0.05f, 0.3f, along) * Smooth(0.97f, 0.4f, along);
    return std::max(fibre * Mix(UpperBorder, 1, Smooth(0, 0.4f, across)) * Mix(1, LowerBorder, Smooth(0.55f, 1, across)), Thinnest / Thickness);
  };
  // The last places lie below the tract.
  std::vector<std::vector<Vec>> rows{{{5.7f, 102.2f, -8.8f}, {9.6f, 99.6f, -9.4f}, {13.0f, 96.2f, -7.0f}, {15.6f, 92.6f, -4.4f}, {17.0f, 89.4f, -2.85f}},
                                     {{4.7f, 100.8f, -9.5f}, {8.8f, 97.4f, -10.2f}, {12.8f, 93.4f, -7.8f}, {15.6f, 89.8f, -4.6f}, {17.0f, 86.8f, -2.85f}},
                                     {{3.8f, 98.3f, -9.9f}, {7.9f, 94.6f, -10.9f}, {12.2f, 90.2f, -8.4f}, {15.6f, 86.8f, -4.8f}, {17.1f, 84.0f, -2.85f}},
                                     {{1.8f, 93.8f, -10.0f}, {6.4f, 90.0f, -11.0f}, {11.4f, 86.0f, -9.0f}, {15.5f, 83.4f, -4.9f}, {17.2f, 81.0f, -2.85f}},
                                     {{1.4f, 92.2f, -9.3f}, {5.8f, 87.6f, -10.2f}, {10.9f, 83.4f, -9.2f}, {15.5f, 80.4f, -4.9f}, {17.2f, 78.2f, -2.85f}},
                                     {{0.95f, 90.6f, -8.4f}, {5.2f, 85.6f, -9.0f}, {10.4f, 81.0f, -9.2f}, {15.3f, 77.6f, -4.9f}, {17.2f, 75.6f, -2.85f}}};
  // The inner loop begins at 1: the first place of each row is the origin on the bone and stays as
  // written, while the others are measured anew from the skin.
  for (size_t r = 0; r < rows.size(); ++r)
    for (size_t i = 1; i < rows[r].size(); ++i) {
      // Half the thickness that the layer will have at this place. With five places and six rows,
      // `along` goes in steps of 0.25 and `across` in steps of 0.2. The result lies between 0.15,
      // which is half of Thinnest, and 1.9.
      const float half = 0.5f * Thickness * share(float(i) / float(rows[r].size() - 1), float(r) / float(rows.size() - 1));
      // A place is the middle of the layer, so it goes down by Level and half the thickness: with
      // a half of 1.5 it lies 1.92 deep, and the outer face 0.42. The last place of a row takes a
      // fixed depth instead, 0.52 or in the lowest row 0.6, because it has to slip under the
      // tract.
      rows[r][i] = Below(rows[r][i], i + 1 < rows[r].size() ? Level + half : r + 1 < rows.size() ? 0.52f : 0.6f);
    }
  return Layer{std::move(rows), {.thickness = Thickness, .profile = share}};
}

// The names given here are keys by which other shapes find these muscles. Tract() asks for both
// greater gluteal muscles and the tensor, and its painter names two of them again, so a changed
// name has to be changed there as well.
void AddHip(ShapeList& list) {
  // The measure given to LongMusclePainter is positive where tendon shows and negative on flesh.
  // Here both conditions must hold, in front of z = -3.8 and above y = 76.8: at z = -3 and y = 80
  // the smaller of 0.8 and 6.4 is 0.8, so there is tendon. The factor 2 makes the lower border
  // sharper than the hind one.
  AddMuscle(list, "m. gluteus maximus", 800, [] {
    // It ends in the iliotibial tract, and the depth of its lower half on the bone.
    return Buttock().Join(Broad({{{12.4f, 85.6f, -6.6f}, {13.5f, 84.6f, -4.7f}, {14.1f, 83.8f, -3.0f}}, {{12.3f, 83.0f, -6.6f}, {13.3f, 81.9f, -4.6f}, {13.6f, 80.9f, -2.6f}}}, 1.3f), 0.6f);
  }).Painted(LongMusclePainter([](Vec p) { return std::min(p.z + 3.8f, 2 * (p.y - 76.8f)); }, 0, "aponeurosis")).Feathered({"m. vastus lateralis", "m. biceps femoris"}, 1.2f);
  // Rows go from the front border to the hind one, and each has four places from the hip bone down
  // to the femur. The first places are spread wide, the last ones lie within about two centimetres
  // of each other, and so the flesh draws together into a fan. New rows must keep this order.
  AddMuscle(list, "m. gluteus medius", 595, [] {
    // Its hind border runs along the piriformis.
    return Broad({{{13.4f, 102.3f, 4.0f}, {14.6f, 97.6f, 2.4f}, {15.7f, 93.2f, 0.3f}, {15.9f, 89.8f, -0.95f}},
                  {{14.2f, 105.4f, -0.6f}, {14.9f, 98.4f, -1.4f}, {15.8f, 93.6f, -1.1f}, {15.9f, 90.4f, -1.35f}},
                  {{10.6f, 105.0f, -6.4f}, {13.1f, 98.8f, -4.7f}, {15.5f, 94.0f, -2.5f}, {15.9f, 90.9f, -1.8f}},
                  {{6.7f, 101.6f, -8.8f}, {10.8f, 97.6f, -6.6f}, {14.9f, 93.9f, -3.4f}, {15.8f, 91.2f, -2.1f}},
                  {{6.5f, 97.9f, -7.6f}, {9.7f, 95.6f, -6.4f}, {13.8f, 93.6f, -3.9f}, {15.7f, 91.7f, -2.4f}}}, 2.9f);
  }, 0, 0.2f);
  // The rows all end close to one place, at x = 14.9 and a height between 89.8 and 91. The cord
  // joined to them runs to the same place, and the painter turns to tendon below 93.4, close to
  // where the cord begins.
  AddMuscle(list, "m. gluteus minimus", 385, [] {
    // A fan over the joint, from the front spine back to the greater sciatic notch.
    return Broad({{{12.6f, 99.4f, 3.2f}, {13.3f, 95.8f, 2.2f}, {14.9f, 91.0f, 0.5f}},
                  {{11.9f, 101.2f, -0.4f}, {13.2f, 96.6f, 0.2f}, {14.9f, 90.7f, 0.6f}},
                  {{10.2f, 100.9f, -3.3f}, {12.7f, 96.6f, -1.5f}, {14.9f, 90.4f, 0.65f}},
                  {{8.8f, 99.4f, -4.9f}, {12.2f, 96.1f, -2.7f}, {14.9f, 90.1f, 0.65f}},
                  {{7.9f, 97.0f, -5.3f}, {11.7f, 95.2f, -3.0f}, {14.9f, 89.8f, 0.7f}}}, 2.5f)
        .Join(Cord({{14.0f, 93.6f, 0.7f}, {14.6f, 91.8f, 0.8f}, {14.9f, 89.9f, 0.75f}}, 0.32f, 0.36f), 0.2f);  // its tendon stays whole between its neighbours
  }).Painted(LongMusclePainter([](Vec p) { return 93.4f - p.y; }, 0));
  // Towards its end the belly loses depth faster than breadth: from 1.7 by 1.0 to 1.1 by 0.4 and
  // then 0.8 by 0.14. So it goes flat into the tract, and the feathering has no step to hide.
  AddMuscle(list, "m. tensor fasciae latae", 350, [] { return Belly({{{13.0f, 99.6f, 4.6f}, 0.7f}, {{14.6f, 95.0f, 4.6f}, 1.6f, 1.1f}, {{16.0f, 88.0f, 3.2f}, 1.7f, 1.0f}, {{16.8f, 82.8f, 2.1f}, 1.1f, 0.4f}, {{17.0f, 80.2f, 1.7f}, 0.8f, 0.14f}}); }, 0.05f, 0.12f).Feathered({"m. vastus lateralis", "tractus iliotibialis"}, 0.8f);
  AddMuscle(list, "m. piriformis", 280, [] { return Belly({{{1.9f, 95.6f, -7.2f}, 1.1f}, {{6.6f, 94.6f, -6.4f}, 1.3f, 0.9f}, {{11.0f, 93.3f, -4.2f}, 0.8f}, {{14.0f, 92.7f, -2.3f}, 0.35f}}, Lie::Deep); }, 0.02f, 0.25f);
  // Three parts made to overlap. The four rows of the fan end near x = 5.4 and z = -4.5, and the
  // strand has its second knot just there, with its first one further in, so the join lies within
  // flesh. From that turn the strand runs outwards, and beyond x = 8 it is painted as tendon.
  AddMuscle(list, "m. obturatorius internus", 315, [] {
    // A fan from the wall of the pelvis below its brim and from the whole frame of the obturator foramen, and out below the ischial spine as a strand.
    return Broad({{{5.8f, 93.9f, 0.9f}, {5.3f, 93.3f, -1.2f}, {5.05f, 91.9f, -3.2f}, {5.4f, 89.9f, -4.5f}}, {{5.6f, 91.9f, 2.0f}, {5.0f, 91.5f, -0.6f}, {4.9f, 90.4f, -2.8f}, {5.4f, 89.4f, -4.5f}}, {{3.75f, 89.0f, 3.2f}, {4.9f, 89.2f, 0.8f}, {5.0f, 89.2f, -2.4f}, {5.4f, 88.9f, -4.6f}}, {{3.1f, 86.4f, 2.4f}, {4.2f, 86.9f, 0.4f}, {4.6f, 87.7f, -2.5f}, {5.4f, 88.4f, -4.5f}}}, 0.9f)
        // It fills the foramen up to the membrane.
        .Join(Broad({{{5.2f, 90.8f, 2.7f}, {6.1f, 90.9f, 1.3f}, {5.5f, 90.5f, -1.0f}}, {{3.6f, 90.0f, 3.7f}, {5.2f, 89.9f, 1.4f}, {5.4f, 89.7f, -1.4f}}, {{4.3f, 88.8f, 2.6f}, {5.8f, 88.8f, 0.2f}, {5.2f, 88.9f, -1.8f}}, {{3.8f, 87.2f, 2.2f}, {5.2f, 87.0f, -0.3f}, {4.9f, 87.9f, -2.0f}}}, 1.3f), 0.4f)
        .Join(Belly({{{5.1f, 89.0f, -3.2f}, 0.7f, 0.4f}, {{5.5f, 88.9f, -4.7f}, 0.65f, 0.45f}, {{7.0f, 89.3f, -5.3f}, 0.6f, 0.4f}, {{10.4f, 90.8f, -4.4f}, 0.45f, 0.3f}, {{13.9f, 91.9f, -2.5f}, 0.35f, 0.2f}}, Lie::Deep, 0), 0.4f);
  }).Painted(LongMusclePainter([](Vec p) { return p.x - 8; }));
  // On both sides of its tendon.
  AddMuscle(list, "m. gemellus superior", 105, [] { return Belly({{{5.4f, 90.4f, -5.0f}, 0.45f, 0.25f}, {{7.4f, 90.75f, -5.5f}, 0.7f, 0.5f}, {{9.8f, 91.65f, -4.7f}, 0.6f, 0.45f}, {{13.0f, 91.95f, -2.85f}, 0.22f, 0.15f}}, Lie::Deep); }, 0.06f, 0.2f);
  // Both gemelli end at x = 13 with the obturator's tendon between them. On the straight line
  // between its last two knots that tendon is at a height of about 91.6 there; this muscle ends at
  // 91.4 and the upper one at 91.95. Move one of the three and the others must follow.
  AddMuscle(list, "m. gemellus inferior", 105, [] { return Belly({{{6.6f, 88.2f, -4.3f}, 0.5f, 0.3f}, {{8.4f, 88.75f, -5.0f}, 0.7f, 0.5f}, {{10.5f, 89.85f, -4.4f}, 0.6f, 0.45f}, {{13.0f, 91.4f, -2.9f}, 0.22f, 0.15f}}, Lie::Deep); }, 0.06f, 0.2f);
  // The fan's rows end near x = 9, where the strand already has its second knot, so the strand
  // grows out of the fan without a neck. It is tendon beyond x = 11, further out than in the inner
  // obturator, as its flesh reaches further.
  AddMuscle(list, "m. obturatorius externus", 280, [] {
    // A fan on the whole membrane but for the canal's corner, and a strand below the joint and behind the neck of the femur.
    return Broad({{{4.2f, 89.5f, 3.5f}, {6.6f, 89.1f, 1.9f}, {9.0f, 88.3f, -0.6f}}, {{3.4f, 88.3f, 3.7f}, {6.5f, 87.7f, 1.8f}, {9.0f, 87.7f, -0.7f}}, {{3.9f, 86.6f, 2.9f}, {6.7f, 86.5f, 1.3f}, {8.9f, 87.1f, -0.8f}}, {{5.2f, 85.8f, 1.7f}, {7.4f, 86.0f, 0.6f}, {8.9f, 86.6f, -0.9f}}}, 1.4f)
        .Join(Belly({{{7.6f, 87.5f, 0.6f}, 1.1f, 0.7f}, {{9.2f, 88.0f, -1.0f}, 1.1f, 0.8f}, {{11.0f, 89.3f, -2.8f}, 0.7f}, {{13.5f, 91.2f, -2.9f}, 0.3f}}, Lie::Deep, 0), 0.5f);
  }).Painted(LongMusclePainter([](Vec p) { return p.x - 11; }));
  AddMuscle(list, "m. quadratus femoris", 210, [] {
    return Broad({{{7.9f, 87.9f, -2.1f}, {10.7f, 88.9f, -3.9f}, {13.7f, 89.5f, -3.6f}}, {{7.6f, 86.8f, -2.1f}, {10.5f, 87.5f, -4.0f}, {13.5f, 88.4f, -3.6f}}, {{7.3f, 85.8f, -2.1f}, {10.3f, 86.2f, -3.9f}, {13.3f, 87.3f, -3.5f}}}, 1.2f);
  }, 0.05f, 0.1f);
  AddMuscle(list, "m. psoas major", 560, [] {
    // The knots turn over the front of the hip: z rises from -3.9 to 4.8 at a height of 94.6 and
    // falls back to -1.4 at the end. The iliacus follows the last part of this path with its own
    // strand, so the two should be moved together.
    return Belly({{{2.5f, 118.0f, -3.9f}, 0.8f}, {{3.7f, 111.0f, -2.6f}, 1.55f, 1.4f}, {{4.7f, 104.6f, -1.0f}, 1.85f, 1.55f}, {{6.45f, 98.8f, 2.6f}, 1.65f, 1.45f}, {{8.35f, 94.6f, 4.8f}, 1.1f, 1.0f}, {{9.4f, 91.2f, 4.7f}, 1.0f, 0.85f}, {{10.3f, 88.4f, 2.9f}, 0.8f, 0.55f}, {{10.9f, 86.6f, 0.4f}, 0.6f, 0.45f}, {{11.4f, 86.0f, -1.4f}, 0.45f}}, Lie::Deep);
  }, 0.02f, 0.15f);
  // The strand starts inside the fan, at a height of 98.2, and passes at 95.4 through the place
  // where the rows of the fan end. This overlap lets the two blend into one muscle. Below a height
  // of 88 the painter shows tendon.
  AddMuscle(list, "m. iliacus", 525, [] {
    // A fan in the pelvis; between the psoas and the lower front spine it leaves it as a strand, over the hip along the psoas.
    return Broad({{{6.0f, 101.4f, -5.4f}, {7.0f, 98.2f, -1.8f}, {8.7f, 95.0f, 3.8f}},
                  {{8.6f, 103.7f, -4.2f}, {8.7f, 99.0f, -0.2f}, {9.1f, 95.2f, 4.2f}},
                  {{11.2f, 104.3f, -1.6f}, {10.1f, 99.5f, 1.4f}, {9.5f, 95.4f, 4.6f}},
                  {{12.6f, 102.9f, 1.4f}, {10.9f, 98.9f, 3.0f}, {9.9f, 95.6f, 4.9f}},
                  {{12.0f, 100.0f, 4.2f}, {10.9f, 97.6f, 4.6f}, {10.2f, 95.8f, 5.2f}}}, 1.5f)
        .Join(Belly({{{9.2f, 98.2f, 2.2f}, 0.8f, 0.6f}, {{9.5f, 95.4f, 4.6f}, 1.0f, 0.75f}, {{10.1f, 91.4f, 4.4f}, 1.0f, 0.75f}, {{10.65f, 88.6f, 2.5f}, 1.05f, 0.85f}, {{11.3f, 86.6f, -0.1f}, 0.8f}, {{11.7f, 85.4f, -1.0f}, 0.4f}}, Lie::Deep, 0), 0.6f);
  }).Painted(LongMusclePainter([](Vec p) { return 88 - p.y; }));
}

// Below the knee three flat tendons fan onto the inner side of the tibia, over the ligament there; the sartorius over the others.
const Field& InnerTibia() {
  // Built at the first call and kept to the end of the program, so the reference may be held. The
  // ends that follow do the same: nothing is made before somebody asks for it, and each is made
  // once, though the shape and its painter both use it.
  static const Field bed = BonesInOne({"tibia", "ligamentum collaterale tibiale"});
  return bed;
}
const Field& EndOfGracilis() {
  // Each pair is a place on the tendon's middle line and a vector for its breadth. The vectors
  // grow from a length of 0.2 to about 0.5 and turn from the z axis to the y axis: the tendon
  // comes down narrow, and meets the bone with its breadth upright.
  static const Field end = FlatEnd(InnerTibia(), Spreading({{ByKnee(-3.75f, -0.5f, -3.5f), {0, 0, 0.2f}}, {ByKnee(-3.95f, -2.0f, -3.1f), {0, 0.12f, 0.33f}}, {ByKnee(-3.5f, -4.5f, -1.3f), {0, 0.3f, 0.34f}}, {ByKnee(-2.5f, -6.1f, 0.3f), {0.05f, 0.42f, 0.27f}}, {ByKnee(-1.45f, -6.9f, 1.3f), {0, 0.5f, 0.1f}}}), {.thickness = 0.28f, .thinning = 1.6f, .onBed = 3});
  return end;
}
const Field& EndOfSemitendinosus() {
  // It lies below the gracilis all the way. The last places are at -8.4 and -6.9, a step of 1.5,
  // while the vectors there are about 0.6 and 0.5 long, so the two tendons reach the tibia one
  // under the other and do not run together.
  static const Field end = FlatEnd(InnerTibia(), Spreading({{ByKnee(-3.5f, -1.5f, -4.2f), {0, 0.02f, 0.2f}}, {ByKnee(-3.68f, -3.1f, -3.7f), {0, 0.12f, 0.33f}}, {ByKnee(-3.5f, -5.7f, -2.1f), {0, 0.3f, 0.34f}}, {ByKnee(-2.6f, -7.5f, -0.4f), {0.05f, 0.45f, 0.28f}}, {ByKnee(-1.6f, -8.4f, 0.65f), {0, 0.6f, 0.1f}}}), {.thickness = 0.28f, .thinning = 1.6f, .onBed = 3});
  return end;
}
const Field& EndOfSartorius() {
  // The bed includes the two other tendons, which puts this one on top of them. Asking for them
  // here also makes sure that they are built first. Neither of them may ask for this one in turn:
  // to enter a static's initialisation again while it is running is undefined.
  static const Field end = FlatEnd(JoinAll({InnerTibia(), EndOfGracilis(), EndOfSemitendinosus()}, 0.3f), Spreading({{ByKnee(-4.15f, -0.1f, -2.15f), {0, 0.05f, 0.5f}}, {ByKnee(-4.1f, -1.5f, -1.9f), {0, 0.2f, 0.65f}}, {ByKnee(-3.5f, -3.5f, -0.4f), {0.1f, 0.5f, 0.55f}}, {ByKnee(-2.2f, -5.0f, 1.0f), {0.1f, 0.7f, 0.45f}}, {ByKnee(-0.8f, -5.9f, 1.9f), {0, 0.9f, 0.1f}}}), {.thickness = 0.26f, .thinning = 1.8f, .onBed = 3});
  return end;
}

// What the tendons around the kneecap are drawn tight over: the bones, and the soft cushions above the kneecap, beside it and below it.
const Field& FrontOfKnee() {
  // Kept to a ball around the knee, so places must stay within 9 of its middle to find bone. The
  // highest one used, at the outer side with the offsets 4.2, 9.4 and 1.6, is about 8.95 away and
  // just inside: a longer tendon needs a larger ball.
  static const Field bones = BonesInOne({"femur", "tibia", "patella"}).Keep(Ball(ByKnee(0, 1.5f, 1.5f), 9));
  // The wide blend of 0.9 fills the hollows between bones and cushions, so that what is laid on
  // this bed is drawn over them smoothly. The bellies and the flat ends of the front of the knee
  // all rest on this same bed, and a change here moves them together.
  static const Field bed = JoinAll({bones, Ellipsoid(ByKnee(0.3f, 6.8f, 1.6f), {3.9f, 5.2f, 3.2f}), Ellipsoid(ByKnee(0.2f, 3.2f, 2.2f), {3.6f, 3.0f, 2.1f}), Ellipsoid(ByKnee(0.05f, 0.4f, 0.2f), {3.7f, 1.7f, 3.1f}), Ellipsoid(ByKnee(0.2f, 0.2f, 1.1f), {3.3f, 3.0f, 2.4f})}, 0.9f).Cached(0.2f);
  return bed;
}
// Takes offsets from the knee and brings the place onto the bed. A lift above 0 stays over it, one
// below 0 goes into it. The bellies use this at their ends: the rectus goes from 0.1 to -0.15, and
// so sinks away under the flat tendon that is spread over it.
Vec OnKnee(float x, float y, float z, float lift = 0) { return Onto(FrontOfKnee(), ByKnee(x, y, z), lift); }
// From the border beside the kneecap to that at the side of the joint.
struct Span {
  // One span for each height. They are to be given from the top down, because a row takes one
  // point from each span in turn and so becomes a line running down the knee.
  Vec front, aside;
};
std::vector<std::vector<Vec>> Between(const std::vector<Span>& spans) {
  constexpr int Rows = 7;
  std::vector<std::vector<Vec>> rows(Rows);
  for (int r = 0; r < Rows; ++r) {
    // Runs from 0 at the kneecap's border to 1 at the side of the joint. The division is by one
    // less than the number of rows, so that the first and last rows lie exactly on the points
    // given.
    const float t = float(r) / (Rows - 1);
    // The straight line between both borders would cut through the round front of the knee, so it
    // is bowed forwards, by nothing at its ends and by 0.375 in the middle. For the second span of
    // the vastus medialis the middle is at z = 2.9, and becomes 3.275. The points still have to be
    // laid on the bed by the caller.
    for (const Span& span : spans) rows[size_t(r)].push_back(glm::mix(span.front, span.aside, t) + Vec(0, 0, 1.5f * t * (1 - t)));
  }
  return rows;
}
// Both vasti go on as the fascia beside the kneecap and its ligament, down to the tibia.
const Field& EndOfVastusMedialis() {
  // Six spans make rows of six places, from beside the kneecap's upper border to the tibia. The
  // inner side has negative x, so the lateral one is much like a mirror image, but its outer
  // border begins higher, at 9.4 instead of 6.6.
  static const Field end = SpreadOver(FrontOfKnee(), Between({{ByKnee(-1.6f, 6.7f, 4.4f), ByKnee(-3.6f, 6.6f, 2.8f)},
                                                              {ByKnee(-1.75f, 4.6f, 4.6f), ByKnee(-4.2f, 4.4f, 1.2f)},
                                                              {ByKnee(-1.4f, 2.4f, 4.5f), ByKnee(-4.4f, 2.2f, 0.5f)},
                                                              {ByKnee(-0.6f, 0.3f, 4.0f), ByKnee(-4.4f, 0.2f, 0.7f)},
                                                              {ByKnee(-0.6f, -1.5f, 3.4f), ByKnee(-4.1f, -1.4f, 0.9f)},
                                                              {ByKnee(-0.8f, -3.4f, 2.6f), ByKnee(-3.4f, -2.8f, 1.2f)}}), 0.12f, 1.6f, 0);
  return end;
}
const Field& EndOfVastusLateralis() {
  static const Field end = SpreadOver(FrontOfKnee(), Between({{ByKnee(2.1f, 7.0f, 4.4f), ByKnee(4.2f, 9.4f, 1.6f)},
                                                              {ByKnee(2.1f, 4.8f, 4.7f), ByKnee(4.2f, 5.8f, 1.2f)},
                                                              {ByKnee(1.8f, 2.4f, 4.6f), ByKnee(4.2f, 2.2f, 1.0f)},
                                                              {ByKnee(1.3f, 0.3f, 3.9f), ByKnee(4.2f, 0.2f, 1.0f)},
                                                              {ByKnee(1.3f, -1.4f, 3.3f), ByKnee(4.0f, -1.2f, 1.4f)},
                                                              {ByKnee(1.4f, -3.0f, 2.7f), ByKnee(3.5f, -2.4f, 1.8f)}}), 0.12f, 1.6f);
  return end;
}
// The common tendon wraps the upper half of the kneecap; below, its ligament goes on.
const Field& EndOfRectusFemoris() {
  // Spread over both vasti, it covers their borders beside the kneecap. As with the sartorius,
  // building it builds those first, and they may not depend on it. The breadth swells from 1.15 to
  // 2.0 at the kneecap's upper part and goes back to 1.15 at the lower end.
  static const Field end = SpreadOver(JoinAll({FrontOfKnee(), EndOfVastusMedialis(), EndOfVastusLateralis()}, 0.25f), Spreading({{ByKnee(0.4f, 8.6f, 5.2f), {1.15f, 0, 0}}, {ByKnee(0.37f, 7.2f, 5.2f), {1.45f, 0, 0}}, {ByKnee(0.35f, 5.9f, 5.2f), {1.75f, 0, 0}}, {ByKnee(0.3f, 4.6f, 5.3f), {2.0f, 0.05f, 0}}, {ByKnee(0.3f, 3.5f, 5.4f), {1.85f, 0.15f, 0}}, {ByKnee(0.3f, 2.4f, 5.4f), {1.15f, 0.1f, 0}}}), 0.16f, 2.4f, 0.06f);
  return end;
}

// From the trochanter and the rough line its fibres run down and forwards, the hindmost the steepest.
Field FibresOfVastusLateralis() {
  // This sheet is not the shape of the muscle: it gives WithFibres the direction of the fibres at
  // a place, and so needs no thickness of its own. The rows go from the front to the back, with as
  // many places in each.
  return Sheet({{{14.4f, 92.0f, 2.0f}, {15.2f, 82.0f, 4.6f}, {14.6f, 72.0f, 6.0f}, {13.2f, 62.0f, 6.0f}, ByKnee(2.7f, 7.6f, 5.2f)},
                {{15.6f, 91.0f, 0.0f}, {17.0f, 81.0f, 2.4f}, {16.8f, 71.0f, 4.2f}, {15.0f, 61.0f, 4.9f}, ByKnee(3.2f, 7.2f, 4.7f)},
                {{16.0f, 88.0f, -1.8f}, {17.8f, 78.0f, 0.4f}, {17.6f, 68.0f, 2.3f}, {15.6f, 59.0f, 3.7f}, ByKnee(3.6f, 6.8f, 4.2f)},
                {{15.4f, 82.0f, -3.2f}, {17.4f, 73.0f, -1.4f}, {17.2f, 64.0f, 0.6f}, {15.4f, 57.0f, 2.6f}, ByKnee(4.0f, 6.2f, 3.6f)},
                {{14.4f, 74.0f, -3.6f}, {16.2f, 67.0f, -2.4f}, {16.0f, 60.5f, -0.6f}, {14.6f, 55.4f, 1.6f}, ByKnee(4.3f, 5.4f, 3.0f)}}, {});
}

// Its tendon has its own, and so has the side that looks at the femur.
Painter PainterOfVastusLateralis() {
  // Tendon lies within 5 of the kneecap or lower than 6 above the knee; the greater of the two
  // measures decides. A place 4 from the kneecap and 7 above the knee gives 1 and -1, so it is
  // tendon.
  const Painter plain = LongMusclePainter([](Vec p) { return std::max(5.0f - glm::distance(p, Patella), Knee.y + 6.0f - p.y); }, 0);
  return [plain, flesh = WithFibres(FibresOfVastusLateralis, plain)](Vec p, Vec normal, const FieldNode& body) {
    // The share of the muscle's own fibres, a product of two conditions: high enough above the
    // knee, from 5 to 8, and a surface that looks outwards or forwards. A normal that points
    // straight inwards gives -1 in the second one, and the plain painter is used at any height.
    const float above = Smooth(Knee.y + 5, Knee.y + 8, p.y) * Smooth(-0.35f, 0.15f, normal.x + 0.4f * normal.z);
    if (above <= 0) return plain(p, normal, body);
    // Both painters are run just in the zone between them. At a share of 0 or 1 one of them is
    // enough, and the result is the same as the mix would give, without a seam.
    const Paint own = flesh(p, normal, body);
    if (above >= 1) return own;
    const Paint tendon = plain(p, normal, body);
    return Paint{glm::mix(tendon.colour, own.colour, above), Mix(tendon.height, own.height, above)};
  };
}

// The strong strip in the thigh's fascia: thin, and lost to both sides on the muscle that it wraps, and on the gluteus medius above. Where two muscles run into its borders, these are seen.
float TractFades(const Grain& grain) {
  // `inwards` is the distance to the nearer border. The strip in which the tract fades is 0.5
  // broad in the upper part and 1.7 from 0.42 of its length on, and it narrows to nothing at the
  // lower end, where the tendon stays whole up to its borders.
  const float inwards = std::min(grain.across, grain.breadth - grain.across), widest = Mix(0.5f, 1.7f, Smooth(0.3f, 0.42f, grain.along)) * Smooth(1, 0.86f, grain.along);
  // A result of 1 means that the muscle below is seen, 0 that the tract is. In the middle of its
  // length, 0.6 of the way down, a place on the border gives 1 and one that is 1.7 or more inside
  // gives 0. The first term lets the whole breadth fade at the top.
  return std::max(Smooth(0.18f, 0.02f, grain.along), Smooth(widest, 0, inwards));
}

// A place of the tract beside the joint: -1 on its hind border, 1 on its front one.
Vec OverJoint(float forwards, float up) { return ByKnee(4.1f - 0.25f * forwards, up, 0.75f + (1.05f + 0.02f * up) * forwards); }

// The tract is found and not drawn: from outside the thigh a ray goes in for each place until it
// meets the muscles. The distances of a row are then drawn tight like a band, evened, and turned
// back into places, which a thin sheet joins. Rows run from the front border to the hind one,
// places from the iliac crest to the tibia.
Field Tract() {
  constexpr int Rows = 9, Places = 40;
  // Lift is the gap between the bed and the sheet's inner face. Sunk is how far the borders are
  // pressed back in, at the front by the share AtFront. Free is the height below which the hind
  // border no longer clings. Deepest ends a ray that meets nothing, and Under limits how far the
  // tract may sink below its highest level.
  constexpr float Thickness = 0.2f, Thinnest = 0.65f, Lift = 0.07f, Sunk = 0.15f, AtFront = 0.7f, Free = 60, Border = 0.2f, End = 0.05f, Deepest = 9, Under = 1.2f;
  // Rounds and not places. The inner part of the band is tightened in all 40, the borders mostly
  // in the first 8, so they follow the muscle more closely than the middle does. Each round
  // carries a pull one place up against the order of the loop, so long hollows need many.
  constexpr int Tightened = 40, AtBorder = 8, Evened = 4;
  // Height, and there the middle and half the breadth from behind to the front.
  static const std::vector<Vec> course{{IliacCrest.y - 1.2f, -0.2f, 1.7f}, {99, -0.6f, 2.3f}, {94, -1.2f, 2.3f}, {86, -1.0f, 2.35f}, {76, -0.2f, 2.4f}, {66, 0.1f, 2.3f}, {58, 0.4f, 1.8f}, {Knee.y + 3.4f, 0.95f, 1.35f}, {Knee.y, 1.1f, 1.15f}, {Knee.y - 3.6f, 1.4f, 0.8f}};
  static const float Tibial = Knee.y - 2.2f;  // from there on it lies on the bone
  // The bed is made of the finished muscles, so a change to any of them moves the tract as well.
  // The tibia is kept by itself too, because the lowest places are laid on it alone.
  const Field tibia = BonesInOne({"tibia"}), bed = JoinAll({FieldOf("m. vastus lateralis"), FieldOf("m. gluteus maximus"), FieldOf("m. gluteus medius"), FieldOf("m. tensor fasciae latae"), BonesInOne({"femur", "os coxae"}), tibia}, 0.6f);
  // From 0.65 at the rim to 1 inside: the sheet is 0.13 thick at its borders and 0.2 in the
  // middle. At the sides the rim takes a fifth of the breadth, at both ends a twentieth of the
  // length.
  const auto share = [](float along, float across) { return Mix(Thinnest, 1, Smooth(0, Border, std::min(across, 1 - across)) * Smooth(0, End, std::min(along, 1 - along))); };
  std::vector<std::vector<Vec>> rows;
  for (int r = 0; r < Rows; ++r) {
    const float across = float(r) / (Rows - 1);
    std::vector<Vec> from, inside;
    std::vector<float> away, least;
    for (int i = 0; i < Places; ++i) {
      // Not a place, although it is a Vec: as in `course`, x is the height, y the middle from
      // behind to the front, and z half the breadth.
      const Vec at = CurveAt(course, float(i) / (Places - 1));
      // From the front border through the middle to the hind one. At a height of 86, with -1.0 and
      // 2.35, the rows with `across` at 0, 0.5 and 1 get 1.35, -1.0 and -3.35.
      const float z = at.y + at.z * (1 - 2 * across);
      // The ray starts at x = 20, outside the thigh, and aims at x = 9. The factors 1.4 and 0.6
      // let the rays draw together inwards, so that they meet the round thigh more squarely than
      // parallel ones; halfway, at x = 14.5, each passes through z itself.
      from.push_back({20, at.x, z * 1.4f}), inside.push_back(glm::normalize(Vec(9, at.x, z * 0.6f) - from.back()));
      // A reference into the vector, so the steps below write the distance in place. It holds
      // until the next element is added, which happens in the next turn of the loop.
      float& far = away.emplace_back(0);
      // The ray feels its way by the distance to the bed. It ends when it touches, when it has
      // gone 9 deep, or after 60 steps, so that a ray which grazes the bed or misses it ends as
      // well.
      for (int k = 0; k < 60 && far < Deepest; ++k) {
        const float room = bed(from.back() + inside.back() * far);
        if (room < 0.01f) break;
        // A full step could go through the surface, as a field blended from several shapes need
        // not give the true distance. So 0.7 of it is taken: with room of 2 the ray goes on by
        // 1.4.
        far += 0.7f * room;
      }
      // Over the knee the skin is thin.
      float& skin = least.emplace_back(far);
      while (skin > 0 && Outline()(from.back() + inside.back() * skin) < -Mix(0.25f, 1.3f, Smooth(57, 50.5f, at.x))) skin -= 0.05f;
      // `skin` has been drawn back from the bed until it is no deeper under the outline than
      // wanted there, and the tract may lie 1.2 below that at most. With the bed at 6.0 and the
      // skin's limit at 4.0, the distance becomes 5.2, so the tract bridges a deep furrow and does
      // not follow it.
      far = std::min(far, skin + Under);
    }
    // A copy before tightening, as the evening below needs the limit that the bed sets. Tightening
    // can shorten a distance but not lengthen it: 4, 6, 4 becomes 4, 4, 4, which lifts the band
    // out of the hollow. The first and last places keep theirs and hold the band.
    const std::vector<float> bare = away;
    // Drawn tight over what is hollow. Its borders cling to the muscle; only that behind is free over the knee.
    for (int round = 0; round < Tightened; ++round)
      for (size_t i = 1; i + 1 < away.size(); ++i)
        if (round < AtBorder || (r > 0 && (r + 1 < Rows || from[i].y < Free))) away[i] = std::min(away[i], 0.5f * (away[i - 1] + away[i + 1]));
    // Takes away the corners that the tightening leaves. Unlike there, each round reads from a
    // copy, so the result does not depend on the direction of the loop. Between neighbours at 5 a
    // distance of 4 would become 4.5; if the bed is at 4.2 it stays at 4.2, and the band does not
    // cut into the muscle.
    for (int round = 0; round < Evened; ++round) {
      const std::vector<float> before = away;
      for (size_t i = 1; i + 1 < away.size(); ++i) away[i] = std::min(bare[i], 0.25f * (before[i - 1] + 2 * before[i] + before[i + 1]));
    }
    std::vector<Vec>& row = rows.emplace_back();
    for (size_t i = 0; i < away.size(); ++i) {
      // `middle` is the way from the bed up to the sheet's middle: 0.07 and half of 0.2 make 0.17
      // inside. At the front border, away from the ends, it is 0.135, and the rim takes back
      // 0.105, so the edge is all but buried. At the hind border the rim is full above a height of
      // 68 and gone below 60.
      const float middle = Lift + 0.5f * Thickness * share(float(i) / (Places - 1), across), rim = Sunk * Smooth(Border, 0, std::min(across, 1 - across)) * (across < 0.5f ? AtFront : Smooth(Free, Free + 8, from[i].y));
      // Distances count inwards, so subtracting lifts the sheet and the rim lets it down. The
      // greater of both distances is taken because tightening may have drawn the band further out
      // than the skin allows.
      const Vec at = from[i] + inside[i] * (std::max(away[i], least[i]) - middle + rim);
      // The first place does not come from a ray but is fixed on the hip bone below the crest.
      // Near the lower end the places pass over to the tibia, between 1.2 and 2.7 below the knee.
      // Lift is left out there, so the sheet lies on the bone without a gap.
      row.push_back(i == 0 ? Onto(FieldOf("os coxae"), IliacCrest + Vec(0.8f, -1.5f, 0.8f + 2.0f * (1 - 2 * across)), 0.1f) : glm::mix(at, Onto(tibia, at, middle - Lift), Smooth(Tibial + 1, Tibial - 0.5f, at.y)));
    }
  }
  // Thickness and `share` must be those used for `middle` above, or the inner face would leave the
  // bed or cut into it.
  return Sheet(rows, {.thickness = Thickness, .profile = share});
}

void AddThigh(ShapeList& list) {
  const auto tibia = [] { return BonesInOne({"tibia"}); };
  // The place where the tendons of sartorius, gracilis and semitendinosus fan out. All three get
  // finer triangles there; the furthest of their last places, that of the semitendinosus, is about
  // 3.6 from the middle of the ball and so well inside the radius of 5.
  const auto fan = [] { return Ball(ByKnee(-2.6f, -5.2f, -0.6f), 5.0f); };
  // `tendon` is the height above the knee where the flesh ends: 2.5 for the sartorius, 8 for the
  // gracilis, 10 for the semitendinosus. `end` is handed on as a function and not called here, so
  // the flat end is still not built while the list is being filled.
  const auto painted = [](float tendon, const Field& (*end)()) { return EndingOnBone(LongMusclePainter([=](Vec p) { return Knee.y + tendon - p.y; }), end, 1.7f); };
  AddWithFlatEnd(list, "m. sartorius", 690, [] {
    // The last knots get thinner, from 0.35 to 0.1, and go down to -0.8, while the flat end
    // already begins at -0.1. The two overlap, so the belly passes into the tendon without a step.
    // The other muscles with a flat end are built in the same way.
    return Belly({{{12.3f, 98.7f, 5.5f}, 0.5f, 0.35f}, {{10.8f, 91.0f, 8.0f}, 1.2f, 0.5f}, {{8.0f, 82.0f, 8.2f}, 1.3f, 0.5f}, {{4.6f, 72.5f, 6.0f}, 1.35f, 0.55f}, {{3.2f, 62.0f, 0.4f}, 1.3f, 0.5f}, {ByKnee(-4.2f, 7.5f, -1.9f), 0.95f, 0.35f}, {ByKnee(-4.2f, 4.4f, -2.2f), 0.8f, 0.26f}, {ByKnee(-4.2f, 2.0f, -2.4f), 0.7f, 0.18f}, {ByKnee(-4.15f, -0.8f, -2.05f), 0.6f, 0.1f}});
  }, EndOfSartorius, 0.15f).Painted(painted(2.5f, EndOfSartorius)).Finer(fan, 0.3f).Rooted(tibia, 0);
  const auto kneecap = [] { return BonesInOne({"patella", "tibia"}); };
  AddWithFlatEnd(list, "m. rectus femoris", 720, [] {
    // The belly goes from a depth of 1.6 to 0.16 while its breadth stays at 1.4, and its last knot
    // lies 6.2 above the knee. The common tendon starts at 8.6, so they share more than two
    // centimetres.
    return Belly({{{10.6f, 95.3f, 4.8f}, 0.5f}, {{11.3f, 89.0f, 6.6f}, 1.7f, 1.1f}, {{11.4f, 79.5f, 7.6f}, 2.6f, 1.6f}, {{10.7f, 68.5f, 7.3f}, 2.3f, 1.5f}, {{9.6f, 60.0f, 6.0f}, 1.35f, 0.65f}, {OnKnee(0.45f, 9.0f, 5.4f, 0.1f), 1.35f, 0.26f}, {OnKnee(0.4f, 6.2f, 5.5f, -0.15f), 1.4f, 0.16f}});
  }, EndOfRectusFemoris, 0.35f).Painted(EndingOnBone(LongMusclePainter([](Vec p) { return Knee.y + 15.5f - p.y; }, 0), EndOfRectusFemoris, 2.2f)).Rooted(kneecap, 0);
  AddWithFlatEnd(list, "m. vastus lateralis", 850, [] {
    // Its front border is full up to the rectus, and wraps the thigh there.
    Flesh front = Belly({{{14.0f, 87.0f, 0.8f}, 0.45f, 0.3f}, {{15.3f, 80.0f, 3.0f}, 1.0f, 0.6f}, {{14.8f, 72.0f, 4.9f}, 1.7f, 1.05f}, {{13.6f, 65.0f, 5.0f}, 2.0f, 1.25f}, {{12.2f, 59.0f, 4.7f}, 1.9f, 1.15f}, {ByKnee(3.4f, 9.2f, 3.9f), 1.25f, 0.45f}, {OnKnee(3.3f, 7.0f, 3.9f, -0.1f), 0.9f, 0.15f}}, Lie::Under, 0);
    // Set before the joining, while this belly is the one strand of the flesh. It begins and ends
    // within the rest of the muscle, so its ends are to stay where the knots put them.
    front.Strands().front()->beginsAsMeant = front.Strands().front()->endsAsMeant = true;
    return front.Join(Belly({{{14.6f, 90.0f, -0.6f}, 1.0f, 0.6f}, {{15.9f, 86.0f, -0.1f}, 2.0f, 1.1f}, {{16.1f, 80.5f, -0.4f}, 3.5f, 1.5f}, {{16.3f, 73.0f, 0.9f}, 4.9f, 2.3f}, {{14.8f, 64.0f, 1.8f}, 4.4f, 2.1f}, {{13.1f, 57.5f, 3.0f}, 3.0f, 1.4f}, {OnKnee(3.7f, 7.9f, 3.3f, 0.22f), 2.2f, 0.52f}, {OnKnee(3.65f, 6.2f, 3.3f, 0.0f), 1.85f, 0.24f}, {OnKnee(3.5f, 4.6f, 3.4f, -0.15f), 1.4f, 0.12f}}), 0.9f)
        // From the rough line, around the outer side of the bone.
        .Join(Broad({{{13.6f, 84.5f, -2.0f}, {15.0f, 82.6f, -2.4f}, {16.6f, 79.6f, -1.6f}}, {{12.8f, 78.5f, -1.5f}, {14.8f, 76.6f, -2.6f}, {16.8f, 73.6f, -1.4f}}, {{12.2f, 73.0f, -1.1f}, {14.3f, 71.4f, -2.2f}, {16.2f, 68.4f, -0.8f}}}, 1.3f), 0.4f);
  }, EndOfVastusLateralis, 0.45f).Painted(EndingOnBone(PainterOfVastusLateralis(), EndOfVastusLateralis, 1.8f)).Rooted(kneecap, 0);
  AddWithFlatEnd(list, "m. vastus medialis", 750, [] {
    // Broad flesh from the femur is joined to the belly, in six rows from a height of 82.6 down to
    // 58.2. Their last places lie in the belly, so that it appears to come out of the whole length
    // of the bone and not from its tip alone.
    return Belly({{{11.5f, 83.4f, 2.1f}, 0.68f}, {{8.2f, 75.0f, 5.0f}, 1.9f, 1.4f}, {{5.8f, 66.5f, 4.6f}, 2.7f, 1.8f}, {{5.2f, 59.0f, 3.8f}, 2.9f, 1.9f}, {ByKnee(-2.5f, 8.0f, 3.8f), 2.3f, 1.35f}, {ByKnee(-2.8f, 5.8f, 3.7f), 1.55f, 0.85f}, {OnKnee(-2.7f, 4.0f, 3.8f, 0.05f), 1.1f, 0.35f}, {OnKnee(-2.5f, 2.6f, 3.8f, -0.1f), 0.7f, 0.12f}})
        // From the whole length of the rough line, around the inner side of the bone.
        .Join(Broad({{{11.85f, 82.6f, 0.72f}, {10.25f, 81.0f, 2.6f}, {8.4f, 77.8f, 4.9f}}, {{11.45f, 81.4f, -0.15f}, {9.5f, 79.6f, 1.8f}, {7.9f, 77.4f, 5.0f}}, {{11.2f, 75.0f, 0.1f}, {9.2f, 73.2f, 1.8f}, {6.6f, 71.0f, 4.8f}}, {{10.7f, 69.0f, -0.3f}, {8.4f, 67.4f, 1.8f}, {5.6f, 65.4f, 4.2f}}, {{9.8f, 63.4f, -0.2f}, {7.9f, 62.2f, 1.7f}, {5.4f, 60.6f, 3.6f}}, {{8.8f, 58.2f, -0.1f}, {7.2f, 57.4f, 1.5f}, ByKnee(-2.8f, 8.4f, 3.2f)}}, 0.95f), 0.4f);
  }, EndOfVastusMedialis, 0.45f).Painted(EndingOnBone(LongMusclePainter([](Vec p) { return Knee.y + 4.0f - p.y; }, 0), EndOfVastusMedialis, 1.8f)).Rooted(kneecap, 0);
  AddMuscle(list, "m. vastus intermedius", 455, [] {
    return Belly({{{13.3f, 88.0f, 0.9f}, 1.2f, 0.4f}, {{13.1f, 84.0f, 1.7f}, 2.0f, 0.8f}, {{12.4f, 76.0f, 2.6f}, 2.5f, 1.3f}, {{11.0f, 65.5f, 3.4f}, 2.35f, 1.2f}, {{9.6f, 57.5f, 3.6f}, 1.5f, 0.7f}, {ByKnee(0.4f, 5.4f, 4.4f), 1.15f, 0.25f}}, Lie::Deep);
  }, 0.02f, 0.18f);
  // Fans from the pubic bone to the rough line.
  AddMuscle(list, "m. pectineus", 340, [] {
    // The last places of pectineus, adductor brevis and adductor longus follow each other down the
    // back of the femur, from 83.2 to 81.1, from 79.6 to 74.3 and from 73.0 to 66.5. If one is
    // made broader at its end, it runs into the next.
    return Broad({{{6.1f, 93.75f, 4.45f}, {8.2f, 89.8f, 4.2f}, {10.6f, 86.0f, 1.4f}, {12.3f, 83.2f, -2.0f}}, {{4.8f, 92.6f, 5.2f}, {7.2f, 88.8f, 4.9f}, {9.9f, 84.8f, 2.0f}, {12.2f, 82.1f, -2.0f}}, {{3.5f, 91.5f, 5.95f}, {5.9f, 87.2f, 5.3f}, {9.1f, 83.3f, 2.3f}, {11.92f, 81.1f, -2.0f}}}, 1.6f);
  }, 0.03f, 0.1f);
  AddMuscle(list, "m. adductor longus", 385, [] {
    return Broad({{{2.3f, 90.0f, 5.9f}, {6.0f, 84.4f, 5.0f}, {8.4f, 77.6f, 1.2f}, {11.5f, 73.0f, -1.0f}}, {{1.9f, 89.6f, 6.1f}, {4.8f, 82.5f, 5.6f}, {7.9f, 75.5f, 1.7f}, {11.1f, 70.0f, -0.9f}}, {{1.6f, 89.2f, 6.0f}, {3.9f, 81.5f, 5.4f}, {7.2f, 73.0f, 2.0f}, {10.6f, 66.5f, -0.7f}}}, 2.4f);
  }, 0.1f, 0.06f);
  AddMuscle(list, "m. adductor brevis", 310, [] {
    return Broad({{{2.0f, 88.6f, 5.6f}, {6.2f, 84.9f, 3.05f}, {10.1f, 81.15f, -0.05f}, {12.3f, 79.6f, -1.6f}}, {{2.2f, 88.0f, 5.1f}, {6.0f, 83.8f, 3.4f}, {9.8f, 79.4f, 0.65f}, {12.0f, 77.0f, -1.3f}}, {{2.4f, 87.5f, 4.6f}, {5.6f, 82.2f, 3.4f}, {9.3f, 77.0f, 0.8f}, {11.7f, 74.3f, -1.0f}}}, 1.9f);
  }, 0.05f, 0.06f);
  AddMuscle(list, "m. adductor magnus", 560, [] {
    // The belly is the inner part: below a height of 64 it becomes a thin cord and ends above the
    // inner side of the knee. The five rows joined to it go outwards to the femur, behind the ends
    // of the other adductors, and cover heights from 82 to 62.6.
    return Belly({{{5.5f, 84.8f, -1.25f}, 1.45f, 0.55f}, {{5.25f, 82.2f, -1.2f}, 2.5f, 1.2f}, {{5.7f, 78.0f, -1.8f}, 3.1f, 1.9f}, {{6.6f, 69.5f, -1.9f}, 3.0f, 1.7f}, {{6.2f, 64.0f, -2.0f}, 1.7f, 1.0f}, {{6.25f, 60.2f, -1.2f}, 0.7f, 0.45f}, {{5.2f, 56.0f, -0.8f}, 0.56f, 0.32f}, {ByKnee(-3.6f, 5.0f, -1.0f), 0.4f}}, Lie::Deep)
        // To the whole length of the rough line.
        .Join(Broad({{{4.3f, 85.4f, 0.9f}, {8.0f, 82.8f, -1.8f}, {12.6f, 82.0f, -1.3f}}, {{4.9f, 85.0f, 0.0f}, {8.4f, 80.4f, -2.6f}, {12.4f, 77.5f, -1.3f}}, {{5.4f, 84.7f, -0.8f}, {8.6f, 76.5f, -3.0f}, {11.9f, 72.0f, -1.2f}}, {{5.8f, 84.5f, -1.6f}, {8.0f, 72.0f, -2.8f}, {11.2f, 66.0f, -1.0f}}, {{6.1f, 84.4f, -2.2f}, {7.6f, 68.0f, -2.4f}, {10.6f, 62.6f, -0.9f}}}, 1.5f), 0.8f);
  }, 0.02f, 0.14f);
  AddWithFlatEnd(list, "m. gracilis", 420, [] {
    return Belly({{{2.4f, 86.7f, 3.8f}, 0.92f, 0.23f}, {{2.4f, 79.0f, 1.8f}, 1.5f, 0.62f}, {{2.6f, 67.0f, 0.2f}, 1.3f, 0.65f}, {ByKnee(-4.3f, 7.0f, -4.1f), 0.6f, 0.4f}, {ByKnee(-3.5f, 4.2f, -4.35f), 0.36f, 0.28f}, {ByKnee(-3.55f, 1.8f, -4.1f), 0.3f, 0.22f}, {ByKnee(-3.8f, -1.0f, -3.4f), 0.3f, 0.15f}});
  }, EndOfGracilis, 0.15f).Painted(painted(8, EndOfGracilis)).Finer(fan, 0.35f).Rooted(tibia, 0);
  AddMuscle(list, "m. biceps femoris", 620, [] {
    // The rows of the short head end between 7.5 and 5.3 above the knee, just where the long head
    // passes, so both go on as one tendon to the fibula.
    return Emerging(Belly({{{6.9f, 86.2f, -4.0f}, 0.7f}, {{9.3f, 80.0f, -6.7f}, 2.1f, 1.4f}, {{11.0f, 69.5f, -6.9f}, 2.5f, 1.8f}, {{12.2f, 60.0f, -5.7f}, 2.0f, 1.45f}, {{12.3f, 55.6f, -4.8f}, 1.5f, 1.1f}, {ByKnee(4.7f, 4.0f, -3.8f), 0.7f, 0.5f}, {ByKnee(4.0f, -2.2f, -2.7f), 0.4f}}), 1, 1.15f)
        // The short head comes from the rough line.
        .Join(Broad({{{12.2f, 71.0f, -1.0f}, {12.6f, 64.0f, -2.8f}, ByKnee(4.7f, 7.5f, -3.7f)}, {{11.7f, 67.0f, -0.9f}, {12.3f, 61.5f, -2.6f}, ByKnee(4.7f, 6.8f, -3.7f)}, {{11.3f, 63.0f, -0.9f}, {12.1f, 58.5f, -2.5f}, ByKnee(4.6f, 6.0f, -3.7f)}, {{11.0f, 59.5f, -1.1f}, ByKnee(3.7f, 8.3f, -2.6f), ByKnee(4.5f, 5.3f, -3.7f)}}, 1.1f), 0.5f);
  }).Painted(LongMusclePainter([](Vec p) { return Knee.y + 6 - p.y; })).Rooted([] { return BonesInOne({"fibula"}); }, 0.45f);
  AddWithFlatEnd(list, "m. semitendinosus", 525, [] {
    return Emerging(Belly({{{6.5f, 86.0f, -4.3f}, 0.6f}, {{6.8f, 80.0f, -7.2f}, 1.55f, 1.2f}, {{6.8f, 69.0f, -7.4f}, 1.8f, 1.4f}, {{6.2f, 61.5f, -6.6f}, 1.1f, 0.7f}, {ByKnee(-2.5f, 9.6f, -5.9f), 0.5f}, {ByKnee(-3.1f, 3.5f, -5.4f), 0.36f}, {ByKnee(-3.55f, -2.0f, -4.05f), 0.3f, 0.15f}}), 1, 0.7f);
  }, EndOfSemitendinosus, 0.15f).Painted(painted(10, EndOfSemitendinosus)).Finer(fan, 0.3f).Rooted(tibia, 0);
  AddMuscle(list, "m. semimembranosus", 525, [] { return Belly({{{7.3f, 87.0f, -3.9f}, 0.6f}, {{6.0f, 78.0f, -4.3f}, 1.5f, 0.7f}, {{4.9f, 69.0f, -3.8f}, 1.8f, 1.2f}, {{5.5f, 62.0f, -3.5f}, 1.9f, 1.3f}, {{5.7f, 58.2f, -3.7f}, 2.0f, 1.3f}, {ByKnee(-2.7f, 8.0f, -3.6f), 1.6f, 1.15f}, {ByKnee(-3.15f, 4.9f, -3.7f), 0.7f, 0.6f}, {ByKnee(-3.25f, 2.6f, -4.1f), 0.45f, 0.38f}, {ByKnee(-3.1f, -1.6f, -2.8f), 0.4f}}, Lie::Deep); }, 0.2f, 0.1f);
  // Its neighbours leave it room right under the skin, the thigh's and not the arm's; it lies on them.
  AddToArrangement("tractus iliotibialis", [] {
    // A rougher strip than the one from Tract(), in 5 rows: it takes part in the arrangement to
    // keep room for the tract, while the shape that is added to the list comes from Tract(). Its
    // course is written out again here, so a change of height or breadth belongs in both.
    constexpr int Rows = 5;
    std::vector<std::vector<Vec>> rows;
    for (int r = 0; r < Rows; ++r) {
      const float forwards = 1 - 2 * float(r) / (Rows - 1);
      std::vector<Vec>& row = rows.emplace_back();
      row.push_back(Onto(FieldOf("os coxae"), IliacCrest + Vec(0.8f, -1.5f, 0.8f + 2.0f * forwards), 0.1f));
      struct Height {
        float y, middle, half;
      };
      // Naming the type of the first entry is enough for the list to take the others as Height. At
      // 86 the middle is -1.0 and the half breadth 2.5, so the front row is at z = 1.5 and the
      // hind one at -3.5.
      for (const Height& at : {Height{100, -0.4f, 2.4f}, {94, -1.3f, 2.5f}, {86, -1.0f, 2.5f}, {76, -0.2f, 2.4f}, {66, 0.1f, 2.3f}, {58, 0.2f, 1.7f}}) {
        const float z = at.middle + at.half * forwards;
        // The line from outside to inside uses the same factors, 1.4 and 0.6, as the rays in
        // Tract(), so both strips look at the thigh from the same direction.
        row.push_back(FormPoint({19, at.y, z * 1.4f}, {9, at.y, z * 0.6f}, 0.46f));
      }
      // Close over the outer side of the joint, to the tubercle of the outer condyle.
      for (const float up : {3.4f, 0.2f}) row.push_back(OverJoint(forwards, up));
      row.push_back(ByKnee(3.6f - 0.5f * forwards, -3.0f, 1.2f + 1.15f * forwards));
    }
    return Flesh(Layer{rows, {.thickness = 0.3f, .profile = [](float along, float) { return Mix(0.65f, 1, Smooth(1, 0.8f, along)); }}});
  });
  // Tract is handed over uncalled, since it needs the fields of muscles from this list. The
  // painter lets the borders pass into the three muscles they lie on, by the shares from
  // TractFades. The lower end gets finer triangles, as the sheet there bends onto the tibia.
  list.Add("tractus iliotibialis", 760, Tract).Single().Painted(FadingInto({"m. vastus lateralis", "m. gluteus maximus", "m. gluteus medius"}, RunningOut(PainterFor("aponeurosis"), 1.8f), TractFades)).Finer([] { return Ball(ByKnee(4.2f, -1.0f, 1.2f), 3.5f); }, 0.2f).Rooted([] { return BonesInOne({"tibia"}); }, 0).Detail(0.12f)
      .LitAs([] { return JoinAll({BonesInOne({"tibia"}), FieldOf("m. vastus lateralis"), FieldOf("m. gluteus maximus"), FieldOf("m. gluteus medius")}); }, 0.28f)
      .Showing({"m. vastus lateralis", "m. gluteus medius"}, {.relief = 0.6f, .tint = 0.06f, .soft = 0.7f, .deepest = 1.6f});
}

// It flares over the back of the heel, and its fibres run out there.
const Field& EndOnHeel() {
  // Made in a function called at once, so that the rows can still be changed before the field
  // becomes constant.
  static const Field end = [] {
    // The breadth grows from 0.42 to 1.15 on the way down the heel. Afterwards the last place of
    // each row is raised by the square of its distance from the middle: by 0.9 at both borders and
    // by nothing in the middle, which leaves a rounded tip.
    std::vector<std::vector<Vec>> rows = Spreading({{ByAnkle(-0.05f, 0.2f, -3.92f), {0.42f, 0, 0}},
                                                    {ByAnkle(-0.12f, -1.4f, -4.42f), {0.68f, 0, 0}},
                                                    {InFoot(-0.2f, 5.1f, -4.98f), {0.9f, 0, 0}},
                                                    {InFoot(-0.25f, 3.9f, -5.35f), {1.1f, 0, 0}},
                                                    {InFoot(-0.25f, 2.4f, -5.25f), {1.15f, 0, 0}}});
    // It ends in a tongue.
    for (size_t r = 0; r < rows.size(); ++r) rows[r].back().y += 0.9f * std::pow(2 * float(r) / float(rows.size() - 1) - 1, 2.f);
    return FlatEnd(BonesInOne({"calcaneus"}), rows, {.thickness = 0.36f, .thinning = 2.3f});
  }();
  return end;
}

// Close on the bones of the ankle and the ligament on its inner side, where bands hold the tendons in their grooves. `lift` is to their middle.
Vec ByMalleolus(Vec at, float lift) {
  // The ligament belongs to the bed, so the tendons pass over it and not through it. Callers give
  // a lift slightly greater than the depth of their knot, such as 0.13 with 0.12 or 0.22 with
  // 0.19, which keeps the tendon close without sinking it into the bone.
  static const Field bed = BonesInOne({"tibia", "talus", "calcaneus", "ligamentum deltoideum"}).Keep(Ball(ByAnkle(0, 0, 0), 9));
  return Onto(bed, at, lift);
}

void AddLowerLeg(ShapeList& list) {
  AddMuscle(list, "m. tibialis anterior", 640, [] {
    // Two bellies, because the lower part has to lie deep behind the bands while the upper one
    // comes to the surface. The first ends 5.7 above the ankle, the second begins at 6.6, and both
    // are 0.32 by 0.26 there, so the change is not seen.
    return RisingFrom({"tibia"}, Belly({{ByKnee(3.5f, -3.9f, 0.7f), 0.3f, 0.08f}, {ByKnee(3.4f, -5.0f, 0.6f), 0.85f, 0.3f}, {ByKnee(3.0f, -6.4f, 0.7f), 1.25f, 0.7f}, {{10.7f, 38.8f, 1.6f}, 1.5f, 1.15f}, {{10.45f, 36.6f, 2.2f}, 1.55f, 1.5f}, {{10.0f, 30.0f, 1.8f}, 1.5f, 1.6f}, {{8.9f, 21.0f, 0.9f}, 0.8f, 0.6f}, {ByAnkle(-0.1f, 5.7f, 2.6f), 0.32f, 0.26f}}), 3)
        // Behind the bands that hold the tendons down.
        .Join(Belly({{ByAnkle(0.0f, 6.6f, 2.7f), 0.32f, 0.26f}, {ByAnkle(-0.8f, 2.4f, 2.25f), 0.32f, 0.22f}, {ByAnkle(-1.2f, 0.5f, 2.5f), 0.32f, 0.2f}, {ByAnkle(-1.5f, -0.9f, 3.2f), 0.32f, 0.2f}, {ByAnkle(-1.9f, -1.75f, 4.1f), 0.32f, 0.2f}, {InFoot(-2.3f, 4.7f, 5.3f), 0.4f, 0.17f}, {InFoot(-2.4f, 3.5f, 6.0f), 0.42f, 0.1f}}, Lie::Deep), 0.1f);
  }).Painted(LongMusclePainter([](Vec p) { return 19 - p.y; }, 0.006f)).Rooted([] { return BonesInOne({"os cuneiforme mediale", "os metatarsi i"}); }, 0.35f);
  AddMuscle(list, "m. extensor digitorum longus", 1250, [] {
    // The belly ends 2.6 above the ankle, and the tendons for the toes start inside it at 6.2.
    // Just the belly passes through RisingFrom, since the tendons are joined afterwards. Its
    // second knot is lifted by 0.95 of 0.28, about 0.27, above both bones.
    return RisingFrom({"tibia", "fibula"}, Belly({{ByKnee(3.95f, -2.35f, -0.15f), 0.3f, 0.08f}, {ByKnee(4.0f, -3.6f, -0.25f), 0.65f, 0.28f}, {ByKnee(3.9f, -5.3f, -0.45f), 0.95f, 0.5f}, {{11.9f, 39.2f, -0.6f}, 1.15f, 0.8f}, {{11.7f, 36.5f, -0.6f}, 1.4f, 1.2f}, {{11.7f, 31.0f, -0.8f}, 1.4f, 1.2f}, {{11.65f, 26.5f, -1.0f}, 1.5f, 1.0f}, {{11.05f, 22.5f, -1.7f}, 1.5f, 0.75f}, {{10.55f, 18.5f, -1.95f}, 1.15f, 0.55f}, {ByAnkle(2.05f, 7.2f, 1.9f), 0.5f, 0.32f}, {ByAnkle(1.8f, 4.6f, 2.25f), 0.36f, 0.26f}, {ByAnkle(1.55f, 2.6f, 2.35f), 0.3f, 0.18f}}, Lie::Deep, 0), 2)
        .Join(ToeTendons(FingerTendon::Extensor, {ByAnkle(2.0f, 6.2f, 2.2f), ByAnkle(1.25f, 0.7f, 2.45f), ByAnkle(1.4f, -2.0f, 4.6f)}), 0.1f);
  }).Painted(LongMusclePainter([](Vec p) { return 17 - p.y; }, 0.006f)).Rooted([] { return BonesInOne({"tibia", "fibula"}); }, 0).Finer([] { return Ball(glm::mix(ToeJoints(3)[1], ToeJoints(4)[3], 0.5f), 5); }, 0.6f);
  AddMuscle(list, "m. extensor hallucis longus", 560, [] {
    return Belly({{{10.8f, 32.0f, -2.0f}, 0.4f}, {{10.75f, 27.5f, -2.05f}, 0.55f, 0.5f}, {{10.55f, 23.0f, -2.1f}, 0.75f, 0.5f}, {{10.2f, 18.5f, -2.35f}, 0.8f, 0.42f}, {ByAnkle(0.8f, 5.7f, 2.6f), 0.34f, 0.26f}, {ByAnkle(0.2f, 3.4f, 2.5f), 0.22f, 0.18f}}, Lie::Deep)
        .Join(ToeTendons(FingerTendon::Extensor, {ByAnkle(0.5f, 4.6f, 2.55f), ByAnkle(0.0f, 2.6f, 2.5f), ByAnkle(-0.2f, 0.7f, 2.95f), ByAnkle(-0.4f, -1.1f, 3.9f), InFoot(-0.6f, 5.5f, 6.0f)}, 1, 1), 0.1f);
  }).Painted(LongMusclePainter([](Vec p) { return 15.5f - p.y; })).Rooted([] { return BonesInOne({"phalanx distalis hallucis"}); }, 0).Finer([] { return Ball(ToeJoints(1)[2], 3.4f); }, 0.5f);
  // Behind the ankle, around the cuboid bone and across the sole.
  AddMuscle(list, "m. fibularis longus", 620, [] {
    // The knots change their frame on the way: offsets from the knee, then plain places, offsets
    // from the ankle, and at last places in the foot. When a landmark moves, just the knots tied
    // to it follow. From x = 3.7 to -0.95 the tendon crosses the sole.
    return RisingFrom({"fibula"}, Belly({{ByKnee(4.5f, -2.7f, -2.0f), 0.35f, 0.08f}, {ByKnee(4.8f, -3.7f, -2.05f), 0.85f, 0.3f}, {{13.25f, 40.6f, -2.4f}, 1.15f, 0.6f}, {{13.25f, 37.5f, -2.9f}, 1.4f, 0.82f}, {{13.15f, 31.0f, -3.65f}, 1.1f, 0.65f}, {{13.1f, 26.5f, -4.0f}, 0.72f, 0.35f}, {{12.75f, 22.5f, -4.15f}, 0.45f, 0.24f}, {{12.3f, 19.0f, -4.4f}, 0.32f, 0.18f}, {{11.7f, 16.0f, -4.65f}, 0.28f, 0.17f}, {ByAnkle(3.2f, 4.4f, -2.0f), 0.27f, 0.17f}, {ByAnkle(3.05f, 0.8f, -2.35f), 0.27f, 0.17f}, {ByAnkle(2.96f, -1.6f, -2.2f), 0.27f, 0.17f}, {InFoot(2.94f, 4.7f, -1.3f), 0.27f, 0.16f}, {InFoot(3.1f, 3.5f, 0.3f), 0.27f, 0.16f}, {InFoot(3.7f, 2.7f, 2.1f), 0.22f}, {InFoot(3.4f, 2.3f, 3.4f), 0.22f}, {InFoot(2.2f, 2.2f, 4.0f), 0.22f}, {InFoot(0.9f, 2.35f, 4.7f), 0.22f}, {InFoot(-0.2f, 2.5f, 5.6f), 0.22f}, {InFoot(-0.95f, 2.5f, 6.2f), 0.22f}}, Lie::Deep), 2);
  }).Painted(LongMusclePainter([](Vec p) { return 24 - p.y; }, 0.006f)).Rooted([] { return BonesInOne({"fibula"}); }, 0);
  AddMuscle(list, "m. fibularis brevis", 420, [] {
    // At the ankle it runs between the bone and the longer one: about 0.7 above it the two are at
    // x = 2.55 and 3.05. The flesh reaches much lower than that of the longer muscle, and tendon
    // begins at a height of 12.5 instead of 24.
    return Belly({{{12.0f, 30.6f, -3.1f}, 0.4f, 0.2f}, {{12.25f, 28.8f, -3.2f}, 1.0f, 0.6f}, {{12.3f, 25.5f, -3.4f}, 1.36f, 0.9f}, {{12.3f, 22.0f, -3.8f}, 1.65f, 0.92f}, {{12.05f, 18.0f, -4.3f}, 1.55f, 0.78f}, {{11.5f, 14.2f, -4.75f}, 1.35f, 0.72f}, {ByAnkle(2.9f, 3.8f, -1.9f), 0.7f, 0.5f}, {ByAnkle(2.55f, 0.6f, -2.2f), 0.27f, 0.17f}, {ByAnkle(2.8f, -1.4f, -1.75f), 0.27f, 0.17f}, {ByAnkle(3.2f, -2.8f, -0.3f), 0.27f, 0.16f}, {InFoot(3.72f, 3.6f, 2.1f), 0.27f, 0.16f}, {InFoot(4.5f, 2.8f, 3.7f), 0.34f, 0.12f}}, Lie::Deep);
  }).Painted(LongMusclePainter([](Vec p) { return 12.5f - p.y; }, 0)).Trimmed([] {  // a splinter would be left before the bone
    const Vec beforeBone = glm::normalize(Vec(-0.8f, 0, 0.6f));
    // The tilted plane passes 0.35 in front of the place given. The second half space has its
    // border at a height of 18 and is joined to the first, so on one side of that height the
    // tilted plane has no effect.
    return HalfSpace(Vec(11.05f, 22, -3.2f) + 0.35f * beforeBone, beforeBone).Join(HalfSpace({0, 18, 0}, {0, 1, 0}));
  }, 0.1f);
  AddMuscle(list, "m. gastrocnemius", 1030, [] {
    // Two heads side by side, with a furrow between them; the inner one is larger and reaches lower. Both end in an arc, on a broad tendon
    // that lies on the soleus and narrows into that of the heel.
    const auto within = [](float x, float y, float depth) { return Below({x, y, -7.0f}, depth); };
    std::vector<std::vector<Vec>> tendon;
    // From the inner border to the outer one in five rows. The inner border goes from x = 5.9 at
    // the top out to 5.6 at a height of 31.5, and comes in to 7.0 at the lower end. The depths are
    // measured from the skin, so the sheet follows the calf's shape.
    for (const float side : {-1.f, -0.5f, 0.f, 0.5f, 1.f})
      tendon.push_back({within(8.4f + 2.5f * side, 37.6f, 1.7f), within(8.4f + 2.7f * side, 34.4f, 1.5f), within(8.5f + 2.9f * side, 31.5f, 1.2f), within(8.3f + 2.2f * side, 27.5f, 1.05f), within(8.15f + 2.2f * side, 24.0f, 0.8f), within(8.05f + 1.75f * side, 20.5f, 0.64f), within(8.0f + 1.4f * side, 17.8f, 0.64f), within(7.95f + 0.95f * side, 15.2f, 0.95f)});
    // The inner head ends at a height of 28.8, the outer one at 31.2; the painter's arcs below
    // have their lowest points close to that, at 28.6 and 31.0, and must be moved with them.
    // Between heights of 34 and 44 the furrow parts the heads.
    return Belly({{ByKnee(-2.2f, 5.0f, -3.2f), 0.85f, 0.35f}, {ByKnee(-2.1f, 3.4f, -4.32f), 1.1f, 0.48f}, {ByKnee(-2.1f, 1.6f, -4.8f), 1.35f, 0.72f}, {ByKnee(-2.1f, -0.3f, -5.0f), 1.7f, 1.05f}, {ByKnee(-2.4f, -2.8f, -5.4f), 2.1f, 1.35f}, {{5.8f, 41.2f, -5.5f}, 2.6f, 1.85f}, {{5.9f, 37.0f, -5.9f}, 2.95f, 1.8f}, {{6.2f, 33.2f, -6.1f}, 2.65f, 1.2f}, {{6.6f, 30.4f, -6.0f}, 1.7f, 0.7f}, {within(6.8f, 28.8f, 0.95f), 0.9f, 0.35f}}, Lie::Under, 0)
        .Join(Belly({{ByKnee(2.5f, 4.5f, -3.1f), 0.8f, 0.35f}, {ByKnee(2.7f, 2.6f, -4.0f), 1.05f, 0.5f}, {ByKnee(2.8f, 0.6f, -4.7f), 1.2f, 0.72f}, {ByKnee(3.0f, -2.4f, -5.4f), 1.68f, 1.1f}, {{10.9f, 41.2f, -5.7f}, 2.4f, 1.2f}, {{10.6f, 38.0f, -6.1f}, 2.7f, 1.15f}, {{10.4f, 35.2f, -6.1f}, 2.5f, 0.9f}, {{10.4f, 32.8f, -6.0f}, 1.65f, 0.65f}, {within(10.2f, 31.2f, 1.0f), 0.85f, 0.35f}}, Lie::Under, 0), 0.15f)
        .Join(Broad(tendon, 0.34f, -1, 0.9f), 0.25f)
        .Parted([](Vec p) { return 0.14f * Smooth(34, 37, p.y) * Smooth(44, 42, p.y); });
  }).Painted(LongMusclePainter([](Vec p) {
    // The border of the flesh under one head: lowest in its middle, and 2.8 higher from 2.6 to the
    // side on.
    const auto arc = [&](float middle, float lowest) { return lowest + 2.8f * Smooth(0.3f, 2.6f, std::abs(p.x - middle)); };
    // The lower of both arcs wins, so flesh under either head stays flesh. At x = 6.7 the arcs
    // give 28.6 and 33.8, and tendon begins below 28.6; at x = 10.3 they give 31.4 and 31.0, and
    // it begins below 31.0.
    return std::min(arc(6.7f, 28.6f), arc(10.3f, 31.0f)) - p.y;
  })).LitAs([] { return FieldOf("tendo calcaneus"); }, 0.15f);
  AddMuscle(list, "m. soleus", 665, [] {
    Flesh behind = Belly({{ByKnee(3.6f, -2.9f, -3.2f), 0.5f, 0.1f}, {ByKnee(3.3f, -4.6f, -3.8f), 1.0f, 0.4f}, {ByKnee(2.6f, -7.2f, -4.9f), 1.8f, 0.9f}, {{10.0f, 37.0f, -5.3f}, 2.5f, 1.05f}, {{8.95f, 33.5f, -5.0f}, 3.65f, 1.2f}, {{8.55f, 29.5f, -4.4f}, 3.75f, 1.1f}, {{8.45f, 25.0f, -4.4f}, 3.45f, 1.0f}, {{8.2f, 20.5f, -4.35f}, 2.4f, 0.74f}, {{8.0f, 16.5f, -4.65f}, 1.35f, 0.55f}, {{7.8f, 13.0f, -5.2f}, 0.9f, 0.4f}, {ByAnkle(0.0f, 2.6f, -3.2f), 0.5f, 0.2f}}, Lie::Deep, 0.15f);
    // Above, the skin is as near at its side as behind it; but its breadth lies across the leg all the way.
    std::vector<Station>& stations = behind.Strands().front()->stations;
    // The first five stations take over the turn of the sixth, so the knots must not become fewer
    // than six. This comes before the flesh is given to RisingFrom, which sets the places of the
    // first two but leaves their turn alone.
    for (size_t i = 0; i < 5; ++i) stations[i].turn = stations[5].turn;
    return RisingFrom({"fibula"}, behind, 2)
        // From the soleal line and the inner border of the tibia, around the long flexor of the toes, and down to the tendon.
        .Join(Broad({{{7.9f, 37.4f, -1.5f}, {6.6f, 35.4f, -2.9f}, {7.4f, 31.6f, -4.4f}}, {{7.2f, 35.6f, -1.4f}, {6.1f, 33.0f, -2.8f}, {6.9f, 29.0f, -4.4f}}, {{7.05f, 33.0f, -1.25f}, {5.9f, 30.0f, -2.7f}, {6.6f, 26.2f, -4.4f}}, {{6.85f, 29.4f, -1.1f}, {5.9f, 26.8f, -2.7f}, {6.6f, 23.4f, -4.4f}}}, 1.5f), 0.5f);
  }).Painted(LongMusclePainter([](Vec p) {
    // On its back the tendon begins as a sheet, below that of the gastrocnemius.
    const float sheet = 33 - p.y - 4 * std::max(std::abs(p.x - 8.3f) - 0.4f - 0.1f * std::max(p.y - 18, 0.f), 0.f), behind = -5.2f - 0.04f * (32 - p.y) - p.z;
    // Below 14.5 all is tendon; above that just what is in the sheet and also far enough behind.
    // At x = 8.3, height 25 and z = -5.6 the sheet gives 8 and the other 8 times 0.12, so 0.96 and
    // tendon; at z = -5.4 it is -0.64 and flesh. The factor 8 keeps that border sharp.
    return std::max(14.5f - p.y, std::min(sheet, 8 * behind));
  }, 0)).Rooted([] { return BonesInOne({"fibula"}); }, 0.3f);
  AddWithFlatEnd(list, "tendo calcaneus", 420, [] {
    // Above, it comes out from under the sheet of the gastrocnemius; it draws together into a cord above the ankle.
    const auto within = [](float x, float y, float depth) { return Below({x, y, -7.0f}, depth); };
    // It begins narrow at a height of 18.5, under the sheet of the gastrocnemius, which goes on to
    // 15.2, so one takes over from the other. The last knots become broad and thin, 0.76 by 0.15,
    // to match the flat end on the heel.
    return Belly({{within(8.05f, 18.5f, 1.05f), 0.3f, 0.1f}, {within(8.02f, 17.2f, 0.9f), 0.48f, 0.2f}, {within(8.0f, 15.4f, 0.78f), 0.68f, 0.28f}, {{7.9f, 13.4f, -6.1f}, 0.64f, 0.32f}, {ByAnkle(0.05f, 4.2f, -3.4f), 0.54f, 0.32f}, {ByAnkle(0.0f, 1.6f, -3.68f), 0.53f, 0.3f}, {ByAnkle(-0.05f, -0.6f, -4.15f), 0.64f, 0.25f}, {ByAnkle(-0.15f, -2.0f, -4.62f), 0.76f, 0.15f}}, Lie::Deep);
  }, EndOnHeel, 0.3f).Painted(EndingOnBone(PainterFor("tendon"), EndOnHeel, 2.6f)).Rooted([] { return BonesInOne({"calcaneus"}); }, 0).Detail(0.1f);
  AddMuscle(list, "m. plantaris", 280, [] { return Belly({{ByKnee(2.7f, 4.8f, -2.9f), 0.35f}, {ByKnee(2.15f, 1.2f, -3.35f), 0.34f, 0.26f}, {ByKnee(1.9f, -2.6f, -4.15f), 0.35f, 0.25f}, {ByKnee(1.8f, -6.0f, -5.0f), 0.22f, 0.16f}, {{8.9f, 38.0f, -5.6f}, 0.2f, 0.15f}, {{7.6f, 32.5f, -6.2f}, 0.2f, 0.15f}, {{7.0f, 26.5f, -5.8f}, 0.2f, 0.15f}, {{6.95f, 22.0f, -5.5f}, 0.17f, 0.12f}, {{7.05f, 17.0f, -5.5f}, 0.15f, 0.1f}, {ByAnkle(-0.64f, 3.2f, -3.15f), 0.14f, 0.09f}, {ByAnkle(-0.64f, 0.2f, -3.65f), 0.14f, 0.09f}, {ByAnkle(-0.55f, -1.7f, -4.3f), 0.14f, 0.09f}}, Lie::Deep); }, 0.03f, 0.75f);
  AddMuscle(list, "m. popliteus", 210, [] {
    // A triangle: its tip on the femur, its base along the inner border of the tibia above the soleal line.
    return Broad({{ByKnee(4.0f, 2.5f, -1.7f), ByKnee(1.8f, -1.0f, -3.7f), ByKnee(-0.2f, -3.0f, -3.3f), ByKnee(-1.9f, -4.4f, -2.2f)},
                  {ByKnee(4.0f, 2.3f, -1.7f), ByKnee(2.0f, -1.8f, -3.7f), ByKnee(0.35f, -3.9f, -3.1f), ByKnee(-1.5f, -6.4f, -1.8f)},
                  {ByKnee(4.0f, 2.1f, -1.7f), ByKnee(2.3f, -2.6f, -3.6f), ByKnee(0.9f, -4.8f, -3.0f), ByKnee(-1.0f, -8.6f, -1.5f)}}, 1.0f);
  }, 0.2f, 0.03f);
  // Three tendons pass behind the inner ankle, one behind the other, and turn forwards there.
  const auto turn = [] { return Ball(ByAnkle(-2.0f, -1.6f, -0.8f), 2.6f); };
  AddMuscle(list, "m. tibialis posterior", 530, [] {
    // Around the inner ankle the knots are laid on the bed by ByMalleolus, each with a lift just
    // above its depth. Further on in the foot they are free places again, and the tendon becomes
    // flat, 0.42 by 0.07 at its end.
    Flesh flesh = Belly({{ByKnee(1.7f, -7.4f, -2.6f), 0.6f}, {{9.5f, 36.0f, -3.3f}, 0.8f, 0.36f}, {{8.95f, 30.0f, -3.65f}, 0.95f, 0.5f}, {{8.9f, 23.0f, -3.3f}, 1.1f, 0.75f}, {{8.1f, 17.0f, -3.7f}, 0.8f, 0.6f}, {ByMalleolus(ByAnkle(-1.5f, 3.6f, -1.6f), 0.19f), 0.26f, 0.17f}, {ByMalleolus(ByAnkle(-2.2f, 1.2f, -1.3f), 0.13f), 0.22f, 0.12f}, {ByMalleolus(ByAnkle(-2.5f, -0.4f, -0.9f), 0.13f), 0.22f, 0.12f}, {ByMalleolus(ByAnkle(-2.8f, -1.7f, 0.1f), 0.13f), 0.23f, 0.12f}, {ByMalleolus(InFoot(-2.95f, 4.8f, 1.7f), 0.13f), 0.25f, 0.12f}, {InFoot(-2.95f, 3.85f, 3.2f), 0.3f, 0.16f}, {InFoot(-2.6f, 3.2f, 4.25f), 0.42f, 0.14f}, {InFoot(-2.05f, 2.85f, 5.3f), 0.42f, 0.07f}}, Lie::Deep);
    flesh.Strands().back()->endsAsMeant = true;  // past the navicular bone it goes on to the next one
    return flesh;
  }).Painted(LongMusclePainter([](Vec p) { return 14 - p.y; })).Rooted([] { return BonesInOne({"os naviculare", "os cuneiforme mediale"}); }, 0.25f).Finer([] { return Ball(ByAnkle(-2.6f, -2.8f, 1.2f), 3.9f); }, 0.62f);
  AddMuscle(list, "m. flexor digitorum longus", 920, [] {
    // The last knot widens to 0.45 by 0.2, and there the tendons for the toes start, slightly
    // further back. So the single tendon divides within its own flesh.
    return Belly({{{7.5f, 38.0f, -2.2f}, 0.5f}, {{6.8f, 28.0f, -3.0f}, 1.0f, 0.8f}, {{6.3f, 17.0f, -3.8f}, 0.7f}, {ByAnkle(-1.8f, 3.4f, -2.1f), 0.22f, 0.18f}, {ByMalleolus(ByAnkle(-1.8f, 0.6f, -1.9f), 0.15f), 0.19f, 0.13f}, {ByMalleolus(ByAnkle(-2.3f, -1.0f, -1.3f), 0.14f), 0.18f, 0.12f}, {ByMalleolus(ByAnkle(-2.4f, -2.4f, -0.3f), 0.14f), 0.18f, 0.12f}, {InFoot(-2.0f, 4.15f, 0.9f), 0.19f, 0.14f}, {InFoot(-1.55f, 3.2f, 1.75f), 0.22f}, {InFoot(-1.0f, 2.5f, 3.0f), 0.24f}, {InFoot(-0.1f, 1.9f, 4.4f), 0.45f, 0.2f}}, Lie::Deep, 0)
        .Join(ToeTendons(FingerTendon::Deep, {InFoot(-0.3f, 2.0f, 4.0f), InFoot(0.6f, 1.75f, 6.4f)}), 0.1f);
  }).Painted(LongMusclePainter([](Vec p) { return 14 - p.y; })).Finer([] { return Ball(ByAnkle(-2.2f, -3.2f, 0.2f), 2.4f); }, 0.14f);
  // In the sole it crosses above the one before.
  AddMuscle(list, "m. flexor hallucis longus", 520, [] {
    // At the crossing, 3.0 forwards in the foot, both tendons are at x = -1.0; this one is about
    // 2.9 high and that of the toes 2.5. Whoever moves either of them has to keep this order.
    return Belly({{{11.1f, 32.4f, -3.6f}, 0.4f}, {{10.7f, 24.5f, -3.9f}, 1.0f, 0.85f}, {ByAnkle(1.2f, 5.7f, -2.0f), 0.85f}, {ByAnkle(0.6f, 2.9f, -2.4f), 0.6f, 0.45f}, {ByMalleolus(ByAnkle(-0.1f, 0.4f, -2.4f), 0.22f), 0.27f, 0.19f}, {ByMalleolus(InFoot(-0.35f, 5.3f, -2.9f), 0.15f), 0.2f, 0.14f}, {ByMalleolus(InFoot(-1.0f, 4.2f, -1.7f), 0.15f), 0.2f, 0.14f}, {InFoot(-1.25f, 3.45f, 0), 0.24f, 0.18f}, {InFoot(-1.05f, 3.1f, 2.4f), 0.24f}, {InFoot(-0.85f, 2.4f, 4.6f), 0.23f}, {InFoot(-0.75f, 2.05f, 6.2f), 0.22f}, {InFoot(-0.9f, 1.7f, 7.6f), 0.22f}, {InFoot(-1.3f, 1.28f, 10.6f), 0.22f, 0.16f}, {InFoot(-1.15f, 1.14f, 13.1f), 0.24f, 0.1f}, {InFoot(-1.15f, 1.25f, 14.5f), 0.24f, 0.13f}, {InFoot(-0.95f, 0.95f, 16.0f), 0.25f, 0.12f}, {InFoot(-0.9f, 0.95f, 16.9f), 0.25f, 0.1f}}, Lie::Deep);
  }).Painted(LongMusclePainter([](Vec p) { return 12 - p.y; })).Finer(turn, 0.55f);
}

void AddFoot(ShapeList& list) {
  AddMuscle(list, "m. extensor digitorum brevis", 560, [] {
    // The common belly has to rise from the heel before the slips are joined, as RisingFrom works
    // on the first strand. Each slip starts inside this belly, and the flesh grows by one slip in
    // each turn of the loop.
    Flesh all = RisingFrom({"calcaneus"}, Belly({{InFoot(2.1f, 4.8f, 1.1f), 0.3f, 0.08f}, {InFoot(2.2f, 4.9f, 2.2f), 0.8f, 0.25f}, {InFoot(2.4f, 4.8f, 4.3f), 1.15f, 0.36f}, {InFoot(2.2f, 4.4f, 6.2f), 0.8f, 0.24f}, {InFoot(2.25f, 4.05f, 7.5f), 0.32f, 0.1f}}, Lie::Deep), 2);
    // To the bone of the big toe, and into the outer side of the next three toes' long tendons.
    for (int ray = 1; ray <= 4; ++ray) {
      const auto j = ToeJoints(ray);
      // A place along the metatarsal, at the share `t` between its two joints, moved outwards and
      // up so that the slip lies beside the long tendon. On the big toe the way is longer, 1.1 and
      // 0.88 instead of 0.47 and 0.5.
      const auto beside = [&](float t) { return glm::mix(j[0], j[1], t) + (ray == 1 ? Vec(1.1f, 0.88f, 0) : Vec(0.47f, 0.5f, 0)); };
      // The slips for the second to fourth toes start side by side, at x = 2.1, 2.35 and 2.6,
      // while the first leaves the belly further back and further in.
      const Vec start = ray == 1 ? InFoot(1.85f, 4.8f, 4.6f) : InFoot(2.1f + 0.25f * float(ray - 2), 4.5f, 5.6f);
      // The first one crosses the second bone's base, and lies down on the bone of its toe.
      const auto onBone = [&](Vec at) { return Onto(FieldOf("phalanx proximalis hallucis"), j[1] + at, 0.03f); };
      // The first slip ends on the bone, with its last two places laid 0.03 above it. The others
      // go past the joint and end 1.3 beyond it, at the side of the long tendon.
      Strand slip = ray == 1 ? Cord({start, InFoot(0.7f, 5.2f, 6.3f), InFoot(-0.1f, 4.95f, 7.8f), beside(0.5f), beside(0.8f), j[1] + Vec(0.75f, 0.95f, -0.1f), onBone({0.65f, 0.8f, 0.7f}), onBone({0.5f, 0.7f, 1.4f})}, 0.21f, 0.12f)
                             : Cord({start, beside(0.4f), beside(0.62f), beside(0.8f) - Vec(0.14f, 0.12f, 0), j[1] + Vec(0.34f, 0.42f, 0.1f), j[1] + Vec(0.24f, 0.36f, 0.7f), j[1] + Vec(0.12f, 0.3f, 1.3f)}, 0.2f, 0.09f);
      slip.endsAsMeant = true;  // it would be taken to the bone of the next toe
      all = all.Join(slip, 0.12f);
    }
    return all;
  }).Painted(LongMusclePainter([](Vec p) { return p.z - Ankle.z - 7.4f; })).Rooted([] { return BonesInOne({"phalanx proximalis hallucis"}); }, 0.12f);
  AddMuscle(list, "m. abductor hallucis", 350, [] { return RisingFrom({"calcaneus"}, Belly({{InFoot(-1.1f, 1.8f, -4.1f), 0.35f, 0.08f}, {InFoot(-1.35f, 1.75f, -3.1f), 0.7f, 0.28f}, {InFoot(-1.95f, 1.65f, -0.5f), 1.2f, 0.57f}, {InFoot(-2.1f, 1.7f, 1.8f), 1.05f, 0.48f}, {InFoot(-2.1f, 1.75f, 4.2f), 0.75f, 0.38f}, {InFoot(-1.85f, 1.8f, 6.0f), 0.66f, 0.38f}, {InFoot(-1.9f, 1.75f, 8.0f), 0.62f, 0.36f}, {InFoot(-2.4f, 1.65f, 10.5f), 0.35f, 0.25f}, {InFoot(-2.5f, 1.6f, 12.8f), 0.25f}}, Lie::Deep), 2); }, 0.05f, 0.3f).Rooted([] { return BonesInOne({"calcaneus", "phalanx proximalis hallucis"}); }, 0.25f);
  AddMuscle(list, "m. flexor digitorum brevis", 700, [] {
    return Belly({{InFoot(-0.1f, 1.67f, -3.2f), 0.55f, 0.25f}, {InFoot(0.4f, 1.45f, -0.4f), 1.2f, 0.38f}, {InFoot(0.8f, 1.4f, 3.0f), 1.35f, 0.38f}, {InFoot(1.4f, 1.15f, 6.8f), 0.5f, 0.2f}}, Lie::Deep, 0)
        .Join(ToeTendons(FingerTendon::Superficial, {InFoot(1.3f, 1.2f, 6.0f)}), 0.1f);
  }).Painted(LongMusclePainter([](Vec p) { return p.z - Ankle.z - 6.8f; }));
  AddMuscle(list, "m. abductor digiti minimi pedis", 280, [] { return RisingFrom({"calcaneus"}, Belly({{InFoot(0.7f, 1.6f, -4.1f), 0.35f, 0.08f}, {InFoot(1.1f, 1.5f, -3.1f), 0.65f, 0.28f}, {InFoot(2.1f, 1.5f, -1.0f), 1.0f, 0.55f}, {InFoot(3.1f, 1.5f, 1.6f), 1.2f, 0.6f}, {InFoot(4.5f, 1.45f, 5.8f), 1.0f, 0.55f}, {InFoot(5.2f, 1.3f, 8.4f), 0.55f, 0.4f}, {InFoot(5.6f, 1.2f, 11.0f), 0.22f}}, Lie::Deep), 2); }, 0.05f, 0.25f).Rooted([] { return BonesInOne({"calcaneus", "phalanx proximalis digiti minimi pedis"}); }, 0.25f);
  AddMuscle(list, "m. quadratus plantae", 192, [] { return Belly({{InFoot(0.0f, 2.3f, -1.8f), 0.8f, 0.28f}, {InFoot(0.15f, 2.45f, 1.0f), 0.75f, 0.28f}, {InFoot(0.05f, 2.35f, 3.2f), 0.6f, 0.2f}, {InFoot(-0.05f, 2.1f, 4.9f), 0.35f, 0.14f}}, Lie::Deep); }, 0.05f, 0.1f);
  // Two heads, on both sides of the long flexor's tendon.
  AddMuscle(list, "m. flexor hallucis brevis", 210, [] {
    // Both heads end 13.7 forwards, at x = -1.95 and -0.95, and the tendon of the long flexor
    // passes between them at about -1.15. The heads are blended by 0.3, which makes them one
    // muscle behind that and leaves two ends in front.
    return Belly({{InFoot(0.9f, 2.5f, 5.3f), 0.3f, 0.18f}, {InFoot(0.0f, 2.5f, 6.8f), 0.55f, 0.32f}, {InFoot(-1.0f, 2.35f, 8.6f), 0.75f, 0.45f}, {InFoot(-1.85f, 1.75f, 10.8f), 0.55f, 0.38f}, {InFoot(-1.95f, 1.2f, 12.5f), 0.28f, 0.2f}, {InFoot(-1.95f, 1.3f, 13.7f), 0.2f, 0.14f}}, Lie::Deep, 0)
        .Join(Belly({{InFoot(-0.4f, 2.4f, 7.8f), 0.5f, 0.35f}, {InFoot(-0.75f, 1.9f, 10.4f), 0.55f, 0.38f}, {InFoot(-0.85f, 1.15f, 12.5f), 0.3f, 0.22f}, {InFoot(-0.95f, 1.3f, 13.7f), 0.2f, 0.14f}}, Lie::Deep, 0), 0.3f);
  }, 0.1f, 0.16f);
  AddMuscle(list, "m. adductor hallucis", 280, [] {
    // A fan from the bases of the second to fourth metatarsals, and a strand from the outer toes, behind the heads of the bones.
    return Broad({{InFoot(-0.2f, 3.4f, 6.6f), InFoot(0.15f, 2.42f, 8.4f), InFoot(-0.1f, 2.1f, 10.6f), InFoot(-0.8f, 1.5f, 13.0f)},
                  {InFoot(1.15f, 2.95f, 6.2f), InFoot(1.0f, 2.2f, 8.2f), InFoot(0.35f, 1.82f, 10.6f), InFoot(-0.85f, 1.5f, 13.0f)},
                  {InFoot(2.4f, 2.45f, 5.6f), InFoot(1.9f, 1.95f, 8.0f), InFoot(0.8f, 1.72f, 10.5f), InFoot(-0.9f, 1.5f, 13.0f)}}, 0.75f)
        .Join(Belly({{InFoot(4.7f, 1.35f, 9.7f), 0.3f, 0.14f}, {InFoot(3.5f, 1.55f, 10.3f), 0.45f, 0.17f}, {InFoot(2.1f, 1.68f, 11.2f), 0.5f, 0.18f}, {InFoot(0.6f, 1.72f, 12.0f), 0.42f, 0.18f}, {InFoot(-0.8f, 1.55f, 12.8f), 0.25f, 0.2f}}, Lie::Deep), 0.15f);
  }, 0.05f, 0.15f);
  AddInterossei(list, "mm. interossei dorsales pedis", 455, {ToeJoints, {0.44f, 0.46f, 0.46f, 0.46f}, 0.14f}).Rooted([] { return BonesInOne({"phalanx proximalis digiti secundi pedis", "phalanx proximalis digiti tertii pedis", "phalanx proximalis digiti quarti pedis", "phalanx proximalis digiti minimi pedis"}); }, 0.25f);
}

// Where a shape needs the field of another, the call stands inside a function that is handed over.
// So a shape may name one that is added later, as the gastrocnemius does with the tendon of the
// heel. Taken out of its function, such a call would ask for the field while the list is still
// being filled.
const Shapes shapes([](ShapeList& list) {
  AddHip(list);
  AddThigh(list);
  AddLowerLeg(list);
  AddFoot(list);
});

}  // namespace
}  // namespace sample
