/*
 * Gives each side of the body as numbers in two ways: as fixed Euler angles that turn the body
 * itself, and as a direction read from the present axes of a node, which changes as that node
 * turns.
 */
#include "interaction/camera/DirectionTerm.h"

#include "engine/scene/Node.h"

namespace atlas {

using engine::Vector3;

Vector3 GetMainModelRotationVector(DirectionTerm term) {
    switch (term) {
        case DirectionTerm::Anterior:
            // A full turn leaves the same attitude as none, just as -270 below amounts to 90.
            return {0, 360, 0};
        case DirectionTerm::LateralLeft:
            return {0, -270, 0};
        case DirectionTerm::LateralRight:
            return {0, -90, 0};
        case DirectionTerm::Inferior:
            return {90, -180, 0};
        case DirectionTerm::Superior:
            return {-90, -180, 0};
        // Default shares the turn for Posterior, though DirectionPosition gives it no direction.
        case DirectionTerm::Default:
        case DirectionTerm::Posterior:
            break;
    }
    return {0, -180, 0};
}

Vector3 DirectionPosition(const engine::Node& node, DirectionTerm term) {
    switch (term) {
        case DirectionTerm::Anterior:
            return node.ForwardAxis();
        case DirectionTerm::Posterior:
            return -node.ForwardAxis();
        case DirectionTerm::LateralLeft:
            return -node.RightAxis();
        case DirectionTerm::LateralRight:
            return node.RightAxis();
        case DirectionTerm::Superior:
            return node.UpAxis();
        case DirectionTerm::Inferior:
            return -node.UpAxis();
        case DirectionTerm::Default:
            break;
    }
    return Vector3(0);
}

}  // namespace atlas
