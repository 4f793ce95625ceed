// The three tools of the multiple selection, on both layouts: a frame that selects, one that deselects, and all that is
// coloured.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace atlas {

enum class MultipleSelectToolState { Default, RectSelection, RectDeselection };

class MultipleSelectTools : public engine::Component {
public:
    void Initialize();

    MultipleSelectToolState State() const { return _state; }
    // Arms the frame for its two states. Default only takes the marks off the buttons: an armed frame stays so.
    void SetState(MultipleSelectToolState state);
    void RenderButtons(MultipleSelectToolState state) const;  // marks the button of that state
    void PutAway();                                           // the frame, too
    void SelectAllColored();

    BOOST_DESCRIBE_CLASS(MultipleSelectTools, (engine::Component), (), (),
                         (RectangleSelectionButton, RectangleDeselectionButton, SelectAllColoredButton))

private:
    void Arm(bool isSelecting);

    engine::Ref<engine::Button> RectangleSelectionButton;
    engine::Ref<engine::Button> RectangleDeselectionButton;
    engine::Ref<engine::Button> SelectAllColoredButton;
    MultipleSelectToolState _state = MultipleSelectToolState::Default;
    unsigned _armings = 0;
};

}  // namespace atlas
