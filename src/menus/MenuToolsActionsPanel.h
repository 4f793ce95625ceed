// The column beside the tools of tablets. Its first buttons are those of ToolActions; its own switch the names at the
// pointer and the help lines.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class IconView;
}  // namespace engine

namespace atlas {

class MenuToolsActionsPanel : public PanelController {
public:
    void Setup();
    void Show() { ShowPanel(); }
    void Close() { ClosePanel(); }

    BOOST_DESCRIBE_CLASS(MenuToolsActionsPanel, (PanelController), (), (), (_hoverButton, _hoverIcon, _helpLinesButton))

private:
    void FollowHoverMode();
    void StepHoverMode();
    void ToggleHelpLines();

    engine::Ref<engine::Button> _hoverButton;
    engine::Ref<engine::IconView> _hoverIcon;
    engine::Ref<engine::Button> _helpLinesButton;
};

}  // namespace atlas
