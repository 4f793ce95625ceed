/*
 * Answers questions about the run and the current model scene, and counts who is blocking input.
 * Facts that must survive a change of scene, with the services and the resolution event, sit in
 * RunFacts, while the component holds what belongs to one scene. Input is blocked through
 * InputBlock objects, whose calls raise and lower a counter; the service is told only when the
 * first block comes and the last one goes. The screen size is compared in each late update, and a
 * difference is announced to the listeners.
 */
#include "common/GlobalState.h"

#include "common/SettingsStore.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/base/Text.h"
#include "engine/input/PointerRouter.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"

namespace atlas {

using engine::Device;
using engine::PlatformKind;

REGISTER_CLASS(GlobalState);

namespace {

// What outlives a model scene.
struct RunFacts {
    // Empty means not yet determined; the first question fills it in, unless a setter came
    // earlier.
    std::optional<bool> isPhone;
    std::optional<bool> isFirstTimeRun;
    std::optional<bool> isFirstTimeVersionRun;
    GlobalState::Services services;
    engine::Event<const DeltaResolution&> onResolutionChange;
    engine::Ref<GlobalState> instance;
};
RunFacts& Run() { return engine::Single<RunFacts>::Instance(); }

constexpr float LargestPhoneInches = 6.5f;
constexpr std::int64_t SmallestTabletPixels = 3'145'728;

// Android goes by the screen's diagonal in inches, an unknown platform by its number of pixels,
// and the others have fixed answers.
bool DetectPhone() {
    const float width = static_cast<float>(Device::ScreenWidth());
    const float height = static_cast<float>(Device::ScreenHeight());
    switch (Device::Facts().platform) {
        case PlatformKind::IOS:
            return true;
        case PlatformKind::Android: {
            const float inches = std::hypot(width, height) / Device::Facts().dotsPerInch;  // 0 dots: infinite, a tablet
            engine::LogInfo("Getting device inches: " + engine::ToText(inches));
            return inches <= LargestPhoneInches;
        }
        // Computers get side panels whatever the size of their window.
        case PlatformKind::Windows:
        case PlatformKind::MacOS:
        case PlatformKind::Linux:
            return false;
        case PlatformKind::Unknown:
            break;
    }
    // Multiplied in 64 bits so that the product cannot overflow an int. 2048 x 1536 is exactly the
    // limit and counts as a tablet; 1920 x 1080 gives 2,073,600, a phone.
    return std::int64_t{Device::ScreenWidth()} * Device::ScreenHeight() < SmallestTabletPixels;
}

glm::ivec2 ScreenSize() { return {Device::ScreenWidth(), Device::ScreenHeight()}; }

}  // namespace

GlobalState* GlobalState::Instance() {
    engine::Ref<GlobalState>& instance = Run().instance;
    // The reference outlives the scene, so an empty one is searched for again.
    if (!instance) instance = engine::FindFirst<GlobalState>(true);
    return instance.Get();
}

bool GlobalState::IsPhone() {
    if (!Run().isPhone) Run().isPhone = DetectPhone();
    return *Run().isPhone;
}
void GlobalState::SetIsPhone(bool isPhone) { Run().isPhone = isPhone; }

bool GlobalState::IsFirstTimeRun() {
    // The answer is kept from the first question on, so it stays the same for the whole run even
    // if the store changes meanwhile.
    if (!Run().isFirstTimeRun) Run().isFirstTimeRun = !SettingsStore::HasFirstTimeRun();
    return *Run().isFirstTimeRun;
}
void GlobalState::SetIsFirstTimeRun(bool isFirst) { Run().isFirstTimeRun = isFirst; }

bool GlobalState::IsFirstTimeVersionRun() {
    if (!Run().isFirstTimeVersionRun) Run().isFirstTimeVersionRun = !SettingsStore::HasCurrentVersionRun();
    return *Run().isFirstTimeVersionRun;
}
void GlobalState::SetIsFirstTimeVersionRun(bool isFirst) { Run().isFirstTimeVersionRun = isFirst; }

void GlobalState::SetServices(Services services) { Run().services = std::move(services); }

GlobalState::Services& GlobalState::GetServices() { return Run().services; }

engine::Camera* GlobalState::MainCamera() { return Run().services.mainCamera ? Run().services.mainCamera() : nullptr; }

engine::Vector3 GlobalState::GetMainCameraPosition() {
    const engine::Camera* camera = MainCamera();
    return camera ? camera->GetNode()->Position() : engine::Vector3(0);
}

void GlobalState::DisableAllInteraction(std::string_view callerName) {
    engine::LogInfo(
        [&] { return engine::Format("Disable Interaction: {0} {1}", _enableInteractionBlock + 1, callerName); });
    // Blocks nest: with two holders the service is called at the first, and input returns only
    // after both have let go.
    if (++_enableInteractionBlock == 1 && Run().services.blockInput) Run().services.blockInput(true);
}

void GlobalState::EnableInteraction(std::string_view callerName, std::string_view comment) {
    engine::LogInfo([&] {
        return engine::Format("Enable Interaction: {0} {1} {2}", _enableInteractionBlock - 1, callerName, comment);
    });
    // A release without a matching block is logged and leaves the counter at 0; a negative count
    // would keep the next block from reaching 1 and taking effect.
    if (_enableInteractionBlock == 0) {
        engine::LogError("Global EnableInteractionBlock < 0 ! Check it - can cause the issues");
        return;
    }
    if (--_enableInteractionBlock == 0 && Run().services.blockInput) Run().services.blockInput(false);
}

// Asks the service, not the counter; without a service input counts as enabled.
bool GlobalState::IsInteractionEnabled() { return !(Run().services.isInputBlocked && Run().services.isInputBlocked()); }

bool GlobalState::CanUseInputInteraction() const {
    if (engine::PointerRouter::IsOverInterface()) return false;
    if (Run().services.isCameraMoving && Run().services.isCameraMoving()) return false;
    return !isDraggingPin;
}

engine::Event<const DeltaResolution&>& GlobalState::OnResolutionChange() { return Run().onResolutionChange; }

void GlobalState::RaiseResolutionChange() {
    // The old size is captured before it is overwritten. At the start it is still 0 x 0, so the
    // first event reports a change from nothing.
    const DeltaResolution change{_screenSize, ScreenSize()};
    _screenSize = change.New;
    OnResolutionChange().Raise(change);
}

void GlobalState::RestrictRotation(bool restrict) {
    // Listeners hear only real changes; setting the same value again is silent.
    if (std::exchange(_isRotationRestricted, restrict) != restrict) OnRotationRestricted.Raise(restrict);
}

void GlobalState::AddSelectedObjectsToHistory(const std::shared_ptr<ModelObject>& object) {
    // Erasing first keeps each object single and moves a repeated one to the end: A, B, C and then
    // A again gives B, C, A.
    std::erase(_selectedObjectsHistory, object);
    _selectedObjectsHistory.push_back(object);
}

void GlobalState::OnStart() { RaiseResolutionChange(); }

void GlobalState::OnLateUpdate() {
    if (_screenSize != ScreenSize()) RaiseResolutionChange();
}

// The event outlives this component, so its listeners are dropped here; whoever lives longer than
// the scene must subscribe again.
void GlobalState::OnDestroyed() { OnResolutionChange().RemoveAllListeners(); }

// --- InputBlock ---

InputBlock::InputBlock(std::string_view comment, const engine::Node* caller)
    : _state(GlobalState::Instance()), _comment(comment), _caller(caller ? caller->Name() : "unknown") {
    if (_state) _state->DisableAllInteraction(_caller);
}

InputBlock& InputBlock::operator=(InputBlock&& other) noexcept {
    if (this == &other) return *this;
    // The block held so far is given back first, while its own caller and comment are still there
    // for the log. The other one is then left without a state, so its release does nothing.
    Release();
    _state = std::exchange(other._state, {});
    _comment = std::move(other._comment);
    _caller = std::move(other._caller);
    return *this;
}

void InputBlock::Release() {
    // The state is emptied before the call, so a second Release cannot lower the counter twice.
    if (GlobalState* state = std::exchange(_state, {}).Get()) state->EnableInteraction(_caller, _comment);
}

}  // namespace atlas
