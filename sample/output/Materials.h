// Textures and materials, at the places where the program looks for them.
#pragma once

#include "output/Scene.h"

namespace sample {

void WriteTextures(const std::vector<SceneObject>& objects, const std::filesystem::path& out);
void WriteMaterials(const std::vector<Structure>& structures, const std::filesystem::path& tables, const std::filesystem::path& out);

}  // namespace sample
