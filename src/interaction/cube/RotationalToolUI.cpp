/*
 * Wires the buttons and toggles around the cube to RotationalTool and GlobalState, and gives
 * feedback on hovering and on locked turning. OnStart registers the listeners; after that the work
 * is driven by events and by OnUpdate. The pointer callbacks set a hovering flag, which OnUpdate
 * turns into a fade and the name of a side. Shake and OnDisabled share the rest position and
 * rotation, which are recorded at the moment a shake starts.
 */
#include "interaction/cube/RotationalToolUI.h"

#include "body/model/BodyModelManager.h"
#include "common/CodeUtils.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "engine/app/Clock.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/RawImageView.h"
#include "engine/ui/Toggle.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/cube/RotationalTool.h"
#include "interaction/touch/TouchInterface.h"
#include "state/UIStateManager.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/ToggleExtended.h"

namespace atlas {

REGISTER_CLASS(RotationalToolUI);

namespace {

constexpr float HoveringAlpha = 220 / 255.0f;
constexpr float RestingAlpha = 200 / 255.0f;  // paler, the names of the sides could not be read
constexpr float FadeSpeed = 20;

// Clears the button's listeners before adding its own, so binding twice does not turn twice. The
// tool is looked up at click time instead of being captured, so a click while there is none does
// nothing.
template <class Turn>
void OnClick(engine::Button* button, const engine::Object* owner, Turn turn) {
    if (!button) return;
    button->OnClick.RemoveAllListeners();
    button->OnClick.Add(owner, [turn] {
        if (RotationalTool* tool = RotationalTool::Instance()) turn(*tool);
    });
}

// Both kinds of page count as one: going straight from one to the other in a single change is no
// change here.
bool HasPage(const UIState& state) { return state.IsPhoneInfoContentOpen() || state.GetLearningPanelState().IsOpened; }

}  // namespace

void RotationalToolUI::OnStart() {
    // Old and new state are compared so that the node is switched when the panel opens or closes,
    // and not on unrelated changes of state.
    UIStateManager::Instance().OnSelectionChangedHandler.Add(this, [this](const DeltaState& change) {
        if (change.OldState.IsStylesPanelOpened() != change.NewState.IsStylesPanelOpened())
            GetNode()->SetActive(!change.NewState.IsStylesPanelOpened());
        if (GlobalState::IsPhone() && HasPage(change.OldState) != HasPage(change.NewState))
            GiveWayToPage(HasPage(change.NewState));
    });
    OnClick(_left, this, [](RotationalTool& tool) { tool.RotateHorizontal(-1); });
    OnClick(_right, this, [](RotationalTool& tool) { tool.RotateHorizontal(1); });
    OnClick(_top, this, [](RotationalTool& tool) { tool.RotateVertical(-1); });
    OnClick(_bottom, this, [](RotationalTool& tool) { tool.RotateVertical(1); });
    OnClick(_center, this, [this](RotationalTool&) { Center(); });
    BindToggles();
    if (TouchInterface* touch = TouchInterface::Instance())
        touch->OnRotate.Add(this, [this] { Shake(LockShakeDuration); });
}

void RotationalToolUI::BindToggles() {
    GlobalState& state = *GlobalState::Instance();
    // The cube stays in sight as long as it locks the turning.
    const auto offerHiding = [this] { ButtonDecorator::Enable(_toggleView, !(_lock && _lock->IsOn())); };
    if (_lock) {
        // The stored value is taken over before the listener is added, so this first setting
        // cannot be written back to GlobalState.
        _lock->SetIsOn(state.IsRotationRestricted());
        _lock->OnValueChanged.Add(this, [=](bool isOn) {
            GlobalState::Instance()->RestrictRotation(isOn);
            offerHiding();
        });
        // Restrictions set from elsewhere reach the toggle this way. The listener exists only if
        // there is a lock, so it needs no check of its own.
        state.OnRotationRestricted.Add(this, [this](bool isRestricted) { _lock->SetIsOn(isRestricted); });
    }
    if (_orbit) {
        _orbit->GetNode()->SetActive(CodeUtils::IsSomavistaAcademic());  // no other edition orbits
        _orbit->SetIsOn(state.IsOrbitRestricted());
        _orbit->OnValueChanged.Add(this, [=](bool isOn) {
            GlobalState::Instance()->RestrictOrbit(isOn);
            offerHiding();
        });
    }
    if (_toggleView)
        _toggleView->OnValueChanged.Add(this, [this](bool isHidden) {
            if (!_toggleCanvas) return;
            // Transparency alone would leave an invisible group that still takes clicks and covers
            // what is beneath, so all three settings change together.
            _toggleCanvas->SetAlpha(isHidden ? 0 : 1);
            _toggleCanvas->SetInteractable(!isHidden);
            _toggleCanvas->SetBlocksPointers(!isHidden);
        });
    if (_toggleViewExtended)
        _toggleViewExtended->OnClick.Add(this, [this] {
            if (GlobalState::Instance()->IsRotationRestricted()) Shake(LockShakeDuration);
        });
}

// Above a phone's page it would cover a good part of what is left for the body. The user may bring it back.
void RotationalToolUI::GiveWayToPage(bool isPageOpen) {
    if (!_toggleView) return;
    // Hides only a cube that is in sight and not locked. If the user had hidden it already, this
    // is false and _hasGivenWay stays false, so closing the page does not bring the cube back.
    const bool hides = isPageOpen && !_toggleView->IsOn() && !(_lock && _lock->IsOn());
    // Acts on a change of the flag: opening a page over a visible cube turns it from false to true
    // and hides the cube, closing turns it back and shows it.
    if (std::exchange(_hasGivenWay, hides) != hides) _toggleView->SetIsOn(hides);
}

// On what is selected, else on everything that is shown.
void RotationalToolUI::Center() const {
    const ModelObjectList& selected = BodyModelManager::Instance().SelectedObjects();
    ObjectZoomer().Zoom(selected.empty() ? ModelsVisibilityTracker::Shown() : selected);
}

// Scales the local point by half the size of the target, so in a target of 200 by 100 the local
// point (50, -25) becomes (0.5, -0.5) for the raycast. Without a target, a tool or a local point
// the result is -1.
int RotationalToolUI::SideAt(engine::Vector2 screenPosition) const {
    const RotationalTool* tool = RotationalTool::Instance();
    const auto local = _target && tool ? _target->ScreenToLocal(screenPosition) : std::nullopt;
    return local ? tool->Raycast(*local / (_target->Size() / 2.0f)) : -1;
}

void RotationalToolUI::OnUpdate() {
    if (_image) {
        engine::Color color = _image->GetColor();
        // Covers a share of the remaining gap per frame. At a frame time of 1/60 the share is
        // 20/60, a third, so from 200 towards 220 (of 255) the steps are 206.7, then 211.1.
        color.a =
            engine::Lerp(color.a, _isHovering ? HoveringAlpha : RestingAlpha, engine::Clock::FrameTime() * FadeSpeed);
        _image->SetColor(color);
    }
    if (!_label) return;
    const int side = _isHovering ? SideAt(engine::Input::MousePosition()) : -1;
    // The number from the raycast is an index into _sides, so it is checked against both ends
    // before the list is read.
    const bool isNamed = side >= 0 && side < static_cast<int>(_sides.size());
    _label->SetText(isNamed ? LocalizationManager::Instance().Get(_sides[static_cast<std::size_t>(side)]).value_or("")
                            : "");
}

void RotationalToolUI::OnPointerClick(const engine::PointerData& data) {
    if (RotationalTool* tool = RotationalTool::Instance()) tool->ClickSide(SideAt(data.position));
}

void RotationalToolUI::Shake(float duration) {
    // A second shake during the first would record a displaced position as the one to rest at.
    if (!_toShake || _doShake.IsRunning() || !IsActiveAndEnabled()) return;
    _restPosition = _toShake->AnchoredPosition();
    _restRotation = _toShake->GetNode()->LocalRotation();
    _doShake = StartRoutine(DoShake(duration));
}

engine::Routine RotationalToolUI::DoShake(float duration) {
    const float start = engine::Clock::TimeSinceSceneLoad();
    while (true) {
        // Runs from 0 towards 1: with a duration of 0.35, progress is 0.2 after 0.07. The loop
        // ends before the curves would be read at 1.
        const float progress = (engine::Clock::TimeSinceSceneLoad() - start) / duration;
        if (progress >= 1) break;
        const engine::Vector2 shift(ShakeXCurve.Evaluate(progress), ShakeYCurve.Evaluate(progress));
        // Offsets start from the rest position and not from the present one, so they do not add up
        // over the frames.
        _toShake->SetAnchoredPosition(_restPosition + shift * LockShakeTranslateScale);
        _toShake->GetNode()->SetLocalRotation(
            engine::AngleAxis(ShakeRotationCurve.Evaluate(progress) * LockShakeRotateScale, engine::Forward) *
            _restRotation);
        co_await engine::NextFrame();
    }
    // The last offset drawn need not be zero, so the exact rest pose is set at the end.
    _toShake->SetAnchoredPosition(_restPosition);
    _toShake->GetNode()->SetLocalRotation(_restRotation);
}

// A shake that is cut short leaves nothing crooked.
void RotationalToolUI::OnDisabled() {
    // Cleared here so that the cube does not return as hovered if no pointer exit arrives while it
    // is disabled.
    _isHovering = false;
    // The rest values are current only during a shake; outside one they would move the element to
    // an old place.
    if (!_toShake || !_doShake.IsRunning()) return;
    _toShake->SetAnchoredPosition(_restPosition);
    _toShake->GetNode()->SetLocalRotation(_restRotation);
}

}  // namespace atlas
