// The colours that tell the rows of a list apart.
#pragma once

#include <vector>

#include <boost/describe.hpp>

#include "engine/base/Color.h"

namespace atlas {

struct ColorsSetup {
    std::vector<engine::Color> _colorLookup;
};
BOOST_DESCRIBE_STRUCT(ColorsSetup, (), (_colorLookup))

// Empty, and an error in the log, when the program has no such table.
const std::vector<engine::Color>& ColorLookup();

}  // namespace atlas
