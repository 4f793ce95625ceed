#include "selection/OthersToggle.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/model/BodyModelManager.h"
#include "interaction/selection/BodySceneActionController.h"

namespace atlas {

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

}  // namespace

ModelObjectList OthersToggle::Affected() const {
    ModelObjectList affected;
    for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
        if (WithoutMark(object->GetSelectionType()) == _type) affected.push_back(object);
    return affected.empty() ? AllOthersIfAffected() : affected;
}

// Older ePosters do not tell others from what was hidden or faded one by one.
ModelObjectList OthersToggle::AllOthersIfAffected() const {
    const auto& layers = *Body().GetBodySystemVisibilityState();
    ModelObjectList others;
    for (const auto& [id, object] : Body().GetBodyModel().ModelObjects) {
        if (!object->IsFinalBodyObject() || object->IsSelected()) continue;
        if (!object->IsVisibleInRegion() || !object->IsVisibleInSex()) continue;
        if (!BodySystemLayersHelper::IsInShownLayer(*object, layers)) continue;
        const bool isAffected = IsHiddenType(_type) ? object->IsHiddenType() : object->IsFaded();
        if (!isAffected) return {};
        others.push_back(object);
    }
    return others;
}

// What was faded when it was hidden is faded again.
void OthersToggle::TakeBack() const {
    const ModelObjectList affected = Affected();
    SceneActionData data;
    for (const ModelObjectPtr& object : affected) data.types.push_back(object->TypeBeneath());
    BodySceneActionController::Instance().MakeAction(SceneAction::Show, affected, true, nullptr,
                                                     std::make_shared<const SceneActionData>(std::move(data)));
}

}  // namespace atlas
