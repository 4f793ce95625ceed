// Works out which structures each group of the content covers: for whoever ships a body and content of their own.
#pragma once

#include "body/model/ModelsHierarchy.h"

namespace atlas {

class HierarchyDataGenerator {
public:
    static ModelsHierarchy::Models Load();
};

}  // namespace atlas
