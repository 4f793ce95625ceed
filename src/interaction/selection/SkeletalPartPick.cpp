/*
 * Turns a hit on a bone into the database row of the part that was hit, with a colour as the link
 * between them. GetSelectedColor reads the colour from the bone's region texture, and
 * GetSkeletalPartHierarchy looks for a row that has it. IsBare and Shows tell a caller whether the
 * colour stands for a painted area and whether the bone displays it. Nothing is remembered between
 * the calls, so the caller carries the colour from one to the next. Row search and Shows take
 * their tolerance from the bone's special type.
 */
#include "interaction/selection/SkeletalPartPick.h"

#include "body/looks/ShaderManager.h"
#include "body/model/AreaRows.h"
#include "common/Utils3D.h"
#include "engine/base/Log.h"

namespace atlas::SkeletalPartPick {

using engine::Color;

namespace {

// Works in the bone's own space, so its place and turn in the scene do not matter. A left bone is
// plain where x is above 0, a right one where it is below; x = 0 counts as painted, and so does
// any place on a bone with another side.
bool IsOnPlainHalf(const ModelObject& bone, engine::Vector3 place) {
    const BodyObjectPosition side = bone.SpecialParameters().side;
    const float aside = bone.SceneNode()->PointToLocal(place).x;
    return (side == BodyObjectPosition::Left && aside > 0) || (side == BodyObjectPosition::Right && aside < 0);
}

}  // namespace

Color GetSelectedColor(const ModelObject& modelObject, const engine::MeshHit& hit) {
    // Has to come before the texture is read, which could hold a colour for this half as well.
    if (IsOnPlainHalf(modelObject, hit.hitPoint)) return NullColor;
    const auto material = ShaderManager::Instance().GetRendererSkeletalPartsSurfaces(modelObject, NullColor, {});
    const auto texture = material ? material->GetTexture(ShaderManager::ShaderRegionsTexture) : nullptr;
    if (!texture) {
        engine::LogError(
            engine::Format("texture is not returned from the shader: {0}", ShaderManager::ShaderRegionsTexture));
        return NullColor;
    }
    const engine::Vector2 place = hit.textureCoordinates;
    if (engine::Same(place, engine::Vector2(0)))
        engine::LogError("The hit coordinates are zero: the meshes for ray casts must be built again.");
    return texture->PixelAt(place.x, place.y);
}

// Alpha is set to 0 on both sides, so the comparison rests on red, green and blue.
bool IsBare(Color color) { return color.WithAlpha(0).ToHex() == NullColor.WithAlpha(0).ToHex(); }

bool Compare(Color baseColor, Color similar, float difference) {
    // Both bounds are open: with a = 0.5 and a difference of 0.25, 0.7 is near and 0.75 is not. A
    // difference of 0 matches nothing, not even the same value.
    const auto isNear = [&](float a, float b) { return a - difference < b && b < a + difference; };
    return isNear(baseColor.r, similar.r) && isNear(baseColor.g, similar.g) && isNear(baseColor.b, similar.b);
}

bool Shows(const ModelObject& bone, Color color) {
    // A display of a single part counts by the colour of that part. If the part is missing, the
    // bone's list of colours is used.
    const SkeletalPartPtr alone =
        IsOnlySelection(bone.SpecialType()) ? bone.SpecialTypeSkeletalHierarchyPart() : nullptr;
    const std::vector<Color> shown = alone ? std::vector{alone->GetColor()} : bone.SpecialParameters().colors;
    const float difference = ShaderManager::GetCompareValue(bone.SpecialType());
    // An empty list means no restriction, so any colour counts as shown.
    return shown.empty() || std::ranges::any_of(shown, [&](Color own) { return Compare(own, color, difference); });
}

SkeletalPartPtr GetSkeletalPartHierarchy(const ModelObject& modelObject, Color color, CoverType coverType) {
    engine::LogInfo([&] {
        return engine::Format("clicked on part color: {0},{1}, {2} hex: {3}", color.r * 255, color.g * 255,
                              color.b * 255, color.ToHex());
    });
    // For these two kinds a row's own cover type is not checked.
    const bool takesAll = coverType == CoverType::All || coverType == CoverType::IO;
    const std::vector<Color>& shown = modelObject.SpecialParameters().colors;
    const float difference = ShaderManager::GetCompareValue(modelObject.SpecialType());
    const auto matches = [&](const SkeletalPartPtr& part) {
        if (!takesAll && part->EnumCoverType() != coverType) return false;
        const Color partColor = Utils3D::HexToColor(part->ColorHex());
        // The row's colour must be in the list exactly; the tolerance applies to the colour that
        // was hit.
        if (!shown.empty() && std::find(shown.begin(), shown.end(), partColor) == shown.end()) return false;
        return Compare(partColor, color, difference);
    };
    const SkeletalPartList parts = AreaRows::On(modelObject, coverType);
    // The first match wins, not the nearest, so the order of the rows decides between similar
    // colours.
    const auto found = std::find_if(parts.begin(), parts.end(), matches);
    return found == parts.end() ? nullptr : *found;
}

bool IsCurrentCoverTypeShowing(const SkeletalPartHierarchy& part, CoverType current) {
    const CoverType own = part.EnumCoverType();
    switch (own) {
        case CoverType::IO:
            // IO rows stay out of the lists for All and AllLearning; the three kinds below appear
            // there as well as in their own list.
            return current == own;
        case CoverType::Foramen:
        case CoverType::Surface:
        case CoverType::Part:
            return current == own || current == CoverType::All || current == CoverType::AllLearning;
        default:
            engine::LogError("unkown partHierarchy visibility in the SkeletalPartController list: " +
                             part.DecoratedName() + "  " + part.DecoratedLatin());
            return false;
    }
}

SpecialSelection GetOnlySelection(CoverType coverType) {
    if (coverType == CoverType::Part) return SpecialSelection::PartOnly;
    if (coverType == CoverType::Surface) return SpecialSelection::SurfaceOnly;
    return SpecialSelection::Default;
}

bool IsOnlySelection(SpecialSelection display) {
    return display == SpecialSelection::PartOnly || display == SpecialSelection::SurfaceOnly;
}

}  // namespace atlas::SkeletalPartPick
