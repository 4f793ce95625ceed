#include "parts/FadedMuscles.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"

namespace atlas {

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

}  // namespace

void FadedMuscles::Fade(const ModelObjectPtr& muscle) {
    if (!muscle) return;
    if (_faded.empty())
        BodyModelManager::OnModelObjectsReplaced().Add(this, [this](const ModelObjectMapping& mapping) {
            for (Faded& faded : _faded) faded.muscle = mapping(faded.muscle);
        });
    if (std::ranges::find(_faded, muscle, &Faded::muscle) == _faded.end())
        _faded.push_back({muscle, muscle->GetSelectionType(), Body().IsIsolationMode()});
    muscle->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Fade);
    muscle->EnableCollider(false);
}

void FadedMuscles::ShowMuscles(const ModelObject& bone, const std::string& muscleId) {
    const ModelObjectPtr modelled = Body().FindBy(muscleId);
    const ModelObjectPtr mirrored = Body().FindBy(muscleId + std::string(CLONED_NAME_SUFFIX));
    if (bone.BodyPosition() != BodyObjectPosition::Right) Fade(modelled);
    if (bone.BodyPosition() != BodyObjectPosition::Left) Fade(mirrored ? mirrored : modelled);
}

void FadedMuscles::ShowAsBefore() {
    for (const auto& [muscle, previous, wasIsolationMode] : _faded) {
        // The beginning or end of an isolation has dressed every structure anew, and that holds.
        if (muscle && muscle->GetSelectionType() == SelectionType::Fade && wasIsolationMode == Body().IsIsolationMode())
            muscle->SetSelectionType(ModelObjectMaterialSetter::Instance(), previous);
    }
}

void FadedMuscles::HideVisibleMuscles() {
    ShowAsBefore();
    BodyModelManager::OnModelObjectsReplaced().RemoveAllOf(this);
    for (const Faded& faded : std::exchange(_faded, {}))
        if (faded.muscle) faded.muscle->EnableCollider(true);
}

}  // namespace atlas
