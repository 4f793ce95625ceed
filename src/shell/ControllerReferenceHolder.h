// The registry of the model scene: knows the two layouts, and initialises the panels of the one in use once, in one
// order. It is ready before anything else in the scene starts. Panels find each other by `PanelOfLayout`.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Camera;
class Canvas;
class CanvasGroup;
}  // namespace engine

namespace atlas {

class BackendController;
class UIResolutionController;

class ControllerReferenceHolder : public engine::Component {
public:
    // Null, and an error in the log, without one in the scene.
    static ControllerReferenceHolder* Instance();

    void Initialize();

    engine::Canvas* GetMainCanvas() const;
    engine::CanvasGroup* GetInteractionDisablingPanel() const;

    bool PrintDebugState = false;  // writes the state of the interface into the log, once
    engine::Ref<engine::Canvas> PhoneCanvas;
    engine::Ref<engine::Canvas> TabletCanvas;
    engine::Ref<engine::Camera> MainCamera;
    engine::Ref<atlas::BackendController> BackendController;

    void OnStart() override;
    void OnUpdate() override;
    void OnDestroyed() override;
    int StartOrder() const override { return -1000; }

    BOOST_DESCRIBE_CLASS(ControllerReferenceHolder, (engine::Component),
                         (PrintDebugState, PhoneCanvas, TabletCanvas, MainCamera, BackendController), (),
                         (_phoneInteractionDisablingPanel, _tabletInteractionDisablingPanel, _UIResolutionController))

private:
    engine::Ref<engine::CanvasGroup> _phoneInteractionDisablingPanel;
    engine::Ref<engine::CanvasGroup> _tabletInteractionDisablingPanel;
    engine::Ref<UIResolutionController> _UIResolutionController;

    bool _initialized = false;
};

}  // namespace atlas
