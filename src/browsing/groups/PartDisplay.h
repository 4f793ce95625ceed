// Shows a part of a structure on the structure's own mesh, hides what is in its way, and remembers both, so that it can
// put everything back.
#pragma once

#include "browsing/groups/GroupSystems.h"
#include "content/rows/AbstractObjectContent.h"
#include "state/ModelObjects.h"

namespace atlas {

class PartDisplay {
public:
    explicit PartDisplay(const GroupSystem& system) : _system(system) {}

    static bool IsPart(const AbstractObjectContent& row);
    bool HidesParts(const AbstractObjectContent& row) const;  // by its tag

    // What the row lists on the target's side. False when that shows nothing, as for most rows of whole structures.
    bool AddParts(const ModelObject& target, const ContentPtr& row);
    // All parts of a structure, or all its surfaces.
    void AddAllParts(const ModelObjectPtr& target, SpecialSelection kind);
    bool ShowsParts() const { return !_lastAddedParts.empty(); }

    void ClearHiddenParts();
    void ClearLastAddedParts();
    void MapModelObjects(const ModelObjectMapping& mapping);

private:
    struct Objects {
        ModelObjectList toShow, toHide;
    };

    Objects GetPartsModelObjects(const ModelObject& source, const AbstractObjectContent& row) const;
    // These add to `changed` what they have shown or hidden.
    void Show(const ModelObjectList& objects, const ContentPtr& row, ModelObjectList& changed);
    void HideOnly(const ModelObjectList& objects, ModelObjectList& changed);

    const GroupSystem& _system;
    ModelObjectList _hiddenParts;
    ModelObjectList _lastAddedParts;
};

}  // namespace atlas
