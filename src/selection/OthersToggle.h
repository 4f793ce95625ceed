// "Hide others" and "fade others" have a second press, which takes back what the first one did. What that was stands in
// the history, so undo and redo take it along. Where nothing is known of it, as after a restart, it is on while all
// others are so.
#pragma once

#include "interaction/selection/SomavistaAction.h"

namespace atlas {

class OthersToggle {
public:
    OthersToggle(SceneAction action, bool (*isAffected)(SelectionType)) : _action(action), _isAffected(isAffected) {}

    bool IsOn() const { return !Affected(1).empty(); }
    void TakeBack() const;

private:
    // How each was before.
    PreviousDisplay::Types Affected(std::size_t atMost) const;

    SceneAction _action;
    bool (*_isAffected)(SelectionType);
};

}  // namespace atlas
