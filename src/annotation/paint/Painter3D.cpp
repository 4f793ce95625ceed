/*
 * Turns pointer events into dabs of paint on the meshes of one structure. Setup names the
 * structure, and SetPaintSetting with initialize builds a MeshPainting and a canvas for its
 * renderers. From then on OnUpdate follows the stroke: PaintTo divides the way into steps, Dab
 * casts a ray for each, and the meshes around the hit are coloured. OnPaint uploads the changes
 * once a frame, and SaveTexture writes the pictures after many such frames and on closing.
 */
#include "annotation/paint/Painter3D.h"

#include "annotation/paint/DataPaint3DTextures.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/ShaderManager.h"
#include "body/model/ModelObject.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/input/PointerRouter.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"

namespace atlas {

using engine::Input;
using engine::Vector2;

REGISTER_CLASS(Painter3D);

namespace {

constexpr int CanvasSize = 1024;
constexpr float BrushRadius = 200;  // texels of the largest mesh, at a brush size of 1

// As the shader of painted structures reads it.
engine::Color32 Premultiplied(engine::Color color) { return (color * color.a).WithAlpha(color.a).To32(); }

}  // namespace

void Painter3D::SetPaintSetting(PaintSettingPtr paintSetting, bool initialize) {
    Tracking::Instance().Send(&ITrackingService::ToolPaint3D, true);
    // Leaves before the setting is stored, so after a failed first start OnUpdate finds none and
    // does not paint.
    if (initialize && !PutCanvasOnStructure()) return;
    _paintSetting = std::move(paintSetting);
}

// The largest mesh has a canvas of the full size, and the texels of the others are as large in the world.
bool Painter3D::PutCanvasOnStructure() {
    if (!_modelObject || !_modelObject->GetRenderer()) {
        engine::LogError("3DPAINT: the object has no renderer");
        return false;
    }
    _meshes.clear();
    // Null entries are kept, since the index also picks the material and the number under which
    // the picture is saved.
    for (const auto& renderer : _modelObject->GetRenderers()) _meshes.push_back(MeshPainting::On(renderer.Get()));
    const auto surface = [](const auto& mesh) { return mesh ? mesh->Surface() : 0; };
    const auto largest = std::ranges::max_element(_meshes, {}, surface);
    // With no paintable mesh this is 0, but then each canvas below takes the size of 1 and nothing
    // is divided by it.
    _texel = *largest ? (*largest)->SideOfPicture() / CanvasSize : 0;
    engine::MaterialList materials;
    for (std::size_t i = 0; i < _meshes.size(); ++i) {
        const std::shared_ptr<engine::Material> known = _modelObject->Paint3dMaterial(i);
        // A canvas from an earlier painting is used again with its paint and its size.
        std::shared_ptr<engine::Texture> canvas = known ? known->GetTexture("_RegionsTex") : nullptr;
        if (!canvas) {
            const float size = _meshes[i] ? _meshes[i]->SideOfPicture() / _texel : 1;
            // The largest surface need not have the largest picture, hence the upper limit. With a
            // surface of 4 filling its picture, the side is 2 and a texel 1/512; a surface of 2 on
            // a quarter of its picture has a side of 2.83, which would need 1448 texels and gets
            // 1024.
            const int side = std::clamp(engine::RoundToInt(size), 1, CanvasSize);
            canvas = std::make_shared<engine::Texture>(engine::Image(side, side));
        }
        if (_meshes[i]) _meshes[i]->SetCanvas(canvas);
        // Material and MeshPainting share one texture, so an upload shows on the structure without
        // a new material.
        materials.push_back(ShaderManager::Instance().Get3DPaintMaterial(*_modelObject, canvas));
    }
    _modelObject->SetPaint3dMaterials(ModelObjectMaterialSetter::Instance(), std::move(materials));
    return true;
}

void Painter3D::DoUndo() { engine::LogError("3DPAINT: there is no undo on a texture"); }
void Painter3D::DoRedo() { engine::LogError("3DPAINT: there is no redo on a texture"); }
void Painter3D::ClearImage() { engine::LogError("3DPAINT: a texture cannot be cleared"); }

void Painter3D::Close(bool save) {
    Tracking::Instance().Send(&ITrackingService::ToolPaint3D, false);
    if (save) SaveTexture();
}

void Painter3D::OnUpdate() {
    using Kind = engine::InputEvent::Kind;
    if (_meshes.empty() || !_paintSetting) return;
    // Counts a stroke from an earlier frame even if no event came in this one.
    bool isHeld = _lastPoint.has_value();
    for (const engine::InputEvent& event : Input::Events()) {
        if (event.button != engine::PointerButton::Left || event.pointer > 0) continue;  // the first finger alone
        if (event.kind == Kind::Press || (event.kind == Kind::Move && _lastPoint)) PaintTo(event.position);
        // Noted before a release clears the point, so a press and release within one frame are
        // still uploaded.
        isHeld = isHeld || _lastPoint;
        if (event.kind == Kind::Release || event.kind == Kind::Cancel) _lastPoint.reset();
    }
    if (isHeld) OnPaint();
}

// Times BrushRadius this makes a radius of 4 texels for the small brush and 20 for the others, in
// texels of the largest mesh.
float Painter3D::BrushSize() const { return _paintSetting->BrushSize == PaintBrushSize::Small ? 0.02f : 0.1f; }

void Painter3D::OnPaint() {
    for (const auto& mesh : _meshes)
        if (mesh) mesh->Upload();
    // SaveTexture sets the counter back to 0, so a long stroke is saved again after as many
    // frames.
    if (++brushCounter >= MAX_BRUSH_COUNT) SaveTexture();
}

// Along the screen, since neighbours there may lie far apart on the texture.
void Painter3D::PaintTo(Vector2 screenPoint) {
    constexpr float Step = 2;  // pixels
    const Vector2 from = _lastPoint.value_or(screenPoint);
    // A way of 7 pixels gives 3 steps. A press has no way behind it and still gets 1, which makes
    // a single dab.
    const int steps = std::max(1, static_cast<int>(glm::distance(from, screenPoint) / Step));
    // Starts at 1, as the point at 0 was dabbed by the call before.
    for (int i = 1; i <= steps; ++i)
        Dab(glm::mix(from, screenPoint, static_cast<float>(i) / static_cast<float>(steps)));
    // Kept even where the ray missed, so a stroke can begin beside the structure and run onto it.
    _lastPoint = screenPoint;
}

void Painter3D::Dab(Vector2 screenPoint) {
    const std::optional<engine::MeshHit> hit = HitOnStructure(screenPoint);
    if (!hit) return;
    const engine::Vector3 normal = MeshNormalAt(*hit);
    // Each mesh is asked, not just the one that was hit, so a dab at a border goes on over it.
    for (const auto& mesh : _meshes)
        if (mesh)
            mesh->Dab(hit->hitPoint, normal, BrushSize() * BrushRadius * _texel, Premultiplied(_paintSetting->Color));
}

// What lies before it is no place on this one.
std::optional<engine::MeshHit> Painter3D::HitOnStructure(Vector2 screenPoint) const {
    if (engine::PointerRouter::IsOverInterface() || engine::PointerRouter::IsOverInterface(screenPoint))
        return std::nullopt;
    auto hit = engine::Rays::CastModel(GlobalState::MainCamera()->ScreenRay(screenPoint));
    const auto& renderers = _modelObject->GetRenderers();
    // The ray may meet another structure first; its renderer is not in the list, and the hit is
    // dropped.
    const bool isOnIt = hit && std::ranges::find(renderers, hit->hitObjectRenderer) != renderers.end();
    return isOnIt ? hit : std::nullopt;
}

void Painter3D::SaveTexture() {
    // Reset on each save, so the count runs from the last writing.
    brushCounter = 0;
    for (std::size_t i = 0; i < _meshes.size(); ++i)
        if (_meshes[i]) DataPaint3DTextures::SaveTexture(*_modelObject, _meshes[i]->Pixels(), static_cast<int>(i));
}

}  // namespace atlas
