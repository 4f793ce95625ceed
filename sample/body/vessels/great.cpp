// The great vessels of the chest and the aorta and caval vein along the spine.
#include "sculpt/Shape.h"

namespace sample {
namespace {

// Each vessel is a sweep through middles with their radii. They are added to the list directly and
// not by AddTree, so VesselsBeside and VesselsIn, which go through the plans, do not find them
// here.
const Shapes shapes([](ShapeList& list) {
  list.Add("pars ascendens aortae", 200, [] { return Sweep({{{0.3f, 132.2f, 1.3f}, 1.3f}, {{-0.2f, 133.6f, 1.7f}, 1.55f}, {{-0.9f, 136.0f, 1.9f}, 1.4f}, {{-0.7f, 138.3f, 1.3f}, 1.35f}}); });
  // Its first station repeats the last one of the ascending part, and its last one the first of
  // the thoracic part, in place and radius. Change both together, or a step shows.
  list.Add("arcus aortae", 300, [] { return Sweep({{{-0.7f, 138.3f, 1.3f}, 1.35f}, {{0.6f, 139.9f, 0.7f}, 1.3f}, {{2.1f, 140.0f, -1.2f}, 1.22f}, {{2.6f, 138.9f, -3.2f}, 1.15f}}); });
  list.Add("pars thoracica aortae", 300, [] { return Sweep({{{2.6f, 138.9f, -3.2f}, 1.15f}, {{2.5f, 136.5f, -4.3f}, 1.12f}, {{1.9f, 130.5f, -4.2f}, 1.08f}, {{1.1f, 125.2f, -3.5f}, 1.05f}, {{0.5f, 120.1f, -2.1f}, 1.0f}}); });
  list.Add("truncus pulmonalis", 240, [] { return Sweep({{{1.75f, 132.8f, 3.5f}, 1.25f}, {{2.2f, 134.4f, 2.8f}, 1.4f}, {{2.2f, 136.0f, 1.0f}, 1.35f}, {{1.8f, 136.5f, -0.4f}, 1.25f}}); });
  list.Add("v. cava superior", 200, [] { return Sweep({{{-2.6f, 140.6f, 0.9f}, 0.95f}, {{-2.9f, 137.0f, 0.6f}, 1.05f}, {{-2.8f, 133.0f, 0.2f}, 1.1f}}); });
  list.Add("v. cava inferior", 500, [] { return Sweep({{{-1.6f, 105.0f, 0.3f}, 1.0f}, {{-1.8f, 110.5f, 0.6f}, 1.1f}, {{-2.0f, 117.2f, -1.0f}, 1.15f}, {{-2.5f, 122.0f, -1.0f}, 1.25f}, {{-2.5f, 127.0f, -0.6f}, 1.25f}}); });
});

}  // namespace
}  // namespace sample
