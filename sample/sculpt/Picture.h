// A picture in memory, row 0 at the top, and its way into a PNG file.
#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

#include "sculpt/Field.h"

namespace sample {

struct Picture {
    int width = 0, height = 0, channels = 3;
    std::vector<uint8_t> bytes;

    Picture() = default;
    Picture(int w, int h, int c = 3) : width(w), height(h), channels(c), bytes(size_t(w) * size_t(h) * size_t(c)) {}
    uint8_t* At(int x, int y) { return &bytes[(size_t(y) * size_t(width) + size_t(x)) * size_t(channels)]; }
    const uint8_t* At(int x, int y) const { return const_cast<Picture*>(this)->At(x, y); }
    void Set(int x, int y, Vec colour);
    Vec Get(int x, int y) const;
    bool Empty() const { return bytes.empty(); }
};

Picture SideBySide(const std::vector<Picture>& pictures);  // of equal size
void WritePng(const Picture& picture, const std::filesystem::path& path);

}  // namespace sample
