// The uniform block that every shader in a scene reads, as `assets/shaders/scene.glsl` declares it.
#pragma once

#include <array>

#include "engine/base/Maths.h"

namespace engine {

inline constexpr int MostLights = 8;

struct CameraValues {
    Matrix4 viewProjection;
    Vector4 cameraPosition;  // w: 1 for a perspective
    Vector4 cameraForward;
    Vector4 screenSize;
    std::array<Vector4, 9> ambient;
    Vector4 lightCounts;  // lights, smoothest reflection level, strength of reflections, grain of shadows
    std::array<Vector4, MostLights> lightDirections;
    std::array<Vector4, MostLights> lightColors;
    Matrix4 worldToShadow;
};
static_assert(sizeof(CameraValues) == 64 + 3 * 16 + 9 * 16 + 16 + 2 * MostLights * 16 + 64);

struct ObjectValues {
    Matrix4 localToWorld;
    std::array<Vector4, 3> normalToWorld;  // the first one's w is -1 for a mirrored object
};

}  // namespace engine
