// What the state's rules need to know of the rest of the program. The shell binds it; tests bind their own.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "common/BodySystems.h"
#include "state/InfoPanelContentType.h"

namespace atlas {

class ModelObject;
class UIState;

class StateSurroundings {
public:
    virtual ~StateSurroundings() = default;

    // Whether a tap adds to the selection in place of replacing it.
    virtual bool IsMultiSelectionAllowed() const { return false; }
    virtual void SetMultiSelectionAllowed(bool) {}
    // The page of the single-selection view; none while that view is hidden.
    virtual std::optional<InfoPanelContentType> ShownInfoPage() const { return std::nullopt; }
    // Deselects everything, ends an isolation and commits the state with the emptied selection.
    virtual void DeselectAll(const UIState& state);
    // How many hierarchy levels a body system has; 0 when its hierarchy is empty.
    virtual int NumberOfLevels(BodySystemsType) const { return 0; }
    virtual std::string ObjectId(const ModelObject&) const { return "object"; }

    static StateSurroundings& Current();
    static void Set(std::shared_ptr<StateSurroundings> surroundings);
};

}  // namespace atlas
