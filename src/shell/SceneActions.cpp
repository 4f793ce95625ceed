// What GlobalState does to the scene as a whole.
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/HighlightRenderer.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"
#include "interaction/selection/BodySceneActionController.h"
#include "shell/SceneKeepers.h"

namespace atlas {

// Moves still running are finished first, or they would carry the camera off again. Only positions
// are restored; the camera keeps its rotation, unlike in ResetAllEnvironment.
void GlobalState::MoveCameraAndBodyModelToDefaultPosition() {
    CameraController::FinishMoves();
    if (engine::Camera* camera = MainCamera()) camera->GetNode()->SetPosition(sceneSetup.cameraPosition);
    if (engine::Node* body = BodyModelManager::Instance().BodyModelNode())
        body->SetPosition(sceneSetup.bodyModelPosition);
}

void GlobalState::ResetAllEnvironment() {
    SendAnalyticsEvent("Home Button Clicked");
    CameraController::FinishMoves();  // or they would lead away again
    RegionObjectDataManager::Instance().ClearLockedRegions();
    Tracking::Instance().Send(&ITrackingService::DoReset);
    // Calls the reset of pins, labels and pictures in this order; a keeper that has set none is
    // skipped.
    SceneKeepers::Instance().Call(&SceneKeeper::reset);
    HighlightRenderer::Instance().Clear();
    if (engine::Camera* camera = MainCamera()) {
        camera->GetNode()->SetPosition(sceneSetup.cameraPosition);
        camera->GetNode()->SetRotation(sceneSetup.cameraRotation);
    }
    // The body has its own way back, from the same sceneSetup that gave the camera its position
    // and rotation.
    BodyModelManager::Instance().Reset(sceneSetup);
}

// The history is kept by BodySceneActionController. The event is sent before it is asked, so it
// counts clicks, not steps undone.
void GlobalState::DoUndo() {
    SendAnalyticsEvent("Undo Clicked");
    BodySceneActionController::Instance().DoUndo();
}

void GlobalState::DoRedo() {
    SendAnalyticsEvent("Redo Button Clicked");
    BodySceneActionController::Instance().DoRedo();
}

// Sex, regions and style are set up before the body model, and the keepers come last, so pins,
// labels and pictures meet a body already set up from the same bookmark.
void GlobalState::LoadFromBookmark(const Bookmark& bookmark) {
    CameraController::FinishMoves();
    SexObjectDataManager::Instance().SetupFromBookmark(bookmark);
    RegionObjectDataManager::Instance().SetupFromBookmark(&bookmark);
    EnvironmentStyleManager::SetupFromBookmark(bookmark);
    BodyModelManager::Instance().SetupFromBookmark(bookmark);
    SceneKeepers::Instance().Call(&SceneKeeper::setupFromBookmark, bookmark);
}

}  // namespace atlas
