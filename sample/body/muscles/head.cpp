// Muscles of the face, jaw, eye and neck.
#include "body/landmarks.h"
#include "body/muscles/Muscle.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

using namespace mark;

void AddFace(ShapeList& list) {
  AddMuscle(list, "venter frontalis musculi occipitofrontalis", 200, [] { return Broad({{{0.5f, 166.4f, 9.6f}, {0.6f, 169.5f, 9.0f}, {1.2f, 172.2f, 6.4f}}, {{2.8f, 166.8f, 9.0f}, {3.0f, 169.8f, 8.0f}, {3.0f, 172.2f, 5.6f}}, {{5.0f, 166.3f, 7.4f}, {5.2f, 169.0f, 6.2f}, {4.8f, 171.0f, 4.4f}}}, 0.3f, 0.3f); }, 0.02f, 0.08f);
  AddMuscle(list, "venter occipitalis musculi occipitofrontalis", 140, [] { return Broad({{{1.0f, 163.6f, -9.2f}, {1.1f, 166.0f, -9.4f}, {1.2f, 168.4f, -8.9f}}, {{4.4f, 163.4f, -7.2f}, {4.5f, 166.0f, -7.6f}, {4.2f, 168.4f, -7.4f}}}, 0.3f, 0.3f); }, 0.04f, 0.1f);
  // The cap between the two bellies.
  list.Add("galea aponeurotica", 320, [] {
    const auto outside = [](Vec p) { return std::max({166.4f + 0.5f * std::max(std::abs(p.x) - 4, 0.f) - p.y, (p.z - 5.6f) * 0.8f + 0.2f * (p.y - 172), -(p.z + 8.6f) * 0.8f - 0.25f * (p.y - 168), std::abs(p.x) - 6.9f}); };
    return Skin().Grown(-0.16f).Carve(Skin().Grown(-0.42f)).Keep(Formula(outside, {{-7.5f, 165, -10}, {7.5f, 176, 8}}), 0.05f);
  }).Detail(0.09f);
  AddMuscle(list, "m. orbicularis oculi", 260, [] { return Ring({3.2f, 163.8f, 8.4f}, {1.5f, 0.75f}, {3.1f, 2.7f}, 0.26f, 0.3f); }, 0, 0);
  AddMuscle(list, "m. corrugator supercilii", 70, [] { return Belly({{{0.7f, 165.7f, 9.1f}, 0.25f, 0.12f}, {{2.0f, 166.4f, 9.0f}, 0.4f, 0.15f}, {{3.2f, 166.7f, 8.5f}, 0.25f, 0.1f}}, Lie::Deep); }, 0.1f, 0.05f);
  AddMuscle(list, "m. procerus", 60, [] { return Belly({{{0.3f, 163.8f, 9.9f}, 0.2f, 0.1f}, {{0.35f, 165.3f, 9.5f}, 0.35f, 0.12f}, {{0.45f, 167.0f, 9.5f}, 0.3f, 0.1f}}); }, 0.1f, 0.02f);
  AddMuscle(list, "m. nasalis", 80, [] { return Belly({{{1.5f, 159.5f, 9.2f}, 0.25f, 0.1f}, {{1.35f, 161.3f, 9.7f}, 0.45f, 0.12f}, {{0.2f, 162.3f, 10.6f}, 0.5f, 0.08f}}); }, 0.05f, 0.2f);
  AddMuscle(list, "m. levator labii superioris alaeque nasi", 80, [] { return Belly({{{1.0f, 164.0f, 9.2f}, 0.18f, 0.1f}, {{1.5f, 161.4f, 9.5f}, 0.28f, 0.12f}, {{1.6f, 158.3f, 9.6f}, 0.3f, 0.1f}}); }, 0.05f, 0.03f);
  AddMuscle(list, "m. levator labii superioris", 80, [] { return Belly({{{2.8f, 161.8f, 8.6f}, 0.6f, 0.1f}, {{2.5f, 160.0f, 9.0f}, 0.55f, 0.15f}, {{2.0f, 158.1f, 9.2f}, 0.4f, 0.1f}}); }, 0.04f, 0.03f);
  AddMuscle(list, "m. zygomaticus minor", 80, [] { return Belly({{{4.7f, 161.0f, 7.7f}, 0.25f, 0.1f}, {{3.6f, 159.6f, 8.6f}, 0.28f, 0.14f}, {{2.3f, 157.8f, 9.1f}, 0.22f, 0.1f}}); }, 0.06f, 0.04f);
  AddMuscle(list, "m. zygomaticus major", 90, [] { return Belly({{{5.7f, 160.6f, 6.9f}, 0.32f, 0.14f}, {{4.4f, 158.9f, 8.0f}, 0.4f, 0.2f}, {{2.8f, 157.0f, 8.8f}, 0.25f, 0.1f}}); }, 0.06f, 0.05f);
  AddMuscle(list, "m. levator anguli oris", 70, [] { return Belly({{{2.5f, 160.4f, 8.2f}, 0.35f, 0.12f}, {{2.7f, 158.8f, 8.4f}, 0.4f, 0.15f}, {{2.7f, 157.1f, 8.5f}, 0.2f, 0.1f}}, Lie::Deep); }, 0.05f, 0.04f);
  AddMuscle(list, "m. risorius", 70, [] { return Belly({{{5.8f, 156.8f, 5.0f}, 0.5f, 0.08f}, {{4.5f, 156.8f, 7.2f}, 0.4f, 0.12f}, {{2.9f, 156.9f, 8.7f}, 0.2f, 0.1f}}); }, 0.1f, 0.05f);
  AddMuscle(list, "m. buccinator", 120, [] { return Broad({{{3.8f, 158.6f, 3.6f}, {3.9f, 158.2f, 6.0f}, {2.9f, 157.4f, 8.2f}}, {{3.9f, 155.6f, 3.8f}, {3.9f, 155.9f, 6.0f}, {2.9f, 156.5f, 8.2f}}}, 0.35f); }, 0.03f, 0.04f);
  AddMuscle(list, "m. orbicularis oris", 260, [] { return Ring({0, 156.9f, 9.6f}, {2.2f, 0.2f}, {3.0f, 1.6f}, 0.26f, 0.3f); }, 0, 0);
  AddMuscle(list, "m. depressor anguli oris", 80, [] { return Belly({{{3.0f, 153.5f, 7.5f}, 0.8f, 0.1f}, {{3.1f, 155.0f, 7.9f}, 0.6f, 0.15f}, {{2.8f, 156.7f, 8.7f}, 0.22f, 0.1f}}); }, 0.03f, 0.04f);
  AddMuscle(list, "m. depressor labii inferioris", 80, [] { return Belly({{{2.2f, 153.5f, 8.1f}, 0.6f, 0.1f}, {{1.6f, 154.8f, 8.8f}, 0.65f, 0.14f}, {{1.0f, 156.0f, 9.2f}, 0.6f, 0.1f}}); }, 0.03f, 0.02f);
  AddMuscle(list, "m. mentalis", 70, [] { return Belly({{{0.5f, 155.3f, 8.7f}, 0.3f, 0.12f}, {{0.6f, 154.2f, 9.0f}, 0.5f, 0.25f}, {{0.6f, 153.0f, 9.0f}, 0.4f, 0.12f}}); }, 0.05f, 0.02f);
  AddMuscle(list, "platysma", 260, [] {
    return Broad({{{1.0f, 153.1f, 8.6f}, {1.9f, 149.6f, 5.4f}, {3.2f, 144.2f, 4.8f}, {5.4f, 139.8f, 7.6f}}, {{3.8f, 154.6f, 7.0f}, {4.7f, 150.4f, 3.6f}, {6.8f, 145.2f, 4.6f}, {9.6f, 140.6f, 6.4f}}, {{5.7f, 157.0f, 4.2f}, {6.0f, 151.6f, 0.9f}, {9.8f, 146.4f, 2.0f}, {13.8f, 142.6f, 3.8f}}}, 0.2f, 0.26f);
  }, 0.02f, 0.03f);
}

void AddJaw(ShapeList& list) {
  AddMuscle(list, "m. masseter", 220, [] { return Belly({{{5.8f, 161.0f, 4.8f}, 1.3f, 0.35f}, {{5.9f, 158.4f, 3.7f}, 1.8f, 0.65f}, {{5.5f, 155.6f, 2.4f}, 1.5f, 0.35f}}); }, 0.18f, 0.05f);
  AddMuscle(list, "m. temporalis", 340, [] {
    return Broad({{{5.7f, 168.0f, 4.4f}, {5.9f, 164.8f, 4.4f}, {4.95f, 161.0f, 3.8f}}, {{6.6f, 170.4f, 0.6f}, {6.7f, 165.6f, 2.6f}, {5.0f, 161.0f, 3.6f}}, {{7.0f, 168.4f, -3.2f}, {7.0f, 164.6f, 1.0f}, {5.05f, 160.9f, 3.4f}}, {{6.9f, 165.0f, -3.2f}, {6.7f, 163.6f, 0.4f}, {5.05f, 160.8f, 3.2f}}}, 0.9f).Carve(WholeSkull(), 0.08f);
  }, 0.02f, 0.22f);
  AddMuscle(list, "m. pterygoideus medialis", 130, [] { return Belly({{{1.9f, 160.0f, 2.3f}, 0.5f}, {{3.2f, 157.6f, 2.2f}, 0.8f, 0.5f}, {{4.5f, 155.5f, 2.1f}, 0.9f, 0.3f}}, Lie::Deep); }, 0.06f, 0.06f);
  AddMuscle(list, "m. pterygoideus lateralis", 120, [] { return Belly({{{2.2f, 161.2f, 3.1f}, 0.9f, 0.5f}, {{3.4f, 161.1f, 2.4f}, 0.8f, 0.5f}, {{4.6f, 161.0f, 1.5f}, 0.35f}}, Lie::Deep); }, 0.05f, 0.12f);
}

// The straight eye muscles run from a ring of tendon at the back of the orbit to the front of the eyeball.
void AddEye(ShapeList& list) {
  const Vec back(1.6f, 163.65f, 3.4f);
  const auto straight = [&](const char* id, Vec side) {
    AddMuscle(list, id, 80, [=] {
      const Vec out = side * 1.3f;
      return Sweep({{back + side * 0.15f, 0.12f, 0.1f}, {glm::mix(back, Eye, 0.5f) + out * 0.72f, 0.42f, 0.16f}, {Eye + out + Vec(0, 0, 0.1f), 0.42f, 0.08f}, {Eye + side * 1.06f + Vec(0, 0, 0.78f), 0.42f, 0.05f}}, {.side = glm::cross(side, Vec(0.3f, 0, 1))});
    }, 0.08f, 0.2f);
  };
  straight("m. rectus superior", {0, 1, 0});
  straight("m. rectus inferior", {0, -1, 0});
  straight("m. rectus medialis", {-1, 0, 0});
  straight("m. rectus lateralis", {1, 0, 0});
  AddMuscle(list, "m. levator palpebrae superioris", 80, [=] { return Sweep({{back + Vec(0, 0.3f, 0), 0.1f, 0.08f}, {{2.5f, 165.1f, 5.4f}, 0.35f, 0.1f}, {{3.1f, 165.25f, 7.0f}, 0.6f, 0.08f}, {{3.2f, 164.5f, 8.35f}, 1.0f, 0.05f}}); }, 0.08f, 0.25f);
  AddMuscle(list, "m. obliquus superior", 80, [=] { return Tube({back + Vec(-0.15f, 0.25f, 0), {1.75f, 164.8f, 5.6f}, {1.85f, 165.1f, 7.9f}, {2.5f, 165.0f, 7.3f}, {3.4f, 164.8f, 6.3f}}, 0.16f, 0.1f); }, 0.08f, 0.35f);
  AddMuscle(list, "m. obliquus inferior", 80, [] { return Sweep({{{1.8f, 162.3f, 8.0f}, 0.12f}, {{3.0f, 162.15f, 7.2f}, 0.35f, 0.14f}, {{4.35f, 163.1f, 6.2f}, 0.35f, 0.08f}}, {.side = {0, 0, 1}}); }, 0.06f, 0.1f);
}

void AddNeck(ShapeList& list) {
  AddMuscle(list, "m. sternocleidomastoideus", 360, [] {
    return Belly({{{1.5f, 142.6f, 3.9f}, 0.4f, 0.2f}, {{2.9f, 147.5f, 3.9f}, 1.0f, 0.7f}, {{4.6f, 153.5f, 1.4f}, 1.6f, 0.8f}, {{5.6f, 158.4f, -1.6f}, 1.5f, 0.6f}, {{5.7f, 161.6f, -3.0f}, 1.5f, 0.2f}})
        .Join(Belly({{{5.6f, 143.6f, 3.5f}, 1.0f, 0.15f}, {{5.0f, 147.6f, 2.6f}, 0.9f, 0.35f}, {{4.4f, 153.0f, 0.9f}, 0.5f, 0.2f}}, Lie::Deep), 0.25f);
  }, 0.1f, 0.08f);
  const auto deep = [&](const char* id, size_t triangles, std::vector<Knot> knots, float first = 0.05f, float last = 0.06f) {
    AddMuscle(list, id, triangles, [knots] { return Belly(knots, Lie::Deep); }, first, last);
  };
  deep("m. digastricus", 160, {{{5.0f, 160.0f, -1.9f}, 0.3f}, {{4.2f, 156.0f, 0.9f}, 0.4f}, {{2.6f, 151.9f, 3.6f}, 0.14f}, {{1.6f, 152.3f, 5.8f}, 0.5f, 0.3f}, {{0.7f, 152.9f, 7.6f}, 0.35f, 0.2f}});
  deep("m. stylohyoideus", 90, {{{4.1f, 159.6f, 0.0f}, 0.15f}, {{3.2f, 155.4f, 1.9f}, 0.28f}, {{1.6f, 151.4f, 4.1f}, 0.15f}}, 0.1f, 0.1f);
  AddMuscle(list, "m. mylohyoideus", 130, [] { return Broad({{{0.1f, 153.1f, 7.2f}, {0.1f, 152.3f, 6.0f}, {0.15f, 151.4f, 4.9f}}, {{2.3f, 154.0f, 6.2f}, {1.3f, 152.8f, 5.4f}, {0.6f, 151.5f, 4.7f}}, {{3.3f, 155.0f, 4.0f}, {2.0f, 153.2f, 4.0f}, {1.1f, 151.5f, 4.3f}}}, 0.28f); }, 0.03f, 0.05f);
  deep("m. geniohyoideus", 80, {{{0.4f, 153.6f, 7.3f}, 0.25f}, {{0.5f, 152.9f, 6.0f}, 0.4f}, {{0.5f, 151.6f, 4.8f}, 0.35f, 0.2f}});
  deep("m. sternohyoideus", 110, {{{1.6f, 141.6f, 2.6f}, 0.8f, 0.15f}, {{1.3f, 146.6f, 4.2f}, 0.8f, 0.22f}, {{0.7f, 150.6f, 4.8f}, 0.5f, 0.15f}});
  deep("m. omohyoideus", 140, {{{12.9f, 143.4f, -5.2f}, 0.4f, 0.2f}, {{8.0f, 145.2f, -0.6f}, 0.5f, 0.25f}, {{4.4f, 146.6f, 3.0f}, 0.22f, 0.12f}, {{2.4f, 149.0f, 4.3f}, 0.42f, 0.18f}, {{1.3f, 150.7f, 4.5f}, 0.35f, 0.12f}});
  deep("m. sternothyroideus", 100, {{{1.0f, 140.6f, 2.8f}, 0.7f, 0.12f}, {{1.2f, 144.8f, 3.4f}, 0.7f, 0.18f}, {{1.4f, 147.9f, 4.0f}, 0.5f, 0.12f}});
  deep("m. thyrohyoideus", 80, {{{1.3f, 148.0f, 4.1f}, 0.5f, 0.12f}, {{1.2f, 149.5f, 4.3f}, 0.55f, 0.16f}, {{1.1f, 150.8f, 4.3f}, 0.45f, 0.1f}});
  deep("m. scalenus anterior", 110, {{{2.5f, 153.0f, -0.4f}, 0.3f}, {{3.4f, 148.4f, 0.4f}, 0.65f, 0.5f}, {{4.7f, 143.4f, 1.2f}, 0.35f}}, 0.06f, 0.14f);
  deep("m. scalenus medius", 130, {{{2.6f, 156.0f, -1.0f}, 0.3f}, {{3.8f, 149.6f, -0.8f}, 0.8f, 0.6f}, {{5.7f, 144.3f, -0.8f}, 0.6f, 0.3f}}, 0.06f, 0.1f);
  deep("m. scalenus posterior", 110, {{{2.7f, 150.0f, -1.8f}, 0.3f}, {{4.9f, 146.4f, -2.0f}, 0.65f, 0.45f}, {{7.6f, 142.4f, -2.6f}, 0.6f, 0.2f}}, 0.06f, 0.1f);
  deep("m. longus colli", 140, {{{0.6f, 157.3f, 0.3f}, 0.25f}, {{0.95f, 151.5f, 0.2f}, 0.6f, 0.3f}, {{1.0f, 146.0f, -1.2f}, 0.6f, 0.3f}, {{0.8f, 140.6f, -3.3f}, 0.25f}});
  deep("m. longus capitis", 110, {{{2.1f, 150.0f, -0.1f}, 0.25f}, {{1.6f, 155.4f, 0.5f}, 0.55f, 0.35f}, {{0.9f, 160.2f, 0.9f}, 0.45f, 0.25f}});
}

const Shapes shapes([](ShapeList& list) {
  AddFace(list);
  AddJaw(list);
  AddEye(list);
  AddNeck(list);
});

}  // namespace
}  // namespace sample
