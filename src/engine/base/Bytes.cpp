/*
 * Turns bytes into Base64 text and back, three bytes to four digits at a time, with a reverse
 * table built at compile time.
 */
#include "engine/base/Bytes.h"

namespace engine {

namespace {
constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::array<int, 256> digitValues = [] {
    std::array<int, 256> values{};
    values.fill(-1);
    for (std::size_t i = 0; i < digits.size(); ++i) values[static_cast<std::uint8_t>(digits[i])] = static_cast<int>(i);
    return values;
}();
}  // namespace

std::string ToBase64(ByteSpan bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t at = 0; at < bytes.size(); at += 3) {
        const std::size_t count = std::min<std::size_t>(bytes.size() - at, 3);
        std::uint32_t bits = 0;
        for (std::size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < count ? bytes[at + i] : 0u);
        // One byte 0x41 gives the bits 0x410000, so two digits of value 16 and two paddings:
        // "QQ==".
        for (std::size_t i = 0; i < 4; ++i) text += i <= count ? digits[bits >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

std::optional<Bytes> FromBase64(std::string_view text) {
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t bits = 0;
    std::size_t digitCount = 0;
    std::size_t paddingCount = 0;
    for (const char character : text) {
        if (character == ' ' || (character >= '\t' && character <= '\r')) continue;
        const int value = digitValues[static_cast<std::uint8_t>(character)];
        if (character == '=')
            ++paddingCount;
        else if (value < 0 || paddingCount > 0)
            return std::nullopt;
        // Padding counts as a zero digit, so "QQ==" first gives 0x41, 0, 0, and the resize below
        // drops the last two. Older digits leave at the top of the 32 bits; only the low 24 are
        // read.
        bits = bits << 6 | static_cast<std::uint32_t>(std::max(value, 0));
        if (++digitCount % 4 != 0) continue;
        for (const int shift : {16, 8, 0}) bytes.push_back(static_cast<std::uint8_t>(bits >> shift));
    }
    // Whole groups are required, so when there is padding, at least three bytes exist to take it
    // from.
    if (digitCount % 4 != 0 || paddingCount > 2) return std::nullopt;
    bytes.resize(bytes.size() - paddingCount);
    return bytes;
}

}  // namespace engine
