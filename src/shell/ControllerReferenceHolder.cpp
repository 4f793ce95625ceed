/*
 * Initialises the panels of the scene in a fixed order and keeps the one registry through which
 * other code finds the canvases and controllers. The work starts from OnStart or from the first
 * call of Instance, whichever comes earlier, and is done once for each registry. Initialize first
 * publishes the registry in a shared slot, then runs the table of steps, and notes a first run
 * last. A step that fails is logged, and the next ones still run.
 */
#include "shell/ControllerReferenceHolder.h"

#include "admin/AdminShowSelectedObjectsController.h"
#include "annotation/colour/ColorizePanelController.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/paint/PaintCanvasController.h"
#include "annotation/pictures/InsertImagePanelController.h"
#include "bookmarks/gallery/EPostersController.h"
#include "browsing/search/GlobalSearchController.h"
#include "browsing/systems/BodySystemPanelController.h"
#include "browsing/systems/BodySystemRegionsLayersPanel.h"
#include "common/GlobalState.h"
#include "common/SettingsStore.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "help/AboutPanelController.h"
#include "help/SharePanelController.h"
#include "help/ShortcutsPanel.h"
#include "help/feedback/FeedbackController.h"
#include "help/prompts/RatePanelController.h"
#include "help/prompts/SomavistaPromoController.h"
#include "help/prompts/TabreloPanel.h"
#include "help/tutorial/FirstStartTutorialPanel.h"
#include "help/tutorial/NewFeatureTextPanel.h"
#include "help/tutorial/WelcomePanelController.h"
#include "interaction/isolation/HideToolsIsolation.h"
#include "learning/chapters/LearningChaptersPanelController.h"
#include "learning/hosts/LearningPanelController.h"
#include "learning/hosts/PhoneLearningPanelController.h"
#include "menus/MenuController.h"
#include "menus/phone/BottomNavigationMenuController.h"
#include "parts/editor/SkeletalPartEditAdminController.h"
#include "selection/IsolationHeaderPanelController.h"
#include "selection/ModelControlButtonsController.h"
#include "selection/SelectPanelController.h"
#include "selection/history/SelectionHistoryController.h"
#include "selection/multiple/PhoneGroupStrip.h"
#include "selection/multiple/PhoneMultipleSelectController.h"
#include "settings/LanguagePanel.h"
#include "settings/StylesPanel.h"
#include "shell/update/BackendController.h"
#include "state/UIStateManager.h"
#include "ui/layout/UIResolutionController.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/panels/UICanvas.h"

namespace atlas {

REGISTER_CLASS(ControllerReferenceHolder);

namespace {

struct Held {
    engine::Ref<ControllerReferenceHolder> registry;
};
// Hands out the slot itself, so that Instance, Initialize and OnDestroyed read and write the same
// one.
engine::Ref<ControllerReferenceHolder>& Registry() { return engine::Single<Held>::Instance().registry; }

// Decides only whether a missing panel is worth a warning. An exception is logged as an error for
// both kinds.
enum class Presence { Needed, Optional };

// What is initialised, in this order. The state of the interface tells its listeners of changes in it, too.
struct InitializationStep {
    std::string_view panel;
    Presence presence;
    std::function<bool()> initialize;  // false: there is none
};

// A missing panel is no error here; the result tells Run, which knows whether it is needed.
template <class Panel>
bool InitializePanel(Panel* panel, void (Panel::*initialize)()) {
    if (panel) (panel->*initialize)();
    return panel != nullptr;
}
// The panel is looked up when the step runs, not when the table is built, so the table keeps no
// pointers to panels. A class whose method is not called Initialize has to pass it, as
// PaintCanvasController does.
template <class Panel>
InitializationStep Step(std::string_view name, Presence presence = Presence::Needed,
                        void (Panel::*initialize)() = &Panel::Initialize) {
    return {name, presence, [initialize] { return InitializePanel(PanelOfLayout<Panel>(), initialize); }};
}

// It sets itself up.
bool CheckRowEditor() {
    // It gives its own warning. As the step is Optional, Run does not add a second one.
    const bool exists = SkeletalPartEditAdminController::Instance() != nullptr;
    if (!exists) engine::LogWarning("skeletalPartEditAdminController is not sot set !");
    return exists;
}

bool InitializeStyles() {
    try {
        return InitializePanel(PanelOfLayout<StylesPanel>(), &StylesPanel::Initialize);
    } catch (const std::exception&) {
        engine::LogInfo("----------------------------------------------------------WTF");
        // Passed on to Run, which logs the reason, such as a selector without a style, and goes on
        // with the next step.
        throw;
    }
}

const std::vector<InitializationStep>& InitializationSteps() {
    using enum Presence;
    // Built at the first call and kept. The order of the entries is the order of initialisation,
    // so moving one changes what the panels after it find ready. The BackendController is taken
    // from the registry instead of the layout, and therefore needs the slot to be filled before
    // the steps run.
    static const std::vector<InitializationStep> steps{
        Step<BodySystemPanelController>("BodySystemPanelController"),
        Step<MenuController>("MenuController"),
        Step<SelectPanelController>("SelectPanelController"),
        Step<GlobalSearchController>("GlobalSearchController"),
        Step<PhoneMultipleSelectController>("PhoneMultipleSelectController", Optional),
        Step<PhoneGroupStrip>("PhoneGroupStrip", Optional),
        Step<ModelControlButtonsController>("ModelControlButtonsController", Optional),
        {"skeletalPartEditAdminController", Optional, &CheckRowEditor},
        Step<LabelToolsPanelController>("LabelToolsController"),
        Step<InsertImagePanelController>("InsertImageToolController"),
        Step<PaintCanvasController>("PaintCanvasController", Needed, &PaintCanvasController::Intialize),
        Step<ColorizePanelController>("colorizePanelController"),
        Step<IsolationHeaderPanelController>("IsolationHeaderPanelController"),
        {"BackendController", Needed,
         [] { return InitializePanel(Registry()->BackendController.Get(), &BackendController::Initialize); }},
        Step<AdminShowSelectedObjectsController>("AdminShowSelectedObejctsPanel", Optional),
        Step<AboutPanelController>("AboutPanelController"),
        Step<UICanvas>("UICanvas"),
        Step<SelectionHistoryController>("SelectionHistoryController", Needed, &SelectionHistoryController::Initalize),
        Step<BottomNavigationMenuController>("BottomNavigationMenuController", Optional),
        {"StylesPanel", Optional, &InitializeStyles},
        Step<PhoneLearningPanelController>("PhoneLearningPanelController", Optional),
        Step<LearningPanelController>("LearningPanelController", Optional),
        Step<HideToolsIsolation>("ToolsObjectsHide", Optional),
        Step<FeedbackController>("FeedbackController"),
        Step<RatePanelController>("RatePanelController", Optional),
        Step<SharePanelController>("SharePanelController", Optional),
        Step<WelcomePanelController>("WelcomePanelController", Optional),
        Step<FirstStartTutorialPanel>("FirstStartTutorialController", Optional),
        Step<NewFeatureTextPanel>("NewFeatureTextController", Optional),
        Step<LearningChaptersPanelController>("LearningChaptersPanelController"),
        Step<LanguagePanel>("LanguagePanel", Optional),
        Step<SomavistaPromoController>("SomavistaPromoController", Optional),
        Step<RegionLockPanel>("RegionLockPanel", Optional),
        Step<ShortcutsPanel>("ShortcutsPanel", Optional),
        Step<EPostersController>("EPostersController", Optional),
        Step<TabreloPanel>("TabreloPanel", Optional),
    };
    return steps;
}

void Run(const InitializationStep& step, const ControllerReferenceHolder& registry) {
    try {
        // The call has to stand first. With the operands swapped, an Optional step would end the
        // test at once and its panel would never be initialised.
        if (!step.initialize() && step.presence == Presence::Needed)
            engine::LogWarning(engine::Format("{0} is not set!", step.panel), registry.GetNode());
    } catch (const std::exception& error) {
        // Caught for each step, so that one broken panel does not keep the rest from being set up.
        engine::LogError(engine::Format("{0} cannot be initialised: {1}", step.panel, error.what()),
                         registry.GetNode());
    }
}

}  // namespace

// Whatever is not a phone gets the tablet's canvas. The blocking panel below is chosen by the same
// test, so the two belong to the same layout.
engine::Canvas* ControllerReferenceHolder::GetMainCanvas() const {
    return GlobalState::IsPhone() ? PhoneCanvas : TabletCanvas;
}

engine::CanvasGroup* ControllerReferenceHolder::GetInteractionDisablingPanel() const {
    return GlobalState::IsPhone() ? _phoneInteractionDisablingPanel : _tabletInteractionDisablingPanel;
}

// Code that asks before OnStart sets off the whole initialisation: the slot is empty, the registry
// is found in the scene, and Initialize fills the slot and runs the steps. OnStart later finds
// that done. Without a registry in the scene each call logs an error and returns null, so callers
// that may run there have to check first.
ControllerReferenceHolder* ControllerReferenceHolder::Instance() {
    if (!Registry()) {
        if (auto* found = engine::FindFirst<ControllerReferenceHolder>())
            found->Initialize();
        else
            engine::LogError("There needs to be one active ControllerReferenceHolder in the scene.");
    }
    return Registry();
}

void ControllerReferenceHolder::Initialize() {
    // The flag is raised before the work, not after it, so a call that comes back here while a
    // step is running returns at once instead of starting the steps again.
    if (std::exchange(_initialized, true)) return;
    Registry() = this;  // panels ask for it while they are initialised
    for (const InitializationStep& step : InitializationSteps()) Run(step, *this);
    // Noted only after the steps, because LanguagePanel asks in its Initialize whether this is a
    // first run. Noted earlier, the run would no longer count as the first when it asks.
    if (GlobalState::IsFirstTimeRun()) SettingsStore::CreateFirstTime();
    if (GlobalState::IsFirstTimeVersionRun()) SettingsStore::CreateCurrentVersion();
}

void ControllerReferenceHolder::OnStart() {
    // Comes before Initialize, so that the resolution is normally set up when the panels are. If
    // Instance was called earlier, the panels have already been initialised by now.
    if (_UIResolutionController) _UIResolutionController->Initialize(TabletCanvas, PhoneCanvas, GetMainCanvas());
    Initialize();
}

void ControllerReferenceHolder::OnUpdate() {
    // Works as a push button: once set, the next update clears it and logs the state a single
    // time.
    if (!std::exchange(PrintDebugState, false)) return;
    engine::LogInfo("state: " + UIStateManager::Instance().CurrentState().Dump());
}

// The slot is not part of the scene's object. Emptied, it makes the next call of Instance search
// for a registry again.
void ControllerReferenceHolder::OnDestroyed() { Registry() = nullptr; }

}  // namespace atlas
