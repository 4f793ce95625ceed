// Writes the model scene: a glTF file whose node names are the object ids.
#pragma once

#include <filesystem>

#include "output/Structures.h"
#include "sculpt/Build.h"

namespace sample {

struct SceneObject {
  const Structure* structure;
  const Model* model;             // null: the structure has no shape yet and gets no node
  const Model* right = nullptr;   // a paired structure's right side, where it is no mirror image
};

void WriteScene(const std::vector<SceneObject>& objects, const std::filesystem::path& file);

}  // namespace sample
