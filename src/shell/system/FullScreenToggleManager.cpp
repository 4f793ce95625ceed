/*
 * Leaves full screen at the start, then looks once a frame and sets the largest resolution when
 * the window turns to full screen. The node is kept across scene loads, and the watch with it.
 */
#include "shell/system/FullScreenToggleManager.h"

#include "common/CodeUtils.h"
#include "engine/app/Device.h"

namespace atlas {

REGISTER_CLASS(FullScreenToggleManager);

namespace {

// None when the display does not say.
engine::Resolution LargestResolution() {
    const auto& resolutions = engine::Device::Facts().resolutions;
    // Relies on the list being sorted upwards, with the largest last.
    return resolutions.empty() ? engine::Resolution() : resolutions.back();
}

}  // namespace

void FullScreenToggleManager::OnStart() {
    const engine::Resolution largest = LargestResolution();
    // Half of each side: a display of 1920 by 1080 gets a window of 960 by 540.
    if (engine::Device::IsFullScreen() && largest.width > 0)
        engine::Device::SetResolution(largest.width / 2, largest.height / 2, false);
    CodeUtils::KeepAcrossSceneLoads(GetNode());
    StartRoutine(Watch());
}

engine::Routine FullScreenToggleManager::Watch() {
    // Without this wait, a switch to the window that takes effect late would look like a new
    // change to full screen, because _fullScreen begins as false.
    co_await engine::Until([] { return !engine::Device::IsFullScreen(); });
    while (true) {
        const bool wasFullScreen = std::exchange(_fullScreen, engine::Device::IsFullScreen());
        const engine::Resolution largest = LargestResolution();
        if (_fullScreen && !wasFullScreen && largest.width > 0)
            engine::Device::SetResolution(largest.width, largest.height, true);
        co_await engine::NextFrame();
    }
}

}  // namespace atlas
