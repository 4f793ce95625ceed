// Disables Undo and Redo while there is no step to take.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace atlas {

class UndoRedoButtons : public engine::Component {
public:
    // A step announces its actions before the place in the history has moved, so this looks for itself.
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(UndoRedoButtons, (engine::Component), (), (), (_undo, _redo))

private:
    engine::Ref<engine::Button> _undo;
    engine::Ref<engine::Button> _redo;
};

}  // namespace atlas
