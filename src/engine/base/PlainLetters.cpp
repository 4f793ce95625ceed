/*
 * Reduces a letter to what is typed without accents, and joins separate accents into their
 * letters. PlainLetters folds the case, peels accents off by ICU's decomposition, then spells out
 * a few letters that do not decompose; ASCII takes a short path of its own.
 */
#include "engine/base/PlainLetters.h"

#include <cctype>

#include <unicode/bytestream.h>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unorm2.h>
#include <unicode/utf16.h>

#include "engine/base/Text.h"

namespace engine {

namespace {

UChar32 WithoutAccents(UChar32 letter) {
    static const UNormalizer2* const accents = [] {
        UErrorCode status = U_ZERO_ERROR;
        return unorm2_getNFDInstance(&status);
    }();
    UChar parts[8];
    UErrorCode status = U_ZERO_ERROR;
    // One step is taken at a time and the first character kept, until nothing decomposes: ế
    // becomes ê, then e.
    while (accents && unorm2_getRawDecomposition(accents, letter, parts, std::size(parts), &status) > 0 &&
           U_SUCCESS(status))
        U16_GET_UNSAFE(parts, 0, letter);
    return letter;
}

}  // namespace

std::string PlainLetters(char32_t character) {
    // These have no accent that could be taken off.
    constexpr std::pair<UChar32, std::string_view> Others[] = {{U'ß', "ss"}, {U'æ', "ae"}, {U'œ', "oe"},
                                                               {U'ł', "l"},  {U'đ', "d"},  {U'ø', "o"}};
    if (character < 0x80) {
        const char small = static_cast<char>(character >= 'A' && character <= 'Z' ? character + 32 : character);
        return std::isalnum(static_cast<unsigned char>(small)) ? std::string(1, small) : "";
    }
    // By way of the capitals, for scripts that have two small forms of a letter.
    const UChar32 plain = WithoutAccents(u_tolower(u_toupper(static_cast<UChar32>(character))));
    // Compared after the accents are gone, so ǿ is found as ø.
    for (const auto& [letter, letters] : Others)
        if (plain == letter) return std::string(letters);
    return u_isalnum(plain) ? FromUtf32(std::u32string(1, static_cast<char32_t>(plain))) : "";
}

std::string WithJoinedAccents(const std::string& text) {
    UErrorCode status = U_ZERO_ERROR;
    const icu::Normalizer2* accents = icu::Normalizer2::getNFCInstance(status);
    std::string joined;
    icu::StringByteSink<std::string> sink(&joined);
    if (accents) accents->normalizeUTF8(0, text, sink, nullptr, status);
    // When ICU fails, the text is returned unchanged.
    return U_SUCCESS(status) ? joined : text;
}

}  // namespace engine
