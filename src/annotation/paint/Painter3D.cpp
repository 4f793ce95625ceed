#include "annotation/paint/Painter3D.h"

#include "annotation/paint/DataPaint3DTextures.h"
#include "annotation/paint/ScreenPainterDrawer.h"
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
constexpr float BrushRadius = 200;  // texels, at a brush size of 1

// As the shader of painted structures reads it.
engine::Color32 Premultiplied(engine::Color color) { return (color * color.a).WithAlpha(color.a).To32(); }

}  // namespace

void Painter3D::SetPaintSetting(PaintSettingPtr paintSetting, bool initialize) {
    Tracking::Instance().Send(&ITrackingService::ToolPaint3D, true);
    if (initialize && !PutCanvasOnStructure()) return;
    _paintSetting = std::move(paintSetting);
}

bool Painter3D::PutCanvasOnStructure() {
    if (!_modelObject || !_modelObject->GetRenderer()) {
        engine::LogError("3DPAINT: the object has no renderer");
        return false;
    }
    if (_modelObject->Has3dPaint()) CanvasTexture = _modelObject->Paint3dMaterial()->GetTexture("_RegionsTex");
    if (!CanvasTexture) CanvasTexture = std::make_shared<engine::Texture>(engine::Image(CanvasSize, CanvasSize));
    _drawing.pixels = CanvasTexture->Pixels();
    _modelObject->SetPaint3dMaterial(ModelObjectMaterialSetter::Instance(),
                                     ShaderManager::Instance().Get3DPaintMaterial(*_modelObject, CanvasTexture));
    return true;
}

void Painter3D::DoUndo() { engine::LogError("3DPAINT: there is no undo on a texture"); }
void Painter3D::DoRedo() { engine::LogError("3DPAINT: there is no redo on a texture"); }
void Painter3D::ClearImage() { engine::LogError("3DPAINT: a texture cannot be cleared"); }

void Painter3D::Close(bool save) {
    Tracking::Instance().Send(&ITrackingService::ToolPaint3D, false);
    if (save && CanvasTexture) SaveTexture();
}

void Painter3D::OnUpdate() {
    using Kind = engine::InputEvent::Kind;
    if (!CanvasTexture || !_paintSetting) return;
    bool isHeld = _lastPoint.has_value();
    for (const engine::InputEvent& event : Input::Events()) {
        if (event.button != engine::PointerButton::Left || event.pointer > 0) continue;  // the first finger alone
        if (event.kind == Kind::Press || (event.kind == Kind::Move && _lastPoint)) PaintTo(event.position);
        isHeld = isHeld || _lastPoint;
        if (event.kind == Kind::Release || event.kind == Kind::Cancel) _lastPoint.reset();
    }
    if (isHeld) OnPaint();
}

float Painter3D::BrushSize() const { return _paintSetting->BrushSize == PaintBrushSize::Small ? 0.02f : 0.1f; }

void Painter3D::OnPaint() {
    if (!_drawing.notUploaded.IsEmpty()) _drawing.Upload(*CanvasTexture);
    if (++brushCounter >= MAX_BRUSH_COUNT) SaveTexture();
}

// Along the screen, since neighbours there may lie far apart on the texture.
void Painter3D::PaintTo(Vector2 screenPoint) {
    constexpr float Step = 2;  // pixels
    const Vector2 from = _lastPoint.value_or(screenPoint);
    const int steps = std::max(1, static_cast<int>(glm::distance(from, screenPoint) / Step));
    for (int i = 1; i <= steps; ++i)
        Dab(glm::mix(from, screenPoint, static_cast<float>(i) / static_cast<float>(steps)));
    _lastPoint = screenPoint;
}

void Painter3D::Dab(Vector2 screenPoint) {
    const std::optional<Vector2> uv = HitTestUVPosition(screenPoint);
    if (!uv) return;
    _drawing.paintColor = Premultiplied(_paintSetting->Color);
    _drawing.BrushSize = engine::RoundToInt(BrushSize() * BrushRadius);
    ScreenPainterDrawer::DrawCircle(_drawing, _drawing.TexelAt(*uv));
}

// The coordinates of another structure would mean some other place on this one.
std::optional<Vector2> Painter3D::HitTestUVPosition(Vector2 screenPoint) const {
    if (engine::PointerRouter::IsOverInterface() || engine::PointerRouter::IsOverInterface(screenPoint))
        return std::nullopt;
    const auto hit = engine::Rays::CastModel(GlobalState::MainCamera()->ScreenRay(screenPoint));
    if (!hit) return std::nullopt;
    const auto& renderers = _modelObject->GetRenderers();
    if (std::find(renderers.begin(), renderers.end(), hit->hitObjectRenderer) == renderers.end()) return std::nullopt;
    return glm::fract(hit->textureCoordinates);  // the texture repeats
}

void Painter3D::SaveTexture() {
    brushCounter = 0;
    DataPaint3DTextures::SaveTexture(*_modelObject, _drawing.pixels);
}

}  // namespace atlas
