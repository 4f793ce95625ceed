// Takes the place of the menu bar: the tools that annotate the scene.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class MenuToolsActionsPanel;

class MenuSubToolsPanel : public PanelController {
public:
    static MenuSubToolsPanel* Instance();  // null on phones

    void Setup(Callback onExitClicked);
    // Together with the actions beside it.
    bool ShowPanel();
    bool ClosePanel();

    void OnLabelsClicked();
    void OnPaint2dClicked();
    void OnPaint3dClicked();
    void OnPinsClicked();
    void OnImageClicked();
    void OnShareClicked();

    BOOST_DESCRIBE_CLASS(MenuSubToolsPanel, (PanelController),
                         (OnLabelsClicked, OnPaint2dClicked, OnPaint3dClicked, OnPinsClicked, OnImageClicked,
                          OnShareClicked),
                         (),
                         (ExitButton, LabelsButton, PaintButton, Paint3dButton, PinButton, ImageButton, ShareButton,
                          _menuToolsActionsPanel))

private:
    void ShowBriefText();

    engine::Ref<engine::Button> ExitButton;
    engine::Ref<engine::Button> LabelsButton;
    engine::Ref<engine::Button> PaintButton;
    engine::Ref<engine::Button> Paint3dButton;  // in the header of an isolation
    engine::Ref<engine::Button> PinButton;
    engine::Ref<engine::Button> ImageButton;
    engine::Ref<engine::Button> ShareButton;
    engine::Ref<MenuToolsActionsPanel> _menuToolsActionsPanel;
};

}  // namespace atlas
