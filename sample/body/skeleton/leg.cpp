// Thigh and lower leg.
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

Field Femur() {
  const Field shaft = Sweep({{{13.9f, 89.5f, -1.5f}, 1.7f, 1.6f},
                             {{13.5f, 86.2f, -1.1f}, 1.65f, 1.6f},
                             {{12.8f, 80.5f, -0.2f}, 1.38f, 1.4f},
                             {{11.7f, 70.5f, 0.75f}, 1.28f, 1.38f},
                             {{10.4f, 61.0f, 0.75f}, 1.42f, 1.36f},
                             {{9.4f, 55.8f, 0.35f}, 2.05f, 1.55f},
                             {{8.6f, 52.2f, 0.1f}, 3.1f, 1.9f}});
  const Field neck = Sweep({{{13.6f, 88.6f, -1.2f}, 1.9f, 1.35f}, {{11.7f, 90.6f, -0.7f}, 1.55f, 1.25f}, {Hip, 1.75f, 1.7f}}, {.side = {0.6f, 0.8f, 0}});
  const Field head = Ball(Hip, 2.4f).Carve(Ball(Hip + Vec(-2.45f, 0.1f, -0.4f), 0.36f), 0.25f);
  const Field greater = Ellipsoid({14.5f, 90.4f, -1.7f}, {1.25f, 2.3f, 1.9f}, {0, 0, -14}).Join(Ellipsoid({14.1f, 92.0f, -2.3f}, {0.85f, 0.95f, 1.1f}), 0.6f);
  const Field lesser = Ellipsoid({11.9f, 85.7f, -2.2f}, {0.85f, 1.2f, 0.75f});
  const Field crest = Tube({{13.9f, 91.4f, -3.2f}, {13.4f, 88.6f, -3.0f}, {12.2f, 86.2f, -2.5f}}, 0.5f, 0.4f);
  const Field roughLine = Tube({{13.2f, 84.5f, -2.3f}, {12.7f, 79.0f, -1.3f}, {11.7f, 70.5f, -0.5f}, {10.6f, 62.5f, -0.4f}}, 0.3f, 0.3f);
  const Field ridges = Tube({{10.6f, 62.5f, -0.35f}, {10.9f, 57.5f, -0.4f}, {11.3f, 53.0f, -0.5f}}, 0.35f, 0.5f)
                           .Join(Tube({{10.4f, 62.5f, -0.35f}, {8.4f, 57.5f, -0.3f}, {6.0f, 53.4f, -0.4f}}, 0.35f, 0.5f));

  // The condyles roll on spirals: flat below, more curved behind.
  const Field inner = Ellipsoid({6.0f, 50.3f, -0.7f}, {1.5f, 2.55f, 3.1f}, {-8, 6, 0}).Join(Ellipsoid({5.8f, 50.6f, -1.6f}, {1.3f, 2.0f, 2.2f}), 0.5f);
  const Field outer = Ellipsoid({10.5f, 50.3f, -0.4f}, {1.55f, 2.55f, 3.2f}, {-6, -4, 0}).Join(Ellipsoid({10.6f, 50.6f, -1.5f}, {1.3f, 2.0f, 2.1f}), 0.5f);
  const Field glide = Ellipsoid({9.2f, 51.4f, 1.5f}, {2.5f, 2.4f, 2.25f}).Join(Ellipsoid({7.0f, 51.1f, 1.2f}, {1.7f, 2.1f, 1.9f}), 0.6f);
  const Field epicondyles = Ellipsoid({4.6f, 51.9f, -0.5f}, {0.8f, 1.1f, 1.1f}).Join(Ellipsoid({11.9f, 51.6f, -0.6f}, {0.6f, 0.9f, 0.9f}));
  const Field notch = Capsule({8.3f, 49.0f, -5.2f}, {8.3f, 49.0f, 0.2f}, 1.25f, 0.75f).Join(Capsule({8.3f, 47.3f, -5.2f}, {8.3f, 47.0f, 0.2f}, 1.3f, 0.8f), 0.5f);
  const Field groove = Tube({{8.4f, 54.4f, 4.0f}, {8.4f, 52.0f, 4.75f}, {8.4f, 49.6f, 4.3f}, {8.35f, 48.2f, 2.6f}}, 1.2f, 1.0f);

  return shaft.Join(neck, 1.6f)
      .Join(greater, 0.9f)
      .Join(crest, 0.7f)
      .Join(lesser, 0.9f)
      .Carve(Ball({13.0f, 91.4f, -3.2f}, 0.65f), 0.5f)
      .Join(head, 0.35f)
      .Join(roughLine, 0.6f)
      .Join(ridges, 1.2f)
      .Join(inner, 0.9f)
      .Join(outer, 0.9f)
      .Join(glide, 0.8f)
      .Join(epicondyles, 0.9f)
      .Carve(notch, 0.5f)
      .Carve(groove, 0.9f);
}

Field Tibia() {
  // Seen from above the shaft is a triangle with its edge, the shin, in front.
  const auto shin = [](float angle, float along) {
    const float sharp = 0.14f * Smooth(0.08f, 0.3f, along) * (1 - Smooth(0.7f, 0.95f, along));
    return 1 + sharp * std::cos(3 * (angle - 1.75f));
  };
  const Field shaft = Sweep({{{8.2f, 46.1f, -0.3f}, 3.5f, 2.2f},
                             {{8.2f, 44.2f, -0.1f}, 2.95f, 2.15f},
                             {{8.2f, 40.3f, 0.1f}, 1.95f, 1.9f},
                             {{8.1f, 33.0f, 0.0f}, 1.3f, 1.55f},
                             {{7.8f, 24.0f, -0.7f}, 1.12f, 1.25f},
                             {{7.6f, 16.0f, -1.8f}, 1.12f, 1.12f},
                             {{7.6f, 11.2f, -2.5f}, 1.5f, 1.35f},
                             {{7.6f, 8.6f, -2.9f}, 2.1f, 1.85f}},
                            {.ends = 0.4f, .profile = shin});
  const Field plateau = Ellipsoid({6.2f, 46.3f, -0.5f}, {2.0f, 1.25f, 2.45f}).Join(Ellipsoid({10.2f, 46.3f, -0.5f}, {1.95f, 1.25f, 2.25f}), 0.9f)
                            .Join(Ellipsoid({8.2f, 45.9f, 0.9f}, {2.6f, 1.2f, 1.3f}), 0.9f)
                            .Keep(HalfSpace({8.2f, 47.5f, 0}, {0, 1, -0.09f}), 0.25f)
                            .Carve(Ellipsoid({6.2f, 48.5f, -0.5f}, {1.7f, 1.3f, 2.2f}), 0.3f);
  const Field eminence = Capsule({7.7f, 46.9f, -0.4f}, {7.75f, 47.75f, -0.4f}, 0.5f, 0.16f).Join(Capsule({8.8f, 46.9f, -0.3f}, {8.7f, 47.65f, -0.3f}, 0.5f, 0.16f), 0.2f);
  const Field tuberosity = Ellipsoid({8.7f, 43.3f, 1.95f}, {0.95f, 1.6f, 0.85f}, {14, 0, 0});
  const Field malleolus = Ellipsoid({5.75f, 8.6f, -2.6f}, {0.72f, 1.8f, 1.15f}, {0, 0, -4});
  const Field roof = Disc({7.75f, 5.85f, -3.1f}, {1, 0, 0.08f}, 2.12f, 1.65f, 0.3f);
  const Field fibularNotch = Capsule({10.5f, 8.0f, -3.7f}, {10.6f, 12.0f, -3.5f}, 0.95f, 0.7f);
  return shaft.Join(plateau, 1.1f).Join(eminence, 0.5f).Join(tuberosity, 0.8f).Join(malleolus, 0.7f).Carve(roof, 0.2f).Carve(fibularNotch, 0.35f)
      .Carve(Ball({11.9f, 44.6f, -2.7f}, 1.05f), 0.3f);
}

Field Fibula() {
  const auto edges = [](float angle, float) { return 1 + 0.09f * std::cos(3 * angle + 0.6f); };
  const Field shaft = Sweep({{{11.7f, 44.6f, -2.1f}, 1.0f, 0.95f},
                             {{11.8f, 42.0f, -2.3f}, 0.6f, 0.6f},
                             {{11.7f, 36.0f, -2.7f}, 0.58f, 0.68f},
                             {{11.3f, 26.0f, -3.1f}, 0.55f, 0.68f},
                             {{10.7f, 16.0f, -3.6f}, 0.53f, 0.66f},
                             {{10.5f, 11.0f, -3.8f}, 0.62f, 0.8f},
                             {{10.45f, 8.4f, -3.9f}, 0.82f, 1.25f},
                             {{10.4f, 6.6f, -4.0f}, 0.65f, 1.0f}},
                            {.profile = edges});
  return shaft.Join(Capsule({11.8f, 44.9f, -2.3f}, {12.0f, 45.7f, -2.5f}, 0.85f, 0.4f), 0.5f).Carve(Ball({8.0f, 7.0f, -3.4f}, 1.85f), 0.15f);
}

Field PatellaBone() {
  const Field shield = Ellipsoid({8.5f, 51.8f, 4.75f}, {2.2f, 1.85f, 1.0f}).Join(Ellipsoid({8.5f, 50.3f, 4.65f}, {1.15f, 1.5f, 0.75f}), 1.1f);
  return shield.Carve(Capsule({6.9f, 53.5f, 2.95f}, {6.9f, 49.8f, 2.95f}, 1.1f), 0.3f).Carve(Capsule({10.0f, 53.5f, 2.85f}, {10.0f, 49.8f, 2.85f}, 1.25f), 0.3f);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("femur", 2600, Femur);
  list.Add("tibia", 2000, Tibia);
  list.Add("fibula", 700, Fibula);
  list.Add("patella", 350, PatellaBone);
});

}  // namespace
}  // namespace sample
