#include "support/RandomUser.h"

#include <cstdlib>
#include <filesystem>
#include <regex>

#include "admin/RenderingBenchmark.h"
#include "annotation/colour/ColorizePanelController.h"
#include "common/LocalizationManager.h"
#include "common/SettingsStore.h"
#include "common/UserManager.h"
#include "engine/app/Window.h"
#include "engine/base/BackgroundPace.h"
#include "engine/base/Random.h"
#include "engine/fields/Enums.h"
#include "engine/io/Desktop.h"
#include "engine/io/Settings.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/Button.h"
#include "interaction/selection/Selector.h"
#include "interaction/touch/TouchInterface.h"
#include "interaction/touch/TouchManager.h"
#include "pages/IControllerContentPanel.h"
#include "selection/ModelControlButtonsController.h"
#include "selection/SelectPanelController.h"
#include "shell/Program.h"
#include "state/UIStateManager.h"
#include "support/NestedMeshes.h"
#include "support/UserScene.h"
#include "ui/motion/SoftEntrance.h"

namespace atlas {

using namespace engine;

namespace {

// What the program says on purpose.
const std::vector<std::string> IntendedErrors{
    "when zooming - no intersection",      // the camera has been driven through the body
    "TODO: not effective implementation",  // an opening is tapped while several structures are isolated
    "Couldn't load texture from",          // a file is chosen that is no picture
};
// Of a muscle's end that lies on no bone. Attachments have no name here, whereas the parts of bones are named.
const std::string AttachmentWithoutPlace = "there is no hti position for the partHierarchy: ";
// What it says about rows that an administrator has spoilt.
const std::vector<std::string> ErrorsOfEditedRows{
    "didn't find foramen with NameId",  // declared an opening, which the model lacks
    "which is not part of model",       // taken out of the list, and then tapped on the bone
};

// What may be there on the start screen.
const std::regex AtTheStart(
    "/(Cube|WayBack|Hover|Commands|Paint|Frame)Zone/|/(Systems|Layers|Tiles|Stepper|Separate|Top|Status)$|"
    "^/Tablet/MenuZone/Menu$");

// No user can open these: the greeting, the promotion, the text of a new feature, the older notice of the region lock,
// the colour dialog, and on phones the page of the pivot.
const std::regex NeverOpened(
    "/(Welcome|Promotion|NewFeature|NoticeZone/RegionLock|ColourDialog/Window)$|^/Phone/.*/PivotSelect$");

long Asked(const char* variable, long otherwise) {
    const char* value = std::getenv(variable);
    return value ? std::atol(value) : otherwise;
}

const UIState& State() { return UIStateManager::Instance().CurrentState(); }

template <class Panel>
bool HasPanel() {
    return PanelOfLayout<Panel>()->IsShown();
}

std::string PathInLayout(const Node& node) {
    return node.Path().substr(MainCanvasNode()->Parent() ? MainCanvasNode()->Parent()->Path().size() : 0);
}

// What stands in a zone, whatever else is a panel, and the pages of the info panel.
std::vector<Ref<Node>> PanelsOfLayout() {
    std::vector<Ref<Node>> panels;
    const std::function<void(Node*)> collect = [&](Node* node) {
        const Node* parent = node->Parent();
        const bool isDialog = node->Find("Card") && node->Find("Card")->Get<SoftEntrance>();
        if (parent->Name().ends_with("Zone") || isDialog || node->Get<PanelController>() ||
            node->Get<IControllerContentPanel>())
            panels.push_back(node);
        for (Node* child : node->Children()) collect(child);
    };
    for (Node* zone : MainCanvasNode()->Children()) collect(zone);
    return panels;
}

void OfferEveryLink() {
    Settings::SetText("ContactEmail", "makers@example.org");
    for (const char* link : {"CommunityChat", "StoreAndroid", "SomavistaAndroid", "TabreloAnatomy", "TabreloEBooks",
                             "TabreloGooglePlay", "TabreloDictionary"})
        Settings::SetText(std::string("Link_") + link, "https://example.org");
}

// Steps of the frame stay for good, so there is one for all walks.
void AfterEachInput(std::function<void()> step) {
    static std::optional<std::function<void()>> current;
    if (!current) Application::AddPhase(FramePhase::Input, [] { *current ? (*current)() : void(); });
    current = std::move(step);
}

}  // namespace

RandomUser::RandomUser() : OnBothLayouts(OffScreen(1280, 800)) {
    AfterEachInput([this] { LookAround(); });
    // On a slow machine as on a fast one, or no walk could be repeated.
    SetBackgroundPace([this] {
        constexpr int MostFrames = 30;
        _hasBegunWork = true;
        return 1 + _hands.Below(MostFrames);
    });
    for (const std::string& error : IntendedErrors) ExpectError(error);
    for (const std::string& error : ErrorsOfEditedRows) ExpectError(error);
    ExpectError(AttachmentWithoutPlace);
}

RandomUser::~RandomUser() {
    AfterEachInput(nullptr);
    SetBackgroundPace(nullptr);
}

void RandomUser::WalkAsAsked(unsigned seed, int walks, long events) {
    const auto first = static_cast<unsigned>(Asked("ATLAS_SEED", seed));
    for (unsigned walk = 0; walk < Asked("ATLAS_WALKS", walks) && !HasFailure(); ++walk)
        Walk(first + walk, Asked("ATLAS_EVENTS", events));
}

void RandomUser::Walk(unsigned seed, long events, const std::function<bool()>& isEnough) {
    Arrive(seed);
    while (_hands.Events() < events && !HasFailure() && !(isEnough && isEnough())) DoSomething();
    if (!HasFailure()) GoBackToTheStart();
    if (!HasFailure()) return (void)std::printf("Seed %u: %ld events without a fault\n", seed, _hands.Events());
    Picture("random-user-" + ToText(seed));
    ADD_FAILURE() << "Seed " << seed << " after " << _hands.Events() << " events, at last:\n" << _hands.LastDeeds();
}

std::vector<std::string> RandomUser::PanelsNotReached() const {
    std::vector<std::string> paths;
    for (const auto& [path, isReached] : _isReached)
        if (!isReached) paths.push_back(path);
    return paths;
}

// --- coming and going ---

void RandomUser::Arrive(unsigned seed) {
    Application::Shutdown();
    for (const auto& entry : std::filesystem::directory_iterator(DataFolder())) std::filesystem::remove_all(entry);
    Settings::Reload();
    UseAtlas(seed % 4 == 0 ? AtlasOfNestedMeshes() : SampleAtlas());
    Restart();
    _hands.Begin(seed);
    Random::Seed(seed);  // the program's own chance, as for the place of a new label
    _hasComeBack = false;
    _platform = seed % 2 ? PlatformKind::Linux : PlatformKind::Windows;  // which have different shortcuts
    if (seed % 5 != 0) OfferEveryLink();
    if (seed % 3 == 1) BecomeAdministrator();
    if (seed % 3 != 2) {
        SettingsStore::CreateFirstTime();
        SettingsStore::CreateCurrentVersion();
    }
    Begin();
}

void RandomUser::Begin() {
    DeviceFacts facts = Device::Facts();
    facts.platform = _platform;
    Device::SetFacts(facts);
    StandInForTheDesktop();
    if (IsPhone()) Device::SetResolution(720, 1560, false);
    Window::SetDrawing(false);
    Program::Begin(IsPhone());
    Settle();
    Log::SetEnabled(Asked("ATLAS_LOG", 0) == 1);
    _logRead = Log::Recorded().size();  // the errors of the start are the fixture's to judge
    _panels = PanelsOfLayout();
    for (const auto& panel : _panels)
        if (!std::regex_search(PathInLayout(*panel), NeverOpened)) _isReached.emplace(PathInLayout(*panel), false);
    _unseen = _panels;
}

// No dialog and no browser is started. The user cancels a dialog, or chooses something that suits it.
void RandomUser::StandInForTheDesktop() {
    const auto answer = [this](std::string_view title) -> std::optional<Path> {
        if (_hands.OnceIn(4)) return std::nullopt;
        if (title == Localized("Image_LoadFile") || title == Localized("Image_SelectPng"))
            return SourceFolder() / (_hands.OnceIn(3) ? "README.md" : "docs/pictures/start.jpg");
        return title == Localized("EPosters_ChooseExportFolder") ? DataFolder() : DataFolder() / "shared.png";
    };
    Desktop::SetStand({{.answer = answer}});
}

void RandomUser::ComeBackLater() {
    _hands.LetGo();
    _hands.Note("quit and start again");
    Restart();
    Begin();
    if (!std::exchange(_hasComeBack, true)) Step(10, 0.1f);
}

// --- the walk ---

void RandomUser::DoSomething() {
    _hands.DoSomething();
    if (std::exchange(_hasBegunWork, false) && _hands.OnceIn(30)) return ComeBackLater();  // in the midst of it
    if (_hands.OnceIn(150)) ChangeLanguage();
    if (_hands.OnceIn(600)) DrawFrame();
    if (_hands.OnceIn(8))
        Rest();
    else if (_hands.IsCalm() || _hands.OnceIn(2))
        _hands.WaitUntilFree();
    else
        _hands.Wait(_hands.Below(8));
    ExpectNoError();
    if (HasFailure()) return;
    if (_hands.OnceIn(120)) GoBackToTheStart();
    if (_hands.OnceIn(_hasComeBack ? 1500 : 200) && !HasFailure()) ComeBackLater();
}

// Under whatever is open, which the language panel itself could not do.
void RandomUser::ChangeLanguage() {
    LocalizationManager& texts = LocalizationManager::Instance();
    const LanguageEntry language = texts.Languages()[_hands.Below(static_cast<int>(texts.Languages().size()))];
    _hands.Note("speak " + language.Language);
    texts.SetCurrentLanguage(language.DBId);
}

// Drawing costs as much as a thousand events.
void RandomUser::DrawFrame() {
    Window::SetDrawing(true);
    Step();
    Window::SetDrawing(false);
    EXPECT_EQ(Graphics::Statistics().errors, 0);
}

void RandomUser::Rest() {
    _hands.LetGo();
    Settle();
    ExpectOrder();
}

void RandomUser::GoBackToTheStart() {
    constexpr int Patience = 300;
    Rest();
    for (int tries = 0; tries < Patience && !HasFailure() && !WhatHidesTheStart().empty(); ++tries) {
        _hands.Note("because " + WhatHidesTheStart());
        _hands.TryToLeave(tries > Patience / 3);
        Rest();
        ExpectNoError();
    }
    if (!HasFailure() && !WhatHidesTheStart().empty())
        ADD_FAILURE() << "There is no way back: " << WhatHidesTheStart() << ".\n" << WaysOutThatAreShut();
    if (!HasFailure()) ExpectTheBodyToListen();
}

// --- what has to hold ---

void RandomUser::LookAround() {
    std::erase_if(_unseen, [this](const Ref<Node>& panel) {
        if (!panel || !panel->ActiveInHierarchy()) return false;
        _isReached[PathInLayout(*panel)] = true;
        return true;
    });
}

void RandomUser::ExpectNoError() {
    for (; _logRead < Log::Recorded().size(); ++_logRead) {
        const LogEntry& entry = Log::Recorded()[_logRead];
        const auto allows = [&](const std::string& part) { return entry.text.find(part) != std::string::npos; };
        if (entry.level != LogLevel::Error || std::ranges::any_of(IntendedErrors, allows)) continue;
        if (entry.text == AttachmentWithoutPlace) continue;
        if (!UserManager::IsCurrentUserAdmin() || std::ranges::none_of(ErrorsOfEditedRows, allows))
            ADD_FAILURE() << "An error was logged: " << entry.text << " " << entry.node;
    }
}

void RandomUser::ExpectOrder() {
    EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
    EXPECT_TRUE(GlobalState::IsInteractionEnabled());
    const UIState& state = State();
    EXPECT_EQ(HasPanel<SelectPanelController>(), state.IsSelectedPanelOpened());
    const bool isLearning = state.GetLearningPanelState().IsOpened;  // which has its own way to mark structures
    EXPECT_EQ(HasPanel<ModelControlButtonsController>(),
              state.IsControlsButtonsOpen() && !state.IsGlobalSearchOpened() && !isLearning);
    EXPECT_EQ(HasPanel<ColorizePanelController>(), state.IsColorizePanelOpened());
    for (const ModelObjectPtr& object : state.BodySelectionState()->Selected())
        EXPECT_TRUE(object->IsVisibleInSex()) << object->ObjectId() << " is selected";
    if (isLearning) return;
    if (state.BodySelectionState()->IsIsolationMode()) {
        EXPECT_FALSE(state.BodySelectionState()->Selected().empty()) << "an isolation without its panels";
        return;
    }
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        if (!object->IsFinalBodyObject()) continue;
        const bool isMarked = object->IsSelected();  // whatever passes over it
        EXPECT_EQ(isMarked, Contains(BodyModelManager::Instance().SelectedObjects(), object)) << id;
    }
}

// No tool or panel has kept the gestures or the selector for itself.
void RandomUser::ExpectTheBodyToListen() {
    const Selector& selector = *BodyModelManager::Instance().GetSelector();
    EXPECT_TRUE(TouchInterface::Instance()->IsEnabled());
    EXPECT_FALSE(selector.OnClickFilterAction);
    EXPECT_FALSE(selector.ClickedOnSkeletalPartAction);
    EXPECT_FALSE(selector.IsMultiSelectionAllowed());
    const auto* benchmark = FindFirst<RenderingBenchmark>(true);  // it goes on for minutes, whatever the user does
    if (!benchmark || !benchmark->IsRunning()) EXPECT_THAT(UserScene::Covered(), testing::IsEmpty());
    EXPECT_TRUE(std::isfinite(glm::length(GlobalState::MainCamera()->GetNode()->Position())));
    EXPECT_TRUE(std::isfinite(glm::length(BodyModelManager::Instance().BodyModelNode()->Position())));
}

// The buttons that should lead on, each with what lies over it or else keeps it from being pressed.
std::string RandomUser::WaysOutThatAreShut() {
    std::string told;
    for (const Button* button : MainCanvasNode()->GetAllBelow<Button>()) {
        const Node& node = *button->GetNode();
        if (!RestlessHands::IsWayOut(node) || RestlessHands::CanPress(node)) continue;
        const std::string obstacle = Obstacle(node);
        told += node.Path() + " cannot be pressed: " + (obstacle.empty() ? "it is switched off" : obstacle) + "\n";
    }
    return told.empty() ? "The state is " + State().Dump() : told;
}

// Empty on the start screen.
std::string RandomUser::WhatHidesTheStart() const {
    if (BodyModelManager::Instance().IsIsolationMode()) return "an isolation";
    for (const auto& panel : _panels) {
        if (!panel || !panel->ActiveInHierarchy() || std::regex_search(PathInLayout(*panel), AtTheStart)) continue;
        const auto graphics = panel->GetAllBelow<Graphic>();
        if (!graphics.empty()) return panel->Path() + " is open";
    }
    const TouchManager& taps = TouchManager::Instance();  // a label in editing, for one, takes them and the keys
    if (taps.OnObjectClickedListener.HasListeners() || taps.OnOutsideObjectClickedListener.HasListeners())
        return "something takes the taps";
    if (GlobalState::Instance()->AreShostcutsDisabled()) return "something takes the keys";
    const auto buttons = IsPhone() ? std::array{"Top/Menu", "Top/More"} : std::array{"Commands/Home", "Menu/More"};
    for (const char* button : buttons)
        if (!RestlessHands::CanPress(NodeAt(button))) return std::string(button) + " cannot be pressed";
    return "";
}

}  // namespace atlas
