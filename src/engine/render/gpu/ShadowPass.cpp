#include "engine/render/gpu/ShadowPass.h"

#include <epoxy/gl.h>

#include "engine/render/Camera.h"
#include "engine/render/DrawLists.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/Renderer.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/render/gpu/Uniforms.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

constexpr int Size = 2048;

struct ShadowMap {
    GpuObject frame{GpuKind::Framebuffer};
    GpuObject texture{GpuKind::Texture};

    ShadowMap() {
        GpuState::BindTexture(ScratchUnit, GL_TEXTURE_2D, texture.Name());
        glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, Size, Size, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                     nullptr);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        GpuState::BindFrame({frame.Name(), Size, Size});
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture.Name(), 0);
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
    }
};

struct Caster {
    const GpuMesh* mesh;
    int part;
    int object;
};

// Everything that casts, with its placement uploaded, and the box around it.
std::vector<Caster> FindCasters(const Camera& camera, Bounds& box) {
    std::vector<Caster> casters;
    const DrawLists& lists = DrawLists::Instance();
    Uniforms::ClearObjects();
    for (const DrawItem& item : lists.Solid()) {
        Renderer& renderer = *lists.Renderers()[static_cast<std::size_t>(item.renderer)];
        const bool isPart = item.layer < renderer.PartCount();  // further layers cover the same ground
        const bool isShown =
            camera.LayerMask() & LayerBit(renderer.GetNode()->Layer()) && renderer.IsOfDrawnDetail(camera);
        const Mesh* mesh = isPart && isShown ? renderer.MeshFor(camera) : nullptr;
        if (!mesh || mesh->Positions().empty()) continue;
        if (casters.empty())
            box = renderer.WorldBounds();
        else
            box.Encapsulate(renderer.WorldBounds());
        casters.push_back({&GpuMesh::Of(*mesh), item.layer, Uniforms::AddObject(renderer.Placement())});
    }
    Uniforms::UploadObjects();
    return casters;
}

}  // namespace

std::optional<ShadowPass::Picture> ShadowPass::Draw(const Camera& camera) {
    const auto lights = Light::Enabled();
    if (!QualitySettings::Values().shadows || lights.empty() || QualitySettings::Values().pixelLightCount < 1)
        return {};
    Bounds box;
    const auto casters = FindCasters(camera, box);
    if (casters.empty()) return {};

    // The light looks at the ball around the box.
    const float radius = std::max(glm::length(box.extents), 1e-3f);
    const Matrix4 toLight =
        glm::translate(glm::mat4_cast(glm::conjugate(lights[0]->GetNode()->Rotation())), -box.center);
    CameraValues values{};
    values.viewProjection = glm::orthoLH_NO(-radius, radius, -radius, radius, -radius, radius) * toLight;

    static ShadowMap map;
    static const Material depth("Internal/Depth");
    if (!map.frame.IsValid()) map = ShadowMap();
    GpuState::BindFrame({map.frame.Name(), Size, Size});
    GpuState::Clear({}, true);
    Uniforms::SetCamera(values);
    MaterialState::Use(depth);
    for (const Caster& caster : casters) {
        Uniforms::UseObject(caster.object);
        caster.mesh->Draw(caster.part);
    }
    GpuState::BindTexture(ShadowUnit, GL_TEXTURE_2D, map.texture.Name());
    const Matrix4 toPicture = glm::translate(Matrix4(1), Vector3(0.5f)) * glm::scale(Matrix4(1), Vector3(0.5f));
    return Picture{toPicture * values.viewProjection, 2 * radius / Size};
}

}  // namespace engine
