// Shows a part of a structure on the structure's own mesh, and hides what is in its way, until the one or the other is
// cleared.
#pragma once

#include "body/looks/PassingView.h"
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
    bool ShowsParts() const { return _showsParts; }
    // What is still shown of the structure; null when that is nothing.
    const ObjectLook* ShownOf(const ModelObject& target) const { return _parts.Of(target); }

    void ClearHiddenParts() { _inTheWay.End(); }
    void ClearLastAddedParts();

private:
    struct Objects {
        ModelObjectList toShow, toHide;
    };

    Objects GetPartsModelObjects(const ModelObject& source, const AbstractObjectContent& row) const;
    const GroupSystem& _system;
    PassingView _inTheWay;
    PassingView _parts;
    bool _showsParts = false;
};

}  // namespace atlas
