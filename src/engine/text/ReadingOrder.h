// Which way the parts of a text are read. Arabic and Hebrew words run from the right, also among words that do not.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/text/Markup.h"

namespace engine {

class ReadingOrder {
public:
    // The pieces stand one behind the other.
    explicit ReadingOrder(const std::vector<MarkupPiece>& pieces);
    // For each byte of the piece; none at all while everything is read from the left.
    std::span<const ReadingLevel> Of(std::size_t piece) const;

private:
    std::vector<ReadingLevel> _levels;
    std::vector<std::size_t> _starts;
};

}  // namespace engine
