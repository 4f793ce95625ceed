/*
 * Holds the shared wording of the gallery and its dialogs. Texts come from the localization by
 * key, are cut to a bearable length where they stem from a file, and go to the modal dialog if
 * there is one.
 */
#include "bookmarks/work/EPosterTexts.h"

#include "common/LocalizationManager.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

std::string EPosterTexts::All() { return Localized("EPosters_Filters_Structure_Folders_All_Label"); }

std::string EPosterTexts::LanguageName(int language) { return Localized(engine::Format("Language_{0}", language)); }

std::vector<std::string> EPosterTexts::LanguageOptions() {
    std::vector<std::string> options{Localized("EPosters_Filters_Structure_Folders_AllLanguages_Label")};
    for (int language = 0; language < LanguageCount; ++language) options.push_back(LanguageName(language));
    return options;
}

int EPosterTexts::OptionOfLanguage(int language) {
    // Language 0 gives option 1 and 7 gives 8; -1 and 8 give 0, the entry for all languages.
    return language >= 0 && language < LanguageCount ? language + 1 : 0;
}

std::string EPosterTexts::Beginning(const engine::OptionalText& text, std::size_t most) {
    if (!text || text->size() <= most) return text.value_or("");
    // Counts bytes. If the byte at the limit lies inside a character, the cut moves back to where
    // that character starts, so none is split. The ellipsis comes on top of the limit.
    std::size_t length = most;
    while (length > 0 && !engine::StartsCharacter((*text)[length])) --length;
    return text->substr(0, length).append("…");
}

void EPosterTexts::AskToDelete(const engine::OptionalText& name, std::function<void()> onConfirmed) {
    constexpr std::size_t Most = 120;  // of a name that fits into the dialog
    const std::string question = LocalizationManager::Instance().GetEPosterDeleteMessage().value_or("");
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
        dialog->ShowQuestion(question + "\n\n" + Beginning(name, Most), std::move(onConfirmed));
}

void EPosterTexts::TellFailure(std::string_view key, std::string_view reason) {
    const std::string message = Localized(key).append("\n\n").append(reason);
    // Logged first, so the failure leaves a trace even without a dialog.
    engine::LogError(message);
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance()) dialog->ShowMessage(message, Localized("Warning"));
}

bool EPosterTexts::TellIfFails(std::string_view key, const std::function<void()>& work) {
    try {
        work();
        return true;
    } catch (const engine::FileError& error) {
        TellFailure(key, error.what());
        return false;
    }
}

}  // namespace atlas
