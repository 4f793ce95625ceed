/*
 * Hides the badge at the start if it belongs to another version or its feature was already seen;
 * otherwise the subclass listens to its widget. The first use goes to OnUsed, which stores the
 * feature as seen, explains it and hides the badge.
 */
#include "help/tutorial/NewFeatureMarkers.h"

#include "common/LocalizationManager.h"
#include "common/SettingsStore.h"
#include "engine/app/Device.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "help/tutorial/NewFeatureTextPanel.h"

namespace atlas {

REGISTER_CLASS(NewFeatureButton);
REGISTER_CLASS(NewFeatureToggle);

bool NewFeatureMarker::CheckIfAlreadySeen() const {
    return _version != engine::Device::Facts().version || SettingsStore::HasUserSeenFeature(_featureName);
}

void NewFeatureMarker::OnStart() {
    if (CheckIfAlreadySeen()) return GetNode()->SetActive(false);
    Listen();
}

void NewFeatureMarker::OnUsed(const std::string& explanation) {
    // The listener remains bound after the first use, so later ones must end here.
    if (std::exchange(_wasUsed, true)) return;
    // Stored before the panel is looked up, so the feature counts as seen even without one.
    SettingsStore::CreateSeenFeature(_featureName);
    if (NewFeatureTextPanel* panel = NewFeatureTextPanel::Instance()) panel->Show(explanation);
    GetNode()->SetActive(false);
}

// Bound as a scene file would, so that the listener stays when the widget's panel replaces its own.
void NewFeatureButton::Listen() {
    if (_targetButton) _targetButton->OnClick.Bind(this, [this] { OnTargetButtonClick(); });
}

void NewFeatureToggle::Listen() {
    if (_targetToggle) _targetToggle->OnValueChanged.Bind(this, [this](bool isOn) { OnTargetToggleClick(isOn); });
}

void NewFeatureButton::OnTargetButtonClick() { OnUsed(Localized(_text)); }

void NewFeatureToggle::OnTargetToggleClick(bool) {
    const std::string explanation = Localized(_text);
    // Falls back to the key itself when there is no translation.
    OnUsed(explanation.empty() ? _text : explanation);
}

}  // namespace atlas
