/*
 * Answers a request for the camera with yes, directly in the call, and keeps one bridge object
 * that an answer from the system can be handed to.
 */
#include "shell/system/PermissionsIOS.h"

#include "common/CodeUtils.h"
#include "engine/base/Single.h"

namespace atlas {

REGISTER_CLASS(PermissionsIOS);

namespace {
struct Held {
    engine::Ref<PermissionsIOS> bridge;
};
}  // namespace

PermissionsIOS& PermissionsIOS::Instance() {
    engine::Ref<PermissionsIOS>& bridge = engine::Single<Held>::Instance().bridge;
    // Made at the first call and kept across scene loads, so that later calls find the same one.
    if (!bridge) {
        bridge = engine::Node::Create("PermissionsIOS")->Add<PermissionsIOS>();
        CodeUtils::KeepAcrossSceneLoads(bridge->GetNode());
    }
    return *bridge;
}

void PermissionsIOS::VerifyCameraPermission(const std::function<void(bool granted)>& callback) {
    if (callback) callback(true);
}

void PermissionsIOS::ShowAlertForPermissions(std::string_view, std::string_view, std::string_view, std::string_view) {}

void PermissionsIOS::OnVerifyCameraFinished(std::string_view result) {
    _verifyCameraRunning = false;
    // Emptied before it is raised: a handler that asks again while it runs then waits for the next
    // answer and isn't wiped out with this one.
    engine::Event<bool> callback = std::exchange(_cameraCallback, {});
    callback.Raise(result == "true");
}

}  // namespace atlas
