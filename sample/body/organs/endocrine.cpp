// The endocrine glands of neck and trunk.
#include "body/organs/Heart.h"
#include "body/organs/Thyroid.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// The left one is a cap on the upper pole of the kidney.
Field Adrenal() { return Sweep({{{3.3f, 119.0f, -2.9f}, 0.45f, 0.28f}, {{4.1f, 120.8f, -3.6f}, 0.85f, 0.4f}, {{5.4f, 121.3f, -4.3f}, 0.7f, 0.32f}, {{6.3f, 120.6f, -4.6f}, 0.25f, 0.2f}}, {.side = {0, 1, 0}}).Carve(FieldOf("ren").Grown(0.05f), 0.15f).Rough(0.05f, 0.5f, 4); }

// The right one sits lower on its kidney, and is drawn up from there to a pyramid, whose top lies behind the edge of the caval vein.
float KidneyTop(float x) { return 119.3f - 0.37f * std::pow(x + 5.7f, 2.f); }
Vec DrawnUp(Vec p) {
  constexpr float Middle = -4.4f, Lean = 0.2f;
  const float above = std::max(p.y - KidneyTop(p.x), 0.f), up = 0.4f * above * above * std::exp(-std::pow((p.x - Middle) / 0.95f, 2.f));
  return {Lean * up, up, 0};
}
// It is slender, so that it is no larger than the left one, and keeps its height above the kidney.
Vec Narrowed(Vec p, float share) {
  constexpr Vec Kept{-2.75f, 0, -3.2f};
  const float x = Kept.x + (p.x - Kept.x) * share;
  return {x, p.y + KidneyTop(x) - KidneyTop(p.x), Kept.z + (p.z - Kept.z) * share};
}
constexpr float Slender = 0.73f;
const Shape::Reshaping Pyramid{[](Vec p) {
                                 const Vec slender = Narrowed(p, Slender);
                                 return slender + DrawnUp(slender);
                               },
                               [](Vec p) {
                                 Vec from = p;
                                 for (int i = 0; i < 20; ++i) from = glm::mix(from, p - DrawnUp(from), 0.4f);
                                 return Narrowed(from, 1 / Slender);
                               }};

constexpr float Bridge = 0.8f;  // half the breadth of the thyroid gland's

const Shapes shapes([](ShapeList& list) {
  list.Add("lobus glandulae thyroideae", 420, [] { return UpTo(ThyroidGland(), [](Vec p) { return Bridge - p.x; }, 0.05f); }).LitAs(ThyroidGland);
  list.Add("isthmus glandulae thyroideae", 180, [] { return ThyroidGland().Keep(Formula([](Vec p) { return std::abs(p.x) - Bridge; }, ThyroidGland().Node()->Bounds())); }).LitAs(ThyroidGland).Detail(0.08f);
  list.Add("gl. parathyroidea superior", 100, [] { return Ellipsoid({1.85f, 148.1f, 0.8f}, {0.2f, 0.32f, 0.15f}); });
  list.Add("gl. parathyroidea inferior", 100, [] { return Ellipsoid({1.65f, 145.9f, 0.35f}, {0.2f, 0.32f, 0.15f}); });
  list.Add("thymus", 420, [] {
    // Two flat lobes on the great vessels, behind the breastbone.
    const Field lobe = Sheet({{{0.15f, 139.9f, 2.7f}, {0.15f, 138.4f, 3.7f}, {0.1f, 135.8f, 4.6f}, {0.1f, 134.2f, 5.0f}}, {{0.85f, 140.0f, 2.6f}, {1.3f, 138.4f, 3.5f}, {1.6f, 135.6f, 4.3f}, {1.3f, 133.8f, 4.9f}}, {{1.3f, 139.8f, 2.45f}, {1.9f, 138.2f, 3.2f}, {2.2f, 135.8f, 4.0f}, {1.8f, 134.0f, 4.6f}}}, {.thickness = 0.65f, .edge = 0.4f});
    return lobe.Symmetric(0.25f).Carve(JoinAll({FieldOf("pars ascendens aortae"), FieldOf("v. brachiocephalica"), FieldOf("v. brachiocephalica_CLONED")}, 0.3f).Grown(0.08f), 0.3f).Carve(Heart().Whole().Grown(0.1f), 0.2f).Rough(0.1f, 0.55f, 5);
  });
  list.Add("gl. suprarenalis", 240, Adrenal).Painted(Lobulated(Colour("DDAF72"), Colour("BF8A54"), 0.2f, 0.009f));  // finely wrinkled
  list.AddMovedRight("gl. suprarenalis", {0, -1.3f, 0}, Pyramid);
});

}  // namespace

// Two lobes beside the larynx and the windpipe, and the bridge between them over its upper rings.
const Field& ThyroidGland() {
  static const Field gland = [] {
    const Field lobe = Sweep({{{2.2f, 149.9f, 1.6f}, 0.25f, 0.4f}, {{2.15f, 148.5f, 1.8f}, 0.55f, 0.9f}, {{1.85f, 146.8f, 1.7f}, 0.8f, 1.1f}, {{1.65f, 145.3f, 1.35f}, 0.75f, 0.95f}, {{1.6f, 144.3f, 1.0f}, 0.4f, 0.45f}});
    const Field bridge = Sweep({{{-1.6f, 145.9f, 2.1f}, 0.8f, 0.5f}, {{0, 145.6f, 2.8f}, 0.65f, 0.42f}, {{1.6f, 145.9f, 2.1f}, 0.8f, 0.5f}}, {.side = {0, 1, 0}});
    const Field airway = JoinAll({FieldOf("trachea"), FieldOf("cartilago cricoidea"), FieldOf("cartilago thyroidea")}, 0.3f);
    return lobe.Symmetric().Join(bridge, 0.5f).Carve(airway.Grown(0.04f), 0.2f).Rough(0.05f, 0.5f, 3);
  }();
  return gland;
}

}  // namespace sample
