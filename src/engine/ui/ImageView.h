// A picture or a plain colour on a canvas. Without a sprite it is a rectangle, which may have round corners, be an
// outline only, or be as soft as a shadow; such shapes are crisp at every scale.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Sprite.h"

namespace engine {

class ImageView : public Graphic {
public:
    const std::shared_ptr<Sprite>& GetSprite() const { return _sprite; }
    void SetSprite(std::shared_ptr<Sprite> sprite);
    // Canvas units. Half the height or more gives a capsule or a circle.
    float CornerRadius() const { return _cornerRadius; }
    void SetCornerRadius(float radius);
    float OutlineWidth() const { return _outlineWidth; }  // 0: filled
    void SetOutlineWidth(float width);

    void Draw(const Paint& paint) override;

    BOOST_DESCRIBE_CLASS(ImageView, (Graphic), (), (), (_sprite, _cornerRadius, _outlineWidth, _softness))

private:
    std::shared_ptr<Sprite> _sprite;
    float _cornerRadius = 0;
    float _outlineWidth = 0;
    float _softness = 0;  // how far the edge fades out beyond the rect
};

}  // namespace engine
