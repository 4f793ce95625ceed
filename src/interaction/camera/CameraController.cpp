/*
 * Runs transitions as routines, one for each, and lists them in _currentlyRunning as long as they
 * go. That list is the shared state: it decides whether something moves, whether new moves are
 * refused, and whether a routine may go on. Run takes a transition through its time and calls back
 * at the end. StopAllTransitions and FinishMoves take transitions off the list before they call
 * back in place of Run. The rest follows the camera from frame to frame and works out how long
 * moves take.
 */
#include "interaction/camera/CameraController.h"

#include "body/looks/QualityManager.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/io/Resources.h"
#include "engine/render/AmbientOcclusion.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "interaction/camera/OutsideBody.h"
#include "interaction/camera/Sheet.h"

namespace atlas {

using engine::Vector3;

REGISTER_CLASS(CameraController);

namespace {

constexpr float ShortestSelectionMove = 0.5f;  // seconds

struct Found {
    engine::Ref<CameraController> controller;
};

CameraController* Find() {
    engine::Ref<CameraController>& controller = engine::Single<Found>::Instance().controller;
    // Searches the scene again at each call as long as none is found, so a controller that comes
    // later is found, too.
    if (!controller) controller = engine::FindFirst<CameraController>();
    return controller;
}

void Call(const std::function<void()>& callback) {
    if (callback) callback();
}

}  // namespace

CameraController* CameraController::Instance() {
    CameraController* controller = Find();
    if (!controller) engine::LogError("There needs to be one active CameraController in the scene.");
    return controller;
}

bool CameraController::IsAnythingMoving() {
    const CameraController* controller = Find();
    return controller && controller->IsMoving();
}

std::vector<Transition::Goal> CameraController::Goals() {
    std::vector<Transition::Goal> goals;
    if (const CameraController* controller = Find())
        for (const TransitionPtr& transition : controller->_currentlyRunning) goals.push_back(transition->Arrival);
    return goals;
}

void CameraController::OnCreated() { FlickerTiming::Current() = Flickering; }

void CameraController::OnStart() {
    QualityManager::OnQualityChanged().Add(this, &CameraController::FollowQuality);
    FollowQuality();
}

// What hands may bring before the camera is whole from near and from far, also when a body is larger than that of a
// man.
void CameraController::OnUpdate() {
    constexpr float Nearest = 0.45f;
    // These two come before the return below, and so run also without a camera or a body.
    Sheet::Step();
    OutsideBody::Watch();
    engine::Camera* camera = GlobalState::MainCamera();
    if (!camera || !BodyModelManager::InstanceExists()) return;
    camera->SetNear(Nearest * camera->FocalLength());
    const engine::Bounds body = BodyModelManager::Instance().GetBodyModel().GetBounds();
    // The far side of the body at its worst: the way to its middle and half its diagonal beyond.
    const float farthest = glm::distance(camera->GetNode()->Position(), body.center) + glm::length(body.extents);
    // Twice as far as needed, so that a camera that moves away doesn't need this at every frame.
    // With 400 needed and 350 set, it becomes 800; it isn't lowered again here.
    if (farthest > camera->Far()) camera->SetFar(2 * farthest);
}

void CameraController::FollowQuality() {
    const engine::Camera* camera = GlobalState::MainCamera();
    if (auto* occlusion = camera ? camera->Get<engine::AmbientOcclusion>() : nullptr)
        occlusion->SetEnabled(QualityManager::GetSSAO());
}

// The routines end with the node's activity: nothing may count as moving after that.
void CameraController::OnDisabled() { StopAllTransitions(); }

engine::Routine CameraController::Run(TransitionPtr transition, Callback onFinish) {
    // However the routine ends, the transition no longer counts as running.
    struct Entry {
        std::vector<TransitionPtr>& running;
        TransitionPtr transition;
        ~Entry() { std::erase(running, transition); }
    };
    {
        const Entry entry{_currentlyRunning, transition};
        _currentlyRunning.push_back(transition);
        if (transition->Time == 0) {
            transition->RoutineTransition(0);
        } else {
            float t = 0;
            do {
                // The last step may go past 1: with a Time of 0.5 and frames of 0.2 seconds, t is
                // 0.4, 0.8 and 1.2. RoutineTransition has to cope with that.
                t += engine::Clock::FrameTime() / transition->Time;
                transition->RoutineTransition(t);
                co_await engine::NextFrame();
                // FinishMoves may have taken it off the list during the wait. It has called back
                // already, so neither the callbacks below nor onFinish are called from here.
                if (std::find(_currentlyRunning.begin(), _currentlyRunning.end(), transition) ==
                    _currentlyRunning.end())
                    co_return;  // it was brought to its end
            } while (t < 1);
        }
        // The transition is still on the list here, so RunTransitionsAsync refuses whatever these
        // two callbacks ask of it. What is to follow a move belongs in onFinish.
        Call(transition->OnTransitionFinished);
        Call(transition->OnTransitionFinalized);
    }
    // The entry is gone by now, since its block has ended. Of several moves that run together,
    // those that end while others are still listed stay silent.
    if (_currentlyRunning.empty()) Call(onFinish);
}

void CameraController::RunTransitionsAsync(const std::vector<TransitionPtr>& transitions, const Callback& onFinish) {
    if (IsMoving()) {
        engine::LogInfo("Trying to move a camera while it is already being moved - NOT EXECUTING");
        return;
    }
    // IsMoving is asked once, before the loop: the first transition to start would otherwise shut
    // out the others of the same call.
    for (const TransitionPtr& transition : transitions) StartRoutine(Run(transition, onFinish));
}

void CameraController::TransformObjects(const TransitionPtr& transition) {
    if (!transition->ignoreBodyMovementBlocking && IsMoving()) {
        engine::LogInfo("Trying to run transitions when other are still in progress.");
        return;
    }
    if (!transition->RoutineTransition) {
        engine::LogError("trying to transform objects: null transitions are set");
        return;
    }
    StartRoutine(Run(transition, nullptr));
}

void CameraController::ChangeDisplay(const TransitionPtr& transition) {
    if (CameraController* controller = Find(); controller && controller->IsActiveAndEnabled())
        return controller->TransformObjects(transition);
    // Nothing runs without an active controller, but whoever waits for the change still gets its
    // final call. RoutineTransition and OnTransitionFinished are left out.
    Call(transition->OnTransitionFinalized);
}

void CameraController::StopAllTransitions() {
    if (!IsMoving()) return;
    // The list is emptied first, so that nothing counts as moving when the callbacks come, and
    // they may start new moves. The copy keeps the transitions alive until then.
    const std::vector<TransitionPtr> stopped = std::exchange(_currentlyRunning, {});
    StopAllRoutines();
    // OnTransitionFinished is left out, as the moves did not arrive.
    for (const TransitionPtr& transition : stopped) Call(transition->OnTransitionFinalized);
}

void CameraController::FinishMoves() {
    CameraController* controller = Find();
    if (!controller) return;
    std::vector<TransitionPtr>& running = controller->_currentlyRunning;
    // Changes of the display take no time: one that is here is calling back just now.
    const auto firstMove = std::stable_partition(running.begin(), running.end(),
                                                 [](const TransitionPtr& transition) { return transition->Time == 0; });
    const std::vector<TransitionPtr> moves(firstMove, running.end());
    // Off the list before the first callback: Run then sees that its move is over, and a callback
    // that changes the list doesn't disturb the loop, which goes over a copy.
    running.erase(firstMove, running.end());
    for (const TransitionPtr& move : moves) {
        move->RoutineTransition(1);
        Call(move->OnTransitionFinished);
        Call(move->OnTransitionFinalized);
    }
}

engine::Routine CameraController::UnloadResources() {
    co_await engine::Seconds(0.25f);
    engine::Resources::ReleaseUnused();
}

float CameraController::CameraFocusOn(Vector3 targetPosition) {
    engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return 0;
    engine::Node* node = camera->GetNode();
    const float duration = GetSelectionAnimationDuration(node->Position(), targetPosition);
    RunTransitionsAsync({Transition::MoveToPosition(node, targetPosition, duration, selectionAnimationCurve)});
    return duration;
}

float CameraController::GetSelectionAnimationDuration(Vector3 from, Vector3 to) {
    const CameraController* controller = Instance();
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!controller || !camera) return ShortestSelectionMove;
    // A lens twice as long halves the time for the same way. With a selectionTransitionDuration of
    // 1, 300 units take 3 seconds at a focal length of 1 and 1.5 at 2; 20 units would take 0.2 and
    // are raised to 0.5.
    const float way = glm::distance(from, to) / camera->FocalLength();
    return std::max(way * controller->selectionTransitionDuration / 100, ShortestSelectionMove);
}

float CameraController::GetIsolationAnimationDuration(Vector3 from, Vector3 to) {
    const CameraController* controller = Instance();
    // Without regard to the lens and without a shortest time: 100 units take half a second by
    // default, and no way at all takes 0.
    return controller ? glm::distance(from, to) * controller->isolateTransitionDuration / 100 : 0;
}

float CameraController::DistanceForObjectZoomingPercent() const {
    return GlobalState::IsPhone() ? _phoneDistanceForObjectZoomingPercent : _tabletDistanceForObjectZoomingPercent;
}

float CameraController::DistanceOffsetForLandmarksZooming() const {
    return GlobalState::IsPhone() ? _phoneDistanceOffsetLandmarksZooming : _tabletDistanceOffsetLandmarksZooming;
}

}  // namespace atlas
