// A text on a canvas. Rich labels read markup: b, i, br, size, color, align, font, style, indent and line-height; plain
// ones show it as written. All metrics are in canvas units, come at once, and are the same whether the label was ever
// active or drawn.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TextAnchor.h"

namespace engine {

// The part of the clip that lies inside a rect of the node's local space.
std::optional<Rect> ClipToRect(const Graphic::Paint& paint, const Rect& rect);

class Label : public Graphic {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);
    bool IsRich() const { return _rich; }
    void SetRich(bool rich);
    void SetFont(std::string_view name);  // a file in `assets/fonts/`, or an icon font
    float FontSize() const { return _size; }
    void SetFontSize(float size);
    // A text that does not fit gets smaller letters, down to this size, before anything else happens to it.
    void SetSmallestFontSize(float size);
    bool MayShrink() const { return _smallestSize < _size; }
    // The size that the text gets so, and a limit for it that others set, who want several texts to look the same.
    float FittingSize() const;
    void SetLargestFontSize(float size);
    void SetWraps(bool wraps);
    TextOverflow Overflow() const { return _overflow; }
    void SetOverflow(TextOverflow overflow);
    void SetAlignment(TextAnchor alignment);
    // Between the rect and the text.
    const Padding& Margins() const { return _margins; }

    // --- metrics, without the margins ---
    float PreferredWidth() const;   // unwrapped
    float PreferredHeight() const;  // at the present width
    bool IsOverflowing() const;
    // Of any text with this label's settings.
    Vector2 SizeOf(std::string_view text, float width = Infinity) const;
    float HeightOf(std::string_view text, float width) const { return SizeOf(text, width).y; }

    // --- what stands where ---
    const std::vector<TextLine>& Lines() const { return Layout().Lines(); }
    const std::vector<TextCharacter>& Characters() const { return Layout().Characters(); }
    // The lower left corner of a character in the node's local space.
    Vector2 CornerOf(const TextCharacter& character) const;
    const TextLayout& Layout() const;
    // The upper left corner of the text in the node's local space; the layout counts downwards from there.
    Vector2 Origin() const;
    // For input fields: draws the text this far from its place, and only inside the rect.
    void SetScroll(std::optional<Vector2> scroll);
    // For whoever changes what markup means.
    void LayOutAnew();

    void Draw(const Paint& paint) override;
    Vector2 PreferredSize() const override;

    BOOST_DESCRIBE_CLASS(Label, (Graphic), (SetText), (),
                         (_text, _rich, _font, _size, _smallestSize, _wraps, _overflow, _alignment, _margins))

private:
    TextSettings Settings() const;
    TextSettings FittingSettings() const;
    bool IsTooLarge(const TextSettings& settings) const;
    bool SplitsWords(TextSettings settings) const;
    Vector2 Area() const;  // the rect without the margins

    std::string _text;
    bool _rich = false;
    std::string _font = "OpenSans-Regular";
    float _size = 16;
    float _smallestSize = Infinity;
    bool _wraps = true;
    TextOverflow _overflow = TextOverflow::Overflow;
    TextAnchor _alignment = TextAnchor::UpperLeft;
    Padding _margins;
    std::optional<Vector2> _scroll;
    float _largestSize = Infinity;

    mutable float _fittingSize = 0;  // 0: not known
    mutable Vector2 _fittingArea{0};
    mutable unsigned _fittingRevision = 0;
    mutable std::shared_ptr<const TextLayout> _layout;
    mutable Vector2 _layoutArea{0};
    mutable unsigned _layoutRevision = 0;
};

}  // namespace engine
