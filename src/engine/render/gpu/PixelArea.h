// A rectangle of whole pixels, counted from the lower left; right and top lie just outside.
#pragma once

#include <algorithm>
#include <cmath>

namespace engine {

struct PixelArea {
    int left = 0, bottom = 0, right = 0, top = 0;

    int Width() const { return std::max(right - left, 0); }
    int Height() const { return std::max(top - bottom, 0); }
    bool IsEmpty() const { return Width() == 0 || Height() == 0; }

    PixelArea Within(const PixelArea& other) const {
        return {std::max(left, other.left), std::max(bottom, other.bottom), std::min(right, other.right),
                std::min(top, other.top)};
    }
    // All pixels that it touches in a picture of this share of the size.
    PixelArea Scaled(float share) const {
        const auto first = [share](int edge) { return static_cast<int>(std::floor(static_cast<float>(edge) * share)); };
        const auto end = [share](int edge) { return static_cast<int>(std::ceil(static_cast<float>(edge) * share)); };
        return {first(left), first(bottom), end(right), end(top)};
    }
    bool Meets(const PixelArea& other) const { return !Within(other).IsEmpty(); }
    // Grows to the rectangle around both.
    void Add(const PixelArea& other) {
        if (IsEmpty()) *this = other;
        if (other.IsEmpty()) return;
        *this = {std::min(left, other.left), std::min(bottom, other.bottom), std::max(right, other.right),
                 std::max(top, other.top)};
    }
    bool operator==(const PixelArea&) const = default;
};

}  // namespace engine
