// Runs a shader over every pixel of the framebuffer that is bound: copies, blurs, ambient occlusion.
#pragma once

#include <memory>
#include <string>

#include "engine/base/Maths.h"

namespace engine {

class Shader;

class ScreenPass {
public:
    // `keywords` has a bit for each that the shader declares.
    explicit ScreenPass(std::string_view shader, std::uint64_t keywords = 0);

    // For the pass that runs next. Textures are those that the shader declares.
    void SetTexture(std::string_view name, unsigned texture) const;
    void Set(const char* name, Vector4 value) const;
    void Run() const;
    // The same with whatever program is in use; its vertex function is that of `pass.glsl`.
    static void DrawEverywhere();

private:
    unsigned Program() const;

    std::shared_ptr<Shader> _shader;
    std::uint64_t _keywords;
};

}  // namespace engine
