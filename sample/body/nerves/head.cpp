// The cranial nerves and the nerves of the neck.
#include "body/brain/Brain.h"
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/organs/Heart.h"
#include "body/skeleton/Openings.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"
#include "body/vessels/Ways.h"

namespace sample {
namespace {

using namespace mark;

// The nerves of smell and sight are parts of the brain, and as pale.
Painter PaleNerve() { return WhiteMatter(Combed::Along, Colour("FBEAC8"), Colour("E2BB8E")); }

void AddEyes(ShapeList& list) {
  const auto free = [&](const char* id, const std::vector<Run>& runs) { AddTree(list, id, runs, Laid::Free); };
  // Below the straight gyrus: an oval bulb, and behind it a flat band that widens where it enters the brain.
  list.Add("tractus olfactorius", 150, [] { return Sweep({{{0.5f, 166.42f, 6.0f}, 0.13f, 0.08f}, {{0.5f, 166.42f, 5.75f}, 0.23f, 0.12f}, {{0.5f, 166.4f, 5.3f}, 0.25f, 0.13f}, {{0.5f, 166.36f, 4.85f}, 0.16f, 0.09f}, {{0.52f, 166.3f, 4.4f}, 0.1f, 0.06f}, {{0.68f, 166.05f, 3.05f}, 0.1f, 0.06f}, {{0.82f, 165.6f, 2.45f}, 0.11f, 0.06f}, {{0.98f, 165.36f, 1.95f}, 0.13f, 0.05f}, {{1.2f, 165.3f, 1.5f}, 0.05f, 0.04f}}); }).Sharp(40).Painted(PaleNerve());
  const std::vector<Vec> canal = OutOf("canalis opticus");
  list.Add("chiasma opticum", 320, [=] {
    // A flat cross. Its tracts run round the legs of the midbrain to the back of the thalamus.
    const Vec inwards = glm::normalize(canal[0] - canal[1]);
    const Field nerve = Sweep({{canal[0] - 0.15f * inwards, 0.18f, 0.18f}, {canal[0] + 0.2f * inwards, 0.2f, 0.18f}, {canal[0] + 0.6f * inwards, 0.21f, 0.13f}, {ChiasmCentre + Vec(0.22f, -0.01f, 0.12f), 0.26f, 0.11f}, {ChiasmCentre + Vec(-0.1f, 0, -0.15f), 0.24f, 0.1f}});
    const Field tract = Sweep({{ChiasmCentre + Vec(-0.1f, 0, 0.15f), 0.24f, 0.1f}, {ChiasmCentre + Vec(0.25f, 0.02f, -0.18f), 0.24f, 0.1f}, {{0.85f, 164.98f, 0.6f}, 0.17f, 0.1f}, {{1.3f, 165.08f, 0.2f}, 0.14f, 0.1f}, {{1.64f, 165.3f, -0.25f}, 0.13f, 0.1f}, {{1.88f, 165.7f, -0.9f}, 0.12f, 0.1f}, {{1.9f, 166.1f, -1.6f}, 0.11f, 0.1f}});
    return nerve.Join(tract, 0.12f).Symmetric(0.1f);
  }).Sharp(40).Painted(PaleNerve());
  // It is longer than its way, so that the eye can turn: it bends to and fro.
  AddTree(list, "n. opticus", {{Way({OutOf("canalis opticus"), {{2.05f, 163.72f, 4.5f}, {2.42f, 163.66f, 5.05f}, {3.08f, 163.6f, 5.8f}}}), 0.17f, 0.175f}}, {.laid = Laid::Free, .ends = TubeEnds::Cut}).Sharp(40).Painted(PaleNerve());
  // Below the posterior cerebral artery, then on the outer side of the communicating one.
  free("n. oculomotorius", {{Way({{{0.29f, 163.93f, -0.57f}, {0.36f, 163.9f, -0.48f}, {0.8f, 163.88f, -0.25f}, {1.22f, 164.18f, 0.5f}, {1.52f, 164.26f, 1.2f}}, {{1.78f, 164.2f, 2.0f}, {1.92f, 164.1f, 2.6f}, {1.95f, 163.95f, 3.3f}, {2.15f, 163.6f, 3.9f}, {2.75f, 163.12f, 4.75f}, {3.1f, 162.92f, 5.25f}, {3.42f, 162.75f, 5.8f}, {3.66f, 162.55f, 6.2f}}}), 0.1f, 0.05f}, {{{2.0f, 163.9f, 3.4f}, {1.94f, 164.08f, 3.8f}, {1.9f, 164.28f, 4.5f}, {1.92f, 164.5f, 5.15f}, {1.99f, 164.83f, 5.6f}, {2.2f, 165.04f, 5.78f}}, 0.06f, 0.05f}, {{{2.15f, 163.6f, 3.9f}, {1.8f, 163.3f, 4.7f}, {1.78f, 163.65f, 5.8f}}, 0.06f, 0.05f}});
  free("n. trochlearis", {{{{0.4f, 164.5f, -2.7f}, {1.6f, 164.15f, -1.7f}, {1.75f, 164.1f, 0.9f}, {1.95f, 164.0f, 2.0f}, {2.05f, 164.08f, 2.8f}, {2.12f, 164.1f, 3.3f}, {2.1f, 164.38f, 3.7f}, {1.95f, 164.68f, 4.1f}, {1.68f, 164.86f, 4.6f}, {1.78f, 164.9f, 5.3f}}, 0.06f, 0.05f}});  // over the muscle that lifts the lid
  // Up the clivus, before the pons, and to the inner side of its muscle.
  const auto onClivus = [](std::vector<Vec> way) {
    for (Vec& p : way) p = Onto(BrainRoom(), p, -0.09f);
    return Way({{{0.48f, 161.62f, -1.1f}, {0.5f, 161.62f, -0.72f}}, way});
  };
  AddTree(list, "n. abducens", {{Way({onClivus({{0.52f, 161.85f, -0.4f}, {0.62f, 162.3f, -0.2f}, {0.8f, 162.8f, -0.1f}, {1.1f, 163.3f, -0.05f}, {1.45f, 163.75f, 0.0f}}), {{1.78f, 163.7f, 0.45f}, {1.93f, 163.62f, 1.2f}, {1.9f, 163.72f, 2.0f}, {1.95f, 163.7f, 2.8f}, {2.1f, 163.58f, 3.75f}, {2.55f, 163.55f, 4.7f}, {3.2f, 163.7f, 5.4f}}}), 0.07f, 0.05f}}, {.laid = Laid::Free, .past = {{"m. rectus lateralis", {-1, 0, 0}}}});
}

void AddFace(ShapeList& list) {
  const auto free = [&](const char* id, const std::vector<Run>& runs) { AddTree(list, id, runs, Laid::Free); };
  const Vec ganglion{2.2f, 163.0f, 0.8f};
  // Its root comes over the edge of the petrous bone.
  list.Add("ganglion trigeminale", 100, [=] { return Ellipsoid(ganglion, {0.5f, 0.2f, 0.5f}, {10, 30, -20}).Join(Sweep({{{1.41f, 163.09f, -0.88f}, 0.23f, 0.14f}, {{1.46f, 163.1f, -0.85f}, 0.24f, 0.15f}, {{1.64f, 163.38f, -0.42f}, 0.22f, 0.13f}, {{1.85f, 163.43f, -0.1f}, 0.22f, 0.12f}, {{2.03f, 163.3f, 0.27f}, 0.24f, 0.13f}, {ganglion, 0.3f, 0.16f}}), 0.15f); });
  // Right below the roof of the orbit, over the muscle that lifts the lid, to the forehead.
  const Vec enters{2.28f, 163.98f, 3.3f}, onLevator{2.72f, 165.52f, 5.6f};
  AddTree(list, "n. ophthalmicus", 444, [=] {
    // There it forks, and its branches come through the muscle and spread out over it to the crown.
    const std::vector<Vec> stem = OnForehead({OverOrbit() + Vec(0.05f, 0, 0), {2.66f, 166.3f, 9.2f}, {2.76f, 167.0f, 9.0f}}, 0.06f);
    const std::vector<Vec> outer = OnForehead({stem.back(), {3.02f, 167.7f, 8.8f}, {3.3f, 168.6f, 8.3f}, {3.48f, 169.6f, 7.7f}, {3.52f, 170.7f, 7.0f}, {3.7f, 171.7f, 5.8f}, {4.0f, 172.4f, 4.4f}}, 0.04f, 4);
    const std::vector<Vec> inner = OnForehead({stem.back(), {2.7f, 167.9f, 8.9f}, {2.5f, 168.9f, 8.5f}, {2.2f, 170.0f, 8.0f}, {2.05f, 171.2f, 7.2f}, {2.1f, 172.3f, 6.0f}, {1.95f, 173.2f, 4.6f}}, 0.04f, 4);
    const std::vector<Vec> besideNose = OverInnerBorder(0.05f, 0.06f);
    return std::vector<Run>{{Way({{ganglion, {2.12f, 163.45f, 1.6f}, {2.1f, 163.7f, 2.5f}, enters, {2.35f, 164.5f, 3.9f}, {2.5f, 165.15f, 4.6f}, onLevator, {2.72f, 165.5f, 6.7f}}, {{2.67f, 165.42f, 7.5f}, OutOf("foramen supraorbitale")[1] + Vec(0.05f, 0, 0)}, stem}), 0.13f, 0.065f},
                            {outer, 0.055f, 0.03f}, {inner, 0.055f, 0.03f},
                            {OnForehead({outer[3], {3.95f, 170.3f, 7.0f}, {4.45f, 170.9f, 5.9f}}, 0.03f, 2), 0.035f, 0.025f}, {OnForehead({inner[3], {1.75f, 170.7f, 7.8f}, {1.45f, 171.6f, 7.2f}}, 0.03f, 2), 0.035f, 0.025f},
                            // Over the inner corner of the orbit, where it forks as well.
                            {Way({{onLevator, {2.25f, 165.4f, 6.7f}, {2.05f, 165.1f, 7.5f}}, besideNose}), 0.07f, 0.05f},
                            {OnForehead({besideNose.back(), {1.46f, 167.2f, 9.4f}, {1.2f, 168.0f, 9.3f}, {1.0f, 169.0f, 9.2f}}, 0.04f), 0.045f, 0.025f}, {OnForehead({besideNose.back(), {1.72f, 167.2f, 9.4f}, {1.88f, 167.9f, 9.2f}, {1.84f, 168.7f, 9.0f}}, 0.04f), 0.04f, 0.025f},
                            // One branch to the lacrimal gland, and one through the ring of the eye's muscles and over the optic nerve to the inner wall of the orbit.
                            {{enters, {2.75f, 164.45f, 4.1f}, {3.15f, 164.75f, 4.7f}, {3.95f, 164.95f, 5.7f}, {4.3f, 164.95f, 6.4f}}, 0.06f, 0.05f}, {{enters, {2.07f, 163.97f, 3.75f}, {2.2f, 164.15f, 4.2f}, {1.95f, 164.25f, 5.0f}, {1.7f, 164.3f, 5.9f}, {1.45f, 164.25f, 6.7f}, {1.4f, 164.2f, 7.4f}, {1.45f, 163.9f, 8.4f}}, 0.06f, 0.05f}};
  }, {.laid = Laid::Free, .past = {{"m. orbicularis oculi", Inwards}, {"m. corrugator supercilii", Inwards}}});
  const Vec outside{2.83f, 160.95f, 8.15f};  // before the opening below the orbit, under the muscles of the lip
  std::vector<Vec> belowEye = OutOf("foramen infraorbitale");
  belowEye.back() = outside;
  const Vec behindJaw = belowEye[1];
  free("n. maxillaris", {{Way({{ganglion}, Into("foramen rotundum"), {belowEye.begin() + 1, belowEye.end()}}), 0.14f, 0.12f}, {{outside, {2.7f, 160.0f, 8.32f}, {2.42f, 159.3f, 8.38f}}, 0.07f, 0.05f}, {{outside, {2.35f, 160.5f, 8.5f}}, 0.06f, 0.05f}, {{behindJaw, {2.9f, 161.9f, 3.5f}, {3.3f, 161.2f, 3.65f}, {3.55f, 160.6f, 3.65f}, {3.85f, 159.9f, 3.75f}, {3.95f, 159.4f, 3.95f}}, 0.06f, 0.05f}});
  const Vec below = Into("foramen ovale")[0];
  // One branch lies on the cheek's muscle, another passes behind the jaw's joint, between vein and ear, and over the root of the zygomatic arch.
  const Vec behindJoint{6.55f, 161.55f, 0.55f}, besideEar{7.05f, 164.0f, 0.4f};
  AddTree(list, "n. mandibularis", {{Way({{ganglion}, OutOf("foramen ovale")}), 0.17f, 0.15f}, {{below, {3.3f, 159.4f, 2.55f}, {3.5f, 158.3f, 2.75f}, {3.4f, 157.0f, 2.95f}, {2.35f, 155.4f, 4.1f}, {1.0f, 155.5f, 6.3f}, {0.4f, 155.8f, 6.7f}}, 0.1f, 0.06f}, {{below, {4.4f, 160.35f, 0.35f}, {5.2f, 160.5f, -0.03f}, {5.8f, 160.6f, 0.05f}, {6.25f, 161.1f, 0.15f}, behindJoint}, 0.07f, 0.06f}, {{behindJoint, {7.0f, 162.5f, 0.5f}, besideEar}, 0.06f, 0.055f, Laid::Flat}, {{besideEar, {6.95f, 165.4f, 0.5f}, {6.6f, 167.2f, 0.7f}}, 0.055f, 0.04f, Laid::Flat}, {{besideEar, {6.95f, 165.0f, -0.5f}, {6.75f, 166.2f, -1.5f}}, 0.055f, 0.04f, Laid::Flat}, {{below, {3.75f, 159.5f, 3.0f}, {4.25f, 158.7f, 4.2f}, {4.5f, 158.0f, 5.2f}, {4.5f, 157.6f, 6.0f}}, 0.07f, 0.05f}}, {.laid = Laid::Free, .past = {{"m. buccinator", {1, 0, 0}}}});
  // Out of the jaw, then fanned out on it, to the lip and the chin.
  const Vec mental = OnJaw({{3.2f, 154.2f, 7.8f}, {2.8f, 154.8f, 8.2f}}, 0.1f)[0];
  const auto fromChin = [&](std::vector<Vec> way) { return way.insert(way.begin(), mental), Run{OnJaw(way, 0.08f), 0.06f, 0.05f}; };
  AddTree(list, "n. alveolaris inferior", {{Way({{below, {3.7f, 159.3f, 2.15f}, {4.4f, 158.75f, 1.95f}, {4.5f, 158.1f, 2.15f}, Into("foramen mandibulae")[1]}, {{4.0f, 155.2f, 3.6f}, {3.1f, 154.1f, 5.6f}}, {Into("foramen mentale")[1], mental}}), 0.1f, 0.08f}, fromChin({{3.15f, 154.9f, 7.9f}, {3.05f, 155.8f, 8.0f}}), fromChin({{2.95f, 154.8f, 8.1f}, {2.2f, 155.6f, 8.8f}}), fromChin({{2.85f, 154.7f, 8.2f}, {2.2f, 154.9f, 8.7f}, {1.4f, 155.0f, 9.1f}}), fromChin({{2.6f, 153.7f, 8.2f}, {1.7f, 153.6f, 8.8f}})}, {.laid = Laid::Free, .past = {{"m. depressor labii inferioris", Inwards}, {"m. depressor anguli oris", Inwards}, {"m. pterygoideus medialis", {1, 0, 0}}}});
  const std::vector<Vec> intoEar = {Into("porus acusticus internus")[1], Into("porus acusticus internus")[2]};
  // In the bone it bends back sharply before the labyrinth, and passes over the stapes and below the level canal. Outside, behind the retromandibular
  // vein to its outer side, it divides in the parotid gland; from there its branches fork again and again over the face, below the muscles that
  // raise the lip.
  const Vec bend{3.45f, 162.25f, -0.05f}, divides{5.95f, 158.6f, 0.6f};
  AddTree(list, "n. facialis", 1200, [=] {
    const Field cheek = JoinAll({SolidSkull(), SolidJaw(), BeforeVessels("m. masseter"), BeforeVessels("m. buccinator"), BeforeVessels("m. temporalis"), FieldOf("a. facialis"), FieldOf("v. facialis")}, 0.3f);
    const auto on = [&](std::vector<Vec> way, size_t from = 1) {
      for (size_t i = from; i < way.size(); ++i) way[i] = Onto(cheek, way[i], 0.07f);
      return way;
    };
    // Below the thin muscle of the neck, and over the facial artery.
    const Field jaw = SolidJaw().Join(BeforeVessels("m. masseter"));
    std::vector<Vec> onJaw = {Onto(cheek, {5.4f, 156.2f, 2.3f}, 0.1f), Onto(cheek, {5.35f, 155.7f, 3.0f}, 0.12f)};
    for (const Vec under : {UnderForm({5.2f, 155.0f, 3.8f}, 0.55f), UnderForm({4.6f, 154.3f, 5.0f}, 0.2f), UnderForm({3.6f, 153.9f, 6.4f}, 0.55f), UnderForm({2.4f, 153.7f, 8.0f}, 0.55f)})
      onJaw.push_back(jaw(under) < 0.17f ? Onto(jaw, under, 0.17f) : under);
    // Forwards below the angle of the jaw, before sternocleidomastoid.
    std::vector<Vec> inNeck = {{5.5f, 156.1f, 1.0f}};
    for (const Vec p : {Vec(5.5f, 154.4f, 1.1f), Vec(5.2f, 153.0f, 1.9f), Vec(4.6f, 151.9f, 3.0f), Vec(3.8f, 150.9f, 4.0f)}) inNeck.push_back(UnderForm(p, 0.58f));
    const std::vector<Vec> upper = on({divides, {6.2f, 159.2f, 1.2f}, {6.5f, 160.0f, 2.1f}}), lower = on({divides, {5.85f, 157.9f, 0.85f}, {5.55f, 157.2f, 1.3f}}, 2);
    const std::vector<Vec> temple = on({upper.back(), {6.75f, 161.0f, 2.6f}, {6.95f, 161.6f, 2.85f}, {6.95f, 162.2f, 3.15f}, {6.6f, 163.3f, 3.7f}}), eye = on({upper.back(), {6.5f, 160.7f, 3.4f}, {6.5f, 161.2f, 4.9f}});
    const std::vector<Vec> toForehead = on({temple.back(), {6.3f, 164.8f, 4.2f}, {6.0f, 166.3f, 4.7f}, {5.7f, 167.7f, 5.2f}}), toBrow = on({temple.back(), {6.2f, 164.3f, 4.9f}, {5.8f, 165.3f, 6.0f}, {5.4f, 166.0f, 6.9f}, {4.6f, 166.4f, 7.8f}, {3.7f, 166.7f, 8.5f}});
    const std::vector<Vec> cheekbone = on({upper.back(), {6.2f, 160.0f, 3.5f}, {5.8f, 159.6f, 5.0f}, {4.9f, 159.4f, 6.3f}}), mouth = on({lower[1], {6.1f, 157.9f, 2.0f}, {6.2f, 158.0f, 3.2f}, {6.1f, 158.05f, 4.0f}, {5.6f, 158.05f, 4.8f}, {4.9f, 157.95f, 5.7f}});
    const std::vector<Vec> behindEar{Into("foramen stylomastoideum")[0], {5.9f, 159.9f, -0.95f}, {6.5f, 160.7f, -2.2f}, {6.6f, 161.7f, -3.5f}, {6.4f, 162.7f, -4.7f}};
    return std::vector<Run>{{Way({{{1.1f, 161.65f, -1.2f}, {1.75f, 161.75f, -1.0f}}, intoEar, {bend}}), 0.11f, 0.08f}, {Way({{bend, {3.78f, 162.1f, -0.3f}, {3.97f, 161.86f, -0.6f}, {4.22f, 161.55f, -0.86f}}, OutOf("foramen stylomastoideum"), {{5.4f, 158.95f, -0.7f}, divides}}), 0.08f, 0.12f},
                            {upper, 0.1f, 0.085f}, {lower, 0.095f, 0.08f},
                            {temple, 0.075f, 0.06f}, {toForehead, 0.055f, 0.025f}, {toBrow, 0.055f, 0.025f}, {on({toForehead[1], {6.45f, 165.9f, 3.6f}, {6.35f, 167.2f, 3.2f}}), 0.035f, 0.025f}, {on({toBrow[2], {5.65f, 166.5f, 6.2f}, {5.2f, 167.5f, 6.7f}}), 0.035f, 0.025f},
                            {eye, 0.07f, 0.055f}, {on({eye.back(), {6.2f, 161.9f, 5.8f}, {5.7f, 162.9f, 6.6f}, {5.4f, 163.9f, 7.0f}}), 0.05f, 0.025f}, {on({eye.back(), {5.9f, 161.1f, 6.2f}, {5.1f, 161.3f, 7.2f}, {4.1f, 161.6f, 8.0f}}), 0.05f, 0.025f},
                            {cheekbone, 0.075f, 0.06f}, {on({cheekbone.back(), {4.1f, 159.9f, 7.2f}, {3.2f, 160.4f, 8.0f}, {2.2f, 161.1f, 8.6f}, {1.75f, 161.8f, 9.0f}, {1.4f, 162.4f, 9.25f}}), 0.055f, 0.025f}, {on({cheekbone.back(), {4.1f, 158.9f, 7.2f}, {3.3f, 158.7f, 7.9f}}), 0.05f, 0.025f},
                            {mouth, 0.075f, 0.055f}, {on({mouth.back(), {4.3f, 158.1f, 6.8f}, {3.5f, 158.0f, 7.8f}}), 0.05f, 0.025f}, {on({mouth.back(), {4.5f, 157.4f, 6.6f}, {3.6f, 157.0f, 7.7f}}), 0.05f, 0.025f}, {on({mouth[2], {5.85f, 157.2f, 4.1f}, {5.2f, 156.5f, 5.2f}, {4.5f, 156.1f, 6.2f}}), 0.04f, 0.025f},
                            {Way({{lower.back()}, onJaw}), 0.07f, 0.03f}, {Way({{lower.back()}, inNeck}), 0.07f, 0.03f},
                            {behindEar, 0.06f, 0.05f, Laid::Flat}, {{behindEar.back(), {6.1f, 164.2f, -5.0f}, {5.9f, 165.9f, -5.7f}}, 0.045f, 0.025f, Laid::Flat}, {{behindEar.back(), {5.6f, 163.3f, -6.5f}, {4.3f, 163.7f, -8.2f}}, 0.045f, 0.025f, Laid::Flat}};
  }, {.laid = Laid::Free, .past = {{"m. masseter", {1, 0, 0}}, {"m. temporalis", {1, 0, 0}}, {"m. zygomaticus major", Inwards}, {"m. zygomaticus minor", Inwards}, {"m. levator labii superioris", Inwards}, {"m. orbicularis oculi", Inwards}, {"m. orbicularis oris", Inwards}, {"m. levator anguli oris", Inwards}, {"m. depressor anguli oris", Inwards}, {"m. depressor labii inferioris", Inwards}}});
  free("n. vestibulocochlearis", {{Way({{{1.06f, 161.5f, -1.5f}, {1.8f, 161.5f, -1.2f}}, Beside(intoEar, {0, -0.18f, -0.05f}), {{3.35f, 161.6f, -0.25f}}}), 0.13f, 0.09f}, {{intoEar[0], {3.3f, 161.8f, -0.55f}}, 0.1f, 0.07f}});
}

void AddNeck(ShapeList& list) {
  const auto free = [&](const char* id, const std::vector<Run>& runs) { AddTree(list, id, runs, Laid::Free); };
  const Vec hole = Into("foramen jugulare")[1] + Vec(-0.35f, 0, 0.26f);  // the vein lies in its outer part
  // The lower nerves leave the medulla in fine strands, those behind the olive in one row.
  const auto strand = [](std::vector<Vec> way) {
    way.front() = Onto(MedullaAndCord(), way.front(), -0.03f), way[1] = Onto(MedullaAndCord(), way[1], std::max(MedullaAndCord()(way[1]), 0.06f));
    return Run{std::move(way), 0.03f, 0.045f};
  };
  const Vec besideMedulla{1.75f, 161.22f, -1.5f}, belowIt{1.7f, 161.05f, -1.68f};
  free("n. glossopharyngeus", {strand({{0.82f, 161.5f, -1.85f}, {1.2f, 161.4f, -1.62f}, besideMedulla}), strand({{0.82f, 161.25f, -1.88f}, {1.2f, 161.22f, -1.66f}, besideMedulla}), {{besideMedulla, {2.1f, 161.2f, -1.46f}, hole + Vec(-0.1f, 0, 0.08f), {3.3f, 159.0f, -0.35f}, {3.2f, 157.8f, 0.4f}, {2.25f, 155.8f, 1.7f}, {1.5f, 154.6f, 3.3f}}, 0.09f, 0.06f}});
  const std::vector<Vec> down = {belowIt, {2.05f, 161.25f, -1.64f}, hole, {2.72f, 158.6f, -1.08f}, {2.92f, 157.4f, -0.74f}, {2.88f, 156.4f, -0.64f}, {3.02f, 153.6f, -0.45f}, {3.05f, 152.2f, -0.2f}, {3.05f, 151.0f, 0.05f}, {3.12f, 149.0f, 0.3f}, {3.2f, 147.0f, 0.3f}, {3.1f, 145.2f, 0.35f}};
  std::vector<Run> strands;
  for (const float y : {160.98f, 160.7f, 160.42f, 160.14f}) strands.push_back(strand({{0.78f, y, -1.95f}, {1.2f, Mix(y, belowIt.y, 0.35f), -1.78f}, belowIt}));
  const auto onwards = [](std::vector<Vec> way, const std::vector<Vec>& rest) { return way.insert(way.end(), rest.begin(), rest.end()), way; };
  const Run toLarynx{{{2.85f, 156.4f, -0.65f}, {2.47f, 155.6f, -0.25f}, {2.27f, 154.9f, 0.1f}, {2.3f, 154.0f, 0.45f}, {2.15f, 152.8f, 1.1f}, {2.0f, 152.4f, 1.8f}, {1.5f, 151.8f, 2.6f}}, 0.08f, 0.05f}, toPharynx{{{2.92f, 157.4f, -0.74f}, {3.2f, 157.4f, -0.52f}, {3.42f, 157.2f, -0.1f}, {3.2f, 157.1f, 0.4f}, {2.8f, 157.15f, 0.8f}}, 0.07f, 0.05f};
  // Left over the arch of the aorta, right over the subclavian artery, then on the gullet to the stomach; each sends a branch back up to
  // the larynx.
  const auto vagus = [&](const char* id, const std::vector<Vec>& neck, const std::vector<Vec>& gullet, const std::vector<Vec>& stomach, const std::vector<Run>& branches, const std::vector<Run>& roots) {
    AddTree(list, id, 680, [=] {
      // Close places, as both are round.
      const Field wall = FieldOf("oesophagus").Join(FieldOf("gaster"));
      std::vector<Vec> way = neck, below = gullet;
      below.insert(below.end(), stomach.begin(), stomach.end());
      for (Vec p : Stretch(below, 0, below.size() - 1)) way.push_back(Onto(wall, p, 0.11f));
      std::vector<Run> runs{{way, 0.15f, 0.08f}};
      runs.insert(runs.end(), branches.begin(), branches.end());
      return runs.insert(runs.end(), roots.begin(), roots.end()), runs;
    }, {.laid = Laid::Free, .past = {{"m. scalenus anterior", {0, 0, 1}}, {"m. longus capitis", {0, 0, 1}}}});
  };
  vagus("n. vagus", onwards(down, {{2.9f, 143.8f, 0.4f}, {2.7f, 142.4f, 0.25f}, {2.95f, 141.2f, 0.1f}, {3.6f, 140.3f, -0.05f}, {3.95f, 139.2f, -0.9f}, {3.6f, 137.4f, -2.4f}, {2.7f, 136.2f, -3.2f}, {1.8f, 135.0f, -3.6f}}), {{0.9f, 131.4f, -3.9f}, {0.8f, 128.4f, -3.4f}, {1.4f, 125.4f, -1.6f}}, {{2.8f, 122.4f, -0.4f}, {3.4f, 119.0f, 1.0f}},
        {{{{3.75f, 138.6f, -1.2f}, {2.5f, 138.2f, -1.2f}, {1.2f, 138.4f, -1.7f}, {0.98f, 139.8f, -2.35f}, {1.02f, 141.4f, -1.9f}, {1.04f, 143.6f, -0.75f}, {1.1f, 145.6f, 0.45f}, {1.2f, 147.5f, 1.1f}, {1.0f, 148.8f, 1.2f}}, 0.08f, 0.06f}, toLarynx, toPharynx}, strands);
  vagus("n. vagus_CLONED", onwards(Mirrored(down), {{-3.25f, 144.1f, 0.75f}, {-3.3f, 143.2f, 0.95f}, {-3.4f, 142.3f, 0.4f}, {-3.0f, 141.3f, -0.35f}, {-1.9f, 140.2f, -1.2f}, {-1.42f, 138.2f, -2.15f}, {-0.9f, 137.0f, -3.05f}, {-0.75f, 135.2f, -3.35f}}), {{-0.6f, 133.6f, -3.9f}, {-0.85f, 131.4f, -4.4f}, {-0.4f, 129.4f, -5.0f}, {0.9f, 126.6f, -3.3f}, {1.7f, 124.6f, -2.5f}}, {{2.4f, 122.4f, -2.6f}, {2.9f, 120.2f, -1.8f}},
        {{{{-3.4f, 142.5f, 0.55f}, {-3.3f, 142.3f, -0.15f}, {-2.9f, 143.2f, -0.6f}, {-1.9f, 144.0f, -0.7f}, {-1.1f, 145.2f, 0.3f}, {-1.2f, 147.5f, 1.1f}, {-1.0f, 148.8f, 1.2f}}, 0.08f, 0.06f}, Mirrored({toLarynx})[0], Mirrored({toPharynx})[0]}, Mirrored(strands));
  free("n. accessorius", {{{{0.55f, 156.0f, -2.4f}, {0.8f, 158.8f, -2.7f}, {2.0f, 160.95f, -1.75f}, hole + Vec(-0.02f, 0, -0.25f), {3.55f, 158.2f, -0.42f}, {3.95f, 157.2f, -0.68f}, {4.3f, 156.4f, -1.05f}, {5.2f, 152.4f, -2.6f}, {6.8f, 148.2f, -4.95f}, {7.6f, 144.8f, -7.95f}}, 0.06f, 0.06f}});
  // Out of the groove before the olive, behind the vertebral artery; below the skull behind the internal carotid artery, down between it and
  // the jugular vein, and forwards below the beginning of the occipital artery.
  const std::vector<Vec> hypoglossalCanal = OutOf("canalis nervi hypoglossi");
  const Vec besideCarotid{3.14f, 157.7f, -0.38f};
  const Vec beforeCanal{1.3f, 160.42f, -1.26f};
  AddTree(list, "n. hypoglossus", {strand({{0.52f, 161.2f, -1.0f}, {0.82f, 160.95f, -1.0f}, beforeCanal}), strand({{0.5f, 160.85f, -1.05f}, {0.84f, 160.68f, -1.05f}, beforeCanal}), strand({{0.48f, 160.45f, -1.15f}, {0.82f, 160.4f, -1.1f}, beforeCanal}), {Way({{beforeCanal}, {hypoglossalCanal[1]}, {{2.2f, 159.75f, -0.72f}, {2.55f, 159.1f, -0.78f}, {2.85f, 158.4f, -0.68f}, besideCarotid, {3.25f, 156.6f, 0.1f}, {3.25f, 155.0f, 0.25f}, {3.05f, 153.9f, 0.7f}, {2.85f, 153.7f, 1.6f}, {2.35f, 153.8f, 2.5f}, {2.05f, 153.9f, 3.4f}, {1.75f, 154.0f, 4.6f}, {0.95f, 154.7f, 5.8f}, {0.35f, 155.2f, 6.3f}}}), 0.1f, 0.06f}}, {.laid = Laid::Free, .past = {{"gl. submandibularis", {-1, 0, 0}}, {"m. stylohyoideus", {-1, 0, 0}}, {"m. digastricus", {-1, 0, 0}}}});

  AddTree(list, "plexus cervicalis", 860, [=] {
    // Behind the border of sternocleidomastoid each runs into the next one, and from there the branches spread.
    const Vec upper{4.9f, 152.95f, -0.95f}, behind{5.15f, 152.2f, -0.2f}, lower{5.1f, 151.2f, -0.3f};
    std::vector<Run> runs{{{upper, behind, lower}, 0.1f, 0.1f}};
    for (int i = 1; i <= 3; ++i) {
      runs.push_back({Way({SpinalNerve(i), {i == 1 ? upper : i == 2 ? behind : lower}}), 0.11f, 0.1f});
      for (const auto& strand : NerveRootlets(i)) runs.push_back({strand, 0.035f, 0.045f});
    }
    // The uppermost leaves over the arch of the atlas, gives a branch to the hypoglossal nerve, and loops before the atlas to the next one.
    const Vec beforeAtlas{2.45f, 158.1f, -0.62f};
    runs.push_back({{{0.3f, 158.25f, -2.5f}, {1.2f, 158.12f, -2.9f}, {1.95f, 158.05f, -2.68f}, {2.4f, 158.08f, -2.1f}, {2.47f, 158.15f, -1.5f}, beforeAtlas, {2.6f, 157.2f, -0.42f}, {2.75f, 156.3f, -0.95f}, SpinalNerve(1).back()}, 0.07f, 0.07f});
    runs.push_back({{beforeAtlas, {2.8f, 157.85f, -0.57f}, {3.18f, 157.2f, -0.12f}, {3.25f, 155.5f, 0.22f}}, 0.06f, 0.06f});
    const auto toSkin = [&](Vec from, const std::vector<Vec>& way) { runs.push_back({Way({{from}, way}), 0.08f, 0.05f, Laid::Flat}); };
    toSkin(upper, {{5.45f, 153.9f, -0.6f}, {6.0f, 155.2f, -0.9f}, {6.3f, 156.9f, -0.9f}, {6.5f, 158.8f, -0.6f}}), toSkin(upper, {{5.4f, 154.1f, -2.1f}, {5.6f, 155.8f, -4.1f}, {5.5f, 158.4f, -5.5f}, {5.25f, 161.0f, -6.6f}, {4.7f, 163.2f, -7.8f}}), toSkin(behind, {{5.35f, 151.8f, 1.0f}, {4.3f, 150.7f, 2.8f}, {3.0f, 149.6f, 4.0f}});
    // Over the collarbone, which is too round for a straight way, and on below platysma.
    const auto overCollarbone = [&](std::vector<Vec> way, size_t onBone) {
      const Field ground = FieldOf("clavicula").Join(BeforeVessels("m. pectoralis major"), 0.4f);
      for (size_t i = 1; i < way.size(); ++i) way[i] = Onto(i <= onBone ? FieldOf("clavicula") : ground, way[i], i <= onBone ? 0.12f : 0.05f);
      runs.push_back({Way({{lower}, way}), 0.08f, 0.05f});
    };
    overCollarbone({{5.75f, 147.4f, -0.1f}, {5.6f, 145.0f, 3.0f}, {5.55f, 144.9f, 4.0f}, {5.5f, 144.1f, 4.6f}, {5.4f, 143.2f, 4.7f}, {5.3f, 142.2f, 4.8f}}, 4);
    overCollarbone({{7.2f, 146.6f, -0.6f}, {9.1f, 145.4f, 1.8f}, {9.3f, 145.0f, 2.6f}, {9.5f, 144.0f, 3.0f}, {9.7f, 143.0f, 3.4f}, {9.9f, 142.0f, 3.8f}}, 3);
    overCollarbone({{7.2f, 147.9f, -1.3f}, {12.2f, 145.2f, 0.0f}, {12.6f, 144.5f, 0.9f}}, 2);
    return runs;
  }, {.laid = Laid::Free, .into = {"n. hypoglossus"}});

  // From the fourth nerve of the neck, with a part from the fifth, round the border of scalenus anterior and down on it.
  const Vec joined{3.75f, 149.2f, -0.05f};
  const std::vector<Vec> fromFifth = {{3.1f, 149.6f, -1.0f}, {3.45f, 149.5f, -0.45f}, joined};
  const std::vector<Vec> phrenic = {{3.1f, 152.05f, -0.8f}, {3.25f, 151.2f, -0.5f}, {3.42f, 150.2f, -0.18f}, joined, {3.85f, 147.2f, 0.35f}, {3.95f, 145.8f, 0.6f}, {4.2f, 144.3f, 1.15f}};
  // On the pericardium to the diaphragm.
  const auto besideHeart = [&](const char* id, const std::vector<Vec>& neck, std::vector<Vec> onHeart, Vec end) {
    AddTree(list, id, 200, [=] {
      std::vector<Vec> way = neck;
      for (Vec p : onHeart) way.push_back(Onto(Heart().Whole(), p, 0.3f));
      way.push_back(end);
      return std::vector<Run>{{way, 0.09f, 0.07f}, {neck.front().x < 0 ? Mirrored(fromFifth) : fromFifth, 0.06f, 0.06f}};
    }, {.laid = Laid::Free});
  };
  besideHeart("n. phrenicus", onwards(phrenic, {{3.65f, 139.6f, 0.9f}, {3.85f, 136.6f, 1.3f}}), {{5.5f, 133.6f, 1.9f}, {6.5f, 131.4f, 2.7f}, {7.6f, 129.4f, 2.7f}, {8.4f, 127.4f, 2.7f}}, {8.0f, 125.1f, 2.4f});
  besideHeart("n. phrenicus_CLONED", onwards(Mirrored(phrenic), {{-4.15f, 139.6f, 0.7f}, {-4.25f, 134.8f, 0.3f}}), {{-4.8f, 131.8f, -0.2f}, {-4.9f, 130.5f, -0.3f}}, {-4.8f, 129.4f, -0.66f});
}

const Shapes shapes([](ShapeList& list) {
  AddEyes(list);
  AddFace(list);
  AddNeck(list);
});

}  // namespace
}  // namespace sample
