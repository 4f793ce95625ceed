// The commands of phones: undo, history, multiple selection and Home. It stands at the foot, and lifts the strip and
// the actions of a selection: undo makes these come and go, and its button stays under the finger. While it is open, a
// tap on empty space closes it and deselects nothing.
#pragma once

#include "interaction/touch/TapGuard.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class UIState;

class PhoneMoreMenuPanel : public PanelController {
public:
    void Initialize();

    BOOST_DESCRIBE_CLASS(PhoneMoreMenuPanel, (PanelController), (), (),
                         (undoButton, homeButton, historyButton, multipleButton, closeButton, zonesAbove))

private:
    void Follow(const UIState& state);
    void LiftZones();

    engine::Ref<engine::Button> undoButton;
    engine::Ref<engine::Button> homeButton;
    engine::Ref<engine::Button> historyButton;
    engine::Ref<engine::Button> multipleButton;
    engine::Ref<engine::Button> closeButton;
    std::vector<engine::Ref<engine::Node>> zonesAbove;
    TapGuard _taps;
};

}  // namespace atlas
