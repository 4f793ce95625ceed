// A move of the body and the camera that somebody asks for. It replaces the moves under way: it is planned from where
// those lead to, and begins from where everything is now. What it leaves alone still arrives.
//
//     Flight flight;
//     flight.TurnBody(rotation, pivot);
//     flight.MoveCamera({place, lensShift});
//     flight.Begin(0.5f, curve);
#pragma once

#include "interaction/camera/ScenePose.h"

namespace engine {
class Curve;
}

namespace atlas {

struct CameraGoal {
    engine::Vector3 place;
    engine::Vector2 lensShift;
};

class Flight {
public:
    Flight();  // until it begins, everything stands where the moves under way lead to
    Flight(const Flight&) = delete;
    Flight& operator=(const Flight&) = delete;

    void TurnBody(engine::Quaternion rotation, engine::Vector3 pivot);
    void MoveCamera(CameraGoal goal) { _camera = goal; }
    engine::Vector3 Start() const { return _start.cameraPosition; }
    void Begin(float seconds, const engine::Curve& curve);

private:
    struct Turn {
        engine::Quaternion rotation;
        engine::Vector3 pivot;
    };
    SceneSetup _start = PresentPose();
    SceneSetup _goal;  // of the moves that were under way
    std::optional<Turn> _turn;
    std::optional<CameraGoal> _camera;
};

}  // namespace atlas
