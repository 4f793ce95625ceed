// The muscles between the ribs: an outer and an inner layer, from border to border, so that the ribs are seen from both sides.
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr float Tubercle = 0.17f;  // where a rib leaves the process of its vertebra, as a share of its length

struct Layer {
  float out;       // of the middle of the ribs
  float from, to;  // shares of their length
  float slant;     // how far the fibres run forwards on their way down, as a share of it
  float deeper = 0;  // in front than where it begins
};

// A rib or its cartilage.
struct Bar {
  std::vector<Vec> path;
  float first, last;  // half its height at the ends
  float lean;
};

Bar RibOf(int number) { return {RibPath(number), 0.5f * RibHeight(number), 0.5f * RibHeight(number), RibLean(number)}; }
// With the end of the rib.
Bar CartilageOf(int number) {
  std::vector<Vec> path = CostalCartilagePath(number);
  path.insert(path.begin(), CurveAt(RibPath(number), 0.94f));
  return {path, 0.5f * RibHeight(number), 0.46f, 0};
}

enum class Border { Lower = -1, Upper = 1 };

Vec On(Border border, const Bar& bar, float along, float out) {
  constexpr float Within = 0.88f;  // the muscles' ends lie hidden in the bone
  return BesideRib(bar.path, along, bar.lean, float(border) * Within * Mix(bar.first, bar.last, along), out);
}

Field Between(const Bar& upper, const Bar& lower, const Layer& layer) {
  constexpr int Rows = 25;  // every bend of the ribs is seen
  std::vector<std::vector<Vec>> fibres;
  for (int i = 0; i < Rows; ++i) {
    const float share = float(i) / float(Rows - 1), aside = 0.5f * layer.slant * std::min({1.f, 6 * share, 6 * (1 - share)});
    const float out = layer.out - layer.deeper * Smooth(0, 0.35f, share);
    std::vector<Vec>& fibre = fibres.emplace_back();
    for (const float down : {0.f, 0.33f, 0.67f, 1.f}) {  // around the body, as the ribs
      const float along = Mix(layer.from, layer.to, share) + aside * (2 * down - 1);
      fibre.push_back(glm::mix(On(Border::Lower, upper, along, out), On(Border::Upper, lower, along, out), down));
    }
  }
  SheetStyle style{.thickness = 0.22f, .edge = 0.95f};
  // In front, the outer layer ends on the inner one without a step.
  if (layer.out > 0) style.profile = [](float, float across) { return Mix(0.5f, 0.97f, Smooth(1, 0.95f, across)); };
  return Sheet(fibres, style);
}

std::vector<Field> BetweenRibs(Layer layer) {
  std::vector<Field> all;
  for (int rib = 1; rib <= 11; ++rib) {
    Layer here = layer;
    if (rib == 1) here.from = std::max(layer.from, 0.24f);  // beside the vertebra
    if (rib == 11) here.to = 0.72f;
    all.push_back(Between(RibOf(rib), RibOf(rib + 1), here));
  }
  return all;
}

// Their fibres are short, and their direction is what one looks for.
Paint Bundles(Vec p, Vec normal, const FieldNode& body) {
  static const Painter flesh = MusclePainter(0, 0, 1.3f);  // they slant, and so lie closer
  Paint paint = flesh(p, normal, body);
  const float streak = Streaks(p, body.GrainAt(p), 0.55f, 71);
  paint.colour = glm::mix(paint.colour, streak > 0 ? Colour("C98672") : Colour("551A16"), 0.7f * std::min(1.4f * std::abs(streak), 1.f));
  paint.height += 0.05f * streak;
  return paint;
}

const Shapes shapes([](ShapeList& list) {
  list.Add("mm. intercostales externi", 950, [] { return JoinAll(BetweenRibs({0.13f, Tubercle, 0.95f, 0.11f})); }).Painted(Bundles).Detail(0.14f).Sharp(13);
  // They go on between the cartilages, behind pectoralis major.
  list.Add("mm. intercostales interni", 880, [] {
    std::vector<Field> all = BetweenRibs({-0.09f, 0.34f, 1, -0.07f});
    for (int rib = 1; rib <= 6; ++rib) all.push_back(Between(CartilageOf(rib), CartilageOf(rib + 1), {-0.09f, 0, 0.9f, -0.18f, 0.27f}));
    return HeldToBones("mm. intercostales interni", JoinAll(all));
  }).Painted(Bundles).Detail(0.14f).Sharp(13);
});

}  // namespace
}  // namespace sample
