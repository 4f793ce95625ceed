#include "selection/OthersToggle.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/model/BodyModelManager.h"
#include "interaction/selection/BodySceneActionController.h"

namespace atlas {

PreviousDisplay::Types OthersToggle::Affected(std::size_t atMost) const {
    const BodySceneActionController& actions = BodySceneActionController::Instance();
    if (const SomavistaAction* first = actions.NewestApplied(_action))
        return first->sceneAction == _action ? first->previous.WhatIsStill(_isAffected, atMost)
                                             : PreviousDisplay::Types();
    BodyModelManager& body = BodyModelManager::Instance();
    PreviousDisplay::Types all;
    for (const auto& [id, object] : body.GetBodyModel().ModelObjects) {
        const bool isOther = object->IsFinalBodyObject() && !IsSelectedType(object->Look().type) &&
                             object->IsVisibleInRegion() && object->IsVisibleInSex() &&
                             BodySystemLayersHelper::IsInShownLayer(*object, *body.GetBodySystemVisibilityState());
        if (!isOther) continue;
        if (!_isAffected(object->Look().type)) return {};
        all.emplace_back(object, SelectionType::Default);
    }
    return all;
}

void OthersToggle::TakeBack() const {
    SceneActionData data{.takesBack = _action};
    ModelObjectList objects;
    for (const auto& [object, type] : Affected(std::numeric_limits<std::size_t>::max())) {
        objects.push_back(object);
        data.types.push_back(type);
    }
    BodySceneActionController::Instance().MakeAction(SceneAction::Show, objects, true, nullptr,
                                                     std::make_shared<const SceneActionData>(std::move(data)));
}

}  // namespace atlas
