/*
 * Switches the scene to a style: it stores the name, lets the style set up interface and light,
 * then gives the structures of each listed system new original materials and decorates them again.
 * The current style is kept in SelectionTypes, which must be updated before materials are loaded,
 * because the skin's path is read from there. Listeners hear of the change last, when everything
 * is in place.
 */
#include "body/looks/EnvironmentStyleManager.h"

#include "body/looks/MaterialLoader.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/SelectionTypes.h"
#include "body/looks/ShaderManager.h"
#include "body/model/BodyModelManager.h"
#include "common/SettingsStore.h"
#include "common/saved/Bookmark.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/render/Shader.h"
#include "engine/scene/Scene.h"

namespace atlas {

using engine::LogInfo;

void EnvironmentStyleManager::ChangeStyle(EnvironmentStyle& style, bool force) {
    SelectionTypes* types = SelectionTypes::Instance();
    // Without SelectionTypes there is nothing to compare with, so the style is applied even when
    // not forced.
    if (!force && types && types->EnvironmentStyle == &style) return;
    SettingsStore::SetStyleName(style.Name());
    if (types) types->EnvironmentStyle = &style;
    style.ModifyUISetup();
    style.ModifySceneLighting();
    style.ModifySceneDirectionalLighting();

    // Comes before the loading, because every Decorate below goes through this same setter and
    // must not meet materials of the style before.
    ModelObjectMaterialSetter::Instance().ForgetMaterials();
    using enum BodySystemsType;
    for (const BodySystemsType type : {Skeletal, Connective, Muscular, Urogenital, Respiratory, GeneralAnatomy,
                                       Digestive, Arterial, Venous, Nervous, Regions, CNS, Endocryn})
        ModifyMaterials(BodyModelManager::Instance().GetBodyModel(), type);
    // The skin is not in the list above, since its materials are found by another way than the
    // rows.
    ModifySkin(BodyModelManager::Instance().GetBodyModel());
    engine::SceneLighting::Update();
    OnStyleChanged().Raise();
}

engine::Event<>& EnvironmentStyleManager::OnStyleChanged() {
    // A type of its own gives this event its own single instance, apart from any other event
    // without arguments.
    struct Held {
        engine::Event<> event;
    };
    return engine::Single<Held>::Instance().event;
}

namespace {

EnvironmentStyle* FindStyle(const engine::OptionalText& name) {
    for (EnvironmentStyle* style : engine::FindAll<EnvironmentStyle>(true))
        if (style->Name() == name) return style;
    return nullptr;
}

// Null, and a line in the log, when the resources lack it.
std::shared_ptr<engine::Material> LoadOwnMaterial(const ModelObject& modelObject, const std::string& name) {
    if (modelObject.GetParentSystemType() == BodySystemsType::CNS) LogInfo("It is CNS");
    const auto& textures = SystemResources::Of(modelObject.GetParentSystemType()).styleTextures;
    const engine::MaterialList loaded = ShaderManager::Instance().GetOriginalMaterial(modelObject, true, textures);
    if (loaded.empty()) {
        LogInfo("no material exit for modelObject: " + modelObject.ObjectId());
        return nullptr;
    }
    // The name is the pair from the row, such as "Bone--Rough", and not the one the material was
    // loaded under.
    loaded.front()->SetName(name);
    EnvironmentStyleManager::ProcessShaderKeywords(*loaded.front());
    return loaded.front();
}

}  // namespace

void EnvironmentStyleManager::SetupFromSettings() {
    EnvironmentStyle* style = FindStyle(SettingsStore::GetStyleName());
    // The fallback is the style that SelectionTypes holds already. ChangeStyle would take it for
    // the one shown and return, so the call has to be forced.
    if (!style && SelectionTypes::Instance()) style = SelectionTypes::Instance()->EnvironmentStyle;
    if (style) ChangeStyle(*style, true);
}

void EnvironmentStyleManager::SetupFromBookmark(const Bookmark& bookmark) {
    if (EnvironmentStyle* style = FindStyle(bookmark.style)) ChangeStyle(*style, true);
}

// Structures whose rows name the same material and texture share one. A missing one ends the work on the system.
void EnvironmentStyleManager::ModifyMaterials(BodyModel& bodyModel, BodySystemsType type) {
    const auto system = bodyModel.FindBodySystem(type);
    if (!system) return LogInfo("couldln't find " + engine::EnumName(type) + " system, try play & stop!");
    // Lives for one call, so structures share materials within a system but not across styles.
    std::map<std::tuple<BodySystemsType, std::string, bool>, std::shared_ptr<engine::Material>> loaded;
    for (const ModelObjectPtr& object : system->RelatedModelObjects()) {
        if (object->GetBodyObjectType() != BodyObjectType::ModelObjectType) continue;
        const AbstractObjectHierarchy* row = object->ObjectHierarchy();
        if (!row) {
            LogInfo(engine::Format("modelObjectHierarchy for '{0}' does not exist!", object->ObjectId()));
            continue;
        }
        const std::string name = row->Material + "--" + row->Texture;
        // The reference points into the map, so filling it below also serves later structures.
        // Whether the model's material is two-sided is part of the key: two structures with the
        // same row names, one of them two-sided, get separate materials.
        std::shared_ptr<engine::Material>& material =
            loaded[{object->GetParentSystemType(), name, ShaderManager::AreTwoSided(object->ModelMaterial)}];
        if (!material) material = LoadOwnMaterial(*object, name);
        // Structures handled before this one keep their new material, and the remaining ones keep
        // what they wore.
        if (!material) return;
        object->OriginalMaterial = {material};
        object->Decorate(ModelObjectMaterialSetter::Instance(), false);
    }
}

// No row names the material of the skin. It wears the one of the model, for which a style may have another of that
// name.
void EnvironmentStyleManager::ModifySkin(BodyModel& bodyModel) {
    const auto skin = bodyModel.FindBodySystem(BodySystemsType::Integumentary);
    if (!skin) return;
    const std::string style = SelectionTypes::StylePath();
    for (const ModelObjectPtr& object : skin->RelatedModelObjects()) {
        // Starting from the model's materials each time drops what the previous style put here, so
        // a style without a skin of its own brings the model's look back.
        object->OriginalMaterial = object->ModelMaterial;
        for (std::shared_ptr<engine::Material>& worn : object->OriginalMaterial) {
            const auto other = style.empty() || !worn
                                   ? nullptr
                                   : MaterialLoader::Load(BodySystemsType::Integumentary, worn->Name(), {}, "", style);
            if (!other) continue;
            // The style's material brings its shader and values, but the pictures stay those of
            // the model, as far as the new material has a property for them.
            for (const TextureType type : {TextureType::Albedo, TextureType::Normal}) {
                const std::string_view property = MaterialLoader::GetMaterialPropertyName(type);
                if (other->Has(property)) other->SetTexture(property, worn->GetTexture(property));
            }
            if (ShaderManager::AreTwoSided({worn})) other->SetInt("_Cull", 0);
            ProcessShaderKeywords(*other);
            // Replaces the entry in the structure's list itself, because worn is a reference.
            worn = other;
        }
        object->Decorate(ModelObjectMaterialSetter::Instance(), false);
    }
}

// Materials with the outline shader get three fixed keywords and are done. For the others the
// keyword follows the texture: it is switched off, too, when the map is missing.
void EnvironmentStyleManager::ProcessShaderKeywords(engine::Material& material) {
    if (material.GetShader()->Name() == "Custom/Base Outline") {
        for (const char* keyword : {"_ASYM_ON", "_COLOR_ON", "_VCOLOR_ON"}) material.EnableKeyword(keyword);
        return;
    }
    material.SetKeyword("_SPECGLOSSMAP", material.GetTexture("_SpecGlossMap") != nullptr);
}

}  // namespace atlas
