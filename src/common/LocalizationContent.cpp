/*
 * Holds the languages and their texts, replaced together by Set, and looks a text up by language
 * id and then by key.
 */
#include "common/LocalizationContent.h"

namespace atlas {

void LocalizationContent::Set(std::vector<LanguageEntry> languages, std::map<int, Texts> texts) {
    _languages = std::move(languages);
    _localization = std::move(texts);
}

// Points into the list itself, so the pointer does not outlast the next Set.
const LanguageEntry* LocalizationContent::GetLanguage(int languageId) const {
    for (const LanguageEntry& language : _languages)
        if (language.DBId == languageId) return &language;
    return nullptr;
}

engine::OptionalText LocalizationContent::Get(const LanguageEntry& language, std::string_view key) const {
    const auto texts = _localization.find(language.DBId);
    if (key.empty() || texts == _localization.end()) return std::nullopt;
    const auto entry = texts->second.find(key);
    return entry == texts->second.end() ? std::nullopt : entry->second.Value;
}

}  // namespace atlas
