// The small intestine beyond the duodenum.
#include "body/organs/Coils.h"
#include "body/organs/Spaces.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// Full has to stay larger than Radius. Strands laid 1.4 apart, two radii, would overlap by 2 *
// 0.82 - 1.4 = 0.24 when full, and this is what presses them flat instead of leaving gaps.
constexpr float Radius = 0.7f, Full = 0.82f;  // as they are laid, and as they fill the gaps between them
// Wider than Full, so that the first stretch meets the duodenum without a step.
constexpr float Duodenal = 1.02f;             // the end of the duodenum
// It slants from the upper left down to the right. The side of the bowel that faces it is where
// BowelPaint lets the vessels and the fat begin.
constexpr Hanging Root{{1.5f, 112.0f, -1.0f}, {-6.0f, 102.5f, -1.5f}};  // of the mesentery, on the back wall

// From the duodenum to the caecum, no bend tighter than the bowel is wide. The loops fill their room, so move several of them together.
const std::vector<Vec> Written = {
  {3.2f, 113.08f, 1.5f}, {3.76f, 113.25f, 1.39f}, {4.34f, 113.33f, 1.34f}, {4.81f, 113.65f, 1.17f}, {5.32f, 113.8f, 1.32f}, {5.67f, 113.56f, 1.64f}, {5.63f, 113.05f, 1.96f}, {5.36f, 112.63f, 1.8f},
  {5.29f, 112.36f, 1.31f}, {5.55f, 112.56f, 0.82f}, {5.88f, 112.97f, 0.55f}, {6.24f, 113.43f, 0.42f}, {6.65f, 113.74f, 0.67f}, {6.92f, 113.7f, 1.13f}, {6.98f, 113.35f, 1.53f}, {6.79f, 112.79f, 1.64f},
  {6.63f, 112.27f, 1.45f}, {6.65f, 111.99f, 0.98f}, {6.79f, 112.06f, 0.48f}, {7.18f, 112.46f, 0.26f}, {7.61f, 112.8f, 0.39f}, {7.88f, 112.73f, 0.84f}, {7.91f, 112.28f, 1.18f}, {7.88f, 111.71f, 1.16f},
  {7.79f, 111.28f, 0.76f}, {7.49f, 110.91f, 0.45f}, {6.99f, 110.58f, 0.44f}, {6.55f, 110.18f, 0.5f}, {6.03f, 110.05f, 0.6f}, {5.55f, 110.29f, 0.83f}, {5.19f, 110.7f, 1.07f}, {4.74f, 111.07f, 1.18f},
  {4.32f, 111.39f, 1.42f}, {4.27f, 111.48f, 2.02f}, {4.61f, 111.5f, 2.41f}, {5.15f, 111.45f, 2.41f}, {5.63f, 111.34f, 2.06f}, {6.11f, 111.07f, 1.85f}, {6.63f, 110.79f, 1.78f}, {7.2f, 110.63f, 1.79f},
  {7.73f, 110.36f, 1.75f}, {7.86f, 109.96f, 1.33f}, {7.82f, 109.64f, 0.83f}, {7.63f, 109.29f, 0.41f}, {7.18f, 108.93f, 0.46f}, {6.75f, 108.72f, 0.77f}, {6.36f, 108.78f, 1.22f}, {6.12f, 109.12f, 1.64f},
  {5.83f, 109.52f, 1.97f}, {5.33f, 109.84f, 2.07f}, {4.76f, 110.01f, 2.04f}, {4.19f, 110.12f, 1.93f}, {3.78f, 110.12f, 1.51f}, {3.45f, 109.87f, 1.13f}, {3.24f, 109.37f, 1.12f}, {3.27f, 108.91f, 1.49f},
  {3.69f, 108.76f, 1.85f}, {4.26f, 108.74f, 1.88f}, {4.82f, 108.57f, 1.89f}, {5.01f, 108.12f, 2.18f}, {4.98f, 107.61f, 2.47f}, {5.02f, 107.06f, 2.7f}, {5.42f, 106.7f, 2.91f}, {5.95f, 106.62f, 3.1f},
  {6.53f, 106.73f, 3.17f}, {7.06f, 106.94f, 2.97f}, {7.53f, 107.17f, 2.68f}, {7.81f, 107.38f, 2.24f}, {7.84f, 107.58f, 1.71f}, {7.84f, 108.12f, 1.45f}, {7.84f, 108.63f, 1.76f}, {7.81f, 108.94f, 2.25f},
  {7.65f, 108.96f, 2.76f}, {7.16f, 108.69f, 2.97f}, {6.72f, 108.37f, 2.73f}, {6.46f, 107.99f, 2.38f}, {6.29f, 107.58f, 1.98f}, {6.35f, 107.04f, 1.74f}, {6.77f, 106.62f, 1.7f}, {7.28f, 106.31f, 1.64f},
  {7.68f, 105.89f, 1.54f}, {7.83f, 105.34f, 1.49f}, {7.83f, 104.76f, 1.58f}, {7.71f, 104.28f, 1.92f}, {7.53f, 103.87f, 2.3f}, {7.66f, 103.75f, 2.88f}, {7.85f, 103.84f, 3.4f}, {7.81f, 104.2f, 3.86f},
  {7.46f, 104.64f, 4.05f}, {7.03f, 105.03f, 4.19f}, {6.61f, 105.44f, 4.32f}, {6.28f, 105.91f, 4.46f}, {5.96f, 106.41f, 4.52f}, {5.87f, 107, 4.49f}, {6.03f, 107.54f, 4.34f}, {6.4f, 107.97f, 4.17f},
  {6.98f, 108.02f, 4.09f}, {7.49f, 107.77f, 4.04f}, {7.79f, 107.28f, 4}, {7.84f, 106.68f, 3.95f}, {7.83f, 106.14f, 3.71f}, {7.81f, 105.75f, 3.28f}, {7.54f, 105.47f, 2.88f}, {7, 105.44f, 2.67f},
  {6.41f, 105.37f, 2.73f}, {6.01f, 105.12f, 3.02f}, {5.93f, 104.66f, 3.36f}, {6.26f, 104.18f, 3.45f}, {6.58f, 103.69f, 3.5f}, {6.68f, 103.34f, 3.98f}, {6.27f, 103.33f, 4.34f}, {5.7f, 103.21f, 4.43f},
  {5.21f, 103.33f, 4.15f}, {4.86f, 103.68f, 3.85f}, {4.66f, 104.16f, 3.54f}, {4.54f, 104.63f, 3.2f}, {4.46f, 105.11f, 2.85f}, {4.24f, 105.65f, 2.72f}, {3.84f, 106.06f, 2.87f}, {3.47f, 106.39f, 3.19f},
  {3.18f, 106.5f, 3.7f}, {2.86f, 106.54f, 4.2f}, {2.67f, 106.66f, 4.74f}, {3, 106.84f, 5.11f}, {3.56f, 106.96f, 5.23f}, {4.12f, 107.02f, 5.03f}, {4.45f, 106.91f, 4.58f}, {4.56f, 106.61f, 4.1f},
  {4.73f, 106.06f, 3.96f}, {4.96f, 105.57f, 4.12f}, {4.99f, 105.13f, 4.5f}, {4.69f, 104.71f, 4.81f}, {4.39f, 104.23f, 4.99f}, {4.18f, 103.69f, 5.03f}, {4.22f, 103.1f, 5.02f}, {4.25f, 102.64f, 4.72f},
  {4.14f, 102.45f, 4.2f}, {3.86f, 102.68f, 3.72f}, {3.51f, 103.12f, 3.56f}, {3.04f, 103.47f, 3.49f}, {2.45f, 103.53f, 3.49f}, {1.92f, 103.29f, 3.48f}, {1.41f, 102.97f, 3.48f}, {0.86f, 102.76f, 3.48f},
  {0.27f, 102.67f, 3.46f}, {-0.33f, 102.7f, 3.53f}, {-0.83f, 102.99f, 3.5f}, {-1.18f, 103.41f, 3.3f}, {-1.18f, 103.65f, 2.78f}, {-0.96f, 103.53f, 2.29f}, {-0.63f, 103.22f, 1.9f}, {-0.27f, 102.77f, 1.81f},
  {-0.05f, 102.26f, 1.95f}, {-0.13f, 101.81f, 2.34f}, {-0.47f, 101.56f, 2.76f}, {-0.84f, 101.29f, 3.13f}, {-1.21f, 100.88f, 3.37f}, {-1.49f, 100.37f, 3.53f}, {-1.47f, 99.86f, 3.74f}, {-1.19f, 99.53f, 4.12f},
  {-0.78f, 99.73f, 4.48f}, {-0.33f, 100.07f, 4.51f}, {0.24f, 100.17f, 4.46f}, {0.77f, 99.91f, 4.52f}, {1.29f, 99.62f, 4.62f}, {1.78f, 99.92f, 4.75f}, {2, 100.43f, 4.89f}, {1.98f, 101.01f, 5.01f},
  {1.81f, 101.59f, 5.01f}, {1.55f, 102.1f, 4.91f}, {1.04f, 102.32f, 4.79f}, {0.5f, 102.11f, 4.7f}, {0.27f, 101.7f, 4.39f}, {0.35f, 101.38f, 3.91f}, {0.67f, 101.08f, 3.51f}, {1.11f, 100.72f, 3.4f},
  {1.58f, 100.34f, 3.41f}, {1.95f, 99.91f, 3.25f}, {1.97f, 99.38f, 2.98f}, {1.87f, 98.95f, 2.6f}, {1.81f, 98.76f, 2.06f}, {1.73f, 98.52f, 1.53f}, {1.49f, 98.13f, 1.22f}, {1.17f, 97.68f, 1.32f},
  {1.24f, 97.51f, 1.86f}, {1.61f, 97.5f, 2.26f}, {2.17f, 97.38f, 2.19f}, {2.54f, 97.11f, 1.81f}, {2.85f, 96.78f, 1.42f}, {2.69f, 96.92f, 0.91f}, {2.37f, 97.25f, 0.58f}, {2.33f, 97.76f, 0.32f},
  {2.6f, 98.22f, 0.42f}, {2.81f, 98.38f, 0.89f}, {2.92f, 98.32f, 1.48f}, {2.94f, 98.57f, 1.99f}, {2.99f, 99.04f, 2.33f}, {3.2f, 99.56f, 2.5f}, {3.32f, 100.12f, 2.65f}, {3.23f, 100.69f, 2.7f},
  {2.77f, 101.05f, 2.67f}, {2.34f, 101.33f, 2.9f}, {2.13f, 101.66f, 3.29f}, {2.36f, 101.9f, 3.75f}, {2.8f, 101.79f, 4.14f}, {3.13f, 101.65f, 4.6f}, {3.23f, 101.9f, 5.13f}, {3.05f, 102.42f, 5.26f},
  {2.86f, 102.96f, 5.11f}, {2.54f, 103.42f, 4.92f}, {2.03f, 103.69f, 4.83f}, {1.46f, 103.77f, 4.69f}, {0.88f, 103.72f, 4.53f}, {0.3f, 103.63f, 4.48f}, {-0.28f, 103.75f, 4.56f}, {-0.58f, 104.24f, 4.59f},
  {-0.47f, 104.76f, 4.52f}, {-0.03f, 105.1f, 4.36f}, {0.57f, 105.12f, 4.3f}, {1.1f, 105.11f, 4.56f}, {1.62f, 105.13f, 4.87f}, {2.19f, 105.05f, 5}, {2.75f, 104.89f, 4.96f}, {3.16f, 104.75f, 4.59f},
  {3.32f, 104.75f, 4.02f}, {3.09f, 104.94f, 3.52f}, {2.67f, 105.24f, 3.27f}, {2.24f, 105.64f, 3.22f}, {1.92f, 106.09f, 3.41f}, {1.6f, 106.34f, 3.81f}, {1.26f, 106.41f, 4.3f}, {0.67f, 106.42f, 4.42f},
  {0.08f, 106.42f, 4.49f}, {-0.52f, 106.39f, 4.51f}, {-1.08f, 106.28f, 4.44f}, {-1.47f, 105.87f, 4.35f}, {-1.68f, 105.32f, 4.3f}, {-1.87f, 104.88f, 4.36f}, {-2.21f, 104.87f, 4.74f}, {-2.49f, 105.29f, 4.85f},
  {-2.56f, 105.86f, 4.87f}, {-2.55f, 106.33f, 4.64f}, {-2.66f, 106.37f, 4.31f}, {-2.98f, 106.32f, 3.85f}, {-3.41f, 106.45f, 3.47f}, {-3.64f, 106.75f, 3.02f}, {-3.73f, 107.15f, 2.68f}, {-4.18f, 107.45f, 2.67f},
  {-4.6f, 107.35f, 3.07f}, {-4.76f, 107.09f, 3.54f}, {-4.67f, 106.83f, 4.07f}, {-4.64f, 106.6f, 4.61f}, {-4.54f, 106.17f, 4.97f}, {-4.22f, 105.67f, 4.93f}, {-3.82f, 105.38f, 4.59f}, {-3.42f, 105.14f, 4.3f},
  {-3.25f, 104.67f, 4.07f}, {-3.44f, 104.17f, 3.99f}, {-4.01f, 103.99f, 3.98f}, {-4.54f, 104.26f, 4.03f}, {-4.94f, 104.63f, 4.25f}, {-5.4f, 104.89f, 4.52f}, {-5.92f, 104.82f, 4.57f}, {-6.3f, 104.37f, 4.55f},
  {-6.11f, 103.83f, 4.52f}, {-5.67f, 103.46f, 4.53f}, {-5.14f, 103.19f, 4.62f}, {-4.7f, 102.91f, 4.38f}, {-4.38f, 102.72f, 3.92f}, {-3.92f, 102.72f, 3.56f}, {-3.37f, 102.79f, 3.52f}, {-2.85f, 102.8f, 3.81f},
  {-2.49f, 102.43f, 4.03f}, {-2.31f, 101.89f, 4.06f}, {-2.42f, 101.44f, 3.68f}, {-2.6f, 101.26f, 3.15f}, {-2.66f, 101, 2.66f}, {-2.44f, 100.56f, 2.32f}, {-2.07f, 100.09f, 2.32f}, {-1.79f, 99.59f, 2.19f},
  {-1.57f, 99.12f, 1.89f}, {-1.37f, 98.81f, 1.42f}, {-1.17f, 98.56f, 0.95f}, {-0.84f, 98.09f, 0.82f}, {-0.76f, 97.65f, 1.14f}, {-1.01f, 97.45f, 1.58f}, {-1.51f, 97.49f, 1.9f}, {-1.99f, 97.74f, 2.14f},
  {-2.26f, 98.11f, 2.49f}, {-2.35f, 98.48f, 2.94f}, {-2.52f, 98.81f, 3.41f}, {-2.65f, 99.12f, 3.9f}, {-2.6f, 99.32f, 4.44f}, {-2.26f, 99.02f, 4.79f}, {-1.92f, 98.58f, 4.79f}, {-1.72f, 98.14f, 4.45f},
  {-1.76f, 97.78f, 3.97f}, {-1.94f, 97.38f, 3.59f}, {-2.29f, 96.96f, 3.36f}, {-2.58f, 96.45f, 3.22f}, {-2.47f, 95.9f, 3.2f}, {-2.1f, 95.53f, 3.37f}, {-1.59f, 95.24f, 3.45f}, {-1.11f, 95, 3.53f},
  {-0.71f, 95.11f, 3.91f}, {-0.82f, 95.58f, 4.23f}, {-1.09f, 96.09f, 4.3f}, {-1.4f, 96.55f, 4.51f}, {-1.94f, 96.55f, 4.64f}, {-2.44f, 96.25f, 4.61f}, {-2.94f, 96.04f, 4.45f}, {-3.41f, 96.24f, 4.27f},
  {-3.56f, 96.81f, 4.15f}, {-3.35f, 97.36f, 4.24f}, {-3.27f, 97.91f, 4.43f}, {-3.61f, 98.38f, 4.53f}, {-4.07f, 98.75f, 4.48f}, {-4.3f, 99.19f, 4.55f}, {-3.91f, 99.6f, 4.75f}, {-3.65f, 100.08f, 4.96f},
  {-3.29f, 100.55f, 5.03f}, {-2.71f, 100.66f, 5.01f}, {-2.12f, 100.63f, 4.97f}, {-1.56f, 100.8f, 4.86f}, {-1.19f, 101.25f, 4.76f}, {-1.09f, 101.84f, 4.75f}, {-1.14f, 102.43f, 4.77f}, {-1.39f, 102.97f, 4.81f},
  {-1.82f, 103.37f, 4.93f}, {-2.38f, 103.52f, 4.98f}, {-2.95f, 103.44f, 5.07f}, {-3.4f, 103.03f, 5.06f}, {-3.51f, 102.45f, 5.02f}, {-3.63f, 101.93f, 4.8f}, {-3.71f, 101.56f, 4.33f}, {-3.82f, 101.23f, 3.86f},
  {-4.18f, 101.07f, 3.46f}, {-4.73f, 101.28f, 3.45f}, {-5.1f, 101.63f, 3.69f}, {-5.49f, 101.93f, 4.03f}, {-5.99f, 102.14f, 4.27f}, {-6.52f, 102.38f, 4.31f}, {-6.94f, 102.8f, 4.21f}, {-7.3f, 103.27f, 4.2f},
  {-7.62f, 103.77f, 4.24f}, {-7.79f, 104.34f, 4.14f}, {-7.78f, 104.89f, 4.07f}, {-7.36f, 105.3f, 4.16f}, {-6.92f, 105.7f, 4.28f}, {-6.51f, 106.08f, 4.45f}, {-6.12f, 106.52f, 4.56f}, {-5.99f, 107.08f, 4.54f},
  {-6.11f, 107.63f, 4.43f}, {-6.58f, 107.97f, 4.27f}, {-7.11f, 108.17f, 4.1f}, {-7.64f, 108.34f, 3.89f}, {-7.81f, 108.71f, 3.46f}, {-7.83f, 109.08f, 2.99f}, {-7.84f, 109.42f, 2.5f}, {-7.77f, 109.71f, 1.98f},
  {-7.56f, 109.83f, 1.45f}, {-7.25f, 109.76f, 0.94f}, {-6.94f, 109.29f, 0.74f}, {-6.55f, 108.94f, 0.95f}, {-6.18f, 108.83f, 1.38f}, {-5.86f, 108.81f, 1.88f}, {-5.59f, 108.48f, 2.2f}, {-5.26f, 108, 2.12f},
  {-5.27f, 107.46f, 1.88f}, {-5.23f, 106.89f, 1.93f}, {-4.97f, 106.43f, 2.19f}, {-4.66f, 106.03f, 2.45f}, {-4.6f, 105.47f, 2.58f}, {-4.96f, 105.07f, 2.35f}, {-5.4f, 104.98f, 2.04f}, {-5.83f, 105.38f, 1.95f},
  {-6.18f, 105.83f, 2.12f}, {-6.48f, 106.34f, 2.16f}, {-6.56f, 106.91f, 2}, {-6.67f, 107.46f, 1.83f}, {-7.02f, 107.86f, 1.64f}, {-7.53f, 108.16f, 1.66f}, {-7.83f, 108.08f, 2.13f}, {-7.82f, 107.64f, 2.45f},
  {-7.84f, 107.05f, 2.46f}, {-7.81f, 106.46f, 2.41f}, {-7.8f, 106.02f, 2.8f}, {-7.85f, 106.12f, 3.33f}, {-7.78f, 106.53f, 3.74f}, {-7.37f, 106.88f, 3.7f}, {-6.87f, 106.99f, 3.44f}, {-6.29f, 106.93f, 3.29f},
  {-5.9f, 106.5f, 3.28f}, {-5.66f, 105.97f, 3.38f}, {-5.81f, 105.39f, 3.36f}, {-6.12f, 104.91f, 3.25f}, {-6.56f, 104.52f, 3.26f}, {-7.1f, 104.29f, 3.18f}, {-7.3f, 104.2f, 2.7f}};

// All that does not move for them, but for the walls of the belly.
const Field& Beside() {
  // Built once, at the first call, from the finished fields of the other organs. Neither jejunum
  // nor ileum may be named here: both are made with the help of this field, so it would have to
  // wait for itself.
  static const Field beside = [] {
    std::vector<Field> organs, vessels;
    for (const char* id : {"caecum", "colon ascendens", "colon transversum", "colon descendens", "colon sigmoideum", "appendix vermiformis", "gaster", "caput pancreatis", "corpus pancreatis", "ren", "ren_CLONED", "vesica urinaria", "corpus uteri"}) organs.push_back(FieldOf(id));
    // The first written places lie within the duodenum's end. Without this hole of 1.8 around
    // Flexure the fitting would have to push them out of the very organ they continue.
    organs.push_back(FieldOf("duodenum").Carve(Ball(Flexure, 1.8f)));  // which it continues
    // These are mirrored here to get both sides, while the second kidney is listed above by its
    // own name.
    for (const char* id : {"ovarium", "tuba uterina", "ligamentum teres uteri", "ductus deferens"}) organs.push_back(FieldOf(id).Symmetric());
    for (const char* id : {"a. mesenterica inferior", "v. mesenterica inferior", "a. mesenterica superior", "v. mesenterica superior"}) vessels.push_back(FieldOf(id));
    // The margins keep the laid loops 0.12 away from organs and 0.25 from the vessels. The first
    // is just what the tube gains from Radius to Full, so a loop laid against an organ comes to
    // touch it when full.
    return JoinAll(organs).Grown(0.12f).Join(JoinAll(vessels).Grown(0.25f)).Cached(0.35f, Grid::Smooth);
  }();
  return beside;
}

// The way is fitted once and then shared by both parts of the bowel, by their surfaces and their
// lines, so that they agree on where the loops run.
const std::vector<Vec>& Loops() {
  // The room is drawn in by 0.2 in front; a tube laid at its edge grows by 0.12 and still has 0.08
  // left. The back wall is shrunk by 0.25, so loops may sink into it a little. LoopsBetween later
  // cuts them off 0.08 below its surface, and no gap shows between them.
  static const std::vector<Vec> way = FittedCoils(BehindOmentum().Grown(-0.2f).Carve(BackWall().Grown(-0.25f), 0.3f).Carve(Beside(), 0.2f).Cached(0.35f), Written, Radius);
  return way;
}

// The share counts places, not length, and is rounded down: 0.362 of 401 places gives 0.362 * 400
// = 144.8, so place 144. It has to lie between 0 and 1, where 1 is the last place; beyond that the
// index would leave the way.
size_t PlaceAt(float share) { return size_t(share * float(Loops().size() - 1)); }

// Narrower here and wider there, and flat where they press on a neighbour.
Field LoopsBetween(float from, float to) { return CoiledTube(Loops(), PlaceAt(from), PlaceAt(to), Full, Duodenal, Root).Rough(0.05f, 1.7f, 3).Carve(Beside().Grown(-0.04f), 0.3f).Carve(BackWall().Grown(-0.08f), 0.2f); }
// The line takes the same places and the same radius as the surface in LoopsBetween. If only one
// of them changed, the line would no longer follow its tube.
Branches LineBetween(float from, float to) { return {CoilLine(Loops(), PlaceAt(from), PlaceAt(to), Full)}; }

// Its vessels come round from the mesentery and branch towards the other side; beside that root lies a little fat. It is redder at its beginning,
// and dark where the loops press on each other.
Paint BowelPaint(Vec p, Vec normal, const FieldNode& body) {
  // Made at the first call and kept, as the paint is asked for a great many places.
  static const Painter coat = PainterFor("small_intestine");
  const Grain grain = body.GrainAt(p);
  // A distance instead of a share, so that the spacing of vessels and folds does not depend on how
  // long the way is.
  const float along = grain.along * grain.length;
  // The angle around the tube as a share: 0 on the side towards the root, 0.5 on the flanks, 1
  // opposite. The lower bound avoids a division by zero on the axis, and the clamp keeps rounding
  // from handing acos a value beyond 1, which would give no number.
  const float fromRoot = 1 - std::acos(std::clamp(grain.above / std::max(std::hypot(grain.above, grain.across), 0.01f), -1.f, 1.f)) / 3.14159265f;
  // Shifting the place along the tube makes the vessels wavy. The two flanks read the noise at 3
  // and at 9, so their lines are no mirror images of each other.
  const float bent = along + 0.16f * Noise({along / 0.8f, 2.2f * fromRoot, grain.across > 0 ? 3.f : 9.f}, 5);
  // Gives the strength of a set of lines around the tube, one in each stretch of length `apart`,
  // that thin out towards `upTo`, counted like fromRoot.
  const auto lines = [&](float apart, float width, float upTo, int seed) {
    // A place is compared with the line of its own stretch alone. The line may therefore not come
    // near the stretch's border, or it would be cut off there: with noise between -1 and 1 it
    // stays between 0.25 and 0.75 of the stretch. For 0.7 this leaves 0.175 to the border, more
    // than the width of 0.085.
    const float which = std::floor(bent / apart), off = std::abs(bent - (which + 0.5f + 0.25f * Noise({which * 1.7f, 0.3f, 0}, seed)) * apart);
    // Full within 0.3 of the width, gone at the width. The second factor fades the line out over
    // 0.35 before `upTo`, and its noise depends on `which`, so neighbouring lines end at different
    // heights.
    return Smooth(width, 0.3f * width, off) * Smooth(upTo, upTo - 0.35f, fromRoot + 0.2f * Noise({which * 2.3f, 0.7f, 0}, seed + 1));
  };
  // Vessels and fat come in gradually over the first 7 of the way, so that the bowel does not
  // differ abruptly from the duodenum where it begins.
  const float beyondDuodenum = Smooth(-0.5f, 7, along);
  // Strong lines reach nearly to the far side, fine ones at half strength a little beyond the
  // flanks. The larger of the two counts, not the sum, so crossings do not become darker spots.
  const float vessels = beyondDuodenum * std::max(lines(0.7f, 0.085f, 0.95f, 3), 0.5f * lines(0.33f, 0.07f, 0.65f, 7));
  // Fat is full up to about 0.07 from the root's side and gone by 0.2, with an edge that the noise
  // makes ragged. `deep` rises as toRoot falls from 0.34 to 0.02.
  const float fat = beyondDuodenum * Smooth(0.2f, 0.07f, fromRoot + 0.07f * Noise(p / 0.4f, 11)), deep = Smooth(0.34f, 0.02f, grain.toRoot);
  const Paint paint = coat(p, normal, body);
  // At the beginning green and blue are lowered and red is kept, which makes it redder; the tint
  // gives way to a slightly lighter one between 0.1 and 0.8 of the way.
  Vec colour = paint.colour * glm::mix(Vec(1.0f, 0.93f, 0.92f), Vec(1.02f, 1.02f, 1.0f), Smooth(0.1f, 0.8f, grain.along));
  // The order matters: vessels are laid over the fat and shine through it more weakly, with 0.22
  // instead of 0.36 where it is full. The dark of the depths comes last, so that it covers both.
  colour = glm::mix(colour, Colour("EDC49C"), 0.5f * fat);
  colour = glm::mix(colour, Colour("A8483E"), (0.36f - 0.14f * fat) * vessels);
  colour = glm::mix(colour, Colour("8E4238"), 0.5f * deep);
  // The noise changes quickly along the tube and slowly around it, which gives ring-like folds.
  // They alter the height alone, not the colour.
  const float folds = Noise({along / 0.33f, 0.8f * fromRoot, 0}, 15);
  return {colour, paint.height + 0.012f * folds};
}

// Measured backwards from Flexure along BeyondFlexure, which has a length of 1, so the number is a
// true distance.
constexpr float Within = 0.6f;   // the end of the duodenum it begins
// Both entries below use it, so the ileum starts at the very place where the jejunum ends. A
// change moves the border for both and leaves no gap.
constexpr float Border = 0.362f;  // between jejunum and ileum: the share of the way, where it is straight

// In whose light the duodenum goes on without an edge.
Field SmallBowelBegins() { return FieldOf("jejunum").Join(FieldOf("duodenum"), 0.5f); }

// The triangles are shared out roughly by length, 2100 for 0.362 of the way and 3400 for the rest,
// so both parts look equally fine.
const Shapes shapes([](ShapeList& list) {
  // The half space takes away what reaches back further than Within before Flexure, and the ball
  // limits this cut to the beginning. Without the ball, other loops that lie on the same side of
  // the plane would be cut as well. SmallBowelBegins is handed over as a function, since it asks
  // for the jejunum itself.
  list.Add("jejunum", 2100, [] { return LoopsBetween(0, Border).Carve(Ball(Flexure - 0.9f * BeyondFlexure, 1.7f).Keep(HalfSpace(Flexure - Within * BeyondFlexure, BeyondFlexure)), 0.3f); }).Branching([] { return LineBetween(0, Border); }).Painted(BowelPaint).Sharp(12).LitAs(SmallBowelBegins, 0.3f);
  // It runs to the last place of the way, at the caecum. Its beginning needs no cut and no light
  // of its neighbour's, as it goes on from the jejunum along the same way with the same radius and
  // paint.
  list.Add("ileum", 3400, [] { return LoopsBetween(Border, 1); }).Branching([] { return LineBetween(Border, 1); }).Painted(BowelPaint).Sharp(12);
});

}  // namespace
}  // namespace sample
