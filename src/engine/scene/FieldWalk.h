// Finds the refs and events among the fields of components, for whoever makes them point elsewhere. What a class has is
// worked out once.
#pragma once

#include "engine/fields/TypeInfo.h"
#include "engine/scene/Component.h"

namespace engine {

class FieldWalk {
public:
    // Calls for each ref and each event that the component holds, also deep inside records and lists.
    static void ForEachLink(Component& component, const ValueVisitor& visit);
    // The address that FieldInfo and OperationInfo want.
    static void* AddressOf(Component& component) { return dynamic_cast<void*>(&component); }
};

}  // namespace engine
