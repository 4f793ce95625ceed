/*
 * Finds the triangles of a structure whose colour in a region texture matches that of a part, and
 * gives their middles as points in the space of the structure's node. The texture and the
 * tolerance for the comparison come from ShaderManager for the same kind of display. If the part's
 * hit position lies clearly off the middle, the points on the other side are dropped.
 */
#include "interaction/camera/PaintedArea.h"

#include "body/looks/ShaderManager.h"
#include "content/rows/AbstractObjectContent.h"
#include "content/rows/IBodySystemMemberPart.h"
#include "engine/render/MeshRenderer.h"
#include "interaction/selection/SkeletalPartPick.h"

namespace atlas {

using engine::Vector2;
using engine::Vector3;

namespace {

// An area across the middle has its pin there.
void KeepSideOf(Vector3 pin, std::vector<Vector3>& places) {
    // Measured against the widest place: with places out to x = 10, a pin at 4 drops those with
    // negative x, while one at 2 keeps both sides. Places at x = 0 stay in either case.
    constexpr float Aside = 0.3f;
    float widest = 0;
    for (const Vector3 place : places) widest = std::max(widest, std::abs(place.x));
    if (std::abs(pin.x) > Aside * widest) std::erase_if(places, [&](Vector3 place) { return place.x * pin.x < 0; });
}

}  // namespace

std::vector<Vector3> PaintedArea::PlacesOf(const ModelObject& structure, const IBodySystemMemberPart& part) {
    const auto* row = dynamic_cast<const AbstractObjectContent*>(&part);
    const SpecialSelection display = row ? AbstractObjectContent::FromType(row->Type) : SpecialSelection::Default;
    const auto picture = ShaderManager::LoadRegionsTexture(structure, display);
    if (!picture) return {};
    const float difference = ShaderManager::GetCompareValue(display);
    std::vector<Vector3> places;
    for (const auto& renderer : structure.GetRenderers()) {
        const auto* shape = dynamic_cast<const engine::MeshRenderer*>(renderer.Get());
        if (!shape || !shape->SharedMesh() || shape->SharedMesh()->UV().empty()) continue;
        const std::vector<Vector3>& points = shape->SharedMesh()->Positions();
        const std::vector<Vector2>& onPicture = shape->SharedMesh()->UV();
        const std::vector<unsigned> corners = shape->SharedMesh()->Triangles();
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
            const auto middleOf = [&](const auto& values) {
                return (values[corners[i]] + values[corners[i + 1]] + values[corners[i + 2]]) / 3.0f;
            };
            // One sample, at the mean of the three corners' texture coordinates, decides for the
            // whole triangle.
            const Vector2 texel = middleOf(onPicture);
            if (!SkeletalPartPick::Compare(part.GetColor(), picture->PixelAt(texel.x, texel.y), difference)) continue;
            places.push_back(structure.SceneNode()->PointToLocal(shape->GetNode()->PointToWorld(middleOf(points))));
        }
    }
    KeepSideOf(part.HitPosition, places);
    return places;
}

}  // namespace atlas
