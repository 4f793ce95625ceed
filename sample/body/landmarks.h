// The body's measures: where joints and prominent points lie, so that everything that is modelled apart fits together.
// A man of 175 cm, standing, palms to the front. Centimetres; x to the body's left, y up, z to the front; the soles on y = 0.
// Paired points are those of the left side; Mirror() gives the right one.
#pragma once

#include "sculpt/Field.h"

namespace sample::mark {

// ---- head (the line from ear hole to lower orbital edge is level, at y = 162)
inline constexpr Vec NasalSpine{0, 159.85f, 9.2f};
inline constexpr Vec Eye{3.15f, 163.6f, 6.9f};         // centre of the eyeball, radius 1.2
inline constexpr Vec EarHole{5.9f, 162.0f, 0.0f};
inline constexpr Vec Eardrum{4.2f, 161.9f, -0.1f};        // its middle, where the malleus ends
inline constexpr Vec JawJoint{5.0f, 161.6f, 1.3f};
inline constexpr Vec JawAngle{4.8f, 154.8f, 2.0f};
inline constexpr Vec Hyoid{0, 152.6f, 4.6f};
inline constexpr Vec AdamsApple{0, 150.2f, 4.4f};

// ---- trunk
inline constexpr Vec JugularNotch{0, 142.0f, 3.1f};    // upper edge of the sternum
inline constexpr Vec SternalAngle{0, 137.5f, 5.2f};
inline constexpr Vec SternumEnd{0, 127.6f, 7.4f};      // where the xiphoid process begins
inline constexpr Vec XiphoidTip{0, 124.2f, 7.6f};
inline constexpr Vec Navel{0, 107.0f, 9.0f};           // on the skin
inline constexpr Vec Nipple{9.6f, 129.2f, 8.75f};
inline constexpr Vec FemaleNipple{11.2f, 126.3f, 14.0f};
inline constexpr Vec SacralBase{0, 102.0f, -2.9f};     // centre of the sacrum's upper end plate, which slopes 40 degrees
inline constexpr Vec SacralTip{0, 92.1f, -7.95f};
inline constexpr Vec RightTestis{0, 0.5f, 0};  // it hangs higher than the left one
inline constexpr Vec CoccyxTip{0, 90.1f, -6.3f};

// ---- pelvis
inline constexpr Vec IliacCrest{13.9f, 105.4f, -0.8f};        // highest point
inline constexpr Vec FrontSpine{12.3f, 99.0f, 5.4f};          // anterior superior iliac spine
inline constexpr Vec LowerFrontSpine{10.6f, 95.4f, 4.6f};
inline constexpr Vec BackSpine{4.2f, 99.6f, -8.6f};           // posterior superior iliac spine
inline constexpr Vec IschialSpine{5.25f, 90.4f, -4.8f};
inline constexpr Vec PubicTubercle{2.6f, 90.6f, 6.0f};
inline constexpr Vec PubicJoint{0, 88.9f, 5.4f};              // centre of the symphysis
// The ligament in the groin, from the front spine to the tubercle: the lower border of the belly's outermost muscle.
std::vector<Vec> GroinLigament();
// The deep inguinal ring, lateral to the artery of the abdominal wall. What comes out there has passed behind that artery.
inline constexpr Vec DeepRing{6.5f, 96.6f, 6.0f}, BehindEpigastric{5.6f, 97.9f, 4.85f};
// Below the middle of that ligament the vessels of the leg begin.
inline constexpr Vec ArteryInGroin{6.1f, 92.45f, 6.3f}, VeinInGroin{5.15f, 92.2f, 6.05f};

// ---- shoulder and arm
inline constexpr Vec SternoclavicularJoint{2.3f, 142.2f, 3.0f};
inline constexpr Vec OverFirstRib{7.7f, 143.85f, 0.4f};        // where the artery of the arm crosses it
inline constexpr Vec VeinOverFirstRib{7.5f, 143.4f, 1.45f};
inline constexpr Vec AcromioclavicularJoint{16.6f, 144.2f, -2.4f};
inline constexpr Vec Acromion{18.8f, 143.6f, -3.4f};          // outermost point
inline constexpr Vec Coracoid{14.6f, 141.4f, 0.6f};           // tip of the coracoid process
inline constexpr Vec Glenoid{15.3f, 140.2f, -3.2f};           // centre of the socket, which faces out and forwards
inline constexpr Vec ShoulderBladeTop{7.8f, 143.4f, -8.8f};   // upper inner corner
inline constexpr Vec ShoulderBladeTip{8.4f, 128.6f, -12.2f};  // lower corner
inline constexpr Vec Shoulder{17.4f, 140.4f, -2.6f};          // centre of the humeral head, radius 2.35
inline constexpr Vec Elbow{22.3f, 110.8f, -3.2f};             // middle of the hinge axis
// Places beside it, so that whatever passes the joint moves with it.
constexpr Vec ByElbow(float x, float y, float z) { return Elbow + Vec(x, y, z); }
inline constexpr Vec RadialHead = ByElbow(1.4f, -1.4f, 0.2f);
inline constexpr Vec Wrist{27.7f, 86.6f, -1.6f};              // middle of the joint line
inline constexpr Vec DeltoidTuberosity{20.2f, 126.5f, -2.4f};

// ---- leg
inline constexpr Vec Hip{8.9f, 92.6f, 0.0f};                  // centre of the femoral head, radius 2.4
inline constexpr Vec LesserTrochanter{10.9f, 85.6f, -2.4f};
inline constexpr Vec Knee{8.2f, 46.8f, 0.2f};                 // middle of the joint line
inline constexpr Vec Ankle{7.7f, 7.8f, -3.0f};                // middle of the top of the talus
// Places beside the two, as by the elbow.
constexpr Vec ByKnee(float x, float y, float z) { return Knee + Vec(x, y, z); }
constexpr Vec ByAnkle(float x, float y, float z) { return Ankle + Vec(x, y, z); }
inline constexpr Vec Patella = ByKnee(0.3f, 3.2f, 4.1f);
inline constexpr Vec TibialTuberosity = ByKnee(0.5f, -4.1f, 2.9f);
inline constexpr Vec FibularHead = ByKnee(3.7f, -2.6f, -2.1f);
inline constexpr Vec InnerMalleolus = ByAnkle(-2.6f, -0.9f, 0.5f);    // tip
inline constexpr Vec OuterMalleolus = ByAnkle(2.7f, -2.0f, -0.9f);    // tip
inline constexpr Vec AnkleAxis = ByAnkle(0.05f, -1.95f, -0.1f);       // around which the talus rolls
// A place in the foot, which stands on the ground and moves with the ankle: y is the height above the sole.
constexpr Vec InFoot(float x, float y, float z) { return {Ankle.x + x, y, Ankle.z + z}; }
inline constexpr Vec Heel = InFoot(-0.2f, 3.4f, -5.3f);       // rearmost point of the bone

// ---- spine
struct VertebraSpot {
  const char* id;     // in the structures table
  Vec centre;         // of the body
  float tilt;         // degrees its upper end leans forwards
  float height;       // of the body, in the middle
  float width, depth; // of the body's upper end, side to side and front to back
  Vec Up() const;
  Vec Front() const;
  // Out of the vertebra's own axes: x left, y up along the body, z forwards.
  Vec At(Vec local) const;
};
// 1 to 24: the atlas to the fifth lumbar vertebra. C1-C7 are 1-7, T1-T12 are 8-19, L1-L5 are 20-24.
const VertebraSpot& Vertebra(int number);
// Along the front of the spine from vertebra `from` to the one before `to`, `side` centimetres from the middle.
std::vector<Vec> AlongSpine(int from, int to, float side, float front);
// The hole in the side process of the vertebrae of the neck, through which their artery runs: its middle, in the vertebra's own axes.
Vec HoleInProcess(int number);
// The middle of the spinal canal behind a vertebra's body; 0 is where the skull opens into it.
Vec SpinalCanal(float vertebra);
// The way of the left nerve below a vertebra, from the canal until it is past the bones. 25 to 28 come out of the sacrum.
std::vector<Vec> SpinalNerve(int number);
// Its root, from within the cord until the nerve begins. Those of the loins hang in the cauda equina.
std::vector<Vec> NerveRoot(int number);
// In the neck it is made of fine strands, which leave the cord below each other, in front and behind.
std::vector<std::vector<Vec>> NerveRootlets(int number);

// ---- ribs, 1 to 12
// The middle line of the left rib from its head to its front end.
std::vector<Vec> RibPath(int number);
// Its cartilage, from the rib's end to the sternum (8 to 10: to the cartilage above; 11 and 12: a short cap).
std::vector<Vec> CostalCartilagePath(int number);
// How high the rib is (its half thickness is a bit less than half of that).
float RibHeight(int number);
// How far its upper border leans towards the lungs, in degrees: the first one lies flat.
float RibLean(int number);
// A place beside such a path, `up` and `out` of its middle in the section of a bone that leans so.
Vec BesideRib(const std::vector<Vec>& path, float along, float lean, float up, float out);
// A place in the wall between a rib and the next, `down` from the lower border of the upper one and `out` of the middle of both.
Vec BelowRib(int number, float along, float down, float out);

// ---- hand and foot. Rays 1 to 5: thumb or great toe to little finger or toe.
// Joints from the base of the metacarpal or metatarsal to the tip: base, knuckle, (middle joint), last joint, tip.
std::vector<Vec> FingerJoints(int ray);
std::vector<Vec> ToeJoints(int ray);
// Axes of the hand: x towards the thumb, y towards the elbow, z out of the palm.
Mat HandAxes();
// A place in these axes, from the middle of the wrist: in the hand, and of whatever passes the wrist.
Vec InHand(float x, float y, float z);
// What hangs in the left half of the scrotum, at the height of the right one.
Vec WithRightTestis(Vec p);

}  // namespace sample::mark
