// The small intestine beyond the duodenum.
#include "body/organs/Coils.h"
#include "body/organs/Spaces.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

constexpr float Radius = 0.86f;

// From the duodenum to the caecum. The loops fill their room, so move several of them together.
const std::vector<Vec> Written = {
  {2.7f, 113.2f, 1.4f}, {3.9f, 112.7f, 1}, {4.8f, 112.3f, 0.7f}, {6.1f, 111.6f, 0.3f}, {6.2f, 111.4f, 0.3f}, {6.2f, 110.8f, 0.6f}, {5.8f, 110.3f, 0.2f}, {6.2f, 109.8f, 0.4f},
  {6.8f, 109.6f, 0.3f}, {7.4f, 109.6f, 0}, {7.3f, 110.1f, -0.6f}, {7.3f, 110.6f, -0.7f}, {7.5f, 111.1f, -0.4f}, {7.7f, 111.4f, 0.2f}, {7.9f, 110.9f, 0.6f}, {8.6f, 110.5f, 0.6f},
  {9.1f, 110.8f, 1.1f}, {9.7f, 110.9f, 1.2f}, {10.1f, 110.4f, 0.9f}, {10.4f, 109.8f, 0.8f}, {10.1f, 109.3f, 0.3f}, {9.5f, 109.1f, 0.3f}, {9.2f, 108.5f, 0}, {9.4f, 107.8f, -0.2f},
  {9.5f, 107.1f, 0}, {9.9f, 106.7f, 0.3f}, {10.4f, 106.6f, 0.6f}, {10.4f, 107.2f, 0.9f}, {10.4f, 107.9f, 1.1f}, {10.4f, 108.3f, 1.6f}, {10.1f, 108.5f, 2.3f}, {10.1f, 109.2f, 2.4f},
  {9.8f, 109.8f, 2.5f}, {9.3f, 109.7f, 2}, {8.7f, 109.4f, 1.6f}, {8, 109.5f, 1.6f}, {7.5f, 109, 1.5f}, {7.3f, 108.4f, 1.1f}, {7.1f, 108, 0.6f}, {7.7f, 107.8f, 0.2f},
  {7.9f, 107.1f, 0.3f}, {8.1f, 106.4f, 0.4f}, {8.4f, 106.4f, 1}, {8.7f, 106.9f, 1.5f}, {9.2f, 107.2f, 1.9f}, {9.8f, 106.8f, 2.2f}, {9.7f, 106.2f, 3}, {9.5f, 105.9f, 2.9f},
  {9.1f, 105.6f, 2.6f}, {8.6f, 105.2f, 2.3f}, {7.7f, 105.6f, 2.3f}, {7.2f, 105.7f, 2.3f}, {6.4f, 105.6f, 2.1f}, {6.9f, 106.6f, 1.5f}, {6.4f, 107.2f, 1.9f}, {5.8f, 106.7f, 2.3f},
  {5.2f, 106.5f, 2.4f}, {4.7f, 106.1f, 2.5f}, {4.6f, 105.5f, 2.8f}, {5, 105.3f, 3.3f}, {5.4f, 104.8f, 3}, {5.9f, 104.4f, 2.9f}, {6.4f, 104.1f, 2.6f}, {7.1f, 104, 2.6f},
  {7.5f, 104.1f, 3}, {8, 104.3f, 3.5f}, {8.6f, 104.5f, 3.8f}, {8.4f, 105.1f, 3.9f}, {8.1f, 105.8f, 3.9f}, {8.3f, 106.6f, 3.4f}, {8.4f, 107, 3.9f}, {9, 107.2f, 3.9f},
  {9.4f, 107.7f, 3.6f}, {9.3f, 108.3f, 3.6f}, {8.9f, 108.7f, 3.4f}, {8.5f, 108.6f, 2.8f}, {8, 108.2f, 2.6f}, {7.5f, 107.7f, 2.5f}, {7.1f, 107.4f, 2.9f}, {6.9f, 106.9f, 3.2f},
  {6.5f, 106.2f, 3.7f}, {6.2f, 106.1f, 4.2f}, {6.5f, 105.5f, 4.2f}, {6.7f, 104.8f, 4.2f}, {6.5f, 104.2f, 4.2f}, {5.8f, 104.2f, 4.5f}, {5.1f, 104.3f, 4.5f}, {4.5f, 104, 4.2f},
  {4, 103.9f, 4}, {3.2f, 103.7f, 4}, {2.7f, 103.6f, 3.7f}, {2.1f, 103.9f, 3.6f}, {1.4f, 104, 3.7f}, {0.8f, 103.8f, 3.9f}, {0.4f, 103.9f, 4.4f}, {0.2f, 104.6f, 4.6f},
  {0.4f, 105.2f, 4.6f}, {1.1f, 105.1f, 4.8f}, {1.6f, 105.2f, 4.8f}, {2.1f, 105.2f, 4.4f}, {2.6f, 105.2f, 3.9f}, {3.3f, 105.2f, 3.7f}, {3.7f, 105.2f, 4.2f}, {4, 105.4f, 4.9f},
  {3.7f, 105, 5.2f}, {3.2f, 104.5f, 5.2f}, {2.7f, 104.1f, 5.2f}, {2.1f, 103.7f, 4.9f}, {1.9f, 103, 4.9f}, {1.4f, 102.5f, 4.9f}, {1.2f, 101.9f, 4.8f}, {1.1f, 101.2f, 4.5f},
  {1.1f, 101.2f, 3.9f}, {1.9f, 100.8f, 3}, {2.1f, 100.7f, 2.8f}, {2.1f, 101.3f, 2.9f}, {2.1f, 102.1f, 3.3f}, {1.9f, 102.5f, 3.3f}, {1.4f, 102.6f, 3.5f}, {0.5f, 102.4f, 3.6f},
  {0, 102, 3.3f}, {-0.5f, 102.2f, 2.5f}, {-0.9f, 102.3f, 2.4f}, {-1.1f, 102.6f, 3}, {-1.5f, 102.1f, 3.5f}, {-1.1f, 102, 4}, {-0.7f, 102.1f, 4.5f}, {-0.9f, 102.8f, 4.7f},
  {-1.2f, 103.3f, 4.9f}, {-1.5f, 103.6f, 4.3f}, {-1.3f, 104.2f, 4.6f}, {-1.5f, 104.9f, 4.7f}, {-2, 105.2f, 4.7f}, {-2.5f, 105, 5}, {-2.8f, 104.4f, 5.2f}, {-3.5f, 104.4f, 5.2f},
  {-3.8f, 104.9f, 5.1f}, {-4.1f, 105.5f, 4.9f}, {-4, 105.5f, 4.4f}, {-3.8f, 105.3f, 3.9f}, {-4.5f, 105.5f, 3.5f}, {-4.8f, 105.9f, 3.1f}, {-5.1f, 106.3f, 2.7f}, {-5.3f, 106.1f, 2.3f},
  {-5.7f, 105.6f, 2.1f}, {-5.9f, 105, 2.2f}, {-6.2f, 105, 2.8f}, {-6.7f, 105.3f, 2.7f}, {-7, 106, 2.6f}, {-7.4f, 106.5f, 2.6f}, {-8.1f, 106.6f, 2.9f}, {-8.6f, 106.3f, 3.2f},
  {-9.2f, 106.2f, 3.7f}, {-9.7f, 106.5f, 3.4f}, {-9.7f, 107.2f, 3.4f}, {-9.6f, 107.9f, 2.9f}, {-9.2f, 107.9f, 2.5f}, {-8.9f, 107.6f, 1.8f}, {-9.3f, 107.5f, 1.3f}, {-10.1f, 107.5f, 1.2f},
  {-10.3f, 108, 1.4f}, {-10.3f, 108.7f, 1.6f}, {-10.3f, 109.4f, 1.7f}, {-10.3f, 109.8f, 2.2f}, {-10, 109.4f, 2.8f}, {-9.4f, 109.5f, 3}, {-8.9f, 109.5f, 2.5f}, {-8.6f, 109.8f, 1.9f},
  {-8.2f, 109.5f, 1.6f}, {-7.7f, 109.4f, 1.3f}, {-7, 109.3f, 0.5f}, {-6.8f, 109, 0.2f}, {-7, 108.3f, 0.4f}, {-7.4f, 107.8f, 0.7f}, {-7.4f, 107.2f, 0.9f}, {-6.8f, 106.9f, 0.9f},
  {-6.3f, 107, 1.3f}, {-6.1f, 107.4f, 1.8f}, {-6.2f, 107.9f, 2.2f}, {-6.7f, 108.3f, 2.1f}, {-7.3f, 108.1f, 2.3f}, {-7.7f, 108.6f, 2.6f}, {-8.3f, 108.6f, 3.1f}, {-8.5f, 108.6f, 3.7f},
  {-8.4f, 108, 3.9f}, {-7.8f, 107.6f, 3.9f}, {-7.4f, 107.2f, 3.9f}, {-6.8f, 106.5f, 4.1f}, {-6.3f, 106.2f, 4}, {-5.8f, 105.9f, 4.3f}, {-5.7f, 105.3f, 4.5f}, {-5.4f, 104.7f, 4.5f},
  {-5.2f, 104.3f, 4}, {-4.7f, 103.9f, 4.3f}, {-4.1f, 103.5f, 4.3f}, {-3.5f, 103.2f, 4.2f}, {-3, 103, 4.5f}, {-2.6f, 102.5f, 4.9f}, {-2.3f, 101.9f, 4.9f}, {-1.9f, 101.3f, 4.9f},
  {-1.6f, 100.7f, 4.9f}, {-1.4f, 100.4f, 4.3f}, {-1.8f, 99.8f, 4}, {-1.8f, 99, 3.8f}, {-1.9f, 98.6f, 3.2f}, {-1.8f, 97.9f, 3.2f}, {-1.6f, 97.3f, 3.6f}, {-1.5f, 97.2f, 4.2f},
  {-2, 97.5f, 4.5f}, {-2.7f, 97.3f, 4.6f}, {-3.2f, 97.6f, 4.2f}, {-3.4f, 98.2f, 4.4f}, {-3.3f, 98.8f, 4.6f}, {-3, 99.5f, 4.6f}, {-3, 100.3f, 4.5f}, {-3.4f, 101, 4.7f},
  {-3.9f, 101.5f, 4.7f}, {-4.5f, 102, 4.6f}, {-5.2f, 102.3f, 4.6f}, {-5.7f, 102.8f, 4.6f}, {-6.5f, 103.3f, 4.2f}, {-6.8f, 103.7f, 4.1f}, {-6.9f, 104.2f, 4.2f}, {-7.1f, 105, 4.1f},
  {-7.8f, 105.3f, 3.9f}, {-8.2f, 104.8f, 3.5f}, {-8.1f, 104.3f, 2.9f}, {-7.4f, 104.2f, 2.6f}};

const std::vector<Vec>& Loops() {
  static const std::vector<Vec> way = [] {
    std::vector<Field> around;
    for (const char* id : {"colon ascendens", "colon transversum", "colon descendens", "colon sigmoideum", "caecum", "appendix vermiformis", "duodenum", "gaster", "caput pancreatis", "corpus pancreatis", "ren", "ren_CLONED", "vesica urinaria", "corpus uteri"}) around.push_back(FieldOf(id));
    for (const char* id : {"ovarium", "tuba uterina"}) around.push_back(FieldOf(id).Symmetric());
    return FittedCoils(BowelRoom().Carve(JoinAll(around).Grown(0.12f), 0.2f).Cached(0.35f), Written, Radius);
  }();
  return way;
}

// Flat where they lie against the omentum.
Field LoopsBetween(float from, float to) {
  const float last = float(Loops().size() - 1);
  return CoiledTube(Loops(), size_t(from * last), size_t(to * last), Radius).Keep(BehindOmentum(), 0.2f);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("jejunum", 2720, [] { return LoopsBetween(0, 0.42f).Carve(FieldOf("v. mesenterica inferior").Join(FieldOf("nn. intercostales")).Grown(0.05f), 0.2f); }).Detail(0.3f);
  list.Add("ileum", 3540, [] { return LoopsBetween(0.42f, 1).Carve(FieldOf("a. mesenterica superior").Join(FieldOf("v. mesenterica superior")).Grown(0.05f), 0.2f); }).Detail(0.3f);
});

}  // namespace
}  // namespace sample
