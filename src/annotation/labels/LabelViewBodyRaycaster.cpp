#include "annotation/labels/LabelViewBodyRaycaster.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"

namespace atlas {

void LabelViewBodyRaycaster::SelectModelObject(engine::Vector2 screenPosition) {
    Reset();
    const engine::Camera* camera = GlobalState::MainCamera();
    const auto hit = camera ? engine::Rays::CastModel(camera->ScreenRay(screenPosition)) : std::nullopt;
    _lastSelected = hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
    if (!_lastSelected) return;
    _lastSelectedSelectionType = _lastSelected->GetSelectionType();
    _lastSelectedWorldHitPoint = hit->hitPoint;
    _lastSelected->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Selected);
}

void LabelViewBodyRaycaster::Reset() {
    if (const ModelObjectPtr last = std::exchange(_lastSelected, nullptr))
        last->SetSelectionType(ModelObjectMaterialSetter::Instance(), _lastSelectedSelectionType);
}

}  // namespace atlas
