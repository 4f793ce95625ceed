// Bytes as files hold them: little-endian numbers, texts behind their 32-bit length, Base64.
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

static_assert(std::endian::native == std::endian::little);

using Bytes = std::vector<std::uint8_t>;
using ByteSpan = std::span<const std::uint8_t>;

// The bytes end before what they announce.
class BytesError : public std::runtime_error {
public:
    BytesError() : std::runtime_error("the data ends too early") {}
};

class ByteWriter {
public:
    template <class Number>
        requires std::is_arithmetic_v<Number> || std::is_enum_v<Number>
    void Add(Number number) {
        Append(&number, sizeof(number));
    }
    void AddBytes(ByteSpan bytes) { Append(bytes.data(), bytes.size()); }

    const Bytes& Written() const { return _bytes; }
    Bytes Take() { return std::move(_bytes); }

private:
    void Append(const void* data, std::size_t size) {
        const auto* bytes = static_cast<const std::uint8_t*>(data);
        _bytes.insert(_bytes.end(), bytes, bytes + size);
    }

    Bytes _bytes;
};

// Everything throws BytesError when there are not enough bytes left.
class ByteReader {
public:
    explicit ByteReader(ByteSpan bytes) : _left(bytes) {}

    template <class Number>
        requires std::is_arithmetic_v<Number> || std::is_enum_v<Number>
    Number Get() {
        Number number;
        std::memcpy(&number, GetBytes(sizeof(number)).data(), sizeof(number));
        return number;
    }
    ByteSpan GetBytes(std::size_t count) {
        if (count > _left.size()) throw BytesError();
        const ByteSpan bytes = _left.first(count);
        _left = _left.subspan(count);
        return bytes;
    }
    std::string GetText() {
        const ByteSpan bytes = GetBytes(GetCount(1));
        return {bytes.begin(), bytes.end()};
    }
    // A 32-bit count of things that take at least this many bytes each.
    std::size_t GetCount(std::size_t leastSize) {
        const auto count = Get<std::int32_t>();
        if (count < 0 || static_cast<std::size_t>(count) > _left.size() / leastSize) throw BytesError();
        return static_cast<std::size_t>(count);
    }

    std::size_t Left() const { return _left.size(); }
    bool AtEnd() const { return _left.empty(); }

private:
    ByteSpan _left;
};

std::string ToBase64(ByteSpan bytes);                    // with padding
std::optional<Bytes> FromBase64(std::string_view text);  // white space between the digits is skipped

}  // namespace engine
