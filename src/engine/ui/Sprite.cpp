/*
 * Loads sprites as a resource kind, either straight from a picture or from a JSON record that
 * names a texture with its area and borders. Both ways fill the same record, so a plain picture is
 * simply one with all defaults.
 */
#include "engine/ui/Sprite.h"

#include "engine/base/Text.h"
#include "engine/fields/Json.h"
#include "engine/io/Resources.h"

namespace engine {

namespace {

// The content of a ".sprite" file. Places and borders are in texels; without a size the whole texture counts.
struct SpriteFile {
    // Must stay the first member, since Load builds the record of a plain picture from the path
    // alone.
    std::string texture;
    float x = 0, y = 0, width = 0, height = 0;
    float left = 0, bottom = 0, right = 0, top = 0;
    float texelsPerUnit = 1;
};
BOOST_DESCRIBE_STRUCT(SpriteFile, (), (texture, x, y, width, height, left, bottom, right, top, texelsPerUnit))

std::shared_ptr<Sprite> Load(const Path& file, std::string_view path) {
    const bool isPicture = file.extension() != ".sprite";
    const SpriteFile record = isPicture ? SpriteFile{std::string(path)} : FromJson<SpriteFile>(Files::ReadText(file));
    std::shared_ptr<Texture> texture = Resources::Load<Texture>(record.texture);
    if (!texture) throw std::runtime_error(Format("there is no picture \"{0}\"", record.texture));
    const Rect area{record.x, record.y, record.width, record.height};
    // One missing side is enough: width 64 with height 0 takes the whole texture, and x and y are
    // then ignored.
    const bool isWhole = area.width <= 0 || area.height <= 0;
    return std::make_shared<Sprite>(std::move(texture), isWhole ? std::nullopt : std::optional(area),
                                    SpriteBorder{record.left, record.bottom, record.right, record.top},
                                    record.texelsPerUnit);
}

// Exists for its initialiser, which registers the loader for these extensions.
const bool isKnown = Resources::AddKind<Sprite>({{".sprite", ".png", ".jpg", ".jpeg"}, &Load});

}  // namespace

// The area's default reads the member, as the parameter has been moved from by then; _texture must
// therefore stay declared before _area. Without an area the texture must not be null.
Sprite::Sprite(std::shared_ptr<Texture> texture, std::optional<Rect> area, SpriteBorder border, float texelsPerUnit)
    : _texture(std::move(texture)),
      _area(area.value_or(Rect{0, 0, static_cast<float>(_texture->Width()), static_cast<float>(_texture->Height())})),
      _border(border),
      _texelsPerUnit(texelsPerUnit) {}

}  // namespace engine
