// The permission to use the camera, where the system's own side of the program asks for it and answers later. On the
// systems that this one runs on it is there without a question.
#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/Component.h"

namespace atlas {

class PermissionsIOS : public engine::Component {
public:
    static PermissionsIOS& Instance();

    void VerifyCameraPermission(const std::function<void(bool granted)>& callback);
    void ShowAlertForPermissions(std::string_view alertTitle, std::string_view alertMessage,
                                 std::string_view defaultBtnTitle, std::string_view cancelBtnTitle);
    // The system's answer: "true" or anything else.
    void OnVerifyCameraFinished(std::string_view result);

    BOOST_DESCRIBE_CLASS(PermissionsIOS, (engine::Component), (), (), (_cameraCallback, _verifyCameraRunning))

private:
    engine::Event<bool> _cameraCallback;  // hears one answer
    bool _verifyCameraRunning = false;
};

}  // namespace atlas
