#include "engine/ui/Label.h"

#include "engine/text/Font.h"
#include "engine/text/GlyphPainter.h"
#include "engine/text/TextStyleSheet.h"

namespace engine {

REGISTER_CLASS(Label);

namespace {
template <class Value, class Given>
bool Change(Value& value, const Given& given) {
    if (value == given) return false;
    value = given;
    return true;
}
}  // namespace

void Label::SetText(std::string_view text) {
    if (Change(_text, text)) TextChanged();
}
void Label::SetRich(bool rich) {
    if (Change(_rich, rich)) TextChanged();
}
void Label::SetFont(std::string_view name) {
    if (Change(_font, name)) TextChanged();
}
void Label::SetFontSize(float size) {
    if (Change(_size, size)) TextChanged();
}
void Label::SetWraps(bool wraps) {
    if (Change(_wraps, wraps)) TextChanged();
}
void Label::SetOverflow(TextOverflow overflow) {
    if (Change(_overflow, overflow)) TextChanged();
}
void Label::SetAlignment(TextAnchor alignment) {
    if (Change(_alignment, alignment)) TextChanged();
}
void Label::SetMargins(const Padding& margins) {
    if (Change(_margins, margins)) TextChanged();
}

void Label::TextChanged() {
    _layout.reset();
    MarkContentChanged();
    MarkChanged();
}

void Label::OnRectSizeChanged() {
    _layout.reset();
}

TextSettings Label::Settings() const {
    return {.font = _font,
            .size = _size,
            .isRich = _rich,
            .wraps = _wraps,
            .alignment = HorizontalFraction(_alignment),
            .overflow = _overflow};
}

Vector2 Label::Area() const {
    const Vector2 size = Rect()->Size();
    return glm::max(size - Vector2(_margins.left + _margins.right, _margins.top + _margins.bottom), Vector2(0));
}

// --- metrics ---

Vector2 Label::SizeOf(std::string_view text, float width) const {
    return TextLayout::Measure(text, Settings(), width);
}

float Label::PreferredWidth() const {
    TextSettings unwrapped = Settings();
    unwrapped.wraps = false;
    return TextLayout::Measure(_text, unwrapped, Area().x).x;
}

float Label::PreferredHeight() const {
    return HeightOf(_text, Area().x);
}

bool Label::IsOverflowing() const {
    constexpr float Tolerance = 0.01f;
    const Vector2 area = Area();
    const Vector2 size = SizeOf(_text, area.x);
    return size.x > area.x + Tolerance || size.y > area.y + Tolerance;
}

Vector2 Label::PreferredSize() const {
    return {PreferredWidth() + _margins.left + _margins.right, PreferredHeight() + _margins.top + _margins.bottom};
}

// --- what stands where ---

const TextLayout& Label::Layout() const {
    const Vector2 area = Area();
    const unsigned revision = TextStyleSheet::Revision();
    if (_layout && _layoutArea == area && _layoutRevision == revision) return *_layout;
    _layout = std::make_shared<const TextLayout>(_text, Settings(), area);
    _layoutArea = area;
    _layoutRevision = revision;
    return *_layout;
}

Vector2 Label::Origin() const {
    const engine::Rect rect = Rect()->LocalRect();
    const float free = Area().y - Layout().Size().y;
    return {rect.x + _margins.left, rect.Max().y - _margins.top - free * (1 - VerticalFraction(_alignment))};
}

Vector2 Label::CornerOf(const TextCharacter& character) const {
    return Origin() + Vector2(character.left, -character.bottom);
}

void Label::Draw(const Paint& paint) {
    GlyphPainter painter(paint.list, paint.toScreen, paint.clip);
    painter.SetColors(paint.color, Tint());
    painter.Draw(Layout(), Origin());
}

}  // namespace engine
