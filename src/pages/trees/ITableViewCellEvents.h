// A table that tells the panel around it what was tapped.
#pragma once

#include "engine/scene/Event.h"
#include "pages/trees/ContentItemType.h"

namespace atlas {

class ITableViewCellEvents {
public:
    virtual ~ITableViewCellEvents() = default;

    engine::Event<ContentItemType> OnCellSelected;
};

}  // namespace atlas
