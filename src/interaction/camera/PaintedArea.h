// Where a part of a structure lies that is painted in a colour of its own.
#pragma once

#include <vector>

#include "engine/base/Maths.h"

namespace atlas {

class IBodySystemMemberPart;
class ModelObject;

namespace PaintedArea {

// Spread over it, in the space of the structure's node. Of two areas, one on each side, only that at which the part is
// looked at. None where nothing is painted in its colour.
std::vector<engine::Vector3> PlacesOf(const ModelObject& structure, const IBodySystemMemberPart& part);

}  // namespace PaintedArea

}  // namespace atlas
