// Lights up the structure under a label's knob while that is dragged, and remembers where it was hit.
#pragma once

#include "common/BodySystems.h"
#include "engine/base/Maths.h"
#include "state/ModelObjects.h"

namespace atlas {

class LabelViewBodyRaycaster {
public:
    void SelectModelObject(engine::Vector2 screenPosition);
    void Reset();  // the structure looks as before

    const ModelObjectPtr& LastSelected() const { return _lastSelected; }
    engine::Vector3 LastSelectedWorldHitPoint() const { return _lastSelectedWorldHitPoint; }

private:
    ModelObjectPtr _lastSelected;
    SelectionType _lastSelectedSelectionType = SelectionType::Default;
    engine::Vector3 _lastSelectedWorldHitPoint{0};
};

}  // namespace atlas
