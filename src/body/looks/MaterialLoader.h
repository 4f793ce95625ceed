// Finds the materials of the body among the program's resources: what a structure wears by itself
// ("skeleton/Materials/bone") and in each display state ("skeleton/Materials/selected"). A visual style has a tree of
// its own in front: "styles/Dark/skeleton/Materials/bone".
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "body/looks/TextureLoader.h"
#include "engine/render/Material.h"

namespace atlas {

class MaterialLoader {
public:
    enum class MaterialType {
        Unknown = 0,
        Default = 1,
        Colorize = 2,
        Selected = 3,
        Selected2 = 4,
        Fade = 5,
        Fade2 = 6,
        Fade3 = 7,
        Colorize2 = 8,
    };
    BOOST_DESCRIBE_NESTED_ENUM(MaterialType, Unknown, Default, Colorize, Selected, Selected2, Fade, Fade2, Fade3,
                               Colorize2)

    // The material of a state, as it is shared: copy it before you change it. Null when there is none, which is logged
    // unless a prefix was given.
    static std::shared_ptr<engine::Material> Load(BodySystemsType system, MaterialType type,
                                                  std::string_view prefixPath = "");
    // A new copy of what the object's hierarchy row names, with its textures.
    static std::shared_ptr<engine::Material> Load(const ModelObject& modelObject, std::span<const TextureType> textures,
                                                  std::string_view prefixPath = "");
    static std::shared_ptr<engine::Material> Load(BodySystemsType system, std::string_view materialName,
                                                  std::span<const TextureType> textures, std::string_view textureName,
                                                  std::string_view prefixPath = "");

    static std::string GetMaterialsPath(BodySystemsType system, std::string_view prefixPath = "");
    static std::string GetMaterialTypePath(BodySystemsType system, MaterialType type, std::string_view prefixPath = "");
    // Empty, and logged, for a type that fills none.
    static std::string_view GetMaterialPropertyName(TextureType type);
};

}  // namespace atlas
