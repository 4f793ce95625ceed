// The lobes of the cerebrum.
#include "body/brain/Brain.h"
#include "body/brain/Sulci.h"
#include "body/organs/Divided.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

float Wave(Vec p) { return 0.22f * Noise(p / 1.5f, 12) + 0.1f * Noise(p / 0.7f, 13); }

// At its base the hemisphere is smooth where arteries pierce it, and on the stem between the frontal and the temporal lobe: 0 there, 1 elsewhere.
float OffBase(Vec p) {
  return Smooth(1, 1.5f, glm::length((p - Vec(1.2f, 165.4f, 1.4f)) / Vec(1.4f, 0.9f, 1.2f))) * Smooth(0.8f, 1.3f, glm::length((p - Vec(2.2f, 165.9f, 2.1f)) / Vec(2.0f, 0.5f, 0.7f)));
}
// Where there are furrows, from 0 to 1. There are none where it covers the inner parts, either.
float Furrowed(Vec p) {
  static const Field core = BrainCore().Cached(0.3f);
  return Smooth(0.1f, 0.45f, core(p)) * OffBase(p);
}

// Where the halves touch, furrows are only painted, so that no light falls between them.
float Formed(Vec p) { return Mix(0.2f, 1, Smooth(0.05f, 0.35f, p.x)); }
// Behind the orbits the lobe steps down to the base, and the furrows beside the straight gyrus run on there.
float OverStep(Vec p, float halfWidth) {
  const float there = Smooth(1.5f, 1.9f, p.z) * Smooth(3.8f, 3.2f, p.z) * Smooth(166.8f, 166.5f, p.y);
  if (there <= 0) return 0;
  const float up = std::clamp((p.y - 165.35f) / 1.1f, 0.f, 1.f), winding = 0.1f * Noise(p / 0.9f, 12);
  const float away = std::min(std::abs(p.x - Mix(0.95f, 0.62f, up) - winding), std::abs(p.x - Mix(1.4f, 1.6f, up) - winding)), out = 1 - away / halfWidth;
  return out > 0 ? there * (1 - std::sqrt(1 - out * out)) : 0;
}
// The gyri are cushions that touch: between them one sees no gutter but a fine line.
float Cushion(Vec p) { return std::max(Furrowed(p) * std::min(Sulci()(p, 0.45f), 0.9f), 0.5f * OverStep(p, 0.4f)); }
float Cleft(Vec p) { return std::max(Furrowed(p) * Sulci()(p, 0.17f), OverStep(p, 0.17f)); }

float Relief(Vec p) { return (0.2f * Cushion(p) + 0.02f * Cleft(p)) * Formed(p); }

// ---- the lobes, each outside of the earlier ones
constexpr Vec InsulaCentre{4.1f, 167.1f, 0.1f};
float Insula(Vec p) { return Ellipsoid(InsulaCentre, {0.7f, 1.4f, 2.2f})(p); }
float Temporal(Vec p) {
  // Beside the midbrain and the crossing of the optic nerves it ends.
  const float inner = std::max(1.3f - p.x, std::min(Mix(1.3f, 1.75f, Smooth(165.0f, 165.4f, p.y)) - 2 * std::max(-0.4f - p.z, 0.f) - p.x, p.y - 165.8f));
  const float top = 165.8f + 0.6f * Smooth(2.3f, 3.0f, p.x) * Smooth(4.9f, 4.5f, p.x) * Smooth(0.8f, 0.3f, p.z);  // up to the insula
  const float stem = std::max(p.y - top, p.z - 3.8f) + Wave(p);  // it hangs below the frontal lobe
  const float belowArtery = p.y - std::min(165.5f, 164.9f + 0.46f * (p.x - 1.4f)) - std::max({std::abs(p.z - 1.25f) - 0.3f, 1.5f * (p.x - 4.2f), 0.f});  // which runs between the two, and then in the open
  const float front = p.y - 165.8f + 0.25f * std::max(p.z - 2.3f, 0.f) - 3 * std::max(2.3f - p.z, 0.f);  // where a gap parts the two
  return std::max({std::min(AboveLateral(p), stem), inner + Wave(p), -BeforeParietoOccipital(p), belowArtery, 0.4f * front});
}
float Occipital(Vec p) { return BeforeParietoOccipital(p); }
float Frontal(Vec p) { return -BeforeCentral(p); }
float Parietal(Vec) { return -1; }

// The whole hemisphere with its folds, which the lobes share.
const Field& Folded() {
  static const Field folded = [] {
    // The lips of the lateral furrow close over the way out of it.
    std::vector<Vec> inFurrow = MiddleCerebralWay();
    inFurrow.back() = glm::mix(inFurrow.end()[-2], inFurrow.back(), 0.78f);
    const Field arteries = JoinAll({Tube(inFurrow, 0.21f, 0.16f), Tube(AnteriorCerebralWay(), 0.18f, 0.2f), Tube(PosteriorCerebralWay(), 0.26f, 0.3f)});
    const Field inner = JoinAll({FieldOf("hypothalamus").Grown(0.03f), FieldOf("mesencephalon").Grown(0.05f), FieldOf("chiasma opticum").Grown(0.09f), FieldOf("thalamus").Grown(0.03f)});
    const Field smallWing = SolidSkull().Keep(Ball({2.1f, 165.8f, 2.1f}, 1)).Grown(0.05f);  // of the sphenoid bone: its border reaches into the lateral furrow
    const Field thirdVentricle = Block({0, 166.0f, -0.2f}, {0.5f, 1.2f, 1.5f}, 0.3f);  // with the columns of the fornix beside it
    const Field sill = Ellipsoid({1.75f, 165.42f, 1.62f}, {0.65f, 0.36f, 0.3f});  // before the artery's way into the lateral furrow
    return Hemisphere().Join(sill, 0.25f).Ridged([](Vec p) { return -Relief(p); }, 0.34f).Carve(thirdVentricle, 0.2f).Carve(FieldOf("tractus olfactorius").Grown(0.05f), 0.25f).Carve(arteries.Join(inner).Join(smallWing).Cached(0.1f, Grid::Smooth), 0.05f);
  }();
  return folded;
}

Field Lobe(size_t lobe) {
  static constexpr float (*Lobes[])(Vec) = {Insula, Temporal, Occipital, Frontal, Parietal};
  constexpr float Lap = 0.05f;  // so far two are equally high: a coarse edge leaves no crack
  const auto inEarlier = [lobe](Vec p) {
    float beyond = -1;
    for (size_t earlier = 0; earlier < lobe; ++earlier) beyond = std::max(beyond, -Lobes[earlier](p));
    return beyond - Lap;
  };
  return UpTo(Folded(), inEarlier, 0.06f).Keep(Formula(Lobes[lobe], {{-1, 158, -10}, {8, 176, 10}}));
}

// Its gyri fan out from the lowest point in front: short ones before the central furrow, two long ones behind it.
float InsulaGyri(Vec p) {
  const float turn = std::atan2(p.y - 165.6f, 1.5f - p.z);
  return std::abs(std::sin(turn * 5.2f + 0.25f * Noise(p / 0.6f, 5)));
}

Field InsularLobe() {
  // The border goes to the neighbours; what is seen is its outer face.
  return Ellipsoid(InsulaCentre, {0.68f, 1.38f, 2.18f}).Ridged([](Vec p) { return -0.2f * Smooth(0.55f, 0, InsulaGyri(p)) * Smooth(3.6f, 4.1f, p.x); }, 0.2f);
}

Paint InsulaPaint(Vec p, Vec, const FieldNode&) { return {glm::mix(Colour("94605B"), glm::mix(Colour("E0BDAE"), Colour("D6AB9D"), 0.5f + 0.6f * Clouds(p / 1.1f, 2, 4)), Smooth(0, 0.45f, p.x > 3.6f ? InsulaGyri(p) : 1.f)), 0}; }

// Where a lobe is cut off, its cortex lies as a ribbon around the white matter.
Paint CortexPaint(Vec p, Vec normal, const FieldNode&) {
  static const Field folded = Folded().Cached(0.12f);
  const Vec gyri = glm::mix(Colour("EDCBB8"), Colour("DDAE9D"), 0.5f + 0.8f * Clouds(p / 1.1f, 2, 4) + 0.35f * Clouds(p / 0.16f, 2, 8));
  const Vec top = glm::mix(Colour("F8D3C1"), gyri, std::max({OffBase(p), Smooth(165.4f, 165.1f, p.y), Smooth(165.5f, 165.8f, p.y)}));  // there white matter lies right below it
  // A coarse grid does not tell how deep the furrows are.
  const float deep = std::min(-folded(p), -Hemisphere()(p) - Relief(p)), outside = Smooth(0.14f, 0.06f, deep);
  const float cushion = outside * Cushion(p), cleft = outside * std::min(1.8f * Cleft(p), 1.f), betweenHalves = 0.6f * Smooth(0.1f, 0, p.x) * Smooth(-0.98f, -0.8f, normal.x);
  Vec grey = glm::mix(top, Colour("BC8678"), std::min(0.6f * cushion, 1.f));
  grey = glm::mix(grey, Colour("54241F"), std::max({0.85f * cleft, outside * betweenHalves}));
  const float intoFurrow = Smooth(0.9f, 0.6f, glm::length(p - Vec(1.8f, 165.4f, 1.3f)));  // where the artery enters, one sees the walls of the lateral furrow
  return {glm::mix(grey, Colour("F1E4D3"), Smooth(0.24f, 0.32f, deep) * (1 - intoFurrow)), (0.1f * Formed(p) - 0.15f) * cushion - 0.02f * cleft};
}

// Beside the saddle the temporal lobe is hollowed by the ganglion of the trigeminal nerve and by the cavernous sinus, where the nerves run to the orbit.
Field BesideSaddle() {
  return Sweep({{{1.6f, 163.4f, -0.3f}, 0.5f, 0.5f}, {{1.84f, 163.0f, 0.8f}, 1.1f, 0.8f}, {{1.6f, 163.45f, 1.6f}, 0.74f, 0.8f}, {{1.5f, 163.6f, 2.4f}, 0.78f, 0.8f}, {{1.6f, 163.8f, 3.2f}, 0.75f, 0.7f}}, {.side = {1, 0, 0}, .square = 2.5f});
}

// No brain has two halves alike: on the right one the gyri are shifted along the surface, farther than they are wide. What lies beneath the hemispheres
// and in the lateral furrow stays.
Vec AlongRight(Vec right) {
  static const Field core = BrainCore().Cached(0.3f);
  constexpr int Steps = 3;
  constexpr float Farthest = 1.3f;
  Vec p = Mirror(right);
  const float level = Hemisphere()(p);
  const float free = std::max(Smooth(0.5f, 4.5f, AboveLateral(p)) * Smooth(165.9f, 167.3f, p.y), Smooth(-4.6f, -6.4f, p.z)) * Smooth(0.5f, 2.2f, core(p)) * Smooth(-1.9f, -0.7f, level) * Mix(0.85f, 1, Smooth(0.2f, 1.8f, p.x));
  if (free <= 0) return right;
  for (int step = 0; step < Steps; ++step) {
    const Vec out = Slope(Hemisphere(), p);
    const Vec eddies = glm::cross(Slope([](Vec at) { return 2.0f * Noise(at / 4.4f, 21); }, p), out), around = glm::cross(Vec(0, 0, 1), out);
    p += free * Farthest / Steps * (eddies - 0.6f * Smooth(0.2f, 2.2f, p.x) * around);
    p -= (Hemisphere()(p) - level) * out;
  }
  return Mirror(p);
}

const Shapes shapes([](ShapeList& list) {
  const auto lobe = [&](const char* id, size_t triangles, size_t number) { list.Add(id, triangles, [=] { return Lobe(number); }).LitAs(Folded, 0.1f).Sharp(40, 1024 * 1024).Painted(CortexPaint); };
  list.Add("insula", 360, InsularLobe).Sharp(20).Painted(InsulaPaint);
  lobe("lobus temporalis", 2430, 1);
  lobe("lobus occipitalis", 1430, 2);
  lobe("lobus frontalis", 3430, 3);
  lobe("lobus parietalis", 2320, 4);
  for (const char* id : {"lobus temporalis", "lobus occipitalis", "lobus frontalis", "lobus parietalis"}) list.AddMovedRight(id, {}, {AlongRight, {}});
});

}  // namespace

const std::vector<Vec>& MiddleCerebralWay() {
  static const std::vector<Vec> way = {ArterialRing, {2.6f, 165.55f, 1.2f}, {3.9f, 165.65f, 1.3f}, Onto(BrainRoom(), {5.3f, 165.73f, 1.4f}, -0.16f)};
  return way;
}
const std::vector<Vec>& AnteriorCerebralWay() {
  static const std::vector<Vec> way = [] {
    std::vector<Vec> all = {ArterialRing, {0.8f, 165.05f, 1.8f}, {0.3f, 165.25f, 2.3f}, {0.17f, 165.8f, 2.9f}};
    for (const Vec p : {Vec(0.17f, 166.9f, 3.5f), Vec(0.17f, 167.5f, 4.6f), Vec(0.16f, 168.6f, 4.9f), Vec(0.16f, 169.6f, 4.2f), Vec(0.15f, 170.2f, 2.6f), Vec(0.14f, 170.5f, 0.2f), Vec(0.13f, 169.5f, -2.8f)}) all.push_back(Onto(FieldOf("corpus callosum"), p, 0.17f));
    return all;
  }();
  return way;
}
const std::vector<Vec>& PosteriorCerebralWay() {
  static const std::vector<Vec> way = {BasilarTop, {1.1f, 164.25f, -0.2f}, {1.75f, 164.7f, -1.2f}, {1.45f, 165.2f, -2.6f}, {0.75f, 166.2f, -3.7f}, {0.2f, 167.2f, -4.4f}};
  return way;
}

// The arteries on its surface need room below the bone.
const Field& Hemisphere() {
  static const Field hemisphere = [] {
    // Its base is hollow over each orbit and lowest beside the middle.
    const auto over = [](Vec p) { return 0.4f * std::exp(-std::pow((p.x - 3.0f) / 1.4f, 2.f)) * Smooth(2.8f, 4.6f, p.z); };
    const Box all{{-1, 155, -12}, {9, 178, 12}};
    const Field overOrbit = Formula([over](Vec p) { return 0.9f * (165.6f + 0.1f * (p.z - 3) + over(p) - p.y); }, all);
    const Field behindBrow = Formula([over](Vec p) { return 0.7f * (166.2f + 0.1f * p.x + 0.9f * (p.z - 7.2f) + 0.8f * over(p) - p.y); }, all);
    const Field upper = Ellipsoid({0, 167.4f, -0.2f}, {7.0f, 6.8f, 8.9f}).Join(Ellipsoid({3.4f, 168.8f, -2.6f}, {3.5f, 4.6f, 5.0f}), 1.0f).Join(Ellipsoid({1.5f, 168.6f, 3.2f}, {4.9f, 5.3f, 5.5f}), 0.8f).Keep(overOrbit, 0.7f).Keep(BrainRoom().Grown(-0.2f), 0.3f).Keep(behindBrow, 0.9f);
    const Field rear = Ellipsoid({2.2f, 166.4f, -4.8f}, {3.8f, 3.6f, 3.6f});
    const Field temporal = Sweep({{{3.6f, 164.3f, 1.6f}, 2.1f}, {{4.1f, 164.6f, -0.4f}, 2.2f}, {{4.2f, 165.4f, -3.0f}, 2.5f}, {{3.6f, 166.2f, -5.0f}, 2.5f}});
    // The two touch at their rims; farther in, arteries run between them, and in front a crest of the skull stands up there.
    const Field middle = Formula([](Vec p) {
      const float rim = Smooth(0.78f, 0.86f, glm::length(Vec2((p.y - 167.4f) / 6.8f, (p.z + 0.2f) / 8.9f)));
      const float base = 0.6f * Smooth(167.6f, 167.1f, p.y) * Smooth(1.4f, 1.8f, p.z);
      return Mix(0.12f, -0.08f, std::max(rim, base) * std::max(Smooth(167, 167.4f, p.y), Smooth(5, 4.6f, p.z))) - p.x;
    }, {{0, 155, -12}, {9, 178, 12}});
    const Field base = Ellipsoid({1.6f, 166.35f, 1.35f}, {2.4f, 1.05f, 2.45f});  // in front of the midbrain, up to the crossing of the optic nerves
    const Field hinge = Ellipsoid({4.1f, 165.6f, 1.3f}, {2.3f, 1.7f, 2.7f});
    const Field stem = Ellipsoid({3.1f, 166.1f, 0.9f}, {1.9f, 0.8f, 1.6f});  // where the frontal and the temporal lobe hang together, behind the small wing
    const Field lips = Ellipsoid({4.9f, 165.9f, 1.9f}, {1.4f, 0.8f, 1.5f});  // over the lateral furrow they meet
    // The hook at the front end of the parahippocampal gyrus: it bends inwards beside the leg of the midbrain, over the nerve to the eye's muscles.
    const Field uncus = Sweep({{{2.5f, 164.35f, 1.3f}, 0.45f, 0.5f}, {{2.05f, 164.75f, 0.95f}, 0.42f, 0.4f}, {{1.74f, 164.75f, 0.45f}, 0.44f, 0.44f}, {{1.78f, 164.75f, 0.15f}, 0.4f, 0.4f}});
    // Above and below the small wing of the sphenoid bone, where no arteries run, the lobes come close to it.
    const auto free = [](Vec p) { return -0.2f + 0.17f * Smooth(167.0f, 166.5f, p.y) * Smooth(1.9f, 2.5f, p.z) * Smooth(2.2f, 2.8f, p.x) * Smooth(5.2f, 4.7f, p.x); };
    return upper.Join(rear, 1.0f).Join(base, 0.6f).Join(hinge, 0.8f).Join(temporal, 0.7f).Join(stem, 0.3f).Join(lips, 0.3f).Carve(UnderTent(), 0.5f).Carve(BrainCore(), 0.2f).Carve(BesideSaddle(), 0.25f).Join(uncus, 0.12f).Keep(BrainRoom().Ridged(free, 0.2f).Join(stem, 0.1f), 0.2f).Keep(middle, 0.3f).Cached(0.2f, Grid::Smooth);
  }();
  return hemisphere;
}

}  // namespace sample
