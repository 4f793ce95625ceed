/*
 * Builds the eight teeth of one side of each jaw as fields and registers them as shapes with their
 * paint. Tooth comes first in every path: it walks the row by the widths in the tables and gives a
 * neck point and three axes, from which crown, roots, sockets and paint are all laid out. A
 * changed width therefore moves the teeth behind it and their sockets together. Only the field
 * used for lighting is mirrored to the other side.
 */
#include "body/skeleton/Teeth.h"

#include "sculpt/Shape.h"

namespace sample {
namespace {

// Crown height and root length are both measured from the neck, in opposite directions; width runs
// along the row.
struct Measure {
  float width, depth, height, root;
};
// Indexed by tooth number minus one, from the middle line backwards.
constexpr Measure Upper[] = {{0.88f, 0.7f, 1.05f, 1.3f}, {0.69f, 0.62f, 0.92f, 1.3f}, {0.79f, 0.8f, 1.02f, 1.75f}, {0.71f, 0.9f, 0.84f, 1.35f},
                             {0.69f, 0.9f, 0.82f, 1.35f}, {1.02f, 1.08f, 0.78f, 1.25f}, {0.96f, 1.06f, 0.76f, 1.15f}, {0.84f, 0.96f, 0.7f, 1.0f}};
constexpr Measure Lower[] = {{0.53f, 0.6f, 0.9f, 1.2f}, {0.59f, 0.63f, 0.94f, 1.3f}, {0.69f, 0.76f, 1.05f, 1.65f}, {0.72f, 0.76f, 0.85f, 1.35f},
                             {0.73f, 0.8f, 0.82f, 1.4f}, {1.12f, 1.04f, 0.78f, 1.3f}, {1.06f, 1.02f, 0.74f, 1.2f}, {1.0f, 0.96f, 0.7f, 1.05f}};

// The row seen from above, through the middles of the teeth. The lower side teeth bite half a tooth before the upper ones.
std::vector<Vec> Row(bool upper) {
  // The first knot mirrors the third, so that the curve crosses the middle line evenly. Heights
  // stay 0, because Tooth takes only x and z from here.
  if (upper) return {{-1.65f, 0, 8.2f}, {0, 0, 8.85f}, {1.65f, 0, 8.2f}, {2.5f, 0, 6.85f}, {2.92f, 0, 5.2f}, {3.1f, 0, 3.4f}, {3.12f, 0, 2.0f}};
  return {{-1.6f, 0, 8.02f}, {0, 0, 8.52f}, {1.6f, 0, 8.02f}, {2.4f, 0, 6.75f}, {2.8f, 0, 5.0f}, {3.0f, 0, 3.2f}, {3.1f, 0, 1.6f}};
}

Field Roots(const ToothSpot& t, int number, bool upper) {
  const float w = t.width * 0.5f, d = t.depth * 0.5f;
  // Here `down` is a plain length below the neck, while `out` and `side` are shares of half the
  // depth and half the width. The helper of the same name in Crown does the reverse.
  const auto at = [&](float down, float out = 0, float side = 0) { return t.neck - t.crown * down + t.out * (out * d) + t.side * (side * w); };
  // One root, or several that part below a common trunk. All lean a little away from the middle.
  const auto root = [&](float out, float side, float apart, float width, float depth, float length) {
    return Sweep({{at(0.06f, out * 0.85f, side * 0.8f), w * width * 1.1f, d * depth * 1.05f}, {at(length * 0.6f, out * apart, side * apart), w * width * 0.8f, d * depth * 0.78f}, {at(length * 0.93f, out * apart, side * apart * 0.85f + 0.1f), w * width * 0.36f, d * depth * 0.34f}}, {.side = t.side});
  };
  if (number < 6) {
    const Field single = Sweep({{at(-0.05f), w * 0.74f, d * 0.84f}, {at(t.root * 0.3f), w * 0.66f, d * 0.78f}, {at(t.root * 0.65f, 0, 0.05f), w * 0.48f, d * 0.58f}, {at(t.root * 0.93f, 0, 0.14f), w * 0.2f, d * 0.24f}}, {.side = t.side});
    if (number != 4 || !upper) return single;
    // The first upper premolar has two tips.
    return Sweep({{at(-0.05f), w * 0.74f, d * 0.84f}, {at(t.root * 0.25f), w * 0.66f, d * 0.8f}, {at(t.root * 0.42f), w * 0.5f, d * 0.62f}}, {.side = t.side}).Join(root(0.4f, 0, 1.1f, 0.46f, 0.42f, t.root).Join(root(-0.4f, 0, 1.1f, 0.46f, 0.42f, t.root * 0.95f), 0.06f), 0.15f);
  }
  // Begins 0.08 above the neck, so that it overlaps the crown it is joined to.
  const Field trunk = Sweep({{at(-0.08f), w * 0.8f, d * 0.82f}, {at(0.1f), w * 0.73f, d * 0.76f}, {at(0.28f), w * 0.5f, d * 0.56f}}, {.side = t.side, .ends = 0.7f, .square = 2.3f});
  const float apart = number == 8 ? 0.75f : number == 7 ? 1.05f : 1.25f;  // the last ones stand closer together
  // Upper molars get two outer roots and a longer inner one; lower molars get two, one behind the
  // other along the row.
  const Field roots = upper ? JoinAll({root(0.42f, -0.42f, apart, 0.3f, 0.34f, t.root), root(0.42f, 0.42f, apart, 0.28f, 0.32f, t.root * 0.94f), root(-0.48f, 0, apart * 1.1f, 0.42f, 0.32f, t.root * 1.04f)}, 0.05f)
                            : root(0, -0.44f, apart, 0.3f, 0.68f, t.root).Join(root(0, 0.44f, apart, 0.29f, 0.62f, t.root * 0.95f), 0.05f);
  return trunk.Join(roots, 0.12f);
}

Field Crown(const ToothSpot& t, int number, bool upper) {
  // `along` is a share of the crown's height, 0 at the neck and 1 at the biting edge; `out` and
  // `side` are plain lengths.
  const auto at = [&](float along, float out = 0, float side = 0) { return t.neck + t.crown * (along * t.height) + t.out * out + t.side * side; };
  const float w = t.width * 0.5f, d = t.depth * 0.5f;
  // The half depth falls from 0.92 to 0.18 of `d` while the width hardly changes, which leaves an
  // edge. The carving lies at negative `out`, so it hollows the inner face.
  if (number < 3)  // a chisel
    return Sweep({{at(0), w * 0.76f, d * 0.92f}, {at(0.35f, 0.04f), w * 0.93f, d * 0.82f}, {at(0.72f, 0.06f), w * 1.04f, d * 0.42f}, {at(0.96f, 0.06f), w * 1.03f, d * 0.18f}}, {.side = t.side, .ends = 0.5f, .square = 3})
        .Carve(Sweep({{at(0.42f, 0.04f - d * 1.0f), w * 0.42f, d * 0.25f}, {at(0.82f, 0.05f - d * 0.57f), w * 0.6f, d * 0.25f}}, {.side = t.side}), 0.1f);
  if (number == 3)  // a spear
    return Sweep({{at(0), w * 0.75f, d * 0.92f}, {at(0.33f, 0.05f), w * 0.93f, d * 0.9f}, {at(0.66f, 0.06f), w * 1.03f, d * 0.62f}, {at(0.84f, 0.06f), w * 0.66f, d * 0.38f}, {at(0.97f, 0.05f), w * 0.2f, d * 0.16f}}, {.side = t.side, .square = 2.5f});
  const Field body = Sweep({{at(0), w * 0.86f, d * 0.92f}, {at(0.3f), w * 0.96f, d * 0.99f}, {at(0.66f), w * 1.04f, d * 0.96f}, {at(0.82f), w * 1.02f, d * 0.84f}}, {.side = t.side, .ends = 0.3f, .square = 3.4f});
  const bool molar = number > 5, slanted = number == 4 && !upper;  // the first lower premolar has hardly more than one cusp
  std::vector<Field> cusps, grooves = {Capsule(at(1.02f, 0, -w), at(1.02f, 0, w), 0.12f)};
  const auto row = [&](float out, const std::vector<float>& sides) {
    // The higher row is the outer one above and the inner one below: 1.0 against 0.94 of the
    // height.
    const float high = slanted ? (out > 0 ? 1.04f : 0.66f) : (out > 0) == upper ? 1.0f : 0.94f;
    for (size_t i = 0; i < sides.size(); ++i) {
      cusps.push_back(Capsule(at(0.6f, out * d, sides[i] * w), at(high - 0.12f, out * d * 0.85f, sides[i] * w * 0.9f), sides.size() > 2 ? 0.2f : molar ? 0.24f : 0.27f, 0.1f));
      if (i == 0) continue;
      // Midway between neighbouring cusps: sides of -0.58, 0.16 and 0.7 put grooves at -0.21 and
      // 0.43 of `w`.
      const float between = 0.5f * w * (sides[i - 1] + sides[i]);
      grooves.push_back(Capsule(at(1.03f, 0, between), at(1.03f, out > 0 ? d : -d, between), 0.1f));
    }
  };
  if (molar) {
    row(-0.48f, {-0.46f, 0.46f});
    row(0.48f, number == 6 && !upper ? std::vector<float>{-0.58f, 0.16f, 0.7f} : std::vector<float>{-0.46f, 0.46f});  // the first lower one has five
  } else {
    row(-0.48f, {0}), row(0.48f, {0});
  }
  // The cutting plane rises outwards by 0.62 per unit, so the inner side ends lower. A single
  // small pit takes the place of the grooves.
  if (slanted) return body.Keep(HalfSpace(at(0.84f), t.crown - t.out * 0.62f), 0.12f).Join(JoinAll(cusps, 0.1f), 0.16f).Carve(Ellipsoid(at(0.86f, -0.1f * d), {0.12f, 0.1f, 0.12f}), 0.08f);
  // Carved after the cusps are joined, so that the grooves cut through them too.
  return body.Join(JoinAll(cusps, 0.08f), 0.16f).Carve(JoinAll(grooves), 0.12f);
}

Field ToothBody(int number, bool upper) {
  const ToothSpot t = Tooth(number, upper);
  return Crown(t, number, upper).Join(Roots(t, number, upper), 0.12f);
}

// Side by side they are lit as one row, in which each is a soft rise; else they would look like beads.
Field Together(bool upper) {
  std::vector<Field> all;
  for (int i = 1; i <= 8; ++i) all.push_back(ToothBody(i, upper));
  return JoinAll(all, 0.4f).Symmetric(0.2f);
}

// White enamel down to the neck, yellowish cement on the roots.
Painter ToothPainter(int number, bool upper) {
  // The spot is worked out once and kept in the painter, sparing the walk along the row for each
  // point.
  return [t = Tooth(number, upper)](Vec p, Vec, const FieldNode&) {
    const float above = glm::dot(p - t.neck, t.crown) + 0.03f * Noise(p / 0.25f, 4);
    // The share of the second colour falls towards the tip: with the clouds at 0 it is 0.5 at the
    // neck and 0.1 at full height.
    const Vec enamel = glm::mix(Colour("FFFBEC"), Colour("FAF1DF"), 0.5f + 0.5f * Clouds(p / 0.6f, 2, 3) - 0.4f * above / t.height);
    return Paint{glm::mix(Colour("E2D1AC"), enamel, Smooth(-0.04f, 0.06f, above)), 0.012f * Smooth(-0.03f, 0.03f, above)};
  };
}

// The order must follow the tooth numbers.
constexpr const char* Names[] = {"incisivus medialis", "incisivus lateralis", "caninus", "premolaris primus", "premolaris secundus", "molaris primus", "molaris secundus", "molaris tertius"};

// The lambdas copy `i` and `upper`, so they stay valid after the loops have ended.
const Shapes shapes([](ShapeList& list) {
  for (const bool upper : {true, false})
    for (int i = 1; i <= 8; ++i)
      list.Add(std::string("dens ") + Names[i - 1] + (upper ? " superior" : " inferior"), i > 5 ? 330 : 230, [=] { return ToothBody(i, upper); }).Detail(0.045f).LitAs([=] { return Together(upper); }, 0.15f).Painted(ToothPainter(i, upper));
});

}  // namespace

Field Sockets(bool upper) {
  std::vector<Field> all;
  for (int i = 1; i <= 8; ++i) {
    const ToothSpot t = Tooth(i, upper);
    // Half the width less a margin: 0.53 gives 0.135, and 0.88 gives 0.28. A tooth must be wider
    // than twice its margin, or nothing is left.
    const float wide = 0.5f * t.width - (t.width < 0.65f ? 0.13f : 0.16f), deep = t.depth * 0.36f;  // a wall stays between them
    all.push_back(Sweep({{t.neck + t.crown * 0.5f, wide, deep}, {t.neck, wide, deep}, {t.neck - t.crown * 0.75f, wide * 0.7f, deep * 0.7f}}, {.side = t.side, .square = 2.4f}));
  }
  return JoinAll(all);
}

// `number` must lie from 1 to 8, as it indexes the tables directly.
ToothSpot Tooth(int number, bool upper) {
  const Measure* all = upper ? Upper : Lower;
  float from = 0;
  // The widths of all teeth nearer the middle. For the third upper one that is 0.88 + 0.69 = 1.57,
  // so its own middle lies at 1.57 + 0.395 = 1.965.
  for (int i = 1; i < number; ++i) from += all[i - 1].width;
  const Measure& m = all[number - 1];
  // Walk along the row until the tooth's middle.
  const std::vector<Vec> row = Row(upper);
  constexpr int Steps = 600;
  const float begin = 1.f / 6;  // the row's second knot is the middle line
  float walked = 0, t = begin;
  // Adds up short chords until that length is reached; the test on `t` ends the walk at the last
  // knot if the row is too short.
  for (Vec p = CurveAt(row, begin); walked < from + m.width * 0.5f && t < 1; t += 1.f / Steps) {
    const Vec next = CurveAt(row, t + 1.f / Steps);
    walked += glm::length(next - p), p = next;
  }
  // `t` grows away from the middle line, so `side` points backwards along the row.
  const Vec at = CurveAt(row, t), side = glm::normalize(CurveAt(row, t + 0.01f) - CurveAt(row, t - 0.01f));
  const Vec out = glm::normalize(glm::cross(Vec(0, 1, 0), side)) * -1.f;
  // The point at z = 4 lies inside the arch, so this picks the outward direction whichever way the
  // cross product came out.
  const Vec outwards = glm::dot(out, at - Vec(0, 0, 4)) > 0 ? out : -out;
  // The front teeth lean forwards, the molars of the lower jaw inwards.
  const float lean = upper ? (number < 4 ? 0.16f : 0.04f) : std::clamp(0.22f - 0.06f * float(number), -0.12f, 0.1f);
  // A positive lean tips the crown outwards. In the lower jaw it runs from 0.1 at the first tooth
  // through -0.02 at the fourth to -0.12 from the sixth on.
  const Vec crown = glm::normalize(Vec(0, upper ? -1 : 1, 0) + outwards * lean);
  // The height of the crown's tip. The first upper tooth reaches down to 156.26 and the first
  // lower one up to 156.48, so they overlap by 0.22; further back it is 0.1.
  const float bite = 156.35f + 0.03f * float(number) + (!upper ? 0.1f : number < 4 ? -0.12f : 0);
  // Measured back from the tip, so that crowns of different heights still meet the bite.
  const Vec neck = Vec(at.x, bite, at.z) - crown * m.height;
  return {neck, outwards, side, crown, m.width, m.depth, m.height, m.root};
}

}  // namespace sample
