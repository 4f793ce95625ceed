// The table of bones, their areas and their groups, and the search among their names.
#pragma once

#include "content/database/ContentMaps.h"
#include "content/database/SqliteDatabase.h"

namespace atlas {

// When the table cannot be read, loads and searches are empty.
namespace SkeletalHierarchyPartTable {

bool TestIntegrity(SqliteDatabase& connection);
// Throws a DataError when the table or one of its columns is missing.
void RequireReadable(SqliteDatabase& connection);
// The rows of each bone; without hidden rows unless they are asked for.
SkeletalPartsPerBone LoadAllSkeletalPartHierarchy(SqliteDatabase& connection, bool showHidden);
SkeletalPartMaps LoadAllSkeletalPartHierarchyPerMainGroup(SqliteDatabase& connection);
// These give the rows bone by bone.
SkeletalPartList LoadSkeletalPartHierarchyByObjectId(SqliteDatabase& connection, std::string_view objectId,
                                                     bool showHidden);
SkeletalPartList LoadSkeletalPartHierarchiesByExternalObjectId(SqliteDatabase& connection,
                                                               std::string_view externalObjectId);
// Of these rows those whose name in the companion book contains the text. What follows " of" or " o" is not sought.
SkeletalPartList FulltextSearch(const engine::OrderedMap<int, SkeletalPartPtr>& rows, std::string_view searchText);
void Save(SqliteDatabase& connection, const SkeletalPartHierarchy& part);

}  // namespace SkeletalHierarchyPartTable

}  // namespace atlas
