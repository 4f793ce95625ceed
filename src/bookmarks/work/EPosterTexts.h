// What the gallery, its filters and its editor say in the same words.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace atlas::EPosterTexts {

inline constexpr int LanguageCount = 8;

std::string All();
std::string LanguageName(int language);
// Option n stands for the language n - 1; one that is out of range shows as all languages.
std::vector<std::string> LanguageOptions();
int OptionOfLanguage(int language);

// As much of a text as a cell ever shows. What a file from elsewhere holds may be millions of letters long.
std::string Beginning(const engine::OptionalText& text, std::size_t most = 3000);

void AskToDelete(const engine::OptionalText& name, std::function<void()> onConfirmed);
void TellFailure(std::string_view key, std::string_view reason);
// False when the work on files fails; the user reads the text of the key then, and the reason.
bool TellIfFails(std::string_view key, const std::function<void()>& work);

}  // namespace atlas::EPosterTexts
