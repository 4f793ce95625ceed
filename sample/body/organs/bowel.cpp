// The small intestine beyond the duodenum.
#include "body/organs/Coils.h"
#include "body/organs/Spaces.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr float Radius = 0.9f;
constexpr Hanging Root{{1.5f, 112.0f, -1.0f}, {-6.0f, 102.5f, -1.5f}};  // of the mesentery, on the back wall

// From the duodenum to the caecum. The loops fill their room, so move several of them together.
const std::vector<Vec> Written = {
  {2.7f, 113.2f, 1.4f}, {3.8f, 113.6f, 1.2f}, {4.4f, 113.7f, 1.2f}, {4.9f, 113.6f, 1.2f}, {5.6f, 113.9f, 1.1f}, {6.2f, 113.9f, 1.3f}, {6.9f, 113.8f, 1.5f}, {7.4f, 113.5f, 1.2f},
  {7.6f, 112.9f, 1}, {7.7f, 112.2f, 1.1f}, {7.7f, 111.7f, 0.6f}, {7.6f, 111.4f, 0}, {7.1f, 111.5f, -0.5f}, {6.5f, 112, -0.5f}, {6.2f, 112.4f, -0.1f}, {6, 112.4f, 0.6f},
  {6.1f, 112.4f, 1.3f}, {5.7f, 112.3f, 1.9f}, {5, 112.1f, 1.9f}, {4.8f, 111.4f, 1.9f}, {4.7f, 110.7f, 1.9f}, {4.2f, 110.4f, 1.5f}, {3.6f, 110, 1.1f}, {3.1f, 109.8f, 0.9f},
  {2.5f, 109.4f, 1}, {2.5f, 108.9f, 1.5f}, {3, 108.7f, 1.9f}, {3.6f, 108.6f, 2}, {4.2f, 108.8f, 1.9f}, {4.9f, 109.1f, 1.8f}, {5.1f, 109.2f, 1.2f}, {5.5f, 109.6f, 0.7f},
  {5.6f, 110.1f, 0.3f}, {5.9f, 110.7f, 0.4f}, {6.3f, 110.9f, 1}, {6.6f, 110.9f, 1.6f}, {7.2f, 110.4f, 1.7f}, {7.1f, 109.8f, 1.9f}, {6.5f, 109.3f, 1.9f}, {6.3f, 108.6f, 2},
  {6.3f, 108.4f, 2.7f}, {6.4f, 107.8f, 3}, {6.8f, 107.3f, 2.8f}, {7.3f, 107, 2.4f}, {7.7f, 106.8f, 1.9f}, {7.7f, 106.6f, 1.2f}, {7.5f, 106.9f, 0.6f}, {7.4f, 107.5f, 0.5f},
  {7.4f, 108.2f, 0.7f}, {7.7f, 108.4f, 1.3f}, {7.8f, 108.4f, 2}, {7.9f, 108.2f, 2.7f}, {7.8f, 108.2f, 3.4f}, {7.7f, 107.9f, 4}, {7.8f, 107.2f, 4}, {7.8f, 106.6f, 3.9f},
  {7.7f, 106, 3.6f}, {7.7f, 105.5f, 3.1f}, {7.7f, 105.4f, 2.4f}, {7.7f, 104.8f, 2}, {7.7f, 104.2f, 2.1f}, {7.6f, 103.9f, 2.7f}, {7.7f, 103.8f, 3.4f}, {7.4f, 103.7f, 4},
  {6.9f, 104.1f, 4.3f}, {6.8f, 104.7f, 4.3f}, {6.5f, 105.4f, 4.4f}, {6.5f, 106.1f, 4.4f}, {6.5f, 106.8f, 4.4f}, {6.2f, 107.4f, 4.4f}, {5.6f, 107.5f, 4.5f}, {5, 107.2f, 4.7f},
  {5, 106.6f, 4.8f}, {5.1f, 106.1f, 4.3f}, {5.2f, 105.9f, 3.6f}, {5.6f, 106.1f, 3.1f}, {6.1f, 105.8f, 2.8f}, {6.3f, 106.1f, 2.1f}, {6.1f, 106.5f, 1.6f}, {5.8f, 107.1f, 1.7f},
  {5.2f, 107.4f, 1.9f}, {4.9f, 107.5f, 2.5f}, {4.7f, 107.4f, 3.1f}, {4.2f, 107, 3.4f}, {3.7f, 106.6f, 3.7f}, {3.5f, 106, 3.7f}, {3.7f, 105.3f, 3.6f}, {3.9f, 104.9f, 3},
  {4.4f, 104.7f, 2.8f}, {5.1f, 104.5f, 2.9f}, {5.8f, 104.4f, 3.1f}, {6, 103.7f, 3}, {6.2f, 103.5f, 2.4f}, {6.2f, 103.8f, 1.9f}, {6.3f, 104.3f, 1.4f}, {6, 104.9f, 1.2f},
  {5.4f, 105.1f, 1.5f}, {4.9f, 105.6f, 1.6f}, {4.6f, 106, 2}, {4, 106.2f, 2.2f}, {3.2f, 106.4f, 2.3f}, {2.8f, 106.7f, 2.6f}, {2.2f, 106.5f, 2.9f}, {2, 106.3f, 3.4f},
  {1.4f, 106.3f, 3.6f}, {0.8f, 106.1f, 4}, {0.9f, 105.9f, 4.6f}, {1.5f, 105.7f, 4.9f}, {2.1f, 105.9f, 5}, {2.4f, 106.5f, 5}, {3, 106.7f, 5.1f}, {3.6f, 106.4f, 5.2f},
  {3.7f, 105.8f, 5.2f}, {4.1f, 105.2f, 5.1f}, {4.7f, 104.9f, 4.9f}, {5.2f, 104.5f, 4.7f}, {5.3f, 103.8f, 4.5f}, {4.8f, 103.6f, 4.1f}, {4.2f, 103.5f, 3.7f}, {3.9f, 102.9f, 3.4f},
  {3.4f, 102.7f, 3.5f}, {2.7f, 102.9f, 3.5f}, {2.6f, 103.5f, 3.8f}, {2.7f, 104.2f, 3.7f}, {2.3f, 104.7f, 3.7f}, {1.6f, 104.7f, 3.6f}, {1.2f, 104.2f, 3.3f}, {1.2f, 103.6f, 3.1f},
  {1.1f, 103.1f, 3.5f}, {1.1f, 102.7f, 4.1f}, {0.8f, 102.6f, 4.7f}, {0.2f, 102.9f, 4.7f}, {-0.4f, 103.2f, 4.7f}, {-0.9f, 103.4f, 4.3f}, {-1.1f, 103.6f, 3.7f}, {-1.4f, 103.6f, 3},
  {-1.2f, 103.3f, 2.5f}, {-1.4f, 102.7f, 2.4f}, {-1.2f, 102, 2.4f}, {-0.6f, 101.7f, 2.4f}, {-0.1f, 101.9f, 2.8f}, {-0.2f, 102.1f, 3.4f}, {-0.6f, 101.9f, 4}, {-0.4f, 101.6f, 4.6f},
  {-0.2f, 101, 4.6f}, {-0.2f, 100.4f, 4.5f}, {0.5f, 100.2f, 4.6f}, {1.1f, 99.9f, 4.7f}, {1.5f, 99.6f, 4.4f}, {1.8f, 99.7f, 3.7f}, {1.9f, 99.9f, 3.1f}, {1.9f, 99.8f, 2.5f},
  {1.8f, 99.1f, 2.2f}, {1.6f, 98.5f, 2.3f}, {1.8f, 97.9f, 2.4f}, {2.3f, 97.9f, 2.3f}, {2.8f, 98.5f, 2.3f}, {3.1f, 98.9f, 2.6f}, {3.4f, 99.5f, 2.6f}, {3.4f, 100.1f, 2.5f},
  {3.4f, 100.6f, 2.8f}, {2.9f, 101.1f, 2.9f}, {2.7f, 101.5f, 2.5f}, {2.2f, 101.9f, 2.5f}, {1.6f, 102, 2.8f}, {1.2f, 101.5f, 3.1f}, {1.1f, 101.2f, 3.6f}, {1.6f, 101.2f, 4.1f},
  {2.2f, 101.1f, 4.4f}, {2.2f, 101.2f, 5}, {2.2f, 101.9f, 5.1f}, {2.4f, 102.5f, 5.1f}, {3.1f, 102.5f, 5.1f}, {3.6f, 103, 5}, {3.7f, 103.6f, 5.1f}, {3.3f, 104.2f, 5.1f},
  {2.7f, 104.5f, 5.1f}, {2.2f, 104.2f, 5.1f}, {1.5f, 104, 4.9f}, {0.9f, 104.2f, 4.8f}, {0.3f, 104.5f, 4.6f}, {-0.2f, 104.9f, 4.4f}, {-0.9f, 105.1f, 4.6f}, {-1.1f, 105.7f, 4.6f},
  {-1.6f, 106.1f, 4.7f}, {-2.2f, 106.1f, 5}, {-2.8f, 106.4f, 4.9f}, {-3.1f, 106.4f, 4.3f}, {-3.2f, 106, 3.8f}, {-3.1f, 105.4f, 3.8f}, {-2.5f, 105, 3.9f}, {-2.2f, 104.5f, 4.2f},
  {-2.2f, 104.2f, 4.8f}, {-2.8f, 104.1f, 5.1f}, {-3.3f, 104.4f, 5.2f}, {-3.6f, 105.1f, 5.2f}, {-4.1f, 105.5f, 5.1f}, {-4.8f, 105.3f, 4.9f}, {-5, 104.7f, 4.7f}, {-4.8f, 104.3f, 4.2f},
  {-4.3f, 104.3f, 3.8f}, {-3.7f, 103.8f, 3.8f}, {-3.6f, 103.2f, 3.6f}, {-4, 102.7f, 3.3f}, {-4.4f, 102.2f, 3.1f}, {-4.5f, 101.5f, 3.2f}, {-4, 101, 3.1f}, {-3.3f, 100.9f, 2.9f},
  {-2.9f, 101.4f, 3}, {-2.6f, 101.9f, 3.4f}, {-2.2f, 102.4f, 3.8f}, {-2.1f, 102.5f, 4.4f}, {-1.9f, 102.2f, 5}, {-2, 101.5f, 5}, {-1.8f, 100.9f, 4.9f}, {-1.8f, 100.8f, 4.2f},
  {-1.5f, 100.7f, 3.6f}, {-1.6f, 100.5f, 2.9f}, {-1.9f, 100.1f, 2.5f}, {-1.8f, 99.5f, 2.4f}, {-1.7f, 98.8f, 2.3f}, {-1.6f, 98.1f, 2.4f}, {-1.9f, 97.7f, 2.9f}, {-2.4f, 98, 3.3f},
  {-2.6f, 98.6f, 3.5f}, {-2.4f, 99.1f, 3.7f}, {-1.8f, 99.3f, 4}, {-1.4f, 99.1f, 4.6f}, {-1.4f, 98.5f, 4.6f}, {-1.7f, 97.9f, 4.7f}, {-1.5f, 97.3f, 4.5f}, {-1.2f, 96.6f, 4.4f},
  {-0.9f, 96, 4.3f}, {-0.9f, 95.4f, 4.2f}, {-1.1f, 95.3f, 3.6f}, {-1.8f, 95.2f, 3.3f}, {-2.4f, 95.2f, 2.9f}, {-2.9f, 95.4f, 2.5f}, {-3.4f, 95.7f, 2.4f}, {-4, 95.5f, 2.6f},
  {-4.2f, 95.2f, 3.1f}, {-3.9f, 95.3f, 3.8f}, {-3.5f, 95.2f, 4.3f}, {-2.9f, 95.3f, 4.4f}, {-2.5f, 95.8f, 4.5f}, {-2.5f, 96.2f, 4.1f}, {-2.8f, 96.6f, 3.6f}, {-3.4f, 96.8f, 3.8f},
  {-3.6f, 97.1f, 4.3f}, {-3.3f, 97.6f, 4.6f}, {-3.4f, 98.3f, 4.6f}, {-3.7f, 98.9f, 4.5f}, {-3.3f, 99.3f, 4.8f}, {-2.9f, 99.9f, 5}, {-3.2f, 100.4f, 4.9f}, {-3.5f, 101, 4.5f},
  {-3.9f, 101.4f, 4.8f}, {-3.5f, 102, 5}, {-3.5f, 102.6f, 5.1f}, {-4, 103, 5}, {-4.7f, 103.1f, 4.8f}, {-5, 102.5f, 4.6f}, {-5.4f, 102, 4.4f}, {-5.8f, 102.2f, 4},
  {-6.4f, 102.5f, 4.1f}, {-6.6f, 103, 4.3f}, {-6.3f, 103.6f, 4.4f}, {-6.6f, 104.2f, 4.3f}, {-7.3f, 104.4f, 4.2f}, {-7.7f, 104.8f, 3.9f}, {-7.7f, 105.5f, 3.7f}, {-7.5f, 106, 4},
  {-6.8f, 106, 4.3f}, {-6.2f, 105.7f, 4.4f}, {-5.9f, 105.6f, 3.8f}, {-5.3f, 105.5f, 3.3f}, {-5.1f, 105.5f, 2.7f}, {-5.5f, 105.9f, 2.2f}, {-6.1f, 106.2f, 2.3f}, {-6.7f, 106, 2.4f},
  {-7.2f, 106.4f, 2.4f}, {-7.6f, 107.1f, 2.4f}, {-7.7f, 107.5f, 2.8f}, {-7.7f, 107.5f, 3.5f}, {-7.4f, 107.5f, 4.1f}, {-6.8f, 107.5f, 4.3f}, {-6.1f, 107.4f, 4}, {-5.7f, 107.2f, 4.5f},
  {-5, 106.9f, 4.6f}, {-4.6f, 106.8f, 4.1f}, {-4.5f, 106.9f, 3.4f}, {-4, 107, 2.8f}, {-4.1f, 106.9f, 2.2f}, {-4.7f, 107.1f, 1.8f}, {-5.3f, 107.5f, 1.9f}, {-5.9f, 107.8f, 1.7f},
  {-6.4f, 107.5f, 1.3f}, {-6.6f, 107, 0.9f}, {-6.5f, 106.3f, 0.7f}, {-6.3f, 105.7f, 0.8f}, {-6.3f, 105, 1.1f}, {-6.1f, 104.5f, 1.6f}, {-6.1f, 104.2f, 2.2f}, {-6.6f, 104.3f, 2.7f},
  {-7.3f, 104.2f, 2.7f}};

// What they lie against, and never in.
const Field& Neighbours() {
  static const Field all = [] {
    std::vector<Field> around;
    for (const char* id : {"colon ascendens", "colon transversum", "colon descendens", "colon sigmoideum", "appendix vermiformis", "vesica urinaria", "corpus uteri", "a. mesenterica inferior", "v. mesenterica inferior", "a. mesenterica superior", "v. mesenterica superior"}) around.push_back(FieldOf(id));
    for (const char* id : {"tuba uterina", "ligamentum teres uteri", "ductus deferens"}) around.push_back(FieldOf(id).Symmetric());
    return JoinAll(around);
  }();
  return all;
}

const std::vector<Vec>& Loops() {
  static const std::vector<Vec> way = [] {
    std::vector<Field> around{Neighbours(), FieldOf("ovarium").Symmetric()};
    for (const char* id : {"caecum", "duodenum", "gaster", "caput pancreatis", "corpus pancreatis", "ren", "ren_CLONED"}) around.push_back(FieldOf(id));
    // Round in front; behind, where nobody sees it, they may be flat.
    const Field room = BehindOmentum().Grown(-0.1f).Carve(BackWall().Grown(-0.25f), 0.3f);
    return FittedCoils(room.Carve(JoinAll(around).Grown(0.12f), 0.2f).Cached(0.35f), Written, Radius);
  }();
  return way;
}

// Narrower here and wider there, and flat where they lie against their room.
Field LoopsBetween(float from, float to) {
  const float last = float(Loops().size() - 1);
  return CoiledTube(Loops(), size_t(from * last), size_t(to * last), Radius, Root).Rough(0.05f, 1.7f, 3).Keep(BowelRoom(), 0.2f).Carve(Neighbours().Grown(0.04f), 0.15f);
}

// Jejunum and ileum go over into each other without a border.
const Field& AllLoops() {
  static const Field all = LoopsBetween(0, 1).Cached(0.12f, Grid::Smooth);
  return all;
}

// Its vessels come round from the mesentery and branch towards the other side; beside that root lies a little fat. It is redder at its beginning,
// and dark where the loops press on each other.
Paint BowelPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = PainterFor("small_intestine");
  const Grain grain = body.GrainAt(p);
  const float along = grain.along * grain.length;
  const float fromRoot = 1 - std::acos(std::clamp(grain.above / std::max(std::hypot(grain.above, grain.across), 0.01f), -1.f, 1.f)) / 3.14159265f;
  const float bent = along + 0.16f * Noise({along / 0.8f, 2.2f * fromRoot, grain.across > 0 ? 3.f : 9.f}, 5);
  const auto lines = [&](float apart, float width, float upTo, int seed) {
    const float which = std::floor(bent / apart), off = std::abs(bent - (which + 0.5f + 0.25f * Noise({which * 1.7f, 0.3f, 0}, seed)) * apart);
    return Smooth(width, 0.3f * width, off) * Smooth(upTo, upTo - 0.35f, fromRoot + 0.2f * Noise({which * 2.3f, 0.7f, 0}, seed + 1));
  };
  const float vessels = std::max(lines(0.7f, 0.085f, 0.95f, 3), 0.5f * lines(0.33f, 0.07f, 0.65f, 7));
  const float fat = Smooth(0.26f, 0.1f, fromRoot + 0.07f * Noise(p / 0.4f, 11)), deep = Smooth(0.34f, 0.02f, grain.toRoot);
  const Paint paint = coat(p, normal, body);
  Vec colour = paint.colour * glm::mix(Vec(1.0f, 0.93f, 0.92f), Vec(1.02f, 1.02f, 1.0f), Smooth(0.1f, 0.8f, grain.along));
  colour = glm::mix(colour, Colour("E2BC90"), 0.55f * fat);
  colour = glm::mix(colour, Colour("A8483E"), (0.36f - 0.14f * fat) * vessels);
  colour = glm::mix(colour, Colour("8E4238"), 0.5f * deep);
  const float folds = Noise({along / 0.33f, 0.8f * fromRoot, 0}, 15);
  return {colour, paint.height + 0.012f * folds};
}

const Shapes shapes([](ShapeList& list) {
  list.Add("jejunum", 2760, [] { return LoopsBetween(0, 0.42f).Carve(FieldOf("nn. intercostales").Grown(0.05f), 0.2f); }).Detail(0.3f).Painted(BowelPaint).Sharp(12).LitAs(AllLoops);
  list.Add("ileum", 3100, [] { return LoopsBetween(0.42f, 1); }).Detail(0.3f).Painted(BowelPaint).Sharp(12).LitAs(AllLoops);
});

}  // namespace
}  // namespace sample
