/*
 * Offers a toggle for each style and passes the chosen one to EnvironmentStyleManager. The toggles
 * are then set from the style in force, at the start and after each change, so a change from
 * elsewhere shows here as well. Opening and closing follow the interface state.
 */
#include "settings/StylesPanel.h"

#include <stdexcept>

#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/SelectionTypes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(StylesPanel);

namespace {

// The first gap ends Initialize by an exception: earlier selectors are already wired, while later
// ones, the confirm button and the following of the state are not.
void Check(const StylesPanel::StyleSelector& selector) {
    if (!selector.style) throw std::runtime_error("An EnvironmentStyle has to be set for the styleSelector");
    if (!selector.button) throw std::runtime_error("A toggle button has to be set for the styleSelector");
    if (!selector.buttonLabel) throw std::runtime_error("A buttonLabel text has to be set for the styleSelector");
}

void Leave() { UIStateManager::Instance().ClickedOnStylesPanelButton(); }

}  // namespace

void StylesPanel::Initialize() {
    EnvironmentStyleManager::SetupFromSettings();  // first: the body has no textures without it
    for (const StyleSelector& selector : styleSelectors) Offer(selector);
    ShowStyleInForce();
    EnvironmentStyleManager::OnStyleChanged().Add(this, &StylesPanel::ShowStyleInForce);
    BindClick(confirmButton, this, &Leave);
    FollowState(this, [this](const UIState& state) { Follow(state.IsStylesPanelOpened()); });
}

void StylesPanel::Offer(const StyleSelector& selector) {
    Check(selector);
    SetText(selector.buttonLabel, selector.style->Name());  // stays where the content has no translation
    SetTextKey(selector.buttonLabel, "Style_" + selector.style->Name());
    selector.button->OnValueChanged.RemoveAllListeners();
    selector.button->OnValueChanged.Add(this, [this, selector](bool isOn) { OnStyleButtonClicked(selector, isOn); });
}

void StylesPanel::OnStyleButtonClicked(const StyleSelector& selector, bool isOn) {
    // A toggle that goes off is ignored; the style changes through the one that goes on.
    if (isOn) EnvironmentStyleManager::ChangeStyle(*selector.style, false);
}

void StylesPanel::ShowStyleInForce() {
    const EnvironmentStyle* inForce = SelectionTypes::Instance()->EnvironmentStyle;
    // Silently, because this also runs from OnStyleChanged, and a toggle that reported itself
    // would ask for the style again.
    for (const StyleSelector& selector : styleSelectors)
        selector.button->SetIsOnSilently(selector.style.Get() == inForce);
}

void StylesPanel::Follow(bool isOpen) {
    if (isOpen) {
        ShowPanel([this] { SetActive(confirmButton, true); });
        return;
    }
    // Hidden before the panel closes, whereas on opening it waits for the callback of ShowPanel.
    SetActive(confirmButton, false);
    ClosePanel();
}

}  // namespace atlas
