// A picture for images on a canvas: a texture or a part of one, with borders that keep their size when it is stretched.
// As a resource it is a picture file, or a ".sprite" file (JSON) that names the texture, the area and the borders.
#pragma once

#include <memory>

#include "engine/base/Maths.h"
#include "engine/render/Texture.h"

namespace engine {

struct SpriteBorder {
    float left = 0, bottom = 0, right = 0, top = 0;  // texels
    bool operator==(const SpriteBorder&) const = default;
};

class Sprite {
public:
    // Without an area the whole texture counts; the area is in texels from the lower left.
    explicit Sprite(std::shared_ptr<Texture> texture, std::optional<Rect> area = {}, SpriteBorder border = {},
                    float texelsPerUnit = 1);

    const std::shared_ptr<Texture>& GetTexture() const { return _texture; }
    const Rect& Area() const { return _area; }
    const SpriteBorder& Border() const { return _border; }
    // How many texels a canvas unit has; borders are drawn accordingly.
    float TexelsPerUnit() const { return _texelsPerUnit; }

private:
    std::shared_ptr<Texture> _texture;
    Rect _area;
    SpriteBorder _border;
    float _texelsPerUnit;
};

}  // namespace engine
