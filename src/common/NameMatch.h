// The one way in which typed words are compared with names, for all kinds of results. Letter case, accents, punctuation
// and hyphens do not count, and a Latin word may be written out where the name shortens it: "nervus ulnaris".
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Text.h"

namespace atlas::NameMatch {

enum class Accents { Dropped, Kept };

// All that may be typed for the name, a line for each way to read it. What was typed is in it, as `Typed` gives it.
std::string Readings(std::string_view name, Accents accents = Accents::Dropped);
std::string Typed(std::string_view text, Accents accents = Accents::Dropped);
// Where the name has the typed text.
std::optional<engine::TextRange> Find(std::string_view name, std::string_view text);

}  // namespace atlas::NameMatch
