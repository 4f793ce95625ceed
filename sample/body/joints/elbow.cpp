// The elbow: one capsule for its three joints, and the ligaments that strengthen it. All of them are one skin, drawn tight over the bones.
#include "body/joints/Elbow.h"

#include <cmath>

#include "body/joints/Band.h"
#include "body/joints/Drawn.h"
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

const Vec AlongRadius = glm::normalize(Vec(0.04f, -1, 0.02f));
const Vec Ring = RadialHead + Vec(0, -0.4f, 0);  // the middle of the annular ligament
constexpr float RingWidth = 0.75f;
constexpr float CapsuleLift = 0.06f;  // above the bones
constexpr float Hidden = 0.12f;       // so much of the capsule's border lies within them

const std::vector<const char*> Bones{"humerus", "ulna", "radius"};

const Field& Within() {
  static const Field bones = JoinAll({FieldOf("humerus"), FieldOf("ulna"), FieldOf("radius")}).Cached(0.1f);
  return bones;
}

const Field& Tight() {
  static const Field tight = DrawnOver(Within(), Elbow + Vec(0, -0.3f, -0.2f), 5.2f, 1.2f);
  return tight;
}

// How far the capsule goes, from above the pits of the humerus down. The epicondyles and the elbow's point, which lies under the skin,
// stay bare.
Field OnBones() {
  const Field point = Sweep({{Elbow + Vec(-0.6f, 3.0f, -3.4f), 1.2f, 1.6f}, {Elbow + Vec(-0.7f, 0.5f, -3.1f), 1.25f, 1.6f}, {Elbow + Vec(-0.7f, -3.5f, -2.9f), 1.4f, 1.6f}});
  const Field knobs = Ball(Elbow + Vec(-3.5f, 1.4f, -0.5f), 0.8f).Join(Ball(Elbow + Vec(2.95f, 1.55f, -0.1f), 0.7f));
  return Ellipsoid(Elbow + Vec(0.1f, 0.35f, 0), {3.7f, 2.8f, 4}).Carve(point, 0.4f).Carve(knobs, 0.4f).Join(Ball(ByElbow(-0.9f, -1.05f, 1.0f), 1.0f), 0.3f);
}

// It ends at the ring around the radius, or reaches a little further `into` it.
Field DownToRing(const Field& reach, float into) { return reach.Carve(Disc(Ring + AlongRadius * (0.6f + into), AlongRadius, 1.7f, 1.0f, 0.2f), 0.2f); }
Field Reach() { return DownToRing(OnBones(), 0.4f); }

// What muscles and vessels lie on.
const Field& Outside() {
  static const Field outside = CapsuleOf(Tight(), Within(), Reach(), CapsuleLift);
  return outside;
}

// Where it runs out on the bones: not at the ring, which its fibres go on into.
const Field& Border() {
  static const Field border = JoinAll({OnBones(), Ball(Ring, 2.0f), Ball(ByElbow(-0.9f, -1.15f, 1.1f), 1.15f)}, 0.3f);
  return border;
}

// The skin that it is seen as, and lit as: in front, where no ligament lies on it, without the finer hollows. Towards its border it comes
// down to the bones.
const Field& Smoothed() {
  static const Field smoothed = [] {
    constexpr float Finer = 0.9f, Bare = 0.2f, Full = 1.1f;  // centimetres, the latter within the border
    const Field smooth = Tight().Join(Tight().Cached(Finer, Grid::Smooth), 0.3f);
    const auto skin = [=](Vec p) {
      const Vec from = p - Elbow;
      const float ahead = Smooth(-0.5f, 0.2f, from.z) * Smooth(2.7f, 2.1f, std::abs(from.x));
      return Mix(Within()(p), Mix(Tight()(p), smooth(p), ahead), Smooth(Bare, Full, -Border()(p)));
    };
    return Formula(skin, Border().Node()->Bounds().Grown(0.7f)).Cached(0.14f, Grid::Smooth);
  }();
  return smoothed;
}

const Field& Seen() {
  static const Field seen = CapsuleOf(Smoothed(), Within(), Border(), CapsuleLift);
  return seen;
}

// Its inner side is seldom seen, and needs fewer triangles.
Field OuterSide() {
  constexpr float Within = 0.06f;
  return Ball(Elbow, 7).Carve(Seen().Grown(-Within));
}

// The capsule's fibres run down the arm, and draw together below.
float Fibres(Vec p) {
  constexpr float Width = 0.11f, Length = 2.6f;
  const Vec from = p - Elbow;
  const float across = from.x * Mix(1.2f, 0.95f, Smooth(-2.5f, 2.5f, from.y));
  return Noise(Vec(across / Width, from.y / Length, from.z / Length), 61) + 0.6f * Noise(Vec(across / (2.3f * Width), from.y / Length, from.z / Length), 62);
}

// Fibres that spread from an area, `half` wide, to these places beside the elbow's middle.
std::vector<std::vector<Vec>> Fan(Vec from, float half, const std::vector<Vec>& ends) {
  std::vector<std::vector<Vec>> fibres;
  for (size_t i = 0; i < ends.size(); ++i) {
    const Vec begin = from + Vec(0, 0, half * (1 - 2 * float(i) / float(ends.size() - 1))), end = Elbow + ends[i];
    fibres.push_back({begin, glm::mix(begin, end, 0.5f), end});
  }
  return fibres;
}

const Shapes shapes([](ShapeList& list) {
  AddLigament(list, "capsula articulationis cubiti", 814, Bones, [](const Field&) {
    constexpr float Thickness = 0.13f;
    const Field outside = Seen();
    return outside.Carve(outside.Grown(-Thickness)).Keep(DownToRing(Border(), 0.2f));
  }, 0).Painted(CapsulePainter(Fibres, Border().Grown(-Hidden))).LitAs(Smoothed).Finer(OuterSide, 0.74f).Detail(0.07f).Sharp(30);
  // Fans from the epicondyles: the inner one to the whole edge of the ulna, the outer one into the ring around the radius.
  AddLigament(list, "ligamentum collaterale ulnare", 300, Bones, [](const Field&) {
    return StripOf(Tight(), Fan(ByElbow(-3.25f, 0.75f, -0.55f), 0.25f, {{-2.0f, -2.3f, 0.95f}, {-2.1f, -2.75f, 0.3f}, {-2.1f, -2.95f, -0.4f}, {-2.05f, -2.6f, -1.15f}, {-2.0f, -1.3f, -2.0f}}), 0.13f);
  }, 0).Sharp(30);
  AddLigament(list, "ligamentum collaterale radiale", 240, {"humerus"}, [](const Field&) {
    return StripOf(Tight(), Fan(ByElbow(2.6f, 1.35f, 0.0f), 0.2f, {{2.1f, -1.6f, 1.3f}, {2.5f, -1.62f, 0.85f}, {2.7f, -1.65f, 0.2f}, {2.5f, -1.62f, -0.45f}, {2.0f, -1.6f, -0.95f}}), 0.13f);
  }, 0).Painted(RunningOut(PainterFor("ligament"), 0.9f, [](Vec p) { return Elbow.y + 1.6f - p.y; })).Sharp(30);
  // From the front of the ulna's notch to its back: a funnel around the head, which is narrower below and so holds it.
  AddLigament(list, "ligamentum anulare radii", 440, {"ulna"}, [](const Field& ulna) {
    constexpr int Fibres = 5;
    constexpr float Thickness = 0.15f, Last = 125, Step = 15;
    const Vec ahead = glm::cross(AlongRadius, Vec(1, 0, 0)), aside = glm::cross(ahead, AlongRadius);
    std::vector<std::vector<Vec>> rows;
    for (int i = 0; i < Fibres; ++i) {
      const float down = float(i) / (Fibres - 1) - 0.5f, radius = Mix(1.06f, 0.85f, Smooth(-0.1f, 0.5f, down));
      const Vec by = AlongRadius * (RingWidth * down);
      std::vector<Vec>& row = rows.emplace_back(std::vector<Vec>{ByElbow(-0.4f, -1.8f, 1.1f) + by});
      for (float degrees = Last; degrees >= -Last; degrees -= Step) row.push_back(Ring + by + (aside * std::cos(glm::radians(degrees)) + ahead * std::sin(glm::radians(degrees))) * radius);
      row.push_back(ByElbow(0.2f, -1.8f, -1.6f) + by);
    }
    return Strap(ulna.Join(FieldOf("radius")), rows, Thickness);
  }, 0.2f).Painted(PainterFor("ligament")).Sharp(30);
});

}  // namespace

const Field& ClosedElbow() {
  static const Field closed = [] {
    return JoinAll({Outside().Keep(Reach()), FieldOf("ligamentum anulare radii"), FieldOf("ligamentum collaterale radiale"), FieldOf("ligamentum collaterale ulnare")});
  }();
  return closed;
}

}  // namespace sample
