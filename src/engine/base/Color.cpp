/*
 * Converts colours between floats, bytes, hex texts, HSV and the linear and sRGB scales, and mixes
 * and compares them. Hex texts go through Color32 in both directions, so they carry 8 bits per
 * component and lose what lies outside 0 to 1. The arithmetic works on all four components, alpha
 * included, and clamps nothing.
 */
#include "engine/base/Color.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

std::uint8_t ToByte(float component) {
    // Clamping comes first because converting a float outside the byte's range is undefined. 0.5
    // gives 127.5 and, with the default rounding, 128.
    return static_cast<std::uint8_t>(std::nearbyint(std::clamp(component, 0.0f, 1.0f) * 255));
}

int HexDigit(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    // Setting this bit turns upper case into lower: 'F' is 0x46 and becomes 0x66, 'f'.
    const char lower = static_cast<char>(digit | 0x20);
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
}

float Linear(float c) { return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f); }
float Standard(float c) { return c <= 0.0031308f ? c * 12.92f : 1.055f * std::pow(c, 1 / 2.4f) - 0.055f; }

}  // namespace

Color::Color(Color32 color)
    : r(static_cast<float>(color.r) / 255),
      g(static_cast<float>(color.g) / 255),
      b(static_cast<float>(color.b) / 255),
      a(static_cast<float>(color.a) / 255) {}

Color Color::FromHSV(float h, float s, float v) {
    // Whole turns drop out, so a hue of -0.25 equals 0.75. A hue of 1/3 gives sector 2: k is 1 for
    // red, 5 for green and 3 for blue, so only green keeps the full v.
    const float sector = (h - std::floor(h)) * 6;
    const auto channel = [&](float offset) {
        const float k = std::fmod(offset + sector, 6.0f);
        return v - v * s * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
    };
    return {channel(5), channel(3), channel(1)};
}

void Color::ToHSV(float& h, float& s, float& v) const {
    v = std::max({r, g, b});
    const float range = v - std::min({r, g, b});
    s = v > 0 ? range / v : 0;
    if (range <= 0)
        h = 0;
    else if (v == r)
        h = (g - b) / range / 6;
    else if (v == g)
        h = (2 + (b - r) / range) / 6;
    else
        h = (4 + (r - g) / range) / 6;
    // Only the red case gets here below zero: magenta (1, 0, 1) gives -1/6 and becomes 5/6.
    if (h < 0) h += 1;
}

std::optional<Color> Color::FromHex(std::string_view hex) {
    if (hex.starts_with('#')) hex.remove_prefix(1);
    if (hex.size() != 6 && hex.size() != 8) return std::nullopt;
    // Six digits leave the last byte alone, so the colour is opaque.
    std::uint8_t bytes[] = {0, 0, 0, 255};
    for (std::size_t i = 0; i < hex.size(); i += 2) {
        const int high = HexDigit(hex[i]);
        const int low = HexDigit(hex[i + 1]);
        if (high < 0 || low < 0) return std::nullopt;
        bytes[i / 2] = static_cast<std::uint8_t>(high * 16 + low);
    }
    return Color(Color32{bytes[0], bytes[1], bytes[2], bytes[3]});
}

std::string Color::ToHex(bool withAlpha) const {
    const Color32 color = To32();
    std::string hex;
    for (const std::uint8_t byte : {color.r, color.g, color.b, color.a}) {
        hex += "0123456789ABCDEF"[byte >> 4];
        hex += "0123456789ABCDEF"[byte & 15];
    }
    return withAlpha ? hex : hex.substr(0, 6);
}

Color32 Color::To32() const { return {ToByte(r), ToByte(g), ToByte(b), ToByte(a)}; }
Color Color::ToLinear() const { return {Linear(r), Linear(g), Linear(b), a}; }
Color Color::ToSRGB() const { return {Standard(r), Standard(g), Standard(b), a}; }

Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
Color operator*(Color a, float factor) { return {a.r * factor, a.g * factor, a.b * factor, a.a * factor}; }
Color operator+(Color a, Color b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }

Color Lerp(Color a, Color b, float t) {
    const float part = std::clamp(t, 0.0f, 1.0f);
    return a + (b + a * -1) * part;
}

bool Same(Color a, Color b) {
    // The limit is on the square, so colours count as the same up to a distance of about 0.00001,
    // far less than one byte step.
    const Color way = a + b * -1;
    return way.r * way.r + way.g * way.g + way.b * way.b + way.a * way.a < 1e-10f;
}

}  // namespace engine
