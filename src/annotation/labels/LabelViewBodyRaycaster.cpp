#include "annotation/labels/LabelViewBodyRaycaster.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"

namespace atlas {

std::optional<LabelViewBodyRaycaster::Hit> LabelViewBodyRaycaster::Pick(engine::Vector2 screenPosition) {
    constexpr int MostSurfaces = 200;
    constexpr float BehindSurface = 0.01f;
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return std::nullopt;
    std::optional<Hit> faded;
    engine::Ray ray = camera->ScreenRay(screenPosition);
    for (int surface = 0; surface < MostSurfaces; ++surface) {
        const auto hit = engine::Rays::CastModel(ray);
        if (!hit) break;
        const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(hit->hitObject.Get());
        if (structure && !structure->IsFaded()) return Hit{structure, hit->hitPoint};
        if (structure && !faded) faded = Hit{structure, hit->hitPoint};
        ray.origin = hit->hitPoint + ray.direction * BehindSurface;
    }
    return faded;
}

void LabelViewBodyRaycaster::SelectModelObject(engine::Vector2 screenPosition) {
    Reset();
    _lastSelected = Pick(screenPosition);
    if (!_lastSelected) return;
    _mark.Show(*_lastSelected->structure, SelectionType::Selected);
}

void LabelViewBodyRaycaster::Reset() {
    _lastSelected.reset();
    _mark.End();
}

}  // namespace atlas
