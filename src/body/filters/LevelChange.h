// Shows and hides the objects of one body system after its visible levels have changed.
#pragma once

#include "body/model/BodyModelManager.h"

namespace atlas {

class LevelChange {
public:
    using Visibility = BodySystemVisibilityState;

    LevelChange(BodySystemObject& system, const Visibility& before, const Visibility& after,
                const VisibilityOptions& options);
    void Apply();

private:
    bool IsAffected(int level) const;
    void Apply(int level);
    void Transform(const ModelObjectList& objects, SelectionType type) const;

    BodySystemObject& _system;
    const Visibility::Entry _before;
    const Visibility::Entry _after;
    const Visibility& _state;
    const VisibilityOptions& _options;
};

}  // namespace atlas
