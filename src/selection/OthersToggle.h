// Remembers what "hide others" or "fade others" was done to, so that a second click takes it back: also
// after the body was replaced.
#pragma once

#include <utility>

#include "engine/scene/Object.h"
#include "state/ModelObjects.h"

namespace atlas {

bool ModelObjectIsHidden(const ModelObject& object);
bool ModelObjectIsFaded(const ModelObject& object);

class OthersToggle : public engine::Object {
public:
    // Tells whether an object is still as the command has left it.
    explicit OthersToggle(bool (*isAffected)(const ModelObject&));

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

private:
    void MapModelObjects(const ModelObjectMapping& mapping);

    bool (*_isAffected)(const ModelObject&);
    bool _isOn = false;
    ModelObjectList _others;
};

}  // namespace atlas
