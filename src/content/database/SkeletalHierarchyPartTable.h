// The table of bones, their areas and their groups.
#pragma once

#include "content/database/ContentMaps.h"
#include "content/database/SqliteDatabase.h"

namespace atlas {

// When the table cannot be read, loads are empty.
namespace SkeletalHierarchyPartTable {

bool TestIntegrity(SqliteDatabase& connection);
// Throws a DataError when the table or one of its columns is missing.
void RequireReadable(SqliteDatabase& connection);
SkeletalPartMaps LoadAllSkeletalPartHierarchyPerMainGroup(SqliteDatabase& connection);
// These give the rows bone by bone.
SkeletalPartList LoadSkeletalPartHierarchyByObjectId(SqliteDatabase& connection, std::string_view objectId,
                                                     bool showHidden);
SkeletalPartList LoadSkeletalPartHierarchiesByExternalObjectId(SqliteDatabase& connection,
                                                               std::string_view externalObjectId);
// Rows whose name in the companion book has the text. What follows " of" or " o" is not sought.
SkeletalPartList FulltextSearch(SqliteDatabase& connection, std::string_view searchText, bool showHidden);
SkeletalPartHierarchy LoadRow(SqliteDatabase& connection, int id);
void Save(SqliteDatabase& connection, const SkeletalPartHierarchy& part);
void SaveChanges(SqliteDatabase& connection, const SkeletalPartHierarchy& part, const SkeletalPartHierarchy& before);

}  // namespace SkeletalHierarchyPartTable

}  // namespace atlas
