/*
 * Fills the callbacks through which the interface state asks the body for level counts and object
 * ids, and has layers marked as dirty.
 */
#include "body/model/BindBody.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/model/ModelObject.h"
#include "state/SelectionState.h"
#include "state/StateServices.h"

namespace atlas {

// Has to run before the state calls them; a second run merely sets them again.
void BindBody() {
    StateServices& state = StateServices::Current();
    state.numberOfLevels = [](BodySystemsType system) { return BodySystemLayersHelper::NumberOfLevels(system); };
    state.setDirtyLayers = [](const SelectionState& selection) {
        BodySystemLayersHelper::SetDirtyLayers(*selection.BodySystemsVisibilityState());
    };
    state.objectId = [](const ModelObject& modelObject) { return modelObject.ObjectId(); };
}

}  // namespace atlas
