// The letters that draw icons in the icon font.
#pragma once

#include <string_view>

namespace atlas {

enum class SomavistaFontIcons { Unknown, Bookmarks, ToolsPins };

struct SomavistaFont {
    static constexpr std::string_view Convert(SomavistaFontIcons icon) {
        switch (icon) {
            case SomavistaFontIcons::Bookmarks:
                return "s";
            case SomavistaFontIcons::ToolsPins:
                return "n";
            case SomavistaFontIcons::Unknown:
                break;
        }
        return "";
    }
};

}  // namespace atlas
