// A tinted picture on a square of side 1 around its node, facing -z and seen from both sides.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"

namespace engine {

class SpriteRenderer final : public Renderer {
public:
    void SetPicture(std::shared_ptr<Texture> picture);
    void SetColor(Color color);

    Bounds WorldBounds() const override;
    const Mesh* MeshFor(const Camera& camera) override;

    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(SpriteRenderer, (Renderer), (), (), (_picture, _color))

private:
    void Dress();

    std::shared_ptr<Texture> _picture;
    Color _color = White;
};

}  // namespace engine
