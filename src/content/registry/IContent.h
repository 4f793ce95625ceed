// All content rows of one body system, and the questions that the program asks about them. The lists returned are the
// container's own: copy them before changing anything.
#pragma once

#include <string_view>

#include "content/rows/AbstractObjectContent.h"

namespace atlas {

class IContent {
public:
    virtual ~IContent() = default;
    virtual void LoadFromDb() = 0;

    virtual ContentPtr Get(const IModelObject& modelObject) const = 0;
    virtual ContentPtr Get(int dbId) const = 0;
    // The rows of a main group, its own row among them, in the order of the table. Empty for an unknown group.
    virtual const ContentList& GetSubGroupObjects(std::string_view mainGroup) const = 0;
    virtual const ContentList& GetMasterObjectObjects(std::string_view masterObject) const = 0;
    virtual ContentPtr GetMainGroup(std::string_view mainGroup) const = 0;
    virtual ContentList GetMainGroups() const = 0;
};

}  // namespace atlas
