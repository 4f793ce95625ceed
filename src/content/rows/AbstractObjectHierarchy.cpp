/*
 * Sets the side of a structure and tests its regions, both on lower-cased text so that capitals
 * make no difference.
 */
#include "content/rows/AbstractObjectHierarchy.h"

#include "engine/base/Text.h"

namespace atlas {

// Empty or unknown text gives Center, so Unknown remains only until the first call.
void AbstractObjectHierarchy::SetBodyPosition(std::string_view text) {
    const std::string side = engine::ToLower(text);
    _bodyPosition = side == "left"    ? BodyObjectPosition::Left
                    : side == "right" ? BodyObjectPosition::Right
                                      : BodyObjectPosition::Center;
}

// Compares whole ids, not parts of them; without regions the answer is false.
bool AbstractObjectHierarchy::IsPartOfBodyRegion(std::string_view bodyRegionId) const {
    const std::string sought = engine::ToLower(bodyRegionId);
    return std::any_of(HierarchiesList.begin(), HierarchiesList.end(),
                       [&](const std::string& region) { return engine::ToLower(region) == sought; });
}

}  // namespace atlas
