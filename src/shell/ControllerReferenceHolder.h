// The registry of the model scene: knows every panel, hands out the phone's or the tablet's, whichever is in use, and
// initialises them all once, in one order. It is ready before anything else in the scene starts.
//
// A new panel is one line in the table below, and one among the steps of its Initialize.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Camera;
class Canvas;
class CanvasGroup;
}  // namespace engine

namespace atlas {

// The class of each panel with its two fields.
#define PANEL_CONTROLLERS(PANEL)                                                                                       \
    PANEL(ModalDialogPanel, _phoneModalDialogPanel, _tabletModalDialogPanel)                                           \
    PANEL(UICanvas, _phoneUICanvas, _tabletUICanvas)                                                                   \
    PANEL(MenuController, _phoneMenuController, _tabletMenuController)                                                 \
    PANEL(SelectPanelController, _phoneSelectPanel, _tabletSelectPanel)                                                \
    PANEL(ColorizePanelController, _phoneColorizePanelController, _tabletColorizePanelController)                      \
    PANEL(ModelControlButtonsController, _phoneModelControlButtonsController, _tabletModelControlButtonsController)    \
    PANEL(IsolationHeaderPanelController, _phoneIsolationHeaderPanelController, _tabletIsolationHeaderPanelController) \
    PANEL(HideToolsIsolation, _phoneToolsObjectsHide, _tabletToolsObjectsHide)

#define FORWARD(Panel, phone, tablet) class Panel;
PANEL_CONTROLLERS(FORWARD)
#undef FORWARD
class BackendController;
class UIResolutionController;

class ControllerReferenceHolder : public engine::Component {
public:
    // Null, and an error in the log, without one in the scene.
    static ControllerReferenceHolder* Instance();

    void Initialize();

    // `registry->Get<SelectPanelController>()`; null where the layout has none.
    template <class Panel>
    Panel* Get() const;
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

#define PHONE_FIELD(Panel, phone, tablet) , phone
#define TABLET_FIELD(Panel, phone, tablet) , tablet
    BOOST_DESCRIBE_CLASS(ControllerReferenceHolder, (engine::Component),
                         (PrintDebugState, PhoneCanvas, TabletCanvas, MainCamera, BackendController),
                         (_phoneInteractionDisablingPanel PANEL_CONTROLLERS(PHONE_FIELD)),
                         (_tabletInteractionDisablingPanel, _UIResolutionController PANEL_CONTROLLERS(TABLET_FIELD)))
#undef PHONE_FIELD
#undef TABLET_FIELD

protected:
#define FIELD(Panel, phone, tablet) engine::Ref<Panel> phone;
    PANEL_CONTROLLERS(FIELD)
#undef FIELD
    engine::Ref<engine::CanvasGroup> _phoneInteractionDisablingPanel;

private:
#define FIELD(Panel, phone, tablet) engine::Ref<Panel> tablet;
    PANEL_CONTROLLERS(FIELD)
#undef FIELD
    engine::Ref<engine::CanvasGroup> _tabletInteractionDisablingPanel;
    engine::Ref<UIResolutionController> _UIResolutionController;

    bool _initialized = false;
};

#define GETTER(Panel, phone, tablet) \
    template <>                      \
    Panel* ControllerReferenceHolder::Get<Panel>() const;
PANEL_CONTROLLERS(GETTER)
#undef GETTER

// For the `Instance` of a panel; null without a registry.
template <class Panel>
Panel* PanelOfLayout() {
    const ControllerReferenceHolder* registry = ControllerReferenceHolder::Instance();
    return registry ? registry->Get<Panel>() : nullptr;
}

}  // namespace atlas
