// Reads the markup of rich texts: takes a text apart into stretches of one style each.
#pragma once

#include <string_view>
#include <vector>

#include "engine/text/TextLayout.h"

namespace engine {

struct MarkupPiece {
    std::string_view text;  // empty: the pen moves on to the style's indent
    int sourcePlace = 0;
    bool isInserted = false;
    int style = 0;
};

// The views point into the text, and into the default style sheet. Indents in percent are of the width.
std::vector<MarkupPiece> ReadMarkup(std::string_view text, const TextSettings& settings, float width,
                                    std::vector<TextStyle>& styles);

}  // namespace engine
