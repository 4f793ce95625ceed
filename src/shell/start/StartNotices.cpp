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

engine::Routine Tell(std::vector<std::pair<std::string, std::string>> notices) {
    for (const auto& [key, what] : notices) {
        co_await engine::Until(&IsFree);
        ModalDialogPanel::Instance()->ShowMessage(Localized(key) + "\n\n" + what, Localized("Warning"));
    }
}

// The settings are first read by whoever asks for one, and the database is installed later still.
engine::Routine Gather() {
    co_await engine::Until(&IsFree);
    std::vector<std::pair<std::string, std::string>> notices;
    if (const auto damage = engine::Settings::TakeNoteOfDamage()) notices.emplace_back("Settings_Damaged", *damage);
    const auto edits = DatabaseFile::TakeNoteOfEdits();
    if (edits && UserManager::IsCurrentUserAdmin()) notices.emplace_back("Authoring_EditsPutAside", *edits);
    engine::RoutineRunner::StartPersistent(Tell(std::move(notices)));
}

}  // namespace

void StartNotices::TellSoon() { engine::RoutineRunner::StartPersistent(Gather()); }

}  // namespace atlas
