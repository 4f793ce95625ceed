// Which origins and insertions belong to a bone or a muscle, and the structures at their two ends.
#pragma once

#include "content/rows/HierarchyIO.h"
#include "state/ModelObjects.h"

namespace atlas::Attachments {

// In their stored order, without those on the other side's bones that the body lacks.
HierarchyIOList Of(const ModelObject& object);
// Origins before insertions; within each kind by the name of the bone, or of the muscle.
HierarchyIOList Sorted(HierarchyIOList rows, std::string HierarchyIO::*end);
// Null when the row's bone is not isolated.
ModelObjectPtr IsolatedBoneOf(const HierarchyIO& row);

struct Names {
    std::string name;
    std::string latin;
};
// Of the structure, or what the row says in its place when the body lacks it.
Names NamesOf(const ModelObject* otherEnd, const HierarchyIO& row);
// With the head of the muscle: a row whose both ends are in the body needs no other name.
std::string WithHead(const std::string& name, const HierarchyIO& row);
// Seen from a bone the muscle, seen from a muscle the bone.
const std::string& OtherEndId(const ModelObject& object, const HierarchyIO& row);

}  // namespace atlas::Attachments
