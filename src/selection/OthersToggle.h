// "Hide others" and "fade others" have a second press, which takes back what the first one did. The structures
// themselves keep that they are hidden or faded as others, so undo, Home, ePosters and a restart take it along.
#pragma once

#include "interaction/selection/SomavistaAction.h"

namespace atlas {

class OthersToggle {
public:
    explicit OthersToggle(SelectionType type) : _type(type) {}  // what the first press makes of them

    bool IsOn() const;
    void TakeBack() const;

private:
    ModelObjectList Affected() const;
    ModelObjectList AllOthersIfAffected() const;

    SelectionType _type;
    mutable std::uint64_t _version = 0;  // of the display, when it was last looked over
    mutable bool _hasAffected = false;
};

}  // namespace atlas
