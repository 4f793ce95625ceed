/*
 * Remembers what OpenGL was last told and leaves out calls that would change nothing. Most setters
 * compare with `known`, note the new value and pass it on; an empty entry equals no value, so
 * after `Forget` the next call goes through. The bound frame is kept apart: it is passed on
 * without comparing and survives `Forget`, so that it can be read and restored. Whoever changes
 * these settings past this class must call `Forget`, or later calls may be left out wrongly.
 */
#include "engine/render/gpu/GpuState.h"

#include <array>
#include <optional>

#include <epoxy/gl.h>

namespace engine {

namespace {

// All zeros means that nothing is known, which works because 0 is not the name of a real buffer.
struct UniformRange {
    unsigned buffer = 0;
    int offset = 0;
    int size = 0;
    bool operator==(const UniformRange&) const = default;
};

struct Known {
    std::optional<DrawState> state;
    std::optional<bool> mirrored;
    std::optional<unsigned> program;
    std::optional<unsigned> vertexArray;
    std::array<std::optional<unsigned>, 16> textures;
    std::array<UniformRange, 3> uniforms;
} known;

FrameBinding boundFrame;

GLenum ToGl(BlendFactor factor) {
    switch (factor) {
        case BlendFactor::Zero:
            return GL_ZERO;
        case BlendFactor::SourceAlpha:
            return GL_SRC_ALPHA;
        case BlendFactor::OneMinusSourceAlpha:
            return GL_ONE_MINUS_SRC_ALPHA;
        case BlendFactor::DestinationColor:
            return GL_DST_COLOR;
        case BlendFactor::Share:
            return GL_CONSTANT_ALPHA;
        case BlendFactor::OneMinusShare:
            return GL_ONE_MINUS_CONSTANT_ALPHA;
        default:
            return GL_ONE;
    }
}

void Switch(GLenum capability, bool on) { on ? glEnable(capability) : glDisable(capability); }

// Pictures hold premultiplied colours, so their alpha adds up as light does.
void SetBlend(BlendFactor source, BlendFactor target) {
    // One and Zero simply replace the target, so blending can be off; the factors are then ignored
    // and may stay as they were.
    const bool blends = source != BlendFactor::One || target != BlendFactor::Zero;
    Switch(GL_BLEND, blends);
    if (!blends) return;
    // Other pairs add up the cover: alpha 0.5 over 0.5 gives 0.5 + 0.5 * 0.5 = 0.75. With the
    // share as source, alpha is mixed by the same factors as the colour.
    if (source == BlendFactor::Zero || source == BlendFactor::DestinationColor)  // changes colours, never alpha
        glBlendFuncSeparate(ToGl(source), ToGl(target), GL_ZERO, GL_ONE);
    else if (source == BlendFactor::Share)
        glBlendFunc(ToGl(source), ToGl(target));
    else
        glBlendFuncSeparate(ToGl(source), ToGl(target), GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void SetDepth(DepthTest test, bool writes) {
    // Without the test OpenGL would not write either.
    Switch(GL_DEPTH_TEST, test != DepthTest::Always || writes);
    // `DepthTest` has OpenGL's order but starts at 1: Less is 2 and gives GL_NEVER + 1, which is
    // GL_LESS.
    glDepthFunc(GL_NEVER + static_cast<GLenum>(test) - 1);
    glDepthMask(writes);
}

// The top bit of the stencil is a mark, the lower seven hold the last turn, and the masks keep
// each use from disturbing the other's bits. Mark sets the bit, Unmarked draws only where it is
// missing, and First does that and sets it, so a pixel is drawn once.
void SetStencil(Shader::Stencil use, int turn) {
    constexpr unsigned marked = 0x80, turns = 0x7F;
    Switch(GL_STENCIL_TEST, use != Shader::Stencil::None);
    if (use == Shader::Stencil::Mark) {
        glStencilMask(marked);
        glStencilFunc(GL_ALWAYS, marked, marked);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    } else if (use == Shader::Stencil::Unmarked) {
        glStencilMask(0);
        glStencilFunc(GL_EQUAL, 0, marked);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    } else if (use == Shader::Stencil::First) {
        glStencilMask(marked);
        glStencilFunc(GL_NOTEQUAL, marked, marked);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    } else if (use == Shader::Stencil::Once) {
        // A pixel passes unless it already holds this turn: with turn 5, 0x84 becomes 0x85, and
        // the next fragment there fails. A new turn thus needs no wiping. Fragments that fail the
        // depth test leave the value alone, so they don't use up the pixel.
        glStencilMask(turns);
        glStencilFunc(GL_NOTEQUAL, turn, turns);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    }
}

}  // namespace

void GpuState::Set(const DrawState& state) {
    if (known.state == state) return;
    // With nothing known the old state is only a filler, and `all` makes each group go through.
    const DrawState old = known.state.value_or(state);
    const bool all = !known.state;
    known.state = state;
    if (all || state.sourceBlend != old.sourceBlend || state.targetBlend != old.targetBlend)
        SetBlend(state.sourceBlend, state.targetBlend);
    // Test and writing go together, as writing decides whether the test must be on.
    if (all || state.depthTest != old.depthTest || state.writesDepth != old.writesDepth)
        SetDepth(state.depthTest, state.writesDepth);
    if (all || state.writesColor != old.writesColor) {
        const GLboolean on = state.writesColor;
        glColorMask(on, on, on, on);
    }
    if (all || state.cull != old.cull) {
        Switch(GL_CULL_FACE, state.cull != CullMode::Off);
        glCullFace(state.cull == CullMode::Front ? GL_FRONT : GL_BACK);
    }
    if (all || state.stencil != old.stencil || state.stencilTurn != old.stencilTurn)
        SetStencil(state.stencil, state.stencilTurn);
}

void GpuState::BindFrame(const FrameBinding& frame) {
    boundFrame = frame;
    glBindFramebuffer(GL_FRAMEBUFFER, frame.frame);
    glViewport(0, 0, frame.width, frame.height);
    Limit(frame.limit);
}

// The limit is noted as part of the frame, so a `FrameKeeper` brings it back too.
void GpuState::Limit(const std::optional<PixelArea>& limit) {
    boundFrame.limit = limit;
    Switch(GL_SCISSOR_TEST, limit.has_value());
    if (limit) glScissor(limit->left, limit->bottom, limit->Width(), limit->Height());
}

FrameBinding GpuState::BoundFrame() { return boundFrame; }

void GpuState::Clear(std::optional<Color> color, bool depth) {
    Set({});  // wiping heeds the masks
    // The stencil mask is not part of `DrawState` and may still be narrow from an earlier use. It
    // can stay wide open, since each stencil use sets its own.
    glStencilMask(0xFF);
    // Premultiplied like the pictures: (1, 0.5, 0) with alpha 0.5 is wiped as (0.5, 0.25, 0, 0.5).
    if (color) glClearColor(color->r * color->a, color->g * color->a, color->b * color->a, color->a);
    glClear((color ? GL_COLOR_BUFFER_BIT : 0u) | (depth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0u));
}

// Front faces are clockwise as seen; a mirrored node turns them round.
void GpuState::SetMirrored(bool mirrored) {
    if (known.mirrored == mirrored) return;
    known.mirrored = mirrored;
    glFrontFace(mirrored ? GL_CCW : GL_CW);
}

void GpuState::UseProgram(unsigned program) {
    if (known.program == program) return;
    known.program = program;
    glUseProgram(program);
}

void GpuState::BindVertexArray(unsigned vertexArray) {
    if (known.vertexArray == vertexArray) return;
    known.vertexArray = vertexArray;
    glBindVertexArray(vertexArray);
}

void GpuState::BindTexture(int unit, unsigned kind, unsigned texture) {
    auto& bound = known.textures[static_cast<std::size_t>(unit)];
    // The scratch unit is bound each time, because the calls that change a texture go to the
    // active unit, and that may be another one by now.
    if (bound == texture && unit != ScratchUnit) return;
    bound = texture;
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(kind, texture);
}

void GpuState::BindUniforms(int block, unsigned buffer, int offset, int size) {
    const UniformRange range{buffer, offset, size};
    auto& bound = known.uniforms[static_cast<std::size_t>(block)];
    if (bound == range) return;
    bound = range;
    glBindBufferRange(GL_UNIFORM_BUFFER, static_cast<GLuint>(block), buffer, offset, size);
}

// Clears only the notes; OpenGL's own settings stay as they are.
void GpuState::Forget() { known = {}; }

}  // namespace engine
