// The nine points of a rectangle, row by row; texts, layout groups and list cells are aligned by them. The numbers are
// stored in scene files.
#pragma once

#include <boost/describe.hpp>

namespace engine {

enum class TextAnchor {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};
BOOST_DESCRIBE_ENUM(TextAnchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
                    LowerCenter, LowerRight)

// 0 left or lower, 0.5 centre, 1 right or upper.
inline float HorizontalFraction(TextAnchor anchor) { return static_cast<float>(static_cast<int>(anchor) % 3) / 2; }
inline float VerticalFraction(TextAnchor anchor) {
    const int row = static_cast<int>(anchor) / 3;
    return 1 - static_cast<float>(row) / 2;
}

}  // namespace engine
