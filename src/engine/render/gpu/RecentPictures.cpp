/*
 * Copies areas of finished pictures into a queue and back out, and drops the oldest parts when
 * there would be too many parts or pixels.
 */
#include "engine/render/gpu/RecentPictures.h"

namespace engine {

namespace {

constexpr std::size_t MostParts = 64;
constexpr std::int64_t MostScreens = 16;  // of pixels, all parts together

std::int64_t PixelsIn(const PixelArea& area) { return std::int64_t{area.Width()} * area.Height(); }

}  // namespace

void RecentPictures::Keep(Recipe recipe, const TargetBuffers& picture, const PixelArea& area) {
    if (area.IsEmpty()) return;
    std::int64_t pixels = PixelsIn(area);
    for (const Part& part : _parts) pixels += PixelsIn(part.area);
    // `pixels` already counts the new part. The area has to lie within the picture: then it stays
    // under the limit alone, and the loop ends before the queue is empty.
    for (; _parts.size() >= MostParts || pixels > MostScreens * PixelsIn(picture.Area()); _parts.pop_front())
        pixels -= PixelsIn(_parts.front().area);
    _parts.push_back(
        {std::move(recipe), area, {area.Width(), area.Height(), {.alpha = picture.Options().alpha, .depth = false}}});
    _parts.back().pixels.CopyFrom(picture, area, {0, 0});
}

bool RecentPictures::Restore(const Recipe& recipe, TargetBuffers& picture, const PixelArea& area) const {
    // A larger part serves too, if it holds the whole area.
    const auto part = std::ranges::find_if(
        _parts, [&](const Part& each) { return area.Within(each.area) == area && each.recipe == recipe; });
    if (part == _parts.end()) return false;
    // An area from 30 in a part from 20 is read from 10.
    const int left = area.left - part->area.left, bottom = area.bottom - part->area.bottom;
    picture.BeginWithin(area);
    picture.CopyFrom(part->pixels, {left, bottom, left + area.Width(), bottom + area.Height()},
                     {area.left, area.bottom});
    return true;
}

}  // namespace engine
