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

// Highest and thickest in front, where it has two small wings.
Field Crest() {
  const Field wings = Capsule({0, 166.3f, 7.3f}, {0.25f, 166.5f, 7.45f}, 0.1f).Symmetric();
  const Field swell = Ellipsoid({0, 166.65f, 6.9f}, {0.19f, 0.5f, 0.42f}, {-20, 0, 0});
  return Upright({{7.45f, 166.1f}, {7.4f, 166.8f}, {7.05f, 167.3f}, {6.6f, 167.25f}, {6.0f, 166.85f}, {5.3f, 166.5f}, {4.5f, 166.3f}, {4.45f, 166.1f}}, 0.16f, 0.07f).Join(swell, 0.15f).Join(wings, 0.1f);
}

Field Wall() { return Upright({{4.35f, 166.2f}, {7.4f, 166.2f}, {8.05f, 165.2f}, {8.3f, 163.9f}, {7.6f, 162.5f}, {6.3f, 161.75f}, {5.0f, 162.0f}, {4.2f, 162.5f}}, 0.13f, 0.05f); }

// Thin walls around cells of every size, like foam, behind the smooth plate to the orbit. Above and in front the cells lie open,
// where other bones close them.
Field Labyrinth() {
  struct Cell {
    Vec at, radii;
  };
  const std::vector<Cell> open = {{{0.92f, 165.3f, 4.5f}, {0.4f, 0.75f, 0.36f}}, {{0.86f, 165.45f, 5.16f}, {0.36f, 0.6f, 0.32f}}, {{0.94f, 165.2f, 5.86f}, {0.42f, 0.85f, 0.38f}}, {{0.8f, 165.4f, 6.5f}, {0.32f, 0.7f, 0.3f}}, {{0.98f, 165.0f, 7.08f}, {0.34f, 0.6f, 0.34f}},
                                  {{0.98f, 164.5f, 7.6f}, {0.3f, 0.42f, 0.36f}}, {{1.0f, 163.6f, 7.6f}, {0.3f, 0.4f, 0.36f}}};
  const std::vector<Cell> closed = {{{0.95f, 164.0f, 4.6f}, {0.5f, 0.75f, 0.6f}}, {{0.92f, 163.9f, 5.6f}, {0.48f, 0.7f, 0.6f}}, {{0.94f, 164.1f, 6.6f}, {0.46f, 0.75f, 0.58f}}, {{1.0f, 163.0f, 4.9f}, {0.46f, 0.6f, 0.7f}}, {{0.98f, 162.9f, 6.1f}, {0.46f, 0.6f, 0.65f}}, {{0.96f, 163.1f, 7.0f}, {0.4f, 0.5f, 0.5f}}};
  std::vector<Field> bubbles, rooms;
  for (const Cell& c : open) bubbles.push_back(Ellipsoid(c.at, c.radii + 0.07f)), rooms.push_back(Ellipsoid(c.at, c.radii));
  for (const Cell& c : closed) bubbles.push_back(Ellipsoid(c.at, c.radii));
  const Field plate = Block({0.98f, 164.0f, 5.68f}, {0.56f, 1.85f, 1.86f}, 0.1f).Keep(Orbits().Grown(0.14f));
  const Field inside = Upright({{7.2f, 165.7f}, {7.45f, 164.6f}, {7.1f, 163.1f}, {6.0f, 162.6f}, {4.6f, 162.6f}, {4.05f, 163.2f}, {4.0f, 165.7f}}, 0.1f, 0.04f).Moved({0.5f, 0, 0});
  return JoinAll(bubbles, 0.25f).Join(inside, 0.15f).Carve(JoinAll(rooms), 0.03f).Join(plate, 0.05f).Keep(EthmoidPlace(), 0.06f).Carve(Orbits().Grown(0.01f), 0.03f);
}

// A scroll: it hangs into the nose and curls outwards, deepest before its middle.
Field Concha(float y, float front, float back, float high) {
  std::vector<std::vector<Vec>> rows;
  const float deep[] = {0.45f, 0.85f, 1, 1, 0.85f, 0.5f};
  for (const auto& [x, up] : {Vec2(0.62f, 0.3f), Vec2(0.46f, 0), Vec2(0.36f, -0.4f), Vec2(0.36f, -0.75f), Vec2(0.5f, -1.0f), Vec2(0.7f, -0.95f), Vec2(0.74f, -0.75f)}) {
    rows.push_back({});
    for (int i = 0; i < 6; ++i) rows.back().push_back({Mix(0.62f, x, 0.4f + 0.6f * deep[i]), y + up * high * deep[i] - 0.04f * float(i), Mix(front, back, float(i) / 5)});
  }
  return Sheet(Finer(rows, 0.2f), {.thickness = 0.14f, .edge = 1}).Rough(0.02f, 0.3f, 4);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("os ethmoidale", 1400, [] {
    // A hook behind the lacrimal bone narrows the way into the upper jaw's cavity.
    const Field hook = Tube({{0.95f, 163.0f, 7.3f}, {0.95f, 162.2f, 6.8f}, {0.98f, 161.7f, 6.0f}}, 0.11f, 0.07f);
    const Field side = Labyrinth().Join(Concha(162.45f, 7.1f, 4.1f, 0.86f), 0.08f).Join(Concha(163.9f, 5.9f, 4.1f, 0.6f), 0.08f).Join(hook, 0.08f);
    return Sieve().Join(side.Symmetric(), 0.06f).Join(Wall(), 0.05f).Join(Crest(), 0.08f);
  }).Detail(0.045f);
});

}  // namespace
}  // namespace sample
