// For scenes that need the permission to store files: their canvas is shown once it is granted.
#pragma once

#include "shell/start/StartScreen.h"

namespace atlas {

class AndroidPermission : public StartScreen {
public:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(AndroidPermission, (StartScreen), (), (), (_canvas))

private:
    engine::Routine Begin();

    engine::Ref<engine::Node> _canvas;
};

}  // namespace atlas
