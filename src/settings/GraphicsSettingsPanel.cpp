/*
 * Puts the two switches on the quality in force and lets each bring its own level when it goes on.
 */
#include "settings/GraphicsSettingsPanel.h"

#include "body/looks/QualityManager.h"
#include "engine/ui/Toggle.h"

namespace atlas {

REGISTER_CLASS(GraphicsSettingsPanel);

void GraphicsSettingsPanel::Initialize() {
    const QualityLevel present = QualityManager::GetQuality();
    const auto offer = [&](engine::Toggle& toggle, QualityLevel level) {
        // Set silently, since showing the level must not set it. Below High neither switch stands
        // for it.
        if (present >= QualityLevel::High) toggle.SetIsOnSilently(present == level);
        toggle.OnValueChanged.RemoveAllListeners();
        toggle.OnValueChanged.Add(this, [level](bool isOn) {
            if (isOn) QualityManager::SetQuality(level);
        });
    };
    offer(*_highGraphics, QualityLevel::High);
    offer(*_extremeGraphics, QualityLevel::Extreme);
}

}  // namespace atlas
