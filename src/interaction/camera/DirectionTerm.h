// The sides from which the body is looked at.
#pragma once

#include "engine/base/Maths.h"

#include <boost/describe.hpp>

namespace engine {
class Node;
}

namespace atlas {

enum class DirectionTerm {
    Default = 0,
    Anterior = 1,
    LateralLeft = 2,
    LateralRight = 3,
    Posterior = 4,
    Inferior = 5,
    Superior = 6,
};
BOOST_DESCRIBE_ENUM(DirectionTerm, Default, Anterior, LateralLeft, LateralRight, Posterior, Inferior, Superior)

// How the body is turned, in degrees, to show this side to the camera.
engine::Vector3 GetMainModelRotationVector(DirectionTerm term);
// Where this side of the node points in the world; zero for Default.
engine::Vector3 DirectionPosition(const engine::Node& node, DirectionTerm term);

}  // namespace atlas
