// What the authoring tools share: the present view in the terms in which rows store it, and the way to the database.
#pragma once

#include <functional>

#include "engine/base/Maths.h"

namespace atlas {

class IBodySystemMemberPart;
class ModelObject;

namespace Authoring {

// From a place in the world to the camera, in the structure's own space.
engine::Vector3 TowardsCamera(const ModelObject& object, engine::Vector3 place);
// In degrees. A mirrored copy shares its rows with the original, so this is how that one would stand.
engine::Vector3 BodyRotationFor(const ModelObject& object);
// The area lies at this place in the world, and is looked at as it is now.
void StoreView(IBodySystemMemberPart& area, const ModelObject& bone, engine::Vector3 place);
// False, and a message for the user, when that is no administrator or the database could not be written.
bool Save(const std::function<void()>& write);

}  // namespace Authoring

}  // namespace atlas
