/*
 * Shows one picture inside a rounded rect and chooses between cropping it and letting its plain
 * edges go on. Load drops what is shown, asks the loader for the preview and hands the answer to
 * Show. Show cancels an open request, examines the edges of the new picture once, and sets the
 * texture and its fade. Draw later uses these two flags and the shape of the rect to choose a
 * scale, and DrawRounded turns that into triangles.
 */
#include "bookmarks/editing/PreviewView.h"

#include "common/saved/Bookmark.h"
#include "engine/ui/CanvasRenderer.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(PreviewView);

namespace {

// Whether nothing but background stands there: it changes slowly.
bool IsPlain(const engine::Image& picture, int x, int y, int stepX, int stepY) {
    // Neighbouring samples are compared, not the whole edge with one colour, so a slow gradient
    // passes. From (100,100,100) to (104,103,103) the sum is 10 and still plain; 11 is not. An
    // edge of four pixels or fewer has no pair to compare and counts as plain.
    constexpr int Step = 4, Change = 10;  // of three channels together
    const auto at = [&](int place) { return picture.At(x + place * stepX, y + place * stepY); };
    const int length = stepX ? picture.Width() : picture.Height();
    for (int place = Step; place < length; place += Step) {
        const engine::Color32 one = at(place - Step), other = at(place);
        if (std::abs(one.r - other.r) + std::abs(one.g - other.g) + std::abs(one.b - other.b) > Change) return false;
    }
    return true;
}

bool HasPlainSides(const engine::Image& picture) {
    return !picture.IsEmpty() && IsPlain(picture, 0, 0, 0, 1) && IsPlain(picture, picture.Width() - 1, 0, 0, 1);
}

bool HasPlainEnds(const engine::Image& picture) {
    return !picture.IsEmpty() && IsPlain(picture, 0, 0, 1, 0) && IsPlain(picture, 0, picture.Height() - 1, 1, 0);
}

}  // namespace

void PreviewView::Load(const Bookmark& bookmark) {
    // Clears the old picture and cancels its request first, so that a late answer cannot replace
    // the new one.
    Show(nullptr);
    // If the handler runs while GetPreview is still working, _loading is still NoRequest, and the
    // picture appears without a fade.
    _loading = EPosterPreviewLoader::Instance().GetPreview(
        this, bookmark.TexturePreviewFullPath(),
        [this](const auto& picture) { Show(picture, _loading != EPosterPreviewLoader::NoRequest); });
}

void PreviewView::Show(EPosterPreviewLoader::Preview picture, bool fadesIn) {
    constexpr float FadeTime = 0.1f;
    // The number is reset in the same step as the cancelling, so a later Show does not cancel it
    // again.
    EPosterPreviewLoader::Instance().Cancel(std::exchange(_loading, EPosterPreviewLoader::NoRequest));
    const engine::Image pixels = picture ? picture->Pixels() : engine::Image();
    // The edges are examined here and not in Draw, which may run often. It has to happen before
    // the picture is moved away below.
    _hasPlainSides = HasPlainSides(pixels);
    _hasPlainEnds = HasPlainEnds(pixels);
    SetTexture(std::move(picture));
    CrossFadeAlpha(0, 0);
    if (GetTexture()) CrossFadeAlpha(1, fadesIn ? FadeTime : 0);
}

// A picture of another shape, as older ones have it, would lose its top and its foot, or the labels at its sides. Where
// nothing but background stands at its edges, it stays whole, and they go on. Elsewhere any edge would show.
void PreviewView::Draw(const Paint& paint) {
    constexpr float ShareOfAir = 0.1f;  // of the width of a picture, at both sides together
    const engine::Rect rect = Rect()->LocalRect();
    if (!GetTexture() || rect.width <= 0 || rect.height <= 0) return;
    const Vector2 picture(GetTexture()->Width(), GetTexture()->Height());
    // The size of the picture when scaled to the height of the rect. All later decisions compare
    // only its width with that of the rect.
    const Vector2 size = picture * (rect.height / picture.y);
    // Small differences of shape are simply cropped. In a rect of 160 by 100 a picture of ratio
    // 2:1 becomes 200 wide; 200 * 0.9 = 180 is more than 160, so it is not alike.
    const bool isAlike = size.x + 2 * _topRadius >= rect.width && rect.width >= size.x * (1 - ShareOfAir);
    const bool goesOn = !isAlike && (size.x < rect.width ? _hasPlainSides : _hasPlainEnds);
    const float wider = rect.width / size.x;
    // The smaller factor shows the picture whole, the larger fills the rect. For the 2:1 picture
    // above, wider is 0.8: whole, it is drawn 160 by 80 and its ends go on; cropped, it stays 200
    // by 100 and loses 20 at each side.
    DrawRounded(paint, 1.0f / (size * (goesOn ? std::min(wider, 1.0f) : std::max(wider, 1.0f))));
}

// A fan of triangles, and around it a seam of one pixel that fades out.
void PreviewView::DrawRounded(const Paint& paint, Vector2 uvPerUnit) {
    constexpr int StepsOfCorner = 6;
    const engine::Rect rect = Rect()->LocalRect();
    // Half a screen pixel in local units, from the length of the transform's x axis: at a scale of
    // 2 it is 0.25.
    const float halfPixel = 0.5f / glm::length(engine::Vector3(paint.toScreen[0]));

    std::vector<engine::CanvasVertex> points;
    const auto add = [&](Vector2 place, engine::Color color) {
        points.push_back({Vector2(paint.toScreen * engine::Vector4(place, 0, 1)),
                          0.5f + (place - rect.Center()) * uvPerUnit, color.To32()});
    };
    float degrees = 0;
    // The order of the corners must match the angles: the first covers 0 to 90 degrees, and each
    // next one begins 90 further.
    for (const Vector2 corner : {Vector2(1, 1), Vector2(-1, 1), Vector2(-1, -1), Vector2(1, -1)}) {
        // At least half a pixel, or the inner points of a square corner would get a negative
        // radius.
        const float radius = std::max(corner.y > 0 ? _topRadius : _bottomRadius, halfPixel);
        const Vector2 centre = rect.Center() + corner * (rect.Size() / 2.0f - radius);
        for (int step = 0; step <= StepsOfCorner; ++step) {
            const float angle = glm::radians(degrees + 90.0f * static_cast<float>(step) / StepsOfCorner);
            const Vector2 outwards(std::cos(angle), std::sin(angle));
            // Points come in pairs, the opaque inner one at an even index and the transparent
            // outer one after it; the triangles below rely on this.
            add(centre + outwards * (radius - halfPixel), paint.color);
            add(centre + outwards * (radius + halfPixel), paint.color.WithAlpha(0));
        }
        degrees += 90;
    }

    std::vector<unsigned> triangles;
    const auto count = static_cast<unsigned>(points.size());
    for (unsigned inner = 0; inner < count; inner += 2) {
        const unsigned next = (inner + 2) % count;
        // One triangle of the fan from point 0, and two for the piece of seam outside it. The
        // remainder above joins the last pair to the first.
        triangles.insert(triangles.end(), {0, inner, next, inner, inner + 1, next + 1, inner, next + 1, next});
    }
    paint.list.AddTriangles(points, triangles, GetTexture(), engine::CanvasBatch::Blend::Straight, paint.clip);
}

}  // namespace atlas
