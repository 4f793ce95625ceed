/*
 * Gives a pin's stored position and rotation in usable form, with the origin and the identity to
 * fall back on.
 */
#include "annotation/pins/CustomPin.h"

#include "annotation/StoredVector.h"

namespace atlas {

engine::Vector3 CustomPin::Position() const { return UsableVector(serializablePosition).value_or(engine::Vector3(0)); }

engine::Quaternion CustomPin::Rotation() const {
    const engine::Quaternion stored = serializableRotation.value_or(SomaQuaternion()).GetQuaternion();
    const float length = glm::length(stored);
    // Zero, infinite and NaN lengths are not normal, and dividing by them would give no rotation.
    return std::isnormal(length) ? stored / length : engine::Quaternion(1, 0, 0, 0);
}

}  // namespace atlas
