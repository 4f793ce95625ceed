/*
 * Builds the materials for the display states of structures. Faded, selected and coloured ones
 * share one path: it applies the overrides, looks in the current style and then in the default
 * resources, and yields a copy which the caller fills with textures or colour. Materials for
 * regions and for painting start from a copy of the one that SelectionTypes provides. The
 * overrides last between calls, and a change to them dresses the structures again that are seen in
 * other than their default look.
 */
#include "body/looks/ShaderManager.h"

#include "body/looks/Flickering.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/SelectionTypes.h"
#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"

namespace atlas {

using MaterialPtr = ShaderManager::MaterialPtr;

ShaderManager& ShaderManager::Instance() { return engine::Single<ShaderManager>::Instance(); }

// Insertions and origins are compared at 0.05, every other display at 0.1, even one that has no
// regions.
float ShaderManager::GetCompareValue(SpecialSelection selection) {
    const bool isAttachment =
        selection == SpecialSelection::InsertionOrigin || selection == SpecialSelection::InsertionOriginOnly;
    return isAttachment ? COMPARE_IO_COLOR_DELTA : COMPARE_PS_COLOR_DELTA;
}

// Whatever is not as it is by itself may wear such a material.
static void RedressBody() {
    // Without a body model there is nothing to dress again; the override is kept all the same and
    // applies to materials made later.
    if (!BodyModelManager::InstanceExists()) return;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (Sight::Shows(*object) && Sight::LookOf(*object) != ObjectLook())
            object->Decorate(ModelObjectMaterialSetter::Instance(), false);
}

void ShaderManager::AddOverrideForMaterialType(MaterialType source, MaterialType target) {
    // The exchange stores the new target and yields the previous one, so repeating an override
    // that already stands does not dress the whole body again.
    if (std::exchange(_overrides[source], target) != target) RedressBody();
}

void ShaderManager::RemoveOverrideForMaterialType(MaterialType source) {
    // Erasing yields 0 when no override was set, and the body is then left as it is.
    if (_overrides.erase(source) > 0) RedressBody();
}

// Follows one step only. With Fade set to Selected and Selected set to Unknown, Fade gives
// Selected, not Unknown.
ShaderManager::MaterialType ShaderManager::GetOverride(MaterialType source) const {
    const auto found = _overrides.find(source);
    return found == _overrides.end() ? source : found->second;
}

// --- materials ---

namespace {

// Null when the list is empty, and also when its first entry is null.
MaterialPtr FirstOwnMaterial(const ModelObject& modelObject) {
    return modelObject.OriginalMaterial.empty() ? nullptr : modelObject.OriginalMaterial.front();
}

void SetOwnTextures(engine::Material& material, const ModelObject& modelObject) {
    material.SetTexture(ShaderManager::ShaderMainTexture, TextureLoader::Load(TextureType::Albedo, modelObject));
    material.SetTexture(ShaderManager::ShaderNormalBumpTexture, TextureLoader::Load(TextureType::Normal, modelObject));
}

// The hue and saturation of a colour in the brightness of another.
engine::Color InBrightnessOf(engine::Color color, engine::Color bright) {
    // Only the value is taken from `bright`, only hue and saturation from `color`. Pure red in the
    // brightness of a grey of 0.5 becomes (0.5, 0, 0).
    float hue = 0, saturation = 0, value = 0, ignored = 0;
    bright.ToHSV(ignored, ignored, value);
    color.ToHSV(hue, saturation, ignored);
    return engine::Color::FromHSV(hue, saturation, value);
}

}  // namespace

bool ShaderManager::AreTwoSided(const engine::MaterialList& materials) {
    // One material with `_Cull` at 0 is enough for the whole list; null entries and materials
    // without that property do not count.
    return std::ranges::any_of(materials, [](const MaterialPtr& material) {
        return material && material->Has("_Cull") && material->Int("_Cull") == 0;
    });
}

engine::MaterialList ShaderManager::GetOriginalMaterial(const ModelObject& modelObject, bool reload,
                                                        std::span<const TextureType> textures) const {
    // Without a reload the caller gets the materials that the structure already holds, not copies,
    // and `textures` plays no part.
    if (!reload) return modelObject.OriginalMaterial;
    const std::string style = SelectionTypes::StylePath();
    MaterialPtr material = style.empty() ? nullptr : MaterialLoader::Load(modelObject, textures, style);
    // Reached without a style, and also when the style has no material for this structure.
    if (!material) material = MaterialLoader::Load(modelObject, textures);
    if (!material) {
        const AbstractObjectHierarchy* row = modelObject.ObjectHierarchy();
        std::vector<std::string> types;
        for (const TextureType type : textures) types.push_back(engine::EnumName(type));
        engine::LogInfo(engine::Format("no material fount for: {0} - {1} - {2} - {3} - {4}", modelObject.ObjectId(),
                                       engine::Join(types, ","), engine::EnumName(modelObject.GetParentSystemType()),
                                       row ? row->Material : "", row ? row->Texture : ""));
        // An empty list, not a list with a null in it.
        return {};
    }
    // Sets the keyword either way, so it is on exactly when the loaded material has a specular
    // map.
    material->SetKeyword("_SPECGLOSSMAP", material->GetTexture("_SpecGlossMap") != nullptr);
    // Goes by ModelMaterial, whereas the state materials go by OriginalMaterial.
    if (AreTwoSided(modelObject.ModelMaterial)) material->SetInt("_Cull", 0);
    return {material};
}

MaterialPtr ShaderManager::CopyStateMaterial(const ModelObject& modelObject, MaterialType type) const {
    // The override only chooses which resource is loaded. The log below still names the type that
    // was asked for.
    const MaterialType worn = GetOverride(type);
    const BodySystemsType system = modelObject.GetParentSystemType();
    const std::string style = SelectionTypes::StylePath();
    MaterialPtr material = style.empty() ? nullptr : MaterialLoader::Load(system, worn, style);
    if (!material) material = MaterialLoader::Load(system, worn);
    if (!material) {
        engine::LogError(engine::EnumName(type) +
                         " material was not found for bodySystem inside the direcotory Materials folder");
        // With no resource in the style or the defaults, the structure's own material serves as
        // the base, so the result is null only if that is missing too.
        material = FirstOwnMaterial(modelObject);
    }
    if (!material) return nullptr;
    // The copy must come before any change: callers write textures and colours into the result,
    // and after the fallback above they would otherwise write into the structure's own material.
    material = material->Copy();
    if (AreTwoSided(modelObject.OriginalMaterial)) material->SetInt("_Cull", 0);
    return material;
}

MaterialPtr ShaderManager::GetFadeMaterial(const ModelObject& modelObject) const {
    const MaterialPtr material = CopyStateMaterial(modelObject, MaterialType::Fade);
    if (material) SetOwnTextures(*material, modelObject);
    return material;
}

MaterialPtr ShaderManager::GetSelectedMaterial(const ModelObject& modelObject) const {
    // Tested before the copy is made, because a lookup of Unknown that finds nothing would fall
    // back to the structure's own material instead of giving null.
    if (GetOverride(MaterialType::Selected) == MaterialType::Unknown) return nullptr;
    const MaterialPtr material = CopyStateMaterial(modelObject, MaterialType::Selected);
    if (material) SetOwnTextures(*material, modelObject);
    return material;
}

// Unlike the faded and selected materials, this one does not get the structure's albedo texture;
// the colour comes from what is seen of the structure now, passing views included.
MaterialPtr ShaderManager::GetColorizedMaterial(const ModelObject& modelObject, const MaterialPtr& own) const {
    const MaterialPtr material = CopyStateMaterial(modelObject, MaterialType::Colorize);
    if (!material) return nullptr;
    const engine::Color color = Sight::LookOf(modelObject).FinalColor();
    // The alpha stays that of the state material, so the structure's colour cannot change how
    // transparent this state is.
    material->SetColor(color.WithAlpha(material->GetColor().a));
    const bool glows = material->Has("_EmissionColor");
    // The glow takes on the hue of the structure but keeps the brightness that the state material
    // gives it. The keyword after it is switched off for a material that has no emission colour.
    if (glows) material->SetColor("_EmissionColor", InBrightnessOf(color, material->GetColor("_EmissionColor")));
    material->SetKeyword("_EMISSION", glows);

    // Without `own` the relief of the state material stays and its scale is set to 1. If `own` has
    // no relief texture, nothing is changed.
    if (!own)
        material->SetFloat("_BumpScale", 1);
    else if (auto relief = own->GetTexture(ShaderNormalBumpTexture))
        material->SetTexture(ShaderNormalBumpTexture, std::move(relief));
    return material;
}

std::shared_ptr<engine::Texture> ShaderManager::LoadRegionsTexture(const ModelObject& modelObject,
                                                                   SpecialSelection display) {
    // The two displays of each pair share one texture; they differ only in whether the regions
    // that are not highlighted stay visible, which GetRendererSkeletalPartsSurfaces sets.
    switch (display) {
        case SpecialSelection::Surfaces:
        case SpecialSelection::SurfaceOnly:
            return TextureLoader::Load(TextureType::Surface, modelObject);
        case SpecialSelection::Parts:
        case SpecialSelection::PartOnly:
            return TextureLoader::Load(TextureType::Part, modelObject);
        case SpecialSelection::InsertionOrigin:
        case SpecialSelection::InsertionOriginOnly:
            return TextureLoader::Load(TextureType::InsertionOrigin, modelObject);
        default:
            return nullptr;
    }
}

namespace {

// Along the bone's x; zero for both sides.
float DirectionOf(BodyObjectPosition side) {
    // Left gives -1, Right gives 1, any other position 0.
    if (side == BodyObjectPosition::Left) return -1;
    return side == BodyObjectPosition::Right ? 1 : 0;
}

bool ShowsOnlyOnePart(SpecialSelection display) {
    return display == SpecialSelection::SurfaceOnly || display == SpecialSelection::PartOnly ||
           display == SpecialSelection::InsertionOriginOnly;
}

MaterialPtr CopyRegionsMaterial(const ModelObject& modelObject) {
    const SelectionTypes* types = SelectionTypes::Instance();
    // Null both without a SelectionTypes in the scene and when neither the style nor the default
    // supplies the material; callers pass that null on.
    if (!types || !types->SkeletalPartsSurfacesMaterial()) return nullptr;
    MaterialPtr material = types->SkeletalPartsSurfacesMaterial()->Copy();
    if (ShaderManager::AreTwoSided(modelObject.OriginalMaterial)) material->SetInt("_Cull", 0);
    return material;
}

}  // namespace

MaterialPtr ShaderManager::GetRendererSkeletalPartsSurfaces(const ModelObject& modelObject,
                                                            engine::Color selectedPartColor,
                                                            const ShownParts& shown) const {
    const MaterialPtr material = CopyRegionsMaterial(modelObject);
    if (!material) return nullptr;
    SetOwnTextures(*material, modelObject);
    material->SetTexture(ShaderRegionsTexture, LoadRegionsTexture(modelObject, Sight::LookOf(modelObject).display));
    // A global value, not one of this material: it holds for whatever shader reads it until the
    // next call sets it again.
    engine::Material::SetGlobalFloat("_CompareColorDelta", GetCompareValue(Sight::LookOf(modelObject).display));

    // With NullColor the highlight is switched off, and its colour, the flag for the other regions
    // and the flickering are left alone.
    const bool hasPart = !engine::Same(selectedPartColor, NullColor);
    material->SetInt("_ActiveHighlight", hasPart);
    if (hasPart) {
        material->SetColor("_ActiveColorToHighlight", selectedPartColor);
        // Off for the displays of a single part: PartOnly writes 0, Parts writes 1.
        material->SetInt("_ShowNonHighlightedRegions", !ShowsOnlyOnePart(Sight::LookOf(modelObject).display));
        StartFlickeringHighlightSkeletalPart(modelObject, material);
    }
    // An empty list is not sent, but the count is always written, so 0 tells the shader that there
    // are no such colours.
    if (!shown.colors.empty()) material->SetColors("_ShownColors", shown.colors);
    material->SetInt("_ShownColorsCount", static_cast<int>(shown.colors.size()));
    material->SetFloat("_ShownSide", DirectionOf(shown.side));
    return material;
}

MaterialPtr ShaderManager::Get3DPaintMaterial(const ModelObject& modelObject,
                                              std::shared_ptr<engine::Texture> paintCanvasTexture) const {
    const MaterialPtr material = CopyRegionsMaterial(modelObject);
    if (!material) return nullptr;
    // The canvas takes the place of the regions texture, so no region is highlighted. The
    // structure's own textures are not set here.
    material->SetInt("_ActiveHighlight", 0);
    material->SetInt("_BlackIsClear", 0);  // black paint is paint
    material->SetTexture(ShaderRegionsTexture, std::move(paintCanvasTexture));
    return material;
}

void ShaderManager::SetMaterialRenderMode(engine::Material* material, RenderMode renderMode) {
    struct Mode {
        RenderMode mode;
        int number, sourceBlend, targetBlend, writesDepth, queue;
        bool cuts, blends;
    };
    // The number written to `_Mode` is not the value of the enum: Fade is 1 in RenderMode but
    // writes 2, and Cutout is 2 but writes 1. Fade and Transparent differ in that number alone.
    static constexpr std::array modes{
        Mode{RenderMode::Opaque, 0, 1, 0, 1, -1, false, false},
        Mode{RenderMode::Fade, 2, 5, 10, 0, 3000, false, true},
        Mode{RenderMode::Cutout, 1, 1, 0, 1, 2450, true, false},
        Mode{RenderMode::Transparent, 3, 5, 10, 0, 3000, false, true},
    };
    // A null material or a mode without a row is only logged, and nothing is written.
    if (!material) return engine::LogInfo("targetMaterial cannot be null.");
    const auto mode = std::find_if(modes.begin(), modes.end(), [&](const Mode& row) { return row.mode == renderMode; });
    if (mode == modes.end())
        return engine::LogInfo(
            "trying to set the render mode for material which is not implemented! just add implementation!");
    material->SetInt("_Mode", mode->number);
    material->SetInt("_SrcBlend", mode->sourceBlend);
    material->SetInt("_DstBlend", mode->targetBlend);
    material->SetInt("_ZWrite", mode->writesDepth);
    material->SetQueue(mode->queue);
    material->SetKeyword("_ALPHATEST_ON", mode->cuts);
    material->SetKeyword("_ALPHABLEND_ON", mode->blends);
    // Switched off in every mode, so that none remains from an earlier setting of the same
    // material.
    material->DisableKeyword("_ALPHAPREMULTIPLY_ON");
    // Cutout leaves the emission keyword as it was; it does not switch it off.
    if (!mode->cuts) material->EnableKeyword("_EMISSION");
}

}  // namespace atlas
