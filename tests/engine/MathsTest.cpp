/*
 * Pins down the conventions that the maths, colour and curve helpers keep: the order of turns, the
 * direction of rotations, what rays hit, and what happens at the ends of a range. Results that
 * pass through roots or trigonometry are compared within a tolerance by Near, Same or EXPECT_NEAR.
 */
#include "engine/base/Maths.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Color.h"
#include "engine/base/Curve.h"

using namespace engine;

namespace {

::testing::AssertionResult Near(Vector3 a, Vector3 b, float tolerance = 1e-4f) {
    // A distance that is not a number fails this comparison, so such results are never taken as
    // near.
    if (glm::length(a - b) <= tolerance) return ::testing::AssertionSuccess();
    return ::testing::AssertionFailure() << "(" << a.x << ", " << a.y << ", " << a.z << ") is not (" << b.x << ", "
                                         << b.y << ", " << b.z << ")";
}

}  // namespace

TEST(Maths, EulerAnglesTurnAboutZThenXThenY) {
    // The turn by 30 about X comes first and gives (0, -0.5, 0.866); the 90 about Y then carries z
    // over to x.
    EXPECT_TRUE(Near(FromEuler({30, 90, 0}) * Vector3(0, 0, 1), {0.8660254f, -0.5f, 0}));
    EXPECT_TRUE(Near(ToEuler(FromEuler({-10, 370, 0})), {350, 10, 0}));
    // Looking straight down, turns about Y and Z are the same turn, and ToEuler gives it wholly to
    // Y.
    EXPECT_TRUE(Near(ToEuler(FromEuler({90, 30, 0})), {90, 30, 0}, 0.05f));
    // Here x stays within 90 degrees of level, as 300 is -60 and 271 is -89; beyond that, other
    // angles would be read for the same rotation.
    for (const Vector3 angles : {Vector3(10, 20, 30), {300, 200, 100}, {85, 1, 359}, {271, 90, 45}}) {
        const Vector3 read = ToEuler(FromEuler(angles));
        EXPECT_TRUE(Near(read, angles, 0.01f));
        EXPECT_TRUE(Same(FromEuler(read), FromEuler(angles)));
    }
}

TEST(Maths, RotationsLookAndTurn) {
    const Quaternion left = LookRotation({-1, 0, 0});
    EXPECT_TRUE(Near(left * Forward, {-1, 0, 0}));
    EXPECT_TRUE(Near(left * Up, Up));
    EXPECT_TRUE(Near(LookRotation({0, 5, 0}) * Forward, Up));
    // Opposite directions have no cross product to turn about, so an axis must be chosen.
    EXPECT_TRUE(Near(FromToRotation(Up, -Up) * Up, -Up));
    const Quaternion quarter = AngleAxis(90, Up);
    EXPECT_NEAR(Angle(quarter, Quaternion(1, 0, 0, 0)), 90, 1e-3);
    EXPECT_TRUE(Near(RotateTowards(Quaternion(1, 0, 0, 0), quarter, 30) * Forward, AngleAxis(30, Up) * Forward));
    EXPECT_EQ(RotateTowards(Quaternion(1, 0, 0, 0), quarter, 100), quarter);
    EXPECT_EQ(MoveTowards(Vector2(0), {0.3f, 0.1f}, 1), Vector2(0.3f, 0.1f));
    EXPECT_EQ(Normalize(Vector3(1e-5f, 0, 0)), Vector3(0));
    EXPECT_EQ(Round(2.5f), 2);
    EXPECT_TRUE(Approximately(1, 1.0000005f));
    EXPECT_FALSE(Approximately(0, 1e-30f));
}

TEST(Maths, RaysHitPlanesAndBoxesTurn) {
    const Plane floor = Plane::Through({0, 1, 0}, Up);
    EXPECT_EQ(floor.Cast({{0, 3, 0}, {0, -1, 0}}), 2);
    EXPECT_EQ(floor.Cast({{0, 3, 0}, Up}), std::nullopt);
    EXPECT_EQ(floor.Cast({{0, 3, 0}, Right}), std::nullopt);
    const Bounds box = Bounds::FromMinMax({-1, -1, -1}, {1, 1, 1});
    // Turned by 45 degrees, the box reaches cos 45 + sin 45 = 1.414 along x and z.
    const Bounds turned = box.Transformed(glm::mat4_cast(AngleAxis(45, Up)));
    EXPECT_TRUE(Near(turned.extents, {std::sqrt(2.0f), 1, std::sqrt(2.0f)}));
}

TEST(Color, GoesToHsvHexAndLinear) {
    float h = 0, s = 0, v = 0;
    // The saturation is (2 - 0.5) / 2 = 0.75, and a value above 1 is kept.
    Color(0.5f, 2, 0.5f).ToHSV(h, s, v);
    EXPECT_NEAR(h, 1 / 3.0f, 1e-6);
    EXPECT_NEAR(s, 0.75f, 1e-6);
    EXPECT_EQ(v, 2);
    EXPECT_TRUE(Same(Color::FromHSV(h, s, v), {0.5f, 2, 0.5f}));
    EXPECT_TRUE(Same(Color::FromHSV(1, 1, 1), {1, 0, 0}));
    EXPECT_EQ(Color::FromHex("#ff800040")->ToHex(true), "FF800040");
    EXPECT_EQ(Color::FromHex("ff80"), std::nullopt);
    EXPECT_NEAR(Color(0.5f, 0, 0).ToLinear().r, 0.2140f, 1e-4);
    // 0.01 lies on the straight part of the sRGB curve and 0.5 on the bent one.
    EXPECT_TRUE(Same(Color(0.5f, 0.01f, 1).ToLinear().ToSRGB(), {0.5f, 0.01f, 1}));
}

TEST(Curve, HoldsItsEndsAndMayOvershoot) {
    EXPECT_EQ(Curve::Linear(0, 0, 2, 4).Evaluate(0.5f), 1);
    EXPECT_EQ(Curve::EaseInOut(0, 0, 1, 1).Evaluate(0.5f), 0.5f);
    // As a Hermite cubic, it reaches 0.5 + (8 + 4) / 8 = 2 halfway, above both keys.
    const Curve swing({{0, 0, 0, 8}, {1, 1, -4, 0}});
    EXPECT_GT(swing.Evaluate(0.5f), 1);
    EXPECT_EQ(swing.Evaluate(-1), 0);
    EXPECT_EQ(swing.Evaluate(5), 1);
    EXPECT_EQ(Curve().Evaluate(1), 0);
}
