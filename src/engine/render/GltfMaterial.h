// Materials of a glTF file, and where on a mesh their pictures lie.
#pragma once

#include "engine/render/ModelFile.h"

namespace tinygltf {
class Model;
struct Material;
}  // namespace tinygltf

namespace engine {

// By which of a mesh's texture coordinates a picture lies on it, and how these are moved before. Programs that pack
// models keep coordinates in a smaller space, and others repeat a picture so.
struct PicturePlace {
    int set = 0;
    Vector2 offset{0};
    Vector2 scale{1};
    float rotation = 0;

    Vector2 Of(Vector2 coordinates) const;  // v grows downwards, as in the file
    bool IsMoved() const { return *this != PicturePlace{.set = set}; }
    bool IsTurned() const { return rotation != 0 || scale.x < 0 || scale.y < 0; }
    bool operator==(const PicturePlace&) const = default;
};

// That of the picture that is seen on it. A mesh has one set of coordinates here, by which all else lies on it, too.
PicturePlace PlaceOfPictures(const tinygltf::Material& material);

// `notes` hears what the material is shown without. Throws std::runtime_error when it names what is not there.
ModelFile::MaterialData ReadGltfMaterial(const tinygltf::Model& file, const tinygltf::Material& material,
                                         std::vector<std::string>& notes);

}  // namespace engine
