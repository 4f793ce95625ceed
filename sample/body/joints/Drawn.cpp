/*
 * Makes thin skins over bones as distance fields, negative inside. DrawnOver finds the skin with
 * balls laid against sampled bone surface, and strips and capsules are then cut from layers around
 * such a skin. For small joints a rounded join of the bones serves as the skin instead. The
 * painter uses the same `reach` field to let a capsule run out at its border.
 */
#include "body/joints/Drawn.h"

#include <algorithm>
#include <cmath>

#include "sculpt/Parallel.h"

namespace sample {
namespace {

// Balls that touch the bones from outside and are empty. What none of them reaches lies under the skin.
class Balls {
public:
  Balls(const Field& bones, Vec middle, float radius, float size) {
    constexpr float Step = 0.22f, Smallest = 0.8f;  // smaller ones would go into the hollows
    const size_t across = size_t(2 * radius / Step);
    std::vector<std::vector<Vec>> found(across);
    // Each slice fills only its own list, so no lock is needed, and joining the lists in order
    // gives the same surface however the threads run.
    InParallel(int(across), [&](int from, int to) {
      for (int i = from; i < to; ++i)
        for (size_t j = 0; j < across; ++j)
          for (size_t k = 0; k < across; ++k) {
            const Vec at = middle - radius + Step * Vec(float(i), float(j), float(k));
            // Takes points up to 0.132 from the surface on either side. That band is wider than
            // one step, so a surface between two grid planes is still met.
            if (std::abs(bones(at)) < 0.6f * Step) found[size_t(i)].push_back(Onto(bones, at));
          }
    });
    std::vector<Vec> surface;
    for (const std::vector<Vec>& some : found) surface.insert(surface.end(), some.begin(), some.end());
    std::vector<float> sizes(surface.size());
    std::vector<Vec> centres(surface.size());
    InParallel(int(surface.size()), [&](int from, int to) {
      for (size_t i = size_t(from); i < size_t(to); ++i) {
        // The ball starts at full size, touching its own point from outside, and shrinks to the
        // nearest sampled point, so it holds none of them. Each point is measured against all
        // others, so the work grows with the square of their number.
        centres[i] = surface[i] + size * glm::normalize(Slope(bones, surface[i], 0.05f));
        float least = size * size;
        for (const Vec at : surface) least = std::min(least, glm::dot(at - centres[i], at - centres[i]));
        sizes[i] = std::sqrt(least);
      }
    });
    for (size_t i = 0; i < surface.size(); ++i)
      if (sizes[i] > Smallest * size) _x.push_back(centres[i].x), _y.push_back(centres[i].y), _z.push_back(centres[i].z), _sizes.push_back(sizes[i]);
    while (_x.size() % Batch > 0) _x.push_back(_x.back()), _y.push_back(_y.back()), _z.push_back(_z.back()), _sizes.push_back(_sizes.back());
  }
  // Above zero within one of them.
  float DepthAt(Vec p) const {
    // The constructor repeats the last ball until the count is a multiple of Batch, so whole
    // batches can be read; repeats do not change the maximum. Without a ball the result stays at
    // -1e6.
    float deepest[Batch];
    std::fill_n(deepest, Batch, -1e6f);
    for (size_t from = 0; from < _x.size(); from += Batch)
      for (size_t i = 0; i < Batch; ++i) {
        const float x = _x[from + i] - p.x, y = _y[from + i] - p.y, z = _z[from + i] - p.z, depth = _sizes[from + i] - std::sqrt(x * x + y * y + z * z);
        deepest[i] = depth > deepest[i] ? depth : deepest[i];
      }
    return *std::max_element(deepest, deepest + Batch);
  }

private:
  static constexpr size_t Batch = 16;  // that the compiler measures at once
  std::vector<float> _x, _y, _z, _sizes;
};

}  // namespace

Field DrawnOver(const Field& solid, Vec middle, float radius, float bridged) {
  constexpr float Cell = 0.16f, Deepest = 0.6f;  // a hollow, as a share of the ball
  const Field bones = solid.Cached(0.2f);
  const auto balls = std::make_shared<const Balls>(bones, middle, radius, bridged);
  // Depth in a ball counts as distance outside the skin. The second term limits the filling: with
  // `bridged` 1, a place 0.7 from the bone stays outside even if no ball reaches it. Farther from
  // the surface than `bridged`, the plain distance will do.
  const auto skin = [=](Vec p) {
    const float bare = bones(p);
    return std::abs(bare) > bridged ? bare : std::max(balls->DepthAt(p), bare - Deepest * bridged);
  };
  return Formula(skin, {middle - radius, middle + radius}).Cached(Cell, Grid::Smooth);
}

Field StripOf(const Field& skin, const std::vector<std::vector<Vec>>& fibres, float lift) {
  constexpr float Depth = 0.5f, Sunk = 0.1f, Edge = 0.1f, RunOut = 0.9f;
  std::vector<std::vector<Vec>> rows = Finer(fibres, 0.4f);
  for (std::vector<Vec>& row : rows) {
    // Copies, because the loop moves the ends themselves while later points are still measured
    // from them.
    const Vec first = row.front(), last = row.back();
    for (Vec& at : row) at = Onto(skin, at, Mix(-0.7f * Depth, 0.5f * lift, Smooth(-0.2f * RunOut, RunOut, std::min(glm::distance(at, first), glm::distance(at, last)))));
  }
  // The sheet is thicker than the strip. Between its ends the cuts leave a layer from 0.1 below
  // the skin to `lift` above it, 0.25 in all by default.
  return Sheet(rows, {.thickness = Depth, .profile = [](float, float) { return 1.f; }}).Keep(skin.Grown(lift), Edge).Carve(skin.Grown(-Sunk));
}

Field CapsuleOf(const Field& skin, const Field& bones, const Field& reach, float lift) {
  constexpr float Sunk = 0.14f, Rim = 0.6f, Steep = 0.8f;
  return Formula([=](Vec p) {
    // Zero at the border of `reach`, where the surface lies 0.14 inside the bones, and one from
    // 0.6 further in, where it follows the lifted skin.
    const float within = Smooth(0, -Rim, reach(p));
    // The factor leaves the surface in place and only shortens the distances, as the blend can
    // change faster than a true distance.
    return Steep * Mix(bones(p) + Sunk, skin(p) - lift, within);
  }, reach.Node()->Bounds().Grown(0.5f));
}

Field CapsuleBetween(const Field& one, const Field& other, const Field& reach, float bridged) {
  constexpr float Lift = 0.03f, Within = 0.1f;
  const Field bones = one.Join(other);
  // Takes out the bones except for their outer 0.1, so that the capsule overlaps them without a
  // gap.
  return CapsuleOf(one.Join(other, bridged), bones, reach, Lift).Keep(reach).Carve(bones.Grown(-Within));
}

Field TiesBetween(const std::vector<Field>& bones, const Field& reach) {
  constexpr float Cell = 0.07f, Bridged = 0.5f, Least = 0.05f, Within = 0.15f, Steep = 0.7f;
  const Field bare = JoinAll(bones).Cached(Cell), skin = JoinAll(bones, Bridged).Cached(Cell);
  return Formula([=](Vec p) {
    const float on = bare(p), over = skin(p);
    // Filled where all three are negative: under the skin, no deeper than 0.15 in the bone, and
    // where the skin stands more than 0.05 off the bare bones. In a cleft with `on` 0.1 and `over`
    // -0.1 the largest is -0.1, so it is filled; on an open face both are equal and 0.05 remains,
    // so it is bare.
    return Steep * std::max({over, -on - Within, Least - (on - over)});
  }, reach.Node()->Bounds()).Keep(reach, 0.1f);
}

Painter CapsulePainter(std::function<float(Vec)> fibres, const Field& reach) {
  return [fibres = std::move(fibres), reach, own = PainterFor("capsule"), ofBone = PainterFor("bone"), plain = Ball(Vec(0), 1)](Vec p, Vec normal, const FieldNode& body) {
    constexpr float RunOut = 1.4f;
    // Bone is full at the border and gone 1.4 inside it; a streak of 1 shifts this by 0.35 towards
    // the border.
    const float streaks = fibres(p), bare = Smooth(RunOut, 0, -reach(p) + 0.25f * RunOut * streaks);
    Paint paint = own(p, normal, *plain.Node());  // on the thin skin it is not to look like the bones beneath
    paint.colour *= 1 + 0.09f * streaks, paint.height += 0.008f * streaks;
    if (bare <= 0) return paint;
    const Paint bone = ofBone(p, normal, body);
    return Paint{glm::mix(paint.colour, bone.colour, bare), Mix(paint.height, bone.height, bare)};
  };
}

}  // namespace sample
