#include "engine/base/Text.h"

#include <charconv>
#include <limits>

#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace engine {

namespace {

constexpr char32_t ReplacementCharacter = 0xFFFD;

void Append(std::string& text, char32_t character) {
    char bytes[U8_MAX_LENGTH];
    int length = 0;
    UBool failed = false;
    if (character > 0x10FFFF || U_IS_SURROGATE(character)) character = ReplacementCharacter;
    U8_APPEND(bytes, length, U8_MAX_LENGTH, static_cast<UChar32>(character), failed);
    text.append(bytes, static_cast<std::size_t>(length));
}

template <class Convert>
std::string Converted(std::string_view text, Convert convert) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();)
        Append(result, static_cast<char32_t>(convert(static_cast<UChar32>(NextCharacter(text, at)))));
    return result;
}

char32_t Folded(char32_t character) {
    if (character < 0x80) return character >= 'a' && character <= 'z' ? character - 32 : character;
    return static_cast<char32_t>(u_toupper(static_cast<UChar32>(character)));
}

// Spaces, punctuation and symbols end a word; digits and combining marks belong to it.
bool EndsWord(char32_t character) {
    constexpr std::uint32_t inWord =
        U_GC_L_MASK | U_GC_M_MASK | U_GC_N_MASK | U_GC_CS_MASK | U_GC_CO_MASK | U_GC_CN_MASK;
    return character != '\'' && !(U_GET_GC_MASK(static_cast<UChar32>(character)) & inWord);
}

std::string_view Unspaced(std::string_view text) {
    std::size_t start = text.size();
    std::size_t end = 0;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t before = at;
        if (IsWhiteSpace(NextCharacter(text, at))) continue;
        start = std::min(start, before);
        end = at;
    }
    return end == 0 ? std::string_view() : text.substr(start, end - start);
}

template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
    text = Unspaced(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    const std::size_t first = text.starts_with('-') ? 1 : 0;
    // The library would take "inf" and "nan" too.
    if (first == text.size() || !(text[first] == '.' || (text[first] >= '0' && text[first] <= '9')))
        return std::nullopt;
    Number number{};
    const char* end = text.data() + text.size();
    const auto [read, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || read != end) return std::nullopt;
    return number;
}

template <class Number>
std::string ShortestText(Number value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    const Number size = std::abs(value);
    const bool plain = size == 0 || (size >= Number(1e-5) && size < Number(1e15));
    char buffer[64];
    const auto end =
        std::to_chars(buffer, std::end(buffer), value, plain ? std::chars_format::fixed : std::chars_format::scientific)
            .ptr;
    const std::string text(buffer, end);
    return text == "-0" ? "0" : text;
}

}  // namespace

char32_t NextCharacter(std::string_view text, std::size_t& at) {
    const auto length = static_cast<std::int64_t>(text.size());
    auto index = static_cast<std::int64_t>(at);
    UChar32 character = 0;
    U8_NEXT_OR_FFFD(text.data(), index, length, character);
    at = static_cast<std::size_t>(index);
    return static_cast<char32_t>(character);
}

std::string ToLower(std::string_view text) { return Converted(text, u_tolower); }

std::string ToUpper(std::string_view text) { return Converted(text, u_toupper); }

std::string ToTitleCase(std::string_view text) {
    std::string result;
    for (std::size_t at = 0; at < text.size();) {
        const char32_t first = NextCharacter(text, at);
        if (!IsLetter(first)) {
            Append(result, first);
            continue;
        }
        const std::size_t restStart = at;
        bool hasLowerCase = u_islower(static_cast<UChar32>(first));
        while (at < text.size()) {
            std::size_t after = at;
            const char32_t character = NextCharacter(text, after);
            if (EndsWord(character)) break;
            hasLowerCase = hasLowerCase || u_islower(static_cast<UChar32>(character));
            at = after;
        }
        const std::string_view rest = text.substr(restStart, at - restStart);
        Append(result, static_cast<char32_t>(u_totitle(static_cast<UChar32>(first))));
        result += hasLowerCase ? ToLower(rest) : std::string(rest);
    }
    return result;
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) { return CompareIgnoringCase(a, b) == 0; }

int CompareIgnoringCase(std::string_view a, std::string_view b) {
    std::size_t atA = 0;
    std::size_t atB = 0;
    while (atA < a.size() && atB < b.size()) {
        const char32_t fromA = Folded(NextCharacter(a, atA));
        const char32_t fromB = Folded(NextCharacter(b, atB));
        if (fromA != fromB) return fromA < fromB ? -1 : 1;
    }
    return static_cast<int>(atA < a.size()) - static_cast<int>(atB < b.size());
}

std::optional<TextRange> FindIgnoringCase(std::string_view text, std::string_view sought, std::size_t from) {
    if (from > text.size()) return std::nullopt;
    std::u32string folded;
    for (std::size_t at = 0; at < sought.size();) folded += Folded(NextCharacter(sought, at));
    for (std::size_t start = from;;) {
        std::size_t at = start;
        std::size_t matched = 0;
        while (matched < folded.size() && at < text.size() && Folded(NextCharacter(text, at)) == folded[matched])
            ++matched;
        if (matched == folded.size()) return TextRange{start, matched == 0 ? 0 : at - start};
        if (start >= text.size()) return std::nullopt;
        NextCharacter(text, start);
    }
}

bool ContainsIgnoringCase(std::string_view text, std::string_view sought) {
    return FindIgnoringCase(text, sought).has_value();
}

bool IsLetter(char32_t character) { return u_isalpha(static_cast<UChar32>(character)); }

bool IsWhiteSpace(char32_t character) {
    if (character < 0x80) return character == ' ' || (character >= '\t' && character <= '\r');
    return u_isUWhiteSpace(static_cast<UChar32>(character));
}

std::string Trim(std::string_view text) { return std::string(Unspaced(text)); }

std::string Trim(std::string_view text, char character) { return TrimStart(TrimEnd(text, character), character); }

std::string TrimStart(std::string_view text, char character) {
    return std::string(text.substr(std::min(text.find_first_not_of(character), text.size())));
}

std::string TrimEnd(std::string_view text, char character) {
    return std::string(text.substr(0, text.find_last_not_of(character) + 1));
}

std::vector<std::string> Split(std::string_view text, std::string_view separator, bool keepEmpty) {
    std::vector<std::string> parts;
    for (std::size_t start = 0; start <= text.size();) {
        const std::size_t end = separator.empty() ? text.size() : std::min(text.find(separator, start), text.size());
        if (keepEmpty || end > start) parts.emplace_back(text.substr(start, end - start));
        if (end == text.size()) break;
        start = end + separator.size();
    }
    return parts;
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
    std::string joined;
    for (const std::string& part : parts) {
        if (&part != &parts.front()) joined += separator;
        joined += part;
    }
    return joined;
}

std::string Replace(std::string_view text, std::string_view sought, std::string_view replacement) {
    if (sought.empty()) return std::string(text);
    std::string result;
    std::size_t start = 0;
    for (std::size_t found; (found = text.find(sought, start)) != text.npos; start = found + sought.size()) {
        result += text.substr(start, found - start);
        result += replacement;
    }
    result += text.substr(start);
    return result;
}

bool IsBlank(std::string_view text) { return Unspaced(text).empty(); }

std::size_t Utf16Length(std::string_view text) {
    std::size_t length = 0;
    for (std::size_t at = 0; at < text.size();) length += NextCharacter(text, at) > 0xFFFF ? 2 : 1;
    return length;
}

std::u32string ToUtf32(std::string_view text) {
    std::u32string characters;
    for (std::size_t at = 0; at < text.size();) characters += NextCharacter(text, at);
    return characters;
}

std::string FromUtf32(std::u32string_view text) {
    std::string result;
    for (const char32_t character : text) Append(result, character);
    return result;
}

bool IsValidUtf8(std::string_view text) {
    const auto length = static_cast<std::int64_t>(text.size());
    for (std::int64_t at = 0; at < length;) {
        UChar32 character = 0;
        U8_NEXT(text.data(), at, length, character);
        if (character < 0) return false;
    }
    return true;
}

std::string ToValidUtf8(std::string_view text) {
    std::string valid(text);
    const auto length = static_cast<std::int64_t>(text.size());
    for (std::int64_t at = 0; at < length;) {
        const std::int64_t start = at;
        UChar32 character = 0;
        U8_NEXT(text.data(), at, length, character);
        // A NUL is none either: the libraries that set and edit texts take it for their end.
        if (character <= 0) std::fill(valid.begin() + start, valid.begin() + at, '?');
    }
    return valid;
}

std::optional<int> ParseInt(std::string_view text) { return ParseNumber<int>(text); }
std::optional<std::int64_t> ParseInt64(std::string_view text) { return ParseNumber<std::int64_t>(text); }
std::optional<double> ParseDouble(std::string_view text) { return ParseNumber<double>(text); }
std::optional<float> ParseFloat(std::string_view text) { return ParseNumber<float>(text); }

std::string ToText(float value) { return ShortestText(value); }
std::string ToText(double value) { return ShortestText(value); }
std::string ToText(bool value) { return value ? "True" : "False"; }

std::string ToFixed(double value, int decimals) {
    decimals = std::clamp(decimals, 0, 99);
    if (!std::isfinite(value)) return ToText(value);
    std::string text(static_cast<std::size_t>(std::numeric_limits<double>::max_exponent10 + 4 + decimals), '\0');
    const auto end =
        std::to_chars(text.data(), text.data() + text.size(), value, std::chars_format::fixed, decimals).ptr;
    text.resize(static_cast<std::size_t>(end - text.data()));
    const bool isZero = text.find_first_not_of("-0.") == text.npos;
    return isZero && text.starts_with('-') ? text.substr(1) : text;
}

std::optional<std::string> ParseGuid(std::string_view text) {
    std::string guid = ToLower(Trim(text));
    if (guid.starts_with('{') && guid.ends_with('}')) guid = guid.substr(1, guid.size() - 2);
    if (guid.size() == 32)
        for (const std::size_t hyphen : {8, 13, 18, 23}) guid.insert(hyphen, "-");
    if (guid.size() != 36) return std::nullopt;
    for (std::size_t i = 0; i < guid.size(); ++i) {
        const bool isHyphen = i == 8 || i == 13 || i == 18 || i == 23;
        if (isHyphen ? guid[i] != '-' : std::string_view("0123456789abcdef").find(guid[i]) == std::string_view::npos)
            return std::nullopt;
    }
    return guid;
}

}  // namespace engine
