/*
 * Darkens a picture's solid surfaces with ambient occlusion. The target's depths are copied into a
 * texture, occlusion is worked out from them at half the width and height, blurred along rows and
 * then columns, and finally blended over the picture. The layers in between are kept from call to
 * call and made anew when the size changes. The frame that is bound on entry is taken to be the
 * picture, and it is bound again at the end.
 */
#include "engine/render/gpu/OcclusionPass.h"

#include <epoxy/gl.h>

#include "engine/render/AmbientOcclusion.h"
#include "engine/render/Camera.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/ScreenPass.h"
#include "engine/render/gpu/TargetBuffers.h"

namespace engine {

namespace {

constexpr int SampleCount = 8;  // as in the shader

// A texture with a framebuffer around it.
class Layer {
public:
    // Depths are read as they are, the rest smoothly.
    Layer(int width, int height, bool isDepth)
        : _frame(GpuKind::Framebuffer), _texture(GpuKind::Texture), _width(width), _height(height) {
        GpuState::BindTexture(ScratchUnit, GL_TEXTURE_2D, _texture.Name());
        // Only reserves memory. The depth format has to equal that of the target, since OpenGL
        // refuses to blit depths between different formats.
        glTexImage2D(GL_TEXTURE_2D, 0, isDepth ? GL_DEPTH24_STENCIL8 : GL_RGBA8, width, height, 0,
                     isDepth ? GL_DEPTH_STENCIL : GL_RGBA, isDepth ? GL_UNSIGNED_INT_24_8 : GL_UNSIGNED_BYTE, nullptr);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, isDepth ? GL_NEAREST : GL_LINEAR);
        // Samples beyond the border read the outermost pixel instead of wrapping to the opposite
        // side.
        for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
        // The attachment goes to whichever framebuffer is bound, so this one has to be bound
        // first.
        Bind();
        glFramebufferTexture2D(GL_FRAMEBUFFER, isDepth ? GL_DEPTH_STENCIL_ATTACHMENT : GL_COLOR_ATTACHMENT0,
                               GL_TEXTURE_2D, _texture.Name(), 0);
    }

    void Bind(const std::optional<PixelArea>& limit = {}) const {
        GpuState::BindFrame({_frame.Name(), _width, _height, limit});
    }
    // Also false when the framebuffer is no longer valid, which makes LayersFor build new layers.
    bool Fits(int width, int height) const { return _frame.IsValid() && _width == width && _height == height; }
    unsigned Texture() const { return _texture.Name(); }

private:
    GpuObject _frame;
    GpuObject _texture;
    int _width;
    int _height;
};

struct Layers {
    Layer depth;
    Layer occlusion;  // half as wide and high
    Layer blurred;

    // Odd sizes are rounded up, so the last row and column are covered, too: 1081 gives 541.
    Layers(int width, int height)
        : depth(width, height, true),
          occlusion((width + 1) / 2, (height + 1) / 2, false),
          blurred((width + 1) / 2, (height + 1) / 2, false) {}
};

// One set serves all targets, so the reference holds only until the next call with another size.
// Asking the depth layer is enough, because the other sizes follow from its own.
Layers& LayersFor(int width, int height) {
    static std::unique_ptr<Layers> layers;
    if (!layers || !layers->depth.Fits(width, height)) layers = std::make_unique<Layers>(width, height);
    return *layers;
}

// From the camera's lens: how a stored depth becomes a place in space.
void SetLens(const ScreenPass& pass, const Camera& camera) {
    const float near = camera.Near(), far = camera.Far(), depth = far - near;
    const bool flat = camera.IsOrthographic();
    const float height = camera.HalfHeight(1);
    pass.Set("_Lens", {height * camera.Aspect(), height, flat ? 0 : 1, 0});
    pass.Set("_LensShift", {flat ? Vector2(0) : camera.GetLens().shift, 0, 0});
    // In perspective, x / (y - stored) gives the distance. Near 1 and far 5 make both numbers
    // 1.25: a stored 0 gives 1.25 / 1.25 = 1, a stored 1 gives 1.25 / 0.25 = 5. An orthographic
    // depth is linear, near + stored * depth.
    pass.Set("_Range", flat ? Vector4(near, depth, 0, 0) : Vector4(far * near / depth, far / depth, 0, 0));
}

void SetOcclusion(const ScreenPass& pass, const Camera& camera, const AmbientOcclusion& settings) {
    const auto value = [&](OcclusionValue which) { return settings.Value(which); };
    const float focalLength = camera.FocalLength();
    // The lower bound of 1 keeps the last reciprocal finite when the distance is set to 0.
    pass.Set("_Radius",
             {value(OcclusionValue::Radius), 0.5f / camera.HalfHeight(1), value(OcclusionValue::SecondFrequencyStep),
              1 / std::max(value(OcclusionValue::DownSampleDistance) * focalLength, 1.0f)});
    pass.Set("_Shape", {value(OcclusionValue::Intensity), value(OcclusionValue::ExponentialBias),
                        value(OcclusionValue::AngleBias), value(OcclusionValue::DistanceBias)});
    pass.Set("_Reach", {1 / (value(OcclusionValue::MaxDistance) * focalLength), 0, 0, 0});
    // Lays the samples out in a spiral, each about 2.4 radians further round than the one before.
    // The places run from 0.0625 to 0.9375; an exponent of 2 pulls these to about 0.004 and 0.88,
    // thus closer to the centre.
    for (int i = 0; i < SampleCount; ++i) {
        const float place = (static_cast<float>(i) + 0.5f) / SampleCount;
        const float share = std::pow(place, value(OcclusionValue::SampleDistribution));
        const float angle = 2.3999632f * static_cast<float>(i);
        const std::string name = "_Offsets[" + std::to_string(i) + "]";
        pass.Set(name.c_str(), {std::cos(angle) * share, std::sin(angle) * share, 0, 0});
    }
}

}  // namespace

void OcclusionPass::Draw(const Camera& camera, const AmbientOcclusion& settings, const TargetBuffers& target,
                         const PixelArea& area) {
    static const ScreenPass once("Internal/Occlusion"), twice("Internal/Occlusion", 1);
    static const ScreenPass blur("Internal/Occlusion Blur"), apply("Internal/Occlusion Apply");
    const ScreenPass& occlude = settings.Frequency() == OcclusionFrequency::Double ? twice : once;
    const int width = target.Width(), height = target.Height();
    // Has to be read before the layers bind frames of their own.
    const FrameBinding picture = GpuState::BoundFrame();
    const Layers& layers = LayersFor(width, height);
    // The blur reads a little beyond what it is needed for.
    const PixelArea halved{area.left / 2 - 2, area.bottom / 2 - 2, area.right / 2 + 3, area.top / 2 + 3};

    // Bound without a limit, so that the depths of the whole target are copied.
    layers.depth.Bind();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.FrameName());
    // With the stencil it is a plain copy of memory; the depths alone would be drawn pixel by pixel.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT,
                      GL_NEAREST);

    DrawState state{.depthTest = DepthTest::Always, .writesDepth = false, .cull = CullMode::Off};
    GpuState::Set(state);
    // An area from 100 to 200 becomes 48 to 103 here, a margin on either side of the halved 50 to
    // 100.
    layers.occlusion.Bind(halved);
    occlude.SetTexture("_Depth", layers.depth.Texture());
    SetLens(occlude, camera);
    SetOcclusion(occlude, camera, settings);
    occlude.Run();

    SetLens(blur, camera);
    blur.Set("_Radius", Vector4(settings.Value(OcclusionValue::Radius)));
    // A layer cannot be read while it is drawn to, so rows go into the second layer and columns
    // come back into the first. The result therefore ends up in the occlusion layer, which is the
    // one applied below.
    for (const bool isRow : {true, false}) {
        const Layer& from = isRow ? layers.occlusion : layers.blurred;
        (isRow ? layers.blurred : layers.occlusion).Bind(halved);
        blur.SetTexture("_Occlusion", from.Texture());
        blur.Set("_Direction", {isRow, !isRow, 0, 0});
        blur.Run();
    }

    // At the greatest depth, and only where something is nearer.
    GpuState::BindFrame(picture);
    // Back to the exact area; the margin was for the blur alone.
    GpuState::Limit(area);
    // Multiplies the occlusion with the colour that is already there.
    state.sourceBlend = BlendFactor::DestinationColor;
    state.depthTest = DepthTest::Greater;
    GpuState::Set(state);
    apply.SetTexture("_Occlusion", layers.occlusion.Texture());
    apply.Run();
    // The caller's own limit comes back, with its frame still bound.
    GpuState::Limit(picture.limit);
}

}  // namespace engine
