// What every panel and tool asks about the run as a whole: phone or tablet, first run or not, whether input is blocked,
// the screen's size, the start pose. One lives in each model scene.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "common/InputBlock.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
class Canvas;
class Curve;
}  // namespace engine

namespace atlas {

class ModelObject;

// The start pose, in world space.
struct SceneSetup {
    engine::Vector3 bodyModelPosition{0};
    engine::Quaternion bodyModelRotation{1, 0, 0, 0};
    engine::Vector3 cameraPosition{0};
    engine::Quaternion cameraRotation{1, 0, 0, 0};
    engine::Vector2 lensShift{0};  // the camera's
};

struct DeltaResolution {
    glm::ivec2 Old{0};
    glm::ivec2 New{0};
};

class GlobalState : public engine::Component {
public:
    static GlobalState* Instance();  // null without a model scene

    // --- the run ---
    static bool IsPhone();
    static void SetIsPhone(bool isPhone);
    static bool IsPhoneUILogic() { return IsPhone(); }
    static bool IsFirstTimeRun();
    static void SetIsFirstTimeRun(bool isFirst);
    static bool IsFirstTimeVersionRun();
    static void SetIsFirstTimeVersionRun(bool isFirst);
    static constexpr int AppVersion = 1;  // of new bookmarks
    static constexpr bool SHOW_DEBUG_CALCULATIONS = false;

    // What the shell provides: the registry of panels holds the camera and the panel that blocks input.
    struct Services {
        std::function<engine::Camera*()> mainCamera;
        std::function<void(bool)> blockInput;
        std::function<bool()> isInputBlocked;
        std::function<bool()> isCameraMoving;
        std::function<engine::Canvas*()> mainCanvas;
        std::function<const engine::Curve*()> panelCurve;                               // eases every panel in and out
        std::function<std::optional<bool>(const std::string& id)> isStructureSelected;  // none: there is no such one
    };
    static void SetServices(Services services);
    static Services& GetServices();
    static engine::Camera* MainCamera();
    static engine::Vector3 GetMainCameraPosition();

    // --- input ---
    // InputBlock calls these two; everybody else holds an InputBlock.
    void DisableAllInteraction(std::string_view callerName);
    void EnableInteraction(std::string_view callerName, std::string_view comment);
    int InteractionBlockCount() const { return _enableInteractionBlock; }
    static bool IsInteractionEnabled();
    // Whether a pointer may act on the 3D scene now.
    bool CanUseInputInteraction() const;

    bool IsRotationRestricted() const { return _isRotationRestricted; }
    void RestrictRotation(bool restrict);
    engine::Event<bool> OnRotationRestricted;  // or free again
    bool IsOrbitRestricted() const { return _isOrbitRestricted; }
    void RestrictOrbit(bool restrict) { _isOrbitRestricted = restrict; }
    bool AreShostcutsDisabled() const { return _areShortcutsDisabled; }
    void SetAreShostcutsDisabled(bool disabled) { _areShortcutsDisabled = disabled; }
    bool isDraggingPin = false;

    // --- the screen ---
    static engine::Event<const DeltaResolution&>& OnResolutionChange();

    SceneSetup sceneSetup;  // where Home leads

    // In the order of their last selection by tapping; each object once.
    void AddSelectedObjectsToHistory(const std::shared_ptr<ModelObject>& object);
    const std::vector<std::shared_ptr<ModelObject>>& SelectedObjectsHistory() const { return _selectedObjectsHistory; }
    void SetSelectedObjectsHistory(std::vector<std::shared_ptr<ModelObject>> objects) {
        _selectedObjectsHistory = std::move(objects);
    }

    void OnStart() override;
    void OnLateUpdate() override;
    void OnDestroyed() override;

private:
    void RaiseResolutionChange();

    int _enableInteractionBlock = 0;
    bool _isRotationRestricted = false;
    bool _isOrbitRestricted = true;
    bool _areShortcutsDisabled = false;
    glm::ivec2 _screenSize{0};
    std::vector<std::shared_ptr<ModelObject>> _selectedObjectsHistory;
};

}  // namespace atlas
