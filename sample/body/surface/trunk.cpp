// The form of trunk and neck: a smooth core, and on it the muscles and bones that show through the skin.
#include "body/landmarks.h"
#include "body/surface/Parts.h"

namespace sample {

using namespace mark;

namespace {

// The stations run from the base of the neck (y 146.5) down to the crotch (y 83.5) and all lie on
// the middle plane. The half width falls from 15.3 at the chest to 14.1 at y 107.5, the waist,
// then grows to 16.3 at y 91.
Field Core() {
  return Sweep({{{0, 146.5f, -3.8f}, 5.8f, 5.6f},
                {{0, 143.0f, -3.7f}, 10.2f, 7.1f},
                {{0, 138.5f, -3.1f}, 13.2f, 9.3f},
                {{0, 132.0f, -2.3f}, 14.9f, 10.6f},
                {{0, 125.0f, -1.7f}, 15.3f, 10.7f},
                {{0, 118.0f, -1.0f}, 15.3f, 10.1f},
                {{0, 112.0f, -0.4f}, 14.5f, 9.5f},
                {{0, 107.5f, -0.3f}, 14.1f, 9.2f},
                {{0, 102.0f, -0.4f}, 15.0f, 9.2f},
                {{0, 96.0f, -0.9f}, 16.0f, 9.2f},
                {{0, 91.0f, -1.2f}, 16.3f, 9.0f},
                {{0, 86.5f, -1.0f}, 14.6f, 7.6f},
                {{0, 83.5f, -0.6f}, 9.0f, 5.0f}},
               {.ends = 0.6f, .square = 2.6f});
}

// Parts are centred at x of zero or above, and neither this method, Back nor TrunkForm mirrors
// them. WithSeat and WithHips, by contrast, call Symmetric on their paired parts.
Field Front() {
  const Field ribs = Ellipsoid({7.0f, 122.6f, 3.0f}, {7.6f, 11.5f, 7.25f}, {0, 0, 5});
  // From the sternum and collar bone to the arm; its lower edge is the front fold of the armpit.
  const Field breast = Sweep({{{1.6f, 133.2f, 5.0f}, 4.4f, 1.8f}, {{5.4f, 132.7f, 6.7f}, 5.7f, 2.9f}, {{9.8f, 132.5f, 5.8f}, 5.9f, 3.4f}, {{13.8f, 133.9f, 2.2f}, 4.8f, 3.1f}, {{17.0f, 135.6f, -1.0f}, 3.2f, 2.4f}}, {.side = {0, 1, 0}, .ends = 0.6f});
  // Like breast, this sweep runs across the body and so names y as its side; the ones that run
  // downwards, such as straight, leave that at its default.
  const Field upper = Sweep({{{3.0f, 139.6f, 2.4f}, 2.8f, 2.4f}, {{8.5f, 139.6f, 1.8f}, 3.6f, 3.3f}, {{13.5f, 139.6f, 0.1f}, 3.8f, 3.4f}, {{17.0f, 138.6f, -2.2f}, 3.4f, 3.0f}}, {.side = {0, 1, 0}});
  const Field overCollarBone = Ellipsoid({10.2f, 144.0f, -1.6f}, {4.6f, 1.9f, 2.6f}, {0, 20, 0});
  const Field straight = Sweep({{{3.6f, 124.0f, 6.6f}, 2.6f, 1.4f}, {{3.7f, 116.0f, 6.9f}, 3.1f, 2.1f}, {{3.6f, 107.0f, 6.8f}, 3.0f, 2.1f}, {{2.8f, 98.0f, 6.4f}, 2.4f, 1.8f}, {{1.4f, 91.5f, 5.8f}, 1.4f, 1.6f}}, {.ends = 0.7f});
  const Field oblique = Ellipsoid({10.6f, 107.0f, 0.6f}, {3.6f, 6.4f, 6.6f}, {0, 12, 0});
  // The first point follows the FrontSpine landmark, the other two are fixed numbers. Moving the
  // landmark therefore bends the ridge rather than shifting it, and the bump in WithHips moves
  // along with it.
  const Field hipPoint = Tube({FrontSpine + Vec(0, 0, -0.5f), {14.2f, 102.6f, 3.2f}, {14.3f, 104.0f, 0.4f}}, 1.0f, 1.15f);
  const Field mound = Ellipsoid({0, 90.8f, 4.6f}, {4.2f, 3.2f, 3.3f});
  // The number beside a part belongs to its join with everything gathered before it, so putting a
  // part elsewhere in the chain changes what it blends with.
  return ribs.Join(upper, 2.4f).Join(overCollarBone, 1.6f).Join(breast, 2.5f).Join(straight, 2.0f).Join(oblique, 3.0f).Join(hipPoint, 2.6f).Join(mound, 2.4f);
}

Field Back() {
  const Field shoulderBlade = Ellipsoid({9.2f, 134.6f, -9.5f}, {4.6f, 9.1f, 4.0f}, {1, 16, 7});
  const Field lowerCorner = Ellipsoid({8.2f, 130.2f, -10.9f}, {3.2f, 4.0f, 2.3f});  // of the shoulder blade, under its muscle
  const Field lowerRibs = Ellipsoid({8.6f, 123.2f, -7.6f}, {5.2f, 6.4f, 3.7f}, {0, 24, 0});
  // Its outer end lies about 1.8 from the outer end of collarBone in TrunkForm, so the two ridges
  // come together on top of the shoulder. Move them together.
  const Field bladeSpine = Tube({{8.0f, 140.6f, -10.8f}, {12.0f, 142.3f, -8.9f}, {16.0f, 143.2f, -6.3f}, {18.6f, 143.1f, -3.4f}}, 1.5f, 1.4f);
  const Field armpit = Ellipsoid({13.6f, 136.8f, -5.0f}, {4.6f, 6.4f, 4.8f}, {0, 20, 10});
  const Field broad = Sweep({{{8.6f, 113.0f, -3.0f}, 2.0f, 1.0f}, {{12.2f, 121.0f, -5.2f}, 4.0f, 2.4f}, {{13.4f, 128.5f, -5.8f}, 4.6f, 2.9f}, {{15.6f, 135.5f, -5.0f}, 3.4f, 2.6f}}, {.side = {-0.5f, 0, 1}});
  const Field erector = Sweep({{{3.3f, 131.0f, -9.6f}, 1.8f, 1.6f}, {{3.5f, 122.0f, -9.1f}, 2.7f, 2.3f}, {{3.5f, 112.0f, -7.6f}, 3.0f, 2.6f}, {{3.2f, 103.0f, -7.1f}, 2.5f, 2.4f}, {{2.0f, 97.0f, -7.6f}, 1.6f, 1.7f}});
  // From the neck down to the shoulder, and in the middle down the back.
  const Field hood = Sweep({{{1.8f, 156.0f, -4.8f}, 2.8f, 2.8f}, {{3.9f, 150.4f, -4.4f}, 3.6f, 3.0f}, {{8.2f, 146.1f, -4.8f}, 4.0f, 3.3f}, {{13.2f, 142.4f, -4.6f}, 3.9f, 2.7f}, {{17.0f, 141.6f, -3.8f}, 3.4f, 2.4f}}, {.side = {0, 0, 1}});
  const Field between = Ellipsoid({3.0f, 139.5f, -8.3f}, {5.4f, 10.0f, 3.3f}, {15, 0, 0});
  const Field seat = Ellipsoid({7.4f, 90.4f, -6.0f}, {6.9f, 7.0f, 7.0f}, {12, 0, 16});
  const Field seatTop = Ellipsoid({8.6f, 95.8f, -5.4f}, {5.8f, 6.0f, 4.9f}, {0, 0, 24});
  const Field hip = Ellipsoid({12.3f, 97.4f, -1.6f}, {3.9f, 6.8f, 6.0f}, {0, 0, 8});
  return hood.Join(between, 3.0f).Join(shoulderBlade, 2.6f).Join(armpit, 3.0f).Join(bladeSpine, 2.0f).Join(broad, 3.0f).Join(erector, 2.4f).Join(lowerCorner, 2.0f).Join(lowerRibs, 2.4f).Join(hip, 3.0f).Join(seatTop, 3.0f).Join(seat, 2.2f);
}

}  // namespace

Field TrunkForm() {
  const Field collarBone = Tube({{2.2f, 142.8f, 3.5f}, {5.0f, 143.3f, 3.9f}, {8.0f, 143.8f, 3.0f}, {11.4f, 144.3f, 0.6f}, {14.4f, 144.1f, -1.6f}, {17.0f, 143.6f, -2.8f}}, 1.08f, 1.25f);
  // The centre line runs behind the back of Core, at y 125 for instance at z -14.2 against -1.7 -
  // 10.7 = -12.4. Just the front edge and the blend of 2.0 bite into the skin, which keeps the
  // furrow shallow.
  const Field spineFurrow = Tube({{0, 141, -13.2f}, {0, 134, -14.6f}, {0, 125, -14.2f}, {0, 115, -12.4f}, {0, 106, -11.3f}, {0, 100, -11.8f}}, 1.3f, 1.3f);
  const Field dimple = Ball({4.0f, 100.2f, -12.0f}, 1.0f);
  const Field sternumFurrow = Tube({{0, 138.5f, 7.9f}, {0, 134, 9.5f}, {0, 128.5f, 10.3f}}, 0.9f, 0.8f);
  const Field whiteLine = Tube({{0, 124, 10.8f}, {0, 116, 10.9f}, {0, 108.5f, 10.5f}}, 0.9f, 0.9f);
  const Field navel = Ellipsoid(Navel + Vec(0, 0.2f, 0.6f), {0.5f, 0.75f, 1.0f});
  // Between the buttocks, down to just behind the coccyx.
  const Field cleft = Sweep({{{0, 96.8f, -13.5f}, 0.5f, 1.7f}, {{0, 94.6f, -13.2f}, 0.55f, 2.6f}, {{0, 91.5f, -12.9f}, 0.55f, 3.0f}, {{0, 88.0f, -11.9f}, 0.55f, 3.1f}, {{0, 85.0f, -9.6f}, 0.5f, 3.0f}, {{0, 82.6f, -6.6f}, 0.4f, 2.0f}});
  // All joins come before the carving. A part joined after a furrow was cut would fill it again
  // wherever the two overlap.
  return Core().Join(Front(), 2.2f).Join(Back(), 2.2f).Join(collarBone, 1.3f)
      .Carve(spineFurrow, 2.0f).Carve(dimple, 1.2f).Carve(sternumFurrow, 1.6f).Carve(whiteLine, 1.4f).Carve(navel, 0.5f).Carve(cleft, 0.9f);
}

// Adds a layer to a finished skin instead of joining a solid: where the slope from ground lies in
// front of the skin, the skin is raised towards it, by at most Highest.
Field WithThroat(const Field& skin) {
  // From the throat to the breastbone the skin is one slope, on which the collar bones lie softly; between them is a pit.
  static const std::vector<Vec> slope = {{4.8f, 150, 0}, {4.9f, 148, 0}, {5.2f, 146, 0}, {5.85f, 144, 0}, {6.6f, 142, 0}, {7.4f, 140, 0}, {8.2f, 138, 0}, {8.9f, 136, 0}, {9.3f, 134, 0}};
  // Gives the depth z of the slope at a point's x and y. In the table the first number is that
  // depth and the second the height, which is not read: (150 - y) / 16 takes its place. So the
  // points must keep their even steps of 2 from 150 to 134. Height 142 gives 0.5, halfway along,
  // where 6.6 stands. The table is static, so it outlives this call and needs no capture.
  const auto ground = [](Vec p) {
    // The pit is deepest at x 0, y 144.2, where both squares vanish and the full 0.8 is taken off.
    // The breastbone groove sets in below y 141 and has its full 0.5 from 138 down.
    const float x2 = p.x * p.x, pit = (p.y - 144.2f) / 1.4f, breastbone = 0.5f * Smooth(141, 138, p.y) * std::exp(-x2 / 4);
    return CurveAt(slope, std::clamp((150 - p.y) / 16, 0.f, 1.f)).x - Mix(0.017f, 0.1f, Smooth(141.5f, 146.5f, p.y)) * x2 - 0.8f * std::exp(-x2 / 1.8f - pit * pit) - breastbone;
  };
  constexpr float Highest = 1.4f, Blend = 1.2f;
  return skin.Ridged([=](Vec p, float distance) {
    // Four ramps multiplied, so the effect fades out towards every border instead of ending in a
    // step. It is full within 7 of the middle, gone from 11.5 on, and confined to heights between
    // 133.5 and 150 and to the front, z above 1.
    const float here = Smooth(11.5f, 7, std::abs(p.x)) * Smooth(133.5f, 139, p.y) * Smooth(150, 147, p.y) * Smooth(1, 3, p.z);
    if (here <= 0) return 0.f;
    // The gap to the slope is counted from p, which may lie off the skin; adding distance relates
    // it to the skin itself.
    const float off = 0.85f * (ground(p) - p.z) + distance, soft = std::max(Blend - std::abs(off), 0.f);  // how far the slope lies above the skin
    // A rounded max(off, 0). At off 0 it gives 1.44 / 4.8 = 0.3; from 1.2 upwards it is off
    // itself, and from -1.2 downwards it is 0, so no crease forms where slope and skin meet. The
    // clamp keeps the result within the bound handed to Ridged, so both must use Highest.
    return std::clamp(here * (std::max(off, 0.f) + soft * soft / (4 * Blend)), 0.f, Highest);
  }, Highest);
}

Field WithSeat(const Field& skin) {
  // Both halves are pressed together in the middle; beneath them a fold divides them from the thighs, and to the sides they run out into these.
  const Field half = Ellipsoid({6.4f, 89.4f, -6.5f}, {8.0f, 9.2f, 7.6f}, {6, 0, 8}), above = Ellipsoid({6.8f, 96.5f, -5.2f}, {6.6f, 8.2f, 6.5f}, {0, 0, 14});
  const Field aside = Ellipsoid({11.8f, 84.0f, -4.6f}, {5.0f, 11.5f, 6.5f}, {0, 0, 4}), below = Ellipsoid({3.4f, 83.0f, -5.6f}, {3.2f, 5.0f, 4.9f}, {-12, 0, 0});
  const Field thigh = Sweep({{{9.2f, 86.0f, -4.4f}, 5.4f, 4.6f}, {{9.4f, 78.0f, -4.4f}, 5.8f, 5.7f}, {{9.3f, 70.0f, -4.0f}, 5.4f, 5.5f}, {{9.0f, 61.0f, -3.2f}, 4.2f, 4.7f}, {{8.7f, 53.0f, -2.4f}, 2.8f, 3.2f}});
  const Field sacrum = Sweep({{{0, 98.5f, -6.6f}, 1.8f, 2.9f}, {{0, 95.0f, -7.4f}, 2.4f, 3.4f}, {{0, 90.5f, -7.4f}, 2.6f, 3.6f}, {{0, 86.0f, -5.4f}, 2.6f, 3.4f}, {{0, 82.9f, -1.5f}, 2.2f, 2.4f}, {{0, 83.6f, 1.8f}, 1.5f, 1.8f}});
  // Paired parts are mirrored before they meet the skin, so the skin itself is not mirrored. The
  // halves come last, after thighs and sacrum, with a narrow blend of 1.4 that keeps the fold
  // beneath them from being smoothed away.
  return skin.Join(thigh.Join(aside, 3).Join(below, 2.4f).Symmetric(), 2.4f).Join(sacrum, 1.4f).Join(half.Join(above, 3).Symmetric(0.12f), 1.4f);
}

Field WithHips(const Field& skin) {
  // The belly reaches forward to z 10.65, so this navel sits 0.55 further forward than the one in
  // TrunkForm.
  const Field belly = Ellipsoid({0, 100.6f, 1.05f}, {12.2f, 11.8f, 9.6f}), navel = Ellipsoid(Navel + Vec(0, 0.2f, 1.15f), {0.4f, 0.6f, 0.55f});
  const Field side = Sweep({{{9.4f, 110.0f, -1.8f}, 0.8f, 2.4f}, {{10.6f, 103.0f, -1.8f}, 2.2f, 5.2f}, {{12.2f, 97.5f, -1.8f}, 3.9f, 6.3f}, {{13.5f, 91.0f, -1.7f}, 5.5f, 7.1f}, {{13.9f, 84.0f, -1.3f}, 5.7f, 7.4f}, {{13.2f, 76.0f, -0.8f}, 5.4f, 7.0f}, {{12.1f, 68.0f, -0.5f}, 4.6f, 6.2f}, {{11.0f, 60.0f, -0.3f}, 3.4f, 4.9f}, {{10.0f, 52.0f, -0.3f}, 1.6f, 2.6f}});
  const Field inner = Ellipsoid({6.6f, 74.0f, 0.2f}, {4.6f, 11.0f, 6.2f}, {0, 0, 2});
  const Field seat = Ellipsoid({6.6f, 88.6f, -7.0f}, {8.4f, 9.2f, 7.9f}, {6, 0, 8}).Symmetric(0.12f);
  // A shallow line down to the navel and one on either side of the straight muscle; above the groin rises the point of the hip.
  const auto relief = [](Vec p) {
    // Folding x lets one set of lines and one hip point serve both sides.
    p.x = std::abs(p.x);
    // The cut at z 0 leaves no edge, because the last factor below also starts from 0 there.
    if (p.z < 0 || p.x > 18) return 0.f;
    const auto line = [](float off, float width) { return std::exp(-off * off / (width * width)); };
    const float middle = line(p.x, 1.0f) * Smooth(107.5f, 111, p.y) * Smooth(125, 119, p.y);
    // The line stands at x 6.8 at height 112 and curves inwards from there: 10 lower it is at 6.8
    // - 0.7 = 6.1, 10 higher at 6.6. The square is 0 at 112, so changing the factor there makes no
    // kink.
    const float beside = line(p.x - 6.8f + 0.02f * (p.y - 112) * (p.y - 112) * (p.y < 112 ? 0.35f : 0.1f), 1.7f) * Smooth(94, 101, p.y) * Smooth(123, 117, p.y);
    const Vec offPoint = (p - FrontSpine - Vec(0, 0.3f, 2.2f)) / Vec(2.2f, 1.8f, 3);
    // The result stays between -0.33 (both lines at full depth) and 0.22, inside the 0.4 given to
    // Ridged below. Raise that bound along with these strengths.
    return Smooth(0, 3, p.z) * (0.22f * std::exp(-glm::dot(offPoint, offPoint)) - 0.15f * middle - 0.18f * beside);
  };
  // The navel is carved after the joins, since the belly would otherwise close it.
  return skin.Join(belly, 3).Join(side.Join(inner, 3).Symmetric(), 4.5f).Join(seat, 2.2f).Carve(navel, 1.2f).Ridged(relief, 0.4f);
}

// Describes one side, at positive x, and leaves mirroring to the caller.
Field BreastForm() {
  // A drop: a long slope down from the collar bone, fullest below the nipple, and a tight fold beneath. It looks a little outwards.
  const Field round = Ellipsoid({9.5f, 125.9f, 6.9f}, {6.0f, 5.8f, 7.0f}, {0, 15, 0}), slope = Ellipsoid({8.9f, 132.2f, 4.8f}, {5.0f, 8.6f, 5.0f}, {-20, 8, 0});
  const Field tail = Ellipsoid({13.0f, 131.0f, 3.0f}, {3.0f, 5.0f, 3.4f}, {0, 30, 24});
  // Beside the arm it has run out into the chest.
  const Field beforeArm = HalfSpace({13.8f, 127, 5.5f}, {0.8f, 0, -0.6f});
  // Set back by 0.28 with a depth of 0.42, it stands 0.14 in front of its landmark.
  const Field nipple = Ellipsoid(FemaleNipple - Vec(0, 0, 0.28f), {0.5f, 0.5f, 0.42f});
  // The nipple is joined after Keep, so the wide blend of 4.0 towards the arm does not wear it
  // down.
  return round.Join(slope, 4.5f).Join(tail, 3.5f).Keep(beforeArm, 4.0f).Join(nipple, 0.5f);
}

// The column goes down to y 142 while Core begins at 146.5, so neck and trunk overlap and can be
// joined without a gap. Like the trunk, the side parts are given for positive x.
Field NeckForm() {
  const Field column = Sweep({{{0, 159.0f, -2.2f}, 5.2f, 5.7f}, {{0, 154.0f, -1.5f}, 5.2f, 5.7f}, {{0, 149.5f, -1.4f}, 5.5f, 5.8f}, {{0, 145.5f, -2.2f}, 6.4f, 5.8f}, {{0, 142.0f, -3.0f}, 8.0f, 5.8f}}, {.square = 2.2f});
  // The muscle forks at y 149.4: the sweep goes on to the breastbone, and the capsule, starting at
  // the same x and height, heads for the collar bone.
  const Field headTurner = Sweep({{{4.9f, 158.4f, -1.5f}, 1.5f}, {{4.2f, 154.0f, 0.1f}, 1.55f}, {{3.3f, 149.4f, 1.7f}, 1.4f}, {{2.2f, 145.4f, 2.8f}, 1.05f}, {{1.5f, 142.9f, 3.4f}, 0.75f}}).Join(Capsule({3.3f, 149.4f, 1.3f}, {4.6f, 143.9f, 2.2f}, 1.2f, 0.8f), 1.0f);
  // Both upper parts follow their landmarks, but the lower end of the windpipe is fixed at y
  // 143.5, so moving AdamsApple stretches or shortens it.
  const Field larynx = Ellipsoid(AdamsApple + Vec(0, 0.2f, 0), {1.25f, 1.7f, 1.05f}).Join(Capsule(AdamsApple + Vec(0, 0, -0.9f), {0, 143.5f, 1.9f}, 1.4f), 1.0f).Join(Ellipsoid(Hyoid + Vec(0, -0.1f, -0.5f), {1.6f, 1.0f, 1.0f}), 1.6f);
  const Field floor = Ellipsoid({0, 152.9f, 3.4f}, {3.4f, 1.7f, 3.9f}, {-12, 0, 0});  // of the mouth, from hyoid bone to chin
  const Field notch = Ellipsoid({0, 143.2f, 5.3f}, {1.0f, 1.3f, 1.5f});
  const Field hollow = Ellipsoid({7.0f, 146.2f, 2.9f}, {2.2f, 1.4f, 2.0f}, {0, 24, -14});
  // The two pits are cut last, as they have to sink into column and muscle alike.
  return column.Join(floor, 1.6f).Join(headTurner, 1.3f).Join(larynx, 1.0f).Carve(notch, 0.9f).Carve(hollow, 1.2f);
}

}  // namespace sample
