/*
 * Runs the start on computers: one random picture, the content database, the question for a newer
 * version, then the model scene. A database that does not open ends the start with its error.
 * Without a newer version, or when the check fails, Load follows directly; otherwise the box's
 * continue button leads there, and its update button quits.
 */
#include "shell/start/DesktopInitUI.h"

#include "engine/app/Application.h"
#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "shell/update/VersioningManager.h"

namespace atlas {

REGISTER_CLASS(DesktopInitUI);

namespace {

void SetClick(engine::Button* button, DesktopInitUI* owner, void (DesktopInitUI::*handler)()) {
    if (!button) return;
    button->OnClick.RemoveAllListeners();
    button->OnClick.Add(owner, handler);
}

}  // namespace

void DesktopInitUI::OnCreated() {
    LoadingScreen::OnCreated();
    if (_version) _version->SetText(engine::Device::Facts().version);
    SetClick(_newVersionContinue, this, &DesktopInitUI::OnNewVersionContinue);
    SetClick(_newVersionUpdate, this, &DesktopInitUI::OnNewVersionUpdate);
}

void DesktopInitUI::OnStart() {
    engine::Log::SetEnabled(false);  // the program on the desktop writes no log
    KeepRandomPicture();
    if (!OpenDatabase()) return ShowError();
    CheckNeedUpdate();
}

// A check that fails never stops the start.
void DesktopInitUI::CheckNeedUpdate() {
    // Shown before asking, since the answer may come within the call and starts the fading.
    if (_spinner) _spinner->SetAlpha(1);
    VersioningManager::Instance().NeedsUpdate(
        [this](bool needsUpdate) {
            StartRoutine(DoHideSpinner());
            if (!needsUpdate) return Load();
            if (_newVersion) _newVersion->SetActive(true);
        },
        [this](long, const std::string&) {
            StartRoutine(DoHideSpinner());
            Load();
        });
}

engine::Routine DesktopInitUI::DoHideSpinner() {
    constexpr float Duration = 0.25f;
    if (!_spinner) co_return;
    // Fades evenly: after 0.1 seconds alpha is 1 - 0.1 / 0.25 = 0.6. The loop ends before setting
    // 0, so that is done after it.
    for (float elapsed = 0; elapsed < Duration; elapsed += engine::Clock::FrameTime()) {
        _spinner->SetAlpha(1 - elapsed / Duration);
        co_await engine::NextFrame();
    }
    _spinner->SetAlpha(0);
}

void DesktopInitUI::Load() {
    if (_newVersion) _newVersion->SetActive(false);
    if (_loading) _loading->SetActive(true);
    StartRoutine(LoadModelScene());
}

void DesktopInitUI::OnNewVersionContinue() { Load(); }
void DesktopInitUI::OnNewVersionUpdate() { engine::Application::Quit(); }

}  // namespace atlas
