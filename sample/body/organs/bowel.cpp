// The small intestine beyond the duodenum.
#include "body/organs/Coils.h"
#include "body/organs/Spaces.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr float Radius = 0.92f, Full = 1.02f;  // as they are laid, and as they fill the gaps between them
constexpr Hanging Root{{1.5f, 112.0f, -1.0f}, {-6.0f, 102.5f, -1.5f}};  // of the mesentery, on the back wall

// From the duodenum to the caecum, no bend tighter than the bowel is wide. The loops fill their room, so move several of them together.
const std::vector<Vec> Written = {
  {3.2f, 113.08f, 1.5f}, {3.8f, 113.38f, 1.33f}, {4.45f, 113.4f, 1.25f}, {4.97f, 113, 1.3f}, {5.15f, 112.45f, 1.6f}, {5.06f, 111.91f, 1.95f}, {4.87f, 111.36f, 2.08f}, {4.6f, 110.87f, 1.9f},
  {4.27f, 110.48f, 1.56f}, {3.89f, 109.99f, 1.44f}, {3.8f, 109.41f, 1.61f}, {4.13f, 108.93f, 1.83f}, {4.73f, 108.77f, 1.94f}, {5.35f, 108.95f, 1.98f}, {5.97f, 109.11f, 2.08f}, {6.59f, 109.25f, 2.15f},
  {7.17f, 109.53f, 2.11f}, {7.59f, 109.97f, 1.94f}, {7.75f, 110.48f, 1.6f}, {7.78f, 110.95f, 1.15f}, {7.78f, 111.46f, 0.78f}, {7.76f, 112.1f, 0.69f}, {7.74f, 112.75f, 0.69f}, {7.65f, 113.38f, 0.7f},
  {7.32f, 113.86f, 0.83f}, {6.78f, 113.96f, 1.1f}, {6.38f, 113.66f, 1.45f}, {6.32f, 113.11f, 1.73f}, {6.39f, 112.49f, 1.77f}, {6.33f, 111.88f, 1.58f}, {6.18f, 111.31f, 1.3f}, {6.14f, 110.72f, 1.06f},
  {6.33f, 110.17f, 0.81f}, {6.73f, 109.72f, 0.57f}, {7.21f, 109.35f, 0.35f}, {7.58f, 108.9f, 0.07f}, {7.73f, 108.32f, -0.12f}, {7.8f, 107.7f, -0.03f}, {7.8f, 107.11f, 0.23f}, {7.76f, 106.57f, 0.58f},
  {7.74f, 106.23f, 1.12f}, {7.76f, 105.77f, 1.55f}, {7.78f, 105.15f, 1.61f}, {7.66f, 104.51f, 1.59f}, {7.44f, 104.02f, 1.91f}, {7.24f, 103.72f, 2.45f}, {7.32f, 103.61f, 3.07f}, {7.57f, 103.79f, 3.63f},
  {7.73f, 104.33f, 3.94f}, {7.79f, 104.96f, 3.8f}, {7.81f, 105.52f, 3.48f}, {7.79f, 106.16f, 3.46f}, {7.56f, 106.65f, 3.82f}, {7.1f, 106.97f, 4.13f}, {6.78f, 107.51f, 4.26f}, {6.83f, 108.13f, 4.2f},
  {7.23f, 108.55f, 3.95f}, {7.67f, 108.58f, 3.51f}, {7.82f, 108.25f, 2.99f}, {7.79f, 107.88f, 2.47f}, {7.61f, 107.81f, 1.88f}, {7.16f, 107.89f, 1.44f}, {6.58f, 107.79f, 1.25f}, {6.06f, 107.56f, 1.43f},
  {5.82f, 107.31f, 1.95f}, {5.95f, 106.98f, 2.44f}, {6.23f, 106.45f, 2.59f}, {6.28f, 105.83f, 2.6f}, {6.23f, 105.27f, 2.85f}, {6.15f, 104.83f, 3.31f}, {5.88f, 104.38f, 3.65f}, {5.34f, 104.19f, 3.72f},
  {4.76f, 104.38f, 3.62f}, {4.35f, 104.8f, 3.35f}, {4.34f, 105.28f, 2.98f}, {4.46f, 105.86f, 2.8f}, {4.3f, 106.48f, 2.79f}, {3.82f, 106.89f, 2.9f}, {3.29f, 107.01f, 3.24f}, {3.06f, 106.91f, 3.81f},
  {3.15f, 106.73f, 4.43f}, {3.55f, 106.78f, 4.91f}, {4.07f, 107.08f, 5.06f}, {4.6f, 107.32f, 4.82f}, {5.03f, 107.2f, 4.36f}, {5.35f, 106.68f, 4.15f}, {5.51f, 106.09f, 4.34f}, {5.28f, 105.6f, 4.67f},
  {4.75f, 105.31f, 4.89f}, {4.27f, 104.94f, 5.01f}, {4.17f, 104.33f, 5.05f}, {4.35f, 103.71f, 5}, {4.37f, 103.13f, 4.73f}, {4.1f, 102.85f, 4.27f}, {3.63f, 103, 3.89f}, {3.04f, 103.25f, 3.78f},
  {2.43f, 103.25f, 3.69f}, {1.9f, 102.93f, 3.54f}, {1.43f, 102.48f, 3.61f}, {0.91f, 102.19f, 3.8f}, {0.3f, 102.36f, 3.88f}, {-0.24f, 102.74f, 3.73f}, {-0.67f, 103.01f, 3.35f}, {-0.85f, 103.22f, 2.83f},
  {-0.86f, 103.24f, 2.19f}, {-0.79f, 102.93f, 1.5f}, {-0.56f, 102.51f, 1.02f}, {-0.19f, 102.02f, 0.99f}, {0.09f, 101.7f, 1.4f}, {0.09f, 101.56f, 2.01f}, {-0.2f, 101.3f, 2.51f}, {-0.59f, 101, 2.93f},
  {-0.8f, 100.65f, 3.42f}, {-0.61f, 100.37f, 3.94f}, {-0.21f, 100.45f, 4.4f}, {0.31f, 100.74f, 4.64f}, {0.93f, 100.75f, 4.7f}, {1.46f, 100.4f, 4.64f}, {1.65f, 99.91f, 4.28f}, {1.73f, 99.65f, 3.7f},
  {2, 99.54f, 3.12f}, {2.37f, 99.79f, 2.66f}, {2.58f, 100.4f, 2.62f}, {2.56f, 100.99f, 2.87f}, {2.54f, 101.26f, 3.46f}, {2.66f, 101.49f, 4.06f}, {2.61f, 101.78f, 4.59f}, {2.23f, 102.15f, 4.92f},
  {1.69f, 102.57f, 4.86f}, {1.3f, 103.21f, 4.72f}, {1.1f, 103.95f, 4.57f}, {1.31f, 104.64f, 4.54f}, {1.79f, 104.98f, 4.64f}, {2.34f, 105.05f, 4.48f}, {2.6f, 105.21f, 3.98f}, {2.48f, 105.52f, 3.44f},
  {2.07f, 106.04f, 3.22f}, {1.64f, 106.61f, 3.4f}, {1.31f, 107.03f, 3.85f}, {0.85f, 107.21f, 4.24f}, {0.29f, 107.14f, 4.34f}, {-0.05f, 106.72f, 4.33f}, {-0.23f, 106.09f, 4.42f}, {-0.54f, 105.43f, 4.45f},
  {-1.02f, 105.06f, 4.23f}, {-1.62f, 105.07f, 4.06f}, {-2.15f, 105.25f, 4.23f}, {-2.37f, 105.7f, 4.58f}, {-2.39f, 106.36f, 4.7f}, {-2.49f, 106.89f, 4.46f}, {-2.83f, 106.98f, 3.99f}, {-3.32f, 106.72f, 3.59f},
  {-3.78f, 106.61f, 3.15f}, {-4.11f, 106.94f, 2.82f}, {-4.55f, 107.29f, 2.92f}, {-5.03f, 107.37f, 3.31f}, {-5.1f, 107.24f, 3.95f}, {-4.93f, 107.11f, 4.55f}, {-4.51f, 106.92f, 4.96f}, {-4.14f, 106.47f, 5.05f},
  {-4.06f, 105.85f, 5.04f}, {-4.08f, 105.18f, 5}, {-4.03f, 104.52f, 4.85f}, {-3.92f, 104.03f, 4.4f}, {-3.88f, 103.53f, 3.95f}, {-3.6f, 103.05f, 3.6f}, {-3.16f, 102.57f, 3.44f}, {-2.74f, 102.02f, 3.45f},
  {-2.54f, 101.38f, 3.4f}, {-2.55f, 100.82f, 3.1f}, {-2.37f, 100.44f, 2.62f}, {-2.02f, 100.09f, 2.2f}, {-1.78f, 99.75f, 1.73f}, {-1.59f, 99.5f, 1.17f}, {-1.35f, 99.07f, 0.8f}, {-1.21f, 98.46f, 0.69f},
  {-1.36f, 97.88f, 0.76f}, {-1.78f, 97.54f, 1.07f}, {-2.13f, 97.53f, 1.57f}, {-2.28f, 97.81f, 2.13f}, {-2.33f, 98.19f, 2.65f}, {-2.34f, 98.64f, 3.11f}, {-2.09f, 98.97f, 3.56f}, {-1.73f, 98.93f, 4.06f},
  {-1.54f, 98.53f, 4.49f}, {-1.46f, 97.93f, 4.58f}, {-1.43f, 97.4f, 4.25f}, {-1.44f, 97.03f, 3.72f}, {-1.73f, 96.66f, 3.31f}, {-2.25f, 96.35f, 3.09f}, {-2.71f, 95.96f, 2.88f}, {-3.01f, 95.4f, 2.9f},
  {-3.08f, 95.02f, 3.37f}, {-2.92f, 94.93f, 3.98f}, {-2.57f, 95.22f, 4.42f}, {-2.46f, 95.82f, 4.61f}, {-2.76f, 96.39f, 4.64f}, {-3.13f, 96.89f, 4.46f}, {-3.13f, 97.52f, 4.32f}, {-3.21f, 98.12f, 4.56f},
  {-3.43f, 98.72f, 4.64f}, {-3.37f, 99.34f, 4.73f}, {-2.96f, 99.82f, 4.88f}, {-2.45f, 100.21f, 4.96f}, {-1.99f, 100.65f, 4.94f}, {-1.65f, 101.2f, 4.91f}, {-1.35f, 101.78f, 4.84f}, {-1.51f, 102.52f, 4.85f},
  {-1.99f, 103.04f, 4.84f}, {-2.58f, 103.04f, 4.93f}, {-3.07f, 102.53f, 5.08f}, {-3.4f, 101.91f, 5.04f}, {-3.69f, 101.43f, 4.74f}, {-4.07f, 101.34f, 4.27f}, {-4.56f, 101.58f, 4}, {-5.1f, 101.87f, 4.11f},
  {-5.63f, 102.16f, 4.3f}, {-5.99f, 102.66f, 4.36f}, {-5.94f, 103.28f, 4.42f}, {-5.66f, 103.8f, 4.23f}, {-5.43f, 104.34f, 3.92f}, {-5.37f, 104.98f, 3.91f}, {-5.6f, 105.45f, 4.21f}, {-6.08f, 105.8f, 4.39f},
  {-6.46f, 106.29f, 4.36f}, {-6.72f, 106.86f, 4.26f}, {-6.69f, 107.5f, 4.27f}, {-6.9f, 108.08f, 4.11f}, {-7.33f, 108.37f, 3.74f}, {-7.71f, 108.2f, 3.24f}, {-7.83f, 107.67f, 2.89f}, {-7.78f, 107.28f, 2.38f},
  {-7.68f, 107.3f, 1.76f}, {-7.64f, 107.77f, 1.34f}, {-7.71f, 108.4f, 1.34f}, {-7.79f, 108.97f, 1.62f}, {-7.68f, 109.56f, 1.65f}, {-7.43f, 109.99f, 1.26f}, {-7.11f, 110.04f, 0.75f}, {-6.74f, 109.67f, 0.43f},
  {-6.37f, 109.2f, 0.51f}, {-6.14f, 108.85f, 0.99f}, {-6.06f, 108.53f, 1.53f}, {-6.02f, 108.01f, 1.83f}, {-5.82f, 107.43f, 1.8f}, {-5.47f, 106.94f, 1.56f}, {-5.23f, 106.39f, 1.46f}, {-5.25f, 105.81f, 1.66f},
  {-5.57f, 105.46f, 2.04f}, {-6.04f, 105.51f, 2.42f}, {-6.59f, 105.77f, 2.61f}, {-7.16f, 105.88f, 2.85f}, {-7.62f, 105.8f, 3.29f}, {-7.76f, 105.46f, 3.79f}, {-7.58f, 104.92f, 4.03f}, {-7.29f, 104.38f, 3.86f},
  {-7.07f, 104.2f, 3.3f}, {-7.3f, 104.2f, 2.7f}};

// All that does not move for them, but for the walls of the belly.
const Field& Beside() {
  static const Field beside = [] {
    std::vector<Field> organs, vessels;
    for (const char* id : {"caecum", "colon ascendens", "colon transversum", "colon descendens", "colon sigmoideum", "appendix vermiformis", "gaster", "caput pancreatis", "corpus pancreatis", "ren", "ren_CLONED", "vesica urinaria", "corpus uteri"}) organs.push_back(FieldOf(id));
    organs.push_back(FieldOf("duodenum").Carve(Ball(Flexure, 1.8f)));  // which it continues
    for (const char* id : {"ovarium", "tuba uterina", "ligamentum teres uteri", "ductus deferens"}) organs.push_back(FieldOf(id).Symmetric());
    for (const char* id : {"a. mesenterica inferior", "v. mesenterica inferior", "a. mesenterica superior", "v. mesenterica superior"}) vessels.push_back(FieldOf(id));
    return JoinAll(organs).Grown(0.12f).Join(JoinAll(vessels).Grown(0.25f)).Cached(0.35f, Grid::Smooth);
  }();
  return beside;
}

const std::vector<Vec>& Loops() {
  static const std::vector<Vec> way = FittedCoils(BehindOmentum().Grown(-0.1f).Carve(BackWall().Grown(-0.25f), 0.3f).Carve(Beside(), 0.2f).Cached(0.35f), Written, Radius);
  return way;
}

size_t PlaceAt(float share) { return size_t(share * float(Loops().size() - 1)); }

// Narrower here and wider there, and flat where they press on a neighbour.
Field LoopsBetween(float from, float to) { return CoiledTube(Loops(), PlaceAt(from), PlaceAt(to), Full, Root).Rough(0.05f, 1.7f, 3).Carve(Beside().Grown(-0.04f), 0.3f).Carve(BackWall().Grown(-0.08f), 0.2f); }
Branches LineBetween(float from, float to) { return {CoilLine(Loops(), PlaceAt(from), PlaceAt(to), Full)}; }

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
  const float beyondDuodenum = Smooth(-0.5f, 7, along);
  const float vessels = beyondDuodenum * std::max(lines(0.7f, 0.085f, 0.95f, 3), 0.5f * lines(0.33f, 0.07f, 0.65f, 7));
  const float fat = beyondDuodenum * Smooth(0.2f, 0.07f, fromRoot + 0.07f * Noise(p / 0.4f, 11)), deep = Smooth(0.34f, 0.02f, grain.toRoot);
  const Paint paint = coat(p, normal, body);
  Vec colour = paint.colour * glm::mix(Vec(1.0f, 0.93f, 0.92f), Vec(1.02f, 1.02f, 1.0f), Smooth(0.1f, 0.8f, grain.along));
  colour = glm::mix(colour, Colour("EDC49C"), 0.5f * fat);
  colour = glm::mix(colour, Colour("A8483E"), (0.36f - 0.14f * fat) * vessels);
  colour = glm::mix(colour, Colour("8E4238"), 0.5f * deep);
  const float folds = Noise({along / 0.33f, 0.8f * fromRoot, 0}, 15);
  return {colour, paint.height + 0.012f * folds};
}

constexpr float Within = 0.6f;   // the end of the duodenum it begins
constexpr float Border = 0.43f;  // between jejunum and ileum: the share of the way, where it is straight

// In whose light the duodenum goes on without an edge.
Field SmallBowelBegins() { return FieldOf("jejunum").Join(FieldOf("duodenum"), 0.5f); }

const Shapes shapes([](ShapeList& list) {
  list.Add("jejunum", 2400, [] { return LoopsBetween(0, Border).Carve(Ball(Flexure - 0.9f * BeyondFlexure, 1.7f).Keep(HalfSpace(Flexure - Within * BeyondFlexure, BeyondFlexure)), 0.3f); }).Branching([] { return LineBetween(0, Border); }).Painted(BowelPaint).Sharp(12).LitAs(SmallBowelBegins, 0.3f);
  list.Add("ileum", 3100, [] { return LoopsBetween(Border, 1); }).Branching([] { return LineBetween(Border, 1); }).Painted(BowelPaint).Sharp(12);
});

}  // namespace
}  // namespace sample
