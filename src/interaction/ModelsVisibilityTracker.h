// Knows which structures are hidden and which are not, without a walk over the whole body: the camera turns about what
// is left to see. Filters by region or sex do not count until a structure is shown or hidden the next time.
#pragma once

#include "engine/scene/Object.h"
#include "state/ModelObjects.h"

namespace atlas {

class ModelsVisibilityTracker : public engine::Object {
public:
    static ModelsVisibilityTracker& GetInstance();
    ModelsVisibilityTracker();

    // In the order in which they were hidden or shown last.
    const ModelObjectList& Hidden() const { return _hidden; }
    const ModelObjectList& NotHidden() const { return _notHidden; }

private:
    void Initialize();
    void Check(ModelObject& target);

    ModelObjectList _hidden;
    ModelObjectList _notHidden;
};

}  // namespace atlas
