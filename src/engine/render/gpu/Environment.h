// The light from all around, made ready for shaders: a few numbers that tell how much of it reaches a surface, by the
// direction in which that looks, and a cube of blurred pictures for reflections.
#pragma once

#include <array>

#include "engine/render/gpu/CameraValues.h"
#include "engine/render/gpu/GpuObject.h"

namespace engine {

class CubeMap;
struct LightingValues;

class Environment {
public:
    static Environment& Instance();

    // The present scene values count from the next drawing on.
    void MarkChanged() { _isCurrent = false; }
    std::uint64_t Version() const { return _version; }  // of the reflections
    // Ambient light, lights, reflections. Binds the reflections.
    void Fill(CameraValues& values);

private:
    using Harmonics = std::array<Vector3, 9>;

    void Refresh();
    void UploadReflections(const CubeMap& surroundings);
    static void AddAmbient(Harmonics& ambient, Vector3 direction, Vector3 light);

    bool _isCurrent = false;
    std::uint64_t _version = 0;
    Harmonics _ambient{};
    GpuObject _reflections;
    float _reflectionIntensity = 1;
};

}  // namespace engine
