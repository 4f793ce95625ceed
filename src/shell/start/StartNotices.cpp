/*
 * Shows the warnings that wait as texts in the settings, one after another, each when the atlas
 * has arrived and no dialog is open. A setting is deleted only by the callback of its message, so
 * a program that ends earlier tells it again at the next start.
 */
#include "shell/start/StartNotices.h"

#include "common/LocalizationManager.h"
#include "common/UserManager.h"
#include "content/database/DatabaseFile.h"
#include "engine/io/Settings.h"
#include "engine/scene/Routine.h"
#include "shell/Program.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

namespace {

bool IsFree() {
    const ModalDialogPanel* dialog = Program::HasArrived() ? ModalDialogPanel::Instance() : nullptr;
    return dialog && !dialog->IsShown();
}

struct Notice {
    std::string_view note;  // the setting that holds it
    std::string_view text;
    bool isForAdministrators;
};

constexpr Notice Notices[] = {{engine::Settings::DamageNote, "Settings_Damaged", false},
                              {DatabaseFile::EditsNote, "Authoring_EditsPutAside", true}};

// Each is kept, also for later starts, until the user has closed its message.
engine::Routine Tell() {
    for (const auto& [note, text, isForAdministrators] : Notices) {
        // Waits before each notice, so that the second message can't take the dialog while the
        // first is still open.
        co_await engine::Until(&IsFree);
        const std::string what = engine::Settings::GetText(note);
        // A note for administrators is passed over for other users but not deleted, so it is still
        // there when an administrator starts the program.
        if (what.empty() || (isForAdministrators && !UserManager::IsCurrentUserAdmin())) continue;
        ModalDialogPanel::Instance()->ShowMessage(Localized(text) + "\n\n" + what, Localized("Warning"),
                                                  [note] { engine::Settings::Delete(note); });
    }
}

}  // namespace

void StartNotices::TellSoon() { engine::RoutineRunner::StartPersistent(Tell()); }

}  // namespace atlas
