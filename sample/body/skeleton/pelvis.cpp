// The hip bone.
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

Field HipBone() {
  // The wing of the ilium: rows from the hip joint up to the crest, each from back to front.
  const Field wing = Sheet({{{6.6f, 94.6f, -5.6f}, {7.0f, 95.6f, -4.9f}, {7.9f, 95.8f, -3.2f}, {8.9f, 95.6f, -0.8f}, {9.4f, 95.3f, 1.8f}, {9.9f, 94.8f, 3.9f}},
                            {{5.0f, 97.2f, -7.4f}, {6.6f, 98.6f, -6.4f}, {8.3f, 98.8f, -4.0f}, {10.0f, 98.6f, -0.9f}, {10.8f, 97.7f, 2.2f}, {11.1f, 96.6f, 4.6f}},
                            {{4.5f, 98.8f, -8.3f}, {6.2f, 101.2f, -7.2f}, {9.3f, 102.3f, -4.5f}, {12.0f, 102.3f, -0.9f}, {12.6f, 100.7f, 2.6f}, {11.9f, 98.4f, 5.0f}},
                            {{4.3f, 100.0f, -8.6f}, {6.1f, 103.3f, -7.7f}, {10.3f, 105.2f, -4.7f}, {13.5f, 105.1f, -0.7f}, {13.8f, 102.7f, 3.2f}, {12.2f, 99.1f, 5.3f}}},
                           {.thickness = 1.1f, .profile = [](float along, float across) {
                              const float hollow = std::exp(-std::pow((along - 0.55f) / 0.28f, 2.f) - std::pow((across - 0.62f) / 0.22f, 2.f));
                              return Mix(1.25f, 0.85f, across) * (1 - 0.5f * hollow) * Mix(1.35f, 1, Smooth(0, 0.3f, along));
                            }});
  const Field crest = Sweep({{{4.4f, 99.4f, -8.6f}, 0.62f, 0.8f}, {{6.1f, 103.2f, -7.8f}, 0.55f, 0.8f}, {{10.3f, 105.1f, -4.8f}, 0.5f, 0.62f}, {{13.5f, 105.0f, -0.7f}, 0.5f, 0.72f}, {{13.9f, 102.6f, 3.2f}, 0.5f, 0.7f}, {FrontSpine, 0.6f, 0.62f}},
                            {.side = {0, 1, 0}});
  const Field lowerSpine = Ellipsoid(LowerFrontSpine + Vec(-0.3f, 0.1f, -0.2f), {0.85f, 1.1f, 0.8f}, {-20, 0, 0});

  // The socket opens to the side, forwards and down.
  const Vec out = glm::normalize(Vec(0.80f, -0.42f, 0.36f));
  const Field cup = Ball(Hip, 3.25f).Keep(HalfSpace(Hip + out * 0.75f, out), 0.35f);
  const Field hollow = Ball(Hip, 2.62f);
  const Field pit = Capsule(Hip - out * 2.0f, Hip + Vec(0.2f, -3.6f, 0.9f), 1.0f);

  const Field column = Sweep({{{7.0f, 95.3f, -4.6f}, 1.0f, 1.35f}, {{7.2f, 92.6f, -3.2f}, 1.15f, 1.55f}, {{7.1f, 89.6f, -2.7f}, 1.15f, 1.35f}, {{6.8f, 87.2f, -3.0f}, 1.45f, 1.7f}, {{6.25f, 85.7f, -2.7f}, 1.2f, 1.6f}});
  const Field roof = Ellipsoid({8.2f, 95.2f, -1.3f}, {1.35f, 1.7f, 3.4f}, {6, 14, 0});
  const Field sittingSpine = Capsule({6.6f, 91.2f, -3.8f}, IschialSpine, 0.8f, 0.28f);
  const Field upperBranch = Sweep({{{8.0f, 93.9f, 2.4f}, 1.25f, 0.95f}, {{5.9f, 92.4f, 4.0f}, 0.85f, 0.75f}, {{3.9f, 91.1f, 5.2f}, 0.72f, 0.65f}, {{1.9f, 90.1f, 5.7f}, 0.85f, 0.62f}}, {.side = {0, 1, 0}});
  const Field lowerBranch = Sweep({{{6.1f, 85.4f, -2.0f}, 0.85f, 0.9f}, {{4.9f, 85.4f, 0.6f}, 0.85f, 0.42f}, {{3.1f, 86.3f, 3.1f}, 0.8f, 0.4f}, {{1.6f, 87.7f, 4.7f}, 0.95f, 0.5f}}, {.side = {0.55f, 0.8f, 0}});
  const Field pubis = Ellipsoid({1.05f, 88.9f, 5.3f}, {1.15f, 1.95f, 0.62f}, {-22, 0, 8});
  const Field tubercle = Ball(PubicTubercle + Vec(0, -0.1f, 0.1f), 0.42f);
  const Field brim = Tube({{6.4f, 97.2f, -5.4f}, {7.4f, 96.2f, -3.0f}, {7.7f, 95.3f, 0.0f}, {6.8f, 93.8f, 2.9f}, {4.2f, 91.9f, 5.0f}}, 0.35f, 0.25f);

  return wing.Join(crest, 0.6f)
      .Join(lowerSpine, 0.7f)
      .Join(column, 0.9f)
      .Join(roof, 1.0f)
      .Join(cup, 1.0f)
      .Join(upperBranch, 0.8f)
      .Join(lowerBranch, 0.7f)
      .Join(pubis, 0.7f)
      .Join(tubercle, 0.35f)
      .Join(sittingSpine, 0.6f)
      .Join(brim, 0.7f)
      .Carve(hollow, 0.35f)
      .Carve(pit, 0.25f)
      .Carve(FieldOf("os sacrum").Grown(0.12f), 0.15f)
      .Keep(HalfSpace({0.2f, 0, 0}, {-1, 0, 0}), 0.1f);
}

const Shapes shapes([](ShapeList& list) { list.Add("os coxae", 3000, HipBone); });

}  // namespace
}  // namespace sample
