// Arteries and veins of head, neck and brain.
#include "body/brain/Brain.h"
#include "body/landmarks.h"
#include "body/muscles/Muscle.h"
#include "body/organs/Thyroid.h"
#include "body/skeleton/Openings.h"
#include "body/skeleton/Skull.h"
#include "body/skeleton/Teeth.h"
#include "body/surface/Skin.h"
#include "body/vessels/Ways.h"

namespace sample {
namespace {

using namespace mark;

// Between the muscles right under the skin of the face and the deeper ones.
std::vector<Vec> UnderFace(std::vector<Vec> way, float depth = 0.68f) {
  for (Vec& p : way) p = OnBone(Onto(BodyForm(), p, -depth), 0.3f);
  return way;
}

// The skull is too round for a straight way from place to place: that would sink into the tendon on it.
std::vector<Vec> OverSkull(const std::vector<Vec>& way) { return Stretch(way, 0, way.size() - 1); }

// A branch on the scalp: how far along the stem it leaves, to its left (1) or right (-1) as one looks along it from outside, and how long it is.
struct Shoot {
  float at, towards, length;
};
// A vessel that spreads out on the scalp like a bare tree.
std::vector<Run> Spread(const std::vector<Vec>& stem, float first, float last, const std::vector<Shoot>& shoots) {
  constexpr float Thinner = 0.72f, Step = 0.04f;
  constexpr int Parts = 4;
  const Vec middle{0, 166, -1};
  std::vector<Run> runs{{OverSkull(stem), first, last, Laid::Flat}};
  for (const Shoot& shoot : shoots) {
    const Vec from = CurveAt(stem, shoot.at), along = glm::normalize(CurveAt(stem, shoot.at + Step) - CurveAt(stem, shoot.at - Step));
    const Vec aside = glm::normalize(glm::cross(from - middle, along)) * shoot.towards;
    std::vector<Vec> way;
    for (int i = 0; i <= Parts; ++i) {
      // It leaves slanting and turns to where the stem goes.
      const float t = float(i) / Parts;
      const Vec p = from + shoot.length * (along * (0.6f * t + 0.25f * t * t) + aside * (0.95f * t - 0.35f * t * t));
      way.push_back(middle + glm::normalize(p - middle) * glm::distance(from, middle));
    }
    const float radius = Thinner * Mix(first, last, shoot.at);
    runs.push_back({way, radius, 0.6f * radius, Laid::Flat});
  }
  return runs;
}

std::vector<Run> Together(std::initializer_list<std::vector<Run>> parts) {
  std::vector<Run> all;
  for (const std::vector<Run>& part : parts) all.insert(all.end(), part.begin(), part.end());
  return all;
}

// On the surface of the brain, which is too round for a straight way from place to place. Between the hemispheres each side keeps its half.
std::vector<Vec> OnBrain(const std::vector<Vec>& way, float radius) {
  constexpr size_t Steps = 5;
  constexpr float Aside = 0.34f, Wave = 1.1f;  // they wind with the gyri
  const size_t last = Steps * (way.size() - 1);
  std::vector<Vec> on;
  for (size_t i = 0; i <= last; ++i) {
    const Vec at = CurveAt(way, float(i) / float(last)), along = glm::normalize(way.back() - way.front());
    const Vec aside = glm::normalize(glm::cross(along, at - Vec(0, 166, 0))) * (i > 0 ? Aside * Noise(at / Wave, 31) : 0);
    const Vec p = InBrainRoom(Onto(Hemisphere(), at + aside, 0.2f * radius), radius);
    on.push_back({std::max(p.x, radius + 0.005f), p.y, p.z});
  }
  return on;
}

// A way that leads on over the cerebellum. On its fine folds each place would be led another way, so they are drawn even.
std::vector<Vec> OntoCerebellum(std::vector<Vec> way, const std::vector<Vec>& over) {
  static const Field smooth = FieldOf("hemispherium cerebelli").Cached(0.4f, Grid::Smooth);  // without its fissures
  const size_t first = way.size();
  const auto on = [](Vec p, float distance) { return InBrainRoom(Onto(smooth, p, distance), 0.07f); };
  for (Vec p : Stretch(over, 0, over.size() - 1)) way.push_back(on(p, 0.11f));
  for (int round = 0; round < 4; ++round) {
    const std::vector<Vec> before = way;
    for (size_t i = first; i + 1 < way.size(); ++i) way[i] = 0.25f * (before[i - 1] + before[i + 1]) + 0.5f * before[i];
    way.back() = glm::mix(before.back(), 2.f * before[way.size() - 2] - before[way.size() - 3], 0.5f);
  }
  for (size_t i = first; i < way.size(); ++i)
    if (FieldOf("hemispherium cerebelli")(way[i]) < 0.08f) way[i] = on(way[i], 0.08f);
  return way;
}

Vec NearestOn(const std::vector<Run>& runs, Vec to) {
  constexpr int Steps = 60;
  Vec nearest = runs[0].way[0];
  for (const Run& run : runs)
    for (int i = 0; i <= Steps; ++i)
      if (const Vec p = CurveAt(run.way, float(i) / Steps); glm::distance(p, to) < glm::distance(nearest, to)) nearest = p;
  return nearest;
}

// Under the lip, before the teeth at the edge of the gum: from the first premolar to the second incisor. What goes on from there is too fine.
std::vector<Vec> AlongGum(bool upper, float radius) {
  const Field& bone = FieldOf(upper ? "maxilla" : "mandibula");
  std::vector<Vec> way;
  for (int number = 4; number > 1; --number) {
    const ToothSpot tooth = Tooth(number, upper);
    Vec p = tooth.neck + tooth.crown * (upper ? -0.25f : -0.17f) + tooth.out * (0.5f * tooth.depth + radius + 0.08f);
    for (int i = 0; i < 4; ++i) p += tooth.out * std::max(radius + 0.06f - bone(p), 0.f);
    way.push_back(p);
  }
  return way;
}

void AddNeck(ShapeList& list) {
  const Vec fork{2.45f, 151.6f, 0.5f}, jaw{5.2f, 160.2f, 0.2f};
  AddTree(list, "a. carotis communis", {{{{1.3f, 140.4f, 0.1f}, {2.1f, 143.0f, 0.4f}, {2.75f, 146.6f, 0.8f}, fork}, 0.38f, 0.36f}}, Laid::Free);
  AddTree(list, "a. carotis communis_CLONED", {{{{-2.7f, 142.8f, 0.5f}, {-2.8f, 146.6f, 0.8f}, Mirror(fork)}, 0.38f, 0.36f}}, Laid::Free);
  AddTree(list, "a. carotis externa", {{{fork, {2.45f, 153.0f, 1.15f}, {2.6f, 154.6f, 1.55f}, {2.85f, 155.8f, 1.65f}, {3.55f, 156.7f, 1.5f}, {4.35f, 157.6f, 1.1f}, jaw}, 0.28f, 0.2f}}, Laid::Free);
  // Up to the skull, through its canal, and in an S along the sphenoid bone to the brain.
  AddTree(list, "a. carotis interna", {{Way({{fork, {2.6f, 153.0f, 0.0f}, {2.8f, 156.4f, 0.0f}}, Into("canalis caroticus"), CarotidGroove(), {ArterialRing}}), 0.29f, 0.2f}}, Laid::Free);
  // Below the muscles in front of the gland, and down on it.
  AddTree(list, "a. thyroidea superior", 110, [] {
    std::vector<Vec> way = {{2.45f, 152.4f, 0.9f}, {2.45f, 152.2f, 1.7f}, {2.35f, 151.2f, 2.05f}, {2.3f, 150.3f, 2.1f}};
    for (const Vec p : {Vec(2.3f, 149.5f, 2.3f), Vec(2.32f, 148.7f, 2.6f), Vec(2.35f, 147.8f, 2.75f)}) way.push_back(Onto(ThyroidGland(), p, 0.09f));
    return std::vector<Run>{{way, 0.13f, 0.07f}};
  }, {.laid = Laid::Free, .with = {"a. carotis externa"}, .past = {{"m. sternothyroideus", Inwards}}});
  AddTree(list, "a. lingualis", {{{{2.55f, 153.2f, 1.3f}, {2.2f, 153.75f, 2.0f}, {1.8f, 153.9f, 3.2f}, {1.3f, 154.3f, 4.8f}, {0.85f, 155.4f, 6.1f}, {0.35f, 155.9f, 6.6f}}, 0.14f, 0.08f}}, {.laid = Laid::Free, .with = {"a. carotis externa"}});
  AddTree(list, "a. occipitalis", Together({{{{{2.7f, 155.0f, 1.55f}, {3.1f, 155.4f, 1.1f}, {3.75f, 156.3f, 0.4f}, {4.2f, 157.1f, -0.55f}, {4.25f, 157.9f, -1.2f}, {4.45f, 159.3f, -2.0f}, {4.2f, 160.1f, -2.75f}, {3.6f, 160.3f, -3.95f}, {3.0f, 160.2f, -5.0f}, {2.4f, 160.4f, -5.85f}, {2.1f, 160.95f, -6.8f}, {2.45f, 161.8f, -7.5f}, {2.7f, 162.7f, -8.2f}}, 0.14f, 0.12f}}, Spread({{2.7f, 162.7f, -8.2f}, {2.9f, 165.4f, -9.0f}, {2.4f, 169.0f, -8.6f}, {2.1f, 171.0f, -7.0f}}, 0.12f, 0.05f, {{0.3f, -1, 3.7f}, {0.55f, -1, 2.7f}, {0.74f, 1, 2.2f}})}), {.laid = Laid::Free, .with = {"a. carotis externa"}}).triangles += 80;
  // One branch of the maxillary artery enters the skull and runs over the inner side of the bone.
  const auto onWall = [](std::vector<Vec> way, size_t from) {
    std::vector<Vec> on(way.begin(), way.begin() + std::ptrdiff_t(from));
    for (Vec p : Stretch(way, from, way.size() - 1)) on.push_back(Onto(BrainRoom(), p, -0.12f));
    return on;
  };
  const std::vector<Vec> meningeal = onWall(Way({{{4.65f, 160.05f, 0.75f}}, Into("foramen spinosum"), {{4.0f, 162.6f, 0.9f}, {5.2f, 162.6f, 1.6f}, {6.4f, 164.6f, 1.9f}}}), 4);
  // Below the end of the lateral pterygoid, then over its outer side.
  AddTree(list, "a. maxillaris", {{{jaw, {4.65f, 160.05f, 0.75f}, {4.42f, 159.75f, 1.55f}, {4.4f, 159.95f, 2.3f}, {4.1f, 160.55f, 2.95f}, {3.3f, 161.0f, 3.4f}, {2.6f, 161.2f, 3.6f}}, 0.17f, 0.11f}, {{{3.7f, 160.8f, 3.1f}, {3.8f, 159.8f, 3.7f}, {4.0f, 158.6f, 4.6f}}, 0.08f, 0.05f}, {{{2.6f, 161.2f, 3.6f}, {2.25f, 160.8f, 3.35f}, {2.0f, 160.25f, 3.4f}, {1.95f, 159.7f, 3.75f}, {1.97f, 159.0f, 3.8f}}, 0.08f, 0.05f},
                                 {meningeal, 0.08f, 0.07f}, {onWall({meningeal.back(), {6.5f, 167.2f, 2.6f}, {5.6f, 170.0f, 1.8f}, {3.8f, 172.6f, 0.6f}}, 0), 0.07f, 0.05f}, {onWall({meningeal.back(), {6.8f, 165.8f, -0.8f}, {6.6f, 167.6f, -3.4f}, {5.4f, 170.0f, -5.4f}}, 0), 0.06f, 0.05f}}, Laid::Free);
  const Vec temple{7.0f, 165.8f, 1.6f};
  AddTree(list, "a. temporalis superficialis", Together({{{{jaw, {6.15f, 160.95f, 0.75f}, {6.65f, 161.6f, 1.15f}}, 0.12f, 0.12f}, {{{6.65f, 161.6f, 1.15f}, {6.8f, 162.4f, 1.25f}, {6.84f, 163.6f, 1.4f}, {6.92f, 164.7f, 1.5f}, temple}, 0.12f, 0.11f}},
                                                         Spread({temple, {6.85f, 166.9f, 2.5f}, {6.6f, 167.5f, 3.6f}, {6.2f, 168.35f, 4.5f}, {5.7f, 168.75f, 5.5f}, {5.0f, 169.5f, 6.3f}, {4.2f, 169.8f, 7.15f}, {3.4f, 170.4f, 7.65f}}, 0.1f, 0.05f, {{0.3f, -1, 3.8f}, {0.5f, 1, 3.4f}, {0.72f, -1, 2.4f}}),
                                                         Spread({temple, {7.0f, 167.1f, 1.2f}, {7.0f, 168.3f, 0.35f}, {6.75f, 169.5f, -0.1f}, {6.4f, 170.5f, -1.0f}, {5.85f, 171.5f, -1.4f}, {5.1f, 172.3f, -2.1f}}, 0.1f, 0.05f, {{0.3f, 1, 4.0f}, {0.6f, 1, 3.0f}})}), Laid::Free).triangles += 110;
  // Up on the inner side of digastric and stylohyoid, over both, and between gland and jaw to its lower border.
  AddTree(list, "a. facialis", 420, [] {
    const std::vector<Vec> border = OnJaw({{3.5f, 153.2f, 4.2f}, {4.1f, 153.4f, 4.6f}, {4.35f, 154.4f, 5.1f}}, 0.12f);
    // Past the angle of the mouth and beside the nose to the inner angle of the eye, in soft bends.
    const std::vector<Vec> cheek = UnderFace({{4.35f, 155.6f, 6.4f}, {3.75f, 156.7f, 7.6f}, {3.15f, 157.6f, 8.4f}, {2.6f, 158.4f, 8.85f}, {2.2f, 159.3f, 9.0f}, {2.15f, 160.4f, 9.0f}});
    const std::vector<std::string> ring{"m. orbicularis oris"};
    return std::vector<Run>{{Way({{{2.62f, 154.5f, 1.58f}, {2.7f, 155.3f, 2.05f}, {2.95f, 155.55f, 2.65f}, {3.1f, 154.9f, 3.15f}, {3.3f, 153.9f, 3.7f}}, border}), 0.16f, 0.12f},
                            {Way({{border.back()}, cheek, {{2.25f, 161.4f, 8.98f}, {2.23f, 162.0f, 8.97f}, {2.04f, 162.6f, 8.76f}, {1.74f, 163.3f, 8.5f}}}), 0.12f, 0.06f},
                            {Way({{cheek[0]}, UnderFace({{3.75f, 155.5f, 7.3f}}), AlongGum(false, 0.04f)}), 0.06f, 0.022f, {}, ring},
                            {Way({{cheek[2], {2.8f, 157.7f, 8.05f}}, AlongGum(true, 0.04f)}), 0.06f, 0.022f, {}, ring}};
  }, {.laid = Laid::Free, .with = {"a. carotis externa"}, .through = {"m. levator labii superioris alaeque nasi", "m. orbicularis oculi"}, .past = {{"m. stylohyoideus", {-0.6f, 0.8f, 0}}, {"m. digastricus", {-0.6f, 0.8f, 0}}}});
  // Below the optic nerve through its canal, then over it to the orbit's inner wall; one branch runs to the lacrimal gland, one to the forehead.
  const Vec crossing{2.45f, 164.2f, 4.9f}, inner{2.05f, 164.4f, 5.9f};
  const std::vector<Vec> canal = Beside(OutOf("canalis opticus"), {0.17f, -0.14f, 0});
  AddTree(list, "a. ophthalmica", 300, [=] {
    const std::vector<Vec> forehead = OnForehead({OverOrbit() - Vec(0.12f, 0, 0), {2.47f, 166.4f, 9.2f}, {2.42f, 167.3f, 9.0f}, {2.55f, 168.2f, 8.8f}, {2.85f, 169.1f, 8.4f}, {2.95f, 170.1f, 7.8f}, {2.8f, 171.1f, 7.1f}}, 0.045f, 3);
    const std::vector<Vec> besideNose = OverInnerBorder(-0.12f, 0.05f);
    return std::vector<Run>{{Way({canal, {crossing, inner, {1.85f, 164.55f, 6.8f}, {1.8f, 164.65f, 7.5f}}, besideNose, OnForehead({{1.3f, 167.3f, 9.4f}, {1.42f, 168.3f, 9.2f}, {1.36f, 169.4f, 9.0f}}, 0.04f)}), 0.08f, 0.04f}, {{crossing, {3.05f, 164.42f, 5.2f}, {4.0f, 164.75f, 6.1f}, {4.3f, 164.75f, 6.6f}}, 0.06f, 0.05f},
                            {Way({{inner, {2.1f, 165.0f, 6.1f}, {2.35f, 165.5f, 6.6f}}, {{2.5f, 165.42f, 7.5f}, OutOf("foramen supraorbitale")[1] - Vec(0.09f, 0, 0)}, forehead}), 0.055f, 0.035f}, {OnForehead({forehead[2], {2.15f, 168.1f, 8.9f}, {1.95f, 169.1f, 8.7f}}, 0.035f), 0.035f, 0.025f}};
  }, {.laid = Laid::Free, .past = {{"m. orbicularis oculi", Inwards}, {"m. corrugator supercilii", Inwards}}});

  std::vector<Vec> vertebral = {{3.6f, 143.65f, -0.12f}, {3.0f, 144.7f, -0.2f}, {2.2f, 146.2f, -1.0f}};
  vertebral.push_back(Vertebra(6).At(HoleInProcess(6) + Vec(0, -0.9f, 0.05f)));
  for (int i = 6; i >= 1; --i) {
    vertebral.push_back(Vertebra(i).At(HoleInProcess(i)));
    if (i == 3) vertebral.push_back(Vertebra(i).At(HoleInProcess(i) + Vec(0.05f, 0.95f, 0)));  // before the joint with the axis
  }
  vertebral.insert(vertebral.end(), {{2.5f, 158.35f, -2.3f}, {1.45f, 158.55f, -3.05f}, {0.95f, 159.6f, -1.85f}, {0.46f, 160.6f, -0.77f}, {0, 161.5f, -0.55f}});
  // Its largest branch winds round the medulla to the lower side of the cerebellum.
  AddTree(list, "a. vertebralis", 490, [=] {
    return std::vector<Run>{{vertebral, 0.21f, 0.17f}, {OntoCerebellum({{0.9f, 159.75f, -1.7f}, {1.12f, 160.05f, -2.15f}, {1.05f, 160.35f, -2.8f}, {0.95f, 160.45f, -3.4f}}, {{1.1f, 160.4f, -4.1f}, {1.7f, 160.3f, -4.9f}, {2.6f, 160.6f, -5.6f}}), 0.08f, 0.05f}};
  }, {.laid = Laid::Free});
}

void AddBrain(ShapeList& list) {
  const Vec bridge{0.3f, 165.25f, 2.3f};
  AddTree(list, "a. basilaris", 320, [] {
    // Below the abducens nerve, then between the nerve of the ear and those of the throat; and below the oculomotor nerve to the cerebellum, and
    // on over its surface.
    const std::vector<Vec> lower = OntoCerebellum({{0, 161.6f, -0.55f}, {0.5f, 161.35f, -0.7f}, {1.2f, 161.3f, -0.92f}, {1.9f, 161.3f, -1.0f}, {2.35f, 161.5f, -1.4f}}, {{2.65f, 161.3f, -1.95f}, {3.3f, 160.7f, -2.2f}, {4.2f, 160.3f, -2.8f}});
    const std::vector<Vec> upper = OntoCerebellum({{0, 163.55f, -0.15f}, {0.7f, 163.5f, -0.5f}, {1.5f, 163.6f, -1.0f}, {1.9f, 163.85f, -2.2f}}, {{2.0f, 164.6f, -3.2f}, {2.4f, 165.0f, -4.4f}, {2.8f, 164.6f, -5.4f}});
    return std::vector<Run>{{InBrainRoom({{0, 161.5f, -0.55f}, {0, 162.8f, -0.05f}, BasilarTop}, 0.18f), 0.2f, 0.18f}, {lower, 0.07f, 0.06f}, {Mirrored(lower), 0.07f, 0.06f}, {upper, 0.07f, 0.06f}, {Mirrored(upper), 0.07f, 0.06f}};
  }, {.laid = Laid::Free});
  AddTree(list, "a. communicans anterior", {{{bridge, Mirror(bridge)}, 0.09f, 0.09f}}, Laid::Free);
  AddTree(list, "a. communicans posterior", {{{ArterialRing, {1.05f, 164.6f, 0.3f}, {0.75f, 164.2f, -0.25f}}, 0.08f, 0.08f}}, Laid::Free);
  // A trunk that runs between the lobes, and what comes out of it onto their surface. Each branch begins on the nearest of those before it.
  const auto onBrain = [&](const char* id, size_t triangles, const std::vector<Vec>& (*trunk)(), float first, float last, std::vector<Run> branches) {
    const auto makeRuns = [=] {
      constexpr float Thin = 0.7f;  // they run out in the furrows
      std::vector<Run> runs = {{trunk(), first, last}};
      for (const Run& branch : branches) {
        std::vector<Vec> way = OnBrain(branch.way, branch.first);
        way.front() = NearestOn(runs, way.front());
        runs.push_back({way, branch.first, Thin * branch.last});
      }
      return runs;
    };
    const TreeStyle style{.laid = Laid::Free};
    list.Add(id, triangles, [=] { return Tree(makeRuns(), style); }).Branching([=] { return TreeLines(makeRuns(), style); }, true);
  };
  onBrain("a. cerebri media", 680, MiddleCerebralWay, 0.17f, 0.14f,
          {{{{5.3f, 165.6f, 1.4f}, {6.2f, 166.2f, 0.0f}, {6.5f, 167.2f, -2.4f}, {6.0f, 168.4f, -4.8f}}, 0.1f, 0.06f}, {{{5.3f, 165.6f, 1.4f}, {5.6f, 167.4f, 3.6f}, {4.6f, 169.6f, 5.0f}}, 0.08f, 0.05f}, {{{6.0f, 165.9f, 0.6f}, {6.2f, 168.4f, 2.0f}, {5.4f, 171.0f, 1.8f}}, 0.08f, 0.05f},
           {{{6.3f, 166.5f, -0.8f}, {6.4f, 169.2f, -0.6f}, {5.2f, 171.8f, -1.4f}}, 0.08f, 0.05f}, {{{6.5f, 167.0f, -2.0f}, {6.2f, 169.6f, -3.2f}, {4.8f, 171.4f, -4.6f}}, 0.08f, 0.05f}, {{{5.3f, 165.6f, 1.4f}, {5.8f, 164.0f, 0.6f}, {5.6f, 163.2f, -0.6f}}, 0.08f, 0.05f}, {{{6.2f, 166.3f, -0.4f}, {6.4f, 164.8f, -2.0f}, {5.8f, 164.8f, -4.4f}}, 0.08f, 0.05f}});
  onBrain("a. cerebri anterior", 480, AnteriorCerebralWay, 0.14f, 0.07f,
          {{{{0.14f, 168.2f, 5.1f}, {0.14f, 169.3f, 6.2f}, {0.14f, 170.1f, 6.0f}}, 0.06f, 0.04f}, {{{0.14f, 170.2f, 3.4f}, {0.14f, 171.4f, 3.9f}, {0.14f, 172.0f, 3.4f}}, 0.06f, 0.04f}, {{{0.14f, 170.8f, -0.2f}, {0.14f, 171.7f, -0.7f}, {0.14f, 172.7f, -1.1f}}, 0.06f, 0.04f}});
  onBrain("a. cerebri posterior", 460, PosteriorCerebralWay, 0.14f, 0.09f,
          {{{{0.2f, 167.2f, -4.4f}, {0.14f, 166.8f, -5.8f}, {0.14f, 167.0f, -7.4f}}, 0.07f, 0.05f}, {{{0.2f, 167.2f, -4.4f}, {0.14f, 168.6f, -5.4f}, {0.14f, 170.2f, -6.3f}}, 0.07f, 0.05f}, {{{1.7f, 164.9f, -2.0f}, {3.4f, 163.6f, -2.4f}, {4.6f, 163.6f, -3.4f}}, 0.08f, 0.05f}});
}

void AddVeins(ShapeList& list) {
  const Vec hole = Into("foramen jugulare")[1] + Vec(0.18f, 0, -0.14f), angle{4.4f, 142.4f, 1.9f};
  AddTree(list, "v. jugularis interna", {{{hole, {3.54f, 157.6f, -0.86f}, {3.3f, 153.0f, -0.5f}, {3.5f, 149.6f, 0.35f}, {3.65f, 147.0f, 0.7f}, angle}, 0.4f, 0.44f}}, {.laid = Laid::Free, .past = {{"m. omohyoideus", Inwards}}});
  // Out of the parotid gland and down the neck: the first part is the retromandibular vein, the rest the outer jugular one.
  constexpr size_t BelowGland = 3;
  const auto downTheNeck = [] {
    std::vector<Vec> way = {{6.65f, 161.6f, 0.85f}, {5.45f, 159.2f, 0.0f}, {5.2f, 156.8f, 0.6f}};
    // Under platysma, which lies deepest in the hollow behind sternocleidomastoid.
    for (const auto& [p, depth] : {std::pair(Vec(5.5f, 155.6f, 0.6f), 0.66f), {Vec(5.5f, 153.8f, 0.4f), 0.72f}, {Vec(5.6f, 151.8f, 0.2f), 0.95f}, {Vec(5.75f, 149.6f, 0.4f), 0.95f}, {Vec(5.9f, 147.6f, 0.5f), 0.75f}, {Vec(5.8f, 145.6f, 1.3f), 0.66f}}) way.push_back(UnderForm(p, depth));
    way.push_back({5.6f, 142.9f, 2.0f});
    return Trunk{way, {0.16f, 0.18f, 0.19f, 0.18f, 0.18f, 0.19f, 0.2f, 0.2f, 0.21f, 0.22f}};
  };
  AddTree(list, "v. jugularis externa", 160, [=] { return std::vector<Run>{downTheNeck().Part(BelowGland, 9)}; }, {.laid = Laid::Free, .with = {"v. facialis"}});
  AddTree(list, "v. retromandibularis", 150, [=] { return std::vector<Run>{downTheNeck().Part(0, BelowGland), {{{5.2f, 156.8f, 0.6f}, {5.3f, 154.9f, 1.4f}, {4.75f, 153.65f, 2.55f}, {4.32f, 153.52f, 3.4f}}, 0.15f, 0.13f}}; }, {.laid = Laid::Free, .with = {"v. facialis"}});
  // Behind the artery, and down to where the retromandibular vein begins.
  const Vec behindTemple{7.0f, 165.4f, 0.95f};
  AddTree(list, "v. temporalis superficialis", Together({{{{{6.65f, 161.6f, 0.85f}, {6.82f, 162.5f, 0.8f}, {6.93f, 163.9f, 0.85f}, behindTemple}, 0.15f, 0.13f}},
                                                         Spread({behindTemple, {7.0f, 166.9f, 0.55f}, {6.95f, 168.1f, -0.4f}, {6.6f, 169.5f, -1.1f}, {6.0f, 170.7f, -2.0f}, {5.3f, 171.5f, -2.6f}}, 0.12f, 0.055f, {{0.12f, -1, 5.0f}, {0.5f, -1, 3.4f}})}),
          {.laid = Laid::Free, .with = {"a. temporalis superficialis"}}).triangles += 50;
  // Beside the artery, and behind the ear over the muscle's end to the neck.
  AddTree(list, "v. occipitalis", Together({Spread({{5.9f, 157.6f, -2.6f}, {5.9f, 159.6f, -4.4f}, {4.9f, 161.4f, -6.3f}, {3.9f, 163.2f, -7.6f}, {3.7f, 165.4f, -8.4f}, {3.4f, 168.0f, -8.2f}, {3.0f, 170.2f, -7.2f}}, 0.13f, 0.055f, {{0.5f, 1, 4.4f}, {0.66f, 1, 3.6f}, {0.8f, 1, 2.6f}}),
                                            {{{{5.9f, 157.6f, -2.6f}, {5.85f, 155.6f, -0.9f}, UnderForm({5.5f, 153.2f, 0.3f}, 0.66f)}, 0.13f, 0.14f}}}),
          {.laid = Laid::Free, .into = {"v. jugularis externa"}}).triangles += 60;
  AddTree(list, "v. facialis", 216, [] {
    const std::vector<Vec> cheek = Way({{{1.9f, 163.4f, 8.33f}, {2.24f, 162.7f, 8.42f}, {2.63f, 162.0f, 8.6f}, {3.0f, 161.1f, 8.6f}, {3.24f, 160.1f, 8.43f}, {3.5f, 159.0f, 7.95f}, {3.93f, 157.8f, 7.2f}, {4.46f, 156.7f, 6.2f}}, OnJaw({{4.82f, 155.7f, 5.1f}, {4.75f, 154.9f, 4.2f}}, 0.2f), OnJaw({{4.6f, 154.0f, 3.8f}, {4.2f, 153.6f, 3.5f}}, 0.26f)});
    return std::vector<Run>{{cheek, 0.05f, 0.14f}, {{cheek.back(), {4.28f, 153.65f, 2.7f}, {3.85f, 153.95f, 1.75f}, {3.3f, 153.8f, 0.5f}, {3.3f, 153.2f, -0.4f}}, 0.13f, 0.2f}};
  }, {.laid = Laid::Free, .with = {"v. jugularis interna"}, .through = {"m. orbicularis oculi"}, .past = {{"m. levator labii superioris", {0.4f, 0, 0.9f}}}});

  // The sinuses of the dura lie in the wall of the skull's room.
  const auto sinus = [&](const char* id, size_t triangles, const std::vector<Vec>& near, float first, float last) {
    const auto wall = [=] {
      std::vector<Vec> way;
      for (Vec p : near) way.push_back(Onto(BrainRoom(), p, -0.2f));
      return way;
    };
    list.Add(id, triangles, [=] { return Tube(wall(), first, last); }).Branching([=] {
      std::vector<Station> line;
      const std::vector<Vec> way = Stretch(wall(), 0, near.size() - 1);
      for (size_t i = 0; i < way.size(); ++i) line.push_back({way[i], Mix(first, last, float(i) / float(way.size() - 1))});
      return Branches{Finer(line, 0.2f)};
    }, true);
  };
  const Vec confluence{0.1f, 163.4f, -7.9f};
  sinus("sinus sagittalis superior", 230, {{0, 167.0f, 7.6f}, {0, 168.4f, 7.4f}, {0, 171.4f, 5.4f}, {0, 173.4f, 2.0f}, {0, 173.8f, -1.6f}, {0, 172.4f, -5.0f}, {0, 169.2f, -7.6f}, {0, 166.0f, -8.3f}, {0, 163.4f, -7.9f}}, 0.12f, 0.4f);
  sinus("sinus transversus", 120, {confluence, {2.4f, 163.4f, -7.4f}, {4.2f, 163.5f, -5.9f}, {5.0f, 163.5f, -4.4f}}, 0.4f, 0.38f);
  AddTree(list, "sinus rectus", {{{{0, 167.0f, -3.95f}, {0, 166.45f, -4.7f}, {0, 165.1f, -6.3f}, {0, 163.5f, -7.8f}}, 0.15f, 0.24f}}, Laid::Free);
  list.Add("sinus sigmoideus", 140, [=] { return Tube({Onto(BrainRoom(), {5.0f, 163.5f, -4.4f}, -0.2f), Onto(BrainRoom(), {5.05f, 163.3f, -3.9f}, -0.15f), Onto(BrainRoom(), {4.7f, 162.2f, -3.2f}, -0.05f), Onto(BrainRoom(), {3.7f, 161.0f, -2.4f}, 0.0f), hole}, 0.38f, 0.4f); });
}

const Shapes shapes([](ShapeList& list) {
  AddNeck(list);
  AddBrain(list);
  AddVeins(list);
});

}  // namespace
}  // namespace sample
