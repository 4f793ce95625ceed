// The spinal nerves, their plexuses, and the nerves of trunk, arms and legs.
#include "body/landmarks.h"
#include "body/surface/Skin.h"
#include "body/vessels/Vessel.h"

namespace sample {
namespace {

using namespace mark;

// Where a nerve leaves the spine, below the vertebra's root.
Vec Root(int vertebra) {
  const VertebraSpot& v = Vertebra(vertebra);
  return v.At({v.width * 0.5f + (vertebra < 8 ? 0.75f : 0.3f), -v.height * 0.5f, -v.depth * 0.5f - 0.1f});
}

void AddTrunk(ShapeList& list) {
  // The lower five go on between the flat muscles of the belly to the straight one.
  list.Add("nn. intercostales", 1900, [] {
    std::vector<Run> runs = Runs(UnderRibs(0.34f), 0.1f, 0.07f);
    for (int rib = 7; rib <= 11; ++rib) {
      const Vec end = RibPath(rib).back();
      for (const auto& [x, down] : {std::pair{0.97f, 1.2f}, {0.8f, 3.2f}, {0.5f, 4.8f}}) runs[size_t(rib - 1)].way.push_back(Onto(Skin(), {std::max(end.x * x, 5.2f), end.y - down, x > 0.9f ? end.z + 0.5f : 9.f}, -1.9f));
    }
    return Tree(runs, Laid::Free);
  });
  AddTree(list, "n. iliohypogastricus", {{{Root(20), {5.6f, 113.0f, -6.2f}, {9.4f, 109.6f, -5.4f}, {11.8f, 107.4f, -1.0f}, {12.4f, 104.8f, 2.6f}, {8.4f, 100.2f, 6.6f}, {4.0f, 97.4f, 7.2f}}, 0.1f, 0.06f}});
  AddTree(list, "n. ilioinguinalis", {{{Root(20) - Vec(0, 0.3f, 0), {5.8f, 111.6f, -6.2f}, {9.6f, 107.6f, -5.2f}, {11.8f, 105.0f, -0.6f}, {11.6f, 101.4f, 3.8f}, {7.2f, 95.6f, 7.0f}, {3.0f, 91.2f, 7.2f}, {1.9f, 88.0f, 6.6f}, {1.6f, 86.2f, 5.6f}}, 0.09f, 0.05f}});
  AddTree(list, "n. genitofemoralis", {{{Root(21), {4.2f, 109.0f, 0.6f}, {5.2f, 103.6f, 2.9f}, {6.4f, 98.4f, 5.4f}}, 0.09f, 0.07f}, {{{6.4f, 98.4f, 5.4f}, {7.6f, 93.4f, 6.8f}, {7.8f, 88.6f, 7.4f}}, 0.07f, 0.05f}, {{{6.4f, 98.4f, 5.4f}, {5.4f, 94.4f, 6.9f}, {2.3f, 89.6f, 6.9f}, {1.4f, 86.0f, 5.2f}}, 0.07f, 0.05f}}, Laid::Free);
  AddTree(list, "n. pudendus", {{{{2.4f, 95.6f, -6.2f}, {4.6f, 93.6f, -6.6f}, {5.1f, 90.6f, -5.9f}, {4.7f, 87.2f, -3.0f}, {3.2f, 86.5f, 1.8f}, {1.1f, 86.5f, 4.9f}}, 0.14f, 0.07f}, {{{4.8f, 88.2f, -4.2f}, {2.8f, 86.4f, -4.0f}, {1.1f, 85.7f, -3.7f}}, 0.08f, 0.05f}});

  // A chain of knots beside the spine.
  list.Add("truncus sympathicus", 900, [] {
    std::vector<Vec> way;
    std::vector<Field> knots;
    for (int i = 3; i <= 24; ++i) {
      const VertebraSpot& v = Vertebra(i);
      const Vec at = i < 8 ? v.At({2.2f, 0, v.depth * 0.5f + 0.15f}) : i < 20 ? v.At({v.width * 0.5f + 0.75f, 0, -v.depth * 0.15f}) : v.At({v.width * 0.5f + 0.15f, 0, v.depth * 0.3f});
      way.push_back(at);
      if (i == 3 || i == 6 || i > 7) knots.push_back(Ellipsoid(at, {0.15f, i == 3 ? 0.9f : 0.34f, 0.13f}));
    }
    way.push_back({2.7f, 101.6f, -1.4f});
    for (const Vec at : {Vec(2.4f, 99.4f, -4.2f), Vec(1.9f, 97.2f, -5.9f), Vec(1.5f, 95.2f, -7.0f), Vec(0.9f, 92.6f, -7.7f)}) way.push_back(at), knots.push_back(Ellipsoid(at, {0.14f, 0.28f, 0.13f}));
    return Tube(way, 0.08f).Join(JoinAll(knots), 0.12f);
  });
  list.Add("plexus coeliacus", 380, [] {
    const Field knot = Ellipsoid({1.3f, 118.3f, -0.6f}, {0.55f, 0.7f, 0.16f}, {0, 30, 12});
    const Field strands = JoinAll({Tube({{1.3f, 118.7f, -0.6f}, {0.6f, 119.2f, 0.1f}, {0, 119.0f, 0.3f}}, 0.07f), Tube({{1.3f, 118.0f, -0.5f}, {0.7f, 117.6f, 0.1f}, {0, 117.5f, 0.3f}}, 0.07f), Tube({{1.2f, 117.8f, -0.5f}, {0.9f, 116.2f, 0.1f}, {0.8f, 114.4f, 0.7f}}, 0.07f, 0.05f), Tube({{1.6f, 118.2f, -0.8f}, {2.8f, 117.2f, -1.6f}, {4.2f, 116.4f, -2.4f}}, 0.07f, 0.05f),
                                   Tube({{1.4f, 118.8f, -0.7f}, {2.4f, 119.2f, -1.2f}}, 0.07f, 0.05f), Tube({{1.5f, 118.9f, -0.9f}, {1.9f, 120.6f, -2.6f}, {2.4f, 122.6f, -4.4f}}, 0.07f, 0.06f)}, 0.05f);
    return knot.Join(strands, 0.1f).Symmetric();
  });
}

void AddArm(ShapeList& list) {
  // Five roots, three trunks between the scalene muscles, three cords around the artery of the armpit.
  const Vec upper{5.0f, 146.6f, -0.3f}, middle{5.2f, 145.7f, -0.5f}, lower{5.3f, 144.9f, -0.6f};
  const Vec outerCord{14.4f, 138.9f, -0.1f}, rearCord{14.4f, 138.5f, -1.5f}, innerCord{14.2f, 137.7f, -1.0f};
  AddTree(list, "plexus brachialis", {{{Root(4), {3.6f, 149.0f, -0.6f}, upper}, 0.17f, 0.2f}, {{Root(5), {3.8f, 147.8f, -0.8f}, upper}, 0.17f, 0.2f}, {{Root(6), {3.9f, 146.8f, -1.0f}, middle}, 0.18f, 0.2f}, {{Root(7), {3.9f, 145.6f, -1.3f}, lower}, 0.18f, 0.2f}, {{Root(8), {3.8f, 144.7f, -1.6f}, lower}, 0.16f, 0.2f},
                                      {{upper, {7.8f, 144.2f, 0.1f}, {10.8f, 142.4f, 0.9f}, outerCord}, 0.22f, 0.19f}, {{middle, {7.9f, 143.9f, -0.4f}, {10.8f, 142.0f, -0.4f}, rearCord}, 0.21f, 0.19f}, {{lower, {7.9f, 143.2f, -0.3f}, {10.6f, 141.0f, -0.1f}, innerCord}, 0.21f, 0.19f},
                                      {{{7.2f, 144.6f, 0.0f}, {9.2f, 143.1f, -0.3f}}, 0.13f, 0.13f}, {{{7.2f, 143.7f, -0.3f}, {9.2f, 142.9f, -0.4f}}, 0.13f, 0.13f}}, Laid::Free);
  AddTree(list, "n. axillaris", {{{rearCord, {16.3f, 136.6f, -4.2f}, {18.8f, 136.8f, -5.3f}, {20.9f, 137.2f, -3.2f}}, 0.16f, 0.08f}, {{{18.8f, 136.8f, -5.3f}, {20.6f, 134.6f, -4.6f}, {21.8f, 131.0f, -4.2f}}, 0.08f, 0.05f}});
  AddTree(list, "n. musculocutaneus", {{{outerCord, {17.2f, 134.4f, 0.3f}, {19.9f, 124.4f, 0.0f}, {22.6f, 114.4f, 0.4f}}, 0.15f, 0.11f}, {{{22.6f, 114.4f, 0.4f}, {25.6f, 106.6f, 1.0f}, {27.4f, 98.0f, 0.8f}, {28.9f, 90.0f, 0.2f}}, 0.1f, 0.05f, Laid::Flat}});
  const Vec tunnel = InHand(0.4f, -2.8f, 1.35f), ring = InHand(-1.3f, -2.8f, 1.7f);
  AddTree(list, "n. medianus", {{{outerCord, {16.6f, 134.6f, -1.2f}}, 0.13f, 0.15f}, {{innerCord, {16.6f, 134.6f, -1.2f}, {18.0f, 128.6f, -1.8f}, {19.1f, 121.0f, -1.3f}, {20.1f, 114.2f, -0.4f}, {21.4f, 109.4f, 0.2f}, {22.8f, 104.4f, -0.4f}, {24.4f, 96.6f, -0.2f}, {26.5f, 89.6f, 0.5f}, InHand(0.2f, -0.6f, 1.3f), tunnel}, 0.17f, 0.14f}});
  AddTree(list, "n. ulnaris", {{{innerCord, {16.7f, 131.4f, -2.8f}, {18.1f, 121.6f, -3.6f}, {19.4f, 113.6f, -5.0f}, {19.8f, 110.4f, -5.0f}, {20.8f, 105.6f, -2.8f}, {22.6f, 96.8f, -1.2f}, {24.9f, 89.0f, -0.2f}, InHand(-1.8f, -0.2f, 1.4f), ring}, 0.16f, 0.12f}});
  AddTree(list, "n. radialis", {{{rearCord, {16.8f, 132.2f, -3.6f}, {18.6f, 128.0f, -5.0f}, {21.0f, 122.6f, -4.6f}, {23.1f, 116.8f, -2.4f}, {23.7f, 111.8f, -0.9f}}, 0.2f, 0.15f}, {{{23.7f, 111.8f, -0.9f}, {25.4f, 105.0f, -0.4f}, {27.6f, 96.0f, -0.1f}, {29.3f, 89.6f, -1.6f}, InHand(2.2f, -2.2f, -1.2f)}, 0.1f, 0.06f}, {{{23.7f, 111.8f, -0.9f}, {25.4f, 107.4f, -2.6f}, {25.7f, 102.6f, -4.9f}, {26.4f, 94.0f, -4.4f}, {27.2f, 88.0f, -3.2f}}, 0.11f, 0.06f}});
  AddTree(list, "n. cutaneus antebrachii medialis", {{{innerCord, {16.6f, 130.0f, -1.6f}, {17.6f, 121.0f, -1.6f}}, 0.09f, 0.08f}, {{{17.6f, 121.0f, -1.6f}, {19.4f, 111.6f, -0.4f}, {20.6f, 102.0f, 0.0f}, {23.4f, 91.4f, 0.2f}}, 0.08f, 0.05f, Laid::Flat}});
  std::vector<Run> digital = Runs(AlongFingers(0.16f), 0.08f, 0.05f);
  for (size_t i = 0; i < digital.size(); ++i) digital[i].way.insert(digital[i].way.begin(), i < 7 ? tunnel : ring);  // the little finger's side belongs to the ulnar nerve
  AddTree(list, "nn. digitales palmares", digital, Laid::Free);
}

void AddLeg(ShapeList& list) {
  const Vec groin{8.5f, 93.8f, 5.7f}, thigh{5.6f, 105.0f, -1.9f};
  AddTree(list, "plexus lumbalis", {{{Root(20), {3.9f, 113.4f, -3.4f}, {4.7f, 109.4f, -2.8f}, thigh}, 0.13f, 0.17f}, {{Root(21), {4.2f, 110.4f, -3.0f}, thigh}, 0.15f, 0.18f}, {{Root(22), {4.4f, 107.4f, -2.6f}, thigh}, 0.17f, 0.2f}, {{Root(23), {4.3f, 104.9f, -2.4f}, thigh}, 0.15f, 0.18f}, {{{4.4f, 107.4f, -2.6f}, {4.2f, 104.0f, -2.2f}}, 0.12f, 0.13f}}, Laid::Free);
  AddTree(list, "n. femoralis", {{{thigh, {7.4f, 101.2f, 0.4f}, {8.6f, 97.0f, 4.2f}, groin}, 0.26f, 0.24f}, {{groin, {9.4f, 88.6f, 5.6f}, {10.6f, 81.0f, 5.2f}, {11.4f, 72.0f, 4.6f}}, 0.13f, 0.06f}, {{groin, {8.3f, 88.0f, 6.4f}, {8.4f, 80.0f, 6.0f}, {7.0f, 68.0f, 5.2f}}, 0.13f, 0.06f}, {{groin, {9.0f, 89.0f, 7.0f}, {10.2f, 82.0f, 8.0f}, {9.6f, 72.0f, 8.0f}}, 0.1f, 0.05f}});
  AddTree(list, "n. cutaneus femoris lateralis", {{{{4.9f, 108.6f, -3.0f}, {8.4f, 104.6f, -3.2f}, {11.4f, 101.6f, 2.4f}, {11.6f, 98.6f, 5.6f}}, 0.1f, 0.09f}, {{{11.6f, 98.6f, 5.6f}, {13.6f, 91.0f, 6.6f}, {14.6f, 80.0f, 6.0f}, {13.8f, 66.0f, 5.0f}}, 0.09f, 0.05f, Laid::Flat}});
  AddTree(list, "n. obturatorius", {{{{4.2f, 104.0f, -2.2f}, {4.5f, 99.6f, -3.0f}, {5.3f, 95.0f, -0.6f}, {4.9f, 91.2f, 2.8f}, {5.2f, 88.4f, 4.6f}}, 0.15f, 0.13f}, {{{5.2f, 88.4f, 4.6f}, {6.0f, 82.0f, 4.8f}, {6.2f, 72.0f, 3.2f}}, 0.1f, 0.05f}, {{{5.2f, 88.4f, 4.6f}, {6.6f, 82.6f, 2.4f}, {7.2f, 73.0f, 0.4f}}, 0.1f, 0.05f}});
  AddTree(list, "n. saphenus", {{{groin, {7.9f, 86.0f, 5.9f}, {7.2f, 77.0f, 4.9f}, {6.2f, 67.0f, 2.8f}, {4.2f, 57.0f, 0.2f}, {3.3f, 50.0f, -1.0f}}, 0.11f, 0.09f}, {{{3.3f, 50.0f, -1.0f}, {3.8f, 42.0f, -0.6f}, {4.9f, 30.0f, -0.6f}, {5.4f, 17.0f, -0.4f}, {4.9f, 8.0f, 0.2f}, {5.2f, 4.8f, 3.6f}}, 0.08f, 0.05f, Laid::Flat}});

  const Vec gate{4.3f, 94.7f, -6.3f};
  AddTree(list, "plexus sacralis", {{{Root(24), {3.5f, 100.6f, -2.5f}, {4.5f, 97.8f, -4.4f}, gate}, 0.24f, 0.26f}, {{{2.3f, 99.4f, -4.2f}, {3.9f, 97.6f, -5.0f}, gate}, 0.24f, 0.26f}, {{{2.0f, 97.3f, -5.7f}, {3.6f, 96.2f, -6.0f}, gate}, 0.22f, 0.25f}, {{{1.7f, 95.3f, -6.9f}, {3.4f, 95.0f, -6.8f}, gate}, 0.18f, 0.2f}, {{{1.4f, 93.5f, -7.6f}, {3.0f, 94.2f, -7.2f}, gate}, 0.12f, 0.1f}, {{{3.0f, 94.2f, -7.2f}, {3.5f, 92.4f, -4.4f}, {2.7f, 90.8f, -1.3f}}, 0.12f, 0.1f}}, Laid::Free);
  AddTree(list, "n. gluteus superior", {{{{4.4f, 97.0f, -4.8f}, {5.0f, 94.9f, -7.2f}, {7.6f, 96.0f, -8.2f}, {10.4f, 98.0f, -6.6f}, {13.2f, 98.6f, -1.6f}, {14.0f, 96.6f, 2.8f}}, 0.12f, 0.06f}});
  const Vec fork{8.7f, 60.0f, -5.0f}, neck{12.5f, 43.4f, -0.8f};
  list.Add("n. ischiadicus", 300, [=] { return Sweep({{gate, 0.5f, 0.28f}, {{6.6f, 92.3f, -7.2f}, 0.62f, 0.3f}, {{9.2f, 88.4f, -6.0f}, 0.55f, 0.32f}, {{9.3f, 80.0f, -5.2f}, 0.46f, 0.33f}, {{9.1f, 70.0f, -4.9f}, 0.42f, 0.32f}, {fork, 0.4f, 0.28f}}); });
  const std::vector<Vec> tibial = {fork, {8.6f, 52.0f, -6.0f}, {8.6f, 44.6f, -5.0f}, {8.9f, 36.0f, -4.5f}, {8.1f, 26.0f, -4.8f}, {6.5f, 14.0f, -5.4f}, {5.1f, 6.0f, -5.0f}};
  AddTree(list, "n. tibialis", {{tibial, 0.3f, 0.19f}});
  AddTree(list, "n. fibularis communis", {{{fork, {10.4f, 53.0f, -5.2f}, {11.8f, 47.4f, -4.2f}, {12.8f, 44.6f, -2.6f}, neck}, 0.22f, 0.19f}});
  AddTree(list, "n. fibularis superficialis", {{{neck, {12.0f, 36.0f, 0.2f}, {11.5f, 26.0f, 0.8f}}, 0.14f, 0.12f}, {{{11.5f, 26.0f, 0.8f}, {10.2f, 15.0f, 1.2f}, {9.4f, 8.2f, 2.0f}, {8.0f, 4.8f, 6.6f}, {7.6f, 3.2f, 10.4f}}, 0.1f, 0.05f, Laid::Flat}, {{{9.4f, 8.2f, 2.0f}, {10.6f, 4.6f, 5.4f}, {11.4f, 3.0f, 8.6f}}, 0.07f, 0.05f, Laid::Flat}});
  AddTree(list, "n. fibularis profundus", {{{neck, {10.4f, 39.4f, 0.4f}, {9.8f, 28.0f, 0.2f}, {8.9f, 17.0f, 0.6f}, {7.9f, 9.0f, 1.2f}, {7.3f, 5.8f, 4.4f}, {7.5f, 3.2f, 9.0f}}, 0.13f, 0.06f}});
  AddTree(list, "n. suralis", {{{{8.9f, 47.0f, -6.6f}, {8.9f, 36.0f, -7.6f}, {9.6f, 20.0f, -6.4f}, {10.9f, 7.0f, -5.6f}, {12.0f, 3.6f, 0.6f}, {13.4f, 2.6f, 6.0f}}, 0.09f, 0.05f}}, Laid::Flat);
  AddTree(list, "n. plantaris medialis", {{{tibial.back(), {4.9f, 3.2f, -2.0f}, {6.2f, 1.9f, 2.6f}, {7.3f, 1.4f, 7.6f}, {7.6f, 1.0f, 11.0f}}, 0.12f, 0.06f}});
  AddTree(list, "n. plantaris lateralis", {{{tibial.back(), {5.8f, 2.9f, -3.0f}, {9.0f, 1.6f, 0.0f}, {11.2f, 1.4f, 4.0f}, {12.6f, 1.1f, 7.6f}}, 0.12f, 0.06f}});
}

const Shapes shapes([](ShapeList& list) {
  AddTrunk(list);
  AddArm(list);
  AddLeg(list);
});

}  // namespace
}  // namespace sample
