/*
 * Answers texts by key in the current language, first from the content that the provider hands
 * over, then from InterfaceWords. The provider has to be set before the first use of Instance,
 * whose constructor reads the content, or ReadContent called again after it. A change of language
 * stores the choice, renews the texts for system faults, raises the event and then walks the
 * registered objects.
 */
#include "common/LocalizationManager.h"

#include <cerrno>

#include "common/InterfaceWords.h"
#include "common/SettingsStore.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/io/SystemFaults.h"

namespace atlas {

namespace {
// Made at the first call, so a provider can be set while other statics are still being
// initialized.
LocalizationManager::ContentProvider& Provider() {
    static LocalizationManager::ContentProvider provider;
    return provider;
}

// What one meets on a full disk, in a folder of somebody else's, or on a stick that was pulled out.
void TranslateSystemFaults(const LocalizationManager& manager) {
    constexpr std::pair<int, std::string_view> Faults[] = {
        {ENOSPC, "Fault_DiskFull"},  {EDQUOT, "Fault_DiskFull"}, {EACCES, "Fault_NotAllowed"},
        {EPERM, "Fault_NotAllowed"}, {EROFS, "Fault_ReadOnly"},  {ENOENT, "Fault_Missing"},
        {ENOTDIR, "Fault_NoFolder"}, {EISDIR, "Fault_IsFolder"}, {EIO, "Fault_Disk"}};
    std::map<int, std::string> texts;
    for (const auto& [code, key] : Faults)
        if (const engine::OptionalText text = manager.Get(key)) texts.emplace(code, *text);
    engine::SystemFaults::SetTexts(std::move(texts));
}
}  // namespace

LocalizationManager& LocalizationManager::Instance() { return engine::Single<LocalizationManager>::Instance(); }

void LocalizationManager::SetContentProvider(ContentProvider provider) { Provider() = std::move(provider); }

LocalizationManager::LocalizationManager() { ReadContent(); }

void LocalizationManager::ReadContent() {
    if (_content && !_content->GetAllLanguages().empty()) return;
    if (Provider()) _content = Provider()();
    // The other methods use the content unchecked, so a provider that is unset or gives null
    // leaves an empty one here.
    if (!_content) _content = std::make_shared<LocalizationContent>();
    _rowTexts = _content;
    // The language comes from the content and the fault texts from the language, so this order has
    // to stay.
    _currentLanguage = LanguageOrFallback(SettingsStore::GetSelectedLanguageIndex());
    TranslateSystemFaults(*this);
}

engine::OptionalText LocalizationManager::Get(std::string_view key) const {
    const engine::OptionalText text = _content->Get(_currentLanguage, key);
    return text ? text : InterfaceWords::Instance().Get(_currentLanguage.DBId, key);
}

LanguageEntry LocalizationManager::LanguageOrFallback(int languageId) const {
    // An unknown id 7 tries 1 next; with no languages at all the built-in entry still gives
    // InterfaceWords an id to go by.
    for (const int id : {languageId, 1})
        if (const LanguageEntry* language = _content->GetLanguage(id)) return *language;
    return {1, "English"};
}

void LocalizationManager::SetCurrentLanguage(int languageId) {
    _currentLanguage = LanguageOrFallback(languageId);
    // Stores the id in use, not the one asked for: InterfaceWords::Get without a language reads
    // this setting and has to agree.
    SettingsStore::SetSelectedLanguageIndex(_currentLanguage.DBId);
    TranslateSystemFaults(*this);
    OnLanguageChanged.Raise(_currentLanguage);
    // Objects that register during the walk are reached in the same walk; those that leave keep their place until its
    // end, so that nobody moves up past it.
    ++_walks;
    // By index, with the size read anew: an object registering here can move the whole vector.
    for (std::size_t i = 0; i < _localizables.size(); ++i) {
        ILocalizable* localizable = _localizables[i].Get();
        if (!localizable) continue;
        // One panel that fails leaves no other in the old language.
        try {
            localizable->Localize();
        } catch (const std::exception& error) {
            engine::LogError(std::string("A panel could not change its language: ") + error.what());
        }
    }
    // Localize may start another walk; only the outermost one removes the entries, or the indices
    // of the outer would shift.
    if (--_walks == 0) std::erase_if(_localizables, [](const auto& entry) { return !entry; });
}

void LocalizationManager::InEveryLanguage(const std::function<void()>& action) {
    const LanguageEntry own = _currentLanguage;
    for (const LanguageEntry& language : Languages()) {
        _currentLanguage = language;
        action();
    }
    _currentLanguage = own;
}

void LocalizationManager::RegisterLocalizable(ILocalizable* localizable) { _localizables.emplace_back(localizable); }

void LocalizationManager::UnregisterLocalizable(ILocalizable* localizable) {
    const auto found = std::find_if(_localizables.begin(), _localizables.end(),
                                    [&](const auto& entry) { return entry.Get() == localizable; });
    if (found == _localizables.end()) return;
    if (_walks > 0)
        *found = nullptr;
    else
        _localizables.erase(found);
}

engine::Culture LocalizationManager::GetCurrentCulture() const {
    static constexpr std::array<std::string_view, 10> names{"en-GB", "en-GB", "cs-CZ", "es-ES", "sk-SK",
                                                            "it-IT", "pl-PL", "de-DE", "ru-RU", "hu-HU"};
    // The id is the index: 2 gives "cs-CZ", while -1 and 10 both end at the first name.
    const auto id = static_cast<std::size_t>(std::max(_currentLanguage.DBId, 0));
    return engine::Culture(id < names.size() ? names[id] : names[0]);
}

}  // namespace atlas
