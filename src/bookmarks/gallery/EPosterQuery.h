// Which ePosters the gallery lists, and in which order.
#pragma once

#include "bookmarks/store/BookmarkFolder.h"
#include "common/saved/BookmarkFolders.h"

namespace atlas {

// The search text is looked for in names, descriptions and custom identifiers, in any letter case.
BookmarkList FindEPosters(const EPosterFilter& filter, std::string_view search);

}  // namespace atlas
