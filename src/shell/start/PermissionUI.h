// A first scene for phones that may keep the program from its files: opens the content database, asks for the
// permission when that fails, and goes on to the loading scene.
#pragma once

#include "shell/start/StartScreen.h"

namespace atlas {

class PermissionUI : public StartScreen {
public:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(PermissionUI, (StartScreen), (), (), (_initSceneName))

private:
    engine::Routine Begin();

    std::string _initSceneName = "init_scene";
};

}  // namespace atlas
