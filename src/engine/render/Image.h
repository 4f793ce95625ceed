// Pixels in memory: 8-bit RGBA, row 0 at the bottom. Reads PNG and JPEG by content, writes PNG.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "engine/io/Files.h"

namespace engine {

// How bytes stand for pixels, where they go elsewhere.
enum class PixelOrder { RGBA, RGB };

class Image {
public:
    Image() = default;
    Image(int width, int height, Color32 fill = {0, 0, 0, 0});
    Image(int width, int height, std::vector<Color32> pixels);  // throws std::invalid_argument when they do not fit

    Bytes ToBytes(PixelOrder order = PixelOrder::RGBA) const;  // from the bottom row up

    int Width() const { return _width; }
    int Height() const { return _height; }
    bool IsEmpty() const { return _pixels.empty(); }
    Color32& At(int x, int y) {
        return _pixels[static_cast<std::size_t>(y) * static_cast<std::size_t>(_width) + static_cast<std::size_t>(x)];
    }
    Color32 At(int x, int y) const {
        return _pixels[static_cast<std::size_t>(y) * static_cast<std::size_t>(_width) + static_cast<std::size_t>(x)];
    }
    std::vector<Color32>& Pixels() { return _pixels; }
    const std::vector<Color32>& Pixels() const { return _pixels; }

    Image Crop(int x, int y, int width, int height) const;
    Image ResizedNearest(int width, int height) const;   // pixel i takes floor((i + 0.5) * old / new)
    Image ResizedBilinear(int width, int height) const;  // averages first when it shrinks to less than half

    // A file that cannot be read throws std::runtime_error with what is wrong. The size in the header is checked
    // before memory is taken.
    static Image Decode(std::span<const std::uint8_t> file);
    static Image Load(const Path& file);
    // Width and height as the header of a picture file claims them, without reading the rest.
    static std::pair<int, int> SizeOf(std::span<const std::uint8_t> file);
    // A plain picture packs into almost nothing, so a small file could ask for any amount of memory. Files of this size
    // together are not believed to hold more pixels.
    static constexpr std::int64_t MostPixelsIn(std::int64_t fileBytes) { return 8192 * 8192 + 64 * fileBytes; }
    static void RequireBelievable(std::int64_t width, std::int64_t height, std::int64_t fileBytes);
    // Transparent pixels keep their colour.
    Bytes EncodePng(bool withAlpha = true) const;

    bool operator==(const Image&) const = default;

private:
    int _width = 0;
    int _height = 0;
    std::vector<Color32> _pixels;
};

}  // namespace engine
