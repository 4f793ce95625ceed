/*
 * Finds the main canvas, asking the service in GlobalState first and searching the scene only when
 * that is unset or gives null. The canvas is looked up anew at each call.
 */
#include "ui/panels/PanelOfLayout.h"

#include "common/GlobalState.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"

namespace atlas {

engine::Canvas* MainCanvas() {
    const auto& ofLayout = GlobalState::GetServices().mainCanvas;
    if (engine::Canvas* canvas = ofLayout ? ofLayout() : nullptr) return canvas;
    for (engine::Canvas* canvas : engine::FindAll<engine::Canvas>())
        if (canvas->IsRoot()) return canvas;
    return nullptr;
}

engine::Node* MainCanvasNode() {
    const engine::Canvas* canvas = MainCanvas();
    return canvas ? canvas->GetNode() : nullptr;
}

// Climbs from the component's own node to the root. Without a main canvas the answer is false, as
// the loop stops before a null node is compared.
bool IsInLayoutInUse(const engine::Component& component) {
    const engine::Node* layout = MainCanvasNode();
    for (const engine::Node* node = component.GetNode(); node; node = node->Parent())
        if (node == layout) return true;
    return false;
}

}  // namespace atlas
