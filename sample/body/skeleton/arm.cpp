// Collar bone, shoulder blade, upper arm and forearm.
#include "body/landmarks.h"
#include "body/skeleton/Hollows.h"
#include "body/skeleton/MuscleLines.h"
#include "body/skeleton/Shafts.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// One sweep makes the whole S: z goes from 3.5 near the sternum to about -1.95 by the shoulder. As
// `side` points up, the first half width is the height: 1.1 by 1.05 at the inner end is nearly
// round, 0.42 by 1.0 at the outer one is flat.
Field Clavicle() {
  // An S: bulging forwards by the sternum, backwards by the shoulder, where it is flat.
  const Field bar = Sweep({{SternoclavicularJoint + Vec(0.75f, 0.25f, 0.05f), 1.1f, 1.05f},
                           {{3.8f, 142.9f, 3.35f}, 0.95f, 0.9f},
                           {{4.8f, 143.2f, 3.5f}, 0.72f, 0.7f},
                           {{7.0f, 143.45f, 3.2f}, 0.6f, 0.62f},
                           {{10.0f, 143.9f, 1.5f}, 0.56f, 0.65f},
                           {{12.6f, 144.35f, -0.6f}, 0.5f, 0.85f},
                           {{14.8f, 144.4f, -1.95f}, 0.44f, 1.1f},
                           {AcromioclavicularJoint + Vec(-0.5f, 0.05f, -0.05f), 0.42f, 1.0f}},
                          {.side = {0, 1, 0}, .ends = 0.8f, .square = 2.4f});
  // The bar's underside lies near y = 143.88 here and this knob reaches down to 143.65, so it
  // stands out below by about 0.2.
  const Field conoid = Ellipsoid({13.2f, 144.0f, -1.5f}, {0.55f, 0.35f, 0.4f});
  const Field trapezoidLine = Tube({{13.2f, 144.05f, -1.4f}, {15.3f, 144.1f, -1.9f}}, 0.25f, 0.15f);
  // The tube only just reaches the bar from below: at x = 10 its top is at about 143.32 and the
  // bar's underside at 143.34. The hollow therefore stays shallow; a thicker tube would soon cut
  // deep.
  const Field subclavian = Tube({{8.2f, 142.75f, 2.5f}, {10.2f, 143.05f, 1.3f}, {12.2f, 143.4f, -0.2f}}, 0.3f);
  return bar.Join(conoid, 0.5f).Join(trapezoidLine, 0.4f).Carve(subclavian, 0.4f);
}

// A thin sheet makes the blade, and sweeps and tubes along its edges give it the thick borders.
// They share the landmarks at the top and the tip, but the places between are plain numbers:
// whoever moves a landmark has to move these with it, or the borders leave the blade.
Field Scapula() {
  // The blade lies on the ribs: a thin triangle, hollow in front, between its corners and the neck of the socket.
  const Field blade = Sheet({{ShoulderBladeTop + Vec(0.2f, 0.1f, -0.1f), {10.3f, 142.7f, -7.4f}, {12.3f, 141.9f, -5.8f}, {13.9f, 141.4f, -4.3f}},
                             {{7.0f, 140.2f, -10.3f}, {9.5f, 140.0f, -8.9f}, {12.1f, 139.9f, -6.7f}, {14.1f, 139.8f, -4.5f}},
                             {{6.7f, 136.4f, -11.4f}, {8.9f, 136.6f, -10.4f}, {11.2f, 137.0f, -8.3f}, {13.2f, 137.8f, -5.9f}},
                             {{7.1f, 132.2f, -12.0f}, {8.6f, 132.6f, -11.5f}, {10.1f, 133.5f, -10.4f}, {11.5f, 135.0f, -8.7f}},
                             {ShoulderBladeTip + Vec(-0.4f, 0.3f, 0.08f), ShoulderBladeTip + Vec(0.1f, 0.4f, 0.1f), ShoulderBladeTip + Vec(0.55f, 0.7f, 0.3f), {9.35f, 130.2f, -11.55f}}},
                            {.thickness = 0.37f, .profile = [](float along, float) { return 1 + 0.2f * Smooth(0.35f, 0, along) + 0.1f * Smooth(0.5f, 0.85f, along); }});  // it grows thicker towards its borders
  const Field outerBorder = Sweep({{{14.2f, 138.7f, -4.6f}, 0.85f, 0.75f}, {{13.3f, 137.0f, -6.2f}, 0.62f, 0.55f}, {{11.7f, 134.3f, -8.6f}, 0.52f, 0.45f}, {{10.2f, 131.3f, -10.7f}, 0.5f, 0.42f}, {ShoulderBladeTip + Vec(0.3f, 0.55f, 0.15f), 0.5f, 0.36f}}, {.ends = 0.8f});
  const Field innerBorder = Tube({ShoulderBladeTop + Vec(0.2f, -0.1f, -0.2f), {7.05f, 140.2f, -10.4f}, {6.8f, 136.4f, -11.4f}, {7.2f, 132.2f, -12.05f}, ShoulderBladeTip + Vec(-0.3f, 0.6f, 0.08f)}, 0.17f, 0.19f);
  const Field lowerCorner = Tube({{7.75f, 130.1f, -12.1f}, ShoulderBladeTip + Vec(0.2f, 0.22f, 0.2f), {9.5f, 130.5f, -11.5f}}, 0.31f);
  const Field upperBorder = Tube({ShoulderBladeTop + Vec(0.2f, 0, -0.15f), {10.2f, 142.75f, -7.5f}, {12.0f, 142.1f, -6.1f}}, 0.24f, 0.2f);
  // The socket: a pear, broad below, on a short neck.
  const Vec out = glm::normalize(Vec(0.76f, 0.08f, 0.64f));  // it faces this way
  // The last two sections lie 0.75 and 0.25 behind the socket's middle, along the way it faces,
  // and are taller than wide. The hollow itself is not made here but by the ball that is carved at
  // the end.
  const Field neck = Sweep({{{13.5f, 139.7f, -4.95f}, 1.35f, 0.6f}, {{14.1f, 139.9f, -4.3f}, 1.5f, 0.9f}, {Glenoid - out * 0.75f + Vec(0, -0.15f, 0), 1.85f, 1.2f}, {Glenoid - out * 0.25f + Vec(0, -0.15f, 0), 1.95f, 1.38f}},
                           {.side = {0, 1, 0}});
  const Field aboveSocket = Ellipsoid(Glenoid + Vec(-0.35f, 1.75f, -0.3f), {0.7f, 0.6f, 0.65f});
  const Field belowSocket = Ellipsoid({14.2f, 138.0f, -4.3f}, {0.6f, 1.0f, 0.6f}, {0, 0, -25});
  // The spine rises from the inner border to the free, broad acromion; its crest is thick, its root thin.
  const Field spine = Sheet({{{7.3f, 139.5f, -10.5f}, {10.1f, 139.8f, -8.85f}, {12.7f, 140.4f, -6.45f}, {14.0f, 140.9f, -4.9f}},
                             {{7.25f, 139.5f, -10.5f}, {10.0f, 140.2f, -9.9f}, {13.0f, 141.5f, -8.0f}, {14.8f, 142.1f, -6.5f}},
                             {{7.3f, 139.5f, -10.55f}, {9.8f, 140.5f, -10.7f}, {13.2f, 142.2f, -9.0f}, {15.7f, 143.2f, -7.45f}}},
                            {.thickness = 0.34f, .edge = 0.9f});
  // Up to x = 15.5 this follows the free edge of the spine's sheet and thickens it to a crest.
  // From there the first half width grows to 1.25 while the second stays near 0.4, so the same
  // sweep turns into the broad plate.
  const Field acromion = Sweep({{{7.3f, 139.45f, -10.45f}, 0.1f, 0.6f},
                                {{8.3f, 139.8f, -10.6f}, 0.16f, 0.55f},
                                {{9.6f, 140.4f, -10.7f}, 0.26f, 0.46f},
                                {{11.6f, 141.35f, -10.05f}, 0.33f, 0.42f},
                                {{14.0f, 142.7f, -8.6f}, 0.42f, 0.4f},
                                {{15.5f, 143.4f, -7.55f}, 0.6f, 0.42f},
                                {{16.6f, 143.5f, -6.5f}, 0.9f, 0.4f},
                                {{17.7f, 143.65f, -5.1f}, 1.25f, 0.42f},
                                {Acromion + Vec(-0.85f, 0.2f, 0.1f), 1.2f, 0.4f},
                                {{17.6f, 143.85f, -2.2f}, 0.9f, 0.36f}},
                               {.side = {0.75f, 0, 0.65f}, .ends = 0.8f, .square = 2.7f});
  // The raven's beak: up from the neck, then sharply forwards.
  const Field coracoid = Sweep({{{13.3f, 141.2f, -4.7f}, 1.15f, 0.9f}, {{13.15f, 142.0f, -3.8f}, 0.95f, 0.7f}, {{13.25f, 142.4f, -2.6f}, 0.8f, 0.54f}, {{13.75f, 142.2f, -1.2f}, 0.72f, 0.48f}, {Coracoid + Vec(-0.15f, 0.45f, -0.45f), 0.62f, 0.46f}},
                               {.side = {1, 0, 0.2f}, .ends = 0.9f});
  // The joins grow softer where a part should flow into the blade, as the neck with 1.0. The
  // capsule cuts the notch in the upper border and so must follow that border. The ball comes
  // last, so that no part fills the socket; it shares its centre with the humerus's head, whose
  // radius is 2.35, which leaves a gap of 0.27.
  return blade.Join(outerBorder, 0.35f)
      .Join(innerBorder, 0.6f)
      .Join(upperBorder, 0.5f)
      .Join(lowerCorner, 0.3f)
      .Join(neck, 1.0f)
      .Join(aboveSocket, 0.5f)
      .Join(belowSocket, 0.8f)
      .Join(spine, 0.35f)
      .Join(acromion, 0.4f)
      .Join(coracoid, 0.7f)
      .Carve(Capsule({12.1f, 142.25f, -5.95f}, {12.1f, 143.6f, -5.95f}, 0.42f), 0.25f)
      .Carve(Ball(Shoulder, 2.62f), 0.15f);
}

// The lower joint surface of the humerus, turned as on a lathe: the spool for the ulna, a groove, the ball for the radius.
Field ElbowRoller() {
  // The radii 1.24, 0.92, 1.08 and 0.92 make the spool with its waist, the ridge and the groove
  // beside the ball. The humerus joins this form and the ulna carves it out, grown by 0.13, so a
  // change here keeps both bones fitting.
  return Sweep({{ByElbow(-1.85f, -0.14f, 0.1f), 1.24f},
                {Elbow + Vec(-0.9f, -0.05f, 0.15f), 0.92f},
                {Elbow + Vec(0, 0.02f, 0.2f), 1.08f},
                {Elbow + Vec(0.7f, 0.08f, 0.25f), 0.92f}},
               {.side = {0, 1, 0}, .ends = 0.5f})
      .Join(Ellipsoid(ByElbow(1.3f, 0.12f, 0.48f), {1.02f, 1.1f, 1.14f}), 0.15f);
}

// The hook of the elbow with its beak.
Field Olecranon() {
  // The ulna joins this form and the humerus carves it out, grown by 0.1, to make room for it when
  // the arm is straight.
  const Field hook = Sweep({{ByElbow(-0.9f, 1.1f, -1.4f), 1.1f, 0.85f}, {ByElbow(-0.9f, 0.2f, -1.85f), 1.2f, 1.0f}, {ByElbow(-0.9f, -1.2f, -1.8f), 1.1f, 0.95f}, {ByElbow(-0.75f, -3.2f, -1.4f), 0.95f, 0.95f}}, {.ends = 0.8f, .square = 2.6f});
  const Field beak = Ellipsoid(ByElbow(-0.9f, 1.25f, -1.05f), {0.95f, 0.62f, 0.9f}, {12, 0, 0});
  return hook.Join(beak, 0.6f);
}

// The shaft is swept from the shoulder to the elbow, and then bumps, grooves and joint ends are
// added in an order that matters, because each carving cuts only what has been joined before it.
Field Humerus() {
  // Round above, three-edged in the middle, flat below.
  const auto edges = [](float angle, float along) {
    const float there = Smooth(0.3f, 0.5f, along) * (1 - Smooth(0.75f, 0.9f, along));
    // In full effect the three edges stand at 1.07 and the sides between them at 0.93; towards
    // both ends the factor goes back to 1.
    return 1 + there * 0.07f * std::cos(3 * (angle - 1.57f));
  };
  const Field shaft = Sweep({{{18.55f, 140.3f, -2.55f}, 1.75f, 1.8f},
                             {{18.55f, 138.3f, -2.4f}, 1.8f, 1.8f},
                             {{18.85f, 135.6f, -2.3f}, 1.4f, 1.4f},
                             {{19.4f, 131.0f, -2.3f}, 1.16f, 1.18f},
                             {{20.3f, 124.5f, -2.45f}, 1.1f, 1.12f},
                             {{21.05f, 118.5f, -2.85f}, 1.12f, 0.98f},
                             {ByElbow(-0.75f, 4.4f, 0), 1.6f, 0.84f},
                             {ByElbow(-0.4f, 2.0f, -0.2f), 2.35f, 0.74f},
                             {Elbow + Vec(-0.25f, 0.9f, -0.15f), 2.45f, 0.7f}},
                            {.profile = edges});
  // Where the head meets the rest, the crease is the anatomical neck.
  const Field head = Ball(Shoulder, 2.35f);
  const Field greater = Ellipsoid({19.25f, 140.0f, -2.95f}, {1.25f, 1.8f, 1.75f}, {0, 0, 8});
  const Field lesser = Ellipsoid({18.35f, 139.5f, -0.95f}, {0.85f, 1.15f, 0.75f}, {0, 0, -12});
  // The groove runs down the front between the two tubercles and then between the lips: at y = 136
  // it lies near x = 19.35, the lips at 19.95 and 18.65. Moving one of them calls for moving the
  // others.
  const Field groove = Tube({{19.55f, 142.2f, -1.2f}, {19.5f, 139.8f, -0.65f}, {19.35f, 136.5f, -0.7f}, {19.35f, 133.0f, -0.65f}, {19.45f, 129.5f, -0.2f}}, 0.45f, 0.35f);
  const Field lips = Tube({{19.7f, 139.4f, -1.7f}, {19.95f, 136.0f, -1.35f}, {20.0f, 131.5f, -1.5f}, DeltoidTuberosity + Vec(0.3f, 0, 0.5f), {20.6f, 122.0f, -2.4f}}, 0.4f, 0.3f).Join(Tube({{18.5f, 138.8f, -1.0f}, {18.65f, 136.0f, -1.25f}, {18.95f, 131.5f, -1.55f}, DeltoidTuberosity + Vec(-0.6f, 0.5f, 0.05f)}, 0.4f, 0.2f));
  const Field deltoid = Ellipsoid(DeltoidTuberosity + Vec(0.5f, 0, 0.1f), {0.5f, 2.9f, 0.75f}, {0, 0, 8});
  // It winds down the back of the shaft from the inner to the outer side. At y = 124 it reaches
  // forwards to z = -3.43 while the shaft's back lies near -3.57, so it is only about 0.14 deep
  // before blending.
  const Field radialGroove = Tube({{18.2f, 131.0f, -4.4f}, {19.4f, 128.0f, -4.0f}, {20.8f, 124.0f, -3.93f}, {22.3f, 120.0f, -3.5f}, ByElbow(1.1f, 6.2f, 0.2f)}, 0.5f);

  const Field innerKnob = Ellipsoid(ByElbow(-2.75f, 1.15f, -0.55f), {0.95f, 0.8f, 0.68f}, {0, 0, 25});
  const Field outerKnob = Ellipsoid(ByElbow(1.95f, 1.2f, -0.1f), {0.7f, 0.95f, 0.65f});
  // Each crest ends inside the knob on its side, so that the edge of the shaft leads into it
  // without a gap.
  const Field crests = Tube({{21.2f, 121.0f, -2.8f}, {21.75f, 118.0f, -3.0f}, ByElbow(0.6f, 4.2f, 0), ByElbow(1.85f, 1.6f, -0.1f)}, 0.3f, 0.42f).Join(Tube({{20.8f, 121.0f, -2.8f}, {20.5f, 118.0f, -3.0f}, ByElbow(-2.0f, 4.2f, -0.2f), ByElbow(-2.6f, 1.6f, -0.5f)}, 0.3f, 0.42f));
  // The groove is carved before the head is joined, so it cannot cut into the ball, and the head's
  // join of 0.08 is small enough to keep the crease around it. The radial groove follows the
  // deltoid's swelling, which would otherwise cover it. The hollows above the elbow and the room
  // for the ulna's hook come before the roller: carved after it, the hook would bite into the
  // joint surface.
  return shaft.Join(greater, 0.9f)
      .Join(lesser, 0.6f)
      .Join(lips, 0.7f)
      .Carve(groove, 0.4f)
      .Join(head, 0.08f)
      .Join(deltoid, 1.0f)
      .Carve(radialGroove, 0.7f)
      .Join(crests, 0.8f)
      .Join(innerKnob, 0.8f)
      .Join(outerKnob, 0.7f)
      .Carve(Ellipsoid(ByElbow(-0.8f, 1.65f, -1.35f), {1.25f, 1.25f, 1.05f}), 0.35f)
      .Carve(Ellipsoid(ByElbow(-0.9f, 1.75f, 1.0f), {0.95f, 0.75f, 0.55f}), 0.3f)
      .Carve(Ellipsoid(ByElbow(1.05f, 1.8f, 0.85f), {0.65f, 0.5f, 0.45f}), 0.3f)
      .Carve(Olecranon().Grown(0.1f), 0.12f)
      .Join(ElbowRoller(), 0.25f);
}

// The ulna takes its upper joint from the forms it shares with the humerus: it joins the hook and
// carves out the roller. The shaft narrows to 0.54 above the wrist and widens again to 0.84 at its
// lower head.
Field Ulna() {
  // Three-edged: the sharpest edge looks at the radius, one runs down the back from the elbow.
  const auto edges = [](float angle, float along) {
    const float there = Smooth(0.08f, 0.2f, along) * (1 - Smooth(0.68f, 0.88f, along));
    // At angle 0 both terms add up to 1.14, while the other two edges, a third of a turn away,
    // reach 1.09. That makes the first the sharpest.
    return 1 + there * (0.09f * std::cos(3 * angle) + 0.05f * Edge(angle, 0, 0.6f));
  };
  const Field shaft = Sweep({{ByElbow(-0.8f, -2.2f, -1.2f), 1.0f, 1.15f},
                             {ByElbow(-0.5f, -4.6f, -1.1f), 0.88f, 1.08f},
                             {{22.6f, 101.5f, -4.1f}, 0.74f, 0.84f},
                             {{23.8f, 95.5f, -3.6f}, 0.64f, 0.68f},
                             {InHand(-2.03f, 4.16f, -1.17f), 0.54f, 0.55f},
                             {InHand(-1.73f, 1.98f, -0.84f), 0.66f, 0.66f},
                             {InHand(-1.66f, 1.06f, -0.73f), 0.84f, 0.82f}},
                            {.ends = 0.55f, .profile = edges});
  // Below the joint, the coronoid process.
  const Field coronoid = Sweep({{ByElbow(-0.65f, -4.4f, -1.05f), 0.8f, 0.85f}, {ByElbow(-0.8f, -2.6f, -0.6f), 1.08f, 0.85f}, {ByElbow(-0.85f, -1.8f, 0.2f), 1.12f, 0.7f}, {ByElbow(-0.9f, -1.45f, 1.1f), 0.95f, 0.5f}}, {.ends = 0.8f});
  const Field tuberosity = Ellipsoid(ByElbow(-0.75f, -3.9f, -0.15f), {0.45f, 0.85f, 0.3f}, {-12, 0, 0});
  const Field supinatorCrest = Tube({ByElbow(0.3f, -2.2f, -1.3f), ByElbow(0.3f, -4.4f, -1.1f), {22.9f, 103.0f, -4.15f}}, 0.35f, 0.25f);
  // The roller is carved after hook and coronoid process are joined, so that both together form
  // the notch around it. The disc leaves room for the head of the radius: 1.12 against that head's
  // 1.06. The small point at the wrist is joined last, and no carving touches it.
  return shaft.Join(Olecranon(), 0.7f)
      .Join(coronoid, 0.8f)
      .Join(tuberosity, 0.7f)
      .Join(supinatorCrest, 0.5f)
      .Carve(ElbowRoller().Grown(0.13f), 0.1f)
      .Carve(Disc(RadialHead + Vec(0.05f, -0.5f, 0), {0.05f, 1, 0}, 1.12f, 0.9f, 0.2f), 0.15f)
      .Join(Capsule(InHand(-1.92f, 1.02f, -1.26f), InHand(-1.91f, 0.27f, -1.35f), 0.42f, 0.24f), 0.4f);
}

// Above, a round disc turns against humerus and ulna; below, the shaft widens from about 0.65 to
// 1.72 to carry the wrist.
Field Radius() {
  const Vec down = glm::normalize(Vec(0.04f, -1, 0.02f));
  // The dish has a radius of 1.72 and the ball of the humerus one of about 1.1, so the dish is
  // flatter than the ball that rests in it.
  const Field head = Disc(RadialHead + Vec(0, -0.15f, 0), down, 1.06f, 0.56f, 0.28f).Carve(Ball(ByElbow(1.3f, 0.4f, 0.35f), 1.72f), 0.15f);
  // The edge that looks at the ulna is sharp, the outer side round.
  const auto edges = [](float angle, float along) {
    const float there = Smooth(0.16f, 0.32f, along) * (1 - Smooth(0.66f, 0.86f, along));
    // At half a turn the factor is 1 + 0.08 + 0.1 = 1.18, on the opposite side 0.92. The ulna has
    // its sharpest edge at angle 0, so the two edges face each other.
    return 1 + there * (0.08f * std::cos(3 * (angle - 3.14159f)) + 0.1f * Edge(angle, 3.14159f, 0.6f));
  };
  const Field shaft = Sweep({{RadialHead + Vec(0.02f, -0.4f, 0), 0.8f, 0.8f},
                             {ByElbow(1.48f, -2.9f, 0.25f), 0.64f, 0.64f},
                             {ByElbow(1.7f, -4.8f, 0.35f), 0.66f, 0.66f},
                             {{24.55f, 103.5f, -2.8f}, 0.7f, 0.68f},
                             {{25.9f, 98.0f, -2.8f}, 0.76f, 0.66f},
                             {{27.0f, 92.9f, -2.45f}, 0.84f, 0.68f},
                             {InHand(0.34f, 3.2f, -0.21f), 1.2f, 0.84f},
                             {InHand(0.44f, 1.36f, -0.09f), 1.62f, 1.02f},
                             {InHand(0.43f, 0.55f, -0.03f), 1.72f, 1.05f}},
                            {.ends = 0.4f, .profile = edges});
  const Field tuberosity = Ellipsoid(ByElbow(1.15f, -4.4f, 0.7f), {0.5f, 1.05f, 0.55f}, {0, 0, 6});
  const Field styloid = Capsule(InHand(1.41f, 1.23f, 0.16f), InHand(1.62f, -0.21f, 0.21f), 0.95f, 0.45f);
  const Field listersKnob = Ellipsoid(InHand(0.5f, 1.52f, -1.03f), {0.28f, 0.75f, 0.3f});
  // The two furrows pass on either side of the knob. They are carved after it is joined, so it
  // stays as a ridge between them.
  const Field tendons = Tube({InHand(1.35f, 2.74f, -1.28f), InHand(1.07f, 0.15f, -1.34f)}, 0.4f).Join(Tube({InHand(0.02f, 2.91f, -1.41f), InHand(-0.31f, 0.33f, -1.48f)}, 0.4f));
  // The last two carvings are the joints: a wide shallow dish for the wrist, and a ball of radius
  // 1.0 beside it for the lower head of the ulna, whose half width is 0.84.
  return shaft.Join(head, 0.35f)
      .Join(tuberosity, 0.5f)
      .Join(styloid, 0.6f)
      .Join(listersKnob, 0.35f)
      .Carve(tendons, 0.4f)
      .Carve(Ellipsoid(InHand(0.07f, -1.02f, -0.04f), {1.75f, 1.2f, 0.95f}, {0, 0, 8}), 0.15f)
      .Carve(Ball(InHand(-1.74f, 1.27f, -0.73f), 1.0f), 0.15f);
}

// Behind, the blade is hollow along its thick outer border and bulges in the middle; in front, ridges run from the inner border towards the neck.
// All that is too low to be formed.
Painter ScapulaPainter() {
  // The shift is about 0.33 long, a little less than the blade's thickness. It moves a line
  // towards one face, so that it comes to lie on that face when it is drawn onto the bone.
  const Vec front(-0.25f, 0, 0.22f), behind = -front;
  const std::vector<MuscleLine> lines = {{{Vec(7.5f, 133.6f, -11.7f) + front, Vec(9.8f, 135.6f, -10.0f) + front, Vec(11.8f, 137.4f, -7.8f) + front}, 0.42f, 0.04f},
                                         {{Vec(7.1f, 136.4f, -11.2f) + front, Vec(9.5f, 137.8f, -9.4f) + front, Vec(12.1f, 138.7f, -7.0f) + front}, 0.42f, 0.04f},
                                         {{Vec(7.2f, 139.2f, -10.5f) + front, Vec(9.6f, 139.6f, -8.9f) + front, Vec(12.2f, 139.7f, -6.5f) + front}, 0.42f, 0.04f},
                                         {{Vec(12.9f, 137.6f, -6.4f) + behind, Vec(11.0f, 134.2f, -9.1f) + behind, Vec(9.7f, 131.7f, -10.9f) + behind}, 0.25f, 0.03f}};
  return WithMuscleLines("scapula", lines, [plain = InHollows("scapula", PainterFor("bone"))](Vec p, Vec normal, const FieldNode& body) {
    Paint paint = plain(p, normal, body);
    // `along` is 0 at y = 139 and 1 at 130.5. Halfway, at 134.75, the fossa's middle is x = 9.4
    // and its half width 1.85; a point there gets the full bulge of 0.3. The clamp keeps the half
    // width between 1.1 and 2.6, so the division holds beyond both ends.
    const float along = (139 - p.y) / 8.5f, middle = Mix(10.3f, 8.5f, along), across = (p.x - middle) / Mix(2.6f, 1.1f, std::clamp(along, 0.f, 1.f));  // of the lower fossa
    const float bulge = std::exp(-across * across) * Smooth(0, 0.25f, along) * Smooth(1, 0.75f, along);
    // Dividing by the depth below y = 142 gives places on one line through (14, 142) the same
    // first coordinate: (9, 132) and (11.5, 137) both give -7. The lower bound of 1 keeps the
    // divisor from reaching 0 near the neck.
    const float furrows = Noise(Vec((p.x - 14) / std::max(142 - p.y, 1.f) * 14, p.y / 5, 0), 95);  // they fan out from the neck
    // The furrows are full from `along` 0.2 to 0.7 and gone at 0 and 0.9, so they stop before the
    // spine and the lower corner.
    const float blade = Smooth(0.1f, 0.3f, std::min(along + 0.1f, 1 - along));
    paint.height += 0.3f * bulge + 0.015f * blade * furrows;
    paint.colour *= 1 + 0.05f * blade * furrows;
    return paint;
  });
}

// The first two lines end at the same place and so close to a V below the tuberosity, with the
// third between them. The fourth and fifth follow the lips of the groove, and take the height that
// MuscleLine gives by default.
std::vector<MuscleLine> LinesOfHumerus() {
  return {{{{20.1f, 131.5f, -1.3f}, {20.9f, 128.5f, -1.4f}, {21.4f, 125.5f, -1.9f}, {21.4f, 123.2f, -2.4f}}, 0.4f, 0.055f},  // around the deltoid tuberosity
          {{{20.5f, 131.0f, -3.1f}, {21.2f, 128.5f, -3.1f}, {21.6f, 125.5f, -2.8f}, {21.4f, 123.2f, -2.4f}}, 0.4f, 0.055f},
          {{{21.1f, 130.0f, -2.2f}, {21.6f, 127.5f, -2.2f}, {21.7f, 125.0f, -2.3f}}, 0.5f, 0.035f},
          {{{19.8f, 138.5f, -0.9f}, {20.0f, 135.5f, -1.0f}, {20.1f, 131.8f, -1.1f}}, 0.32f},
          {{{18.6f, 138.0f, -0.8f}, {18.75f, 135.5f, -0.95f}, {19.0f, 131.5f, -1.2f}}, 0.26f},
          {{{21.9f, 121.0f, -2.9f}, {22.4f, 118.0f, -3.0f}, Elbow + Vec(1.9f, 2.6f, -0.2f)}, 0.24f, 0.04f}};
}

// The bone's name goes to the list and again to its painter, which finds the field by it, so both
// must be the same. A painter asks for that field at its first painted point, not when it is made
// here.
const Shapes shapes([](ShapeList& list) {
  list.Add("clavicula", 1130, Clavicle);
  list.Add("scapula", 2930, Scapula).Painted(ScapulaPainter());
  // The ends carry the forms.
  list.Add("humerus", 3240, Humerus).Finer([] { return Ball(Shoulder, 5).Join(Ball(Elbow + Vec(0, 0.5f, 0), 4)); }, 0.62f).Painted(ShaftPainter("humerus", {18.6f, 140, -2.4f}, Elbow, LinesOfHumerus()));
  // The shaft's ends given to the painter set the direction of the furrows and where they fade, so
  // they have to follow the sweep in Ulna(). The second line runs along the supinator crest formed
  // there.
  list.Add("ulna", 1400, Ulna).Finer([] { return Ball(Elbow, 5).Join(Ball(InHand(-1.73f, 0.87f, -0.85f), 2)); }, 0.58f).Painted(ShaftPainter("ulna", Elbow, {26.0f, 87.8f, -2.5f}, {{{{23.2f, 103.0f, -3.8f}, {24.0f, 98.0f, -3.5f}, {24.9f, 93.5f, -3.1f}}, 0.2f}, {{ByElbow(0.2f, -2.6f, -1.4f), ByElbow(0.2f, -4.6f, -1.3f), {23.1f, 103.5f, -4.5f}}, 0.25f}}));
  list.Add("radius", 1400, Radius).Finer([] { return Ball(RadialHead, 2.5f).Join(Ball(InHand(0.43f, 0.86f, -0.11f), 3)); }, 0.5f).Painted(ShaftPainter("radius", RadialHead, Wrist, {{{{24.2f, 103.5f, -2.9f}, {25.4f, 98.0f, -2.9f}, {26.5f, 93.0f, -2.6f}}, 0.2f}, {{{26.3f, 101.0f, -2.6f}, {26.7f, 99.0f, -2.6f}, {27.1f, 97.0f, -2.6f}}, 0.4f, 0.02f}}));
});

}  // namespace
}  // namespace sample
