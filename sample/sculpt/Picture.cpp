/*
 * Turns colours from 0 to 1 into bytes and back, sets pictures in a row, and writes one as a PNG
 * with libpng.
 */
#include "sculpt/Picture.h"

#include <png.h>

#include <cmath>
#include <stdexcept>

namespace sample {

// Writes three channels; a fourth keeps its value. Clamping comes before the cast, so 1.2 becomes
// 255 and doesn't wrap round.
void Picture::Set(int x, int y, Vec colour) {
    uint8_t* p = At(x, y);
    for (int i = 0; i < 3; ++i) p[i] = uint8_t(std::lround(std::clamp(colour[i], 0.f, 1.f) * 255));
}

Vec Picture::Get(int x, int y) const {
    const uint8_t* p = At(x, y);
    return Vec(p[0], p[1], p[2]) / 255.f;
}

// Needs at least one picture, and three channels in each, since a row is copied as `width * 3`
// bytes.
Picture SideBySide(const std::vector<Picture>& pictures) {
    const int width = pictures.front().width, height = pictures.front().height;
    Picture out(width * int(pictures.size()), height);
    for (size_t i = 0; i < pictures.size(); ++i)
        for (int y = 0; y < height; ++y) std::copy_n(pictures[i].At(0, y), width * 3, out.At(int(i) * width, y));
    return out;
}

void WritePng(const Picture& picture, const std::filesystem::path& path) {
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(picture.width), image.height = png_uint_32(picture.height);
    image.format = picture.channels == 4 ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // The row stride of 0 tells libpng that the rows follow each other without gaps.
    if (!png_image_write_to_file(&image, path.c_str(), 0, picture.bytes.data(), 0, nullptr))
        throw std::runtime_error("Cannot write " + path.string() + ": " + image.message);
}

}  // namespace sample
