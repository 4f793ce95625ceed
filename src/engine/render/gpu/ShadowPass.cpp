/*
 * Draws the depths of what casts, as the first enabled light sees it, into a square map, and hands
 * back the matrix that finds a place in it. The casters and their common box are collected first,
 * since the box decides the light's view and the size of the map. A recipe of view and casters is
 * then compared with that of the map, and only a difference causes drawing.
 */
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
#include "engine/render/gpu/Recipe.h"
#include "engine/render/gpu/Uniforms.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

constexpr int FineSize = 2048;  // as in the shader
constexpr int CoarseSize = 1024;

struct ShadowMap {
    GpuObject frame{GpuKind::Framebuffer};
    GpuObject texture{GpuKind::Texture};
    std::optional<Recipe> recipe;  // of what is in it
    std::uint64_t version = 0;

    explicit ShadowMap(int size) {
        GpuState::BindTexture(ScratchUnit, GL_TEXTURE_2D, texture.Name());
        glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, size, size, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                     nullptr);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
        // Sampling returns the result of a comparison with a given depth in place of the depth
        // itself.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        GpuState::BindFrame({frame.Name(), size, size});
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture.Name(), 0);
        // There is no colour texture, and without this desktop OpenGL may take the frame for
        // incomplete.
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
    }
};

ShadowMap& MapOf(int size) {
    static std::map<int, ShadowMap> maps;
    ShadowMap& map = maps.try_emplace(size, size).first->second;
    // A frame that is no longer valid takes the whole map with it, and the recipe too, so that it
    // is drawn anew.
    if (!map.frame.IsValid()) map = ShadowMap(size);
    return map;
}

// Without a graphics card the coarse map is taken while even its texels are smaller than the pixels of the picture,
// anywhere in the box. The edges of shadows are as soft with either.
int SizeFor(const Camera& camera, const Bounds& box, float width) {
    const Vector3 forward = camera.GetNode()->ForwardAxis();
    const float nearest =
        glm::dot(box.center - camera.GetNode()->Position(), forward) - glm::dot(glm::abs(forward), box.extents);
    // With a box 10 ahead that reaches 2 towards the camera, `nearest` is 8. If the half height
    // there is 5 at 500 pixels, a pixel covers 0.02; a box 20 wide has coarse texels of 0.0195, so
    // 1024 is enough.
    const float pixel = 2 * camera.HalfHeight(nearest) / camera.PixelSize().y;
    return GpuContext::IsSoftware() && width / CoarseSize < pixel ? CoarseSize : FineSize;
}

struct Caster {
    const Mesh* mesh;
    int part;
    int level;
    Matrix4 placement;
    CullMode cull;  // a side that is never seen need not cast
};

// Everything that casts, and the box around it.
std::vector<Caster> FindCasters(const Camera& camera, Bounds& box) {
    std::vector<Caster> casters;
    const DrawLists& lists = DrawLists::Instance();
    for (const DrawItem& item : lists.Solid()) {
        Renderer& renderer = *lists.Renderers()[static_cast<std::size_t>(item.renderer)];
        const bool isPart = item.layer < renderer.PartCount();  // further layers cover the same ground
        const bool isShown =
            camera.LayerMask() & LayerBit(renderer.GetNode()->Layer()) && renderer.IsOfDrawnDetail(camera);
        const Mesh* mesh = isPart && isShown ? renderer.MeshFor(camera) : nullptr;
        if (!mesh || mesh->Positions().empty()) continue;
        // The first replaces the caller's box, so nothing that was in it before counts.
        if (casters.empty())
            box = renderer.WorldBounds();
        else
            box.Encapsulate(renderer.WorldBounds());
        casters.push_back({mesh, item.layer, 0, renderer.Placement(), MaterialState::StateOf(*item.material).cull});
    }
    // The order does not show in the depths, and each change of the side that casts takes time.
    std::ranges::stable_sort(casters, {}, [](const Caster& caster) {
        // A negative determinant means a mirrored placement, which turns the winding of triangles
        // round.
        return std::pair(caster.cull, glm::determinant(glm::mat3(caster.placement)) < 0);
    });
    return casters;
}

// Whatever alters the depths has to be in here, or an old map stays. The size is left out because
// each size has its own map.
Recipe RecipeOf(const std::vector<Caster>& casters, const Matrix4& view) {
    Recipe recipe;
    recipe.AddValue(view);
    for (const Caster& caster : casters) {
        recipe.Add(caster.mesh->ShapeNumber(), caster.part, caster.level, caster.cull);
        recipe.AddValue(caster.placement);
    }
    return recipe;
}

void Draw(const std::vector<Caster>& casters, const Matrix4& view) {
    static const Material depth("Internal/Depth");
    CameraValues values{};
    values.viewProjection = view;
    Uniforms::ClearObjects();
    std::vector<int> objects;
    for (const Caster& caster : casters) objects.push_back(Uniforms::AddObject(caster.placement));
    Uniforms::UploadObjects();
    GpuState::Clear({}, true);
    Uniforms::SetCamera(values);
    MaterialState::Use(depth);
    for (std::size_t i = 0; i < casters.size(); ++i) {
        Uniforms::UseObject(objects[i]);
        GpuState::Set({.cull = casters[i].cull});
        GpuMesh::Of(*casters[i].mesh).Draw(casters[i].part, casters[i].level);
    }
}

}  // namespace

std::optional<ShadowPass::Picture> ShadowPass::Draw(const Camera& camera) {
    const auto lights = Light::Enabled();
    if (!QualitySettings::Values().shadows || lights.empty() || QualitySettings::Values().pixelLightCount < 1)
        return {};
    Bounds box;
    auto casters = FindCasters(camera, box);
    if (casters.empty()) return {};

    // The light looks at the ball around the box.
    const float radius = std::max(glm::length(box.extents), 1e-3f);
    const Matrix4 toLight =
        glm::translate(glm::mat4_cast(glm::conjugate(lights[0]->GetNode()->Rotation())), -box.center);
    const Matrix4 view = glm::orthoLH_NO(-radius, radius, -radius, radius, -radius, radius) * toLight;

    const int size = SizeFor(camera, box, 2 * radius);
    const float texel = 2 * radius / static_cast<float>(size);
    // The levels enter the recipe, so they are chosen before it is built.
    if (GpuContext::IsSoftware())
        for (Caster& caster : casters) caster.level = GpuMesh::Of(*caster.mesh).LevelWithin(texel, caster.placement);
    ShadowMap& map = MapOf(size);
    // A map without a recipe differs from every recipe, so it is drawn the first time. Making or
    // drawing a map leaves its frame bound, so the caller has to bind its own again.
    if (Recipe recipe = RecipeOf(casters, view); map.recipe != recipe) {
        GpuState::BindFrame({map.frame.Name(), size, size});
        engine::Draw(casters, view);
        map.recipe = std::move(recipe);
        map.version = NextVersion();
    }
    GpuState::BindTexture(ShadowUnit, GL_TEXTURE_2D, map.texture.Name());
    // Turns the range from -1 to 1 into 0 to 1: -1 is halved to -0.5, then moved to 0.
    const Matrix4 toPicture = glm::translate(Matrix4(1), Vector3(0.5f)) * glm::scale(Matrix4(1), Vector3(0.5f));
    return Picture{toPicture * view, texel, map.version};
}

}  // namespace engine
