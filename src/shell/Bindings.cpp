#include "shell/Bindings.h"

#include "annotation/Annotations.h"
#include "annotation/pins/PinManager.h"
#include "body/model/BodyModelManager.h"
#include "browsing/search/GlobalSearchController.h"
#include "browsing/systems/BodySystemPanelController.h"
#include "common/GlobalState.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "info/InfoPanelContentController.h"
#include "info/SingleSelectController.h"
#include "info/phone/PhoneInfoContentPanel.h"
#include "interaction/InteractionServices.h"
#include "interaction/camera/CameraController.h"
#include "learning/hosts/LearningPanelController.h"
#include "learning/hosts/PhoneLearningPanelController.h"
#include "parts/bones/SkeletalPartsController.h"
#include "selection/ModelControlButtonsController.h"
#include "selection/SelectPanelController.h"
#include "shell/ControllerReferenceHolder.h"
#include "state/StateServices.h"
#include "state/UIStateManager.h"
#include "ui/layout/UprightPlace.h"
#include "ui/motion/UIAnimator.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

namespace {

// Null as long as there is no model scene; the loading scenes do without a registry.
ControllerReferenceHolder* Registry() {
    static engine::Ref<ControllerReferenceHolder> present;  // asked for several times in every frame
    if (!present) present = engine::FindFirst<ControllerReferenceHolder>();
    return present ? ControllerReferenceHolder::Instance() : nullptr;
}

engine::Canvas* CanvasOfLayout() {
    const ControllerReferenceHolder* registry = Registry();
    return registry ? registry->GetMainCanvas() : nullptr;
}

const engine::Curve* PanelCurve() {
    static engine::Ref<CameraController> camera;  // asked for in every frame of a slide
    if (!camera) camera = engine::FindFirst<CameraController>();
    return camera ? &camera->uiAnimationShowHideCurve : nullptr;
}

engine::Camera* MainCamera() {
    const ControllerReferenceHolder* registry = Registry();
    return registry ? registry->MainCamera.Get() : engine::Camera::Main();
}

engine::CanvasGroup* InputBlocker() {
    const ControllerReferenceHolder* registry = Registry();
    return registry ? registry->GetInteractionDisablingPanel() : nullptr;
}

void BlockInput(bool block) {
    engine::CanvasGroup* blocker = InputBlocker();
    if (!blocker) return;
    blocker->SetBlocksPointers(block);
    blocker->GetNode()->SetActive(block);
}

bool IsInputBlocked() {
    const engine::CanvasGroup* blocker = InputBlocker();
    return blocker && blocker->GetNode()->ActiveSelf() && blocker->BlocksPointers();
}

// Of a page that is raised on a phone.
float HeightOfPage(PagesOnScreen pages) {
    const auto* page = GlobalState::IsPhone() ? PanelOfLayout<PhoneInfoContentPanel>() : nullptr;
    return page && pages == PagesOnScreen::Count ? page->CoveredHeight() : 0;
}

// What the panels of the selected structure leave to the body. A low one at the side does not push it away; on phones
// they lie over each other at the foot of the screen. The list of several structures is a tool, and no page.
engine::Vector2 RoomOfSelection(const engine::Canvas& canvas, PagesOnScreen pages) {
    const auto* panel = SelectPanelController::Instance();
    if (!panel) return {0, 0};
    const engine::Vector2 size = panel->UISize();
    if (!GlobalState::IsPhone()) {
        const bool isCounted =
            pages == PagesOnScreen::Count || UIStateManager::Instance().CurrentState().IsMultiSelectPanelOpened();
        return isCounted && size.y >= canvas.GetNode()->Rect()->Height() / 2 ? size : engine::Vector2(0);
    }
    if (HeightOfPage(pages) > 0) return {size.x, HeightOfPage(pages)};
    const auto* buttons = ModelControlButtonsController::Instance();
    const UIAnimator* animator = buttons ? buttons->UIAnimator() : nullptr;
    return {size.x, animator ? animator->GetShowEndPosition().y + buttons->UISize().y : size.y};
}

// It closes once one has found what one looks for.
engine::Vector2 RoomOfSearch(PagesOnScreen pages) {
    const auto* search = pages == PagesOnScreen::Count ? GlobalSearchController::Instance() : nullptr;
    return search ? search->UISize() : engine::Vector2(0);
}

engine::Vector2 RoomOfLearning(PagesOnScreen pages) {
    if (const auto* page = GlobalState::IsPhone() ? PanelOfLayout<PhoneLearningPanelController>() : nullptr)
        return pages == PagesOnScreen::Count ? page->CoveredSize() : engine::Vector2(0);
    const auto* panel = PanelOfLayout<LearningPanelController>();
    return panel ? panel->UISize() : engine::Vector2(0);
}

bool IsLearning() { return UIStateManager::Instance().CurrentState().GetLearningPanelState().IsOpened; }

// The zone within which the camera keeps what it shows. A phone's bar or page leaves less, and the pins of a bone reach
// beyond its ends.
std::string_view NameOfViewZone(PagesOnScreen pages) {
    if (IsLearning()) return GlobalState::IsPhone() && RoomOfLearning(pages).y > 0 ? "ViewOverPageZone" : "ViewZone";
    const auto* page = GlobalState::IsPhone() ? PanelOfLayout<PhoneInfoContentPanel>() : nullptr;
    const bool hasBar = UIStateManager::Instance().CurrentState().IsMultiSelectPanelOpened();
    if (page && HeightOfPage(pages) == 0) return hasBar ? "ViewOverBarZone" : "ViewZone";
    const auto* info = InfoPanelContentController::Instance();
    const InfoPanelContentType type = info ? info->CurrentInfoType() : InfoPanelContentType::Unknown;
    if (type == InfoPanelContentType::Landmarks || type == InfoPanelContentType::IO) return "ViewWithPinsZone";
    return page ? "ViewOverPageZone" : "ViewZone";
}

constexpr float BesideSidePanel = 24;  // its way to the edge, and some air

// The zone leaves room for the page of a selection, and none for the unfolded systems, which such a page folds up.
// After a search they come back.
void StayBesideSystems(PanelSizes& sizes) {
    const UIState& state = UIStateManager::Instance().CurrentState();
    const auto* systems = PanelOfLayout<BodySystemPanelController>();
    const bool isUnfolded =
        systems && (BodySystemPanelController::CurrentState().IsExpanded() || state.IsGlobalSearchOpened());
    if (GlobalState::IsPhone() || IsScreenUpright() || !isUnfolded) return;
    sizes.unfoldedSystems = systems->UISize().x;
    sizes.lowRim.x = std::max(sizes.lowRim.x, sizes.unfoldedSystems + BesideSidePanel);
    if (!state.IsSelectedPanelOpened() && !state.HasPanelThat(PanelHabits::AloneOnPhones))
        sizes.highRim.x = BesideSidePanel;
}

PanelSizes SizesOfPanels(PagesOnScreen pages) {
    const engine::Canvas* canvas = CanvasOfLayout();
    if (!canvas) return {};
    PanelSizes sizes{.selectPanel = RoomOfSelection(*canvas, pages),
                     .learningPanel = RoomOfLearning(pages),
                     .globalSearch = RoomOfSearch(pages),
                     .canvasScale = canvas->ScaleFactor()};
    if (const engine::Node* zone = canvas->GetNode()->Find(NameOfViewZone(pages))) {
        sizes.lowRim = zone->Rect()->OffsetMin();
        sizes.highRim = -zone->Rect()->OffsetMax();
        StayBesideSystems(sizes);
    }
    if (IsLearning() && !GlobalState::IsPhone()) sizes.highRim.x = sizes.learningPanel.x + BesideSidePanel;
    return sizes;
}

void SelectPart(const PartOnSide& part, bool isClickedOnBodyModel) {
    // An isolated bone still shows its parts when the multiple selection has taken the place of their list.
    if (UIStateManager::Instance().CurrentState().IsMultiSelectPanelOpened()) return;
    if (SelectPanelController* panel = SelectPanelController::Instance()) panel->Select(part, isClickedOnBodyModel);
}

engine::Node* PlacePin(engine::Node& parent, engine::Vector3 position, engine::Quaternion rotation) {
    PinManager* pins = PinManager::Instance();
    return pins ? pins->PlacePin(parent, position, rotation) : nullptr;
}

// Through the info panel only when that has to open the page first.
void ChooseRowOfPart(const std::shared_ptr<SkeletalPartHierarchy>& part) {
    const auto* panel = InfoPanelContentController::Instance();
    auto* page = panel ? dynamic_cast<SkeletalPartsController*>(panel->PartsPage()) : nullptr;
    if (page && page->IsShown()) return page->DidSelectRow(part);
    SelectPart(part, false);
}

}  // namespace

void BindEverything() {
    InteractionServices::Current() = {.panelSizes = &SizesOfPanels,
                                      .selectPart = &SelectPart,
                                      .resetAnnotations = &Annotations::ResetForHome,
                                      .annotationsFromBookmark = &Annotations::SetupFromBookmark};
    GlobalState::SetServices({.mainCamera = &MainCamera,
                              .blockInput = &BlockInput,
                              .isInputBlocked = &IsInputBlocked,
                              .isCameraMoving = &CameraController::IsAnythingMoving,
                              .mainCanvas = &CanvasOfLayout,
                              .panelCurve = &PanelCurve});
    StateServices::Current().shownInfoPage = &SingleSelectController::ShownInfoPage;
    BindInteraction();
    BodyModelManager::Services().chooseRowOfPart = &ChooseRowOfPart;
    BodyModelManager::Services().placePin = &PlacePin;
}

}  // namespace atlas
