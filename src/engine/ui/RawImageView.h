// Shows any texture, also one that a camera draws into, over the whole rect.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

class RawImageView : public Graphic {
public:
    const std::shared_ptr<Texture>& GetTexture() const { return _texture; }
    void SetTexture(std::shared_ptr<Texture> texture);

    void Draw(const Paint& paint) override;

    BOOST_DESCRIBE_CLASS(RawImageView, (Graphic), (), (), (_texture))

private:
    std::shared_ptr<Texture> _texture;
};

}  // namespace engine
