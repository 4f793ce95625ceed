#include "shell/start/InitUI.h"

#include "common/SettingsStore.h"
#include "engine/base/Log.h"
#include "shell/system/StoragePermission.h"

namespace atlas {

REGISTER_CLASS(InitUI);

void InitUI::OnStart() { StartRoutine(Begin()); }

engine::Routine InitUI::Begin() {
    co_await DoAskPermissionAndroid();
    if (_textContainer) _textContainer->SetActive(true);
    ShowLoadingImage();
    co_await engine::NextFrame();
    if (!OpenDatabase()) co_return ShowError();
    co_await LoadModelScene();
}

// Whatever the user answers, the start goes on.
engine::Routine InitUI::DoAskPermissionAndroid() {
    engine::LogInfo("1. Asking for permission on Android");
    if (!StoragePermission::IsGranted()) {
        engine::LogInfo("2. Asking for permission on Android");
        co_await StoragePermission::Ask();
    }
    co_await engine::NextFrame();
}

// The last picture greets those who see this version for the first time.
void InitUI::ShowLoadingImage() {
    if (SettingsStore::HasCurrentVersionRun())
        KeepRandomPicture();
    else
        KeepPicture(_images.size() - 1);
}

}  // namespace atlas
