/*
 * Draws a sprite as nine slices, a plain upright rectangle as a single quad and other shapes
 * through RoundedShape. Draw chooses by the sprite first, so corner radius, outline and softness
 * have no effect while one is set. The setters store their value and mark the graphic as changed,
 * so that it is drawn anew.
 */
#include "engine/ui/ImageView.h"

#include "engine/ui/NineSlice.h"
#include "engine/ui/RoundedShape.h"

namespace engine {

REGISTER_CLASS(ImageView);

namespace {

CanvasBatch::Blend BlendOf(const Texture& texture) {
    return texture.IsPremultiplied() ? CanvasBatch::Blend::Premultiplied : CanvasBatch::Blend::Straight;
}

// Along one side: the borders keep their size, unless there is no room for both.
void Slice(float start, float length, float textureStart, float textureLength, float textureSize, float before,
           float after, float texelsPerUnit, std::array<float, 4>& places, std::array<float, 4>& texture) {
    // Borders come in texels, lengths in canvas units. At one texel per unit, two borders of 10 on
    // a length of 100 put the inner places at 10 and 90; on a length of 10, shrink is 0.5 and both
    // meet at 5.
    const float borders = (before + after) / texelsPerUnit;
    const float shrink = borders > length ? length / borders : 1;
    places = {start, start + before / texelsPerUnit * shrink, start + length - after / texelsPerUnit * shrink,
              start + length};
    // Shrink is left out here: a squeezed border still shows its whole part of the texture.
    texture = {textureStart, textureStart + before, textureStart + textureLength - after, textureStart + textureLength};
    for (float& place : texture) place /= textureSize;
}

void DrawSprite(const Graphic::Paint& paint, const Rect& rect, const Sprite& sprite) {
    const Rect& area = sprite.Area();
    const SpriteBorder& border = sprite.Border();
    const Texture& texture = *sprite.GetTexture();
    NineSlice slices;
    Slice(rect.x, rect.width, area.x, area.width, static_cast<float>(texture.Width()), border.left, border.right,
          sprite.TexelsPerUnit(), slices.x, slices.u);
    Slice(rect.y, rect.height, area.y, area.height, static_cast<float>(texture.Height()), border.bottom, border.top,
          sprite.TexelsPerUnit(), slices.y, slices.v);
    slices.Draw(paint, sprite.GetTexture(), BlendOf(texture));
}

// A line of less than a pixel would fall between the pixels here and there.
void KeepVisible(float& from, float& to) {
    // From 3.6 to 4.2 both ends round to 4 and no pixel centre is covered, so the line becomes 3
    // to 4. Equal ends stay as they are: an empty rect remains empty.
    const float start = std::round(from), end = std::round(to);
    if (start != end || from == to) return;
    from = std::floor((from + to) / 2);
    to = from + 1;
}

void DrawUpright(const Graphic::Paint& paint, const Rect& rect) {
    Vector2 from = paint.toScreen * Vector4(rect.Min(), 0, 1), to = paint.toScreen * Vector4(rect.Max(), 0, 1);
    KeepVisible(from.x, to.x);
    KeepVisible(from.y, to.y);
    const Color32 color = paint.color.To32();
    paint.list.AddQuad({{from, {}, color}, {{from.x, to.y}, {}, color}, {to, {}, color}, {{to.x, from.y}, {}, color}},
                       nullptr, CanvasBatch::Blend::Straight, paint.clip);
}

// Without a share of x in screen y, or of y in screen x, the rectangle stays parallel to the axes,
// and two opposite corners are enough for DrawUpright.
bool IsUpright(const Matrix4& matrix) { return matrix[0].y == 0 && matrix[1].x == 0; }

}  // namespace

void ImageView::SetSprite(std::shared_ptr<Sprite> sprite) {
    if (_sprite == sprite) return;
    _sprite = std::move(sprite);
    MarkChanged();
}

void ImageView::SetCornerRadius(float radius) {
    _cornerRadius = radius;
    MarkChanged();
}

void ImageView::SetOutlineWidth(float width) {
    _outlineWidth = width;
    MarkChanged();
}

void ImageView::Draw(const Paint& paint) {
    const engine::Rect rect = Rect()->LocalRect();
    const RoundedShape shape{_cornerRadius, _outlineWidth, _softness};
    if (_sprite)
        DrawSprite(paint, rect, *_sprite);
    else if (shape.IsPlain() && IsUpright(paint.toScreen))
        DrawUpright(paint, rect);
    else
        shape.Draw(paint, rect);  // also gives turned rectangles smooth edges
}

}  // namespace engine
