// What the menus of both layouts do to everything that the tools have placed: hide it, show it, delete it, and say by a
// badge that there is something.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace atlas {

class ToolActions : public engine::Component {
public:
    static ToolActions* Instance();  // the phone's or the tablet's

    void Setup();
    // For whoever empties the stores of labels and pictures wholesale, which they do not announce.
    void UpdateToolsNotification();

    BOOST_DESCRIBE_CLASS(ToolActions, (engine::Component), (), (),
                         (_showAllToolsButton, _hideAllToolsButton, _deleteAllToolsButton, _toolsNotification,
                          _deleteAllMessage))

private:
    void SetHidden(bool areHidden);
    void RenderSwitch(bool areHidden);
    void AskToDeleteAll();
    void DeleteAll();

    engine::Ref<engine::Button> _showAllToolsButton;
    engine::Ref<engine::Button> _hideAllToolsButton;
    engine::Ref<engine::Button> _deleteAllToolsButton;
    engine::Ref<engine::Node> _toolsNotification;
    std::string _deleteAllMessage = "Menu_Tools_Delete_Message";
};

}  // namespace atlas
