#include "engine/rays/BoxCollider.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

REGISTER_CLASS(BoxCollider);

Matrix4 BoxCollider::HitMeshToWorld() const {
    return glm::scale(glm::translate(GetNode()->LocalToWorld(), _center), glm::abs(_size));
}

}  // namespace engine
