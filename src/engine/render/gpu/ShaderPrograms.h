// The compiled forms of a shader, one for each set of keywords in use.
#pragma once

#include <cstdint>
#include <map>

#include "engine/render/gpu/GpuObject.h"

namespace engine {

class Shader;

class ShaderPrograms {
public:
    // Beside the shader's own keywords: the second drawing, where something lies in front; a scene with shadows.
    static constexpr std::uint64_t Covered = std::uint64_t{1} << 63;
    static constexpr std::uint64_t Shadows = std::uint64_t{1} << 62;
    // And the number of lights: software renderers are far quicker with a loop of known length.
    static constexpr int LightsShift = 58;
    // For lit shaders in a picture in motion.
    static constexpr std::uint64_t Draft = std::uint64_t{1} << 56;
    static constexpr std::uint64_t Coarse = std::uint64_t{1} << 57;
    // Tells what the surface is made of at each vertex (WornVertex), and draws nothing.
    static constexpr std::uint64_t Worn = std::uint64_t{1} << 55;

    explicit ShaderPrograms(const Shader& shader);

    // The OpenGL name; that of the magenta shader when this one does not compile. `keywords` has a bit for each keyword
    // that the shader declares.
    unsigned Program(std::uint64_t keywords);
    bool HasWorn() const { return _hasWorn; }

    // Compiles for OpenGL 3.3 or for OpenGL ES 3 and throws std::runtime_error with file, line and reason.
    static GpuObject Compile(const Shader& shader, std::uint64_t keywords, bool embedded);

private:
    const Shader& _shader;
    bool _isLit;  // the number of lights makes a difference
    bool _hasWorn;
    std::map<std::uint64_t, GpuObject> _programs;
    std::map<std::uint64_t, int> _brokenIn;  // the context in which it did not compile
};

}  // namespace engine
