// What becomes of the holes of a form when it is built.
#include <set>

#include <gmock/gmock.h>

#include "sculpt/Build.h"

namespace {

using namespace sample;

int HolesIn(const Field& form, int wanted) {
    const Shape shape("", 600, [&] { return form; });
    BuildOrder order{&shape};
    order.holes = wanted;
    const Mesh mesh = Build(order).mesh;
    std::set<std::array<float, 3>> places;  // texture seams double vertices, not places
    for (const Vec p : mesh.positions) places.insert({p.x, p.y, p.z});
    return 1 - (int(places.size()) - int(mesh.Triangles()) / 2) / 2;
}

TEST(Sculpt, OnlySmallHolesThatNobodyWantsAreClosed) {
    const Field sheet = Block({}, {3, 2, 0.1f}, 0.05f), pinhole = Capsule({1, 1, -1}, {1, 1, 1}, 0.15f);
    const Field ring = Torus({}, {0, 0, 1}, 2.5f, 0.4f), throughRing = Capsule({2.5f, 0, -1}, {2.5f, 0, 1}, 0.15f);
    const Field hair = Ball({}, 2).Join(Torus({2, 0, 0}, {0, 0, 1}, 0.4f, 0.06f));
    EXPECT_EQ(HolesIn(sheet.Carve(pinhole), 0), 0);
    EXPECT_EQ(HolesIn(sheet.Carve(pinhole), 1), 1);
    EXPECT_EQ(HolesIn(ring.Carve(throughRing), 1), 1);
    EXPECT_EQ(HolesIn(ring, 0), 1) << "the examination is to tell of it";
    EXPECT_EQ(HolesIn(hair, 0), 0);
}

}  // namespace
