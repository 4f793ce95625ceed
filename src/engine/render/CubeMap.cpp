/*
 * Keeps six square pictures as the sides of a cube and converts between directions and their
 * pixels. Direction alone fixes how rows and columns run on each side; FromPanorama fills the
 * pixels through it and At reads them back through it, so a change there reaches both. Files with
 * the known endings come in through FromPanorama.
 */
#include "engine/render/CubeMap.h"

#include "engine/io/Resources.h"

namespace engine {

CubeMap::CubeMap(std::array<Image, 6> sides, std::string name) : _name(std::move(name)), _sides(std::move(sides)) {
    for (const Image& side : _sides)
        if (side.IsEmpty() || side.Width() != side.Height() || side.Width() != _sides[0].Width())
            throw std::invalid_argument("The sides of a cube map are six squares of one size.");
}

// The axis of the side stays at 1 or -1, and x and y slide along the other two. On the four
// upright sides y runs downwards. Any number outside 0 to 4 counts as side 5.
Vector3 CubeMap::Direction(int side, float x, float y) {
    switch (side) {
        case 0:
            return {1, -y, -x};
        case 1:
            return {-1, -y, x};
        case 2:
            return {x, 1, y};
        case 3:
            return {x, -1, -y};
        case 4:
            return {x, -y, 1};
        default:
            return {-x, -y, -1};
    }
}

void CubeMap::ForEachDirection(int grid, const std::function<void(Vector3, float)>& visit) {
    const float step = 2 / static_cast<float>(grid);
    for (int side = 0; side < 6; ++side)
        for (int y = 0; y < grid; ++y)
            for (int x = 0; x < grid; ++x) {
                const Vector3 place = Direction(side, (static_cast<float>(x) + 0.5f) * step - 1,
                                                (static_cast<float>(y) + 0.5f) * step - 1);
                const float length = glm::length(place);
                // A cell's share shrinks with the cube of its distance, as it is farther away and
                // seen at a slant. With a grid of 2 each share is 1 / 1.84 = 0.544 and the 24
                // together 13.1; finer grids come closer to 4 pi.
                visit(place / length, step * step / (length * length * length));
            }
}

// The direction may have any length but zero. Its largest part chooses the side, x before y before
// z when equal.
Color CubeMap::At(Vector3 direction) const {
    const Vector3 size = glm::abs(direction);
    const int axis = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
    const int side = axis * 2 + (direction[axis] < 0 ? 1 : 0);
    const Vector3 place = direction / size[axis];
    // Direction is linear in x and y, so these differences are the side's unit axes, and a dot
    // product recovers the coordinate.
    const Vector3 right = Direction(side, 1, 0) - Direction(side, 0, 0),
                  up = Direction(side, 0, 1) - Direction(side, 0, 0);
    const Image& image = Side(side);
    const auto pixel = [&](Vector3 along) {
        // Pixel middles lie at halves: 0.5 on a side of 4 pixels gives 2.5, an equal mix of pixels
        // 2 and 3. At the rim the last pixel is held; the neighbouring side is not mixed in.
        return std::clamp((glm::dot(place, along) + 1) / 2 * static_cast<float>(Size()) - 0.5f, 0.0f,
                          static_cast<float>(Size() - 1));
    };
    const float x = pixel(right), y = pixel(up);
    const int left = static_cast<int>(x), low = static_cast<int>(y);
    const int next = std::min(left + 1, Size() - 1), above = std::min(low + 1, Size() - 1);
    const float shareX = x - static_cast<float>(left), shareY = y - static_cast<float>(low);
    return Lerp(Lerp(image.At(left, low), image.At(next, low), shareX),
                Lerp(image.At(left, above), image.At(next, above), shareX), shareY);
}

std::shared_ptr<CubeMap> CubeMap::FromPanorama(const Image& panorama, std::string name) {
    if (panorama.IsEmpty()) throw std::invalid_argument("An empty picture makes no cube map.");
    // Four sides make one round, so a width of 1024 gives sides of 256.
    const int size = std::clamp(panorama.Width() / 4, 1, 512);
    std::array<Image, 6> sides;
    for (int side = 0; side < 6; ++side) {
        Image& image = sides[static_cast<std::size_t>(side)] = Image(size, size);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const auto place = [&](int at) {
                    return (static_cast<float>(at) + 0.5f) / static_cast<float>(size) * 2 - 1;
                };
                const Vector3 direction = glm::normalize(Direction(side, place(x), place(y)));
                // +z falls on the middle, 0.5, and +x on 0.75. Straight down is row 0 of the
                // panorama.
                const float u = std::atan2(direction.x, direction.z) / glm::two_pi<float>() + 0.5f;
                const float v = std::asin(std::clamp(direction.y, -1.0f, 1.0f)) / glm::pi<float>() + 0.5f;
                const auto pixel = [](float at, int count) {
                    // Straight up gives exactly `count`, one beyond the last row.
                    return std::clamp(static_cast<int>(at * static_cast<float>(count)), 0, count - 1);
                };
                image.At(x, y) = panorama.At(pixel(u, panorama.Width()), pixel(v, panorama.Height()));
            }
    }
    return std::make_shared<CubeMap>(std::move(sides), std::move(name));
}

namespace {
// Exists so that the kind is registered during static initialisation. The ending has two parts,
// hence two stems: "dusk.sky.png" is named "dusk".
const bool isKnown =
    Resources::AddKind<CubeMap>({{".sky.png", ".sky.jpg"}, [](const Path& file, std::string_view) {
                                     return CubeMap::FromPanorama(Image::Load(file), file.stem().stem().string());
                                 }});
}  // namespace

}  // namespace engine
