// The loading scene of phones and tablets: asks for the permission to store files, opens the content database, and
// loads the body behind its picture.
#pragma once

#include "shell/start/LoadingScreen.h"

namespace atlas {

class InitUI : public LoadingScreen {
public:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(InitUI, (LoadingScreen), (), (), (_textContainer))

private:
    engine::Routine Begin();
    static engine::Routine DoAskPermissionAndroid();
    void ShowLoadingImage();

    engine::Ref<engine::Node> _textContainer;
};

}  // namespace atlas
