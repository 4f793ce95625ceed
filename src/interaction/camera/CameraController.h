// Runs the moves of the camera and the body, and keeps how long and in which rhythm they go. As long as one runs, the
// user cannot turn the body. One stands in the model scene, and moves the sheet along, too.
#pragma once

#include <functional>
#include <vector>

#include "body/looks/Flickering.h"
#include "engine/render/Light.h"
#include "interaction/camera/Transition.h"

namespace atlas {

class CameraController : public engine::Component {
public:
    using Callback = std::function<void()>;

    static CameraController* Instance();  // null, and an error in the log, without one in the scene
    // Also without one in the scene.
    static bool IsAnythingMoving();
    // Of the moves under way, also without a controller.
    static std::vector<Transition::Goal> Goals();

    bool IsMoving() const { return !_currentlyRunning.empty(); }
    // All at once. Refused while anything moves; nobody is called back then.
    void RunTransitionsAsync(const std::vector<TransitionPtr>& transitions, const Callback& onFinish = nullptr);
    void TransformObjects(const TransitionPtr& transition);
    // Shows or hides structures, also without a controller in the scene.
    static void ChangeDisplay(const TransitionPtr& transition);
    // Moves stay where they are; structures are shown and hidden as they were to be.
    void StopAllTransitions();
    // Whatever moves arrives at once. Also without a controller in the scene.
    static void FinishMoves();
    // For the end of a move: lets go of the resources that nobody holds, once the picture is at rest.
    static engine::Routine UnloadResources();
    // Returns how long it takes, also when it was refused.
    float CameraFocusOn(engine::Vector3 targetPosition);

    static float GetSelectionAnimationDuration(engine::Vector3 from, engine::Vector3 to);
    static float GetIsolationAnimationDuration(engine::Vector3 from, engine::Vector3 to);
    float DistanceForObjectZoomingPercent() const;
    float DistanceOffsetForLandmarksZooming() const;

    engine::Ref<engine::Light> Backglight;
    engine::Curve selectionAnimationCurve = engine::Curve::EaseInOut(0, 0, 1, 1);
    engine::Curve isolateAnimationCurve = engine::Curve::EaseInOut(0, 0, 1, 1);
    float selectionTransitionDuration = 1;  // seconds for 100 units to a selected structure, with the usual lens
    float isolateTransitionDuration = 0.5f;
    engine::Curve uiAnimationShowHideCurve = engine::Curve::EaseInOut(0, 0, 1, 1);  // of panels
    FlickerTiming Flickering;  // of selected and coloured structures

    void OnCreated() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(CameraController, (engine::Component),
                         (Backglight, selectionAnimationCurve, isolateAnimationCurve, selectionTransitionDuration,
                          isolateTransitionDuration, uiAnimationShowHideCurve, Flickering),
                         (),
                         (_phoneDistanceForObjectZoomingPercent, _tabletDistanceForObjectZoomingPercent,
                          _phoneDistanceOffsetLandmarksZooming, _tabletDistanceOffsetLandmarksZooming))

private:
    engine::Routine Run(TransitionPtr transition, Callback onFinish);
    void FollowQuality();

    std::vector<TransitionPtr> _currentlyRunning;
    float _phoneDistanceForObjectZoomingPercent = 5;
    float _tabletDistanceForObjectZoomingPercent = 10;
    float _phoneDistanceOffsetLandmarksZooming = 4;
    float _tabletDistanceOffsetLandmarksZooming = 4;
};

}  // namespace atlas
