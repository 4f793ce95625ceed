// What the mouse and the fingers do to a screen painter's drawing.
#include "annotation/paint/LinePreview.h"
#include "annotation/paint/ScreenPainter.h"
#include "annotation/paint/ScreenPainterFill.h"
#include "engine/input/Input.h"
#include "engine/input/PointerRouter.h"
#include "engine/ui/RawImageView.h"

namespace atlas {

using engine::Input;
using engine::Vector2;
namespace Drawer = ScreenPainterDrawer;

// The id under which the mouse appears among a stroke's pointers. FollowPointers also uses it in
// frames without events, and Begin to tell a finger from the mouse.
static constexpr int Mouse = -1;

// The picture takes pointers itself, so that the labels under it do not.
bool ScreenPainter::IsCovered(Vector2 position) const {
    const engine::Node* front = engine::PointerRouter::Hit(position);
    return front && front != GetNode();
}

// Gives the texel that a pointer touches, or none when something else lies in front or the place
// is outside the picture. Callers treat none as a gap in the stroke.
std::optional<Texel> ScreenPainter::TexelUnder(Vector2 position) const {
    const engine::Rect area = View().Rect()->WorldRect();
    // At least one unit per axis, so that a picture that has no size yet does not divide by zero.
    const Vector2 uv = (position - area.Min()) / glm::max(area.Size(), 1.0f);
    if (IsCovered(position) || uv != glm::clamp(uv, 0.0f, 1.0f)) return std::nullopt;
    return drawing.TexelAt(uv);
}

// Every place counts where a pointer has been since the last frame, or a quick stroke would have corners.
void ScreenPainter::FollowPointers() {
    using Kind = engine::InputEvent::Kind;
    // Set by each event of the left button, and a frame without one paints at the current mouse
    // position instead. A mouse that is held still therefore goes on stamping, while Continue
    // ignores it if it is not part of a stroke.
    bool hasMoved = false;
    for (const engine::InputEvent& event : Input::Events()) {
        if (event.button != engine::PointerButton::Left) continue;
        if (event.kind == Kind::Press) Begin(event.pointer, event.position);
        // A press goes through Begin and then through here, so a click without any movement still
        // leaves a mark. Begin has to come first, since Continue refuses pointers that it has not
        // entered.
        if (event.kind == Kind::Press || event.kind == Kind::Move) Continue(event.pointer, event.position);
        if (event.kind == Kind::Release || event.kind == Kind::Cancel) End(event.pointer);
        hasMoved = true;
    }
    if (!hasMoved) Continue(Mouse, Input::MousePosition());
}

// A pointer that is pressed on a panel does not paint, wherever it goes.
void ScreenPainter::Begin(int pointer, Vector2 position) {
    // Without touch a stroke belongs to the one pointer that began it. With touch, further fingers
    // join the running stroke and share its history entry.
    if (IsCovered(position) || (_stroke && !enableTouch)) return;
    if (!_stroke) _stroke = Stroke{.isByTouch = enableTouch && pointer != Mouse};
    // No texel yet, so the first stamp of this pointer is not joined by a line to anything
    // earlier.
    _stroke->pointers[pointer] = std::nullopt;
    if (hideUIWhilePainting) HideUI();

    const std::optional<Texel> at = TexelUnder(position);
    if (!at || !drawing.useLockArea) return;
    // The latest press decides: a second finger that lands on the picture replaces both the seed
    // and the mask of the first.
    _stroke->lockSeed = *at;
    ScreenPainterFill::CreateAreaLockMask(drawing, *at);
}

// Erasing tells whether the pointer took part at all, so releasing one that was pressed on a panel
// ends nothing. The stroke is over when its last pointer is gone.
void ScreenPainter::End(int pointer) {
    if (_stroke && _stroke->pointers.erase(pointer) > 0 && _stroke->pointers.empty()) EndStroke();
}

void ScreenPainter::Continue(int pointer, Vector2 position) {
    if (!_stroke || !_stroke->pointers.contains(pointer)) return;
    const std::optional<Texel> at = TexelUnder(position);
    // The new place is stored even if it is none. A pointer that leaves the picture and returns
    // elsewhere thus starts afresh, instead of drawing a straight line across the gap.
    const std::optional<Texel> before = std::exchange(_stroke->pointers[pointer], at);
    if (!at) return;
    if (drawMode == DrawMode::ShapeLines) return DrawShapeLinePreview(Snapped(*at));
    if (drawMode == DrawMode::FloodFill) {
        // Filling is repeated when the pointer reaches another texel, not in each frame while it
        // is held still.
        if (at != before) ScreenPainterFill::CallFloodFill(drawing, *at);
        return;
    }
    const Drawer::Brush brush = CurrentBrush();
    brush(drawing, *at);
    if (before && IsConnectingBrushStokes()) Drawer::DrawLine(drawing, *before, *at, brush);
}

// Continue deals with shape lines and flood fill before it asks for a brush, so the default is for
// freehand painting.
Drawer::Brush ScreenPainter::CurrentBrush() const {
    switch (drawMode) {
        case DrawMode::CustomBrush:
            return &Drawer::DrawCustomBrush;
        case DrawMode::Pattern:
            return &Drawer::DrawPatternCircle;
        case DrawMode::Eraser:
            return eraserMode == EraserMode::Default ? &Drawer::EraseWithImage : &Drawer::EraseWithBackgroundColor;
        default:
            return &Drawer::DrawCircle;
    }
}

void ScreenPainter::EndStroke() {
    // The member is emptied before anything else happens, so whatever is called from here on
    // already finds no stroke running.
    const std::optional<Stroke> stroke = std::exchange(_stroke, std::nullopt);
    if (!stroke) return;
    // The line has to be in the drawing before the history records it. It has no start if the
    // pointer did not reach the picture in line mode.
    if (stroke->lineStart) DrawShapeLine(*stroke);
    if (_history) _history->Record();
    if (hideUIWhilePainting) ShowUI();
    ReportArea(*stroke);
}

void ScreenPainter::ReportArea(const Stroke& stroke) {
    using ScreenPainterFill::Kind;
    // A touch stroke is measured in the default mode alone, a mouse stroke if getAreaSize is set
    // and it was no flood fill.
    const bool isWanted =
        stroke.isByTouch ? drawMode == DrawMode::Default : getAreaSize && drawMode != DrawMode::FloodFill;
    if (!isWanted || !drawing.useLockArea || !drawing.useMaskLayerOnly) return;
    if (const auto area = Fill(drawing, Kind::LockAreaFillWithThresholdMaskOnlyGetArea, stroke.lockSeed))
        AreaPaintedEvent.Raise(area->fullArea, area->filledArea, area->PercentageFilled(),
                               PixelToWorld(stroke.lockSeed));
}

// --- the line tool ---

Texel ScreenPainter::Snapped(Texel at) const {
    return snapLinesToGrid ? Texel(SnapToGrid(at.x), SnapToGrid(at.y)) : at;
}

void ScreenPainter::DrawShapeLinePreview(Texel at) {
    // The start stays where the line was first seen on the picture, while the end follows the
    // pointer until EndStroke draws between the two.
    if (!_stroke->lineStart) _stroke->lineStart = at;
    _stroke->lineEnd = at;
    // The brush is measured in texels but the preview lies in the world, so its width is the
    // distance between two texels that are one brush size apart.
    const float width = PixelToWorld({drawing.BrushSize, 0}).x - PixelToWorld({0, 0}).x;
    if (linePreview) linePreview->Show(PixelToWorld(*_stroke->lineStart), PixelToWorld(at), width, drawing.paintColor);
}

// With the mouse it reaches a quarter of the brush beyond both ends, since a line's first stamps are left out.
void ScreenPainter::DrawShapeLine(const Stroke& stroke) {
    if (linePreview) linePreview->Hide();
    const Vector2 way = stroke.lineEnd - *stroke.lineStart;
    // A line without length has no direction, and normalizing it would divide by zero.
    const bool extends = !stroke.isByTouch && way != Vector2(0);
    // For a brush of 40 and a way of (30, 40), the direction is (0.6, 0.8) and a quarter of the
    // brush is 10, which gives (6, 8).
    const Texel beyond = extends ? Texel(glm::normalize(way) * (static_cast<float>(drawing.BrushSize) / 4)) : Texel(0);
    Drawer::DrawLine(drawing, *stroke.lineStart - beyond, snapLinesToGrid ? stroke.lineEnd : stroke.lineEnd + beyond);
}

}  // namespace atlas
