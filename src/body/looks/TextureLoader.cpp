/*
 * Turns a body system, a texture type and a name into a resource path and loads the picture found
 * there. One table gives each type its directory and suffix, the other gives each system its
 * directory and the types that it has. A type that the system does not list ends in null before
 * any path is built. Loaded pictures are remembered by path through weak pointers, so they are
 * shared while something uses them and this cache keeps none alive.
 */
#include "body/looks/TextureLoader.h"

#include <unordered_map>

#include "body/model/ModelObject.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/io/Resources.h"

namespace atlas {

const TextureTypeTraits& TextureTypeTraits::Of(TextureType type) {
    static constexpr std::array traits{
        TextureTypeTraits{TextureType::Albedo, "albedo", "-tex", "_MainTex"},
        TextureTypeTraits{TextureType::Normal, "normals", "-nor", "_BumpMap"},
        TextureTypeTraits{TextureType::Specular, "specular", "-spe", "_SpecGlossMap"},
        TextureTypeTraits{TextureType::Part, "parts", "-par", ""},
        TextureTypeTraits{TextureType::Surface, "surfaces", "-sur", ""},
        TextureTypeTraits{TextureType::InsertionOrigin, "io", "-io", ""},
        TextureTypeTraits{TextureType::Unknown, "unknownTextureType", "unknownTextureTypeSuffix", ""},
    };
    const auto found = std::find_if(traits.begin(), traits.end(), [&](const auto& row) { return row.type == type; });
    // The fallback is whatever stands last, so the row of Unknown must stay at the end.
    return found == traits.end() ? traits.back() : *found;
}

namespace {
using enum TextureType;
// No list contains Unknown, so a request for that type always gives null.
constexpr std::array AllTextures{Albedo, Normal, Specular, Part, Surface, InsertionOrigin};
constexpr std::array GeneralTextures{Albedo, Part, Surface};
constexpr std::array BoneStyle{Albedo, Normal, Specular};
constexpr std::array TissueStyle{Albedo, Normal};
constexpr std::array OnlyAlbedo{Albedo};
constexpr std::span<const TextureType> None;

// Skeletal, Albedo and the name "femur" give "skeleton/albedo/femur-tex"; with the prefix "dark"
// it is "dark/skeleton/albedo/femur-tex".
std::string PathOf(BodySystemsType system, TextureType type, std::string_view name, std::string_view prefixPath) {
    const TextureTypeTraits& traits = TextureTypeTraits::Of(type);
    return engine::Format("{0}/{1}/{2}{3}", VisualDirectoryStructure::GetResourcesDirectoryName(system, prefixPath),
                          traits.directory, name, traits.suffix);
}

// Each state of a structure wears the same pictures; to ask the disk for them again would be most of a first fade.
std::shared_ptr<engine::Texture> WornOrLoaded(const std::string& path) {
    struct Worn {
        std::unordered_map<std::string, std::weak_ptr<engine::Texture>> byPath;
    };
    // The reference points into the map, so the load below fills the same entry without a second
    // lookup. Entries stay after their picture is gone and are filled again on demand.
    std::weak_ptr<engine::Texture>& worn = engine::Single<Worn>::Instance().byPath[path];
    auto texture = worn.lock();
    // `texture` takes ownership first and the weak pointer follows from it, so the picture lives
    // until the return. A failed load leaves the entry empty, and the next call tries again.
    if (!texture) worn = texture = engine::Resources::Load<engine::Texture>(path);
    return texture;
}
}  // namespace

const SystemResources& SystemResources::Of(BodySystemsType system) {
    using System = BodySystemsType;
    // The row of Unknown must stay last, as it also serves systems without a row. GeneralAnatomy
    // has no normals or specular maps and Regions has only albedo, so callers must expect null for
    // the rest.
    static const std::array systems{
        SystemResources{System::Skeletal, "skeleton", AllTextures, BoneStyle},
        SystemResources{System::Connective, "connective", AllTextures, TissueStyle},
        SystemResources{System::Muscular, "muscular", AllTextures, TissueStyle},
        SystemResources{System::Urogenital, "urogenital", AllTextures, TissueStyle},
        SystemResources{System::Respiratory, "respiratory", AllTextures, TissueStyle},
        SystemResources{System::GeneralAnatomy, "general", GeneralTextures, None},
        SystemResources{System::Digestive, "digestive", AllTextures, TissueStyle},
        SystemResources{System::Arterial, "arterial", AllTextures, TissueStyle},
        SystemResources{System::Venous, "venous", AllTextures, TissueStyle},
        SystemResources{System::Nervous, "nervous", AllTextures, TissueStyle},
        SystemResources{System::Regions, "regions", OnlyAlbedo, OnlyAlbedo},
        SystemResources{System::CNS, "cns", AllTextures, TissueStyle},
        SystemResources{System::Endocryn, "endocrine", AllTextures, TissueStyle},
        SystemResources{System::Unknown, "unknownResourceBodySystemName", AllTextures, None},
    };
    const auto found =
        std::find_if(systems.begin(), systems.end(), [&](const auto& row) { return row.system == system; });
    return found == systems.end() ? systems.back() : *found;
}

std::string VisualDirectoryStructure::GetResourcesDirectoryName(BodySystemsType system, std::string_view prefixPath) {
    const std::string_view directory = SystemResources::Of(system).directory;
    return prefixPath.empty() ? std::string(directory) : engine::Format("{0}/{1}", prefixPath, directory);
}

std::shared_ptr<engine::Texture> TextureLoader::Load(BodySystemsType system, TextureType type,
                                                     std::string_view textureName, std::string_view prefixPath) {
    const auto present = SystemResources::Of(system).textures;
    // A type that the system does not have is an ordinary case and is not logged, unlike a listed
    // one whose picture fails to load.
    if (std::find(present.begin(), present.end(), type) == present.end()) return nullptr;
    const std::string path = PathOf(system, type, textureName, prefixPath);
    auto texture = WornOrLoaded(path);
    if (!texture)
        engine::LogInfo(engine::Format("Texture path: '{0} with texture_name: '{1}' in system: '{2}' and type: '{3}'",
                                       path, engine::Path(path).filename().string(), engine::EnumName(system),
                                       engine::EnumName(type)));
    return texture;
}

// Tells whether a picture of at least one type exists, without loading it. Only paths without a
// prefix are tried, so a picture that exists just under a style is not found.
bool TextureLoader::HasAny(BodySystemsType system, std::string_view textureName) {
    return std::ranges::any_of(SystemResources::Of(system).textures, [&](TextureType type) {
        return engine::Resources::Exists(typeid(engine::Texture), PathOf(system, type, textureName, ""));
    });
}

std::shared_ptr<engine::Texture> TextureLoader::Load(TextureType type, const ModelObject& modelObject) {
    const AbstractObjectHierarchy* row = modelObject.ObjectHierarchy();
    // An empty name would otherwise build a path of the suffix alone, such as
    // "skeleton/albedo/-tex". Null therefore means no row, no name, a type that the system lacks,
    // or a failed load.
    if (!row || row->Texture.empty()) return nullptr;
    return Load(modelObject.GetParentSystemType(), type, row->Texture);
}

}  // namespace atlas
