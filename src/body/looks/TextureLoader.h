// Finds the textures of the body among the program's resources: "skeleton/albedo/femur-tex". Each body system has a
// directory, each type of texture one inside it.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "common/BodySystems.h"
#include "engine/render/Texture.h"

namespace atlas {

class ModelObject;

enum class TextureType {
    Unknown = 0,
    Albedo = 1,
    Normal = 2,
    Specular = 3,
    Part = 4,
    Surface = 5,
    InsertionOrigin = 6
};
BOOST_DESCRIBE_ENUM(TextureType, Unknown, Albedo, Normal, Specular, Part, Surface, InsertionOrigin)

struct TextureTypeTraits {
    TextureType type;
    std::string_view directory;
    std::string_view suffix;    // of the file's name
    std::string_view property;  // of the material that it fills; empty: none

    static const TextureTypeTraits& Of(TextureType type);
};

// What the resources of a body system are like.
struct SystemResources {
    BodySystemsType system;
    std::string_view directory;
    std::span<const TextureType> textures;       // those that it has; none is looked for among the others
    std::span<const TextureType> styleTextures;  // those that its own materials wear

    // Every system has a row; those without resources share one.
    static const SystemResources& Of(BodySystemsType system);
};

namespace VisualDirectoryStructure {
// "skeleton"; with a prefix "styles/Dark/skeleton".
std::string GetResourcesDirectoryName(BodySystemsType system, std::string_view prefixPath = "");
}  // namespace VisualDirectoryStructure

class TextureLoader {
public:
    // Null when the system has no such texture.
    static std::shared_ptr<engine::Texture> Load(BodySystemsType system, TextureType type, std::string_view textureName,
                                                 std::string_view prefixPath = "");
    // Whether there is a picture of this name, of any kind.
    static bool HasAny(BodySystemsType system, std::string_view textureName);
    // The texture that the object's hierarchy row names.
    static std::shared_ptr<engine::Texture> Load(TextureType type, const ModelObject& modelObject);
};

}  // namespace atlas
