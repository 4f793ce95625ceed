#include "selection/OthersToggle.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/model/BodyModelManager.h"
#include "body/model/TypeChanges.h"
#include "interaction/selection/BodySceneActionController.h"

namespace atlas {

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

}  // namespace

// Asked at each change of the interface, while a tap on a structure hides and fades nothing.
bool OthersToggle::IsOn() const {
    if (std::exchange(_version, TypeChanges::Version()) != TypeChanges::Version())
        _hasAffected = std::ranges::any_of(Body().GetBodyModel().ModelObjects, [this](const auto& entry) {
            return WithoutMark(entry.second->GetSelectionType()) == _type;
        });
    return _hasAffected || !AllOthersIfAffected().empty();
}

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
