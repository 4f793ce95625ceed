// Writes the model scene: a glTF file whose node names are the object ids.
#pragma once

#include <filesystem>

#include "output/Structures.h"
#include "sculpt/Build.h"

namespace sample {

struct SceneObject {
    const Structure* structure;
    const Model* model;            // null: the structure has no shape yet and gets no node
    const Model* right = nullptr;  // a paired structure's right side, where it is no mirror image
};

// The materials in the file are what a structure wears where the program has none of its own for it. Only the skin's
// bring textures.
void WriteScene(const std::vector<SceneObject>& objects, const std::filesystem::path& tables,
                const std::filesystem::path& file);

}  // namespace sample
