// Thigh and lower leg.
#include "body/landmarks.h"
#include "body/skeleton/Facets.h"
#include "body/skeleton/Hollows.h"
#include "body/skeleton/MuscleLines.h"
#include "body/skeleton/Shafts.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr float Cartilage = 0.12f;  // of the ankle, between two bones

Field ThighShaft() {
  // Bowed forwards; behind, it is drawn out into the rough line with its two lips.
  const auto roughLine = [](float angle, float along) {
    const float there = Smooth(0.12f, 0.28f, along) * (1 - Smooth(0.68f, 0.82f, along));
    const float lips = Edge(angle, -1.71f, 0.17f) + Edge(angle, -1.43f, 0.17f);
    return 1 + there * (0.17f * Edge(angle, -1.57f, 0.65f) + 0.08f * lips - 0.035f * (Edge(angle, -2.5f, 0.78f) + Edge(angle, -0.64f, 0.78f)));
  };
  const Field shaft = Sweep({{{13.55f, 87.0f, -1.15f}, 1.6f, 1.55f},
                             {{13.35f, 84.6f, -0.85f}, 1.56f, 1.54f},
                             {{12.8f, 80.5f, -0.2f}, 1.4f, 1.42f},
                             {{11.7f, 70.5f, 0.75f}, 1.3f, 1.38f},
                             {{10.5f, 61.5f, 0.75f}, 1.45f, 1.38f},
                             {{9.7f, 57.2f, 0.45f}, 1.95f, 1.5f},
                             {ByKnee(0.55f, 5.9f, -0.1f), 2.95f, 1.65f},
                             {ByKnee(0.1f, 3.4f, -0.3f), 3.6f, 1.9f}},
                            {.profile = roughLine});
  // The line parts above, towards the trochanters, and below, towards the epicondyles.
  const Field gluteal = Tube({{14.3f, 88.2f, -1.9f}, {14.05f, 84.5f, -1.85f}, {13.25f, 80.0f, -1.5f}, {12.7f, 76.0f, -0.7f}}, 0.45f, 0.25f);
  const Field pectineal = Tube({{12.3f, 84.8f, -1.9f}, {12.45f, 81.5f, -1.68f}, {12.5f, 78.5f, -1.3f}, {12.4f, 75.5f, -0.6f}}, 0.3f, 0.2f);
  const Field toOuter = Tube({{10.8f, 66.0f, 0.1f}, {10.8f, 62.5f, -0.5f}, {11.05f, 58.0f, -0.65f}, ByKnee(3.2f, 6.0f, -1.0f), ByKnee(3.2f, 3.8f, -0.8f)}, 0.25f, 0.5f);
  const Field toInner = Tube({{10.7f, 66.0f, 0.1f}, {10.1f, 62.5f, -0.5f}, {8.4f, 57.8f, -0.6f}, ByKnee(-2.0f, 6.4f, -0.9f), ByKnee(-2.8f, 4.5f, -0.9f)}, 0.22f, 0.45f);
  return shaft.Join(gluteal, 0.6f).Join(pectineal, 0.5f).Join(toOuter, 0.8f).Join(toInner, 0.9f);
}

Field ThighTop() {
  // The neck is flat from front to back, narrowest half way, and turned 13 degrees forwards.
  const Field neck = Sweep({{{13.7f, 88.4f, -1.15f}, 2.3f, 1.35f}, {{12.3f, 89.7f, -0.85f}, 1.9f, 1.3f}, {{11.0f, 90.8f, -0.5f}, 1.62f, 1.3f}, {{9.9f, 91.8f, -0.2f}, 1.85f, 1.75f}},
                           {.side = {0.6f, 0.8f, 0}, .ends = 0.4f});
  const Field head = Ball(Hip, 2.4f).Carve(Ball(Hip + Vec(-2.42f, -0.15f, -0.45f), 0.42f), 0.3f);
  const Field greater = Block({14.5f, 90.4f, -1.45f}, {1.2f, 2.4f, 2.0f}, 1.15f, {-14, 0, -2}).Join(Capsule({14.3f, 91.0f, -2.3f}, {13.9f, 92.1f, -2.55f}, 1.0f, 0.75f), 1.2f);
  const Field pit = Ellipsoid({13.05f, 91.2f, -2.75f}, {0.75f, 1.0f, 0.8f}, {0, 0, 25});
  const Field lesser = Capsule({12.7f, 86.2f, -1.5f}, LesserTrochanter + Vec(0.75f, 0.1f, 0.1f), 1.5f, 0.8f);
  const Field crest = Tube({{14.2f, 91.6f, -3.0f}, {13.75f, 89.2f, -2.9f}, {12.5f, 86.8f, -2.6f}}, 0.6f, 0.5f);
  const Field frontLine = Tube({{14.3f, 90.6f, 0.2f}, {13.1f, 88.0f, 0.05f}, {12.0f, 86.0f, -0.4f}}, 0.35f, 0.3f);
  return neck.Join(greater, 1.3f).Carve(pit, 0.5f).Join(crest, 0.7f).Join(lesser, 1.0f).Join(frontLine, 0.5f).Join(head, 0.45f);
}

// A wheel that is round from side to side as well: it touches what it rolls on in its middle.
Field Wheel(Vec centre, Vec axis, float radius, float halfWidth) {
  const Vec up = glm::normalize(Vec(0, 1, 0) - axis * axis.y), front = glm::cross(axis, up);
  return Ellipsoid(Vec(0), {halfWidth, radius, radius}).Placed(Mat(axis, up, front), centre);
}

Field ThighBottom() {
  // Each condyle is a wheel: narrowly curved behind, wide in front, where it rises into the glide of the kneecap. Behind, both part.
  const Vec innerAxis = glm::normalize(Vec(1, 0, -0.24f)), outerAxis = glm::normalize(Vec(1, 0, 0.08f));
  const Field inner = Wheel(ByKnee(-2.23f, 2.12f, -1.84f), innerAxis, 2.2f, 1.5f).Join(Disc(ByKnee(-2.0f, 2.6f, -0.2f), innerAxis, 2.8f, 1.66f, 1.2f), 0.6f);
  const Field outer = Wheel(ByKnee(2.35f, 2.15f, -1.7f), outerAxis, 2.2f, 1.6f).Join(Disc(ByKnee(2.15f, 2.88f, 0.3f), outerAxis, 3.04f, 1.45f, 1.4f), 0.6f);
  const Field glide = Ellipsoid(ByKnee(0.2f, 3.3f, 0.4f), {2.3f, 2.3f, 2.45f});
  const Field epicondyles = Ellipsoid(ByKnee(-3.41f, 3.7f, -0.9f), {0.9f, 1.3f, 1.3f}).Join(Ball(ByKnee(-3.25f, 5.1f, -1.1f), 0.5f), 0.6f);
  // The outer side is flat; on it stands its own epicondyle, and below that runs the groove for the tendon of popliteus.
  const Field flat = outer.Keep(HalfSpace(ByKnee(3.5f, 2.2f, 0), {1, -0.06f, 0}), 0.35f);
  const Field outerKnob = Ellipsoid(ByKnee(3.6f, 3.5f, -1.1f), {0.68f, 0.8f, 0.95f});
  const Field groove = Tube({ByKnee(4.0f, 1.7f, 0.1f), ByKnee(3.95f, 1.95f, -1.3f), ByKnee(3.85f, 2.7f, -3.0f)}, 0.5f);
  return inner.Join(flat, 0.9f).Join(glide, 1.0f).Join(epicondyles, 1.2f).Join(outerKnob, 0.7f).Carve(groove, 0.3f);
}

Field Femur() {
  const Field notch = Block(ByKnee(0.1f, 0.5f, -2.5f), {1.0f, 2.15f, 2.9f}, 0.95f, {16, 0, 0});
  return ThighShaft().Join(ThighTop(), 1.9f).Join(ThighBottom(), 1.1f).Carve(notch, 0.7f);
}

Field Tibia() {
  // Seen from above the shaft is a triangle with its edge, the shin, in front.
  const auto shin = [](float angle, float along) {
    const float there = Smooth(0.1f, 0.26f, along) * (1 - Smooth(0.72f, 0.93f, along));
    return 1 + there * (0.13f * std::cos(3 * (angle - 1.72f)) + 0.07f * Edge(angle, 1.72f, 0.46f) + 0.04f * Edge(angle, -0.37f, 0.39f));
  };
  const Field shaft = Sweep({{ByKnee(0.0f, -1.6f, -0.65f), 3.8f, 2.4f},
                             {ByKnee(0.0f, -3.0f, -0.6f), 3.55f, 2.35f},
                             {ByKnee(0.05f, -4.8f, -0.4f), 2.75f, 2.2f},
                             {ByKnee(0.05f, -7.4f, -0.1f), 2.0f, 1.95f},
                             {{8.1f, 33.0f, 0.0f}, 1.32f, 1.55f},
                             {{7.8f, 24.0f, -0.7f}, 1.14f, 1.28f},
                             {{7.6f, 16.0f, -1.8f}, 1.12f, 1.14f},
                             {ByAnkle(-0.1f, 3.6f, 0.5f), 1.5f, 1.35f},
                             {ByAnkle(-0.05f, 0.35f, 0.05f), 2.2f, 1.9f}},
                            {.ends = 0.4f, .profile = shin});
  // The plateau: a kidney with a notch behind, leaning backwards a little.
  const Field plateau = Plate({{0.1f, 2.05f}, {-1.8f, 1.9f}, {-3.25f, 0.9f}, {-3.9f, -0.6f}, {-3.5f, -2.4f}, {-2.3f, -3.35f}, {-0.9f, -3.15f}, {0.0f, -2.4f}, {1.0f, -2.95f}, {2.5f, -3.1f}, {3.55f, -2.1f}, {3.8f, -0.5f}, {3.25f, 0.9f}, {1.9f, 1.75f}},
                              {.origin = ByKnee(0, -1.08f, 0), .v = {0, 0.09f, 1}, .thickness = 1.9f, .rounding = 0.42f});
  const Field dishes = Ellipsoid(ByKnee(-2.05f, 0.98f, -0.7f), {1.75f, 1.5f, 2.2f}).Join(Ellipsoid(ByKnee(2.15f, 1.02f, -0.6f), {1.6f, 1.5f, 1.95f}));
  // Its two tubercles stand nearly a centimetre out of the plateau, in the notch between the condyles of the femur.
  const Field eminence = Capsule(ByKnee(-0.62f, -1.3f, -0.7f), ByKnee(-0.55f, 0.32f, -0.6f), 0.7f, 0.27f).Join(Capsule(ByKnee(0.7f, -1.3f, -0.85f), ByKnee(0.58f, 0.17f, -0.8f), 0.7f, 0.27f), 0.05f);
  const Field tuberosity = Ellipsoid(TibialTuberosity + Vec(0, 0, -1.1f), {0.95f, 1.55f, 0.9f}, {10, 0, 0}).Join(Tube({TibialTuberosity + Vec(-0.05f, -0.9f, -1.25f), {8.5f, 39.5f, 1.6f}, {8.35f, 35.0f, 0.9f}}, 0.45f, 0.3f), 0.8f);
  const Field slope = Ellipsoid(ByKnee(0.4f, -2.8f, 0.9f), {2.0f, 1.3f, 1.3f});
  const Field gerdy = Ellipsoid(ByKnee(2.5f, -2.6f, 0.8f), {0.8f, 0.6f, 0.6f});
  const Field malleolus = Ellipsoid(ByAnkle(-1.8f, 1.2f, 0.4f), {0.9f, 2.0f, 1.4f}, {0, 0, -4}).Join(Ellipsoid(InnerMalleolus + Vec(0.65f, 0.65f, 0.15f), {0.6f, 0.75f, 0.75f}), 0.5f);
  const Field roof = Disc(AnkleAxis, {1, 0, 0.08f}, 2.12f, 1.65f, 0.3f);
  const Field fibularNotch = Capsule(ByAnkle(2.8f, 0.2f, -0.7f), ByAnkle(2.9f, 4.2f, -0.5f), 0.95f, 0.7f);
  const Field tendonGroove = Tube({ByAnkle(-1.4f, 2.0f, -1.5f), ByAnkle(-1.7f, 0.4f, -1.2f), ByAnkle(-1.8f, -0.6f, -0.8f)}, 0.35f);
  return shaft.Join(plateau, 1.6f).Carve(dishes, 0.3f).Join(eminence, 0.3f).Join(slope, 1.0f).Join(tuberosity, 0.8f).Join(gerdy, 0.9f).Join(malleolus, 0.7f).Carve(roof, 0.2f).Carve(fibularNotch, 0.35f)
      .Carve(tendonGroove, 0.25f).Carve(Ellipsoid(FibularHead + Vec(0.05f, -0.6f, -0.3f), {0.98f, 1.05f, 1.05f}), 0.4f);
}

Field Fibula() {
  const auto edges = [](float angle, float along) {
    const float there = Smooth(0.08f, 0.25f, along) * (1 - Smooth(0.7f, 0.88f, along));
    return 1 + there * 0.06f * std::cos(3 * angle + 0.6f);
  };
  const Field shaft = Sweep({{FibularHead + Vec(-0.15f, -0.9f, -0.2f), 0.8f, 0.8f},
                             {ByKnee(3.6f, -5.7f, -2.45f), 0.52f, 0.52f},
                             {{11.7f, 36.0f, -2.7f}, 0.58f, 0.68f},
                             {{11.3f, 26.0f, -3.1f}, 0.56f, 0.7f},
                             {{10.7f, 16.0f, -3.6f}, 0.52f, 0.66f},
                             {ByAnkle(2.8f, 3.4f, -0.8f), 0.58f, 0.75f},
                             {ByAnkle(2.8f, 0.8f, -0.9f), 0.65f, 0.95f}},
                            {.profile = edges});
  // A wedge: its apex stands up behind, and it narrows towards the neck.
  const Field head = Ellipsoid(FibularHead + Vec(0.05f, -0.55f, -0.25f), {0.82f, 0.85f, 0.86f}).Join(Capsule(FibularHead + Vec(0.1f, -0.5f, -0.55f), FibularHead + Vec(0.15f, 0.3f, -0.8f), 0.7f, 0.34f), 0.3f).Join(Capsule(FibularHead + Vec(0.02f, -0.9f, -0.25f), FibularHead + Vec(-0.1f, -3.0f, -0.3f), 0.74f, 0.42f), 0.3f);
  const Field malleolus = Ellipsoid(OuterMalleolus + Vec(-0.2f, 2.1f, 0), {0.9f, 2.05f, 1.18f}, {3, 0, -2});
  return shaft.Join(head, 0.6f).Join(malleolus, 0.7f).Carve(FieldOf("talus").Grown(Cartilage), 0.12f).Carve(Ball(ByAnkle(1.9f, -1.2f, -2.05f), 0.45f), 0.25f);
}

Field PatellaBone() {
  const Field shield = Plate({{0.1f, 2.3f}, {-1.1f, 2.2f}, {-2.0f, 1.65f}, {-2.2f, 0.75f}, {-1.75f, -0.5f}, {-0.95f, -1.65f}, {-0.1f, -2.3f}, {0.85f, -1.65f}, {1.75f, -0.5f}, {2.25f, 0.75f}, {2.1f, 1.65f}, {1.3f, 2.2f}},
                             {.origin = Patella + Vec(0, 0, -0.05f), .thickness = 2.6f, .rounding = 0.9f});
  // Behind, a ridge parts the broad outer facet from the inner one; the tip lies outside the joint.
  return shield.Keep(Ellipsoid(Patella + Vec(0, 0.3f, -2.25f), {3.3f, 3.95f, 3.42f}), 0.5f)
      .Keep(HalfSpace(Patella + Vec(-0.3f, 0.3f, -1.2f), {0.38f, 0, -1}), 0.35f)
      .Keep(HalfSpace(Patella + Vec(-0.3f, 0.3f, -1.2f), {-0.5f, 0, -1}), 0.35f)
      .Keep(HalfSpace(Patella + Vec(-0.1f, -1.0f, -0.95f), {0, -0.55f, -1}), 0.25f);
}

std::vector<MuscleLine> LinesOfFemur() {
  return {{{{12.95f, 80.0f, -2.0f}, {12.4f, 75.0f, -1.3f}, {11.9f, 70.5f, -0.9f}, {11.3f, 66.0f, -0.9f}, {10.8f, 62.5f, -0.9f}}, 0.2f},  // the two lips of the rough line
          {{{12.55f, 80.0f, -2.0f}, {12.0f, 75.0f, -1.3f}, {11.5f, 70.5f, -0.9f}, {10.9f, 66.0f, -0.9f}, {10.3f, 62.5f, -0.9f}}, 0.2f},
          {{{14.4f, 88.0f, -2.6f}, {14.05f, 84.5f, -2.4f}, {13.3f, 80.5f, -2.0f}}, 0.5f, 0.06f},
          {{{12.0f, 86.0f, -0.2f}, {11.7f, 84.3f, -1.3f}, {12.3f, 81.5f, -2.0f}}, 0.3f},
          {{{14.5f, 91.0f, 0.5f}, {13.2f, 88.2f, 0.4f}, {12.0f, 86.0f, -0.1f}}, 0.5f},
          {{{15.8f, 91.6f, -0.6f}, {15.7f, 90.0f, -1.2f}, {15.6f, 88.6f, -2.0f}}, 0.6f, 0.04f},
          {{{10.8f, 62.5f, -0.9f}, {11.05f, 58.0f, -1.0f}, ByKnee(3.2f, 6.0f, -1.4f)}, 0.3f},
          {{{10.3f, 62.5f, -0.9f}, {8.4f, 57.8f, -1.0f}, ByKnee(-2.2f, 6.0f, -1.3f)}, 0.28f}};
}

std::vector<MuscleLine> LinesOfTibia() {
  return {{{{9.6f, 40.6f, -2.2f}, {8.4f, 38.2f, -2.0f}, {7.4f, 36.1f, -1.7f}, {7.0f, 33.0f, -1.5f}}, 0.32f, 0.06f},  // of soleus
          {{{8.2f, 36.0f, -2.0f}, {8.0f, 31.0f, -1.9f}, {7.7f, 26.0f, -2.1f}}, 0.15f, 0.04f},
          {{TibialTuberosity + Vec(-0.1f, 0.6f, 0.3f), TibialTuberosity + Vec(-0.1f, -0.8f, 0.2f), {8.5f, 40.0f, 2.2f}}, 0.5f, 0.015f},
          {{ByKnee(1.5f, -7.0f, -1.0f), {9.3f, 33.0f, -0.9f}, {8.8f, 24.0f, -1.4f}, {8.6f, 16.0f, -2.0f}}, 0.22f}};
}

// The head of the femur but for its pit; below, both wheels and the glide before them, but for the notch between.
float FacetOfFemur(Vec p, Vec normal) {
  const Vec fromHip = p - Hip, p0 = p - Knee;
  if (const float away = glm::length(fromHip); away < 3) {
    const Vec neck = glm::normalize(Vec(12.3f, 89.7f, -0.85f) - Hip);
    return WithinAll({2.4f * (0.64f - glm::dot(fromHip / away, neck)), glm::length(fromHip - Vec(-2.42f, -0.15f, -0.45f)) - 0.55f});
  }
  if (p0.y > 7) return -1;
  const float beside = std::abs(p0.x - 0.1f) - 2.4f, top = Mix(4.1f - 0.3f * beside * beside, 5.2f - 0.22f * (p0.x - 0.5f) * (p0.x - 0.5f), Smooth(-1.5f, 1.5f, p0.z));
  const float notch = std::max(std::abs(p0.x - 0.1f) - 1.05f, p0.z - 0.7f);
  return WithinAll({1.2f * (0.8f - std::abs(normal.x)), top - p0.y, notch, 3.35f - std::abs(p0.x)});
}

// Two dishes above, with the eminence between them; below, what looks at the talus.
Facet FacetsOfTibia() {
  return Either([](Vec p, Vec normal) { return p.y < Knee.y - 1.6f ? -1 : WithinAll({1.4f * (normal.y - 0.72f), std::abs(p.x - Knee.x) - 0.95f}); }, FacingBones({"talus"}, 0.4f));
}

// In front its bone is drawn in upright strands, as the tendon runs over it, with slits between them where vessels go in.
Paint PatellaPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter plain = InHollows("patella", PainterFor("bone"));
  Paint paint = plain(p, normal, body);
  const float front = Smooth(0.2f, 0.7f, normal.z), x = std::abs(p.x);
  const float fine = Noise({x / 0.07f, p.y / 1.3f, 0.5f}, 97), coarse = Noise({x / 0.2f, p.y / 2.2f, 0.5f}, 98), slits = Smooth(0.5f, 0.8f, Noise({x / 0.07f, p.y / 0.3f, 0.5f}, 99));
  paint.height += front * (0.007f * fine + 0.014f * coarse - 0.015f * slits);
  paint.colour *= 1 + front * (0.035f * fine + 0.04f * coarse);
  paint.colour = glm::mix(paint.colour, paint.colour * Vec(0.85f, 0.77f, 0.68f), front * slits);
  return paint;
}

float FacetOfPatella(Vec p, Vec normal) { return WithinAll({1.2f * (-normal.z - 0.45f), p.y - (Patella.y - 0.9f)}); }

const Shapes shapes([](ShapeList& list) {
  // The ends carry the forms.
  list.Add("femur", 3250, Femur).Finer([] { return Ball(ByKnee(0.0f, 2.5f, -0.2f), 5.5f).Join(Ball({12.0f, 89.5f, -1.0f}, 6.5f)); }, 0.6f).Painted(WithFacets("femur", FacetOfFemur, ShaftPainter("femur", {13.5f, 90, -1}, ByKnee(0, 3, 0), LinesOfFemur())));
  list.Add("tibia", 2050, Tibia).Finer([] { return Ball(ByKnee(0.0f, -2.0f, -0.2f), 5).Join(Ball(Ankle, 4)); }, 0.55f).Painted(WithFacets("tibia", FacetsOfTibia(), ShaftPainter("tibia", ByKnee(0, -1, 0), Ankle, LinesOfTibia())));
  list.Add("fibula", 1620, Fibula).Finer([] { return Ball(FibularHead + Vec(0, -0.6f, -0.3f), 1.8f).Join(Ball(ByAnkle(2.7f, 0.1f, -0.9f), 2.6f)); }, 0.35f).Painted(WithFacets("fibula", FacingBones({"talus"}, 0.35f), ShaftPainter("fibula", FibularHead, OuterMalleolus, {})));
  list.Add("patella", 570, PatellaBone).Painted(WithFacets("patella", FacetOfPatella, PatellaPaint));
});

}  // namespace
}  // namespace sample
