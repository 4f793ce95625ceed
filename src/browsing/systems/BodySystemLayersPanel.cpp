/*
 * Shows the control that fits the opened body system and passes its clicks on to the layers.
 * Render stores the panel state, lets RenderControl pick one of the refresh button, the layer
 * buttons, the stepper and the regions panel, and then shows or hides the whole. The click
 * handlers read the stored state when they fire, so Render must run after each change of it.
 * Initialize binds the buttons, the keys and the change of language.
 */
#include "browsing/systems/BodySystemLayersPanel.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/BodySystemLayersManager.h"
#include "body/model/BodyModelManager.h"
#include "browsing/systems/BodySystemRegionsLayersPanel.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "interaction/KeyboardShortcutsController.h"
#include "state/UIStateManager.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(BodySystemLayersPanel);
REGISTER_CLASS(BodySystemPlusMinusPanel);
REGISTER_CLASS(BodySystemSeparateLayersPanel);

namespace {

// Fetched at each use, so it follows the current selection of the body.
const BodySystemVisibilityState& Layers() {
    return *UIStateManager::CurrentBodySelection().BodySystemsVisibilityState();
}

bool IsKnown(BodySystemsType system) {
    if (system != BodySystemsType::Unknown) return true;
    engine::LogError(
        "We have an unknown BodySystemType selected and we were trying to update the layers text for it. Aborted");
    return false;
}

// A system counts as visible if one of its levels is above 0: {0} is hidden, {0, 2} is not. One
// that needs refreshing counts as visible too, and systems that are not implemented are left out.
bool IsEverySystemHidden() {
    return std::ranges::none_of(Layers().Values(), [](const BodySystemVisibilityState::Entry& entry) {
        const bool hasLevels = std::ranges::any_of(entry->VisibleLevels, [](int level) { return level > 0; });
        return IsImplemented(entry->BodySystemType) && (hasLevels || entry->NeedsRefreshing());
    });
}

}  // namespace

// --- the stepper ---

void BodySystemPlusMinusPanel::Initialize(BodySystemPanelState state) {
    _currentState = state;
    // Makes the handler for both buttons. It reads the system at the click, not at the binding, so
    // binding once is enough although the panel serves several systems.
    const auto step = [this](int delta) {
        return [this, delta] {
            if (!_currentState.IsExpanded()) return;  // the second finger was here while the first one closed it
            BodySystemLayersManager::Instance().SelectLayer(_currentState.CurrentBodySystemsType, delta);
        };
    };
    BindClick(_plusButton, this, step(+1));
    BindClick(_minusButton, this, step(-1));
}

void BodySystemPlusMinusPanel::Render(BodySystemPanelState state) {
    // Stored even when the panel is collapsed, because the handlers check it.
    _currentState = state;
    if (state.IsExpanded()) RenderLayersText(state);
}

void BodySystemPlusMinusPanel::RenderLayersText(BodySystemPanelState state) {
    const BodySystemsType system = state.CurrentBodySystemsType;
    if (!IsKnown(system)) return;
    BodySystemLayersManager& layers = BodySystemLayersManager::Instance();
    // The level runs from 0 to the number of levels. At 2 of 5 both buttons work and the text ends
    // in "2/5"; at 0 the minus is disabled, at 5 the plus.
    const int level = layers.GetMaxLevel(system), lastLevel = layers.GetNumberOfLevels(system);
    ButtonDecorator::Enable(_plusButton, level < lastLevel);
    ButtonDecorator::Enable(_minusButton, level > 0);
    SetText(_layersText, engine::Format(GlobalState::IsPhone() ? "{0} {1}/{2}" : "{0}\r\n{1}/{2}",
                                        layers.GetLevelName(system, level), level, lastLevel));
}

// --- a button for each layer ---

void BodySystemSeparateLayersPanel::Render(BodySystemPanelState state, const SeparateLayerSettings* settings) {
    const BodySystemsType system = state.CurrentBodySystemsType;
    if (!state.IsExpanded() || !IsKnown(system)) return;
    const std::vector<int> shown = Layers().GetVisibleLevels(system);
    // The button at index i stands for level i + 1, as level 0 means nothing is shown. With five
    // buttons and three names the last two get an empty name and are hidden; without settings all
    // are.
    for (std::size_t i = 0; i < _layerButtons.size(); ++i) {
        engine::Button* button = _layerButtons[i];
        const std::string name = settings && i < settings->LayerNames.size() ? Localized(settings->LayerNames[i]) : "";
        const int level = static_cast<int>(i) + 1;
        SetActive(button, !name.empty());
        SetText(button->GetNode()->GetBelow<engine::Label>(true), name);
        SetMarked(button, std::ranges::count(shown, level) > 0);
        // Bound in each Render, because the handler holds system and level by value and the same
        // buttons serve other systems.
        BindClick(button, this, [system, level] { BodySystemLayersHelper::ToggleLayer(system, level); });
    }
}

// --- the panel ---

void BodySystemLayersPanel::Initialize(BodySystemPanelState state) {
    // The separate layers panel needs no call here, as it binds its buttons when it renders. The
    // regions panel may be absent.
    _currentState = state;
    BindClick(_refreshButton->GetBelow<engine::Button>(true), this, [this] {
        if (_currentState.IsExpanded()) OnRefreshLayersClicked(_currentState.CurrentBodySystemsType);
    });
    _plusMinusPanel->Initialize(state);
    if (_regionsLayersPanel) _regionsLayersPanel->Initialize();
    LocalizationManager::Instance().OnLanguageChanged.Add(this, &BodySystemLayersPanel::Localize);
    KeyboardShortcutsController::OnLayerUp.Add(this, [this] { OnLayerKey(+1); });
    KeyboardShortcutsController::OnLayerDown.Add(this, [this] { OnLayerKey(-1); });
}

void BodySystemLayersPanel::Localize() { Render(UIStateManager::Instance().CurrentState().GetBodySystemPanelState()); }

void BodySystemLayersPanel::Render(BodySystemPanelState state) {
    _currentState = state;
    if (state.IsExpanded()) RenderControl(state);
    SetShown(_currentState.IsExpanded());
    // Set in the collapsed state as well, since the message concerns all systems and not just the
    // opened one.
    SetActive(_allSystemHiddenMessage, IsEverySystemHidden());
}

void BodySystemLayersPanel::RenderControl(BodySystemPanelState state) {
    const BodySystemsType system = state.CurrentBodySystemsType;
    if (!IsKnown(system)) return;
    // Has to come first: it activates the panel that fits, and the checks of IsShown below render
    // only what is active.
    ShowRefreshLayers(system, Layers().Get(system)->NeedsRefreshing());
    if (_separateLayersPanel->IsShown()) _separateLayersPanel->Render(state, SettingsOf(system));
    if (_plusMinusPanel->IsShown()) _plusMinusPanel->Render(state);
    if (_regionsLayersPanel && _regionsLayersPanel->IsShown()) _regionsLayersPanel->Render(state);
}

// Null means that the system has no buttons for single layers and gets the stepper. The pointer
// leads into the list of this panel.
const SeparateLayerSettings* BodySystemLayersPanel::SettingsOf(BodySystemsType type) const {
    const auto found = std::ranges::find(_separateLayerSettings, type, &SeparateLayerSettings::Type);
    return found == _separateLayerSettings.end() ? nullptr : &*found;
}

// At most one of the four is active. The need to refresh goes before all else; then regions get
// their own panel, systems with settings the layer buttons, and the others the stepper.
void BodySystemLayersPanel::ShowRefreshLayers(BodySystemsType type, bool needsRefresh) {
    const bool isRegions = type == BodySystemsType::Regions;
    const bool hasLayers = !needsRefresh && !isRegions;
    SetActive(_refreshButton, needsRefresh);
    SetActive(_separateLayersPanel, hasLayers && SettingsOf(type));
    SetActive(_plusMinusPanel, hasLayers && !SettingsOf(type));
    SetActive(_regionsLayersPanel, !needsRefresh && isRegions);
}

void BodySystemLayersPanel::OnRefreshLayersClicked(BodySystemsType systemType) {
    // Taken before the state is replaced, because the flag must be cleared on this entry
    // afterwards. The levels are set again as they are, so the click changes none of them.
    const BodySystemVisibilityState::Entry entry = Layers().Get(systemType);
    BodyModelManager::Instance().SetBodySystemsVisibilityState(Layers().ChangeLevels(systemType, entry->VisibleLevels));
    entry->SetNeedsRefreshing(false);  // earlier states share it
}

// The one layer of the regions belongs to the region lock.
void BodySystemLayersPanel::OnLayerKey(int delta) const {
    // Does not ask which control is shown, so the keys also step through a system that has
    // separate layer buttons. A collapsed panel ignores them.
    const BodySystemsType system = _currentState.CurrentBodySystemsType;
    if (_currentState.IsExpanded() && system != BodySystemsType::Regions)
        BodySystemLayersManager::Instance().SelectLayer(system, delta);
}

}  // namespace atlas
