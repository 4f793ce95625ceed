/*
 * Describes a box as the common cube mesh with a matrix made from size and center; both setters
 * report the change to ShapeBoxes.
 */
#include "engine/rays/BoxCollider.h"

#include "engine/rays/ShapeBoxes.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

REGISTER_CLASS(BoxCollider);

void BoxCollider::SetSize(Vector3 size) {
    _size = size;
    ShapeBoxes::Changed(*GetNode());
}

void BoxCollider::SetCenter(Vector3 center) {
    _center = center;
    ShapeBoxes::Changed(*GetNode());
}

// Scales first, then moves: with size -2 and center 3, 0.5 goes to 0.5 * 2 + 3 = 4. The absolute
// size keeps the box from being mirrored.
Matrix4 BoxCollider::HitMeshToPlace() const { return glm::scale(glm::translate(Matrix4(1), _center), glm::abs(_size)); }

}  // namespace engine
