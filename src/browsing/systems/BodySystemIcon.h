// How a body system is called and drawn where it stands for itself.
#pragma once

#include <string>

#include "common/BodySystems.h"

namespace atlas {

class BodySystemIcon {
public:
    static std::string GetIconFromSystem(BodySystemsType system);  // a character of an icon font
    static std::string GetNameFromSystem(BodySystemsType system);  // in the user's language
};

}  // namespace atlas
