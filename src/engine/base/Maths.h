// Vectors, rotations and shapes: 32-bit floats, left-handed, y up, z forward, degrees.
// Euler angles turn about z, then x, then y, and read back in [0, 360).
#pragma once

#include <array>
#include <limits>
#include <optional>
#include <vector>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix4 = glm::mat4;

inline constexpr float Infinity = std::numeric_limits<float>::infinity();
inline constexpr Vector3 Up{0, 1, 0};
inline constexpr Vector3 Right{1, 0, 0};
inline constexpr Vector3 Forward{0, 0, 1};

// A length up to 1e-5 gives zero.
Vector2 Normalize(Vector2 v);
Vector3 Normalize(Vector3 v);
// Squared distance below 1e-10. Exact comparison is ==.
bool Same(Vector2 a, Vector2 b);
bool Same(Vector3 a, Vector3 b);
bool Same(Quaternion a, Quaternion b);
// Difference below max(1e-6 x the larger, 8 x the smallest positive float).
bool Approximately(float a, float b);

float Clamp01(float t);
float Lerp(float a, float b, float t);  // t is clamped to [0, 1]
Vector2 Lerp(Vector2 a, Vector2 b, float t);
Vector3 Lerp(Vector3 a, Vector3 b, float t);
float LerpUnclamped(float a, float b, float t);
Vector2 LerpUnclamped(Vector2 a, Vector2 b, float t);
Vector3 LerpUnclamped(Vector3 a, Vector3 b, float t);
Quaternion Slerp(Quaternion a, Quaternion b, float t);
// These land exactly on the target.
float MoveTowards(float from, float to, float step);
Vector2 MoveTowards(Vector2 from, Vector2 to, float step);
Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees);

Quaternion FromEuler(Vector3 degrees);
Vector3 ToEuler(Quaternion rotation);
Quaternion AngleAxis(float degrees, Vector3 axis);
Quaternion LookRotation(Vector3 forward, Vector3 up = Up);
Quaternion FromToRotation(Vector3 from, Vector3 to);
float Angle(Quaternion a, Quaternion b);

float Round(float value);  // half to even
int RoundToInt(float value);

struct Ray {
    Vector3 origin{0};
    Vector3 direction{0, 0, 1};  // of length 1
    Vector3 At(float distance) const { return origin + direction * distance; }
};

struct Plane {
    Vector3 normal{0, 1, 0};
    float distance = 0;  // normal . point + distance = 0

    static Plane Through(Vector3 point, Vector3 normal);
    float DistanceTo(Vector3 point) const;
    // How far along the ray the plane lies; none when the ray runs beside it or away from it.
    std::optional<float> Cast(const Ray& ray) const;
};

// Axis-aligned in 2D; the lower left corner and the size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static Rect FromCorners(Vector2 min, Vector2 max);
    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {x + width, y + height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    Vector2 Size() const { return {width, height}; }
    bool Contains(Vector2 point) const;
    bool Overlaps(const Rect& other) const;
    bool operator==(const Rect&) const = default;
};

// Axis-aligned in 3D; centre and half size.
struct Bounds {
    Vector3 center{0};
    Vector3 extents{0};

    static Bounds FromMinMax(Vector3 min, Vector3 max);
    Vector3 Min() const { return center - extents; }
    Vector3 Max() const { return center + extents; }
    Vector3 Size() const { return extents * 2.0f; }
    void Encapsulate(Vector3 point);
    void Encapsulate(const Bounds& other);
    std::array<Vector3, 8> Corners() const;
    // The axis-aligned box around the eight transformed corners.
    Bounds Transformed(const Matrix4& matrix) const;
    bool operator==(const Bounds&) const = default;
};

}  // namespace engine
