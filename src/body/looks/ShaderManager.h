// Makes the materials that structures wear in each display state, from the resources of the current visual style. Every
// material that it gives is a new copy with the structure's own textures.
#pragma once

#include <map>
#include <memory>
#include <span>

#include "body/looks/MaterialLoader.h"
#include "body/model/ModelObject.h"

namespace atlas {

class ShaderManager {
public:
    using MaterialType = MaterialLoader::MaterialType;
    using MaterialPtr = std::shared_ptr<engine::Material>;
    enum class RenderMode { Opaque = 0, Fade = 1, Cutout = 2, Transparent = 3 };

    static ShaderManager& Instance();

    // How far two colours of a bone's texture may lie apart to count as one part; an authoring tool changes the first.
    static inline float COMPARE_IO_COLOR_DELTA = 0.05f;
    static inline float COMPARE_PS_COLOR_DELTA = 0.1f;
    static float GetCompareValue(SpecialSelection selection);
    static constexpr std::string_view ShaderMainTexture = "_MainTex";
    static constexpr std::string_view ShaderRegionsTexture = "_RegionsTex";
    static constexpr std::string_view ShaderNormalBumpTexture = "_BumpMap";

    // --- one type of material in place of another, while a panel needs it ---
    void AddOverrideForMaterialType(MaterialType source, MaterialType target);
    void RemoveOverrideForMaterialType(MaterialType source);
    MaterialType GetOverride(MaterialType source) const;

    // --- materials ---
    // What the object wears by itself: as it is, or loaded anew for the current style.
    engine::MaterialList GetOriginalMaterial(const ModelObject& modelObject, bool reload,
                                             std::span<const TextureType> textures) const;
    MaterialPtr GetFadeMaterial(const ModelObject& modelObject) const;
    MaterialPtr GetColorizedMaterial(const ModelObject& modelObject,
                                     const MaterialPtr& own) const;  // with the relief of `own`
    // Null while the type Selected is overridden to Unknown.
    MaterialPtr GetSelectedMaterial(const ModelObject& modelObject) const;
    // The coloured areas of a bone or muscle. NullColor highlights none of them.
    MaterialPtr GetRendererSkeletalPartsSurfaces(const ModelObject& modelObject, engine::Color selectedPartColor,
                                                 const ShownParts& shown) const;
    // Which of them the structure wears in this display; null where that shows none.
    static std::shared_ptr<engine::Texture> LoadRegionsTexture(const ModelObject& modelObject,
                                                               SpecialSelection display);
    MaterialPtr Get3DPaintMaterial(const ModelObject& modelObject,
                                   std::shared_ptr<engine::Texture> paintCanvasTexture) const;
    // What shows both of its sides by itself does so in everything that it wears.
    static bool AreTwoSided(const engine::MaterialList& materials);
    static void SetMaterialRenderMode(engine::Material* material, RenderMode renderMode);

private:
    MaterialPtr CopyStateMaterial(const ModelObject& modelObject, MaterialType type) const;

    std::map<MaterialType, MaterialType> _overrides;
};

}  // namespace atlas
