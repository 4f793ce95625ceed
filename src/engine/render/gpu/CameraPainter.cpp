#include "engine/render/gpu/CameraPainter.h"

#include <epoxy/gl.h>

#include "engine/render/AmbientOcclusion.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawLists.h"
#include "engine/render/Material.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/gpu/Environment.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/render/gpu/OcclusionPass.h"
#include "engine/render/gpu/ScreenPass.h"
#include "engine/render/gpu/ScreenPicture.h"
#include "engine/render/gpu/ShadowPass.h"
#include "engine/render/gpu/TargetBuffers.h"
#include "engine/render/gpu/Uniforms.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {
CameraPainter* current = nullptr;
}

CameraPainter* CameraPainter::Current() { return current; }

CameraPainter::CameraPainter(const Camera& camera, RenderTarget* target, bool mayStand)
    : _camera(camera), _isScreen(!target) {
    if (!Graphics::IsAvailable()) return;
    _target = &(target ? *target : ScreenPicture::World()).Buffers();
    _isOld = _isScreen && ScreenPicture::TakeOld();
    Prepare();
    // A camera that does not wipe the target draws over what is there.
    const bool isWhole = _isOld || _camera.Clear() == CameraClear::ColorAndDepth;
    _isComparingOverlays = mayStand && isWhole && _target->IsMadeFromMoreThan(_recipe);
    if (!_isComparingOverlays && (!mayStand || !isWhole || !_target->IsMadeFrom(_recipe))) Draw();
    _outer = std::exchange(current, this);
}

CameraPainter::~CameraPainter() {
    if (!_target) return;
    if (!_isScreen) _target->Finish();  // whoever samples the picture from now on finds it complete
    _recipe.AddRecipe(_overlays);
    if (_isDrawn) _target->SetRecipe(std::move(_recipe));
    GpuContext::CollectErrors("while a camera was drawing");
    current = _outer;
    if (_outer && _outer->_isDrawn) _outer->MakeCurrent();
}

bool CameraPainter::BeginOverlay(const Recipe& overlay) {
    _overlays.AddRecipe(overlay);
    if (_isComparingOverlays) return false;
    if (_isDrawn) return true;
    Prepare();
    Draw();
    return true;
}

bool CameraPainter::NeedsOverlaysAgain() {
    if (!std::exchange(_isComparingOverlays, false)) return false;
    Recipe whole = _recipe;
    whole.AddRecipe(std::exchange(_overlays, {}));
    if (_target->IsMadeFrom(whole)) return false;
    Prepare();
    Draw();
    return true;
}

void CameraPainter::MakeCurrent() const {
    GpuState::BindFrame(_frame);
    Uniforms::SetCamera(_values);
    MaterialState::SetLights(static_cast<int>(_values.lightCounts.x), _values.lightCounts.w > 0);
}

// Whatever a nearer surface hides need not be shaded. Surfaces in the very same place keep the order of the scene.
void CameraPainter::Prepare() {
    DrawLists& lists = DrawLists::Instance();
    lists.Refresh();
    const auto shadows = ShadowPass::Draw(_camera);
    _values = MakeValues();
    Environment::Instance().Fill(_values);
    if (shadows) {
        _values.worldToShadow = shadows->worldToPicture;
        _values.lightCounts.w = shadows->grain;
        _shadowVersion = shadows->version;
    }
    FindSeen();
    _solid = Sorted(lists.Solid(), [](const Seen& a, const Seen& b) { return a.front < b.front; });
    _seeThrough = Sorted(lists.SeeThrough(), [](const Seen& a, const Seen& b) { return a.distance > b.distance; });
    _recipe = MakeRecipe();
}

void CameraPainter::Draw() {
    _isDrawn = true;
    ++Graphics::Statistics().cameras;
    const int samples = TargetBuffers::SamplesFor(QualitySettings::Values().antiAliasing);
    _target->Begin(samples, _camera.Clear() != CameraClear::ColorAndDepth && !_isOld);
    _frame = GpuState::BoundFrame();
    Clear();
    DrawBackground();
    MakeCurrent();
    Uniforms::UploadObjects();
    Draw(_solid);
    const AmbientOcclusion* occlusion = _camera.Get<AmbientOcclusion>();
    if (occlusion && occlusion->IsActiveAndEnabled()) OcclusionPass::Draw(_camera, *occlusion, *_target);
    Draw(_seeThrough);
}

void CameraPainter::Clear() const {
    if (_camera.Clear() == CameraClear::ColorAndDepth)
        GpuState::Clear(_camera.BackgroundColor(), true);
    else if (_isOld)
        GpuState::Clear(Black, true);
    else if (_camera.Clear() == CameraClear::Depth)
        GpuState::Clear({}, true);
}

void CameraPainter::DrawBackground() const {
    const auto& picture = _camera.BackgroundPicture();
    if (!picture || picture->Width() <= 0 || picture->Height() <= 0) return;
    static const ScreenPass background("Internal/Background");
    // The part of the picture that has the shape of the screen.
    const float wider = static_cast<float>(picture->Width()) / static_cast<float>(picture->Height()) / _camera.Aspect();
    const Vector2 part(std::min(1 / wider, 1.0f), std::min(wider, 1.0f));
    const unsigned texture = picture->GpuName();
    GpuState::Set({.sourceBlend = picture->IsPremultiplied() ? BlendFactor::One : BlendFactor::SourceAlpha,
                   .targetBlend = BlendFactor::OneMinusSourceAlpha,
                   .depthTest = DepthTest::Always,
                   .writesDepth = false});
    background.SetTexture("_MainTex", texture);
    background.Set("_Part", {part, (1.0f - part) / 2.0f});
    background.Run();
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

void CameraPainter::FindSeen() {
    const auto& renderers = DrawLists::Instance().Renderers();
    const auto frustum = _camera.Frustum();
    const Vector3 position(_values.cameraPosition), forward(_values.cameraForward);
    _seen.assign(renderers.size(), {});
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
        _seen[i] = {&GpuMesh::Of(*mesh), Uniforms::AddObject(placement), placement,
                    _camera.IsOrthographic() ? depth : glm::length(away),
                    depth - glm::dot(glm::abs(forward), bounds.extents)};
        ++Graphics::Statistics().renderers;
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

void CameraPainter::Draw(const std::vector<Drawn>& list) const {
    for (const auto& [item, seen] : list) {
        Uniforms::UseObject(seen->object);
        MaterialState::Draw(*item->material, *seen->mesh, std::min(item->layer, seen->mesh->PartCount() - 1));
    }
}

// Whatever Draw looks at has to be here.
Recipe CameraPainter::MakeRecipe() const {
    Recipe recipe;
    recipe.AddValue(_values);
    recipe.Add(_shadowVersion, Environment::Instance().Version(), Material::GlobalVersion());
    recipe.Add(QualitySettings::Values().antiAliasing, QualitySettings::Values().textureLimit,
               GpuContext::IsSoftware());
    recipe.Add(_camera.Near(), _camera.Far(), _camera.Clear());
    recipe.AddValue(_camera.BackgroundColor());
    if (const auto& background = _camera.BackgroundPicture()) recipe.Add(background->Version());
    const AmbientOcclusion* occlusion = _camera.Get<AmbientOcclusion>();
    if (occlusion && occlusion->IsActiveAndEnabled()) {
        recipe.Add(occlusion->Frequency());
        for (int i = 0; i <= static_cast<int>(OcclusionValue::DistanceBias); ++i)
            recipe.Add(occlusion->Value(static_cast<OcclusionValue>(i)));
    }
    for (const auto* list : {&_solid, &_seeThrough}) {
        recipe.Add(list->size());
        for (const auto& [item, seen] : *list) {
            recipe.Add(seen->mesh->Version(), item->layer, item->material->Version(), item->material->TextureVersion());
            recipe.AddValue(seen->placement);
        }
    }
    return recipe;
}

}  // namespace engine
