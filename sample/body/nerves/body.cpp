// The spinal nerves, their plexuses, and the nerves of trunk, arms and legs.
#include <array>

#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/organs/Spaces.h"
#include "body/skeleton/Openings.h"
#include "body/surface/Skin.h"
#include "body/vessels/Ways.h"

namespace sample {
namespace {

using namespace mark;

// Where a nerve has left the spine.
Vec Root(int vertebra) { return SpinalNerve(vertebra).back(); }

// The sympathetic trunk beside a vertebra of the chest. The lowest lie behind the diaphragm.
Vec InChain(int vertebra) {
  const VertebraSpot& v = Vertebra(vertebra);
  return v.At({v.width * 0.5f + (vertebra < 17 ? 0.88f : vertebra == 17 ? 0.45f : 0.16f), 0, -v.depth * 0.1f});
}

// Between the inner two of the flat muscles, where the nerves run round the belly: from places given by degrees from the front and by height.
// They follow the wall's curve, and not each dent of the muscles.
std::vector<Vec> RoundBelly(const std::vector<Vec2>& places) {
  constexpr float Least = 1.2f, Most = 3, Step = 0.04f;
  constexpr int Rounds = 6;
  const Field inner = BeforeVessels("m. transversus abdominis"), outer = BeforeVessels("m. obliquus internus abdominis"), cartilages = JoinAll({FieldOf("cartilago costalis viii"), FieldOf("cartilago costalis ix"), FieldOf("cartilago costalis x")});
  std::vector<Vec> knots, way, inwards;
  for (const Vec2 place : places) knots.push_back({place, 0});
  std::vector<float> depths, least;  // they pass the cartilages on the inner side
  for (const Vec at : Stretch(knots, 0, knots.size() - 1)) {
    const float angle = glm::radians(at.x);
    const Vec out(std::sin(angle), 0, std::cos(angle));
    Vec skin = Vec(0, at.y, -1) + out * 7.f;
    for (int i = 0; i < 40; ++i) skin -= out * 0.8f * BodyForm()(skin);
    way.push_back(skin), inwards.push_back(-SkinNormal(skin));
    const auto under = [&](float deep) { return way.back() + inwards.back() * deep; };
    float deep = Least;
    while (deep < Most && inner(under(deep)) > outer(under(deep))) deep += Step;
    depths.push_back(Mix(deep < Most ? deep : 1.88f, BehindRectus, Smooth(43, 34, at.x)));
    least.push_back(0);
    for (deep = Least; deep < Most + 1; deep += Step)
      if (cartilages(under(deep)) < 0.2f) least.back() = deep;
  }
  for (int round = 0; round < Rounds; ++round) {
    const std::vector<float> before = depths;
    for (size_t i = 0; i < depths.size(); ++i) depths[i] = std::max(least[i], 0.25f * (before[i > 0 ? i - 1 : 0] + 2 * before[i] + before[std::min(i + 1, depths.size() - 1)]));
  }
  for (size_t i = 0; i < way.size(); ++i) way[i] += inwards[i] * depths[i];
  return way;
}

// A long way without corners, in even steps: its curves stay as wide as they are, or become a little narrower. What pierces a muscle there is
// a piece of it.
enum class Curves { Narrower, AsWide };
std::vector<Vec> Softened(const std::vector<Vec>& way, Curves curves = Curves::Narrower) {
  constexpr float Step = 0.8f, There = 0.5f;
  const float back = curves == Curves::AsWide ? -0.53f : 0;
  const int rounds = curves == Curves::AsWide ? 16 : 8;
  std::vector<Vec> soft{way.front()};
  float left = Step;
  for (size_t i = 0; i + 1 < way.size(); ++i) {
    const float length = glm::distance(way[i], way[i + 1]);
    for (; left < length; left += Step) soft.push_back(glm::mix(way[i], way[i + 1], left / length));
    left -= length;
  }
  soft.back() = way.back();
  for (int round = 0; round < rounds; ++round)
    for (const float share : {There, back}) {
      const std::vector<Vec> before = soft;
      for (size_t i = 1; i + 1 < soft.size(); ++i) soft[i] += share * (0.5f * (before[i - 1] + before[i + 1]) - before[i]);
    }
  return soft;
}
std::vector<Vec> Piece(const std::vector<Vec>& way, Vec from, Vec to) {
  const auto at = [&](Vec p) { return std::ranges::min_element(way, {}, [&](Vec q) { return glm::distance(p, q); }); };
  return {at(from), at(to) + 1};
}

// A lumpy knot on each side of the coeliac trunk, and a fine net between them around that and the artery below it. A nerve comes down to
// each from the chain in the chest, over the vessels below the ribs, and one goes on to the kidney.
Branches CoeliacPlexus() {
  constexpr float Step = 0.1f, Thin = 0.05f;
  const std::vector<Station> net{{{0.85f, 115.8f, 0.6f}, 0.04f}, {{0.88f, 116.5f, 0.35f}, Thin}, {{1.15f, 117.0f, -0.15f}, 0.07f}, {{1.48f, 117.55f, -0.55f}, 0.27f}, {{1.4f, 117.98f, -0.52f}, 0.2f}, {{1.44f, 118.4f, -0.5f}, 0.33f}, {{1.22f, 118.8f, -0.4f}, 0.2f}, {{0.88f, 119.08f, -0.22f}, 0.07f}, {{0.45f, 119.14f, -0.2f}, Thin},
                                 {{0.05f, 119.04f, -0.25f}, 0.07f}, {{-0.34f, 118.7f, -0.42f}, 0.26f}, {{-0.48f, 118.32f, -0.42f}, 0.3f}, {{-0.5f, 117.95f, -0.36f}, 0.19f}, {{-0.6f, 117.58f, -0.35f}, 0.26f}, {{-0.25f, 117.05f, -0.1f}, 0.07f}, {{0.04f, 116.5f, 0.35f}, Thin}, {{0.06f, 115.8f, 0.6f}, 0.04f}};
  const Vec left[]{net[3].at, net[5].at}, right[]{net[13].at, net[11].at};  // the lower and the upper lumps
  Branches all{Finer(net, Step)};
  const auto strand = [&](const std::vector<Vec>& way, float first = Thin, float last = Thin) {
    std::vector<Station> line;
    for (Vec p : way) line.push_back({p, line.empty() ? first : last});
    all.push_back(Finer(line, Step));
  };
  strand({left[1], {0.95f, 118.2f, -0.15f}, {0.45f, 118.08f, -0.08f}, {-0.1f, 117.8f, -0.1f}, right[0]});
  strand({left[0], {1.0f, 117.85f, -0.2f}, {0.45f, 118.08f, -0.08f}, {-0.05f, 118.25f, -0.15f}, right[1]});
  strand({left[0], {2.35f, 117.2f, -0.95f}, {3.2f, 116.6f, -1.3f}}, 0.07f);
  strand({right[0], {-0.85f, 117.0f, -1.1f}, {-0.9f, 116.3f, -1.9f}}, 0.07f);
  strand({left[1], {2.3f, 118.6f, -1.2f}, {2.85f, 119.1f, -2.5f}, {2.35f, 119.9f, -3.7f}, {2.2f, 121.0f, -4.7f}, {2.2f, 121.8f, -5.05f}, {2.42f, 122.6f, -5.6f}, InChain(17)}, 0.07f, 0.06f);
  strand({right[1], {-0.9f, 119.1f, -1.7f}, {-1.5f, 119.6f, -2.25f}, {-1.95f, 120.1f, -3.45f}, {-2.15f, 121.4f, -4.8f}, {-2.15f, 122.0f, -5.06f}, {-2.32f, 122.55f, -5.5f}, {-2.08f, 123.3f, -5.75f}, Mirror(InChain(17))}, 0.07f, 0.06f);
  return all;
}

// A chain of knots beside the spine, with a branch to each of the spinal nerves.
Branches SympatheticTrunk() {
  constexpr float Step = 0.15f, Thin = 0.08f, Thick = 0.16f, Half = 0.42f;
  // The uppermost knot, before the second and third vertebra of the neck, is a long spindle.
  std::vector<Station> knots{{{2.2f, 156.1f, -0.35f}, Thin}, {{2.2f, 155.5f, -0.32f}, 0.14f}, {{2.2f, 154.8f, -0.3f}, Thick}, {{2.2f, 154.1f, -0.28f}, 0.12f}};
  Branches all;
  for (int i = 3; i <= 24; ++i) {
    const VertebraSpot& v = Vertebra(i);
    const Vec at = i < 8 ? v.At({2.25f, 0, v.depth * 0.5f + 0.17f}) : i < 20 ? InChain(i) : i < 22 ? v.At({v.width * 0.5f - 0.05f, 0, v.depth * 0.3f}) : v.At({v.width * 0.5f - 0.2f, 0, v.depth * 0.4f});
    knots.push_back({at, i == 6 || i > 7 ? Thick : Thin});
    if (i == 19) knots.push_back({glm::mix(at, Vertebra(20).At({Vertebra(20).width * 0.5f, 0, Vertebra(20).depth * 0.3f}), 0.5f) + Vec(0.16f, 0, 0.1f), Thin});  // past the disc
    const Vec between = i < 8 ? glm::mix(at, Root(i), 0.5f) : v.At({v.width * 0.5f + 0.22f, -0.35f * v.height, -0.2f * v.depth});
    all.push_back(Finer({{at, 0.06f}, {between, 0.05f}, {Root(i), 0.05f}}, Step));
  }
  knots.push_back({{2.65f, 101.8f, -1.7f}, Thin}), knots.push_back({{2.45f, 100.9f, -2.4f}, Thin});
  // On the sacrum behind the rectum, between the openings there.
  for (const Vec by : {Vec(1.9f, 99.4f, -4.2f), Vec(1.45f, 97.2f, -5.9f), Vec(1.1f, 95.2f, -7.0f), Vec(0.75f, 92.9f, -7.7f)}) knots.push_back({Onto(FieldOf("os sacrum"), by, 0.1f), 0.13f});
  // Between them it is thin.
  std::vector<Station> chain = Finer(knots, Step);
  for (Station& place : chain)
    if (place.at.y < 100.5f && FieldOf("os sacrum")(place.at) < Thin) place.at = Onto(FieldOf("os sacrum"), place.at, Thin);
  for (size_t i = 0, next = 4; i < chain.size(); ++i) {
    while (next + 1 < knots.size() && chain[i].at.y < knots[next].at.y) ++next;
    if (chain[i].at.y > knots[3].at.y) continue;
    const float up = glm::distance(chain[i].at, knots[next - 1].at), down = glm::distance(chain[i].at, knots[next].at);
    chain[i].width = std::max(Mix(Thin, knots[next - 1].width, Smooth(Half, 0, up)), Mix(Thin, knots[next].width, Smooth(Half, 0, down)));
  }
  all.insert(all.begin(), chain);
  return all;
}

void AddTrunk(ShapeList& list) {
  // The lower five go on between the flat muscles of the belly to the straight one.
  AddTree(list, "nn. intercostales", 1220, [] {
    constexpr float Lower = 0.38f, Inner = 0.35f;
    std::vector<Run> runs = Runs(UnderRibs(Lower), 0.1f, 0.07f);
    for (Vec& p : runs.back().way) p += glm::normalize(Vec(p.x, 0, p.z + 1.5f)) * 0.12f;  // the last one outside of the diaphragm
    for (int rib = 1; rib <= 11; ++rib) runs[size_t(rib - 1)].way.front() = Root(rib + 7);
    for (int rib = 2; rib <= 9; ++rib) runs[size_t(rib - 1)].way.push_back(BelowRib(rib, 0.9f, Lower, -Inner));
    for (int rib = 2; rib <= 6; ++rib)
      for (int i = 0; i < (rib < 5 ? 3 : 2); ++i) runs[size_t(rib - 1)].way.push_back(BesideRib(CostalCartilagePath(rib), 0.05f + 0.3f * float(i), 0, -0.5f * RibHeight(rib) - Lower, -0.55f));
    // Step by step below each other, to the border of the straight muscle.
    const std::vector<std::vector<Vec2>> belly{{{56, 119.0f}, {46, 117.2f}, {31, 116.6f}}, {{60, 115.5f}, {48, 113.9f}, {31, 113.4f}}, {{67, 112.8f}, {58, 112.85f}, {48, 111.0f}, {31, 110.0f}},
                                               {{61, 109.2f}, {46, 107.3f}, {31, 106.7f}}, {{76, 108.0f}, {59, 105.5f}, {44, 104.1f}, {31, 103.6f}}};
    // The last two first go on below the tips of their ribs.
    const auto belowTip = [](int rib, float along) {
      const Vec at = CurveAt(RibPath(rib), along);
      return Vec2(glm::degrees(std::atan2(at.x, at.z + 1)), at.y - 1.15f);
    };
    for (int rib = 7; rib <= 11; ++rib) {
      std::vector<Vec>& way = runs[size_t(rib - 1)].way;
      std::vector<Vec2> places = belly[size_t(rib - 7)];
      if (rib > 9) places.insert(places.begin(), {belowTip(rib, rib == 10 ? 0.82f : 0.75f), belowTip(rib, 0.97f)});
      constexpr size_t Leaving = 2;  // so many places before the end of the rib it begins to turn downwards
      const std::vector<Vec> alongRib(way.end() - Leaving - 1, way.end()), onwards = RoundBelly(places), soft = Softened(Way({alongRib, onwards}));
      way.resize(way.size() - Leaving);
      // There they pierce the hind leaf of its sheath.
      const Vec sheath = onwards[onwards.size() - 3];
      const std::vector<Vec> before = Piece(soft, soft.front(), sheath);
      way.insert(way.end(), before.begin() + 1, before.end());
      runs.push_back({Piece(soft, sheath, soft.back()), 0.07f, 0.05f, {}, {"m. obliquus internus abdominis"}});
    }
    for (int rib = 1; rib <= 11; ++rib) runs.push_back({NerveRoot(rib + 7), 0.07f, 0.09f});
    // By the angle of the rib a finer one leaves it and runs along the upper border of the next rib.
    for (int rib = 3; rib <= 8; ++rib) {
      constexpr size_t AtAngle = 2;
      std::vector<Vec> way{runs[size_t(rib - 1)].way[AtAngle]};
      for (const float along : {0.34f, 0.42f, 0.5f, 0.58f, 0.65f}) way.push_back(BesideRib(RibPath(rib + 1), along, RibLean(rib + 1), 0.5f * RibHeight(rib + 1) + 0.22f, -Inner));
      runs.push_back({way, 0.055f, 0.03f});
    }
    return runs;
  }, {.laid = Laid::Free, .past = {{"m. obliquus internus abdominis", Inwards}, {"m. iliocostalis", Inwards}}});
  // Behind the kidney, in front of quadratus lumborum, then between the flat muscles.
  const TreeStyle inWall{.past = {{"ren", {0, 0, -1}}, {"m. psoas major", {0, 0, -1}}, {"m. quadratus lumborum", {0, 0, 1}}, {"m. obliquus internus abdominis", Inwards}, {"m. transversus abdominis", {0.9f, 0, 0.4f}}}};
  TreeStyle inCanal = inWall;  // behind the outermost of them down to the groin
  inCanal.past.push_back({"m. obliquus externus abdominis", Inwards});
  const std::vector<std::string> inner{"m. transversus abdominis"}, middle{"m. obliquus internus abdominis"};
  // Beside quadratus lumborum they pierce the innermost one, and the next one above the groin.
  AddTree(list, "n. iliohypogastricus", 330, [=] {
    const std::vector<Vec> round = RoundBelly({{109, 109.9f}, {98, 109.0f}, {86, 107.4f}, {73, 105.2f}, {57, 102.6f}, {45, 100.7f}});
    const Vec within{9.1f, 110.8f, -5.7f}, outside = Onto(BodyForm(), {7.8f, 99.9f, 7.5f}, -0.84f);
    const std::vector<Vec> way = Softened(Way({{Root(20), {3.6f, 114.4f, -5.0f}, {5.8f, 113.0f, -5.2f}, {7.6f, 111.8f, -5.6f}, within}, round, {outside, Onto(BodyForm(), {6.2f, 98.6f, 8}, -0.76f), Onto(BodyForm(), {4.6f, 97.4f, 8}, -0.6f)}}), Curves::AsWide);
    return std::vector<Run>{{Piece(way, way.front(), within), 0.1f, 0.09f}, {Piece(way, within, round.front()), 0.09f, 0.09f, {}, inner}, {Piece(way, round.front(), round.back()), 0.09f, 0.08f}, {Piece(way, round.back(), outside), 0.08f, 0.07f, {}, middle}, {Piece(way, outside, way.back()), 0.07f, 0.06f}};
  }, inWall);
  AddTree(list, "n. ilioinguinalis", 424, [=] {
    const std::vector<Vec> round = RoundBelly({{110, 108.3f}, {97, 107.0f}, {84, 105.2f}, {71, 102.8f}, {52, 99.1f}});
    const Vec within{9.1f, 109.0f, -5.5f}, outside = Onto(BodyForm(), {8.5f, 97.7f, 7.0f}, -0.9f);
    const std::vector<Vec> way = Softened(Way({{Root(20) - Vec(0, 0.3f, 0), {3.7f, 113.8f, -5.0f}, {5.9f, 112.0f, -5.3f}, {7.6f, 110.4f, -5.5f}, within}, round, {outside, {7.4f, 96.4f, 7.0f}, {5.2f, 94.6f, 7.0f}, {3.35f, 92.7f, 7.4f}, {2.8f, 90.6f, 7.35f}, {2.6f, 88.2f, 7.0f}, {2.1f, 86.4f, 5.9f}}}), Curves::AsWide);
    return std::vector<Run>{{Piece(way, way.front(), within), 0.09f, 0.08f}, {Piece(way, within, round.front()), 0.08f, 0.08f, {}, inner}, {Piece(way, round.front(), round.back()), 0.08f, 0.08f}, {Piece(way, round.back(), outside), 0.08f, 0.08f, {}, middle}, {Piece(way, outside, way.back()), 0.08f, 0.05f, {}, middle}};
  }, inCanal);
  // In a furrow of the psoas, where the ureter passes over it.
  AddTree(list, "n. genitofemoralis", {{{Root(21), {4.0f, 112.2f, -2.6f}, {4.3f, 111.2f, -0.62f}}, 0.09f, 0.09f}, {{{4.3f, 111.2f, -0.62f}, {4.9f, 106.6f, 1.2f}, {5.4f, 103.6f, 2.2f}, {6.4f, 98.4f, 5.4f}}, 0.09f, 0.07f, Laid::OnBed}, {{{6.4f, 98.4f, 5.4f}, {7.2f, 95.6f, 6.05f}, {7.6f, 93.4f, 6.8f}, {7.8f, 88.6f, 7.4f}}, 0.07f, 0.05f}, {{{6.4f, 98.4f, 5.4f}, {5.4f, 94.9f, 6.2f}, {3.6f, 93.0f, 6.4f}, {2.8f, 91.3f, 6.8f}, {2.65f, 89.4f, 6.8f}, {2.4f, 88.0f, 6.55f}, {1.8f, 86.2f, 5.4f}}, 0.07f, 0.05f}}, {.laid = Laid::Free, .through = {"m. psoas major"}, .past = {{"ureter", {0, 0, -1}}, {"m. obliquus internus abdominis", {0, 0, -1}}, {"m. obliquus externus abdominis", Inwards}}, .bed = {{"m. psoas major"}, -0.15f}});
  AddTree(list, "n. pudendus", {{{{2.8f, 93.8f, -6.3f}, {3.8f, 92.7f, -6.45f}, {4.62f, 90.8f, -5.45f}, {4.4f, 88.2f, -4.3f}, {4.5f, 87.0f, -2.9f}, {3.3f, 86.6f, 0.6f}, {2.2f, 86.8f, 2.0f}}, 0.14f, 0.07f}, {{{4.4f, 88.2f, -4.3f}, {2.8f, 86.4f, -4.0f}, {1.1f, 85.7f, -3.7f}}, 0.08f, 0.05f}});

  list.Add("truncus sympathicus", 960, [] {
    std::vector<Field> tubes;
    for (const auto& line : SympatheticTrunk()) tubes.push_back(Sweep(line, {.side = {1, 0, 0}}));
    return JoinAll(tubes, 0.06f);
  }).Branching(SympatheticTrunk, true);
  list.Add("plexus coeliacus", 500, [] {
    std::vector<Field> tubes;
    for (const auto& line : CoeliacPlexus()) tubes.push_back(Sweep(line, {.side = {0, 0, 1}}));
    return JoinAll(tubes, 0.06f);
  }).Branching(CoeliacPlexus, true);
}

void AddArm(ShapeList& list) {
  // Five roots, the lower two behind the top of the lung, three trunks between the scalene muscles, three cords around the artery of the armpit.
  const Vec upper{4.9f, 146.5f, -0.8f}, middle{5.45f, 145.7f, -0.9f}, lower{5.9f, 145.1f, -0.9f};
  const Vec outerCord{14.4f, 138.9f, -0.1f}, rearCord{14.3f, 138.1f, -1.6f}, innerCord{13.9f, 137.6f, -1.0f};
  const auto overLung = [](Vec p) { return Onto(LungTop(), p, 0.28f); };
  std::vector<Run> network = {{Way({SpinalNerve(4), {{3.6f, 149.0f, -0.87f}, upper}}), 0.17f, 0.2f}, {Way({SpinalNerve(5), {{3.8f, 147.8f, -0.8f}, upper}}), 0.17f, 0.2f}, {Way({SpinalNerve(6), {{3.9f, 146.8f, -1.0f}, middle}}), 0.18f, 0.2f}, {Way({SpinalNerve(7), {{3.0f, 145.5f, -2.95f}, overLung({3.9f, 146.4f, -2.7f}), overLung({4.9f, 146.3f, -2.1f}), lower}}), 0.18f, 0.2f}, {{Root(8) + Vec(0, -0.05f, 0.08f), {2.5f, 144.65f, -3.6f}, {3.5f, 145.3f, -3.6f}, overLung({5.0f, 145.3f, -3.6f}), overLung({6.1f, 145.3f, -2.1f}), lower}, 0.16f, 0.2f},
                                      {{upper, {6.4f, 145.65f, -0.8f}, {8.1f, 144.7f, -0.65f}, {9.5f, 143.65f, 0.1f}, {10.8f, 142.4f, 0.9f}, outerCord}, 0.22f, 0.17f}, {{middle, {6.9f, 145.1f, -1.15f}, {8.3f, 144.25f, -1.15f}, {9.6f, 143.05f, -0.9f}, {10.8f, 142.0f, -0.5f}, rearCord}, 0.21f, 0.19f}, {{lower, {7.2f, 144.55f, -0.75f}, {8.3f, 143.75f, -0.45f}, {9.5f, 142.4f, -0.3f}, {10.6f, 141.0f, -0.1f}, innerCord}, 0.21f, 0.16f},
                                      // The trunks divide: all three have a part in the cord behind the artery, and the middle one in the outer cord.
                                      {{{7.6f, 145.0f, -0.7f}, {8.7f, 144.2f, -0.85f}, {9.6f, 143.35f, -0.95f}, {10.6f, 142.2f, -0.6f}}, 0.13f, 0.13f}, {{{7.7f, 144.65f, -1.2f}, {8.7f, 143.95f, -0.65f}, {9.6f, 143.3f, 0.0f}, {10.5f, 142.7f, 0.7f}}, 0.13f, 0.13f}, {{{7.9f, 144.1f, -0.6f}, {8.9f, 143.25f, -0.65f}, {9.9f, 142.55f, -0.75f}, {10.9f, 141.9f, -0.5f}}, 0.12f, 0.12f}};
  for (int vertebra = 4; vertebra <= 8; ++vertebra)
    for (const auto& strand : NerveRootlets(vertebra)) network.push_back({strand, 0.035f, 0.05f});
  // Its branches: to the rhomboids, to serratus anterior, through the notch of the shoulder blade and round
  // the free edge of its spine to the muscles behind it, and to latissimus dorsi and teres major.
  const Vec besideTeres{14.9f, 135.6f, -2.2f};
  network.push_back({{{3.6f, 149.0f, -0.6f}, {4.85f, 147.4f, -3.15f}, {6.4f, 145.0f, -6.0f}, {6.4f, 142.2f, -8.8f}, {6.1f, 139.0f, -10.84f}, {6.1f, 137.7f, -11.34f}}, 0.09f, 0.06f, {}, {"m. scalenus medius"}});
  network.push_back({{{3.8f, 147.8f, -0.8f}, {5.8f, 146.0f, -2.6f}, {7.9f, 144.85f, -2.5f}, {9.3f, 143.2f, -2.4f}, {11.4f, 140.2f, -1.8f}, {12.15f, 137.5f, -1.7f}, {13.4f, 134.5f, -1.9f}, {14.3f, 130.3f, -2.1f}}, 0.09f, 0.06f, {}, {"m. scalenus medius"}});
  network.push_back({{upper, {7.6f, 144.9f, -1.6f}, {10.1f, 142.95f, -3.15f}, {12.1f, 142.7f, -4.95f}, {12.2f, 142.35f, -6.05f}, {12.7f, 142.2f, -6.4f}, {13.25f, 141.9f, -6.15f}, {13.9f, 142.0f, -5.5f}, {14.6f, 141.85f, -5.35f}, {14.85f, 141.45f, -5.75f}, {14.45f, 140.9f, -6.0f}, {13.9f, 140.2f, -6.05f}, {13.4f, 139.5f, -6.25f}, {12.8f, 138.7f, -6.95f}}, 0.11f, 0.07f});
  network.push_back({{rearCord, besideTeres, {14.9f, 133.2f, -3.6f}, {14.6f, 130.2f, -5.2f}}, 0.1f, 0.06f});
  network.push_back({{besideTeres, {15.4f, 134.5f, -3.85f}, {15.5f, 134.2f, -4.35f}}, 0.07f, 0.06f});
  AddTree(list, "plexus brachialis", network, {.laid = Laid::Free, .past = {{"m. omohyoideus", Inwards}}}).triangles -= 200;
  const Vec back{0, 0, -1};
  AddTree(list, "n. axillaris", {{{rearCord, {15.15f, 137.3f, -1.75f}, {15.65f, 136.6f, -1.95f}, {15.9f, 136.1f, -2.6f}, {16.35f, 136.0f, -3.35f}, {17.1f, 136.4f, -4.2f}, {18.4f, 136.8f, -4.6f}, {20.0f, 136.7f, -4.1f}, {20.65f, 136.0f, -3.0f}, {20.65f, 134.5f, -2.2f}}, 0.16f, 0.08f}, {{{18.4f, 136.8f, -4.6f}, {20.2f, 134.8f, -4.5f}, {21.0f, 131.6f, -4.4f}}, 0.08f, 0.05f}}, {.past = {{"m. subscapularis", {0, -1, 0.5f}}}});
  // To the skin below the vein that crosses the elbow.
  const Vec outOfElbow{ByElbow(1.9f, -3.4f, 3.4f)};
  AddTree(list, "n. musculocutaneus", {{{outerCord, {15.35f, 137.0f, -0.85f}, {16.35f, 135.0f, -0.75f}, {17.8f, 132.5f, -0.1f}, {18.9f, 129.4f, -0.2f}, {19.7f, 126.0f, 0.2f}, {20.9f, 122.0f, 0.2f}, {22.3f, 118.0f, -0.6f}, ByElbow(0.7f, 3.0f, 2.8f), ByElbow(0.9f, 0.2f, 2.6f), ByElbow(1.2f, -1.6f, 2.6f), outOfElbow}, 0.15f, 0.1f}, {{outOfElbow, ByElbow(3.0f, -5.4f, 4.0f), {27.4f, 98.0f, 0.8f}, InHand(1.41f, 3.12f, 2.12f)}, 0.1f, 0.05f, Laid::Flat}}, {.through = {"m. coracobrachialis"}});
  const Vec tunnel = InHand(0.58f, -2.8f, 1.48f), ring = InHand(-1.5f, -2.8f, 1.6f), besidePisiform = InHand(-1.4f, -1.6f, 1.44f);
  // A root from either side of the artery, before which they join. Beside it, then between the flexors of the fingers; in the palm to
  // the thumb's ball and the lumbrical muscles.
  const Vec joined{16.7f, 134.5f, -1.08f};
  AddTree(list, "n. medianus", {{{outerCord, {15.3f, 137.0f, -0.35f}, joined, {18.0f, 130.0f, -1.6f}, {18.5f, 126.0f, -1.15f}, {18.75f, 122.0f, -0.7f}, {18.65f, 119.2f, -0.5f}, ByElbow(-3.9f, 6.4f, 2.5f), ByElbow(-3.45f, 4.8f, 2.5f), ByElbow(-2.5f, 3.2f, 2.25f), ByElbow(-2.2f, 1.6f, 1.95f), ByElbow(-1.85f, 0.4f, 2.0f), ByElbow(-0.05f, -2.4f, 1.65f), ByElbow(0.3f, -4.8f, 1.1f), {23.2f, 103.0f, -1.75f}, {23.9f, 100.0f, -1.2f}, {24.6f, 97.0f, -0.95f}, {25.2f, 94.0f, -0.7f}, InHand(-1.4f, 4.52f, 1.0f), InHand(-0.3f, 1.96f, 1.58f), InHand(0.4f, -0.6f, 1.74f), tunnel}, 0.17f, 0.14f, Laid::Free}, {{innerCord, {14.9f, 136.4f, -0.6f}, {16.0f, 135.1f, -0.95f}, joined}, 0.12f, 0.13f},
                               {{tunnel, InHand(1.0f, -4.0f, 1.5f), InHand(1.5f, -4.9f, 1.5f)}, 0.09f, 0.06f}, {{tunnel, InHand(1.2f, -3.9f, 1.5f), InHand(2.2f, -4.1f, 1.75f)}, 0.08f, 0.05f}},
          {.through = {"m. pronator teres"}, .past = {{"m. flexor pollicis brevis", -back}}});
  // On the back of the hand a nerve divides into those of the fingers, which end by their middle joints, close to the bone. `towardsThumb` or away from it lies the
  // side of the finger.
  struct Back {
    int ray;
    float towardsThumb;
  };
  constexpr float Lower = 0.3f, Inwards = 0.17f;  // beside the hood of the tendons, and at the end against it
  const auto onBack = [](std::vector<Run>& runs, const std::vector<Vec>& stem, const std::vector<Back>& sides) {
    runs.push_back({stem, 0.06f, 0.05f, Laid::Flat});
    for (const auto& [ray, towardsThumb] : sides) {
      std::vector<Vec> way = ray == 1 ? AlongFingerBack(ray, 1.03f * towardsThumb, 0.45f) : Beside(AlongFingerBack(ray, 1.05f * towardsThumb, 0.5f), HandAxes()[2] * Lower);
      if (ray > 1) way.back() -= HandAxes()[0] * towardsThumb * Inwards;
      if (ray == 1 && towardsThumb < 0) way.resize(1);  // farther on the skin leaves the bone for the next finger
      runs.push_back({Way({{stem.back()}, way}), 0.045f, 0.025f, ray == 1 ? Laid::Flat : Laid::Free});
    }
  };
  const auto behind = [](float x, float y) { return InHand(x, y, -1.3f); };
  const Vec wrist{InHand(-1.72f, 2.09f, 0.63f)};
  // Below the tendon of its muscle a branch turns to the back of the hand.
  std::vector<Run> ulnar = {{{innerCord, {15.5f, 134.0f, -1.7f}, {16.4f, 131.4f, -2.4f}, {17.6f, 126.0f, -3.2f}, {18.5f, 119.0f, -4.0f}, ByElbow(-2.9f, 2.8f, -1.8f), ByElbow(-2.5f, 0, -1.8f), ByElbow(-2.2f, -2.3f, -0.8f), ByElbow(-1.1f, -4.8f, 0.1f), {21.35f, 103.1f, -1.9f}, {22.1f, 100.0f, -1.95f}, {22.9f, 97.0f, -1.75f}, {23.9f, 94.0f, -1.5f}, InHand(-1.98f, 4.66f, 0.52f), wrist}, 0.16f, 0.13f}, {{wrist, InHand(-1.45f, -0.2f, 1.45f), besidePisiform, ring}, 0.13f, 0.11f, Laid::Free}, {{besidePisiform, InHand(-1.7f, -2.5f, 1.3f), InHand(-1.85f, -3.1f, 1.1f), InHand(-1.75f, -3.55f, 0.7f), InHand(-1.0f, -4.1f, 0.36f), InHand(0.2f, -4.4f, 0.45f), InHand(1.1f, -4.5f, 0.5f)}, 0.09f, 0.06f, Laid::Free}};
  // Between the heads of its muscle it gives that a branch.
  ulnar.push_back({{ByElbow(-2.2f, -2.3f, -0.8f), ByElbow(-2.55f, -2.9f, -0.95f), ByElbow(-2.7f, -3.6f, -1.05f)}, 0.07f, 0.05f, Laid::Free, {"m. flexor carpi ulnaris"}});
  const Vec dorsal{InHand(-2.25f, 1.2f, -1.7f)};
  ulnar.push_back({{InHand(-1.98f, 4.66f, 0.52f), InHand(-2.45f, 4.0f, -0.35f), InHand(-2.75f, 3.0f, -1.05f), dorsal}, 0.07f, 0.065f});
  onBack(ulnar, {dorsal, behind(-1.9f, -0.6f), behind(-1.95f, -2.4f)}, {{5, -1}});
  onBack(ulnar, {behind(-1.95f, -2.4f), behind(-2.2f, -4.8f), behind(-2.45f, -6.8f)}, {{4, -1}, {5, 1}});
  onBack(ulnar, {behind(-1.95f, -2.4f), behind(-1.1f, -5.0f), behind(-0.75f, -7.3f)}, {{3, -1}, {4, 1}});
  AddTree(list, "n. ulnaris", ulnar, {.through = {"m. adductor pollicis"}, .past = {{"m. flexor digitorum superficialis", back}, {"m. latissimus dorsi", -back}}}).triangles -= 130;
  // Around the back of the bone, then between brachialis and brachioradialis. One branch goes on below the latter, one pierces
  // the supinator, and one reaches anconeus.
  const Vec split{ByElbow(1.0f, 1.4f, 2.3f)}, outOfDepth{28.25f, 93.3f, -2.35f};
  const Vec besideSnuffbox{InHand(2.0f, 0.2f, -1.35f)};
  std::vector<Run> radial = {{{rearCord, {15.9f, 134.8f, -2.1f}, {16.6f, 132.7f, -2.0f}, {17.1f, 131.2f, -2.2f}, {17.6f, 130.2f, -2.75f}, {18.8f, 128.4f, -3.6f}, {20.3f, 126.0f, -3.7f}, {21.4f, 123.4f, -3.5f}, {22.2f, 120.6f, -3.1f}, {23.0f, 117.2f, -2.5f}, split}, 0.2f, 0.15f}, {{split, ByElbow(1.65f, -0.6f, 2.3f), ByElbow(2.5f, -2.4f, 2.0f), ByElbow(3.0f, -4.8f, 1.42f), {25.4f, 103.0f, -0.9f}, {25.6f, 100.0f, -1.0f}, {26.7f, 97.0f, -1.6f}, {27.4f, 95.4f, -2.0f}, outOfDepth}, 0.1f, 0.08f}, {{outOfDepth, InHand(2.0f, 5.5f, -0.35f), InHand(2.0f, 3.5f, -0.75f), InHand(2.05f, 1.8f, -1.1f), besideSnuffbox}, 0.08f, 0.065f, Laid::Flat},
                               {{split, ByElbow(1.7f, -0.6f, 2.1f), ByElbow(2.5f, -2.4f, 1.6f), ByElbow(2.85f, -4.3f, 0.5f), {25.6f, 103.6f, -3.0f}, {24.9f, 101.6f, -3.6f}, {24.5f, 99.6f, -3.9f}, {25.0f, 97.0f, -3.5f}, {26.2f, 94.0f, -3.3f}, InHand(-0.23f, 1.74f, -1.55f)}, 0.11f, 0.06f, {}, {"m. supinator"}}, {{{21.4f, 123.4f, -3.5f}, {22.6f, 119.0f, -4.1f}, ByElbow(1.0f, 3.6f, -1.5f), ByElbow(1.5f, 0.6f, -1.4f)}, 0.07f, 0.05f}};
  onBack(radial, {besideSnuffbox, InHand(2.75f, -1.6f, -0.9f), InHand(3.5f, -3.6f, -0.4f)}, {{1, 1}, {1, -1}});
  onBack(radial, {besideSnuffbox, behind(2.0f, -2.2f), behind(2.6f, -5.2f)}, {{2, 1}});
  onBack(radial, {behind(2.0f, -2.2f), behind(1.9f, -5.4f), behind(2.05f, -7.9f)}, {{2, -1}, {3, 1}});
  AddTree(list, "n. radialis", radial,
          {.through = {"m. triceps brachii"}, .past = {{"m. supinator", -back}, {"m. pronator teres", -back}, {"m. latissimus dorsi", -back}}}).triangles -= 170;
  AddTree(list, "n. cutaneus antebrachii medialis", {{{innerCord, {16.6f, 130.0f, -1.6f}, {17.63f, 121.0f, -1.6f}}, 0.09f, 0.05f}, {{{17.63f, 121.0f, -1.6f}, ByElbow(-3.6f, 0.8f, 1.3f), ByElbow(-3.1f, -3.3f, 0.6f), {19.9f, 103.5f, -1.7f}, {20.3f, 101.0f, -1.9f}, {21.0f, 98.6f, -1.5f}, {23.4f, 91.4f, 0.0f}}, 0.08f, 0.04f, Laid::Flat}});
  // The ulnar nerve serves the little finger and its neighbour's side.
  std::vector<FingerStem> stems = AlongFingers(Along::Nerves);
  stems[0].way.front() = InHand(1.6f, -4.4f, 1.75f), stems[0].way.insert(stems[0].way.begin(), InHand(1.0f, -3.7f, 1.65f));  // beside the ball of the thumb, below the arch
  std::vector<Run> digital;
  for (size_t i = 0; i < stems.size(); ++i) {
    stems[i].way.insert(stems[i].way.begin(), i < 4 ? tunnel : ring);
    std::ranges::copy(Runs(stems[i], 0.09f, 0.035f), std::back_inserter(digital));
  }
  AddTree(list, "nn. digitales palmares", digital, {.laid = Laid::Free, .past = {{"m. flexor pollicis brevis", -back}, {"m. flexor digiti minimi brevis manus", -back}, {"m. flexor digitorum superficialis", -back}, {"mm. lumbricales manus", -back}, {"m. flexor pollicis longus", -back}}}).triangles -= 150;
}

void AddLeg(ShapeList& list) {
  const Vec up{0, 1, 0}, front{0, 0, 1};
  const Vec groin{6.95f, 93.2f, 6.1f}, thigh{5.6f, 105.0f, -1.9f};
  AddTree(list, "plexus lumbalis", {{{Root(20), {3.9f, 113.4f, -3.4f}, {4.7f, 109.4f, -2.8f}, thigh}, 0.13f, 0.17f}, {{Root(21), {4.2f, 110.4f, -3.0f}, thigh}, 0.15f, 0.18f}, {{Root(22), {4.4f, 107.4f, -2.6f}, thigh}, 0.17f, 0.2f}, {{Root(23), {4.3f, 104.9f, -2.4f}, thigh}, 0.15f, 0.18f}, {{{4.4f, 107.4f, -2.6f}, {4.3f, 104.9f, -2.4f}}, 0.12f, 0.13f}}, {.laid = Laid::Free, .through = {"m. psoas major"}});
  // Its branches end in the muscles that stretch the knee, and one under the skin over sartorius.
  AddTree(list, "n. femoralis", {{{thigh, {7.4f, 101.2f, 0.5f}, {8.3f, 97.0f, 4.7f}, groin}, 0.26f, 0.18f}, {{groin, {9.2f, 88.6f, 5.6f}, {10.2f, 82.0f, 4.2f}, {12.0f, 78.0f, 4.2f}, {13.5f, 74.0f, 4.5f}}, 0.15f, 0.06f}, {{groin, {8.7f, 88.0f, 6.3f}, {8.8f, 82.0f, 5.6f}, {8.5f, 79.0f, 5.6f}, {8.0f, 76.5f, 5.7f}}, 0.13f, 0.06f}, {{groin, {7.7f, 89.5f, 7.0f}, {8.0f, 85.0f, 7.9f}, {7.4f, 80.5f, 7.8f}, {6.3f, 76.5f, 7.0f}, {5.5f, 73.0f, 6.2f}}, 0.1f, 0.05f, Laid::Flat}});
  AddTree(list, "n. cutaneus femoris lateralis", {{{{4.2f, 110.4f, -3.0f}, {5.6f, 107.6f, -3.4f}, {7.2f, 105.3f, -4.2f}, {8.1f, 103.8f, -3.9f}}, 0.1f, 0.1f}, {{{8.1f, 103.8f, -3.9f}, {8.8f, 102.6f, -2.3f}, {9.6f, 101.2f, 0.3f}, {10.8f, 99.8f, 2.9f}, {11.35f, 98.4f, 4.9f}, {11.15f, 97.3f, 5.5f}, {11.0f, 96.4f, 5.9f}}, 0.1f, 0.09f, Laid::OnBed}, {{{11.0f, 96.4f, 5.9f}, {11.0f, 95.8f, 6.5f}, {11.7f, 94.4f, 7.4f}, {12.7f, 91.5f, 7.0f}, {13.5f, 87.5f, 6.8f}, {13.8f, 83.5f, 6.7f}, {13.3f, 79.5f, 6.9f}}, 0.09f, 0.045f, Laid::Flat}}, {.through = {"m. psoas major"}, .past = {{"m. transversus abdominis", Inwards}, {"m. obliquus internus abdominis", Inwards}}, .bed = {{"m. iliacus"}}});
  // One branch before adductor brevis, with a twig to gracilis, and one behind it.
  const Vec canal{5.3f, 90.3f, 3.4f};
  AddTree(list, "n. obturatorius", {{{{4.3f, 104.9f, -2.4f}, {4.5f, 99.6f, -3.0f}, {6.0f, 97.0f, -1.5f}, {4.9f, 91.2f, 2.8f}, canal}, 0.15f, 0.13f}, {{canal, {5.5f, 85.0f, 4.6f}, {6.5f, 82.0f, 2.6f}, {6.4f, 77.5f, 1.0f}}, 0.1f, 0.05f}, {{canal, {6.0f, 85.0f, 2.1f}, {7.2f, 82.0f, 0.6f}, {7.4f, 73.0f, 0.7f}}, 0.1f, 0.05f}, {{{6.0f, 83.5f, 3.5f}, {5.1f, 82.2f, 2.5f}, {4.4f, 80.0f, 2.0f}, {4.1f, 77.2f, 1.7f}}, 0.06f, 0.05f}}, {.with = {"plexus lumbalis"}, .past = {{"m. adductor longus", -front}, {"tuba uterina", {1, 0, 0}}}});
  // Behind sartorius to the inner side of the knee, where it comes to the skin between that muscle and gracilis.
  const Vec besideKnee{ByKnee(-4.55f, -1.8f, -3.35f)};
  const std::vector<Vec> saphenous = Softened({groin, {7.2f, 91.0f, 6.65f}, {7.35f, 88.0f, 6.7f}, {7.3f, 85.0f, 6.5f}, {7.1f, 82.0f, 6.2f}, {6.75f, 79.0f, 5.6f}, {6.4f, 76.4f, 4.9f}, {6.15f, 73.0f, 3.8f}, {6.1f, 70.0f, 2.75f}, {6.5f, 67.0f, 1.95f}, {6.88f, 64.0f, 1.05f}, {6.25f, 61.5f, 0.55f}, {5.5f, 59.0f, -0.1f}, {5.1f, 56.5f, -1.4f}, {4.8f, 54.0f, -2.6f}, ByKnee(-3.7f, 5.2f, -3.5f), ByKnee(-4.0f, 3.2f, -3.95f), ByKnee(-4.3f, 1.0f, -3.75f), besideKnee, ByKnee(-4.6f, -4.5f, -2.9f), ByKnee(-4.5f, -8.0f, -2.35f)});
  AddTree(list, "n. saphenus", {{Piece(saphenous, groin, besideKnee), 0.13f, 0.09f}, {Way({Piece(saphenous, besideKnee, saphenous.back()), {{4.5f, 30.0f, -1.7f}, {5.1f, 17.0f, -0.9f}, ByAnkle(-3.0f, 0.2f, 2.9f), InFoot(-2.4f, 5.0f, 6.2f)}}), 0.08f, 0.05f, Laid::Flat}}, {.past = {{"m. sartorius", Inwards}}});

  const Vec gate{4.6f, 94.2f, -5.0f};
  // The fourth lumbar nerve gives it a part, on the wing of the sacrum.
  AddTree(list, "plexus sacralis", {{{{4.3f, 104.9f, -2.4f}, {3.9f, 102.8f, -2.7f}, {3.5f, 100.6f, -2.5f}}, 0.11f, 0.14f}, {{Root(24), {3.5f, 100.6f, -2.5f}, {4.5f, 97.8f, -4.2f}, gate}, 0.24f, 0.26f}, {{Root(25), {3.9f, 97.4f, -4.7f}, gate}, 0.24f, 0.26f}, {{Root(26), {3.5f, 96.0f, -5.2f}, gate}, 0.22f, 0.25f}, {{Root(27), {3.2f, 94.8f, -5.6f}, gate}, 0.18f, 0.2f}, {{Root(28), {2.8f, 93.8f, -6.3f}, gate}, 0.12f, 0.1f}, {{{2.8f, 93.8f, -6.3f}, {3.5f, 92.4f, -4.4f}, {3.0f, 90.4f, -2.0f}, {2.5f, 89.2f, -1.4f}, {1.9f, 88.8f, -0.9f}}, 0.12f, 0.08f}, {{gate, {5.0f, 92.0f, -5.4f}, {6.0f, 90.0f, -5.6f}, {7.2f, 88.4f, -5.0f}, {8.3f, 87.8f, -4.8f}}, 0.09f, 0.06f}}, {.laid = Laid::Free, .past = {{"m. piriformis", front}, {"rectum", {1, 0, 0}}, {"gl. vesiculosa", {0.7f, -0.7f, 0}}}});
  AddTree(list, "n. gluteus superior", {{{{4.4f, 97.4f, -4.3f}, {4.6f, 96.3f, -4.4f}, {5.4f, 95.7f, -5.4f}, {6.0f, 95.6f, -6.1f}, {6.8f, 96.0f, -6.3f}, {8.2f, 96.7f, -5.5f}, {10.2f, 97.6f, -4.4f}, {11.9f, 98.0f, -2.9f}, {13.0f, 97.3f, 0.2f}, {13.7f, 95.9f, 2.2f}, {13.9f, 94.0f, 3.2f}}, 0.13f, 0.06f}}, {.through = {"m. tensor fasciae latae"}, .past = {{"m. piriformis", up}, {"m. gluteus medius", Inwards}, {"m. gluteus minimus", {0.6f, 0.2f, -0.75f}}}});
  const Vec fork{8.78f, 60.0f, -4.76f}, neck{ByKnee(4.42f, -4.9f, -2.0f)}, behindAnkle{ByAnkle(-2.5f, -1.6f, -1.9f)};
  AddTree(list, "n. ischiadicus", {{{gate, {5.4f, 92.9f, -5.6f}, {6.7f, 91.8f, -6.6f}, {7.9f, 90.6f, -6.8f}, {9.3f, 88.0f, -5.9f}, {9.7f, 84.0f, -5.5f}, {9.3f, 78.0f, -5.1f}, {8.8f, 73.0f, -4.2f}, {8.6f, 69.0f, -3.9f}, {8.55f, 64.0f, -4.2f}, fork}, 0.54f, 0.36f}}, {.past = {{"m. piriformis", -up}}});
  AddTree(list, "n. tibialis", {{{fork, ByKnee(1.1f, 6.0f, -5.0f), ByKnee(1.2f, 2.0f, -5.1f), ByKnee(1.1f, -1.0f, -5.6f), ByKnee(1.0f, -3.4f, -5.8f), ByKnee(1.0f, -5.4f, -5.4f), ByKnee(1.35f, -7.4f, -4.1f), {9.6f, 38.0f, -3.85f}, {9.45f, 34.0f, -3.55f}, {9.1f, 30.0f, -3.75f}, {8.75f, 26.0f, -3.9f}, {8.4f, 22.0f, -4.0f}, {7.95f, 18.0f, -4.3f}, {7.6f, 16.0f, -4.8f}, ByAnkle(-0.6f, 6.2f, -2.3f), ByAnkle(-0.95f, 3.2f, -2.55f), ByAnkle(-1.85f, 0.6f, -2.5f), behindAnkle}, 0.3f, 0.19f}}, {.past = {{"m. soleus", front}, {"m. popliteus", -front}, {"m. tibialis posterior", -front}, {"v. poplitea", {0.5f, 0, -1}}}});
  // Behind the head of the fibula and around its neck, where it divides under the long muscle there.
  AddTree(list, "n. fibularis communis", {{{fork, {10.35f, 56.4f, -5.05f}, ByKnee(3.4f, 5.4f, -4.9f), ByKnee(3.9f, 1.6f, -4.7f), ByKnee(4.55f, -1.0f, -3.85f), ByKnee(4.76f, -2.6f, -3.22f), ByKnee(4.66f, -3.9f, -2.8f), neck}, 0.22f, 0.19f}});
  // Under that muscle, between it and the short one, then under the skin.
  const Vec onInstep{ByAnkle(2.1f, 0.4f, 4.5f)};
  std::vector<Run> skin = {{{neck, {12.4f, 39.0f, -1.75f}, {12.35f, 36.0f, -1.95f}, {12.3f, 33.0f, -2.05f}, {12.35f, 30.0f, -2.0f}, {12.45f, 26.5f, -2.0f}, {12.3f, 23.0f, -1.9f}, {11.6f, 18.0f, -1.6f}}, 0.14f, 0.12f}, {{{11.6f, 18.0f, -1.6f}, ByAnkle(2.9f, 4.2f, 2.8f), onInstep}, 0.1f, 0.085f, Laid::Flat}};
  const auto toToes = [&](const std::vector<Vec>& stem, const std::vector<std::pair<int, float>>& outwards) {
    skin.push_back({stem, 0.065f, 0.05f, Laid::Flat});
    for (const auto& [ray, side] : outwards) skin.push_back({Way({{stem.back()}, AlongToeBack(ray, 1.25f * side, 0.7f)}), 0.045f, 0.03f, Laid::Flat});
  };
  // One branch to the great toe and the next gap but one, the other to the outer two.
  const Vec medialFork{InFoot(-0.3f, 5.0f, 8.0f)}, lateralFork{InFoot(2.6f, 4.4f, 7.2f)};
  skin.push_back({{onInstep, medialFork}, 0.075f, 0.07f, Laid::Flat}), skin.push_back({{onInstep, lateralFork}, 0.075f, 0.07f, Laid::Flat});
  toToes({medialFork, InFoot(-1.3f, 4.4f, 9.4f), InFoot(-1.9f, 3.9f, 10.6f)}, {{1, -1}}), toToes({medialFork, InFoot(0.9f, 4.0f, 10.4f), InFoot(1.75f, 3.2f, 12.4f)}, {{2, 1}, {3, -1}});
  toToes({lateralFork, InFoot(3.0f, 3.7f, 9.4f), InFoot(3.2f, 3.2f, 11.2f)}, {{3, 1}, {4, -1}}), toToes({lateralFork, InFoot(4.1f, 3.2f, 8.6f), InFoot(4.75f, 2.6f, 10.2f)}, {{4, 1}, {5, -1}});
  AddTree(list, "n. fibularis superficialis", skin).triangles -= 220;
  // Through to the front, under the long extensor of the toes, and beside the artery there.
  const Vec web{InFoot(-0.3f, 2.85f, 13.1f)};  // between the first two toes
  AddTree(list, "n. fibularis profundus", {{{neck, {11.95f, 41.0f, -1.35f}, {11.2f, 40.3f, -1.45f}, {10.65f, 38.6f, -1.2f}, {10.6f, 37.0f, -1.15f}, {10.5f, 34.0f, -1.2f}, {10.1f, 30.0f, -1.2f}, {9.7f, 26.0f, -1.3f}, {9.45f, 22.0f, -1.3f}, {9.25f, 18.0f, -1.1f}, ByAnkle(1.3f, 6.2f, 2.0f), ByAnkle(0.95f, 3.2f, 2.1f), ByAnkle(0.65f, 1.2f, 2.6f), ByAnkle(0.6f, -0.4f, 3.3f), ByAnkle(0.55f, -1.6f, 4.5f), InFoot(0.2f, 5.0f, 7.2f), InFoot(-0.2f, 3.5f, 11.6f), web}, 0.13f, 0.06f}, {{web, InFoot(-0.65f, 2.2f, 14.7f)}, 0.05f, 0.04f}, {{web, InFoot(0.5f, 2.3f, 14.5f)}, 0.05f, 0.04f}}, {.past = {{"m. extensor hallucis longus", -front}}});
  // A branch from the nerve on each side of the hollow of the knee.
  const Vec inner{ByKnee(0.8f, -4.0f, -6.7f)}, outer{ByKnee(3.15f, -4.0f, -7.0f)}, joined{9.9f, 31.0f, -6.8f};
  AddTree(list, "n. suralis", {{{ByKnee(0.8f, 0.0f, -5.2f), ByKnee(0.8f, -2.0f, -6.0f), inner}, 0.09f, 0.08f, Laid::Free}, {{inner, {8.95f, 37.0f, -7.2f}, joined, {10.4f, 26.0f, -6.4f}, {10.5f, 20.0f, -6.0f}, ByAnkle(2.4f, 2.2f, -2.9f), ByAnkle(2.9f, -1.6f, -3.1f), InFoot(3.7f, 4.4f, -1.6f), InFoot(4.1f, 3.9f, 1.8f), InFoot(4.6f, 3.5f, 4.8f), InFoot(5.4f, 3.0f, 7.6f), InFoot(6.0f, 2.3f, 10.4f), InFoot(6.4f, 1.9f, 12.6f)}, 0.09f, 0.035f}, {{ByKnee(3.5f, 4.7f, -4.97f), ByKnee(3.3f, 2.2f, -5.7f), ByKnee(3.2f, -0.8f, -6.25f), outer}, 0.07f, 0.07f, Laid::Free}, {{outer, {10.3f, 36.0f, -6.8f}, joined}, 0.07f, 0.07f}}, {.laid = Laid::Flat, .with = {"n. tibialis", "n. fibularis communis"}, .into = {"n. tibialis", "n. fibularis communis"}});
  // To the gaps between the toes; the fifth way runs beside the little one.
  std::vector<Vec> toes;
  for (int ray = 1; ray <= 5; ++ray) {
    const auto a = ToeJoints(ray), b = ToeJoints(std::min(ray + 1, 5));
    toes.push_back(glm::mix(a[1], b[1], 0.5f) + Vec(ray < 5 ? 0 : 0.65f, ray < 4 ? -0.93f : ray < 5 ? -0.75f : -0.5f, -0.2f));
  }
  // Below the transverse head of adductor hallucis.
  const auto below = [&](int gap) { return toes[size_t(gap)] + Vec(0, -0.1f, -1.0f); };
  const Vec medial{InFoot(-0.45f, 1.45f, 6.8f)}, lateral{InFoot(3.2f, 1.4f, 7.2f)};
  // From there along the sides of the toes to their tips, where those of the inner three gaps stay below the long tendons.
  const auto alongToe = [&](int gap, int ray, float outwards) {
    const float low = gap > 2 ? 0.f : ray == 4 ? 0.75f : ray == 3 ? 0.9f : 1.f;
    const std::vector<Vec> j = ToeJoints(ray);
    const float wide = ray == 1 ? 0.72f : 0.46f;
    const auto beside = [&](size_t joint, float share, float near, float lower) { return glm::mix(j[joint], j[joint + 1], share) + Vec(outwards * wide * near, -lower, 0); };
    return Run{{toes[size_t(gap)], beside(1, 0.6f, 1, 0.45f + 0.15f * low), beside(j.size() - 2, 0, 0.95f, 0.18f + 0.42f * low), beside(j.size() - 2, 0.7f, 0.7f, 0.5f * low - 0.05f)}, 0.055f, 0.035f, Laid::Free};
  };
  AddTree(list, "n. plantaris medialis", {{{behindAnkle, InFoot(-2.75f, 4.75f, -0.75f), InFoot(-2.5f, 3.5f, 0.9f), InFoot(-1.6f, 2.65f, 2.5f), InFoot(-0.8f, 1.9f, 4.2f), InFoot(-0.6f, 1.6f, 5.4f), medial, InFoot(-0.45f, 1.25f, 10.2f), below(0) + Vec(0.25f, 0.05f, 0), toes[0]}, 0.11f, 0.06f}, {{medial, InFoot(-1.2f, 1.05f, 8.6f), InFoot(-1.95f, 0.92f, 10.0f), InFoot(-2.4f, 0.78f, 11.4f), InFoot(-2.35f, 0.82f, 12.8f), InFoot(-1.95f, 1.0f, 15.0f), InFoot(-1.6f, 0.95f, 16.8f)}, 0.08f, 0.05f}, {{medial, InFoot(0.6f, 0.92f, 10.0f), below(1) - Vec(0, 0.15f, 0), toes[1]}, 0.08f, 0.05f}, {{medial, InFoot(1.5f, 0.85f, 9.4f), below(2) - Vec(0, 0.15f, 0), toes[2]}, 0.08f, 0.05f}, alongToe(0, 1, 1), alongToe(0, 2, -1), alongToe(1, 2, 1), alongToe(1, 3, -1), alongToe(2, 3, 1), alongToe(2, 4, -1)}, {.past = {{"m. adductor hallucis", -up}, {"m. flexor hallucis brevis", -up}, {"m. flexor digitorum longus", -up}, {"m. flexor digitorum brevis", {-0.6f, -0.8f, 0}}, {"m. abductor hallucis", Inwards}}});
  AddTree(list, "n. plantaris lateralis", {{{behindAnkle, InFoot(-2.5f, 4.8f, -1.15f), InFoot(-2.0f, 3.6f, -0.4f), InFoot(-1.35f, 2.7f, 0.6f), InFoot(-0.75f, 2.15f, 1.5f), InFoot(-0.05f, 1.75f, 2.5f), InFoot(1.05f, 1.55f, 3.7f), lateral, toes[4]}, 0.12f, 0.05f}, {{lateral, InFoot(3.9f, 1.3f, 9.0f), toes[3]}, 0.08f, 0.05f}, alongToe(3, 4, 1), alongToe(3, 5, -1), alongToe(4, 5, 1)}, {.past = {{"m. quadratus plantae", -up}, {"m. abductor hallucis", Inwards}}});
}

const Shapes shapes([](ShapeList& list) {
  AddTrunk(list);
  AddArm(list);
  AddLeg(list);
});

}  // namespace
}  // namespace sample
