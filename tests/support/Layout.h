// The nodes of the layout in use.
#pragma once

#include "ui/panels/PanelOfLayout.h"

// By its path from the canvas, or from one of the zones: "Actions/Hide".
inline engine::Node* FindInLayout(std::string_view path) {
    engine::Node* canvas = atlas::MainCanvasNode();
    if (engine::Node* node = canvas->Find(path)) return node;
    for (engine::Node* zone : canvas->Children())
        if (engine::Node* node = zone->Name().ends_with("Zone") ? zone->Find(path) : nullptr) return node;
    return nullptr;
}
