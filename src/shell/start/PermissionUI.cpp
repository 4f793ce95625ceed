/*
 * Tries the database first, asks for the permission only when that fails, and then tries once more
 * before it loads the next scene or shows the error.
 */
#include "shell/start/PermissionUI.h"

#include "engine/scene/Scene.h"
#include "shell/system/StoragePermission.h"

namespace atlas {

REGISTER_CLASS(PermissionUI);

void PermissionUI::OnStart() { StartRoutine(Begin()); }

engine::Routine PermissionUI::Begin() {
    co_await engine::Seconds(0.25f);
    if (!OpenDatabase()) {
        co_await StoragePermission::Ask();
        // After a refusal the database is not tried again, and the box shows the reason that the
        // first try noted.
        if (!StoragePermission::IsGranted() || !OpenDatabase()) co_return ShowError();
    }
    const auto load = engine::SceneManager::LoadAsync(_initSceneName);
    co_await load;
    if (!load->Failed()) co_return;  // this scene has gone
    NoteError(load->Error());
    ShowError();
}

}  // namespace atlas
