// What OpenGL is set to. Passes on only what changes, so that drawing may ask for everything it needs each time.
#pragma once

#include <optional>

#include "engine/base/Color.h"
#include "engine/render/Shader.h"
#include "engine/render/gpu/PixelArea.h"

namespace engine {

enum class DepthTest { Never = 1, Less, Equal, LessOrEqual, Greater, NotEqual, GreaterOrEqual, Always };
enum class CullMode { Off, Front, Back };
// Blend factors by the numbers that materials use. The share is that of glBlendColor.
enum class BlendFactor {
    Zero = 0,
    One = 1,
    SourceAlpha = 5,
    OneMinusSourceAlpha = 10,
    DestinationColor = 2,
    Share = 11,
    OneMinusShare = 12
};
struct DrawState {
    BlendFactor sourceBlend = BlendFactor::One;
    BlendFactor targetBlend = BlendFactor::Zero;
    DepthTest depthTest = DepthTest::LessOrEqual;
    bool writesDepth = true;
    bool writesColor = true;
    CullMode cull = CullMode::Back;
    Shader::Stencil stencil = Shader::Stencil::None;
    int stencilTurn = 0;  // 1 to 127, another one for each thing that is drawn once
    bool operator==(const DrawState&) const = default;
};

// Where drawing lands.
struct FrameBinding {
    unsigned frame = 0;
    int width = 0;
    int height = 0;
    std::optional<PixelArea> limit = {};  // nothing changes outside, not by wiping or copying either
};

class GpuState {
public:
    static void BindFrame(const FrameBinding& frame);
    static FrameBinding BoundFrame();
    static void Limit(const std::optional<PixelArea>& limit);  // in the frame that is bound
    static void Set(const DrawState& state);
    static void SetMirrored(bool mirrored);
    // Wipes the framebuffer that is bound. Without a colour only depth and stencil.
    static void Clear(std::optional<Color> color, bool depth);
    static void UseProgram(unsigned program);
    static void BindVertexArray(unsigned vertexArray);
    // `kind` is the texture target. To change a texture, bind it to the scratch unit.
    static void BindTexture(int unit, unsigned kind, unsigned texture);
    static void BindUniforms(int block, unsigned buffer, int offset, int size);

    // Nothing is known any more: for whoever has called OpenGL directly, and after objects were freed.
    static void Forget();
};

// Lets something else be drawn to in between.
class FrameKeeper {
public:
    FrameKeeper() : _before(GpuState::BoundFrame()) {}
    ~FrameKeeper() { GpuState::BindFrame(_before); }
    FrameKeeper(const FrameKeeper&) = delete;
    FrameKeeper& operator=(const FrameKeeper&) = delete;

private:
    FrameBinding _before;
};

// Uniform blocks and the texture units behind those of the materials.
enum UniformBlock { CameraBlock = 0, ObjectBlock = 1, MaterialBlock = 2 };
enum TextureUnit { ScratchUnit = 13, ShadowUnit = 14, ReflectionUnit = 15 };

}  // namespace engine
