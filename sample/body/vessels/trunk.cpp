// The great vessels, and the arteries and veins of the trunk.
#include <array>

#include "body/landmarks.h"
#include "body/organs/Spaces.h"
#include "body/skeleton/Openings.h"
#include "body/surface/Skin.h"
#include "body/vessels/Tubes.h"
#include "body/vessels/Ways.h"

namespace sample {
namespace {

using namespace mark;

// Where the neighbours are hidden, it ends in a clean cut.
constexpr float CutEdge = 0.2f, CutDetail = 0.16f;
Field Great(const std::vector<Station>& stations, float ends = CutEdge) { return Sweep(stations, {.ends = ends}); }

// Where one is cut, its lumen is seen within a pale wall: so `wide`, beneath the surface of what it was cut from.
Painter Open(const char* material, std::function<Field()> uncut, float wide = 0.2f, float edge = 0.05f) {
  return [wall = PainterFor(material), uncut, wide, edge](Vec p, Vec normal, const FieldNode& body) {
    constexpr float Deep = 0.06f;
    const float beneath = -uncut()(p), lumen = Smooth(wide, wide + edge, beneath), cut = Smooth(0.6f * wide, 0.6f * wide + 0.4f * edge, beneath);
    const Paint paint = wall(p, normal, body);
    const Vec pale = glm::mix(paint.colour, Colour("E6CFC4"), 0.45f), dark = 0.3f * paint.colour;
    return Paint{glm::mix(glm::mix(paint.colour, pale, cut), dark, lumen), paint.height - Deep * lumen};
  };
}

// The first tube of a tree, as if it had not been cut where it begins.
Field BeyondCut(const std::string& id) {
  constexpr float Farther = 2;
  const std::vector<Station> tube = LinesOf(id).front();
  const Vec back = glm::normalize(tube[0].at - tube[2].at);
  return Capsule(tube[0].at + Farther * back, tube[0].at - 0.1f * back, tube[0].width);
}

// The whole aorta; its parts are cut from it.
const Field& Aorta() {
  static const Field aorta = Great({{{0.43f, 131.8f, 1.19f}, 1.3f}, {{-0.2f, 133.6f, 1.7f}, 1.55f}, {{-0.9f, 136.0f, 1.9f}, 1.4f}, {{-0.5f, 138.4f, 1.6f}, 1.32f}, {{1.4f, 139.8f, 0.9f}, 1.26f}, {{2.65f, 139.7f, -1.2f}, 1.18f}, {{2.9f, 138.2f, -3.4f}, 1.14f}, {{2.7f, 135.8f, -4.6f}, 1.1f},
                                    {{2.2f, 131.0f, -4.7f}, 1.06f}, {{1.4f, 125.8f, -4.0f}, 1.03f}, {{0.5f, 120.1f, -2.1f}, 1.0f}, {{0.4f, 117.0f, -1.05f}, 1.0f}, {{0.35f, 113.5f, 0.1f}, 0.95f}, {{0.3f, 110.0f, 0.95f}, 0.9f}, {{0.3f, 106.8f, 1.1f}, 0.85f}, {{0.3f, 104.8f, 1.2f}, 0.8f}});
  return aorta;
}

const Field& CavaInferior() {
  static const Field vein = Great({{{-1.45f, 103.6f, 0.68f}, 0.75f, 0.55f}, {{-1.55f, 105.0f, 0.7f}, 0.95f, 0.6f}, {{-1.85f, 107.6f, 0.71f}, 1.1f, 0.7f}, {{-1.95f, 110.5f, 0.36f}, 1.15f, 0.8f}, {{-2.05f, 115.9f, -0.75f}, 1.25f, 0.6f}, {{-2.2f, 119.2f, -1.4f}, 1.2f, 0.95f}, {{-2.4f, 122.0f, -1.4f}, 1.25f, 1.15f}, {{-2.5f, 129.2f, -0.5f}, 1.2f}, {{-2.52f, 131.0f, -0.3f}, 1.2f}});
  return vein;
}

// Behind the aorta it divides; both branches narrow into the arteries that go on from there.
const Field& PulmonaryTrunk() {
  constexpr float Round = 0.5f;
  static const Field whole = [] {
    const Field trunk = Great({{{1.75f, 132.8f, 3.5f}, 1.2f}, {{2.2f, 134.4f, 2.8f}, 1.4f}, {{2.1f, 135.9f, 1.0f}, 1.3f}, {{1.8f, 136.2f, 0.0f}, 1.05f}}, Round);
    const Field left = Great({{{1.9f, 136.2f, 0.1f}, 1.0f}, {{2.6f, 136.36f, -0.75f}, 0.88f}, {{3.2f, 136.45f, -1.45f}, 0.74f}, {{3.8f, 136.5f, -2.1f}, 0.7f}}, Round);
    const Field right = Great({{{1.7f, 136.15f, 0.1f}, 1.0f}, {{0.85f, 136.0f, -0.45f}, 0.88f}, {{-0.1f, 135.75f, -0.68f}, 0.74f}, {{-1.0f, 135.55f, -0.8f}, 0.7f}}, Round);
    return trunk.Join(left.Join(right, 0.2f), 0.5f);
  }();
  return whole;
}

// The first stretches of two branches, as a vessel keeps them that is shown without these: each is cut off at its last place but one.
// Both begin as a thread in the `core` of the whole vessel: so they melt into it without a line.
Field Fork(const std::vector<Station>& core, const std::array<std::vector<Station>, 2>& branches, bool isCut) {
  std::vector<Field> both;
  for (std::vector<Station> way : branches) {
    way.insert(way.begin(), core.begin(), core.end());
    const Vec end = way.end()[-2].at;
    both.push_back(isCut ? Great(way).Keep(HalfSpace(end, way.back().at - end), 0.5f * CutEdge) : Great(way));
  }
  return JoinAll(both, isCut ? 0.3f : 0);
}
Field AortaFork(bool isCut) { return Fork({{{0.7f, 122.0f, -2.7f}, 0.05f}, {{0.4f, 117.0f, -1.05f}, 0.05f}, {{0.35f, 113.5f, 0.1f}, 0.05f}, {{0.3f, 110.5f, 0.85f}, 0.05f}}, {{{{{0.35f, 108.9f, 1.0f}, 0.05f}, {{0.45f, 107.8f, 1.05f}, 0.35f}, {{0.75f, 106.7f, 1.12f}, 0.6f}, {{1.25f, 105.65f, 1.22f}, 0.56f}, {{2.0f, 104.2f, 1.3f}, 0.5f}}, {{{0.25f, 108.9f, 1.0f}, 0.05f}, {{0.17f, 107.8f, 1.1f}, 0.35f}, {{-0.12f, 106.8f, 1.4f}, 0.6f}, {{-0.6f, 105.8f, 1.8f}, 0.56f}, {{-1.3f, 104.8f, 2.0f}, 0.5f}}}}, isCut); }
Field CavaFork(bool isCut) { return Fork({{{-2.5f, 131.0f, -0.4f}, 0.05f}, {{-2.4f, 122.0f, -1.4f}, 0.05f}, {{-2.05f, 115.9f, -0.75f}, 0.05f}, {{-1.95f, 110.5f, 0.36f}, 0.05f}}, {{{{{-1.7f, 107.2f, 0.7f}, 0.05f}, {{-1.5f, 106.2f, 0.7f}, 0.3f}, {{-1.05f, 105.15f, 0.75f}, 0.62f, 0.5f}, {{-0.35f, 104.4f, 0.74f}, 0.56f}, {{0.6f, 103.75f, 0.6f}, 0.5f}}, {{{-1.8f, 107.2f, 0.7f}, 0.05f}, {{-1.8f, 106.2f, 0.7f}, 0.3f}, {{-1.95f, 105.1f, 0.62f}, 0.63f, 0.52f}, {{-2.25f, 103.9f, 0.32f}, 0.57f}, {{-2.5f, 103.0f, 0.0f}, 0.5f}}}}, isCut); }

// Down to where they divide, or begin.
Field AortaDown(bool isCut) { return Aorta().Keep(HalfSpace({0, 106.8f, 0}, {0, -1, 0}), 0.5f).Join(AortaFork(isCut), isCut ? 0.5f : 0); }
Field CavaDown(bool isCut) { return CavaInferior().Keep(HalfSpace({0, 104.8f, 0}, {0, -1, 0}), 0.5f).Join(CavaFork(isCut), isCut ? 0.4f : 0); }

// Two on each side, cut where they leave the lung.
Branches PulmonaryVeinLines(bool isRight) {
  constexpr float Wide = 0.5f;
  const auto vein = [](const std::vector<Vec>& way) {
    std::vector<Station> line;
    for (const Vec p : way) line.push_back({p, Wide});
    return line;
  };
  if (isRight) return {vein({{-0.7f, 133.35f, -2.0f}, {-1.9f, 133.5f, -1.95f}, {-3.0f, 133.5f, -1.6f}, {-4.4f, 133.7f, -1.15f}, {-4.9f, 133.85f, -0.95f}}), vein({{-0.7f, 131.8f, -2.6f}, {-1.8f, 131.6f, -2.85f}, {-3.0f, 131.35f, -2.85f}, {-4.0f, 131.0f, -2.65f}})};  // the left atrium is nearer there, behind the right one
  return {vein({{2.2f, 133.4f, -2.05f}, {3.2f, 133.65f, -2.1f}, {4.2f, 133.9f, -1.8f}, {5.0f, 134.25f, -1.4f}}), vein({{2.2f, 131.95f, -2.7f}, {3.3f, 131.95f, -3.1f}, {4.2f, 131.5f, -3.35f}, {4.9f, 130.95f, -3.4f}})};
}

// The hollow that is seen where they are cut.
Field PulmonaryVeinMouths(bool isRight) {
  constexpr float Deep = 0.45f, Wall = 0.11f;
  std::vector<Field> mouths;
  for (const std::vector<Station>& run : PulmonaryVeinLines(isRight)) {
    const Station& end = run.back();
    const Vec out = glm::normalize(end.at - run[run.size() - 2].at);
    mouths.push_back(Capsule(end.at - Deep * out, end.at + Deep * out, end.width - Wall));
  }
  return JoinAll(mouths);
}

Field PulmonaryVeins(bool isRight) {
  std::vector<Field> tubes;
  for (const std::vector<Station>& run : PulmonaryVeinLines(isRight)) tubes.push_back(Sweep(run, {.side = {0, 0, 1}}).Keep(HalfSpace(run.back().at, run.back().at - run[run.size() - 2].at)));
  return JoinAll(tubes, 0.35f).Carve(PulmonaryVeinMouths(isRight), 0.05f);
}

Paint PulmonaryVeinPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter wall = PainterFor("pulmonary_vein");
  static const Field mouths = PulmonaryVeinMouths(false).Join(PulmonaryVeinMouths(true));
  const Paint paint = wall(p, normal, body);
  return {glm::mix(paint.colour, Colour("4A1412"), 0.8f * Smooth(0.04f, -0.02f, mouths(p))), paint.height};
}

void AddGreatVessels(ShapeList& list) {
  // Where two parts meet, each narrows towards the other and ends a little within it: so they part in a smooth line.
  constexpr float Within = 0.4f, Narrower = 0.1f, Root = 130, ArchEnds = 137.6f, Midriff = 120.2f, Below = 100;
  const auto between = [=](float lower, float upper, const Field& whole = Aorta()) {
    const auto narrowed = [=](Vec p) { return -Narrower * std::clamp(0.5f + 0.5f * std::max(lower - p.y, p.y - upper) / Within, 0.f, 1.f); };
    return whole.Ridged(narrowed, Narrower).Keep(HalfSpace({0, lower - Within, 0}, {0, -1, 0}), CutEdge).Keep(HalfSpace({0, upper + Within, 0}, {0, 1, 0}), CutEdge);
  };
  const Field front = HalfSpace({0, 0, -0.6f}, {0, 0, -1}), rear = HalfSpace({0, 0, -0.6f}, {0, 0, 1});
  // Lit as one, but for the cuts, which are seen only where the neighbour is hidden.
  const auto cutFrom = [=](float lower, float upper) {
    return [=] { return Aorta().Keep(HalfSpace({0, lower - Within, 0}, {0, -1, 0}), CutEdge).Keep(HalfSpace({0, upper + Within, 0}, {0, 1, 0}), CutEdge); };
  };
  list.Add("pars ascendens aortae", 300, [=] { return between(Root, ArchEnds).Keep(front); }).LitAs(cutFrom(Root, ArchEnds)).Detail(CutDetail);
  list.Add("arcus aortae", 400, [=] { return between(ArchEnds, 145); }).LitAs(cutFrom(ArchEnds, 145)).Detail(CutDetail);
  list.Add("pars thoracica aortae", 260, [=] { return between(Midriff, ArchEnds).Keep(rear); }).LitAs(cutFrom(Midriff, ArchEnds)).Detail(CutDetail);
  list.Add("pars abdominalis aortae", 400, [=] { return between(Below, Midriff, AortaDown(true)); }).Detail(CutDetail).Painted(Open("artery", [] { static const Field uncut = AortaDown(false); return uncut; }));
  list.Add("truncus pulmonalis", 340, [] { return PulmonaryTrunk().Keep(HalfSpace({3.2f, 136.45f, -1.45f}, {0.65f, 0.1f, -0.75f}), 0.1f).Keep(HalfSpace({-0.1f, 135.75f, -0.68f}, {-0.95f, -0.2f, -0.2f}), 0.1f); }).Detail(CutDetail).Finer([] { return Ball({3.2f, 136.45f, -1.45f}, 0.8f).Join(Ball({-0.1f, 135.75f, -0.68f}, 0.8f)); }, 0.35f).Painted(Open("pulmonary_artery", PulmonaryTrunk, 0.11f));

  // Both pulmonary arteries branch like the bronchi that they follow.
  const Vec leftRoot{4.9f, 135.9f, -3.5f}, rightRoot{-5.2f, 134.9f, -1.6f};
  AddTree(list, "a. pulmonalis", {{{{1.8f, 136.3f, -0.4f}, {3.6f, 136.5f, -1.9f}, leftRoot}, 0.85f, 0.6f}, {{{4.3f, 136.3f, -2.7f}, {5.4f, 138.25f, -2.4f}, {5.9f, 142.0f, -2.9f}}, 0.42f, 0.14f}, {{{3.6f, 136.5f, -1.9f}, {5.6f, 136.8f, -1.0f}, {7.25f, 136.4f, -0.1f}, {8.6f, 136.2f, 1.8f}}, 0.4f, 0.13f},
                                  {{leftRoot, {6.1f, 133.6f, -4.3f}, {6.4f, 131.0f, -4.7f}, {6.6f, 126.4f, -6.8f}}, 0.52f, 0.14f}, {{{6.3f, 131.8f, -4.6f}, {8.6f, 128.8f, -4.2f}, {10.8f, 125.4f, -2.8f}}, 0.34f, 0.12f}, {{{6.1f, 133.6f, -4.3f}, {7.6f, 132.6f, -2.2f}, {8.6f, 130.2f, 3.2f}}, 0.32f, 0.12f}}, Laid::Free);
  AddTree(list, "a. pulmonalis_CLONED", {{{{1.5f, 136.3f, -0.5f}, {-1.4f, 135.4f, -0.9f}, {-3.9f, 135.1f, -1.2f}, rightRoot}, 0.85f, 0.6f}, {{{-3.2f, 135.1f, -1.1f}, {-4.9f, 137.5f, -1.95f}, {-5.7f, 142.2f, -2.9f}}, 0.42f, 0.14f}, {{{-4.0f, 135.0f, -1.3f}, {-6.2f, 135.9f, -0.6f}, {-8.4f, 136.0f, 1.6f}}, 0.38f, 0.13f},
                                         {{rightRoot, {-6.5f, 133.0f, -2.9f}, {-6.5f, 130.6f, -3.9f}, {-6.5f, 127.8f, -6.9f}}, 0.52f, 0.14f}, {{{-6.5f, 131.2f, -3.7f}, {-8.2f, 130.3f, -3.8f}, {-9.9f, 130.1f, -3.8f}}, 0.34f, 0.12f}, {{{-6.3f, 133.4f, -2.6f}, {-7.35f, 131.8f, -0.55f}, {-8.4f, 129.4f, 3.0f}}, 0.32f, 0.12f}}, Laid::Free);
  for (const bool isRight : {false, true}) list.Add(isRight ? "venae pulmonales_CLONED" : "venae pulmonales", 600, [=] { return PulmonaryVeins(isRight); }).Detail(0.05f).Finer([=] { return PulmonaryVeinMouths(isRight).Grown(0.15f); }, 0.78f).Painted(PulmonaryVeinPaint).Sharp(16);

  list.Add("v. cava superior", 180, [] { return Great({{{-2.67f, 140.85f, 0.92f}, 0.95f}, {{-3.0f, 137.0f, 0.7f}, 1.05f}, {{-2.92f, 133.45f, 0.3f}, 1.1f}}); }).Detail(CutDetail);
  list.Add("v. cava inferior", 520, [] {
    const Field mouth = Great({{{-1.6f, 104.5f, 0.7f}, 0.05f}, {{-1.95f, 110.5f, 0.36f}, 0.05f}, {{-2.4f, 122.0f, -1.4f}, 0.05f}, {{-2.45f, 128.5f, -0.6f}, 0.05f}, {{-2.35f, 122.0f, -1.4f}, 0.05f}, {{-2.0f, 116.5f, -0.8f}, 0.05f}, {{-1.5f, 114.2f, -0.35f}, 0.44f}, {{-1.05f, 114.11f, 0.12f}, 0.42f}, {{-0.72f, 114.06f, 0.52f}, 0.36f}, {{-0.4f, 114.02f, 0.82f}, 0.33f}});
    return CavaDown(true).Keep(HalfSpace({0, 129.9f, 0}, {0, 1, 0}), CutEdge).Join(mouth, 0.45f);
  }).Detail(CutDetail).Finer([] { return Ball({-1.1f, 114.06f, 0.4f}, 1.4f); }, 0.35f).Painted(Open("vein", [] { static const Field uncut = CavaDown(false); return uncut; }));
  AddTree(list, "truncus brachiocephalicus", {{{{-0.3f, 139.2f, 0.9f}, {-1.5f, 141.2f, 0.5f}, {-2.7f, 142.8f, 0.5f}}, 0.65f, 0.58f}}, Laid::Free);
  AddTree(list, "v. brachiocephalica", {{{{4.4f, 142.4f, 1.9f}, {2.7f, 141.4f, 1.15f}, {1.7f, 141.2f, 1.12f}, {0.9f, 141.05f, 1.25f}, {-0.7f, 140.5f, 1.87f}, {-1.7f, 140.35f, 1.87f}, {-2.6f, 140.42f, 1.12f}}, 0.56f, 0.6f}}, Laid::Free);
  AddTree(list, "v. brachiocephalica_CLONED", {{{{-4.4f, 142.4f, 1.9f}, {-3.5f, 141.7f, 1.5f}, {-2.7f, 140.5f, 0.9f}}, 0.58f, 0.68f}}, Laid::Free);
}

// In the thoracic aorta at that height, where it is left towards a place.
Vec InAorta(float y, Vec towards) {
  constexpr float Deep = 0.5f;
  static const std::vector<Vec> middle = {{2.9f, 138.2f, -3.4f}, {2.7f, 135.8f, -4.6f}, {2.2f, 131.0f, -4.7f}, {1.4f, 125.8f, -4.0f}, {0.5f, 120.1f, -2.1f}};
  size_t i = 1;
  while (i + 1 < middle.size() && middle[i].y > y) ++i;
  const Vec at = glm::mix(middle[i - 1], middle[i], (y - middle[i - 1].y) / (middle[i].y - middle[i - 1].y));
  return at + glm::normalize((towards - at) * Vec(1, 0, 1)) * Deep;
}

// The ways below the ribs, each with its beginning; rib 1 is the first. Those above the rib `fromSpine` come from elsewhere than the spine.
// On the right they are mirrored.
std::vector<Run> AlongRibs(float lower, bool isRight, int fromSpine, const std::function<std::vector<Vec>(int rib)>& beginning) {
  std::vector<std::vector<Vec>> ways = UnderRibs(lower);
  for (int rib = 1; rib <= int(ways.size()); ++rib) {
    std::vector<Vec>& way = ways[size_t(rib - 1)];
    const std::vector<Vec> first = beginning(rib);
    if (rib < fromSpine) way.erase(way.begin());
    if (isRight) way = Mirrored(way);
    way.insert(way.begin(), first.begin(), first.end());
  }
  std::vector<Run> runs = Runs(ways, 0.11f, 0.055f);
  runs[0].last = runs[1].last = 0.07f;
  return runs;
}

Vec OverLung(Vec p) { return Onto(LungTop(), p, 0.14f); }

// The upper two come from the subclavian artery over the top of the lung, the others from the aorta, the right ones across the spine.
std::vector<Run> IntercostalArteries(bool isRight) {
  const auto sided = [=](std::vector<Vec> way) { return isRight ? Mirrored(way) : way; };
  const Vec fork{2.75f, 143.75f, -4.35f};
  std::vector<Run> runs = AlongRibs(0.13f, isRight, 3, [&](int rib) -> std::vector<Vec> {
    if (rib == 1) return sided({fork});
    if (rib == 2) return sided({{4.6f, 144.3f, -0.45f}, OverLung({4.45f, 145.5f, -1.4f}), OverLung({4.3f, 145.9f, -2.1f}), OverLung({3.85f, 145.3f, -2.9f}), {3.15f, 144.5f, -3.8f}, fork, {2.9f, 142.2f, -4.95f}});
    const VertebraSpot& v = Vertebra(rib + 7);
    const float height = std::min(v.centre.y - 0.4f, 137.8f - 0.4f * float(rib));
    const auto outOfAorta = [&](std::vector<Vec> way) { return way.insert(way.begin(), InAorta(height, way.front())), way; };
    // On the left between the bone and the vein there, which lies behind the aorta.
    if (!isRight && rib > 4 && rib < 9) return outOfAorta({v.At({v.width * 0.5f + 0.15f, -0.3f, 0.5f})});
    if (!isRight) return {InAorta(height, v.At({v.width * 0.5f + 0.35f, 0, 0}))};
    return outOfAorta({v.At({0.5f, -0.1f, v.depth * 0.5f + 0.32f}), v.At({-0.6f, -0.1f, v.depth * 0.5f + 0.32f})});  // over the ligament
  });
  std::swap(runs[0], runs[1]);
  return runs;
}

// The first arches over the top of the lung to the brachiocephalic vein. The next three have a common stem: on the left it goes on from the
// fourth, rises beside the spine and crosses the arch of the aorta to the same vein, on the right it descends from the second to the azygos
// vein, where the others end as well; on the left in the hemiazygos vein.
std::vector<Run> IntercostalVeins(bool isRight) {
  const std::vector<Vec> stem = isRight ? std::vector<Vec>{{-1.5f, 138.55f, -3.5f}, {-2.2f, 139.4f, -4.6f}, {-2.55f, 140.6f, -4.95f}, {-2.75f, 141.6f, -4.75f}}
                                        : std::vector<Vec>{{3.5f, 141.5f, 1.2f}, {3.75f, 141.1f, 0.5f}, {3.62f, 140.75f, -1.2f}, {2.9f, 140.6f, -2.8f}, {2.55f, 140.6f, -4.2f}, {2.6f, 139.9f, -5.0f}, {2.75f, 139.1f, -5.8f}};
  const int stemRib = isRight ? 2 : 4;
  // Before the artery of the arm and over it to the top of the lung.
  const std::vector<Vec> overTop{{4.13f, 142.7f, 1.43f}, {4.0f, 143.3f, 0.9f}, {4.1f, 144.3f, 0.45f}, {4.1f, 144.95f, -0.25f}, OverLung({3.75f, 145.8f, -1.3f}), OverLung({3.5f, 145.9f, -2.0f}), OverLung({3.1f, 145.0f, -2.7f}), {2.75f, 144.4f, -3.5f}, {2.95f, 143.7f, -4.2f}};
  std::vector<Run> runs = AlongRibs(-0.12f, isRight, isRight ? 5 : 8, [&](int rib) -> std::vector<Vec> {
    const VertebraSpot& v = Vertebra(rib + 7);
    if (rib == 1) return isRight ? Mirrored(overTop) : overTop;
    if (rib == stemRib) return stem;
    if (rib < 5) return {isRight ? stem[size_t(5 - rib)] : stem[size_t(rib + 2)]};
    if (isRight) return {v.At({-1.35f, -0.05f, v.depth * 0.5f + 0.22f})};
    if (rib < 8) return {v.At({2.15f, 0.1f, 0.25f}), v.At({1.95f, 0, -0.35f})};
    return {rib == 8 ? v.At({1.87f, -0.1f, 0.55f}) : v.At({2.1f, 0, v.depth * 0.5f - 0.8f})};
  });
  std::swap(runs[0], runs[size_t(stemRib - 1)]);
  return runs;
}

void AddWall(ShapeList& list) {
  const TreeStyle inWall{.past = {{"m. iliocostalis", Inwards}, {"m. obliquus internus abdominis", Inwards}}};
  AddTree(list, "aa. intercostales posteriores", 1300, [] { return IntercostalArteries(false); }, inWall);
  AddTree(list, "aa. intercostales posteriores_CLONED", 1300, [] { return IntercostalArteries(true); }, inWall);
  TreeStyle intoAzygos = inWall;
  constexpr size_t Triangles = 1050;
  intoAzygos.with = intoAzygos.into = {"v. azygos", "v. hemiazygos"};
  AddTree(list, "vv. intercostales posteriores", IntercostalVeins(false), intoAzygos).triangles = Triangles;
  AddTree(list, "vv. intercostales posteriores_CLONED", IntercostalVeins(true), intoAzygos).triangles = Triangles;
  // On the back of the straight muscle, within its sheath.
  const auto behindMuscle = [](std::vector<Vec> way) {
    for (Vec& p : way) p = Onto(BodyForm(), p, -BehindRectus - 0.1f);
    return way;
  };
  // From below the costal cartilages on it lies there, too, down to the end of the artery that comes up from the groin.
  const Vec belowRibs{3.3f, 124.8f, 7.9f}, meeting{4.1f, 114.0f, 8};
  const auto toBelly = [=](const std::vector<Vec>& chest, bool isRight) {
    return [=] {
      std::vector<Vec> belly = behindMuscle({belowRibs, {4.0f, 119.0f, 8}, meeting});
      belly.front() = belowRibs;
      return std::vector<Run>{{chest, 0.15f, 0.1f}, {isRight ? Mirrored(belly) : belly, 0.1f, 0.07f, Laid::Free}};
    };
  };
  const TreeStyle onMuscle{.past = {{"m. rectus abdominis", Inwards}}};
  AddTree(list, "a. thoracica interna", 300, toBelly({{3.65f, 143.5f, -0.1f}, {3.3f, 141.7f, 0.4f}, {3.15f, 140.7f, 1.35f}, {3.0f, 140.2f, 2.6f}, {2.9f, 139.3f, 3.6f}, {2.8f, 137.0f, 4.5f}, {2.95f, 132.4f, 6.2f}, {3.05f, 128.0f, 7.22f}, belowRibs}, false), onMuscle);
  // On the right beside the caval vein.
  AddTree(list, "a. thoracica interna_CLONED", 300, toBelly({{-3.75f, 143.6f, -0.1f}, {-3.72f, 142.8f, 0.25f}, {-3.85f, 142.0f, 0.5f}, {-3.85f, 141.0f, 1.2f}, {-3.5f, 140.0f, 2.3f}, {-2.95f, 138.7f, 3.8f}, {-2.8f, 137.0f, 4.5f}, {-3.0f, 132.4f, 6.2f}, {-3.08f, 128.0f, 7.22f}, {-3.3f, 124.8f, 7.9f}}, true), onMuscle);
  // Over the arcuate line into the sheath of the straight muscle, and up to the end of the artery that comes down from the chest.
  AddTree(list, "a. epigastrica inferior", 210, [=] {
    const Vec arcuate = Onto(BodyForm(), {4.45f, 102.4f, 8}, -2.45f);
    std::vector<Vec> stem = behindMuscle({{4.3f, 105.0f, 8}, {4.5f, 109.5f, 8}, meeting});
    stem.insert(stem.begin(), arcuate);
    return std::vector<Run>{{{{5.4f, 94.7f, 5.45f}, {5.35f, 95.8f, 5.7f}, {5.2f, 97.4f, 5.55f}, Onto(BodyForm(), {4.7f, 99.4f, 8}, -2.55f), arcuate}, 0.12f, 0.11f},
                 {stem, 0.11f, 0.07f}, {behindMuscle({{4.4f, 104.0f, 8}, {5.3f, 105.5f, 8}, {6.1f, 106.2f, 8}}), 0.07f, 0.04f}, {behindMuscle({{4.5f, 109.5f, 8}, {3.2f, 111.0f, 8}, {2.2f, 111.6f, 8}}), 0.07f, 0.04f}, {behindMuscle({{4.3f, 112.0f, 8}, {5.6f, 113.2f, 8}, {6.8f, 113.5f, 8}}), 0.07f, 0.04f}};
  }, {.laid = Laid::Free, .past = {{"m. rectus abdominis", Inwards}}});

  // Out of the back of the inferior caval vein, and beside the aorta between the crura of the diaphragm.
  std::vector<Vec> azygos = AlongSpine(19, 11, -1.35f, 0.22f);
  azygos.insert(azygos.begin(), {{-1.75f, 116.5f, -1.1f}, {-1.15f, 116.9f, -1.6f}, {-0.85f, 117.6f, -2.05f}, {-0.95f, 118.9f, -2.5f}});
  azygos.insert(azygos.end(), {{-1.6f, 138.6f, -3.4f}, {-2.7f, 138.4f, -1.2f}, {-2.9f, 137.9f, 0.2f}});
  AddTree(list, "v. azygos", {{azygos, 0.24f, 0.42f}}, Laid::Free);
  // From the left renal vein, between the psoas and the crus of the diaphragm, and through that one.
  std::vector<Vec> hemiazygos = {{2.85f, 114.85f, -0.95f}, {2.6f, 115.4f, -1.75f}, {2.5f, 116.4f, -2.5f}, {2.4f, 117.6f, -3.1f}}, chest = AlongSpine(19, 15, 2.1f, -0.74f);
  hemiazygos.insert(hemiazygos.end(), chest.begin(), chest.end());
  hemiazygos.insert(hemiazygos.end(), {Vertebra(15).At({2.0f, -0.45f, 0.45f}), Vertebra(15).At({1.65f, 0.35f, 0.8f}), Vertebra(15).At({0.8f, 0.55f, 1.4f}), Vertebra(15).At({-1.1f, 0.7f, 1.65f})});
  std::vector<Vec> accessory = {Vertebra(12).At({2.15f, 0.3f, 0.25f}), Vertebra(13).At({2.15f, 0.1f, 0.25f}), Vertebra(14).At({2.15f, 0.1f, 0.25f}), Vertebra(15).At({1.65f, 0.35f, 0.8f})};
  AddTree(list, "v. hemiazygos", {{hemiazygos, 0.2f, 0.28f}, {accessory, 0.14f, 0.2f}}, Laid::Free);
}

// Beside the tube, where the arteries of womb and ovary run into each other.
constexpr Vec TubalArcade{3.5f, 95.75f, -0.3f};

void AddBelly(ShapeList& list) {
  const auto free = [&](const char* id, const std::vector<Run>& runs) -> Shape& { return AddTree(list, id, runs, Laid::Free); };
  // A short stem, from whose upper side the artery of the stomach leaves, before it divides.
  const auto soft = [](const std::vector<Vec>& way) { return Stretch(way, 0, way.size() - 1); };
  const Vec fork{0.4f, 118.35f, 0.5f}, upper{0.43f, 118.6f, 0.0f};
  const Vec inAorta{0.45f, 118.8f, -0.75f};
  AddTree(list, "truncus coeliacus", {{{inAorta, upper, fork}, 0.37f, 0.33f}}, {.laid = Laid::Free, .ends = TubeEnds::Cut}).Painted(Open("artery", [=] { return Capsule(inAorta + 2.f * (inAorta - upper), upper, 0.37f); }, 0.1f));
  // In an arch beside the cardia and down along the lesser curvature. A twig goes on up to the oesophagus, others to both walls of the stomach.
  AddTree(list, "a. gastrica sinistra", 330, [=] {
    const auto onStomach = [](std::vector<Vec> way, float above) {
      for (Vec& p : way) p = Onto(FieldOf("gaster"), p, above);
      return way;
    };
    const std::vector<Vec> up{upper, {0.7f, 119.3f, -0.15f}, {1.0f, 120.15f, -0.5f}, {1.4f, 120.9f, -0.72f}};
    std::vector<Vec> down = onStomach(soft({{2.35f, 120.9f, -0.35f}, {2.8f, 120.1f, 0.25f}, {3.1f, 119.1f, 1.1f}, {3.0f, 117.6f, 2.0f}, {2.4f, 116.2f, 2.9f}, {1.2f, 115.6f, 3.5f}, {-0.2f, 116.4f, 3.4f}}), 0.17f);
    const std::vector<Vec> arch = soft(Way({up, {{1.85f, 121.2f, -0.65f}}, {down[0]}}));
    const Vec top = up.back();
    std::vector<Run> runs{{Way({arch, {down.begin() + 1, down.end()}}), 0.19f, 0.07f}};
    runs.push_back({Way({{top}, onStomach({{1.7f, 121.7f, -0.75f}, {1.9f, 122.5f, -0.6f}}, 0.04f)}), 0.08f, 0.03f});
    return runs;
  }, {.laid = Laid::Free});
  // Up in front of the portal vein to the porta, where it divides for both halves of the liver. Behind the duodenum one goes down, to the
  // pancreas and to the greater curvature, and the right branch sends one to the neck of the gallbladder.
  const Vec toDuodenum{-1.55f, 117.85f, 1.2f}, atPorta{-1.85f, 118.85f, 1.15f}, inRight{-3.75f, 119.95f, 1.3f}, inLeft{-0.95f, 120.1f, 1.75f};
  AddTree(list, "a. hepatica communis", {{soft({fork, {-0.3f, 117.95f, 0.95f}, {-0.95f, 117.75f, 1.15f}, toDuodenum, {-1.85f, 118.25f, 1.15f}, atPorta}), 0.26f, 0.2f},
                                         {soft({toDuodenum, {-1.9f, 117.35f, 1.15f}, {-2.05f, 116.6f, 1.08f}, {-2.1f, 115.7f, 1.2f}, {-1.95f, 115.3f, 1.5f}, {-1.75f, 115.1f, 1.75f}}), 0.16f, 0.08f}, {soft({{-2.06f, 116.1f, 1.12f}, {-2.35f, 115.5f, 1.3f}, {-2.75f, 115.2f, 1.65f}}), 0.1f, 0.06f},
                                         {soft({atPorta, {-2.25f, 119.75f, 1.35f}, {-3.0f, 119.95f, 1.35f}, inRight, {-4.5f, 120.35f, 1.15f}, {-4.95f, 121.0f, 1.0f}, {-5.0f, 121.8f, 0.9f}}), 0.17f, 0.08f}, {soft({inRight, {-4.6f, 119.95f, 1.6f}, {-5.5f, 120.15f, 1.9f}, {-6.2f, 120.75f, 2.0f}}), 0.13f, 0.07f}, {soft({{-3.15f, 119.8f, 1.3f}, {-3.65f, 119.45f, 1.25f}, {-4.0f, 118.85f, 1.12f}, {-4.8f, 118.5f, 1.05f}}), 0.08f, 0.05f},
                                         {soft({atPorta, {-1.4f, 119.55f, 1.4f}, inLeft, {-0.4f, 120.7f, 2.05f}, {-0.2f, 121.4f, 2.3f}, {-0.35f, 122.1f, 2.4f}}), 0.16f, 0.08f}, {soft({inLeft, {-0.2f, 120.25f, 2.25f}, {0.5f, 120.6f, 2.6f}, {0.95f, 121.2f, 2.8f}}), 0.12f, 0.07f}}, {.laid = Laid::Free, .ends = TubeEnds::Cut}).triangles += 30;
  // In soft loops along the upper border of the pancreas.
  const Vec atHilum{7.1f, 118.7f, -2.4f};
  AddTree(list, "a. splenica", {{soft({fork, {0.95f, 117.75f, 0.95f}, {1.7f, 117.35f, 1.25f}, {2.5f, 117.6f, 1.05f}, {3.15f, 117.95f, 0.5f}, {3.85f, 117.75f, 0.0f}, {4.55f, 117.75f, -0.4f}, {5.2f, 118.2f, -0.85f}, {5.9f, 118.45f, -1.45f}, {6.5f, 118.4f, -1.95f}, atHilum}), 0.27f, 0.2f}, {soft({atHilum, {7.8f, 119.2f, -2.9f}, {8.2f, 120.1f, -3.4f}, {8.5f, 121.0f, -4.0f}}), 0.15f, 0.1f}, {soft({atHilum, {7.7f, 118.85f, -2.6f}, {8.4f, 119.3f, -3.1f}}), 0.15f, 0.1f}, {soft({atHilum, {7.8f, 118.55f, -2.4f}, {8.8f, 118.75f, -2.05f}}), 0.14f, 0.1f}}, {.laid = Laid::Free, .past = {{"ren", {0, 0, 1}}}}).triangles += 70;
  // Behind the pancreas, before the duodenum, and in the root of the mesentery, which lies on the back wall behind the transverse colon
  // and the loops.
  // On the muscles lies the ureter, over it run the vessels of testis or ovary, and over those the ones of the bowel.
  constexpr float OverUreter = 0.45f, OverGonadal = 0.8f;
  const std::vector<std::string> backWall = {"m. psoas major", "pars abdominalis aortae", "v. cava inferior", "a. iliaca communis", "a. iliaca communis_CLONED"};
  const auto mesenteric = [&](const char* id, const std::vector<Run>& runs) { AddTree(list, id, runs, {.laid = Laid::OnBed, .bed = {backWall, OverGonadal}}); };
  // To the small bowel: each branch bends down to the next one, so that they join in arcades. The veins run below them and end sooner.
  const std::vector<std::vector<Vec>> toLoops = {{{-0.4f, 109.4f, 3.3f}, {1.1f, 108.4f, 2.7f}, {2.9f, 107.9f, 2.2f}, {4.4f, 107.0f, 1.8f}, {4.5f, 106.1f, 1.7f}, {3.5f, 105.4f, 1.9f}},
                                                 {{-0.6f, 108.7f, 3.1f}, {0.8f, 107.3f, 2.6f}, {2.5f, 106.3f, 2.2f}, {3.7f, 104.9f, 1.9f}, {3.65f, 103.75f, 1.9f}, {2.8f, 103.2f, 1.9f}},
                                                 {{-0.95f, 107.9f, 2.8f}, {0.3f, 106.1f, 2.5f}, {1.6f, 104.6f, 2.2f}, {2.8f, 103.2f, 1.9f}, {2.5f, 102.2f, 1.8f}, {1.1f, 101.95f, 1.9f}},
                                                 {{-1.6f, 106.8f, 2.6f}, {-0.7f, 104.9f, 2.4f}, {0.3f, 103.2f, 2.1f}, {1.3f, 101.7f, 1.8f}, {0.8f, 100.8f, 1.7f}, {-0.75f, 100.9f, 1.7f}},
                                                 {{-2.8f, 105.2f, 2.5f}, {-2.3f, 103.4f, 2.1f}, {-1.5f, 101.8f, 1.8f}, {-0.5f, 100.6f, 1.6f}}};
  // From there straight to the wall of the bowel.
  const std::vector<std::vector<Vec>> straight = {{{3.1f, 107.8f, 2.1f}, {4.2f, 107.95f, 1.9f}, {5.1f, 107.9f, 1.7f}}, {{4.45f, 106.9f, 1.8f}, {5.2f, 106.6f, 1.6f}, {5.8f, 106.1f, 1.5f}}, {{4.2f, 105.8f, 1.8f}, {4.9f, 105.2f, 1.7f}, {5.4f, 104.6f, 1.6f}},
                                                  {{3.7f, 104.5f, 1.9f}, {4.4f, 104.0f, 1.8f}, {4.9f, 103.4f, 1.7f}}, {{2.75f, 102.8f, 1.9f}, {3.4f, 102.2f, 1.8f}, {3.8f, 101.5f, 1.7f}}, {{1.2f, 101.3f, 1.8f}, {1.6f, 100.6f, 1.7f}, {1.8f, 99.9f, 1.6f}}};
  const auto fan = [=](const std::vector<Vec>& stem, Vec beside, float r) {
    const bool isVein = beside.x != 0;
    const Vec end = stem.back();
    std::vector<Run> runs{{stem, r, r * 0.8f, Laid::Free}, {{end, Vec(-2.2f, 105.8f, 2.4f) + beside, Vec(-4.4f, 103.6f, 2.2f) + beside, Vec(-6.0f, 102.9f, 2.2f) + beside, Vec(-7.25f, 102.9f, 2.1f) + 0.2f * beside}, r * 0.8f, r * 0.3f}};
    for (size_t i = 0; i < toLoops.size(); i += isVein ? 2 : 1) {
      std::vector<Vec> branch = toLoops[i];
      if (isVein) branch = Beside({branch.begin(), branch.begin() + 4}, {-0.3f, -0.4f, 0});
      if (isVein && i == 0) branch.insert(branch.begin(), end);  // the stem lies farther from the loops than the artery's
      runs.push_back({branch, r * 0.42f, r * 0.22f});
    }
    std::vector<Vec> toColon = Beside({end, {-4.0f, 107.9f, 1.6f}, {-6.0f, 107.8f, 0.4f}, {-7.15f, 107.9f, -0.7f}}, {0, -0.5f * beside.x, 0});
    toColon.front() = end;
    runs.push_back({toColon, r * 0.45f, r * 0.25f});
    if (isVein) return runs;
    runs.push_back({{{-5.6f, 107.85f, 0.7f}, {-6.4f, 106.9f, 0.4f}, {-6.7f, 105.5f, 0.7f}, {-6.5f, 104.0f, 1.6f}, {-5.8f, 102.95f, 2.2f}}, 0.08f, 0.08f});
    for (const std::vector<Vec>& way : straight) runs.push_back({way, 0.055f, 0.03f});
    return runs;
  };
  const Vec meeting{-0.8f, 115.3f, 1.1f};
  mesenteric("a. mesenterica superior", fan({{0.45f, 117.7f, -0.75f}, {0.45f, 117.2f, 0.15f}, {0.45f, 115.2f, 0.75f}, {0.4f, 114.1f, 1.75f}, {0.3f, 113.1f, 2.4f}, {0.1f, 112.0f, 3.0f}, {-0.1f, 110.6f, 3.4f}, {-0.5f, 109.0f, 3.2f}}, Vec(0), 0.34f));
  mesenteric("v. mesenterica superior", fan({meeting, {-0.85f, 113.8f, 2.0f}, {-0.75f, 112.2f, 3.0f}, {-1.0f, 110.7f, 3.45f}, {-1.4f, 109.1f, 3.2f}}, {-0.68f, 0.1f, 0.05f}, 0.4f));

  // Both end in the rectum's and the left half of the colon; the vein leaves the artery and ascends beside it.
  AddTree(list, "a. mesenterica inferior", {{{{0.7f, 110.2f, 1.3f}, {1.7f, 107.6f, 1.5f}, {2.3f, 105.6f, 2.05f}, {2.45f, 104.2f, 2.25f}, {2.3f, 103.0f, 2.0f}, {1.9f, 102.0f, 1.3f}}, 0.2f, 0.16f, Laid::Free}, {{{1.9f, 102.0f, 1.3f}, {1.6f, 100.5f, -1.2f}, {1.5f, 99.6f, -2.8f}, {1.2f, 98.8f, -3.9f}, {1.0f, 97.6f, -5.3f}, {1.0f, 95.4f, -6.9f}, {1.0f, 93.0f, -7.4f}, {1.0f, 91.4f, -6.65f}, {1.0f, 90.2f, -5.9f}, {1.0f, 89.2f, -5.55f}, {0.95f, 88.4f, -5.4f}}, 0.16f, 0.08f, Laid::Free},
                                            {{{1.75f, 106.9f, 1.4f}, {4.4f, 106.6f, 0.9f}, {7.0f, 107.1f, -0.8f}, {8.0f, 107.3f, -1.6f}}, 0.13f, 0.07f}, {{{2.4f, 104.9f, 2.15f}, {4.6f, 103.4f, 1.6f}, {6.6f, 102.6f, 1.2f}, {7.3f, 102.6f, 1.0f}}, 0.12f, 0.08f}, {{{2.4f, 103.5f, 2.15f}, {3.0f, 102.1f, 1.8f}, {4.1f, 101.2f, 1.6f}, {5.1f, 101.6f, 1.5f}, {5.7f, 102.95f, 1.4f}}, 0.1f, 0.07f},
                                            {{{6.3f, 106.9f, -0.3f}, {7.0f, 105.9f, -0.4f}, {7.0f, 104.3f, 0.3f}, {6.5f, 102.65f, 1.2f}}, 0.07f, 0.07f}}, {.laid = Laid::OnBed, .bed = {backWall, OverGonadal}});
  AddTree(list, "v. mesenterica inferior", {{{{2.5f, 115.8f, 0.7f}, {4.6f, 114.3f, -0.5f}, {5.0f, 112.2f, -0.6f}, {4.4f, 109.8f, 0.1f}, {3.8f, 107.7f, 0.9f}, {3.4f, 105.4f, 1.4f}, {2.8f, 102.2f, 1.45f}}, 0.22f, 0.15f}, {{{2.8f, 102.2f, 1.45f}, {2.3f, 101.0f, 0.2f}, {2.0f, 100.2f, -1.6f}, {1.5f, 98.9f, -4.2f}}, 0.15f, 0.12f, Laid::Free}, {{{3.8f, 107.7f, 0.9f}, {5.4f, 108.5f, 0.5f}, {7.1f, 109.4f, -1.2f}, {8.2f, 109.7f, -1.7f}}, 0.12f, 0.07f}}, {.laid = Laid::OnBed, .bed = {backWall, OverGonadal}});
  AddTree(list, "v. splenica", {{{{8.4f, 118.8f, -3.0f}, {6.6f, 118.0f, -1.8f}, {4.8f, 116.8f, -1.5f}, {3.4f, 116.2f, -0.4f}, {2.2f, 115.9f, 0.6f}, {1.3f, 115.7f, 1.0f}, {0.5f, 115.5f, 1.3f}, {-0.3f, 115.4f, 1.25f}, meeting}, 0.23f, 0.29f}}, {.laid = Laid::Free, .past = {{"ren", {0, 0, 1}}}});
  AddTree(list, "v. portae hepatis", {{{meeting, {-1.3f, 116.4f, 0.3f}, {-1.9f, 118.4f, 0.4f}}, 0.52f, 0.5f}, {{{-1.9f, 118.4f, 0.4f}, {-3.2f, 119.7f, 0.4f}, {-5.4f, 120.3f, 0.2f}, {-7.0f, 121.1f, 0.5f}, {-7.9f, 122.4f, 0.9f}}, 0.45f, 0.15f}, {{{-1.9f, 118.4f, 0.4f}, {-0.6f, 120.2f, 1.0f}, {0.7f, 120.9f, 1.6f}, {1.6f, 121.9f, 2.2f}}, 0.43f, 0.15f},
                             {soft({{-4.6f, 120.1f, 0.3f}, {-6.3f, 119.8f, -0.8f}, {-7.7f, 118.9f, -1.6f}, {-8.4f, 117.6f, -2.0f}}), 0.22f, 0.15f}, {soft({{-3.6f, 119.85f, 0.4f}, {-4.9f, 119.5f, 1.7f}, {-5.6f, 119.0f, 2.5f}, {-5.9f, 118.4f, 3.1f}}), 0.2f, 0.15f}, {soft({{-0.2f, 120.6f, 1.2f}, {-0.2f, 120.6f, 2.6f}, {-0.6f, 119.9f, 4.0f}}), 0.17f, 0.14f}}, {.laid = Laid::Free, .ends = TubeEnds::Cut}).Painted(Open("portal_vein", [] { static const Field uncut = BeyondCut("v. portae hepatis"); return uncut; }, 0.1f, 0.25f)).triangles += 300;
  free("vv. hepaticae", {{{{-9.4f, 119.4f, -2.6f}, {-8.2f, 121.1f, -2.9f}, {-6.2f, 122.7f, -2.6f}, {-3.4f, 124.3f, -1.4f}}, 0.08f, 0.42f}, {{{-5.6f, 118.6f, 3.8f}, {-5.5f, 120.3f, 3.1f}, {-4.5f, 122.4f, 1.8f}, {-2.8f, 124.5f, -0.4f}}, 0.08f, 0.42f}, {{{3.4f, 122.6f, 3.0f}, {2.0f, 122.5f, 2.5f}, {0.2f, 123.1f, 1.5f}, {-1.7f, 124.2f, -0.2f}}, 0.08f, 0.38f}, {{{-8.6f, 123.2f, 1.0f}, {-8.0f, 123.0f, -0.6f}, {-6.2f, 122.7f, -2.4f}}, 0.07f, 0.2f}});

  // Behind the kidney's vein its artery, and the pelvis behind both; the right kidney lies lower.
  const Vec hilum{4.4f, 115.9f, -2.1f}, rightHilum{-4.4f, 115.0f, -2.0f};
  free("a. renalis", {{soft({{1.1f, 116.35f, -1.05f}, {2.1f, 116.35f, -1.35f}, {3.4f, 116.05f, -1.7f}, hilum}), 0.31f, 0.23f}, {soft({hilum, {5.1f, 116.3f, -2.6f}, {5.7f, 117.2f, -3.1f}}), 0.18f, 0.12f}, {soft({hilum, {5.2f, 115.5f, -2.4f}, {6.0f, 114.6f, -2.8f}}), 0.18f, 0.12f}, {soft({{2.1f, 116.35f, -1.35f}, {2.75f, 116.75f, -1.85f}, {3.15f, 117.5f, -2.35f}, {3.3f, 118.2f, -2.65f}, {3.4f, 118.8f, -2.8f}}), 0.09f, 0.055f}}).triangles += 40;
  free("a. renalis_CLONED", {{soft({{-0.2f, 116.35f, -1.3f}, {-1.1f, 116.2f, -1.6f}, {-2.2f, 115.9f, -1.65f}, {-3.4f, 115.5f, -1.75f}, rightHilum}), 0.3f, 0.23f}, {soft({rightHilum, {-5.1f, 115.2f, -2.6f}, {-5.7f, 115.9f, -3.1f}}), 0.18f, 0.12f}, {soft({rightHilum, {-5.2f, 114.3f, -2.4f}, {-6.0f, 113.3f, -2.8f}}), 0.18f, 0.12f}});
  // The left one is narrow where it passes between the aorta and the artery of the intestine.
  const Trunk left = {{{5.6f, 115.7f, -2.1f}, {4.5f, 115.5f, -1.65f}, {3.3f, 115.0f, -0.9f}, {1.8f, 114.35f, 0.3f}, {0.5f, 114.0f, 1.12f}, {-0.1f, 114.0f, 1.02f}, {-0.5f, 114.03f, 0.74f}, {-0.9f, 114.08f, 0.32f}}, {0.3f, 0.33f, 0.35f, 0.32f, 0.28f, 0.3f, 0.31f, 0.27f}};
  free("v. renalis", {left.Part(0, 7), {{{6.5f, 117.3f, -2.5f}, {6.1f, 116.5f, -2.25f}, left.way[0]}, 0.1f, 0.22f}, {{{6.7f, 114.6f, -2.4f}, {6.2f, 115.2f, -2.2f}, left.way[0]}, 0.1f, 0.2f}, {soft({{3.5f, 119.5f, -2.75f}, {3.85f, 118.3f, -2.45f}, {3.9f, 117.2f, -2.05f}, {3.7f, 116.2f, -1.55f}, {3.25f, 115.4f, -1.05f}, {2.7f, 114.75f, -0.45f}}), 0.06f, 0.14f}}).triangles += 50;
  free("v. renalis_CLONED", {{{{-5.6f, 114.4f, -2.1f}, {-4.4f, 114.3f, -1.3f}, {-2.8f, 114.8f, -0.9f}}, 0.32f, 0.42f}, {{{-6.5f, 116.0f, -2.5f}, {-6.1f, 115.2f, -2.25f}, {-5.6f, 114.4f, -2.1f}}, 0.1f, 0.22f}, {{{-6.6f, 113.5f, -1.9f}, {-6.2f, 114.0f, -1.95f}, {-5.6f, 114.4f, -2.1f}}, 0.1f, 0.2f}});

  // Down on the psoas in front of the ureter. The left vein opens into the kidney's, the right one into the caval vein.
  const std::vector<Vec> cord = {{4.7f, 103.2f, 2.4f}, {7.0f, 98.5f, 5.0f}, {6.95f, 97.4f, 5.35f}, {6.85f, 96.5f, 6.15f}, {6.2f, 95.65f, 6.45f}, {5.5f, 95.0f, 6.5f}, {3.4f, 92.95f, 6.75f}, {2.7f, 92.0f, 6.8f}, {2.35f, 91.42f, 7.46f}, {2.0f, 88.6f, 6.75f}, {1.8f, 86.4f, 6.0f}, {1.6f, 84.6f, 5.5f}, {1.6f, 83.4f, 5.2f}}, ovary = {{3.95f, 103.6f, 2.3f}, {3.7f, 102.0f, 2.0f}, {3.25f, 100.9f, 1.75f}, {2.8f, 99.9f, 1.4f}, {2.7f, 99.1f, 0.55f}, {3.0f, 98.5f, -0.35f}, {3.75f, 98.0f, -1.2f}, {4.1f, 97.3f, -1.6f}, {4.2f, 96.8f, -1.65f}};
  const std::vector<Side> underTube{{"tuba uterina", {0, -1, 0}}}, inCanal{{"m. obliquus externus abdominis", Inwards}};
  const auto gonadal = [&](const std::string& id, Vec from, Vec fromRight, std::vector<Vec> rest, Vec beside, float first, float last, std::vector<Side> past = {}, const std::vector<Vec>& plexus = {}, const std::vector<Run>& branches = {}) {
    rest = Beside(rest, beside);
    const Vec down = Vec(2.9f, 108.4f, 1.0f) + beside, half = rest.front();
    const TreeStyle onBed{.laid = Laid::Free, .past = std::move(past), .bed = {{"m. psoas major"}, OverUreter, {"pars abdominalis aortae", "v. cava inferior"}}};
    std::vector<Run> left{{{from, down, half}, first, 0.5f * (first + last), Laid::OnBed}, {rest, 0.5f * (first + last), last}};
    for (Vec strand : plexus) {
      std::vector<Vec> way = Beside({rest.end() - 6, rest.end()}, strand);
      way.front() = rest.end()[-6];
      left.push_back({way, 0.07f, 0.06f});
    }
    left.insert(left.end(), branches.begin(), branches.end());
    std::vector<Run> right = left;
    for (Run& run : right)
      for (Vec& p : run.way) p = WithRightTestis(p);
    right = Mirrored(right);
    right[0].way[0] = fromRight;
    if (fromRight.x < -1) right[0].way.insert(right[0].way.begin() + 1, {-3.35f, 111.6f, 0.4f});  // into the side of the caval vein
    AddTree(list, id, left, onBed).triangles -= 75 * plexus.size();
    AddTree(list, id + "_CLONED", right, onBed).triangles -= 75 * plexus.size();
  };
  const Vec beside{0.35f, 0, 0.1f}, artery{0.9f, 112.8f, 0.5f}, rightArtery{-0.1f, 112.8f, 0.75f}, vein{2.9f, 115.1f, -0.9f}, rightVein{-2.3f, 112.9f, 0.0f};
  gonadal("a. testicularis", artery, rightArtery, cord, Vec(0), 0.1f, 0.08f, inCanal);
  gonadal("a. ovarica", artery, rightArtery, ovary, Vec(0), 0.1f, 0.09f, underTube, {}, {{{{3.75f, 98.0f, -1.2f}, {3.7f, 96.9f, -1.0f}, TubalArcade}, 0.07f, 0.06f}});
  gonadal("v. testicularis", vein, rightVein, cord, beside, 0.14f, 0.08f, inCanal, {{-0.32f, 0, 0.2f}, {-0.32f, 0, -0.2f}});  // around the artery
  gonadal("v. ovarica", vein, rightVein, ovary, beside, 0.14f, 0.13f, underTube);
}

void AddPelvis(ShapeList& list) {
  AddTree(list, "a. iliaca communis", {{{{0.6f, 106.9f, 1.1f}, {2.0f, 104.2f, 1.3f}, {3.1f, 101.4f, 0.2f}}, 0.55f, 0.5f}}, Laid::Free);
  // The right one crosses in front of the place where the caval vein begins.
  AddTree(list, "a. iliaca communis_CLONED", {{{{0.1f, 107.0f, 1.2f}, {-0.7f, 105.6f, 1.95f}, {-1.7f, 104.2f, 1.95f}, {-2.5f, 102.8f, 1.2f}, {-3.1f, 101.4f, 0.2f}}, 0.55f, 0.5f}}, Laid::Free);
  AddTree(list, "a. iliaca interna", {{{{3.1f, 101.4f, 0.2f}, {2.75f, 100.0f, -0.5f}, {3.05f, 98.8f, -1.55f}, {3.9f, 97.5f, -2.9f}, {4.3f, 96.3f, -3.9f}}, 0.36f, 0.3f}, {{{4.0f, 97.3f, -3.1f}, {4.6f, 96.0f, -3.9f}, {4.8f, 94.4f, -3.2f}, {3.6f, 92.6f, -0.4f}}, 0.2f, 0.12f}, {{{4.8f, 94.4f, -3.0f}, {4.0f, 91.0f, -2.0f}, {2.0f, 88.9f, 0.0f}}, 0.13f, 0.08f},
                                    {{{3.3f, 98.4f, -1.95f}, {4.3f, 98.9f, -1.8f}, {5.4f, 100.2f, -2.3f}}, 0.12f, 0.06f}, {{{4.3f, 96.3f, -3.9f}, {3.9f, 94.4f, -5.7f}, {4.5f, 92.7f, -6.5f}, {5.6f, 92.0f, -6.85f}, {6.8f, 90.9f, -7.4f}, {7.6f, 89.0f, -7.6f}, {7.9f, 87.2f, -7.3f}}, 0.18f, 0.08f}}, {.past = {{"m. piriformis", {0, -1, 0}}}});
  const std::vector<Vec> outer = {{3.1f, 101.4f, 0.2f}, {3.65f, 99.0f, 1.8f}, {4.4f, 96.8f, 3.8f}, {5.05f, 95.3f, 5.05f}, {5.6f, 94.1f, 5.8f}, ArteryInGroin};
  AddTree(list, "a. iliaca externa", {{outer, 0.45f, 0.445f}}, Laid::Free);
  AddTree(list, "a. glutea superior", {{{{4.3f, 96.8f, -3.7f}, {4.85f, 96.0f, -4.6f}, {5.5f, 95.5f, -5.5f}, {6.0f, 95.4f, -6.2f}, {6.6f, 95.9f, -6.7f}, {7.5f, 96.6f, -6.7f}, {8.7f, 97.6f, -6.3f}, {10.2f, 98.3f, -5.2f}}, 0.24f, 0.09f}}, {.with = {"a. iliaca interna"}, .past = {{"m. piriformis", {0, 1, 0}}, {"m. gluteus medius", Inwards}}});
  // Over the ureter, which goes on below it to the bladder, and in many windings up beside the womb, which can grow.
  std::vector<Vec> winding{{4.8f, 94.6f, -3.2f}, {4.6f, 93.95f, -2.5f}, {4.15f, 93.45f, -1.95f}, {3.5f, 93.1f, -1.55f}, {2.9f, 92.95f, -1.42f}, {2.4f, 92.92f, -1.4f}};
  const std::vector<Vec> beside{{2.08f, 93.05f, -1.42f}, {1.86f, 93.45f, -1.38f}, {1.95f, 94.1f, -1.08f}, {2.35f, 94.9f, -0.5f}, {2.8f, 95.5f, -0.1f}, TubalArcade};
  constexpr int Places = 32;
  constexpr float Windings = 5, Wide = 0.17f;
  for (int i = 0; i < Places; ++i) {
    const float share = float(i) / (Places - 1), turn = 6.2831853f * Windings * share;
    winding.push_back(CurveAt(beside, share) + Wide * std::sin(3.14159265f * share) * Vec(std::sin(turn), -0.5f * std::sin(turn), 0.4f * std::cos(turn)));
  }
  AddTree(list, "a. uterina", {{winding, 0.15f, 0.06f}}, Laid::Free).triangles += 220;
  AddTree(list, "a. pudenda interna", {{{{4.3f, 96.0f, -4.1f}, {3.9f, 94.3f, -5.2f}, {4.7f, 92.1f, -5.8f}, {5.1f, 90.4f, -5.1f}, {4.9f, 88.8f, -4.6f}, {4.9f, 87.1f, -1.8f}, {3.4f, 86.6f, 2.0f}, {1.4f, 86.8f, 4.6f}, {0.4f, 87.0f, 6.2f}}, 0.14f, 0.08f}, {{{4.8f, 88.6f, -4.6f}, {2.8f, 86.8f, -3.6f}, {1.1f, 86.0f, -3.2f}}, 0.1f, 0.07f}});

  AddTree(list, "v. iliaca communis", {{{{2.9f, 100.8f, -1.6f}, {1.6f, 103.0f, 0.3f}, {-0.2f, 104.3f, 0.72f}, {-1.4f, 105.4f, 0.7f}}, 0.55f, 0.58f}}, Laid::Free);
  AddTree(list, "v. iliaca communis_CLONED", {{{{-2.9f, 100.8f, -1.6f}, {-2.5f, 103.0f, 0.0f}, {-1.8f, 105.4f, 0.65f}}, 0.55f, 0.6f}}, Laid::Free);
  AddTree(list, "v. iliaca interna", {{{{4.4f, 95.8f, -4.8f}, {3.9f, 97.6f, -4.0f}, {3.4f, 99.3f, -2.6f}, {2.9f, 100.8f, -1.6f}}, 0.25f, 0.42f}, {{{8.0f, 96.9f, -6.6f}, {7.0f, 95.9f, -6.4f}, {6.1f, 95.4f, -6.1f}, {5.3f, 95.6f, -5.5f}, {4.4f, 95.8f, -4.8f}}, 0.1f, 0.17f, Laid::Deep}, {{{2.95f, 90.6f, 0.95f}, {3.5f, 91.5f, 0.2f}, {3.9f, 92.4f, -1.2f}, {4.75f, 93.6f, -2.9f}, {4.5f, 94.6f, -3.9f}, {4.1f, 97.2f, -4.3f}}, 0.12f, 0.24f}}, {.laid = Laid::Free, .past = {{"m. piriformis", {0, 1, 0}}}});
  AddTree(list, "v. iliaca externa", {{{VeinInGroin, {4.75f, 93.9f, 5.2f}, {4.5f, 95.0f, 4.25f}, {4.2f, 96.2f, 3.0f}, {3.85f, 98.0f, 1.1f}, {3.7f, 99.5f, -0.4f}, {2.9f, 100.8f, -1.6f}}, 0.455f, 0.5f}}, Laid::Free);
}

const Shapes shapes([](ShapeList& list) {
  AddGreatVessels(list);
  AddWall(list);
  AddBelly(list);
  AddPelvis(list);
});

}  // namespace
}  // namespace sample
