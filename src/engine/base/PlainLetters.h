// Letters as somebody types them who has no time for accents.
#pragma once

#include <string>

namespace engine {

// Small, and without accents: "É" → "e", "ß" → "ss". Digits stay; nothing is left of all other characters.
std::string PlainLetters(char32_t character);
// With each accent in its letter, as keyboards write it. Some systems store names with the accents apart.
std::string WithJoinedAccents(const std::string& text);

}  // namespace engine
