// Starts the model scene: reads the content, parses the body, shows what is shown at first, and remembers the pose that
// Home goes back to. What fails here fails the start. The body's services end with it.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class BodyModel;
class HierarchyWrapper;

class OnStartupSetup : public engine::Component {
public:
    void SetupStartupScene();
    // Whether one of the body's structures has a row. Without any, nothing could be done with it.
    static bool HasKnownStructure(const BodyModel& body, const HierarchyWrapper& hierarchies);

    void OnStart() override;
    void OnDestroyed() override;
    int StartOrder() const override { return -900; }  // after the registry, before everything that asks for the body

    BOOST_DESCRIBE_CLASS(OnStartupSetup, (engine::Component), (), (), (_phoneCameraShift, _uprightCameraShift))

private:
    void SetUp();
    void MoveHome();

    // The scene's camera stands where the panels of a wide screen leave the whole body free, with the usual lens. The
    // others need more room.
    engine::Vector3 _phoneCameraShift{0};
    engine::Vector3 _uprightCameraShift{0};
    engine::Vector3 _shift{0};  // the one that home has
};

}  // namespace atlas
