// Arteries and veins of arms and legs. The deep veins keep to the arteries, the others run under the skin.
#include <array>

#include "body/landmarks.h"
#include "body/vessels/Ways.h"

namespace sample {
namespace {

using namespace mark;

// Works on its own copy, so the caller's list keeps its order. Several veins are noted from the
// heart outwards, so that their far end can serve as a joint for others, and are turned here just
// before they become a run. The first radius of the run then belongs to the far, thin end. The
// calls on a whole Trunk in AddLeg go to another overload, as their result has a Part.
std::vector<Vec> Back(std::vector<Vec> way) {
  std::reverse(way.begin(), way.end());
  return way;
}

// Vessels are joined by sharing points: the same named or written out position ends one run and
// begins the next, so a joint has to be moved in both. Each id under .with or .into belongs to a
// tree added further up in this function; keep that order when adding vessels.
void AddArm(ShapeList& list) {
  // Z grows towards the front of the body, so -backwards means forwards in the lists of muscles
  // below.
  const Vec backwards{0, 0, -1}, firstRib = OverFirstRib;
  // Ends on firstRib with radius 0.42, just where the way of the arm begins with the same radius,
  // so the artery goes on without a step.
  const std::vector<Vec> chest = {{1.9f, 140.9f, -0.6f}, {2.7f, 143.0f, -0.4f}, {4.6f, 144.2f, -0.2f}, {6.2f, 144.4f, -0.1f}, firstRib};
  // Below the thyroid gland a branch turns inwards behind the carotid artery.
  const Run toThyroid{{{4.0f, 144.1f, -0.1f}, {3.6f, 146.0f, -0.4f}, {2.5f, 146.8f, -0.1f}, {1.9f, 146.6f, 0.95f}}, 0.15f, 0.09f};
  // Another two reach the upper and the inner border of the shoulder blade.
  const std::vector<Run> branches = {toThyroid, {{{6.9f, 144.1f, 0.1f}, {7.7f, 144.85f, -0.55f}, {8.5f, 144.6f, -1.2f}, {10.0f, 143.7f, -3.1f}}, 0.13f, 0.07f, Laid::Deep},
                                     {{{7.7f, 144.85f, -0.55f}, {7.4f, 145.0f, -1.5f}, {7.25f, 145.3f, -2.9f}, {7.55f, 145.85f, -5.2f}, {7.1f, 144.85f, -6.7f}, {6.75f, 143.6f, -8.1f}, {6.7f, 142.5f, -8.95f}, {6.55f, 140.8f, -10.0f}, {6.5f, 139.6f, -10.6f}}, 0.12f, 0.06f, Laid::Deep}};
  // The comma lets the insert happen first and then yields the vector; insert alone would return
  // an iterator. The stem stays the first run, with the branches after it in their order.
  const auto withBranches = [](const Run& stem, const std::vector<Run>& others) {
    std::vector<Run> runs{stem};
    return runs.insert(runs.end(), others.begin(), others.end()), runs;
  };
  // The vector beside a muscle is the side of it on which the vessel passes, as with soleus in the
  // leg, where the artery runs in front and the vector is front. Both subclavian arteries use this
  // one style.
  const TreeStyle underRhomboids{.laid = Laid::Free, .past = {{"m. rhomboideus major", -backwards}, {"m. rhomboideus minor", -backwards}, {"m. levator scapulae", -backwards}, {"m. serratus posterior superior", backwards}, {"m. iliocostalis", backwards}, {"m. omohyoideus", Inwards}}};
  // AddTree returns a reference to the entry, so the number of triangles can still be changed
  // after the call. The change concerns this one tree.
  AddTree(list, "a. subclavia", withBranches({chest, 0.46f, 0.42f}, branches), underRhomboids).triangles += 40;
  // The stem is no mirror image of chest: it sets out at x -2.7 and height 142.8, the other at 1.9
  // and 140.9. From x 6.2 and -6.2 at height 144.4 outwards the two agree, and the branches are
  // mirrored as a whole. A change to chest near the heart therefore has no effect here.
  AddTree(list, "a. subclavia_CLONED", withBranches({{{-2.7f, 142.8f, 0.5f}, {-4.4f, 144.1f, -0.1f}, {-6.2f, 144.4f, -0.1f}, Mirror(firstRib)}, 0.46f, 0.42f}, Mirrored(branches)), underRhomboids).triangles += 40;
  // On the inner side of biceps to the hollow of the elbow.
  const Trunk arm = {{firstRib, {10.4f, 141.6f, 0.6f}, {13.4f, 139.2f, -0.4f}, {15.9f, 135.2f, -1.7f}, {16.5f, 132.8f, -1.8f}, {17.2f, 130.0f, -1.9f}, {18.2f, 126.0f, -2.2f}, {18.55f, 122.0f, -1.9f}, {18.95f, 118.0f, -1.1f}, ByElbow(-3.15f, 5.6f, 2.6f), ByElbow(-2.1f, 3.6f, 3.3f), ByElbow(-1.1f, 0.8f, 2.7f), ByElbow(0.25f, -1.3f, 2.2f)}, {0.42f, 0.41f, 0.39f, 0.38f, 0.37f, 0.36f, 0.35f, 0.34f, 0.33f, 0.33f, 0.32f, 0.31f, 0.3f}};
  // Radial and ulnar artery both begin with this point, and the veins beside them are joined close
  // to it.
  const Vec elbow = arm.way.back();
  const TreeStyle beforeBack{.past = {{"m. latissimus dorsi", -backwards}}};
  // The way of the arm has 13 points and as many radii. Index 4, at height 132.8 with radius 0.37,
  // ends this artery and begins the brachial one, which goes on to the last index, 12. A point put
  // in before it shifts both cuts, and needs a radius of its own.
  AddTree(list, "a. axillaris", {arm.Part(0, 4), {{{15.4f, 136.4f, -1.4f}, {14.8f, 135.5f, -3.0f}, {14.35f, 134.3f, -4.2f}, {13.9f, 132.8f, -5.0f}, {13.3f, 131.4f, -5.7f}}, 0.15f, 0.07f}}, beforeBack);
  AddTree(list, "a. brachialis", {arm.Part(4, 12)}, beforeBack);
  // Begins exactly on point 3 of the arm's way, written out again here; if that one moves, this
  // has to follow.
  AddTree(list, "a. circumflexa humeri posterior", {{{{15.9f, 135.2f, -1.7f}, {16.9f, 136.0f, -4.2f}, {18.0f, 136.0f, -4.7f}, {19.4f, 135.0f, -4.3f}, {20.9f, 133.9f, -3.6f}}, 0.15f, 0.06f}}, {.with = {"a. axillaris"}});
  // On the bone, in the groove of the radial nerve, and on to the artery of the forearm's outer side.
  AddTree(list, "a. profunda brachii", {{{{17.0f, 131.4f, -2.0f}, {17.8f, 129.0f, -3.1f}, {19.9f, 126.2f, -3.7f}, {20.9f, 123.6f, -3.6f}, {21.8f, 120.8f, -3.2f}, {22.5f, 117.4f, -2.9f}, ByElbow(0.9f, 1.8f, 1.3f), ByElbow(1.2f, -0.6f, 2.4f), ByElbow(1.2f, -3.0f, 2.7f)}, 0.18f, 0.08f}, {{{21.8f, 120.8f, -3.2f}, {22.7f, 117.4f, -4.2f}, ByElbow(0.9f, 3.4f, -1.4f), ByElbow(1.4f, 0.8f, -1.3f)}, 0.1f, 0.06f}}, {.with = {"a. brachialis"}, .through = {"m. triceps brachii"}});

  // Between brachioradialis and the flexors, over the superficial one's head from the radius; and below pronator teres and the superficial flexor of the fingers.
  const std::vector<Vec> radial = {elbow, ByElbow(1.2f, -3.0f, 2.7f), ByElbow(2.0f, -4.8f, 2.9f), {24.8f, 103.0f, -0.4f}, {25.4f, 100.0f, -0.2f}, {26.4f, 97.0f, -0.4f}, {27.35f, 94.0f, -0.75f}, InHand(0.85f, 4.27f, 1.11f), InHand(1.01f, 1.81f, 1.41f)};
  // The last point of this and of the radial way is used again through back(): both go on across
  // the wrist from there, and the radial one also receives the end of the superficial arch. The
  // veins beside the arteries are made from the same two lists.
  const std::vector<Vec> ulnar = {elbow, ByElbow(0.45f, -2.6f, 1.15f), ByElbow(0.15f, -4.6f, 0.2f), {22.7f, 103.0f, -1.6f}, {23.1f, 100.0f, -1.35f}, {23.9f, 97.0f, -1.4f}, {24.5f, 94.0f, -1.2f}, InHand(-1.81f, 4.61f, 0.84f), InHand(-1.56f, 2.05f, 1.04f)};
  // Below the tendons of the thumb on the bones of the wrist, then between the first two metacarpals.
  const Vec snuffbox = InHand(2.15f, -0.45f, 0.48f), intoPalm = InHand(2.33f, -2.95f, -0.1f);
  // The first is the end of the ulnar artery and the beginning of the superficial arch, the second
  // the place where the two runs of that arch meet, both with radius 0.12. In the same way
  // intoPalm links the radial artery to the deep arch.
  const Vec onRetinaculum = InHand(-1.05f, -1.8f, 1.74f), intoArch = InHand(-1.1f, -3.9f, 1.84f);
  // Shared by the ulnar artery and its veins, so that they stay on the same side of both muscles.
  const std::vector<Side> below = {{"m. pronator teres", backwards}, {"m. flexor digitorum superficialis", backwards}};
  // Passes in front of the superficial flexor of the fingers, while the ulnar artery passes behind
  // it; hence the opposite sign for the same muscle.
  AddTree(list, "a. radialis", {{radial, 0.2f, 0.17f}, {{radial.back(), snuffbox, InHand(2.25f, -1.1f, -0.05f), InHand(2.22f, -1.65f, -0.42f), InHand(2.18f, -2.2f, -0.6f), intoPalm}, 0.16f, 0.14f}}, {.past = {{"m. extensor pollicis longus", Inwards}, {"m. flexor digitorum superficialis", -backwards}}});
  AddTree(list, "a. ulnaris", {{ulnar, 0.22f, 0.18f}, {{ulnar.back(), InHand(-1.2f, 0.3f, 1.45f), InHand(-1.1f, -0.8f, 1.5f), onRetinaculum}, 0.18f, 0.15f, Laid::Free},
                                   {{ByElbow(0, -4.4f, 0.5f), ByElbow(0.45f, -6.0f, -0.3f), {23.6f, 103.0f, -3.9f}, {24.4f, 100.0f, -4.0f}, {24.9f, 97.0f, -3.6f}, {25.6f, 93.9f, -3.2f}}, 0.12f, 0.07f}}, {.past = below});
  // Palmar of the nerves to the fingers, below the aponeurosis.
  AddTree(list, "arcus palmaris superficialis", {{{onRetinaculum, InHand(-1.1f, -2.8f, 1.9f), intoArch}, 0.145f, 0.12f}, {{intoArch, InHand(-0.85f, -4.9f, 1.8f), InHand(-0.2f, -5.6f, 2.15f), InHand(1.1f, -5.3f, 2.08f), InHand(1.75f, -4.3f, 2.65f), InHand(1.85f, -3.3f, 2.65f), InHand(1.75f, -2.2f, 2.35f), InHand(1.5f, -1.0f, 2.0f), InHand(1.2f, 0.4f, 1.65f), radial.back()}, 0.12f, 0.1f}}, {.laid = Laid::Free, .through = {"m. abductor pollicis brevis"}});
  // Its last stretch comes up between the two muscles of the little finger's ball, beside the nerve's deep branch.
  AddTree(list, "arcus palmaris profundus", {{{intoPalm, InHand(2.4f, -3.6f, 0.15f), InHand(2.2f, -4.3f, 0.5f), InHand(1.5f, -4.6f, 0.82f), InHand(0.3f, -4.75f, 0.7f), InHand(-1.0f, -4.5f, 0.62f), InHand(-1.75f, -3.95f, 0.72f), InHand(-1.95f, -3.45f, 1.2f), InHand(-1.7f, -3.0f, 1.6f), InHand(-1.35f, -2.5f, 1.72f), InHand(-1.07f, -2.1f, 1.73f)}, 0.12f, 0.075f}}, {.laid = Laid::Free, .through = {"mm. interossei dorsales manus", "m. adductor pollicis"}});

  std::vector<Run> digital;
  // A stem can yield several runs, which are all appended to one list. The arteries of the fingers
  // thus become a single tree with a single number of triangles, lowered by 210 below.
  for (const FingerStem& stem : AlongFingers(Along::Arteries)) std::ranges::copy(Runs(stem, 0.1f, 0.035f), std::back_inserter(digital));
  AddTree(list, "aa. digitales palmares", digital, {.laid = Laid::Free, .into = {"arcus palmaris superficialis"}, .past = {{"m. abductor pollicis brevis", -backwards}, {"m. flexor pollicis brevis", -backwards}, {"m. flexor digiti minimi brevis manus", -backwards}, {"mm. lumbricales manus", -backwards}, {"m. flexor pollicis longus", -backwards}}}).triangles -= 210;

  // Listed towards the heart, so the radius grows along it. From VeinOverFirstRib it carries on
  // the axillary vein, which arrives there with 0.48 and is followed by 0.5.
  AddTree(list, "v. subclavia", {{{VeinOverFirstRib, {6.6f, 143.5f, 1.8f}, {5.6f, 143.1f, 2.0f}, {4.4f, 142.4f, 1.9f}}, 0.5f, 0.54f}}, Laid::Free);
  // With room for the nerves between it and the artery.
  const std::vector<Vec> vein = {VeinOverFirstRib, {8.6f, 142.7f, 1.35f}, {10.4f, 140.8f, 1.2f}, {12.3f, 138.9f, 0.2f}, {13.4f, 137.15f, -0.7f}, {14.6f, 135.1f, -1.6f}, {15.8f, 131.4f, -2.2f}};
  // Turned, because the list starts at the rib. Its far end, vein.back(), is the place where the
  // brachial veins and v. basilica come in, so moving that point moves three trees.
  AddTree(list, "v. axillaris", {{Back(vein), 0.33f, 0.48f}});
  // Two veins beside each artery, from the place where they join a larger one.
  const auto pair = [&](const char* id, const char* artery, const std::vector<Vec>& way, Vec apart, Vec joined, float first, float last, const std::vector<Side>& past = {}) {
    // The same offset with opposite signs puts one vein on either side of the artery.
    std::vector<Vec> inner = Beside(way, -apart), outer = Beside(way, apart);
    // Has to happen before the ways are turned: front() is still the end nearest the heart, and
    // after Back it is the last point, where both veins meet. The way must not be empty.
    inner.front() = outer.front() = joined;
    AddTree(list, id, {{Back(inner), first, last}, {Back(outer), first, last}}, {.with = {artery}, .past = past});
  };
  // Takes a copy, so radial and ulnar themselves do not grow. As above, the comma discards the
  // result of push_back, which is void, and returns the list.
  const auto onwards = [](std::vector<Vec> way, Vec place) { return way.push_back(place), way; };
  // Takes points 5 to 12 of the arm. Point 5, at height 130, does not survive: pair puts
  // vein.back(), at height 131.4, in its place, so the veins follow the artery from point 6 on.
  pair("vv. brachiales", "a. brachialis", {arm.way.begin() + 5, arm.way.end()}, {0.3f, 0, 0.3f}, vein.back(), 0.14f, 0.2f);
  pair("vv. radiales", "a. radialis", onwards(radial, InHand(2.1f, -0.45f, 0.78f)), {0.26f, 0, 0}, elbow + Vec(0.3f, 0, 0.3f), 0.1f, 0.13f, {{"m. flexor digitorum superficialis", -backwards}});
  // The joint is the same as for the radial veins: the elbow moved by 0.3 outwards and forwards,
  // the offset that the outer brachial vein has from its artery.
  pair("vv. ulnares", "a. ulnaris", onwards(ulnar, InHand(-1.2f, 0.3f, 1.45f)), {0.25f, 0, 0.14f}, elbow + Vec(0.3f, 0, 0.3f), 0.1f, 0.13f, below);

  // In the groove between deltoid and pectoralis major, and below the collarbone into the depth.
  const Vec groove{19.0f, 133.2f, 1.9f};
  // The two runs meet in groove with radius 0.22. The second has a Laid of its own, since it
  // leaves the skin there. The point ByElbow(4.0, -4.4, 4.0) is also where the link across the
  // elbow sets out, and that link ends on ByElbow(-3.1, 2.8, 2.0) of v. basilica.
  AddTree(list, "v. cephalica", {{{InHand(2.4f, -1.2f, -1.3f), InHand(2.3f, 4.18f, -0.35f), {28.4f, 98.0f, -0.6f}, ByElbow(4.0f, -4.4f, 4.0f), ByElbow(2.3f, -0.4f, 3.9f), ByElbow(1.5f, 2.4f, 3.8f), {23.2f, 121.0f, 0.4f}, {22.0f, 126.6f, 1.2f}, {20.6f, 130.4f, 1.5f}, groove}, 0.14f, 0.22f}, {{groove, {17.8f, 135.4f, 1.9f}, {16.2f, 137.6f, 2.2f}, {14.4f, 139.5f, 2.4f}, {12.9f, 140.75f, 2.3f}, {11.6f, 141.0f, 1.9f}, {10.5f, 140.75f, 1.2f}}, 0.22f, 0.24f, Laid::Free}}, {.laid = Laid::Flat, .into = {"v. axillaris"}});
  // Flat under the skin up to height 120.6, then deep to the beginning of the axillary vein.
  AddTree(list, "v. basilica", {{{InHand(-2.6f, -1.4f, -1.3f), {23.2f, 92.0f, -3.4f}, {20.8f, 100.0f, -3.0f}, ByElbow(-2.7f, -3.4f, 1.4f), ByElbow(-3.1f, 2.8f, 2.0f), {18.0f, 120.6f, -1.6f}}, 0.14f, 0.22f}, {{{18.0f, 120.6f, -1.6f}, {16.3f, 127.2f, -2.6f}, vein.back()}, 0.22f, 0.28f, Laid::Deep}}, Laid::Flat);
  // Into it comes the one on the front of the forearm.
  AddTree(list, "v. mediana cubiti", {{{{25.2f, 95.8f, 0.9f}, {24.9f, 98.0f, 1.0f}, {24.2f, 101.5f, 1.2f}, ByElbow(0.3f, -4.4f, 4.4f), ByElbow(0.6f, -0.6f, 4.4f)}, 0.06f, 0.13f, Laid::Flat}, {{{23.6f, 96.8f, 0.6f}, {23.8f, 99.0f, 0.8f}, {24.2f, 101.5f, 1.2f}}, 0.05f, 0.08f, Laid::Flat}, {{ByElbow(4.0f, -4.4f, 4.0f), ByElbow(0.6f, -0.6f, 4.4f), ByElbow(-3.1f, 2.8f, 2.0f)}, 0.18f, 0.18f}}, {.laid = Laid::Flat, .into = {"v. cephalica", "v. basilica"}});

  // A net on the back of the hand: from the gaps between the knuckles to an arch, and on to both sides of the wrist.
  std::vector<Run> net;
  // The third coordinate in the hand is negative towards its back, so the whole net lies at one
  // depth unless a point is given through InHand.
  const auto back = [](float x, float y) { return InHand(x, y, -1.3f); };
  // From the thumb's side to that of the little finger. The first four entries are indexed by the
  // gap they serve, the fifth serves the outer side of the little finger.
  const Vec arch[] = {back(2.5f, -4.4f), back(1.5f, -5.9f), back(0.1f, -6.3f), back(-1.4f, -5.9f), back(-2.5f, -4.2f)};
  // The two ends are the very points where v. cephalica and v. basilica begin, which closes the
  // net to the veins of the arm.
  net.push_back({{back(2.4f, -1.2f), back(2.95f, -2.4f), back(3.1f, -3.3f), arch[0], arch[1], arch[2], arch[3], arch[4], back(-2.6f, -1.4f)}, 0.12f, 0.14f});
  // Each gap takes up the veins of both fingers beside it, which run along the tendons.
  const auto fromFinger = [&](Vec joined, int ray, float towardsThumb) {
    constexpr float Over = 0.2f, Farther = 1.1f;  // the little finger is narrow for its tendon
    std::vector<Vec> way = AlongFingerBack(ray, ray == 5 ? Farther * towardsThumb : towardsThumb);
    // Halfway between the joint and the finger's first point the vein is lifted by 0.2 towards the
    // back of the hand. The middle is taken from way[0], so this must come before the joint itself
    // is inserted. The thumb, ray 1, does without it and is laid flat.
    if (ray > 1) way.insert(way.begin(), glm::mix(joined, way[0], 0.5f) - Over * HandAxes()[2]);
    way.insert(way.begin(), joined), net.push_back({way, 0.065f, 0.035f, ray == 1 ? Laid::Flat : Laid::Free});
  };
  // Gap 0 lies between thumb and forefinger. Gap 1 gives the forefinger its vein away from the
  // thumb and the middle finger the one towards it, and so on: rays gap + 1 and gap + 2. At gap 0
  // the first of them would be the thumb, which has a joint of its own further down.
  for (int gap = 0; gap < 4; ++gap) {
    const float x = std::array{3.38f, 1.6f, -0.4f, -2.2f}[size_t(gap)];  // beside the tendons
    // Y falls towards the fingertips, so the joints draw back towards the little finger: -8.6 at
    // gap 0, -7.4 at gap 3.
    const Vec joined = back(x + 0.1f, -8.6f + 0.4f * float(gap));
    // Unlike the veins of the arm this is listed away from the heart, so the larger radius comes
    // first.
    net.push_back({{arch[gap], back(x, -7.4f + 0.2f * float(gap)), joined}, 0.11f, 0.085f});
    if (gap > 0) fromFinger(joined, gap + 1, -1);
    fromFinger(joined, gap + 2, 1);
  }
  // The loop leaves the little finger with the vein on its thumb side; this is the other one,
  // straight from the end of the arch.
  fromFinger(arch[4], 5, -1);
  const Vec besideThumb = InHand(3.4f, -3.2f, -0.6f);
  net.push_back({{back(2.4f, -1.2f), InHand(2.9f, -2.2f, -0.9f), besideThumb}, 0.1f, 0.08f});
  for (const float side : {-1.f, 1.f}) fromFinger(besideThumb, 1, side);
  // A third way out of the net, from the middle of the arch over the wrist to the forearm.
  net.push_back({{arch[2], back(0.9f, -3.8f), back(1.6f, -1.2f), InHand(1.28f, 3.36f, -1.31f)}, 0.1f, 0.08f});
  AddTree(list, "rete venosum dorsale manus", net, Laid::Flat).triangles -= 170;
}

// The arteries come first, then the veins that refer to them. As in the arm, trees named under
// .with have been added before.
void AddLeg(ShapeList& list) {
  // Ankle ends the long way of the leg and begins both arteries of the sole; instep ends the
  // anterior tibial artery and begins the one on the back of the foot.
  const Vec front{0, 0, 1}, ankle{ByAnkle(-2.7f, -1.6f, -1.4f)}, instep{ByAnkle(0.3f, 1.2f, 2.6f)};
  // Under sartorius, through the gap of adductor magnus and behind the knee; then in front of soleus.
  const Trunk leg = {{ArteryInGroin, {6.35f, 91.0f, 6.5f}, {6.6f, 88.0f, 6.6f}, {6.65f, 85.0f, 6.35f}, {6.5f, 82.0f, 5.85f}, {6.2f, 79.0f, 5.1f}, {5.95f, 76.4f, 4.2f}, {6.05f, 73.0f, 2.95f}, {6.6f, 70.0f, 1.9f}, {7.25f, 67.0f, 1.15f}, {7.75f, 64.0f, 0.75f}, {8.05f, 61.0f, 0.0f}, {8.18f, 59.3f, -0.65f},
                      {8.3f, 57.5f, -1.7f}, ByKnee(0.5f, 6.0f, -2.8f), ByKnee(0.9f, 2.0f, -3.3f), ByKnee(1.0f, -1.0f, -3.9f), ByKnee(0.9f, -4.0f, -4.3f), ByKnee(0.8f, -5.4f, -3.95f),
                      ByKnee(0.7f, -7.4f, -3.3f), {8.9f, 38.0f, -2.9f}, {8.5f, 34.0f, -2.8f}, {8.1f, 30.0f, -3.0f}, {7.8f, 26.0f, -3.1f}, {7.5f, 22.0f, -3.3f}, {7.2f, 18.0f, -3.7f}, {7.0f, 16.0f, -4.2f}, ByAnkle(-1.0f, 6.2f, -1.9f), ByAnkle(-1.3f, 3.2f, -2.1f), ankle},
                     {0.46f, 0.45f, 0.44f, 0.43f, 0.42f, 0.41f, 0.4f, 0.39f, 0.38f, 0.37f, 0.36f, 0.35f, 0.35f, 0.35f, 0.34f, 0.34f, 0.33f, 0.32f, 0.31f, 0.25f, 0.25f, 0.24f, 0.24f, 0.23f, 0.23f, 0.22f, 0.21f, 0.2f, 0.19f, 0.18f}};
  // Indices into the way of the leg, which has 30 points and 30 radii: 12 is the point at height
  // 59.3, 18 the one where the anterior tibial artery leaves. The vein further down is cut with
  // Gap too, so its point 12 has to stay at the same height. Whoever adds a point above either
  // place must raise the index.
  constexpr size_t Gap = 12, Fork = 18;
  const std::vector<Side> calf = {{"m. soleus", front}, {"m. popliteus", -front}, {"m. tibialis posterior", -front}};
  const Vec fork = leg.way[Fork];
  AddTree(list, "a. femoralis", {leg.Part(0, Gap)}, {.past = calf});
  // The tree as a whole keeps in front of adductor magnus. The last two runs name that muscle
  // themselves, since they go to the back through it, the first of them from z 0.8 to -3.2.
  AddTree(list, "a. profunda femoris", {{{{6.42f, 90.4f, 6.55f}, {7.6f, 88.0f, 5.9f}, {8.5f, 85.0f, 4.6f}, {8.7f, 82.0f, 3.1f}, {8.5f, 77.0f, 1.0f}, {8.6f, 72.0f, -0.1f}, {8.8f, 69.0f, -0.9f}, {9.0f, 66.0f, -1.2f}}, 0.32f, 0.12f}, {{{8.1f, 86.6f, 5.35f}, {9.2f, 85.5f, 4.6f}, {10.0f, 83.6f, 4.2f}, {10.5f, 81.2f, 4.15f}, {10.8f, 78.8f, 4.4f}, {10.9f, 76.8f, 4.6f}}, 0.17f, 0.08f},
                                         {{{7.0f, 89.3f, 6.3f}, {7.9f, 89.3f, 5.0f}, {8.9f, 89.0f, 3.5f}, {9.2f, 88.4f, 1.8f}}, 0.13f, 0.06f}, {{{8.5f, 76.0f, 0.8f}, {9.9f, 75.6f, -0.3f}, {10.7f, 75.0f, -1.6f}, {11.1f, 74.4f, -2.9f}, {12.0f, 73.2f, -3.2f}}, 0.14f, 0.06f, {}, {"m. adductor magnus"}}, {{{8.65f, 71.4f, -0.2f}, {9.5f, 71.0f, -0.7f}, {10.2f, 70.4f, -1.6f}, {10.5f, 69.7f, -2.9f}, {11.3f, 68.4f, -3.1f}}, 0.13f, 0.05f, {}, {"m. adductor magnus"}}},
          {.with = {"a. femoralis"}, .past = {{"m. adductor magnus", front}, {"m. adductor longus", -front}}});
  AddTree(list, "a. poplitea", {leg.Part(Gap, Fork)}, {.past = calf});
  // In a soft bend beside the neck of the fibula through the gap above the membrane between the bones, then on its front.
  const std::vector<Vec> anterior = {fork, ByKnee(1.3f, -5.55f, -3.3f), ByKnee(1.85f, -5.75f, -2.5f), ByKnee(2.25f, -6.05f, -1.85f), ByKnee(2.38f, -6.65f, -1.4f), ByKnee(2.3f, -7.6f, -1.2f), {10.3f, 37.5f, -1.2f}, {10.1f, 34.0f, -1.15f}, {9.8f, 30.0f, -1.2f}, {9.5f, 26.0f, -1.2f}, {9.25f, 22.0f, -1.2f}, {8.9f, 18.0f, -1.0f}, ByAnkle(0.9f, 6.2f, 2.0f), ByAnkle(0.6f, 3.2f, 2.1f), instep};
  // Points 18 to 29 with their radii. The way serves the veins beside the artery, which need the
  // fork as first point because pair replaces it.
  const Trunk posterior = {{leg.way.begin() + Fork, leg.way.end()}, {leg.radii.begin() + Fork, leg.radii.end()}};
  AddTree(list, "a. tibialis anterior", {{anterior, 0.22f, 0.17f}}, {.with = {"a. poplitea"}, .past = {{"m. extensor hallucis longus", -front}}});
  AddTree(list, "a. tibialis posterior", {leg.Part(Fork, leg.way.size() - 1)}, {.past = calf});
  // Outwards and backwards in equal parts, about one unit long: it passes tibialis posterior
  // obliquely, where the other two muscles have a plain front or back.
  AddTree(list, "a. fibularis", {{{{8.9f, 39.2f, -3.1f}, {9.35f, 38.3f, -2.85f}, {9.8f, 37.0f, -2.9f}, {10.2f, 34.5f, -2.95f}, {10.4f, 32.0f, -2.9f}, {10.55f, 29.5f, -2.95f}, {10.6f, 27.0f, -3.1f}, {10.5f, 24.0f, -3.3f}, {10.25f, 20.0f, -3.2f}, {10.05f, 17.0f, -3.45f}, ByAnkle(2.1f, 6.2f, -1.0f), ByAnkle(2.0f, 2.2f, -1.8f), ByAnkle(2.1f, -0.8f, -2.6f)}, 0.19f, 0.11f}}, {.with = {"a. tibialis posterior"}, .past = {{"m. soleus", front}, {"m. popliteus", -front}, {"m. tibialis posterior", {0.7f, 0, -0.7f}}}});
  // Between the first two metatarsals into the arch of the sole.
  const Vec sunk{InFoot(-0.75f, 2.9f, 8.0f)};
  std::vector<Run> dorsal = {{{instep, ByAnkle(0.3f, -1.55f, 4.4f), InFoot(-0.1f, 5.1f, 6.8f), InFoot(-0.56f, 4.1f, 7.9f), sunk}, 0.17f, 0.12f}, {{InFoot(-0.4f, 4.9f, 7.7f), InFoot(-0.4f, 4.1f, 9.6f), InFoot(-0.3f, 3.3f, 11.4f)}, 0.09f, 0.06f}, {{InFoot(-0.2f, 5.2f, 7.3f), InFoot(0.3f, 4.9f, 7.6f), InFoot(1.0f, 4.2f, 7.8f), InFoot(1.6f, 3.9f, 7.9f), InFoot(2.9f, 3.3f, 7.9f), InFoot(4.4f, 2.8f, 8.0f), InFoot(4.95f, 2.4f, 9.0f)}, 0.1f, 0.03f}};
  // Starts with ray 2, as the gap beside the great toe has its run above. The end moves back with
  // the ray, by 0.9 at ray 2 and by 1.7 at ray 4.
  for (int ray = 2; ray <= 4; ++ray) {
    const auto a = ToeJoints(ray), b = ToeJoints(ray + 1);
    dorsal.push_back({{glm::mix(a[0], b[0], 0.5f) + Vec(0, 0.6f, 2.0f), glm::mix(a[1], b[1], 0.5f) + Vec(0, 0.7f, -0.1f - 0.4f * float(ray))}, 0.08f, 0.05f});
  }
  AddTree(list, "a. dorsalis pedis", dorsal, {.through = {"mm. interossei dorsales pedis", "m. adductor hallucis"}, .past = {{"m. extensor digitorum longus", Inwards}, {"m. extensor digitorum brevis", Inwards}}});
  // On to the inner side of the great toe, with a branch to its outer one.
  const Vec toToe{InFoot(-1.0f, 1.4f, 6.2f)};
  AddTree(list, "a. plantaris medialis", {{{ankle, InFoot(-2.95f, 4.85f, -0.3f), InFoot(-2.7f, 3.6f, 1.1f), InFoot(-1.7f, 2.75f, 2.8f), InFoot(-1.05f, 2.0f, 4.2f), InFoot(-0.95f, 1.6f, 5.2f), toToe, InFoot(-1.6f, 1.15f, 8.6f), InFoot(-2.3f, 0.88f, 10.0f), InFoot(-2.8f, 0.85f, 11.4f), InFoot(-2.8f, 0.95f, 12.8f), InFoot(-2.3f, 1.2f, 15.0f), InFoot(-1.95f, 1.15f, 16.8f)}, 0.12f, 0.06f}, {{toToe, InFoot(-0.55f, 1.3f, 9.4f)}, 0.08f, 0.06f}}, {.past = {{"m. flexor hallucis brevis", {0, -1, 0}}, {"m. flexor hallucis longus", {0, -1, 0}}}});
  const std::vector<Vec> sole = {ankle, InFoot(-2.35f, 4.8f, -1.0f), InFoot(-1.6f, 3.6f, -0.5f), InFoot(-1.05f, 2.6f, 0.2f), InFoot(-0.45f, 1.95f, 1.05f), InFoot(0.3f, 1.65f, 1.95f), InFoot(1.3f, 1.6f, 3.0f), InFoot(3.0f, 1.7f, 5.4f), InFoot(2.5f, 2.45f, 7.4f), InFoot(1.0f, 2.95f, 8.0f), sunk};
  std::vector<Run> plantar = {{sole, 0.16f, 0.12f}};
  for (int ray = 1; ray <= 4; ++ray) {
    const auto a = ToeJoints(ray), b = ToeJoints(ray + 1);
    // The starts are spread evenly along the arch, from x 8.6 at ray 1 to 10.5 at ray 4. The cast
    // to float matters: whole numbers divided by 3 would give 0 for the first three rays.
    plantar.push_back({{Vec(Mix(8.6f, 10.5f, float(ray - 1) / 3), 2.4f, Mix(5.1f, 4.5f, float(ray - 1) / 3)), glm::mix(a[1], b[1], 0.5f) - Vec(0, 0.15f, 0.2f)}, 0.08f, 0.06f});
  }
  AddTree(list, "a. plantaris lateralis", plantar, {.past = {{"m. quadratus plantae", {0, -1, 0}}, {"m. abductor hallucis", Inwards}}});

  // First on the inner side of the artery, then behind it.
  const Trunk vein = {{VeinInGroin, {5.4f, 91.0f, 6.3f}, {5.65f, 88.0f, 6.45f}, {5.65f, 85.0f, 6.25f}, {5.5f, 82.0f, 5.8f}, {5.3f, 79.0f, 4.9f}, {5.2f, 76.0f, 3.7f}, {5.4f, 73.0f, 2.3f}, {5.95f, 70.0f, 1.15f}, {6.75f, 67.0f, 0.35f}, {7.5f, 64.0f, -0.15f}, {8.0f, 61.0f, -1.0f}, {8.2f, 59.3f, -1.65f},
                       {8.6f, 57.5f, -2.6f}, ByKnee(0.6f, 6.0f, -3.8f), ByKnee(0.8f, 2.0f, -4.2f), ByKnee(0.8f, -1.0f, -4.7f), ByKnee(0.7f, -4.0f, -4.9f), ByKnee(0.7f, -5.2f, -4.6f)},
                      {0.47f, 0.47f, 0.46f, 0.45f, 0.44f, 0.43f, 0.42f, 0.41f, 0.4f, 0.39f, 0.38f, 0.37f, 0.37f, 0.37f, 0.37f, 0.37f, 0.36f, 0.35f, 0.33f}};
  const size_t last = vein.way.size() - 1;
  // The vein has 19 points, so last is 18. Turned round, its point 12 at the gap becomes index 18
  // - 12 = 6: from 6 to 18 it is the femoral vein, from 0 to 6 the popliteal one.
  AddTree(list, "v. femoralis", {Back(vein).Part(last - Gap, last)});
  // Already listed upwards, towards the heart, so it is not turned.
  AddTree(list, "v. profunda femoris", {{{{9.2f, 67.2f, -0.6f}, {8.3f, 71.0f, 0.6f}, {7.95f, 74.5f, 1.3f}, {8.0f, 80.0f, 2.7f}, {8.0f, 82.0f, 3.8f}, {7.75f, 82.8f, 4.6f}, {7.2f, 83.4f, 5.3f}, {6.5f, 83.7f, 5.55f}, {5.6f, 83.9f, 6.1f}}, 0.12f, 0.32f}}, {.with = {"v. femoralis"}, .past = {{"m. adductor longus", -front}}});
  AddTree(list, "v. poplitea", {Back(vein).Part(0, last - Gap)});
  // They may end otherwise than the artery: `ends` takes the place of the last one of each.
  const auto pair = [&](const char* id, const char* artery, const std::vector<Vec>& way, float before, const std::vector<Side>& past, const std::array<std::vector<Vec>, 2>& ends = {}) {
    std::array<std::vector<Vec>, 2> veins = {Beside(way, {-0.3f, 0, before}), Beside(way, {0.3f, 0, before})};
    for (size_t i = 0; i < veins.size(); ++i) {
      // Both begin at the lower end of the popliteal vein instead of at the artery's fork.
      veins[i].front() = vein.way.back();
      // An empty list leaves the vein beside the artery to its end. Otherwise the last point goes
      // and the given ones follow, such as two for the inner posterior tibial vein, which ends on
      // the outer one, and four for the outer, which reaches the sole.
      if (!ends[i].empty()) veins[i].pop_back(), veins[i].insert(veins[i].end(), ends[i].begin(), ends[i].end());
    }
    constexpr size_t Spared = 84;  // triangles, where nobody looks closely
    AddTree(list, id, {{Back(veins[1]), 0.11f, 0.17f}, {Back(veins[0]), 0.11f, 0.17f}}, {.with = {artery}, .past = past}).triangles -= Spared;
  };
  pair("vv. tibiales anteriores", "a. tibialis anterior", anterior, 0.3f, {{"m. tibialis posterior", front}, {"m. extensor hallucis longus", -front}});  // on the membrane, as the artery
  // Between artery and tendons there is no room behind the ankle: the inner one joins the outer, which comes out of the sole.
  pair("vv. tibiales posteriores", "a. tibialis posterior", posterior.way, -0.1f, calf, {{{ByAnkle(-1.4f, 2.1f, -1.6f), ByAnkle(-1.38f, 0.9f, -1.85f)}, {ByAnkle(-2.35f, -1.6f, -1.5f), InFoot(-1.9f, 4.8f, -1.0f), InFoot(-1.6f, 3.7f, -0.5f), InFoot(-1.15f, 2.3f, 0.3f)}}});

  // The two ends of the arch on the back of the foot; v. saphena magna begins at the inner, v.
  // saphena parva at the outer one.
  const Vec inner{InFoot(-2.45f, 5.1f, 6.1f)}, outer{InFoot(5.35f, 2.6f, 7.0f)};
  // Its branches come from the back of the thigh, and from both sides of the calf. The muscles need not heed them.
  const auto under = [](std::vector<Vec> way, float first = 0.055f, float last = 0.1f) { return Run{std::move(way), first, last, Laid::Flat}; };
  // The three branches end on points of the long run, at heights 72 and 30 and at ByKnee(-4.6,
  // -7.0, -3.0). These are written out twice and have to be changed together.
  AddTree(list, "v. saphena magna", {under({{4.7f, 62.5f, -3.6f}, {3.4f, 67.5f, 0.6f}, {3.0f, 72.0f, 4.4f}}, 0.05f),
                                     under({{5.9f, 24.5f, 0.6f}, {5.7f, 28.5f, 0.8f}, {5.2f, 33.5f, 0.4f}, {4.5f, 38.0f, -1.2f}, ByKnee(-4.6f, -7.0f, -3.0f)}), under({{5.6f, 19.5f, -5.4f}, {5.0f, 24.5f, -5.0f}, {4.4f, 30.0f, -2.2f}}, 0.05f, 0.09f),
                                     {{inner, InFoot(-2.75f, 5.9f, 4.3f), ByAnkle(-3.1f, 0.6f, 2.1f), {5.0f, 17.0f, -1.4f}, {4.4f, 30.0f, -2.2f}, ByKnee(-4.6f, -7.0f, -3.0f), ByKnee(-4.4f, -2.0f, -4.1f), ByKnee(-4.4f, 3.0f, -3.9f), {2.6f, 59.0f, -0.8f}, {3.0f, 72.0f, 4.4f}, {4.8f, 84.0f, 7.2f}, {5.35f, 88.6f, 7.4f}}, 0.17f, 0.27f}, {{{5.35f, 88.6f, 7.4f}, {5.45f, 90.4f, 6.35f}}, 0.27f, 0.27f, Laid::Free}}, {.laid = Laid::Flat, .with = {"v. femoralis"}});
  AddTree(list, "v. saphena parva", {{{outer, InFoot(4.9f, 2.8f, 4.6f), InFoot(4.4f, 3.0f, 1.6f), InFoot(3.9f, 3.2f, -0.6f), InFoot(3.0f, 3.65f, -2.6f), ByAnkle(2.4f, -1.3f, -4.0f), ByAnkle(1.9f, 2.2f, -3.4f), {9.9f, 14.0f, -6.3f}, {10.1f, 20.0f, -6.2f}, {10.0f, 26.0f, -6.6f}, {9.2f, 32.0f, -7.0f}, {8.5f, 38.0f, -7.6f}, ByKnee(0.3f, -3.0f, -6.8f)}, 0.12f, 0.2f}, {{ByKnee(0.3f, -3.0f, -6.8f), ByKnee(0.6f, -0.6f, -5.6f), ByKnee(0.8f, 0.8f, -4.5f)}, 0.2f, 0.2f, Laid::Free}}, {.laid = Laid::Flat, .with = {"v. poplitea"}});
  const std::vector<Vec> arch = {inner, InFoot(-1.95f, 4.6f, 7.9f), InFoot(-0.9f, 4.4f, 9.2f), InFoot(0.9f, 4.0f, 9.8f), InFoot(2.9f, 3.4f, 9.3f), InFoot(4.5f, 2.9f, 8.5f), InFoot(5.15f, 2.65f, 7.85f), outer};
  std::vector<Run> net = {{arch, 0.15f, 0.14f}};
  std::vector<Run> fromToes;
  for (int ray = 1; ray <= 4; ++ray) {
    // Rays 1 to 4 take arch[2] to arch[5], so the two points at either end of the arch have no
    // branch.
    const Vec from = arch[size_t(ray + 1)], gap = glm::mix(ToeJoints(ray)[1], ToeJoints(ray + 1)[1], 0.5f) + Vec(0, 1.6f, -0.4f);
    net.push_back({{from, glm::mix(from, gap, 0.45f) + Vec(0.12f, 0, 0), gap}, 0.1f, 0.075f});
    for (const int toe : {ray, ray + 1}) {
      // Here 1 is the side towards the next toe, so the two veins of a gap face each other. The
      // great and the little toe get one vein, the three between them two, eight in all.
      std::vector<Vec> way = AlongToeBack(toe, toe == ray ? 1 : -1);
      way.insert(way.begin(), gap), fromToes.push_back({way, 0.06f, 0.035f});
    }
  }
  net.insert(net.end(), fromToes.begin(), fromToes.end());
  AddTree(list, "arcus venosus dorsalis pedis", net, Laid::Flat).triangles -= 60;
}

// Defining this object is what hands the two functions over; nothing outside can call them, as
// they have no name beyond this unnamed namespace. Neither refers to a vessel of the other.
const Shapes shapes([](ShapeList& list) {
  AddArm(list);
  AddLeg(list);
});

}  // namespace
}  // namespace sample
