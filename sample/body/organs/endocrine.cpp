// The endocrine glands of neck and trunk.
#include "body/organs/Heart.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// A cap on the upper pole of the kidney.
Field Adrenal() { return Sweep({{{3.3f, 119.4f, -3.0f}, 0.35f, 0.25f}, {{4.2f, 120.9f, -3.6f}, 0.75f, 0.4f}, {{5.4f, 121.2f, -4.3f}, 0.6f, 0.3f}, {{6.2f, 120.6f, -4.6f}, 0.25f, 0.2f}}, {.side = {0, 1, 0}}).Carve(FieldOf("ren").Grown(0.05f), 0.15f).Rough(0.05f, 0.5f, 4); }

const Shapes shapes([](ShapeList& list) {
  list.Add("lobus glandulae thyroideae", 220, [] {
    return Sweep({{{1.8f, 149.5f, 2.2f}, 0.3f, 0.4f}, {{1.75f, 148.0f, 2.0f}, 0.65f, 0.85f}, {{1.5f, 146.4f, 1.7f}, 0.72f, 0.9f}, {{1.35f, 145.3f, 1.2f}, 0.4f, 0.5f}}).Carve(FieldOf("trachea").Grown(0.05f), 0.15f).Carve(FieldOf("cartilago thyroidea").Grown(0.06f), 0.1f).Carve(FieldOf("cartilago cricoidea").Grown(0.06f), 0.1f).Keep(HalfSpace({1.02f, 0, 0}, {-1, 0, 0})).Rough(0.05f, 0.5f, 3);
  });
  list.Add("isthmus glandulae thyroideae", 100, [] { return Sweep({{{-1.4f, 146.3f, 2.5f}, 0.65f, 0.32f}, {{0, 146.0f, 3.2f}, 0.55f, 0.25f}, {{1.4f, 146.3f, 2.5f}, 0.65f, 0.32f}}, {.side = {0, 1, 0}}).Carve(FieldOf("trachea").Grown(0.04f), 0.1f).Keep(HalfSpace({1, 0, 0}, {1, 0, 0})).Keep(HalfSpace({-1, 0, 0}, {-1, 0, 0})); });
  list.Add("gl. parathyroidea superior", 48, [] { return Ellipsoid({1.55f, 148.2f, 1.35f}, {0.2f, 0.32f, 0.15f}); });
  list.Add("gl. parathyroidea inferior", 48, [] { return Ellipsoid({1.45f, 146.2f, 1.0f}, {0.2f, 0.32f, 0.15f}); });
  list.Add("thymus", 260, [] {
    // Two flat lobes on the great vessels, behind the breastbone.
    const Field lobe = Sheet({{{0.15f, 141.0f, 2.6f}, {0.15f, 138.4f, 3.8f}, {0.1f, 135.8f, 4.6f}, {0.1f, 134.2f, 5.0f}}, {{0.9f, 141.2f, 2.4f}, {1.3f, 138.4f, 3.6f}, {1.6f, 135.6f, 4.3f}, {1.3f, 133.8f, 4.9f}}, {{1.3f, 140.8f, 2.1f}, {1.9f, 138.2f, 3.2f}, {2.2f, 135.8f, 4.0f}, {1.8f, 134.0f, 4.6f}}}, {.thickness = 0.65f, .edge = 0.4f});
    return lobe.Symmetric().Carve(FieldOf("pars ascendens aortae").Grown(0.1f), 0.2f).Carve(Heart().Whole().Grown(0.1f), 0.2f).Rough(0.1f, 0.55f, 5);
  });
  list.Add("gl. suprarenalis", 140, Adrenal);
  list.AddMovedRight("gl. suprarenalis", {0, -1.3f, 0});
});

}  // namespace
}  // namespace sample
