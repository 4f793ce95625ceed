/*
 * Takes the painter's settings and commands, and drives its frames. SetPaintSetting applies mode,
 * colour and size; with `initialize` it also checks the options, takes the view's texture as the
 * first picture and builds the canvas. From then on OnUpdate lets the pointers draw into
 * drawing.pixels, and UpdateTexture uploads what has changed to drawingTexture. Before that
 * texture exists OnUpdate does nothing.
 */
#include "annotation/paint/ScreenPainter.h"

#include "annotation/paint/DataPaint3DTextures.h"
#include "annotation/paint/LinePreview.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/RawImageView.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(ScreenPainter);

namespace {

// The disc brushes use the result as a radius, a custom brush as the side of its stamp.
int PixelsOf(PaintBrushSize size) {
    const bool isPhone = GlobalState::IsPhone();
    if (size == PaintBrushSize::Small) return isPhone ? 3 : 4;
    if (size == PaintBrushSize::Middle) return isPhone ? 8 : 10;
    return isPhone ? 20 : 30;
}

}  // namespace

void ScreenPainter::SetPaintSetting(PaintSettingPtr paintSetting, bool initialize) {
    Tracking::Instance().Send(&ITrackingService::ToolPaint, true);
    Apply(std::move(paintSetting));
    if (!initialize) return;
    StartupValidation();
    // Read before InitializeEverything, which puts a texture of its own on the view. An empty
    // image means a blank canvas in the clear colour.
    drawing.clearPixels = View().GetTexture() ? View().GetTexture()->Pixels() : engine::Image();
    InitializeEverything();
    GetNode()->SetActive(true);
}

void ScreenPainter::Apply(PaintSettingPtr paintSetting) {
    if (!paintSetting) return engine::LogError("paint setting is set to NULL");
    // Stored before SetBrushSize runs, which builds the stamp from this setting's BrushType. After
    // a null the former setting stays in force.
    _paintSetting = std::move(paintSetting);
    drawMode = _paintSetting->IsErasing ? DrawMode::Eraser : DrawMode::CustomBrush;
    SetPaintColor(_paintSetting->Color.To32());
    SetBrushSize(PixelsOf(_paintSetting->BrushSize));
}

void ScreenPainter::SetPaintColor(engine::Color32 newColor) {
    drawing.paintColor = newColor;
    drawing.hiQualityBrush = newColor.a == 255;  // the stamps of a see-through colour add up
    SetBrushAlphaStrength(brushAlphaStrength);
}

void ScreenPainter::SetBrushSize(int newSize) {
    // 0 becomes 1 and 1500 becomes 999, so a stamp has at least one pixel.
    drawing.BrushSize = std::clamp(newSize, 1, 999);
    ReadCurrentCustomBrush();
}

bool ScreenPainter::IsConnectingBrushStokes() const {
    return connectBrushStokes && !(_paintSetting && _paintSetting->BrushType == PaintBrushType::Spray);
}

void ScreenPainter::OnUpdate() {
    if (!drawingTexture) return;
    if (engine::Input::WasPressed(engine::Key::U) && !engine::Input::IsTextInputOn()) DoUndo();
    FollowPointers();
    if (realTimeTexUpdate || engine::Clock::Time() > nextTextureUpdate) UpdateTexture();
}

void ScreenPainter::OnLateUpdate() { StayOnScene(); }  // after the camera has moved

void ScreenPainter::UpdateTexture() {
    // Returns without moving nextTextureUpdate, so the first change after a pause need not wait
    // out a new interval.
    if (drawing.notUploaded.IsEmpty()) return;
    nextTextureUpdate = engine::Clock::Time() + textureUpdateSpeed;
    drawing.UploadSmoothly(*drawingTexture);
}

void ScreenPainter::DoUndo() {
    if (_history) _history->Undo();
    UpdateTexture();
}

void ScreenPainter::DoRedo() {
    if (_history) _history->Redo();
    UpdateTexture();
}

void ScreenPainter::ClearImage() {
    drawing.Clear();
    if (_history) _history->Record();
    UpdateTexture();
}

void ScreenPainter::ClearImageWithImage() {
    if (drawing.Covers(drawing.clearPixels)) ClearImage();
}

void ScreenPainter::Close(bool) {
    Tracking::Instance().Send(&ITrackingService::ToolPaint, false);
    EndStroke();
    // Saves the pixels and not the texture, so paint that still waits for its upload is in the
    // file too.
    DataPaint3DTextures::SaveTexture2dPaint("test", drawing.pixels);
    GetNode()->SetActive(false);
}

void ScreenPainter::HideUI() { SetActive(userInterface.Get(), false); }
void ScreenPainter::ShowUI() { SetActive(userInterface.Get(), true); }

engine::Image ScreenPainter::GetScreenshot() {
    // Paint that waits for its upload would be missing from the picture otherwise.
    UpdateTexture();
    HideUI();
    engine::Camera::DrawAll();
    engine::CanvasPainter::DrawAll();
    engine::Image picture = engine::Screen::Read(View().Rect()->WorldRect());
    ShowUI();
    return picture;
}

engine::Vector3 ScreenPainter::PixelToWorld(Texel at) const {
    // At least 1, against a division by zero on an empty drawing. Texel 150 of 200 on a view 100
    // wide gives (0.75 - 0.5) * 100 = 25.
    const Vector2 size = glm::max(drawing.Whole().max, 1);
    return {(Vector2(at) / size - 0.5f) * View().Rect()->Size(), 0};
}

engine::RawImageView& ScreenPainter::View() const { return *GetNode()->GetOrAdd<engine::RawImageView>(); }

}  // namespace atlas
