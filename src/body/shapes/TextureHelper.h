// Reads single texels.
#pragma once

#include "engine/render/Texture.h"

namespace atlas::TextureHelper {

// The stored colour at a column and row, both cut to whole numbers; beyond the border the wrap mode counts.
inline engine::Color GetColor(const engine::Texture& texture, glm::vec2 position) {
    return texture.Pixel(static_cast<int>(position.x), static_cast<int>(position.y));
}

}  // namespace atlas::TextureHelper
