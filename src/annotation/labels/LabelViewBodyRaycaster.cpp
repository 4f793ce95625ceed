#include "annotation/labels/LabelViewBodyRaycaster.h"

#include "annotation/PointedAt.h"
#include "body/looks/Sight.h"
#include "body/shapes/ObjectHelper.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"

namespace atlas {

std::optional<LabelViewBodyRaycaster::Hit> LabelViewBodyRaycaster::Pick(engine::Vector2 screenPosition) {
    const engine::Camera* camera = GlobalState::MainCamera();
    const auto found = camera ? PointedAt::On(camera->ScreenRay(screenPosition)) : std::nullopt;
    if (!found) return std::nullopt;
    return Hit{found->structure, found->hit.hitPoint, found->IsFaded()};
}

std::optional<LabelViewBodyRaycaster::Hit> LabelViewBodyRaycaster::BesidePivot(const ModelObjectPtr& structure) {
    constexpr std::size_t Samples = 200;
    const engine::Camera& camera = *GlobalState::MainCamera();
    const engine::Vector2 screen = engine::Device::ScreenSize(), pivot = camera.WorldToScreen(structure->WorldPivot());
    const auto seenAt = [&](engine::Vector2 place) {
        const auto hit = engine::Rect{0, 0, screen.x, screen.y}.Contains(place) ? Pick(place) : std::nullopt;
        return hit && hit->structure == structure ? hit : std::nullopt;
    };
    if (Sight::LookOf(*structure).IsFaded() || seenAt(pivot)) return std::nullopt;

    const std::vector<engine::Vector3> vertices = ObjectHelper::GetVerticesInChildren(*structure->SceneNode());
    std::vector<engine::Vector2> places;
    for (std::size_t i = 0; i < vertices.size(); i += vertices.size() / Samples + 1)
        places.emplace_back(camera.WorldToScreen(vertices[i]));
    std::ranges::sort(places, {}, [&](engine::Vector2 place) { return glm::distance(place, pivot); });
    std::optional<Hit> atEdge;
    for (const engine::Vector2 place : places) {
        const auto hit = seenAt(place);
        const float air = 0.006f * screen.y;
        const auto isWithin = [&](engine::Vector2 side) { return seenAt(place + side * air).has_value(); };
        if (hit && std::ranges::all_of(std::array<engine::Vector2, 4>{{{0, 1}, {0, -1}, {1, 0}, {-1, 0}}}, isWithin))
            return hit;
        if (!atEdge) atEdge = hit;
    }
    return atEdge;
}

bool LabelViewBodyRaycaster::IsAway(const ModelObject& structure) {
    const bool isHidden = structure.LastingLook().IsHidden() || !structure.IsVisibleInRegion();
    return !structure.IsVisibleInSex() || (isHidden && !Sight::Shows(structure));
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
