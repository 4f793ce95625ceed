// Answers interface texts in the current language, switches the language, and tells everybody who shows texts.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "common/LocalizationContent.h"
#include "common/LocalizationKeys.h"
#include "engine/base/Culture.h"
#include "engine/fields/Enums.h"
#include "engine/scene/Event.h"

namespace atlas {

// Re-reads every text that it shows.
class ILocalizable {
public:
    virtual ~ILocalizable() = default;
    virtual void Localize() = 0;
};

class LocalizationManager : public engine::Object {
public:
    static LocalizationManager& Instance();
    // Where the manager takes its texts when it is created; set by the content registry. Those of the interface stay
    // until the program ends, also when the registry is loaded anew.
    using ContentProvider = std::function<std::shared_ptr<const LocalizationContent>()>;
    static void SetContentProvider(ContentProvider provider);
    // Once more, when there were no texts: the content could not be opened then.
    void ReadContent();

    const LanguageEntry& CurrentLanguage() const { return _currentLanguage; }
    const std::vector<LanguageEntry>& Languages() const { return _content->GetAllLanguages(); }
    // What the content lacks is answered by the program's own words; none for a key that neither has.
    engine::OptionalText Get(std::string_view key) const;
    // The name of the value is the key.
    template <class Key>
        requires std::is_enum_v<Key>
    engine::OptionalText Get(Key key) const {
        return Get(engine::EnumName(key));
    }
    // What belongs to a row of the content, in the texts that came with the rows.
    engine::OptionalText GetOfRow(std::string_view key) const { return _rowTexts->Get(_currentLanguage, key); }
    void SetRowTexts(std::shared_ptr<const LocalizationContent> texts) { _rowTexts = std::move(texts); }
    // An id that no language has chooses language 1.
    void SetCurrentLanguage(int languageId);
    // What the action reads comes in one language after the other. Nobody is told.
    void InEveryLanguage(const std::function<void()>& action);

    void RegisterLocalizable(ILocalizable* localizable);
    void UnregisterLocalizable(ILocalizable* localizable);
    engine::Event<const LanguageEntry&> OnLanguageChanged;

    engine::Culture GetCurrentCulture() const;
    engine::OptionalText GetEPosterDeleteMessage() const { return Get("Eposters_Edit_Delete_Message"); }
    engine::OptionalText GetClinicalNotesHeadline() const { return Get("ClinicalNotes_Headline"); }
    engine::OptionalText GetLearningDescriptionName() const { return Get("Learning_Description"); }

    LocalizationManager();

private:
    LanguageEntry LanguageOrFallback(int languageId) const;

    std::shared_ptr<const LocalizationContent> _content;
    std::shared_ptr<const LocalizationContent> _rowTexts;
    LanguageEntry _currentLanguage;
    std::vector<engine::Ref<ILocalizable>> _localizables;
    int _walks = 0;  // over that list, under way
};

// The text of a key in the user's language; empty where there is none.
template <class Key>
std::string Localized(const Key& key) {
    return LocalizationManager::Instance().Get(key).value_or("");
}

// Built-in texts for what must be readable without the content database.
struct MyLocalization {
    static constexpr std::string_view FeatureNotImplemented = "This is feature is not implemented yet.\nComing soon!";
    static constexpr std::string_view DialogOk = "Ok";
    static constexpr std::string_view DialogCancel = "Cancel";
};

}  // namespace atlas
