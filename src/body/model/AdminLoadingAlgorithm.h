// The groups of the content for authoring tools: read as the program reads them, and turned back into the file's form.
#pragma once

#include "body/model/ModelsHierarchy.h"

namespace atlas {

class AdminLoadingAlgorithm {
public:
    const ModelsHierarchy::Models& Load() {
        _hierarchy.Preload();
        return _hierarchy.Data();
    }
    static constexpr bool UsePreloadData() { return true; }
    // Writes nothing: the file is shipped with the content, and made outside the program.
    AllSystemsHierarchyData Save() const { return ModelsHierarchy::ToStored(_hierarchy.Data()); }

private:
    ModelsHierarchy _hierarchy;
};

}  // namespace atlas
