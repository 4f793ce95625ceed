#include "interaction/SceneCommands.h"

#include <ranges>

#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/HighlightRenderer.h"
#include "body/model/BodyModelManager.h"
#include "body/model/OneSkin.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "common/saved/Bookmark.h"
#include "engine/render/Camera.h"
#include "interaction/InteractionServices.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/OtherLens.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/camera/Sheet.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"

namespace atlas::SceneCommands {

namespace {

void ShowOnCard(BodySystemsType system) {
    UIStateManager& states = UIStateManager::Instance();
    const BodySystemPanelState panel = states.CurrentState().GetBodySystemPanelState();
    states.ChangeBodySystemPanelState(panel.ChangeCurrentBodySystem(system));
}

// The card of the layers speaks of the system that is left to see.
void TurnCardToFirstSystem() { ShowOnCard(BodyModelManager::Instance().GetBodyModel().FirstSystem()); }

bool IsRegionMode() { return SystemOfCard() == BodySystemsType::Regions; }

// Or they would lead away again from the scene that comes.
void ForgetMoves() {
    CameraController::FinishMoves();
    Excursion::ForgetAll();
    Sheet::Clear();
}

engine::Vector2 LensShiftOf(const Bookmark& bookmark) {
    constexpr float Most = 2;  // beyond, nothing of the body would be seen
    const engine::Vector2 shift =
        bookmark.arrangement ? bookmark.arrangement->lensShift.GetVector2() : engine::Vector2(0);
    return glm::length(shift) < Most ? shift : engine::Vector2(0);  // also when it is no number
}

bool HasSystem(BodySystemsType system) {
    return BodyModelManager::Instance().GetBodyModel().FindBodySystem(system) != nullptr;
}

}  // namespace

// A page that opens alone has put the card away, which comes back as it was.
BodySystemsType SystemOfCard() {
    for (const UIState& state : UIStateManager::Instance().States() | std::views::reverse)
        if (const auto system = state.GetBodySystemPanelState().CurrentBodySystemsType;
            system != BodySystemsType::Unknown)
            return system;
    return BodySystemsType::Unknown;
}

void TurnCardTo(BodySystemsType system) {
    if (system != BodySystemsType::Regions && HasSystem(system)) ShowOnCard(system);
}

void BeginAnew() {
    BodyModelManager& body = BodyModelManager::Instance();
    const BodySystemsType first = body.GetBodyModel().FirstSystem();
    if (first == BodySystemsType::Skeletal) return;  // which is shown from the start
    TurnCardToFirstSystem();
    body.SetBodySystemsVisibilityState(BodySystemVisibilityState::GetDefault(first), {.instantChange = true});
}

void MoveCameraAndBodyModelToDefaultPosition() {
    const SceneSetup& sceneSetup = GlobalState::Instance()->sceneSetup;
    CameraController::FinishMoves();
    if (engine::Camera* camera = GlobalState::MainCamera()) {
        camera->GetNode()->SetPosition(sceneSetup.cameraPosition);
        Sheet::SetLensShift(sceneSetup.lensShift);
    }
    if (engine::Node* body = BodyModelManager::Instance().BodyModelNode())
        body->SetPosition(sceneSetup.bodyModelPosition);
}

void ResetAllEnvironment() {
    const SceneSetup& sceneSetup = GlobalState::Instance()->sceneSetup;
    SendAnalyticsEvent("Home Button Clicked");
    GlobalState::Instance()->RestrictRotation(false);  // whoever comes next would think that the body is stuck
    ForgetMoves();
    RegionObjectDataManager::Instance().ClearLockedRegions();
    Tracking::Instance().Send(&ITrackingService::DoReset);
    if (const auto& reset = InteractionServices::Current().resetAnnotations) reset();
    HighlightRenderer::Instance().Clear();
    if (engine::Camera* camera = GlobalState::MainCamera()) {
        camera->GetNode()->SetPosition(sceneSetup.cameraPosition);
        camera->GetNode()->SetRotation(sceneSetup.cameraRotation);
        Sheet::SetLensShift(sceneSetup.lensShift);
    }
    if (!IsRegionMode()) TurnCardToFirstSystem();  // the regions are a mode, and outlive Home
    BodyModelManager::Instance().Reset(sceneSetup);
    BodySceneActionController::Instance().ForgetHistory();  // its steps belong to the scene that was given up
}

void DoUndo() {
    SendAnalyticsEvent("Undo Clicked");
    BodySceneActionController::Instance().DoUndo();
}

void DoRedo() {
    SendAnalyticsEvent("Redo Button Clicked");
    BodySceneActionController::Instance().DoRedo();
}

void ChangeSex(Sex sex) {
    SexObjectDataManager::Instance().ChangeCurrentSex(sex);
    ModelObjectList gone = BodyModelManager::Instance().SelectedObjects();
    std::erase_if(gone, std::mem_fn(&ModelObject::IsVisibleInSex));
    if (!gone.empty()) BodyModelManager::Instance().GetSelector()->DoDeselect(gone);
}

// Undo would show what the bookmark hides, and the patches of the regions would cover it.
void LoadFromBookmark(const Bookmark& stored) {
    Bookmark bookmark = stored;
    OneSkin::TakeOver(bookmark, BodyModelManager::Instance().GetBodyModel());
    ForgetMoves();
    if (IsRegionMode() || !HasSystem(SystemOfCard())) TurnCardToFirstSystem();
    SexObjectDataManager::Instance().SetupFromBookmark(bookmark);
    RegionObjectDataManager::Instance().SetupFromBookmark(&bookmark);
    EnvironmentStyleManager::SetupFromBookmark(bookmark);
    BodyModelManager::Instance().SetupFromBookmark(bookmark);
    Sheet::SetLensShift(LensShiftOf(bookmark));
    OtherLens::TakeOver(bookmark);
    // Nothing is selected any more, and the empty list would lie before it.
    UIStateManager& states = UIStateManager::Instance();
    if (states.CurrentState().IsMultiSelectPanelOpened()) states.ChangeMultiSelectionPanelState(false);
    if (const auto& setup = InteractionServices::Current().annotationsFromBookmark) setup(bookmark);
    BodySceneActionController::Instance().ForgetHistory();
}

}  // namespace atlas::SceneCommands
