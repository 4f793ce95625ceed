// Collar bone, shoulder blade, upper arm and forearm.
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

Field Clavicle() {
  // An S: bulging forwards by the sternum, backwards by the shoulder, where it is flat.
  return Sweep({{SternoclavicularJoint + Vec(0.2f, 0.1f, 0), 1.15f, 1.05f},
                {{3.6f, 142.9f, 3.3f}, 0.9f, 0.85f},
                {{6.5f, 143.4f, 3.3f}, 0.65f, 0.62f},
                {{10.0f, 143.8f, 1.6f}, 0.58f, 0.62f},
                {{13.4f, 144.2f, -1.1f}, 0.5f, 0.85f},
                {{15.6f, 144.3f, -2.2f}, 0.5f, 1.1f},
                {{16.5f, 144.25f, -2.5f}, 0.45f, 0.95f}},
               {.side = {0, 1, 0}, .ends = 0.35f})
      .Join(Ellipsoid({13.6f, 143.8f, -1.4f}, {0.7f, 0.3f, 0.4f}), 0.4f);
}

Field Scapula() {
  // The blade lies on the ribs: a thin triangle, hollow in front, between its corners and the neck of the socket.
  const Field blade = Sheet({{{8.1f, 143.6f, -8.9f}, {10.3f, 142.9f, -7.4f}, {12.5f, 142.0f, -5.6f}, {14.0f, 141.4f, -4.2f}},
                             {{7.0f, 140.2f, -10.3f}, {9.5f, 140.0f, -8.9f}, {12.1f, 139.9f, -6.7f}, {14.1f, 139.8f, -4.5f}},
                             {{6.7f, 136.4f, -11.4f}, {8.9f, 136.6f, -10.4f}, {11.2f, 137.0f, -8.3f}, {13.5f, 138.0f, -5.5f}},
                             {{7.1f, 132.2f, -12.0f}, {8.6f, 132.6f, -11.5f}, {10.1f, 133.5f, -10.4f}, {11.9f, 135.2f, -8.2f}},
                             {{8.0f, 128.8f, -12.3f}, {8.5f, 128.9f, -12.3f}, {9.0f, 129.3f, -12.0f}, {9.6f, 130.4f, -11.4f}}},
                            {.thickness = 0.42f, .edge = 0.95f});
  const Field outerBorder = Sweep({{{14.3f, 138.8f, -4.4f}, 0.8f, 0.65f}, {{12.3f, 135.4f, -7.7f}, 0.55f, 0.5f}, {{10.2f, 131.3f, -10.7f}, 0.5f, 0.45f}, {{8.7f, 129.0f, -12.1f}, 0.6f, 0.4f}});
  const Field innerBorder = Tube({{8.0f, 143.4f, -9.0f}, {7.0f, 140.2f, -10.4f}, {6.8f, 136.4f, -11.4f}, {7.2f, 132.2f, -12.1f}, {8.1f, 129.1f, -12.3f}}, 0.3f, 0.32f);
  const Vec out = glm::normalize(Vec(0.76f, 0.08f, 0.64f));  // the socket faces this way
  const Field neck = Sweep({{{12.8f, 139.9f, -5.6f}, 1.5f, 0.6f}, {{14.2f, 140.1f, -4.2f}, 1.6f, 0.85f}, {Glenoid - out * 0.35f, 1.95f, 1.35f}}, {.side = {0, 1, 0}, .ends = 0.3f});
  const Field socket = Ball(Shoulder, 2.62f);
  const Field spine = Sheet({{{7.2f, 140.4f, -10.5f}, {10.3f, 140.9f, -8.8f}, {13.3f, 141.3f, -6.3f}, {14.6f, 141.3f, -5.2f}},
                             {{7.3f, 140.7f, -10.8f}, {10.1f, 141.7f, -9.9f}, {13.2f, 142.4f, -7.9f}, {15.4f, 142.6f, -6.6f}},
                             {{7.4f, 140.9f, -10.9f}, {10.0f, 142.3f, -10.6f}, {13.3f, 143.3f, -8.9f}, {16.2f, 143.6f, -7.3f}}},
                            {.thickness = 0.42f, .edge = 0.9f});
  const Field acromion = Sweep({{{10.0f, 142.4f, -10.5f}, 0.42f, 0.4f},
                                {{13.4f, 143.3f, -8.9f}, 0.5f, 0.5f},
                                {{16.4f, 143.7f, -7.2f}, 0.8f, 0.48f},
                                {{18.1f, 143.8f, -5.1f}, 1.2f, 0.45f},
                                {{18.1f, 143.9f, -3.2f}, 1.15f, 0.42f},
                                {{17.6f, 144.0f, -1.9f}, 0.8f, 0.38f}},
                               {.side = {0.75f, 0, 0.65f}, .ends = 0.7f});
  const Field coracoid = Sweep({{{13.5f, 141.6f, -4.4f}, 1.0f, 0.8f}, {{13.2f, 143.0f, -3.0f}, 0.75f, 0.6f}, {{13.7f, 142.8f, -1.0f}, 0.65f, 0.5f}, {Coracoid + Vec(0, 0, -0.3f), 0.6f, 0.45f}},
                               {.side = {1, 0, 0.2f}});
  return blade.Join(outerBorder, 0.5f)
      .Join(innerBorder, 0.35f)
      .Join(neck, 0.8f)
      .Join(spine, 0.5f)
      .Join(acromion, 0.4f)
      .Join(coracoid, 0.6f)
      .Carve(Ball({12.0f, 143.2f, -5.9f}, 0.45f), 0.2f)
      .Carve(socket, 0.12f);
}

Field Humerus() {
  const Field shaft = Sweep({{{18.6f, 138.6f, -2.3f}, 1.75f, 1.75f},
                             {{18.9f, 135.5f, -2.3f}, 1.35f, 1.35f},
                             {{19.5f, 130.5f, -2.3f}, 1.12f, 1.15f},
                             {{20.3f, 124.5f, -2.4f}, 1.12f, 1.15f},
                             {{21.1f, 118.5f, -2.8f}, 1.12f, 1.02f},
                             {{21.7f, 114.6f, -3.1f}, 1.65f, 0.85f},
                             {{22.1f, 112.2f, -3.3f}, 2.5f, 0.72f}});
  const Field head = Ball(Shoulder, 2.35f);
  const Field greater = Ellipsoid({19.5f, 140.3f, -2.9f}, {1.05f, 1.7f, 1.5f});
  const Field lesser = Ellipsoid({18.5f, 139.4f, -0.75f}, {0.75f, 1.2f, 0.65f}, {0, 0, -10});
  const Field groove = Tube({{19.6f, 141.6f, -0.9f}, {19.6f, 139.4f, -0.55f}, {19.4f, 136.5f, -0.75f}, {19.3f, 133.5f, -1.0f}}, 0.42f, 0.25f);
  const Field deltoid = Ellipsoid({20.75f, 126.5f, -2.3f}, {0.5f, 2.7f, 0.7f}, {0, 0, 8});

  // The hinge: a spool for the ulna, a ball for the radius.
  const Vec axis = glm::normalize(Vec(1, 0.05f, 0.03f));
  const Field spool = Capsule(Vec(20.4f, 110.7f, -3.1f), Vec(22.3f, 110.8f, -3.05f), 1.28f, 1.05f).Carve(Torus({21.45f, 110.75f, -3.05f}, axis, 1.65f, 0.6f), 0.5f);
  const Field ball = Ellipsoid({23.6f, 110.9f, -2.75f}, {0.95f, 1.05f, 1.1f});
  const Field innerKnob = Ellipsoid({19.5f, 111.9f, -3.7f}, {0.85f, 0.85f, 0.65f}, {0, 0, 25});
  const Field outerKnob = Ellipsoid({24.4f, 112.0f, -3.3f}, {0.6f, 0.9f, 0.6f});
  const Field crests = Tube({{21.4f, 117.5f, -3.0f}, {23.2f, 114.3f, -3.2f}, {24.3f, 112.2f, -3.3f}}, 0.4f).Join(Tube({{20.7f, 117.5f, -3.0f}, {20.1f, 114.0f, -3.5f}, {19.6f, 112.2f, -3.7f}}, 0.4f));
  return shaft.Join(head, 0.5f)
      .Join(greater, 0.7f)
      .Join(lesser, 0.6f)
      .Carve(groove, 0.35f)
      .Join(deltoid, 0.9f)
      .Join(crests, 0.9f)
      .Join(innerKnob, 0.7f)
      .Join(outerKnob, 0.6f)
      .Carve(Ellipsoid({21.6f, 112.5f, -4.7f}, {1.15f, 1.0f, 1.15f}), 0.3f)
      .Carve(Ellipsoid({21.6f, 112.4f, -1.9f}, {0.95f, 0.7f, 0.85f}), 0.3f)
      .Join(spool, 0.25f)
      .Join(ball, 0.3f);
}

Field Ulna() {
  const auto edge = [](float angle, float along) { return 1 + 0.11f * (1 - Smooth(0.7f, 0.9f, along)) * std::cos(3 * angle); };
  const Field shaft = Sweep({{{21.5f, 109.2f, -4.6f}, 1.15f, 1.35f},
                             {{21.8f, 106.6f, -4.3f}, 0.95f, 1.15f},
                             {{22.6f, 101.5f, -4.1f}, 0.75f, 0.82f},
                             {{23.8f, 95.5f, -3.6f}, 0.66f, 0.68f},
                             {{25.1f, 90.2f, -2.7f}, 0.56f, 0.56f},
                             {{25.85f, 87.5f, -2.2f}, 0.82f, 0.8f}},
                            {.ends = 0.6f, .profile = edge});
  const Field hook = Sweep({{{21.4f, 112.1f, -4.35f}, 1.05f, 0.55f}, {{21.4f, 111.8f, -5.1f}, 1.15f, 0.95f}, {{21.4f, 110.2f, -5.1f}, 1.15f, 0.85f}, {{21.55f, 108.4f, -4.5f}, 1.15f, 1.25f}});
  const Field beak = Ellipsoid({21.5f, 109.0f, -2.9f}, {1.05f, 0.75f, 1.5f}, {-22, 0, 0});
  const Field bed = Capsule(Vec(20.0f, 110.7f, -3.1f), Vec(22.9f, 110.8f, -3.05f), 1.4f, 1.22f).Carve(Torus({21.45f, 110.75f, -3.05f}, {1, 0.05f, 0.03f}, 1.7f, 0.52f), 0.5f);
  return shaft.Join(hook, 0.6f)
      .Join(beak, 0.6f)
      .Carve(bed, 0.12f)
      .Carve(Disc({23.75f, 108.9f, -3.0f}, {0.05f, 1, 0}, 1.12f, 0.9f, 0.2f), 0.15f)
      .Join(Capsule({25.6f, 87.1f, -2.7f}, {25.65f, 86.55f, -2.75f}, 0.36f, 0.24f), 0.45f);
}

Field Radius() {
  const Vec down = glm::normalize(Vec(0.04f, -1, 0.02f));
  const Field head = Disc(RadialHead + Vec(0, -0.2f, 0), down, 1.06f, 0.62f, 0.22f).Carve(Ball({23.6f, 111.3f, -2.8f}, 1.75f), 0.15f);
  const auto edge = [](float angle, float along) { return 1 + 0.12f * Smooth(0.2f, 0.4f, along) * (1 - Smooth(0.65f, 0.85f, along)) * std::cos(3 * (angle - 3.14159f)); };
  const Field shaft = Sweep({{{23.75f, 108.8f, -3.0f}, 0.72f, 0.7f},
                             {{23.85f, 107.3f, -2.9f}, 0.64f, 0.64f},
                             {{24.3f, 104.5f, -2.8f}, 0.7f, 0.7f},
                             {{25.7f, 98.5f, -2.8f}, 0.76f, 0.66f},
                             {{27.0f, 92.5f, -2.4f}, 0.85f, 0.68f},
                             {{27.75f, 89.1f, -1.9f}, 1.35f, 0.9f},
                             {{28.0f, 87.3f, -1.7f}, 1.75f, 1.05f}},
                            {.ends = 0.35f, .profile = edge});
  const Field tuberosity = Ellipsoid({23.45f, 106.4f, -2.5f}, {0.55f, 0.95f, 0.55f});
  const Field styloid = Capsule({29.0f, 87.9f, -1.6f}, {29.35f, 86.6f, -1.5f}, 0.9f, 0.5f);
  return shaft.Join(head, 0.3f).Join(tuberosity, 0.45f).Join(styloid, 0.5f).Carve(Ellipsoid({27.9f, 85.6f, -1.6f}, {1.75f, 1.2f, 0.95f}, {0, 0, 8}), 0.15f)
      .Carve(Ball({25.75f, 87.6f, -2.2f}, 1.0f), 0.15f).Join(Ellipsoid({27.9f, 88.3f, -2.85f}, {0.22f, 0.7f, 0.22f}), 0.25f);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("clavicula", 700, Clavicle);
  list.Add("scapula", 2400, Scapula);
  list.Add("humerus", 2000, Humerus);
  list.Add("ulna", 1100, Ulna);
  list.Add("radius", 1100, Radius);
});

}  // namespace
}  // namespace sample
