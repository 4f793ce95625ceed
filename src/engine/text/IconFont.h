// Icons as a font: ordinary characters draw icons by name, everything else draws nothing. The icons are line drawings
// in `assets/icons/icons.txt`; Cairo draws them at the size that is needed.
#pragma once

#include <map>

#include "engine/text/Font.h"

namespace engine {

class IconFont final : public Font {
public:
    // From a character to the name of its icon.
    explicit IconFont(const std::map<std::string, std::string>& icons);

    // All icons, by name; for pictures without text.
    static const std::shared_ptr<IconFont>& All();
    // None when there is no such icon, which is logged once.
    static std::optional<ShapedGlyph> FindIcon(std::string_view name);
    static std::vector<std::string> Names();

    GlyphPicture Rasterize(const ShapedGlyph& glyph, float pixelSize, float penShift) override;

protected:
    ShapedText MakeShape(std::string_view text, bool isFromRight) override;

private:
    std::map<std::string, ShapedGlyph, std::less<>> _glyphs;
};

}  // namespace engine
