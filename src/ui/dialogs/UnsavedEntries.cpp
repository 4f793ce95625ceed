/*
 * Puts a question between a form's unsaved entries and the action that drops them. AskWhenClosing
 * listens for the program's closing and goes on to AskToDiscard, with quitting as the action.
 */
#include "ui/dialogs/UnsavedEntries.h"

#include "common/LocalizationManager.h"
#include "engine/app/Application.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

void UnsavedEntries::AskToDiscard(std::function<void()> discard, std::string_view where) {
    ModalDialogPanel* dialog = ModalDialogPanel::Instance();
    // With no dialog to ask in, the action runs at once.
    if (!dialog) return discard();
    std::string question = Localized("EPosters_Discard");
    if (!where.empty()) question.append("\n\n").append(where);
    dialog->ShowQuestion(question, std::move(discard));
}

void UnsavedEntries::AskWhenClosing(const engine::Object* form, std::function<bool()> hasEntries,
                                    std::function<std::string()> where) {
    engine::Application::OnClosing().Add(
        form, [hasEntries = std::move(hasEntries), where = std::move(where)](bool& isHeldUp) {
            if (!hasEntries()) return;
            isHeldUp = true;
            // The text from where() lives until this call ends; the question holds its own copy by
            // then.
            AskToDiscard([] { engine::Application::Quit(); }, where ? where() : "");
        });
}

}  // namespace atlas
