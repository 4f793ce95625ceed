// Remembers what "hide others" or "fade others" was done to, so that a second click takes it back.
#pragma once

#include <utility>

#include "state/ModelObjects.h"

namespace atlas {

bool ModelObjectIsHidden(const ModelObject& object);
bool ModelObjectIsFaded(const ModelObject& object);

class OthersToggle {
public:
    // Tells whether an object is still as the command has left it.
    explicit OthersToggle(bool (*isAffected)(const ModelObject&)) : _isAffected(isAffected) {}

    bool IsOn() const { return _isOn; }
    void SwitchOn(ModelObjectList others) {
        _isOn = true;
        _others = std::move(others);
    }
    // Returns what it was done to.
    ModelObjectList SwitchOff() {
        _isOn = false;
        return std::exchange(_others, {});
    }
    // Goes off by itself when none of the objects is affected any more.
    bool IsStillOn();
    void MapModelObjects(const ModelObjectMapping& mapping);

private:
    bool (*_isAffected)(const ModelObject&);
    bool _isOn = false;
    ModelObjectList _others;
};

}  // namespace atlas
