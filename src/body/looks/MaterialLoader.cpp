/*
 * Turns a body system, an optional style prefix and a state or material name into a resource path,
 * and loads the material there through one cache for the whole process. The overload for a display
 * state hands out the held original itself. The overloads for a structure's own material hand out
 * a new copy, into which the textures named by the hierarchy row are set. A missing material comes
 * back as null from each of them.
 */
#include "body/looks/MaterialLoader.h"

#include <unordered_map>

#include "body/model/ModelObject.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/io/Resources.h"

namespace atlas {

using MaterialPtr = std::shared_ptr<engine::Material>;

namespace {

// Only copies are worn, so the originals are held here: one read of a file serves all structures.
MaterialPtr LoadAndHold(const std::string& path) {
    struct Originals {
        std::unordered_map<std::string, MaterialPtr> byPath;
    };
    auto& originals = engine::Single<Originals>::Instance().byPath;
    if (const auto held = originals.find(path); held != originals.end()) return held->second;
    MaterialPtr material = engine::Resources::Load<engine::Material>(path);
    // A failed load is not remembered, so a path without a file is looked up again at each call,
    // and what the map holds is never null.
    if (material) originals.emplace(path, material);
    return material;
}

}  // namespace

std::string MaterialLoader::GetMaterialsPath(BodySystemsType system, std::string_view prefixPath) {
    return VisualDirectoryStructure::GetResourcesDirectoryName(system, prefixPath) + "/Materials";
}

std::string MaterialLoader::GetMaterialTypePath(BodySystemsType system, MaterialType type,
                                                std::string_view prefixPath) {
    // The file name is the enumerator in lower case: Selected2 leads to ".../Materials/selected2".
    // Renaming an enumerator changes which file is read.
    return engine::Format("{0}/{1}", GetMaterialsPath(system, prefixPath), engine::ToLower(engine::EnumName(type)));
}

std::string_view MaterialLoader::GetMaterialPropertyName(TextureType type) {
    const std::string_view property = TextureTypeTraits::Of(type).property;
    if (property.empty()) engine::LogInfo("property type for texture type does not exist!: " + engine::EnumName(type));
    return property;
}

MaterialPtr MaterialLoader::Load(BodySystemsType system, MaterialType type, std::string_view prefixPath) {
    const std::string path = GetMaterialTypePath(system, type, prefixPath);
    MaterialPtr material = LoadAndHold(path);
    if (!material && prefixPath.empty())
        engine::LogInfo(
            engine::Format("Material TYPE in path: '{0}' for system: {1} type: {2} prefix: {3} does not exist!", path,
                           engine::EnumName(system), engine::EnumName(type), prefixPath));
    return material;
}

MaterialPtr MaterialLoader::Load(const ModelObject& modelObject, std::span<const TextureType> textures,
                                 std::string_view prefixPath) {
    const AbstractObjectHierarchy* row = modelObject.ObjectHierarchy();
    // The row gives both names, Material for the file and Texture for the images. A structure
    // without a row gets null, and nothing is logged.
    return row ? Load(modelObject.GetParentSystemType(), row->Material, textures, row->Texture, prefixPath) : nullptr;
}

MaterialPtr MaterialLoader::Load(BodySystemsType system, std::string_view materialName,
                                 std::span<const TextureType> textures, std::string_view textureName,
                                 std::string_view prefixPath) {
    const std::string path = engine::Format("{0}/{1}", GetMaterialsPath(system, prefixPath), materialName);
    const MaterialPtr shared = LoadAndHold(path);
    if (!shared) {
        if (prefixPath.empty())
            engine::LogInfo(
                engine::Format("Material in path: '{0}' for system: {1} name: {2} prefix: {3} does not exist!", path,
                               engine::EnumName(system), textureName, prefixPath));
        return nullptr;
    }
    // The textures below are set on this copy. Set on the held original, they would turn up on
    // every structure that is given a copy later.
    const MaterialPtr material = shared->Copy();
    // Without a texture name the copy keeps whatever textures the original came with.
    if (textureName.empty()) return material;
    for (const TextureType type : textures) {
        const std::string_view property = GetMaterialPropertyName(type);
        // A material without this property is passed over before any image is loaded for it.
        if (!material->Has(property)) continue;
        auto texture = TextureLoader::Load(system, type, textureName);
        // A missing texture leaves the one of the original in place. Specular is the exception:
        // there null is set as well, so that the original's own map does not stay on a structure
        // that has none.
        if (texture || type == TextureType::Specular) material->SetTexture(property, std::move(texture));
    }
    return material;
}

}  // namespace atlas
