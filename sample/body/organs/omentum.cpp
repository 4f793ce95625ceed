// The greater omentum, an apron of fat that hangs from the stomach over the bowel.
#include "body/organs/Spaces.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr size_t Columns = 35, Rows = 27;
constexpr float Thickness = 0.3f, Half = 0.5f * Thickness;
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
    const Vec top = OnStomach(3.0f + (a > 0 ? 4.5f : 5.2f) * a);  // farther up it would stand off like a sail
    // A round apron, whose border runs in shallow lobes of fat.
    const float scallops = 0.3f * std::cos(3.1f * a + 0.6f) - 0.95f * std::sqrt(0.03f + std::pow(std::sin(5.6f * a + 0.5f), 2.f));
    const float bottom = 97.0f + 1.2f * a * a + 3.8f * std::pow(std::abs(a), 4.f) + scallops;
    for (size_t row = 0; row < Rows; ++row) {
      const float down = float(row) / float(Rows - 1), side = 1 + 0.07f * std::sin(down * 16 + 2 * a);
      // On the right it reaches quickly out over the duodenum. Its borders at the sides are as uneven as the lower one.
      const float out = a > 0 ? 1.5f * std::sin(3.0f * down) : 3.3f * std::pow(std::sin(3.0f * down), 0.6f);
      const float lobes = std::pow(std::abs(a), 5.f) * std::sin(3.1f * down) * (0.2f * std::sin(15 * down + 3 * a) + 0.06f * std::sin(34 * down + a));
      net[row].push_back({Mix(top.x, 0.2f + 6.5f * a, down) + a * (out * side + lobes), Mix(top.y, bottom, down), top.z});
    }
  }
  return net;
}

const std::vector<std::string> Bowel = {"colon transversum", "jejunum", "ileum", "colon sigmoideum", "caecum"};

const Field& Loops() {
  static const Field loops = [] {
    std::vector<Field> all;
    for (const std::string& id : Bowel) all.push_back(FieldOf(id));
    return JoinAll(all).Cached(0.3f, Grid::Smooth);
  }();
  return loops;
}

// Draped over what lies behind it: it sinks into the hollows, the deeper the wider they are, and keeps behind the belly's wall.
void Drape(Net& net) {
  constexpr float Deepest = 1.5f, Sag = 0.025f, Taut = 0.025f;  // between stomach and colon
  constexpr float Above = 0.12f;  // what it lies on, which its few rows cut short
  constexpr size_t BelowColon = 10;
  constexpr int Rounds = 120;
  std::vector<Field> all;
  for (const char* id : {"gaster", "colon ascendens", "colon descendens", "appendix vermiformis", "duodenum", "caput pancreatis", "corpus pancreatis", "v. mesenterica superior", "a. mesenterica superior"}) all.push_back(FieldOf(id));
  const Field behind = JoinAll(all, 0.3f).Join(Loops(), 0.3f);
  std::vector<std::vector<float>> walls(Rows), beds(Rows);
  for (size_t row = 1; row < Rows; ++row)
    for (Vec& p : net[row]) {
      p.z = 9;
      while (p.z > Deepest && BellyRoom()(p) > -Half - 0.02f) p.z -= 0.03f;
      walls[row].push_back(p.z);
      while (p.z > Deepest && behind(p) > Half + Above) p.z -= std::max(0.7f * (behind(p) - Half - Above), 0.03f);
      beds[row].push_back(p.z);
    }
  for (int round = 0; round < Rounds; ++round)
    for (size_t row = 1; row < Rows; ++row)
      for (size_t i = 0; i < Columns; ++i) {
        const auto z = [&](size_t r, size_t column) { return net[std::min(r, Rows - 1)][std::min(column, Columns - 1)].z; };
        const float level = 0.25f * (z(row - 1, i) + z(row + 1, i) + z(row, std::max<size_t>(i, 1) - 1) + z(row, i + 1));
        net[row][i].z = std::min(std::max(net[row][i].z, level - (row < BelowColon ? Taut : Sag)), walls[row][i]);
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
    const float border = std::min({across * 8, (1 - across) * 8, (1 - along) * 8});
    return (0.85f + 0.15f * Clouds({across * 9, along * 10, 0}, 2, 8)) * Mix(0.5f, 1, Smooth(0, 1, border));
  };
  return Sheet(down, {.thickness = Thickness, .profile = lobes});
}

// Its vessels hang down from the stomach's border and fork again and again: how far a place is from the next one, in shares of that one's width.
float FromVessel(Vec p) {
  constexpr float Top = 113.5f, Apart = 2.3f;
  const float down = Top - p.y;
  float nearest = 99;
  for (int stem = -4; stem <= 4; ++stem) {
    // Each fork bends away from its stem and goes on beside it.
    const float seed = float(stem) * 7.3f;
    const auto at = [&](float way) { return Apart * float(stem) * Mix(0.8f, 1.08f, way / 16) + 0.7f * Noise({seed, way / 3.2f, 0}, 3); };
    const auto measure = [&](float x, float width, float faded) { nearest = std::min(nearest, std::abs(p.x - x) / width + 1.1f * faded * faded); };
    if (down > 0) measure(at(down), Mix(0.11f, 0.08f, std::min(down / 15, 1.f)), 0.7f * down / 16);
    for (int fork = 0; fork < 6; ++fork) {
      const float from = 1.2f + 2.1f * float(fork) + 0.8f * Noise({seed, float(fork) * 3.1f, 0}, 6), past = down - from, length = 3.4f;
      if (past < 0 || past > length) continue;
      const float side = (fork + stem) % 2 ? 1.f : -1.f, aside = 1.15f * (1 - std::exp(-past / 1.1f)) + 0.16f * Noise({seed + float(fork), past / 0.8f, 0}, 8);
      measure(at(from) + side * aside, 0.08f, past / length);
      if (past > 0.9f) measure(at(from) + side * (0.63f + 0.9f * (past - 0.9f) * 0.55f + 0.1f * Noise({seed, past / 0.6f, 5}, 9)), 0.07f, 0.4f + 0.6f * past / length);
    }
  }
  return nearest;
}

// Fine lobules of fat, dense along the vessels and in the hollows between the loops; the windows between them are a thin skin, through which the
// bowel shines. In front of the transverse colon it is no more than that.
Paint OmentumPaint(Vec p, Vec, const FieldNode&) {
  static const Shape& colon = *ShapeList::Instance().Find("colon transversum");
  static const Field toColon = colon.Model().Cached(0.3f, Grid::Smooth);
  const float vessel = FromVessel(p), lobule = Smooth(-0.1f, 0.6f, Cells(p / 0.3f, 5)), clusters = Smooth(-0.15f, 0.6f, Cells(p / 0.75f + 0.3f * Vec(Noise(p / 0.5f, 4)), 15));
  const float hollow = Smooth(0.2f, 0.7f, Loops()(p)), onColon = Smooth(0.8f, 0.35f, toColon(p));
  const float fatty = Smooth(0.1f, 0.75f, 0.24f + 0.2f * hollow + 0.45f * Clouds(p / 1.5f, 2, 12) + 0.2f * clusters + 0.45f * Smooth(9, 2, vessel) - 0.5f * onColon);
  const Vec fat = glm::mix(Colour("DCB272"), Colour("F6E0A8"), 0.35f * lobule + 0.65f * clusters), skin = glm::mix(Colour("E2B796"), Colour("D9A48A"), 0.5f + 0.6f * Clouds(p / 1.8f, 2, 5));
  Vec colour = glm::mix(skin, fat, 0.3f + 0.7f * fatty);
  if (onColon > 0.01f) colour = glm::mix(colour, colon.Look()(p, Vec(0, 0, 1), *colon.Model().Node()).colour, 0.6f * onColon * (1 - 0.6f * fatty));
  const float blood = Smooth(1.2f, 0.3f, vessel);
  return {glm::mix(colour, Colour("B4503E"), 0.5f * blood), fatty * (0.014f * lobule + 0.042f * clusters) + 0.01f * blood};
}

const Shapes shapes([](ShapeList& list) { list.Add("omentum majus", 1700, Omentum).Detail(0.12f).Painted(OmentumPaint).Sharp(18).Showing(Bowel, {.relief = 0.35f, .tint = 0.25f, .soft = 1.0f, .deepest = 1.6f}).Feathered(Bowel, 0.8f); });

}  // namespace
}  // namespace sample
