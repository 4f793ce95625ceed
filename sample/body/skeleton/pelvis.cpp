// The hip bone.
#include "body/landmarks.h"
#include "body/skeleton/MuscleLines.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// The socket opens to the side, forwards and down.
const Vec SocketOut = glm::normalize(Vec(0.80f, -0.42f, 0.36f));

Field Ilium() {
  // The wing: rows from the hip joint up to the crest, each from back to front.
  const Field wing = Sheet({{{6.5f, 96.0f, -5.0f}, {7.2f, 96.0f, -4.3f}, {8.0f, 95.8f, -3.0f}, {8.9f, 95.6f, -0.8f}, {9.4f, 95.3f, 1.8f}, {9.9f, 94.9f, 3.7f}},
                            {{5.1f, 97.4f, -7.3f}, {6.6f, 98.6f, -6.4f}, {8.3f, 98.8f, -4.0f}, {10.0f, 98.6f, -0.9f}, {10.7f, 97.7f, 2.0f}, {10.9f, 96.9f, 3.9f}},
                            {BackSpine + Vec(0.4f, -0.8f, 0.4f), {6.2f, 101.2f, -7.2f}, {9.3f, 102.3f, -4.5f}, {12.0f, 102.3f, -0.9f}, {12.5f, 100.7f, 2.6f}, FrontSpine + Vec(-0.5f, -0.5f, -0.6f)},
                            {BackSpine + Vec(0.2f, 0.4f, 0.1f), {6.1f, 103.2f, -7.7f}, {10.3f, 105.0f, -4.7f}, IliacCrest + Vec(-0.5f, -0.5f, 0.1f), {13.7f, 102.6f, 3.1f}, FrontSpine + Vec(-0.1f, 0.2f, -0.2f)}},
                           {.thickness = 1.1f, .profile = [](float along, float across) {
                              const float hollow = std::exp(-std::pow((along - 0.5f) / 0.26f, 2.f) - std::pow((across - 0.6f) / 0.24f, 2.f));
                              const float pillar = std::exp(-std::pow((along - 0.74f) / 0.1f, 2.f));
                              return Mix(1.3f, 0.95f, across) * (1 - 0.55f * hollow) * Mix(1.4f, 1, Smooth(0, 0.3f, along)) + 0.35f * pillar;
                            }});
  // The crest is thick, thickest at its knob a hand's breadth behind the front spine.
  const Field crest = Sweep({{BackSpine + Vec(0.3f, -0.2f, 0.1f), 0.75f, 0.75f},
                             {{6.1f, 103.0f, -7.75f}, 0.55f, 0.8f},
                             {{10.3f, 104.9f, -4.75f}, 0.52f, 0.6f},
                             {IliacCrest + Vec(-0.6f, -0.6f, 0), 0.55f, 0.72f},
                             {{13.85f, 103.2f, 2.2f}, 0.6f, 0.88f},
                             {{13.35f, 101.0f, 4.2f}, 0.55f, 0.62f},
                             {FrontSpine + Vec(0, 0.2f, -0.2f), 0.62f, 0.62f}},
                            {.side = {0, 1, 0}});
  // On a buttress that rises from the socket.
  const Field lowerFrontSpine = Ball(LowerFrontSpine + Vec(-0.55f, 0.15f, -0.8f), 0.62f).Join(Capsule(LowerFrontSpine + Vec(-0.7f, -0.2f, -1.5f), {9.5f, 94.3f, 2.0f}, 1.0f, 1.15f), 1.2f);
  const Field lowerBackSpine = Ellipsoid({4.95f, 96.6f, -7.6f}, {0.6f, 0.95f, 0.7f});
  // The side of its joint with the sacrum, which is carved out of it.
  const Field ear = Tube({{7.1f, 100.7f, -5.5f}, {6.6f, 99.3f, -5.5f}, {6.0f, 98.0f, -6.2f}}, 0.75f, 0.7f);
  return wing.Join(crest, 0.9f).Join(lowerFrontSpine, 1.1f).Join(lowerBackSpine, 0.7f).Join(ear, 1.4f);
}

Field Ischium() {
  const Field column = Sweep({{{7.4f, 95.6f, -2.3f}, 0.95f, 1.3f},
                              {{7.1f, 93.0f, -2.2f}, 1.15f, 1.4f},
                              {{7.0f, 90.0f, -2.2f}, 1.35f, 1.45f},
                              {{6.85f, 88.4f, -2.7f}, 1.35f, 1.4f},
                              {{6.45f, 86.9f, -2.85f}, 1.65f, 1.8f},
                              {{6.0f, 85.7f, -2.2f}, 1.3f, 1.5f}},
                             {.ends = 0.9f});
  const Field spine = Capsule({6.5f, 91.3f, -3.4f}, IschialSpine + Vec(0.1f, 0.05f, 0.1f), 1.0f, 0.32f);
  const Field branch = Sweep({{{6.0f, 85.5f, -1.6f}, 1.0f, 0.8f}, {{4.75f, 85.75f, 0.9f}, 1.1f, 0.5f}, {{3.2f, 86.8f, 3.0f}, 1.1f, 0.48f}, {{1.5f, 88.3f, 4.75f}, 1.3f, 0.62f}}, {.side = {0.55f, 0.8f, 0}});
  return column.Join(spine, 0.8f).Join(branch, 0.8f);
}

Field Pubis() {
  const Field branch = Sweep({{{8.1f, 94.0f, 2.3f}, 1.35f, 1.05f}, {{6.2f, 92.7f, 3.8f}, 0.95f, 0.85f}, {{4.1f, 91.2f, 5.1f}, 0.8f, 0.7f}, {PubicTubercle + Vec(-0.6f, -0.5f, -0.35f), 0.95f, 0.65f}}, {.side = {0, 1, 0}});
  // Beside the joint of both it is broad and flat, and turns down into the branch that runs to the ischium.
  const Field body = Sweep({{{1.35f, 89.9f, 5.5f}, 1.25f, 0.64f}, {{1.25f, 89.1f, 5.25f}, 1.2f, 0.74f}, {{1.45f, 88.2f, 4.7f}, 0.96f, 0.64f}, {{2.4f, 87.6f, 3.75f}, 0.7f, 0.46f}}, {.side = {0.8f, 0.6f, 0}, .ends = 0.9f, .square = 2.5f});
  const Field crest = Block({1.3f, 89.2f, 5.25f}, {1.45f, 1.8f, 0.75f}, 0.74f, {-22, 0, 12}).Keep(HalfSpace({0, 89.6f, 5.3f}, {0, -1, 0.2f}), 0.5f);
  const Field comb = Tube({{7.0f, 94.2f, 2.9f}, {4.9f, 92.5f, 4.6f}, PubicTubercle + Vec(0.2f, 0.3f, -0.25f)}, 0.3f, 0.25f);
  const Field hump = Ellipsoid({7.9f, 94.7f, 2.9f}, {1.0f, 0.7f, 0.8f});
  return branch.Join(crest, 0.7f).Join(body, 0.4f).Join(comb, 0.5f).Join(hump, 0.8f).Join(Ball(PubicTubercle + Vec(0, -0.1f, 0.05f), 0.42f), 0.4f);
}

Field HipBone() {
  const Field roof = Ellipsoid({8.4f, 95.3f, -0.7f}, {1.5f, 1.8f, 2.9f}, {6, 14, 0});
  const Field cup = Ball(Hip, 3.2f).Keep(HalfSpace(Hip + SocketOut * 0.7f, SocketOut), 0.35f);
  const Field rim = Torus(Hip + SocketOut * 0.4f, SocketOut, 3.02f, 0.48f);
  // Towards the pelvis the bone behind the socket is flat.
  const Field innerWall = Ellipsoid({6.8f, 93.2f, -0.3f}, {1.0f, 3.6f, 3.2f}, {0, 8, -8});
  // The greater sciatic notch is a deep hook: its upper limb runs level to the back spine, the lower one down to the ischial spine.
  const Field notch = Sweep({{{7.2f, 95.5f, -3.75f}, 3, 0.75f}, {{6.6f, 94.5f, -5.0f}, 3, 1.65f}, {{5.4f, 92.7f, -7.6f}, 3, 2.75f}}, {.side = glm::normalize(Vec(0.91f, 0, -0.41f))});
  const Field brim = Tube({{6.0f, 97.6f, -5.8f}, {7.2f, 96.4f, -3.2f}, {7.5f, 95.3f, 0.0f}, {6.7f, 93.8f, 2.9f}, {4.2f, 91.9f, 4.95f}}, 0.35f, 0.25f);

  // The joint surface is a horseshoe around a rough pit, open below.
  const Vec below = glm::normalize(Vec(0, -1, 0.25f) - SocketOut * glm::dot(Vec(0, -1, 0.25f), SocketOut));
  const Field pit = Capsule(Hip - SocketOut * 1.62f, Hip - SocketOut * 0.9f + below * 1.9f, 1.32f, 1.15f).Join(Capsule(Hip + below * 2.2f, Hip + below * 3.6f + SocketOut * 0.6f, 1.0f), 0.4f);

  return Ilium().Join(Ischium(), 0.9f)
      .Join(roof, 1.0f)
      .Join(innerWall, 1.4f)
      .Join(cup, 1.2f)
      .Join(Pubis(), 0.8f)
      .Join(brim, 0.7f)
      .Join(rim, 0.6f)
      .Carve(Ball(Hip, 2.6f), 0.4f)
      .Carve(pit, 0.2f)
      .Carve(notch, 0.5f)
      .Carve(FieldOf("os sacrum").Grown(0.1f), 0.7f)
      .Keep(HalfSpace({0.2f, 0, 0}, {-1, 0, 0}), 0.1f);
}

// The gluteal lines, between the muscles of the buttocks on the outer side of the wing.
std::vector<MuscleLine> GlutealLines() {
  const Vec out(0.5f, -0.27f, -0.37f);
  return {{{Vec(13.3f, 103.4f, 1.5f) + out, Vec(12.1f, 103.2f, -1.0f) + out, Vec(10.3f, 102.3f, -3.5f) + out, Vec(8.6f, 100.6f, -5.0f) + out, Vec(7.6f, 98.4f, -5.2f) + out}, 0.26f, 0.06f},
          {{Vec(8.3f, 104.0f, -6.3f) + out, Vec(7.3f, 101.8f, -6.6f) + out, Vec(6.7f, 99.6f, -6.5f) + out}, 0.26f, 0.06f},
          {{Vec(11.5f, 97.5f, 3.0f) + out, Vec(10.7f, 98.5f, 1.0f) + out, Vec(9.6f, 98.6f, -1.2f) + out, Vec(8.5f, 97.6f, -3.2f) + out}, 0.22f, 0.05f}};
}

const Shapes shapes([](ShapeList& list) { list.Add("os coxae", 3880, HipBone).Finer([] { return Ball(Hip, 4.4f); }, 0.42f).Painted(WithMuscleLines("os coxae", GlutealLines())); });

}  // namespace
}  // namespace sample
