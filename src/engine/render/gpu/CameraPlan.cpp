// What a camera would draw, and all that decides how it looks. Whatever the drawing looks at has to be in here.
#include "engine/app/Clock.h"
#include "engine/render/AmbientOcclusion.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawLists.h"
#include "engine/render/Light.h"
#include "engine/render/Mesh.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/gpu/CameraPainter.h"
#include "engine/render/gpu/Environment.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/render/gpu/Motion.h"
#include "engine/render/gpu/RoundedMeshes.h"
#include "engine/render/gpu/ShadowPass.h"
#include "engine/render/gpu/Uniforms.h"
#include "engine/scene/Node.h"
#include "engine/scene/Places.h"

namespace engine {

namespace {

// What the shadows leave of their light on the whole; a draft has none, and should be no brighter for it.
constexpr float UnshadedShare = 0.86f;

// Around each area: it holds an outline, and beyond it what the smoothing and the blur of the occlusion read.
int MarginIn(const TargetBuffers& target) { return 9 + target.Height() / 200; }

// Stays the same until any mesh, material, texture or list of renderers changes: asking takes a number, too, so the
// numbers that were taken here are left out.
std::uint64_t VersionOfAll() {
    static std::uint64_t asked = 0;
    return NextVersion() - ++asked;
}

}  // namespace

// Whatever a nearer surface hides need not be shaded. Surfaces in the very same place keep the order of the scene.
void CameraPainter::Prepare(bool isDraft) {
    DrawLists& lists = DrawLists::Instance();
    lists.Refresh();
    const auto shadows = isDraft ? std::nullopt : ShadowPass::Draw(_camera);
    _values = MakeValues();
    Environment::Instance().Fill(_values);
    if (shadows) {
        _values.worldToShadow = shadows->worldToPicture;
        _values.lightCounts.w = shadows->grain;
        _shadowVersion = shadows->version;
    }
    if (isDraft && QualitySettings::Values().shadows) _values.lightColors[0] *= UnshadedShare;
    FindSeen(isDraft);
    _solid = Sorted(lists.Solid(), [](const Seen& a, const Seen& b) { return a.front < b.front; });
    _seeThrough = Sorted(lists.SeeThrough(), [](const Seen& a, const Seen& b) { return a.distance > b.distance; });
    if (isDraft) GroupForDraft();
    MakePlan(isDraft);
}

CameraValues CameraPainter::MakeValues() const {
    const Node& node = *_camera.GetNode();
    const Vector2 size = _camera.PixelSize();
    CameraValues values{};
    values.viewProjection = _camera.Projection() * _camera.WorldToCamera();
    values.cameraPosition = Vector4(node.Position(), _camera.IsOrthographic() ? 0 : 1);
    values.cameraForward = Vector4(node.ForwardAxis(), 0);
    values.screenSize = Vector4(size, 1.0f / size);
    return values;
}

PixelArea CameraPainter::AreaOf(const Bounds& bounds, const Matrix4& localToWorld) const {
    const Matrix4 toClip = _values.viewProjection * localToWorld;
    const Vector2 size(_target->Width(), _target->Height());
    Vector2 low(Infinity), high(-Infinity);
    for (const Vector3 corner : bounds.Corners()) {
        const Vector4 clip = toClip * Vector4(corner, 1);
        if (!(clip.w > 1e-4f)) return _target->Area();  // it reaches behind the camera
        const Vector2 pixel = (Vector2(clip) / clip.w + 1.0f) * size / 2.0f;
        low = glm::min(low, pixel);
        high = glm::max(high, pixel);
    }
    const auto margin = static_cast<float>(MarginIn(*_target));
    const glm::ivec2 from(glm::clamp(low - margin, Vector2(0), size)), to(glm::clamp(high + margin, Vector2(0), size));
    return {from.x, from.y, to.x, to.y};
}

void CameraPainter::ReadAhead(const Renderer& renderer) {
    for (const auto& material : renderer.SharedMaterials())
        if (material) MaterialState::ReadAhead(*material);
}

void CameraPainter::FindSeen(bool isDraft) {
    const auto& renderers = DrawLists::Instance().Renderers();
    const auto frustum = _camera.Frustum();
    const Vector3 position(_values.cameraPosition), forward(_values.cameraForward);
    _seen.assign(renderers.size(), {});
    if (_lastDraft) FollowLists();
    Uniforms::ClearObjects();
    for (std::size_t i = 0; i < renderers.size(); ++i) {
        Renderer& renderer = *renderers[i];
        if (renderer.SharedMaterials().empty() || !(_camera.LayerMask() & LayerBit(renderer.GetNode()->Layer())))
            continue;
        const Bounds bounds = renderer.WorldBounds();
        if (!Camera::IsInside(bounds, frustum) || !renderer.IsOfDrawnDetail(_camera)) continue;
        const Mesh* mesh = renderer.MeshFor(_camera);
        if (!mesh) continue;
        const Vector3 away = bounds.center - position;
        const float depth = glm::dot(away, forward);
        const Matrix4 placement = renderer.Placement();
        _seen[i] = {&GpuMesh::Of(*mesh),
                    Uniforms::AddObject(placement),
                    placement,
                    _camera.IsOrthographic() ? depth : glm::length(away),
                    depth - glm::dot(glm::abs(forward), bounds.extents),
                    AreaOf(mesh->LocalBounds(), placement),
                    mesh,
                    mesh,
                    nullptr,
                    _lastDraft ? _lastDraft->inLists[i] : nullptr};
        if (_lastDraft)
            LookAt(*_lastDraft->inLists[i], renderer, *mesh);
        else
            ReadAhead(renderer);
        if (isDraft) _seen[i].draft = DraftLookOf(_seen[i]);
        ++Graphics::Statistics().renderers;
    }
    if (!isDraft) RoundWhatIsNear();
}

// Outlines may leave their curves by less than an eye notices. Where somebody watches, no frame waits for all of them.
void CameraPainter::RoundWhatIsNear() {
    constexpr float Pixels = 0.5f;
    constexpr double Seconds = 0.008;
    const float lodBias = std::max(QualitySettings::Values().lodBias, 0.1f);
    std::vector<Seen*> all;
    std::vector<RoundedMeshes::Wish> wishes;
    for (Seen& seen : _seen) {
        const float scale = glm::length(Vector3(seen.placement[0]));
        if (!seen.mesh || !seen.mesh->HasSides() || !(scale > 0)) continue;
        const float near = std::max(seen.front, _camera.Near());
        all.push_back(&seen);
        wishes.push_back({seen.source, Pixels / lodBias * PixelAt(near) / scale});
    }
    const double end = _isScreen && Motion::AllowsDrafts() ? Clock::Stopwatch() + Seconds : Infinity;
    const auto rounded = RoundedMeshes::For(wishes, end, _isRounded);
    for (std::size_t i = 0; i < all.size(); ++i) {
        if (!rounded[i]) continue;
        all[i]->rounded = rounded[i];
        all[i]->shape = rounded[i].get();
        all[i]->mesh = &GpuMesh::Of(*rounded[i]);
    }
}

// What is in the picture, by queue and then as `before` says; what is equal keeps its order.
template <class Before>
std::vector<CameraPainter::Drawn> CameraPainter::Sorted(const std::vector<DrawItem>& items, Before before) const {
    std::vector<Drawn> shown;
    for (const DrawItem& item : items)
        if (const Seen& seen = _seen[static_cast<std::size_t>(item.renderer)]; seen.mesh && seen.mesh->PartCount() > 0)
            shown.push_back({&item, &seen});
    std::stable_sort(shown.begin(), shown.end(), [&](const Drawn& a, const Drawn& b) {
        return a.item->queue != b.item->queue ? a.item->queue < b.item->queue : before(*a.seen, *b.seen);
    });
    return shown;
}

Recipe CameraPainter::Settings() const {
    const QualityValues& quality = QualitySettings::Values();
    Recipe recipe;
    recipe.Add(Environment::Instance().Version(), Material::GlobalVersion(), GpuContext::IsSoftware());
    recipe.Add(quality.antiAliasing, quality.textureLimit, _camera.Near(), _camera.Far());
    const AmbientOcclusion* occlusion = _camera.Get<AmbientOcclusion>();
    if (occlusion && occlusion->IsActiveAndEnabled()) {
        recipe.Add(occlusion->Frequency());
        for (int i = 0; i <= static_cast<int>(OcclusionValue::DistanceBias); ++i)
            recipe.Add(occlusion->Value(static_cast<OcclusionValue>(i)));
    }
    return recipe;
}

Recipe CameraPainter::Backdrop() const {
    const auto& picture = _camera.BackgroundPicture();
    Recipe recipe;
    recipe.Add(_camera.Clear(), picture ? picture->Version() : 0, QualitySettings::Values().textureLimit);
    recipe.AddValue(_camera.BackgroundColor());
    return recipe;
}

// The same as the plan, but without a look at each renderer: it changes whenever the plan does, and more often.
Recipe CameraPainter::Glance() const {
    const QualityValues& quality = QualitySettings::Values();
    CameraValues values = MakeValues();
    Environment::Instance().Fill(values);
    Recipe recipe = Settings();
    recipe.AddValue(values);
    recipe.AddRecipe(Backdrop());
    recipe.Add(quality.shadows, quality.lodBias, quality.maximumLodLevel, _camera.LayerMask());
    if (const auto lights = Light::Enabled(); !lights.empty()) recipe.AddValue(lights[0]->GetNode()->Rotation());
    for (Renderer* renderer : DrawLists::Instance().Restless()) {
        const Mesh* mesh = _camera.Draws(*renderer) ? renderer->MeshFor(_camera) : nullptr;
        recipe.Add(mesh ? mesh->Version() : 0);
        recipe.AddValue(renderer->Placement());
    }
    for (const Patch& overlay : _overlays) recipe.AddRecipe(overlay.recipe);
    recipe.Add(Places::Version(), VersionOfAll());
    return recipe;
}

void CameraPainter::MakePlan(bool isDraft) {
    const auto add = [](Recipe& recipe, const Drawn& drawn) {
        recipe.Add(drawn.seen->mesh->Version(), drawn.item->layer);
        MaterialState::AddLook(recipe, *drawn.item->material);
        recipe.AddValue(drawn.seen->placement);
    };
    _plan = {.backdrop = Backdrop(),
             .solid = Settings(),
             .solidArea = {},
             .patches = {},
             .isDraft = isDraft,
             .draftShare = _draftShare,
             .isSmoothed = !isDraft && QualitySettings::Values().antiAliasing > 1,
             .isWatched = _isScreen && Motion::AllowsDrafts()};
    _plan.solid.AddValue(_values);
    _plan.solid.Add(_shadowVersion, isDraft, _solid.size());
    if (isDraft) {
        AddSeenOfDraft();
        return AddOverlays();
    }
    for (const Drawn& drawn : _solid) {
        add(_plan.solid, drawn);
        _plan.solidArea.Add(drawn.seen->area);
    }
    for (const Drawn& drawn : _seeThrough) {
        _plan.patches.push_back({{}, drawn.seen->area});
        add(_plan.patches.back().recipe, drawn);
    }
    AddOverlays();
}

// Nothing of a draft is used again. It only has to be known from the one before, until the whole picture comes.
void CameraPainter::AddSeenOfDraft() {
    _plan.solid.Add(Places::Version(), _lastDraft->lists);
    for (const Seen& seen : _seen)
        if (seen.mesh) _plan.solid.Add(seen.known->versions);
    for (const Drawn& drawn : _solid) _plan.solidArea.Add(drawn.seen->area);
    Patch seeThrough;
    for (const Drawn& drawn : _seeThrough) seeThrough.area.Add(drawn.seen->area);
    _plan.patches.push_back(std::move(seeThrough));
}

void CameraPainter::AddOverlays() {
    std::ranges::move(_overlays, std::back_inserter(_plan.patches));
    _overlays.clear();
}

}  // namespace engine
