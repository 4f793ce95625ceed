/*
 * Draws a texture stretched over the node's whole rect, tinted with the paint's colour; the setter
 * marks a change only when the texture is another one.
 */
#include "engine/ui/RawImageView.h"

namespace engine {

REGISTER_CLASS(RawImageView);

void RawImageView::SetTexture(std::shared_ptr<Texture> texture) {
    if (_texture == texture) return;
    _texture = std::move(texture);
    MarkChanged();
}

// Without a texture it is a plain rectangle.
void RawImageView::Draw(const Paint& paint) {
    const engine::Rect rect = Rect()->LocalRect();
    const Color32 color = paint.color.To32();
    const auto corner = [&](float x, float y) {
        // The same fractions serve as place in the rect and as texture coordinates, so 0, 0 is the
        // lower left corner of both.
        const Vector2 place = rect.Min() + Vector2(x, y) * rect.Size();
        return CanvasVertex{Vector2(paint.toScreen * Vector4(place, 0, 1)), {x, y}, color};
    };
    // The blend must match how the texture stores its colour, or half-clear pixels come out too
    // dark or too bright.
    const bool isPremultiplied = _texture && _texture->IsPremultiplied();
    paint.list.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)}, _texture,
                       isPremultiplied ? CanvasBatch::Blend::Premultiplied : CanvasBatch::Blend::Straight, paint.clip);
}

}  // namespace engine
