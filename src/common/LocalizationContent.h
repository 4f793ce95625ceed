// The languages of the interface and all its texts, as loaded from the content database.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"

namespace atlas {

struct LanguageEntry {
    int DBId = 0;  // 1 is English and the fallback
    std::string Language;
    bool operator==(const LanguageEntry&) const = default;
};

struct LocalizationEntry {
    int DBId = 0;
    std::string Key;
    engine::OptionalText Value;
    int LanguageCode = 0;
};

class LocalizationContent {
public:
    using Texts = std::unordered_map<std::string, LocalizationEntry, engine::TextHash, std::equal_to<>>;

    void Set(std::vector<LanguageEntry> languages, std::map<int, Texts> texts);

    const std::vector<LanguageEntry>& GetAllLanguages() const { return _languages; }
    const LanguageEntry* GetLanguage(int languageId) const;
    // None for a key that this language does not have: there is no look into another one.
    engine::OptionalText Get(const LanguageEntry& language, std::string_view key) const;
    const std::map<int, Texts>& GetAllTexts() const { return _localization; }  // by language id

private:
    std::vector<LanguageEntry> _languages;
    std::map<int, Texts> _localization;  // by language id
};

}  // namespace atlas
