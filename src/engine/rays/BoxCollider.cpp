#include "engine/rays/BoxCollider.h"

#include "engine/scene/Places.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

REGISTER_CLASS(BoxCollider);

void BoxCollider::SetSize(Vector3 size) {
    _size = size;
    Places::Changed();
}

void BoxCollider::SetCenter(Vector3 center) {
    _center = center;
    Places::Changed();
}

Matrix4 BoxCollider::HitMeshToWorld() const {
    return glm::scale(glm::translate(GetNode()->LocalToWorld(), _center), glm::abs(_size));
}

}  // namespace engine
