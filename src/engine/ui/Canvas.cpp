/*
 * Keeps a list of the canvases and fits the topmost ones to the window, in the window phase and
 * again in the input phase. Canvases below another one are left as they are.
 */
#include "engine/ui/Canvas.h"

#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasScaler.h"

namespace engine {

REGISTER_CLASS(Canvas);

namespace {
// A static inside the function exists from its first use, whatever the order in which other
// statics are set up.
std::vector<Canvas*>& AllCanvases() {
    static std::vector<Canvas*> canvases;
    return canvases;
}

// As soon as the window has its size; at the latest before the frame's callbacks.
const PhaseHook windowPhase(FramePhase::Window, &Canvas::FitAll);
const PhaseHook inputPhase(FramePhase::Input, &Canvas::FitAll);
}  // namespace

Canvas::Canvas() { AllCanvases().push_back(this); }
Canvas::~Canvas() { std::erase(AllCanvases(), this); }

const std::vector<Canvas*>& Canvas::All() { return AllCanvases(); }

void Canvas::SetOrder(int order) {
    if (_order == order) return;
    _order = order;
    RectTransform::NoteChange();
}

bool Canvas::IsRoot() const { return TopmostAbove(GetNode()) == this; }

// Goes up to the very top, as a further canvas may stand above the first one found.
Canvas* Canvas::TopmostAbove(const Node* node) {
    Canvas* topmost = nullptr;
    for (; node; node = node->Parent())
        if (Canvas* canvas = node->Get<Canvas>()) topmost = canvas;
    return topmost;
}

float Canvas::ScaleFactor() const {
    const CanvasScaler* scaler = Get<CanvasScaler>();
    return scaler ? scaler->FactorFor(Device::ScreenSize()) : 1;
}

void Canvas::Fit() {
    const Vector2 screen = Device::ScreenSize();
    RectTransform* rect = GetNode()->Rect();
    // A minimised window has no size; the canvas keeps its own until it is back.
    if (!rect || screen.x <= 0 || screen.y <= 0 || !IsRoot()) return;
    // A screen of 1920 by 1080 at factor 2 gives a canvas of 960 by 540 units, scaled by 2 about
    // its centre at 960, 540.
    const float factor = ScaleFactor();
    GetNode()->SetLocalScale(Vector3(factor));
    rect->SetAnchors(Vector2(0), Vector2(0));
    rect->SetPivot(Vector2(0.5f));
    rect->SetAnchoredPosition(screen / 2.0f);
    rect->SetSizeDelta(screen / factor);
}

void Canvas::FitAll() {
    // Runs over a copy, since a canvas made or destroyed during a fit changes the list. A canvas
    // may be listed before it has a node.
    for (Canvas* canvas : std::vector(AllCanvases()))
        if (canvas->GetNode() && !canvas->IsDestroyed()) canvas->Fit();
}

}  // namespace engine
