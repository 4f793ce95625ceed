// How structures were displayed and selected before an action. The rules of undo show, hide and select; they do not
// know what had been faded or hidden already.
#pragma once

#include <utility>

#include "common/BodySystems.h"
#include "state/ModelObjects.h"

namespace atlas {

class PreviousDisplay {
public:
    PreviousDisplay() = default;
    static PreviousDisplay OfBody();

    // Forgets what the action on these objects has neither changed nor meant.
    void KeepWhatConcerns(const ModelObjectList& objects);
    void GiveBack() const;
    PreviousDisplay Mapped(const ModelObjectMapping& mapping) const;

private:
    std::vector<std::pair<ModelObjectPtr, SelectionType>> _types;
    SharedModelObjects _selected;
};

}  // namespace atlas
