/*
 * Finds the root canvas and the shared dialogs below it by searching the scene anew on each call,
 * so no pointer is kept that could go stale. One replaceable instance sits in a process-wide
 * holder: Current fills the holder with this default when it is empty, and Set swaps what it
 * holds.
 */
#include "ui/PanelSurroundings.h"

#include "engine/base/Curve.h"
#include "engine/base/Single.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "ui/ColorPicker.h"
#include "ui/ModalDialogPanel.h"
#include "ui/TabreloInfoModalDialog.h"
#include "ui/UICanvas.h"

namespace atlas {

namespace {

std::shared_ptr<PanelSurroundings>& Holder() { return engine::Single<std::shared_ptr<PanelSurroundings>>::Instance(); }

template <class T>
T* FindOn(const engine::Canvas* canvas) {
    return canvas ? canvas->GetNode()->GetBelow<T>(true) : nullptr;
}

}  // namespace

engine::Canvas* PanelSurroundings::MainCanvas() const {
    for (engine::Canvas* canvas : engine::FindAll<engine::Canvas>())
        if (canvas->IsRoot()) return canvas;
    return nullptr;
}

// Quick at first, then it settles.
const engine::Curve& PanelSurroundings::PanelCurve() const {
    static const engine::Curve curve({{0, 0, 0, 3}, {1, 1, 0, 0}});
    return curve;
}

ModalDialogPanel* PanelSurroundings::ModalDialog() const { return FindOn<ModalDialogPanel>(MainCanvas()); }
TabreloInfoModalDialog* PanelSurroundings::CompanionDialog() const {
    return FindOn<TabreloInfoModalDialog>(MainCanvas());
}
ColorPicker* PanelSurroundings::SharedColorPicker() const { return FindOn<ColorPicker>(MainCanvas()); }
UICanvas* PanelSurroundings::CanvasFader() const { return FindOn<UICanvas>(MainCanvas()); }

// After Set with null the next call makes a default again. Do not keep the reference across a Set,
// which gives up the holder's share of the old object.
PanelSurroundings& PanelSurroundings::Current() {
    if (!Holder()) Holder() = std::make_shared<PanelSurroundings>();
    return *Holder();
}

void PanelSurroundings::Set(std::shared_ptr<PanelSurroundings> surroundings) { Holder() = std::move(surroundings); }

}  // namespace atlas
