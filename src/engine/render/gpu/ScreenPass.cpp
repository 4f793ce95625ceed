/*
 * Puts a shader's program in use and covers the bound framebuffer with one triangle. Values are
 * stored in the program itself, so they stay for later runs until they are set again.
 */
#include "engine/render/gpu/ScreenPass.h"

#include <epoxy/gl.h>

#include "engine/render/Shader.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/ShaderPrograms.h"

namespace engine {

ScreenPass::ScreenPass(std::string_view shader, std::uint64_t keywords)
    : _shader(Shader::Find(shader)), _keywords(keywords) {}

unsigned ScreenPass::Program() const {
    const unsigned program = _shader->Programs().Program(_keywords);
    GpuState::UseProgram(program);
    return program;
}

void ScreenPass::SetTexture(std::string_view name, unsigned texture) const {
    if (const Shader::Property* property = _shader->Declared(name))
        GpuState::BindTexture(property->slot, GL_TEXTURE_2D, texture);
}

// `Program` comes first, because OpenGL sets uniforms on the program in use.
void ScreenPass::Set(const char* name, Vector4 value) const {
    glUniform4fv(glGetUniformLocation(Program(), name), 1, &value.x);
}

void ScreenPass::Run() const {
    Program();
    DrawEverywhere();
}

void ScreenPass::DrawEverywhere() {
    static GpuObject nothing;  // the shader makes the corners itself
    // OpenGL's core profile draws only with a vertex array bound, even one without attributes.
    if (!nothing.IsValid()) nothing = GpuObject(GpuKind::VertexArray);
    GpuState::SetMirrored(false);
    GpuState::BindVertexArray(nothing.Name());
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace engine
