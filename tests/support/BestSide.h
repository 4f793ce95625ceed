// How well a structure is seen, against the best of the body's 26 sides from the same distance.
#pragma once

#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/rays/Rays.h"
#include "engine/render/MeshRenderer.h"

namespace support {

// A place on a surface, with its normal as long as the area that it stands for.
struct Spot {
    engine::Vector3 place, surface;
};

// Spread evenly over its surface, however large the faces of each part of it are.
inline std::vector<Spot> SpotsOn(const atlas::ModelObject& structure) {
    using engine::Vector3;
    constexpr int Spots = 300;
    struct Face {
        Vector3 a, toB, toC;
        float areaSoFar;
    };
    std::vector<Face> faces;
    float area = 0;
    for (const auto& renderer : structure.GetRenderers()) {
        const auto* shape = dynamic_cast<const engine::MeshRenderer*>(renderer.Get());
        if (!shape || !shape->SharedMesh()) continue;
        const std::vector<unsigned> corners = shape->SharedMesh()->Triangles();
        const auto corner = [&](std::size_t at) {
            return shape->GetNode()->PointToWorld(shape->SharedMesh()->Positions()[corners[at]]);
        };
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
            const Vector3 a = corner(i), toB = corner(i + 1) - a, toC = corner(i + 2) - a;
            area += glm::length(glm::cross(toB, toC)) / 2;
            faces.push_back({a, toB, toC, area});
        }
    }
    std::vector<Spot> spots;
    for (int i = 0; i < Spots && area > 0; ++i) {
        const float at = area * (static_cast<float>(i) + 0.5f) / Spots;
        const Face& face = *std::ranges::lower_bound(faces, at, {}, &Face::areaSoFar);
        engine::Vector2 share = glm::fract(static_cast<float>(i) * engine::Vector2(0.7548777f, 0.5698403f));
        if (share.x + share.y > 1) share = 1.0f - share;
        const Vector3 normal = glm::normalize(glm::cross(face.toB, face.toC));
        spots.push_back({face.a + share.x * face.toB + share.y * face.toC, normal * area / static_cast<float>(Spots)});
    }
    return spots;
}

// How large they are from that side, without what lies before them. From near by, the end of a long bone would count
// most. Faded structures cover nothing.
inline float SizeSeen(const std::vector<Spot>& spots, engine::Vector3 eye) {
    using engine::Vector3;
    constexpr float Touching = 0.03f;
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
    for (const auto& [place, surface] : spots) {
        if (isSeen(place)) size += std::abs(glm::dot(surface, glm::normalize(eye - place)));
    }
    return size;
}

// 1 also where no side shows more than a glimpse, as of what lies in something closed.
inline float ShareOfBestSide(const atlas::ModelObject& structure) {
    using engine::Vector3;
    constexpr float Glimpse = 1 / 16.0f;  // of all its surface: a quarter of what a ball shows
    const Vector3 eye = atlas::GlobalState::GetMainCameraPosition(), middle = structure.WorldBoundsCenter();
    const float distance = glm::distance(eye, middle);
    const std::vector<Spot> spots = SpotsOn(structure);
    // The camera would cut what it stands in.
    const auto isWithinBody = [&](Vector3 side) {
        constexpr float Outside = 300;
        return engine::Rays::CastModel({middle + side * (distance + Outside), -side}, Outside).has_value();
    };
    const engine::Node& body = *atlas::BodyModelManager::Instance().BodyModelNode();
    float best = 0;
    for (int x = -1; x <= 1; ++x)
        for (int y = -1; y <= 1; ++y)
            for (int z = -1; z <= 1; ++z) {
                if (x == 0 && y == 0 && z == 0) continue;
                const Vector3 side = glm::normalize(body.VectorToWorld(Vector3(x, y, z)));
                if (!isWithinBody(side)) best = std::max(best, SizeSeen(spots, middle + side * distance));
            }
    float surface = 0;
    for (const Spot& spot : spots) surface += glm::length(spot.surface);
    return best < Glimpse * surface ? 1 : SizeSeen(spots, eye) / best;
}

}  // namespace support
