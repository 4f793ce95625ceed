// Which structures of the body a content row means, seen from the structure of a page: most rows stand for one on each
// side, and the page's own side is preferred. The page's structure may be null.
#pragma once

#include <string>
#include <vector>

#include "pages/trees/ColorizedList.h"

namespace atlas {

class AbstractObjectContent;

class RowObjects {
public:
    RowObjects(const AbstractObjectContent& row, ModelObjectPtr pageObject);

    // Ids that begin with "!" and those that the body lacks are left out; an empty one leaves nothing.
    ModelObjectList GetRelatedObjects() const;
    // These two are null when there is none.
    ModelObjectPtr GetCandidantForSelection() const;
    ModelObjectPtr GetCurrentSelectedForFixedSelection(const ColorizedList& colorized, bool shouldBeColorized) const;

    bool HasPageObject() const;
    bool IsColorized(const ColorizedList& colorized, bool isFocused) const;

private:
    ModelObjectPtr FirstOnPageSide(const ModelObjectList& objects) const;
    bool Means(const std::string& id, const ModelObject& object, bool isFocused) const;

    std::vector<std::string> _ids;
    ModelObjectPtr _pageObject;
};

}  // namespace atlas
