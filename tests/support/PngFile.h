// Pieces of PNG files as nobody's program would write them.
#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Bytes.h"

namespace png_file {

inline std::string BigEndian(std::size_t number) {
    std::string text;
    for (const int shift : {24, 16, 8, 0}) text += static_cast<char>(number >> shift & 0xFF);
    return text;
}

inline std::string Chunk(const std::string& kind, const std::string& data) {
    std::uint32_t sum = ~0u;
    for (const char byte : kind + data) {
        sum ^= static_cast<std::uint8_t>(byte);
        for (int bit = 0; bit < 8; ++bit) sum = (sum >> 1) ^ (sum & 1 ? 0xEDB88320 : 0);
    }
    return BigEndian(data.size()) + kind + data + BigEndian(~sum);
}

// Of a square with one bit for each pixel.
inline std::string Head(std::size_t side) {
    return "\x89PNG\r\n\x1A\n" + Chunk("IHDR", BigEndian(side) + BigEndian(side) + std::string("\1\0\0\0\0", 5));
}

}  // namespace png_file
