/*
 * Judges whether a structure's look, region or sex keeps it from sight, and shows it again by
 * setting a selection type that is not a hidden one.
 */
#include "body/looks/BeneathViews.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/ModelObject.h"

namespace atlas {

bool IsHiddenBeneath(const ModelObject& object) {
    return IsHiddenType(object.Look().type) || !object.IsVisibleInRegion() || !object.IsVisibleInSex();
}

void Reveal(ModelObject& object) {
    const SelectionType type = object.Look().type;
    if (object.IsHidden())
        object.SetSelectionType(ModelObjectMaterialSetter::Instance(),
                                IsHiddenType(type) ? SelectionType::Default : type);
}

}  // namespace atlas
