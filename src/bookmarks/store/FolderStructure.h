// The folders in which ePosters are filed.
#pragma once

#include <set>

#include "common/saved/BookmarkFolders.h"

namespace atlas {

using FolderList = std::vector<BookmarkStructureFolder>;
using IdSet = std::set<std::string>;

namespace CodeUtils {
// The chapters of the ready-made collection. Users' files hold the ids: none may change, however it is spelt.
const FolderList& FolderStructure();
}  // namespace CodeUtils

// The user's own, from the settings.
FolderList UserFolders();
// In the user's language; a folder of the user's own as it was typed.
std::string NameOf(const BookmarkStructureFolder& folder);
// Its id and those of all folders below it.
IdSet SearchFoldersRecursive(const BookmarkStructureFolder& folder);

}  // namespace atlas
