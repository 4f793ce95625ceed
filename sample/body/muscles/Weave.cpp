/*
 * Builds the flat muscles of the lower face as thin sheets and paints them so that their ends
 * interlace. Woven spreads a net of fibres into an even grid, lays it on FaceBed, then bends its
 * start to the root and its end under or over a neighbour, before Sheet gives it thickness.
 * WovenPainter works on the finished surface: it looks up the fields in Members by id and layers
 * their paint from the deepest outwards, so the order of that table decides what covers what.
 */
#include "body/muscles/Weave.h"

#include <array>

#include "body/muscles/Arrangement.h"
#include "body/muscles/Mimic.h"
#include "body/muscles/Mouth.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// One of the muscles of the sheet. At its ends, over so many centimetres, its fibres run out among those below.
struct Member {
  const char* id;
  float first, last;
};
// The deepest one first.
constexpr std::array Members{Member{"m. mentalis", 0, 0.6f}, Member{"m. depressor labii inferioris", 0, 0.9f}, Member{"m. orbicularis oris", 0, 0},
                             Member{"m. levator labii superioris alaeque nasi", 0, 1.2f}, Member{"m. levator labii superioris", 0, 1.2f}, Member{"m. zygomaticus minor", 0, 1.2f}, Member{"m. zygomaticus major", 0, 1.2f},
                             Member{"m. depressor anguli oris", 0, 1.2f}, Member{"m. risorius", 0, 1.2f}};

}  // namespace

const Field& FaceBed() {
  static const Field bed = Outline().Grown(-0.46f).Join(JoinAll({WholeSkull(), FieldOf("mandibula")}).Grown(0.22f), 0.5f).Keep(Block({0, 157, 4.5f}, {8.5f, 7.5f, 7.5f}, 0.1f)).Cached(0.15f, Grid::Smooth);
  return bed;
}

Field Woven(const std::vector<std::vector<Vec>>& net, const WovenStyle& style) {
  constexpr int Rows = 9;
  constexpr float Apart = 0.3f, Ends = 0.5f;
  const std::vector<Vec>& middle = net[net.size() / 2];
  float length = 0;
  for (size_t i = 0; i + 1 < middle.size(); ++i) length += glm::distance(middle[i], middle[i + 1]);
  // A middle fibre of 4 cm gives 13 steps and so 14 columns. The least is 6, so the divisions by
  // columns - 1 cannot meet zero.
  const int columns = std::max(int(length / Apart), 5) + 1;
  const auto lift = [&](int row) { return style.above - style.sunk * std::pow(std::abs(2 * float(row) / (Rows - 1) - 1), 4.f); };
  std::vector<std::vector<Vec>> rows(Rows);
  for (int c = 0; c < columns; ++c) {
    const float along = float(c) / float(columns - 1);
    std::vector<Vec> across;
    for (const auto& row : net) across.push_back(CurveAt(row, along));
    for (int r = 0; r < Rows; ++r) {
      Vec at = Onto(FaceBed(), CurveAt(across, float(r) / (Rows - 1)), lift(r));
      const float begins = Smooth(style.foot, 0.1f, along * length);
      // Without a root the start dives along the normal, in the middle row to 0.25 below the bed.
      // With one it is pulled onto the root, and a positive grown lowers it from 0.08 above the
      // root at 0.3 cm to that depth at the very start.
      at = style.root ? glm::mix(at, Onto(style.root, at, style.grown > 0 ? Mix(0.08f, -style.grown, Smooth(0.3f, 0, along * length)) : 0), begins) : at - SkinNormal(at) * (style.above + 0.25f) * begins;
      rows[size_t(r)].push_back(at);
    }
  }
  if (style.under) RunOnto(style.under, rows, 0.25f, [](float left) { return Mix(-0.28f, -0.09f, Smooth(0, 0.6f, left)); });
  if (style.over) {
    CrossInto(style.over, rows, style.thickness);
    // Up to there it stays above the others.
    for (int r = 0; r < Rows; ++r)
      for (int c = 0; c < columns; ++c) {
        const float along = float(c) / float(columns - 1);
        Vec& at = rows[size_t(r)][size_t(c)];
        // This only raises: a place 0.1 above the bed where lift asks for 0.3 moves up by 0.2 at
        // most. It fades out between 0.9 and 0.4 cm before the end, or it would undo the crossing
        // into the other muscle.
        at += SkinNormal(at) * std::max(lift(r) - FaceBed()(at), 0.f) * Smooth(0.1f, style.foot, along * length) * Smooth(0.4f, 0.9f, (1 - along) * length);
      }
  }
  return Sheet(rows, {.thickness = style.thickness, .profile = [=](float along, float across) {
    return Mix(1, 0.5f, std::pow(std::abs(2 * across - 1), 4.f)) * Mix(0.6f, 1, Smooth(0, Ends, std::min(along, 1 - along) * length));
  }});
}

Painter WovenPainter(Painter own) {
  return [own = std::move(own)](Vec p, Vec normal, const FieldNode& body) {
    constexpr float Touching = 0.03f, Gap = 0.15f;  // so near another one covers it; and so far the fat reaches beside that
    static const Painter flesh = MusclePainter(0, 0, 0.5f), lips = MouthsPainter();
    const Vec there(std::abs(p.x), p.y, p.z);
    Paint paint = own(p, normal, body);
    const float seen = Smooth(-0.4f, 0.2f, Clouds(there / 0.8f, 2, 71));  // the fat is not as thick everywhere
    bool runsOver = true;  // the members so far: it ends among their fibres, without a line between
    for (const Member& member : Members) {
      const Field& muscle = FieldOf(member.id);
      const bool isOwn = muscle.Node().get() == &body;
      if (isOwn) runsOver = false;
      // Its own entry counts as distance 0, yet its share falls at the ends, so there the members
      // painted before it show through.
      const float away = isOwn ? 0 : muscle(there);
      if (away >= Gap) continue;
      const Grain grain = muscle.Node()->GrainAt(there);
      float share = 1;
      if (member.first > 0) share *= Smooth(0, member.first, grain.along * grain.length);
      if (member.last > 0) share *= Smooth(0.05f, member.last, (1 - grain.along) * grain.length);
      const float streak = Streaks(there, grain, 0.3f, 61) + 0.6f * Streaks(there, grain, 0.13f, 62);
      // The streaks count for nothing where share is 0 or 1 and most at a half, so they fray the
      // ends and leave the middle whole.
      share = Smooth(0.15f, 0.85f, share + 1.6f * streak * share * (1 - share));
      const float parted = seen * (member.last > 0 ? Smooth(0.5f * member.last, 1.8f * member.last, (1 - grain.along) * grain.length) : 1);
      if (const float covered = share * Smooth(2 * Touching, Touching, away); covered > 0) {
        // The ring is known by its index, so a member put in before it has to shift this 2.
        const bool isRing = &member == &Members[2];
        Paint its = (isRing ? lips : flesh)(there, normal, *muscle.Node());
        if (!isRing) its = WithFat(its, parted * AtSides(grain));
        paint = Paint{glm::mix(paint.colour, its.colour, covered), Mix(paint.height, its.height, covered)};
      }
      if (!isOwn && !(runsOver && member.last == 0)) paint = WithFat(paint, share * parted * Smooth(Gap, 0.5f * Gap, away) * Smooth(Touching, 2 * Touching, away));
    }
    return paint;
  };
}

}  // namespace sample
