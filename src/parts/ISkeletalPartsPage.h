// What the info panel needs of the page of a bone's parts, beyond what every page can do.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/scene/Event.h"
#include "pages/IControllerContentPanel.h"

namespace atlas {

class ISkeletalPartsPage : public IControllerContentPanel {
public:
    using CoverType = SkeletalPartHierarchy::CoverType;

    virtual CoverType CurrentCoverType() const = 0;  // the kind of parts that is listed
    virtual void SwitchCoverType(CoverType coverType) = 0;

    engine::Event<CoverType> OnSwitchedCoverType;
    engine::Event<const SkeletalPartPtr&> OnPartSelectionChange;  // null: no part is chosen any more
};

}  // namespace atlas
