/*
 * Builds a region from its content row, which supplies its id, body system and texts.
 */
#include "body/model/BodyRegion.h"

#include <stdexcept>

#include "content/rows/ObjectContents.h"

namespace atlas {

BodyRegion::BodyRegion(std::shared_ptr<BodyRegionContentObject> content)
    : ModelObject(content->ModelObjectId()), _bodySystem(content->BodySystemType) {
    // Moved only now, after the initialisers have read it.
    SetTexts(std::move(content));
}

ModelObjectList BodyRegion::GetSkeletalExternalObjects(const BodyModel&) const {
    throw std::logic_error("Body System does not have external objects!");
}

}  // namespace atlas
