// Each writes some tables of the content database.
#pragma once

#include "database/Atlas.h"
#include "database/Outline.h"
#include "database/Places.h"
#include "database/SqliteFile.h"

namespace sample {

// The program's number and names of a body system, with the tables that hold it.
struct BodySystem {
    const char* name;  // as in structures.tsv
    int type;          // the program's number for it
    const char* enumerator;
    const char* content;  // table names; null when the program has none
    const char* hierarchy;
};
const std::vector<BodySystem>& BodySystems();

void WriteContentTables(SqliteFile& file, const Atlas& atlas, const Places& places);
void WriteHierarchyTables(SqliteFile& file, const Atlas& atlas, const Places& places);
void WriteSkeletalParts(SqliteFile& file, const Atlas& atlas, const Places& places);
void WriteAttachments(SqliteFile& file, const Atlas& atlas, const Places& places);
void WriteRegions(SqliteFile& file, const Atlas& atlas);
void WriteReferenceTables(SqliteFile& file, const Atlas& atlas);

struct Translation {
    int language;
    std::string key, text;
};
// Of the rows that were written so far.
std::vector<Translation> TranslatedNames(SqliteFile& file, const Atlas& atlas);

// "db/HierarchyData": which objects of the model every group covers.
std::string HierarchyData(const Atlas& atlas);

}  // namespace sample
