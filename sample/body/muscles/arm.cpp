// Muscles of the shoulder, arm, forearm and hand.
#include <algorithm>

#include "body/joints/Band.h"
#include "body/landmarks.h"
#include "body/muscles/AroundFinger.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/FingerTendons.h"
#include "body/muscles/Hoods.h"
#include "body/muscles/Interossei.h"
#include "body/muscles/Muscle.h"
#include "body/muscles/OverBack.h"

namespace sample {
namespace {

using namespace mark;

// Where its tendons hold on, so that they spread on these bones.
std::function<Field()> On(const std::vector<const char*>& bones) {
  // The list is copied into the callback, because the temporary in the braces at a call such as
  // On({"radius"}) is gone once that statement ends, while the bones are gathered only when the
  // callback runs.
  return [bones] { return BonesInOne(bones); };
}
constexpr float Spreads = 0.25f;

// The tubercles of the humerus, on which the short muscles of the shoulder end: close by they pass over the joint.
Field Tubercles() { return BonesInOne({"humerus"}).Keep(Ball(Shoulder + Vec(2.1f, -0.3f, -0.9f), 1.9f).Join(Ball(Shoulder + Vec(1.0f, -1.0f, 1.9f), 1.2f))); }

// The end of the deltoid on its roughness of the humerus: flat on the bone, as far as the muscles of the arm leave that bare.
Field DeltoidTip() {
  std::vector<Station> stations{{{21.2f, 127.1f, -2.8f}, 0.45f, 0.26f}, {{21.5f, 126.1f, -2.75f}, 0.54f, 0.26f}, {{21.6f, 125.25f, -2.6f}, 0.4f, 0.24f}};
  // The places above need only be near the bone: each is moved onto the surface of the humerus
  // here, while its two measures stay as written.
  for (Station& station : stations) station.at = Onto(FieldOf("humerus"), station.at);
  return Sweep(stations, {.side = {0, 0, 1}});
}

void AddShoulder(ShapeList& list) {
  // After the id comes the number of triangles, as the lambdas in AddForearm and AddHand call it.
  // Two numbers may follow the builder: the tendon at the start and then the one at the end.
  AddMuscle(list, "m. deltoideus", 1250, [] {
    // A round cap under the skin, which sinks to the bone between the muscles of the arm and ends there in a thin tip.
    constexpr float Thickness = 1.7f, Sinks = 0.95f;
    // Six fibres from the front border to the back one, seven places each. They begin far apart,
    // from z 2.2 to -11.3, and end close together on the humerus, from -1.4 to -3.0. The first and
    // last place of each stay as written here; the loop below sets the depth of the rest.
    std::vector<std::vector<Vec>> rows = {{{11.9f, 143.1f, 2.2f}, {13.4f, 141.3f, 3.0f}, {16.0f, 138.9f, 2.97f}, {18.15f, 136.0f, 2.65f}, {19.7f, 132.6f, 1.8f}, {20.9f, 128.0f, 0.1f}, {21.1f, 125.2f, -1.4f}},
                                          {{15.8f, 144.9f, -1.0f}, {18.5f, 142.8f, 0.7f}, {20.3f, 139.7f, 1.2f}, {21.4f, 135.8f, 1.0f}, {21.8f, 131.8f, 0.1f}, {21.6f, 128.1f, -1.2f}, {21.3f, 125.0f, -1.9f}},
                                          {{18.8f, 144.2f, -3.2f}, {20.7f, 142.2f, -2.9f}, {22.0f, 138.9f, -2.6f}, {22.6f, 135.0f, -2.5f}, {22.6f, 131.0f, -2.4f}, {22.0f, 127.5f, -2.3f}, {21.4f, 124.4f, -2.2f}},
                                          {{18.9f, 143.9f, -5.2f}, {20.5f, 142.0f, -4.9f}, {21.7f, 138.8f, -4.4f}, {22.4f, 135.0f, -4.0f}, {22.5f, 131.1f, -3.5f}, {22.0f, 127.7f, -2.9f}, {21.4f, 124.7f, -2.4f}},
                                          {{17.3f, 144.0f, -6.9f}, {19.5f, 141.6f, -6.8f}, {21.0f, 138.6f, -6.2f}, {21.9f, 134.9f, -5.4f}, {22.1f, 131.2f, -4.5f}, {21.9f, 127.9f, -3.4f}, {21.4f, 125.0f, -2.6f}},
                                          {{9.8f, 140.4f, -11.3f}, {13.0f, 139.4f, -10.8f}, {16.2f, 137.7f, -9.7f}, {18.6f, 134.9f, -8.2f}, {20.2f, 131.7f, -6.6f}, {21.3f, 127.4f, -4.3f}, {21.4f, 124.9f, -3.0f}}};
    // The part of Thickness that is left at a place. It serves twice, for the depth in the loop
    // and as the profile of the layer; were the two to differ, the outer surface would leave the
    // depth that the loop has worked out.
    const auto share = [](float along, float across) {
      // 1 up to 0.04 from across 0.6, and 0 from 0.16 on. Of the six rows the fourth lies at 3 / 5
      // = 0.6; its neighbours at 0.4 and 0.8 are already too far away.
      const float overCorner = Smooth(0.16f, 0.04f, std::abs(across - 0.6f));  // of the shoulder's tip
      // Thin at the origin, full from 0.32 to 0.5 along, thinner again towards the tip, and half
      // as thick at both borders. The fourth row starts with 0.42 * 1.7, about 0.71 cm, and ends
      // with 0.35 * 1.7, about 0.6.
      return Mix(Mix(0.24f, 0.42f, overCorner), 1, Smooth(0, 0.32f, along)) * Mix(0.35f, 1, Smooth(1, 0.5f, along)) * Mix(1, 0.5f, std::pow(std::abs(2 * across - 1), 4.f));
    };
    // The first and last places are left out: they sit on the bones, and a depth counted from the
    // skin would pull the origin and the tip off them.
    for (size_t r = 0; r < rows.size(); ++r)
      for (size_t i = 1; i + 1 < rows[r].size(); ++i) {
        const float along = float(i) / float(rows[r].size() - 1), half = 0.5f * Thickness * share(along, float(r) / float(rows.size() - 1));
        // Fat first, then half the thickness, so that the outer surface comes to lie right under
        // the fat. Sinks adds to this only past 0.52 along: of the seven places the fifth and
        // sixth, at 0.67 and 0.83, go deeper on their way to the bone.
        rows[r][i] = Below(rows[r][i], std::max(FatLayer, FatAbove(rows[r][i], half) + 0.1f) + half + Sinks * Smooth(0.52f, 1, along));
      }
    return Flesh(Layer{std::move(rows), {.thickness = Thickness, .profile = share}});
  }).Painted([flesh = MusclePainter(0, 0.03f)](Vec p, Vec n, const FieldNode& body) {
    // Its three parts, from the collarbone, the shoulder's tip and the spine of the shoulder blade, draw together between two furrows.
    const Grain g = body.GrainAt(p);
    Paint paint = flesh(p, n, body);
    // Has to come before the loop, which divides by breadth.
    if (g.breadth <= 0) return paint;  // its tip
    // The seams are parts of the whole breadth. The corner at 0.6, where the sheet starts thicker,
    // falls between them and so belongs to the middle part.
    for (const float seam : {0.26f, 0.7f}) {
      const float away = std::abs(g.across / g.breadth - seam) * g.breadth * g.spread, deep = Smooth(0.02f, 0.15f, g.along) * Smooth(1, 0.75f, g.along);
      // The dark line is gone 0.3 away from the seam, while the dent in the next line reaches 0.9:
      // a thin shadow at the bottom of a wide, soft valley.
      paint.colour = glm::mix(paint.colour, Colour("4A1712"), 0.6f * deep * Smooth(0.3f, 0, away));
      paint.height -= 0.22f * deep * Smooth(0.9f, 0, away);
    }
    return paint;
  }).Detail(0.2f).Joined(DeltoidTip, 0.1f).Rooted([] { return BonesInOne({"scapula", "clavicula"}); }, 0.13f);
  AddMuscle(list, "m. supraspinatus", 350, [] { return Belly({{{7.9f, 141.4f, -10.1f}, 0.45f, 0.25f}, {{9.9f, 141.6f, -9.2f}, 1.4f, 1.0f}, {{12.1f, 142.3f, -7.4f}, 1.45f, 1.15f}, {{14.2f, 143.0f, -5.3f}, 1.1f, 0.9f}, {{16.6f, 143.3f, -3.7f}, 0.6f, 0.25f}, {{17.8f, 143.22f, -3.1f}, 0.55f, 0.17f}, {{18.8f, 142.9f, -2.7f}, 0.55f, 0.17f}, {{19.7f, 142.0f, -2.4f}, 0.5f, 0.15f}}, Lie::Deep, 0); }, 0, 0.25f).Rooted(Tubercles, Spreads);
  // The fibres begin over a height of some 9 cm, from y 139.2 down to 130.0, and end within 2 cm,
  // from 141.4 to 139.6, so they crowd together towards the joint.
  AddMuscle(list, "m. infraspinatus", 525, [] {
    // Thick, so that it fills the hollow of the shoulder blade and rises as high as its neighbours.
    return Broad({{{7.0f, 139.2f, -10.9f}, {8.7f, 139.6f, -11.1f}, {10.7f, 140.0f, -10.2f}, {13.5f, 140.6f, -7.9f}, {16.4f, 141.5f, -5.6f}, {20.0f, 141.4f, -3.8f}},
                  {{6.9f, 135.6f, -11.7f}, {8.8f, 136.6f, -11.7f}, {10.7f, 137.2f, -11.0f}, {13.5f, 138.6f, -8.3f}, {16.5f, 140.1f, -5.7f}, {20.1f, 140.4f, -3.9f}},
                  {{7.5f, 132.0f, -12.4f}, {9.0f, 133.1f, -12.3f}, {10.6f, 134.5f, -11.5f}, {13.3f, 136.7f, -9.1f}, {16.5f, 139.0f, -5.9f}, {20.0f, 139.9f, -4.0f}},
                  {{8.2f, 130.0f, -12.7f}, {9.6f, 131.2f, -12.3f}, {11.0f, 132.9f, -11.2f}, {13.4f, 135.5f, -9.2f}, {16.5f, 138.4f, -6.1f}, {20.0f, 139.6f, -4.1f}}}, 1.88f);
  }, 0, 0.2f).Rooted(Tubercles, Spreads);
  AddMuscle(list, "m. teres minor", 280, [] { return Belly({{{10.9f, 133.6f, -10.6f}, 0.6f}, {{13.0f, 135.0f, -9.4f}, 1.15f, 1.0f}, {{15.6f, 136.9f, -7.4f}, 1.3f, 1.05f}, {{19.9f, 138.7f, -4.3f}, 0.5f}}, Lie::Deep); }, 0, 0.2f).Rooted(Tubercles, Spreads);
  // The look takes its fibres from a separate sheet, which is not part of the body. Its middle row
  // shares the places at x 16.2 and 18.2 with the belly, so move the two together, or the streaks
  // would run askew.
  AddMuscle(list, "m. teres major", 420, [] { return Belly({{{9.1f, 129.9f, -12.6f}, 1.0f, 0.6f}, {{10.9f, 131.2f, -11.1f}, 1.55f, 1.1f}, {{13.2f, 132.9f, -8.9f}, 1.65f, 1.25f}, {{16.2f, 134.2f, -4.5f}, 1.2f, 0.65f}, {{17.25f, 134.2f, -2.85f}, 1.1f, 0.28f}, {{18.2f, 134.2f, -1.4f}, 1.1f, 0.18f}}, Lie::Deep).Covered(0.85f); }).Painted(WithFibres([] {
    return Sheet({{{8.6f, 128.8f, -12.8f}, {12.4f, 131.4f, -9.4f}, {16.2f, 133.2f, -4.5f}, {18.2f, 133.4f, -1.4f}}, {{9.4f, 130.6f, -12.4f}, {12.9f, 132.8f, -9.2f}, {16.2f, 134.2f, -4.5f}, {18.2f, 134.2f, -1.4f}}, {{10.2f, 132.4f, -12.0f}, {13.4f, 134.2f, -9.0f}, {16.2f, 135.2f, -4.5f}, {18.2f, 135.0f, -1.4f}}}, {.thickness = 1});
  }, MusclePainter(0, 0.14f)));
  AddMuscle(list, "m. subscapularis", 580, [] {
    // Thin behind the ribs, thick beside them, where it fills the armpit's back wall.
    return Flesh(Layer{{{{7.8f, 141.8f, -9.2f}, {9.2f, 141.6f, -8.3f}, {11.3f, 141.3f, -6.0f}, {13.3f, 141.1f, -3.5f}, {15.1f, 140.8f, -0.9f}, {17.9f, 139.9f, -0.2f}},
                        {{7.3f, 138.6f, -10.3f}, {8.7f, 138.7f, -9.1f}, {10.7f, 139.0f, -6.2f}, {12.2f, 139.3f, -3.5f}, {14.8f, 139.7f, -1.6f}, {17.9f, 139.3f, -0.2f}},
                        {{7.2f, 134.4f, -11.3f}, {8.6f, 135.2f, -9.9f}, {10.7f, 136.2f, -6.8f}, {12.5f, 137.2f, -3.3f}, {14.7f, 138.4f, -2.1f}, {17.9f, 138.7f, -0.25f}},
                        {{7.7f, 131.2f, -11.9f}, {9.0f, 132.5f, -10.35f}, {11.5f, 133.9f, -7.1f}, {13.0f, 135.3f, -3.8f}, {14.8f, 137.2f, -2.3f}, {17.9f, 138.2f, -0.3f}},
                        {{8.5f, 129.9f, -11.8f}, {9.6f, 131.2f, -10.55f}, {12.0f, 132.6f, -7.6f}, {13.5f, 134.0f, -4.5f}, {15.0f, 136.4f, -2.5f}, {17.9f, 137.8f, -0.3f}}},
                       {.thickness = 3.7f, .profile = [](float along, float across) {
                          // Of the 3.7 cm a part of 0.12, about 0.44 cm, is there up to 0.29
                          // along; it is full near 0.55 and down to 0.14, about 0.52 cm, from 0.82
                          // on. The two borders thin out differently, but the fourth power is 0 at
                          // across 0.5, so no step shows where the choice changes.
                          return Mix(0.12f, 1, Smooth(0.29f, 0.55f, along)) * Mix(1, 0.14f, Smooth(0.56f, 0.82f, along)) * Mix(1, across < 0.5f ? 0.9f : 0.6f, std::pow(std::abs(2 * across - 1), 4.f));
                        }}}).Covered(1.5f);
  }, 0, 0.16f).Rooted(Tubercles, Spreads).Detail(0.16f);
}

// The end of the triceps' tendon, which runs out on the back of the ulna.
Field OverElbowsPoint() {
  constexpr float Thickness = 0.16f, Sunk = 0.11f;  // at its borders
  std::vector<std::vector<Vec>> rows;
  for (const float x : {-1.7f, -1.3f, -0.9f, -0.5f, -0.1f}) {
    std::vector<Vec>& row = rows.emplace_back(std::vector<Vec>{ByElbow(x, 3.6f, -2.4f), ByElbow(x, 2.3f, -2.68f)});
    // Downwards the rows close in on x -0.9, and the lift goes from 0.06 above the bone at y 1.4
    // to 0.12 below it at -0.5. The outermost rows sink by 0.11 more, to 0.23. Half the thickness
    // is 0.08, so the lower end lies wholly inside the ulna and shows no edge.
    for (const float y : {1.4f, 0.8f, 0.2f, -0.5f}) row.push_back(Onto(FieldOf("ulna"), ByElbow(Mix(-0.9f, x, Mix(0.45f, 1, Smooth(-0.8f, 1.2f, y))), y, -3.4f), Mix(-0.12f, 0.06f, Smooth(-0.3f, 1.2f, y)) - Sunk * Smooth(0.3f, 0.8f, std::abs(x + 0.9f))));
  }
  return Sheet(rows, {.thickness = Thickness, .edge = 0.3f});
}

// The triceps' flat tendon, seen from behind: a tongue up between the long head and the outer one. How far within it a place is.
float TongueOfTriceps(Vec p) {
  // Half is the width to each side up to 3 cm above the elbow. From there it closes like the end
  // of an ellipse: 1.3 * sqrt(0.75), about 1.13, at 7.25 cm, and 0 at 11.5.
  constexpr float Widest = 3, Top = 11.5f, Half = 1.3f;  // above the elbow
  const float up = p.y - Elbow.y, t = std::clamp((up - Widest) / (Top - Widest), 0.f, 1.f), behind = Smooth(-4.6f, -5.4f, p.z);
  // Positive within the tongue, negative outside it. t stops at 1, so above the top a place on the
  // middle line would still give 0; the last term makes it fall there. In front of z -4.6 behind
  // is 0, and the result is at most -2.
  return (Half * std::sqrt(1 - t * t) - std::abs(p.x - (Elbow.x - 0.75f - 0.05f * up))) * behind - 2 * (1 - behind) - std::max(up - Top, 0.f);
}

// It lies lower than the two heads, which swell on both sides of it; a furrow goes on up between them.
constexpr float MostParted = 0.5f;
// Positive on the outer head's side. The seam leans inwards as it rises: x 21.0 at 10 cm above the
// elbow, 19.9 at 16 and 18.8 at 22.
float BesideSeam(Vec p) { return p.x - Mix(21.0f, 18.8f, (p.y - Elbow.y - 10) / 12); }
// 1 in the middle of the furrow, which is that wide on both sides.
float TricepsFurrow(Vec p, float width) {
  const float up = p.y - Elbow.y;
  // It comes in between 8.5 and 11 cm above the elbow, while the tongue, which ends at 11.5, is
  // still narrowing, so the one passes into the other without a gap.
  return Smooth(-4.2f, -5.4f, p.z) * Smooth(8.5f, 11, up) * Smooth(23, 18, up) * Smooth(width, 0, std::abs(BesideSeam(p)));
}
// The result lies between -0.5 and 0.15. The deeper of the two hollows counts, not their sum,
// because tongue and furrow overlap between 8.5 and 11.5 cm. This keeps it within MostParted,
// which is handed to Raised beside this function; whoever makes the 0.4 larger than that has to
// raise MostParted too.
float TricepsRelief(Vec p) {
  const float up = p.y - Elbow.y, behind = Smooth(-4.2f, -5.4f, p.z) * Smooth(1.0f, 3.5f, up);
  const float heads = Smooth(4, 9, up) * Smooth(BesideSeam(p) > 0 ? 17 : 20, 13, up);
  return 0.15f * behind * heads - std::max(0.4f * behind * Smooth(-0.45f, 0.45f, TongueOfTriceps(p)), MostParted * TricepsFurrow(p, 1.1f));
}

// Its flesh on the broad back of the humerus, from ridge to ridge. Down from there both borders run together towards the elbow's point.
Field AboveElbow() {
  // Five rows from the outer border to the inner one. The upper two places of each are fixed in
  // the body, the lower three are measured from the elbow. The three rows in the middle reach down
  // to 2.0 or lower, the borders stop at 2.85 and 3.3, so the flesh narrows downwards.
  return Sheet({{{22.9f, 121, -3.7f}, {23.35f, 118, -3.6f}, ByElbow(1.9f, 5.4f, -0.3f), ByElbow(2.45f, 4.15f, -0.4f), ByElbow(2.45f, 2.85f, -0.9f)},
                {{22.6f, 121, -4.6f}, {22.9f, 118, -4.8f}, ByElbow(0.8f, 4.9f, -1.7f), ByElbow(0.9f, 3.1f, -1.8f), ByElbow(0.65f, 1.6f, -2.1f)},
                {{21.4f, 121, -5.0f}, {21.4f, 118, -5.1f}, ByElbow(-0.8f, 4.7f, -1.9f), ByElbow(-0.7f, 3.0f, -2.1f), ByElbow(-0.6f, 2.0f, -2.4f)},
                {{20.2f, 121, -4.6f}, {20.0f, 118, -4.6f}, ByElbow(-2.3f, 4.9f, -1.4f), ByElbow(-2.2f, 3.3f, -1.55f), ByElbow(-1.9f, 1.9f, -1.9f)},
                {{19.6f, 121, -4.0f}, {19.4f, 118, -4.0f}, ByElbow(-2.9f, 5.4f, -0.8f), ByElbow(-2.85f, 4.3f, -0.95f), ByElbow(-2.65f, 3.3f, -1.25f)}}, {.thickness = 1.0f, .edge = 0.5f});
}

void AddUpperArm(ShapeList& list) {
  // The function in Parted begins 9 cm above the elbow, is full from 13 to 16 and over at 20;
  // above and below that the bellies may melt together. The one for the look is positive above y
  // 134.5 and again lower than 2.2 cm over the elbow, on the two stretches of tendon, and negative
  // on the flesh between.
  AddMuscle(list, "m. biceps brachii", 1060, [] {
    // The tendon of the long head leaves the socket's upper rim, crosses the head of the arm bone and runs down the groove. The two
    // bellies lie side by side, with a furrow between them, until they share a tendon.
    return Belly({{{15.3f, 142.5f, -3.4f}, 0.25f, 0.15f}, {{16.6f, 142.9f, -2.65f}, 0.25f, 0.15f}, {{18.0f, 142.75f, -1.7f}, 0.25f, 0.15f}, {{19.05f, 141.75f, -1.3f}, 0.25f, 0.15f}, {{19.35f, 140.4f, -0.9f}, 0.25f, 0.2f}, {{19.4f, 139.0f, -0.75f}, 0.25f}, {{19.5f, 136.4f, -0.8f}, 0.27f}, {{19.65f, 133.8f, -0.65f}, 0.45f, 0.3f}, {{19.7f, 132.2f, -0.45f}, 0.7f, 0.42f}, {{19.85f, 130.7f, -0.1f}, 0.95f, 0.6f}, {{20.3f, 129.4f, 0.4f}, 1.15f, 0.8f}, {{20.8f, 127.6f, 1.1f}, 1.45f, 1.15f}, {{21.3f, 124.0f, 1.5f}, 1.65f, 1.45f}, {{21.5f, 120.0f, 1.45f}, 1.65f, 1.45f}, {{21.6f, 117.0f, 0.85f}, 1.35f, 1.2f}, {ByElbow(-0.05f, 3.4f, 3.4f), 0.9f, 0.65f}, {ByElbow(0.6f, 0.6f, 3.0f), 0.42f, 0.32f}, {ByElbow(0.95f, -1.5f, 2.1f), 0.34f, 0.26f}, {ByElbow(1.1f, -4.2f, 1.0f), 0.35f}}, Lie::Deep, 0)
        .Join(Belly({{{14.7f, 141.2f, 0.4f}, 0.35f}, {{15.3f, 139.4f, 0.85f}, 0.38f, 0.3f}, {{16.7f, 135.9f, 0.3f}, 0.6f, 0.4f}, {{17.9f, 132.2f, 0.25f}, 0.9f, 0.6f}, {{18.15f, 130.7f, 0.35f}, 1.1f, 0.65f}, {{18.35f, 129.2f, 0.75f}, 1.25f, 0.9f}, {{18.8f, 126.6f, 1.25f}, 1.45f, 1.25f}, {{19.4f, 123.0f, 1.5f}, 1.55f, 1.45f}, {{19.9f, 119.6f, 1.3f}, 1.45f, 1.4f}, {{20.4f, 117.0f, 0.85f}, 1.15f, 1.1f}, {ByElbow(-0.6f, 3.8f, 3.5f), 0.7f, 0.55f}, {ByElbow(0.5f, 0.8f, 3.05f), 0.3f}}, Lie::Deep, 0), 0.3f)
        .Parted([](Vec p) { return 0.1f * Smooth(Elbow.y + 9, Elbow.y + 13, p.y) * Smooth(Elbow.y + 20, Elbow.y + 16, p.y); });
  }).Painted(WithFibres([] {
    // Both heads run side by side into the one tendon.
    return Sheet({{{15.6f, 138.5f, 0.6f}, {17.2f, 133.0f, 0.2f}, {17.6f, 127.0f, 1.2f}, {18.2f, 121.5f, 1.4f}, {19.6f, 116.0f, 0.9f}, ByElbow(0.1f, 1.5f, 3.0f), ByElbow(0.9f, -3.0f, 1.4f)},
                  {{17.6f, 138.5f, 0.2f}, {18.6f, 133.0f, 0.4f}, {19.7f, 127.0f, 2.0f}, {20.3f, 121.5f, 2.6f}, {20.9f, 116.0f, 1.6f}, ByElbow(0.45f, 1.5f, 3.1f), ByElbow(1.0f, -3.0f, 1.5f)},
                  {{19.6f, 138.5f, -0.6f}, {20.0f, 133.0f, -0.4f}, {22.0f, 127.0f, 1.2f}, {22.9f, 121.5f, 1.4f}, {22.5f, 116.0f, 0.7f}, ByElbow(0.8f, 1.5f, 3.0f), ByElbow(1.1f, -3.0f, 1.4f)}}, {.thickness = 1});
  }, LongMusclePainter([](Vec p) { return std::max(p.y - 134.5f, Elbow.y + 2.2f - p.y); })));
  AddMuscle(list, "m. coracobrachialis", 280, [] { return Belly({{{14.8f, 140.8f, 0.0f}, 0.35f}, {{15.2f, 138.8f, -0.1f}, 0.5f, 0.45f}, {{17.05f, 134.0f, -0.2f}, 0.8f, 0.65f}, {{19.3f, 125.5f, -1.5f}, 0.4f}}, Lie::Deep); }, 0.15f, 0.06f);
  AddMuscle(list, "m. brachialis", 720, [] {
    return Belly({{{20.0f, 128.7f, -0.6f}, 0.42f, 0.18f}, {{20.4f, 126.2f, -0.25f}, 1.15f, 0.55f}, {{20.9f, 122.5f, -0.4f}, 1.7f, 0.8f}, {{21.2f, 119.0f, -0.7f}, 2.1f, 0.9f}, {ByElbow(-0.7f, 5.2f, 2.4f), 2.1f, 1.0f}, {ByElbow(-0.3f, 0.8f, 2.3f), 1.7f, 0.7f}, {ByElbow(-0.6f, -1.2f, 1.9f), 1.25f, 0.5f}, {ByElbow(-0.7f, -3.4f, 0.9f), 0.5f}}, Lie::Deep, 0.1f)
        // Around the outer side of the bone, up to the triceps: the two ends embrace that of the deltoid.
        .Join(Belly({{{21.6f, 126.8f, -3.1f}, 0.55f, 0.12f}, {{22.0f, 125.7f, -2.85f}, 0.72f, 0.28f}, {{22.4f, 123.8f, -2.6f}, 0.8f, 0.44f}, {{22.6f, 121.6f, -2.3f}, 0.95f, 0.62f}, {{22.8f, 118.8f, -2.2f}, 1.2f, 0.7f}, {ByElbow(0.6f, 4.7f, 1.4f), 0.9f, 0.55f}, {ByElbow(0.1f, 0.8f, 2.0f), 0.5f, 0.4f}}, Lie::Deep, 0.1f), 0.5f)
        .Join(Belly({{{21.0f, 128.8f, -0.75f}, 0.38f, 0.12f}, {{21.75f, 126.6f, -0.7f}, 0.62f, 0.32f}, {{22.1f, 124.0f, -1.1f}, 0.9f, 0.6f}, {{22.1f, 121.5f, -1.2f}, 0.8f, 0.5f}, {{21.6f, 119.0f, -1.1f}, 0.4f, 0.3f}}, Lie::Deep, 0.1f), 0.5f)
        // And over its inner side.
        .Join(Belly({{{19.2f, 123.4f, -1.8f}, 0.4f, 0.2f}, {{19.4f, 121.0f, -2.0f}, 0.9f, 0.4f}, {{19.6f, 118.0f, -1.9f}, 1.1f, 0.5f}, {ByElbow(-2.0f, 4.8f, 0.9f), 0.9f, 0.5f}, {ByElbow(-0.5f, 2.4f, 2.35f), 0.5f, 0.4f}}, Lie::Deep, 0.1f), 0.5f);
  }).Painted(WithFibres([] {
    // Whatever it is made of, its fibres run side by side around the front of the bone.
    return Sheet({{{22.1f, 127.0f, -3.1f}, {22.6f, 123.8f, -3.0f}, {23.3f, 119.0f, -2.9f}, {23.2f, 115.0f, -2.0f}, {22.6f, 111.5f, -1.0f}, {21.8f, 108.5f, -1.6f}},
                  {{21.9f, 128.0f, -1.0f}, {22.6f, 124.0f, -1.1f}, {23.4f, 119.0f, -1.0f}, {23.2f, 115.0f, -0.6f}, {22.5f, 111.5f, -0.4f}, {21.7f, 108.4f, -1.3f}},
                  {{20.6f, 128.8f, -0.4f}, {20.8f, 124.0f, 0.1f}, {21.3f, 119.0f, 0.2f}, {21.8f, 115.0f, -0.2f}, {21.9f, 111.5f, -0.2f}, {21.6f, 108.2f, -1.2f}},
                  {{19.6f, 127.0f, -1.0f}, {19.3f, 122.5f, -0.6f}, {19.3f, 119.0f, -0.3f}, {20.2f, 115.0f, -0.5f}, {21.2f, 111.5f, -0.4f}, {21.5f, 108.0f, -1.4f}},
                  {{19.2f, 125.0f, -2.0f}, {18.9f, 121.0f, -2.2f}, {19.2f, 118.0f, -2.2f}, {19.9f, 114.5f, -1.7f}, {20.9f, 111.3f, -1.0f}, {21.4f, 107.8f, -1.7f}}}, {.thickness = 1});
  }, MusclePainter(0.02f, 0.14f))).Finer([] { return Capsule({20.2f, 129, -1.2f}, {21.0f, 122, -1.6f}, 2); }, 0.5f);  // thin around the bone
  AddMuscle(list, "m. triceps brachii", 960, [] {
    // The long and the outer head come first, then the deep one, then the two sheets. The heads
    // stop 1.3 cm or more above the elbow; OverElbowsPoint carries the tendon on to 0.5 below it,
    // onto the ulna on which the whole is rooted.
    return Belly({{{15.3f, 138.2f, -4.6f}, 0.45f}, {{16.3f, 134.8f, -6.3f}, 0.8f, 0.65f}, {{17.8f, 130.5f, -6.6f}, 1.4f, 1.1f}, {{19.5f, 123.5f, -6.8f}, 2.0f, 1.5f}, {ByElbow(-1.4f, 5.7f, -3.1f), 1.5f, 0.7f}, {ByElbow(-0.9f, 1.3f, -2.7f), 0.95f, 0.25f}}, Lie::Deep)
        .Join(Belly({{{20.2f, 135.0f, -4.2f}, 0.45f}, {{20.0f, 131.8f, -4.5f}, 0.8f, 0.5f}, {{21.4f, 127.0f, -4.25f}, 1.75f, 1.15f}, {{22.8f, 123.0f, -4.35f}, 1.95f, 1.35f}, {{23.0f, 119.5f, -4.6f}, 1.8f, 1.2f}, {ByElbow(-0.4f, 2.2f, -2.7f), 0.7f, 0.25f}}, Lie::Deep), 0.25f)
        .Join(Belly({{{19.8f, 126.0f, -3.9f}, 0.7f, 0.25f}, {{20.4f, 122.0f, -4.5f}, 1.5f, 0.55f}, {ByElbow(-0.8f, 5.2f, -1.7f), 2.3f, 0.8f}, {ByElbow(-0.3f, 3.0f, -1.75f), 2.0f, 0.5f}, {ByElbow(-0.6f, 1.5f, -2.2f), 1.1f, 0.3f}}, Lie::Deep), 0.3f)
        .Join(Flesh(AboveElbow()), 0.4f)
        .Join(Flesh(OverElbowsPoint()), 0.4f);
  }).Painted([heads = WithFibres([] {
    // All three heads run together towards the tendon.
    return Sheet({{{15.3f, 138.2f, -4.6f}, {16.6f, 133.5f, -6.0f}, {18.0f, 128.0f, -6.5f}, {18.9f, 122.0f, -6.5f}, {19.9f, 117.0f, -6.2f}, {21.0f, 112.6f, -5.9f}},
                  {{15.6f, 138.2f, -5.2f}, {17.2f, 134.0f, -7.4f}, {18.8f, 128.5f, -8.0f}, {19.9f, 122.5f, -8.2f}, {20.7f, 117.0f, -7.2f}, {21.2f, 112.5f, -6.0f}},
                  {{17.8f, 136.5f, -5.6f}, {18.9f, 133.0f, -6.9f}, {20.2f, 128.5f, -7.4f}, {21.0f, 122.5f, -7.8f}, {21.3f, 117.0f, -7.0f}, {21.45f, 112.5f, -6.0f}},
                  {{20.2f, 135.0f, -4.2f}, {21.3f, 130.5f, -5.5f}, {22.6f, 125.0f, -6.0f}, {23.0f, 120.0f, -6.0f}, {22.3f, 115.5f, -6.0f}, {21.7f, 112.6f, -5.9f}},
                  {{20.6f, 134.0f, -3.6f}, {22.0f, 129.5f, -3.9f}, {23.6f, 124.5f, -3.9f}, {23.9f, 119.5f, -4.1f}, {23.2f, 115.5f, -4.5f}, {22.1f, 112.8f, -5.6f}}}, {.thickness = 1});
  }, RunningOut(SheetTendonPainter([](Vec p) {
    // Beside the tongue there is flesh down to the elbow.
    return std::max(TongueOfTriceps(p), Elbow.y + 1.2f - p.y);
  }, 0), 1.7f, [](Vec p) { return p.y - (Elbow.y - 0.4f); }))](Vec p, Vec n, const FieldNode& body) {
    Paint paint = heads(p, n, body);
    // The shade takes the furrow at a width of 0.35, against 1.1 in the relief, so it stays at the
    // bottom of the hollow.
    paint.colour = glm::mix(paint.colour, Colour("4A1712"), 0.6f * TricepsFurrow(p, 0.35f));
    return paint;
  }).Raised(TricepsRelief, MostParted).Rooted([] { return FieldOf("ulna"); }, 0.3f);
}

// The muscles that begin together on a knob of the humerus come out of the bone in one tendon, which runs out over their flesh.
constexpr Vec InnerKnob = ByElbow(-3.3f, 1.0f, -0.5f), OuterKnob = ByElbow(2.6f, 1.1f, -0.2f);
// Wraps the look that the muscle has at this moment, so call it after Painted: a look set later
// would not have the sheen. The new painter holds its own copies of the old look and of the
// tendon's painter.
Shape& WithSheen(Shape& muscle, Vec knob, float reach = 2.5f) {
  constexpr float Sheen = 0.85f;
  return muscle.Painted([own = muscle.Look(), sinew = PainterFor("tendon"), knob, reach](Vec p, Vec n, const FieldNode& body) {
    const Paint flesh = own(p, n, body);
    const float away = glm::distance(p, knob);
    // Past three times the reach, 7.5 cm by default, the flesh is returned as it is and the second
    // painter is not run.
    if (away > 3 * reach) return flesh;
    // reach - away is positive near the knob and negative beyond the reach. The 0.85 lets some of
    // the flesh shine through even right at the knob.
    const float tendon = Sheen * Interlocked(p, body.GrainAt(p), reach - away, 0.6f * reach, 0.7f);
    const Paint pale = sinew(p, n, body);
    return Paint{glm::mix(flesh.colour, pale.colour, tendon), Mix(flesh.height, pale.height, tendon)};
  });
}
// They grow into the knob, but not into the humerus beside it, where they pass over the joint; and into the bones where they end.
Shape& BeginTogether(Shape& muscle, Vec knob, const std::vector<const char*>& ends = {}, float reach = 2.5f) {
  constexpr float Knob = 0.85f;
  // The bones are put together when the callback runs, with ends copied into it. An empty ends
  // leaves just the knob, as for the pronator teres. WithSheen takes the look as it finds it, so
  // Painted has to come before this call too.
  return WithSheen(muscle, knob, reach).Rooted([=] {
    const Field begin = BonesInOne({"humerus"}).Keep(Ball(knob, Knob));
    return ends.empty() ? begin : begin.Join(BonesInOne(ends));
  }, Spreads).Finer([=] { return Ball(knob, 2.2f); }, 0.16f);
}

Vec InsertionOf(const std::string& muscle) {
  const std::vector<Grip> grips = GripsOf(muscle);
  // Takes the first grip marked as an insertion. The muscle has to have one, since the result of
  // the search is used straight away.
  return std::ranges::find_if(grips, &Grip::isInsertion)->Middle();
}
// A muscle whose tendon runs on from its last place as a flat band over the back of the hand.
Flesh OntoHand(const std::vector<Knot>& knots, const Into& into, float half) {
  Flesh belly = Belly(knots, Lie::Deep);
  // The strand ends where the flat tendon takes over, not where the muscle does; the flag marks
  // this end as intended.
  belly.Strands()[0]->endsAsMeant = true;
  // Starts from the last station as the strand holds it, not from the last of knots, so that the
  // tendon begins where the belly really ends even if Belly has moved that place.
  return belly.Join(Flesh(FlatTendon(OverBack(belly.Strands()[0]->stations.back().at, into, half))), 0.06f);
}

// Most muscles from InnerKnob or OuterKnob pass through BeginTogether, which has to stay the outer
// call around Painted. Along the way many courses change from plain places in the forearm to
// InHand near the wrist; these last ones are measured from the hand, so a change to the wrist has
// to be checked at that passage.
void AddForearm(ShapeList& list) {
  // A fan from behind the outer knob to the side of the elbow's point and the ulna below.
  BeginTogether(AddMuscle(list, "m. anconeus", 250, [] {
    // The five fibres begin within 0.8 cm of height, from 1.45 to 0.65, and end over 4.5 cm, from
    // 0.9 above the elbow to 3.6 below it. So short a muscle gets a reach of 1.4 rather than 2.5,
    // or the sheen would cover most of it.
    return Broad({{ByElbow(2.1f, 1.45f, -0.95f), ByElbow(1.3f, 1.4f, -1.95f), ByElbow(0.3f, 0.9f, -2.45f)},
                  {ByElbow(2.0f, 1.15f, -0.9f), ByElbow(1.25f, 0.3f, -1.95f), ByElbow(0.3f, -0.2f, -2.4f)},
                  {ByElbow(2.0f, 0.85f, -0.9f), ByElbow(1.15f, -0.6f, -1.95f), ByElbow(0.25f, -1.2f, -2.35f)},
                  {ByElbow(2.0f, 0.75f, -0.95f), ByElbow(1.0f, -1.4f, -1.95f), ByElbow(0.15f, -2.4f, -2.25f)},
                  {ByElbow(2.0f, 0.65f, -1.0f), ByElbow(0.75f, -2.2f, -1.95f), ByElbow(0.05f, -3.6f, -2.1f)}}, 0.75f);
  }, 0, 0), OuterKnob, {"ulna"}, 1.4f);
  // Positive below the height y, where the look turns to tendon: with below(95) a place at 93
  // gives 2, one at 100 gives -5.
  const auto below = [](float y) { return [y](Vec p) { return y - p.y; }; };
  // Mind the order: here the tendon at the end comes before the one at the start, the other way
  // round than in AddMuscle, so the 0.45 of the flexor carpi radialis is its end tendon. The knots
  // are copied into the builder, which may run after this call. In spite of the name, extensors
  // and a long abductor go through it as well.
  const auto flexor = [&](const char* id, size_t triangles, std::vector<Knot> knots, float tendon, float firstTendon = 0.04f) -> Shape& {
    return AddMuscle(list, id, triangles, [knots] { return Belly(knots, Lie::Deep); }, firstTendon, tendon);
  };
  BeginTogether(AddMuscle(list, "m. pronator teres", 360, [] {
    return Belly({{ByElbow(-2.7f, 1.6f, 0), 0.5f}, {ByElbow(0.1f, -3.2f, 2.9f), 1.3f, 0.75f}, {{25.2f, 102.6f, -1.0f}, 0.75f, 0.45f}, {{26.0f, 99.8f, -1.6f}, 0.45f, 0.28f}}, Lie::Deep)
        // The small head from the ulna, behind the median nerve.
        .Join(Belly({{ByElbow(-0.9f, -2.7f, 1.4f), 0.3f, 0.15f}, {ByElbow(0.3f, -4.4f, 1.7f), 0.4f, 0.2f}, {{24.1f, 104.2f, -1.7f}, 0.4f, 0.2f}}, Lie::Deep), 0.2f);
  }, 0, 0.1f), InnerKnob);
  BeginTogether(flexor("m. flexor carpi radialis", 430, {{ByElbow(-2.8f, 0.9f, 0.1f), 0.3f, 0.2f}, {ByElbow(-0.3f, -5.8f, 3.65f), 1.25f, 0.7f}, {{24.2f, 97.5f, 0.6f}, 0.75f, 0.4f}, {InHand(-0.63f, 2.88f, 1.99f), 0.25f, 0.2f}, {InHand(1.0f, -1.6f, 1.35f), 0.22f}, {InHand(1.2f, -3.1f, 0.8f), 0.2f}}, 0.45f), InnerKnob);
  BeginTogether(flexor("m. palmaris longus", 315, {{ByElbow(-2.9f, 0.8f, -0.1f), 0.26f}, {ByElbow(-2.6f, -2.2f, 1.0f), 0.6f, 0.42f}, {ByElbow(-2.3f, -4.2f, 1.8f), 0.75f, 0.5f}, {ByElbow(-1.9f, -5.4f, 2.3f), 0.78f, 0.5f}, {ByElbow(-1.4f, -6.7f, 2.8f), 0.75f, 0.5f}, {{22.3f, 100.6f, 0.3f}, 0.6f, 0.42f}, {{23.6f, 96.8f, 0.7f}, 0.35f, 0.25f}, {InHand(-0.8f, 2.03f, 2.25f), 0.2f, 0.12f}, {InHand(0, -1.1f, 1.95f), 0.3f, 0.08f}}, 0.55f), InnerKnob);
  BeginTogether(AddMuscle(list, "m. flexor carpi ulnaris", 430, [] {
    // The first belly alone runs on into the hand; the second ends at y 94.8, close to the height
    // of 95 where the look turns to tendon.
    return Belly({{ByElbow(-3.1f, 0.7f, -0.6f), 0.38f}, {ByElbow(-2.95f, -1.5f, -0.75f), 0.7f, 0.45f}, {ByElbow(-2.55f, -3.8f, -0.75f), 1.1f, 0.65f}, {{19.95f, 105.0f, -3.8f}, 1.4f, 0.55f}, {{20.1f, 103.0f, -3.5f}, 1.5f, 0.5f}, {{20.6f, 100.4f, -3.3f}, 1.55f, 0.45f}, {{21.2f, 98.0f, -2.9f}, 1.4f, 0.45f}, {InHand(-2.57f, 3.31f, 0.6f), 0.4f, 0.3f}, {InHand(-1.75f, -1.0f, 1.34f), 0.25f}}, Lie::Deep)
        // The head from the elbow's point and the back of the ulna; the nerve passes between the two.
        .Join(Belly({{ByElbow(-1.4f, -0.5f, -2.7f), 0.4f, 0.2f}, {ByElbow(-1.95f, -1.9f, -2.4f), 0.9f, 0.35f}, {ByElbow(-2.05f, -3.4f, -2.05f), 1.15f, 0.45f}, {{20.2f, 105.0f, -4.7f}, 1.2f, 0.5f}, {{20.7f, 102.4f, -4.4f}, 1.1f, 0.45f}, {{21.3f, 99.8f, -3.9f}, 1.05f, 0.45f}, {{22.0f, 97.2f, -3.2f}, 0.75f, 0.35f}, {{23.1f, 94.8f, -2.1f}, 0.3f, 0.25f}}, Lie::Deep, 0), 0.45f);
  }).Painted(LongMusclePainter(below(95), 0)), InnerKnob, {"os pisiforme"});
  // WithSheen rather than BeginTogether: the origin gets its pale tendon, but it is not rooted on
  // the knob.
  WithSheen(AddMuscle(list, "m. flexor digitorum superficialis", 900, [] {
    // Flattened comes before the joins and so works on this belly alone, not on the sheet from the
    // radius or on the finger tendons.
    return Belly({{ByElbow(-2.85f, 0.2f, 0.5f), 0.5f, 0.35f}, {ByElbow(-2.2f, -1.8f, 1.3f), 0.9f, 0.45f}, {ByElbow(-1.25f, -3.8f, 1.55f), 1.35f, 0.55f}, {{22.1f, 103.0f, -1.05f}, 1.85f, 0.68f}, {{23.4f, 98.0f, -0.8f}, 1.8f, 0.7f}, {{24.5f, 94.5f, -0.3f}, 1.2f, 0.5f}, {InHand(-1.49f, 5.52f, 1.83f), 0.2f, 0.15f}}, Lie::Deep, 0)
        .Flattened()
        // The head from the radius: from below the pronator teres, between the long flexor of the thumb and the artery.
        .Join(Flesh(Sheet({{{25.3f, 102.1f, -2.2f}, {25.0f, 101.8f, -1.5f}, {24.45f, 101.3f, -0.85f}, {23.8f, 100.5f, -0.6f}},
                           {{25.6f, 101.2f, -2.25f}, {25.45f, 100.4f, -1.35f}, {25.0f, 99.4f, -0.75f}, {24.3f, 98.0f, -0.5f}},
                           {{25.9f, 100.4f, -2.0f}, {25.8f, 99.4f, -1.0f}, {25.4f, 98.2f, -0.55f}, {24.8f, 96.6f, -0.35f}}}, {.thickness = 0.5f, .edge = 0.6f})), 0.3f)
        .Join(FingerTendons(FingerTendon::Superficial, {{25.6f, 92.6f, 0.1f}, InHand(-0.22f, -1.6f, 1.39f)}, HandAxes()[2] * -0.3f), 0.1f);
  }).Painted(LongMusclePainter(below(94))), InnerKnob);
  AddMuscle(list, "m. flexor digitorum profundus", 820, [] {
    // The path of the finger tendons starts at 4.93 in the hand's measure, while the belly runs
    // down to 4.32. The two overlap by some 0.6 cm, so the narrow blend of 0.1 has no gap to
    // close.
    return Belly({{ByElbow(-0.9f, -2.9f, 0.3f), 0.8f, 0.5f}, {ByElbow(-0.7f, -4.4f, 0.4f), 1.5f, 1.0f}, {{22.0f, 104.4f, -2.15f}, 1.95f, 1.5f}, {{22.9f, 101.0f, -2.2f}, 2.62f, 1.66f}, {{24.0f, 97.0f, -2.0f}, 2.4f, 1.7f}, {{24.8f, 93.8f, -1.4f}, 1.75f, 1.2f}, {{25.3f, 91.7f, -0.9f}, 1.0f, 0.65f}, {InHand(-1.28f, 4.32f, 1.19f), 0.2f, 0.15f}}, Lie::Deep, 0)
        .Flattened()
        // On the membrane between the bones.
        .Join(Belly({{{23.2f, 104.2f, -2.9f}, 0.4f, 0.3f}, {{23.9f, 101.0f, -2.5f}, 0.95f, 0.65f}, {{24.6f, 97.6f, -2.0f}, 0.95f, 0.7f}, {{25.1f, 94.6f, -1.5f}, 0.6f, 0.5f}}, Lie::Deep, 0), 0.4f)
        // Around the inner side of the ulna.
        .Join(Belly({{ByElbow(-1.5f, -2.9f, -1.2f), 0.5f, 0.4f}, {{21.0f, 105.4f, -3.6f}, 1.1f, 0.9f}, {{21.6f, 102.6f, -3.4f}, 1.1f, 0.8f}, {{22.3f, 100.2f, -3.1f}, 1.1f, 0.75f}, {{22.9f, 97.6f, -2.8f}, 1.0f, 0.75f}, {{23.6f, 94.4f, -2.4f}, 0.5f, 0.5f}}, Lie::Deep, 0), 0.4f)
        .Join(FingerTendons(FingerTendon::Deep, {InHand(-1.3f, 4.93f, 1.21f), InHand(-0.05f, -1.6f, 0.87f)}), 0.1f);
  }).Painted(LongMusclePainter(below(92)));
  // The last two places come from AlongThumb, read as this line runs and not when the body is
  // built. Trimmed comes after Joined, so that it works on the sheath as well as on the tendon.
  flexor("m. flexor pollicis longus", 430, {{{25.2f, 101.5f, -1.4f}, 0.45f, 0.3f}, {{25.55f, 99.0f, -1.3f}, 0.8f, 0.45f}, {{26.0f, 95.5f, -1.05f}, 0.85f, 0.5f}, {InHand(0.21f, 1.9f, 1.43f), 0.3f}, {InHand(0.9f, -2.0f, 1.0f), 0.22f}, {InHand(2.0f, -4.7f, 1.32f), 0.2f}, {AlongThumb()[0], 0.17f}, {AlongThumb()[1], 0.18f}}, 0.6f).Joined(ThumbSheath, 0.04f).Trimmed(OutsideThumb, 0).Painted(LongMusclePainter(below(93))).Rooted(On({"radius"}), Spreads);
  AddMuscle(list, "m. pronator quadratus", 175, [] {
    return Broad({{{24.4f, 92.3f, -2.4f}, {25.9f, 92.2f, -1.5f}, InHand(0.25f, 5.3f, 0.39f)}, {InHand(-2.28f, 4.56f, -0.62f), InHand(-1.0f, 4.24f, 0.31f), InHand(0.44f, 3.84f, 0.64f)}, {InHand(-2.09f, 3.02f, -0.48f), InHand(-0.81f, 2.7f, 0.45f), InHand(0.64f, 2.39f, 0.79f)}}, 0.6f);
  }, 0.14f, 0.05f).Rooted(On({"radius", "ulna"}), Spreads);
  // The two come side by side from the outer ridge of the humerus and bend forwards over the elbow.
  AddMuscle(list, "m. brachioradialis", 570, [] {
    // The first three places are the line of origin along the ridge of the humerus, from y 117.5
    // to 115.0; the belly follows with its own course. The extensor carpi radialis longus begins
    // at 115.3, so the two origins overlap slightly and leave no bare stretch between them.
    return FlatBelly({{22.95f, 117.5f, -3.25f}, {23.25f, 116.3f, -3.3f}, {23.6f, 115.0f, -3.4f}}, {{{24.05f, 115.0f, -2.75f}, 0.85f, 0.24f}, {{24.55f, 113.0f, -2.0f}, 1.1f, 0.36f}, {{24.9f, 111.0f, -1.6f}, 1.4f, 0.5f}, {{25.4f, 108.5f, -1.25f}, 1.45f, 0.5f}, {{25.75f, 106.0f, -1.2f}, 1.45f, 0.62f}, {{26.5f, 102.0f, -1.15f}, 1.3f, 0.6f}, {{27.15f, 98.5f, -0.85f}, 0.9f, 0.42f}, {{27.8f, 95.0f, -0.7f}, 0.5f, 0.2f}, {InHand(1.75f, 4.5f, 0.6f), 0.35f, 0.1f}, {InHand(1.84f, 1.35f, 0.57f), 0.4f, 0.13f}}, {0, 0, -1});
  }, 0, 0.42f);
  AddMuscle(list, "m. extensor carpi radialis longus", 430, [] {
    return FlatBelly({{23.6f, 115.3f, -3.4f}, {24.3f, 113.8f, -3.4f}, {24.6f, 112.9f, -3.3f}}, {{{25.1f, 112.2f, -2.75f}, 0.75f, 0.24f}, {{25.75f, 110.0f, -2.55f}, 1.05f, 0.4f}, {{26.4f, 107.0f, -2.6f}, 1.2f, 0.54f}, {{26.9f, 104.5f, -2.7f}, 1.15f, 0.58f}, {{27.4f, 102.0f, -2.75f}, 1.05f, 0.55f}, {{28.0f, 98.0f, -2.7f}, 0.65f, 0.38f}, {{28.42f, 94.0f, -2.45f}, 0.35f, 0.18f}, {InHand(1.64f, 1.06f, -0.78f), 0.25f, 0.12f}, {InHand(1.45f, -2.2f, -1.05f), 0.2f, 0.1f}, {InHand(1.45f, -3.4f, -1.05f), 0.25f, 0.1f}}, {0, 0, -1});
  }, 0, 0.55f).Rooted(On({"os metacarpi ii"}), Spreads);
  BeginTogether(flexor("m. extensor carpi radialis brevis", 390, {{ByElbow(2.7f, 1.3f, 0.4f), 0.28f, 0.16f}, {ByElbow(2.85f, -0.8f, -0.35f), 0.42f, 0.23f}, {ByElbow(4.55f, -5.8f, -0.3f), 1.0f, 0.68f}, {{27.8f, 98.0f, -3.4f}, 0.92f, 0.62f}, {InHand(1.61f, 4.33f, -1.32f), 0.32f, 0.2f}, {InHand(0.7f, -3.1f, -1.05f), 0.26f, 0.1f}}, 0.45f), OuterKnob, {"os metacarpi iii"});
  BeginTogether(AddMuscle(list, "m. extensor digitorum", 1420, [] {
    return Belly({{ByElbow(2.7f, 1.2f, -0.2f), 0.47f, 0.2f}, {ByElbow(3.0f, -0.9f, -0.8f), 0.58f, 0.32f}, {ByElbow(3.38f, -5.8f, -2.1f), 1.34f, 0.79f}, {{26.35f, 97.0f, -5.05f}, 1.34f, 0.71f}, {InHand(0.33f, 5.36f, -2.42f), 0.2f, 0.15f}}, Lie::Deep, 0)
        .Join(FingerTendons(FingerTendon::Extensor, {{27.0f, 92.4f, -4.3f}, InHand(-0.45f, 0.6f, -1.65f), InHand(-0.2f, -1.7f, -1.02f)}), 0.1f);
  }).Joined([] { return FingerHoods(); }, 0.04f).Painted(LongMusclePainter(below(94.5f))).Sharp(20), OuterKnob).Finer([] {
    std::vector<Field> fine{Ball(OuterKnob, 2.2f)};
    constexpr float Inside = -0.005f;  // the inner side of the hoods is hardly seen
    // Rays 2 to 5 are the fingers without the thumb. The bones are cut out of a tube of radius 1
    // around each, but shrunk by 0.005, so a layer that thin just inside their surface still
    // belongs to the region and what lies deeper does not.
    for (int ray = 2; ray <= 5; ++ray) fine.push_back(Tube(FingerJoints(ray), 1.0f).Carve(BonesOfFinger(ray).Grown(Inside)));
    return JoinAll(fine);
  }, 0.64f);
  BeginTogether(AddMuscle(list, "m. extensor digiti minimi", 310, [] {
    // The belly ends on the back of the hand with 0.15 by 0.09, and the flat tendon goes on with a
    // half width of 0.14, nearly the same, so no step shows. The 5 is the ray; the extensor
    // indicis uses the same numbers with 2.
    return OntoHand({{ByElbow(2.6f, 0.9f, -0.7f), 0.35f, 0.18f}, {ByElbow(2.55f, -1.1f, -1.5f), 0.42f, 0.28f}, {ByElbow(2.3f, -6.3f, -2.75f), 0.9f, 0.6f}, {{25.3f, 96.5f, -5.4f}, 0.65f, 0.55f}, {InHand(-0.75f, 4.9f, -2.35f), 0.3f}, {InHand(-1.0f, 2.24f, -1.6f), 0.2f}, {InHand(-1.05f, 0.4f, -1.55f), 0.19f, 0.12f}, {InHand(-1.6f, -2.2f, -0.82f), 0.15f, 0.09f}}, {5, -0.27f, 0.78f, 0.96f, InsertionOf("m. extensor digiti minimi")}, 0.14f);
  }).Painted(LongMusclePainter(below(92.5f))), OuterKnob);
  BeginTogether(flexor("m. extensor carpi ulnaris", 390, {{ByElbow(2.3f, 0.5f, -1.0f), 0.31f, 0.17f}, {ByElbow(2.0f, -1.4f, -1.9f), 0.42f, 0.28f}, {ByElbow(1.55f, -6.3f, -2.75f), 0.78f, 0.7f}, {{24.15f, 97.0f, -5.4f}, 1.05f, 0.66f}, {InHand(-1.6f, 3.16f, -2.13f), 0.35f}, {InHand(-1.95f, -2.7f, -0.5f), 0.3f, 0.1f}}, 0.3f), OuterKnob, {"os metacarpi v"});
  // Wound around the neck of the radius. It begins on the epicondyle and the ligament below it.
  AddMuscle(list, "m. supinator", 245, [] {
    return Broad({{ByElbow(2.8f, 0.5f, 0.15f), ByElbow(3.05f, -1.6f, -0.45f), ByElbow(2.9f, -3.0f, 0.2f), ByElbow(2.4f, -3.9f, 1.1f), ByElbow(1.8f, -4.3f, 1.3f)},
                  // From the back of the ring around the radius, outside of the joint.
                  {ByElbow(2.5f, -1.7f, -1.0f), ByElbow(2.8f, -2.6f, -0.8f), ByElbow(3.0f, -3.5f, 0.0f), ByElbow(2.6f, -4.3f, 1.0f), ByElbow(2.0f, -4.8f, 1.35f)},
                  {ByElbow(1.5f, -2.7f, -1.35f), ByElbow(2.1f, -3.2f, -1.1f), ByElbow(2.8f, -4.0f, -0.2f), ByElbow(2.65f, -4.8f, 0.8f), ByElbow(2.05f, -5.2f, 1.3f)},
                  {ByElbow(0.5f, -3.4f, -1.2f), ByElbow(1.6f, -3.9f, -1.0f), ByElbow(2.6f, -4.5f, -0.3f), ByElbow(2.7f, -5.2f, 0.7f), ByElbow(2.1f, -5.7f, 1.3f)},
                  {ByElbow(0.6f, -5.2f, -1.0f), ByElbow(1.8f, -5.6f, -0.8f), ByElbow(3.0f, -6.3f, -0.1f), {25.4f, 103.7f, -2.4f}, {24.95f, 103.2f, -2.1f}},
                  {{23.0f, 104.0f, -4.1f}, {24.4f, 103.6f, -3.9f}, {25.6f, 102.9f, -3.2f}, {25.7f, 102.0f, -2.4f}, {25.25f, 101.7f, -2.05f}}}, 0.42f);
  }, 0.05f, 0.05f);
  // From the fourth place on it stays flat, about 0.1 thick, with places 0.6 to 1.5 cm apart, so
  // that it can follow the bend of the wrist's edge. The closing 0 leaves it without a tendon at
  // the start.
  flexor("m. abductor pollicis longus", 315, {{{24.7f, 101.5f, -4.5f}, 0.35f}, {{26.9f, 95.2f, -4.0f}, 0.8f, 0.5f}, {InHand(1.75f, 2.95f, -0.15f), 0.38f, 0.2f}, {InHand(2.2f, 1.9f, 0.2f), 0.3f, 0.1f}, {InHand(2.4f, 0.4f, 0.4f), 0.28f, 0.1f}, {InHand(2.6f, -0.9f, 0.35f), 0.26f, 0.11f}, {InHand(3.08f, -1.65f, 0.55f), 0.26f, 0.11f}, {InHand(3.35f, -2.25f, 0.7f), 0.27f, 0.11f}, {InHand(3.42f, -2.85f, 0.78f), 0.3f, 0.1f}}, 0.35f, 0).Rooted(On({"os metacarpi i"}), Spreads);
  AddMuscle(list, "m. extensor pollicis brevis", 262, [] {
    return OntoHand({{{26.0f, 97.0f, -4.0f}, 0.3f}, {InHand(1.15f, 5.0f, -1.35f), 0.5f, 0.35f}, {InHand(2.0f, 3.2f, -0.65f), 0.3f, 0.2f}, {InHand(2.25f, 1.9f, -0.35f), 0.24f, 0.1f}, {InHand(2.45f, 0.4f, -0.2f), 0.2f, 0.1f}, {InHand(2.62f, -1.2f, -0.12f), 0.14f, 0.07f}}, {1, 0.3f, 0.8f, 0.94f, InsertionOf("m. extensor pollicis brevis")}, 0.16f);
  }).Painted(LongMusclePainter(below(91.5f)));
  AddMuscle(list, "m. extensor pollicis longus", 390, [] {
    // Just the ray is given here, 1 for the thumb, without an insertion as its two neighbours have
    // it; instead the hood of the thumb is joined on.
    return OntoHand({{{24.5f, 99.0f, -4.8f}, 0.4f}, {{26.4f, 93.0f, -4.4f}, 0.55f, 0.4f}, {InHand(-0.05f, 2.5f, -1.3f), 0.2f}, {InHand(0.08f, 1.1f, -1.3f), 0.18f}, {InHand(0.35f, 0.2f, -1.47f), 0.18f, 0.13f}, {InHand(1.3f, -1.1f, -1.26f), 0.17f, 0.1f}, {InHand(2.25f, -2.7f, -0.8f), 0.15f, 0.07f}}, {1}, 0.2f).Join(Flesh(HoodOn(1)), 0.06f);
  }).Joined([] { return FingerHoods(1, 1); }, 0.04f).Painted(LongMusclePainter(below(92.5f))).Finer([] { return Tube(FingerJoints(1), 1.1f).Carve(BonesOfFinger(1).Grown(-0.005f)); }, 0.5f);
  AddMuscle(list, "m. extensor indicis", 262, [] {
    return OntoHand({{{24.9f, 96.0f, -4.6f}, 0.35f}, {InHand(-0.85f, 4.88f, -1.65f), 0.5f, 0.35f}, {InHand(-0.65f, 2.04f, -1.2f), 0.2f}, {InHand(-0.5f, 0.52f, -1.15f), 0.18f, 0.13f}, {InHand(0.2f, -1.9f, -0.76f), 0.13f, 0.07f}}, {2, -0.27f, 0.78f, 0.96f, InsertionOf("m. extensor indicis")}, 0.14f);
  }).Painted(LongMusclePainter(below(91.5f)));
}

// A place around the bones of the thumb: `along` counts its joints from the wrist, 0 degrees are the outer edge, 90 the palm's side.
Vec OnThumb(float along, float degrees, float away) {
  const std::vector<Vec> joints = FingerJoints(1);
  // The whole part picks the bone, the rest the place on it: 1.17 is 17 hundredths along the
  // second bone. along may not be negative and has to stay below the number of the last joint,
  // since joints[i + 1] is read.
  const size_t i = size_t(along);
  // Both directions are at right angles to the bone and of length 1, so away is the distance from
  // its axis. They are made anew for each bone: the same angle on both sides of a joint need not
  // point the same way.
  const Vec bone = joints[i + 1] - joints[i], outer = glm::normalize(glm::cross(HandAxes()[2], bone)), front = glm::normalize(glm::cross(bone, outer));
  const float angle = glm::radians(degrees);
  return joints[i] + bone * (along - float(i)) + (outer * std::cos(angle) + front * std::sin(angle)) * away;
}

void AddHand(ShapeList& list) {
  const auto small = [&](const char* id, size_t triangles, std::vector<Knot> knots, const std::vector<const char*>& ends) {
    // No tendon at the start, 0.14 at the end. The builder copies knots and On copies ends, so
    // neither needs the caller's temporaries later.
    AddMuscle(list, id, triangles, [knots] { return Belly(knots, Lie::Deep); }, 0, 0.14f).Rooted(On(ends), Spreads);
  };
  // The ball of the thumb is a round cushion, whose layers wrap the front of the metacarpal bone.
  AddMuscle(list, "m. abductor pollicis brevis", 320, [] {
    // Full between 0.25 and 0.5 along. With a thickness of 0.75 this leaves 0.225 cm at the start
    // and 0.135 from 0.86 on, where it runs out flat.
    const auto share = [](float along, float across) { return Mix(0.3f, 1, Smooth(0, 0.25f, along)) * Mix(0.18f, 1, Smooth(0.86f, 0.5f, along)) * Mix(1, 0.45f, std::pow(std::abs(2 * across - 1), 4.f)); };
    const auto end = [](float degrees) { return Onto(FieldOf("phalanx proximalis pollicis"), OnThumb(1.17f, degrees, 0.75f), 0.02f); };
    // From row to row the angles fall, so the fan wraps the thumb from the palm's side to the
    // outer edge: near the base from 128 to 42 degrees, at the end only from 66 to 26.
    return Flesh(Sheet({{InHand(1.05f, -2.05f, 1.75f), OnThumb(0.15f, 128, 1.75f), OnThumb(0.45f, 122, 1.6f), OnThumb(0.72f, 106, 1.29f), OnThumb(0.94f, 76, 0.85f), end(66)},
                        {InHand(1.3f, -1.85f, 1.8f), OnThumb(0.12f, 108, 1.55f), OnThumb(0.43f, 100, 1.45f), OnThumb(0.72f, 88, 1.24f), OnThumb(0.94f, 65, 0.84f), end(56)},
                        {InHand(1.6f, -1.65f, 1.75f), OnThumb(0.1f, 88, 1.4f), OnThumb(0.42f, 78, 1.35f), OnThumb(0.72f, 70, 1.15f), OnThumb(0.94f, 54, 0.83f), end(46)},
                        {InHand(1.85f, -1.5f, 1.6f), OnThumb(0.08f, 66, 1.25f), OnThumb(0.42f, 54, 1.15f), OnThumb(0.72f, 51, 1.01f), OnThumb(0.94f, 43, 0.82f), end(36)},
                        {InHand(2.05f, -1.4f, 1.4f), OnThumb(0.08f, 42, 1.0f), OnThumb(0.42f, 28, 0.95f), OnThumb(0.72f, 32, 0.87f), OnThumb(0.94f, 32, 0.8f), end(26)}}, {.thickness = 0.75f, .profile = share}));
  }, 0, 0.2f).Rooted(On({"retinaculum musculorum flexorum", "os scaphoideum", "phalanx proximalis pollicis"}), 0.12f);
  small("m. flexor pollicis brevis", 300, {{InHand(1.1f, -2.85f, 1.62f), 0.42f, 0.22f}, {InHand(2.05f, -3.75f, 1.85f), 0.72f, 0.42f}, {InHand(3.0f, -4.9f, 1.85f), 0.76f, 0.38f}, {InHand(3.75f, -5.75f, 1.9f), 0.55f, 0.28f}, {InHand(4.25f, -6.35f, 2.15f), 0.35f, 0.12f}, {InHand(4.6f, -6.9f, 2.1f), 0.25f, 0.06f}}, {"retinaculum musculorum flexorum", "os trapezium", "phalanx proximalis pollicis"});
  // To the whole length of the metacarpal bone's outer edge.
  AddMuscle(list, "m. opponens pollicis", 290, [] {
    std::vector<std::vector<Vec>> rows;
    const Field& bone = FieldOf("os metacarpi i");
    for (const float end : {0.1f, 0.28f, 0.47f, 0.66f, 0.84f}) {
      const float lift = Mix(0.24f, 0.05f, Smooth(0.5f, 0.84f, end));  // towards the knuckle it runs out
      std::vector<Vec>& row = rows.emplace_back(std::vector<Vec>{InHand(1.95f + 0.1f * end, -2.2f - 0.5f * end, 1.1f), OnThumb(0.7f * end, 112, 0.92f)});
      // The 0.001 per degree makes the fibres slant. For the first one it gives 0.1 - 0.078 =
      // 0.022, still above 0; a smaller first end would make along negative, which OnThumb cannot
      // take. The lift shrinks a little on the way, from 1.01 times at 78 degrees to 0.83 times at
      // 32.
      for (const float degrees : {78.f, 54.f, 32.f}) row.push_back(Onto(bone, OnThumb(end - 0.001f * degrees, degrees, 0.8f), lift * (0.7f + 0.004f * degrees)));
      // Here the sheet is 0.5 * 0.5 = 0.25 thick, 0.125 to each side, so at a depth of 0.2 it has
      // vanished in the bone altogether.
      row.push_back(Onto(bone, OnThumb(end, 8, 0.8f), -0.2f));  // its border sinks in steeply
    }
    return Flesh(Sheet(rows, {.thickness = 0.5f, .profile = [](float along, float across) { return Mix(0.5f, 1, Smooth(1, 0.7f, along)) * Mix(1, 0.25f, std::pow(std::abs(2 * across - 1), 3.f)); }}));
  }, 0, 0).Rooted(On({"os trapezium", "os metacarpi i"}), 0.1f);
  // The fibres begin over 4.1 cm along the palm, from -3.3 to -7.4, and end at the thumb within
  // 0.2, from -6.35 to -6.55.
  AddMuscle(list, "m. adductor pollicis", 280, [] { return Broad({{InHand(0.9f, -3.3f, 0.75f), InHand(1.75f, -3.95f, 0.62f), InHand(2.95f, -5.6f, 0.85f), InHand(4.2f, -6.35f, 1.1f)}, {InHand(0.35f, -4.8f, 0.75f), InHand(1.6f, -5.3f, 0.72f), InHand(2.95f, -6.1f, 0.8f), InHand(4.25f, -6.45f, 1.1f)}, {InHand(0.6f, -7.4f, 0.65f), InHand(1.9f, -7.15f, 0.67f), InHand(3.0f, -6.75f, 0.77f), InHand(4.25f, -6.55f, 1.05f)}}, 0.6f); }, 0.04f, 0.12f).Rooted(On({"phalanx proximalis pollicis"}), Spreads);
  small("m. abductor digiti minimi manus", 245, {{InHand(-1.8f, -1.6f, 1.0f), 0.4f}, {InHand(-2.6f, -3.0f, 1.0f), 0.95f, 0.75f}, {InHand(-3.0f, -4.8f, 0.95f), 1.1f, 0.85f}, {InHand(-3.4f, -6.6f, 0.75f), 0.75f, 0.55f}, {InHand(-3.55f, -8.1f, 0.6f), 0.25f}}, {"os pisiforme", "phalanx proximalis digiti minimi manus"});
  small("m. flexor digiti minimi brevis manus", 192, {{InHand(-1.2f, -2.6f, 1.3f), 0.4f}, {InHand(-1.8f, -3.6f, 1.42f), 0.88f, 0.5f}, {InHand(-2.28f, -5.0f, 1.35f), 0.95f, 0.55f}, {InHand(-2.77f, -6.6f, 1.15f), 0.55f, 0.38f}, {InHand(-3.1f, -8.0f, 0.95f), 0.22f}}, {"os hamatum", "phalanx proximalis digiti minimi manus"});
  AddMuscle(list, "mm. lumbricales manus", 440, [] {
    std::vector<Flesh> all;
    for (int ray = 2; ray <= 5; ++ray) {
      // j[1] is the knuckle, j[2] the next joint. On the deep tendon the start is shifted by (3.5
      // - ray) * 0.37: for ray 2 about 0.56 towards the thumb, for ray 5 as much the other way.
      // Its base, InHand(-0.05f, -1.6f, 0.87f), is also the last place given to the tendons of the
      // deep flexor, so change both together.
      const auto j = FingerJoints(ray);
      const Vec front = HandAxes()[2], out = HandAxes()[0];
      // From the tendon of the deep flexor, on its side towards the thumb.
      const auto onTendon = [&](float share) { return glm::mix(InHand(-0.05f + (3.5f - float(ray)) * 0.37f, -1.6f, 0.87f), j[1] + front * 0.7f, share); };
      // The course leaves the tendon sideways, by 0.14, 0.4 and 0.75, passes the knuckle on the
      // thumb's side and ends 14 hundredths of the way from there to the next joint.
      all.push_back(Belly({{onTendon(0.32f) + out * 0.14f - front * 0.06f, 0.09f}, {onTendon(0.48f) + out * 0.4f - front * 0.06f, 0.2f}, {onTendon(0.66f) + out * 0.75f - front * 0.2f, 0.17f}, {j[1] + front * 0.14f + out * 0.7f, 0.12f, 0.08f}, {glm::mix(j[1], j[2], 0.14f) + out * 0.58f, 0.09f, 0.05f}}, Lie::Deep));
    }
    return Together(all);
  }, 0, 0.2f).Loose();
  // The index, middle and ring fingers are named for the root; the little finger is not among
  // them.
  AddInterossei(list, "mm. interossei dorsales manus", 540, {FingerJoints, {0.8f, 0.54f, 0.54f, 0.54f}, 0.08f, 0.62f, true}).Rooted([] { return BonesInOne({"phalanx proximalis indicis", "phalanx proximalis digiti medii manus", "phalanx proximalis digiti anularis manus"}); }, Spreads);
}

// Nothing here refers to this object by name: its construction hands the builder over, and through
// that the muscles get on the list. None of the four functions reads what another has added.
const Shapes shapes([](ShapeList& list) {
  AddShoulder(list);
  AddUpperArm(list);
  AddForearm(list);
  AddHand(list);
});

}  // namespace
}  // namespace sample
