/*
 * Ends an isolation and then selects the structures, saved to the history; an empty list leaves
 * both isolation and selection alone.
 */
#include "selection/SelectInWholeBody.h"

#include "body/model/BodyModelManager.h"
#include "interaction/selection/BodySceneActionController.h"

namespace atlas {

void SelectInWholeBody(ModelObjectList objects) {
    if (objects.empty()) return;
    BodyModelManager::Instance().DoDeisolate();
    BodySceneActionController::Instance().MakeAction(SceneAction::Select, objects, true);
}

}  // namespace atlas
