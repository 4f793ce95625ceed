/*
 * Turns the stored fields of a row into what is displayed. A text is looked up in the current
 * language by a key made of root, id and suffix, with the stored text as fallback; RowOfKey takes
 * such a key apart again. Names are then cut at the mark and kept from acting as markup. The
 * colour, the Latin name for display and the tag set are worked out at first use and kept in the
 * row.
 */
#include "content/rows/AbstractObjectContent.h"

#include "common/ColorLookup.h"
#include "common/Constants.h"
#include "common/LocalizationManager.h"
#include "engine/base/Log.h"

namespace atlas {

using engine::OptionalText;

namespace {

// A local static exists from its first use on, so a filter can be set even while other globals are
// still being initialised.
SexVisibility::Filter& SexFilter() {
    static SexVisibility::Filter filter;
    return filter;
}

// What the key of a localized text ends with: "venous_42_english".
constexpr std::array<std::string_view, static_cast<std::size_t>(ContentText::Count)> KeySuffixes{
    "_english",   "_description", "_general",     "_clinical",    "_origin",
    "_insertion", "_function",    "_innervation", "_description", "_other"};

}  // namespace

void SexVisibility::SetFilter(Filter filter) { SexFilter() = std::move(filter); }
// An empty filter must not be called; without one, every row is visible.
bool SexVisibility::IsVisible(const AbstractObjectContent& content) { return !SexFilter() || SexFilter()(content); }

std::vector<std::string> AbstractObjectContent::ModelObjectIds() const {
    const std::string ids = ModelObjectId();
    return ids.empty() ? std::vector<std::string>() : engine::Split(ids, ",");
}

OptionalText AbstractObjectContent::LocalizedText(ContentText text) const {
    // Row 42 with the root "aoc" asks for "aoc_42_clinical" for its clinical notes. The suffix is
    // picked by the enum's number, so KeySuffixes must keep the order of ContentText. Description
    // and PartDescription share a suffix and differ only in their stored text.
    std::string key(LocalizationKeyRoot());
    key.append("_").append(engine::ToText(DbId)).append(KeySuffixes[static_cast<std::size_t>(text)]);
    OptionalText localized = LocalizationManager::Instance().GetOfRow(key);
    // A localized text that is present but empty still wins over the stored one.
    return localized ? localized : StoredText(text);
}

std::optional<AbstractObjectContent::KeyedRow> AbstractObjectContent::RowOfKey(std::string_view key) {
    // Searched from the end, so the root may contain "_" itself. In "venous_42_english" suffix is
    // 9 and number is 6, which leaves "venous" and 42. A key with fewer than two "_" or with
    // nothing between the last two is refused. The root returned is a view into the key, so the
    // key's text must outlive it.
    const std::size_t suffix = key.rfind('_'), number = key.substr(0, suffix).rfind('_');
    if (number == std::string_view::npos || suffix == number + 1) return std::nullopt;
    const std::optional<int> id = engine::ParseInt(key.substr(number + 1, suffix - number - 1));
    if (!id || std::ranges::find(KeySuffixes, key.substr(suffix)) == KeySuffixes.end()) return std::nullopt;
    return KeyedRow{key.substr(0, number), *id};
}

std::string AbstractObjectContent::Text(ContentText text) const { return LocalizedText(text).value_or(""); }

void AbstractObjectContent::SetLatin(OptionalText latin) {
    // Losing a Latin name is only logged; the empty one is still stored.
    if (!Latin().empty() && latin.value_or("").empty()) engine::LogError("Previous latin " + Latin());
    _latin = std::move(latin);
}

// Rich texts would take "<b>" in a name for markup. Nobody sees the mark that keeps them from it.
static std::string Literal(std::string name) {
    constexpr std::string_view Mark = "<\u200B";
    return name.find('<') == std::string::npos ? name : engine::Replace(name, "<", Mark);
}

std::string AbstractObjectContent::CutAtMark(const OptionalText& name) {
    // "Femur*2" gives "Femur". Without a mark, find returns npos and the whole name stays.
    if (name) return name->substr(0, name->find(IgnoreDelimiter));
    engine::LogError("trying to decorated null name!");
    return "";
}

std::string AbstractObjectContent::GetDecorated(const OptionalText& name) { return Literal(CutAtMark(name)); }

// Rows that a page composes are of no table, and their names are rich texts already.
std::string AbstractObjectContent::DecoratedName() const {
    return DbId > 0 ? GetDecorated(ShownName()) : CutAtMark(ShownName());
}

std::string AbstractObjectContent::DecoratedLatin() const {
    if (!_decoratedLatin.empty()) return _decoratedLatin;
    // Converted to UTF-32 so that the first character is taken whole: "œ" is two bytes in UTF-8,
    // and cutting after one would break it. An empty result is not kept, so a name set later is
    // still found.
    std::u32string latin = engine::ToUtf32(GetDecorated(ShownLatin()));
    if (latin.empty()) return "";
    const std::string first = engine::ToUpper(engine::FromUtf32(latin.substr(0, 1)));
    _decoratedLatin = first + engine::FromUtf32(latin.substr(1));
    return _decoratedLatin;
}

engine::Color AbstractObjectContent::GetColor() const {
    if (_color) return *_color;
    // This default is kept for good, and a negative id never reaches the cast below. The default
    // for an empty colour table is not kept, so the next call tries again.
    if (ModelObjectId().empty() || DbId < 0) return *(_color = DefaultColor);
    const std::vector<engine::Color>& colors = ColorLookup();
    if (colors.empty()) return DefaultColor;
    // Row 42 with 10 colours gets the one at index 2, the same each time as long as the table is
    // unchanged.
    return *(_color = colors[static_cast<std::size_t>(DbId) % colors.size()]);
}

const std::set<std::string, std::less<>>& AbstractObjectContent::TagSet() const {
    if (!_tagSet) _tagSet.emplace(Tags.begin(), Tags.end());
    return *_tagSet;
}

// Hashes the address to agree with Equals, which compares identity. A class that overrides one
// must override the other, or equal rows get different hashes.
std::size_t AbstractObjectContent::GetHashCode() const { return std::hash<const void*>()(this); }

SpecialSelection AbstractObjectContent::FromType(TypeEnum type) {
    switch (type) {
        case TypeEnum::Part1:
            return SpecialSelection::Parts;
        case TypeEnum::Part2:
            return SpecialSelection::Surfaces;
        default:
            return SpecialSelection::Default;
    }
}

// Makes an empty group name count as absent, so GetDecorated logs it.
OptionalText AbstractObjectContent::NoneIfEmpty(const std::string& text) {
    return text.empty() ? OptionalText() : text;
}

}  // namespace atlas
