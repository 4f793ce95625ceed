// A page or list in which the user chooses a part of a structure, for whoever names that part elsewhere.
#pragma once

#include <string>

#include "engine/base/Color.h"
#include "engine/scene/Event.h"

namespace atlas {

class IPartChoices {
public:
    virtual ~IPartChoices() = default;

    // The part's name, a second line, and its colour. Both texts are empty when no part is chosen any more.
    engine::Event<const std::string&, const std::string&, engine::Color> OnPartSelectionChange;
};

}  // namespace atlas
