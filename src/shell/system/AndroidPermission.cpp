/*
 * Asks for the storage permission at the start, then either switches the canvas on or ends in the
 * error box of StartScreen.
 */
#include "shell/system/AndroidPermission.h"

#include "shell/system/StoragePermission.h"

namespace atlas {

REGISTER_CLASS(AndroidPermission);

void AndroidPermission::OnStart() { StartRoutine(Begin()); }

engine::Routine AndroidPermission::Begin() {
    co_await StoragePermission::Ask();
    if (StoragePermission::IsGranted()) {
        if (_canvas) _canvas->SetActive(true);
        co_return;
    }
    NoteError("The atlas may not store its files.");
    ShowError();
}

}  // namespace atlas
