// The small intestine beyond the duodenum.
#include "body/organs/Coils.h"
#include "body/organs/Spaces.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr float Radius = 0.86f;

// From the duodenum to the caecum. The loops fill their room, so move several of them together.
const std::vector<Vec> Written = {
  {2.7f, 113.2f, 1.4f}, {4.1f, 114, 1.2f}, {4.7f, 113.8f, 1.2f}, {4.8f, 113.4f, 1.2f}, {4.8f, 112.7f, 1.3f}, {4.9f, 112.4f, 1.7f}, {5.4f, 112.5f, 1.9f}, {6, 112.6f, 1.9f},
  {6.3f, 112.8f, 1.8f}, {6.8f, 112.7f, 1.4f}, {7, 113, 1.1f}, {7, 113.4f, 0.7f}, {6.9f, 113.9f, 0.8f}, {6.3f, 114, 0.7f}, {6.2f, 114.6f, 0.7f}, {5.8f, 114.7f, 0.3f},
  {6, 114.3f, -0.5f}, {6.5f, 114.8f, -0.6f}, {6.4f, 114.3f, -0.9f}, {7, 114.2f, -0.9f}, {7, 113.5f, -0.9f}, {6.9f, 113.1f, -0.9f}, {6.3f, 112.9f, -0.9f}, {6.1f, 112.7f, -0.4f},
  {6.1f, 112.3f, 0}, {6.5f, 111.9f, 0.1f}, {7, 111.7f, 0.1f}, {7, 111.4f, -0.6f}, {6.9f, 111.4f, -1.1f}, {6.5f, 111, -1.1f}, {6.6f, 110.4f, -1.2f}, {6.6f, 110.2f, -0.7f},
  {7, 110.1f, -0.3f}, {7, 109.7f, 0.2f}, {7, 109.3f, 0.4f}, {7, 108.6f, 0.4f}, {6.9f, 108.2f, 0.3f}, {6.6f, 108, 0.7f}, {6.8f, 107.7f, 0.9f}, {6.4f, 107.7f, 1.5f},
  {7, 107.7f, 1.8f}, {7, 107.7f, 2.5f}, {7, 107.7f, 2.9f}, {7, 108.2f, 3.4f}, {6.8f, 108.6f, 2.9f}, {6.6f, 108.8f, 2.5f}, {7, 109.1f, 2.2f}, {7, 109.5f, 1.9f},
  {7, 110, 1.7f}, {7, 110.4f, 1.6f}, {7, 111, 1.4f}, {6.5f, 111.1f, 1.6f}, {5.9f, 111, 1.7f}, {5.7f, 111.1f, 1.1f}, {5.8f, 110.9f, 0.7f}, {5.6f, 110.3f, 0.6f},
  {5.6f, 109.9f, 0.6f}, {5.6f, 109.5f, 1}, {5.5f, 109.2f, 1.4f}, {5.3f, 109.7f, 1.9f}, {4.8f, 110, 1.9f}, {4.4f, 110.4f, 1.8f}, {4.1f, 109.9f, 1.7f}, {3.6f, 109.5f, 1.6f},
  {3.2f, 109.1f, 1.5f}, {3.5f, 108.7f, 2}, {3.9f, 108.7f, 2}, {4.5f, 108.3f, 2.1f}, {4.6f, 107.9f, 2.4f}, {4.9f, 107.6f, 2.2f}, {4.3f, 107.3f, 2.5f}, {3.9f, 106.8f, 2.6f},
  {3.5f, 106.9f, 3}, {3.7f, 106.7f, 3.5f}, {3.4f, 106.6f, 4}, {3.1f, 106.7f, 4.5f}, {3.2f, 106.9f, 5.1f}, {3.8f, 106.9f, 5.1f}, {4.3f, 107, 4.9f}, {4.8f, 107.1f, 4.8f},
  {5.2f, 107.3f, 4.7f}, {5.8f, 107.4f, 4.5f}, {5.7f, 107.4f, 3.9f}, {5.6f, 107.1f, 3.4f}, {5.4f, 106.6f, 3.4f}, {5.5f, 106.5f, 2.8f}, {5.4f, 106.3f, 2.3f}, {5, 105.9f, 2.1f},
  {4.9f, 105.5f, 2.5f}, {5.1f, 105, 2.9f}, {5.1f, 104.5f, 3}, {4.6f, 104.6f, 3.3f}, {4, 104.8f, 3.5f}, {3.4f, 104.9f, 3.6f}, {3.4f, 105.3f, 3.1f}, {2.9f, 105.5f, 3.3f},
  {2.3f, 105.9f, 3.3f}, {2, 106.3f, 3.2f}, {1.7f, 106.2f, 3.8f}, {1.3f, 106.3f, 4.1f}, {1.1f, 106.1f, 4.7f}, {0.6f, 105.9f, 4.5f}, {0.3f, 105.4f, 4.5f}, {0.5f, 105, 4.1f},
  {0.5f, 104.5f, 4.3f}, {0.8f, 104.3f, 3.7f}, {1.4f, 104.1f, 3.5f}, {1.8f, 104.4f, 3.9f}, {2, 104.6f, 4.4f}, {2.2f, 104.9f, 5}, {2.7f, 104.7f, 5.2f}, {3.1f, 105.2f, 5.2f},
  {3.7f, 105.2f, 5.1f}, {4.2f, 105.4f, 4.9f}, {4.7f, 105.5f, 4.8f}, {5.3f, 105.6f, 4.7f}, {5.9f, 105.6f, 4.5f}, {6.4f, 105.8f, 4.4f}, {6.9f, 106, 4.1f}, {6.8f, 106.4f, 3.6f},
  {7, 106, 3.1f}, {7, 106, 2.6f}, {7, 106.2f, 1.8f}, {7, 106.1f, 1.3f}, {7, 105.8f, 0.7f}, {6.6f, 105.6f, 1.1f}, {6.3f, 104.9f, 1.8f}, {6.6f, 104.8f, 1.8f},
  {7.1f, 104.6f, 2}, {6.9f, 104.1f, 2.7f}, {6.5f, 103.7f, 2.9f}, {7, 103.8f, 3.3f}, {7, 103.7f, 4}, {6.8f, 104.2f, 4.3f}, {6.3f, 104, 4.4f}, {5.7f, 104, 4.4f},
  {5.1f, 104, 4.5f}, {4.6f, 103.8f, 4.7f}, {4, 103.6f, 4.9f}, {3.8f, 103.4f, 4.3f}, {3.6f, 103.3f, 3.8f}, {3, 103.3f, 3.6f}, {2.7f, 102.8f, 3.7f}, {2.5f, 102.4f, 4.1f},
  {2.6f, 102.5f, 4.7f}, {2.5f, 102.9f, 5.1f}, {2, 103.2f, 5}, {1.4f, 103.3f, 4.9f}, {1.1f, 102.9f, 4.6f}, {0.9f, 102.4f, 4.8f}, {1.1f, 101.9f, 4.8f}, {1.4f, 101.4f, 4.9f},
  {1.2f, 100.8f, 4.7f}, {1.5f, 100.8f, 4.2f}, {1.8f, 100.7f, 3.6f}, {1.9f, 101, 3.1f}, {1.7f, 101.5f, 3}, {1.3f, 102, 3.2f}, {0.7f, 101.8f, 3.2f}, {0.3f, 102.1f, 3.3f},
  {-0.1f, 101.9f, 3.1f}, {-0.4f, 102.1f, 2.5f}, {-0.6f, 102.4f, 2}, {-1, 102.7f, 2.4f}, {-1.1f, 102.9f, 3}, {-1.3f, 103.1f, 3.4f}, {-0.9f, 103.2f, 3.7f}, {-0.5f, 103.2f, 4.1f},
  {-0.4f, 103.2f, 4.7f}, {-0.8f, 102.7f, 4.8f}, {-1.2f, 102.3f, 4.8f}, {-0.7f, 102, 4.7f}, {-0.4f, 101.4f, 4.6f}, {-0.7f, 101.1f, 4.3f}, {-1, 100.6f, 4.5f}, {-1.4f, 100.4f, 4.8f},
  {-1.9f, 100.7f, 5}, {-2.3f, 100.4f, 5}, {-2.8f, 100.2f, 4.8f}, {-2.8f, 99.8f, 4.8f}, {-3.2f, 99.2f, 4.7f}, {-3.3f, 98.7f, 4.7f}, {-2.7f, 98.4f, 4.8f}, {-2.1f, 98.4f, 4.8f},
  {-1.6f, 98.3f, 4.7f}, {-1.4f, 97.9f, 4.3f}, {-1.2f, 97.3f, 4.3f}, {-1.6f, 96.9f, 4.4f}, {-2.2f, 96.9f, 4.6f}, {-2.8f, 96.9f, 4.6f}, {-3.3f, 97, 4.4f}, {-3.3f, 97.1f, 3.8f},
  {-3, 97.2f, 3.3f}, {-2.5f, 97.1f, 3}, {-2.3f, 97.7f, 3}, {-2, 98.2f, 2.8f}, {-2.4f, 98.6f, 3.2f}, {-2, 99, 3.3f}, {-2, 99.5f, 3.6f}, {-2, 100.1f, 3.5f},
  {-2.2f, 100.4f, 2.9f}, {-1.9f, 100.8f, 3.1f}, {-1.7f, 101.4f, 3.1f}, {-2, 101.7f, 3.5f}, {-2.5f, 102, 3.6f}, {-3, 101.7f, 3.4f}, {-3.4f, 101.3f, 3.6f}, {-3.9f, 101.6f, 3.8f},
  {-3.9f, 101.4f, 4.3f}, {-3.9f, 101.6f, 4.9f}, {-3.4f, 101.7f, 5.1f}, {-2.9f, 102, 5.1f}, {-2.9f, 102.6f, 5.1f}, {-3.3f, 103, 5.1f}, {-3.4f, 103, 4.5f}, {-3.6f, 103.2f, 3.9f},
  {-4, 103.6f, 4.1f}, {-4.6f, 103.8f, 4.2f}, {-4.8f, 103.5f, 4.6f}, {-5, 102.8f, 4.6f}, {-5.2f, 102.4f, 4.3f}, {-5.8f, 102.5f, 4.4f}, {-6.3f, 102.6f, 4.3f}, {-6.8f, 102.9f, 4.2f},
  {-6.7f, 103.5f, 4.2f}, {-6.4f, 104, 4.4f}, {-6.8f, 104.2f, 4.3f}, {-7, 104.8f, 4.2f}, {-7, 105.2f, 4.1f}, {-6.7f, 105.6f, 4.3f}, {-6.3f, 105.6f, 4.4f}, {-5.6f, 105.4f, 4.6f},
  {-5.2f, 105.1f, 4.7f}, {-4.9f, 105.7f, 4.8f}, {-4.6f, 106.1f, 4.9f}, {-4, 106.4f, 5}, {-3.8f, 105.9f, 5.1f}, {-3.6f, 105.3f, 5.2f}, {-3.6f, 104.7f, 5.1f}, {-3.1f, 104.7f, 4.9f},
  {-2.8f, 104.6f, 4.3f}, {-2.4f, 104.2f, 4.5f}, {-2, 103.9f, 4.7f}, {-1.6f, 104.3f, 4.9f}, {-1.2f, 104.6f, 4.6f}, {-1.4f, 105.1f, 4.7f}, {-1.7f, 105.6f, 4.8f}, {-2.1f, 105.9f, 5.1f},
  {-2.2f, 106.2f, 4.7f}, {-2.6f, 106.1f, 4.2f}, {-3, 106.2f, 3.8f}, {-3.5f, 106.3f, 3.5f}, {-3.6f, 105.8f, 3.6f}, {-4.1f, 105.3f, 3.6f}, {-4.6f, 105.2f, 3.4f}, {-4.8f, 105.5f, 2.8f},
  {-4.8f, 106, 2.6f}, {-5, 106.4f, 2.9f}, {-5, 106.8f, 3.2f}, {-5, 107, 3.7f}, {-5.5f, 107, 3.9f}, {-5.8f, 107, 4.4f}, {-6.3f, 107.2f, 4.3f}, {-6.8f, 107.6f, 4.2f},
  {-7, 107.4f, 3.8f}, {-7, 106.9f, 3.4f}, {-7, 106.6f, 3.1f}, {-6.5f, 106.3f, 2.9f}, {-6.8f, 105.8f, 2.7f}, {-6.3f, 105.6f, 2.4f}, {-6.1f, 105.2f, 2}, {-6, 104.6f, 2.3f},
  {-6.1f, 104.5f, 2.9f}, {-6.6f, 104.3f, 2.8f}, {-7.3f, 104.2f, 2.7f}};

const std::vector<Vec>& Loops() {
  static const std::vector<Vec> way = [] {
    std::vector<Field> around;
    for (const char* id : {"colon ascendens", "colon transversum", "colon descendens", "colon sigmoideum", "caecum", "appendix vermiformis", "duodenum", "gaster", "caput pancreatis", "corpus pancreatis", "ren", "ren_CLONED", "vesica urinaria", "corpus uteri"}) around.push_back(FieldOf(id));
    for (const char* id : {"ovarium", "tuba uterina", "ligamentum teres uteri", "ductus deferens"}) around.push_back(FieldOf(id).Symmetric());
    return FittedCoils(BowelRoom().Carve(JoinAll(around).Grown(0.12f), 0.2f).Cached(0.35f), Written, Radius);
  }();
  return way;
}

// Flat where they lie against the omentum.
Field LoopsBetween(float from, float to) {
  const float last = float(Loops().size() - 1);
  return CoiledTube(Loops(), size_t(from * last), size_t(to * last), Radius).Keep(BehindOmentum(), 0.2f);
}

// Jejunum and ileum go over into each other without a border.
const Field& AllLoops() {
  static const Field all = LoopsBetween(0, 1);
  return all;
}

const Shapes shapes([](ShapeList& list) {
  list.Add("jejunum", 2500, [] { return LoopsBetween(0, 0.42f).Carve(FieldOf("v. mesenterica inferior").Join(FieldOf("nn. intercostales")).Grown(0.05f), 0.2f); }).Detail(0.3f).LitAs(AllLoops);
  list.Add("ileum", 3140, [] { return LoopsBetween(0.42f, 1).Carve(JoinAll({FieldOf("a. mesenterica superior"), FieldOf("v. mesenterica superior"), FieldOf("ligamentum teres uteri").Symmetric(), FieldOf("ductus deferens").Symmetric()}).Grown(0.05f), 0.2f); }).Detail(0.3f).LitAs(AllLoops);
});

}  // namespace
}  // namespace sample
