// The bone between the orbits: a sieve under the brain with a crest on it and a thin wall below, and on both sides a block of
// air cells, from which the upper two conchae hang into the nose.
#include "body/skeleton/Openings.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// Seen from the side: z to the front, y up.
Field Upright(const std::vector<Vec2>& outline, float thickness, float rounding) { return Plate(outline, {.u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = thickness, .rounding = rounding}); }

Field Sieve() {
  const Vec middle(0, SieveHoles()[0].y, 5.85f);
  const Field border = Block(middle + Vec(0.58f, -0.3f, 0), {0.06f, 0.36f, 1.48f}, 0.05f);  // it hangs between the labyrinths
  const Field plate = Block(middle, {0.62f, 0.08f, 1.5f}, 0.06f).Join(border.Symmetric(), 0.06f);
  std::vector<Field> holes;
  for (Vec p : SieveHoles()) holes.push_back(Capsule(p - Vec(0, 0.3f, 0), p + Vec(0, 0.3f, 0), SieveHole));
  return plate.Carve(JoinAll(holes).Symmetric());
}

// Highest in front, where it has two small wings.
Field Crest() {
  const Field wings = Capsule({0, 166.3f, 7.3f}, {0.25f, 166.5f, 7.45f}, 0.1f).Symmetric();
  return Upright({{7.45f, 166.1f}, {7.4f, 166.8f}, {7.05f, 167.3f}, {6.6f, 167.25f}, {6.0f, 166.85f}, {5.3f, 166.5f}, {4.5f, 166.3f}, {4.45f, 166.1f}}, 0.2f, 0.09f).Join(wings, 0.1f);
}

Field Wall() { return Upright({{4.35f, 166.2f}, {7.4f, 166.2f}, {8.05f, 165.2f}, {8.3f, 163.9f}, {7.6f, 162.5f}, {6.3f, 161.75f}, {5.0f, 162.0f}, {4.2f, 162.5f}}, 0.13f, 0.05f); }

// Thin walls around cells of every size. They lie open above and in front, where other bones close them.
Field Labyrinth() {
  const Field block = Block({0.98f, 164.0f, 5.68f}, {0.56f, 1.85f, 1.86f}, 0.1f).Keep(EthmoidPlace(), 0.08f);
  struct Cell {
    float x, z, width, length, depth;
  };
  std::vector<Field> cells;
  for (const Cell& c : {Cell{0.92f, 4.4f, 0.27f, 0.2f, 0.8f}, {1.06f, 4.98f, 0.15f, 0.25f, 1.0f}, {0.76f, 4.98f, 0.12f, 0.22f, 0.6f}, {0.94f, 5.62f, 0.32f, 0.25f, 0.7f}, {1.09f, 6.22f, 0.14f, 0.25f, 0.9f}, {0.78f, 6.2f, 0.16f, 0.22f, 1.1f}, {0.96f, 6.82f, 0.3f, 0.23f, 0.8f}, {0.92f, 7.38f, 0.24f, 0.2f, 1.1f}})
    cells.push_back(Sweep({{{c.x, 166.4f, c.z}, c.width, c.length}, {{c.x, 165.6f - c.depth, c.z + 0.05f}, c.width * 0.85f, c.length * 0.85f}}, {.square = 2.6f}));
  const Field inFront = Ellipsoid({0.95f, 163.7f, 7.95f}, {0.26f, 0.32f, 0.5f}).Join(Ellipsoid({0.9f, 164.6f, 8.0f}, {0.22f, 0.3f, 0.5f}));
  return block.Carve(Orbits().Grown(0.01f), 0.03f).Carve(JoinAll(cells).Join(inFront), 0.05f);
}

// A scroll: it hangs into the nose and curls outwards.
Field Concha(float y, float front, float back, float high) {
  std::vector<std::vector<Vec>> rows;
  for (const auto& [x, up] : {Vec2(0.62f, 0.3f), Vec2(0.46f, 0), Vec2(0.36f, -0.4f), Vec2(0.4f, -0.75f), Vec2(0.55f, -0.95f), Vec2(0.72f, -0.85f)}) {
    rows.push_back({});
    for (int i = 0; i < 4; ++i) rows.back().push_back({x, y + up * high - 0.12f * float(i == 3) + 0.1f * float(i == 0), Mix(front, back, float(i) / 3)});
  }
  return Sheet(Finer(rows, 0.2f), {.thickness = 0.14f, .edge = 1}).Rough(0.02f, 0.3f, 4);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("os ethmoidale", 3200, [] {
    // A hook behind the lacrimal bone narrows the way into the upper jaw's cavity.
    const Field hook = Tube({{0.95f, 163.0f, 7.3f}, {0.95f, 162.2f, 6.8f}, {0.98f, 161.7f, 6.0f}}, 0.11f, 0.07f);
    const Field side = Labyrinth().Join(Concha(162.45f, 7.1f, 4.1f, 1), 0.08f).Join(Concha(163.9f, 5.9f, 4.1f, 0.6f), 0.08f).Join(hook, 0.08f);
    return Sieve().Join(side.Symmetric(), 0.06f).Join(Wall(), 0.05f).Join(Crest(), 0.08f);
  }).Detail(0.045f);
});

}  // namespace
}  // namespace sample
