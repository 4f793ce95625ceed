// The space within a turned box, as Rays::OverlapSpace takes it.
#pragma once

#include <vector>

#include "engine/base/Maths.h"

namespace support {

inline std::vector<engine::Plane> PlanesOfBox(engine::Vector3 center, engine::Vector3 halfExtents,
                                              engine::Quaternion rotation) {
    const glm::mat3 turn(rotation);
    std::vector<engine::Plane> planes;
    for (int axis = 0; axis < 3; ++axis)
        for (const engine::Vector3 inwards : {turn[axis], -turn[axis]})
            planes.push_back({inwards, halfExtents[axis] - glm::dot(inwards, center)});
    return planes;
}

}  // namespace support
