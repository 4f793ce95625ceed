// A colour as four floats; components above 1 are allowed where light is meant.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Color32 {
    std::uint8_t r = 0, g = 0, b = 0, a = 255;
    bool operator==(const Color32&) const = default;
};

struct Color {
    float r = 0, g = 0, b = 0, a = 1;

    constexpr Color() = default;
    constexpr Color(float red, float green, float blue, float alpha = 1) : r(red), g(green), b(blue), a(alpha) {}
    Color(Color32 color);

    static Color FromHSV(float h, float s, float v);  // all 0 to 1; v may be above 1
    void ToHSV(float& h, float& s, float& v) const;
    // "RRGGBB" or "RRGGBBAA", with or without "#", any letter case.
    static std::optional<Color> FromHex(std::string_view hex);
    std::string ToHex(bool withAlpha = false) const;  // upper case, without "#"
    Color32 To32() const;                             // clamped and rounded
    Color ToLinear() const;                           // from sRGB; alpha stays
    Color ToSRGB() const;
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    bool operator==(const Color&) const = default;  // exact
};

Color operator*(Color a, Color b);
Color operator*(Color a, float factor);
Color operator+(Color a, Color b);
Color Lerp(Color a, Color b, float t);  // t is clamped
bool Same(Color a, Color b);            // squared distance below 1e-10

inline constexpr Color White{1, 1, 1, 1};
inline constexpr Color Black{0, 0, 0, 1};
inline constexpr Color Clear{0, 0, 0, 0};

}  // namespace engine
