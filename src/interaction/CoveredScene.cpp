#include "interaction/CoveredScene.h"

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

namespace {

// In one of the zones for messages and forms, whoever it belongs to.
bool IsDialogShown() {
    constexpr std::array Zones{"DialogZone", "ColourDialog", "Dialog"};
    const engine::Node* canvas = MainCanvasNode();
    return canvas && std::ranges::any_of(Zones, [canvas](std::string_view name) {
               const engine::Node* zone = canvas->Find(name);
               return zone && zone->GetBelow<engine::Graphic>();
           });
}

}  // namespace

bool IsSceneCovered() {
    return IsDialogShown() || UIStateManager::Instance().CurrentState().HasPanelThat(PanelHabits::CoversBody);
}

}  // namespace atlas
