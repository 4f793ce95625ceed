// The commands of tablets and computers: search, multiple selection, history, undo and Home.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class UIState;

class SelectionMenuController : public PanelController {
public:
    void Initialize();
    void Render(const UIState& state);

    void OnStart() override;

    BOOST_DESCRIBE_CLASS(SelectionMenuController, (PanelController), (), (),
                         (MultipleButton, UndoButton, HomeButton, HistoryButton, SearchButton))

private:
    engine::Ref<engine::Button> MultipleButton;
    engine::Ref<engine::Button> UndoButton;
    engine::Ref<engine::Button> HomeButton;
    engine::Ref<engine::Button> HistoryButton;
    engine::Ref<engine::Button> SearchButton;
};

}  // namespace atlas
