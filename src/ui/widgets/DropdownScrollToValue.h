// Scrolls the open list of the drop-down on its node to the chosen entry.
#pragma once

#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

namespace atlas {

class DropdownScrollToValue : public engine::Component, public engine::IPointerClick {
public:
    void OnPointerClick(const engine::PointerData& data) override;

    BOOST_DESCRIBE_CLASS(DropdownScrollToValue, (engine::Component), (), (), ())

private:
    engine::Routine ScrollToValue();
};

}  // namespace atlas
