/*
 * Keeps a text with its settings and turns them into sizes, places and drawn glyphs on demand.
 * Setters only store values and drop cached results; the next reader works them out again. Layout
 * is built with FittingSettings, which takes its size from FittingSize, and Origin, CornerOf and
 * Draw rest on that layout. Both caches also remember the area and style sheet revision they were
 * made for, so a resized rect or changed styles are noticed on the next read.
 */
#include "engine/ui/Label.h"

#include "engine/base/Text.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphPainter.h"
#include "engine/text/TextStyleSheet.h"

namespace engine {

REGISTER_CLASS(Label);

namespace {
// Two types, so that a stored string is compared with a string_view and copied only if they
// differ.
template <class Value, class Given>
bool Change(Value& value, const Given& given) {
    if (value == given) return false;
    value = given;
    return true;
}
}  // namespace

std::optional<Rect> ClipToRect(const Graphic::Paint& paint, const Rect& rect) {
    const Vector2 a(paint.toScreen * Vector4(rect.Min(), 0, 1));
    const Vector2 b(paint.toScreen * Vector4(rect.Max(), 0, 1));
    // The transform may flip an axis, so the corners are sorted again.
    Vector2 min = glm::min(a, b), max = glm::max(a, b);
    if (paint.clip) {
        min = glm::max(min, paint.clip->Min());
        // Never below min, so a rect outside the clip gives an empty area: 0 to 10 against a clip
        // of 20 to 30 becomes 20 to 20.
        max = glm::max(min, glm::min(max, paint.clip->Max()));
    }
    return Rect::FromCorners(min, max);
}

void Label::SetText(std::string_view text) {
    if (Change(_text, text)) LayOutAnew();
}
void Label::SetRich(bool rich) {
    if (Change(_rich, rich)) LayOutAnew();
}
void Label::SetFont(std::string_view name) {
    if (Change(_font, name)) LayOutAnew();
}
void Label::SetFontSize(float size) {
    if (Change(_size, size)) LayOutAnew();
}
void Label::SetSmallestFontSize(float size) {
    if (Change(_smallestSize, size)) LayOutAnew();
}
void Label::SetWraps(bool wraps) {
    if (Change(_wraps, wraps)) LayOutAnew();
}
void Label::SetOverflow(TextOverflow overflow) {
    if (Change(_overflow, overflow)) LayOutAnew();
}
void Label::SetAlignment(TextAnchor alignment) {
    if (Change(_alignment, alignment)) LayOutAnew();
}

void Label::SetLargestFontSize(float size) {
    if (!Change(_largestSize, size)) return;
    // The fitting size stays, because it is found without this limit; only the layout uses the
    // limited size.
    _layout.reset();
    MarkChanged();
}

void Label::LayOutAnew() {
    _layout.reset();
    _fittingSize = 0;
    MarkContentChanged();
    MarkChanged();
}

void Label::SetScroll(std::optional<Vector2> scroll) {
    // Scrolling enters only the origin and the clip, so the layout is kept.
    if (_scroll == scroll) return;
    _scroll = scroll;
    MarkChanged();
}

TextSettings Label::Settings() const {
    return {.font = _font,
            .size = _size,
            .isRich = _rich,
            .wraps = _wraps,
            .alignment = HorizontalFraction(_alignment),
            .overflow = _overflow};
}

float Label::FittingSize() const {
    if (!MayShrink()) return _size;
    const unsigned revision = TextStyleSheet::Revision();
    if (_fittingSize > 0 && _fittingArea == Area() && _fittingRevision == revision) return _fittingSize;
    constexpr float Step = 0.5f;
    TextSettings settings = Settings();
    // Goes down in half steps until the text fits. From 16 with a smallest size of 15.2 it tries
    // 16 and 15.5, then takes 15.2 untested, as nothing smaller is allowed.
    while (settings.size > _smallestSize && (IsTooLarge(settings) || SplitsWords(settings)))
        settings.size = std::max(settings.size - Step, _smallestSize);
    _fittingArea = Area();
    _fittingRevision = revision;
    return _fittingSize = settings.size;
}

TextSettings Label::FittingSettings() const {
    TextSettings settings = Settings();
    // The limit is applied last and may therefore go below the smallest size.
    settings.size = std::min(FittingSize(), _largestSize);
    return settings;
}

bool Label::IsTooLarge(const TextSettings& settings) const {
    constexpr float Tolerance = 0.01f;
    const Vector2 area = Area();
    const Vector2 size = TextLayout::Measure(_text, settings, area.x);
    return size.x > area.x + Tolerance || size.y > area.y + Tolerance;
}

bool Label::SplitsWords(TextSettings settings) const {
    if (!std::exchange(settings.wraps, false)) return false;
    // With a line break for each space, the widest line is the widest word; if that exceeds the
    // area, wrapping would have to cut it.
    const std::string words = Replace(_text, " ", "\n");
    return TextLayout::Measure(words, settings, Infinity).x > Area().x;
}

Vector2 Label::Area() const {
    const Vector2 size = Rect()->Size();
    // Margins larger than the rect leave an area of zero, not a negative one.
    return glm::max(size - Vector2(_margins.left + _margins.right, _margins.top + _margins.bottom), Vector2(0));
}

// --- metrics ---

Vector2 Label::SizeOf(std::string_view text, float width) const { return TextLayout::Measure(text, Settings(), width); }

float Label::PreferredWidth() const {
    // Measures at the set font size, not the shrunken one.
    TextSettings unwrapped = Settings();
    unwrapped.wraps = false;
    return TextLayout::Measure(_text, unwrapped, Area().x).x;
}

float Label::PreferredHeight() const { return HeightOf(_text, Area().x); }

bool Label::IsOverflowing() const { return IsTooLarge(FittingSettings()); }

Vector2 Label::PreferredSize() const {
    return {PreferredWidth() + _margins.left + _margins.right, PreferredHeight() + _margins.top + _margins.bottom};
}

// --- what stands where ---

const TextLayout& Label::Layout() const {
    const Vector2 area = Area();
    const unsigned revision = TextStyleSheet::Revision();
    // The returned reference lasts only until the layout is dropped or replaced, so don't hold it
    // across changes.
    if (_layout && _layoutArea == area && _layoutRevision == revision) return *_layout;
    _layout = std::make_shared<const TextLayout>(_text, FittingSettings(), area);
    _layoutArea = area;
    _layoutRevision = revision;
    return *_layout;
}

Vector2 Label::Origin() const {
    const engine::Rect rect = Rect()->LocalRect();
    // Negative when the text is too tall. At a fraction of 0.5, free room of 20 lowers the text by
    // 10, and -20 raises it by 10 above the margin. Horizontal alignment is already part of the
    // layout's settings.
    const float free = Area().y - Layout().Size().y;
    const Vector2 place(rect.x + _margins.left,
                        rect.Max().y - _margins.top - free * (1 - VerticalFraction(_alignment)));
    return place + _scroll.value_or(Vector2(0));
}

Vector2 Label::CornerOf(const TextCharacter& character) const {
    return Origin() + Vector2(character.left, -character.bottom);
}

void Label::Draw(const Paint& paint) {
    GlyphPainter painter(paint.list, paint.toScreen, _scroll ? ClipToRect(paint, Rect()->LocalRect()) : paint.clip);
    painter.SetColors(paint.color, Tint());
    painter.Draw(Layout(), Origin());
}

}  // namespace engine
