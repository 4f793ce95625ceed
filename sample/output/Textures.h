// Textures, at the places where the program looks for them.
#pragma once

#include "output/Scene.h"

namespace sample {

// A family's texture: a flat piece of its tissue. Shapes that share it have no fibres of their own.
struct TissueTexture {
    Picture colours, relief;
};
TissueTexture SharedTexture(const std::string& material);

void WriteTextures(const std::vector<SceneObject>& objects, const std::filesystem::path& out);

}  // namespace sample
