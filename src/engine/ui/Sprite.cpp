#include "engine/ui/Sprite.h"

namespace engine {

Sprite::Sprite(std::shared_ptr<Texture> texture, std::optional<Rect> area, SpriteBorder border, float texelsPerUnit)
    : _texture(std::move(texture)),
      _area(area.value_or(Rect{0, 0, static_cast<float>(_texture->Width()), static_cast<float>(_texture->Height())})),
      _border(border),
      _texelsPerUnit(texelsPerUnit) {}

}  // namespace engine
