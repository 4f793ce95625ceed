// The greater omentum, an apron of fat that hangs from the stomach over the bowel.
#include "body/organs/Spaces.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr size_t Columns = 21, Rows = 23;
constexpr float Half = 0.5f * OmentumThickness;
using Net = std::vector<std::vector<Vec>>;

float Across(size_t column) { return 2 * float(column) / float(Columns - 1) - 1; }

// The place on the stomach's lower border, a little way within it.
Vec OnStomach(float x) {
  const Field& stomach = FieldOf("gaster");
  constexpr float Within = 0.04f;
  for (float y = 109; y < 120; y += 0.1f)
    for (float z = 6; z > 1; z -= 0.2f)
      if (stomach({x, y, z}) < -Within) return {x, y, z};
  return {x, 115, 3};
}

// As it would lie in a plane: from the stomach to a free border in lobes.
Net Spread() {
  Net net(Rows);
  for (size_t column = 0; column < Columns; ++column) {
    const float a = Across(column);
    const Vec top = OnStomach(3.0f + 5.2f * a);
    const float bottom = 97.4f + 3.8f * a * a - 0.45f * std::cos(6 * a) + 0.3f * std::sin(15 * a) * (1 - a * a);  // not steep at its corners
    for (size_t row = 0; row < Rows; ++row) {
      const float down = float(row) / float(Rows - 1), side = 1 + 0.07f * std::sin(down * 16 + 2 * a);
      net[row].push_back({Mix(top.x, 0.2f + 5.6f * a, down) + (a > 0 ? 1.4f : 2.9f) * a * std::sin(3.0f * down) * side, Mix(top.y, bottom, down), top.z});
    }
  }
  return net;
}

// Draped over what lies behind it: it sinks into the hollows, the deeper the wider they are, and keeps behind the belly's wall.
void Drape(Net& net) {
  constexpr float Deepest = 1.5f, Sag = 0.2f;
  constexpr int Rounds = 40;
  std::vector<Field> all;
  for (const char* id : {"gaster", "colon transversum", "colon ascendens", "colon descendens", "jejunum", "ileum", "colon sigmoideum", "caecum", "appendix vermiformis", "duodenum", "caput pancreatis", "corpus pancreatis", "v. mesenterica superior", "a. mesenterica superior"}) all.push_back(FieldOf(id));
  const Field behind = JoinAll(all, 0.3f);
  std::vector<std::vector<float>> walls(Rows), beds(Rows);
  for (size_t row = 1; row < Rows; ++row)
    for (Vec& p : net[row]) {
      p.z = 9;
      while (p.z > Deepest && BellyRoom()(p) > -Half - 0.04f) p.z -= 0.03f;
      walls[row].push_back(p.z);
      while (p.z > Deepest && behind(p) > Half + 0.04f) p.z -= std::max(0.7f * (behind(p) - Half - 0.04f), 0.03f);
      beds[row].push_back(p.z);
    }
  for (int round = 0; round < Rounds; ++round)
    for (size_t row = 1; row < Rows; ++row)
      for (size_t i = 0; i < Columns; ++i) {
        const auto z = [&](size_t r, size_t column) { return net[std::min(r, Rows - 1)][std::min(column, Columns - 1)].z; };
        const float level = 0.25f * (z(row - 1, i) + z(row + 1, i) + z(row, std::max<size_t>(i, 1) - 1) + z(row, i + 1));
        net[row][i].z = std::min(std::max(net[row][i].z, level - Sag), walls[row][i]);
      }
  // Towards its sides it curves round the bowel, the steeper the farther out.
  const auto steepest = [](size_t column) { return Mix(0.24f, column < Columns / 2 ? 0.5f : 0.9f, std::pow(std::abs(Across(column)), 4.f)); };
  for (size_t row = 1; row < Rows; ++row)
    for (size_t i = Columns / 2 + 1; i < Columns; ++i)
      for (const auto& [at, inner] : {std::pair(i, i - 1), std::pair(Columns - 1 - i, Columns - i)}) net[row][at].z = std::min(std::max(net[row][at].z, net[row][inner].z - steepest(at)), walls[row][at]);
  // Its free border lies still, wherever it leaves the bowel.
  for (int round = 0; round < 12; ++round)
    for (size_t row = 2; row + 1 < Rows; ++row)
      for (const size_t i : {size_t(0), size_t(1), Columns - 2, Columns - 1}) net[row][i].z = std::min(std::max(0.4f * net[row][i].z + 0.3f * (net[row - 1][i].z + net[row + 1][i].z), beds[row][i]), walls[row][i]);
}

Field Omentum() {
  Net net = Spread();
  Drape(net);
  // From the stomach down, as its vessels run.
  Net down(Columns);
  for (const auto& row : net)
    for (size_t i = 0; i < Columns; ++i) down[i].push_back(row[i]);
  // Thick where fat gathers, thin in between, and thinner still towards its free border, where it runs out.
  const auto lobes = [](float along, float across) {
    const float border = std::min({across * 6, (1 - across) * 6, (1 - along) * 5});
    return (0.78f + 0.22f * Clouds({across * 9, along * 10, 0}, 2, 8)) * Mix(0.62f, 1, Smooth(0, 1, border));
  };
  return Sheet(down, {.thickness = OmentumThickness, .profile = lobes});
}

// Vessels run down from the stomach, with lobules of fat along them; in the windows between these the apron is thin and rosy.
Paint OmentumPaint(Vec p, Vec, const FieldNode&) {
  const float down = std::clamp((112 - p.y) / 14, 0.f, 1.f);
  float vessel = 0, beside = 9;
  for (int i = 0; i < 7; ++i) {
    const float stem = (float(i) * 2.2f - 5.6f) * Mix(0.85f, 1.05f, down) + 0.9f * Noise({float(i) * 5, p.y / 3.1f, 0}, 3);
    const float fork = 0.9f * Smooth(0.25f + 0.06f * float(i % 3), 1, down), width = Mix(0.075f, 0.035f, down);
    const float away = std::min(std::abs(p.x - stem - fork), std::abs(p.x - stem + fork));
    vessel = std::max(vessel, Smooth(1.6f * width, 0.4f * width, away) * Smooth(1, 0.7f, down)), beside = std::min(beside, away);
  }
  const float lobule = Smooth(-0.15f, 0.75f, Cells(p / 0.42f, 5)), net = std::abs(Noise(p / 1.1f, 12) + 0.35f * Noise(p / 0.5f, 7));
  const float fatty = std::max(Smooth(0.45f, 0.12f, net), Smooth(0.75f, 0.25f, beside + 0.3f * Noise(p / 0.6f, 9)));
  const Vec fat = glm::mix(Colour("D9B877"), Colour("EBD59A"), lobule), thin = glm::mix(Colour("DDB791"), Colour("D3A483"), 0.5f + 0.6f * Clouds(p / 1.8f, 2, 5));
  return {glm::mix(glm::mix(thin, fat, fatty), Colour("B0583F"), 0.4f * vessel), fatty * (0.03f + 0.015f * lobule) + 0.02f * vessel};
}

const std::vector<std::string> Bowel = {"colon transversum", "jejunum", "ileum", "colon sigmoideum", "caecum"};

const Shapes shapes([](ShapeList& list) { list.Add("omentum majus", 2040, Omentum).Detail(0.15f).Painted(OmentumPaint).Showing(Bowel, {.relief = 1.7f, .tint = 0.4f, .soft = 0.35f, .deepest = 1.6f}).Feathered(Bowel, 1.5f); });

}  // namespace
}  // namespace sample
