/*
 * Prepares tracking consent and the hierarchies, then loads the model scene beside the loading
 * scene. LoadScene returns the load at once, so that its caller can follow the progress, while
 * DoLoadScene waits, lets the scene in, builds the tree of skeletal parts and only then calls
 * back.
 */
#include "shell/start/LoadingController.h"

#include "body/looks/QualityManager.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/trees/SkeletalPartsTree.h"
#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "shell/start/LoadingScreen.h"
#include "shell/system/AppTrackingConsentManager.h"

namespace atlas {

REGISTER_CLASS(LoadingController);

namespace {

constexpr float ReadyToActivate = 0.9f;
constexpr int HighPriority = 4;

// However the load ends, background loading goes on as before.
class HighLoadingPriority {
public:
    HighLoadingPriority() : _previous(engine::SceneManager::LoadingPriority()) {
        engine::SceneManager::SetLoadingPriority(HighPriority);
    }
    ~HighLoadingPriority() { engine::SceneManager::SetLoadingPriority(_previous); }
    HighLoadingPriority(const HighLoadingPriority&) = delete;

private:
    int _previous;
};

}  // namespace

std::shared_ptr<engine::SceneLoad> LoadingController::LoadScene(Callback onLoaded) {
    engine::LogInfo("Init App Tracking Consent");
    AppTrackingConsentManager::Init();
    engine::LogInfo("Load Hierarchies");
    HierarchyWrapper::Init();
    engine::LogInfo("Before operation");
    auto load = engine::SceneManager::LoadAsync(QualityManager::GetModelSceneName(), engine::SceneMode::Add);
    // Held back until DoLoadScene allows it.
    load->SetAllowActivation(false);
    engine::LogInfo("After operation");
    StartRoutine(DoLoadScene(load, std::move(onLoaded)));
    return load;
}

engine::Routine LoadingController::DoLoadScene(std::shared_ptr<engine::SceneLoad> load, Callback onLoaded) {
    const double start = engine::Clock::Stopwatch();
    engine::LogInfo("Loading started");
    {
        // The block ends the high priority before the tree is built.
        const HighLoadingPriority priority;
        // IsDone is asked too, because a load that fails may never reach 0.9.
        co_await engine::Until([load] { return load->IsDone() || load->Progress() >= ReadyToActivate; });
        load->SetAllowActivation(true);
        co_await engine::Until([load] { return load->IsDone(); });
    }
    // No message here: LoadingScreen watches the same load and shows its error.
    if (load->Failed()) co_return;
    engine::LogInfo("Loading finished");
    try {
        SkeletalPartsTree::CashFullTree();
    } catch (const std::exception& error) {
        // LoadScene has long returned, so its caller cannot catch this; GiveUp shows the reason,
        // and onLoaded is not called.
        co_return LoadingScreen::GiveUp(error.what());
    }
    if (onLoaded) onLoaded();
    engine::LogInfo("Loading duration " + engine::ToText(engine::Clock::Stopwatch() - start));
}

}  // namespace atlas
