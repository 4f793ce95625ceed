/*
 * Starts a painting on the screen or on a structure, passes undo, redo and clear to its painter,
 * and ends it again. Setup opens the panel, gives it a fresh setting, creates the painter and then
 * hands it that setting, in this order. Close undoes this, and is reached from Setup during a
 * painting as well as from the closing panel. Whether a painting is going on is read from
 * CurrentPainter alone.
 */
#include "annotation/paint/PaintController.h"

#include "annotation/SceneInstance.h"
#include "annotation/paint/PaintCanvasController.h"
#include "annotation/paint/Painter3D.h"
#include "annotation/paint/ScreenPainter.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "engine/base/Log.h"
#include "engine/fields/Enums.h"
#include "interaction/touch/TouchInterface.h"
#include "state/UIStateManager.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

REGISTER_CLASS(PaintController);

namespace {

void SetPanelOpened(bool isOpened) {
    UIStateManager& state = UIStateManager::Instance();
    // The call switches between open and closed, so it is made only when the state differs from
    // the wanted one.
    if (state.CurrentState().IsPaintPanelOpened() != isOpened) state.ClickedOnPaintPanelClicked();
}

void HoldBodyStill(bool isHeld) {
    if (PaintCanvasController* panel = PaintCanvasController::Instance()) panel->HideOtherControls(isHeld);
    TouchInterface* touch = TouchInterface::Instance();
    if (!touch) return;
    if (!isHeld) return touch->Enable();
    touch->CancelOrbit();
    touch->Disable();
}

}  // namespace

PaintController* PaintController::Instance() { return SceneInstance<PaintController>(); }

IPainter* PaintController::CurrentPainter() const {
    if (_screenPainter) return _screenPainter.Get();
    return _texturePainter.Get();
}

void PaintController::Setup(PaintType paintType) {
    if (CurrentPainter()) return Close();
    engine::LogInfo("Setting up painting for: " + engine::EnumName(paintType));
    const bool isOnTexture = paintType != PaintType::Paint2D;
    // Checked before anything is opened, so a refused start leaves the panel and the body as they
    // were.
    if (isOnTexture && !BodyModelManager::Instance().IsIsolationMode())
        return ModalDialogPanel::Instance()->ShowMessage(
            Localized(TextLocalizationKeys::Paint3d_IsolationObjectNeeded));

    SetPanelOpened(true);
    // What had to give way may have called up another panel, as the first question for the language does the tutorial.
    if (!UIStateManager::Instance().CurrentState().IsPaintPanelOpened()) return;
    PaintCanvasController& panel = *PaintCanvasController::Instance();
    panel.OfferScreenTools(!isOnTexture);
    panel.Setup(panel.DefaultPaintSetting(), [this](const PaintSettingPtr& setting) {
        // Looks the painter up at each change instead of capturing it, so a change between
        // paintings finds none and does nothing.
        if (IPainter* painter = CurrentPainter()) painter->SetPaintSetting(setting, false);
    });
    isOnTexture ? SetupPaint3D() : SetupPaint2D();
    // Has to follow the creation of the painter. For a texture painter, true also puts the
    // canvases on the structure that SetupPaint3D gave it.
    CurrentPainter()->SetPaintSetting(panel.GetPaintSetting(), true);
    HoldBodyStill(true);
}

void PaintController::SetupPaint2D() {
    const bool isPhone = GlobalState::IsPhone();
    const ScreenPainter* original = isPhone ? _phoneScreenPaintererTemplate : _tabletScreenPaintererTemplate;
    engine::Node* painter = engine::Node::Copy(original->GetNode(), isPhone ? _phonePaintCanvas : _tabletPaintCanvas);
    _screenPainter = painter->Get<ScreenPainter>();
}

void PaintController::SetupPaint3D() {
    const BodyModelManager& body = BodyModelManager::Instance();
    // Isolated objects come before selected ones, and the first of the list is painted; with
    // neither, the painter gets null and logs an error when it is initialized.
    const ModelObjectList& objects = body.IsolatedObjects().empty() ? body.SelectedObjects() : body.IsolatedObjects();
    _texturePainter = paint3dWrapper->Add<Painter3D>();
    _texturePainter->Setup(objects.empty() ? nullptr : objects.front());
}

void PaintController::Close() {
    IPainter* painter = CurrentPainter();
    // Also ends the circle of calls: SetPanelOpened below makes the panel close, and the panel
    // calls this method again.
    if (!painter) return;
    painter->Close(true);
    // A screen painter is a copied node and goes as a whole, while a texture painter is a
    // component on the lasting wrapper node. Neither reference is reset, so CurrentPainter relies
    // on their reading as null once the object is destroyed.
    _screenPainter ? painter->GetSceneNode()->Destroy() : _texturePainter->Destroy();
    HoldBodyStill(false);
    SetPanelOpened(false);
}

void PaintController::PressedUndo() const {
    if (IPainter* painter = CurrentPainter()) painter->DoUndo();
}

void PaintController::PressedRedo() const {
    if (IPainter* painter = CurrentPainter()) painter->DoRedo();
}

void PaintController::PressedClear() const {
    if (IPainter* painter = CurrentPainter()) painter->ClearImage();
}

}  // namespace atlas
