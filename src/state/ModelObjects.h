// Lists of model objects as states share them: never changed once made, and compared by identity.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace atlas {

class ModelObject;

using ModelObjectPtr = std::shared_ptr<ModelObject>;
using ModelObjectList = std::vector<ModelObjectPtr>;
using SharedModelObjects = std::shared_ptr<const ModelObjectList>;

inline SharedModelObjects Share(ModelObjectList objects) {
    return std::make_shared<const ModelObjectList>(std::move(objects));
}

inline bool Contains(const ModelObjectList& objects, const ModelObjectPtr& object) {
    return std::find(objects.begin(), objects.end(), object) != objects.end();
}

// An object of a body that was replaced, as the new body has it; null when it is no longer there.
using ModelObjectMapping = std::function<ModelObjectPtr(const ModelObjectPtr&)>;

}  // namespace atlas
