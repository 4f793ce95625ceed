// A region to which the view can be locked: a row of the content database, on one side of the body.
#pragma once

#include <memory>
#include <string>

#include "content/rows/ReferenceRows.h"

namespace atlas {

class Region {
public:
    Region(RegionEntry entry, BodyObjectPosition position);

    const int ID;  // stored in bookmarks
    const RegionEntry Entry;
    const BodyObjectPosition Position;

    // The key of its name: "thorax_left".
    std::string NameLocationKey() const;
    // Where the content has no text for the key, the row's own name with the side.
    std::string Name() const;
};

using RegionPtr = std::shared_ptr<const Region>;

}  // namespace atlas
