// Arteries and veins of arms and legs. The deep veins keep to the arteries, the others run under the skin.
#include "body/landmarks.h"
#include "body/vessels/Vessel.h"

namespace sample {
namespace {

using namespace mark;

std::vector<Vec> Back(std::vector<Vec> way) {
  std::reverse(way.begin(), way.end());
  return way;
}

void AddArm(ShapeList& list) {
  const Vec firstRib{6.9f, 143.1f, 0.4f}, armpit{16.3f, 135.2f, -1.9f}, elbow{22.0f, 109.2f, 0.3f};
  const std::vector<Vec> arm = {{1.9f, 140.9f, -0.6f}, {2.7f, 143.0f, -0.4f}, {4.6f, 144.2f, 0.0f}, firstRib, {10.4f, 141.6f, 0.6f}, {13.7f, 139.0f, -0.6f}, armpit, {17.7f, 129.4f, -2.4f}, {18.9f, 121.4f, -2.0f}, {20.2f, 114.4f, -0.9f}, elbow, {21.9f, 104.6f, -0.5f}, {23.2f, 96.4f, -0.4f}, {25.3f, 88.8f, 0.3f}};
  // Below the thyroid gland a branch turns inwards behind the carotid artery.
  const Run toThyroid{{{4.0f, 144.1f, -0.1f}, {3.6f, 146.0f, -0.4f}, {2.5f, 146.8f, -0.1f}, {1.9f, 146.6f, 0.8f}}, 0.15f, 0.09f};
  AddTree(list, "a. subclavia", {{Stretch(arm, 0, 3), 0.46f, 0.42f}, toThyroid}, Laid::Free);
  AddTree(list, "a. subclavia_CLONED", {{{{-2.7f, 142.8f, 0.5f}, {-4.4f, 144.1f, 0.1f}, Mirror(firstRib)}, 0.46f, 0.42f}, {Mirrored(toThyroid.way), toThyroid.first, toThyroid.last}}, Laid::Free);
  const std::vector<Vec> axillary = Stretch(arm, 3, 6), brachial = Stretch(arm, 6, 10);
  AddTree(list, "a. axillaris", {{axillary, 0.42f, 0.37f}});
  AddTree(list, "a. brachialis", {{brachial, 0.36f, 0.3f}});
  AddTree(list, "a. circumflexa humeri posterior", {{{{16.1f, 135.9f, -1.9f}, {16.8f, 135.7f, -4.4f}, {19.4f, 136.2f, -4.9f}, {20.9f, 136.6f, -2.6f}}, 0.16f, 0.1f}});
  AddTree(list, "a. profunda brachii", {{{{16.9f, 132.0f, -2.2f}, {18.2f, 129.0f, -4.4f}, {20.8f, 123.0f, -4.6f}, {22.6f, 117.6f, -3.0f}, {23.2f, 112.6f, -1.9f}}, 0.18f, 0.1f}});

  const std::vector<Vec> radial = {elbow, {22.7f, 107.2f, 0.7f}, {24.2f, 103.6f, 0.6f}, {26.4f, 95.6f, 0.3f}, {28.6f, 88.6f, 0.1f}}, ulnar = Stretch(arm, 10, 13);
  AddTree(list, "a. radialis", {{radial, 0.2f, 0.17f}, {{radial.back(), InHand(2.2f, -0.4f, 0.3f), InHand(2.35f, -1.8f, -0.9f), InHand(1.9f, -3.1f, -0.9f)}, 0.17f, 0.14f}});
  AddTree(list, "a. ulnaris", {{ulnar, 0.22f, 0.18f}, {{ulnar.back(), InHand(-1.5f, 0.2f, 1.5f), InHand(-1.3f, -1.6f, 1.75f)}, 0.18f, 0.15f}});
  AddTree(list, "arcus palmaris superficialis", {{{InHand(-1.3f, -1.6f, 1.75f), InHand(-1.3f, -4.2f, 1.6f), InHand(-0.3f, -5.7f, 1.5f), InHand(1.1f, -5.3f, 1.6f), InHand(2.0f, -3.6f, 1.9f), InHand(2.2f, -1.0f, 1.2f)}, 0.15f, 0.11f}}, Laid::Free);
  AddTree(list, "arcus palmaris profundus", {{{InHand(1.9f, -3.1f, -0.9f), InHand(1.7f, -4.0f, 0.3f), InHand(0.4f, -4.4f, 0.75f), InHand(-1.0f, -4.0f, 0.9f), InHand(-1.6f, -2.6f, 1.4f)}, 0.13f, 0.1f}}, Laid::Free);

  // They begin in the arch, which hides what joins them.
  std::vector<Run> digital = Runs(AlongFingers(0), 0.09f, 0.05f);
  digital.insert(digital.begin(), {{InHand(-1.3f, -4.2f, 1.6f), InHand(-0.3f, -5.7f, 1.5f), InHand(1.1f, -5.3f, 1.6f), InHand(2.0f, -3.6f, 1.9f)}, 0.09f, 0.09f});
  AddTree(list, "aa. digitales palmares", digital, Laid::Free);

  const Vec veinRib{6.9f, 143.3f, 1.5f};
  AddTree(list, "v. subclavia", {{{veinRib, {5.6f, 142.9f, 2.0f}, {4.4f, 142.4f, 1.9f}}, 0.5f, 0.54f}}, Laid::Free);
  const std::vector<Vec> vein = {veinRib, {10.4f, 140.8f, 1.2f}, {13.4f, 138.2f, -0.3f}, {15.4f, 135.0f, -1.6f}, {16.5f, 131.4f, -2.2f}};
  AddTree(list, "v. axillaris", {{Back(vein), 0.42f, 0.48f}});
  std::vector<Vec> inner = Beside(brachial, {-0.42f, 0, -0.15f}), outer = Beside(brachial, {0.1f, 0, 0.42f});
  inner.erase(inner.begin(), inner.begin() + 2), outer.erase(outer.begin(), outer.begin() + 2);
  inner.front() = outer.front() = vein.back();
  AddTree(list, "vv. brachiales", {{Back(inner), 0.17f, 0.28f}, {Back(outer), 0.14f, 0.2f}});
  AddTree(list, "vv. radiales", {{Back(Beside(radial, {-0.26f, 0, 0.05f})), 0.1f, 0.13f}, {Back(Beside(radial, {0.26f, 0, 0.05f})), 0.1f, 0.13f}});
  AddTree(list, "vv. ulnares", {{Back(Beside(ulnar, {-0.28f, 0, 0.05f})), 0.1f, 0.13f}, {Back(Beside(ulnar, {0.28f, 0, 0.05f})), 0.1f, 0.13f}});

  AddTree(list, "v. cephalica", {{{InHand(2.4f, -1.2f, -1.3f), {29.4f, 91.0f, -2.4f}, {28.4f, 98.0f, -0.6f}, {26.3f, 106.4f, 0.8f}, {24.4f, 113.2f, 0.6f}, {23.2f, 121.0f, 0.4f}, {21.6f, 130.0f, 2.0f}, {17.6f, 137.6f, 3.6f}}, 0.17f, 0.24f}, {{{17.6f, 137.6f, 3.6f}, {14.8f, 140.0f, 3.4f}, {12.4f, 140.8f, 2.4f}, {10.6f, 140.6f, 1.2f}}, 0.24f, 0.24f, Laid::Free}}, Laid::Flat);
  AddTree(list, "v. basilica", {{{InHand(-2.6f, -1.4f, -1.2f), {23.2f, 92.0f, -3.4f}, {20.8f, 100.0f, -3.0f}, {19.6f, 107.4f, -1.8f}, {19.2f, 113.6f, -1.2f}, {18.0f, 120.6f, -1.6f}}, 0.16f, 0.22f}, {{{18.0f, 120.6f, -1.6f}, {17.3f, 126.6f, -2.2f}, vein.back()}, 0.22f, 0.28f}}, Laid::Flat);
  AddTree(list, "v. mediana cubiti", {{{{26.0f, 107.0f, 0.8f}, {22.9f, 110.2f, 1.2f}, {19.7f, 113.0f, -0.6f}}, 0.19f, 0.19f}}, Laid::Flat);

  // A net on the back of the hand: from the gaps between the knuckles to an arch, and on to both sides of the wrist.
  std::vector<Run> net;
  const auto back = [](float x, float y) { return InHand(x, y, -1.3f); };
  const Vec arch[] = {back(2.5f, -4.4f), back(1.5f, -5.9f), back(0.1f, -6.3f), back(-1.4f, -5.9f), back(-2.5f, -4.2f)};
  net.push_back({{back(2.4f, -1.2f), arch[0], arch[1], arch[2], arch[3], arch[4], back(-2.6f, -1.4f)}, 0.14f, 0.14f});
  for (int gap = 0; gap < 4; ++gap) {
    const float x = Mix(1.9f, -2.3f, float(gap) / 3);
    net.push_back({{arch[gap], back(x, -8.2f + 0.2f * float(gap)), back(x + 0.1f, -9.2f + 0.4f * float(gap))}, 0.11f, 0.07f});
  }
  net.push_back({{arch[2], back(0.9f, -3.8f), back(1.6f, -1.2f), {28.4f, 90.0f, -3.2f}}, 0.1f, 0.08f});
  AddTree(list, "rete venosum dorsale manus", net, Laid::Flat);
}

void AddLeg(ShapeList& list) {
  const Vec groin{7.2f, 94.0f, 5.9f}, gap{6.3f, 62.5f, -0.6f}, hollow{8.5f, 43.4f, -3.4f}, ankle{5.0f, 6.2f, -4.4f};
  const std::vector<Vec> leg = {groin, {7.5f, 91.4f, 6.4f}, {7.2f, 87.0f, 6.0f}, {6.7f, 78.0f, 4.6f}, {6.2f, 69.0f, 2.2f}, gap, {7.5f, 56.0f, -2.9f}, {8.3f, 49.4f, -4.2f}, hollow, {8.7f, 36.0f, -3.9f}, {8.0f, 26.0f, -4.2f}, {6.6f, 14.0f, -4.8f}, ankle};
  const std::vector<Vec> femoral = Stretch(leg, 0, 5), popliteal = Stretch(leg, 5, 8);
  AddTree(list, "a. femoralis", {{femoral, 0.46f, 0.38f}});
  AddTree(list, "a. profunda femoris", {{{{7.2f, 90.4f, 6.0f}, {8.6f, 85.6f, 3.9f}, {8.6f, 77.0f, 1.8f}, {8.8f, 66.0f, -1.2f}}, 0.32f, 0.14f}, {{{8.5f, 86.0f, 4.1f}, {11.6f, 84.8f, 4.2f}, {14.2f, 86.6f, 2.0f}}, 0.18f, 0.09f}, {{{8.6f, 80.0f, 2.4f}, {9.8f, 78.0f, -2.4f}, {12.4f, 76.6f, -2.8f}}, 0.14f, 0.08f}, {{{8.6f, 73.0f, 0.8f}, {9.8f, 71.0f, -2.6f}, {12.2f, 69.6f, -2.4f}}, 0.13f, 0.08f}});
  AddTree(list, "a. poplitea", {{popliteal, 0.38f, 0.33f}});
  const Vec instep{7.6f, 9.0f, 1.0f};
  const std::vector<Vec> anterior = {hollow, {9.7f, 41.6f, -1.4f}, {9.8f, 38.6f, 0.0f}, {9.4f, 28.0f, -0.2f}, {8.6f, 17.0f, 0.2f}, instep}, posterior = Stretch(leg, 8, 12);
  AddTree(list, "a. tibialis anterior", {{anterior, 0.22f, 0.17f}});
  AddTree(list, "a. tibialis posterior", {{posterior, 0.26f, 0.18f}});
  AddTree(list, "a. fibularis", {{{{8.7f, 38.4f, -3.8f}, {10.0f, 31.0f, -3.9f}, {10.3f, 18.0f, -4.5f}, {9.8f, 7.0f, -5.6f}}, 0.19f, 0.11f}});
  std::vector<Run> dorsal = {{{instep, {6.9f, 6.4f, 2.6f}, {7.1f, 4.9f, 5.0f}, {7.4f, 3.5f, 7.6f}}, 0.17f, 0.12f}, {{{7.0f, 5.5f, 4.0f}, {9.2f, 4.3f, 5.2f}, {11.2f, 3.3f, 5.0f}}, 0.12f, 0.08f}};
  for (int ray = 2; ray <= 4; ++ray) {
    const auto a = ToeJoints(ray), b = ToeJoints(ray + 1);
    dorsal.push_back({{glm::mix(a[0], b[0], 0.5f) + Vec(0, 0.6f, 2.0f), glm::mix(a[1], b[1], 0.5f) + Vec(0, 0.7f, -0.2f)}, 0.08f, 0.05f});
  }
  AddTree(list, "a. dorsalis pedis", dorsal);
  AddTree(list, "a. plantaris medialis", {{{ankle, {4.9f, 3.6f, -2.2f}, {5.9f, 2.2f, 2.4f}, {6.7f, 1.5f, 7.4f}}, 0.13f, 0.08f}});
  const std::vector<Vec> sole = {ankle, {5.7f, 3.2f, -3.0f}, {8.6f, 1.8f, -0.6f}, {10.8f, 1.7f, 3.4f}, {9.9f, 2.2f, 6.0f}, {8.3f, 2.5f, 6.4f}, {7.0f, 2.9f, 5.6f}};
  std::vector<Run> plantar = {{sole, 0.16f, 0.12f}};
  for (int ray = 1; ray <= 4; ++ray) {
    const auto a = ToeJoints(ray), b = ToeJoints(ray + 1);
    plantar.push_back({{Vec(Mix(8.6f, 10.5f, float(ray - 1) / 3), 2.3f, Mix(6.3f, 5.4f, float(ray - 1) / 3)), glm::mix(a[1], b[1], 0.5f) - Vec(0, 0.5f, 0.2f)}, 0.08f, 0.06f});
  }
  AddTree(list, "a. plantaris lateralis", plantar);

  // First on the inner side of the artery, then behind it.
  std::vector<Vec> vein = {{6.2f, 93.6f, 5.7f}};
  for (size_t i = 1; i <= 8; ++i) vein.push_back(leg[i] + glm::mix(Vec(-0.95f, -0.2f, -0.4f), Vec(0.35f, 0, -0.8f), Smooth(2, 7, float(i))));
  AddTree(list, "v. femoralis", {{Back(Stretch(vein, 0, 5)), 0.42f, 0.47f}});
  AddTree(list, "v. profunda femoris", {{{{9.2f, 66.6f, -1.5f}, {8.2f, 77.0f, 1.1f}, {7.9f, 85.4f, 3.2f}, {6.4f, 89.0f, 5.3f}}, 0.15f, 0.32f}, {{{12.6f, 75.8f, -2.6f}, {9.9f, 77.2f, -2.6f}, {8.2f, 79.4f, 1.6f}}, 0.09f, 0.15f}});
  const std::vector<Vec> behindKnee = Stretch(vein, 5, 8);
  AddTree(list, "v. poplitea", {{Back(behindKnee), 0.36f, 0.42f}});
  const auto pair = [&](const char* id, std::vector<Vec> way) {
    std::vector<Vec> left = Beside(way, {-0.3f, 0, -0.1f}), right = Beside(way, {0.3f, 0, -0.1f});
    left.front() = right.front() = behindKnee.back();
    AddTree(list, id, {{Back(left), 0.11f, 0.17f}, {Back(right), 0.11f, 0.17f}});
  };
  pair("vv. tibiales anteriores", anterior);
  pair("vv. tibiales posteriores", posterior);

  const Vec inner{5.4f, 4.6f, 3.0f}, outer{11.4f, 4.2f, 1.6f};
  AddTree(list, "v. saphena magna", {{{inner, {4.6f, 8.0f, -0.6f}, {5.0f, 17.0f, -1.4f}, {4.4f, 30.0f, -2.2f}, {3.4f, 42.0f, -2.4f}, {2.8f, 50.0f, -2.6f}, {2.4f, 60.0f, 0.4f}, {3.0f, 72.0f, 4.4f}, {5.4f, 84.0f, 7.2f}, {6.4f, 88.6f, 7.4f}}, 0.17f, 0.27f}, {{{6.4f, 88.6f, 7.4f}, {6.3f, 90.4f, 5.8f}}, 0.27f, 0.27f}}, Laid::Flat);
  AddTree(list, "v. saphena parva", {{{outer, {11.2f, 7.0f, -4.6f}, {9.6f, 14.0f, -6.0f}, {8.4f, 26.0f, -7.0f}, {8.5f, 38.0f, -7.6f}, {8.5f, 45.0f, -6.6f}}, 0.15f, 0.2f}, {{{8.5f, 45.0f, -6.6f}, {8.6f, 48.2f, -5.4f}}, 0.2f, 0.2f}}, Laid::Flat);
  std::vector<Run> net = {{{inner, {6.6f, 4.4f, 6.4f}, {8.6f, 4.0f, 7.2f}, {10.6f, 3.4f, 5.6f}, outer}, 0.15f, 0.14f}};
  for (int ray = 1; ray <= 4; ++ray) {
    const auto a = ToeJoints(ray), b = ToeJoints(ray + 1);
    const Vec knuckle = glm::mix(a[1], b[1], 0.5f) + Vec(0, 1.6f, 0.4f);
    net.push_back({{Vec(Mix(6.8f, 10.4f, float(ray - 1) / 3), 4.2f, Mix(6.6f, 5.8f, float(ray - 1) / 3)), knuckle - Vec(0, 0, 1.6f), knuckle}, 0.1f, 0.07f});
  }
  AddTree(list, "arcus venosus dorsalis pedis", net, Laid::Flat);
}

const Shapes shapes([](ShapeList& list) {
  AddArm(list);
  AddLeg(list);
});

}  // namespace
}  // namespace sample
