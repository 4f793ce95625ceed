/*
 * Names and highlights the structure under a resting mouse. OnUpdate sorts each frame into resting
 * or moving: only a resting pointer picks a structure, while a moving one keeps or loses the one
 * it has. The picked structure and its highlight are held as a pair that Pick sets and
 * RemoveHighlight clears. DisableLabel is the common way out and may run in every frame.
 */
#include "annotation/hover/HoverPanel.h"

#include "annotation/hover/HoverLabel.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "content/rows/AbstractObjectContent.h"
#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/input/Input.h"
#include "engine/input/PointerRouter.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "interaction/KeyboardShortcutsController.h"
#include "interaction/touch/PointedAt.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using engine::Input;
using engine::PointerRouter;
using engine::Vector2;

REGISTER_CLASS(HoverPanel);

namespace {

bool IsMouseDown() { return Input::IsHeld(engine::PointerButton::Left) || Input::IsHeld(engine::PointerButton::Right); }

engine::Ray RayThrough(Vector2 pointer) { return GlobalState::MainCamera()->ScreenRay(pointer); }

}  // namespace

HoverPanel* HoverPanel::Instance() { return GlobalState::IsPhone() ? nullptr : PanelOfLayout<HoverPanel>(); }

void HoverPanel::OnStart() {
    // A panel of a layout that is not in use switches itself off before it listens to the
    // shortcuts.
    if (!IsInLayoutInUse(*this)) return SetEnabled(false);
    KeyboardShortcutsController::OnHoverToggle.Add(this, &HoverPanel::ToggleHover);
    KeyboardShortcutsController::OnHoverLabelToggle.Add(this, &HoverPanel::ToggleHoverLabelMode);
    BodyModelManager::OnModelObjectsReplaced().Add(this, &HoverPanel::DisableLabel);
}

// --- modes ---

void HoverPanel::SetCurrentState(HoverState state) {
    // Listeners run while the field still holds the old mode, so they have to take the new one
    // from the argument.
    OnHoverStateChanged.Raise(_currentState, state);
    _currentState = state;
    if (state == HoverState::Off) DisableLabel();
}

// Steps through the three modes by their numbers, and 2 leads back to 0.
void HoverPanel::ToggleHover() { SetCurrentState(static_cast<HoverState>((static_cast<int>(_currentState) + 1) % 3)); }

void HoverPanel::ToggleHoverLabelMode() {
    SetCurrentLabelState(_currentLabelState == LabelState::Latin ? LabelState::English : LabelState::Latin);
    if (!_previousColorized || !_label->GetNode()->ActiveSelf()) return;
    _label->Show(NameOf(*_previousColorized));
    _label->MoveTo(GetLabelPosition(_previousMousePosition));
}

// In the other language where this one has no name for it.
std::string HoverPanel::NameOf(const ModelObject& structure) const {
    // Regions count as having no Latin name. In English mode only an empty name leads to Latin.
    const bool hasLatin = !structure.GetLatin().empty() && structure.GetParentSystemType() != BodySystemsType::Regions;
    const bool isLatin = _currentLabelState == LabelState::Latin ? hasLatin : structure.GetName().empty();
    return isLatin ? structure.DecoratedLatinWithPosition() : structure.DecoratedName();
}

// --- every frame ---

void HoverPanel::OnUpdate() {
    if (!GlobalState::MainCamera()) return;
    // Its tint would change the colours that are being painted.
    if (UIStateManager::Instance().CurrentState().IsPaintPanelOpened()) return DisableLabel();
    if (!Input::CanMouseRest()) return DisableLabel();
    const Vector2 pointer = Input::MousePosition();
    if (pointer.x <= 0 && pointer.y <= 0) return DisableLabel();  // it has not entered the window, or has left it
    const Vector2 beyond = pointer - engine::Device::ScreenSize();
    if (beyond.x > 0 || beyond.y > 0) return DisableLabel();  // the window has shrunk away from under it
    // The exchange has to happen in each frame that gets this far, as it stores the place for the
    // next comparison. A held button counts as moving.
    const bool rests = engine::Same(std::exchange(_previousMousePosition, pointer), pointer) && !IsMouseDown();
    if (rests && _currentState != HoverState::Off)
        Rest(pointer);
    else
        Follow(pointer);
}

// The body may move under a resting pointer: a structure that has gone is seen at once, one that has come before it at
// the next look.
void HoverPanel::Rest(Vector2 pointer) {
    _currentbreakTime -= engine::Clock::FrameTime();
    if (PointerRouter::IsOverInterface(pointer)) return DisableLabel();
    // With no structure kept, IsOnStructure is false, so a pointer that has just stopped picks at
    // once, and over empty ground it does so in every frame. The break time only spaces out the
    // looks while the kept structure is still under the pointer.
    if (_currentbreakTime <= 0 || !IsOnStructure(pointer)) Pick(pointer);
}

// A moving pointer only keeps the structure that it has.
void HoverPanel::Follow(Vector2 pointer) {
    // Moving refills the wait, so a pointer that stops on its kept structure has the full time
    // before the next look.
    _currentbreakTime = _labelBreakTime;
    if (IsMouseDown() || !IsOnStructure(pointer) || PointerRouter::IsOverInterface(pointer)) return DisableLabel();
    _label->MoveTo(GetLabelPosition(pointer));
}

// Tests the kept structure alone, so one that has come in front of it goes unnoticed until Pick
// looks at the whole scene.
bool HoverPanel::IsOnStructure(Vector2 pointer) const {
    return _previousColorized && engine::Rays::CastShapes(_previousColorized->Shapes(), RayThrough(pointer));
}

void HoverPanel::Pick(Vector2 pointer) {
    _currentbreakTime = _labelBreakTime;
    const auto hit = PointedAt::ByTap(RayThrough(pointer));
    const ModelObjectPtr structure = hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
    if (!structure) return DisableLabel();
    if (_currentState == HoverState::HighlightLabel) {
        _label->Show(NameOf(*structure));
        _label->MoveTo(GetLabelPosition(pointer));
    } else {
        _label->Hide();
    }

    // The old highlight must go before the fields are overwritten, since they hold just one pair
    // and the old one could not be removed afterwards. This also happens when the same structure
    // is picked again.
    RemoveHighlight();
    const engine::Color color = structure->IsColorized() ? structure->FinalColor() : structure->Texts()->GetColor();
    _previousColorized = structure;
    _highlight =
        HighlightRenderer::Instance().Add(structure->SceneNode(), color.WithAlpha(_alpha), HighlightRenderer::Always);
}

void HoverPanel::DisableLabel() {
    _label->Hide();
    RemoveHighlight();
}

void HoverPanel::RemoveHighlight() {
    // Taking the structure out of its field makes a repeated call do nothing.
    const ModelObjectPtr structure = std::exchange(_previousColorized, nullptr);
    if (structure) HighlightRenderer::Instance().Remove(structure->SceneNode(), std::exchange(_highlight, nullptr));
}

std::optional<Vector2> HoverPanel::GetLabelPosition(Vector2 screenPosition) const {
    return GetNode()->Rect()->ScreenToLocal(screenPosition);
}

}  // namespace atlas
