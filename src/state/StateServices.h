// What the state's rules need to know of the folders built on top of this one. Each has an answer before it is bound.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "common/BodySystems.h"
#include "state/InfoPanelContentType.h"
#include "state/ModelObjects.h"

namespace atlas {

class ModelObject;
class SelectionState;
class UIState;

struct StateServices {
    // Whether a tap adds to the selection in place of replacing it.
    std::function<bool()> isMultiSelectionAllowed = [] { return false; };
    std::function<void(bool)> setMultiSelectionAllowed = [](bool) {};
    // The page of the single-selection view; none while that view is hidden.
    std::function<std::optional<InfoPanelContentType>(const ModelObjectList& selected)> shownInfoPage =
        [](const ModelObjectList&) { return std::nullopt; };
    // Deselects everything, ends an isolation and commits the state with the emptied selection.
    std::function<void(const UIState&)> deselectAll = &CommitWithoutSelection;
    // How many hierarchy levels a body system has; 0 when its hierarchy is empty.
    std::function<int(BodySystemsType)> numberOfLevels = [](BodySystemsType) { return 0; };
    // Flags the body systems of which a structure is hidden or shown otherwise than their layers say.
    std::function<void(const SelectionState&)> setDirtyLayers = [](const SelectionState&) {};
    std::function<std::string(const ModelObject&)> objectId = [](const ModelObject&) { return "object"; };

    static StateServices& Current();
    static void CommitWithoutSelection(const UIState& state);
};

}  // namespace atlas
