// Work on UTF-8 text: letter case, comparing, cutting, numbers, dates. Everything here is independent of the locale
// unless it takes a Culture.
#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

// An absent text differs from an empty one.
using OptionalText = std::optional<std::string>;

struct TextRange {
    std::size_t start = 0;   // in bytes
    std::size_t length = 0;  // in bytes; may differ from the sought text's
};

// Reads the character at this byte and moves behind it; damaged bytes read as the replacement character.
char32_t NextCharacter(std::string_view text, std::size_t& at);
// False for the bytes behind the first one of a character.
constexpr bool StartsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
std::string ToTitleCase(std::string_view text);  // English rules; words all in capitals stay
bool EqualIgnoringCase(std::string_view a, std::string_view b);
int CompareIgnoringCase(std::string_view a, std::string_view b);
std::optional<TextRange> FindIgnoringCase(std::string_view text, std::string_view sought, std::size_t from = 0);
bool ContainsIgnoringCase(std::string_view text, std::string_view sought);
bool IsLetter(char32_t character);
bool IsWhiteSpace(char32_t character);

std::string Trim(std::string_view text);
std::string Trim(std::string_view text, char character);
std::string TrimStart(std::string_view text, char character);
std::string TrimEnd(std::string_view text, char character);
std::vector<std::string> Split(std::string_view text, std::string_view separator, bool keepEmpty = true);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string Replace(std::string_view text, std::string_view sought, std::string_view replacement);
bool IsBlank(std::string_view text);  // empty or white space only

// The length in UTF-16 units, for rules and stored positions that were written in them.
std::size_t Utf16Length(std::string_view text);
std::u32string ToUtf32(std::string_view text);
std::string FromUtf32(std::u32string_view text);
bool IsValidUtf8(std::string_view text);
// As long as the text, with "?" for each byte that is no UTF-8.
std::string ToValidUtf8(std::string_view text);

// Numbers as files hold them: "." as the decimal point, surrounding blanks, sign and exponent allowed.
std::optional<int> ParseInt(std::string_view text);
std::optional<std::int64_t> ParseInt64(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
template <std::integral Integer>
std::string ToText(Integer value) {
    return std::to_string(value);
}
std::string ToText(float value);  // shortest text that reads back as the same number
std::string ToText(double value);
std::string ToText(bool value);  // "True", "False"
std::string ToFixed(double value, int decimals);
// A GUID in its standard form, 8-4-4-4-12 in lower case; also reads capitals, braces, and digits without hyphens.
std::optional<std::string> ParseGuid(std::string_view text);

// One value for Format: a text, number, bool, or absent text (nothing).
class FormatArgument {
public:
    FormatArgument(std::string_view text) : _value(std::string(text)) {}
    FormatArgument(const std::string& text) : _value(text) {}
    FormatArgument(const char* text) : _value(std::string(text)) {}
    FormatArgument(const OptionalText& text) : _value(text.value_or("")) {}
    FormatArgument(bool value) : _value(ToText(value)) {}
    FormatArgument(int value) : _value(static_cast<std::int64_t>(value)), _single(true) {}
    FormatArgument(unsigned value) : _value(static_cast<std::int64_t>(value)), _single(true) {}
    FormatArgument(std::int64_t value) : _value(value) {}
    FormatArgument(std::size_t value) : _value(static_cast<std::int64_t>(value)) {}
    FormatArgument(float value) : _value(static_cast<double>(value)), _single(true) {}
    FormatArgument(double value) : _value(value) {}
    std::string Formatted(std::string_view format) const;  // "", "F5", "X", "X2", "D3"

private:
    std::uint64_t HexadecimalBits(std::int64_t value) const;

    std::variant<std::string, std::int64_t, double> _value;
    bool _single = false;  // of 32 bits
};

// "{0}", "{0:F5}", "{0:X}", "{{" and "}}". Arguments go in verbatim; a placeholder without argument stays as written.
std::string FormatWith(std::string_view format, const std::vector<FormatArgument>& arguments);
template <class... Args>
std::string Format(std::string_view format, const Args&... arguments) {
    return FormatWith(format, {FormatArgument(arguments)...});
}

}  // namespace engine
