/*
 * Finds the structure that a ray points at and can look through faded ones. On goes from surface
 * to surface until it meets a structure that is not faded; ByTap turns to it when the learning
 * panel is open and the first hit is faded, and otherwise keeps the first hit.
 */
#include "interaction/touch/PointedAt.h"

#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "engine/rays/Rays.h"
#include "state/UIStateManager.h"

namespace atlas {

// Needs a structure; On checks for one before it asks.
bool PointedAt::IsFaded() const { return Sight::LookOf(*structure).IsFaded(); }

std::optional<PointedAt> PointedAt::On(const engine::Ray& ray) {
    constexpr int MostSurfaces = 200;
    constexpr float BehindSurface = 0.01f;
    std::optional<PointedAt> faded;
    engine::Ray rest = ray;
    for (int surface = 0; surface < MostSurfaces; ++surface) {
        auto hit = engine::Rays::CastModel(rest);
        if (!hit) break;
        // Starts a little behind the surface, or the next cast could hit the same place again.
        rest.origin = hit->hitPoint + ray.direction * BehindSurface;
        // The cast measured from the shifted origin; callers need the distance from the start of
        // the whole ray.
        hit->hitDistance = glm::distance(ray.origin, hit->hitPoint);
        const PointedAt found{BodyModelManager::Instance().FindBy(hit->hitObject.Get()), *hit};
        if (found.structure && !found.IsFaded()) return found;
        // The nearest faded structure is kept as the answer in case nothing solid follows. Hits
        // that belong to no structure are passed through.
        if (found.structure && !faded) faded = found;
    }
    return faded;
}

std::optional<engine::MeshHit> PointedAt::ByTap(const engine::Ray& ray) {
    const auto first = engine::Rays::CastModel(ray);
    if (!first || !UIStateManager::Instance().CurrentState().GetLearningPanelState().IsOpened) return first;
    const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(first->hitObject.Get());
    if (!structure || !Sight::LookOf(*structure).IsFaded()) return first;
    // On has a result here: its first cast repeats this one and meets the same faded structure,
    // which it returns at the least.
    return On(ray)->hit;
}

}  // namespace atlas
