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
  // The wing: rows from the hip joint up to the crest, each from back to front. Seen from above it is an S: hollow outside at the back, inside at the front.
  const Field wing = Sheet({{{5.6f, 95.4f, -7.0f}, {6.6f, 95.8f, -4.9f}, {7.6f, 95.7f, -2.7f}, {8.6f, 95.5f, -0.5f}, {9.4f, 95.2f, 1.8f}, {9.9f, 94.9f, 3.6f}},
                            {{5.0f, 97.4f, -7.7f}, {6.3f, 98.3f, -5.8f}, {7.9f, 98.7f, -3.5f}, {9.8f, 98.6f, -0.7f}, {10.6f, 97.8f, 1.9f}, {10.9f, 96.8f, 3.9f}},
                            {BackSpine + Vec(0.5f, -0.2f, 0.5f), {6.1f, 101.3f, -6.6f}, {8.7f, 102.1f, -4.2f}, {11.9f, 102.2f, -1.0f}, {12.5f, 100.7f, 2.5f}, FrontSpine + Vec(-0.5f, -0.5f, -0.6f)},
                            {BackSpine + Vec(0.3f, 0.8f, 0.3f), {6.1f, 102.9f, -7.0f}, {9.2f, 104.6f, -4.7f}, IliacCrest + Vec(-0.6f, -0.4f, 0.1f), {13.8f, 102.8f, 2.7f}, FrontSpine + Vec(-0.1f, 0.2f, -0.2f)}},
                           {.thickness = 1.0f, .profile = [](float along, float across) {
                              const float hollow = std::exp(-std::pow((along - 0.5f) / 0.22f, 2.f) - std::pow((across - 0.55f) / 0.26f, 2.f));
                              const float pillar = std::exp(-std::pow((along - 0.74f) / 0.1f, 2.f));
                              return Mix(1.35f, 1.0f, across) * (1 - 0.6f * hollow) * Mix(1.5f, 1, Smooth(0, 0.35f, along)) + 0.3f * pillar;
                            }});
  // The crest has two lips, and is thickest at its knob a hand's breadth behind the front spine.
  const Field crest = Sweep({{BackSpine + Vec(0.3f, -0.2f, 0.1f), 0.65f, 0.72f},
                             {{5.0f, 101.8f, -7.9f}, 0.5f, 0.72f},
                             {{6.5f, 103.4f, -6.7f}, 0.45f, 0.7f},
                             {{9.2f, 104.7f, -4.8f}, 0.5f, 0.58f},
                             {{11.95f, 105.0f, -2.9f}, 0.55f, 0.64f},
                             {IliacCrest + Vec(-0.6f, -0.6f, 0), 0.55f, 0.7f},
                             {{13.85f, 103.2f, 2.2f}, 0.6f, 0.86f},
                             {{13.35f, 101.0f, 4.2f}, 0.52f, 0.6f},
                             {FrontSpine + Vec(0, 0.2f, -0.2f), 0.6f, 0.58f}},
                            {.side = {0, 1, 0}, .square = 2.8f});
  // A rough swelling at the end of the buttress that rises from the socket.
  const Field lowerFrontSpine = Sweep({{LowerFrontSpine + Vec(-0.45f, 1.0f, -1.3f), 0.4f, 0.5f}, {LowerFrontSpine + Vec(-0.6f, 0.1f, -0.8f), 0.45f, 0.5f}, {LowerFrontSpine + Vec(-0.9f, -0.8f, -1.2f), 0.5f, 0.5f}}).Join(Capsule(LowerFrontSpine + Vec(-0.9f, -0.1f, -1.9f), {9.4f, 94.3f, 1.8f}, 0.9f, 1.15f), 1.0f);
  const Field lowerBackSpine = Ellipsoid({4.85f, 96.3f, -7.8f}, {0.6f, 1.0f, 0.7f});
  // Where it carries the sacrum it is thickest; the joint is carved out of it.
  const Field ear = Sweep({{{6.5f, 102.0f, -6.2f}, 1.0f, 1.0f}, {{6.7f, 100.3f, -5.0f}, 1.1f, 1.5f}, {{6.1f, 98.6f, -5.6f}, 0.95f, 1.4f}, {{5.3f, 97.2f, -6.9f}, 0.55f, 0.7f}}, {.side = {1, 0, 0}});
  return wing.Join(crest, 1.1f).Join(lowerFrontSpine, 1.2f).Join(lowerBackSpine, 0.8f).Join(ear, 1.2f);
}

Field Ischium() {
  // Its tuberosity is long and broad, flattened behind, and runs out forwards into the branch.
  const Field column = Sweep({{{7.4f, 95.6f, -2.3f}, 0.95f, 1.3f},
                              {{7.1f, 93.0f, -2.2f}, 1.2f, 1.45f},
                              {{7.3f, 90.4f, -2.0f}, 1.7f, 1.65f},
                              {{7.2f, 88.7f, -2.25f}, 1.65f, 1.6f},
                              {{6.85f, 86.9f, -2.3f}, 1.4f, 1.6f},
                              {{6.1f, 85.6f, -1.8f}, 1.05f, 1.4f}},
                             {.ends = 0.8f, .square = 2.4f});
  const Field tuber = Ellipsoid({6.95f, 87.5f, -3.0f}, {1.2f, 2.3f, 0.9f}, {-14, 0, -18});
  const Field spine = Sweep({{{6.9f, 91.8f, -2.6f}, 1.6f, 0.7f}, {{6.2f, 91.1f, -3.8f}, 0.95f, 0.42f}, {IschialSpine + Vec(0.1f, 0.05f, 0.1f), 0.3f, 0.22f}}, {.side = {0, 1, 0}});
  const Field branch = Sweep({{{6.25f, 86.4f, -1.8f}, 1.1f, 0.8f}, {{4.75f, 85.9f, 0.9f}, 1.1f, 0.46f}, {{3.2f, 86.9f, 3.0f}, 1.05f, 0.42f}, {{1.6f, 88.4f, 4.75f}, 1.35f, 0.55f}}, {.side = {0.55f, 0.8f, 0}});
  return column.Join(tuber, 0.9f).Join(spine, 0.7f).Join(branch, 1.0f);
}

Field Pubis() {
  const Field branch = Sweep({{{8.1f, 94.0f, 2.3f}, 1.3f, 1.05f}, {{6.2f, 92.7f, 3.8f}, 0.9f, 0.85f}, {{4.1f, 91.2f, 5.0f}, 0.8f, 0.62f}, {{2.2f, 90.0f, 5.45f}, 0.9f, 0.5f}}, {.side = {0, 1, 0}});
  // Beside the joint of both it is a flat plate.
  const Field body = Sheet({{{0.1f, 90.25f, 5.6f}, {1.4f, 90.3f, 5.7f}, {2.7f, 90.2f, 5.65f}}, {{0.1f, 88.9f, 5.2f}, {1.4f, 88.9f, 5.15f}, {2.7f, 89.0f, 4.9f}}, {{0.1f, 88.2f, 4.9f}, {1.4f, 87.8f, 4.4f}, {2.9f, 87.2f, 3.5f}}}, {.thickness = 1.25f, .edge = 0.6f});
  const Field comb = Tube({{7.0f, 94.2f, 2.9f}, {4.9f, 92.5f, 4.5f}, PubicTubercle + Vec(0.2f, 0.2f, -0.3f)}, 0.3f, 0.2f);
  const Field hump = Ellipsoid({7.9f, 94.6f, 2.9f}, {1.1f, 0.7f, 0.8f});
  return branch.Join(body, 1.1f).Join(comb, 0.6f).Join(hump, 1.0f).Join(Ball(PubicTubercle + Vec(0, -0.15f, -0.05f), 0.38f), 0.6f);
}

Field HipBone() {
  const Field roof = Ellipsoid({8.4f, 95.3f, -0.7f}, {1.5f, 1.8f, 2.9f}, {6, 14, 0});
  const Field cup = Ball(Hip, 3.1f).Keep(HalfSpace(Hip + SocketOut * 0.7f, SocketOut), 0.35f);
  const Field rim = Torus(Hip + SocketOut * 0.45f, SocketOut, 2.98f, 0.36f);
  // Towards the pelvis the bone behind the socket is flat.
  const Field innerWall = Ellipsoid({6.8f, 93.2f, -0.3f}, {1.0f, 3.6f, 3.2f}, {0, 8, -8});
  // The greater sciatic notch is a round arch between the lower back spine and the ischial spine.
  const Vec throughWing = glm::normalize(Vec(0.91f, 0, -0.41f));
  const Field notch = Sweep({{{6.9f, 95.05f, -5.4f}, 3, 1.6f}, {{6.4f, 94.0f, -5.9f}, 3, 1.9f}, {{5.4f, 91.5f, -7.4f}, 3, 2.4f}}, {.side = throughWing});
  const Field brim = Tube({{6.3f, 98.6f, -4.9f}, {7.3f, 96.8f, -2.8f}, {7.55f, 95.3f, 0.0f}, {6.8f, 93.8f, 2.9f}, {4.2f, 91.8f, 4.85f}}, 0.4f, 0.22f);

  // The joint surface is a horseshoe around a rough pit, open below.
  const Vec below = glm::normalize(Vec(0, -1, 0.25f) - SocketOut * glm::dot(Vec(0, -1, 0.25f), SocketOut));
  const Field pit = Capsule(Hip - SocketOut * 1.62f, Hip - SocketOut * 0.9f + below * 1.9f, 1.32f, 1.15f).Join(Capsule(Hip + below * 2.2f, Hip + below * 3.6f + SocketOut * 0.6f, 1.0f), 0.4f);
  // The obturator foramen is an egg with a thin border.
  const Vec out = glm::normalize(Vec(0.68f, -0.38f, 0.56f)), forwards = glm::normalize(Vec(-0.64f, 0, 0.77f)), middle(5.0f, 88.75f, 2.05f);
  const Field foramen = Sweep({{middle - out * 2.2f, 1.95f, 2.2f}, {middle + out * 2.2f, 1.95f, 2.2f}}, {.side = forwards, .ends = 0.1f});

  // The joint lies on its inner side, without a rim around it.
  const Field sacrum = FieldOf("os sacrum").Cached(0.1f);

  return Ilium().Join(Ischium(), 0.9f)
      .Join(roof, 1.0f)
      .Join(innerWall, 1.4f)
      .Join(cup, 1.2f)
      .Join(Pubis(), 0.9f)
      .Join(brim, 0.9f)
      .Join(rim, 0.6f)
      .Carve(foramen, 0.25f)
      .Carve(Ball(Hip, 2.6f), 0.3f)
      .Carve(pit, 0.2f)
      .Carve(notch, 0.9f)
      .Carve(sacrum.Grown(0.05f), 0.2f)
      .Carve(JoinAll({sacrum.Moved({-0.5f, 0, 0.7f}), sacrum.Moved({-1.2f, 0, 0.3f})}).Grown(0.25f), 0.5f)
      .Keep(HalfSpace({0.2f, 0, 0}, {-1, 0, 0}), 0.1f);
}

// The gluteal lines, between the muscles of the buttocks on the outer side of the wing, and the rough tuberosity from which those of the thigh hang.
std::vector<MuscleLine> Lines() {
  const Vec out(0.5f, -0.27f, -0.37f);
  constexpr float Width = 0.28f, Height = 0.022f;  // they are faint
  return {{{Vec(13.3f, 103.4f, 1.5f) + out, Vec(12.1f, 103.2f, -1.0f) + out, Vec(10.4f, 102.2f, -3.0f) + out, Vec(8.9f, 100.4f, -4.2f) + out, Vec(8.0f, 98.2f, -4.6f) + out}, Width, Height},
          {{Vec(7.4f, 103.6f, -6.3f) + out, Vec(7.2f, 101.6f, -6.6f) + out, Vec(6.9f, 99.4f, -6.7f) + out, Vec(6.3f, 97.6f, -7.2f) + out}, Width, Height},
          {{Vec(11.5f, 97.5f, 3.0f) + out, Vec(10.7f, 98.5f, 1.0f) + out, Vec(9.6f, 98.6f, -1.2f) + out, Vec(8.5f, 97.6f, -3.2f) + out}, Width, Height},
          {{{7.6f, 89.0f, -4.2f}, {7.1f, 87.3f, -4.6f}, {6.5f, 85.6f, -4.2f}, {5.9f, 84.6f, -2.6f}}, 1.1f, 0.03f}};
}

const Shapes shapes([](ShapeList& list) { list.Add("os coxae", 3880, HipBone).Finer([] { return Ball(Hip, 4.4f); }, 0.42f).Painted(WithMuscleLines("os coxae", Lines())); });

}  // namespace
}  // namespace sample
