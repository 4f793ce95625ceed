/*
 * Fills placeholders such as {0} or {1:F2} in a text with arguments. FormatWith walks the text
 * once and copies it, asking Placeholder about what stands between braces; Placeholder finds the
 * argument and lets its Formatted method write the value. A brace that opens no valid placeholder
 * stays in the result, and a doubled one becomes single.
 */
#include "engine/base/Text.h"

namespace engine {

namespace {

std::string PaddedWithZeros(std::string digits, int width) {
    // The width is a minimum: longer digits are not cut. A negative one must become 0 before the
    // cast, or it would turn into a huge size.
    const std::size_t wanted = static_cast<std::size_t>(std::max(width, 0));
    return digits.size() < wanted ? std::string(wanted - digits.size(), '0') + digits : digits;
}

std::string Hexadecimal(std::uint64_t value) {
    std::string digits;
    // Lowest digit first, then reversed: 26 gives A, then 1, and so 1A. The empty test lets 0
    // through once.
    for (; value != 0 || digits.empty(); value >>= 4) digits += "0123456789ABCDEF"[value & 15];
    return {digits.rbegin(), digits.rend()};
}

// The argument that a placeholder such as "0" or "2:F5" stands for; none when it is no placeholder.
std::optional<std::string> Placeholder(std::string_view inside, const std::vector<FormatArgument>& arguments) {
    const std::size_t colon = std::min(inside.find(':'), inside.size());
    const std::string_view digits = inside.substr(0, colon);
    if (digits.empty() || digits.find_first_not_of("0123456789") != digits.npos) return std::nullopt;
    const std::optional<int> index = ParseInt(digits);
    if (!index || static_cast<std::size_t>(*index) >= arguments.size()) return std::nullopt;
    const std::string_view format = colon < inside.size() ? inside.substr(colon + 1) : "";
    return arguments[static_cast<std::size_t>(*index)].Formatted(format);
}

}  // namespace

std::string FormatArgument::Formatted(std::string_view format) const {
    if (const auto* text = std::get_if<std::string>(&_value)) return *text;
    const auto* integer = std::get_if<std::int64_t>(&_value);
    const double number = integer ? static_cast<double>(*integer) : std::get<double>(_value);
    const char kind = format.empty() ? ' ' : format[0];
    const std::optional<int> digits = format.size() > 1 ? ParseInt(format.substr(1)) : std::nullopt;
    // F comes before the integer test so that whole numbers get decimals too, two when no count is
    // given.
    if (kind == 'F' || kind == 'f') return ToFixed(number, digits.value_or(2));
    if (!integer) return _single ? ToText(static_cast<float>(number)) : ToText(number);
    if (kind == 'X') return PaddedWithZeros(Hexadecimal(HexadecimalBits(*integer)), digits.value_or(0));
    if (kind == 'x') return ToLower(PaddedWithZeros(Hexadecimal(HexadecimalBits(*integer)), digits.value_or(0)));
    // The minus stays outside the padding: -5 with D3 is -005.
    if (kind == 'D' || kind == 'd')
        return (*integer < 0 ? "-" : "") + PaddedWithZeros(ToText(*integer).substr(*integer < 0), digits.value_or(0));
    return ToText(*integer);
}

// A negative int shows the eight digits of its own width.
std::uint64_t FormatArgument::HexadecimalBits(std::int64_t value) const {
    // -1 gives FFFFFFFF when _single is set, otherwise sixteen F.
    return _single ? static_cast<std::uint32_t>(value) : static_cast<std::uint64_t>(value);
}

std::string FormatWith(std::string_view format, const std::vector<FormatArgument>& arguments) {
    std::string result;
    for (std::size_t at = 0; at < format.size();) {
        const char character = format[at];
        if ((character == '{' || character == '}') && at + 1 < format.size() && format[at + 1] == character) {
            result += character;
            at += 2;
            continue;
        }
        const std::size_t end = character == '{' ? format.find('}', at) : format.npos;
        const auto argument =
            end == format.npos ? std::nullopt : Placeholder(format.substr(at + 1, end - at - 1), arguments);
        if (argument) {
            result += *argument;
            at = end + 1;
        } else {
            // Only this one character is copied, so a placeholder further on is still found: in
            // {a{0} the second brace counts.
            result += character;
            ++at;
        }
    }
    return result;
}

}  // namespace engine
