/*
 * Fades muscles and switches off their colliders, and keeps a list of them so that
 * HideVisibleMuscles can undo both.
 */
#include "parts/FadedMuscles.h"

#include "body/model/BodyModelManager.h"

namespace atlas {

void FadedMuscles::Fade(const ModelObjectPtr& muscle) {
    if (!muscle) return;
    if (_muscles.empty())
        BodyModelManager::OnModelObjectsReplaced().Add(this, [this](const ModelObjectMapping& mapping) {
            // A replaced body brings new objects; without this the list would hold on to the old
            // ones. Those without a successor become null and are dropped.
            for (ModelObjectPtr& faded : _muscles) faded = mapping(faded);
            std::erase(_muscles, nullptr);
        });
    if (!Contains(_muscles, muscle)) _muscles.push_back(muscle);
    _view.Show(*muscle, SelectionType::Fade);
    muscle->EnableCollider(false);
}

void FadedMuscles::ShowMuscles(const ModelObject& bone, const std::string& muscleId) {
    BodyModelManager& body = BodyModelManager::Instance();
    const ModelObjectPtr modelled = body.FindBy(muscleId);
    const ModelObjectPtr mirrored = body.FindBy(muscleId + std::string(CLONED_NAME_SUFFIX));
    if (bone.BodyPosition() != BodyObjectPosition::Right) Fade(modelled);
    // Without a mirrored twin, a bone in the middle fades the same muscle twice, but it is listed
    // once.
    if (bone.BodyPosition() != BodyObjectPosition::Left) Fade(mirrored ? mirrored : modelled);
}

void FadedMuscles::HideVisibleMuscles() {
    _view.End();
    BodyModelManager::OnModelObjectsReplaced().RemoveAllOf(this);
    for (const ModelObjectPtr& muscle : std::exchange(_muscles, {})) muscle->EnableCollider(true);
}

}  // namespace atlas
