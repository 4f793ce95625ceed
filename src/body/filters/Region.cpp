/*
 * Gives a region at one body position an id that can be stored and a name that can be displayed.
 */
#include "body/filters/Region.h"

#include "common/LocalizationManager.h"
#include "engine/base/Text.h"
#include "engine/fields/Enums.h"

namespace atlas {

namespace {

// Bookmarks store the result, so it must never change.
int HashOf(const std::string& text) {
    // Characters at even and odd positions feed separate sums, which wrap as unsigned numbers. For
    // "ab" they become 177604 and 177607.
    std::uint32_t even = 5381, odd = 5381;
    for (std::size_t i = 0; i < text.size(); ++i) {
        std::uint32_t& hash = i % 2 == 0 ? even : odd;
        hash = (hash * 33) ^ static_cast<unsigned char>(text[i]);
    }
    return static_cast<int>(even + odd * 1566083941u);
}

}  // namespace

// The id depends on the numeric value of the position, so renumbering that enum would orphan
// stored ids. ID must stay declared before Entry, since it reads the entry before the move.
Region::Region(RegionEntry entry, BodyObjectPosition position)
    : ID(HashOf(engine::Format("{0}_{1}", entry.DBId, static_cast<int>(position)))),
      Entry(std::move(entry)),
      Position(position) {}

std::string Region::NameLocationKey() const {
    if (Position == BodyObjectPosition::Center) return Entry.Name;
    return engine::ToLower(Entry.Name + "_" + engine::EnumName(Position));
}

std::string Region::Name() const {
    if (engine::OptionalText name = LocalizationManager::Instance().Get(NameLocationKey())) return *std::move(name);
    if (Position == BodyObjectPosition::Center) return Entry.Name;
    using enum ShortLocalizationKeys;
    const std::string side = Localized(Position == BodyObjectPosition::Left ? BodyObjectLeft : BodyObjectRight);
    return engine::Format("{0} ({1})", Entry.Name, side);
}

}  // namespace atlas
