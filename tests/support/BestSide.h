// How well a structure is seen, against the best of all sides from the same distance.
#pragma once

#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/rays/Rays.h"
#include "engine/render/MeshRenderer.h"

namespace support {

// Its size in the picture from there, without what lies before it. Faded structures cover nothing.
inline float SizeSeen(const atlas::ModelObject& structure, engine::Vector3 eye) {
    using engine::Vector3;
    constexpr float Touching = 0.03f;
    constexpr std::size_t Faces = 150;
    const auto isSeen = [&](Vector3 place) {
        const Vector3 direction = glm::normalize(place - eye);
        for (float passed = 0, all = glm::distance(place, eye) - Touching; passed < all;) {
            const auto hit = engine::Rays::CastModel({eye + direction * passed, direction}, all - passed);
            if (!hit) return true;
            const auto before = atlas::BodyModelManager::Instance().FindBy(hit->hitObject.Get());
            if (!atlas::Sight::LookOf(*before).IsFaded()) return false;
            passed += hit->hitDistance + Touching;
        }
        return true;
    };
    float size = 0;
    for (const auto& renderer : structure.GetRenderers()) {
        const auto* shape = dynamic_cast<const engine::MeshRenderer*>(renderer.Get());
        if (!shape || !shape->SharedMesh()) continue;
        const std::vector<unsigned> corners = shape->SharedMesh()->Triangles();
        const auto corner = [&](std::size_t at) {
            return shape->GetNode()->PointToWorld(shape->SharedMesh()->Positions()[corners[at]]);
        };
        const std::size_t step = 3 * (corners.size() / 3 / Faces + 1);
        for (std::size_t i = 0; i + 2 < corners.size(); i += step) {
            const Vector3 a = corner(i), b = corner(i + 1), c = corner(i + 2), middle = (a + b + c) / 3.0f;
            const float distance = glm::distance(eye, middle);
            const float face = std::abs(glm::dot(glm::cross(b - a, c - a), (eye - middle) / distance)) / 2;
            if (face > 0 && isSeen(middle)) size += face * static_cast<float>(step) / 3 / (distance * distance);
        }
    }
    return size;
}

// 1 also where no side shows more than next to nothing, as of what lies in something closed.
inline float ShareOfBestSide(const atlas::ModelObject& structure) {
    using engine::Vector3;
    const Vector3 eye = atlas::GlobalState::GetMainCameraPosition(), middle = structure.WorldBoundsCenter();
    const float distance = glm::distance(eye, middle);
    // The camera would cut what it stands in.
    const auto isWithinBody = [&](Vector3 side) {
        constexpr float Outside = 300;
        return engine::Rays::CastModel({middle + side * (distance + Outside), -side}, Outside).has_value();
    };
    float best = 0;
    for (int x = -1; x <= 1; ++x)
        for (int y = -1; y <= 1; ++y)
            for (int z = -1; z <= 1; ++z)
                if (const Vector3 side(x, y, z); side != Vector3(0) && !isWithinBody(glm::normalize(side)))
                    best = std::max(best, SizeSeen(structure, middle + glm::normalize(side) * distance));
    const Vector3 extents = 2.0f * structure.GetRenderer()->WorldBounds().extents;
    const float whole = std::max({extents.x * extents.y, extents.y * extents.z, extents.z * extents.x});
    constexpr float NextToNothing = 0.1f;
    return best * distance * distance < NextToNothing * whole ? 1 : SizeSeen(structure, eye) / best;
}

}  // namespace support
