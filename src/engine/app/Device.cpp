/*
 * Keeps one process-wide state behind the static methods: facts about the machine, the drawn size,
 * the frame rate and the answerer of permissions. Facts are gathered at the first question and
 * then stay until they are set anew or reset. A wish for a resolution goes to the hook given with
 * SetScreen, and what came of it returns through ScreenChanged.
 */
#include "engine/app/Device.h"

#include <sys/utsname.h>
#include <unistd.h>

#include "engine/app/Application.h"
#include "engine/base/Random.h"
#include "engine/io/Settings.h"

namespace engine {

namespace {

struct State {
    std::optional<DeviceFacts> facts;
    Device::Screen screen;
    // Empty until ScreenChanged first tells a size; until then Size answers with the one from the
    // application's options.
    std::optional<Resolution> size;
    bool isFullScreen = false;
    int targetFrameRate = -1;
    std::function<bool(std::string_view)> answerPermission;
};
State state;

// The first call stores a random id in the settings, and later calls read it back, so Reset does
// not change it.
std::string IdOfThisInstallation() {
    constexpr const char* Key = "DeviceId";
    if (!Settings::Has(Key)) Settings::SetText(Key, Random::Guid());
    return Settings::GetText(Key);
}

DeviceFacts ReadFacts() {
    DeviceFacts facts;
    facts.platform = PlatformKind::Linux;
    // Dividing before multiplying keeps the numbers small: 4194304 pages of 4096 bytes become
    // 4096, then 16777216 kilobytes, then 16384 megabytes.
    facts.memoryMegabytes = static_cast<int>(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024);
    utsname names{};
    if (uname(&names) == 0) {
        facts.model = names.machine;
        facts.system = std::string(names.sysname) + " " + names.release;
    }
    facts.id = IdOfThisInstallation();
    return facts;
}

Resolution Size() {
    if (state.size) return *state.size;
    return {Application::Options().width, Application::Options().height};
}

}  // namespace

// The reference points into the shared state: SetFacts changes what it shows and Reset ends it, so
// copy what has to last.
const DeviceFacts& Device::Facts() {
    if (!state.facts) state.facts = ReadFacts();
    return *state.facts;
}

void Device::SetFacts(DeviceFacts facts) { state.facts = std::move(facts); }

int Device::ScreenWidth() { return Size().width; }
int Device::ScreenHeight() { return Size().height; }
bool Device::IsFullScreen() { return state.isFullScreen; }

void Device::SetResolution(int width, int height, bool fullScreen) {
    // The window's hook calls ScreenChanged itself with the size it really got, so only the way
    // without a hook does it here.
    if (state.screen.setResolution)
        state.screen.setResolution(width, height, fullScreen);
    else
        ScreenChanged(width, height, fullScreen);
}

void Device::SetOrientation(Orientation orientation) {
    if (state.screen.setOrientation) state.screen.setOrientation(orientation);
}

void Device::SetTargetFrameRate(int framesPerSecond) { state.targetFrameRate = framesPerSecond; }
int Device::TargetFrameRate() { return state.targetFrameRate; }

void Device::SetScreen(Screen screen) { state.screen = std::move(screen); }

void Device::ScreenChanged(int width, int height, bool fullScreen) {
    state.size = Resolution{width, height};
    state.isFullScreen = fullScreen;
}

bool Device::HasPermission(std::string_view name) { return !state.answerPermission || state.answerPermission(name); }

// The answer comes before this returns, so a caller must be ready for it inside its own call.
void Device::RequestPermission(std::string_view name, std::function<void(bool granted)> answer) {
    const bool granted = HasPermission(name);
    if (answer) answer(granted);
}

void Device::AnswerPermissions(std::function<bool(std::string_view name)> answer) {
    state.answerPermission = std::move(answer);
}

// Drops the window's hooks and the answerer of permissions as well; the next call of Facts reads
// the machine again.
void Device::Reset() { state = {}; }

}  // namespace engine
