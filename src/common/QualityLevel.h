// The levels of graphics quality, as the settings keep them.
#pragma once

#include <boost/describe.hpp>

namespace atlas {

enum class QualityLevel { VeryLow = -1, Low = 0, Medium = 1, High = 2, Extreme = 3 };
BOOST_DESCRIBE_ENUM(QualityLevel, VeryLow, Low, Medium, High, Extreme)

}  // namespace atlas
