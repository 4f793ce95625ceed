// Everything that decides how a picture looks, as plain numbers. What is drawn from the same recipe looks the same, so
// a picture may be left standing as long as its recipe does not change.
#pragma once

#include <algorithm>
#include <type_traits>
#include <vector>

#include "engine/base/Bytes.h"

namespace engine {

class Recipe {
public:
    template <class... Numbers>
        requires((std::is_arithmetic_v<Numbers> || std::is_enum_v<Numbers>) && ...)
    void Add(Numbers... numbers) {
        (Append(&numbers, sizeof(numbers)), ...);
    }
    // Vectors, matrices, colours and other numbers side by side, without gaps.
    template <class T>
        requires std::is_trivially_copyable_v<T>
    void AddValue(const T& value) {
        Append(&value, sizeof(value));
    }
    template <class T>
        requires std::is_trivially_copyable_v<T>
    void AddValues(const std::vector<T>& values) {
        Add(values.size());
        Append(values.data(), values.size() * sizeof(T));
    }

    void AddRecipe(const Recipe& other) { Append(other._bytes.data(), other._bytes.size()); }

    bool operator==(const Recipe&) const = default;

private:
    void Append(const void* data, std::size_t size) {
        const auto* bytes = static_cast<const std::uint8_t*>(data);
        _bytes.insert(_bytes.end(), bytes, bytes + size);
    }

    Bytes _bytes;
};

}  // namespace engine
