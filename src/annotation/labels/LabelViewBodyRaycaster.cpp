/*
 * Turns places on the screen into hits on structures of the body and back. A ray through a place
 * gives the structure and the point that a label can hold on to, and a search over a structure's
 * own vertices finds where it can be seen when its pivot cannot. The static queries keep no state;
 * only a selection does, as the last hit and the mark on its structure, which are set and cleared
 * together.
 */
#include "annotation/labels/LabelViewBodyRaycaster.h"

#include "body/looks/Sight.h"
#include "body/shapes/ObjectHelper.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "interaction/touch/PointedAt.h"

namespace atlas {

std::optional<LabelViewBodyRaycaster::Hit> LabelViewBodyRaycaster::Pick(engine::Vector2 screenPosition) {
    const engine::Camera* camera = GlobalState::MainCamera();
    const auto found = camera ? PointedAt::On(camera->ScreenRay(screenPosition)) : std::nullopt;
    if (!found) return std::nullopt;
    return Hit{found->structure, found->hit.hitPoint, found->IsFaded()};
}

// Gives nothing in two cases: the pivot itself is seen, or no sampled place is. It needs a main
// camera, which it does not check as Pick does.
std::optional<LabelViewBodyRaycaster::Hit> LabelViewBodyRaycaster::BesidePivot(const ModelObjectPtr& structure) {
    constexpr std::size_t Samples = 200;
    const engine::Camera& camera = *GlobalState::MainCamera();
    const engine::Vector2 screen = engine::Device::ScreenSize(), pivot = camera.WorldToScreen(structure->WorldPivot());
    // What is faded lets the ray through to what lies behind it, but it can be pointed at wherever nothing covers it.
    const bool isFaded = Sight::LookOf(*structure).IsFaded();
    const engine::RayShapes shapes = structure->Shapes();
    const auto fadedAt = [&](engine::Vector2 place) -> std::optional<Hit> {
        const engine::Ray ray = camera.ScreenRay(place);
        const auto own = engine::Rays::CastShapes(shapes, ray);
        const auto solid = own ? PointedAt::On(ray) : std::nullopt;
        // Only something solid and nearer than the structure's own hit covers it; other faded
        // things in front do not.
        const bool isCovered = solid && !solid->IsFaded() && solid->hit.hitDistance < own->hitDistance;
        return own && !isCovered ? std::optional(Hit{structure, own->hitPoint, true}) : std::nullopt;
    };
    const auto seenAt = [&](engine::Vector2 place) -> std::optional<Hit> {
        if (!engine::Rect{0, 0, screen.x, screen.y}.Contains(place)) return std::nullopt;
        const std::optional<Hit> hit = isFaded ? fadedAt(place) : Pick(place);
        return hit && hit->structure == structure ? hit : std::nullopt;
    };
    if (seenAt(pivot)) return std::nullopt;

    const std::vector<engine::Vector3> vertices = ObjectHelper::GetVerticesInChildren(*structure->SceneNode());
    std::vector<engine::Vector2> places;
    // The step keeps the samples to 200 at most: 1000 vertices give a step of 6 and 167 places.
    for (std::size_t i = 0; i < vertices.size(); i += vertices.size() / Samples + 1)
        places.emplace_back(camera.WorldToScreen(vertices[i]));
    std::ranges::sort(places, {}, [&](engine::Vector2 place) { return glm::distance(place, pivot); });
    std::optional<Hit> atEdge;
    for (const engine::Vector2 place : places) {
        const auto hit = seenAt(place);
        // On a screen 1080 high this is about 6.5 pixels. The nearest place seen with that much
        // room on all four sides wins, else the nearest one seen at all.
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
    // Comes first, so that a miss leaves neither an old hit nor an old mark.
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
