// The lower jaw and the hyoid bone.
#include "body/landmarks.h"
#include "body/skeleton/Teeth.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

Field Mandible() {
  const Field body = Sweep({{{0, 153.75f, 8.15f}, 1.3f, 0.62f}, {{1.6f, 153.8f, 7.55f}, 1.25f, 0.58f}, {{2.8f, 153.95f, 5.9f}, 1.25f, 0.62f}, {{3.6f, 154.4f, 4.0f}, 1.3f, 0.62f}, {{4.35f, 155.3f, 2.6f}, 1.4f, 0.45f}},
                           {.side = {0, 1, 0}, .square = 2.5f});
  const Field chin = Ellipsoid({0, 153.0f, 8.35f}, {1.25f, 0.62f, 0.5f}).Join(Ellipsoid({1.15f, 152.75f, 8.05f}, {0.6f, 0.4f, 0.42f}), 0.4f);
  const Field branch = Sheet({{{4.85f, 155.0f, 1.7f}, {4.6f, 154.7f, 2.9f}, {3.95f, 154.6f, 4.4f}},
                              {{5.0f, 157.5f, 1.15f}, {4.75f, 157.5f, 2.6f}, {4.3f, 157.4f, 4.15f}},
                              {{5.1f, 159.7f, 1.0f}, {4.95f, 159.3f, 2.4f}, {4.7f, 159.9f, 4.0f}}},
                             {.thickness = 0.6f, .edge = 0.6f});
  const Field neck = Sweep({{{5.0f, 157.6f, 1.5f}, 0.3f, 0.8f}, {{5.1f, 159.4f, 1.2f}, 0.38f, 0.66f}, {{5.1f, 160.5f, 1.15f}, 0.5f, 0.42f}, {{5.05f, 161.15f, 1.35f}, 0.85f, 0.42f}});
  const Field head = Ellipsoid({5.05f, 161.35f, 1.45f}, {1.0f, 0.42f, 0.48f}, {0, -10, 0});
  const Field beak = Sweep({{{4.45f, 157.4f, 3.6f}, 0.28f, 0.75f}, {{4.68f, 159.3f, 3.6f}, 0.3f, 0.85f}, {{4.7f, 160.6f, 3.75f}, 0.24f, 0.6f}, {{4.7f, 161.7f, 3.5f}, 0.16f, 0.3f}});
  std::vector<Field> sockets;
  for (int i = 1; i <= 8; ++i) {
    const ToothSpot t = Tooth(i, false);
    sockets.push_back(Sweep({{t.neck - t.crown * 0.1f, t.width * 0.46f, t.depth * 0.5f + 0.12f}, {t.neck - t.crown * (i > 5 ? 0.7f : 1.15f), t.width * 0.42f, t.depth * 0.5f + 0.06f}}, {.side = t.side, .ends = 0.5f}));
  }
  const Field half = body.Join(chin, 0.6f).Join(branch, 1.0f).Join(neck, 0.8f).Join(head, 0.3f).Join(beak, 0.8f).Join(JoinAll(sockets, 0.12f), 0.35f)
                         .Carve(Capsule({2.75f, 154.1f, 8.0f}, {2.45f, 153.9f, 6.4f}, 0.13f), 0.1f)    // mental foramen
                         .Carve(Capsule({3.9f, 157.9f, 2.5f}, {4.75f, 157.4f, 2.7f}, 0.2f), 0.12f);  // mandibular foramen
  return half.Symmetric();
}

Field HyoidBone() {
  const Field body = Sweep({{Hyoid + Vec(-0.5f, 0, 0.12f), 0.58f, 0.32f}, {Hyoid + Vec(0.4f, 0, 0.13f), 0.58f, 0.32f}, {{1.05f, 151.0f, 4.35f}, 0.46f, 0.3f}, {{1.4f, 151.1f, 3.8f}, 0.3f, 0.24f}}, {.side = {0, 1, 0}});
  const Field horn = Sweep({{{1.2f, 151.05f, 4.1f}, 0.3f, 0.24f}, {{1.65f, 151.3f, 3.0f}, 0.22f, 0.15f}, {{1.9f, 151.55f, 2.1f}, 0.18f, 0.13f}, {{2.05f, 151.8f, 1.2f}, 0.24f, 0.2f}}, {.side = {0, 1, 0}});
  return body.Join(horn, 0.35f).Join(Capsule({1.2f, 151.3f, 4.2f}, {1.45f, 152.0f, 3.9f}, 0.18f, 0.08f), 0.15f).Symmetric();
}

const Shapes shapes([](ShapeList& list) {
  list.Add("mandibula", 3000, Mandible);
  list.Add("os hyoideum", 400, HyoidBone);
});

}  // namespace
}  // namespace sample
