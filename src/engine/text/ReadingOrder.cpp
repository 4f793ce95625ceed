/*
 * Works out for each byte of a text how deep it is nested in changes of reading direction. The
 * pieces are joined first, so that a change of style does not cut a paragraph in two, and the
 * starts kept on the way let Of give each piece its share. Texts read wholly from the left keep no
 * levels.
 */
#include "engine/text/ReadingOrder.h"

#include <pango/pango.h>

#include "engine/base/Text.h"

namespace engine {

namespace {

// A quick look that spares most texts the rest: these bytes begin all characters that are read from the right.
bool MayRunFromTheRight(std::string_view text) {
    return std::ranges::any_of(text, [](char character) {
        const auto byte = static_cast<unsigned char>(character);
        return (byte >= 0xD6 && byte <= 0xE0) || byte == 0xEF || byte == 0xF0;
    });
}

void AddLevels(std::string_view paragraph, std::vector<ReadingLevel>& levels) {
    PangoDirection direction = PANGO_DIRECTION_WEAK_LTR;
    guint8* ofCharacters =
        pango_log2vis_get_embedding_levels(paragraph.data(), static_cast<int>(paragraph.size()), &direction);
    const std::uint8_t around = direction == PANGO_DIRECTION_RTL || direction == PANGO_DIRECTION_WEAK_RTL;
    std::ptrdiff_t character = -1;
    // Pango gives one level per character; each byte of a character repeats it, because pieces are
    // cut by bytes.
    for (const char byte : paragraph) {
        if (StartsCharacter(byte)) ++character;
        levels.push_back({ofCharacters[character], around});
    }
    g_free(ofCharacters);
}

}  // namespace

ReadingOrder::ReadingOrder(const std::vector<MarkupPiece>& pieces) {
    if (std::ranges::none_of(pieces, MayRunFromTheRight, &MarkupPiece::text)) return;
    std::string joined;
    for (const MarkupPiece& piece : pieces) {
        _starts.push_back(joined.size());
        joined += piece.text;
    }
    joined = ToValidUtf8(joined);
    for (std::size_t start = 0; start < joined.size();) {
        // A paragraph includes its line feed: "ab\ncd" ends at 3 and 5. Without one, npos is
        // brought down to the last byte.
        const std::size_t end = std::min(joined.find('\n', start), joined.size() - 1) + 1;
        AddLevels(std::string_view(joined).substr(start, end - start), _levels);
        start = end;
    }
    const auto isFromLeft = [](const ReadingLevel& level) { return level == ReadingLevel(); };
    if (std::ranges::all_of(_levels, isFromLeft)) _levels.clear();
}

std::span<const ReadingLevel> ReadingOrder::Of(std::size_t piece) const {
    if (_levels.empty()) return {};
    const std::size_t end = piece + 1 < _starts.size() ? _starts[piece + 1] : _levels.size();
    return std::span(_levels).subspan(_starts[piece], end - _starts[piece]);
}

}  // namespace engine
