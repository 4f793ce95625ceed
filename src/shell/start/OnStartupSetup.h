// Starts the model scene: reads the content, parses the body, shows what is shown at first, and remembers the pose that
// Home goes back to. What fails here fails the start. The body's services end with it.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class OnStartupSetup : public engine::Component {
public:
    void SetupStartupScene();

    void OnStart() override;
    void OnDestroyed() override;
    int StartOrder() const override { return -900; }  // after the registry, before everything that asks for the body

    BOOST_DESCRIBE_CLASS(OnStartupSetup, (engine::Component), (), (), ())

private:
    void SetUp();
};

}  // namespace atlas
