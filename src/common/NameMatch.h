// The one way in which typed words are compared with names, for all kinds of results. Letter case, accents, punctuation
// and hyphens do not count, umlauts may be written out, and so may a Latin word where the name shortens it: "nervus
// ulnaris". The beginning of a word may also be written as it is spoken: "Bizeps" finds the biceps.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Text.h"

namespace atlas::NameMatch {

enum class Spelling { Plain, WithAccents, Spoken };

// All that may be typed for the name, a line for each way to read it. What was typed is in it, as `Typed` gives it; as
// it is spoken, only where a word begins, and nothing of a few letters, which would be in half of all names.
std::string Readings(std::string_view name, Spelling spelling = Spelling::Plain);
std::string Typed(std::string_view text, Spelling spelling = Spelling::Plain);
// Where the name has the typed text.
std::optional<engine::TextRange> Find(std::string_view name, std::string_view text);

}  // namespace atlas::NameMatch
