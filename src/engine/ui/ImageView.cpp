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
void Slice(float start, float length, float textureStart, float textureLength, float textureSize, float before, float after,
           float texelsPerUnit, std::array<float, 4>& places, std::array<float, 4>& texture) {
    const float borders = (before + after) / texelsPerUnit;
    const float shrink = borders > length ? length / borders : 1;
    places = {start, start + before / texelsPerUnit * shrink, start + length - after / texelsPerUnit * shrink,
              start + length};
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
    const float start = std::round(from), end = std::round(to);
    if (start != end || from == to) return;
    from = std::floor((from + to) / 2);
    to = from + 1;
}

void DrawPlain(const Graphic::Paint& paint, const Rect& rect) {
    Vector2 corners[4] = {rect.Min(), {rect.x, rect.Max().y}, rect.Max(), {rect.Max().x, rect.y}};
    for (Vector2& corner : corners) corner = paint.toScreen * Vector4(corner, 0, 1);
    const bool isUpright = corners[0].x == corners[1].x && corners[0].y == corners[3].y;
    if (isUpright) {
        KeepVisible(corners[0].x, corners[2].x);
        KeepVisible(corners[0].y, corners[2].y);
        corners[1] = {corners[0].x, corners[2].y};
        corners[3] = {corners[2].x, corners[0].y};
    }
    const Color32 color = paint.color.To32();
    paint.list.AddQuad({{corners[0], {0, 0}, color}, {corners[1], {0, 1}, color}, {corners[2], {1, 1}, color}, {corners[3], {1, 0}, color}},
                       nullptr, CanvasBatch::Blend::Straight, paint.clip);
}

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

void ImageView::SetSoftness(float softness) {
    _softness = softness;
    MarkChanged();
}

void ImageView::CopyLook(const ImageView& other) {
    SetSprite(other._sprite);
    SetCornerRadius(other._cornerRadius);
    SetOutlineWidth(other._outlineWidth);
    SetSoftness(other._softness);
}

void ImageView::Draw(const Paint& paint) {
    const engine::Rect rect = Rect()->LocalRect();
    const RoundedShape shape{_cornerRadius, _outlineWidth, _softness};
    if (_sprite)
        DrawSprite(paint, rect, *_sprite);
    else if (shape.IsPlain())
        DrawPlain(paint, rect);
    else
        shape.Draw(paint, rect);
}

}  // namespace engine
