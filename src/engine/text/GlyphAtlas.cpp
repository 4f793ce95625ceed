/*
 * Caches rasterised glyphs on large textures, so that drawing one again costs a lookup. Find
 * searches the pages from the newest to the oldest; on a miss the font makes the picture and Add
 * puts it on the front page. When that page is full, a new one goes in front of it, and if there
 * are eight already, the oldest is dropped with its entries. The returned reference lies in a
 * page's map, so it has to be used before the next Find, which may drop that page.
 */
#include "engine/text/GlyphAtlas.h"

#include <list>

#include <boost/functional/hash.hpp>

#include "engine/base/Single.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

constexpr int PageSize = 1024;
constexpr int Gap = 1;  // transparent, so that smooth filtering takes nothing from the neighbour
constexpr std::size_t MaxPages = 8;

struct GlyphKey {
    const Font* font;
    unsigned index;
    int size;  // in 64ths of a pixel
    std::uint8_t penStep;
    int face;
    bool operator==(const GlyphKey&) const = default;
};
struct GlyphKeyHash {
    std::size_t operator()(const GlyphKey& key) const {
        std::size_t hash = 0;
        boost::hash_combine(hash, key.font);
        boost::hash_combine(hash, key.index);
        boost::hash_combine(hash, key.size);
        boost::hash_combine(hash, key.penStep);
        boost::hash_combine(hash, key.face);
        return hash;
    }
};

// Filled row by row. A page that was dropped lives on as long as a canvas still draws with it.
struct Page {
    std::shared_ptr<Texture> texture = std::make_shared<Texture>(Image(PageSize, PageSize, {255, 255, 255, 0}),
                                                                 TextureOptions{.wrap = TextureWrap::Clamp}, "Glyphs");
    int x = Gap;
    int y = Gap;
    int rowHeight = 0;
    std::unordered_map<GlyphKey, AtlasGlyph, GlyphKeyHash> glyphs;

    // Fills a row from x = 1: a picture 20 wide makes the next one start at 22. A full row moves y
    // on by its tallest picture and the gap. The result is empty if the picture is wider than 1022
    // pixels or higher than the room that is left.
    std::optional<glm::ivec2> TakeRoom(int width, int height) {
        if (x + width + Gap > PageSize) {
            x = Gap;
            y += std::exchange(rowHeight, 0) + Gap;
        }
        if (x + width + Gap > PageSize || y + height + Gap > PageSize) return {};
        const glm::ivec2 place(x, y);
        x += width + Gap;
        rowHeight = std::max(rowHeight, height);
        return place;
    }
};

struct AtlasState {
    std::list<Page> pages;  // the newest first
};

Image ToImage(const GlyphPicture& picture) {
    Image image(picture.width, picture.height);
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            // Coverage begins with the top row, the image with the bottom one: of three rows,
            // image row 0 takes coverage row 2.
            const auto place = static_cast<std::size_t>((picture.height - 1 - y) * picture.width + x);
            image.At(x, y) = {255, 255, 255, picture.coverage[place]};
        }
    return image;
}

AtlasGlyph Store(Page& page, const GlyphPicture& picture, glm::ivec2 place) {
    page.texture->SetPixels(ToImage(picture), place.x, place.y);
    const Vector2 size(picture.width, picture.height);
    // The picture's top is measured from the baseline: with top 9 and height 12 the lower edge
    // lies at -3.
    return {.page = page.texture,
            .uvMin = Vector2(place) / static_cast<float>(PageSize),
            .uvMax = (Vector2(place) + size) / static_cast<float>(PageSize),
            .lowerLeft = {picture.left, picture.top - picture.height},
            .size = size};
}

const AtlasGlyph& Add(const GlyphKey& key, const GlyphPicture& picture) {
    std::list<Page>& pages = Single<AtlasState>::Instance().pages;
    const bool hasInk = picture.width > 0 && picture.height > 0;
    if (pages.empty()) pages.emplace_front();
    if (!hasInk) return pages.front().glyphs.emplace(key, AtlasGlyph()).first->second;
    auto place = pages.front().TakeRoom(picture.width, picture.height);
    if (!place) {
        if (pages.size() == MaxPages) pages.pop_back();
        pages.emplace_front();
        place = pages.front().TakeRoom(picture.width, picture.height);
    }
    // Without a place even on a new page, an empty entry is kept, which the painter skips like a
    // glyph without ink.
    return pages.front()
        .glyphs.emplace(key, place ? Store(pages.front(), picture, *place) : AtlasGlyph())
        .first->second;
}

}  // namespace

const AtlasGlyph& GlyphAtlas::Find(const std::shared_ptr<Font>& font, const ShapedGlyph& glyph, float pixelSize,
                                   int penStep) {
    // Sizes that round to the same 64th of a pixel share one picture, made for whichever came
    // first.
    const GlyphKey key{font.get(), glyph.index, static_cast<int>(std::lround(pixelSize * 64)),
                       static_cast<std::uint8_t>(penStep), glyph.face};
    for (Page& page : Single<AtlasState>::Instance().pages)
        if (const auto found = page.glyphs.find(key); found != page.glyphs.end()) return found->second;
    return Add(key, font->Rasterize(glyph, pixelSize, static_cast<float>(penStep) / PenSteps));
}

}  // namespace engine
