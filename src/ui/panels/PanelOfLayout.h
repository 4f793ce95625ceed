// Both layouts are built when the model scene loads; one is in use. This is the one way to its panels:
//
//     HelpPanel* HelpPanel::Instance() { return PanelOfLayout<HelpPanel>(); }
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Canvas;
}

namespace atlas {

// The phone's or the tablet's; in a scene without layouts its first canvas. Null when there is none.
engine::Canvas* MainCanvas();
engine::Node* MainCanvasNode();

// Who subscribes when it is created or started asks this first, so that its twin in the other layout stays quiet.
bool IsInLayoutInUse(const engine::Component& component);

// The first one below the main canvas, active or not; null where the layout has none.
template <class Panel>
Panel* PanelOfLayout() {
    static engine::Ref<engine::Node> layout;
    static engine::Ref<Panel> panel;
    engine::Node* present = MainCanvasNode();
    if (!panel || layout.Get() != present) {
        layout = present;
        panel = present ? present->GetBelow<Panel>(true) : nullptr;
    }
    return panel.Get();
}

}  // namespace atlas
