/*
 * Checks the convex hulls in the plane and in space. Both functions return indices into the given
 * points, not points, so the tests compare index lists. The hull in space is expected in ascending
 * order, while the one in the plane runs around the outline from an arbitrary start. Rounding,
 * duplicates and sets without area or volume are the cases that matter here.
 */
#include "engine/rays/ConvexHull.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// All points of a grid lie on or in the cube; only its corners count, also after rounding has bent the faces.
TEST(ConvexHull, OfATurnedGridHasItsCornersOnly) {
    constexpr int Side = 5;
    for (const Vector3 euler : {Vector3(0), Vector3(10, 20, 30), Vector3(77, 3, 191)}) {
        std::vector<Vector3> cube;
        std::vector<Vector2> square;
        std::vector<int> corners, cornersOfSquare;
        for (int z = 0; z < Side; ++z)
            for (int y = 0; y < Side; ++y)
                for (int x = 0; x < Side; ++x) {
                    const auto isEnd = [](int i) { return i == 0 || i == Side - 1; };
                    // The index is x + 5y + 25z, so the cube's corners are 0, 4, 20, 24, 100, 104,
                    // 120 and 124. As z runs outermost, the first 25 points are one flat layer,
                    // whose indices match those of the square.
                    const int index = static_cast<int>(cube.size());
                    if (isEnd(x) && isEnd(y) && isEnd(z)) corners.push_back(index);
                    if (z == 0 && isEnd(x) && isEnd(y)) cornersOfSquare.push_back(index);
                    cube.push_back(FromEuler(euler) * Vector3(x, y, z) + Vector3(100, -50, 20));
                    if (z == 0)
                        square.emplace_back(FromEuler({0, 0, euler.z}) * Vector3(x, y, 0) + Vector3(100, -50, 0));
                }
        EXPECT_EQ(ConvexHull3D(cube), corners);
        EXPECT_THAT(ConvexHull2D(square), testing::UnorderedElementsAreArray(cornersOfSquare));
        EXPECT_EQ(ConvexHull3D({cube.data(), square.size()}), cornersOfSquare) << "flat in space";
    }
}

TEST(ConvexHull, RunsCounterClockwise) {
    const std::vector<Vector2> points{{0, 0}, {1, 1}, {2, 0}, {2, 2}, {0, 2}, {2, 2}};
    std::vector<int> hull = ConvexHull2D(points);
    // The hull may start at any of its points, so it is turned until index 0 leads. Points 3 and 5
    // are equal: either may stand for the corner, but not both.
    std::ranges::rotate(hull, std::ranges::find(hull, 0));
    EXPECT_THAT(hull, testing::AnyOf(ElementsAre(0, 2, 3, 4), ElementsAre(0, 2, 5, 4)));
}

TEST(ConvexHull, OfFlatAndTinySetsGivesTheirExtremePoints) {
    EXPECT_THAT(ConvexHull3D({}), IsEmpty());
    EXPECT_THAT(ConvexHull2D(std::vector<Vector2>{{3, 4}}), ElementsAre(0));
    EXPECT_EQ(ConvexHull3D(std::vector<Vector3>(5, Vector3(7))).size(), 1u);
    // Of points on one line just the two ends remain, here (3, 3) and (0, 0), wherever they stand
    // in the input.
    EXPECT_THAT(ConvexHull2D(std::vector<Vector2>{{1, 1}, {3, 3}, {0, 0}, {2, 2}}), UnorderedElementsAre(1, 2));
    EXPECT_THAT(ConvexHull3D(std::vector<Vector3>{{1, 1, 1}, {3, 3, 3}, {0, 0, 0}, {2, 2, 2}}),
                UnorderedElementsAre(1, 2));
    EXPECT_THAT(ConvexHull3D(std::vector<Vector3>{{0, 0, 0}, {1, 0, 0}, {0, 1, 0}}), ElementsAre(0, 1, 2));
}
