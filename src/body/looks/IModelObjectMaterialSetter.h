// Dresses an object after every change of how it is displayed.
#pragma once

#include "body/model/ModelObject.h"

namespace atlas {

class IModelObjectMaterialSetter {
public:
    virtual ~IModelObjectMaterialSetter() = default;
    // With changeActiveState the object's node is also switched on or off. The target state is the interface state that
    // the caller is about to commit; without one the current state counts.
    virtual void SetMaterials(ModelObject& modelObject, bool changeActiveState,
                              const UIState* targetState = nullptr) = 0;
};

}  // namespace atlas
