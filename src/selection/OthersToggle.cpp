#include "selection/OthersToggle.h"

#include "body/model/BodyModelManager.h"

namespace atlas {

bool ModelObjectIsHidden(const ModelObject& object) { return object.IsHidden(); }
bool ModelObjectIsFaded(const ModelObject& object) { return object.IsFaded(); }

OthersToggle::OthersToggle(bool (*isAffected)(const ModelObject&)) : _isAffected(isAffected) {
    BodyModelManager::OnModelObjectsReplaced().Add(this, &OthersToggle::MapModelObjects);
}

bool OthersToggle::IsStillOn() {
    _isOn = std::any_of(_others.begin(), _others.end(),
                        [this](const ModelObjectPtr& object) { return _isAffected(*object); });
    if (!_isOn) _others.clear();
    return _isOn;
}

void OthersToggle::MapModelObjects(const ModelObjectMapping& mapping) {
    for (ModelObjectPtr& object : _others) object = mapping(object);
    std::erase(_others, nullptr);
}

}  // namespace atlas
