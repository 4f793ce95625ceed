/*
 * Answers the state layer's questions about the body by passing them on to the layers helper or to
 * the object itself.
 */
#include "body/model/BodySurroundings.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/model/ModelObject.h"

namespace atlas {

int BodySurroundings::NumberOfLevels(BodySystemsType system) const {
    return BodySystemLayersHelper::NumberOfLevels(system);
}

std::string BodySurroundings::ObjectId(const ModelObject& modelObject) const { return modelObject.ObjectId(); }

}  // namespace atlas
