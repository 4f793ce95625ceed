/*
 * Shows a picture on the common quad, with picture and tint in a material. Enabling and both
 * setters go through Dress, which makes the material if there is none and writes both values anew.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

namespace engine {

REGISTER_CLASS(SpriteRenderer);

void SpriteRenderer::OnEnabled() {
    // Comes first, so that the material is there when the base class is enabled.
    Dress();
    Renderer::OnEnabled();
}

void SpriteRenderer::SetPicture(std::shared_ptr<Texture> picture) {
    _picture = std::move(picture);
    Dress();
}

void SpriteRenderer::SetColor(Color color) {
    _color = color;
    Dress();
}

// Picture and tint go into a material of its own.
void SpriteRenderer::Dress() {
    if (SharedMaterials().empty()) SetMaterial(std::make_shared<Material>("Unlit", "Sprite"));
    const auto material = OwnMaterial();
    if (!material) return;
    material->SetTexture(_picture);
    material->SetColor("_TintColor", _color);
}

Bounds SpriteRenderer::WorldBounds() const {
    // The second vector is half the size; the square has no depth before it is turned.
    return Bounds{Vector3(0), Vector3(0.5f, 0.5f, 0)}.Transformed(GetNode()->LocalToWorld());
}

const Mesh* SpriteRenderer::MeshFor(const Camera&) { return _picture ? Mesh::Quad().get() : nullptr; }

}  // namespace engine
