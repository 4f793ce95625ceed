/*
 * Computes with vectors, rotations, planes and boxes; angles come in and go out in degrees. The
 * rotation builders put directions through Normalize, which answers zero for a vector too short to
 * have one, and test for that zero to fall back to no turn or a shortest turn. The clamped blends
 * limit t and leave the rest to the unclamped ones or to glm. Nothing here keeps state between
 * calls.
 */
#include "engine/base/Maths.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/quaternion.hpp>

namespace engine {

namespace {

constexpr float Degrees = 57.29577951308232f;

template <class Vector>
Vector Normalized(Vector v) {
    const float length = glm::length(v);
    return length > 1e-5f ? v / length : Vector(0);
}

template <class Vector>
bool AreSame(Vector a, Vector b) {
    const Vector way = a - b;
    return glm::dot(way, way) < 1e-10f;
}

// In [0, 360), also for what rounds to 360.
float Turn(double radians) {
    double degrees = std::fmod(glm::degrees(radians), 360.0);
    if (degrees < 0) degrees += 360;
    const auto turn = static_cast<float>(degrees);
    // A tiny negative angle such as -1e-9 becomes 359.999999999 and rounds to 360 as a float.
    return turn < 360 ? turn : 0;
}

}  // namespace

Vector2 Normalize(Vector2 v) { return Normalized(v); }
Vector3 Normalize(Vector3 v) { return Normalized(v); }
bool Same(Vector2 a, Vector2 b) { return AreSame(a, b); }
bool Same(Vector3 a, Vector3 b) { return AreSame(a, b); }
// For unit quaternions. q and -q are the same turn, yet their dot product is -1 and they do not
// count as same.
bool Same(Quaternion a, Quaternion b) { return glm::dot(a, b) > 1 - 1e-6f; }

bool Approximately(float a, float b) {
    const float larger = std::max(std::abs(a), std::abs(b));
    return a == b || std::abs(b - a) < std::max(1e-6f * larger, 8 * std::numeric_limits<float>::denorm_min());
}

float Clamp01(float t) { return std::clamp(t, 0.0f, 1.0f); }
float Lerp(float a, float b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
Vector2 Lerp(Vector2 a, Vector2 b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
Vector3 Lerp(Vector3 a, Vector3 b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
Vector2 LerpUnclamped(Vector2 a, Vector2 b, float t) { return a + (b - a) * t; }
Vector3 LerpUnclamped(Vector3 a, Vector3 b, float t) { return a + (b - a) * t; }
Quaternion Slerp(Quaternion a, Quaternion b, float t) { return glm::slerp(a, b, Clamp01(t)); }

float MoveTowards(float from, float to, float step) {
    return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}
Vector2 MoveTowards(Vector2 from, Vector2 to, float step) {
    const Vector2 way = to - from;
    const float distance = glm::length(way);
    // Equal points would divide by zero. A negative step moves away from the target.
    return distance == 0 || (step >= 0 && distance <= step) ? to : from + way / distance * step;
}

Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees) {
    const float angle = Angle(from, to);
    return angle <= degrees || angle == 0 ? to : glm::slerp(from, to, degrees / angle);
}

Quaternion FromEuler(Vector3 degrees) {
    // The rightmost factor turns first.
    return AngleAxis(degrees.y, Up) * AngleAxis(degrees.x, Right) * AngleAxis(degrees.z, Forward);
}

Vector3 ToEuler(Quaternion rotation) {
    const glm::dmat3 m = glm::mat3_cast(glm::normalize(glm::dquat(rotation)));
    // Columns first: m[2][1] is what the z axis gives to y.
    const double sinX = -m[2][1];
    // Never negative, so x stays within a quarter turn of level: 100, 0, 0 reads back as 80, 180,
    // 180.
    const double cosX = std::hypot(m[0][1], m[1][1]);
    const float x = Turn(std::atan2(sinX, cosX));
    // Looking straight up or down, turns about y and z are the same; all of it counts as y.
    if (cosX < 1e-4) return {x, Turn(std::atan2(-m[0][2], m[0][0])), 0};
    // Both arguments of each atan2 carry the factor cosX, which cancels out; near zero it would
    // leave only noise.
    return {x, Turn(std::atan2(m[2][0], m[2][2])), Turn(std::atan2(m[0][1], m[1][1]))};
}

Quaternion AngleAxis(float degrees, Vector3 axis) {
    const Vector3 direction = Normalize(axis);
    return direction == Vector3(0) ? Quaternion(1, 0, 0, 0) : glm::angleAxis(degrees / Degrees, direction);
}

Quaternion LookRotation(Vector3 forward, Vector3 up) {
    const Vector3 z = Normalize(forward);
    if (z == Vector3(0)) return Quaternion(1, 0, 0, 0);
    const Vector3 x = Normalize(glm::cross(up, z));
    // up lies along forward or has no length, so nothing fixes the sideways axis.
    if (x == Vector3(0)) return FromToRotation(Forward, z);
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

Quaternion FromToRotation(Vector3 from, Vector3 to) {
    const Vector3 a = Normalize(from);
    const Vector3 b = Normalize(to);
    if (a == Vector3(0) || b == Vector3(0)) return Quaternion(1, 0, 0, 0);
    // Cosine plus 1 and the cross product are the half-angle quaternion before scaling: at 90
    // degrees, 1 and length 1 become cosine and sine of 45. Near opposite directions both shrink
    // to nothing.
    if (glm::dot(a, b) > -1 + 1e-6f) return glm::normalize(Quaternion(1 + glm::dot(a, b), glm::cross(a, b)));
    // Opposite directions: half a turn about anything across.
    const Vector3 across = std::abs(a.x) < 0.9f ? glm::cross(a, Right) : glm::cross(a, Up);
    // Right would give a vanishing product when a lies nearly along it; Up takes over there.
    return AngleAxis(180, across);
}

float Angle(Quaternion a, Quaternion b) {
    const Quaternion way = glm::conjugate(a) * b;
    // The absolute w makes q and -q agree, so the result stays within 0 to 180.
    return 2 * std::atan2(glm::length(Vector3(way.x, way.y, way.z)), std::abs(way.w)) * Degrees;
}

float Round(float value) { return std::nearbyint(value); }
int RoundToInt(float value) { return static_cast<int>(std::nearbyint(value)); }

Plane Plane::Through(Vector3 point, Vector3 normal) {
    const Vector3 unit = Normalize(normal);
    return {unit, -glm::dot(unit, point)};
}

float Plane::DistanceTo(Vector3 point) const { return glm::dot(normal, point) + distance; }

std::optional<float> Plane::Cast(const Ray& ray) const {
    const float approach = glm::dot(ray.direction, normal);
    // Against 0 the relative margin cannot match, so only rays all but exactly parallel stop here.
    if (Approximately(approach, 0)) return std::nullopt;
    // From (0, 5, 0) straight down to the plane y = 3: distance 2, approach -1, so 2 along.
    const float along = -DistanceTo(ray.origin) / approach;
    return along >= 0 ? std::optional(along) : std::nullopt;
}

Rect Rect::FromCorners(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

bool Rect::Contains(Vector2 point) const {
    // Lower edges belong to the rectangle and upper ones do not, so neighbours share no point.
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
}

bool Rect::Overlaps(const Rect& other) const {
    return other.x + other.width > x && other.x < x + width && other.y + other.height > y && other.y < y + height;
}

Bounds Bounds::FromMinMax(Vector3 min, Vector3 max) { return {(min + max) * 0.5f, (max - min) * 0.5f}; }

// A default Bounds is the point at the origin, so growing one keeps the origin inside.
void Bounds::Encapsulate(Vector3 point) { *this = FromMinMax(glm::min(Min(), point), glm::max(Max(), point)); }

void Bounds::Encapsulate(const Bounds& other) {
    *this = FromMinMax(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

std::array<Vector3, 8> Bounds::Corners() const {
    std::array<Vector3, 8> corners;
    // Bits 0, 1 and 2 of i choose the side in x, y and z: 5 is high, low, high.
    for (std::size_t i = 0; i < corners.size(); ++i)
        corners[i] = center + extents * Vector3(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1);
    return corners;
}

Bounds Bounds::Transformed(const Matrix4& matrix) const {
    const glm::mat3 turn(matrix);
    // With absolute columns the extents add up instead of cancelling: a quarter turn about z makes
    // (2, 1, 0) into (1, 2, 0).
    const glm::mat3 sizes(glm::abs(turn[0]), glm::abs(turn[1]), glm::abs(turn[2]));
    return {Vector3(matrix * Vector4(center, 1)), sizes * extents};
}

}  // namespace engine
